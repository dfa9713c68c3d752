/*
 * Makes, changes, drops and signs sales bills, records their lorries and serves the queries for
 * their lists. A submit turns the sent JSON into a NewSale, lets the deals book it, adds the
 * lorries and then sends the bill to its customer; a drop cancels it and withdraws it again. Sales
 * from the stock and direct ones share these steps and are told apart by SubType, which has to
 * match the bill's own before it is changed or dropped.
 */
import { type Act, type ActCall, erp, query, refuse } from '../erp/erp';
import type { Row } from '../erp/query';
import {
  day,
  flag,
  type Head,
  neededOneOf,
  needRows,
  oneOf,
  readChoice,
  readDay,
  readFigure,
  readHead,
  readSteel,
  readText,
  text,
} from '../erp/sent';
import { cancelSale, changeSale, type NewSale, reportLorries, sell, signSale } from '../world/deals';
import { sendSale, withdrawSale } from '../world/exchange-bills';
import { bodiesOf, CARRIERS, customersOf, suppliersOf } from '../world/firms';
import { ORIGINS } from '../world/goods';
import { CATEGORIES, TEAMS, WAREHOUSES } from '../world/lists';
import { staffOf } from '../world/members';
import { projectsOf } from '../world/projects';
import { EVERYONE } from '../world/rights';
import { DIRECT_SALE, type SalesBill, salesBills, salesRows, STOCK_SALE } from '../world/sales-bills';
import { salesOrders } from '../world/sales-orders';
import { stockRows } from '../world/stock';
import type { Books } from '../world/table';

/**
 * Each field has the label for messages and its reader. The keys have to be those of NewSale,
 * since the result is spread into one. Choices are functions because customers, bodies, staff,
 * projects and orders depend on the company that calls.
 */
const HEAD: Head = {
  CustomerId: ['客户', neededOneOf(({ company }) => customersOf(company))],
  CompanyId: ['公司', neededOneOf(({ company }) => bodiesOf(company))],
  TeamId: ['业务组', neededOneOf(() => TEAMS)],
  Seller: ['业务员', neededOneOf(({ company }) => staffOf(company))],
  BilledDate: ['开单日期', day],
  ProjectId: ['工程', oneOf(({ company }) => projectsOf(company))],
  TransportorId: ['运输单位', oneOf(() => CARRIERS)],
  Responsibility: ['发运责任', oneOf(() => CATEGORIES['Responsibility'])],
  SellOrderId: ['销售订单', oneOf((books) => salesOrders(books).map(({ Id }) => ({ value: Id })))],
  IsNeedInvoice: ['是否乙单', flag],
  Memo: ['备注', text],
};

/** What the company has sold, by its head and its lines. */
const readSale = (
  call: ActCall,
  SubType: SalesBill['SubType'],
  toItem: (item: Row) => NewSale['items'][0],
): NewSale => ({
  ...readHead<Omit<NewSale, 'SubType' | 'items'>>(call, HEAD, call.json.sellBill),
  SubType,
  items: needRows(call.json.itemList).map(toItem),
});

/**
 * Copies four fields and drops whatever else a line sends, so the goods are named by their lot
 * alone.
 */
const stockSale = (call: ActCall): NewSale =>
  readSale(call, STOCK_SALE, ({ StockId, UnitNumber, Quantity, Price }) => ({ StockId, UnitNumber, Quantity, Price }));

/**
 * Optional figures are spread in only when sent, so that their keys are otherwise absent.
 * PurchasePrice is tested against undefined, which lets a price of 0 count, while a UnitWeight of
 * 0 is taken as not sent. The supplier is read from the first line only after readSale has passed
 * the list through needRows.
 */
const directSale = (call: ActCall): NewSale => ({
  ...readSale(call, DIRECT_SALE, (item) => ({
    ...readSteel(item),
    Origin: readChoice(item['Origin'], '产地', ORIGINS) ?? 0,
    ...(item['UnitWeight'] && { UnitWeight: readFigure(item['UnitWeight'], '件重') }),
    UnitCount: readFigure(item['UnitCount'], '支数'),
    UnitNumber: item['UnitNumber'],
    Quantity: item['Quantity'],
    Price: item['Price'],
    PickWarehouseId: readChoice(item['SourceWarehouseId'], '来源仓库', WAREHOUSES),
    ...(item['PurchasePrice'] !== undefined && { CostPrice: readFigure(item['PurchasePrice'], '采购价') }),
    ...(item['SellBillItemId'] && { SellBillItemId: readFigure(item['SellBillItemId'], '明细') }),
  })),
  // All lines have the same one.
  SupplierId: readChoice(call.json.itemList[0]['SupplierId'], '供应商', suppliersOf(call.company)),
});

