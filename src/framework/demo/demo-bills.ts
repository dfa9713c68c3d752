/*
 * Makes up pages of bills by arithmetic alone, so the same Id gives the same bill on each load.
 */
import type { QueryReply } from '../../core/query-envelope';
import { Formatter } from '../../utility/formatter';
import type { Bill } from './bill-demo.component';

const CUSTOMERS = ['青禾样例钢铁贸易有限公司', '长桥样例建设工程有限公司', '顺达样例物流有限公司'];
const PROJECTS = ['东环大桥二标段', '临港物流园一期', '北岭隧道'];

/**
 * Id 4 gives XS-202601-0004, dated 2026-01-27 and signed. Id % 31 runs from 0 to 30, which keeps
 * the day between 31 and 01.
 */
const makeBill = (Id: number): Bill => ({
  Id,
  BillNumber: `XS-202601-${String(Id).padStart(4, '0')}`,
  BilledDate: `2026-01-${String(31 - (Id % 31)).padStart(2, '0')}`,
  CustomerName: CUSTOMERS[Id % 3],
  ProjectName: PROJECTS[(Id + 1) % 3],
  Quantity: Formatter.QuantityToString(12.5 + (Id % 90)),
  Amount: (45_000 + Id * 87).toLocaleString('en'),
  IsSigned: Id % 4 === 0,
});

/** What a service would answer for one page, or for none without a network. */
export function loadDemoBills(count: number, isSigned: boolean, pageIndex: number, pageSize: number): QueryReply<Bill> {
  if (!navigator.onLine) return { status: 1, message: '服务器发生异常，请稍后再试' };
  // Every fourth bill is signed.
  const total = isSigned ? Math.floor(count / 4) : count;
  // Pages count from 1. For 25 bills at 10 a page, page 3 starts after 20 and holds Ids 21 to 25;
  // a page past the end is empty. Signed bills step by 4: 4, 8, 12.
  const first = (pageIndex - 1) * pageSize;
  const rows = Array.from({ length: Math.max(Math.min(pageSize, total - first), 0) }, (_, index) =>
    makeBill((first + index + 1) * (isSigned ? 4 : 1)),
  );
  return { status: 0, data: { rows, total } };
}
