/*
 * Makes up the orders that a company's own fleet drives and turns them into rows for the views.
 * Each order gets a head and one to four lines of goods, and orders that have been sent also get
 * lorries, registered on the platform for those goods. The row functions read the orders back,
 * find plates by the SN of a line and put names beside the ids. All draws come from one generator
 * per company, so a draw added, dropped or moved changes what is made after it.
 */
import { dayOf } from './day';
import { addLorries } from './deals';
import { tonsOf } from './figures';
import { findFirm } from './firms';
import { goodsNames, type Goods, MATERIALS, ORIGINS, PRODUCTS, SPECIFICATIONS } from './goods';
import { WAREHOUSES } from './lists';
import { findProject, projectsOf } from './projects';
import { SampleRandom } from './random';
import { receiptState } from './sales-bills';
import { type Books, companyTable, nextId } from './table';
import { platesOfGoods } from './vehicles';
import { viewRow } from './view-row';

export interface FleetItem extends Goods {
  Id: number;
  /** Number and line of the goods, see `vehicles.ts`. */
  SN: number;
  TN: number;
  /**
   * The text of the warehouse, not its id; all lines of one order share it.
   */
  ShippWarehouse: string;
  UnitNumber: number;
  Quantity: number;
  /**
   * Receipts are all or nothing here: the full pieces and tons once the order is signed, otherwise
   * 0.
   */
  ReceiptUnitNumber: number;
  ReceiptQuantity: number;
  ReceiptMemo: string;
}

/** An order that the company's own fleet drives for a customer. */
export interface FleetOrder {
  Id: number;
  OrderNumber: string;
  BillDate: string;
  CreateTime: string;
  /** The customer, see `firms.ts`, and the project. */
  CustomerId: number;
  ProjectId: number;
  GetGoodsAddress: string;
  ReceiptAddress: string;
  /** Who receives the goods. */
  ReceiptMain: string;
  Telephone: string;
  /** The reported driver. */
  Responsible: string;
  ResponsibleTel: string;
  Memo: string;
  IsReceip: number;
  IsTransfered: number;
  IsWarranty: number;
  items: FleetItem[];
}

const DAYS = 60;

/** One or two orders a day, the newest last. Those of earlier days have their lorries, most of them are signed. */
export const fleetOrders = companyTable<FleetOrder>((books) => {
  // Without this flag the table is empty; `completeBills` takes the last order, so it needs a
  // company that has the flag.
  if (!books.company.orders.fvnt) return [];
  const random = new SampleRandom(books.company.CompanyInfoID);
  const orders: FleetOrder[] = [];
  // Counting down to 0 makes the ids rise with the dates and leaves an order of today at the end.
  for (let daysAgo = DAYS; daysAgo >= 0; daysAgo--) {
    const count = daysAgo === 0 ? 4 : random.between(1, 2);
    for (let index = 0; index < count; index++) orders.push(makeOrder(books, random, daysAgo));
  }
  return orders;
});

function makeOrder(books: Books, random: SampleRandom, daysAgo: number): FleetOrder {
  const Id = nextId(books, 'fleet order', 11_001);
  const BillDate = dayOf(books.platform, daysAgo);
  const project = random.pick(projectsOf(books.company));
  const warehouse = random.pick(WAREHOUSES);
  // Orders of today are never sent, and the check of the day comes first, so no draw is spent on
  // them.
  const isSent = daysAgo > 0 && random.flag(0.8) === 1;
  // Signing needs a sent order at least four days old.
  const isSigned = isSent && daysAgo > 3 && random.flag(0.8) === 1;
  const items = Array.from({ length: random.between(1, 4) }, (_, index) =>
    makeItem(books, random, { index, isSigned, ShippWarehouse: warehouse.text }),
  );
  // One index picks both name and phone, so they stay a pair: 2 gives 司机丙 and a number ending in
  // 3.
  const driver = isSent ? random.between(0, 3) : 0;
  // With Id 11001 the order number ends in 1001 and the time is 08:11, as 10 + 11001 % 50 is 11.
  // The minutes stay between 10 and 59, so they need no padding.
  const order: FleetOrder = {
    Id,
    OrderNumber: `CD${BillDate.slice(2).replaceAll('-', '')}${String(Id).slice(-4)}`,
    BillDate,
    CreateTime: `${BillDate} 08:${10 + (Id % 50)}:00`,
    CustomerId: project.customer,
    ProjectId: project.value,
    GetGoodsAddress: warehouse.address,
    ReceiptAddress: project.Address,
    ReceiptMain: project.ContactPerson,
    Telephone: project.ContactPhone,
    Responsible: isSent ? `司机${'甲乙丙丁'[driver]}` : '',
    ResponsibleTel: isSent ? `1540000050${driver + 1}` : '',
    Memo: random.flag(0.2) ? '卸货前请电话联系收货人' : '',
    IsReceip: isSigned ? random.flag(0.7) : 0,
    IsTransfered: isSent ? random.flag(0.7) : 0,
    IsWarranty: isSent ? random.flag(0.5) : 0,
    items,
  };
  if (isSent) {
    const first = random.between(1, 400);
    // Neighbouring numbers, padded to five digits: 37 gives 样A00037 and 样A00038, of which one or
    // both are used.
    const plates = [first, first + 1].map((number) => `样A${String(number).padStart(5, '0')}`);
    addLorries(books.platform, items, {
      VehicleNumber: plates.slice(0, random.between(1, 2)).join(','),
      DriverName: order.Responsible,
      DriverTel: order.ResponsibleTel,
      Source: 'FleetOrder',
      PlanStartTime: `${BillDate} 09:00:00`,
      PlanEndTime: `${BillDate} 18:00:00`,
      PickUpName: warehouse.text,
      DeliveryName: project.text,
    });
  }
  return order;
}

