/*
 * Wraps the calls to the fleet service, for orders as well as for cars and drivers. Reads go
 * through query, mostly with an envelope built by fleetQuery, and writes through callErp. The
 * order list passes through a DataGroup that the caller owns and hands in again for each page.
 * Cars and drivers are instead read as whole registers by readRegister, which repeats the reading
 * when the pages don't fit together.
 */
import { ApiBase } from '../core/api-base';
import { DataGroup } from '../core/data-group';
import {
  equals,
  type Query,
  type QueryEnvelope,
  type QueryExpression,
  type QueryOrder,
  type QueryReply,
} from '../core/query-envelope';
import { type ErpReply, isSuccess } from '../core/response';
import type { OrderState } from './logistics-order.service';

/**
 * One query name serves the list, the head and the items; the view named in the query decides
 * which rows come back.
 */
const ORDERS = 'Fleet.Logistics.FleetOrder.Query';
const FLEET = { host: 'fvnt' };
/**
 * Serves both as the page size of the requests and as the divisor in readRegister, so the two must
 * stay one constant.
 */
const REGISTER_PAGE = 100;
/**
 * Bounds the repeats, so a register that goes on changing can't keep the caller waiting for ever.
 */
const MOST_RUNS = 3;

/**
 * The group keeps its place between calls, so each list needs one of its own.
 */
export const createFleetOrderGroup = () => new DataGroup<FleetOrderRow>(['Id'], ['SumQuantity']);

/** The transport orders of the company's own fleet (车队订单), its cars and its drivers. */
export class LogisticsCarriageService extends ApiBase {
  static readonly Instance = new LogisticsCarriageService();

  getTransportListData(
    filter: FleetOrderFilter,
    pageIndex: number,
    pageSize: number,
    orders: ReturnType<typeof createFleetOrderGroup>,
  ) {
    // The group picks the server pages itself; pageIndex merely says whether to begin anew. Later
    // pages must therefore be asked for with the same group and the same filter.
    return orders.loadData(
      (pidx, psize) => this.query<FleetOrderRow>(ORDERS, toListQuery(filter, pidx, psize), FLEET),
      pageIndex === 1,
      pageSize,
    );
  }

  carriageDetail(id: number | string): Promise<QueryReply<FleetOrderItem>> {
    // Plain strings, which the compiler doesn't compare with FleetOrderItem: a field added to the
    // type must be added here as well.
    const props = [
      'Id',
      'ShippWarehouse',
      'UnitNumber',
      'UnitWeight',
      'Quantity',
      'SN',
      'VehicleVesselNumber',
      'ProductName_Text',
      'Specifications_Text',
      'Length_Text',
      'Material_Text',
      'Origin_Text',
      'ReceiptUnitNumber',
      'ReceiptQuantity',
    ];
    return this.query<FleetOrderItem>(
      ORDERS,
      fleetQuery('VFleetOrderItem', props, {
        wheres: [isEqual('FleetOrderId', id)],
        orders: [{ PropName: 'Id' }],
        pidx: 0,
        psize: 0,
      }),
      FLEET,
    );
  }

  carriageTopInfo(id: number | string): Promise<QueryReply<FleetOrderTopInfo>> {
    const props = [
      'Id',
      'OrderNumber',
      'ReceiptCompany',
      'Project',
      'ReceiptAddress',
      'Responsible',
      'ResponsibleTel',
      'CreateTime',
      'ReceiptMain',
      'Telephone',
      'BillDate',
      'GetGoodsAddress',
      'Memo',
    ];
    // Asks for a single order by its Id and gives no paging, so pidx and psize are absent from the
    // envelope.
    const query = fleetQuery('VFleetOrder', props, { wheres: [isEqual('Id', id)], orders: [{ PropName: 'Id' }] });
    return this.query<FleetOrderTopInfo>(ORDERS, query, FLEET);
  }

  getCarriageSignList(id: number | string): Promise<QueryReply<FleetSignItem>> {
    const query: Query<FleetSignItem> = {
      view: 'VFleetOrderItem',
      wheres: [equals('FleetOrderId', id)],
      props: [
        'DtlName',
        'ReceiptUnitNumber',
        'ReceiptQuantity',
        'ReceiptMemo',
        'Id',
        'UnitWeight',
        'UnitNumber',
        'Quantity',
        'ProductName_Text',
        'Specifications_Text',
        'Length_Text',
        'Origin_Text',
        'ShippWarehouse',
        'Material_Text',
        'VehicleVesselNumber',
      ],
      orders: [],
      sums: [],
    };
    return this.query<FleetSignItem>(ORDERS, query, FLEET);
  }

