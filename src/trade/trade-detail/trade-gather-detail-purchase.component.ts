/*
 * Supplies TradeDetailPage with the requests, facts, head and buttons of one received purchase
 * bill, and hands itself to app-trade-bill as the page to show. Header and rows come from two
 * requests with the same id, the buyer's name from a third one beside them. The contract signer
 * follows the life of the page: it is refreshed after a reload and destroyed when the page goes.
 */
import { Component, viewChild } from '@angular/core';
import { BillCompanions } from '../../attach/bill-companions';
import { BillType } from '../../core/enumerations';
import type { FoldButton } from '../../framework/fold-buttons/fold-buttons.component';
import { rowOf } from '../../framework/record-loader';
import { ContractSigner } from '../contract-signer';
import { type ReceivedPurchaseHeader, type ReceivedPurchaseItem, TradeBillService } from '../trade-bill.service';
import { PaymentVoucherComponent } from './payment-voucher.component';
import { type OwnBill, toParties, type TradeBill } from './trade-bill';
import { TradeBillComponent } from './trade-bill.component';
import { TradeDetailPage } from './trade-detail-page';

const service = TradeBillService.Instance;

/** A purchase bill that a partner has sent: the company signs for it, sends lorries and the invoice, and is paid. */
@Component({
  selector: 'app-trade-gather-detail-purchase',
  imports: [PaymentVoucherComponent, TradeBillComponent],
  template: `
    <app-trade-bill
      heading="接收采购单详情"
      [page]="this"
      nameHead="对方品名/规格/长度/材质/产地"
      figureHead="对方单价/件数/数量"
    />
    <app-payment-voucher />
  `,
})
export class TradeGatherDetailPurchaseComponent extends TradeDetailPage<ReceivedPurchaseHeader, ReceivedPurchaseItem> {
  protected override readonly listCode = 'sell_purchase';
  override readonly ownBillPath = '/sales-bill/detail';
  override readonly companions = new BillCompanions<TradeBill<ReceivedPurchaseHeader>>(
    this,
    BillType.ReceivePurchaseBill,
  );
  /**
   * toFacts takes the person of the first party from here through nameOf, since the name comes
   * from an answer other than the header's.
   */
  private readonly buyer = this.loader.alongside(
    async () => rowOf(await service.getReceivePurchaseDetailInfoFromList(this.id)).Buyer,
  );
  private readonly voucher = viewChild.required(PaymentVoucherComponent);

  private readonly signer = new ContractSigner({
    page: this,
    printType: 3,
    getTemplates: () => service.getSignPrintTemplate(),
    getParties: () => {
      // An empty SupplierName gives way to TenantName. With SupplierName "", TenantName "A" and no
      // ReceivedTenant the result is "A_未知接收方". The record must be loaded by then, as the
      // assertion skips the check.
      const { SupplierName, TenantName, ReceivedTenant } = this.record()!.header;
      return `${SupplierName || TenantName || '未知发送方'}_${ReceivedTenant || '未知接收方'}`;
    },
    onMade: () => this.announceChange(),
  });

  /**
   * The companions must be declared above, because their two buttons are read while this field is
   * set. The voucher is looked up within the click: a required view child throws when it is read
   * before the view exists.
   */
  override readonly buttons: readonly FoldButton[] = [
    {
      text: '付款凭证',
      act: () => this.appService.doInApp(() => void this.voucher().open(this)),
      isShown: () => this.record()!.header.IsPaymentOut,
    },
    { text: '报车号', act: () => this.onReportCarNo() },
    { text: '报发票号', act: () => this.onSetInvoiceNo() },
    { text: '签约', act: () => this.appService.doInApp(() => this.signer.open()) },
    this.companions.lorriesButton,
    this.companions.filesButton,
  ];

  constructor() {
    super('trade-gather-dpurchase');
  }

  override async reload(isRefresh?: boolean): Promise<void> {
    await super.reload(isRefresh);
    // Not awaited, so whoever waits for the reload does not wait for the signer. When the base
    // reload fails, this step is not reached.
    void this.signer.refresh();
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.signer.destroy();
  }

  protected override getTopInfo() {
    return service.getReceivePurchaseDetailInfo(this.id);
  }

  protected override getDetailData() {
    return service.getReceivePurchaseDetail(this.id);
  }

  protected override findOwnBill = ({ XSId, XSNumber }: ReceivedPurchaseItem): OwnBill => ({
    id: XSId,
    oddNumber: XSNumber,
  });

  protected override toFacts(header: ReceivedPurchaseHeader) {
    return toParties(
      'purchase',
      { company: header.TenantName, person: this.nameOf(this.buyer) },
      { company: header.ReceivedTenant, person: header.ReUserNumber },
      { company: header.CopyTenantNames, person: header.CopyUser },
    );
  }

  override toHead({ DFBillNumber, DFBilledDate }: ReceivedPurchaseHeader) {
    return { number: DFBillNumber, date: DFBilledDate };
  }

  private onSetInvoiceNo(): void {
    // The save takes the id as a number, while the reads pass it on as it is.
    this.askInvoiceNumber((number) => service.saveInvoiceToReceivePurchase(Number(this.id), number));
  }
}
