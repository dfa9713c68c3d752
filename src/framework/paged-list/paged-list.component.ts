import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  contentChild,
  Directive,
  ElementRef,
  inject,
  input,
  TemplateRef,
  ViewEncapsulation,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { NoDataPageComponent } from '../no-data-page/no-data-page.component';
import type { PageScrollController } from '../page-scroll-controller';
import { TouchClickDirective } from '../touch-click.directive';

/** How a row looks: `<app-bill *pagedRow="let bill of pageScroll" [bill]="bill" />`. */
@Directive({ selector: '[pagedRow]' })
export class PagedRowDirective<Row> {
  readonly pagedRowOf = input.required<PageScrollController<Row>>();
  readonly template = inject<TemplateRef<{ $implicit: Row }>>(TemplateRef);

  static ngTemplateContextGuard<Row>(_row: PagedRowDirective<Row>, _context: unknown): _context is { $implicit: Row } {
    return true;
  }
}

/**
 * The rows of a paged list, and below them the way to the next page, the end, or that there are no rows. Without a
 * `pagedRow` it stands below rows that the screen draws itself.
 */
@Component({
  selector: 'app-paged-list',
  imports: [NgTemplateOutlet, NoDataPageComponent, TouchClickDirective],
  template: `
    @if (row(); as row) {
      @for (page of list().pages(); track page) {
        <div class="list-page">
          @for (item of page; track item) {
            <ng-container [ngTemplateOutlet]="row.template" [ngTemplateOutletContext]="{ $implicit: item }" />
          }
        </div>
      }
    }
    @if (list().isShowNoMoreData()) {
      @if (list().pages().length > 0) {
        <div class="load-more">没有更多了</div>
      } @else {
        <app-nodatapage />
      }
    } @else if (list().pages().length > 0 || list().isShowLoadMoreData()) {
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
  // The browser skips the pages that are off the screen, so that a list may grow to thousands of rows.
  styles: `
    .list-page {
      content-visibility: auto;
      contain-intrinsic-size: auto 80rem;
    }
    .list-page > :last-child {
      margin-bottom: 0;
    }
  `,
  encapsulation: ViewEncapsulation.None,
})
export class PagedListComponent {
  readonly list = input.required<PageScrollController>();
  protected readonly row = contentChild(PagedRowDirective);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => event instanceof NavigationStart && this.keepHeights());
  }

  /** The browser forgets the heights of a list that is taken out of the page, which would come back scrolled elsewhere. */
  private keepHeights(): void {
    if (!this.host.isConnected) return;
    const pages = [...this.host.querySelectorAll<HTMLElement>('.list-page')];
    const heights = pages.map((page) => page.getBoundingClientRect().height);
    pages.forEach((page, index) => page.style.setProperty('contain-intrinsic-height', `auto ${heights[index]}px`));
  }
}