  /**
   * The parameter has a capital letter because its name becomes the key in the request, as with
   * fleetOrder and Items below.
   */
  carriageSign(Items: readonly FleetSignItem[]): Promise<ErpReply> {
    return this.callErp('Fleet.Logistics.FleetOrder.UpdateBillCenterDate', { Items }, FLEET);
  }

  carriageDetailCar(fleetOrder: FleetDriverReport, Items: readonly FleetCarItem[]): Promise<ErpReply> {
    return this.callErp('Fleet.Logistics.FleetOrder.UpdateBillCenterVehicleVessel', { fleetOrder, Items }, FLEET);
  }

  /** All cars; null when one of the pages could not be read. */
  getCarrierList(): Promise<FleetTransport[] | null> {
    // The arrow looks the method up on this at each call, which keeps the paging replaceable, as
    // in the test.
    return readRegister((pidx) => this.getCarrierSinglePage(pidx, REGISTER_PAGE));
  }

  getCarrierSinglePage(pidx: number, psize: number): Promise<QueryReply<FleetTransport>> {
    // Sorting by number within the same rank keeps the rows in a steady order from page to page;
    // without one, pages could overlap.
    const query = fleetQuery('VTransport', ['Id', 'TransportNumber'], {
      wheres: [isEqual('IsDeleted', 0)],
      orders: [
        { PropName: 'Rank', OrderType: 'ASC' },
        { PropName: 'TransportNumber', OrderType: 'DESC' },
      ],
      pidx,
      psize,
    });
    return this.query<FleetTransport>('Fleet.Base.Transport.Query', query, FLEET);
  }

  /** All drivers; null when one of the pages could not be read. */
  getDriverList(): Promise<FleetDriver[] | null> {
    return readRegister((pidx) => this.getDriverSinglePage(pidx, REGISTER_PAGE));
  }

  getDriverSinglePage(pidx: number, psize: number): Promise<QueryReply<FleetDriver>> {
    // Two drivers may share rank and name, and their order is then open; should one stand twice
    // because of it, readRegister sees the repeated Id.
    const query = fleetQuery('VDriver', ['Id', 'Name', 'ContactPhone', 'CardNumber'], {
      wheres: [isEqual('IsDeleted', 0)],
      orders: [
        { PropName: 'Rank', OrderType: 'ASC' },
        { PropName: 'Name', OrderType: 'DESC' },
      ],
      pidx,
      psize,
    });
    return this.query<FleetDriver>('Fleet.Base.Driver.Query', query, FLEET);
  }

  addCar(TransportNumber: string, Tonnage: number | string): Promise<ErpReply> {
    // A new record has no Id yet, so the field goes out empty. Number and tonnage come from the
    // caller, all else is fixed here.
    const transport = {
      Id: '',
      TransportNumber,
      Tonnage,
      ToolType: '1',
      CarType: '1',
      CompanyId: '1',
      AssistCompanyId: '',
      Rank: '',
      Memo: '',
    };
    return this.callErp('Fleet.Base.Transport.Add', { transport }, FLEET);
  }

  /**
   * Sends the Id and the new number alone; the tonnage given to addCar isn't part of it.
   */
  updateCar(Id: number, TransportNumber: string): Promise<ErpReply> {
    return this.callErp('Fleet.Base.Transport.Update', { transport: { Id, TransportNumber } }, FLEET);
  }

  deleteCar(Id: number): Promise<ErpReply> {
    return this.callErp('Fleet.Base.Transport.Delete', { transport: { Id } }, FLEET);
  }

  addDriver({ Name, ContactPhone, CardNumber }: Omit<FleetDriver, 'Id'>): Promise<ErpReply> {
    // As with a car, the Id is empty for a new record; name, phone and card number are the
    // caller's, the rest is fixed.
    const driver = {
      Id: '',
      Name,
      Sex: '1',
      DriverLevel: '1',
      DriverNumber: ' ',
      CardNumber,
      Address: '',
      ContactPhone,
      CompanyId: '0',
      AssistCompanyId: '',
      Rank: '',
      Memo: '',
    };
    return this.callErp('Fleet.Base.Driver.Add', { driver }, FLEET);
  }

