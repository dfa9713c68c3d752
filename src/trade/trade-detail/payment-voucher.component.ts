import { Component, signal, viewChild } from '@angular/core';
import { GlobalPrompt } from '../../core/global-prompt';
import { isSuccess } from '../../core/response';
import { FactComponent } from '../../framework/fact/fact.component';
import { PopupComponent } from '../../framework/popup/popup.component';
import { UNREADABLE } from '../../framework/record-loader';
import { ui } from '../../framework/ui/ui';
import { DateUtil } from '../../utility/date-util';
import { NumPipe } from '../../utility/num.pipe';
import { type PaymentVoucherContent, TradeBillService } from '../trade-bill.service';

/** From which account to which a purchase bill was paid. */
@Component({
  selector: 'app-payment-voucher',
  imports: [FactComponent, NumPipe, PopupComponent],
  template: `
    <app-popup heading="付款凭证">
      @if (voucher(); as voucher) {
        <dl class="facts">
          <div fact="付款方">{{ voucher.Company }}</div>
          <div fact="银行">{{ voucher.OurBank }}</div>
          <div fact="账号">{{ voucher.OurBankAccount }}</div>
          <div fact="收款方">{{ voucher.Settlement }}</div>
          <div fact="银行">{{ voucher.OpposingBank }}</div>
          <div fact="账号">{{ voucher.OpposingBankAccount }}</div>
          <div fact="出账日期">{{ toMinute(voucher.AuditDate) }}</div>
          <div fact="出账金额">
            @if (voucher.Amount) {
              {{ voucher.Amount | num: 'amount' }}
            }
          </div>
        </dl>
      }
    </app-popup>
  `,
})
export class PaymentVoucherComponent {
  protected readonly voucher = signal<PaymentVoucherContent | null>(null);
  private readonly popup = viewChild.required(PopupComponent);
  private isLoading = false;

  /** Asks the server each time: a payment may have been corrected. */
  async open(billId: number | string): Promise<void> {
    if (this.isLoading) return;
    this.isLoading = true;
    ui.showIndicator();
    const reply = await TradeBillService.Instance.getReceivePurchasePayVoucher(billId);
    ui.hideIndicator();
    this.isLoading = false;
    if (!isSuccess(reply)) {
      const message = reply.message || UNREADABLE;
      if (!GlobalPrompt.Instance.getIsShowing(message)) ui.alert(message);
      return;
    }
    const content = readContent(reply.data.rows[0]?.DataContent);
    if (!content) return;
    this.voucher.set(content);
    this.popup().open();
  }

  protected toMinute(date: string): string {
    return DateUtil.toString(date, 'YYYY-MM-DD HH:mm', 'auto');
  }
}

function readContent(text: string | undefined): PaymentVoucherContent | null {
  try {
    return text ? (JSON.parse(text) as PaymentVoucherContent) : null;
  } catch {
    return null;
  }
}
