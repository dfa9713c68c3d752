/*
 * Turns what the purchase screens ask for into queries and ERP calls, and describes the rows that
 * come back. The list, its totals and the two detail queries read the same view, with
 * boughtBetween and billOf holding the conditions they share. For logistics orders, one query
 * gives the items still to be shipped and another the starting values, and addLogisticsOrde sends
 * the finished order, which getLogisticsOrdeList then finds by the bill's id and type. The types
 * below the class have to keep in step with the columns asked for in props.
 */
import { ApiBase } from '../core/api-base';
import type { DataGroup } from '../core/data-group';
import type { RowsPage } from '../core/paged-rows';
import {
  between,
  Condition,
  descending,
  type EnumListItem,
  type EnumListReply,
  equals,
  ifAnswered,
  ifSet,
  isIn,
  like,
  type QueryExpression,
  type QueryReply,
  where,
} from '../core/query-envelope';
import type { ErpReply } from '../core/response';
import {
  createOwnBillGroup,
  type OwnBillRow,
  type OwnBillTotals,
  stateConditions,
  totalsOf,
} from '../trade/own-bills/own-bill';
import type { TempCarMessage, TempCarProposal } from '../trade/temp-car/temp-car-page';
import { DateUtil } from '../utility/date-util';

/**
 * Shared by the list, its totals and both detail queries, which differ only in the body they send.
 */
const LIST_ACT = 'Purchase.PurchaseBill.Query';
/** One row per bill item; what belongs to the bill stands on each of them. */
const LIST_VIEW = 'VPurchaseBillList';

/** Bills that the company has bought by, as its trade ERP keeps them. */
export class PurchaseBillService extends ApiBase {
  /**
   * Created while the module is still being evaluated, before boughtBetween and billOf further
   * down have a value. Nothing that runs during construction may call a method that uses them.
   */
  static readonly Instance = new PurchaseBillService();
  protected override cacheKeyPrefix = 'pbillm70';

  /** The pages of one list of bills. Each screen keeps its own. */
  createBillGroup(): DataGroup<PurchaseBillRow, OwnBillTotals> {
    return createOwnBillGroup();
  }

  /**
   * The filter stays fixed in the closure, while the group supplies the page number and size for
   * each request. pageIndex itself is not passed on: the group only learns whether this is page 1.
   * The caller has to hand in the same group for all pages of one list.
   */
  getPurchaseBillList(
    filter: PurchaseBillFilter,
    pageIndex: number,
    pageSize: number,
    bills: DataGroup<PurchaseBillRow, OwnBillTotals>,
  ): Promise<RowsPage<PurchaseBillRow, OwnBillTotals>> {
    return bills.loadData((...page) => this.getPurchaseBillListData(filter, ...page), pageIndex === 1, pageSize);
  }

  /**
   * The conditions of boughtBetween hold whatever the panel says. Choices that may be left open go
   * through ifSet, because an empty text stands for all and is no value to compare with. Some
   * filters have another name in the view: BusinessGroup goes to TeamId, OriginId to Origin and
   * PurchaseType to Type. Bills of one day are ordered by Id, so that their order does not depend
   * on the date alone when the list is read page by page.
   */
  getPurchaseBillListData(
    filter: PurchaseBillFilter,
    pidx: number,
    psize: number,
  ): Promise<QueryReply<PurchaseBillRow, OwnBillTotals>> {
    return this.query(LIST_ACT, {
      view: LIST_VIEW,
      wheres: [
        ...boughtBetween(filter.StartDate, filter.EndDate),
        like('SearchText', filter.SearchText),
        ifSet(equals('TakeGoodsType', filter.TakeGoodsType)),
        ifSet(equals('TeamId', filter.BusinessGroup)),
        ifSet(isIn('Buyer', filter.Buyer)),
        ifSet(equals('SupplierId', filter.SupplierId)),
        ifSet(equals('ProjectId', filter.ProjectId)),
        ifSet(equals('CompanyId', filter.CompanyId)),
        ifSet(equals('Origin', filter.OriginId)),
        ifSet(isIn('Type', filter.PurchaseType)),
        ...stateConditions(filter, 'IsReceipt'),
      ],
      pidx,
      psize,
      props: [
        'Id',
        'SupplierAbbreviation',
        'ProjectShortName',
        'PurchaseBillNumber',
        'BilledDate',
        'UnitNumber',
        'Quantity',
        'Amount',
        'IsTransfered',
        'IsReceipt',
        'IsDeliver',
        'ReceiptQuantityStare',
        'IsWarranty',
        'IsAudit',
        'AuditUnitNumber',
        'AuditQuantity',
        'AuditAmount',
      ],
      orders: [descending('BilledDate'), descending('Id')],
      sums: ['UnitNumber', 'Quantity', 'Amount'],
    });
  }

