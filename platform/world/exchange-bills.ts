import type { Platform } from '../server';
import { type BillFile, type FilePlace, filesAt, ownBill, readableBy, readFolders } from './bill-files';
import { sumOf } from './figures';
import { asPartner, findFirm } from './firms';
import { memberName } from './members';
import { type Goods, goodsNames, goodsOf } from './goods';
import { findProject } from './projects';
import { purchaseBills, type PurchaseItem } from './purchase-bills';
import { type SalesBill, salesBills, type SalesItem } from './sales-bills';
import { type Books, booksOf, nextId, sharedTable } from './table';
import { platesOfGoods } from './vehicles';
import { viewRow } from './view-row';

/** Goods as the sender names them. */
export interface ExchangeItem extends Goods {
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

/**
 * A bill that one company sends to another. There is one record for both: what either side enters, the other reads. Its
 * files lie in one folder for both, see `folderOf`, and its lorries go with the goods.
 */
export interface ExchangeBill extends Progress {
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
  /** Both have signed a contract that the services have sent them. */
  IsESignature: boolean;
  State: number;
  items: ExchangeItem[];
}

/** How far a deal has come, on every bill that speaks of it. The rest follows from other things, see `readStates`. */
interface Progress {
  IsReceiveGoods: boolean;
  ReceiptDate: string | null;
  ExchangeInvoiceNumber: string;
  IsPaymentOut: boolean;
  IsPurchaseAudit: boolean;
  AuditDate: string | null;
}

const BEGINNING: Progress & Pick<ExchangeBill, 'CopyTo' | 'ReceiverBillId' | 'ReceiverUser' | 'IsESignature'> = {
  CopyTo: null,
  ReceiverBillId: null,
  ReceiverUser: 0,
  IsESignature: false,
  IsReceiveGoods: false,
  ReceiptDate: null,
  ExchangeInvoiceNumber: '',
  IsPaymentOut: false,
  IsPurchaseAudit: false,
  AuditDate: null,
};

export const exchangeBills = sharedTable<ExchangeBill>();

export type NewExchange = Omit<ExchangeBill, 'Id' | keyof typeof BEGINNING> & Partial<ExchangeBill>;

/** Nothing has happened yet with a new one. */
export const addExchangeBill = (platform: Platform, bill: NewExchange): ExchangeBill => {
  const added = { ...BEGINNING, ...bill, Id: nextId({ platform }, 'exchange bill', 5001) };
  exchangeBills(platform).push(added);
  return added;
};

/** The goods of a company's own bill, as its partner reads them. */
export const exchangeItems = (platform: Platform, items: readonly (SalesItem | PurchaseItem)[]): ExchangeItem[] =>
  items.map((item) => {
    const names = goodsNames(item);
    return {
      ...goodsOf(item),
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

/** Sends a sale to its customer, or tells him how it has changed. */
export function sendSale(books: Books, sale: SalesBill): ExchangeBill | undefined {
  const { platform } = books;
  const From = asPartner(books.company)?.value;
  if (From === undefined) return undefined;
  const content = {
    To: sale.CustomerId,
    BilledDate: sale.BilledDate,
    ProjectName: findProject(sale.ProjectId)?.text ?? '',
    SenderUser: sale.Seller,
    State: sale.State,
    items: exchangeItems(platform, sale.items),
  };
  const sent = findSent(books, sale.Id);
  if (sent) return Object.assign(sent, content);
  return addExchangeBill(platform, {
    ...content,
    Kind: 'sales',
    From,
    BillNumber: sale.SellBillNumber,
    SenderBillId: sale.Id,
    ReceiptDate: sale.ReceiptDate,
  });
}

/** A sale as its customer has it. */
const findSent = (books: Books, saleId: number): ExchangeBill | undefined => {
  const From = asPartner(books.company)?.value;
  return exchangeBills(books.platform).find(
    (one) => one.Kind === 'sales' && one.From === From && one.SenderBillId === saleId,
  );
};

/** The customer no longer finds a sale that its seller has deleted. */
export function withdrawSale(books: Books, saleId: number): void {
  const bills = exchangeBills(books.platform);
  const sent = findSent(books, saleId);
  if (sent) bills.splice(bills.indexOf(sent), 1);
}

// ---- one deal, on the bills of both firms ---------------------------------------------------------------------------

/** Who sells and buys, each with his own bill; none for who has not made one yet. */
interface Deal {
  seller: number;
  sale: number | null;
  buyer: number;
  purchase: number | null;
}

export const dealOf = ({ Kind, From, To, SenderBillId, ReceiverBillId }: ExchangeBill): Deal =>
  Kind === 'sales'
    ? { seller: From, sale: SenderBillId, buyer: To, purchase: ReceiverBillId }
    : { seller: To, sale: ReceiverBillId, buyer: From, purchase: SenderBillId };

/** What firms have sent each other about an own bill of one of them: a bill of its kind it has sent, others it has received. */
export const findExchanged = (
  platform: Platform,
  kind: ExchangeBill['Kind'],
  firm: number,
  billId: number | null,
): ExchangeBill[] =>
  exchangeBills(platform).filter((one) =>
    one.Kind === kind
      ? one.From === firm && one.SenderBillId === billId
      : one.To === firm && one.ReceiverBillId === billId,
  );

/** What happens with one bill has happened with all that speak of the same deal. */
export function noteProgress(platform: Platform, bill: ExchangeBill, progress: Partial<Progress>): void {
  const { seller, sale } = dealOf(bill);
  const others = sale === null ? [] : findExchanged(platform, 'sales', seller, sale);
  for (const one of [bill, ...others]) Object.assign(one, progress);
}

// ---- files ----------------------------------------------------------------------------------------------------------

export const NAMESPACES = { sales: 'Steel.SellBill', purchase: 'Steel.PurchaseBill' } as const;

/** A place among the files of the company that keeps them. */
export interface Folder {
  books: Books;
  place: FilePlace;
}

/** Where both sides have the files of a bill: with the sender's own one, or with its receiver where that one is elsewhere. */
export function folderOf(platform: Platform, { Kind, From, To, Id, SenderBillId }: ExchangeBill): Folder {
  const sender = findFirm(From)?.tenant;
  if (sender) return { books: booksOf(platform, sender), place: ownBill(NAMESPACES[Kind], SenderBillId) };
  return { books: booksOf(platform, findFirm(To)!.tenant!), place: { ...ownBill(NAMESPACES[Kind], Id), Side: 0 } };
}

/** What a receiver finds on a bill. */
export function receivedFiles({ platform, company }: Books, bill: ExchangeBill): BillFile[] {
  const { books, place } = folderOf(platform, bill);
  return readableBy(company.CompanyInfoID, filesAt(books, place));
}

const CONTRACT = '8';
const SIGNED_RECEIPT = '1';
const DELIVERY_NOTE = '2';

/** What the papers, the lorries and the invoice number say of a bill. With false it still waits for it. */
export function readStates(platform: Platform) {
  const plates = platesOfGoods(platform);
  const readers = new Map<number, ReturnType<typeof readFolders>>();
  return (bill: ExchangeBill) => {
    const { books, place } = folderOf(platform, bill);
    const { CompanyInfoID } = books.company;
    if (!readers.has(CompanyInfoID)) readers.set(CompanyInfoID, readFolders(books));
    const files = readers.get(CompanyInfoID)!(place);
    const has = (source: string) => files.some((one) => one.Source === source);
    return {
      files,
      IsExchangeESignature: bill.IsESignature || has(CONTRACT),
      IsDeliver: bill.items.some((one) => plates.has(one.SN)),
      IsInvoice: bill.ExchangeInvoiceNumber !== '',
      IsTransfered: has(DELIVERY_NOTE),
      IsReceipt: has(SIGNED_RECEIPT),
    };
  };
}

type Side = 'From' | 'To';

/** What a company can be to a bill. */
const ROLES: readonly [ExchangeBill['Kind'], Side][] = [
  ['sales', 'From'],
  ['sales', 'To'],
  ['purchase', 'From'],
  ['purchase', 'To'],
];

/** The bill, if the company has to do with it. */
export const findOwnExchange = (books: Books, id: unknown, roles = ROLES): ExchangeBill | undefined =>
  roles.flatMap((role) => exchangedBills(books, ...role)).find((one) => one.Id === Number(id));

/** The bills that a company has sent (`From`) or received (`To`), copies included. */
export function exchangedBills(books: Books, kind: ExchangeBill['Kind'], side: Side): ExchangeBill[] {
  const own = asPartner(books.company)?.value;
  const isMine = (bill: ExchangeBill) => bill[side] === own || (side === 'To' && bill.CopyTo === own);
  return exchangeBills(books.platform).filter((bill) => bill.Kind === kind && isMine(bill));
}

/**
 * The bills that a company has sent (`From`) or received (`To`), one row per item. All four views have the same columns:
 * which of them a list asks for depends on its side.
 */
export function exchangeRows(books: Books, kind: ExchangeBill['Kind'], side: Side) {
  const { platform } = books;
  const plates = platesOfGoods(platform);
  const statesOf = readStates(platform);
  // For its receiver a sales bill is a purchase.
  const made = new Map(
    kind === 'sales'
      ? purchaseBills(books).map((one) => [one.Id, one.PurchaseBillNumber])
      : salesBills(books).map((one) => [one.Id, one.SellBillNumber]),
  );
  return exchangedBills(books, kind, side).flatMap((exchanged) => {
    const { items, ...bill } = exchanged;
    const { files, ...states } = statesOf(exchanged);
    const sender = findFirm(bill.From)?.fullName ?? '';
    const receiver = findFirm(bill.To)?.fullName ?? '';
    const copy = findFirm(bill.CopyTo)?.fullName ?? '';
    const handler = memberName(bill.ReceiverUser) || '收货人';
    const ownNumber = (side === 'To' && made.get(bill.ReceiverBillId ?? 0)) || '';
    const head = {
      ...bill,
      ...states,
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
      DocCount: readableBy(books.company.CompanyInfoID, files).length,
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
