import type { Platform } from '../server';
import { SAMPLE_ACCOUNTS } from './accounts';
import { dayOf, daysAfter, pastTime } from './day';
import {
  addLorries,
  buy,
  collect,
  type NewSale,
  pay,
  payPurchase,
  receiveInFull,
  sell,
  ship,
  takeIn,
  takeOrder,
} from './deals';
import { addExchangeBill, type ExchangeBill, exchangeItems, noteProgress, sendSale } from './exchange-bills';
import { amountOf, rounded, sumOf, tonsOf } from './figures';
import { asPartner, bodiesOf, findFirm, suppliersOf } from './firms';
import { completeBills } from './full-bills';
import { type Goods, MATERIALS, ORIGINS, PRODUCTS, SPECIFICATIONS } from './goods';
import { CATEGORIES, TEAMS } from './lists';
import { filePapers } from './papers';
import { payments } from './payments';
import { type Project, projectsOf } from './projects';
import { DIRECT_PURCHASE, type PurchaseBill, purchaseBills, type PurchaseItem, STOCK_PURCHASE } from './purchase-bills';
import { SampleRandom } from './random';
import { DIRECT_SALE, type SalesBill, salesBills, type SalesItem, STOCK_SALE } from './sales-bills';
import type { SalesOrder } from './sales-orders';
import { stock, type StockLot } from './stock';
import { type Books, booksOf, nextId } from './table';

const DAYS = 150;
/** So long bills are exchanged with partners. */
const EXCHANGE_DAYS = 45;
/** No bill waits for its audit for longer. */
const AUDIT_DAYS = 40;

/** Bills of a day: many of today, so that the first of a month has a list too, and enough of the last week. */
const billsOn = (daysAgo: number, today: number, lastWeek: number): number =>
  daysAgo === 0 ? today : daysAgo < 7 ? lastWeek : 1;

/**
 * What both companies have done in the last months, told through the same operations that acts use: whatever is in the
 * stock was bought, whatever was sold was there, and every figure of a report can be found in a list. The same at every
 * start, save that it ends today.
 */
export function playHistory(platform: Platform): void {
  const traders = [1001, 1002].map((id) => new Trader(booksOf(platform, id)));
  for (let daysAgo = DAYS; daysAgo >= 0; daysAgo--) {
    const day = dayOf(platform, daysAgo);
    for (const trader of traders) trader.work(day, daysAgo);
  }
  for (const trader of traders) trader.settle();
  for (const id of [1001, 1002]) filePapers(booksOf(platform, id));
  completeBills(booksOf(platform, 1001));
}

type Bill = SalesBill | PurchaseBill;

/** What a customer has taken in was weighed by both. Whatever a company has bought lies in its stock. */
const hasArrived = (bill: Bill): boolean => !('CustomerId' in bill) || bill.IsAudit === 1;

const totalOf = ({ items }: { items: readonly { Amount: number }[] }): number => sumOf(items, (one) => one.Amount);

const ON_ITS_WAY = { IsAudit: 0, IsReaudit: 0, AuditDate: null, State: 2, IsAttachmentReceipt: 0 };

class Trader {
  private readonly random: SampleRandom;
  private readonly projects: Project[];
  private readonly suppliers;
  private readonly members;
  private readonly bodies;
  private readonly self;

  constructor(private readonly books: Books) {
    const { company } = books;
    this.random = new SampleRandom(company.CompanyInfoID);
    this.projects = projectsOf(company);
    this.suppliers = suppliersOf(company).filter((one) => !one.tenant);
    this.members = SAMPLE_ACCOUNTS.filter((one) => one.companies.some(({ id }) => id === company.CompanyInfoID));
    this.bodies = bodiesOf(company);
    this.self = asPartner(company)!.value;
  }

  work(day: string, daysAgo: number): void {
    for (let count = billsOn(daysAgo, 16, 6); count > 0; count--) this.buyForStock(day, daysAgo);
    if (daysAgo % 5 === 0) this.takeOrder(day, daysAgo);
    for (let count = billsOn(daysAgo, 28, 10); count > 0; count--) {
      if ((daysAgo + count) % 2) this.sellFromStock(day, daysAgo);
      else this.sellDirectly(day, daysAgo);
    }
  }

  // ---- buying

