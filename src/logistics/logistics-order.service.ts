/*
 * Reads and writes shipper orders, and keeps the list of plates and drivers. Reads go through
 * `query`, where `props` decides which columns come back, so a reply type and its `props` have to
 * change together. Orders, items and heads come from one view that holds a row per item, which is
 * why the list needs a group and the head query takes a single row. Writes go through `callErp`
 * and answer with an `ErpReply`. Callers share the one `Instance`.
 */
import { ApiBase } from '../core/api-base';
import { DataGroup } from '../core/data-group';
import { between, descending, equals, ifAnswered, ifSet, like, type QueryReply } from '../core/query-envelope';
import type { ErpReply } from '../core/response';

const ACT = 'Exchange.Logistics.Query';
const VIEW = 'VExchangeLogisticsOrder';
/**
 * Used by both item queries, so a column added here comes back for the detail page and for the
 * signature, and belongs in `LogisticsItem`.
 */
const GOODS = [
  'ProductName',
  'Specifications',
  'Material',
  'Origin',
  'Length',
  'UnitWeight',
  'UnitNumber',
  'UnitName',
  'Quantity',
] as const;

/**
 * An order with three items has three rows in the view, all with the same `Id`, while its list
 * card needs one entry with the pieces and tons. The columns named here must therefore stay among
 * the `props` of `getLogisticsListData`.
 */
export const createLogisticsOrderGroup = () => new DataGroup<LogisticsOrderRow>(['Id'], ['UnitNumber', 'Quantity']);

/** The shipper's logistics orders (货主订单), and the plates and drivers that the trade ERP remembers for them. */
export class LogisticsOrderService extends ApiBase {
  static readonly Instance = new LogisticsOrderService();

  /**
   * `orders` comes from the caller, who has to pass the same group for the following pages of a
   * list. Sorting by `Id` keeps the item rows of one order next to each other, newest id first.
   */
  getLogisticsListData(
    filter: LogisticsOrderFilter,
    pageIndex: number,
    pageSize: number,
    orders: ReturnType<typeof createLogisticsOrderGroup>,
  ) {
    // The group calls back with the page number and size to ask for. Our own `pageIndex` tells it
    // no more than whether this is the first page: 1 gives true, 2 and 3 give false.
    return orders.loadData(
      (pidx, psize) =>
        this.query<LogisticsOrderRow>(ACT, {
          view: VIEW,
          pidx,
          psize,
          wheres: [
            ...between('BilledDate', filter.StartDate, filter.EndDate),
            like('SearchText', filter.SearchText),
            ifSet(equals('ProjectValue', filter.Project)),
            ifAnswered(equals('IsDeliver', filter.IsSendCar)),
            ifAnswered(equals('IsTransfered', filter.IsOutWarehouseBill)),
            ifAnswered(equals('IsReceiptQuantity', filter.IsSign)),
            ifAnswered(equals('IsReceip', filter.IsSignBill)),
            ifAnswered(equals('IsWarranty', filter.IsOutWarranty)),
            ifSet(equals('TransportorValue', filter.TransportUnit)),
          ],
          props: [
            'Id',
            'UnitNumber',
            'Quantity',
            'ShippWarehouse',
            'CreateTime',
            'ProjectValue',
            'Project',
            'SourceAddress',
            'Dest',
            'DestAddress',
            'IsDeliver',
            'IsReceip',
            'IsTransfered',
            'IsReceiptQuantity',
            'IsWarranty',
          ],
          orders: [descending('Id')],
          sums: [],
        }),
      pageIndex === 1,
      pageSize,
    );
  }

  /**
   * Asks for no page, unlike the list. The object among the `props` pairs the names that
   * `LogisticsItem` uses with the view's own `Me` columns. `SN` is asked for here and not in
   * `getLogisticsSignList`, since the detail page needs it to find an item's lorries.
   */
  IndentDetail(id: number | string): Promise<QueryReply<LogisticsOrderItem>> {
    return this.query(ACT, {
      view: VIEW,
      wheres: [equals('Id', id)],
      props: [
        ...GOODS,
        'ItemId',
        'ShippWarehouse',
        'VehicleNumber',
        'SourceAddress',
        { ReceiptUnitNumber: 'MeReceiptUnitNumber', ReceiptQuantity: 'MeReceiptQuantity' },
        'CheckOutQuantity',
        'CheckOutUnitNumber',
        'SN',
      ],
      sums: [],
    });
  }

