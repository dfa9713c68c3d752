import { expect, it } from 'vitest';
import { describe as describeGoods } from './receive-goods.service';
import type { ReceivedSalesHeader } from './trade-bill.service';

it.each<[Partial<ReceivedSalesHeader>, string]>([
  [{}, '接收销售单'],
  [
    { DFBillNumber: 'XS1', TenantName: '青禾', DFSumAuditUnitNumber: 0, DFSumUnitNumber: 5, DFSumQuantity: 1.5 },
    '接收销售单：XS1,青禾,5件,1.5吨',
  ],
  [
    { ProjectName: '东环', DFSumAuditUnitNumber: 4, DFSumUnitNumber: 5, ReceiptDate: '2026-03-18 09:00:00' },
    '接收销售单东环,4件,2026-03-18签收',
  ],
])('an SMS tells which goods are received', (bill, text) => {
  expect(describeGoods(bill as ReceivedSalesHeader)).toBe(text);
});