  private buyForStock(day: string, daysAgo: number, order?: SalesOrder): void {
    const { random } = this;
    // Most goods lie in the first warehouse, and enough of them to fill several pages.
    const WarehouseId = random.next() < 0.65 ? 1 : random.between(2, 4);
    const bought = order
      ? order.items.map((item) => ({
          ...item,
          Origin: Number(item.Origin.split(',')[0]),
          SellOrderItemId: item.SellItemId,
          Price: item.Price - 60,
        }))
      : Array.from({ length: random.between(2, 6) }, () => this.goods(20, 90));
    const bill = buy(this.books, {
      ...this.head(day, daysAgo),
      ...(order && { CompanyId: order.CompanyId }),
      Type: STOCK_PURCHASE,
      SupplierId: this.next(this.suppliers).value,
      ProjectId: order?.ProjectId ?? null,
      SellOrderId: order?.Id ?? null,
      Buyer: random.pick(this.members).UserUnid,
      WarehouseId,
      items: bought,
    });
    this.sendLorries(bill, `${findFirm(bill.SupplierId)!.text}成品库`, '青禾一号库');
    this.finishPurchase(bill, daysAgo);
  }

  private finishPurchase(bill: PurchaseBill, daysAgo: number): void {
    this.weigh(bill);
    if (daysAgo < EXCHANGE_DAYS) {
      this.exchange('purchase', bill, { From: this.self, To: bill.SupplierId }, bill.Buyer);
      if (this.random.flag(0.8)) this.exchange('sales', bill, { From: bill.SupplierId, To: this.self }, bill.Buyer);
    }
    if (this.random.flag(0.25)) this.orderTransport(bill);
    bill.TakeGoodsType = this.next(CATEGORIES['TakeGoodsFunction']).value as number;
    bill.IsReceipt = Number(bill.IsAudit && bill.Id % 3 > 0);
    // Goods that wait for their weighing have come in part.
    if (!bill.IsAudit && bill.Id % 4 === 0) {
      for (const item of bill.items) {
        item.ReceiptUnitNumber = Math.floor(item.UnitNumber / 2);
        item.ReceiptQuantity = tonsOf(item.ReceiptUnitNumber, item.UnitWeight);
      }
    }
  }

  // ---- selling

  private sellFromStock(day: string, daysAgo: number, order?: SalesOrder): void {
    const { random } = this;
    const free = stock(this.books).filter(
      (lot) => lot.UnitNumber >= 4 && (order ? lot.SellOrderNumber === order.OrderNumber : !lot.SellOrderItemId),
    );
    if (free.length === 0) return;
    const { Warehouse } = random.pick(free);
    const there = free.filter((lot) => lot.Warehouse === Warehouse);
    const lots = new Set(order ? there : Array.from({ length: random.between(1, 6) }, () => random.pick(there)));
    const project = order ? this.projects.find((one) => one.value === order.ProjectId)! : this.pickProject(daysAgo);
    const sale = this.sale(day, daysAgo, project, {
      SubType: STOCK_SALE,
      SellOrderId: order?.Id ?? null,
      items: [...lots].map((lot) => this.partOf(lot, order)),
    });
    this.sendLorries(sale, '青禾一号库', project.text);
    this.finishSale(sale, daysAgo);
  }

  /** Every third order gets all that was bought for it, which clears the lots. */
  private partOf(lot: StockLot, order?: SalesOrder) {
    const isWhole = order && order.Id % 3 === 0;
    const UnitNumber = isWhole ? lot.UnitNumber : this.random.between(1, Math.floor(lot.UnitNumber / 2));
    return { StockId: lot.Id, UnitNumber, Price: lot.GuidePrice + this.random.between(-3, 12) * 5 };
  }

  /** The supplier's lorry drives to the customer: the same goods stand on a purchase and on a sale. */
  private sellDirectly(day: string, daysAgo: number): void {
    const { random } = this;
    const project = this.pickProject(daysAgo);
    const goods = Array.from({ length: random.between(1, 5) }, () => this.goods(5, 60));
    const head = { ...this.head(day, daysAgo), CompanyId: project.company };
    const purchase = buy(this.books, {
      ...head,
      Type: DIRECT_PURCHASE,
      SupplierId: this.next(this.suppliers).value,
      ProjectId: project.value,
      Buyer: project.Responsible,
      items: goods,
    });
    const sale = this.sale(day, daysAgo, project, {
      SubType: DIRECT_SALE,
      SupplierId: purchase.SupplierId,
      PurchaseSourceWarehouseId: random.between(1, 4),
      items: purchase.items.map((item, index) => ({
        ...item,
        CostPrice: item.Price,
        Price: item.Price + this.margin(salesBills(this.books).length, index),
      })),
    });
    this.sendLorries(sale, `${findFirm(purchase.SupplierId)!.text}成品库`, project.text);
    this.finishPurchase(purchase, daysAgo);
    this.finishSale(sale, daysAgo);
  }

