/*
 * Makes up the sales and purchase rows of a sample company and turns such rows into the shape they
 * have after being sent. One random source, created from the company's id, feeds every choice, so
 * the order of the draws is part of the result: a draw added or moved changes what comes after it.
 * For each bill the shared head and the partners are drawn first, then each item draws its goods,
 * and the bill's own item function adds ids and, for sales, the signed figures. The functions for
 * sent bills only read finished rows and draw nothing.
 */
import type { Row } from '../erp/query';
import { SAMPLE_ACCOUNTS } from './accounts';
import type { SampleCompany } from './companies';
import { SampleRandom } from './random';
import {
  BOOK_COMPANIES,
  CATEGORIES,
  CUSTOMERS,
  LOGISTICS,
  MATERIALS,
  ORIGINS,
  PRODUCTS,
  PROJECTS,
  SPECIFICATIONS,
  SUPPLIERS,
  TEAMS,
  WAREHOUSES,
} from './steel';

/** Trading tables of one company, one row per bill item: what belongs to the bill stands on each of its rows. */
export interface TradeTables {
  sales: Row[];
  purchases: Row[];
}

/**
 * Bills per table, not per company. Spread over DAYS they lie 150 / 240 = 0.625 days apart before
 * rounding, so some days have two bills and others one.
 */
const BILLS = 240;
const DAYS = 150;

/** The same bills at every start, save that the newest are always of today. */
export function createTradeTables(company: SampleCompany): TradeTables {
  const random = new SampleRandom(company.CompanyInfoID);
  // Only accounts that belong to this company may appear as seller or buyer on its bills.
  const members = SAMPLE_ACCOUNTS.filter((one) => one.companies.some(({ id }) => id === company.CompanyInfoID));
  const maker = new BillMaker(random, members);
  // Sales are made before purchases from the same random source, so swapping the two calls would
  // change both tables.
  return { sales: maker.bills(maker.salesBill), purchases: maker.bills(maker.purchaseBill) };
}

class BillMaker {
  constructor(
    private readonly random: SampleRandom,
    private readonly members: readonly { UserUnid: number; TrueName: string }[],
  ) {}

  /** Oldest first; the rows of a bill stand together. */
  bills(create: (id: number, date: string) => { bill: Row; item: (item: Row, index: number) => Row }): Row[] {
    // The index counts up while the age counts down: bill 1 is round(239 / 240 * 150) = 149 days
    // old, bill 239 is one day old and bill 240 is of today.
    return Array.from({ length: BILLS }, (_, index) => {
      const { bill, item } = create(index + 1, this.day(Math.round(((BILLS - 1 - index) / BILLS) * DAYS)));
      const count = this.random.between(1, 6);
      return Array.from({ length: count }, (_, position) => {
        // The audit state belongs to the whole bill, so all its items are either weighed or not.
        const goods = this.goods(bill['IsAudit']);
        // Later spreads win on equal names. The item function comes last and gets the goods,
        // because the signed figures are worked out from them.
        return { ...bill, ...goods, ...item(goods, position) };
      });
    }).flat();
  }

  /**
   * An arrow function held in a field, because it is handed to bills() as a bare value and must
   * keep its `this`. The same goes for purchaseBill.
   */
  salesBill = (Id: number, BilledDate: string) => {
    const { random } = this;
    const project = random.pick(PROJECTS);
    // The customer follows from the project instead of being drawn, so the two agree on every
    // bill. The lookup cannot miss, as PROJECTS takes its customer numbers from the length of
    // CUSTOMERS.
    const customer = CUSTOMERS.find((one) => one.value === project.customer)!;
    const seller = random.pick(this.members);
    // Numbered from 1 like the SellBillType list, hence the `SubType - 1` when its text is looked
    // up; 2 also makes the bill direct.
    const SubType = random.between(1, 2);
    const number = billNumber('XS', BilledDate, Id);
    const bill = {
      ...this.head(Id, BilledDate),
      SellBillNumber: number,
      SearchTextR: [number, customer.fullName, project.text, seller.TrueName].join(' '),
      CustomerId: customer.value,
      CustomerName: customer.fullName,
      CustomerShortName: customer.text,
      ProjectId: project.value,
      ProjectName: project.text,
      ProjectShortName: project.text,
      ShippingAddress: project.Address,
      Seller: seller.UserUnid,
      SellerName: seller.TrueName,
      SubType,
      Type: SubType,
      TypeName: CATEGORIES['SellBillType'][SubType - 1].text,
      IsDirect: SubType === 2 ? 1 : 0,
      Responsibility: random.pick(CATEGORIES['Responsibility']).value,
      IsAttachmentReceipt: random.flag(0.4),
      IsHasStock: random.flag(0.2),
      IsNeedInvoice: random.flag(0.8),
      SellOrderId: null,
      SellOrderNumber: '',
      PurchaseSourceWarehouseId: null,
      SupplierId: null,
    };
    // Item ids are the bill's id times ten plus the position: the third item of bill 12 is 122.
    // They stay unique only while a bill has at most ten items.
    const item = (goods: Row, index: number) => ({
      SellBillItemId: Id * 10 + index,
      SN: Id * 10 + index,
      PIDItemPurchase: 1,
      StockId: Id * 10 + index,
      StockNum: `K${Id * 10 + index}`,
      ...this.signed(bill.ReceiptQuantityStare, goods),
    });
    return { bill, item };
  };

