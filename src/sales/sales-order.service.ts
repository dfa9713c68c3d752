import { ApiBase } from '../core/api-base';
import { DataGroup } from '../core/data-group';
import type { RowsPage } from '../core/paged-rows';
import {
  between,
  descending,
  equals,
  ifAnswered,
  like,
  type QueryEnvelope,
  type QueryReply,
} from '../core/query-envelope';
import type { ErpReply } from '../core/response';

const QUERY = 'Sell.SellOrder.Query';
/** One row per item of an order, on each of which stands what belongs to the order. */
const VIEW = 'VSellOrderPlanList';
/** The ERP keeps how sales orders are approved under this template. */
const APPROVE_TEMPLATE = '17';

const APPROVAL: QueryEnvelope = {
  QueryReadonly: true,
  ExportReadonly: true,
  IncorrectObjectRetry: false,
  BusObjs: [{ BusObjName: 'VApproveTemplate' }],
  Wheres: { SubSqlWhere: [equals('AppTemplateId', APPROVE_TEMPLATE)] },
  Recompile: false,
  ExcludeCount: false,
  Props: [{ LExp: 'CloseTwoPhaseCommit', ItemType: 0 }],
};

/** What customers have ordered, as the trade ERP keeps it. */
export class SalesOrderService extends ApiBase {
  static readonly Instance = new SalesOrderService();
  protected override cacheKeyPrefix = 'salesow56';

  /** The pages of one list of orders. Each screen keeps its own. */
  createOrderGroup(): DataGroup<SalesOrderRow, SalesOrderTotals> {
    return new DataGroup(['Id'], ['UnitNumber', 'OrderQuantity', 'TotalSaleQty', 'TotalPurchasedQty']);
  }

  getSellOrderList(
    filter: SalesOrderFilter,
    pageIndex: number,
    pageSize: number,
    orders: DataGroup<SalesOrderRow, SalesOrderTotals>,
  ): Promise<RowsPage<SalesOrderRow, SalesOrderTotals>> {
    return orders.loadData((...page) => this.getSellOrderListData(filter, ...page), pageIndex === 1, pageSize);
  }

  getSellOrderListData(
    filter: SalesOrderFilter,
    pidx: number,
    psize: number,
  ): Promise<QueryReply<SalesOrderRow, SalesOrderTotals>> {
    return this.query(QUERY, {
      view: VIEW,
      wheres: [
        ...between('SellDate', filter.BilledDateStart.slice(0, 10), filter.BilledDateEnd),
        like('SearchText', filter.SearchText),
        ifAnswered(equals('CustomerId', filter.CustomerId)),
        ifAnswered(equals('ProjectId', filter.ProjectId)),
        ifAnswered(equals('IsComplianced', filter.IsComplianced)),
      ],
      pidx,
      psize,
      props: [
        'Id',
        'CustomerShortName',
        'UnitNumber',
        'UnitWeight',
        'ProjectName',
        'TotalPurchasedQty',
        'TotalSaleQty',
        'SellDate',
        'OrderNumber',
        'IsComplianced',
        'OrderQuantity',
      ],
      orders: [descending('SellDate'), descending('Id')],
      sums: ['OrderQuantity', 'TotalPurchasedQty', 'TotalSaleQty'],
    });
  }

  getSellOrderDetailInfos(id: number | string): Promise<QueryReply<SalesOrderTopInfo>> {
    return this.query(QUERY, {
      view: VIEW,
      wheres: [equals('Id', id)],
      recompile: false,
      pidx: 1,
      psize: 1,
      props: [
        'CustomerName',
        'CompanyName',
        'ProjectName',
        'TeamName',
        'PurchaseQuantity',
        'SellQuantity',
        'PlanDate',
        'OrderNumber',
        'SellDate',
        'SellerName',
        'Id',
        'TotalPurchasedQty',
        'TotalSaleQty',
        'CustomerId',
        'CompanyId',
        'ProjectId',
        'TeamId',
        'Seller',
        'Memo',
        'TrdingOrderState',
        'IsComplianced',
        'State',
        'ProjectMode',
        'Responsible',
        'UserName',
        'ProjectModeText',
      ],
    });
  }

  getSellOrderDetailList(id: number | string): Promise<QueryReply<SalesOrderItem, SalesOrderItemTotals>> {
    return this.query(QUERY, {
      view: VIEW,
      wheres: [equals('Id', id)],
      recompile: false,
      props: [
        'ProductName',
        'SpecificationName',
        'Length',
        'MaterialName',
        'OriginName',
        'Price',
        'UnitNumber',
        'Quantity',
        'Amount',
        'SellItemId',
        'ProductNameId',
        'SpecificationsId',
        'MaterialId',
        'Origin',
        'UnitWeight',
        'TotalPurchasedQty',
        'TotalSaleQty',
      ],
      sums: ['TotalPurchasedQty', 'TotalSaleQty', 'UnitNumber', 'Quantity', 'Amount'],
    });
  }

  /** `data.Id` of a good answer is the new order's. */
  addNewSellOrder(content: SalesOrderContent, isSubmit = false): Promise<ErpReply<{ Id: number }>> {
    return this.saveSellOrder('Sell.SellOrder.Insert', content, isSubmit);
  }

  editNewSellOrder(content: SalesOrderContent, Id: number | string, isSubmit = false): Promise<ErpReply> {
    return this.saveSellOrder('Sell.SellOrder.Edit', content, isSubmit, { Id });
  }

