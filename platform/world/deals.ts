import { refuse } from '../erp/erp';
import type { Row } from '../erp/query';
import { readFigure, readPieces } from '../erp/sent';
import type { Platform } from '../server';
import { bankAccounts } from './bank-accounts';
import { dayOf, timeText } from './day';
import { type ExchangeBill, findExchanged, noteProgress, readStates } from './exchange-bills';
import { amountOf, rounded, sumOf, tonsOf } from './figures';
import { asPartner, bodiesOf, findFirm } from './firms';
import { type Goods, goodsOf } from './goods';
import { type LogisticsItem, type LogisticsOrder, logisticsOrders } from './logistics-orders';
import { type Payment, payments } from './payments';
import { type PurchaseBill, purchaseBills, type PurchaseItem, residues, STOCK_PURCHASE } from './purchase-bills';
import { type SalesOrder, type SalesOrderItem, salesOrders } from './sales-orders';
import { type SalesBill, salesBills, type SalesItem, STOCK_SALE } from './sales-bills';
import { EXCESS, stock, type StockLot } from './stock';
import { type Books, booksOf, nextId } from './table';
import { type Vehicle, vehicles } from './vehicles';

/**
 * What changes several tables at once. Acts call these, and so does the sample history: a sale takes goods out of the
 * stock and counts for its order, and since lists and reports work everything out from the same tables, it also raises
 * what the customer owes. Each of them either does it all or refuses and changes nothing.
 */

type NewItem = Partial<Goods> & {
  /** The lot that a stock sale takes it from. */
  StockId?: number | string | null;
  UnitNumber: number | string;
  /** How many there are in a piece. */
  UnitCount?: number;
  Price: number | string;
  /** Worked out from the pieces unless given. */
  Quantity?: number | string;
  SellOrderItemId?: number | null;
  CostPrice?: number;
  /** Where the goods of a direct sale lie. */
  PickWarehouseId?: number | null;
  /** Of goods that come from another bill, see `vehicles.ts`. */
  SN?: number;
  TN?: number;
  SellBillItemId?: number;
};
type Filled<Bill, Known extends keyof Bill> = Pick<Bill, Known> &
  Partial<Omit<Bill, 'items'>> & { items: readonly NewItem[] };

export type NewPurchase = Filled<PurchaseBill, 'BilledDate' | 'SupplierId' | 'CompanyId' | 'Buyer' | 'Type'>;
export type NewSale = Filled<SalesBill, 'BilledDate' | 'CustomerId' | 'ProjectId' | 'CompanyId' | 'Seller' | 'SubType'>;

// ---- buying ---------------------------------------------------------------------------------------------------------

/** Records a purchase; what is bought for the stock lies there from now on. */
export function buy(books: Books, { items, ...given }: NewPurchase): PurchaseBill {
  const Id = given.Id ?? nextId(books, 'purchase bill');
  const bill = fill<Omit<PurchaseBill, 'items'>>(given, {
    Id,
    PurchaseBillNumber: billNumber('CG', given.BilledDate, Id),
    BilledDate: '',
    CreateTime: timeText(books.platform.now()),
    SupplierId: 0,
    ProjectId: null,
    CompanyId: 0,
    TeamId: 1,
    Buyer: 0,
    Type: STOCK_PURCHASE,
    TakeGoodsType: 1,
    TransportorId: 1,
    WarehouseId: Number(given.Type) === STOCK_PURCHASE ? 1 : null,
    Memo: '',
    SellOrderId: null,
    State: 2,
    IsAudit: 0,
    IsReaudit: 0,
    AuditDate: null,
    IsTransfered: 0,
    IsReceipt: 0,
    IsWarranty: 0,
    IsReturn: 0,
  });
  const bought = items.map((item, index): PurchaseItem => {
    const goods = goodsOf(item);
    return Object.assign(goods, lineOf(books, item, index), figuresOf(item, goods), {
      PurchaseBillItemId: nextId(books, 'purchase item', 2001),
      SellOrderItemId: item.SellOrderItemId ?? null,
      ReceiptUnitNumber: 0,
      ReceiptQuantity: 0,
    });
  });
  const made = Object.assign(bill, { items: bought });
  purchaseBills(books).push(made);
  const order = made.SellOrderId && salesOrders(books).find((one) => one.Id === made.SellOrderId);
  for (const item of bought) {
    countForOrder(books, item.SellOrderItemId, 'TotalPurchasedQty', item.Quantity);
    if (made.WarehouseId !== null) putIntoStock(books, made, item, order || undefined);
  }
  return made;
}