  /**
   * Same view and filter as `IndentDetail`, cut to one row, because the head would otherwise come
   * once per item. The signing page also calls this, for `SignDate`, and the detail page needs
   * `BillId` for its lorries.
   */
  IndentDetailTopInfo(id: number | string): Promise<QueryReply<LogisticsOrderTopInfo>> {
    return this.query(ACT, {
      view: VIEW,
      pidx: 1,
      psize: 1,
      wheres: [equals('Id', id)],
      props: [
        'BillNumber',
        'Project',
        'Dest',
        'DestAddress',
        'CreateTime',
        'BilledDate',
        'ContactPerson',
        'ContactPhone',
        'SourceAddress',
        'Memo',
        'BillId',
        'SignDate',
        'Transportor',
        'DocCount',
        'BusinessBillNumber',
        'BillCenterVehicleDataCount',
        'DriverName',
      ],
      sums: [],
    });
  }

  /**
   * Differs from `IndentDetail` by the two memos, and leaves out `SN` and `SourceAddress`. These
   * rows travel back through `logisticsSign`, so a column added here is sent there as well.
   */
  getLogisticsSignList(id: number | string): Promise<QueryReply<LogisticsSignItem>> {
    return this.query(ACT, {
      view: VIEW,
      wheres: [equals('Id', id)],
      props: [
        ...GOODS,
        'ReceiptMemo',
        'Memo',
        'ItemId',
        'ShippWarehouse',
        { ReceiptUnitNumber: 'MeReceiptUnitNumber', ReceiptQuantity: 'MeReceiptQuantity' },
        'CheckOutQuantity',
        'CheckOutUnitNumber',
        'VehicleNumber',
      ],
      sums: [],
    });
  }

  /**
   * The capitalised parameters become field names of the request through shorthand, so renaming
   * one changes what is sent. The items go out whole, with their unchanged columns.
   */
  logisticsSign(id: number | string, SignDate: string, OrderItems: readonly LogisticsSignItem[]): Promise<ErpReply> {
    return this.callErp('Exchange.Logistics.EditReceiptQuantity', {
      OrderItems,
      Order: { Id: id, BillType: 1, SignDate },
      SequenceName: 'LogisticsOrder',
    });
  }

  /**
   * Names the order by its id alone, without the day and bill type that a signature carries. The
   * plates and drivers stand in the items.
   */
  saveReportCarNo(id: number | string, OrderItems: readonly LogisticsCarItem[]): Promise<ErpReply> {
    return this.callErp('Exchange.Logistics.EditVehicleVesselNumber', {
      OrderItems,
      Order: { Id: id },
      SequenceName: 'LogisticsOrder',
    });
  }

  /** All of them in one reply. */
  getCarNoAndDriverInfo(): Promise<QueryReply<CarNoDriverRecord>> {
    // Has no filter and no page, so a caller that wants one plate has to search the reply.
    return this.query('Base.Driver.Query', {
      view: 'VDriver',
      props: ['VehicleNumber', 'DriverName', 'Tel', 'IDCard', 'Id'],
      sums: [],
    });
  }

  /**
   * Picks the four fields by name: an object that happens to carry an `Id` still satisfies the
   * type, but its `Id` isn't sent.
   */
  addNewCarNo(record: Omit<CarNoDriverRecord, 'Id'>): Promise<ErpReply> {
    const { VehicleNumber, DriverName, IDCard, Tel } = record;
    return this.callErp('Base.Driver.Insert', { VehicleNumber, DriverName, IDCard, Tel });
  }

