import { Directive, signal } from '@angular/core';
import type { RowsPage } from '../../core/paged-rows';
import { SystemConfig } from '../../core/system-config';
import {
  BillCardComponent,
  type BillFigures,
  BillHeadComponent,
  type BillTag,
} from '../../framework/bill-card/bill-card.component';
import { BillListPage, type Total } from '../../framework/bill-list-page';
import { ListFrameComponent } from '../../framework/list-frame/list-frame.component';
import { PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { getCountNames, type TradeBillFlags, type TradeBillRow, TradeBillService } from '../trade-bill.service';
import {
  getQuickFilters,
  getTradeFields,
  SIDES,
  TRADE_LISTS,
  type TradeField,
  type TradeList,
  type TradeListCode,
} from './trade-lists';

export type TradeFilter = Record<TradeField | 'billState', string>;

/** A bill of any of the four lists. */
export interface ListedBill extends BillFigures, TradeBillFlags {
  Id: number;
  name: string;
  number: string | null;
  IsReceiveGoods?: boolean;
}

const TAGS: readonly BillTag<ListedBill>[] = [
  ['已签约', (bill) => bill.IsExchangeESignature],
  ['已电子签', (bill) => bill.IsESignature],
  ['已付款', (bill) => bill.IsPaymentOut],
  ['已派车', (bill) => bill.IsDeliver],
  ['已审单', (bill) => bill.IsPurchaseAudit],
  ['已开票', (bill) => bill.IsInvoice],
  ['已收料', (bill) => bill.IsReceiveGoods],
];

export const TRADE_LIST_PARTS = [
  BillCardComponent,
  BillHeadComponent,
  ListFrameComponent,
  PagedRowDirective,
  TouchClickDirective,
];

/**
 * The bills that a company exchanges with its partners, of one kind and, by the route, of one state. The lists differ in
 * the table of `trade-lists.ts` and in what loads them.
 */
@Directive()
export abstract class TradeListPage extends BillListPage<ListedBill, TradeFilter, Record<string, number>> {
  /** The element of a list is called after it: app-trade-gather-sales shows gather_sales. */
  protected readonly code = this.pageName.replace('trade-', '').replace('-', '_') as TradeListCode;
  protected readonly isH5Page = SystemConfig.publishEnv === 'h5';
  /** The tabs of the web variant show all bills. */
  protected readonly billState = this.isH5Page ? '0' : this.getRouteParam('billstate');
  protected readonly list: TradeList = TRADE_LISTS[this.code];
  protected readonly side = SIDES[this.list.side];
  protected readonly lists = this.side.lists.map((code) => ({ code, text: TRADE_LISTS[code].text }));
  protected readonly heading = this.getHeading();
  protected readonly tags = TAGS;

  readonly fields = getTradeFields(this.code, this.billState);
  override readonly quickFilters = getQuickFilters(this.billState);
  override readonly totals: readonly Total[] = [
    { name: 'DFUnitNumber', label: '总件数(件)', kind: 'unit' },
    { name: this.list.columns.quantity, label: '总数量(吨)', kind: 'quantity' },
    { name: 'DFAmount', label: '总金额(元)', kind: 'amount' },
  ];

  /** How many bills wait in the lists of this side: none while that is asked, "-" when nobody has answered. */
  protected readonly counts = signal<readonly (number | '-')[] | null>(null);
  private countRun = 0;
  private countedDays = '';

  protected abstract load(filter: TradeFilter, pageIndex: number, pageSize: number): Promise<RowsPage<TradeBillRow>>;

  protected override readFilter(): TradeFilter {
    return { ...super.readFilter(), billState: this.billState };
  }

  protected override async loadBills(filter: TradeFilter, pageIndex: number, pageSize: number) {
    const page = await this.load(filter, pageIndex, pageSize);
    const footer = page.footer as Record<string, number>[] | null;
    return { ...page, footer, rows: page.rows.map((row) => this.toListed(row)) };
  }

  protected override afterFirstPage({ StartDate, EndDate }: TradeFilter): void {
    void this.getTradeBillCount(StartDate, EndDate);
  }

  private async getTradeBillCount(startDate: string, endDate: string): Promise<void> {
    const names = getCountNames(this.list.side, this.billState);
    if (names.length === 0) return;
    const run = ++this.countRun;
    const days = startDate + endDate;
    // The same ones are counted anew after each change of a bill.
    if (days !== this.countedDays) this.counts.set(null);
    this.countedDays = days;
    const { Instance } = TradeBillService;
    const counts = await Instance.getTadeBillCountByType(startDate, endDate, this.list.side, this.billState);
    if (run === this.countRun) this.counts.set(names.map((name) => counts?.[name] ?? '-'));
  }

  /** Back from the other list leads where back from this one would have led. */
  protected onSwitchoverCont(code: TradeListCode): void {
    if (code === this.code) return;
    this.side.remember(code);
    this.navigateByUrl(`/trade/${code}/${this.billState}`, { replaceUrl: true });
  }

  private getHeading(): string {
    const state = TradeBillService.Instance.getBillStateName(this.billState);
    return this.isH5Page ? '' : this.side.title + (state && `（${state}）`);
  }

  private toListed(row: TradeBillRow): ListedBill {
    const { name, quantity, date, number } = this.list.columns;
    const columns = row as object as Record<string, string & number>;
    return {
      ...row,
      name: columns[name],
      number: number && this.isEnableTest ? columns[number] : null,
      UnitNumber: row.DFUnitNumber,
      Quantity: columns[quantity],
      Amount: row.DFAmount,
      BilledDate: columns[date],
      IsAudit: Number(row.IsPurchaseAudit),
    };
  }
}
