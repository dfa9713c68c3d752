/*
 * Feeds countAuditTotal figures as texts, numbers, null and undefined, and checks the returned
 * sums as well as the rows it rewrites.
 */
import { describe, expect, it } from 'vitest';
import { PageDetailPublic } from './page-detail-public';

describe('PageDetailPublic', () => {
  it('adds up audited figures exactly, whatever they came as', () => {
    const rows = [
      { AuditUnitNumber: '3.7', AuditQuantity: '0.1', AuditAmount: 145.56 },
      { AuditUnitNumber: 2, AuditQuantity: 0.2, AuditAmount: null },
      { AuditUnitNumber: 'null', AuditQuantity: undefined, AuditAmount: '' },
    ];
    // '3.7' counts as 3 whole pieces before the adding, so 3 + 2 + 0 = 5.
    expect(PageDetailPublic.countAuditTotal(rows)).toEqual({ UnitNumber: 5, Quantity: 0.3, Amount: 145.56 });
    expect(rows.map(({ AuditUnitNumber }) => AuditUnitNumber)).toEqual([3, 2, 0]);
    expect(rows[2]).toEqual({ AuditUnitNumber: 0, AuditQuantity: 0, AuditAmount: 0 });
  });
});
