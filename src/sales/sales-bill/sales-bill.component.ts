/*
 * Lists sales bills that match the filters, page by page. The inherited own-bill list and its
 * shared template do the work; the class supplies the filter fields, the texts shown for a bill
 * and the loading of a page. The field list is also the source of the filter's type, so the names
 * the panel collects are the ones the service is asked with. The detail of a sales order can open
 * this list narrowed to that order's number.
 */
import { Component } from '@angular/core';
import { CommonList } from '../../core/common-list';
import { billTags } from '../../framework/bill-card/bill-card.component';
import {
  choiceField,
  type Field,
  firstOfMonth,
  listField,
  periodFields,
  textField,
  userField,
  type ValuesOf,
  YES_NO,
} from '../../framework/fields/field';
import { OWN_BILL_PARTS, OwnBillList, STATE_FIELDS, stateQuickFilters } from '../../trade/own-bills/own-bill-list';
import { type SalesBillFilter, type SalesBillRow, SalesBillService } from '../sales-bill.service';

const lists = CommonList.Instance;
const sales = SalesBillService.Instance;

/**
 * `satisfies` checks the names against the service's filter and still keeps their literal types
 * for ValuesOf, so a misspelt name fails to compile. The lists are passed as functions, so loading
 * the module fetches none of them.
 */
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
] satisfies readonly Field<keyof SalesBillFilter>[];

type Filter = ValuesOf<typeof FIELDS>;

/** The company's sales of the month, or of whatever its filters say. */
@Component({
  selector: 'app-sales-bill',
  imports: OWN_BILL_PARTS,
  templateUrl: '../../trade/own-bills/own-bill-list.html',
})
export class SalesBillComponent extends OwnBillList<SalesBillRow, Filter> {
  readonly heading = '我的销售';
  readonly fields = FIELDS;
  /**
   * Both names must match those given to periodFields above, or the quick filters would address a
   * period that no field holds.
   */
  override readonly quickFilters = stateQuickFilters('BilledDateStart', 'BilledDateEnd');
  protected readonly tags = billTags('IsAttachmentReceipt');
  protected readonly detail = '/sales-bill/detail';
  /**
   * One group per screen, handed to each page request, so two open lists don't share their pages.
   */
  private readonly bills = sales.createBillGroup();

  protected override async beforeInitData(): Promise<void> {
    // The mission's name and the shared key must equal those that openSalesBills in the order's
    // detail uses.
    this.hearOrderNumber('_SearchSalesBillNumber', 'salesOrderNumber');
  }

  protected override getPartner(bill: SalesBillRow): string {
    return bill.CustomerShortName;
  }

  protected override getNumber(bill: SalesBillRow): string {
    return bill.SellBillNumber;
  }

  protected override loadBills(filter: Filter, pageIndex: number, pageSize: number) {
    return sales.getSellBillList(filter, pageIndex, pageSize, this.bills);
  }
}
