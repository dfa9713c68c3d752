import { computed, type ElementRef, isSignal, signal } from '@angular/core';
import { GlobalPrompt } from '../core/global-prompt';
import { ui } from './ui/ui';

/** One page of a list, as a screen loads it. */
export interface ListLoadResult<Row> {
  /** Rows of the whole query; absent or below 0 when nobody knows. */
  count?: number;
  data?: Row[];
  /** `data` is all rows of the list up to here, and replaces those that it has: they had moved. */
  isWhole?: boolean;
  /** Rows that this page has brought, before any merging; the length of `data` unless given. */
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

/**
 * `force` is false for the automatic first load only. Page 1 begins a new list. Rows may move between two pages: a
 * `PagedRows`, or a `DataGroup` for bills, joins them so that none is lost.
 */
export type LoadHandler<Row> = (
  force: boolean,
  pageIndex: number,
  pageSize: number,
) => LoadAnswer<Row> | Promise<LoadAnswer<Row>>;

const UNDETERMINED = -1;
const GESTURE_SETUP_MS = 500;
const GESTURE_PAUSE_MS = 1000;
const LAST_GESTURE = 'lastloadingtime';
const FAILURE = '未能正确获取数据';

/**
 * Loads the rows of one list page by page, and drives the pull to refresh of the element that scrolls it. Whether it
 * loads, has failed or has ended, `app-paged-list` says below the rows; nothing ever covers the page.
 */
export class PageScrollController<Row = unknown> {
  onLoadDataHandler: LoadHandler<Row> | null = null;
  /** After each answer that still counts, a failed one included. */
  afterLoadDataHandler: (() => void) | null = null;
  pageSize = 10;
  /** The list says in its place that it loads. */
  isShowIndicator = true;
  isEnableInfiniteScroll = false;

  private readonly loadedPages = signal<Row[][]>([]);
  private readonly loading = signal(false);
  private readonly noMoreData = signal(false);
  private readonly moreData = signal(false);
  private readonly failure = signal('');
  /** The rows as they came, page by page; a page without rows isn't there. */
  readonly pages = this.loadedPages.asReadonly();
  readonly listDataSource = computed(() => this.loadedPages().flat());
  readonly isShowLoading = this.loading.asReadonly();
  readonly isShowNoMoreData = this.noMoreData.asReadonly();
  readonly isShowLoadMoreData = this.moreData.asReadonly();
  /** Why the last page could not be read; the empty text when it was. `loadMore` asks for it again. */
  readonly failureText = this.failure.asReadonly();

  /** Every reset begins a new run; what an older one still answers is about another query. */
  private run = 0;
  /** The last page of this run whose rows are in the list. */
  private pageIndex = 0;
  /** A list that is read anew shows its rows once it has as many pages as before: until then the old ones stay. */
  private pagesToRead = 0;
  private knownCount = UNDETERMINED;
  private scrollContainer: HTMLElement | null = null;
  /** Ends the controller and its listeners. */
  private readonly end = new AbortController();
  /** The pull that is shown at the upper end is this list's, not that of another one in the same area. */
  private isPulled = false;
  private setupTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly el: ElementRef<HTMLElement>,
    private readonly pageName?: string,
  ) {}

  init(options?: { container?: HTMLElement | null } | null): void {
    if (this.end.signal.aborted) return;
    const host = this.el.nativeElement;
    this.scrollContainer = options?.container ?? host.closest('.content') ?? host.querySelector('.content');
    const tab = host.closest('.tab');
    if (tab && this.scrollContainer?.contains(tab)) this.keepPlace(this.scrollContainer, tab);
    this.setupTimer = setTimeout(() => this.setUpGestures(), GESTURE_SETUP_MS);
  }

  /** Together with the screen. What still calls or answers it afterwards changes nothing. */
  destroy(): void {
    this.end.abort();
    clearTimeout(this.setupTimer);
    this.resetData();
  }

  /** Starts over with another query: the old rows would be wrong. `go` is false for a gesture that doesn't count. */
  async loadRefresh(go: boolean, force = true): Promise<void> {
    if (!go) return this.setRefreshDone();
    this.startRun();
    this.loadedPages.set([]);
    await this.loadPage(force);
  }

  /** Asks the same query anew. The old rows stay until the first page of the new ones is there. */
  async refresh(): Promise<void> {
    this.startRun();
    await this.loadPage(true);
  }

  /** The same for all pages that are there: whoever comes back from a record that he has changed stands where he was. */
  async refreshAll(): Promise<void> {
    const last = Math.max(this.pageIndex, this.pagesToRead);
    this.startRun();
    this.pagesToRead = last;
    await this.loadPage(true);
  }

  /** The next page, or the one that could not be read. */
  async loadMore(go: boolean): Promise<void> {
    if (go && !this.loading() && !this.noMoreData()) await this.loadPage(true);
  }

  resetData(): void {
    this.startRun();
    this.loadedPages.set([]);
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
    if (this.isPulled && this.scrollContainer) ui.pullToRefresh(this.scrollContainer).end();
    this.isPulled = false;
  }

  removeRefreshListener(): void {
    if (this.scrollContainer) ui.pullToRefresh(this.scrollContainer).destroy();
  }

  /** Lists behind tabs share one container: only the shown one reacts, and not to every twitch. */
  getIsCanTrigger(): boolean {
    const container = this.scrollContainer;
    if (!container || !this.getIsShown(container)) return false;
    const now = Date.now();
    if (now - Number(container.getAttribute(LAST_GESTURE)) < GESTURE_PAUSE_MS) return false;
    container.setAttribute(LAST_GESTURE, String(now));
    return true;
  }

