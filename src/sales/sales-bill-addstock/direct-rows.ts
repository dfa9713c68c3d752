import { amountOf, asPrice, asTons, numberOf, piecesOf, savedPrice, savedTons } from '../../utility/figures';
import type { SalesBillDirectItem, SalesBillItem } from '../sales-bill.service';

type Id = number | string;

/** One item of a direct sale as it stands in the editor. Its figures are plain texts. */
export interface SalesBillDirectRow {
  /** The bill's own item; new rows and copies have none. */
  SellBillItemId?: number;
  ProductText: string;
  ProductVal: Id;
  SpecificationText: string;
  SpecificationVal: Id;
  MaterialText: string;
  MaterialVal: Id;
  OriginText: string;
  OriginVal: Id;
  Warehouse: Id;
  WarehouseName: string;
  PriceText: string;
  /** With its amount for new bills alone. */
  PurchasePrice: string;
  PurchaseAmount: number;
  UnitsNumberText: number;
  QuantityText: string;
  LengthText: string;
  Amount: number;
  IsNeedInvoice?: string;
  UnitWeight: Id;
  UnitCount: Id;
}

export function toDirectRow(item: SalesBillItem): SalesBillDirectRow {
  return {
    SellBillItemId: item.SellBillItemId,
    ProductText: item.ProductName,
    ProductVal: item.ProductNameId,
    SpecificationText: item.SpecificationName,
    SpecificationVal: item.SpecificationsId,
    MaterialText: item.MaterialName,
    MaterialVal: item.MaterialId,
    OriginText: item.OriginName,
    OriginVal: item.Origin,
    Warehouse: item.PickWarehouseId ?? '',
    WarehouseName: item.PickWarehouseName,
    PriceText: savedPrice(item.Price),
    PurchasePrice: '',
    PurchaseAmount: 0,
    UnitsNumberText: piecesOf(item.UnitNumber),
    QuantityText: savedTons(item.Quantity),
    LengthText: item.Length,
    Amount: item.Amount,
    UnitWeight: item.UnitWeight || '',
    UnitCount: item.UnitCount || '',
  };
}

/** Why the values of a row can't be taken; the empty text when they can. */
export function objectionToDirectRow(row: SalesBillDirectRow): string {
  const isComplete =
    row.ProductVal && row.MaterialVal && row.SpecificationVal && row.PriceText !== '' && row.QuantityText !== '';
  if (!isComplete) return '品名、材质、规格、销售价、数量必填';
  if (numberOf(row.PurchasePrice) < 0) return '采购价不能小于0';
  return numberOf(row.PriceText) > 0 && numberOf(row.QuantityText) > 0 ? '' : '销售价、数量必须大于0';
}

/** The figures as the list shows them, and what follows from them. */
export function completeDirectRow(row: SalesBillDirectRow): SalesBillDirectRow {
  const PriceText = asPrice(row.PriceText);
  const QuantityText = asTons(row.QuantityText);
  return {
    ...row,
    PriceText,
    QuantityText,
    Amount: amountOf(PriceText, QuantityText),
    PurchaseAmount: amountOf(row.PurchasePrice, QuantityText),
  };
}

/** The members in the order in which the ERP knows them. A changed bill says nothing of its purchase. */
export function toDirectItem(row: SalesBillDirectRow, SupplierId: Id, isEdit: boolean): SalesBillDirectItem {
  const { SellBillItemId, UnitWeight, UnitCount } = row;
  return {
    SpecificationsId: row.SpecificationVal,
    MaterialId: row.MaterialVal,
    Origin: row.OriginVal,
    Length: row.LengthText,
    UnitNumber: row.UnitsNumberText,
    Quantity: row.QuantityText || 0,
    Price: row.PriceText || 0,
    Amount: row.Amount,
    SupplierId,
    SourceWarehouseId: row.Warehouse,
    ...(!isEdit && {
      PurchasePrice: row.PurchasePrice || 0,
      PurchaseQuantity: row.QuantityText || 0,
      PurchaseAmount: row.PurchaseAmount,
      IsNeedInvoice: row.IsNeedInvoice,
    }),
    ...(UnitWeight && { UnitWeight }),
    ...(UnitCount && { UnitCount }),
    ...(isEdit && SellBillItemId && { Id: SellBillItemId, ItemId: SellBillItemId, SellBillItemId }),
  };
}
