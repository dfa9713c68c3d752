import { computed, type ElementRef, signal } from '@angular/core';
import { GlobalPrompt } from '../core/global-prompt';
import { ui } from './ui/ui';

/** One page of a list, as a screen loads it. */
export interface ListLoadResult<Row> {
  /** Rows of the whole query; absent or below 0 when nobody knows. */
  count?: number;
  data?: Row[];
  /** Rows that the server sent for this page before any merging; the length of `data` unless given. */
  rowsCount?: number;
  /** The service stopped fetching at its limit, so a short page isn't the end. */
  isMoreThanMaxLoadDataTimes?: boolean;
  /** The answer is out of date: apply nothing. */
  ignore?: boolean;
  /** The page could not be read. The list keeps its rows and offers the same page again. */
  failed?: boolean;
  message?: string;
}

/** None or false: there is nothing to apply. */
export type LoadAnswer<Row> = ListLoadResult<Row> | null | false | void;

/** `force` is false for the automatic first load only. */
export type LoadHandler<Row> = (
  force: boolean,
  pageIndex: number,
  pageSize: number,
) => LoadAnswer<Row> | Promise<LoadAnswer<Row>>;

const UNDETERMINED = -1;
const GESTURE_SETUP_MS = 500;
const GESTURE_PAUSE_MS = 1000;
const INDICATOR_SHOW_MS = 10;
const INDICATOR_HIDE_MS = 500;
const LAST_GESTURE = 'lastloadingtime';

/** Loads the rows of one list page by page, and drives the pull to refresh of the element that scrolls it. */
export class PageScrollController<Row = unknown> {
  onLoadDataHandler: LoadHandler<Row> | null = null;
  afterLoadDataHandler: (() => void) | null = null;
  pageSize = 10;
  isShowIndicator = true;
  isEnableInfiniteScroll = false;

  private readonly loadedPages = signal<Row[][]>([]);
  private readonly loading = signal(false);
  private readonly noMoreData = signal(false);
  private readonly moreData = signal(false);
  /** The rows since the last reset, as they came; a page without rows isn't there. */
  readonly pages = this.loadedPages.asReadonly();
  readonly listDataSource = computed(() => this.loadedPages().flat());
  readonly isShowLoading = this.loading.asReadonly();
  readonly isShowNoMoreData = this.noMoreData.asReadonly();
  readonly isShowLoadMoreData = this.moreData.asReadonly();

