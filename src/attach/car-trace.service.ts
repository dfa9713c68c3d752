import { ApiBase } from '../core/api-base';
import { AppHostKey, type BillTable, BillType } from '../core/enumerations';
import { isSuccess } from '../core/response';
import { Formatter, type NumberValue } from '../utility/formatter';

/** By whom a lorry was reported. */
const CarTraceSource: Record<string, string> = {
  StockEntryBill: '出入库登记',
  ShippingOrRecieving: '出入库单',
  DispatchVehicle: '回单拍照',
  LogisticsDistribution: '货主订单',
  FleetOrder: '车队订单',
  ExchangeLogisticsOrder: '货主订单',
};

/** A row of the ERP: several lorries in one text, with their drivers in the same order. */
interface VehicleReply {
  StrVehicleNumber?: string | null;
  PlanStartTime?: string | null;
  PlanEndTime?: string | null;
  DriverName?: string | null;
  DriverTel?: string | null;
  DriverIDCard?: string | null;
  Source?: string | null;
  SN?: number | string | null;
  TN?: number | string | null;
  BillItemId?: number | string | null;
  BillNumber?: string | null;
  ProductName?: string;
  Specification?: string;
  Material?: string;
  Length?: string;
  Origin?: string;
  UnitNumber?: NumberValue;
  Quantity?: NumberValue;
  PickUpName?: string | null;
  DeliveryName?: string | null;
  PickUpLongitude?: number | null;
  PickUpLatitude?: number | null;
  DeliveryLongitude?: number | null;
  DeliveryLatitude?: number | null;
}

/** The lorries reported at once for one item of a bill. */
export type CarTraceRow = ReturnType<typeof toCarTraceRow>;

function toCarTraceRow(row: VehicleReply) {
  return {
    VehicleNo: row.StrVehicleNumber,
    VehicleNos: (row.StrVehicleNumber ?? '').trim().split(','),
    BeginTime: row.PlanStartTime,
    EndTime: row.PlanEndTime,
    DriverName: row.DriverName?.trim() ?? '',
    DriverTel: row.DriverTel?.trim() ?? '',
    DriverIDCard: row.DriverIDCard?.trim() ?? '',
    Source: CarTraceSource[row.Source ?? ''] ?? '',
    SN: row.SN,
    TN: row.TN,
    BillItemId: row.BillItemId,
    BillNumber: row.BillNumber?.trim() ?? '',
    ProductName: row.ProductName,
    Specification: row.Specification,
    Material: row.Material,
    Length: row.Length,
    Origin: row.Origin,
    Warehouse: row.PickUpName,
    UnitNumber: Formatter.UnitToString(row.UnitNumber) || '0',
    Quantity: Formatter.QuantityToString(row.Quantity) || '0',
    PickUpName: row.PickUpName,
    DeliveryName: row.DeliveryName,
    PickUpLongitude: row.PickUpLongitude ?? 0,
    PickUpLatitude: row.PickUpLatitude ?? 0,
    DeliveryLongitude: row.DeliveryLongitude ?? 0,
    DeliveryLatitude: row.DeliveryLatitude ?? 0,
  };
}

interface VehicleQuery {
  host?: AppHostKey;
  act: string;
  toRecord: (billId: number, exchangeBillId: number) => object;
}

const OF_SALES_BILL: VehicleQuery = {
  act: 'SellExchange.VehicleNumbers.Query',
  toRecord: (BillId) => ({ BillId, ExchageBillId: 0 }),
};

/** How the lorries of each kind of bill are asked for. Spelled as the backends spell it. */
const VEHICLE_QUERIES: BillTable<'lorries', VehicleQuery> = {
  [BillType.SalesBill]: OF_SALES_BILL,
  [BillType.SendSalesBill]: OF_SALES_BILL,
  [BillType.ReceiveSalesBill]: {
    act: 'SellExchange.VehicleNumbers.Query',
    toRecord: (_, ExchageBillId) => ({ BillId: 0, ExchageBillId }),
  },
  [BillType.SendPurchaseBill]: {
    act: 'Purchase.Vehicle.Search',
    toRecord: (billId) => ({ ExchageBillId: billId }),
  },
  [BillType.ReceivePurchaseBill]: {
    act: 'Bill.GetVehicleNumbers',
    toRecord: (BillId) => ({ BillId, Namespace: 'Steel.PurchaseBill', ReceiverType: 0 }),
  },
  [BillType.LogisticsOrderBill]: {
    act: 'Exchange.Logistics.GetVehicleNumbers',
    toRecord: (BillId, ExchageBillId) => ({ BillId, ExchageBillId }),
  },
  [BillType.PurchaseBill]: {
    act: 'Purchase.Vehicle.Search',
    toRecord: (BillId) => ({ BillId, ExchageBillId: BillId }),
  },
  [BillType.FVNTFleetOrder]: {
    host: AppHostKey.FVNT,
    act: 'DataExchange.GetVehicleNumber',
    toRecord: (BillId) => ({ BillId, NameSpace: 'Steel.LogisticsOrder' }),
  },
};

/** The ids that a bill's lorries are asked for with: a received sales bill has an exchange bill id alone. */
export const lorryIdsOf = (type: BillType, id: number): [billId: number, exchangeBillId: number] =>
  type === BillType.ReceiveSalesBill ? [0, id] : [id, 0];

export class CarTraceService extends ApiBase {
  static readonly Instance = new CarTraceService();

  /** Null when the lorries could not be read, and for a kind of bill that has none. */
  async getCarTraceList(type: BillType, billId: number, exchangeBillId: number): Promise<CarTraceRow[] | null> {
    const query = VEHICLE_QUERIES[type];
    if (!query) return null;
    const record = query.toRecord(billId, exchangeBillId);
    const reply = await this.askList<VehicleReply>(query.act, record, { host: query.host });
    return isSuccess(reply) ? reply.data.map(toCarTraceRow) : null;
  }
}
