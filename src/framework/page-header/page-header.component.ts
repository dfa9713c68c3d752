import { Component, inject, input, output } from '@angular/core';
import { PageNavigateService } from '../../navigation/page-navigate.service';
import { TouchClickDirective } from '../touch-click.directive';

/** The bar over a screen: the way back, the title, and on the right whatever the screen puts between the tags. */
@Component({
  selector: 'app-page-header',
  imports: [TouchClickDirective],
  host: { class: 'navbar', role: 'banner' },
  // A tap on the title goes back as well. Its role keeps it a heading for those who use the button.
  template: `
    <div class="left">
      <button type="button" aria-label="返回" data-known-as="back" touchclick (click)="goBack()">
        <i class="icon icon-back"></i>
      </button>
    </div>
    <h1 class="title" role="heading" aria-level="1" data-known-as="back" touchclick (click)="goBack()">
      {{ heading() }}
    </h1>
    <div class="right"><ng-content /></div>
  `,
})
export class PageHeaderComponent {
  readonly heading = input.required<string>();
  readonly back = output();
  private readonly pageNavigate = inject(PageNavigateService);

  /** While another screen is loading, this one is what lies before it. */
  protected goBack(): void {
    if (!this.pageNavigate.giveUpNext()) this.back.emit();
  }
}