function putIntoStock(books: Books, bill: PurchaseBill, item: PurchaseItem, order?: SalesOrder): void {
  const Id = nextId(books, 'stock', 7001);
  const lot = Object.assign(goodsOf(item), {
    Id,
    StockNumber: `K${Id}`,
    Warehouse: bill.WarehouseId!,
    CompanyId: bill.CompanyId,
    UnitNumber: item.UnitNumber,
    Quantity: item.Quantity,
    CostPrice: item.Price,
    GuidePrice: item.Price + 40,
    BilledDate: bill.BilledDate,
    PurchaseBillId: bill.Id,
    SellOrderItemId: item.SellOrderItemId,
    SellOrderNumber: order?.OrderNumber ?? '',
    ProjectId: order?.ProjectId ?? null,
    Available: 2 as const,
  });
  stock(books).push(lot);
}

/**
 * Takes in what a partner has sold: it becomes a purchase, and lies in the stock. Unless the seller has noted how much of
 * it was signed for, all of it is now.
 */
export function takeIn(
  books: Books,
  bill: ExchangeBill,
  given: Pick<NewPurchase, 'Buyer'> & Partial<NewPurchase>,
): PurchaseBill {
  if (bill.ReceiverBillId !== null) refuse('该单据已收料');
  const { platform } = books;
  const bought = buy(books, {
    BilledDate: dayOf(platform),
    SupplierId: bill.From,
    CompanyId: bodiesOf(books.company)[0].value,
    Type: STOCK_PURCHASE,
    ...given,
    items: bill.items.map((item) => ({
      ...goodsOf(item),
      SN: item.SN,
      TN: item.TN,
      UnitNumber: item.DFUnitNumber,
      Quantity: item.DFQuantity,
      Price: item.DFPrice,
    })),
  });
  bill.ReceiverBillId = bought.Id;
  bill.ReceiverUser = bought.Buyer;
  noteProgress(platform, bill, { IsReceiveGoods: true, ReceiptDate: bill.ReceiptDate ?? bought.BilledDate });
  receiveInFull(bought);
  const seller = findFirm(bill.From)?.tenant;
  const sale = seller && salesBills(booksOf(platform, seller)).find((one) => one.Id === bill.SenderBillId);
  if (!sale) return bought;
  if (sale.ReceiptDate === null) signInFull(sale, bought.BilledDate);
  copyReceipt(sale, bought);
  return bought;
}

/** All that was bought has come. */
export function receiveInFull({ items }: PurchaseBill): void {
  for (const item of items) {
    item.ReceiptUnitNumber = item.UnitNumber;
    item.ReceiptQuantity = item.Quantity;
  }
}

/** The customer has got all of it. */
export function signInFull(sale: SalesBill, day: string): void {
  sale.ReceiptDate = day;
  for (const item of sale.items) {
    item.ReceiptUnitNumber = item.CheckOutUnitNumber = item.UnitNumber;
    item.ReceiptQuantity = item.CheckOutQuantity = item.Quantity;
  }
}

/** The buyer has signed for as much as the seller has noted. */
function copyReceipt(sale: SalesBill, bought: PurchaseBill): void {
  for (const { SN, ReceiptUnitNumber, ReceiptQuantity } of sale.items) {
    const item = bought.items.find((one) => one.SN === SN);
    if (item) Object.assign(item, { ReceiptUnitNumber, ReceiptQuantity });
  }
}

// ---- selling --------------------------------------------------------------------------------------------------------

/**
 * Records a sale. Items of a stock sale name their lot (`StockId`), whose goods they take: more than is left there is
 * refused. Items of a direct sale say themselves what they are.
 */