  /** Now and then a sale is made at a loss, and on the items of another profit and loss cancel out. */
  private margin(bill: number, item: number): number {
    if (bill % 23 === 0) return -35;
    if (bill % 29 === 0) return 0;
    return this.random.between(3, 18) * 5 + (item % 2 ? 0.5 : 0);
  }

  private sale(
    day: string,
    daysAgo: number,
    project: Project,
    rest: Pick<NewSale, 'SubType' | 'items'> & Partial<NewSale>,
  ): SalesBill {
    const bill = sell(this.books, {
      ...this.head(day, daysAgo),
      CustomerId: project.customer,
      ProjectId: project.value,
      CompanyId: project.company,
      TeamId: project.team,
      Seller: this.random.pick(this.members).UserUnid,
      Responsibility: this.random.between(1, 3),
      IsNeedInvoice: this.random.flag(0.8),
      IsHasStock: this.random.flag(0.2),
      IsAttachmentReceipt: this.random.flag(0.4),
      // The other sample company hasn't got round to what came today.
      ...(daysAgo === 0 && findFirm(project.customer)!.tenant && ON_ITS_WAY),
      ...rest,
    });
    this.weigh(bill);
    return bill;
  }

  private finishSale(bill: SalesBill, daysAgo: number): void {
    const partner = findFirm(bill.CustomerId)!;
    if (hasArrived(bill) || !partner.tenant) this.sign(bill);
    if (bill.ReceiptDate === null) bill.IsAttachmentReceipt = 0;
    if (partner.tenant) return this.passOn(bill, partner.tenant, daysAgo);
    if (daysAgo >= EXCHANGE_DAYS) return;
    this.exchange('sales', bill, { From: this.self, To: bill.CustomerId }, bill.Seller);
    if (this.random.flag(0.8)) this.exchange('purchase', bill, { From: bill.CustomerId, To: this.self }, bill.Seller);
  }

  /** The other sample company finds what it is sent, takes in what has arrived, and tells what it has bought. */
  private passOn(sale: SalesBill, tenant: number, daysAgo: number): void {
    const { platform } = this.books;
    const partner = booksOf(platform, tenant);
    const sent = sendSale(this.books, sale)!;
    this.sendPapers(sent, sale.Id);
    if (!hasArrived(sale)) return;
    const { IsAudit, IsReaudit, AuditDate, State } = sale;
    const bought = takeIn(partner, sent, {
      ...this.head(sale.BilledDate, daysAgo),
      ...{ IsAudit, IsReaudit, AuditDate, State },
      // The head names a legal body of the seller.
      CompanyId: bodiesOf(partner.company)[0].value,
      Buyer: 10001,
    });
    bought.items.forEach((item, index) => {
      const { AuditUnitNumber, AuditQuantity, AuditPrice, AuditAmount } = sale.items[index];
      Object.assign(item, { AuditUnitNumber, AuditQuantity, AuditPrice, AuditAmount });
    });
    noteProgress(platform, sent, { IsPurchaseAudit: true, AuditDate });
    const told = addExchangeBill(platform, {
      ...sent,
      Kind: 'purchase',
      From: sent.To,
      To: sent.From,
      BillNumber: bought.PurchaseBillNumber,
      ProjectName: '',
      SenderBillId: bought.Id,
      ReceiverBillId: sale.Id,
      SenderUser: bought.Buyer,
      ReceiverUser: sale.Seller,
      items: exchangeItems(platform, bought.items),
    });
    told.IsESignature = this.random.flag(0.6) === 1;
  }

  // ---- orders

