/*
 * Lists the balances of the accounts, page by page, put together by account, by company or by
 * both. The grouping is an ordinary field here, so it reaches the service within the filter, and
 * the head shows only a label. The same group value then decides which columns of a row are its
 * name and note.
 */
import { Component } from '@angular/core';
import { PagedRows } from '../../core/paged-rows';
import { BillListPage } from '../../framework/bill-list-page';
import { type Field, firstOfMonth, listField, type ValuesOf } from '../../framework/fields/field';
import { ListFrameComponent } from '../../framework/list-frame/list-frame.component';
import { PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { NumPipe } from '../../utility/num.pipe';
import { reportPeriod } from '../report-period';
import { companyField, shortListField } from '../statement-fields';
import { StatementLookupService } from '../statement-lookup.service';
import { StatementHeadComponent, StatementRowComponent } from '../statement-parts';
import { type AccountFilter, type AccountRow, StatementReportService } from '../statement-report.service';

const lookup = StatementLookupService.Instance;
const reports = StatementReportService.Instance;

/**
 * `GroupType` begins with '3', the same group that the getter below falls back on. The accounts
 * name `CompanyId` as their parent, so the chosen company narrows them.
 */
const FIELDS = [
  ...reportPeriod(firstOfMonth),
  companyField,
  listField('AccountId', '账户', () => lookup.getBankAccountList(), { parent: 'CompanyId' }),
  listField('GroupType', '分组类型', () => lookup.getBankGroupTypeList(), { initial: '3', allText: null }),
  shortListField('Valid', '是否有效', () => lookup.getBankAccountStatus(), { initial: '1', title: '请选择是否有效' }),
] satisfies readonly Field<keyof AccountFilter>[];

/** What each way of putting accounts together is called, and shows in a row. */
const GROUPS: Record<string, { label: string; name: keyof AccountRow; note?: keyof AccountRow }> = {
  '1': { label: '账户/公司', name: 'AccountName', note: 'CompanyName' },
  '2': { label: '公司', name: 'CompanyName' },
  '3': { label: '账户', name: 'AccountName' },
};

type Filter = ValuesOf<typeof FIELDS>;

/** What lies in the company's accounts. */
@Component({
  selector: 'app-statement-bankbalance',
  imports: [ListFrameComponent, NumPipe, PagedRowDirective, StatementHeadComponent, StatementRowComponent],
  template: `
    <app-list-frame heading="银行余额" hasPeriod [page]="this">
      <app-statement-head [label]="group.label" figures="余额(元)" />
      <app-statement-row
        *pagedRow="let row of pageScroll"
        [name]="$any(row[group.name])"
        [note]="group.note && $any(row[group.note])"
        [figure]="row.qmAmount | num: 'amount'"
      />
    </app-list-frame>
  `,
})
export class StatementBankBalanceComponent extends BillListPage<AccountRow, Filter> {
  readonly fields = FIELDS;
  override readonly totals = [
    { name: 'qmAmount', label: '余额总计 (元)', kind: 'amount', mode: 'thousandseparatorfixdigit' },
  ] as const;

  /**
   * Kept in a field, so that one object serves all pages of this list.
   */
  private readonly rows = new PagedRows<AccountRow>(['AccountName', 'CompanyName']);

  constructor() {
    super();
    this.setPageSize(20);
  }

  /**
   * A lookup in GROUPS can miss, though its type doesn't say so: before a filter is shown, or with
   * a value it doesn't have. Then '3' serves. For '1' a row shows AccountName with CompanyName
   * below; '2' has no note, so its rows have one line.
   */
  protected get group() {
    return GROUPS[this.shownFilter()?.GroupType ?? ''] ?? GROUPS['3'];
  }

  /**
   * The page given here only tells whether the list begins anew: page 1 passes true, later ones
   * false. The paging that the service gets is what `rows` hands to the callback.
   */
  protected override loadBills(filter: Filter, pageIndex: number, pageSize: number) {
    return this.rows.loadData(
      (...page) => reports.getCapitalAccountSummary(filter, ...page),
      pageIndex === 1,
      pageSize,
    );
  }
}
