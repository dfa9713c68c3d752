/*
 * Keeps the company's fleet: cars and drivers are added, changed and marked as deleted, while
 * fleet orders are signed and given their lorries through the shared functions for deals. Acts
 * that change a single car, driver or order look it up first and refuse an unknown id. The views
 * read the same lists that the acts write to.
 */
import { type ActCall, erp, query, refuse } from '../erp/erp';
import { type FleetCar, fleetCars } from '../world/cars';
import { needRows, readText } from '../erp/sent';
import { reportLorries, sign } from '../world/deals';
import { type FleetDriver, fleetDrivers } from '../world/drivers';
import { fleetHeads, fleetItemRows, fleetOrders, fleetRows } from '../world/fleet-orders';
import { nextId } from '../world/table';

/**
 * A car marked as deleted is treated as unknown, so it can't be changed or deleted again.
 */
function findCar(call: ActCall, id: unknown): FleetCar {
  return fleetCars(call).find((one) => one.Id === Number(id) && !one.IsDeleted) ?? refuse('车辆不存在');
}

/** A plate stands in the register once. */
function checkPlate(call: ActCall, sent: unknown, except?: FleetCar): string {
  const plate = readText(sent, '车号') || refuse('车号不能为空');
  // A deleted car doesn't block its plate. The car being changed is left out as well: saving it
  // with its present plate passes, while the plate of another car in use is refused.
  const isKnown = fleetCars(call).some((one) => one !== except && !one.IsDeleted && one.TransportNumber === plate);
  return isKnown ? refuse(`车辆${plate}已存在`) : plate;
}

function findDriver(call: ActCall, id: unknown): FleetDriver {
  return fleetDrivers(call).find((one) => one.Id === Number(id) && !one.IsDeleted) ?? refuse('司机不存在');
}

/**
 * The name is required, the other two are not. Adding and updating share this reader, so an update
 * sets all three fields, whichever of them the user has changed.
 */
const readDriver = ({ json }: ActCall) => ({
  Name: readText(json.driver?.Name, '司机姓名') || refuse('司机姓名不能为空'),
  ContactPhone: readText(json.driver?.ContactPhone, '手机号'),
  CardNumber: readText(json.driver?.CardNumber, '身份证号'),
});

function signOrder(call: ActCall): void {
  // The items of all orders are put together, so the sent rows need no order id and may belong to
  // several orders.
  const items = fleetOrders(call).flatMap((order) => order.items);
  sign(needRows(call.json.Items), (sent) => items.find((one) => one.Id === Number(sent['Id'])));
}

function reportCars(call: ActCall): void {
  const { fleetOrder } = call.json;
  const order = fleetOrders(call).find((one) => one.Id === Number(fleetOrder?.Id)) ?? refuse('单据不存在');
  const DriverName = readText(fleetOrder.Responsible, '司机') || refuse('请选择司机');
  const DriverTel = readText(fleetOrder.ResponsibleTel, '手机号');
  // Pairs each sent row with its item before any lorry is written, so one missing plate refuses
  // the whole report.
  const reported = needRows(call.json.Items).map((sent) => ({
    item: order.items.find((one) => one.Id === Number(sent['Id'])) ?? refuse('明细不存在'),
    VehicleNumber: readText(sent['VehicleVesselNumber'], '车号') || refuse('请填写车号'),
  }));
  for (const { item, VehicleNumber } of reported) {
    // The driver is the same for the whole order, while each item has its own plate.
    reportLorries(call, [item], { VehicleNumber, DriverName, DriverTel, Source: 'FleetOrder' });
  }
  // Set after the lorries, so an order keeps its former driver when the report is refused.
  order.Responsible = DriverName;
  order.ResponsibleTel = DriverTel;
}

/** The company's own fleet: its orders, cars and drivers. */
export default erp('fvnt', {
  'Menu.Delivery.Orders': {
    acts: {
      'Fleet.Logistics.FleetOrder.Query': query,
      'Fleet.Logistics.FleetOrder.UpdateBillCenterDate': signOrder,
      'Fleet.Logistics.FleetOrder.UpdateBillCenterVehicleVessel': reportCars,
      'Fleet.Base.Transport.Query': query,
      'Fleet.Base.Transport.Add': (call) => {
        const { TransportNumber, Tonnage } = call.json.transport ?? {};
        // The plate is checked before an id is drawn, so a refused car uses none up.
        const car = { TransportNumber: checkPlate(call, TransportNumber), Tonnage: readText(Tonnage, '吨位') };
        const Id = nextId(call, 'fleet car', 501);
        // The new car's Rank equals its id.
        fleetCars(call).push({ Id, ...car, Rank: Id, IsDeleted: 0 });
      },
      'Fleet.Base.Transport.Update': (call) => {
        const { Id, TransportNumber } = call.json.transport ?? {};
        const car = findCar(call, Id);
        // Changes the plate alone; the tonnage stays as it was entered.
        car.TransportNumber = checkPlate(call, TransportNumber, car);
      },
      'Fleet.Base.Transport.Delete': (call) => {
        // The row stays in the list with its mark, and the searches above pass over it.
        findCar(call, call.json.transport?.Id).IsDeleted = 1;
      },
      'Fleet.Base.Driver.Query': query,
      'Fleet.Base.Driver.Add': (call) => {
        // As with cars, the sent fields are read before an id is drawn.
        const driver = readDriver(call);
        const Id = nextId(call, 'fleet driver', 501);
        fleetDrivers(call).push({ Id, ...driver, Rank: Id, IsDeleted: 0 });
      },
      'Fleet.Base.Driver.Update': (call) =>
        void Object.assign(findDriver(call, call.json.driver?.Id), readDriver(call)),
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
  },
});