  /**
   * Unlike on a sales bill, the partner here is drawn independently of the project.
   */
  purchaseBill = (Id: number, BilledDate: string) => {
    const { random } = this;
    const project = random.pick(PROJECTS);
    const supplier = random.pick(SUPPLIERS);
    const buyer = random.pick(this.members);
    const number = billNumber('CG', BilledDate, Id);
    const takeGoods = random.pick(CATEGORIES['Responsibility']);
    const bill = {
      ...this.head(Id, BilledDate),
      PurchaseBillNumber: number,
      SearchText: [number, supplier.fullName, project.text, buyer.TrueName].join(' '),
      SupplierId: supplier.value,
      SupplierName: supplier.fullName,
      SupplierAbbreviation: supplier.text,
      ProjectId: project.value,
      ProjectName: project.text,
      ProjectShortName: project.text,
      Buyer: buyer.UserUnid,
      BuyerName: buyer.TrueName,
      Type: random.between(1, 2),
      TakeGoodsType: takeGoods.value,
      TakeGoodsTypeText: takeGoods.text,
      SourceWarehouseName: `${supplier.text}成品库`,
      IsReceipt: random.flag(0.4),
      IsReturn: 0,
    };
    // Needs nothing from the goods: purchase rows get no signed quantities, only ids, a position
    // counted from 1 and the bill's delivery flag as the vehicle count.
    const item = (_: Row, index: number) => ({
      PurchaseBillItemId: Id * 10 + index,
      PurchaseBillItemSN: index + 1,
      PurchaseBillItemTN: index + 1,
      BillCenterVehicleDataCount: bill.IsDeliver,
    });
    return { bill, item };
  };

  /** What sales and purchase bills have in common. */
  private head(Id: number, BilledDate: string) {
    const { random } = this;
    const company = random.pick(BOOK_COMPANIES);
    const team = random.pick(TEAMS);
    const transportor = random.pick(LOGISTICS);
    // The audit decides the rest of the progress: an audited bill is also delivered, fully signed
    // and in state 3. One not audited is in state 1 or 2, and can be signed in part only if it was
    // delivered.
    const IsAudit = random.flag(0.6);
    const IsDeliver = IsAudit ? 1 : random.flag(0.5);
    return {
      Id,
      BilledDate,
      CreateTime: `${BilledDate} 09:${String(random.between(10, 59))}:00`,
      CompanyId: company.value,
      CompanyName: company.text,
      TeamId: team.value,
      TeamName: team.text,
      TransportorId: transportor.value,
      TransportorName: transportor.text,
      State: IsAudit ? 3 : random.between(1, 2),
      IsAudit,
      IsReaudit: IsAudit && random.flag(0.3),
      AuditDate: IsAudit ? `${BilledDate} 17:30:00` : null,
      IsDeliver,
      IsTransfered: IsDeliver && random.flag(0.8),
      IsWarranty: random.flag(0.5),
      /** 1 not signed, 2 in part, 3 signed. */
      ReceiptQuantityStare: IsAudit ? 3 : IsDeliver ? random.between(1, 2) : 1,
      ReceiptDate: IsAudit ? BilledDate : null,
      DocCount: random.between(0, 4),
      Memo: random.flag(0.2) ? '请提前一小时联系收货人' : '',
    };
  }

  /** One kind of steel with its weight and price; an audited item has the weighed figures beside the ordered ones. */
  private goods(isAudited: number): Row {
    const { random } = this;
    const product = random.pick(PRODUCTS);
    // Sizes are narrowed to the drawn product, since the same text can belong to several products
    // with different weights.
    const size = random.pick(SPECIFICATIONS.filter((one) => one.parentvalue === product.value));
    const materialName = random.pick(product.materials);
    const material = MATERIALS.find((one) => one.text === materialName)!;
    const origin = random.pick(ORIGINS);
    const warehouse = random.pick(WAREHOUSES);
    // Pieces above ten tons, which here are the coils, come in ones to fours; lighter ones in
    // larger numbers.
    const UnitNumber = size.unitWeight > 10 ? random.between(1, 4) : random.between(2, 40);
    const Quantity = round(UnitNumber * size.unitWeight, 3);
    const Price = product.price + random.between(-8, 8) * 10;
    // The weighed tonnage is up to 0.4 percent off the ordered one: 10 pieces of 2.664 t are 26.64
    // t, and with a draw of 4 they weigh 26.747 t. It is drawn for unaudited items too, which then
    // show 0.
    const weighed = round(Quantity * (1 + random.between(-4, 4) / 1000), 3);
    return {
      ProductNameId: product.value,
      ProductName: product.text,
      SpecificationsId: size.value,
      SpecificationName: size.text,
      Length: size.length,
      MaterialId: material.value,
      MaterialName: material.text,
      Origin: origin.value,
      OriginName: origin.text,
      PickWarehouseId: warehouse.value,
      PickWarehouseName: warehouse.text,
      SourceWarehouse: warehouse.text,
      Unit: '件',
      UnitCount: 1,
      UnitWeight: size.unitWeight,
      UnitNumber,
      Quantity,
      Price,
      NetPrice: Price - 20,
      FloatSellPrict: 20,
      Amount: round(Quantity * Price, 2),
      AuditUnitNumber: isAudited ? UnitNumber : 0,
      AuditQuantity: isAudited ? weighed : 0,
      AuditPrice: isAudited ? Price : 0,
      AuditAmount: isAudited ? round(weighed * Price, 2) : 0,
      VehicleNumber: '',
    };
  }

