/*
 * Lists the saleable stock, put together in one of three ways that the head offers. The fields and
 * the head's choice are merged into one filter, which goes to the report service; the rows that
 * come back take their name and note from the entry of the shown filter's group. Rows without
 * quantity and without units are loaded but not drawn. Another choice loads the list again, as the
 * grouping is part of the request.
 */
import { Component } from '@angular/core';
import { CommonList } from '../../core/common-list';
import { BillListPage } from '../../framework/bill-list-page';
import { choiceField, type Field, listField, textField, type ValuesOf } from '../../framework/fields/field';
import { ListFrameComponent } from '../../framework/list-frame/list-frame.component';
import { PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { NumPipe } from '../../utility/num.pipe';
import { toPlainText } from '../../utility/read-number';
import { companyField } from '../statement-fields';
import { createGroupChoice, StatementHeadComponent, StatementRowComponent } from '../statement-parts';
import { StatementReportService, type StockCountFilter, type StockCountRow } from '../statement-report.service';

const lists = CommonList.Instance;

/**
 * The sources are functions, so a list is asked for when its field needs it and not when this
 * module loads. `satisfies` checks each name against the service's filter and still keeps the
 * exact names, from which the filter type is derived.
 */
const FIELDS = [
  listField('Warehouse', '仓库', () => lists.getWarehouseList()),
  listField('Origin', '产地', () => lists.getOriginList()),
  listField('Product', '品名', () => lists.getProductList()),
  listField('Specification', '规格', () => lists.getSpecificationList()),
  // Also a "C", the length of coils: so no keyboard of digits alone.
  textField('Length', '长度', '', { format: toPlainText }),
  companyField,
  choiceField(
    'Available',
    '可供数量',
    [
      { value: '0', text: '等于0' },
      { value: '1', text: '不等于0' },
    ],
    { title: '请选择可供数量' },
  ),
] satisfies readonly Field<keyof StockCountFilter>[];

/** By what the stock is put together, and what then stands in the two lines of a row. */
const GROUPS = [
  {
    value: '9',
    text: '品材规长产',
    // Empty parts are dropped before joining, so a missing one leaves no double space: 'A', '',
    // '10', '9' becomes "A 10 9".
    name: (row: StockCountRow) =>
      [row.ProductName, row.MaterialName, row.SpecificationName, row.Length].filter(Boolean).join(' '),
    note: (row: StockCountRow) => row.OriginName,
  },
  {
    value: '8',
    text: '卡号/仓库',
    name: (row: StockCountRow) => row.StockNumber,
    note: (row: StockCountRow) => row.WarehouseName,
  },
  {
    value: '7',
    text: '公司品名',
    name: (row: StockCountRow) => row.CompanyName,
    note: (row: StockCountRow) => row.ProductName,
  },
];

/**
 * The group isn't among the fields, because it is chosen in the head; `readFilter` adds it.
 */
type Filter = ValuesOf<typeof FIELDS> & { Group: string };

/** What lies in the stock and can be sold. */
@Component({
  selector: 'app-statement-amount',
  imports: [ListFrameComponent, NumPipe, PagedRowDirective, StatementHeadComponent, StatementRowComponent],
  template: `
    <app-list-frame heading="库存报表" [page]="this" [endText]="listDataSource().length ? '没有更多数据' : '暂无数据'">
      <app-statement-head [choice]="groups" figures="可供数量(吨)/可供件数(件)" />
      <ng-container *pagedRow="let row of pageScroll">
        @if (row.StockQuantity || row.StockUnitNumber) {
          <app-statement-row
            [name]="group.name(row)"
            [note]="group.note(row)"
            [figure]="row.StockQuantity | num: 'quantity'"
            [second]="row.StockUnitNumber | num: 'unit'"
          />
        }
      </ng-container>
    </app-list-frame>
  `,
})
export class StatementAmountComponent extends BillListPage<StockCountRow, Filter> {
  readonly fields = FIELDS;
  override readonly totals = [
    { name: 'StockQuantity', label: '可供总数量(吨)', kind: 'quantity' },
    { name: 'StockUnitNumber', label: '可供总件数(件)', kind: 'unit' },
  ] as const;
  /**
   * Set only after `super()` has returned, so `readFilter` must not run during the base
   * constructor: `groups` would still be undefined.
   */
  protected readonly groups = createGroupChoice('请选择分组依据', GROUPS, () => void this.loadRefresh());

  constructor() {
    super();
    // The whole stock comes at once.
    this.setPageSize(Infinity);
  }

  /**
   * Goes by the shown filter and not by the head's choice, which may already differ from it. With
   * no filter yet, or an unknown value, the first entry serves.
   */
  protected get group() {
    return GROUPS.find(({ value }) => value === this.shownFilter()?.Group) ?? GROUPS[0];
  }

  protected override readFilter(): Filter {
    return { ...super.readFilter(), ...this.groups.getValues() };
  }

  protected override loadBills(filter: Filter) {
    return StatementReportService.Instance.getAmountInfo(filter.Group, filter);
  }
}
