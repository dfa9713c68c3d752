/*
 * Lists the profit of each sale with the profit for a ton. The service delivers pages of bills and
 * their sums; `loadBills` then thins the rows by the profit filter and adds the average to the
 * sums. The choice in the head only changes which name a row bears, so it is read straight from
 * the form and has no part in the filter. The first load is narrowed by a preset that isn't an
 * initial value of its field.
 */
import { Component } from '@angular/core';
import { CommonList } from '../../core/common-list';
import { BillListPage } from '../../framework/bill-list-page';
import { choiceField, type Field, listField, userField, type ValuesOf } from '../../framework/fields/field';
import { ListFrameComponent } from '../../framework/list-frame/list-frame.component';
import { PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { DecimalMath } from '../../utility/decimal-math';
import { NumPipe } from '../../utility/num.pipe';
import { companyField, customerField, lastWeek, projectsField, shortListField, teamField } from '../statement-fields';
import { StatementLookupService } from '../statement-lookup.service';
import { createGroupChoice, StatementHeadComponent, StatementRowComponent } from '../statement-parts';
import { type ProfitFilter, type ProfitRow, StatementReportService } from '../statement-report.service';

const lookup = StatementLookupService.Instance;
const reports = StatementReportService.Instance;

const AUDITED_TWICE = '2';
const WITH_PROFIT = '1';
/**
 * `ProfitZero` is allowed beside the names of the service's filter, because it is applied here in
 * `loadBills`.
 */
const FIELDS = [
  ...lastWeek,
  listField('Supplier', '供应商', () => CommonList.Instance.getSupplierList()),
  customerField,
  projectsField,
  companyField,
  shortListField('Approve', '审单', () => lookup.getApproveList(), { title: '请选择审单类型' }),
  teamField,
  userField('Seller', '销售员'),
  listField('SellAgency', '销售代理', () => lookup.getSettlementCenterList()),
  listField('PurchaseAgency', '采购代理', () => lookup.getSettlementCenterList()),
  choiceField(
    'ProfitZero',
    '采销利润',
    [
      { value: WITH_PROFIT, text: '不为0的采销利润' },
      { value: '2', text: '为0的采销利润' },
    ],
    { title: '请选择' },
  ),
] satisfies readonly Field<keyof ProfitFilter | 'ProfitZero'>[];
/**
 * The values are names of row properties, not codes: the template reads `row[value]` with them, so
 * they must match ProfitRow.
 */
const GROUPS = [
  { value: 'CustomerName', text: '客户' },
  { value: 'ProjectName', text: '工程' },
  { value: 'CompanyName', text: '公司' },
];

type Filter = ValuesOf<typeof FIELDS>;
/**
 * `AverageProfit` is optional, since it is worked out here and added to the sums that come with a
 * page.
 */
type Sums = Partial<ProfitRow> & { AverageProfit?: number };

/**
 * Without tons the result is 0 instead of a division by zero: 500 on 20 tons gives 25, 500 on 0
 * tons gives 0. The defaults cover sums and rows that lack a value.
 */
const perTon = (profit = 0, tons = 0): number => (tons ? DecimalMath.div(profit, tons) : 0);

/** What each sale has earned, in all and for a ton. */
@Component({
  selector: 'app-statement-profit',
  imports: [ListFrameComponent, NumPipe, PagedRowDirective, StatementHeadComponent, StatementRowComponent],
  template: `
    <app-list-frame heading="采销利润" hasPeriod [page]="this">
      <app-statement-head [choice]="groups" figures="采销利润/吨均毛利(元)" />
      <app-statement-row
        *pagedRow="let row of pageScroll"
        [name]="$any(row)[groups.getValue('Group')]"
        [note]="row.SellBillNumber"
        [figure]="row.SellPurchaseProfit | num: 'amount'"
        [second]="perTon(row.SellPurchaseProfit, row.CostQuantity) | num: 'amount'"
      />
    </app-list-frame>
  `,
})
export class StatementProfitComponent extends BillListPage<ProfitRow, Filter, Sums> {
  readonly fields = FIELDS;
  override readonly totals = [
    { name: 'SellPurchaseProfit', label: '采销利润(元)', kind: 'amount', mode: 'thousandseparatorfixdigit' },
    { name: 'AverageProfit', label: '吨均毛利(元/吨)', kind: 'amount', mode: 'thousandseparatorfixdigit' },
  ] as const;
  /** Every row has all three names: another choice asks for nothing. */
  protected readonly groups = createGroupChoice('请选择客户/工程/公司', GROUPS);
  protected readonly perTon = perTon;
  /**
   * One for this component, handed to the service with each page.
   */
  private readonly bills = reports.createProfitGroup();

  /** Begins with the bills that are audited twice. 重置 shows all of them. */
  protected override async beforeInitData(): Promise<void> {
    // The initial values go first, and the preset is laid over them.
    this.filter.initFilterValues();
    this.filter.setValues({ Approve: AUDITED_TWICE });
  }

  protected override async loadBills(filter: Filter, pageIndex: number, pageSize: number) {
    // With '1' chosen, profits of 0, 12 and -3 leave 12 and -3; with '2' only the 0 stays; with no
    // choice all do. A page can thus come back short or even empty. The average divides the summed
    // profit by the summed tons, so large sales weigh more: 100 on 1 ton and 500 on 19 tons give
    // 600 / 20 = 30. Without a footer it stays null.
    const page = await reports.getProfitInfo(filter, pageIndex, pageSize, this.bills);
    const { ProfitZero } = filter;
    return {
      ...page,
      // The server doesn't know this filter. `rowsCount` still counts all bills, or a thinned page would end the list.
      rows: page.rows.filter((row) => !ProfitZero || (ProfitZero === WITH_PROFIT) === (row.SellPurchaseProfit !== 0)),
      footer:
        page.footer?.map((sums) => ({ ...sums, AverageProfit: perTon(sums.SellPurchaseProfit, sums.CostQuantity) })) ??
        null,
    };
  }
}
