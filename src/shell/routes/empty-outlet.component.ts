import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

/** The holder of routes that share the beginning of their path. */
@Component({ selector: 'app-emputy', imports: [RouterOutlet], template: '<router-outlet />' })
export class EmptyOutletComponent {}
