import { signal } from '@angular/core';
import { Formatter } from '../../utility/formatter';
import { DecimalMath } from '../../utility/decimal-math';
import { amountOf, isUnreadable, numberOf, piecesOf, savedPrice, savedTons } from '../../utility/figures';
import type { AvailableStockRow, SalesBillItem, SalesBillStockItem } from '../sales-bill.service';

/** What a row has from its stock, and what can't be changed. */
export type Lot = Omit<AvailableStockRow, 'Id' | 'Quantity' | 'UnitNumber'> & {
  StockId: number;
  /** The bill's own item; rows that were just taken have none. */
  SellBillItemId?: number;
};

/** The fields of a row; the unit price follows the guide price where there is one. */
export type StockFigure = 'Price' | 'FloatSellPrict' | 'UnitNumber' | 'Quantity';

const priceText = (value: number): string => Formatter.AmountToString(value, 'tostring') || '0';
const tonsText = (value: number): string => Formatter.QuantityToString(value, 'tostring') || '0';

/**
 * One row of a stock sale. Its figures are signals of its own, so that a change repaints nothing but this row and the
 * totals, however long the bill is.
 */
export class StockSaleRow {
  readonly Price = signal('0');
  /** What the price is above the guide price; misspelt on the wire. */
  readonly FloatSellPrict = signal('0');
  readonly UnitNumber = signal('0');
  readonly Quantity = signal('0');
  readonly Amount = signal(0);
  private isRefused = false;

  private constructor(
    readonly lot: Lot,
    readonly isGuided: boolean,
  ) {}

  /** All that can be sold of a lot, at its guide price if there is one. */
  static ofStock({ Id, Quantity: _, UnitNumber: __, ...lot }: AvailableStockRow, isGuided: boolean): StockSaleRow {
    const row = new StockSaleRow({ ...lot, StockId: Id }, isGuided);
    const tons = Math.max(numberOf(lot.ShowAvailableQuantity), 0);
    const pieces = Math.max(piecesOf(lot.ShowAvailableUnitNumber), 0);
    row.write(isGuided ? numberOf(lot.NetPrice) : 0, pieces, tons);
    return row;
  }

  /** The row of a saved bill, its amount as it was saved. */
  static ofItem(item: SalesBillItem, isGuided: boolean): StockSaleRow {
    const lot: Lot = {
      SellBillItemId: item.SellBillItemId,
      StockId: item.StockId ?? 0,
      PorductName: item.ProductName,
      ProductNameId: item.ProductNameId,
      SpecificationName: item.SpecificationName,
      SpecificationsId: item.SpecificationsId,
      MaterialName: item.MaterialName,
      MaterialId: item.MaterialId,
      OriginName: item.OriginName,
      Origin: item.Origin,
      UnitWeight: item.UnitWeight || 0,
      Length: item.Length,
      StockNumber: item.StockNum,
      Warehouse: item.PickWarehouseId ?? 0,
      WarehouseName: item.PickWarehouseName,
      UnitCount: item.UnitCount || 0,
      ...(isGuided && { NetPrice: item.NetPrice || 0 }),
    } as Lot;
    const row = new StockSaleRow(lot, isGuided);
    row.FloatSellPrict.set(savedPrice(item.FloatSellPrict));
    row.Price.set(savedPrice(item.Price));
    row.UnitNumber.set(String(piecesOf(item.UnitNumber)));
    row.Quantity.set(savedTons(item.Quantity));
    row.Amount.set(numberOf(item.Amount));
    return row;
  }

  /**
   * The user has left a field. Pieces bring their tons along; by guide prices, only the float changes the price. False for
   * a figure below zero, or a float that leads there: it changes nothing.
   */
  enter(name: StockFigure, text: string): boolean {
    const guide = name === 'FloatSellPrict' ? numberOf(this.lot.NetPrice) : 0;
    this.isRefused = DecimalMath.add(guide, numberOf(text)) < 0;
    if (this.isRefused) return false;
    this[name].set(text);
    // Without its float a row has no price, and can't be saved.
    const hasFloat = !isUnreadable(this.FloatSellPrict());
    const float = numberOf(this.FloatSellPrict());
    const guided = hasFloat ? DecimalMath.add(numberOf(this.lot.NetPrice), float) : 0;
    const price = this.isGuided ? guided : numberOf(this.Price());
    const pieces = piecesOf(this.UnitNumber());
    const weight = numberOf(this.lot.UnitWeight);
    const isWeighed = name === 'UnitNumber' && weight > 0;
    if (hasFloat) this.FloatSellPrict.set(priceText(float));
    this.write(price, pieces, isWeighed ? DecimalMath.mul(pieces, weight) : numberOf(this.Quantity()));
    return true;
  }

  /**
   * Once after a figure that wasn't taken: whoever saves straight from its field hasn't seen that the old one stands there
   * again.
   */
  takeRefusal(): boolean {
    const { isRefused } = this;
    this.isRefused = false;
    return isRefused;
  }

  get isIncomplete(): boolean {
    return [this.Price(), this.UnitNumber(), this.Quantity()].some((text) => numberOf(text) === 0);
  }

  /** As a new bill sends it, its members in the order in which the ERP knows them. */
  toStockItem(VehicleNumber: string): SalesBillStockItem {
    const { lot } = this;
    const { NetPrice, FloatSellPrict } = this.guideFigures();
    return {
      StockId: lot.StockId,
      StockNumber: lot.StockNumber,
      Origin: lot.Origin,
      MaterialId: lot.MaterialId,
      AvailableUnitNumber: lot.ShowAvailableUnitNumber,
      AvailableQuantity: lot.ShowAvailableQuantity,
      Quantity: numberOf(this.Quantity()),
      UnitNumber: piecesOf(this.UnitNumber()),
      Unit: lot.Unit,
      Amount: this.Amount(),
      WarehouseName: lot.WarehouseName,
      SpecificationsId: lot.SpecificationsId,
      ProductNameId: lot.ProductNameId,
      Length: lot.Length,
      Price: numberOf(this.Price()),
      Memo: '',
      ...(NetPrice && { NetPrice }),
      ...(FloatSellPrict && { FloatSellPrict }),
      ...(lot.UnitWeight && { UnitWeight: lot.UnitWeight }),
      ...(lot.UnitCount && { UnitCount: lot.UnitCount }),
      ...(VehicleNumber && { VehicleNumber }),
    };
  }

  /** As a changed bill sends it: the whole row. */
  toBillRow(): object {
    return {
      ...this.lot,
      Price: numberOf(this.Price()),
      UnitNumber: piecesOf(this.UnitNumber()),
      Quantity: numberOf(this.Quantity()),
      Amount: this.Amount(),
      ...this.guideFigures(),
    };
  }

  private guideFigures(): { NetPrice?: number; FloatSellPrict?: number } {
    if (!this.isGuided) return {};
    return { NetPrice: numberOf(this.lot.NetPrice), FloatSellPrict: numberOf(this.FloatSellPrict()) };
  }

  /** The amount comes from the tons before they are written with three places. */
  private write(price: number, pieces: number, tons: number): void {
    this.Price.set(priceText(price));
    this.UnitNumber.set(String(pieces));
    this.Quantity.set(tonsText(tons));
    this.Amount.set(amountOf(price, tons));
  }
}