  updateDriver({ Id, Name, ContactPhone, CardNumber }: FleetDriver): Promise<ErpReply> {
    return this.callErp('Fleet.Base.Driver.Update', { driver: { Id, Name, CardNumber, ContactPhone } }, FLEET);
  }

  deleteDriver(Id: number): Promise<ErpReply> {
    return this.callErp('Fleet.Base.Driver.Delete', { driver: { Id } }, FLEET);
  }

  getFVNTHost(): string {
    return this.UrlCreator.GetRemoteHost('fvnt');
  }
}

/** The first page says how many there are; the others are then read side by side. */
async function readRegister<Row extends { Id: number }>(
  readPage: (pidx: number) => Promise<QueryReply<Row>>,
): Promise<Row[] | null> {
  // Each run reads everything from page 1 again, as rows of an earlier run may no longer fit the
  // new ones.
  for (let run = 0; run < MOST_RUNS; run++) {
    const first = await readPage(1);
    // A failed page ends the reading at once; further runs are kept for registers that change, not
    // for errors.
    if (!isSuccess(first)) return null;
    const { total } = first.data;
    // A total of 250 gives 3 pages, so pages 2 and 3 are still to be read. A total of 100 gives 1
    // and a total of 0 gives 0, and in both cases no further request goes out.
    const count = Math.ceil(total / REGISTER_PAGE);
    // Promise.all returns the pages in the order asked for, whichever reply comes first, so the
    // rows keep the server's sorting.
    const others = await Promise.all(Array.from({ length: Math.max(count - 1, 0) }, (_, index) => readPage(index + 2)));
    // A copy, so that the pushes below don't lengthen the array inside the first reply.
    const rows = [...first.data.rows];
    let hasMoved = false;
    for (const page of others) {
      if (!isSuccess(page)) return null;
      rows.push(...page.data.rows);
      // Once set it stays set, even if a later page agrees with the first total again. Equal
      // totals alone don't prove a quiet register: if one record joins page 1 while another leaves
      // the end, the last row of page 1 slides to page 2 and stands twice, which the Ids reveal
      // below.
      hasMoved ||= page.data.total !== total;
    }
    // A record that has come or gone meanwhile moves the others from page to page: one would be missing or stand twice.
    if (!hasMoved && new Set(rows.map(({ Id }) => Id)).size === rows.length) return rows;
  }
  // The caller can't tell this from a failed page; both mean that there is no complete list.
  return null;
}

// ---- the fleet service reads conditions and orders as words -----------------------------------------------------------

const isEqual = (LExp: string, RExp: unknown): QueryExpression => ({ LExp, RExp, Condition: 'Equal' });

/**
 * Puts bare names and conditions into the nested shape of the envelope. Whatever else the caller
 * gives, such as paging or Params, is spread in last and left out when not given.
 */
function fleetQuery(
  view: string,
  props: readonly string[],
  { wheres, orders, ...rest }: { wheres: QueryExpression[]; orders: QueryOrder[] } & Partial<QueryEnvelope>,
): QueryEnvelope {
  return {
    BusObjs: [{ BusObjName: view }],
    Props: props.map((LExp) => ({ LExp })),
    Wheres: { SubSqlWhere: wheres },
    Orders: orders,
    ...rest,
  };
}