  /**
   * `Id` tells which record is meant. The four texts go along together, so a caller changing just
   * the phone must pass the plate, name and card number as they were.
   */
  updateNewCarNo({ Id, VehicleNumber, DriverName, IDCard, Tel }: CarNoDriverRecord): Promise<ErpReply> {
    return this.callErp('Base.Driver.Update', { Id, VehicleNumber, DriverName, IDCard, Tel });
  }

  deleteNewCarNo(Id: number): Promise<ErpReply> {
    return this.callErp('Base.Driver.Delete', { Id });
  }

  /**
   * The detail page adds this to the data of a shared order.
   */
  getKVRPHost(): string {
    return this.UrlCreator.GetRemoteHost('kvrp');
  }
}

/** The filters of the list, as its panel gives them: the empty text stands for all. */
export type LogisticsOrderFilter = Record<
  | 'StartDate'
  | 'EndDate'
  | 'SearchText'
  | 'Project'
  | 'IsSendCar'
  | 'IsOutWarehouseBill'
  | 'IsSign'
  | 'IsSignBill'
  | 'IsOutWarranty'
  | 'TransportUnit',
  string
>;

/** What has happened to an order. Both services write the signed receipt in this way. */
export interface OrderState {
  /**
   * A car was sent. Like the other flags it is a number that the order card tests for being
   * non-zero.
   */
  IsDeliver: number;
  /** The signed receipt was uploaded. */
  IsReceip: number;
  /** The out-warehouse bill was uploaded. */
  IsTransfered: number;
  /** The goods were signed for. */
  IsReceiptQuantity: number;
  /**
   * Shown as 质保书 on the card and filtered by `IsOutWarranty`.
   */
  IsWarranty: number;
}

/**
 * Mirrors the `props` of `getLogisticsListData`; a field added here without asking for it there
 * would be undefined at run time.
 */
export interface LogisticsOrderRow extends OrderState {
  Id: number;
  UnitNumber: number;
  Quantity: number;
  ShippWarehouse: string;
  CreateTime: string;
  ProjectValue: number;
  Project: string;
  SourceAddress: string;
  Dest: string;
  DestAddress: string;
}

interface LogisticsItem {
  ProductName: string;
  Specifications: string;
  Material: string;
  Origin: string;
  Length: string;
  UnitWeight: number;
  UnitNumber: number;
  UnitName: string;
  Quantity: number;
  ItemId: number;
  ShippWarehouse: string;
  VehicleNumber: string;
  /**
   * This and the next three figures may be null, so code that calculates with them has to allow
   * for it.
   */
  ReceiptUnitNumber: number | null;
  ReceiptQuantity: number | null;
  CheckOutQuantity: number | null;
  CheckOutUnitNumber: number | null;
}

export interface LogisticsOrderItem extends LogisticsItem {
  SourceAddress: string;
  /** Joins the item to its lorries; another number than its id. */
  SN: number;
}

export interface LogisticsSignItem extends LogisticsItem {
  ReceiptMemo: string;
  Memo: string;
  /** Sent beside `ItemId`, with the same value. */
  Id?: number;
}

export interface LogisticsOrderTopInfo {
  BillNumber: string;
  Project: string;
  Dest: string;
  DestAddress: string;
  CreateTime: string;
  BilledDate: string;
  ContactPerson: string;
  ContactPhone: string;
  SourceAddress: string;
  Memo: string;
  /** The purchase bill from which it was made. */
  BillId: number;
  SignDate: string | null;
  Transportor: string;
  DocCount: number;
  BusinessBillNumber: string;
  /**
   * Comes as a number, a text or nothing, so convert it before using text methods on it.
   */
  BillCenterVehicleDataCount: number | string | null;
  DriverName: string;
}

/** Several plates and drivers run parallel, joined by commas. */
export interface LogisticsCarItem {
  Id: number;
  ItemId: number;
  VehicleNumber: string;
  DriverName?: string;
  DriverIDCard?: string;
  DriverTel?: string;
  PlanStartTime?: string;
}

/** A plate and the driver who goes with it. */
export interface CarNoDriverRecord {
  Id: number;
  VehicleNumber: string;
  DriverName: string;
  Tel: string;
  IDCard: string;
}
