/*
 * Checks the way of a bill's lorries from the raw reply to maps by item and to the details of one
 * lorry. A mocked `jsonPost` stands in for the server and gives the same three rows unless a test
 * says otherwise. The provider is shared by all tests, so its parameters and the mock are set anew
 * before each.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { BillType } from '../core/enumerations';
import type { ActionRemote } from '../core/remote';
import { RemoteContext } from '../core/remote-context';
import { CarTraceDataProvider } from './car-trace-data-provider';

/**
 * The first two rows share `SN` and `BillItemId` and differ in `TN`; the third has no lorry and no
 * figures.
 */
const REPLY = [
  {
    StrVehicleNumber: ' 样A,样B ',
    DriverName: '甲,乙',
    DriverTel: '1,2',
    Source: 'LogisticsDistribution',
    SN: 1,
    TN: 7,
    BillItemId: 5,
    UnitNumber: 12,
    Quantity: 12.345,
  },
  {
    StrVehicleNumber: '样C',
    DriverName: '丙',
    DriverTel: '3,4',
    Source: 'else',
    SN: 1,
    TN: 8,
    BillItemId: 5,
    Quantity: 'x',
  },
  { StrVehicleNumber: null, SN: 2, TN: 9, BillItemId: 6 },
];

const jsonPost = vi.fn();
const provider = new CarTraceDataProvider();

beforeEach(() => {
  for (const method of ['log', 'error'] as const) vi.spyOn(console, method).mockImplementation(() => {});
  RemoteContext.Instance.init({ jsonPost } as unknown as ActionRemote);
  RemoteContext.Instance.setLoginInfo({ UserUNID: 7 });
  jsonPost.mockReset().mockResolvedValue({ status: 0, data: REPLY });
  provider.setParams(BillType.SalesBill, 7);
});

describe('the lorries of a bill', () => {
  it('come with the words and figures that screens show', async () => {
    const [first, second] = (await provider.getListData())!;
    expect(first).toMatchObject({
      VehicleNos: ['样A', '样B'],
      Source: '货主订单',
      UnitNumber: '12',
      Quantity: '12.345',
    });
    // An unknown source gives no text, and a missing or unreadable figure gives 0.
    expect(second).toMatchObject({ Source: '', UnitNumber: '0', Quantity: '0' });
  });

  it('are found by their item', async () => {
    const rows = (await provider.getListData())!;
    const keysOf = (map: Map<string, unknown[]> | null) => [...map!].map(([key, list]) => [key, list.length]);
    expect(keysOf(provider.traceDataToMap(rows, 'SN'))).toEqual([
      ['1', 2],
      ['2', 1],
    ]);
    expect(keysOf(provider.traceDataToMap(rows, 'SN', 'TN'))).toEqual([
      ['1_7', 1],
      ['1_8', 1],
      ['2_9', 1],
    ]);
    // The second row has the `BillItemId` 5 of the first, so it is left out under both keys; the
    // order is that of insertion.
    expect(keysOf(provider.newTraceDataToMap(rows, ['BillItemId', 'SN']))).toEqual([
      ['5', 1],
      ['1', 1],
      ['6', 1],
      ['2', 1],
    ]);
    expect(provider.traceDataToMap([], 'SN')).toBeNull();
  });

  // Position 2 lies past the two drivers, so the whole text is taken; in the second row one driver
  // serves position 1 while the telephones still split, giving 4. A negative position drops the
  // row altogether.
  it.each<[row: number, position: number, driver: string, phone: string]>([
    [0, 0, '甲', '1'],
    [0, 1, '乙', '2'],
    [0, 2, '甲,乙', '1,2'],
    [1, 1, '丙', '4'],
    [1, -1, '', ''],
  ])('have their own driver: row %i, position %i', async (row, position, DriverName, DriverTel) => {
    const rows = (await provider.getListData())!;
    const info = provider.getTraceInfo(rows[row], '样X', position);
    expect(info).toMatchObject({ VehicleNo: '样X', DriverName, DriverTel });
  });

  it.each<[BillType, string, object]>([
    [BillType.ReceiveSalesBill, 'SellExchange.VehicleNumbers.Query', { BillId: 0, ExchageBillId: 8 }],
    [BillType.SendPurchaseBill, 'Purchase.Vehicle.Search', { ExchageBillId: 7 }],
    [BillType.PurchaseBill, 'Purchase.Vehicle.Search', { BillId: 7, ExchageBillId: 7 }],
    [BillType.LogisticsOrderBill, 'Exchange.Logistics.GetVehicleNumbers', { BillId: 7, ExchageBillId: 8 }],
    [BillType.FVNTFleetOrder, 'DataExchange.GetVehicleNumber', { BillId: 7, NameSpace: 'Steel.LogisticsOrder' }],
  ])('are asked for as their kind wants it: %i', async (type, act, record) => {
    // 7 is the bill and 8 the exchange bill, so the record shows which of them a kind sends.
    provider.setParams(type, 7, 8);
    await provider.getListData();
    const [url, fields] = jsonPost.mock.lastCall!;
    // The closing `&` keeps a longer act name from passing for this one.
    expect([url.includes(`act=${act}&`), JSON.parse(fields.json)]).toEqual([true, record]);
  });

  it('that could not be read are no empty list', async () => {
    jsonPost.mockResolvedValue({ status: 1, message: '服务暂时不可用' });
    expect(await provider.getListData()).toBeNull();
  });
});
