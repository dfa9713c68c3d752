/*
 * Checks with one unsorted set of rows how `groupTraces` groups, orders and drops them, and how it
 * matches drivers to plates.
 */
import { describe, expect, it } from 'vitest';
import type { CarTraceRow } from '../car-trace.service';
import { groupTraces } from './trace-groups';

const row = (values: Partial<CarTraceRow>) =>
  ({ BillNumber: 'B1', VehicleNo: '样A,样B', BeginTime: '2026-03-18 08:00:00', SN: 1, ...values }) as CarTraceRow;
const convoy = { VehicleNos: ['样A', '样B', '样C'], DriverName: '甲,乙', DriverTel: '1,2', DriverIDCard: '' };

describe('groupTraces', () => {
  it('puts together what lorries carry for one bill', () => {
    // The last row has no bill number and is dropped. The third keeps the default `VehicleNo` and
    // so joins the same dispatch, although its `VehicleNos` differ.
    const groups = groupTraces([
      row({ ...convoy, SN: 10, BillNumber: 'B10', DeliveryName: '工地' }),
      row({ ...convoy, SN: 2, Quantity: 'first' }),
      row({ VehicleNos: ['样D'], DriverName: '丁', DriverTel: '', DriverIDCard: '', SN: 1 }),
      row({ ...convoy, SN: 2, Quantity: 'again' }),
      row({ ...convoy, BillNumber: '' }),
    ]);
    expect(groups.map(({ BillNumber, DeliveryName }) => [BillNumber, DeliveryName])).toEqual([
      ['B1', ''],
      ['B10', '工地'],
    ]);
    const [dispatch] = groups[0].VehicleNoData;
    expect(groups[0].VehicleNoData).toHaveLength(1);
    expect(dispatch.key).toBe('样A_样B_2026_03_18_08_00_00');
    // Two rows share SN 2, and the one that came first stays.
    expect(dispatch.BizItems.map(({ SN, Quantity }) => [SN, Quantity])).toEqual([
      [1, undefined],
      [2, 'first'],
    ]);
    // The drivers come from the first row as given, SN 2, not from SN 1, which sorts first.
    expect(dispatch.VehicleNoInfos.map((one) => [one.VehicleNo, one.DriverName, one.DriverTel])).toEqual([
      ['样A', '甲', '1'],
      ['样B', '乙', '2'],
      ['样C', '', ''],
    ]);
  });
});
