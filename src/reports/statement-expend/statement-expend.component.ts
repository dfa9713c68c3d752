/*
 * Lists what is owed to each supplier, as a balance and a finance balance, page by page. The
 * filter made from the fields goes unchanged to the report service, through an object that handles
 * the paging. A row is drawn when at least one of its two figures isn't zero, so a supplier at -5
 * and 0 appears and one at 0 and 0 doesn't.
 */
import { Component } from '@angular/core';
import { CommonList } from '../../core/common-list';
import { PagedRows } from '../../core/paged-rows';
import { BillListPage } from '../../framework/bill-list-page';
import { type Field, listField, userField, type ValuesOf } from '../../framework/fields/field';
import { ListFrameComponent } from '../../framework/list-frame/list-frame.component';
import { PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { NumPipe } from '../../utility/num.pipe';
import { BALANCE_ORDER, BALANCE_STATES, companyField, lastWeek, projectsField } from '../statement-fields';
import { StatementHeadComponent, StatementRowComponent } from '../statement-parts';
import { type PayableFilter, type PayableRow, StatementReportService } from '../statement-report.service';

const reports = StatementReportService.Instance;

/**
 * The order here is the order of the fields. Several projects can be chosen, unlike in the
 * receivables, which take the single-choice field of the same name `ProjectId`.
 */
const FIELDS = [
  ...lastWeek,
  listField('CustomerId', '供应商', () => CommonList.Instance.getSupplierList()),
  projectsField,
  companyField,
  ...BALANCE_STATES,
  userField('Buyer', '采购员'),
  ...BALANCE_ORDER,
] satisfies readonly Field<keyof PayableFilter>[];

type Filter = ValuesOf<typeof FIELDS>;

/** What the company owes each supplier. */
@Component({
  selector: 'app-statement-expend',
  imports: [ListFrameComponent, NumPipe, PagedRowDirective, StatementHeadComponent, StatementRowComponent],
  template: `
    <app-list-frame heading="应付余额" hasPeriod [page]="this">
      <app-statement-head label="供应商" figures="余额/财务余额(元)" />
      <ng-container *pagedRow="let row of pageScroll">
        @if (row.QmBalanceAmount || row.QmFinanceBalanceAmount) {
          <app-statement-row
            [name]="row.SupplierName"
            [figure]="row.QmBalanceAmount | num: 'amount'"
            [second]="row.QmFinanceBalanceAmount | num: 'amount'"
          />
        }
      </ng-container>
    </app-list-frame>
  `,
})
export class StatementExpendComponent extends BillListPage<PayableRow, Filter> {
  readonly fields = FIELDS;
  /**
   * The names must be those of the figures in the rows, QmBalanceAmount and
   * QmFinanceBalanceAmount; `as const` keeps them as exact names instead of mere strings.
   */
  override readonly totals = [
    { name: 'QmBalanceAmount', label: '余额(元)', kind: 'amount', mode: 'thousandseparatorfixdigit' },
    { name: 'QmFinanceBalanceAmount', label: '财务余额(元)', kind: 'amount', mode: 'thousandseparatorfixdigit' },
  ] as const;

  private readonly rows = new PagedRows<PayableRow>(['SupplierName']);

  constructor() {
    super();
    this.setPageSize(20);
  }

  /**
   * Page 1 tells `rows` to begin anew, and any other page to go on. The callback passes on the
   * paging that `rows` chooses, so `pageIndex` itself isn't sent.
   */
  protected override loadBills(filter: Filter, pageIndex: number, pageSize: number) {
    return this.rows.loadData((...page) => reports.getExpendInfo(filter, ...page), pageIndex === 1, pageSize);
  }
}
