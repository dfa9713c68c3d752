import { ownBill, readFolders } from './bill-files';
import { CARRIERS, findFirm } from './firms';
import { type Goods, goodsNames } from './goods';
import { CATEGORIES, TEAMS, WAREHOUSES } from './lists';
import { logisticsOrders } from './logistics-orders';
import { memberName } from './members';
import { findProject } from './projects';
import { salesOrders } from './sales-orders';
import { receiptState } from './sales-bills';
import { warehouseName } from './stock';
import { type Books, companyTable } from './table';
import { rounded, sumOf } from './figures';
import { platesOfGoods } from './vehicles';
import { viewRow } from './view-row';

export const STOCK_PURCHASE = 1;
/** Bought for a sale that was made first. */
export const DIRECT_PURCHASE = 2;

export interface PurchaseItem extends Goods {
  PurchaseBillItemId: number;
  /** Number and line of the goods on every bill that they pass, see `vehicles.ts`. */
  SN: number;
  TN: number;
  SellOrderItemId: number | null;
  UnitNumber: number;
  Quantity: number;
  Price: number;
  Amount: number;
  AuditUnitNumber: number;
  AuditQuantity: number;
  AuditPrice: number;
  AuditAmount: number;
  ReceiptUnitNumber: number;
  ReceiptQuantity: number;
}

export interface PurchaseBill {
  Id: number;
  PurchaseBillNumber: string;
  BilledDate: string;
  CreateTime: string;
  SupplierId: number;
  ProjectId: number | null;
  CompanyId: number;
  TeamId: number;
  Buyer: number;
  Type: typeof STOCK_PURCHASE | typeof DIRECT_PURCHASE;
  TakeGoodsType: number;
  TransportorId: number;
  /** Where the goods go; none for a direct purchase. */
  WarehouseId: number | null;
  Memo: string;
  SellOrderId: number | null;
  State: number;
  IsAudit: number;
  IsReaudit: number;
  AuditDate: string | null;
  /** Papers that somebody has uploaded: the delivery note, the signed receipt, the warranty certificate. */
  IsTransfered: number;
  IsReceipt: number;
  IsWarranty: number;
  IsReturn: number;
  items: PurchaseItem[];
}

export const purchaseBills = companyTable<PurchaseBill>();

/** The bills as views show them: one row per item, on each of which stands what belongs to the bill. */
export function purchaseRows(books: Books) {
  const plates = platesOfGoods(books.platform);
  const filesAt = readFolders(books);
  const orderNumbers = new Map(salesOrders(books).map((one) => [one.Id, one.OrderNumber]));
  return purchaseBills(books).flatMap(({ items, ...bill }) => {
    const supplier = findFirm(bill.SupplierId);
    const project = findProject(bill.ProjectId);
    const BuyerName = memberName(bill.Buyer);
    const SellOrderNumber = orderNumbers.get(bill.SellOrderId ?? 0) ?? '';
    const head = {
      ...bill,
      SupplierName: supplier?.fullName ?? '',
      SupplierAbbreviation: supplier?.text ?? '',
      ProjectName: project?.text ?? '',
      ProjectShortName: project?.text ?? '',
      CompanyName: findFirm(bill.CompanyId)?.text ?? '',
      TeamName: TEAMS.find((one) => one.value === bill.TeamId)?.text ?? '',
      BuyerName,
      TransportorName: CARRIERS.find((one) => one.value === bill.TransportorId)?.text ?? '',
      TakeGoodsTypeText: CATEGORIES['TakeGoodsFunction'].find((one) => one.value === bill.TakeGoodsType)?.text ?? '',
      SourceWarehouseName: `${supplier?.text ?? ''}成品库`,
      PickWarehouseId: bill.WarehouseId,
      PickWarehouseName: warehouseName(bill.WarehouseId ?? 0),
      IsDeliver: items.some((one) => plates.has(one.SN)) ? 1 : 0,
      ReceiptQuantityStare: receiptState(items),
      DocCount: filesAt(ownBill('Steel.PurchaseBill', bill.Id)).length,
      SellOrderNumber,
      SearchText: [bill.PurchaseBillNumber, supplier?.fullName, project?.text, BuyerName, SellOrderNumber].join(' '),
      Unit: '件',
    };
    return items.map((item) =>
      viewRow(head, item, {
        ...goodsNames(item),
        PurchaseBillItemSN: item.SN,
        PurchaseBillItemTN: item.TN,
        BillCenterVehicleDataCount: plates.has(item.SN) ? 1 : 0,
      }),
    );
  });
}

