import { computed, Directive, ElementRef, inject, signal } from '@angular/core';
import type { RowsPage } from '../core/paged-rows';
import type { QueryReply } from '../core/query-envelope';
import { isSuccess } from '../core/response';
import { BILL_CHANGED } from '../navigation/missions';
import type { NumberMode } from '../utility/formatter';
import { NumPipe } from '../utility/num.pipe';
import type { Field, FieldValue } from './fields/field';
import { FilterPanelBase } from './filter-panel-base';
import { ListPageBase } from './list-page-base';
import type { ListLoadResult } from './page-scroll-controller';

/** A button above the list that sets some filters, and is on whenever they are so. */
export interface QuickFilter<Name extends string = string> {
  text: string;
  values: Partial<Record<Name, FieldValue>>;
}

/** A figure above the list: a column of the sums that come with the first page. */
export interface Total<Name extends string = string> {
  name: Name;
  label: string;
  kind: 'unit' | 'quantity' | 'amount';
  mode?: NumberMode;
}

/** A page as a `DataGroup` or `PagedRows` joins it to the ones before, or a reply that holds all rows at once. */
export type BillPage<Row, Sums = Partial<Row>> = RowsPage<Row, Sums> | QueryReply<Row, Sums> | null;

export const BILL_TOTALS: readonly Total<'UnitNumber' | 'Quantity' | 'Amount'>[] = [
  { name: 'UnitNumber', label: '总件数(件)', kind: 'unit' },
  { name: 'Quantity', label: '总数量(吨)', kind: 'quantity' },
  { name: 'Amount', label: '总金额(元)', kind: 'amount' },
];

const UNKNOWN = '-';
const toText = new NumPipe();

/**
 * A list of bills with its filters and totals. A screen says which fields its panel has, how a page is loaded, and how a
 * row looks; `app-list-frame` shows the rest. The filters are read once, with page 1, and belong to all pages of that
 * query. Rows, totals and `shownFilter` always stand for the same query.
 */
@Directive()
export abstract class BillListPage<
  Row extends object,
  Filter extends Record<keyof Filter, string> = Record<string, string>,
  Sums extends object = Partial<Row>,
