import { runQuery, type Row } from '../platform/erp/query';
import { type Line, ms, time } from './bench';

/** The local platform answers a page of 20 out of 100,000 rows, filtered and sorted. */
export default async function evaluator(): Promise<Line[]> {
  const rows: Row[] = Array.from({ length: 100_000 }, (_, index) => ({
    Id: (index * 7919) % 100_000,
    BilledDate: new Date(Date.UTC(2026, 0, 1 + (index % 365))).toISOString().slice(0, 10),
    Quantity: (index % 500) / 10,
  }));
  const query = {
    BusObjs: [{ BusObjName: 'Bills' }],
    Wheres: { SubSqlWhere: [{ LExp: 'BilledDate', Condition: 'BiggerOrEqual', RExp: '2026-06-01' }] },
    Orders: [{ PropName: 'Id', OrderType: 1 }],
    pidx: 3,
    psize: 20,
  };
  const found = await time(() => runQuery(query, () => rows));
  return [['Evaluator: a page of 20 out of 100,000 rows', ms(found)]];
}
