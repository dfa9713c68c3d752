/*
 * Edits a sale of goods from stock, in three forms: a new bill, a bill made from an order, and a
 * saved bill. loadRecord first settles the price mode, then fills header and rows for the form at
 * hand. The picker adds rows through takeStock, and the totals follow the figures of the rows. For
 * saving, check names the first objection, getContent builds rows and header, and send chooses
 * between adding and editing. The price mode is given to each row when it is made, so it must be
 * known before that.
 */
import { Component, computed, signal, viewChild } from '@angular/core';
import { CommonList, type ProjectItem } from '../../core/common-list';
import { textField, type ValuesOf } from '../../framework/fields/field';
import { FieldForm } from '../../framework/fields/field-form';
import { FieldRowsComponent } from '../../framework/fields/field-rows.component';
import { FormFrameComponent } from '../../framework/form-frame/form-frame.component';
import { LoadFailure } from '../../framework/record-loader';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { DateUtil } from '../../utility/date-util';
import { DecimalMath } from '../../utility/decimal-math';
import { splitPlates } from '../../utility/plates';
import { BillEditorPage } from '../editor/bill-editor-page';
import { EditorTotalsComponent } from '../editor/editor-totals.component';
import { BILL_DATE, COMPANY, CUSTOMER, MEMO, NEED_INVOICE, PROJECT, SELLER, TEAM } from '../editor/header-fields';
import { CLOSED } from '../order-content';
import {
  type AvailableStockRow,
  type SalesBillDataInfos,
  type SalesBillHeader,
  SalesBillService,
  type SalesBillStockItem,
} from '../sales-bill.service';
import { readSalesBill, readSalesOrder } from '../stored-records';
import { StockPickerComponent } from './stock-picker.component';
import { StockSaleRow } from './stock-sale-row';
import { StockSaleRowComponent } from './stock-sale-row.component';

const HEADER = [CUSTOMER, PROJECT, BILL_DATE, COMPANY, TEAM, SELLER, NEED_INVOICE, MEMO];
/** Known when the goods of an order are fetched. */
const ORDER_HEADER = [...HEADER, textField('carNumber', '车号', '请输入车号')];

type Header = ValuesOf<typeof ORDER_HEADER>;

interface StockSale {
  rows: readonly object[];
  header: SalesBillHeader;
}

/** 库存销售: a sale of goods that lie in one of the company's warehouses. */
@Component({
  selector: 'app-sales-bill-inventory',
  imports: [
    EditorTotalsComponent,
    FieldRowsComponent,
    FormFrameComponent,
    StockPickerComponent,
    StockSaleRowComponent,
    TouchClickDirective,
  ],
  templateUrl: './sales-bill-inventory.component.html',
  styleUrl: './sales-bill-inventory.component.css',
})
export class SalesBillInventoryComponent extends BillEditorPage<StockSaleRow, Header, StockSale> {
  /**
   * Anything but 'add' counts as a sale from an order unless a bill is being edited. It must be
   * declared before form, whose initializer reads it to choose the fields.
   */
  private readonly isOfOrder = !this.isEdit && this.type !== 'add';
  override readonly form = new FieldForm<Header>(this.isOfOrder ? ORDER_HEADER : HEADER, (name, row) => {
    // Only a project that was really chosen is followed; clearing the field leaves the rest of the
    // header alone.
    if (name === 'ProjectId' && row?.value) void this.followProject(row as ProjectItem, true);
  });
  protected readonly isGuided = signal(false);
  protected readonly totals = computed(() => {
    const figures = this.rows().map((row) => row.figures());
    return {
      UnitNumber: DecimalMath.sum(figures.map(({ UnitNumber }) => UnitNumber)),
      Quantity: DecimalMath.sum(figures.map(({ Quantity }) => Quantity)),
      Amount: DecimalMath.sum(figures.map(({ Amount }) => Amount)),
    };
  });
  private readonly picker = viewChild.required(StockPickerComponent);
  /**
   * Empty for a new bill. loadBill sets it, and both readStored and the header that is sent read
   * it.
   */
  private billId: number | '' = '';
  /**
   * Filled only by loadOrder, so it stays empty for a plain new bill and also while a saved one is
   * edited.
   */
  private orderId: number | '' = '';

  constructor() {
    super('sb-inventory');
  }

  /** Whether the company sells by guide prices has to be known before any row is drawn. */
  protected override async loadRecord(): Promise<object | null> {
    const config = await CommonList.Instance.getKVRPSystemConfig();
    // Without the setting the rows would be made under a price mode nobody has confirmed, so
    // loading stops here.
    if (config.failed) throw new LoadFailure();
    this.isGuided.set(config.businessOptions['MobileSellBIllIsUsedGuidePrice'] === '1');
    if (this.isEdit) return this.loadBill();
    this.presetSeller();
    // An empty object means a new bill with nothing to load, whereas null from loadBill or
    // loadOrder means that no record was found to work on.
    return this.isOfOrder ? this.loadOrder() : {};
  }