  private takeOrder(day: string, daysAgo: number): void {
    const { books, random } = this;
    const project = this.pickProject(daysAgo);
    const isOpen = daysAgo > 0;
    const Seller = random.pick(this.members).UserUnid;
    const order = takeOrder(books, {
      SellDate: day,
      PlanDate: daysAfter(day, 20),
      CustomerId: project.customer,
      ProjectId: project.value,
      CompanyId: project.company,
      TeamId: project.team,
      Seller,
      ContactPerson: project.ContactPerson,
      ContactPhone: project.ContactPhone,
      Address: project.Address,
      ProjectMode: project.ProjectMode,
      Responsible: project.Responsible,
      State: isOpen ? 3 : 1,
      items: Array.from({ length: random.between(1, 3) }, (_, index) => {
        const { Origin, ...goods } = this.goods(30, 80);
        return {
          ...goods,
          Origin: index === 0 ? `${Origin},${(Origin % ORIGINS.length) + 1}` : String(Origin),
          Price: goods.Price + 60,
          Quantity: tonsOf(goods.UnitNumber, goods.UnitWeight),
        };
      }),
    });
    if (order.Id % 7 === 0) order.TrdingOrderState = 5;
    if (!isOpen) return;
    this.buyForStock(day, daysAgo, order);
    if (daysAgo > 20) this.sellFromStock(day, daysAgo, order);
  }

  // ---- transport and papers

  private sendLorries(bill: Bill, PickUpName: string, DeliveryName: string): void {
    const { random } = this;
    if (!bill.IsAudit && random.flag(0.65)) return;
    const { platform } = this.books;
    const first = bill.Id * 3;
    const plate = (index: number) => `样A${String(10_000 + ((first + index) % 89_999))}`;
    const lorry = {
      Source: bill.Id % 2 ? 'StockEntryBill' : 'ShippingOrRecieving',
      PlanStartTime: `${bill.BilledDate} 08:30:00`,
      PlanEndTime: `${bill.BilledDate} 18:00:00`,
      PickUpName,
      DeliveryName,
      PickUpLongitude: 120.15 + (bill.Id % 9) / 100,
      PickUpLatitude: 30.28,
      DeliveryLongitude: 120.31,
      DeliveryLatitude: 30.2 + (bill.Id % 7) / 100,
    };
    for (const [index, item] of bill.items.entries()) {
      // Some items need three lorries, for which two drivers are known; the first of others has a second record.
      const isBig = (bill.Id + index) % 11 === 0;
      addLorries(platform, [item], {
        ...lorry,
        VehicleNumber: isBig ? [0, 1, 2].map(plate).join(',') : plate(index),
        DriverName: isBig ? '司机甲,司机乙' : `司机${'甲乙丙丁'[bill.Id % 4]}`,
        DriverTel: isBig ? '15400000501,15400000502' : `1540000050${(bill.Id % 4) + 1}`,
        DriverIDCard: isBig ? '样例证件甲,样例证件乙' : '样例证件甲',
      });
      if (index === 0 && bill.Id % 5 === 0) {
        const other = { VehicleNumber: plate(50), DriverName: '司机丁', DriverTel: '15400000504' };
        addLorries(platform, [item], { ...lorry, ...other });
      }
    }
  }

  private orderTransport(bill: PurchaseBill): void {
    const isHalf = bill.Id % 2 === 0;
    const order = ship(this.books, {
      BillId: bill.Id,
      BilledDate: bill.BilledDate,
      CreateTime: bill.CreateTime,
      SourceAddress: '样例市河东区钢材路8号',
      DestAddress: '样例市工程路2号',
      DestContacts: '孙工',
      DestTel: '15400000201',
      items: bill.items.map((item, index) => ({
        BillItemId: item.PurchaseBillItemId,
        UnitNumber: isHalf ? Math.ceil(item.UnitNumber / 2) : item.UnitNumber,
        VehicleNumber: bill.Id % 3 ? `样B${10_000 + bill.Id * 7 + index}` : '',
      })),
    });
    if (bill.IsAudit && bill.Id % 3) {
      order.SignDate = bill.BilledDate;
      order.IsReceip = bill.Id % 2;
      order.IsTransfered = bill.IsTransfered;
      order.IsWarranty = bill.IsWarranty;
      for (const item of order.items) {
        item.ReceiptUnitNumber = item.CheckOutUnitNumber = item.UnitNumber;
        item.ReceiptQuantity = item.CheckOutQuantity = item.Quantity;
      }
    }
  }

