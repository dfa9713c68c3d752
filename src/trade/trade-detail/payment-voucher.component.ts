/*
 * Shows the payment voucher of a bill in a popup, which a caller opens by handing over its record
 * page. The first row of the reply carries the voucher as JSON text; once parsed, it goes into a
 * signal that the template reads, and the popup opens last. A reply that is missing, late, refused
 * or unreadable leaves both the signal and the popup as they were.
 */
import { Component, signal, viewChild } from '@angular/core';
import { isSuccess } from '../../core/response';
import { PopupComponent } from '../../framework/popup/popup.component';
import type { RecordPage } from '../../framework/record-page';
import { ui } from '../../framework/ui/ui';
import { DateUtil } from '../../utility/date-util';
import { NumPipe } from '../../utility/num.pipe';
import { OneAtATime } from '../../utility/one-at-a-time';
import { tellFailure } from '../tell-failure';
import { type PaymentVoucherContent, TradeBillService } from '../trade-bill.service';

/** From which account to which a purchase bill was paid. */
@Component({
  selector: 'app-payment-voucher',
  imports: [NumPipe, PopupComponent],
  template: `
    <app-popup heading="付款凭证">
      @if (voucher(); as voucher) {
        <dl>
          <dt>付款方：</dt>
          <dd>{{ voucher.Company }}</dd>
          <dt>银行：</dt>
          <dd>{{ voucher.OurBank }}</dd>
          <dt>账号：</dt>
          <dd>{{ voucher.OurBankAccount }}</dd>
          <dt>收款方：</dt>
          <dd>{{ voucher.Settlement }}</dd>
          <dt>银行：</dt>
          <dd>{{ voucher.OpposingBank }}</dd>
          <dt>账号：</dt>
          <dd>{{ voucher.OpposingBankAccount }}</dd>
          <dt>出账日期：</dt>
          <dd>{{ toMinute(voucher.AuditDate) }}</dd>
          <dt>出账金额：</dt>
          <dd class="amount">
            {{ voucher.Amount ? (voucher.Amount | num: 'amount' : 'thousandseparatorfixdigit') : '' }}
          </dd>
        </dl>
      }
    </app-popup>
  `,
  styles: `
    dl {
      display: grid;
      grid-template-columns: auto 1fr;
      row-gap: 0.4rem;
      margin: 0;
    }
    dt {
      text-align: end;
      white-space: nowrap;
      color: var(--quiet);
    }
    dd {
      margin: 0;
      overflow-wrap: anywhere;
    }
  `,
})
export class PaymentVoucherComponent {
  /**
   * Null until a voucher has been read. Nothing resets it, so the last voucher stays while the
   * next is being fetched.
   */
  protected readonly voucher = signal<PaymentVoucherContent | null>(null);
  private readonly popup = viewChild.required(PopupComponent);
  private readonly reading = new OneAtATime();

  /** Asks the server each time: a payment may have been corrected. */
  async open(page: RecordPage<object>): Promise<void> {
    // A function and not a promise, so that the request starts only when `run` calls it.
    const read = () => ui.busy(TradeBillService.Instance.getReceivePurchasePayVoucher(page.id));
    const reply = await this.reading.run(read);
    // The user may leave the page during the await; without `isLeft` the popup would open over
    // whatever screen came next.
    if (!reply || page.isLeft) return;
    if (!isSuccess(reply)) return tellFailure(reply.message);
    // With no rows `rows[0]?.` gives undefined, which ends as null like any unreadable text.
    const content = readContent(reply.data.rows[0]?.DataContent);
    if (!content) return;
    this.voucher.set(content);
    this.popup().open();
  }

  protected toMinute(date: string): string {
    return DateUtil.toString(date, 'YYYY-MM-DD HH:mm', 'auto');
  }
}

/**
 * Undefined, empty or malformed text gives null. The cast checks no fields: valid JSON of another
 * shape is returned as it is.
 */
function readContent(text: string | undefined): PaymentVoucherContent | null {
  try {
    return text ? (JSON.parse(text) as PaymentVoucherContent) : null;
  } catch {
    return null;
  }
}
