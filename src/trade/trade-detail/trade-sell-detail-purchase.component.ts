/*
 * Shows one sent purchase bill, read by the id of the page, while its lorries, its files and the
 * link to the own bill go by BillNumberValue from the header. The header holds the names of all
 * parties, so no further request runs beside it. Payment vouchers open in a component of their
 * own, which gets this page when its button is pressed.
 */
import { Component, viewChild } from '@angular/core';
import { BillCompanions } from '../../attach/bill-companions';
import { BillType } from '../../core/enumerations';
import type { FoldButton } from '../../framework/fold-buttons/fold-buttons.component';
import { type SentPurchaseHeader, TradeBillService } from '../trade-bill.service';
import { PaymentVoucherComponent } from './payment-voucher.component';
import { type Fact, toParties, type TradeBill } from './trade-bill';
import { TradeBillComponent } from './trade-bill.component';
import { TradeDetailPage } from './trade-detail-page';

const service = TradeBillService.Instance;

/** A purchase bill as the company has sent it to the supplier. Its lorries and files are those of the own bill. */
@Component({
  selector: 'app-trade-sell-detail-purchase',
  imports: [PaymentVoucherComponent, TradeBillComponent],
  template: `
    <app-trade-bill heading="已发送采购单详情" [page]="this" />
    <app-payment-voucher />
  `,
})
export class TradeSellDetailPurchaseComponent extends TradeDetailPage<SentPurchaseHeader> {
  protected override readonly listCode = 'gather_purchase';
  override readonly ownBillPath = '/purchase-bill/detail';
  /**
   * The page's own id is not used here. Lorries are asked for with a pair of ids, and both places
   * hold the same one: a BillNumberValue of 57 gives [57, 57].
   */
  override readonly companions = new BillCompanions<TradeBill<SentPurchaseHeader>>(this, BillType.SendPurchaseBill, {
    getBillId: ({ header }) => header.BillNumberValue,
    getLorryIds: ({ header }) => [header.BillNumberValue, header.BillNumberValue],
  });
  private readonly voucher = viewChild.required(PaymentVoucherComponent);

  override readonly buttons: readonly FoldButton[] = this.ofNumberedBill([
    {
      text: '付款凭证',
      act: () => this.appService.doInApp(() => void this.voucher().open(this)),
      // The assertion requires a loaded record, so this may be asked only once the header is
      // there.
      isShown: () => this.record()!.header.IsPaymentOut,
    },
    this.companions.lorriesButton,
    this.companions.filesButton,
  ]);

  constructor() {
    super('tsd');
  }

  protected override getTopInfo() {
    return service.getSentPurchaseListDetailInfo(this.id);
  }

  protected override getDetailData() {
    return service.getSentPurchaseListDetail(this.id);
  }

  protected override toFacts(header: SentPurchaseHeader): readonly Fact[] {
    const parties = toParties(
      'purchase',
      { company: header.TenantName, person: header.BuyerName },
      { company: header.ReceiverTenant, person: header.ReUserName },
      { company: header.CopyTenantNames, person: header.CopyUserName },
    );
    // The supplier follows the parties as a row of its own, with "-" in place of an empty or
    // missing name.
    return [...parties, ['供应商', header.SupplierName || '-']];
  }

  override toHead({ BillNumber, BilledDate, AuditDate, BillNumberValue }: SentPurchaseHeader) {
    // ownBillId is handed over without a condition, whereas the page of the sent sales bill makes
    // it depend on a setting.
    return { number: BillNumber, date: BilledDate, auditDate: AuditDate, ownBillId: BillNumberValue };
  }
}
