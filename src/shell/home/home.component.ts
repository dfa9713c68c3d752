import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { FooterComponent } from '../footer/footer.component';

/** The frame of the home tabs. */
@Component({
  selector: 'app-home',
  imports: [FooterComponent, RouterOutlet],
  template: `
    <main><router-outlet /></main>
    <app-footer activeName="trade" purchaseBadge="0" />
  `,
  styleUrl: './home-frame.css',
})
export class HomeComponent {}
