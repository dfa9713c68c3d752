import type { Platform } from '../server';
import { sharedTable } from './table';

/**
 * A lorry, or several, registered for one item of a bill. The item's `SN` and `TN` stay the same on every bill that the
 * goods pass (the seller's sale, what is exchanged, the buyer's purchase, its logistics order), so all of them show it.
 */
export interface Vehicle {
  SN: number;
  TN: number;
  /** One or more plates, joined by commas; drivers, phones and cards run parallel to them. */
  StrVehicleNumber: string;
  DriverName: string;
  DriverTel: string;
  DriverIDCard: string;
  /** Who has registered it: "StockEntryBill", "ExchangeLogisticsOrder", "FleetOrder" … */
  Source: string;
  /** Set when it was reported for one logistics order alone. */
  OrderId: number | null;
  PlanStartTime: string;
  PlanEndTime: string;
  PickUpName: string;
  DeliveryName: string;
  PickUpLongitude: number;
  PickUpLatitude: number;
  DeliveryLongitude: number;
  DeliveryLatitude: number;
}

export const vehicles = sharedTable<Vehicle>();

/** The plates of all goods that are on a lorry, by their `SN`. */
export function platesOfGoods(platform: Platform): Map<number, string> {
  const plates = new Map<number, string>();
  for (const { SN, StrVehicleNumber } of vehicles(platform)) {
    const before = plates.get(SN);
    plates.set(SN, before ? `${before},${StrVehicleNumber}` : StrVehicleNumber);
  }
  return plates;
}

interface Item {
  SN: number;
  UnitNumber: number;
  Quantity: number;
}

/** The vehicle records of a bill's items, as every read of them answers; `names` gives the words for an item. */
export function vehicleRows<T extends Item>(
  platform: Platform,
  bill: { BillNumber: string; items: readonly T[]; OrderId?: number },
  describe: (item: T) => {
    BillItemId: number;
    ProductName: string;
    Specification: string;
    Material: string;
    Length: string;
    Origin: string;
  },
) {
  return vehicles(platform).flatMap((vehicle) => {
    const item = bill.items.find((one) => one.SN === vehicle.SN);
    if (!item || (bill.OrderId !== undefined && vehicle.OrderId !== bill.OrderId)) return [];
    const { UnitNumber, Quantity } = item;
    return { ...vehicle, ...describe(item), BillNumber: bill.BillNumber, UnitNumber, Quantity };
  });
}