function makeItem(
  books: Books,
  random: SampleRandom,
  { index, isSigned, ShippWarehouse }: { index: number; isSigned: boolean; ShippWarehouse: string },
): FleetItem {
  const product = random.pick(PRODUCTS);
  const size = random.pick(SPECIFICATIONS.filter((one) => one.parentvalue === product.value));
  // Takes the first match in the order of `MATERIALS`, without a draw, so a product has the same
  // material on every order. A match exists because `MATERIALS` is built from the products.
  const material = MATERIALS.find((one) => product.materials.includes(one.text))!;
  const UnitNumber = random.between(2, 40);
  const Quantity = tonsOf(UnitNumber, size.unitWeight);
  // SN is drawn for the platform, not for one company's books, because plates are looked up by SN
  // across the platform.
  return {
    Id: nextId(books, 'fleet item', 12_001),
    SN: nextId({ platform: books.platform }, 'goods', 30_001),
    TN: index + 1,
    ProductNameId: product.value,
    SpecificationsId: size.value,
    MaterialId: material.value,
    Origin: random.pick(ORIGINS).value,
    Length: size.length,
    UnitWeight: size.unitWeight,
    ShippWarehouse,
    UnitNumber,
    Quantity,
    ReceiptUnitNumber: isSigned ? UnitNumber : 0,
    ReceiptQuantity: isSigned ? Quantity : 0,
    ReceiptMemo: '',
  };
}

const headOf = (order: FleetOrder) => ({
  ...order,
  ReceiptCompany: findFirm(order.CustomerId)?.text ?? '',
  CustCompanyName: findFirm(order.CustomerId)?.text ?? '',
  Project: findProject(order.ProjectId)?.text ?? '',
});

/** One row for an order. */
export const fleetHeads = (books: Books) => fleetOrders(books).map(headOf);

/** The list has a row for each warehouse line of an order, with the tons of that line. */
export function fleetRows(books: Books) {
  const plates = platesOfGoods(books.platform);
  return fleetOrders(books).flatMap((order) => {
    const { items } = order;
    // Worked out for the order as a whole: one line with a lorry marks every row of that order as
    // delivered.
    const state = {
      IsDeliver: items.some((one) => plates.has(one.SN)) ? 1 : 0,
      IsReceiptQuantity: receiptState(items) === 3 ? 1 : 0,
    };
    return items.map(({ Quantity }) => viewRow(headOf(order), state, { SumQuantity: Quantity }));
  });
}

/** Plates come with either comma. */
export function fleetItemRows(books: Books) {
  const plates = platesOfGoods(books.platform);
  return fleetOrders(books).flatMap((order) =>
    order.items.map((item) => {
      const { ProductName, SpecificationName, MaterialName, OriginName } = goodsNames(item);
      const own = plates.get(item.SN) ?? '';
      // Odd SNs get the full-width comma, even ones the plain comma, so whoever splits this column
      // must accept both.
      return viewRow({ FleetOrderId: order.Id }, item, {
        ProductName_Text: ProductName,
        Specifications_Text: SpecificationName,
        Material_Text: MaterialName,
        Origin_Text: OriginName,
        Length_Text: item.Length,
        DtlName: [ProductName, SpecificationName, MaterialName, OriginName].join('/'),
        VehicleVesselNumber: item.SN % 2 ? own.replaceAll(',', '，') : own,
      });
    }),
  );
}