  /** What was bought in these days: the first row of the footer. */
  getPurchaseBillListTotal(startDate: string, endDate: string): Promise<QueryReply<{ Id: number }, OwnBillTotals>> {
    // Takes the same boughtBetween as the list, so the sums leave out the same returned goods and
    // kinds. No other filter of the panel has a say here.
    return this.query(LIST_ACT, totalsOf(LIST_VIEW, boughtBetween(startDate, endDate)));
  }

  /**
   * Gives one row for each item of the bill. The audited figures come in the same rows as the
   * ordered ones, so the detail page can draw both of its tables from a single reply.
   */
  getPurchaseBillDetail(id: number | string): Promise<QueryReply<PurchaseBillItem>> {
    return this.query(LIST_ACT, {
      ...billOf(id),
      props: [
        'ProductName',
        'SpecificationName',
        'Length',
        'MaterialName',
        'OriginName',
        'Price',
        'Quantity',
        'Amount',
        'BillCenterVehicleDataCount',
        'Id',
        'PurchaseBillItemId',
        'UnitNumber',
        'PurchaseBillItemSN',
        'PurchaseBillItemTN',
        'AuditPrice',
        'AuditQuantity',
        'AuditUnitNumber',
        'AuditAmount',
      ],
    });
  }

  /**
   * The view repeats the bill's columns on each item, so one row is enough: a bill with five items
   * would otherwise give the same header five times.
   */
  getPurchaseBillDetailTop(id: number | string): Promise<QueryReply<PurchaseBillTopInfo>> {
    return this.query(LIST_ACT, {
      ...billOf(id),
      pidx: 1,
      psize: 1,
      props: [
        'Id',
        'SupplierAbbreviation',
        'CompanyName',
        'PurchaseBillNumber',
        'BilledDate',
        'TeamName',
        'BuyerName',
        'DocCount',
        'TakeGoodsType',
        'ProjectName',
        'SourceWarehouseName',
        'TransportorName',
        'IsAudit',
        'AuditDate',
      ],
    });
  }

  /** The header has the code of the take-goods type alone. */
  getPurchaseBillDetailTopByList(id: number | string): Promise<QueryReply<{ TakeGoodsTypeText: string | null }>> {
    return this.query('MQPurchaseBill.Query', {
      view: 'fn_MGetPurchaseBill',
      args: { id: '@id' },
      wheres: [],
      params: { '@id': id },
      props: ['TakeGoodsTypeText'],
      orders: [],
      sums: [],
      showAll: true,
    });
  }

  getPurchaseBillTempCar(id: number | string): Promise<ErpReply<TempCarProposal>> {
    return this.callErp('Message.Default', { Id: id, Type: 2, ItemId: 0 });
  }

  /**
   * The message goes out exactly as the page built it; nothing is added or checked here.
   */
  setPurchaseBillTempCar(message: TempCarMessage): Promise<ErpReply> {
    return this.callErp('Sell.SellBill.Send.Message', message);
  }

  /**
   * Gives the options of the take-goods filter on the list screen; Category says which list is
   * wanted.
   */
  getTakeGoodsType(): Promise<EnumListReply> {
    return this.getEnumList('Base.Enum.List', { Category: 'TakeGoodsFunction', HideDisabled: true });
  }

