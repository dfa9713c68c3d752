/*
 * Sets up the list of purchase bills: FIELDS describes the filter panel, and the class fills in
 * what OwnBillList leaves open. The filter values go from the panel through loadBills to
 * PurchaseBillService, together with the one group that keeps this screen's pages.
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
} from '../../framework/fields/field';
import { OWN_BILL_PARTS, OwnBillList, STATE_FIELDS, stateQuickFilters } from '../../trade/own-bills/own-bill-list';
import { type PurchaseBillFilter, type PurchaseBillRow, PurchaseBillService } from '../purchase-bill.service';

const lists = CommonList.Instance;
const purchases = PurchaseBillService.Instance;

/**
 * satisfies checks the field names against PurchaseBillFilter, yet keeps the exact type from which
 * Filter is derived. The option lists stand behind closures, so building this array requests none
 * of them. Both purchase types, 1 and 2, lie below the limit of 3 that the service sets.
 */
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
] satisfies readonly Field<keyof PurchaseBillFilter>[];

/**
 * Derived from FIELDS, so a filter is added there. loadBills passes it on as a PurchaseBillFilter,
 * so leaving out a field that the service requires fails to compile.
 */
type Filter = ValuesOf<typeof FIELDS>;

/** The company's purchases of the month, or of whatever its filters say. */
@Component({
  selector: 'app-purchase-bill',
  imports: OWN_BILL_PARTS,
  templateUrl: '../../trade/own-bills/own-bill-list.html',
})
export class PurchaseBillComponent extends OwnBillList<PurchaseBillRow, Filter> {
  readonly heading = '我的采购';
  readonly fields = FIELDS;
  override readonly quickFilters = stateQuickFilters('StartDate', 'EndDate');
  protected readonly tags = billTags('IsReceipt');
  protected readonly detail = '/purchase-bill/detail';
  /**
   * One group for each instance of the screen, handed to the service with every page, so two
   * screens do not mix their pages.
   */
  private readonly bills = purchases.createBillGroup();

  protected override async beforeInitData(): Promise<void> {
    this.hearOrderNumber('_SearchPurchaseBillNumber', 'salesOrderNumberPurchase');
  }

  protected override getPartner(bill: PurchaseBillRow): string {
    return bill.SupplierAbbreviation;
  }

  protected override getNumber(bill: PurchaseBillRow): string {
    return bill.PurchaseBillNumber;
  }

  protected override loadBills(filter: Filter, pageIndex: number, pageSize: number) {
    return purchases.getPurchaseBillList(filter, pageIndex, pageSize, this.bills);
  }
}
