/*
 * Holds back the answers of a mocked service to check that only the newest load sets the number.
 */
import { expect, it, vi } from 'vitest';
import { UserService } from '../../account/user.service';
import { TradeBillService, type TradeBillStateCounts } from '../../trade/trade-bill.service';
import { BillCounts } from './bill-counts';

it('counts the bills as they were asked for last, and knows no number without an answer', async () => {
  vi.spyOn(UserService.Instance, 'getUserAccessKVRP').mockReturnValue(true);
  const answers: ((counts: TradeBillStateCounts | null) => void)[] = [];
  vi.spyOn(TradeBillService.Instance, 'getTadeBillCountByType').mockImplementation(
    () => new Promise((resolve) => answers.push(resolve)),
  );
  const counts = new BillCounts('Purchase');
  // While the first answer is on its way, a bill is paid.
  const loads = [counts.load(), counts.load()];
  expect(counts.getText('3')).toBe('...');
  // The second load is answered first, so the 8 of the first arrives late and must not replace the
  // 7.
  answers[1]?.({ ReceiveSellBilNoPayCount: 7 });
  answers[0]({ ReceiveSellBilNoPayCount: 8 });
  await Promise.all(loads);
  expect(counts.getText('3')).toBe('7');

  const last = counts.load();
  // Even a number that was known gives way to the sign when the newest answer is null.
  answers.at(-1)!(null);
  await last;
  expect(counts.getText('3')).toBe('-');
});
