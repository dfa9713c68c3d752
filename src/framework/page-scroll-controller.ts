import { type ElementRef, signal } from '@angular/core';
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

/** `force` is false for the automatic first load only. None or false: there is nothing to apply. */
export type LoadHandler<Row> = (
  force: boolean,
  pageIndex: number,
  pageSize: number,
) => ListLoadResult<Row> | null | false | void | Promise<ListLoadResult<Row> | null | false | void>;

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

  private readonly rows = signal<Row[]>([]);
  private readonly loading = signal(false);
  private readonly noMoreData = signal(false);
  private readonly moreData = signal(false);
  /** All rows since the last reset. */
  readonly listDataSource = this.rows.asReadonly();
  readonly isShowLoading = this.loading.asReadonly();
  readonly isShowNoMoreData = this.noMoreData.asReadonly();
  readonly isShowLoadMoreData = this.moreData.asReadonly();

  /** Every reset begins a new run; what an older one still answers is about another query. */
  private run = 0;
  /** The last page whose rows are in the list. */
  private pageIndex = 0;
  private knownCount: number | null = null;
  private scrollContainer: HTMLElement | null = null;
  private readonly listeners = new AbortController();
  private setupTimer: ReturnType<typeof setTimeout> | undefined;
  private showTimer: ReturnType<typeof setTimeout> | undefined;
  private hideTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly el: ElementRef<HTMLElement>,
    private readonly pageName?: string,
  ) {}

  init(options?: { container?: HTMLElement | null } | null): void {
    const host = this.el.nativeElement;
    this.scrollContainer = options?.container ?? host.closest('.content') ?? host.querySelector('.content');
    this.setupTimer = setTimeout(() => this.setUpGestures(), GESTURE_SETUP_MS);
  }

  /** The screen is gone. */
  destroy(): void {
    this.run += 1;
    this.listeners.abort();
    clearTimeout(this.setupTimer);
    if (this.loading()) this.hideIndicator();
  }

  /** Starts over with the first page. `go` is false for a gesture that doesn't count. */
  async loadRefresh(go: boolean, force = true): Promise<void> {
    if (!go) return this.setRefreshDone();
    this.resetData();
    await this.loadPage(force);
  }

  async loadMore(go: boolean): Promise<void> {
    if (go && !this.loading() && !this.noMoreData()) await this.loadPage(true);
  }

  resetData(): void {
    this.run += 1;
    this.pageIndex = 0;
    this.knownCount = null;
    this.rows.set([]);
    this.loading.set(false);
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
    if (this.isShowIndicator) this.hideIndicator();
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

  private async loadPage(force: boolean): Promise<void> {
    const { run } = this;
    this.setIsLoading(true);
    if (this.isShowIndicator) this.showIndicator();

    let result: ListLoadResult<Row> | null;
    try {
      const pageIndex = this.pageIndex + 1;
      result = (await this.onLoadDataHandler?.(force, pageIndex, this.pageSize)) || null;
    } catch (error) {
      result = { failed: true, message: error instanceof Error ? error.message : undefined };
    }
    if (run !== this.run) {
      if (!this.loading()) this.setRefreshDone();
      return;
    }

    this.loading.set(false);
    if (result && !result.failed && !result.ignore) this.apply(result);
    // The same page can be asked for again: a lost answer must not look like the end of the list.
    else this.setIsNoMoreData(false);
    if (result?.failed) showFailure(result.message);
    this.afterLoadDataHandler?.();
    this.hideTimer = setTimeout(() => run === this.run && this.setRefreshDone(), INDICATOR_HIDE_MS);
  }

  private apply({ count, data = [], rowsCount, isMoreThanMaxLoadDataTimes }: ListLoadResult<Row>): void {
    this.pageIndex += 1;
    // Only the first page of a run tells how many rows there are.
    this.knownCount ??= count ?? UNDETERMINED;
    if (data.length > 0) this.rows.update((rows) => [...rows, ...data]);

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
    this.showTimer = setTimeout(() => ui.showIndicator(), INDICATOR_SHOW_MS);
  }

  private hideIndicator(): void {
    clearTimeout(this.showTimer);
    clearTimeout(this.hideTimer);
    ui.hideIndicator();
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
    this.scrollContainer?.addEventListener(event, () => void handler(), { signal: this.listeners.signal });
  }
}

function showFailure(message?: string): void {
  // The HTTP layer tells of its own failures.
  if (message && GlobalPrompt.Instance.getIsShowing(message)) return;
  ui.alert(message || '未能正确获取数据');
}
