import { Component } from '@angular/core';
import { OAListComponent } from './oa-list.component';

/** 全部: everything that the user may see. */
@Component({
  selector: 'app-oa-all',
  imports: [OAListComponent],
  template: '<app-oa-list active="all" />',
  styles: ':host { display: contents; }',
})
export class OAAllComponent {}
