/*
 * Answers which lorries carry the goods of a bill. Each act finds the bill by its number, brings
 * its items into the shape of Item and has vehicleRows make the rows. Sales, purchases, logistics
 * orders and fleet orders go through rowsOf, which looks up the names of the goods and the numbers
 * of logistics orders; exchanged bills bring their own names and skip it. A bill that isn't found
 * gives an empty list, not a refusal.
 */
import { type ActCall, erp } from '../erp/erp';
import { type ExchangeItem, findOwnExchange } from '../world/exchange-bills';
import { fleetOrders } from '../world/fleet-orders';
import { type Goods, goodsNames } from '../world/goods';
import { logisticsOrders } from '../world/logistics-orders';
import { purchaseBills } from '../world/purchase-bills';
import { EVERYONE } from '../world/rights';
import { salesBills } from '../world/sales-bills';
import { vehicleRows } from '../world/vehicles';

interface Item {
  SN: number;
  TN: number;
  UnitNumber: number;
  Quantity: number;
}

/**
 * The number may come as text: "17" and 17 find the same bill. A missing one becomes NaN, which
 * equals nothing.
 */
const byId = <Bill extends { Id: number }>(bills: readonly Bill[], id: unknown): Bill | undefined =>
  bills.find((one) => one.Id === Number(id));

/** The lorries of a company's own goods. Those reported for a logistics order stand under its number, after the bill's. */
function rowsOf<T extends Item & Goods>(
  call: ActCall,
  bill: { BillNumber: string; items: readonly T[]; OrderId?: number } | undefined,
  idOf: (item: T) => number,
) {
  if (!bill) return [];
  const orders = new Map(logisticsOrders(call).map((one) => [one.Id, one.BillNumber]));
  const rows = vehicleRows(call.platform, bill, (item) => {
    const { ProductName, SpecificationName, MaterialName, OriginName } = goodsNames(item);
    return {
      BillItemId: idOf(item),
      ProductName,
      Specification: SpecificationName,
      Material: MaterialName,
      Length: item.Length,
      Origin: OriginName,
    };
  });
  // The sort keeps the order within both groups: rows without an order count as 0 and come first,
  // the others as 1. A row with OrderId 12 then takes the number of order 12; one with null looks
  // up 0, finds nothing and keeps its own number.
  return rows
    .sort((one, other) => Number(one.OrderId !== null) - Number(other.OrderId !== null))
    .map((row) => ({ ...row, BillNumber: orders.get(row.OrderId ?? 0) ?? row.BillNumber }));
}

function ofSale(call: ActCall, id: unknown) {
  const bill = byId(salesBills(call), id);
  return rowsOf(call, bill && { BillNumber: bill.SellBillNumber, items: bill.items }, (item) => item.SellBillItemId);
}

function ofPurchase(call: ActCall, id: unknown) {
  const bill = byId(purchaseBills(call), id);
  const named = bill && { BillNumber: bill.PurchaseBillNumber, items: bill.items };
  return rowsOf(call, named, (item) => item.PurchaseBillItemId);
}

function ofExchanged(call: ActCall, id: unknown) {
  const bill = findOwnExchange(call, id);
  if (!bill) return [];
  // Exchanged items have their pieces and tons under other names, so these are copied to where
  // Item expects them.
  const toItem = (item: ExchangeItem) => ({ ...item, UnitNumber: item.DFUnitNumber, Quantity: item.DFQuantity });
  return vehicleRows(call.platform, { BillNumber: bill.BillNumber, items: bill.items.map(toItem) }, (item) => ({
    BillItemId: item.ItemId,
    ProductName: item.DFProductName,
    Specification: item.DFSpecificationName,
    Material: item.DFMaterialName,
    Length: item.DFLength,
    Origin: item.DFOriginName,
  }));
}

/**
 * The same field means different bills: BillId is a sale of the company's own in
 * SellExchange.VehicleNumbers.Query, but an exchanged bill in Bill.GetVehicleNumbers.
 */
export default [
  erp('kvrp', {
    [EVERYONE]: {
      acts: {
        'SellExchange.VehicleNumbers.Query': (call) =>
          call.json.BillId ? ofSale(call, call.json.BillId) : ofExchanged(call, call.json.ExchageBillId),
        'Purchase.Vehicle.Search': (call) => ofPurchase(call, call.json.ExchageBillId),
        'Bill.GetVehicleNumbers': (call) => ofExchanged(call, call.json.BillId),
      },
    },
    'Mobile.LogisticOrder.Query': {
      acts: {
        'Exchange.Logistics.GetVehicleNumbers': (call) => {
          const order = byId(logisticsOrders(call), call.json.ExchageBillId || call.json.BillId);
          // Here the bill is itself the logistics order, so its Id also goes along as OrderId,
          // which the other callers leave out.
          return rowsOf(call, order && { ...order, OrderId: order.Id }, (item) => item.ItemId);
        },
      },
    },
  }),
  erp('fvnt', {
    'Menu.Delivery.Orders': {
      acts: {
        'DataExchange.GetVehicleNumber': (call) => {
          const order = byId(fleetOrders(call), call.json.BillId);
          return rowsOf(call, order && { BillNumber: order.OrderNumber, items: order.items }, (item) => item.Id);
        },
      },
    },
  }),
];