  /** An audited bill was weighed: the true figures stand beside the ordered ones. */
  private weigh(bill: Bill): void {
    if (!bill.IsAudit) return;
    for (const item of bill.items as (SalesItem | PurchaseItem)[]) {
      item.AuditUnitNumber = item.UnitNumber;
      item.AuditQuantity = rounded(item.Quantity * (1 + this.random.between(-4, 4) / 1000));
      item.AuditPrice = item.Price;
      item.AuditAmount = amountOf(item.AuditQuantity, item.AuditPrice);
    }
    if ('PurchaseBillNumber' in bill) receiveInFull(bill);
  }

  private sign(bill: SalesBill): void {
    const share = bill.IsAudit ? 1 : this.random.flag(0.3) / 2;
    if (share > 0) bill.ReceiptDate = bill.BilledDate;
    for (const item of bill.items) {
      item.ReceiptUnitNumber = item.CheckOutUnitNumber = Math.floor(item.UnitNumber * share);
      const tons = share === 1 ? item.Quantity : tonsOf(item.ReceiptUnitNumber, item.UnitWeight);
      item.ReceiptQuantity = item.CheckOutQuantity = tons;
    }
  }

  /** A bill that goes to a partner elsewhere, or comes from there. */
  private exchange(
    Kind: ExchangeBill['Kind'],
    bill: Bill,
    parties: Pick<ExchangeBill, 'From' | 'To'>,
    user: number,
  ): void {
    const { platform } = this.books;
    const isSent = parties.From === this.self;
    // Now and then a bill has come for which nobody has made an own one yet: it is about other goods.
    const isNew = !isSent && bill.Id % 9 === 0;
    const isReceived = !isNew && hasArrived(bill);
    const outsideId = 70_000 + bill.Id;
    const ownNumber = 'SellBillNumber' in bill ? bill.SellBillNumber : bill.PurchaseBillNumber;
    const made = addExchangeBill(platform, {
      Kind,
      ...parties,
      BillNumber: isSent ? ownNumber : `${Kind === 'sales' ? 'XS' : 'CG'}${ownNumber.slice(2, 8)}${outsideId}`,
      BilledDate: bill.BilledDate,
      ProjectName: this.projects.find((one) => one.value === bill.ProjectId)?.text ?? '',
      SenderBillId: isSent ? bill.Id : outsideId,
      ReceiverBillId: isSent ? (isReceived ? outsideId : null) : isNew ? null : bill.Id,
      SenderUser: isSent ? user : 20_001,
      ReceiverUser: isSent ? 20_001 : user,
      IsReceiveGoods: isReceived,
      IsPurchaseAudit: isReceived && bill.IsAudit === 1,
      AuditDate: isReceived ? bill.AuditDate : null,
      ReceiptDate: isNew ? null : 'ReceiptDate' in bill ? bill.ReceiptDate : bill.BilledDate,
      State: bill.State,
      items: exchangeItems(
        platform,
        isNew ? bill.items.map((item) => ({ ...item, SN: nextId({ platform }, 'goods') })) : bill.items,
      ),
    });
    this.sendPapers(made, bill.Id);
  }

  /** Some bills are signed, passed on, or invoiced: by the same number on all that speak of one deal. */
  private sendPapers(bill: ExchangeBill, ownId: number): void {
    bill.IsESignature = this.random.flag(0.6) === 1;
    if (ownId % 12 === 0) bill.CopyTo = this.projects[0].customer;
    if (ownId % 5 < 2) bill.ExchangeInvoiceNumber = `FP${bill.BilledDate.slice(2, 10).replaceAll('-', '')}${ownId}`;
  }

  // ---- money

  /** Most old bills are paid. Of the first customers and suppliers one owes nothing, one has paid too much, one owes little. */
  settle(): void {
    const today = dayOf(this.books.platform);
    for (const bill of salesBills(this.books)) {
      // The other sample company pays for itself.
      if (hasArrived(bill) && !findFirm(bill.CustomerId)!.tenant) this.payLater(collect, bill, today);
    }
    for (const bill of purchaseBills(this.books)) this.payLater(payPurchase, bill, today);
    const customers = [...new Set(this.projects.map((one) => one.customer))];
    const rests = [0, -50_000, 6800.5];
    rests.forEach((rest, index) => {
      this.payUpTo('in', salesBills(this.books), 'CustomerId', customers[index], rest);
      this.payUpTo('out', purchaseBills(this.books), 'SupplierId', this.suppliers[index].value, rest);
    });
  }