> extends ListPageBase<Row> {
  /** The rows of the filter panel, top to bottom. */
  abstract readonly fields: readonly Field<keyof Filter & string>[];
  readonly quickFilters: readonly QuickFilter<keyof Filter & string>[] = [];
  readonly totals: readonly Total<keyof Sums & string>[] = [];

  /** The filters whose rows are shown; none before the first load. */
  readonly shownFilter = computed(() => this.shown()?.filter ?? null);
  readonly sums = computed(() => this.shown()?.sums ?? null);

  private readonly shown = signal<{ filter: Filter; sums: Sums | null } | null>(null);
  /** What the pages of the present query are asked with. */
  private asked: { filter: Filter; isFilter: boolean } | null = null;
  private panel: FilterPanelBase<Filter> | null = null;
  /** The number of an order, and the filters that gave way to it. */
  private handedOver: { number: string; before: Record<string, FieldValue> } | null = null;

  /** The screen is called like its element: app-purchase-bill is purchase-bill. */
  constructor() {
    super(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.localName.replace('app-', ''));
    // Whoever works through the bills that still wait for something comes back to those that are left.
    this.onMission(BILL_CHANGED, () => void this.pageScroll.refreshAll());
  }

  /** Loads the bills of one page. `force` is false for the automatic first load only. */
  protected abstract loadBills(
    filter: Filter,
    pageIndex: number,
    pageSize: number,
    force: boolean,
  ): Promise<BillPage<Row, Sums>>;

  /** Comes whenever the rows have been read from the first one on, for counters and whatever else goes with them. */
  protected afterFirstPage(_filter: Filter): void {}

  /** Made at its first use, for a screen's own table comes after this class. */
  get filter(): FilterPanelBase<Filter> {
    return (this.panel ??= new FilterPanelBase<Filter>(this.fields, { onClose: () => this.onFilterClosed() }));
  }

  override async onLoadData(force: boolean, pageIndex: number, pageSize: number): Promise<ListLoadResult<Row>> {
    if (pageIndex === 1 || !this.asked) this.ask();
    const asked = this.asked!;
    const mistake = this.filter.findMistake(asked.filter);
    if (mistake) return { failed: true, message: mistake };
    const page = toListPage(await this.loadBills(asked.filter, pageIndex, pageSize, force));
    if (asked === this.asked && page.isWhole && !page.failed && !page.ignore) {
      this.show(asked, page.footer?.length === 1 ? page.footer[0] : page.data.length > 0 ? null : ({} as Sums));
      this.afterFirstPage(asked.filter);
    }
    return page;
  }

  /** Loads anew. Rows of the same query stay until the new ones are there. */
  override loadRefresh(force = true): Promise<void> {
    return this.hasChanged() ? super.loadRefresh(force) : this.pageScroll.refresh();
  }

  /** The default days follow the calendar, so that a later day may ask another query. */
  protected override onOpenedAgain(isTapped = false): void {
    if (isTapped) this.dropOrderNumber();
    if (this.hasChanged()) void this.loadRefresh();
    else super.onOpenedAgain();
  }

  getIsOn({ values }: QuickFilter<keyof Filter & string>): boolean {
    const present = this.filter.getValues();
    return Object.entries(values).every(
      ([name, value]) => present[name as keyof Filter] === (typeof value === 'function' ? value() : value),
    );
  }

  toggle(quick: QuickFilter<keyof Filter & string>): void {
    if (this.getIsOn(quick)) this.filter.resetValues(Object.keys(quick.values));
    else this.filter.setValues(quick.values as Partial<Record<keyof Filter, FieldValue>>);
    void this.loadRefresh();
  }

  /** The figure of a total; "-" as long as nobody knows it. */
  getTotal({ name, kind, mode }: Total<keyof Sums & string>): string | number {
    const sums = this.sums();
    return sums ? toText.transform((sums[name] as number | undefined) ?? 0, kind, mode) : UNKNOWN;
  }

  /** Finds what goes by this number, whatever its date and the other filters. */
  searchFor(text: string): void {
    const search = this.fields.find(({ kind }) => kind === 'text');
    const start = this.fields.find(({ kind }) => kind === 'day');
    if (!search || !start) return;
    this.filter.resetValues();
    this.filter.setValues({ [search.name]: text, [start.name]: '' } as Partial<Record<keyof Filter, string>>);
    if (this.asked) void this.loadRefresh();
  }

  /**
   * A sales order opens the list with its number: a new list finds it under the shared key, a kept one hears the mission.
   * Whoever takes the number clears the key.
   */
  protected hearOrderNumber(
    mission: '_SearchSalesBillNumber' | '_SearchPurchaseBillNumber',
    key: 'salesOrderNumber' | 'salesOrderNumberPurchase',
  ): void {
    const take = (number: unknown) => {
      this.appService[key] = null;
      if (!number) return;
      const before = this.handedOver?.before ?? this.filter.getChanged();
      this.handedOver = { number: String(number), before };
      this.searchFor(String(number));
    };
    take(this.appService[key]);
    this.onMission(mission, ({ data }) => take(data));
  }

  /** Opened from elsewhere, the list is that of all bills again, with the filters that it had before the number came. */
  private dropOrderNumber(): void {
    const { handedOver } = this;
    const opener = handedOver && this.router.lastSuccessfulNavigation()?.previousNavigation?.finalUrl?.toString();
    if (!handedOver || opener?.startsWith('/sales-order/')) return;
    this.handedOver = null;
    const search = this.fields.find(({ kind }) => kind === 'text')!;
    if (this.filter.getValue(search.name) !== handedOver.number) return;
    const start = this.fields.find(({ kind }) => kind === 'day')!;
    this.filter.resetValues([search.name, ...(this.filter.getValue(start.name) ? [] : [start.name])]);
    this.filter.setValues({ ...handedOver.before, ...this.filter.getChanged() } as Partial<
      Record<keyof Filter, string>
    >);
  }

  /** What `loadBills` is asked with. A screen adds what it lets the user choose outside the panel. */
  protected readFilter(): Filter {
    return this.filter.getQuery();
  }

  private onFilterClosed(): void {
    const hasFailed = this.pageScroll.failureText() !== '';
    if (this.hasChanged() || hasFailed) void this.loadRefresh();
    // After 重置 the values on the screen are those that later filters differ from, although nothing is loaded anew.
    else this.filter.getData();
  }

  private ask(): void {
    const filter = this.readFilter();
    this.asked = { filter, isFilter: this.filter.getData().isFilter };
    // After a pull the old rows are still there, and with them what they were asked with.
    if (this.pageScroll.pages().length === 0) this.show(this.asked, null);
  }

  private show({ filter, isFilter }: { filter: Filter; isFilter: boolean }, sums: Sums | null): void {
    this.shown.set({ filter, sums });
    this.setIsFilter(isFilter);
  }

  private hasChanged(): boolean {
    return JSON.stringify(this.readFilter()) !== JSON.stringify(this.asked?.filter);
  }
}

function toListPage<Row, Sums>(
  page: BillPage<Row, Sums>,
): ListLoadResult<Row> & { data: Row[]; footer?: Sums[] | null } {
  if (page && 'rowsCount' in page) return { ...page, data: page.rows };
  if (!isSuccess(page)) return { data: [], failed: true, message: page?.message };
  return { data: page.data.rows, isWhole: true, footer: page.data.footer };
}
