/*
 * Checks how rows become a bill and how three parties become labelled facts. Both are plain
 * functions, so small literals are enough and no component or service is set up.
 */
import { describe, expect, it } from 'vitest';
import { toParties, toTradeBill, type TradeItem } from './trade-bill';

/**
 * Audited figures are twice the ordered ones, so totals summed from the wrong set would show.
 */
const item = (values: Partial<TradeItem> & { CGId?: number; CGNumber?: string }) =>
  ({
    DFUnitNumber: 1,
    DFShuliang: 0.1,
    DFAmount: 10,
    AuditUnitNumber: 2,
    AuditQuantity: 0.2,
    AuditAmount: 20,
    ...values,
  }) as TradeItem & { CGId: number; CGNumber: string };

describe('an exchanged bill', () => {
  it('shows an item once and counts all its rows', () => {
    const rows = [item({ ItemId: 1, SN: 11 }), item({ ItemId: 1, SN: 12 }), item({ ItemId: 2, SN: 13 })];
    const bill = toTradeBill({ IsPurchaseAudit: true }, rows);
    expect(bill.items.map(({ SN }) => SN)).toEqual([11, 13]);
    // Three rows of 0.1 add up to 0.30000000000000004 in plain floating point; the exact 0.3
    // requires rounded sums.
    expect(bill.totals).toEqual({ UnitNumber: 3, Quantity: 0.3, Amount: 30 });
    expect(bill.auditTotals).toEqual({ UnitNumber: 6, Quantity: 0.6, Amount: 60 });
    // Sent bills have no such number: each row is an item.
    expect(toTradeBill({ IsPurchaseAudit: false }, [item({}), item({})])).toMatchObject({
      items: { length: 2 },
      auditTotals: null,
    });
  });

  it('names each bill made from it once', () => {
    // 1B stays for its new number and 2A for its new id. The second 1A repeats both and goes,
    // while 3 goes for its empty number.
    const made: [number, string][] = [
      [1, 'A'],
      [1, 'B'],
      [2, 'A'],
      [1, 'A'],
      [3, ''],
    ];
    const rows = made.map(([CGId, CGNumber]) => item({ CGId, CGNumber }));
    const { ownBills } = toTradeBill({ IsPurchaseAudit: false }, rows, (one) => ({
      id: one.CGId,
      oddNumber: one.CGNumber,
    }));
    expect(ownBills.map(({ id, oddNumber }) => id + oddNumber)).toEqual(['1A', '1B', '2A']);
  });

  it('has the receiver settle the account when it was passed on', () => {
    const party = (company: string) => ({ company, person: company.toLowerCase() });
    const nobody = { company: '', person: '' };
    // Drops the labels and turns null or empty values into '-', so the order of the six facts can
    // be compared directly.
    const shown = (...args: Parameters<typeof toParties>) => toParties(...args).map(([, value]) => value || '-');
    const [sender, receiver, copy] = ['S', 'R', 'C'].map(party);
    expect(shown('sales', sender, receiver, nobody)).toEqual(['S', 's', '-', '-', 'R', 'r']);
    expect(shown('sales', sender, receiver, copy)).toEqual(['S', 's', 'R', 'r', 'C', 'c']);
    // For a purchase the sender buys, so the copy's holder moves to the seller's place while R
    // still settles.
    expect(shown('purchase', sender, receiver, copy)).toEqual(['C', 'c', 'R', 'r', 'S', 's']);
  });
});