  /** The logistics orders made from a bill, one row for each of their items. */
  getLogisticsOrdeList(billId: number | string): Promise<QueryReply<LogisticsOrderItem>> {
    // The bill's id is paired with BillType 1, the same mark that addLogisticsOrde writes as '1'.
    // Changing one without the other would hide newly added orders from this list.
    return this.query('Mobile.LogisticOrder.Query', {
      view: 'VExchangeLogisticsOrder',
      wheres: [equals('BillId', billId), equals('BillType', 1)],
      props: [
        'Id',
        'BillNumber',
        'BilledDate',
        'ProductName',
        'Specifications',
        'Material',
        'Origin',
        'Warehouse',
        'UnitNumber',
        'Quantity',
        'VehicleNumber',
        'DocCount',
      ],
      orders: [descending('Id')],
    });
  }

  /** The bill's items with what no logistics order has taken yet. */
  getAddLogisticsOrde(billId: number | string): Promise<QueryReply<ShippableItem>> {
    // An object within props renames columns: the key is the member of ShippableItem and the value
    // is the column of the view. MaterialName thus arrives as Material, and the view's Id as
    // BillItemId, while plain strings keep their names.
    return this.query('Exchange.Logistics.Query', {
      view: 'VPurchaseBillItem',
      wheres: [equals('PurchaseBillId', billId)],
      props: [
        { BillItemId: 'Id', Material: 'MaterialName', Grade: 'GradeName', Origin: 'OriginName' },
        'Length',
        'UnitWeight',
        'UnitName',
        'ProductName',
        { Specifications: 'SpecificationName' },
        'ResidueUnitNumber',
        'ResidueQuantity',
      ],
      orders: ['Id'],
      readonly: false,
      recompile: false,
    });
  }

  /** What a new logistics order of the bill starts with. */
  getAddLogisticsOrdeCondition(billId: number | string): Promise<QueryReply<LogisticsOrderDefaults>> {
    // Renames in the same way as getAddLogisticsOrde: the company of the bill becomes the
    // destination, and its print address becomes the source address. The remaining columns keep
    // the names of the view.
    return this.query('Exchange.Logistics.Query', {
      view: 'VPurchaseBill',
      wheres: [equals('Id', billId)],
      props: [
        { DestValue: 'CompanyId' },
        'ProjectId',
        'WarehouseId',
        { SourceAddress: 'PrintAddress' },
        'PrintPerson',
        'PrintPhone',
        'ShippingAddress',
        'ProjectContactPerson',
        'ProjectContactPhone',
        'TransportorId',
        'Memo',
      ],
      orders: ['Id'],
      readonly: false,
      recompile: false,
    });
  }

  /**
   * The items go out twice, as OrderItems and as updatedrows within Order, and both have to be the
   * same list. The bill's number also fills two members, PSBillNumber and BusinessBillNumber.
   * BilledDate is brought to a day by DateUtil.toDay, whereas ShippingDate is sent as it stands,
   * so the caller has to give it in its final form.
   */
  addLogisticsOrde(order: NewLogisticsOrder, items: readonly NewLogisticsOrderItem[]): Promise<ErpReply> {
    return this.callErp('Exchange.Logistics.Add', {
      OrderItems: items,
      Order: {
        updatedrows: items,
        BillId: order.id,
        TransportorValue: order.TransportorValue,
        ProjectValue: order.ProjectValue,
        DestValue: order.DestValue,
        WarehouseValue: order.WarehouseValue,
        Memo: order.Memo,
        SourceAddress: order.SourceAddress,
        SourceContacts: order.SourceContacts,
        SourceTel: order.SourceTel,
        DestAddress: order.DestAddress,
        DestContacts: order.DestContacts,
        DestTel: order.DestTel,
        BillType: '1',
        PSBillNumber: order.BillNumber,
        BusinessBillNumber: order.BillNumber,
        BilledDate: DateUtil.toDay(order.BilledDate),
        ShippingDate: order.ShippingDate,
      },
      SequenceName: 'LogisticsOrder',
    });
  }

  getClientList(): Promise<EnumListReply> {
    return this.getEnumList('Settlement.Enum.List', { HideDisabled: true });
  }

  getProjectList(): Promise<EnumListReply<ShippingProject>> {
    return this.getEnumList('Project.Enum.List', { HideDisabled: true });
  }

  /**
   * Asks without HideDisabled, unlike the client, project and carriage lists, so nothing here
   * holds disabled warehouses back.
   */
  getWarehouseList(): Promise<EnumListReply<ShippingWarehouse>> {
    return this.getEnumList('Warehouse.Enum.List');
  }

