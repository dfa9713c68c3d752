import { Component } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideRouter, RouterOutlet } from '@angular/router';
import Framework7 from 'framework7/lite';
import Dialog from 'framework7/components/dialog';
import Input from 'framework7/components/input';
import List from 'framework7/components/list-index';
import Preloader from 'framework7/components/preloader';
import Toast from 'framework7/components/toast';

/** The least that this framework and this kit can show: one field, with Chinese texts around it. The client's first screen is measured beside it. */
@Component({
  selector: 'app-bare',
  imports: [ReactiveFormsModule, RouterOutlet],
  template: `
    <h1>请登录</h1>
    <div class="list">
      <input aria-label="手机号" placeholder="请输入手机号" [formControl]="phone" />
    </div>
    <button type="button" class="button">下一步</button>
    <router-outlet />
  `,
})
class BareComponent {
  readonly phone = new FormControl('');

  constructor() {
    Framework7.use([Dialog, Input, List, Preloader, Toast]);
    new Framework7({ el: 'app-bare', init: false, theme: 'ios' });
  }
}

bootstrapApplication(BareComponent, { providers: [provideRouter([])] });
