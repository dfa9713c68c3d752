import { Component } from '@angular/core';
import { CommonList } from '../../core/common-list';
import { BillCardComponent, BillHeadComponent, billTags } from '../../framework/bill-card/bill-card.component';
import { BILL_TOTALS, BillListPage } from '../../framework/bill-list-page';
import {
  choiceField,
  firstOfMonth,
  listField,
  periodFields,
  textField,
  userField,
  type ValuesOf,
} from '../../framework/fields/field';
import { ListFrameComponent } from '../../framework/list-frame/list-frame.component';
import { PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { STATE_FIELDS, stateQuickFilters } from '../../trade/own-bill-filters';
import { type PurchaseBillRow, PurchaseBillService, type PurchaseBillSums } from '../purchase-bill.service';

const lists = CommonList.Instance;
const purchases = PurchaseBillService.Instance;

const FIELDS = [
  ...periodFields(firstOfMonth),
  textField('SearchText', '搜索', '输入采购单号、采购订单号、销售单号、销售订单号、合同号、备注、关联合同号'),
  listField('SupplierId', '供应商', () => lists.getSupplierList()),
  listField('ProjectId', '工程', () => lists.getOrderProjectList()),
  listField('CompanyId', '公司', () => lists.getCompanyList()),
  listField('OriginId', '产地', () => lists.getOriginList()),
  choiceField(
    'PurchaseType',
    '采购类型',
    [
      { value: '1', text: '库存采购' },
      { value: '2', text: '先销后进' },
    ],
    { title: '请选择采购类型' },
  ),
  listField('BusinessGroup', '业务组', () => lists.getBusinessGroupList()),
  userField('Buyer', '采购业务员'),
  listField('TakeGoodsType', '提货方式', () => purchases.getTakeGoodsType(), {
    title: '请选择提货方式',
    isCanFilter: false,
  }),
  ...STATE_FIELDS,
];

type Filter = ValuesOf<typeof FIELDS>;

/** The company's purchases of the month, or of whatever its filters say. */
@Component({
  selector: 'app-purchase-bill',
  imports: [BillCardComponent, BillHeadComponent, ListFrameComponent, PagedRowDirective, TouchClickDirective],
  template: `
    <app-list-frame heading="我的采购" [page]="this">
      @if (listDataSource().length > 0) {
        <app-bill-head />
      }
      <app-bill-card
        *pagedRow="let bill of pageScroll"
        tabindex="0"
        [name]="bill.SupplierAbbreviation"
        [number]="isEnableTest ? bill.PurchaseBillNumber : null"
        [bill]="bill"
        [tags]="tags"
        touchclick
        (click)="openPage('/purchase-bill/detail', bill.Id)"
      />
    </app-list-frame>
  `,
})
export class PurchaseBillComponent extends BillListPage<PurchaseBillRow, Filter, PurchaseBillSums> {
  readonly fields = FIELDS;
  override readonly totals = BILL_TOTALS;
  override readonly quickFilters = stateQuickFilters('StartDate', 'EndDate');
  protected readonly tags = billTags('IsReceipt');
  private readonly bills = purchases.createBillGroup();

  protected override async beforeInitData(): Promise<void> {
    this.hearOrderNumber('_SearchPurchaseBillNumber', 'salesOrderNumberPurchase');
  }

  protected override loadBills(filter: Filter, pageIndex: number, pageSize: number) {
    return purchases.getPurchaseBillList(filter, pageIndex, pageSize, this.bills);
  }
}