  getCarriageList(): Promise<EnumListReply> {
    return this.getEnumList('Logistics.Enum.List', { HideDisabled: true });
  }

  /** The list as an older ERP gives it. */
  getPurchaseBillListOLD(filter: OldPurchaseFilter, pidx: number, psize: number): Promise<QueryReply> {
    // A choice left empty becomes undefined and is dropped below. isd has three states: empty
    // gives undefined, '0' gives false and any other text gives true. The two dates have no such
    // fallback and are passed on as they are.
    const args = {
      ed: filter.EndDate,
      sd: filter.StartDate,
      TakeGoodsType: filter.TakeGoodsType || undefined,
      sid: filter.SupplierId || undefined,
      pid: filter.ProjectId || undefined,
      isd: filter.IsSent ? filter.IsSent !== '0' : undefined,
    };
    // Compares with undefined instead of testing for a truthy value, because isd may be false and
    // has to survive: "not sent" is a filter, not a missing one.
    const given = Object.entries(args).filter(([, value]) => value !== undefined);
    return this.query('MQPurchaseBill.Query', {
      view: 'fn_MGetPurchaseBill',
      args: Object.fromEntries(given.map(([name]) => [name, `@${name}`])),
      params: Object.fromEntries(given.map(([name, value]) => [`@${name}`, value])),
      wheres: [
        ifAnswered(equals('IsDeliver', filter.IsSendCar)),
        ifAnswered(equals('IsTransfered', filter.IsOutWarehouseBill)),
        ifAnswered(equals('ReceiptQuantityStare', filter.IsSign)),
        ifAnswered(equals('IsReceip', filter.IsSignBill)),
        ifAnswered(equals('IsWarranty', filter.IsOutWarranty)),
        like('SearchText', filter.SearchText),
        ifSet(equals('Buyer', filter.Buyer)),
      ],
      pidx,
      psize,
      props: [
        'id',
        'cn',
        'aq',
        'aa',
        'au',
        'pn',
        'IsReceip',
        'IsDeliver',
        'IsTransfered',
        'd',
        'pno',
        'ReceiptQuantityStare',
        'IsWarranty',
      ],
      orders: [descending('id')],
      sums: ['aa', 'au', 'aq'],
      showAll: true,
    });
  }
}

/** Neither returned goods nor the kinds from 3 on are purchases to a buyer. */
const boughtBetween = (start: string, end: string): QueryExpression[] => [
  equals('IsReturn', 0),
  where('Type', Condition.Smaller, 3),
  ...between('BilledDate', start, end),
];

/**
 * Spread first into both detail queries, which then add their props and, for the header, the
 * paging. Id is the bill's and not the item's, so the condition matches all item rows of that
 * bill.
 */
const billOf = (id: number | string) => ({
  view: LIST_VIEW,
  wheres: [equals('Id', id)],
  orders: [descending('Id')],
  readonly: false,
  recompile: false,
});

/** The filters of the list, as its panel gives them: the empty text stands for all. */
export type PurchaseBillFilter = Record<
  | 'SearchText'
  | 'BusinessGroup'
  | 'Buyer'
  | 'TakeGoodsType'
  | 'SupplierId'
  | 'ProjectId'
  | 'CompanyId'
  | 'OriginId'
  | 'PurchaseType'
  | 'StartDate'
  | 'EndDate'
  | 'IsApprove'
  | 'IsSendCar'
  | 'IsOutWarehouseBill'
  | 'IsSign'
  | 'IsSignBill'
  | 'IsOutWarranty',
  string
>;

/**
 * Leaves out the business group, the company, the origin, the purchase type and IsApprove, which
 * the older query does not use. IsSent is added for it: empty for all, '0' for not sent.
 */
export type OldPurchaseFilter = Pick<
  PurchaseBillFilter,
  | 'SearchText'
  | 'Buyer'
  | 'TakeGoodsType'
  | 'SupplierId'
  | 'ProjectId'
  | 'StartDate'
  | 'EndDate'
  | 'IsSendCar'
  | 'IsOutWarehouseBill'
  | 'IsSign'
  | 'IsSignBill'
  | 'IsOutWarranty'