export function sell(books: Books, { items, ...given }: NewSale): SalesBill {
  const isFromStock = Number(given.SubType) === STOCK_SALE;
  const sold = items.map((item, index): SalesItem => {
    const lot = isFromStock ? (findLot(books, item.StockId) ?? refuse('库存不存在，请重新选择')) : null;
    const goods = goodsOf(lot ?? item);
    const figures = figuresOf(item, goods);
    // What is bought for a sale may be sold by weight alone.
    if (!figures.Price || !figures.Quantity || (lot && !figures.UnitNumber)) {
      refuse(`第${index + 1}行，明细的单价、件数、数量不能为零`);
    }
    return Object.assign(goods, lineOf(books, item, index), figures, {
      UnitCount: lot ? 1 : (item.UnitCount ?? 1),
      SellBillItemId: item.SellBillItemId ?? nextId(books, 'sales item', 4001),
      StockId: lot?.Id ?? null,
      StockNum: lot?.StockNumber ?? '',
      PickWarehouseId: lot?.Warehouse ?? item.PickWarehouseId ?? given.PurchaseSourceWarehouseId ?? null,
      SellOrderItemId: lot?.SellOrderItemId ?? null,
      CostPrice: lot?.CostPrice ?? item.CostPrice ?? figures.Price,
      NetPrice: lot?.GuidePrice ?? 0,
      FloatSellPrict: lot ? rounded(figures.Price - lot.GuidePrice) : 0,
      ReceiptUnitNumber: 0,
      ReceiptQuantity: 0,
      CheckOutUnitNumber: 0,
      CheckOutQuantity: 0,
      ReceiptMemo: '',
    });
  });
  checkStock(books, sold);

  const Id = given.Id ?? nextId(books, 'sales bill');
  const bill = fill<Omit<SalesBill, 'items'>>(given, {
    Id,
    SellBillNumber: billNumber('XS', given.BilledDate, Id),
    BilledDate: '',
    CreateTime: timeText(books.platform.now()),
    CustomerId: 0,
    ProjectId: 0,
    CompanyId: 0,
    TeamId: 1,
    Seller: 0,
    SubType: STOCK_SALE,
    Responsibility: 1,
    TransportorId: 1,
    IsNeedInvoice: 1,
    Memo: '',
    SellOrderId: null,
    SupplierId: null,
    PurchaseSourceWarehouseId: null,
    State: 2,
    IsAudit: 0,
    IsReaudit: 0,
    AuditDate: null,
    ReceiptDate: null,
    IsTransfered: 0,
    IsAttachmentReceipt: 0,
    IsWarranty: 0,
    IsHasStock: 0,
  });
  const made = Object.assign(bill, { items: sold });
  salesBills(books).push(made);
  moveGoods(books, made, 1);
  return made;
}

/** Two items of a bill may share a lot. */
function checkStock(books: Books, items: readonly SalesItem[]): void {
  for (const { StockId, StockNum } of items) {
    const lot = findLot(books, StockId);
    if (!lot) continue;
    const taken = items.filter((one) => one.StockId === StockId);
    const isShort = sumOf(taken, (one) => one.UnitNumber) > lot.UnitNumber + EXCESS.pieces;
    if (isShort) refuse(`<b>${StockNum}</b>库存不足，剩余${lot.UnitNumber}件`);
    const isTooHeavy = sumOf(taken, (one) => one.Quantity) > lot.Quantity + EXCESS.tons;
    if (isTooHeavy) refuse(`<b>${StockNum}</b>库存不足，剩余${lot.Quantity}吨`);
  }
}

const findLot = (books: Books, id: number | string | null | undefined): StockLot | undefined =>
  id ? stock(books).find((one) => one.Id === Number(id)) : undefined;

/** What was weighed, or what the customer has in his books, stays as it is. */
function needOpen(books: Books, { Id, IsAudit }: SalesBill, act: string): void {
  if (IsAudit) refuse(`<span>单据已审核</span>，不能${act}`);
  const seller = asPartner(books.company)?.value;
  const sent = seller === undefined ? [] : findExchanged(books.platform, 'sales', seller, Id);
  if (sent.some((one) => one.IsPaymentOut) || isPaid(books, 'in', Id)) refuse(`<span>单据已付款</span>，不能${act}`);
  if (sent.some((one) => one.IsReceiveGoods)) refuse(`<span>对方已收料</span>，不能${act}`);
}

