import type { Platform } from '../server';
import { type BillFile, countFiles, filesAt, ownBill } from './bill-files';
import { sumOf } from './figures';
import { asPartner, findFirm } from './firms';
import { memberName } from './members';
import { goodsNames } from './goods';
import { projectsOf } from './projects';
import { purchaseBills, type PurchaseItem } from './purchase-bills';
import { type SalesBill, salesBills, type SalesItem } from './sales-bills';
import { type Books, booksOf, nextId, sharedTable } from './table';
import { platesOfGoods } from './vehicles';
import { viewRow } from './view-row';

/** Goods as the sender names them. */
export interface ExchangeItem {
  /** The key for acts on items; it differs from `SN`, the number of the goods on every bill that they pass. */
  ItemId: number;
  SN: number;
  TN: number;
  DFProductName: string;
  DFSpecificationName: string;
  DFLength: string;
  DFMaterialName: string;
  DFOriginName: string;
  DFPrice: number;
  DFUnitNumber: number;
  DFUnitWeight: number;
  DFQuantity: number;
  DFAmount: number;
  AuditUnitNumber: number;
  AuditQuantity: number;
  AuditPrice: number;
  AuditAmount: number;
}

/** A bill that one company sends to another. There is one record for both: what either side enters, the other reads. */
export interface ExchangeBill {
  /** Another number than that of the bills behind it. */
  Id: number;
  /** What it is for the sender; the receiver of a sales bill buys. */
  Kind: 'sales' | 'purchase';
  /** Sender and receiver, see `firms.ts`, and who gets a copy because it settles the account. */
  From: number;
  To: number;
  CopyTo: number | null;
  BillNumber: string;
  BilledDate: string;
  ProjectName: string;
  /** The sender's own bill, and the one that the receiver has made from this; none for a receiver who has not yet. */
  SenderBillId: number;
  ReceiverBillId: number | null;
  /** Users: the seller or buyer of the sender, and who handles it for the receiver. */
  SenderUser: number;
  ReceiverUser: number;
  /** What has happened; with false it still waits for it. Whether lorries are sent, the vehicles say. */
  IsExchangeESignature: boolean;
  IsESignature: boolean;
  IsPaymentOut: boolean;
  IsPurchaseAudit: boolean;
  IsInvoice: boolean;
  IsReceiveGoods: boolean;
  IsTransfered: boolean;
  IsReceipt: boolean;
  ExchangeInvoiceNumber: string;
  AuditDate: string | null;
  ReceiptDate: string | null;
  State: number;
  items: ExchangeItem[];
}

export const exchangeBills = sharedTable<ExchangeBill>();

export const addExchangeBill = (platform: Platform, bill: Omit<ExchangeBill, 'Id'>): ExchangeBill => {
  const added = { ...bill, Id: nextId({ platform }, 'exchange bill', 5001) };
  exchangeBills(platform).push(added);
  return added;
};

/** The goods of a company's own bill, as its partner reads them. */
export const exchangeItems = (platform: Platform, items: readonly (SalesItem | PurchaseItem)[]): ExchangeItem[] =>
  items.map((item) => {
    const names = goodsNames(item);
    return {
      ItemId: nextId({ platform }, 'exchange item', 80_001),
      SN: item.SN,
      TN: item.TN,
      DFProductName: names.ProductName,
      DFSpecificationName: names.SpecificationName,
      DFMaterialName: names.MaterialName,
      DFOriginName: names.OriginName,
      DFLength: item.Length,
      DFPrice: item.Price,
      DFUnitNumber: item.UnitNumber,
      DFUnitWeight: item.UnitWeight,
      DFQuantity: item.Quantity,
      DFAmount: item.Amount,
      AuditUnitNumber: item.AuditUnitNumber,
      AuditQuantity: item.AuditQuantity,
      AuditPrice: item.AuditPrice,
      AuditAmount: item.AuditAmount,
    };
  });

/** Sends a sale to its customer, or tells him how it has changed. Nothing has happened with a new one yet. */
export function sendSale(books: Books, sale: SalesBill): void {
  const { platform } = books;
  const items = exchangeItems(platform, sale.items);
  const From = asPartner(books.company)?.value;
  if (From === undefined) return;
  const sent = exchangeBills(platform).find(
    (one) => one.Kind === 'sales' && one.From === From && one.SenderBillId === sale.Id,
  );
  if (sent) {
    Object.assign(sent, { To: sale.CustomerId, BilledDate: sale.BilledDate, items });
    return;
  }
  addExchangeBill(platform, {
    Kind: 'sales',
    From,
    To: sale.CustomerId,
    CopyTo: null,
    BillNumber: sale.SellBillNumber,
    BilledDate: sale.BilledDate,
    ProjectName: projectsOf(books.company).find((one) => one.value === sale.ProjectId)?.text ?? '',
    SenderBillId: sale.Id,
    ReceiverBillId: null,
    SenderUser: sale.Seller,
    ReceiverUser: 0,
    IsExchangeESignature: false,
    IsESignature: false,
    IsPaymentOut: false,
    IsPurchaseAudit: false,
    IsInvoice: false,
    IsReceiveGoods: false,
    IsTransfered: false,
    IsReceipt: false,
    ExchangeInvoiceNumber: '',
    AuditDate: null,
    ReceiptDate: null,
    State: sale.State,
    items,
  });
}

