import { Component } from '@angular/core';
import { OAListComponent } from './oa-list.component';

/** 已完成: what the user has decided. */
@Component({
  selector: 'app-oa-completed',
  imports: [OAListComponent],
  template: '<app-oa-list active="completed" />',
  styles: ':host { display: contents; }',
})
export class OACompletedComponent {}
