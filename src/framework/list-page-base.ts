import { type AfterViewInit, DestroyRef, Directive, inject, signal } from '@angular/core';
import { PageBase } from './page-base';
import { type ListLoadResult, PageScrollController } from './page-scroll-controller';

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
  private readonly destroyRef = inject(DestroyRef);

  abstract onLoadData(
    force: boolean,
    pageIndex: number,
    pageSize: number,
  ): Promise<ListLoadResult<Row> | null | false | void>;

  /** Comes before the first load: for filter panels, route parameters and pick lists. */
  protected async beforeInitData(): Promise<void> {}

  async ngAfterViewInit(): Promise<void> {
    this.pageScroll.onLoadDataHandler = (...page) => this.onLoadData(...page);
    this.destroyRef.onDestroy(() => this.pageScroll.destroy());
    await this.beforeInitData();
    if (this.destroyRef.destroyed) return;
    this.pageScroll.init();
    this.pageScroll.isShowIndicator = this.isShowIndicator;
    if (this.isAutoLoadData) await this.pageScroll.loadRefresh(true, false);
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