  /** Every reset begins a new run; what an older one still answers is about another query. */
  private run = 0;
  /** The last page whose rows are in the list. */
  private pageIndex = 0;
  private knownCount: number | null = null;
  private scrollContainer: HTMLElement | null = null;
  /** Ends the controller and its listeners. */
  private readonly end = new AbortController();
  /** The busy indicator over the page is this list's. */
  private isBusy = false;
  private setupTimer: ReturnType<typeof setTimeout> | undefined;
  private showTimer: ReturnType<typeof setTimeout> | undefined;
  private hideTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly el: ElementRef<HTMLElement>,
    private readonly pageName?: string,
  ) {}

  init(options?: { container?: HTMLElement | null } | null): void {
    if (this.end.signal.aborted) return;
    const host = this.el.nativeElement;
    this.scrollContainer = options?.container ?? host.closest('.content') ?? host.querySelector('.content');
    this.setupTimer = setTimeout(() => this.setUpGestures(), GESTURE_SETUP_MS);
  }

  /** Together with the screen. What still calls or answers it afterwards changes nothing. */
  destroy(): void {
    this.end.abort();
    clearTimeout(this.setupTimer);
    this.resetData();
  }

  /** Starts over with the first page. `go` is false for a gesture that doesn't count. */
  async loadRefresh(go: boolean, force = true): Promise<void> {
    if (!go) return this.setRefreshDone();
    this.startRun();
    await this.loadPage(force);
  }

  async loadMore(go: boolean): Promise<void> {
    if (go && !this.loading() && !this.noMoreData()) await this.loadPage(true);
  }

  resetData(): void {
    this.startRun();
    this.setRefreshDone();
  }

  setIsLoading(flag: boolean): void {
    this.loading.set(flag);
    if (!flag) return;
    this.noMoreData.set(false);
    this.moreData.set(false);
  }

  setIsNoMoreData(flag: boolean): void {
    this.noMoreData.set(flag);
    this.moreData.set(!flag);
  }

  setRefreshDone(): void {
    clearTimeout(this.showTimer);
    clearTimeout(this.hideTimer);
    if (this.isBusy) ui.hideIndicator();
    this.isBusy = false;
    if (this.scrollContainer) ui.pullToRefresh(this.scrollContainer).end();
  }

  removeRefreshListener(): void {
    if (this.scrollContainer) ui.pullToRefresh(this.scrollContainer).destroy();
  }

  /** Lists behind tabs share one container: only the shown one reacts, and not to every twitch. */
  getIsCanTrigger(): boolean {
    const container = this.scrollContainer;
    if (!container) return false;
    if (this.pageName && container.querySelector('.tab')) {
      const shown = container.querySelector('.tab.active')?.getAttribute('name');
      if (shown !== this.pageName) return false;
    }
    const now = Date.now();
    if (now - Number(container.getAttribute(LAST_GESTURE)) < GESTURE_PAUSE_MS) return false;
    container.setAttribute(LAST_GESTURE, String(now));
    return true;
  }

  private startRun(): void {
    this.run += 1;
    this.pageIndex = 0;
    this.knownCount = null;
    this.loadedPages.set([]);
    this.loading.set(false);
  }

  private async loadPage(force: boolean): Promise<void> {
    const { run, onLoadDataHandler } = this;
    if (!onLoadDataHandler || this.end.signal.aborted) return this.setRefreshDone();
    this.setIsLoading(true);
    this.showIndicator();

    let result: ListLoadResult<Row> | null;
    try {
      result = (await onLoadDataHandler(force, this.pageIndex + 1, this.pageSize)) || null;
    } catch (error) {
      console.error(error);
      result = { failed: true, message: error instanceof Error ? error.message : undefined };
    }
    if (run !== this.run) return;

    this.loading.set(false);
    if (result && !result.failed && !result.ignore) this.apply(result);
    // The same page can be asked for again: a lost answer must not look like the end of the list.
    else this.setIsNoMoreData(false);
    if (result?.failed) showFailure(result.message);
    this.afterLoadDataHandler?.();
    this.hideTimer = setTimeout(() => this.setRefreshDone(), INDICATOR_HIDE_MS);
  }

  private apply({ count, data = [], rowsCount, isMoreThanMaxLoadDataTimes }: ListLoadResult<Row>): void {
    this.pageIndex += 1;
    // Only the first page of a run tells how many rows there are.
    this.knownCount ??= count ?? UNDETERMINED;
    if (data.length > 0) this.loadedPages.update((pages) => [...pages, data]);

    const received = rowsCount == null || rowsCount < 0 ? data.length : rowsCount;
    const isEnd =
      this.knownCount >= 0
        ? this.pageIndex * this.pageSize >= this.knownCount
        : !isMoreThanMaxLoadDataTimes && received < this.pageSize;
    this.setIsNoMoreData(isEnd);
  }

  private showIndicator(): void {
    clearTimeout(this.hideTimer);
    clearTimeout(this.showTimer);
    if (!this.isShowIndicator) return;
    this.isBusy = true;
    this.showTimer = setTimeout(() => ui.showIndicator(), INDICATOR_SHOW_MS);
  }

  private setUpGestures(): void {
    const container = this.scrollContainer;
    if (container?.classList.contains('pull-to-refresh-content')) {
      if (!this.onLoadDataHandler) {
        ui.alert('已启用下拉刷新，但未设置加载数据执行方法（onLoadDataHandler）');
        return;
      }
      ui.pullToRefresh(container).start();
      this.listen('refresh', () => this.loadRefresh(this.getIsCanTrigger()));
    }
    if (container?.classList.contains('infinite-scroll') && this.isEnableInfiniteScroll) {
      if (!this.onLoadDataHandler) {
        ui.alert('已启用上拉加载更多，但未设置加载数据执行方法（onLoadDataHandler）');
        return;
      }
      ui.infiniteScroll(container).start();
      this.listen('infinite', () => this.loadMore(this.getIsCanTrigger()));
    }
  }

  private listen(event: string, handler: () => Promise<void>): void {
    this.scrollContainer?.addEventListener(event, () => void handler(), { signal: this.end.signal });
  }
}

function showFailure(message?: string): void {
  // The HTTP layer tells of its own failures.
  if (message && GlobalPrompt.Instance.getIsShowing(message)) return;
  ui.alert(message || '未能正确获取数据');
}
