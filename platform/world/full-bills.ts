/*
 * Finishes one deal in a company's books so that each kind of bill has an example with files and
 * lorries. `completeBills` looks for a purchase, a sale, a transport order and four exchanged
 * bills that belong together, then audits, weighs and reports them in place, so other views of the
 * same bills show the result. It lists what it has finished in `fullBills`, with the path where a
 * screen exists. The tables it searches must be filled before, which is why `playHistory` calls it
 * last. `findPlainBill` looks for the opposite, a received bill still untouched.
 */
import { BillType } from '../../src/core/enumerations';
import { addFile, billFiles, type FilePlace, type NewFile, ownBill } from './bill-files';
import { pastTime } from './day';
import { type Lorries, addLorries, receiveInFull, reportLorries, signInFull } from './deals';
import { type ExchangeBill, exchangeBills, exchangedBills, readStates } from './exchange-bills';
import { asPartner, findFirm } from './firms';
import { fleetOrders } from './fleet-orders';
import { logisticsOrders } from './logistics-orders';
import { markPapers } from './papers';
import { DIRECT_PURCHASE, type PurchaseBill, purchaseBills } from './purchase-bills';
import { type SalesBill, salesBills } from './sales-bills';
import { salesOrders } from './sales-orders';
import { type Books, companyTable } from './table';

/** One bill of each kind that has every kind of file, contract and lorry, to look at. */
export interface FullBill {
  Type: BillType;
  /** The id under which its files are kept. */
  Id: number;
  name: string;
  /** Where the client shows it. */
  path?: string;
}

/**
 * No builder is given: `completeBills` pushes the entries, so a second run would add them again.
 */
export const fullBills = companyTable<FullBill>();

const SELLER = 10_001;
const STOREKEEPER = 10_003;
/**
 * Used as `CopyTo` where a bill has not been passed on yet.
 */
const PASSED_ON_TO = 108;
/** Of the bill that a partner elsewhere has made. */
const OUTSIDE_ID = 79_999;

/** The oldest first. */
const FILES: readonly NewFile[] = [
  { FileName: '现场照片.jpg', Source: '9', UploadUser: STOREKEEPER, Sample: 'broken.jpg' },
  { FileName: '卸货说明.txt', Source: '', UploadUser: SELLER, Sample: 'notice.txt' },
  {
    FileName: '过磅单.jpg',
    Source: '3',
    UploadUser: STOREKEEPER,
    Sample: 'weighing-slip.jpg',
    CarNo: '样A12345',
    Quantity: 30.74,
  },
  {
    FileName: '送货单回单联-河东样例库-长桥样例建设东环大桥项目签收.jpg',
    Source: '1',
    UploadUser: STOREKEEPER,
    Sample: 'delivery-note-2.jpg',
    CarNo: '样B67890',
    Quantity: 51.268,
    Amount: 175_843.24,
  },
  {
    FileName: '送货单.jpg',
    Source: '1',
    UploadUser: STOREKEEPER,
    Sample: 'delivery-note-1.jpg',
    FolderType: 1,
    CarNo: '样A12345',
    Quantity: 61.943,
    Amount: 212_464.45,
  },
  { FileName: '装车明细.xlsx', Source: '6', UploadUser: SELLER, Sample: 'loading-list.xlsx', FolderType: 2 },
  { FileName: '补充协议.docx', Source: '8', UploadUser: SELLER, Sample: 'agreement.docx' },
  { FileName: '购销合同.pdf', Source: '8', UploadUser: SELLER, Sample: 'contract.pdf' },
];

/** Three lorries that were reported at once, with two drivers. */
const CONVOY: Lorries = {
  VehicleNumber: '样A12345,样B67890,样C24680',
  DriverName: '司机甲,司机乙',
  DriverTel: '15400000501,15400000502',
  DriverIDCard: '样例证件甲,样例证件乙',
  Source: 'DispatchVehicle',
  PickUpName: '青禾一号库',
  DeliveryName: '东环大桥项目',
};
/**
 * Goes to the last line of the transport order; the order's id is added there, since it is not
 * known here.
 */
const LORRY: Lorries = {
  VehicleNumber: '样D13579',
  DriverName: '司机丙',
  DriverTel: '15400000503',
  DriverIDCard: '样例证件丙',
  Source: 'LogisticsDistribution',
  PickUpName: '河东样例库',
  DeliveryName: '东环大桥项目',
};

