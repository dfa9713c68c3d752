import { findFirm } from './firms';
import { type Goods, goodsNames } from './goods';
import { WAREHOUSES } from './lists';
import { amountOf } from './figures';
import { type Books, companyTable } from './table';

/** What is left of one purchased item in one warehouse. Stock sales take from it, see `deals.ts`. */
export interface StockLot extends Goods {
  Id: number;
  StockNumber: string;
  Warehouse: number;
  /** The legal body that owns it. */
  CompanyId: number;
  /** Pieces and tons that can still be sold. */
  UnitNumber: number;
  Quantity: number;
  CostPrice: number;
  /** What it should bring at least; a sale adds a float to it. */
  GuidePrice: number;
  BilledDate: string;
  PurchaseBillId: number;
  /** The item of a sales order for which it was bought. */
  SellOrderItemId: number | null;
  SellOrderNumber: string;
  ProjectId: number | null;
  /** 1 frozen, 2 free to be sold. */
  Available: 1 | 2;
}

export const stock = companyTable<StockLot>();

/** So much more than is left of a lot may be sold: what the last pieces weigh is known once they leave. */
export const EXCESS = { pieces: 0, tons: 5 };

const warehouseNames = new Map(WAREHOUSES.map((one) => [one.value, one.text]));
export const warehouseName = (id: number): string => warehouseNames.get(id) ?? '';

/** The stock as lists of it show it, sold-out lots included. The product's name is misspelt on the wire. */
export const stockRows = (books: Books) =>
  stock(books).map((lot) => {
    const names = goodsNames(lot);
    return {
      ...lot,
      ...names,
      PorductName: names.ProductName,
      WarehouseId: lot.Warehouse,
      WarehouseName: warehouseName(lot.Warehouse),
      CompanyName: findFirm(lot.CompanyId)?.text ?? '',
      Unit: '件',
      UnitCount: 1,
      ShowAvailableUnitNumber: lot.UnitNumber,
      ShowAvailableQuantity: lot.Quantity,
      AvailableUnitNumber: lot.UnitNumber,
      NetPrice: lot.GuidePrice,
      Amount: amountOf(lot.Quantity, lot.CostPrice),
      IsCleared: lot.UnitNumber > 0 ? 0 : 1,
      SearchText: [lot.StockNumber, lot.SellOrderNumber, ...Object.values(names), warehouseName(lot.Warehouse)].join(
        ' ',
      ),
    };
  });
