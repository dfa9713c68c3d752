/*
 * A bar with a back button over an empty content area; the button calls the inherited `onGoBack`,
 * and the class itself adds nothing but its page code.
 */
import { Component } from '@angular/core';
import { DetailPageBase } from '../detail-page-base';

/** Stands in for a function that is still being developed. */
@Component({
  selector: 'app-page-developing',
  template: `
    <div class="page">
      <header class="navbar">
        <div class="left">
          <button type="button" (click)="onGoBack()"><i class="icon icon-back"></i>返回</button>
        </div>
      </header>
      <main class="content"></main>
    </div>
  `,
})
export class PageDevelopingComponent extends DetailPageBase {
  constructor() {
    super('developing');
  }
}