/** The customer no longer finds a sale that its seller has deleted. */
export function withdrawSale(books: Books, saleId: number): void {
  const From = asPartner(books.company)?.value;
  const bills = exchangeBills(books.platform);
  const index = bills.findIndex((one) => one.Kind === 'sales' && one.From === From && one.SenderBillId === saleId);
  if (index >= 0) bills.splice(index, 1);
}

export const NAMESPACES = { sales: 'Steel.SellBill', purchase: 'Steel.PurchaseBill' } as const;
/** Of a bill's folders, the one that only goes to whoever settles the account. */
const COPY_FOLDER = 2;

/** What a receiver finds on a bill: its own files, and those that a sample company has sent along. */
export function receivedFiles(books: Books, bill: ExchangeBill): BillFile[] {
  const namespace = NAMESPACES[bill.Kind];
  const own = filesAt(books, { ...ownBill(namespace, bill.Id), Side: 0 });
  const sender = findFirm(bill.From)?.tenant;
  if (!sender) return own;
  const sent = filesAt(booksOf(books.platform, sender), ownBill(namespace, bill.SenderBillId));
  return [...sent.filter((one) => one.FolderType !== COPY_FOLDER), ...own];
}

/** The bills that a company has sent (`From`) or received (`To`), copies included. */
export function exchangedBills(books: Books, kind: ExchangeBill['Kind'], side: 'From' | 'To'): ExchangeBill[] {
  const own = asPartner(books.company)?.value;
  const isMine = (bill: ExchangeBill) => bill[side] === own || (side === 'To' && bill.CopyTo === own);
  return exchangeBills(books.platform).filter((bill) => bill.Kind === kind && isMine(bill));
}

/**
 * The bills that a company has sent (`From`) or received (`To`), one row per item. All four views have the same columns:
 * which of them a list asks for depends on its side.
 */
export function exchangeRows(books: Books, kind: ExchangeBill['Kind'], side: 'From' | 'To') {
  const { platform } = books;
  const plates = platesOfGoods(platform);
  // For its receiver a sales bill is a purchase.
  const made = new Map(
    kind === 'sales'
      ? purchaseBills(books).map((one) => [one.Id, one.PurchaseBillNumber])
      : salesBills(books).map((one) => [one.Id, one.SellBillNumber]),
  );
  return exchangedBills(books, kind, side).flatMap(({ items, ...bill }) => {
    const sender = findFirm(bill.From)?.fullName ?? '';
    const receiver = findFirm(bill.To)?.fullName ?? '';
    const copy = findFirm(bill.CopyTo)?.fullName ?? '';
    const handler = memberName(bill.ReceiverUser) || '收货人';
    const ownNumber = (side === 'To' && made.get(bill.ReceiverBillId ?? 0)) || '';
    const head = {
      ...bill,
      BillNumberValue: bill.SenderBillId,
      DFBillNumber: bill.BillNumber,
      DFBilledDate: bill.BilledDate,
      TenantName: sender,
      ReceivedTenant: receiver,
      ReceiverTenant: receiver,
      CustomerName: receiver,
      CustomerValue: bill.To,
      // Who has received a bill reads the other side as its tenant.
      SupplierName: side === 'From' ? receiver : '',
      SupplierValue: bill.To,
      CGId: bill.ReceiverBillId,
      CGNumber: ownNumber,
      XSId: bill.ReceiverBillId,
      XSNumber: ownNumber,
      IsCreateBill: bill.ReceiverBillId !== null,
      OperateState: bill.ReceiverBillId === null ? 1 : 2,
      IsDeliver: items.some((one) => plates.has(one.SN)),
      IsAudit: bill.IsPurchaseAudit,
      Seller: bill.SenderUser,
      BuyerName: memberName(bill.SenderUser),
      Buyer: bill.SenderUser,
      UserName: memberName(bill.SenderUser) || '销售员',
      CreateBy: bill.ReceiverUser,
      ReUserName: handler,
      ReUserNumber: handler,
      ReceiverUserId: bill.ReceiverUser,
      CopyTenantNames: copy,
      CopySettlement: copy,
      CopyUserName: copy && '结算人',
      CopyUser: copy && '结算人',
      DocCount:
        side === 'From'
          ? countFiles(books, NAMESPACES[kind], bill.SenderBillId)
          : receivedFiles(books, { ...bill, items }).length,
      SearchText: [bill.BillNumber, sender, receiver, bill.ProjectName].join(' '),
      DFSumUnitNumber: sumOf(items, (one) => one.DFUnitNumber),
      DFSumQuantity: sumOf(items, (one) => one.DFQuantity),
      DFSumAuditUnitNumber: sumOf(items, (one) => one.AuditUnitNumber),
      DFSumAuditQuantity: sumOf(items, (one) => one.AuditQuantity),
    };
    return items.map((item) => {
      const VehicleNumber = plates.get(item.SN) ?? '';
      return viewRow(head, item, { DFShuliang: item.DFQuantity, VehicleNumber, VehicleNo: VehicleNumber });
    });
  });
}
