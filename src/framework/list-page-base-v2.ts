/*
 * Ties a paged list to a screen through a controller that exists only once `doAfterViewInit` has
 * run. Until then the computed signals answer with an empty list and false, and `loadRefresh` and
 * `loadMore` do nothing. From then on they follow the controller, which gets its pages from the
 * subclass through `onLoadData`.
 */
import { computed, Directive, signal } from '@angular/core';
import { type ListLoadResult, PageScrollController } from './page-scroll-controller';
import { PageBaseV2 } from './page-base-v2';

/** A paged list that makes its controller only when the screen's start is complete. */
@Directive()
export abstract class ListPageBaseV2<Row = unknown> extends PageBaseV2 {
  override readonly PageBaseType = 'LIST';
  private readonly controller = signal<PageScrollController<Row> | null>(null);
  readonly listDataSource = computed(() => this.controller()?.listDataSource() ?? []);
  readonly isShowLoadMoreData = computed(() => this.controller()?.isShowLoadMoreData() ?? false);
  readonly isShowNoMoreData = computed(() => this.controller()?.isShowNoMoreData() ?? false);
  readonly isFilter = signal(false);
  protected isShowIndicator = true;
  protected isAutoLoadData = true;
  protected pageSize = 10;

  get pageScroll(): PageScrollController<Row> | null {
    return this.controller();
  }

  abstract onLoadData(
    force: boolean,
    pageIndex: number,
    pageSize: number,
  ): Promise<ListLoadResult<Row> | null | false | void>;

  /** Comes before the first load. */
  protected async beforeInit(): Promise<void> {}

  protected override async doAfterViewInit(): Promise<void> {
    const controller = new PageScrollController<Row>(this.el, this.pageName);
    // Read once: a subclass must have set `pageSize` by now, as a later change of the field
    // doesn't reach the controller.
    controller.pageSize = this.pageSize;
    controller.onLoadDataHandler = (...page) => this.onLoadData(...page);
    // Set before `beforeInit`, which can therefore already use `pageScroll`. If `beforeInit`
    // rejects, neither `init` nor the first load happens.
    this.controller.set(controller);
    await this.beforeInit();
    controller.init();
    controller.isShowIndicator = this.isShowIndicator;
    // The first load is not forced, whereas `loadRefresh()` called without an argument is.
    if (this.isAutoLoadData) await controller.loadRefresh(true, false);
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.controller()?.destroy();
  }

  async loadRefresh(force = true): Promise<void> {
    await this.controller()?.loadRefresh(true, force);
  }

  async loadMore(): Promise<void> {
    await this.controller()?.loadMore(true);
  }
}
