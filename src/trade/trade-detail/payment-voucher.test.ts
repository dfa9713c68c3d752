/*
 * Opens the voucher twice on one component, with the service stubbed to return a single row: first
 * for a page that was left, then for one still on screen.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import type { RecordPage } from '../../framework/record-page';
import { TradeBillService } from '../trade-bill.service';
import { PaymentVoucherComponent } from './payment-voucher.component';

it('opens over its own bill, and never over the screen that came after it', async () => {
  const DataContent = JSON.stringify({ Company: '青禾钢贸', Amount: 1_226_676.67 });
  vi.spyOn(TradeBillService.Instance, 'getReceivePurchasePayVoucher').mockResolvedValue({
    status: 0,
    data: { rows: [{ DataContent, Source: '', IsCopy: false }], total: 1 },
  });
  const voucher = TestBed.createComponent(PaymentVoucherComponent);
  voucher.detectChanges();
  const isOpenAfter = async (isLeft: boolean) => {
    await voucher.componentInstance.open({ id: '1', isLeft } as RecordPage<object>);
    return document.querySelector('.cover.active') !== null;
  };
  // The left page has to come first: a popup that is already open would still match
  // `.cover.active`.
  expect(await isOpenAfter(true)).toBe(false);
  expect(await isOpenAfter(false)).toBe(true);
  // Waits until the new voucher is rendered, since the amount is read from the DOM.
  await voucher.whenStable();
  expect(document.querySelector('.amount')!.textContent.trim()).toBe('1,226,676.67');
});
