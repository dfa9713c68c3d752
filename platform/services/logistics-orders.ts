import { type ActCall, erp, query, refuse } from '../erp/erp';
import { type NewLogisticsOrder, reportLorries, ship } from '../world/deals';
import { type DriverRecord, driverRecords } from '../world/drivers';
import { rounded } from '../world/figures';
import { type LogisticsOrder, logisticsOrders } from '../world/logistics-orders';
import { nextId } from '../world/table';

type Sent = Record<string, unknown>;

const textOf = (value: unknown): string => String(value ?? '').trim();

/** An order with those of its items that are sent. */
function findItems(call: ActCall): {
  order: LogisticsOrder;
  found: { item: LogisticsOrder['items'][0]; sent: Sent }[];
} {
  const { Order, OrderItems = [] } = call.json as { Order?: Sent; OrderItems?: Sent[] };
  const order = logisticsOrders(call).find((one) => one.Id === Number(Order?.['Id'])) ?? refuse('单据不存在');
  if (OrderItems.length === 0) refuse('请选择明细');
  const found = OrderItems.map((sent) => {
    const item = order.items.find((one) => one.ItemId === Number(sent['Id']));
    return { item: item ?? refuse('明细不存在'), sent };
  });
  return { order, found };
}

function sign(call: ActCall): void {
  const { order, found } = findItems(call);
  const day = textOf(call.json.Order.SignDate) || refuse('请填写签收日期');
  const numberOf = (sent: Sent, name: string) => rounded(Number(sent[name] ?? 0));
  for (const { item, sent } of found) {
    if (numberOf(sent, 'ReceiptUnitNumber') > item.UnitNumber) refuse('签收件数不能大于开单件数');
    if (numberOf(sent, 'CheckOutUnitNumber') > item.UnitNumber) refuse('出库件数不能大于开单件数');
  }
  for (const { item, sent } of found) {
    for (const name of ['ReceiptUnitNumber', 'ReceiptQuantity', 'CheckOutUnitNumber', 'CheckOutQuantity'] as const) {
      item[name] = numberOf(sent, name);
    }
  }
  order.SignDate = day;
}

function reportCars(call: ActCall): void {
  const { order, found } = findItems(call);
  for (const { item, sent } of found) {
    const PlanStartTime = textOf(sent['PlanStartTime']);
    reportLorries(call, [item], {
      VehicleNumber: textOf(sent['VehicleNumber']) || refuse('请填写车号'),
      DriverName: textOf(sent['DriverName']),
      DriverTel: textOf(sent['DriverTel']),
      DriverIDCard: textOf(sent['DriverIDCard']),
      Source: 'ExchangeLogisticsOrder',
      OrderId: order.Id,
      ...(PlanStartTime && { PlanStartTime }),
    });
  }
}

/** The order as it is sent, in the words of the table. */
function add(call: ActCall): unknown {
  const { Order = {}, OrderItems = [] } = call.json as { Order?: Sent; OrderItems?: Sent[] };
  const items = OrderItems.map((item) => ({
    BillItemId: Number(item['BillItemId']),
    UnitNumber: Number(item['UnitNumber']),
    Quantity: Number(item['Quantity']),
    ShippWarehouse: textOf(item['ShippWarehouse']),
    VehicleNumber: textOf(item['VehicleNumber']),
  }));
  if (items.some(({ UnitNumber }) => !(UnitNumber >= 0))) refuse('请填写件数');
  // A form sends the items of which nothing is left as well.
  const shipped = items.filter(({ UnitNumber }) => UnitNumber > 0);
  return { Id: ship(call, { ...(Order as Partial<NewLogisticsOrder> & { BillId: number }), items: shipped }).Id };
}

const findRecord = (call: ActCall): DriverRecord =>
  driverRecords(call).find((one) => one.Id === Number(call.json.Id)) ?? refuse('车号不存在');

function readRecord({ json }: ActCall): Omit<DriverRecord, 'Id'> {
  return {
    VehicleNumber: textOf(json.VehicleNumber) || refuse('车号不能为空'),
    DriverName: textOf(json.DriverName),
    Tel: textOf(json.Tel),
    IDCard: textOf(json.IDCard),
  };
}

export default erp('kvrp', {
  acts: {
    'Exchange.Logistics.Add': add,
    'Exchange.Logistics.EditReceiptQuantity': sign,
    'Exchange.Logistics.EditVehicleVesselNumber': reportCars,
    'Base.Driver.Query': query,
    'Base.Driver.Insert': (call) => {
      driverRecords(call).push({ Id: nextId(call, 'driver record', 61), ...readRecord(call) });
    },
    'Base.Driver.Update': (call) => void Object.assign(findRecord(call), readRecord(call)),
    'Base.Driver.Delete': (call) => {
      const record = findRecord(call);
      driverRecords(call).splice(driverRecords(call).indexOf(record), 1);
    },
  },
  views: { VDriver: driverRecords },
});