  /**
   * Full signing takes over the ordered tonnage, not the weighed one. Signing in part counts half
   * the pieces, rounded down: of 5 pieces at 2.664 t, 2 are signed with 5.328 t. In state 1 both
   * figures are 0.
   */
  private signed(state: number, { UnitNumber, Quantity, UnitWeight }: Row): Row {
    const pieces = state === 3 ? UnitNumber : state === 2 ? Math.floor(UnitNumber / 2) : 0;
    const tons = state === 3 ? Quantity : round(pieces * UnitWeight, 3);
    return {
      ReceiptUnitNumber: pieces,
      ReceiptQuantity: tons,
      CheckOutUnitNumber: pieces,
      CheckOutQuantity: tons,
      ReceiptMemo: '',
    };
  }

  /**
   * Going back past the first of a month works because setDate rolls over. The parts are read in
   * local time; toISOString would give the UTC day, which can be another one near midnight.
   */
  private day(daysAgo: number): string {
    const date = new Date();
    date.setDate(date.getDate() - daysAgo);
    return [date.getFullYear(), date.getMonth() + 1, date.getDate()]
      .map((part) => String(part).padStart(2, '0'))
      .join('-');
  }
}

/**
 * Kind, two digits each for year, month and day, then the id padded to four digits, so bill 7 ends
 * in 0007.
 */
const billNumber = (kind: string, date: string, id: number): string =>
  `${kind}${date.slice(2).replaceAll('-', '')}${String(id).padStart(4, '0')}`;

/**
 * toFixed returns text, so it is turned back into a number, which also drops trailing zeros.
 */
const round = (value: number, places: number): number => Number(value.toFixed(places));

/** A sales bill as it was sent to the customer through the exchange: the delivered figures have names of their own. */
export const asSentSalesBill = (row: Row): Row => ({
  ...asSentBill(row),
  BillNumber: row['SellBillNumber'],
  BillNumberValue: row['Id'],
  CustomerValue: row['CustomerId'],
});

/**
 * SN is set here from the item id, because purchase rows carry none; sales rows already have
 * theirs.
 */
export const asSentPurchaseBill = (row: Row): Row => ({
  ...asSentBill(row),
  BillNumber: row['PurchaseBillNumber'],
  BillNumberValue: row['Id'],
  SupplierValue: row['SupplierId'],
  SN: row['PurchaseBillItemId'],
});

/**
 * Keeps all fields of the row and adds the copies beside them. The attachment flag has different
 * names on sales and purchase rows; `??` falls through only when the sales name is absent, so a 0
 * there stays 0.
 */
function asSentBill(row: Row): Row {
  // Turns the signing state into flags: state 2 sets both signature flags but not the payment,
  // state 3 sets all three.
  const isLater = (step: number) => (row['ReceiptQuantityStare'] >= step ? 1 : 0);
  return {
    ...row,
    DFProductName: row['ProductName'],
    DFSpecificationName: row['SpecificationName'],
    DFLength: row['Length'],
    DFMaterialName: row['MaterialName'],
    DFOriginName: row['OriginName'],
    DFPrice: row['Price'],
    DFUnitNumber: row['UnitNumber'],
    DFUnitWeight: row['UnitWeight'],
    DFQuantity: row['Quantity'],
    DFAmount: row['Amount'],
    IsReceipt: row['IsAttachmentReceipt'] ?? row['IsReceipt'],
    IsExchangeESignature: isLater(2),
    IsESignature: isLater(2),
    IsPaymentOut: isLater(3),
    IsPurchaseAudit: row['IsAudit'],
    IsInvoice: row['IsReaudit'],
    ExchangeInvoiceNumber: '',
    TenantName: row['CompanyName'],
    ReUserName: '收货人',
    ReUserNumber: '15400000301',
    CopyTenantNames: '',
    CopyUserName: '',
  };
}