  protected override getDraft(): unknown {
    // Lots ticked in the picker but not yet taken belong to the draft too, although they aren't
    // rows of the bill.
    return [super.getDraft(), this.picker().getUntaken()];
  }

  protected openStock(): void {
    this.picker().open(this.form.getValue('CompanyId'));
  }

  protected takeStock(stock: readonly AvailableStockRow[]): void {
    this.rows.update((rows) => [...rows, ...stock.map((row) => StockSaleRow.ofStock(row, this.isGuided()))]);
  }

  protected override check(): string {
    if (this.rows().length === 0) return '请至少添加一条明细';
    // Refused text is looked for first because such a row keeps its earlier figures, and the bill
    // would be sent with those instead of what was typed. The index counts from 0 and the message
    // from 1: index 1 is reported as row 2.
    const refused = this.rows().findIndex((row) => row.objection);
    if (refused >= 0) return `第${refused + 1}行，${this.rows()[refused].objection}`;
    const incomplete = this.rows().findIndex((row) => row.isIncomplete);
    if (incomplete >= 0) return `第${incomplete + 1}行，明细的单价、件数、数量不能为零！`;
    return this.getMissingHeader();
  }

  protected override getContent(): StockSale {
    const { form } = this;
    const header = {
      CustomerId: form.getEntryValue('CustomerId'),
      ProjectId: form.getEntryValue('ProjectId'),
      BilledDate: form.getValue('BilledDate'),
      CompanyId: form.getEntryValue('CompanyId'),
      TeamId: form.getEntryValue('TeamId'),
      Seller: form.getEntryValue('Seller'),
      Memo: form.getValue('Memo'),
      SellOrderId: this.orderId,
      SellBillId: this.billId,
      IsNeedInvoice: form.getValue('IsNeedInvoice') === '2' ? (1 as const) : (0 as const),
    };
    // The plates are joined with commas into one text that each new row receives. Only the header
    // of an order has this field, so other sales pass an empty text.
    const car = this.isOfOrder ? splitPlates(form.getValue('carNumber')).join() : '';
    return { rows: this.rows().map((row) => (this.isEdit ? row.toBillRow() : row.toStockItem(car))), header };
  }

  protected override send({ rows, header }: StockSale) {
    const service = SalesBillService.Instance;
    // Must branch on isEdit just as getContent does: the cast holds only because a new bill's rows
    // were made by toStockItem.
    return this.isEdit
      ? service.editInventorySalesBill(rows, header)
      : service.addInventorySalesBill(rows as SalesBillStockItem[], header);
  }

  protected override leave(): void {
    this.navigate(['sales-bill']);
  }

  protected override async readStored(): Promise<SalesBillDataInfos> {
    // DocCount is set to 0 whatever is stored, so two readings never differ by it.
    return { ...(await readSalesBill(this.billId, this.isGuided())), DocCount: 0 };
  }

  private async loadBill(): Promise<object | null> {
    // Kept in the field before the bill is read, since readStored takes the id from there.
    this.billId = this.findRecord(this.appService.salesBillDataInfos);
    if (!this.billId) return null;
    const bill = await this.loadWhole<SalesBillDataInfos>();
    this.subject.set(bill.SellBillNumber);
    this.fillHeader(bill);
    // The invoice choice is '2' for yes and '1' for no. getContent turns '2' back into 1 and
    // everything else into 0, so both places have to change together.
    this.form.setValues({
      BilledDate: DateUtil.toDay(bill.BilledDate),
      IsNeedInvoice: bill.IsNeedInvoice ? '2' : '1',
      Memo: bill.Memo,
    });
    this.rows.set(bill.Item.map((item) => StockSaleRow.ofItem(item, this.isGuided())));
    return bill;
  }

  /** Sells what was bought for an order, which opens its stock at once. */
  private async loadOrder(): Promise<object | null> {
    const id = this.findRecord(this.appService.salesOrderDataInfos);
    if (!id) return null;
    // A colleague may have changed for whom it is, or closed it.
    const order = await readSalesOrder(id);
    // Thrown before the order id is kept or the header filled, so a closed order leaves nothing
    // behind on the page.
    if (order.TrdingOrderState === CLOSED) throw new LoadFailure('订单已关闭，不能销售');
    const { LoginUserID, LoginUserName } = SalesBillService.Instance;
    this.orderId = order.Id;
    this.subject.set(`销售订单:${order.OrderNumber}`);
    // Seller stands after the spread, so the signed-in user sells the goods even if the order
    // names somebody else.
    this.fillHeader({ ...order, Seller: LoginUserID, SellerName: LoginUserName ?? '' });
    this.form.setValues({ Memo: order.Memo });
    // Opening waits for a later task, so that this load can return first. By then the user may
    // have left the page, in which case isLeft prevents it.
    setTimeout(() => this.isLeft || this.picker().openForOrder(order.OrderNumber));
    return order;
  }
}
