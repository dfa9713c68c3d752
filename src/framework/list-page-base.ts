import { type AfterViewInit, DestroyRef, Directive, inject, signal } from '@angular/core';
import { PageBase } from './page-base';
import { type LoadAnswer, PageScrollController } from './page-scroll-controller';
import { whenOpenedAgain } from './shown-again';

/** The base of a screen that shows one paged list. The screen says how a page is loaded and how a row looks. */
@Directive()
export abstract class ListPageBase<Row = unknown> extends PageBase implements AfterViewInit {
  override readonly PageBaseType = 'LIST';
  readonly pageScroll = new PageScrollController<Row>(this.el, this.pageName);
  readonly listDataSource = this.pageScroll.listDataSource;
  readonly isShowLoadMoreData = this.pageScroll.isShowLoadMoreData;
  readonly isShowNoMoreData = this.pageScroll.isShowNoMoreData;
  /** A filter differs from its defaults: the filter button is lit. */
  readonly isFilter = signal(false);
  protected isShowIndicator = true;
  protected isAutoLoadData = true;

  constructor(pageName: string) {
    super(pageName);
    inject(DestroyRef).onDestroy(() => this.pageScroll.destroy());
    whenOpenedAgain((isTapped) => this.onOpenedAgain(isTapped));
  }

  abstract onLoadData(force: boolean, pageIndex: number, pageSize: number): Promise<LoadAnswer<Row>>;

  /** Comes before the first load: for filter panels, route parameters and pick lists. */
  protected async beforeInitData(): Promise<void> {}

  async ngAfterViewInit(): Promise<void> {
    this.pageScroll.onLoadDataHandler = (...page) => this.onLoadData(...page);
    this.pageScroll.afterLoadDataHandler = () => {
      const hasFailed = () => this.pageScroll.failureText() !== '';
      if (hasFailed() && this.isLeft) this.whenSeenAgain(() => hasFailed() && void this.loadMore());
    };
    await this.beforeInitData();
    this.pageScroll.init();
    this.pageScroll.isShowIndicator = this.isShowIndicator;
    if (this.isAutoLoadData) await this.pageScroll.loadRefresh(true, false);
  }

  /** The screen was kept, and what it shows may be old: its rows stay until all loaded pages have been read anew. */
  protected onOpenedAgain(_isTapped?: boolean): void {
    void this.pageScroll.refreshAll();
  }

  protected setPageSize(size: number): void {
    this.pageScroll.pageSize = size;
  }

  loadRefresh(force = true): Promise<void> {
    return this.pageScroll.loadRefresh(true, force);
  }

  loadMore(): Promise<void> {
    return this.pageScroll.loadMore(true);
  }

  setIsFilter(flag: boolean): void {
    this.isFilter.set(flag === true);
  }
}
