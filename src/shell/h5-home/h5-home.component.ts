import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { H5FooterComponent } from '../h5-footer/h5-footer.component';

/** The frame of the web variant's home tabs. */
@Component({
  selector: 'app-h5-home',
  imports: [H5FooterComponent, RouterOutlet],
  template: `
    <div class="tab-screen"><router-outlet /></div>
    <app-h5-footer activeName="shop" purchaseBadge="0" />
  `,
  styleUrl: '../home/home-frame.css',
})
export class H5HomeComponent {}
