import { signal } from '@angular/core';
import { DecimalMath } from '../../utility/decimal-math';
import { amountOf, numberOf, objectionToFigure, piecesOf, savedPrice, savedTons } from '../../utility/figures';
import { readNumber, type Unit } from '../../utility/read-number';
import type { AvailableStockRow, SalesBillItem, SalesBillStockItem } from '../sales-bill.service';

/** What a row has from its stock, and what can't be changed. */
export type Lot = Omit<AvailableStockRow, 'Id' | 'Quantity' | 'UnitNumber'> & {
  StockId: number;
  /** The bill's own item; rows that were just taken have none. */
  SellBillItemId?: number;
};

/** What a row sells. */
interface Figures {
  /** The guide price, or 0 without one. */
  NetPrice: number;
  Price: number;
  /** What the price is above the guide price; misspelt on the wire. */
  FloatSellPrict: number;
  UnitNumber: number;
  Quantity: number;
  Amount: number;
}

export type StockFigure = Exclude<keyof Figures, 'Amount'>;

interface FigureField {
  label: string;
  unit: Unit;
  write: (value: number) => string;
  keys: 'decimal' | 'numeric' | 'text';
}

export const FIGURE_FIELDS: Record<StockFigure, FigureField> = {
  NetPrice: { label: '指导价', unit: '元', write: savedPrice, keys: 'decimal' },
  // The number pad of an iPhone has no minus.
  FloatSellPrict: { label: '浮动价', unit: '元', write: savedPrice, keys: 'text' },
  Price: { label: '单价', unit: '元', write: savedPrice, keys: 'decimal' },
  UnitNumber: { label: '件数', unit: '件', write: String, keys: 'numeric' },
  Quantity: { label: '数量', unit: '吨', write: savedTons, keys: 'decimal' },
};

/** The amount comes from price and tons before they are cut to their places. */
const complete = ({ NetPrice, Price, FloatSellPrict, UnitNumber, Quantity }: Omit<Figures, 'Amount'>): Figures => ({
  NetPrice,
  Price: DecimalMath.round(Price, 2),
  FloatSellPrict: DecimalMath.round(FloatSellPrict, 2),
  UnitNumber,
  Quantity: DecimalMath.round(Quantity, 3),
  Amount: amountOf(Price, Quantity),
});

/**
 * One row of a stock sale. Its figures are a signal of its own, so that a change repaints nothing but this row and the
 * totals, however long the bill is.
 */
export class StockSaleRow {
  readonly figures;
  /** What was typed and can't be sold. It stays in sight, changes nothing, and keeps the bill from being sent. */
  private readonly refused = signal<Partial<Record<StockFigure, { text: string; objection: string }>>>({});

  private constructor(
    readonly lot: Lot,
    readonly isGuided: boolean,
    figures: Figures,
  ) {
    this.figures = signal(figures);
  }

  /** All that its user has before him. */
  toJSON(): unknown {
    return [this.lot, this.figures(), this.refused()];
  }

  /** All that can be sold of a lot, at its guide price if there is one. */
  static ofStock({ Id, Quantity: _, UnitNumber: __, ...lot }: AvailableStockRow, isGuided: boolean): StockSaleRow {
    const NetPrice = isGuided ? numberOf(lot.NetPrice) : 0;
    const figures = complete({
      NetPrice,
      Price: NetPrice,
      FloatSellPrict: 0,
      UnitNumber: Math.max(piecesOf(lot.ShowAvailableUnitNumber), 0),
      Quantity: Math.max(numberOf(lot.ShowAvailableQuantity), 0),
    });
    return new StockSaleRow({ ...lot, StockId: Id }, isGuided, figures);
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
    } as Lot;
    return new StockSaleRow(lot, isGuided, {
      NetPrice: numberOf(item.NetPrice),
      Price: numberOf(item.Price),
      FloatSellPrict: numberOf(item.FloatSellPrict),
      UnitNumber: piecesOf(item.UnitNumber),
      Quantity: numberOf(item.Quantity),
      Amount: numberOf(item.Amount),
    });
  }

  /** What stands in a field. */
  getText(name: StockFigure): string {
    return this.refused()[name]?.text ?? FIGURE_FIELDS[name].write(this.figures()[name]);
  }

  isRefused(name: StockFigure): boolean {
    return name in this.refused();
  }

  /** Why the row can't be sold as it stands there; the empty text when it can. */
  get objection(): string {
    return Object.values(this.refused())[0]?.objection ?? '';
  }

  /** By guide prices the float alone decides. */
  isFixed(name: StockFigure): boolean {
    return this.isGuided && (name === 'NetPrice' || name === 'Price');
  }

  /** The user has left a field. Pieces bring their tons along, and a float its price. */
  enter(name: StockFigure, text: string): void {
    const { label, unit } = FIGURE_FIELDS[name];
    const { NetPrice } = this.figures();
    const objection = objectionToFigure(label, text, unit, name === 'FloatSellPrict' ? -NetPrice : 0);
    const refused = { ...this.refused(), [name]: { text, objection } };
    if (!objection) {
      delete refused[name];
      const figures = { ...this.figures(), [name]: readNumber(text, unit) || 0 };
      const weight = numberOf(this.lot.UnitWeight);
      if (name === 'FloatSellPrict') figures.Price = DecimalMath.add(NetPrice, figures.FloatSellPrict);
      if (name === 'UnitNumber' && weight > 0) {
        figures.Quantity = DecimalMath.mul(figures.UnitNumber, weight);
        delete refused.Quantity;
      }
      this.figures.set(complete(figures));
    }
    this.refused.set(refused);
  }

  get isIncomplete(): boolean {
    const { Price, UnitNumber, Quantity } = this.figures();
    return !Price || !UnitNumber || !Quantity;
  }

  /** As a new bill sends it, its members in the order in which the ERP knows them. */
  toStockItem(VehicleNumber: string): SalesBillStockItem {
    const { lot } = this;
    const { Price, UnitNumber, Quantity, Amount } = this.figures();
    const { NetPrice, FloatSellPrict } = this.guideFigures();
    return {
      StockId: lot.StockId,
      StockNumber: lot.StockNumber,
      Origin: lot.Origin,
      MaterialId: lot.MaterialId,
      AvailableUnitNumber: lot.ShowAvailableUnitNumber,
      AvailableQuantity: lot.ShowAvailableQuantity,
      Quantity,
      UnitNumber,
      Unit: lot.Unit,
      Amount,
      WarehouseName: lot.WarehouseName,
      SpecificationsId: lot.SpecificationsId,
      ProductNameId: lot.ProductNameId,
      Length: lot.Length,
      Price,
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
    const { Price, UnitNumber, Quantity, Amount } = this.figures();
    return { ...this.lot, Price, UnitNumber, Quantity, Amount, ...this.guideFigures() };
  }

  private guideFigures(): { NetPrice?: number; FloatSellPrict?: number } {
    const { NetPrice, FloatSellPrict } = this.figures();
    return this.isGuided ? { NetPrice, FloatSellPrict } : {};
  }
}
