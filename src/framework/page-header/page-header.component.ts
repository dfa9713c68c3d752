import { Component, input, output } from '@angular/core';
import { TouchClickDirective } from '../touch-click.directive';

/** The bar over a screen: the way back, the title, and on the right whatever the screen puts between the tags. */
@Component({
  selector: 'app-page-header',
  imports: [TouchClickDirective],
  host: { class: 'navbar', role: 'banner' },
  // A tap on the title goes back as well. Its role keeps it a heading for those who use the button.
  template: `
    <div class="left">
      <button type="button" aria-label="返回" data-known-as="back" touchclick (click)="back.emit()">
        <i class="icon icon-back"></i>
      </button>
    </div>
    <h1 class="title" role="heading" aria-level="1" data-known-as="back" touchclick (click)="back.emit()">
      {{ heading() }}
    </h1>
    <div class="right"><ng-content /></div>
  `,
})
export class PageHeaderComponent {
  readonly heading = input.required<string>();
  readonly back = output();
}
