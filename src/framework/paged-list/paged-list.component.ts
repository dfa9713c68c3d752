import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  contentChild,
  Directive,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  type OnInit,
  TemplateRef,
  ViewContainerRef,
  ViewEncapsulation,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { Utility } from '../../utility/utility';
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

/** The rows of one page, which never change. Each tap makes the client look at every row, so nothing stands around them. */
@Directive({ selector: '[rows]' })
export class RowsDirective implements OnInit {
  readonly rows = input.required<readonly unknown[]>();
  readonly template = input.required<TemplateRef<{ $implicit: unknown }>>();
  private readonly container = inject(ViewContainerRef);

  ngOnInit(): void {
    for (const $implicit of this.rows()) this.container.createEmbeddedView(this.template(), { $implicit });
  }
}

/** A page without a single row that stays is rare. */
const PAGES_TO_HOLD = 3;

/**
 * The rows of a paged list, and below them what it has to say: that it loads, that a page could not be read, the way to
 * the next page, or the end. Without a `pagedRow` it stands below rows that the screen draws itself.
 */
@Component({
  selector: 'app-paged-list',
  imports: [NoDataPageComponent, RowsDirective, TouchClickDirective],
  template: `
    @if (template(); as row) {
      @for (page of list().pages(); track page) {
        <div class="list-page"><ng-container [rows]="page" [template]="row.template" /></div>
      }
    }
    <div class="list-status" role="status">
      <!-- The sign of the first loading gives its place to the rows, and another one stands below them. -->
      @for (isFirst of [list().pages().length === 0]; track isFirst) {
        <div class="list-end">
          @if (list().failureText(); as failure) {
            <p>{{ failure }}</p>
            <button type="button" class="load-more" touchclick (click)="list().loadMore(true)">重新加载</button>
          } @else if (list().isShowLoading()) {
            @if (list().isShowIndicator) {
              <span class="spinner" role="img" aria-label="加载中"></span>
            }
          } @else if (list().isShowLoadMoreData()) {
            <button type="button" class="load-more" touchclick (click)="list().loadMore(true)">点击加载更多</button>
          } @else if (list().isShowNoMoreData()) {
            @if (hasEmptyPage() && list().pages().length === 0) {
              <app-nodatapage />
            } @else {
              <p>{{ endText() }}</p>
            }
          }
        </div>
      }
    </div>
  `,
  // The browser skips the pages that are off the screen, so that a list may grow to thousands of rows.
  styles: `
    .list-page {
      content-visibility: auto;
      contain-intrinsic-size: auto 80rem;
    }
    .list-page + .list-page > :first-child {
      margin-top: 0;
    }
    .list-status {
      display: contents;
    }
    /* One place for all it says, or the rows would jump under the finger. */
    .list-end {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      min-height: 3rem;
      text-align: center;
      color: var(--quiet);
    }
    .list-end > p {
      margin: 0.5rem 0.8rem;
      overflow-wrap: anywhere;
    }
  `,
  encapsulation: ViewEncapsulation.None,
})
export class PagedListComponent {
  readonly list = input.required<PageScrollController>();
  readonly endText = input('没有更多数据');
  /** A list without rows shows the picture of an empty box instead of the text. */
  readonly hasEmptyPage = input(false, { transform: booleanAttribute });
  /** For a frame that hands its own `pagedRow` on. */
  readonly row = input<PagedRowDirective<unknown>>();
  private readonly ownRow = contentChild(PagedRowDirective);
  protected readonly template = computed(() => this.row() ?? this.ownRow());
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** The pages that the user didn't see when he left. */
  private unseen: HTMLElement[] = [];

  constructor() {
    const injector = inject(Injector);
    let drawn: readonly unknown[] = [];
    // It runs before the new pages are drawn. Those that are only added move nothing.
    effect(() => {
      const pages = this.list().pages();
      if (drawn.some((page, index) => page !== pages[index])) this.holdPlace(injector);
      drawn = pages;
    });
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => {
        if (event instanceof NavigationStart && this.host.isConnected) this.keepLayout();
        // Some screens stand in the page only after the next rendering.
        if (event instanceof NavigationEnd) Utility.afterPaint(() => this.showPages(this.host.isConnected));
      });
  }

  /** Rows that come or go above what the user reads don't move it. */
  private holdPlace(injector: Injector): void {
    const area = this.host.closest<HTMLElement>('.content');
    if (!area?.scrollTop) return;
    const { top } = area.getBoundingClientRect();
    const rowsOf = (pages: HTMLElement[]) => pages.flatMap((page) => [...page.children]);
    const seen = this.findPages().filter((page) => page.getBoundingClientRect().bottom > top);
    const held = rowsOf(seen.slice(0, PAGES_TO_HOLD))
      .map((row) => ({ row, text: row.textContent, place: row.getBoundingClientRect() }))
      .filter(({ place }) => place.bottom > top);
    const hold = () => {
      for (const { row, text, place } of held) {
        // A page with a change in it is drawn anew.
        const found = row.isConnected ? row : rowsOf(this.findPages()).find((one) => one.textContent === text);
        if (found) return void (area.scrollTop += found.getBoundingClientRect().top - place.top);
      }
    };
    afterNextRender(hold, { injector });
  }

  /** The browser forgets the heights of a list that is taken out of the page, which would come back scrolled elsewhere. */
  private keepLayout(): void {
    const pages = this.findPages();
    const places = pages.map((page) => page.getBoundingClientRect());
    pages.forEach((page, index) =>
      page.style.setProperty('contain-intrinsic-height', `auto ${places[index].height}px`),
    );
    this.unseen = pages.filter((_page, index) => places[index].bottom <= 0 || places[index].top >= innerHeight);
  }

  /** A list that comes back lays out what the user sees first, and the pages around it once that has been painted. */
  private showPages(isShown: boolean): void {
    for (const { style } of isShown ? this.findPages() : this.unseen) style.contentVisibility = isShown ? '' : 'hidden';
  }

  private findPages(): HTMLElement[] {
    return [...this.host.querySelectorAll<HTMLElement>('.list-page')];
  }
}