/** A contract names customer, goods and prices: these stay as long as it stands. */
function needUnsigned(books: Books, id: number, act: string): void {
  const seller = asPartner(books.company)?.value;
  if (seller === undefined) return;
  const statesOf = readStates(books.platform);
  const isSigned = findExchanged(books.platform, 'sales', seller, id).some((one) => statesOf(one).IsExchangeESignature);
  if (isSigned) refuse(`<span>单据已签约</span>，不能${act}`);
}

/** Takes a sale back: its goods lie in the stock again. */
export function cancelSale(books: Books, id: number): SalesBill {
  const bills = salesBills(books);
  const bill = bills.find((one) => one.Id === id) ?? refuse('单据不存在');
  needOpen(books, bill, '删除');
  needUnsigned(books, id, '删除');
  const signed = sumOf<SalesItem>(bill.items, (one) => one.ReceiptUnitNumber);
  const tons = sumOf<SalesItem>(bill.items, (one) => (one.UnitNumber ? 0 : one.ReceiptQuantity));
  if (signed > 0 || tons > 0) refuse(`<b>已签收${signed ? `${signed}件` : `${tons}吨`}</b>，不能删除`);
  bills.splice(bills.indexOf(bill), 1);
  moveGoods(books, bill, -1);
  return bill;
}

/** Replaces what a sale holds, under its id and number. When the new content is refused, the old one stands. */
export function changeSale(books: Books, id: number, content: Omit<NewSale, 'Id'>): SalesBill {
  const bills = salesBills(books);
  const old = bills.find((one) => one.Id === id) ?? refuse('单据不存在');
  needOpen(books, old, '修改');
  const place = bills.indexOf(old);
  // What was on the bill before keeps its numbers, and with them its lorries and signatures.
  const known = content.items.map((item) =>
    old.items.find(({ StockId, SellBillItemId }) =>
      StockId === null ? SellBillItemId === Number(item.SellBillItemId) : StockId === Number(item.StockId),
    ),
  );
  const items = content.items.map((item, index) => {
    const before = known[index];
    if (!before) return { ...item, SellBillItemId: undefined };
    const { SN, TN, SellBillItemId, CostPrice } = before;
    return { ...item, SN, TN, SellBillItemId, CostPrice: item.CostPrice ?? CostPrice };
  });
  if (Number(content.CustomerId) !== old.CustomerId || !hasSameGoods(items, known, old)) {
    needUnsigned(books, id, '修改客户、货物或价格');
  }
  for (const item of old.items) {
    const kept = content.items.filter((_, index) => known[index] === item);
    if (sumOf(kept, (one) => Number(one.UnitNumber)) < item.ReceiptUnitNumber) {
      refuse(`<b>已签收${item.ReceiptUnitNumber}件</b>，不能少于签收件数`);
    }
    if (!item.UnitNumber && sumOf(kept, (one) => Number(one.Quantity)) < item.ReceiptQuantity) {
      refuse(`<b>已签收${item.ReceiptQuantity}吨</b>，不能少于签收数量`);
    }
  }
  moveGoods(books, old, -1);
  try {
    const changed = sell(books, { ...old, ...content, items, Id: id });
    bills.pop();
    bills[place] = changed;
    changed.items.forEach((item, index) => known[index] && copySignature(known[index], item));
    return changed;
  } catch (error) {
    moveGoods(books, old, 1);
    throw error;
  }
}

/** `known` has for each item the one on the old bill. */
const hasSameGoods = (items: readonly NewItem[], known: readonly (SalesItem | undefined)[], old: SalesBill): boolean =>
  items.length === old.items.length &&
  items.every((item, index) => {
    const before = known[index];
    return (
      before && (['UnitNumber', 'Quantity', 'Price'] as const).every((name) => Number(item[name]) === before[name])
    );
  });

function copySignature(from: SalesItem, to: SalesItem): void {
  const { ReceiptUnitNumber, ReceiptQuantity, CheckOutUnitNumber, CheckOutQuantity, ReceiptMemo } = from;
  Object.assign(to, { ReceiptUnitNumber, ReceiptQuantity, CheckOutUnitNumber, CheckOutQuantity, ReceiptMemo });
}

