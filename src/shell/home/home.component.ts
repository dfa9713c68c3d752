import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

/** The frame of the home tabs. */
@Component({ selector: 'app-home', imports: [RouterOutlet], template: '<router-outlet />' })
export class HomeComponent {}
