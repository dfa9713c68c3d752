import type { Platform } from '../server';
import { SAMPLE_ACCOUNTS } from './accounts';
import { buy, type NewSale, pay, addLorries, sell, ship, takeOrder } from './deals';
import { dayOf, daysAfter } from './day';
import { addExchangeBill, type ExchangeBill, exchangeItems } from './exchange-bills';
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
import { type Books, booksOf } from './table';

const DAYS = 150;
/** So long bills are exchanged with partners. */
const EXCHANGE_DAYS = 45;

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

const totalOf = ({ items }: { items: readonly { Amount: number }[] }): number => sumOf(items, (one) => one.Amount);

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
      for (const item of bill.items) item.ReceiptUnitNumber = Math.floor(item.UnitNumber / 2);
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
      ...rest,
    });
    this.weigh(bill);
    return bill;
  }

  private finishSale(bill: SalesBill, daysAgo: number): void {
    this.sign(bill);
    const partner = findFirm(bill.CustomerId)!;
    if (partner.tenant) return this.passOn(bill, partner.tenant, daysAgo);
    if (daysAgo >= EXCHANGE_DAYS) return;
    this.exchange('sales', bill, { From: this.self, To: bill.CustomerId }, bill.Seller);
    if (this.random.flag(0.8)) this.exchange('purchase', bill, { From: bill.CustomerId, To: this.self }, bill.Seller);
  }

  /** The other sample company receives what it is sent, and buys it; what came today still waits for it. */
  private passOn(sale: SalesBill, tenant: number, daysAgo: number): void {
    const partner = booksOf(this.books.platform, tenant);
    const parties = { From: this.self, To: sale.CustomerId };
    const isReceived = daysAgo > 0;
    const purchase =
      isReceived &&
      buy(partner, {
        ...this.head(sale.BilledDate, daysAgo),
        Type: STOCK_PURCHASE,
        SupplierId: this.self,
        CompanyId: bodiesOf(partner.company)[0].value,
        Buyer: 10001,
        items: sale.items.map(({ SN, TN, UnitNumber, Quantity, Price, ...item }) => {
          const { ProductNameId, SpecificationsId, MaterialId, Origin, Length, UnitWeight } = item;
          const goods = { ProductNameId, SpecificationsId, MaterialId, Origin, Length, UnitWeight };
          return { ...goods, SN, TN, UnitNumber, Quantity, Price };
        }),
      });
    this.exchange('sales', sale, parties, sale.Seller, purchase ? purchase.Id : null);
    if (purchase) {
      this.weigh(purchase);
      this.exchange('purchase', purchase, { From: parties.To, To: parties.From }, purchase.Buyer, sale.Id);
    }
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
      if ('PurchaseBillItemId' in item) item.ReceiptUnitNumber = item.UnitNumber;
    }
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

  /** `ownOfReceiver` is the bill that the receiver has made from it, where it keeps its books here. */
  private exchange(
    Kind: ExchangeBill['Kind'],
    bill: Bill,
    parties: Pick<ExchangeBill, 'From' | 'To'>,
    user: number,
    ownOfReceiver?: number | null,
  ): void {
    const { random } = this;
    const isSent = parties.From === this.self || ownOfReceiver !== undefined;
    const isSigned = random.flag(0.6) === 1;
    const outsideId = 70_000 + bill.Id;
    const isAccepted = bill.Id % 9 !== 0;
    const ownNumber = 'SellBillNumber' in bill ? bill.SellBillNumber : bill.PurchaseBillNumber;
    addExchangeBill(this.books.platform, {
      Kind,
      ...parties,
      CopyTo: bill.Id % 12 === 0 ? this.projects[0].customer : null,
      BillNumber: isSent ? ownNumber : `${Kind === 'sales' ? 'XS' : 'CG'}${ownNumber.slice(2, 8)}${outsideId}`,
      BilledDate: bill.BilledDate,
      ProjectName: this.projects.find((one) => one.value === bill.ProjectId)?.text ?? '',
      SenderBillId: isSent ? bill.Id : outsideId,
      ReceiverBillId: ownOfReceiver !== undefined ? ownOfReceiver : isSent ? outsideId : isAccepted ? bill.Id : null,
      SenderUser: isSent ? user : 20_001,
      ReceiverUser: isSent ? 20_001 : user,
      IsExchangeESignature: isSigned,
      IsESignature: isSigned,
      IsPaymentOut: random.flag(0.5) === 1,
      IsPurchaseAudit: bill.IsAudit === 1,
      IsInvoice: random.flag(0.4) === 1,
      IsReceiveGoods: ownOfReceiver !== null && random.flag(0.6) === 1,
      IsTransfered: bill.IsTransfered === 1,
      IsReceipt: random.flag(0.4) === 1,
      ExchangeInvoiceNumber: '',
      AuditDate: bill.AuditDate,
      ReceiptDate: bill.IsAudit ? bill.BilledDate : null,
      State: bill.State,
      items: exchangeItems(this.books.platform, bill.items),
    });
  }

  // ---- money

  /** Most old bills are paid. Of the first customers and suppliers one owes nothing, one has paid too much, one owes little. */
  settle(): void {
    const today = dayOf(this.books.platform);
    for (const bill of salesBills(this.books)) this.payLater('in', bill, bill.CustomerId, today);
    for (const bill of purchaseBills(this.books)) this.payLater('out', bill, bill.SupplierId, today);
    const customers = [...new Set(this.projects.map((one) => one.customer))];
    const rests = [0, -50_000, 6800.5];
    rests.forEach((rest, index) => {
      this.payUpTo('in', salesBills(this.books), 'CustomerId', customers[index], rest);
      this.payUpTo('out', purchaseBills(this.books), 'SupplierId', this.suppliers[index].value, rest);
    });
  }

  private payLater(Kind: 'in' | 'out', bill: Bill, SettlementId: number, today: string): void {
    const Day = daysAfter(bill.BilledDate, this.random.between(5, 40));
    if (Day > today || this.random.flag(0.15)) return;
    const Amount = totalOf(bill);
    pay(this.books, { Kind, SettlementId, Amount, Day, CompanyId: bill.CompanyId, ProjectId: bill.ProjectId });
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
    let open = rest;
    for (const { ProjectId, CompanyId } of accounts.values()) {
      const isMeant = (one: { ProjectId: number | null; CompanyId: number }) =>
        one.ProjectId === ProjectId && one.CompanyId === CompanyId;
      const owed = sumOf(own.filter(isMeant), totalOf);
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
    const IsAudit = random.flag(0.6);
    return {
      BilledDate,
      CompanyId: this.next(this.bodies).value,
      TeamId: random.pick(TEAMS).value,
      TransportorId: random.between(1, 3),
      State: IsAudit ? 3 : daysAgo > 0 ? 2 : random.between(1, 2),
      IsAudit,
      IsReaudit: IsAudit && random.flag(0.6),
      AuditDate: IsAudit ? `${BilledDate} 17:30:00` : null,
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