function toListQuery(filter: FleetOrderFilter, pidx: number, psize: number): QueryEnvelope {
  const wheres: QueryExpression[] = [];
  const Params: QueryExpression[] = [];
  // Both lists are filled together, so no condition can lack its value. The name must be unique
  // within the query, which is why the two limits on BillDate have different ones.
  const add = (LExp: string, name: string, value: string, condition: Partial<QueryExpression>) => {
    wheres.push({ LExp, RExp: name, ItemType: 'Param', ...condition });
    Params.push({ LExp: name, RExp: value });
  };
  // The empty text stands for no restriction and adds nothing. A text '0' isn't empty, so it does
  // restrict the list.
  const addIfSet = (LExp: string, name: string, value: string, condition: Partial<QueryExpression>) => {
    if (value) add(LExp, name, value, condition);
  };
  // The start is added even when empty, unlike the other filters. It is inclusive and the end
  // exclusive: an order whose BillDate equals EndDate is not found.
  add('BillDate', '@searchBox_BillDate1', filter.StartDate, { Condition: 'BiggerOrEqual', AndOr: 'AND' });
  addIfSet('BillDate', '@searchBox_BillDate2', filter.EndDate, { Condition: 'Smaller', AndOr: 'AND' });
  // An empty name must stay empty here; as '%%' it would count as set and add a needless
  // condition. '桥' becomes '%桥%' and matches anywhere in the project.
  const project = filter.ProjectName && `%${filter.ProjectName}%`;
  addIfSet('Project', '@searchBox_Project4', project, { Condition: 'Like', AndOr: 'AND' });
  addIfSet('OrderNumber', '@OrderNumber', filter.SearchText, {});
  addIfSet('IsDeliver', '@searchBox_IsDeliver12', filter.IsSendCar, { Condition: 'Equal' });
  addIfSet('IsTransfered', '@searchBox_IsTransfered13', filter.IsOutWarehouseBill, { Condition: 'Equal' });
  addIfSet('IsReceiptQuantity', '@searchBox_IsReceiptQuantity16', filter.IsSign, { Condition: 'Equal' });
  addIfSet('IsReceip', '@searchBox_IsReceip14', filter.IsSignBill, { Condition: 'Equal' });
  addIfSet('IsWarranty', '@searchBox_IsWarranty15', filter.IsOutWarranty, { Condition: 'Equal' });
  const props = [
    'Id',
    'GetGoodsAddress',
    'SumQuantity',
    'CreateTime',
    'Project',
    'ReceiptAddress',
    'CustCompanyName',
    'IsDeliver',
    'IsReceip',
    'IsTransfered',
    'IsWarranty',
    'IsReceiptQuantity',
  ];
  // Besides putting the highest Id first, this keeps rows with the same Id side by side, even
  // across a page border, as suits a group by Id.
  const orders: QueryOrder[] = [{ PropName: 'Id', OrderType: 'DESC' }];
  return fleetQuery('VFleetOrderList', props, { wheres, orders, Params, Recompile: true, pidx, psize });
}

/** The filters of the list, as its panel gives them: the empty text stands for all. */
export type FleetOrderFilter = Record<
  | 'StartDate'
  | 'EndDate'
  | 'SearchText'
  | 'ProjectName'
  | 'IsSendCar'
  | 'IsOutWarehouseBill'
  | 'IsSign'
  | 'IsSignBill'
  | 'IsOutWarranty',
  string
>;

export interface FleetOrderRow extends OrderState {
  Id: number;
  GetGoodsAddress: string;
  SumQuantity: number;
  CreateTime: string;
  Project: string;
  ReceiptAddress: string;
  CustCompanyName: string;
}

interface FleetItem {
  Id: number;
  ShippWarehouse: string;
  UnitNumber: number;
  UnitWeight: number;
  Quantity: number;
  /** Plates, joined by either comma. */
  VehicleVesselNumber: string;
  ProductName_Text: string;
  Specifications_Text: string;
  Length_Text: string;
  Material_Text: string;
  Origin_Text: string;
  ReceiptUnitNumber: number | null;
  ReceiptQuantity: number | null;
}

export interface FleetOrderItem extends FleetItem {
  /** Joins the item to its lorries. */
  SN: number;
}

export interface FleetSignItem extends FleetItem {
  DtlName: string;
  ReceiptMemo: string;
}

export interface FleetOrderTopInfo {
  Id: number;
  OrderNumber: string;
  ReceiptCompany: string;
  Project: string;
  ReceiptAddress: string;
  /** The reported driver. */
  Responsible: string;
  ResponsibleTel: string;
  CreateTime: string;
  /** Who receives the goods. */
  ReceiptMain: string;
  Telephone: string;
  BillDate: string;
  GetGoodsAddress: string;
  Memo: string;
}

export interface FleetTransport {
  Id: number;
  TransportNumber: string;
}

export interface FleetDriver {
  Id: number;
  Name: string;
  ContactPhone: string;
  CardNumber: string;
}

export interface FleetDriverReport {
  Id: number | string;
  Responsible: string;
  ResponsibleTel: string;
  /**
   * The Id of the driver's record, or the empty text for a contact who has none.
   */
  ResponsibleValue: number | string;
}

export interface FleetCarItem {
  /** Product, specification, material and origin. */
  DtlName: string;
  /**
   * Car ids joined by commas. It can hold fewer entries than the plates below, as a plate without
   * a known id is left out.
   */
  VehicleVesselNumberValue?: string;
  Id: number;
  VehicleVesselNumber: string;
}
