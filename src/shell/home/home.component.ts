import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { FooterComponent } from '../footer/footer.component';

/** The frame of the home tabs. */
@Component({
  selector: 'app-home',
  imports: [FooterComponent, RouterOutlet],
  template: `
    <div class="tab-screen"><router-outlet /></div>
    <app-footer activeName="trade" purchaseBadge="0" />
  `,
  styleUrl: './home-frame.css',
})
export class HomeComponent {}
