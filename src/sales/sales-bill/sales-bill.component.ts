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
  YES_NO,
} from '../../framework/fields/field';
import { ListFrameComponent } from '../../framework/list-frame/list-frame.component';
import { PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { STATE_FIELDS, stateQuickFilters } from '../../trade/own-bill-filters';
import { type SalesBillRow, SalesBillService, type SalesBillTotals } from '../sales-bill.service';

const lists = CommonList.Instance;
const sales = SalesBillService.Instance;

const FIELDS = [
  ...periodFields(firstOfMonth, 'BilledDateStart', 'BilledDateEnd'),
  textField('SearchText', '搜索', '输入销售单号、来源卡号、销售订单号、采购单号、采购订单号、合同号、备注'),
  listField('CustomerId', '客户', () => lists.getClientList()),
  listField('ProjectId', '工程', () => lists.getOrderProjectList()),
  listField('CompanyId', '公司', () => lists.getCompanyList()),
  listField('ProductNameId', '品名', () => lists.getProductList(), { isItemNarrow: true }),
  listField('Origin', '产地', () => lists.getOriginList(), { isItemNarrow: true }),
  choiceField(
    'SubType',
    '销售类型',
    [
      { value: '1', text: '库存销售' },
      { value: '2', text: '先销后进' },
    ],
    { title: '请选择销售类型' },
  ),
  choiceField('IsHasStock', '库存商城单', YES_NO),
  listField('BusinessGroup', '业务组', () => lists.getBusinessGroupList()),
  userField('Seller', '销售业务员'),
  listField('PickWarehouse', '提货仓库', () => lists.getWarehouseList()),
  listField('TakeGoodsType', '发运责任', () => sales.getResponsibilityList(), {
    title: '请选择发运责任',
    isCanFilter: false,
  }),
  ...STATE_FIELDS,
];

type Filter = ValuesOf<typeof FIELDS>;

/** The company's sales of the month, or of whatever its filters say. */
@Component({
  selector: 'app-sales-bill',
  imports: [BillCardComponent, BillHeadComponent, ListFrameComponent, PagedRowDirective, TouchClickDirective],
  template: `
    <app-list-frame heading="我的销售" [page]="this">
      @if (listDataSource().length > 0) {
        <app-bill-head />
      }
      <app-bill-card
        *pagedRow="let bill of pageScroll"
        tabindex="0"
        [name]="bill.CustomerShortName"
        [number]="isEnableTest ? bill.SellBillNumber : null"
        [bill]="bill"
        [tags]="tags"
        touchclick
        (click)="openPage('/sales-bill/detail', bill.Id)"
      />
    </app-list-frame>
  `,
})
export class SalesBillComponent extends BillListPage<SalesBillRow, Filter, SalesBillTotals> {
  readonly fields = FIELDS;
  override readonly totals = BILL_TOTALS;
  override readonly quickFilters = stateQuickFilters('BilledDateStart', 'BilledDateEnd');
  protected readonly tags = billTags('IsAttachmentReceipt');
  private readonly bills = sales.createBillGroup();

  protected override async beforeInitData(): Promise<void> {
    this.hearOrderNumber('_SearchSalesBillNumber', 'salesOrderNumber');
    this.onMission('UpDataSalesBill', () => void this.loadRefresh());
  }

  protected override loadBills(filter: Filter, pageIndex: number, pageSize: number) {
    return sales.getSellBillList(filter, pageIndex, pageSize, this.bills);
  }
}