/** The path of a received bill with which nothing has happened yet. */
export function findPlainBill(books: Books): string | undefined {
  const statesOf = readStates(books.platform);
  const bill = exchangedBills(books, 'sales', 'To').find((one) => {
    const { files, IsExchangeESignature, IsDeliver } = statesOf(one);
    return files.length === 0 && !IsExchangeESignature && !IsDeliver && !one.IsPurchaseAudit;
  });
  // The path takes the id of the exchanged bill, not that of an own bill; without a match the
  // result is undefined.
  return bill && `trade-gather/sales/${bill.Id}`;
}

/** What was weighed is what was ordered, and the customer has signed for all of it. */
function auditBill({ platform }: Books, bill: SalesBill | PurchaseBill): void {
  // A bill audited earlier keeps its weighed tons, which may differ from the ordered ones by up to
  // 0.4 percent: 50 tons may stand as 50.2.
  if (bill.IsAudit) return;
  Object.assign(bill, { IsAudit: 1, State: 3, AuditDate: pastTime(platform, bill.BilledDate, '17:30:00') });
  // Tells a sale from a purchase by the key, not its value, so a sale whose date is still null is
  // signed too.
  if ('ReceiptDate' in bill) signInFull(bill, bill.BilledDate);
  else receiveInFull(bill);
  for (const item of bill.items) {
    item.AuditUnitNumber = item.UnitNumber;
    item.AuditQuantity = item.Quantity;
    item.AuditPrice = item.Price;
    item.AuditAmount = item.Amount;
  }
}

/** Passed on to a third company, signed, taken in, weighed and invoiced. The payment still waits for its approval. */
function completeExchange(bill: ExchangeBill, own: SalesBill | PurchaseBill): void {
  // `auditBill` must have run on the own bill before, as its audit date and weighed figures are
  // copied here. An existing recipient or receiver's bill is kept. The invoice number comes from
  // the own bill, so both exchanged bills of one deal get the same one.
  Object.assign(bill, {
    CopyTo: bill.CopyTo ?? PASSED_ON_TO,
    ReceiverBillId: bill.ReceiverBillId ?? OUTSIDE_ID,
    IsESignature: true,
    IsReceiveGoods: true,
    IsPurchaseAudit: true,
    AuditDate: own.AuditDate,
    ReceiptDate: own.BilledDate,
    ExchangeInvoiceNumber: `FP${own.Id}`,
  });
  // Lines are matched by position, so the exchanged bill must list the goods in the order of the
  // own bill and have no more lines than it.
  bill.items.forEach((item, index) => {
    const { AuditUnitNumber, AuditQuantity, AuditPrice, AuditAmount } = own.items[index];
    Object.assign(item, { AuditUnitNumber, AuditQuantity, AuditPrice, AuditAmount });
  });
}

