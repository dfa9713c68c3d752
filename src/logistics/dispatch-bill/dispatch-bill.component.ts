/*
 * Describes the filter of a bill list and turns its values into a query for the freight service.
 * The fields give the values, `loadBills` changes the two days into points in time and fetches a
 * page, and the template draws a card for each bill. Beside the panel there are two quick buttons
 * for the receipt state; `tapped` remembers which of them was used, since the filter value alone
 * can't tell a button from a choice in the panel.
 */
import { Component, signal } from '@angular/core';
import { BillListPage, type QuickFilter } from '../../framework/bill-list-page';
import {
  choiceField,
  dayField,
  daysAgo,
  type Field,
  textField,
  today,
  type ValuesOf,
} from '../../framework/fields/field';
import { ListFrameComponent } from '../../framework/list-frame/list-frame.component';
import { PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { SEARCH_TITLE } from '../../framework/picker-source';
import { DateUtil } from '../../utility/date-util';
import { Formatter } from '../../utility/formatter';
import { NumPipe } from '../../utility/num.pipe';
import { MOST_ROWS } from '../grouped-page-loader';
import {
  type ConsignorDispatchBillRow,
  createDispatchGroup,
  type DispatchFilter,
  V3LogisticsService,
} from '../v3-logistics.service';

/**
 * Shared by both choice fields, so a change here reaches the two of them.
 */
const LIST = { title: SEARCH_TITLE, allText: '请选择', isCanFilter: true };

/**
 * `satisfies` checks the names against DispatchFilter but keeps the narrow types of the entries,
 * from which `Filter` is derived. A plain type annotation would lose them.
 */
const FIELDS = [
  dayField('StartDate', '开始日期', daysAgo(30)),
  dayField('EndDate', '结束日期', today),
  textField('SearchText', '搜索', '请输入关键字'),
  choiceField(
    'SourceBillType',
    '单据类型',
    [
      { value: '2', text: '销售单' },
      { value: '1', text: '采购单' },
    ],
    LIST,
  ),
  choiceField(
    'ReceiveStatus',
    '签收状态',
    [
      { value: '1', text: '未签收' },
      { value: '2', text: '已签收' },
    ],
    LIST,
  ),
] satisfies readonly Field<keyof DispatchFilter>[];

/**
 * Follows FIELDS by itself: a field added there is also in the filter that `loadBills` gets.
 */
type Filter = ValuesOf<typeof FIELDS>;

/**
 * The values are the same codes as in the `ReceiveStatus` field above and have to change together
 * with them.
 */
const QUICK_FILTERS = [
  { text: '未签收', values: { ReceiveStatus: '1' } },
  { text: '已签收', values: { ReceiveStatus: '2' } },
];

/** Midnight of a day in the zone of the freight service. */
const toMidnight = (day: string, daysLater = 0): string =>
  day && `${DateUtil.toString(DateUtil.add(day.slice(0, 10), { days: daysLater }), 'YYYY-MM-DD')} 00:00:00 +08:00`;

/** What the company has given to carriers, one card for a bill with all its goods. */
@Component({
  selector: 'app-dispatch-bill',
  imports: [ListFrameComponent, NumPipe, PagedRowDirective],
  template: `
    <main>
      <h1 class="visually-hidden">派车单</h1>
      <app-list-frame [page]="this">
        <article *pagedRow="let bill of pageScroll" class="card">
          <div class="way">
            <strong>{{ bill.WarehouseName }}</strong>
            <span class="state"
              ><span class="tag">{{ bill.ReceiveStatusText }}</span></span
            >
            <strong>{{ bill.ProjectName }}</strong>
          </div>
          <div class="goods quiet">
            <span>货物明细</span><span class="figures"><span>件数</span><span>数量</span></span>
          </div>
          <div class="goods">
            <span>{{ bill.Text }}</span>
            <span class="figures">
              <span>{{ bill.Number || 0 | num: 'unit' }}</span>
              <strong>{{ bill.Quantity || 0 | num: 'quantity' }}</strong>
            </span>
          </div>
          <div class="line">
            <span><span class="quiet">委托日期：</span>{{ toDay(bill.ConsignDate) }}</span>
            <span><span class="quiet">物流费用：</span>{{ bill.TransportAmount || 0 | num: 'amount' }}</span>
          </div>
          <div class="line">
            <span class="quiet">{{ bill.BillNo }}</span>
            <span class="tag">附件</span>
          </div>
        </article>
      </app-list-frame>
    </main>
  `,
  styles: `
    :host,
    main {
      display: block;
      height: 100%;
    }
    .way {
      display: grid;
      grid-template-columns: 1fr auto 1fr;
      align-items: center;
      gap: 0.8rem;
      padding-bottom: 0.3rem;
    }
    .way > :last-child {
      text-align: end;
    }
    /* From the warehouse to the site. */
    .state::after {
      content: '';
      display: block;
      height: 7px;
      margin-top: 3px;
      background:
        linear-gradient(var(--quiet), var(--quiet)) no-repeat left center / calc(100% - 2px) 1px,
        conic-gradient(from 225deg at 100% 50%, var(--quiet) 90deg, transparent 0) no-repeat right center / 5px 7px;
    }
    /* With large text the goods have a line of their own. */
    .goods {
      display: flex;
      flex-wrap: wrap;
      justify-content: flex-end;
      column-gap: 0.3rem;
      font-variant-numeric: tabular-nums;
    }
    .goods > :first-child {
      flex: 1 1 4.5rem;
    }
    .figures {
      display: grid;
      grid-template-columns: 3rem 4.2rem;
      gap: 0.3rem;
      text-align: end;
    }
    .line {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      column-gap: 0.5rem;
      margin-top: 0.2rem;
      font-variant-numeric: tabular-nums;
    }
  `,
})
export class DispatchBillComponent extends BillListPage<ConsignorDispatchBillRow, Filter> {
  readonly fields = FIELDS;
  override readonly quickFilters = QUICK_FILTERS;
  /**
   * One object for the life of the component, handed to every call of `loadBills`, so what is
   * gathered in it can last from one page to the next.
   */
  private readonly bills = createDispatchGroup();
  /** The tapped button. A state that was chosen in the panel lights none. */
  private readonly tapped = signal('');

  /**
   * Two conditions: the button was the one tapped, and the base class still finds its values in
   * force. A tapped button thus goes dark when the filter is changed elsewhere.
   */
  override getIsOn(quick: QuickFilter<keyof Filter & string>): boolean {
    return this.tapped() === quick.text && super.getIsOn(quick);
  }

  override toggle(quick: QuickFilter<keyof Filter & string>): void {
    // Has to be read before the base class toggles, because that changes the filter on which the
    // answer rests. Tapping 未签收 sets `tapped` to it, tapping 已签收 then replaces it, and tapping 已签收
    // again empties it.
    const isOn = this.getIsOn(quick);
    super.toggle(quick);
    this.tapped.set(isOn ? '' : quick.text);
  }

  /** Here the days that the list begins with count as filters too. */
  override setIsFilter(): void {
    // One value that isn't empty is enough. With both days filled in and all else empty this is
    // already true; it is false only when the days are cleared too.
    super.setIsFilter(Object.values(this.filter.getValues()).some((value) => value !== ''));
  }

  protected override loadBills(filter: Filter, pageIndex: number, pageSize: number) {
    // The end is moved to the next midnight so that the last day is covered whole: from 2024-05-01
    // to 2024-05-31 becomes 2024-05-01 00:00:00 +08:00 to 2024-06-01 00:00:00 +08:00. A day left
    // empty stays empty and gets no time.
    const days = { StartDate: toMidnight(filter.StartDate), EndDate: toMidnight(filter.EndDate, 1) };
    // The days come last in the spread, as they must replace the plain days of the filter.
    const query = { ...filter, ...days };
    // A page asked for with more than MOST_ROWS rows is cut to that number.
    const size = Math.min(pageSize, MOST_ROWS);
    return V3LogisticsService.Instance.getConsignorDispatchBillList(query, pageIndex, size, this.bills, true);
  }

  protected toDay(date: string): string {
    // The pattern is in the letters given to Formatter, yyyy and dd; `toMidnight` gives DateUtil
    // YYYY and DD. Take care when moving a pattern from one helper to the other.
    return Formatter.DateToString(date, 'yyyy-MM-dd');
  }
}