interface Signed {
  UnitNumber: number;
  UnitWeight: number;
  ReceiptUnitNumber: number;
  ReceiptQuantity: number;
  CheckOutUnitNumber?: number;
  CheckOutQuantity?: number;
}

/** Notes what was signed for and what has left the warehouse, all or nothing. What a row doesn't name stays. */
export function sign<Item extends Signed>(rows: readonly Row[], find: (row: Row) => Item | undefined): void {
  const signed = rows.map((row): [Item, Partial<Signed>] => {
    const item = find(row) ?? refuse('明细不存在');
    const figures: Partial<Signed> = {};
    for (const [act, pieces, tons] of [
      ['签收', 'ReceiptUnitNumber', 'ReceiptQuantity'],
      ['出库', 'CheckOutUnitNumber', 'CheckOutQuantity'],
    ] as const) {
      if (!(pieces in item) || row[pieces] === undefined) continue;
      const count = readPieces(row[pieces], `${act}件数`);
      if (count > item.UnitNumber) refuse(`${act}件数不能大于开单件数`);
      const weight = row[tons] === undefined ? tonsOf(count, item.UnitWeight) : readFigure(row[tons], `${act}数量`);
      Object.assign(figures, { [pieces]: count, [tons]: rounded(weight) });
    }
    return [item, figures];
  });
  for (const [item, figures] of signed) Object.assign(item, figures);
}

export function signSale(books: Books, id: number, day: string, rows: readonly Row[]): void {
  const bill = salesBills(books).find((one) => one.Id === id) ?? refuse('单据不存在');
  if (bill.IsAudit) refuse('<span>单据已审核</span>，不能签收');
  sign(rows, (row) => bill.items.find((one) => one.SellBillItemId === Number(row['SellBillItemId'])));
  bill.ReceiptDate = day;
  const { platform, company } = books;
  const seller = asPartner(company)?.value;
  if (seller === undefined) return;
  for (const sent of findExchanged(platform, 'sales', seller, id)) {
    sent.ReceiptDate = day;
    const buyer = sent.Kind === 'sales' && findFirm(sent.To)?.tenant;
    const bought = buyer && purchaseBills(booksOf(platform, buyer)).find((one) => one.Id === sent.ReceiverBillId);
    if (bought) copyReceipt(bill, bought);
  }
}

/** Out of the stock (1) or back into it (-1), and onto the count of the order. */
function moveGoods(books: Books, bill: SalesBill, direction: 1 | -1): void {
  for (const { StockId, SellOrderItemId, UnitNumber, Quantity } of bill.items) {
    const lot = findLot(books, StockId);
    if (lot) {
      lot.UnitNumber = rounded(lot.UnitNumber - direction * UnitNumber);
      lot.Quantity = rounded(lot.Quantity - direction * Quantity);
    }
    countForOrder(books, SellOrderItemId, 'TotalSaleQty', direction * Quantity);
  }
}

// ---- orders ---------------------------------------------------------------------------------------------------------

type NewOrderItem = Omit<SalesOrderItem, 'SellItemId' | 'Amount' | 'TotalPurchasedQty' | 'TotalSaleQty'>;
export type NewOrder = Pick<SalesOrder, 'CustomerId' | 'CompanyId' | 'SellDate'> &
  Partial<Omit<SalesOrder, 'items'>> & { items: readonly NewOrderItem[] };

/** Writes down what a customer wants. */
export function takeOrder(books: Books, { items, ...given }: NewOrder): SalesOrder {
  if (items.length === 0) refuse('请填写订单明细');
  const Id = given.Id ?? nextId(books, 'sales order');
  const order = fill<Omit<SalesOrder, 'items'>>(given, {
    Id,
    OrderNumber: billNumber('DD', given.SellDate, Id),
    SellDate: '',
    PlanDate: given.SellDate,
    CustomerId: 0,
    ProjectId: 0,
    CompanyId: 0,
    TeamId: 0,
    Seller: 0,
    ContactPerson: '',
    ContactPhone: '',
    Address: '',
    ProjectMode: 0,
    Responsible: 0,
    Memo: '',
    State: 1,
    TrdingOrderState: 1,
  });
  const made = Object.assign(order, {
    items: items.map((item) => ({
      SellItemId: nextId(books, 'order item', 9001),
      ...item,
      Amount: amountOf(item.Quantity, item.Price),
      TotalPurchasedQty: 0,
      TotalSaleQty: 0,
    })),
  });
  salesOrders(books).push(made);
  return made;
}