  private payLater(payFor: typeof collect, bill: Bill, today: string): void {
    const Day = daysAfter(bill.BilledDate, this.random.between(5, 40));
    if (Day <= today && !this.random.flag(0.15)) payFor(this.books, bill.Id, Day);
  }

  /** Pays project by project, so that balances by customer and by project add up to the same. */
  private payUpTo<Key extends 'CustomerId' | 'SupplierId', B extends Bill & Record<Key, number>>(
    Kind: 'in' | 'out',
    bills: readonly B[],
    party: Key,
    SettlementId: number,
    rest: number,
  ): void {
    const own = bills.filter((one) => one[party] === SettlementId);
    const accounts = new Map(own.map((one) => [`${one.ProjectId} ${one.CompanyId}`, one]));
    const payFor = Kind === 'in' ? collect : payPurchase;
    let open = rest;
    for (const { ProjectId, CompanyId } of accounts.values()) {
      const isMeant = (one: { ProjectId: number | null; CompanyId: number }) =>
        one.ProjectId === ProjectId && one.CompanyId === CompanyId;
      const owed = sumOf(own.filter(isMeant), totalOf);
      const isPaid = new Set(payments(this.books).map((one) => one.Kind === Kind && one.BillId));
      const unpaid = own.filter((one) => isMeant(one) && hasArrived(one) && !isPaid.has(one.Id));
      // Who owes a little has paid a part of his last bill.
      for (const bill of open > 0 ? unpaid.slice(0, -1) : unpaid)
        payFor(this.books, bill.Id, dayOf(this.books.platform));
      const paid = payments(this.books).filter((one) => one.SettlementId === SettlementId && isMeant(one));
      const Amount = rounded(owed - sumOf(paid, (one) => one.Amount) - open);
      open = 0;
      if (Amount !== 0) pay(this.books, { Kind, SettlementId, Amount, ProjectId, CompanyId });
    }
  }

  // ---- what a bill is made of

  private readonly turns = new Map<readonly unknown[], number>();

  /** One after the other, so that each has its bills. */
  private next<T>(from: readonly T[]): T {
    const turn = this.turns.get(from) ?? 0;
    this.turns.set(from, turn + 1);
    return from[turn % from.length];
  }

  /** Every sixth sale goes to the other sample company; a closed project has old bills alone. */
  private pickProject(daysAgo: number): Project {
    const partner = this.projects.at(-1)!;
    if (this.random.next() < 1 / 6) return partner;
    const project = this.next(this.projects);
    return project.IsDisabled && daysAgo < 60 ? this.next(this.projects) : project;
  }

  private head(BilledDate: string, daysAgo: number) {
    const { random } = this;
    const { platform } = this.books;
    const IsAudit = daysAgo > AUDIT_DAYS ? 1 : random.flag(0.6);
    return {
      BilledDate,
      CreateTime: pastTime(platform, BilledDate, `09:${random.between(10, 59)}:00`),
      CompanyId: this.next(this.bodies).value,
      TeamId: random.pick(TEAMS).value,
      TransportorId: random.between(1, 3),
      State: IsAudit ? 3 : daysAgo > 0 ? 2 : random.between(1, 2),
      IsAudit,
      IsReaudit: IsAudit && random.flag(0.6),
      AuditDate: IsAudit ? pastTime(platform, BilledDate, '17:30:00') : null,
      IsTransfered: random.flag(0.5),
      IsWarranty: random.flag(0.5),
      Memo: random.flag(0.2) ? '请提前一小时联系收货人' : '',
    };
  }

  /** One kind of steel with pieces and a price, which often ends in a 5. */
  private goods(fewest: number, most: number): Goods & { UnitNumber: number; Price: number } {
    const { random } = this;
    const product = random.pick(PRODUCTS);
    const size = random.pick(SPECIFICATIONS.filter((one) => one.parentvalue === product.value));
    const material = random.pick(product.materials);
    const isHeavy = size.unitWeight > 10;
    return {
      ProductNameId: product.value,
      SpecificationsId: size.value,
      MaterialId: MATERIALS.find((one) => one.text === material)!.value,
      Origin: random.pick(ORIGINS).value,
      Length: size.length,
      UnitWeight: size.unitWeight,
      UnitNumber: isHeavy ? random.between(4, 12) : random.between(fewest, most),
      Price: product.price + random.between(-16, 16) * 5,
    };
  }
}
