/*
 * Lists what customers owe, page by page, by customer or by project as chosen in the head. The
 * choice is merged into the filter, so another one loads the list anew, and the shown filter then
 * decides which name a row bears. Rows whose two balances are both zero or missing are left out
 * when drawing, not when loading.
 */
import { Component } from '@angular/core';
import { PagedRows } from '../../core/paged-rows';
import { BillListPage } from '../../framework/bill-list-page';
import { type Field, userField, type ValuesOf } from '../../framework/fields/field';
import { ListFrameComponent } from '../../framework/list-frame/list-frame.component';
import { PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { NumPipe } from '../../utility/num.pipe';
import {
  BALANCE_ORDER,
  BALANCE_STATES,
  companyField,
  customerField,
  lastWeek,
  projectField,
} from '../statement-fields';
import { createGroupChoice, StatementHeadComponent, StatementRowComponent } from '../statement-parts';
import { type ReceivableFilter, type ReceivableRow, StatementReportService } from '../statement-report.service';

const reports = StatementReportService.Instance;

/**
 * The start and end of the period come first, then who owes, then the shared states and order.
 */
const FIELDS = [
  ...lastWeek,
  customerField,
  projectField,
  companyField,
  ...BALANCE_STATES,
  userField('Seller', '销售员'),
  ...BALANCE_ORDER,
] satisfies readonly Field<keyof ReceivableFilter>[];
const BY_CUSTOMER = '2';
/**
 * The first entry is the one chosen at the start, so the statement opens by customer.
 */
const GROUPS = [
  { value: BY_CUSTOMER, text: '客户' },
  { value: '3', text: '工程' },
];

/**
 * `Group` comes from the head and not from a field, so it is added by hand.
 */
type Filter = ValuesOf<typeof FIELDS> & { Group: string };

/** What each customer, or the customer of each project, owes the company. */
@Component({
  selector: 'app-statement-income',
  imports: [ListFrameComponent, NumPipe, PagedRowDirective, StatementHeadComponent, StatementRowComponent],
  template: `
    <app-list-frame heading="应收余额" hasPeriod [page]="this">
      <app-statement-head [choice]="groups" figures="余额/财务余额(元)" />
      <ng-container *pagedRow="let row of pageScroll">
        @if (row.ye2 || row.cwye2) {
          <app-statement-row
            [name]="shownFilter()?.Group === byCustomer ? row.CustomerName : row.ProjectName"
            [figure]="row.ye2 | num: 'amount'"
            [second]="row.cwye2 | num: 'amount'"
          />
        }
      </ng-container>
    </app-list-frame>
  `,
})
export class StatementIncomeComponent extends BillListPage<ReceivableRow, Filter> {
  readonly fields = FIELDS;
  override readonly totals = [
    { name: 'ye2', label: '余额(元)', kind: 'amount', mode: 'thousandseparatorfixdigit' },
    { name: 'cwye2', label: '财务余额(元)', kind: 'amount', mode: 'thousandseparatorfixdigit' },
  ] as const;
  /**
   * A template reaches only members of its class, hence this copy of the constant. It is compared
   * with the shown filter: '2' gives CustomerName, anything else, also no filter yet, gives
   * ProjectName.
   */
  protected readonly byCustomer = BY_CUSTOMER;
  protected readonly groups = createGroupChoice('请选择客户/工程', GROUPS, () => void this.loadRefresh());

  private readonly rows = new PagedRows<ReceivableRow>(['CustomerId', 'ProjectName']);

  constructor() {
    super();
    this.setPageSize(20);
  }

  /**
   * Without this the choice in the head would never reach the service. It needs `groups`, which is
   * set after `super()`.
   */
  protected override readFilter(): Filter {
    return { ...super.readFilter(), ...this.groups.getValues() };
  }

  /**
   * The group travels inside the filter here, not as an argument of its own as for the stock. Only
   * page 1 begins `rows` anew.
   */
  protected override loadBills(filter: Filter, pageIndex: number, pageSize: number) {
    return this.rows.loadData((...page) => reports.getIncomeInfo(filter, ...page), pageIndex === 1, pageSize);
  }
}
