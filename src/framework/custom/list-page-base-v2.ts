/*
 * Joins the start of a screen to a PageScrollController. PageBaseV2 calls doAfterViewInit once;
 * there the page size and the loader are handed over, beforeInit is awaited, and the first refresh
 * may run. Later refreshes and further pages also go through the controller, which has the
 * subclass's onLoadData as its handler.
 */
import { Directive, signal } from '@angular/core';
import { type LoadAnswer, PageScrollController } from '../page-scroll-controller';
import { PageBaseV2 } from './page-base-v2';

/** A paged list that loads its first page when the screen's start is complete. */
@Directive()
export abstract class ListPageBaseV2<Row = unknown> extends PageBaseV2 {
  override readonly PageBaseType = 'LIST';
  readonly pageScroll = new PageScrollController<Row>(this.el, this.pageName);
  /**
   * Field initializers run from top to bottom, so these shortcuts must stay below pageScroll.
   */
  readonly listDataSource = this.pageScroll.listDataSource;
  readonly isShowLoadMoreData = this.pageScroll.isShowLoadMoreData;
  readonly isShowNoMoreData = this.pageScroll.isShowNoMoreData;
  readonly isFilter = signal(false);
  protected isShowIndicator = true;
  protected isAutoLoadData = true;
  protected pageSize = 10;

  abstract onLoadData(force: boolean, pageIndex: number, pageSize: number): Promise<LoadAnswer<Row>>;

  /** Comes before the first load. */
  protected async beforeInit(): Promise<void> {}

  protected override async doAfterViewInit(): Promise<void> {
    // Read here and not in a field initializer: a subclass's own pageSize is assigned only after
    // this class's fields are set up.
    this.pageScroll.pageSize = this.pageSize;
    this.pageScroll.onLoadDataHandler = (...page) => this.onLoadData(...page);
    await this.beforeInit();
    this.pageScroll.init();
    this.pageScroll.isShowIndicator = this.isShowIndicator;
    if (this.isAutoLoadData) await this.pageScroll.loadRefresh(true, false);
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.pageScroll.destroy();
  }

  loadRefresh(force = true): Promise<void> {
    return this.pageScroll.loadRefresh(true, force);
  }

  loadMore(): Promise<void> {
    return this.pageScroll.loadMore(true);
  }
}