  private getIsShown(container: HTMLElement): boolean {
    if (!this.pageName || !container.querySelector('.tab')) return true;
    return container.querySelector('.tab.active')?.getAttribute('name') === this.pageName;
  }

  private startRun(): void {
    this.run += 1;
    this.pageIndex = 0;
    this.pagesToRead = 0;
    this.loading.set(false);
    this.failure.set('');
  }

  /** The next page, or all that are read anew; those are asked for at once, and shown together. */
  private async loadPage(force: boolean): Promise<void> {
    const { run, onLoadDataHandler } = this;
    if (!onLoadDataHandler || this.end.signal.aborted) return this.setRefreshDone();
    this.setIsLoading(true);
    this.failure.set('');

    let pages = this.pageIndex === 0 ? [] : this.loadedPages();
    let result: ListLoadResult<Row> | null;
    let isRead: boolean;
    let isEnd = false;
    do {
      const missing = Math.max(this.pagesToRead - this.pageIndex, 1);
      try {
        result = (await onLoadDataHandler(force, this.pageIndex + 1, missing * this.pageSize)) || null;
      } catch (error) {
        console.error(error);
        // What the browser says of an answer in a strange form is for nobody who trades.
        const isReason = error instanceof Error && !(error instanceof TypeError);
        result = { failed: true, message: isReason ? error.message : undefined };
      }
      if (run !== this.run) return;
      isRead = Boolean(result && !result.failed && !result.ignore);
      if (!isRead) break;
      const { isWhole, data = [] } = result!;
      if (isWhole) pages = [];
      if (data.length > 0) pages = [...pages, data];
      isEnd = this.count(result!, missing);
    } while (!isEnd && this.pageIndex < this.pagesToRead);

    this.loading.set(false);
    if (isRead) {
      this.pagesToRead = 0;
      this.loadedPages.set(keepPages(this.loadedPages(), pages, this.pageSize));
    } else if (this.pagesToRead > 0) this.pageIndex = 0;
    // The same page can be asked for again: a lost answer must not look like the end of the list.
    this.setIsNoMoreData(isRead && isEnd);
    if (result?.failed) this.fail(result.message || FAILURE);
    this.afterLoadDataHandler?.();
    this.setRefreshDone();
  }

  /** Whether the list ends with this answer to so many pages. */
  private count(
    { count, data = [], isWhole, rowsCount = -1, isMoreThanMaxLoadDataTimes: isCut }: ListLoadResult<Row>,
    pages: number,
  ): boolean {
    if (isWhole || this.pageIndex === 0) this.knownCount = count ?? UNDETERMINED;
    const received = rowsCount < 0 ? data.length : rowsCount;
    this.pageIndex += isCut ? Math.max(Math.floor(received / this.pageSize), 1) : pages;
    if (this.knownCount >= 0) return this.pageIndex * this.pageSize >= this.knownCount;
    return !isCut && received < pages * this.pageSize;
  }

  /** It stands below the rows. After a pull nobody looks there; a list that is kept behind another screen is silent. */
  private fail(message: string): void {
    this.failure.set(message);
    const isOutOfSight = this.pageIndex === 0 && this.loadedPages().length > 0 && this.el.nativeElement.isConnected;
    if (isOutOfSight && !GlobalPrompt.Instance.getIsShowing(message)) ui.toast(message);
  }

  private setUpGestures(): void {
    const container = this.scrollContainer;
    if (container?.classList.contains('pull-to-refresh-content')) {
      if (!this.onLoadDataHandler) {
        ui.alert('已启用下拉刷新，但未设置加载数据执行方法（onLoadDataHandler）');
        return;
      }
      ui.pullToRefresh(container).start();
      this.listen('refresh', () => this.onPull(container));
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

  /** Another list in the same scrolling area moves it: this one comes back where it was left. */
  private keepPlace(container: HTMLElement, tab: Element): void {
    const getIsVisible = () => tab.getClientRects().length > 0;
    let wasVisible = getIsVisible();
    let top = 0;
    this.listen('scroll', async () => {
      if (wasVisible && getIsVisible()) top = container.scrollTop;
    });
    const observer = new ResizeObserver(() => {
      const isVisible = getIsVisible();
      if (isVisible && !wasVisible) container.scrollTop = top;
      wasVisible = isVisible;
    });
    observer.observe(tab);
    this.end.signal.addEventListener('abort', () => observer.disconnect());
  }

  private async onPull(container: HTMLElement): Promise<void> {
    if (!this.getIsShown(container)) return;
    this.isPulled = true;
    if (this.getIsCanTrigger()) await this.refresh();
    else this.setRefreshDone();
  }

  private listen(event: string, handler: () => Promise<void>): void {
    this.scrollContainer?.addEventListener(event, () => void handler(), { signal: this.end.signal });
  }
}

const toText = (row: unknown): string => JSON.stringify(row, (_name, value) => (isSignal(value) ? value() : value));

/** Old pages whose rows have come again keep their objects, and so what stands on the screen, however far they moved. */
function keepPages<Row>(old: readonly Row[][], pages: Row[][], pageSize: number): Row[][] {
  if (old.length === 0 || pages[0] === old[0]) return pages;
  const rows = pages.flat();
  const texts = rows.map(toText);
  const starts = new Map(old.map((page) => [toText(page[0]), page]));
  const kept: Row[][] = [];
  let open: Row[] = [];
  for (let index = 0; index < rows.length;) {
    const page = starts.get(texts[index]);
    if (page?.every((row, offset) => toText(row) === texts[index + offset])) {
      starts.delete(texts[index]);
      kept.push(page);
      open = [];
      index += page.length;
    } else {
      if (open.length % pageSize === 0) kept.push((open = []));
      open.push(rows[index++]);
    }
  }
  return kept;
}