/** Takes one deal that stands on bills of many kinds: bought, sold, exchanged with both partners, and shipped. */
export function completeBills(books: Books): void {
  const self = asPartner(books.company)?.value;
  const exchanged = exchangeBills(books.platform);
  // The own bill's id stands on the sender's side of a bill we sent and on the receiver's side of
  // one we got. A received bill without an own counterpart has null there and is never found.
  const findExchange = (kind: string, side: 'From' | 'To', billId: number) =>
    exchanged.find(
      (one) =>
        one.Kind === kind && one[side] === self && (side === 'From' ? one.SenderBillId : one.ReceiverBillId) === billId,
    );
  // Copied first, because `reverse` would otherwise turn the table itself around.
  for (const order of [...logisticsOrders(books)].reverse()) {
    const purchase = purchaseBills(books).find((one) => one.Id === order.BillId);
    // Other purchases give an empty list, so `second` is undefined and the order is skipped, as is
    // a direct purchase with a single line.
    const [first, second] = purchase?.Type === DIRECT_PURCHASE ? purchase.items : [];
    // A direct sale carries over the SN of the purchased goods, which is how the two are matched.
    const sale = second && salesBills(books).find((one) => one.items.some((item) => item.SN === first.SN));
    // A partner who keeps his books here has his own say.
    if (!sale || findFirm(sale.CustomerId)?.tenant) continue;
    // The kinds cross over: the supplier's sale answers our purchase, and the customer's purchase
    // answers our sale.
    const received = {
      sale: findExchange('sales', 'To', purchase!.Id),
      purchase: findExchange('purchase', 'To', sale.Id),
    };
    const sent = {
      sale: findExchange('sales', 'From', sale.Id),
      purchase: findExchange('purchase', 'From', purchase!.Id),
    };
    // All four exchanged bills must exist, and the purchase must not be paid out yet, so that its
    // payment can still wait for approval.
    if (!sent.sale || !sent.purchase || !received.sale || !received.purchase || sent.purchase.IsPaymentOut) continue;
    for (const [own, exchanged] of [
      [sale, [sent.sale, received.purchase]],
      [purchase!, [sent.purchase, received.sale]],
    ] as const) {
      auditBill(books, own);
      for (const bill of exchanged) completeExchange(bill, own);
    }

    // The last order is one of today, which `makeOrder` leaves without lorries, so the convoy is
    // its first.
    const fleetOrder = fleetOrders(books).at(-1)!;
    reportLorries(books, purchase!.items, CONVOY);
    reportLorries(books, order.items.slice(-1), { ...LORRY, OrderId: order.Id });
    addLorries(books.platform, fleetOrder.items, CONVOY);

    const add = (Type: BillType, name: string, place: FilePlace, path?: string) => {
      const rows = billFiles(books);
      // What the bill had before belongs to the eight.
      const isOther = (one: FilePlace) => one.BillId !== place.BillId || one.Namespace !== place.Namespace;
      // Replaces the contents in place, because `rows` is the table itself. `Host` is not
      // compared, so files of the same bill go whichever host they are under.
      rows.splice(0, rows.length, ...rows.filter((one) => isOther(one) || one.Side !== place.Side));
      for (const file of FILES) addFile(books, place, file);
      markPapers(books, place);
      fullBills(books).push({ Type, Id: place.BillId, name, path });
    };
    const addOwn = (type: BillType, name: string, namespace: string, id: number, screen?: string) =>
      add(type, name, ownBill(namespace, id), screen && `${screen}/detail/${id}`);
    // Adds no files: a sent bill is listed under the id of the own bill, whose files it shares,
    // while the path uses the exchanged bill's id.
    const addSent = (Type: BillType, name: string, Id: number, path: string) =>
      fullBills(books).push({ Type, Id, name, path });
    addOwn(BillType.SalesBill, '销售单', 'Steel.SellBill', sale.Id, 'sales-bill');
    addSent(BillType.SendSalesBill, '发送的销售单', sale.Id, `trade-sell/sales/${sent.sale.Id}`);
    // `Side` comes after the spread so that it replaces the one set by `ownBill`.
    const ofReceived = (namespace: string, Id: number) => ({ ...ownBill(namespace, Id), Side: 0 });
    add(
      BillType.ReceiveSalesBill,
      '收到的销售单',
      ofReceived('Steel.SellBill', received.sale.Id),
      `trade-gather/sales/${received.sale.Id}`,
    );
    addSent(BillType.SendPurchaseBill, '发送的采购单', purchase!.Id, `trade-sell/purchase/${sent.purchase.Id}`);
    add(
      BillType.ReceivePurchaseBill,
      '收到的采购单',
      ofReceived('Steel.PurchaseBill', received.purchase.Id),
      `trade-gather/purchase/${received.purchase.Id}`,
    );
    addOwn(BillType.LogisticsOrderBill, '物流订单', 'Steel.LogisticsOrder', order.Id, 'logistics-order');
    addOwn(BillType.PurchaseBill, '采购单', 'Steel.PurchaseBill', purchase!.Id, 'purchase-bill');
    add(
      BillType.FVNTFleetOrder,
      '车队订单',
      { Host: 'fvnt', Namespace: 'Steel.LogisticsOrder', BillId: fleetOrder.Id, Side: 0 },
      `logistics-carriage/detail/${fleetOrder.Id}`,
    );
    // Needs at least one sales order; `playHistory` has one taken every fifth day, today included.
    addOwn(BillType.SalesBillOrder, '销售订单', 'Steel.SellBillOrder', salesOrders(books).at(-1)!.Id, 'sales-order');
    // These three get files under id 1 but no screen, so their path stays undefined.
    addOwn(BillType.SellClearing, '销售清算单', 'Steel.SellClearing', 1);
    addOwn(BillType.SitePlan, '工地计划', 'Steel.SitePlanBill', 1);
    addOwn(BillType.PurchasePlanQBLM, '采购计划', 'Steel.PurchasePlanQBLM', 1);
    // Must follow the `add` for the sale, which would clear these files again. Each host gets all
    // eight.
    for (const Host of ['doc', 'kvrp3']) {
      for (const file of FILES) addFile(books, { ...ownBill('Steel.SellBill', sale.Id), Host }, file);
    }
    // One deal is enough. If none fits, the loop runs out and `fullBills` gets no entries.
    return;
  }
}
