import { Component } from '@angular/core';

@Component({ selector: 'app-root', template: '<p>材驿通</p>' })
export class AppComponent {}