/** The whole list of items comes anew. What was bought or sold for one of them stays with it. */
export function changeOrder(books: Books, id: number, content: Omit<NewOrder, 'Id'>): SalesOrder {
  const orders = salesOrders(books);
  const old = orders.find((one) => one.Id === id) ?? refuse('订单不存在');
  if (old.TrdingOrderState === 5) refuse('<span>订单已关闭</span>，不能修改');
  const changed = takeOrder(books, { ...old, ...content, Id: id });
  orders.pop();
  const left = [...old.items];
  for (const item of changed.items) {
    const place = left.findIndex(
      (one) => one.SpecificationsId === item.SpecificationsId && one.MaterialId === item.MaterialId,
    );
    if (place < 0) continue;
    const [{ SellItemId, TotalPurchasedQty, TotalSaleQty }] = left.splice(place, 1);
    Object.assign(item, { SellItemId, TotalPurchasedQty, TotalSaleQty });
  }
  if (left.some((one) => one.TotalPurchasedQty || one.TotalSaleQty)) refuse('已采购或已销售的明细不能删除');
  orders[orders.indexOf(old)] = changed;
  return changed;
}

export function cancelOrder(books: Books, id: number): void {
  const orders = salesOrders(books);
  const order = orders.find((one) => one.Id === id) ?? refuse('订单不存在');
  const isUsed = order.items.some((one) => one.TotalPurchasedQty || one.TotalSaleQty);
  if (isUsed) refuse('<span>订单已采购或已销售</span>，不能删除');
  orders.splice(orders.indexOf(order), 1);
}

// ---- money, lorries -------------------------------------------------------------------------------------------------

/** Money from a customer (`in`) or to a supplier (`out`). */
export function pay(
  books: Books,
  payment: Pick<Payment, 'Kind' | 'CompanyId' | 'SettlementId' | 'Amount'> & Partial<Payment>,
): Payment {
  const account = bankAccounts(books).find((one) => one.CompanyId === payment.CompanyId && one.IsEnabled);
  const made = {
    Day: dayOf(books.platform),
    AccountId: account?.value ?? 0,
    ProjectId: null,
    BillId: null,
    ...payment,
    Id: nextId(books, 'payment'),
  };
  payments(books).push(made);
  return made;
}

const isPaid = (books: Books, kind: Payment['Kind'], billId: number): boolean =>
  payments(books).some((one) => one.Kind === kind && one.BillId === billId);

/** Pays for a purchase: the money leaves the company's accounts, and reaches those of a seller who has his books here. */
export function payPurchase(books: Books, id: number, Day = dayOf(books.platform)): void {
  const bill = needUnpaid(books, id);
  const buyer = asPartner(books.company)!.value;
  const sent = findExchanged(books.platform, 'purchase', buyer, id);
  const seller = findFirm(bill.SupplierId)?.tenant;
  const sale = sent.find((one) => one.Kind === 'sales')?.SenderBillId;
  if (seller && sale) collect(booksOf(books.platform, seller), sale, Day);
  payWhole(books, 'out', bill, bill.SupplierId, Day);
  for (const one of sent) one.IsPaymentOut = true;
}

/** The purchase, as long as it can be paid. */
export function needUnpaid(books: Books, id: number): PurchaseBill {
  const bill = purchaseBills(books).find((one) => one.Id === id) ?? refuse('采购单不存在，无法付款');
  return isPaid(books, 'out', id) ? refuse('采购单已付款，不能重复付款') : bill;
}

