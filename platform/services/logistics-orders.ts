/*
 * Creates logistics orders from the goods of a bill, signs them, reports their lorries and keeps a
 * register of drivers with their plates. A new order is read through a table of head fields and
 * handed to ship; signing and reporting find the stored order first and pass its items to the
 * shared functions for deals. What is sent is read before the step that writes it.
 */
import { type ActCall, erp, query, refuse } from '../erp/erp';
import type { Row } from '../erp/query';
import {
  day,
  type Head,
  oneOf,
  readDay,
  readFigure,
  readHead,
  readPieces,
  needRows,
  readText,
  text,
} from '../erp/sent';
import { type NewLogisticsOrder, reportLorries, ship, sign } from '../world/deals';
import { type DriverRecord, driverRecords } from '../world/drivers';
import { CARRIERS, settlementUnitsOf } from '../world/firms';
import { WAREHOUSES } from '../world/lists';
import { type LogisticsOrder, logisticsOrders } from '../world/logistics-orders';
import { projectsOf } from '../world/projects';
import { nextId } from '../world/table';

const findOrder = (call: ActCall): LogisticsOrder =>
  logisticsOrders(call).find((one) => one.Id === Number(call.json.Order?.Id)) ?? refuse('单据不存在');

/**
 * Takes the order first, so that the result can be handed to sign as its search. The sent Id is
 * compared with ItemId within this order, so a line of another order isn't found.
 */
const findItem =
  ({ items }: LogisticsOrder) =>
  (sent: Row) =>
    items.find((one) => one.ItemId === Number(sent['Id']));

function signOrder(call: ActCall): void {
  const order = findOrder(call);
  // Read first and stored last: a date that can't be read stops the act before any item is signed,
  // and the order gets its date after sign has gone through.
  const SignDate = readDay(call.json.Order.SignDate, '签收日期');
  sign(needRows(call.json.OrderItems), findItem(order));
  order.SignDate = SignDate;
}

function reportCars(call: ActCall): void {
  const order = findOrder(call);
  // Builds the complete list before the loop below writes, so a bad third line doesn't leave the
  // first two reported.
  const reported = needRows(call.json.OrderItems).map((sent) => {
    const PlanStartTime = readText(sent['PlanStartTime'], '发车时间');
    // The plate is the one required field. Source and OrderId tell where the report came from, and
    // an empty start time is left out of it.
    const lorry = {
      VehicleNumber: readText(sent['VehicleNumber'], '车号') || refuse('请填写车号'),
      DriverName: readText(sent['DriverName'], '司机'),
      DriverTel: readText(sent['DriverTel'], '手机号'),
      DriverIDCard: readText(sent['DriverIDCard'], '身份证号'),
      Source: 'ExchangeLogisticsOrder',
      OrderId: order.Id,
      ...(PlanStartTime && { PlanStartTime }),
    };
    return { item: findItem(order)(sent) ?? refuse('明细不存在'), lorry };
  });
  for (const { item, lorry } of reported) reportLorries(call, [item], lorry);
}

/**
 * Gives each head field its label and its reader. The choices are functions because some depend on
 * the call: projects and customers come from the company's own lists, carriers and warehouses from
 * lists that all companies share.
 */
const HEAD: Head = {
  BilledDate: ['开单日期', day],
  ShippingDate: ['发货日期', day],
  TransportorValue: ['运输单位', oneOf(() => CARRIERS)],
  ProjectValue: ['工程', oneOf(({ company }) => projectsOf(company))],
  DestValue: ['客户', oneOf(({ company }) => settlementUnitsOf(company))],
  WarehouseValue: ['仓库', oneOf(() => WAREHOUSES)],
  SourceAddress: ['提货地址', text],
  SourceContacts: ['提货联系人', text],
  SourceTel: ['提货电话', text],
  DestAddress: ['收货地址', text],
  DestContacts: ['收货联系人', text],
  DestTel: ['收货电话', text],
  Memo: ['备注', text],
};

function add(call: ActCall): unknown {
  // Lines are read before the empty ones are dropped, so they all pass the same readers.
  const items = needRows(call.json.OrderItems).map((item) => ({
    BillItemId: Number(item['BillItemId']),
    UnitNumber: readPieces(item['UnitNumber']),
    Quantity: readFigure(item['Quantity'], '数量'),
    ShippWarehouse: readText(item['ShippWarehouse'], '提货仓库'),
    VehicleNumber: readText(item['VehicleNumber'], '车号'),
  }));
  const order = readHead<Omit<NewLogisticsOrder, 'BillId' | 'items'>>(call, HEAD, call.json.Order);
  // A form sends the items of which nothing is left as well. Goods may go by weight alone.
  const shipped = items.filter(({ UnitNumber, Quantity }) => UnitNumber > 0 || Quantity > 0);
  // A line with 5 pieces and no weight is shipped, as is one with no pieces and a weight of 2.4; a
  // line with zero in both is left out. BillId is read separately because the head table has no
  // entry for it.
  return { Id: ship(call, { ...order, BillId: Number(call.json.Order.BillId), items: shipped }).Id };
}

const findRecord = (call: ActCall): DriverRecord =>
  driverRecords(call).find((one) => one.Id === Number(call.json.Id)) ?? refuse('车号不存在');

/**
 * The result has no Id, so an update that copies it onto a stored record keeps that record's id.
 * Both the search and this reader finish before the copying starts, so a refusal changes nothing.
 */
const readRecord = ({ json }: ActCall): Omit<DriverRecord, 'Id'> => ({
  VehicleNumber: readText(json.VehicleNumber, '车号') || refuse('车号不能为空'),
  DriverName: readText(json.DriverName, '司机'),
  Tel: readText(json.Tel, '手机号'),
  IDCard: readText(json.IDCard, '身份证号'),
});

export default erp('kvrp', {
  'Mobile.LogisticOrder.Query': {
    acts: {
      'Exchange.Logistics.Add': add,
      'Exchange.Logistics.EditReceiptQuantity': signOrder,
      'Exchange.Logistics.EditVehicleVesselNumber': reportCars,
    },
  },
  'SellBill.EditVehicleNumber': {
    acts: {
      'Base.Driver.Query': query,
      'Base.Driver.Insert': (call) => {
        // Read first, so that a record without a plate is refused before it takes an id.
        const record = readRecord(call);
        driverRecords(call).push({ Id: nextId(call, 'driver record', 61), ...record });
      },
      'Base.Driver.Update': (call) => void Object.assign(findRecord(call), readRecord(call)),
      'Base.Driver.Delete': (call) => {
        // Refuses an unknown id before the removal. That matters because indexOf would give -1 for
        // a missing record, and splice would then take out the last one.
        const record = findRecord(call);
        // The record leaves the list for good, unlike a fleet driver, who is just marked as
        // deleted.
        driverRecords(call).splice(driverRecords(call).indexOf(record), 1);
      },
    },
    views: { VDriver: driverRecords },
  },
});
