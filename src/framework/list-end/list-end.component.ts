import { Component, input } from '@angular/core';
import { NoDataPageComponent } from '../no-data-page/no-data-page.component';
import type { PageScrollController } from '../page-scroll-controller';
import { TouchClickDirective } from '../touch-click.directive';

/** What stands below the rows of every paged list: the way to the next page, the end, or that there are no rows. */
@Component({
  selector: 'app-list-end',
  imports: [NoDataPageComponent, TouchClickDirective],
  template: `
    @let hasRows = list().listDataSource().length > 0;
    @if (list().isShowNoMoreData()) {
      @if (hasRows) {
        <div class="load-more">没有更多了</div>
      } @else {
        <app-nodatapage />
      }
    } @else if (hasRows || list().isShowLoadMoreData()) {
      <!-- Keeps its place while a page loads, or the list would jump under the finger. -->
      <button
        type="button"
        class="load-more"
        [style.visibility]="list().isShowLoadMoreData() ? null : 'hidden'"
        touchclick
        (click)="list().loadMore(true)"
      >
        点击加载更多
      </button>
    }
  `,
})
export class ListEndComponent {
  readonly list = input.required<PageScrollController>();
}
