/*
 * Queries two sources page by page: dispatch bills on a host of their own and sales deliveries on
 * the second ERP. For a list, the screen creates a group loader and passes it in with each page;
 * the loader then calls back into the matching ...ListData method for the rows. A single delivery
 * needs no loader: its head and its lines are two separate queries on the view that also feeds the
 * list.
 */
import { UserAccess } from '../account/user-access';
import { ApiBase } from '../core/api-base';
import {
  between,
  Condition,
  descending,
  equals,
  ifAnswered,
  ifSet,
  like,
  type QueryReply,
  where,
} from '../core/query-envelope';
import { SystemConfig } from '../core/system-config';
import { GroupedPageLoader } from './grouped-page-loader';

const DELIVERIES = 'Sell.LogisticsDelivery.Query';
const DELIVERY_VIEW = 'biz.fn_SellLogisticsDeliveryPage';
/**
 * Passed as the last argument of the delivery queries, it directs them to the second ERP; the
 * dispatch query names an address instead.
 */
const SECOND_ERP = { host: 'kvrp3' };

/**
 * The loader is made by the caller, so two lists don't share one. Dispatch bills have one more
 * amount than deliveries, TransportAmount.
 */
export const createDispatchGroup = () =>
  new GroupedPageLoader<ConsignorDispatchBillRow>(['Id'], ['Number', 'Quantity', 'TransportAmount']);
export const createDeliveryGroup = () => new GroupedPageLoader<LogisticsDeliveryRow>(['Id'], ['Number', 'Quantity']);

/** Dispatch bills of the freight service, and sales deliveries of the second-generation ERP. */
export class V3LogisticsService extends ApiBase {
  static readonly Instance = new V3LogisticsService();

  getConsignorDispatchBillList(
    filter: DispatchFilter,
    pageIndex: number,
    pageSize: number,
    bills: ReturnType<typeof createDispatchGroup>,
    isKvrp = false,
  ) {
    // Of the page number the loader learns only whether this is the first page. It hands its own
    // pidx and psize to the callback, so these needn't equal the arguments above.
    return bills.loadData(
      (pidx, psize) => this.getConsignorDispatchBillListData(filter, pidx, psize, isKvrp),
      pageIndex === 1,
      pageSize,
    );
  }

  /** One host serves all companies, so the query names the one that is meant. */
  getConsignorDispatchBillListData(
    filter: DispatchFilter,
    pidx: number,
    psize: number,
    isKvrp = false,
  ): Promise<QueryReply<ConsignorDispatchBillRow>> {
    // Without a current company the tenant is 0; the condition isn't dropped, as that would no
    // longer limit the rows to one company. Both ends of the period pass through ifSet separately,
    // so one can be left open. Sorting by Id keeps rows with the same Id next to each other.
    return this.query(
      'Free.Logistics.ConsignorDispatchBill.Query',
      {
        view: '[biz].[VConsignorDispatchBillPage]',
        wheres: [
          equals('SourceSystem', isKvrp ? 'Kvrp' : 'Kvrp3'),
          equals('TenantId', UserAccess.Instance.CurrentCompanyInfo?.CompanyInfoID ?? 0),
          ...between('ConsignDate', filter.StartDate, filter.EndDate).map(ifSet),
          like('SearchText', filter.SearchText),
          ifSet(equals('SourceBillType', filter.SourceBillType)),
          ifSet(equals('ReceiveStatus', filter.ReceiveStatus)),
        ],
        recompile: false,
        pidx,
        psize,
        excludeCount: false,
        props: [
          'Id',
          'BillNo',
          'ProjectName',
          'WarehouseName',
          'ReceiveStatusText',
          'Text',
          'TransportAmount',
          'Number',
          'Quantity',
          'ConsignDate',
        ],
        orders: [descending('Id')],
        sums: [],
      },
      { address: SystemConfig.consignorDispatchHost },
    );
  }

  getLogisticsDeliveryist(
    filter: DeliveryFilter,
    pageIndex: number,
    pageSize: number,
    deliveries: ReturnType<typeof createDeliveryGroup>,
  ) {
    // Pages work as for the dispatch bills: only page 1 is told apart.
    return deliveries.loadData(
      (pidx, psize) => this.getLogisticsDeliveryListData(filter, pidx, psize),
      pageIndex === 1,
      pageSize,
    );
  }

