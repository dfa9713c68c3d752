import { type ActCall, erp, query, refuse } from '../erp/erp';
import { type FleetCar, fleetCars } from '../world/cars';
import { reportLorries } from '../world/deals';
import { type FleetDriver, fleetDrivers } from '../world/drivers';
import { rounded } from '../world/figures';
import { fleetHeads, fleetItemRows, fleetOrders, fleetRows } from '../world/fleet-orders';
import { nextId } from '../world/table';

type Sent = Record<string, unknown>;

const textOf = (value: unknown): string => String(value ?? '').trim();

function findCar(call: ActCall, id: unknown): FleetCar {
  return fleetCars(call).find((one) => one.Id === Number(id) && !one.IsDeleted) ?? refuse('车辆不存在');
}

/** A plate stands in the register once. */
function checkPlate(call: ActCall, plate: string, except?: FleetCar): string {
  if (!plate) refuse('车号不能为空');
  const isKnown = fleetCars(call).some((one) => one !== except && !one.IsDeleted && one.TransportNumber === plate);
  return isKnown ? refuse(`车辆${plate}已存在`) : plate;
}

function findDriver(call: ActCall, id: unknown): FleetDriver {
  return fleetDrivers(call).find((one) => one.Id === Number(id) && !one.IsDeleted) ?? refuse('司机不存在');
}

const checkName = (name: string): string => name || refuse('司机姓名不能为空');

/** The items of one order, by what is sent of them. */
function findItems(call: ActCall, sent: readonly Sent[]) {
  if (sent.length === 0) refuse('请选择明细');
  return sent.map((one) => {
    for (const order of fleetOrders(call)) {
      const item = order.items.find(({ Id }) => Id === Number(one['Id']));
      if (item) return { order, item, sent: one };
    }
    return refuse('明细不存在');
  });
}

function sign(call: ActCall): void {
  const found = findItems(call, call.json.Items ?? []);
  for (const { item, sent } of found) {
    if (Number(sent['ReceiptUnitNumber'] ?? 0) > item.UnitNumber) refuse('签收件数不能大于开单件数');
  }
  for (const { item, sent } of found) {
    item.ReceiptUnitNumber = rounded(Number(sent['ReceiptUnitNumber'] ?? 0));
    item.ReceiptQuantity = rounded(Number(sent['ReceiptQuantity'] ?? 0));
  }
}

function reportCars(call: ActCall): void {
  const { fleetOrder, Items = [] } = call.json;
  const order = fleetOrders(call).find((one) => one.Id === Number(fleetOrder?.Id)) ?? refuse('单据不存在');
  const found = findItems(call, Items);
  if (found.some((one) => one.order !== order)) refuse('明细不属于此单据');
  const DriverName = textOf(fleetOrder.Responsible) || refuse('请选择司机');
  const DriverTel = textOf(fleetOrder.ResponsibleTel);
  for (const { item, sent } of found) {
    const VehicleNumber = textOf(sent['VehicleVesselNumber']) || refuse('请填写车号');
    reportLorries(call, [item], { VehicleNumber, DriverName, DriverTel, Source: 'FleetOrder' });
  }
  order.Responsible = DriverName;
  order.ResponsibleTel = DriverTel;
}

/** The company's own fleet: its orders, cars and drivers. */
export default erp('fvnt', {
  acts: {
    'Fleet.Logistics.FleetOrder.Query': query,
    'Fleet.Logistics.FleetOrder.UpdateBillCenterDate': sign,
    'Fleet.Logistics.FleetOrder.UpdateBillCenterVehicleVessel': reportCars,
    'Fleet.Base.Transport.Query': query,
    'Fleet.Base.Transport.Add': (call) => {
      const { TransportNumber, Tonnage } = call.json.transport ?? {};
      const plate = checkPlate(call, textOf(TransportNumber));
      const Id = nextId(call, 'fleet car', 501);
      fleetCars(call).push({ Id, TransportNumber: plate, Tonnage: textOf(Tonnage), Rank: Id, IsDeleted: 0 });
    },
    'Fleet.Base.Transport.Update': (call) => {
      const { Id, TransportNumber } = call.json.transport ?? {};
      const car = findCar(call, Id);
      car.TransportNumber = checkPlate(call, textOf(TransportNumber), car);
    },
    'Fleet.Base.Transport.Delete': (call) => {
      findCar(call, call.json.transport?.Id).IsDeleted = 1;
    },
    'Fleet.Base.Driver.Query': query,
    'Fleet.Base.Driver.Add': (call) => {
      const { Name, ContactPhone, CardNumber } = call.json.driver ?? {};
      const Id = nextId(call, 'fleet driver', 501);
      fleetDrivers(call).push({
        Id,
        Name: checkName(textOf(Name)),
        ContactPhone: textOf(ContactPhone),
        CardNumber: textOf(CardNumber),
        Rank: Id,
        IsDeleted: 0,
      });
    },
    'Fleet.Base.Driver.Update': (call) => {
      const { Id, Name, ContactPhone, CardNumber } = call.json.driver ?? {};
      const driver = findDriver(call, Id);
      const known = { ContactPhone: textOf(ContactPhone), CardNumber: textOf(CardNumber) };
      Object.assign(driver, { Name: checkName(textOf(Name)), ...known });
    },
    'Fleet.Base.Driver.Delete': (call) => {
      findDriver(call, call.json.driver?.Id).IsDeleted = 1;
    },
  },
  views: {
    VFleetOrderList: fleetRows,
    VFleetOrder: fleetHeads,
    VFleetOrderItem: fleetItemRows,
    VTransport: fleetCars,
    VDriver: fleetDrivers,
  },
});
