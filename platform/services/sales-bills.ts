import { type ActCall, erp, query, refuse } from '../erp/erp';
import { cancelSale, changeSale, type NewSale, reportLorries, sell, signSale } from '../world/deals';
import { sendSale, withdrawSale } from '../world/exchange-bills';
import { SPECIFICATIONS } from '../world/goods';
import { DIRECT_SALE, type SalesBill, salesBills, salesRows, STOCK_SALE } from '../world/sales-bills';
import { stockRows } from '../world/stock';

type Sent = Record<string, string | number | null | undefined>;

interface SentBill {
  sellBill: Omit<NewSale, 'items'>;
  itemList: readonly Sent[];
}

const NEEDED = { CustomerId: '客户', CompanyId: '公司', TeamId: '业务组', Seller: '业务员' } as const;

function headOf({ sellBill, itemList }: SentBill): Omit<NewSale, 'items' | 'SubType'> {
  if (!sellBill || !itemList?.length) refuse('缺少单据明细');
  const missing = Object.entries(NEEDED).find(([name]) => !sellBill[name as keyof typeof NEEDED]);
  if (missing) refuse(`${missing[1]}不能为空`);
  return { ...sellBill, IsNeedInvoice: Number(sellBill.IsNeedInvoice) };
}

const stockSale = (json: SentBill): NewSale => ({
  ...headOf(json),
  SubType: STOCK_SALE,
  items: json.itemList.map((item) => ({
    StockId: Number(item['StockId']),
    UnitNumber: Number(item['UnitNumber']),
    Quantity: Number(item['Quantity']),
    Price: Number(item['Price']),
  })),
});

const directSale = (json: SentBill): NewSale => ({
  ...headOf(json),
  SubType: DIRECT_SALE,
  SupplierId: Number(json.itemList[0]['SupplierId']) || null,
  items: json.itemList.map((item) => {
    const size = SPECIFICATIONS.find((one) => one.value === Number(item['SpecificationsId'])) ?? refuse('规格不存在');
    return {
      ProductNameId: size.parentvalue,
      SpecificationsId: size.value,
      MaterialId: Number(item['MaterialId']),
      Origin: Number(item['Origin']),
      Length: String(item['Length'] ?? ''),
      UnitWeight: Number(item['UnitWeight'] ?? 0),
      UnitNumber: Number(item['UnitNumber']),
      Quantity: Number(item['Quantity']),
      Price: Number(item['Price']),
      PickWarehouseId: Number(item['SourceWarehouseId']) || null,
      ...(item['PurchasePrice'] === undefined ? {} : { CostPrice: Number(item['PurchasePrice']) }),
      ...(item['SellBillItemId'] ? { SellBillItemId: Number(item['SellBillItemId']) } : {}),
    };
  }),
});

/** A bill is made or changed by the step that the submit names. */
function submit(call: ActCall, isNew: boolean, content: NewSale): { Id: number } {
  const bill = isNew ? sell(call, content) : changeSale(call, Number(call.json.sellBill.Id), content);
  const plates = (call.json.itemList as Sent[]).map((item) => String(item['VehicleNumber'] ?? ''));
  bill.items.forEach((item, index) => {
    if (plates[index]) reportLorries(call, [item], { VehicleNumber: plates[index] });
  });
  sendSale(call, bill);
  return { Id: bill.Id };
}

function drop(call: ActCall): void {
  withdrawSale(call, cancelSale(call, Number(call.json.sellBill?.Id)).Id);
}

const findBill = (call: ActCall, id: unknown): SalesBill =>
  salesBills(call).find((one) => one.Id === Number(id)) ?? refuse('单据不存在');

function reportCars(call: ActCall, billId: unknown, cars: readonly Sent[]): void {
  const { items } = findBill(call, billId);
  for (const { Id, VehicleNumber, PlanStartTime } of cars) {
    const item = items.find((one) => one.SellBillItemId === Number(Id)) ?? refuse('明细不存在');
    const lorry = { VehicleNumber: String(VehicleNumber ?? '') };
    reportLorries(call, [item], PlanStartTime ? { ...lorry, PlanStartTime: String(PlanStartTime) } : lorry);
  }
}

export default erp('kvrp', {
  acts: {
    'Sell.SellBill.Query': query,
    'Base.Stock.Query': query,
    'Sell.SellBill.Submit': (call) => submit(call, call.step === 'Sell.SellBill.Add', stockSale(call.json)),
    'Sell.SellBillDirect.Submit': (call) =>
      submit(call, call.step === 'Sell.SellBillDirect.Insert', directSale(call.json)),
    'Sell.SellBill.Delete': drop,
    'Sell.SellBillUnSubmit.Delete': drop,
    'Sell.SellBillDirect.Delete': drop,
    'Sell.SellBillDirectUnSubmit.Delete': drop,
    'Sell.SellBill.Receipt': (call) => {
      const { sellBill, itemList } = call.json;
      signSale(call, Number(sellBill?.Id), String(sellBill?.ReceiptDate).slice(0, 10), itemList ?? []);
    },
    'SellBill.EditVehicleNumber': (call) => reportCars(call, call.json.BillIds?.[0], call.json.BillItems ?? []),
    'Base.Sell.SaveVehicleNumbers': (call) => {
      const cars = (call.json.RegVehicleVesselNumberItemObjs ?? []) as Sent[];
      // The older report screen knows its rows by the goods alone; those without an item's number change nothing.
      reportCars(
        call,
        call.json.BillId,
        cars.filter((one) => one['Id']),
      );
    },
  },
  views: {
    VSellBillPageList: salesRows,
    VSellBillList: salesRows,
    VStockWithOutKeepAll: stockRows,
  },
});