  getLogisticsDeliveryListData(
    filter: DeliveryFilter,
    pidx: number,
    psize: number,
  ): Promise<QueryReply<LogisticsDeliveryRow>> {
    // Unlike the dispatch query, this one has no condition on the company.
    return this.query(
      DELIVERIES,
      {
        view: DELIVERY_VIEW,
        wheres: [
          ...between('BilledDate', filter.StartDate, filter.EndDate).map(ifSet),
          like('SearchText', filter.SearchText),
          ifSet(where('ProjectId', Condition.Equal, filter.ProjectId)),
          ifAnswered(where('IsVehicle', Condition.Equal, filter.IsVehicle)),
        ],
        recompile: false,
        pidx,
        psize,
        excludeCount: false,
        props: [
          'Id',
          'ProjectName',
          'ProjectDeliveryAddress',
          'Number',
          'Quantity',
          'BilledDate',
          'BillNo',
          'IsVehicle',
          'IsReceipt',
        ],
        orders: [descending('Id')],
        sums: [],
      },
      SECOND_ERP,
    );
  }

  /**
   * Asks for a single row, because the head of the bill is wanted and not its lines.
   */
  getSingleBillMainData(id: number | string): Promise<QueryReply<LogisticsDeliveryMain>> {
    return this.query(
      DELIVERIES,
      {
        view: DELIVERY_VIEW,
        wheres: [where('Id', Condition.Equal, id)],
        recompile: false,
        pidx: 1,
        psize: 1,
        excludeCount: false,
        props: [
          'Id',
          'SettlementName',
          'ProjectName',
          'ProjectDeliveryAddress',
          'WarehouseName',
          'ProjectContacts',
          'ProjectTelNo',
          'Memo',
          'BillNo',
          'BilledDate',
          'Vehicle',
        ],
        orders: [],
        sums: [],
      },
      SECOND_ERP,
    );
  }

  /**
   * Uses the same view and condition as the head, but names no page or page size, since the lines
   * are wanted together. Totals of Number and Quantity are requested along with them.
   */
  getSingleBillDetailData(id: number | string): Promise<QueryReply<LogisticsDeliveryItem>> {
    return this.query(
      DELIVERIES,
      {
        view: DELIVERY_VIEW,
        wheres: [where('Id', Condition.Equal, id)],
        recompile: false,
        excludeCount: false,
        props: ['Id', 'Text', 'Vehicle', 'Number', 'Quantity'],
        orders: [],
        sums: ['Number', 'Quantity'],
      },
      SECOND_ERP,
    );
  }
}

/** Days come in the form of the server, the end is the day after the last one. The empty text stands for all. */
export type DispatchFilter = Record<
  'StartDate' | 'EndDate' | 'SearchText' | 'SourceBillType' | 'ReceiveStatus',
  string
>;

/**
 * ProjectId and IsVehicle are texts here too, although IsVehicle is a number in the rows, because
 * an empty text has to be able to mean no restriction.
 */
export type DeliveryFilter = Record<'StartDate' | 'EndDate' | 'SearchText' | 'ProjectId' | 'IsVehicle', string>;

/**
 * Matches the props of the dispatch query name by name: a field added here stays undefined until
 * it is requested there.
 */
export interface ConsignorDispatchBillRow {
  Id: number;
  BillNo: string;
  ProjectName: string;
  WarehouseName: string;
  ReceiveStatusText: string;
  /** The goods of one line. */
  Text: string;
  TransportAmount: number;
  Number: number;
  Quantity: number;
  ConsignDate: string;
}

/**
 * Tied in the same way to the props of getLogisticsDeliveryListData.
 */
export interface LogisticsDeliveryRow {
  Id: number;
  ProjectName: string;
  ProjectDeliveryAddress: string;
  Number: number;
  Quantity: number;
  BilledDate: string;
  BillNo: string;
  IsVehicle: number;
  IsReceipt: number;
}

/**
 * Filled from the one row of getSingleBillMainData.
 */
export interface LogisticsDeliveryMain {
  Id: number;
  SettlementName: string;
  ProjectName: string;
  ProjectDeliveryAddress: string;
  WarehouseName: string;
  ProjectContacts: string;
  ProjectTelNo: string;
  Memo: string;
  BillNo: string;
  BilledDate: string;
  Vehicle: string;
}

/**
 * One row of getSingleBillDetailData; the totals aren't part of it.
 */
export interface LogisticsDeliveryItem {
  Id: number;
  Text: string;
  Vehicle: string;
  Number: number;
  Quantity: number;
}