/** One row for each bill, its figures under the short names of the ERP's first mobile list. */
export function purchaseSummaries(books: Books) {
  const items = new Map(purchaseBills(books).map((bill) => [bill.Id, bill.items]));
  const firstRows = new Map(
    purchaseRows(books)
      .map((row) => [row.Id, row] as const)
      .reverse(),
  ).values();
  return [...firstRows].map((row) => ({
    ...row,
    id: row.Id,
    d: row.BilledDate,
    cn: row.SupplierAbbreviation,
    pn: row.ProjectShortName,
    pno: row.PurchaseBillNumber,
    au: sumOf(items.get(row.Id)!, (item) => item.UnitNumber),
    aq: sumOf(items.get(row.Id)!, (item) => item.Quantity),
    aa: sumOf(items.get(row.Id)!, (item) => item.Amount),
    IsReceip: row.IsReceipt,
  }));
}

/** What no logistics order has taken yet: the residue of each item, by its id. */
export function residues(books: Books, bill: PurchaseBill): Map<number, { UnitNumber: number; Quantity: number }> {
  const left = new Map(
    bill.items.map(({ PurchaseBillItemId, UnitNumber, Quantity }) => [PurchaseBillItemId, { UnitNumber, Quantity }]),
  );
  for (const order of logisticsOrders(books)) {
    if (order.BillId !== bill.Id) continue;
    for (const item of order.items) {
      const rest = left.get(item.BillItemId);
      if (!rest) continue;
      rest.UnitNumber = rounded(rest.UnitNumber - item.UnitNumber);
      rest.Quantity = rounded(rest.Quantity - item.Quantity);
    }
  }
  // What the lorries have weighed differs from what was ordered: no goods are left of that.
  for (const item of bill.items) {
    const rest = left.get(item.PurchaseBillItemId)!;
    if (item.UnitNumber && !rest.UnitNumber) rest.Quantity = 0;
  }
  return left;
}

/** The items of all bills with what can still be shipped. */
export const purchaseItemRows = (books: Books) =>
  purchaseBills(books).flatMap((bill) => {
    const left = residues(books, bill);
    return bill.items.map((item) => ({
      ...item,
      ...goodsNames(item),
      Id: item.PurchaseBillItemId,
      PurchaseBillId: bill.Id,
      GradeName: warehouseName(bill.WarehouseId ?? 0),
      UnitName: '件',
      ResidueUnitNumber: left.get(item.PurchaseBillItemId)!.UnitNumber,
      ResidueQuantity: left.get(item.PurchaseBillItemId)!.Quantity,
    }));
  });

/** What a new logistics order of a bill begins with. */
export const purchaseHeads = (books: Books) =>
  purchaseBills(books).map(({ items: _, ...bill }) => {
    const warehouse = WAREHOUSES.find((one) => one.value === bill.WarehouseId);
    const project = findProject(bill.ProjectId);
    return {
      ...bill,
      PrintAddress: warehouse?.address ?? '',
      PrintPerson: warehouse?.contactPerson ?? '',
      PrintPhone: warehouse?.contactPhone ?? '',
      ShippingAddress: project?.Address ?? '',
      ProjectContactPerson: project?.ContactPerson ?? '',
      ProjectContactPhone: project?.ContactPhone ?? '',
    };
  });
