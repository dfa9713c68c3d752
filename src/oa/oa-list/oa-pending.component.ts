import { Component } from '@angular/core';
import { OAListComponent } from './oa-list.component';

/** 待审批: what waits for the user. */
@Component({
  selector: 'app-oa-pending',
  imports: [OAListComponent],
  template: '<app-oa-list active="pending" />',
  styles: ':host { display: contents; }',
})
export class OAPendingComponent {}