/** A customer has paid for a sale. */
export function collect(books: Books, id: number, Day: string): void {
  const bill = salesBills(books).find((one) => one.Id === id) ?? refuse('单据不存在');
  payWhole(books, 'in', bill, bill.CustomerId, Day);
  const seller = asPartner(books.company)!.value;
  for (const one of findExchanged(books.platform, 'sales', seller, id)) one.IsPaymentOut = true;
}

function payWhole(
  books: Books,
  Kind: Payment['Kind'],
  { Id: BillId, items, CompanyId, ProjectId }: SalesBill | PurchaseBill,
  SettlementId: number,
  Day: string,
): void {
  const Amount = sumOf<{ Amount: number }>(items, (one) => one.Amount);
  pay(books, { Kind, SettlementId, CompanyId, ProjectId, Amount, Day, BillId });
}

export type Lorries = { VehicleNumber: string; OrderId?: number } & Partial<
  Omit<Vehicle, 'StrVehicleNumber' | 'SN' | 'TN' | 'OrderId'>
>;

/**
 * Registers lorries for some items of a bill, in place of those that were reported for them before. The plates may come
 * as typed, with either comma. Everybody who has these goods on a bill sees them.
 */
export function reportLorries(
  { platform }: Books,
  items: readonly { SN: number; TN: number }[],
  { VehicleNumber, OrderId, ...rest }: Lorries,
): void {
  const reported = new Set(items.map((one) => one.SN));
  const table = vehicles(platform);
  const others = table.filter((one) => !reported.has(one.SN) || one.OrderId !== (OrderId ?? null));
  table.splice(0, table.length, ...others);
  addLorries(platform, items, { VehicleNumber, OrderId, ...rest });
}

/** The same beside what was reported before. */
export function addLorries(
  platform: Platform,
  items: readonly { SN: number; TN: number }[],
  { VehicleNumber, OrderId = null, ...rest }: Omit<Lorries, 'OrderId'> & { OrderId?: number | null },
): void {
  const StrVehicleNumber = VehicleNumber.split(/[,，]/)
    .map((plate) => plate.trim())
    .filter(Boolean)
    .join(',');
  if (!StrVehicleNumber) return;
  const today = dayOf(platform);
  for (const { SN, TN } of items) {
    const vehicle: Vehicle = {
      SN,
      TN,
      StrVehicleNumber,
      OrderId,
      DriverName: '',
      DriverTel: '',
      DriverIDCard: '',
      Source: 'StockEntryBill',
      PlanStartTime: `${today} 08:00:00`,
      PlanEndTime: `${today} 20:00:00`,
      PickUpName: '',
      DeliveryName: '',
      PickUpLongitude: 0,
      PickUpLatitude: 0,
      DeliveryLongitude: 0,
      DeliveryLatitude: 0,
    };
    vehicles(platform).push(Object.assign(vehicle, rest));
  }
}

export type NewLogisticsOrder = Pick<LogisticsOrder, 'BillId'> &
  Partial<Omit<LogisticsOrder, 'items'>> & {
    /** `BillItemId` names the item of the purchase bill. */
    items: (Pick<LogisticsItem, 'BillItemId' | 'UnitNumber'> &
      Partial<Pick<LogisticsItem, 'Quantity' | 'ShippWarehouse'>> & { VehicleNumber?: string })[];
  };