/** A submit makes the bill or changes it, and its customer gets it. */
const submit =
  (read: (call: ActCall) => NewSale, save: (call: ActCall, sale: NewSale) => SalesBill): Act =>
  (call) => {
    // Content and plates are both read before anything is saved, so a value that a reader refuses
    // leaves no half-made bill.
    const content = read(call);
    const plates = needRows(call.json.itemList).map((item) => readText(item['VehicleNumber'], '车号'));
    const bill = save(call, content);
    // Plates belong to items by position, so the saved bill has to keep the order of the sent
    // lines. With plates "A1", "" and "B2", the first and third item get a lorry and the second is
    // passed over.
    bill.items.forEach((item, index) => {
      if (plates[index]) reportLorries(call, [item], { VehicleNumber: plates[index] });
    });
    sendSale(call, bill);
    return { Id: bill.Id };
  };

/**
 * The lookup comes first and refuses an unknown id, or a direct sale sent as one from the stock.
 */
const change = (call: ActCall, content: NewSale): SalesBill =>
  changeSale(call, needBill(call, call.json.sellBill.Id, content.SubType).Id, content);

const drop =
  (subType: SalesBill['SubType']): Act =>
  (call) => {
    // A missing sellBill gives the id NaN, which equals no bill's, so the call is refused like one
    // with an unknown id.
    const { Id } = needBill(call, call.json.sellBill?.Id, subType);
    // If cancelling throws, the withdrawal isn't reached and the customer's side stays as it was.
    cancelSale(call, Id);
    withdrawSale(call, Id);
  };

/** Sales from the stock and direct ones have rights of their own. */
function needBill(books: Books, id: unknown, subType?: SalesBill['SubType']): SalesBill {
  // Without a subType the bill is compared with its own, so both kinds fit.
  const bill = salesBills(books).find((one) => one.Id === Number(id) && (subType ?? one.SubType) === one.SubType);
  return bill ?? refuse('单据不存在');
}

function reportCars(call: ActCall, billId: unknown, cars: readonly Row[]): void {
  const { items } = needBill(call, billId);
  // All cars are matched and read before the first is booked. One unknown item among three refuses
  // the whole report instead of leaving two lorries behind.
  const reported = cars.map(({ Id, VehicleNumber, PlanStartTime }) => ({
    item: items.find((one) => one.SellBillItemId === Number(Id)) ?? refuse('明细不存在'),
    lorry: {
      VehicleNumber: readText(VehicleNumber, '车号'),
      ...(PlanStartTime && { PlanStartTime: readText(PlanStartTime, '发车时间') }),
    },
  }));
  // Booked one by one, because each item may have a plate and a start time of its own.
  for (const { item, lorry } of reported) reportLorries(call, [item], lorry);
}

/**
 * The same Submit act makes or changes a bill depending on its eact. Making and changing a sale
 * from the stock are separate rights, while a direct sale has one right for both and for dropping
 * it.
 */
export default erp('kvrp', {
  // Who reads what is exchanged asks with the same act.
  [EVERYONE]: { acts: { 'Sell.SellBill.Query': query } },
  'gp.MQSell': { views: { VSellBillPageList: salesRows, VSellBillList: salesRows } },
  'Sell.SellBill.Add': {
    acts: {
      'Sell.SellBill.Submit&eact=Sell.SellBill.Add': submit(stockSale, sell),
      'Base.Stock.Query': query,
    },
    views: { VStockWithOutKeepAll: stockRows },
  },
  'Sell.SellBill.Update': {
    acts: {
      'Sell.SellBill.Submit&eact=Sell.SellBill.Update': submit(stockSale, change),
      'Sell.SellBill.Delete': drop(STOCK_SALE),
      'Sell.SellBillUnSubmit.Delete': drop(STOCK_SALE),
    },
  },
  'Sell.SellBillDirect.Update': {
    acts: {
      'Sell.SellBillDirect.Submit&eact=Sell.SellBillDirect.Insert': submit(directSale, sell),
      'Sell.SellBillDirect.Submit&eact=Sell.SellBillDirect.Update': submit(directSale, change),
      'Sell.SellBillDirect.Delete': drop(DIRECT_SALE),
      'Sell.SellBillDirectUnSubmit.Delete': drop(DIRECT_SALE),
    },
  },
  'Sell.SellBill.Receipt': {
    acts: {
      'Sell.SellBill.Receipt': (call) => {
        const { sellBill, itemList } = call.json;
        signSale(call, Number(sellBill?.Id), readDay(sellBill?.ReceiptDate, '签收日期'), needRows(itemList));
      },
    },
  },
  'SellBill.EditVehicleNumber': {
    acts: {
      'SellBill.EditVehicleNumber': (call) => reportCars(call, call.json.BillIds?.[0], needRows(call.json.BillItems)),
      'Base.Sell.SaveVehicleNumbers': (call) => {
        // The older report screen knows its rows by the goods alone; those without an item's number change nothing.
        const cars = needRows(call.json.RegVehicleVesselNumberItemObjs).filter((one) => one['Id']);
        // Even if no row is left, the bill itself still has to exist.
        reportCars(call, call.json.BillId, cars);
      },
    },
  },
});