  private saveSellOrder<T>(
    act: string,
    { OrderItems, insertedrows, OrderItemOrigins, header }: SalesOrderContent,
    isSubmit: boolean,
    known: object = {},
  ): Promise<ErpReply<T>> {
    const Order = {
      insertedrows,
      CustomerId: header.CustomerId,
      ProjectId: header.ProjectId,
      SellDate: header.SellDate,
      CompanyId: header.CompanyId,
      TeamId: header.TeamId,
      Seller: header.Seller,
      PlanDate: header.PlanDate,
      ContactPerson: header.ContactPerson,
      ContactPhone: header.ContactPhone,
      Address: header.Address,
      ProjectMode: header.ProjectMode,
      Responsible: header.Responsible,
      Memo: header.Memo,
      ...known,
    };
    const record = { SequenceName: 'SellOrder', OrderItems, Order, OrderItemOrigins };
    return isSubmit
      ? this.callErp('Sell.SellOrder.Submit', record, { eact: act, silent: true })
      : this.callErp(act, record, { silent: true });
  }

  delSellOrder(Id: number): Promise<ErpReply> {
    return this.callErp('Sell.SellOrder.Delete', { Order: { Id } }, { silent: true });
  }

  /** An order may be saved and submitted at once unless its row says that this is closed. */
  querySellOrderSubmitAuthority(): Promise<QueryReply<{ CloseTwoPhaseCommit?: number | boolean | null }>> {
    return this.query('Base.ApproveTemplate.Query', APPROVAL);
  }
}

/** The filters of the list, as its panel gives them: the empty text stands for all. */
export type SalesOrderFilter = Record<
  'SearchText' | 'CustomerId' | 'ProjectId' | 'IsComplianced' | 'BilledDateStart' | 'BilledDateEnd',
  string
>;

/** Tons ordered, bought and sold for them. */
export interface SalesOrderTotals {
  OrderQuantity: number;
  TotalPurchasedQty: number;
  TotalSaleQty: number;
}

export interface SalesOrderRow extends SalesOrderTotals {
  Id: number;
  CustomerShortName: string;
  UnitNumber: number;
  UnitWeight: number;
  ProjectName: string;
  SellDate: string;
  OrderNumber: string;
  /** Fulfilled. */
  IsComplianced: number;
}

export interface SalesOrderTopInfo {
  CustomerName: string;
  CompanyName: string;
  ProjectName: string;
  TeamName: string;
  PurchaseQuantity: number;
  SellQuantity: number;
  PlanDate: string | null;
  OrderNumber: string;
  SellDate: string;
  SellerName: string;
  Id: number;
  TotalPurchasedQty: number;
  TotalSaleQty: number;
  CustomerId: number;
  CompanyId: number;
  ProjectId: number | null;
  TeamId: number | null;
  /** A user. */
  Seller: number | null;
  Memo: string;
  /** 5 closes the order to changes and to sales out of the stock; misspelt on the wire. */
  TrdingOrderState: number;
  IsComplianced: number;
  /** 1 and 2: not yet open to sales. */
  State: number;
  ProjectMode: number | null;
  /** A user. */
  Responsible: number | null;
  UserName: string;
  ProjectModeText: string;
}

export interface SalesOrderItemTotals {
  TotalPurchasedQty: number;
  TotalSaleQty: number;
  UnitNumber: number;
  Quantity: number;
  Amount: number;
}

export interface SalesOrderItem extends SalesOrderItemTotals {
  ProductName: string;
  SpecificationName: string;
  Length: string;
  MaterialName: string;
  /** The names of all origins, joined by commas, as are their ids in `Origin`. */
  OriginName: string;
  Price: number;
  SellItemId: number;
  ProductNameId: number;
  SpecificationsId: number;
  MaterialId: number;
  Origin: string;
  UnitWeight: number;
}

/** What a detail hands to the editors. */
export interface SalesOrderDataInfos extends SalesOrderTopInfo {
  Item: SalesOrderItem[];
}

export interface SalesOrderSaveItem {
  SpecificationsId: number | string;
  MaterialId: number | string;
  Length: string;
  UnitNumber: number | string;
  Quantity: number | string;
  Price: number | string;
  Amount: number;
}

export interface SalesOrderInsertedRow extends SalesOrderSaveItem {
  Origin: readonly string[];
}

export interface SalesOrderItemOrigins {
  /** The item's place in the list, from 0. */
  OrId: number;
  Id: 0;
  Origins: readonly string[];
}

/** Members that are left out aren't sent. */
export interface SalesOrderHeader {
  CustomerId: number | string;
  ProjectId: number | string | null;
  SellDate: string;
  CompanyId: number | string;
  TeamId: number | string | null;
  Seller: number | string | null;
  PlanDate: string | null;
  ContactPerson?: string;
  ContactPhone?: string;
  Address?: string;
  ProjectMode: number | string | null;
  Responsible: number | string | null;
  Memo?: string;
}

/** The items travel three times: without origins, with them, and the origins alone. */
export interface SalesOrderContent {
  OrderItems: readonly SalesOrderSaveItem[];
  insertedrows: readonly SalesOrderInsertedRow[];
  OrderItemOrigins: readonly SalesOrderItemOrigins[];
  header: SalesOrderHeader;
}