/** Orders the transport of a purchase bill's goods; more than earlier orders have left is refused. */
export function ship(books: Books, { items, ...order }: NewLogisticsOrder): LogisticsOrder {
  const bill = purchaseBills(books).find((one) => one.Id === Number(order.BillId)) ?? refuse('单据不存在');
  if (items.length === 0) refuse('请选择货物');
  const left = residues(books, bill);
  for (const { BillItemId, UnitNumber, Quantity = 0 } of items) {
    const rest = left.get(Number(BillItemId)) ?? refuse('货物不存在');
    rest.UnitNumber = rounded(rest.UnitNumber - Number(UnitNumber));
    rest.Quantity = rounded(rest.Quantity - Number(Quantity));
    if (rest.UnitNumber < 0) refuse('剩余件数不足');
    // Pieces are weighed on the way, and may be heavier than ordered.
    if (!Number(UnitNumber) && rest.Quantity < 0) refuse('剩余数量不足');
  }

  const Id = nextId(books, 'logistics order', 3001);
  const BilledDate = order.BilledDate ?? dayOf(books.platform);
  const head = fill<Omit<LogisticsOrder, 'items'>>(order, {
    BillNumber: billNumber('WL', BilledDate, Id),
    BilledDate,
    CreateTime: timeText(books.platform.now()),
    ShippingDate: BilledDate,
    BusinessBillNumber: bill.PurchaseBillNumber,
    TransportorValue: bill.TransportorId,
    ProjectValue: bill.ProjectId,
    DestValue: bill.CompanyId,
    WarehouseValue: bill.WarehouseId,
    SourceAddress: '',
    SourceContacts: '',
    SourceTel: '',
    DestAddress: '',
    DestContacts: '',
    DestTel: '',
    Memo: '',
    SignDate: null,
    IsTransfered: 0,
    IsReceip: 0,
    IsWarranty: 0,
    BillId: bill.Id,
    Id,
  });
  const shipped = items.map((item): LogisticsItem => {
    const bought = bill.items.find((one) => one.PurchaseBillItemId === Number(item.BillItemId))!;
    const { UnitNumber, Quantity } = figuresOf({ ...item, Price: 0 }, bought);
    return Object.assign(goodsOf(bought), {
      ItemId: nextId(books, 'logistics item', 6001),
      BillItemId: bought.PurchaseBillItemId,
      SN: bought.SN,
      TN: bought.TN,
      UnitNumber,
      Quantity,
      ShippWarehouse: item.ShippWarehouse ?? '',
      ReceiptUnitNumber: 0,
      ReceiptQuantity: 0,
      CheckOutUnitNumber: 0,
      CheckOutQuantity: 0,
      ReceiptMemo: '',
    });
  });
  const made = Object.assign(head, { items: shipped });
  logisticsOrders(books).push(made);
  made.items.forEach((item, index) => {
    const { VehicleNumber = '' } = items[index];
    addLorries(books.platform, [item], { VehicleNumber, OrderId: Id, Source: 'ExchangeLogisticsOrder' });
  });
  return made;
}

// ---- what they have in common ---------------------------------------------------------------------------------------

/**
 * A record with the members that a table has: those given, else the ones it begins with. What comes over the wire may
 * have more members, and texts for numbers.
 */
function fill<T extends object>(given: Partial<T>, record: T): T {
  const values = record as Row;
  for (const [key, known] of Object.entries(record)) {
    const value = (given as Row)[key];
    if (value === undefined || key === 'Id') continue;
    const isNumber = typeof known === 'number' || /(Id|Value)$/.test(key);
    values[key] = isNumber && typeof value === 'string' ? (value === '' ? null : Number(value)) : value;
  }
  return record;
}

const lineOf = ({ platform }: Books, item: NewItem, index: number) => ({
  SN: item.SN ?? nextId({ platform }, 'goods', 30_001),
  TN: item.TN ?? index + 1,
});

/** Nothing is weighed yet. */
function figuresOf(item: Pick<NewItem, 'UnitNumber' | 'Price' | 'Quantity'>, { UnitWeight }: Goods) {
  const UnitNumber = readPieces(item.UnitNumber);
  const Price = readFigure(item.Price, '单价');
  const Quantity =
    item.Quantity === undefined ? tonsOf(UnitNumber, UnitWeight) : rounded(readFigure(item.Quantity, '数量'));
  return {
    UnitNumber,
    Price,
    Quantity,
    Amount: amountOf(Quantity, Price),
    AuditUnitNumber: 0,
    AuditQuantity: 0,
    AuditPrice: 0,
    AuditAmount: 0,
  };
}

const billNumber = (kind: string, day: string, id: number): string =>
  `${kind}${day.slice(2, 10).replaceAll('-', '')}${String(id).padStart(4, '0')}`;

function countForOrder(
  books: Books,
  itemId: number | null,
  total: 'TotalPurchasedQty' | 'TotalSaleQty',
  tons: number,
): void {
  if (itemId === null) return;
  const item = salesOrders(books)
    .flatMap((one) => one.items)
    .find((one) => one.SellItemId === itemId);
  if (item) item[total] = rounded(item[total] + tons);
}
