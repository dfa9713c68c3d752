import { ownBill, readFolders } from './bill-files';
import { CARRIERS, findFirm } from './firms';
import { type Goods, goodsNames } from './goods';
import { CATEGORIES, TEAMS } from './lists';
import { memberName } from './members';
import { findProject } from './projects';
import { salesOrders } from './sales-orders';
import { warehouseName } from './stock';
import { type Books, companyTable } from './table';
import { platesOfGoods } from './vehicles';
import { viewRow } from './view-row';

export const STOCK_SALE = 1;
/** Sold first and bought for it: the goods never see the stock. */
export const DIRECT_SALE = 2;

/** One item; tons, pieces and amounts are those ordered, weighed (`Audit…`), signed for and checked out. */
export interface SalesItem extends Goods {
  SellBillItemId: number;
  /** Number and line of the goods on every bill that they pass, see `vehicles.ts`. */
  SN: number;
  TN: number;
  /** The lot it was taken from; none for a direct sale. */
  StockId: number | null;
  StockNum: string;
  PickWarehouseId: number | null;
  SellOrderItemId: number | null;
  /** How many there are in a piece. */
  UnitCount: number;
  UnitNumber: number;
  Quantity: number;
  Price: number;
  Amount: number;
  NetPrice: number;
  /** Misspelt on the wire. */
  FloatSellPrict: number;
  CostPrice: number;
  AuditUnitNumber: number;
  AuditQuantity: number;
  AuditPrice: number;
  AuditAmount: number;
  ReceiptUnitNumber: number;
  ReceiptQuantity: number;
  CheckOutUnitNumber: number;
  CheckOutQuantity: number;
  ReceiptMemo: string;
}

export interface SalesBill {
  Id: number;
  SellBillNumber: string;
  BilledDate: string;
  CreateTime: string;
  CustomerId: number;
  ProjectId: number;
  CompanyId: number;
  TeamId: number;
  Seller: number;
  SubType: typeof STOCK_SALE | typeof DIRECT_SALE;
  Responsibility: number;
  TransportorId: number;
  IsNeedInvoice: number;
  Memo: string;
  SellOrderId: number | null;
  /** Where the goods of a direct sale come from. */
  SupplierId: number | null;
  PurchaseSourceWarehouseId: number | null;
  /** 1 not submitted, 2 submitted, 3 audited. */
  State: number;
  IsAudit: number;
  IsReaudit: number;
  AuditDate: string | null;
  ReceiptDate: string | null;
  /** Papers that somebody has uploaded: the delivery note, the signed receipt, the warranty certificate. */
  IsTransfered: number;
  IsAttachmentReceipt: number;
  IsWarranty: number;
  IsHasStock: number;
  items: SalesItem[];
}

export const salesBills = companyTable<SalesBill>();

type Received = Record<'UnitNumber' | 'Quantity' | 'ReceiptUnitNumber' | 'ReceiptQuantity', number>;

/** 1 not signed, 2 in part, 3 signed. Goods without pieces are signed for by weight. */
export function receiptState(items: readonly Received[]): number {
  const isSigned = (one: Received) =>
    one.UnitNumber ? one.ReceiptUnitNumber >= one.UnitNumber : one.ReceiptQuantity >= one.Quantity;
  if (items.every(isSigned)) return 3;
  return items.some((one) => one.ReceiptUnitNumber > 0 || one.ReceiptQuantity > 0) ? 2 : 1;
}

/** The bills as views show them: one row per item, on each of which stands what belongs to the bill. */
export function salesRows(books: Books) {
  const plates = platesOfGoods(books.platform);
  const filesAt = readFolders(books);
  const orderNumbers = new Map(salesOrders(books).map((one) => [one.Id, one.OrderNumber]));
  return salesBills(books).flatMap(({ items, ...bill }) => {
    const customer = findFirm(bill.CustomerId);
    const project = findProject(bill.ProjectId);
    const SellerName = memberName(bill.Seller);
    const SellOrderNumber = orderNumbers.get(bill.SellOrderId ?? 0) ?? '';
    const head = {
      ...bill,
      CustomerName: customer?.fullName ?? '',
      CustomerShortName: customer?.text ?? '',
      ProjectName: project?.text ?? '',
      ProjectShortName: project?.text ?? '',
      ShippingAddress: project?.Address ?? '',
      CompanyName: findFirm(bill.CompanyId)?.text ?? '',
      TeamName: TEAMS.find((one) => one.value === bill.TeamId)?.text ?? '',
      SellerName,
      TransportorName: CARRIERS.find((one) => one.value === bill.TransportorId)?.text ?? '',
      SourceWarehouse: warehouseName(items[0]?.PickWarehouseId ?? 0),
      Type: bill.SubType,
      TypeName: CATEGORIES['SellBillType'][bill.SubType - 1].text,
      IsDirect: bill.SubType === DIRECT_SALE ? 1 : 0,
      IsDeliver: items.some((one) => plates.has(one.SN)) ? 1 : 0,
      ReceiptQuantityStare: receiptState(items),
      DocCount: filesAt(ownBill('Steel.SellBill', bill.Id)).length,
      SellOrderNumber,
      SearchTextR: [bill.SellBillNumber, customer?.fullName, project?.text, SellerName, SellOrderNumber].join(' '),
      PIDItemPurchase: 1,
      Unit: '件',
    };
    return items.map((item) =>
      viewRow(head, item, {
        ...goodsNames(item),
        PickWarehouseName: warehouseName(item.PickWarehouseId ?? 0),
        VehicleNumber: plates.get(item.SN) ?? '',
      }),
    );
  });
}
