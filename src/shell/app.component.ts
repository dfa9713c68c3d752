import { Component, ViewEncapsulation } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { AppRootBase } from './app-root-base';

@Component({
  selector: 'app-root',
  imports: [RouterOutlet],
  template: '<div id="app-b6tr54n" class="page-group"><router-outlet /></div>',
  styles: `
    app-root,
    .page-group {
      display: block;
      height: 100%;
    }
  `,
  encapsulation: ViewEncapsulation.None,
})
export class AppComponent extends AppRootBase {}