> & { IsSent: string };

/**
 * Adds to the common row what getPartner and getNumber of the list screen read.
 */
export interface PurchaseBillRow extends OwnBillRow {
  SupplierAbbreviation: string;
  PurchaseBillNumber: string;
  /** The signed receipt has been uploaded. */
  IsReceipt: number;
}

/**
 * A member added here has to be added to the props of getPurchaseBillDetail as well, as only the
 * columns named there are asked for.
 */
export interface PurchaseBillItem {
  /** The bill's. */
  Id: number;
  /**
   * The item's own id, as Id above is the same on all rows of a bill.
   */
  PurchaseBillItemId: number;
  /**
   * Forms the page's key for an item together with PurchaseBillItemTN; the key is built from both.
   */
  PurchaseBillItemSN: number;
  PurchaseBillItemTN: number;
  ProductName: string;
  SpecificationName: string;
  Length: string;
  MaterialName: string;
  OriginName: string;
  Price: number;
  Quantity: number;
  Amount: number;
  UnitNumber: number;
  BillCenterVehicleDataCount: number;
  /**
   * The four audited figures take the place of Price, Quantity, UnitNumber and Amount in the
   * second table of the detail page.
   */
  AuditPrice: number;
  AuditQuantity: number;
  AuditUnitNumber: number;
  AuditAmount: number;
}

export interface PurchaseBillTopInfo {
  Id: number;
  SupplierAbbreviation: string;
  CompanyName: string;
  PurchaseBillNumber: string;
  BilledDate: string;
  TeamName: string;
  BuyerName: string;
  DocCount: number;
  TakeGoodsType: number;
  ProjectName: string;
  SourceWarehouseName: string;
  TransportorName: string;
  IsAudit: number;
  /**
   * The detail page shows its audit block by this date and not by IsAudit; null leaves the block
   * out.
   */
  AuditDate: string | null;
}

export interface LogisticsOrderItem {
  /** The order's. */
  Id: number;
  BillNumber: string;
  BilledDate: string;
  ProductName: string;
  Specifications: string;
  Material: string;
  Origin: string;
  Warehouse: string;
  UnitNumber: number;
  Quantity: number;
  VehicleNumber: string;
  DocCount: number;
}

export interface ShippableItem {
  BillItemId: number;
  Material: string;
  Grade: string;
  Origin: string;
  Length: string;
  UnitWeight: number;
  UnitName: string;
  ProductName: string;
  Specifications: string;
  ResidueUnitNumber: number;
  ResidueQuantity: number;
}

/**
 * Ids are numbers here, while NewLogisticsOrder keeps its Value members as texts, so whoever fills
 * a new order from these defaults has to convert them.
 */
export interface LogisticsOrderDefaults {
  DestValue: number;
  ProjectId: number;
  WarehouseId: number;
  SourceAddress: string;
  PrintPerson: string;
  PrintPhone: string;
  ShippingAddress: string;
  ProjectContactPerson: string;
  ProjectContactPhone: string;
  TransportorId: number;
  Memo: string;
}

export interface NewLogisticsOrder {
  /** The purchase bill's. */
  id: number;
  BillNumber: string;
  BilledDate: string;
  ShippingDate: string;
  DestValue: string;
  ProjectValue: string;
  TransportorValue: string;
  WarehouseValue: string;
  Memo: string;
  SourceAddress: string;
  SourceContacts: string;
  SourceTel: string;
  DestAddress: string;
  DestContacts: string;
  DestTel: string;
}

/**
 * Drops the grade, which is shown but not ordered. The inherited Residue members still tell what
 * was left, while UnitNumber and Quantity tell what this order takes; the whole object is sent.
 */
export interface NewLogisticsOrderItem extends Omit<ShippableItem, 'Grade'> {
  VehicleNumber: string;
  UnitNumber: number;
  /** A text with three decimals. */
  Quantity: string;
  ShippWarehouse: string;
}

/** Projects and warehouses write their members differently. */
export interface ShippingProject extends EnumListItem {
  Address: string;
  ContactPerson: string;
  ContactPhone: string;
}

export interface ShippingWarehouse extends EnumListItem {
  address: string;
  contactPerson: string;
  contactPhone: string;
}
