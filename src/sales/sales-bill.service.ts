/*
 * Reads and saves sales bills through the trade ERP. Reading goes mostly through `query`, where a
 * view, conditions, columns and order describe the rows wanted, and saving goes through `callErp`
 * with a command name. The service is one shared instance and keeps no list pages itself: a screen
 * gets a group from `createBillGroup` and hands it back with each `getSellBillList`. Stock sales
 * and direct sales each have an add and an edit method that meet in one private save, which
 * differs by the `eact` it is given. The interfaces at the end mirror the columns asked for and
 * the members sent, so a column list and its interface must change together.
 */
import { ApiBase } from '../core/api-base';
import { CommonList } from '../core/common-list';
import type { DataGroup } from '../core/data-group';
import type { RowsPage } from '../core/paged-rows';
import {
  between,
  descending,
  type EnumListReply,
  equals,
  ifAnswered,
  ifSet,
  isIn,
  like,
  type QueryProp,
  type QueryReply,
} from '../core/query-envelope';
import { type ErpReply, isSuccess } from '../core/response';
import {
  createOwnBillGroup,
  type OwnBillRow,
  type OwnBillTotals,
  stateConditions,
  totalsOf,
} from '../trade/own-bills/own-bill';

/**
 * The list, its totals, the details and the signing reads share this command. The view beside it
 * decides what one row stands for.
 */
const QUERY = 'Sell.SellBill.Query';
/** One row per bill item; what belongs to the bill stands on each of them. */
const LIST_VIEW = 'VSellBillPageList';
/** The same rows as they are signed for. */
const SIGN_VIEW = 'VSellBillList';

/** Whoever saves tells the user himself how it went. */
const SILENT = { silent: true };

export enum SalesBillSubType {
  /** 库存销售, out of the stock. */
  Stock = 1,
  /** 先销后进, sold before it is bought. */
  Direct = 2,
}

/**
 * The values of `ReceiptQuantityStare`, which tell how far a bill has been signed for.
 */
export enum SalesBillReceiptState {
  NotSigned = 1,
  PartlySigned = 2,
  Signed = 3,
}

/** Bills that the company has sold by, as its trade ERP keeps them. */
export class SalesBillService extends ApiBase {
  static readonly Instance = new SalesBillService();
  protected override cacheKeyPrefix = 'sbillr45';

  /** The pages of one list of bills. Each screen keeps its own. */
  createBillGroup(): DataGroup<SalesBillRow, OwnBillTotals> {
    return createOwnBillGroup();
  }

  /**
   * `pageIndex` only tells whether the list starts again: 1 does, any other number goes on. The
   * number itself is not passed along, so a call with 3 asks for whatever page the group hands to
   * the callback.
   */
  getSellBillList(
    filter: SalesBillFilter,
    pageIndex: number,
    pageSize: number,
    bills: DataGroup<SalesBillRow, OwnBillTotals>,
  ): Promise<RowsPage<SalesBillRow, OwnBillTotals>> {
    // The group calls back with the page arguments, which follow the filter into
    // `getSellBillListData`. The filter is captured here, so a changed filter needs a new call,
    // with page 1 to start the list afresh.
    return bills.loadData((...page) => this.getSellBillListData(filter, ...page), pageIndex === 1, pageSize);
  }

  /**
   * One page of the list as the ERP answers it, without any group. The sums are asked for with the
   * rows, under the same conditions, so the footer belongs to the filter and not to a bare date
   * range.
   */
  getSellBillListData(
    filter: SalesBillFilter,
    pidx: number,
    psize: number,
  ): Promise<QueryReply<SalesBillRow, OwnBillTotals>> {
    // A condition that is null drops out, which is how the search text "0" comes to mean no
    // search. `IsHasStock` goes through `ifAnswered` like the stock filters below, where "0" is a
    // real answer. Bills of one date are ordered by `Id` as well, since otherwise they could
    // change places between two pages and show up twice or not at all.
    return this.query(QUERY, {
      view: LIST_VIEW,
      wheres: [
        ...between('BilledDate', filter.BilledDateStart, filter.BilledDateEnd),
        filter.SearchText === '0' ? null : like('SearchTextR', filter.SearchText),
        ifSet(isIn('CustomerId', filter.CustomerId)),
        ifSet(isIn('ProjectId', filter.ProjectId)),
        ifSet(equals('CompanyId', filter.CompanyId)),
        ifSet(isIn('SubType', filter.SubType)),
        ifSet(equals('TeamId', filter.BusinessGroup)),
        ifSet(isIn('Seller', filter.Seller)),
        ifSet(equals('Origin', filter.Origin)),
        ifSet(equals('PickWarehouseId', filter.PickWarehouse)),
        ifSet(isIn('Responsibility', filter.TakeGoodsType)),
        ...stateConditions(filter, 'IsAttachmentReceipt', equals('IsDeliver', filter.IsSendCar)),
        ifSet(equals('ProductNameId', filter.ProductNameId)),
        ifAnswered(equals('IsHasStock', filter.IsHasStock)),
      ],
      pidx,
      psize,
      props: [
        'Id',
        'BilledDate',
        'ProjectShortName',
        'CustomerShortName',
        'SellBillNumber',
        'UnitNumber',
        'Quantity',
        'Amount',
        'AuditQuantity',
        'AuditUnitNumber',
        'AuditAmount',
        'IsTransfered',
        'IsAttachmentReceipt',
        'IsDeliver',
        'ReceiptQuantityStare',
        'IsWarranty',
        'IsAudit',
      ],
      orders: [descending('BilledDate'), descending('Id')],
      sums: ['UnitNumber', 'Quantity', 'Amount'],
    });
  }

  /** What was sold from the first up to the second moment: the first row of the footer. */
  getBillListTotal(start: string, end: string): Promise<QueryReply<{ Id: number }, OwnBillTotals>> {
    // Uses the view and the date column of the list, so both count the same bills. Only the dates
    // are passed as conditions: customer, seller and state play no part in this total.
    return this.query(QUERY, totalsOf(LIST_VIEW, between('BilledDate', start, end)));
  }

  /**
   * The head of one bill. The view has a row for each item and repeats the bill's own columns on
   * all of them, so the first row is enough: a bill with five items matches five rows, and one is
   * read. Columns that differ from item to item don't belong in this list; they are read by
   * `getBillDetailItems`.
   */
  getBillDetail(id: number | string): Promise<QueryReply<SalesBillTopInfo>> {
    return this.query(QUERY, {
      view: LIST_VIEW,
      wheres: [equals('Id', id)],
      pidx: 1,
      psize: 1,
      props: [
        'CustomerShortName',
        'CompanyName',
        'ProjectShortName',
        'TeamName',
        'SellerName',
        'Seller',
        'Responsibility',
        'DocCount',
        'SellBillNumber',
        'BilledDate',
        'Id',
        'SourceWarehouse',
        'TransportorName',
        'SellOrderNumber',
        'Memo',
        'SellOrderId',
        'Type',
        'TypeName',
        'ProjectName',
        'ProjectId',
        'CompanyId',
        'CustomerId',
        'TeamId',
        'State',
        'IsAudit',
        'SubType',
        'IsDirect',
        'PurchaseSourceWarehouseId',
        'SupplierId',
        'TransportorId',
        'ReceiptQuantityStare',
        'ReceiptDate',
        'AuditDate',
        'IsNeedInvoice',
        'CreateTime',
      ],
      orders: [],
      sums: [],
    });
  }

  /** A company that sells by guide prices has two more columns. */
  getBillDetailItems(id: number | string, isUsedGuidePrice: boolean): Promise<QueryReply<SalesBillItem>> {
    // Without guide prices the two columns are not asked for, and the members stay undefined in
    // each item. That is why they are optional in `SalesBillItem`, and why a reader needs a
    // fallback for them.
    const guidePrices: QueryProp<SalesBillItem>[] = isUsedGuidePrice ? ['NetPrice', 'FloatSellPrict'] : [];
    // No page is named here, unlike in `getBillDetail`, because an editor needs the items of the
    // bill together: it sends the rows back as a whole.
    return this.query(QUERY, {
      view: LIST_VIEW,
      wheres: [equals('Id', id), equals('PIDItemPurchase', '1')],
      props: [
        'SellBillItemId',
        'StockId',
        'StockNum',
        'ProductName',
        'ProductNameId',
        'SpecificationName',
        'SpecificationsId',
        'Length',
        'OriginName',
        'Origin',
        'MaterialName',
        'MaterialId',
        'Price',
        'UnitNumber',
        'UnitWeight',
        'Quantity',
        'Amount',
        'PickWarehouseName',
        'PickWarehouseId',
        'ReceiptQuantity',
        'ReceiptUnitNumber',
        'CheckOutQuantity',
        'CheckOutUnitNumber',
        'AuditPrice',
        'AuditAmount',
        'AuditUnitNumber',
        'AuditQuantity',
        'IsNeedInvoice',
        'UnitCount',
        ...guidePrices,
      ],
    });
  }

  /**
   * Disabled entries are left out. An older bill may still hold the number of one, and
   * `getResponsibilityText` then finds nothing for it.
   */
  getResponsibilityList(): Promise<EnumListReply> {
    return this.getEnumList('Base.Enum.List', { Category: 'Responsibility', HideDisabled: true });
  }

  /** The empty text for an unknown value; null when the list can't be read. */
  async getResponsibilityText(value: number): Promise<string | null> {
    // Reads the list on each call and looks the value up by strict equality, so the number 2
    // matches but a text "2" would not. The two empty results differ on purpose: '' means the list
    // was read and has no such value, null means that nothing is known.
    const reply = await this.getResponsibilityList();
    return isSuccess(reply) ? (reply.data.find((one) => one.value === value)?.text ?? '') : null;
  }

  // ---- signing

  getSalesBillSignList(id: number | string): Promise<QueryReply<SalesBillSignRow>> {
    // The items of a bill as the signing screen shows them. What was signed for or checked out may
    // be null in these rows, so sums over them need a fallback.
    return this.query(QUERY, {
      view: SIGN_VIEW,
      showAll: true,
      wheres: [equals('Id', id)],
      props: [
        'SellBillItemId',
        'ProductName',
        'SpecificationName',
        'MaterialId',
        'Origin',
        'OriginName',
        'Unit',
        'UnitWeight',
        'Length',
        'Quantity',
        'MaterialName',
        'UnitNumber',
        'ReceiptQuantity',
        'ReceiptUnitNumber',
        'ReceiptMemo',
        'CheckOutUnitNumber',
        'CheckOutQuantity',
        'SN',
        'VehicleNumber',
      ],
    });
  }

  /**
   * The head that goes with `getSalesBillSignList`. One row is enough, as in `getBillDetail`. With
   * a sign date and the bill's `Id` added it has the shape of `SignedBill`, which `salesBillSign`
   * takes.
   */
  getSalesBillSignInfos(id: number | string): Promise<QueryReply<SalesBillSignInfo>> {
    return this.query(QUERY, {
      view: SIGN_VIEW,
      showAll: true,
      wheres: [equals('Id', id)],
      pidx: 1,
      psize: 1,
      props: [
        'CustomerName',
        'ProjectName',
        'BilledDate',
        'CompanyName',
        'TeamName',
        'SellerName',
        'TransportorName',
        'ShippingAddress',
      ],
    });
  }

  /**
   * The rows go out twice, inside the bill as `rows` and beside it as `itemList`, and both must be
   * the same list. The members of the head are picked one by one, so anything else that `info`
   * carries is not sent; a new member has to be named both here and in the call.
   */
  salesBillSign(rows: readonly SignedRow[], info: SignedBill): Promise<ErpReply> {
    const { CustomerName, ProjectName, BilledDate, CompanyName, TeamName, SellerName } = info;
    // The screen's `SignDate` is sent as `ReceiptDate`. `Id` is the bill's own here, while `Id` in
    // a signed row is the item's.
    const { TransportorName, ShippingAddress, SignDate: ReceiptDate, Id } = info;
    return this.callErp(
      'Sell.SellBill.Receipt',
      {
        sellBill: {
          rows,
          CustomerName,
          ProjectName,
          BilledDate,
          CompanyName,
          TeamName,
          SellerName,
          TransportorName,
          ShippingAddress,
          ReceiptDate,
          Id,
        },
        itemList: rows,
      },
      SILENT,
    );
  }

  // ---- selling out of the stock

  /** The stock that can be sold. Here the text "0" is a value like any other. */
  getInventoryDatailList(
    filter: StockFilterValues,
    pidx: number,
    psize: number,
    isUsedGuidePrice: boolean,
  ): Promise<QueryReply<AvailableStockRow>> {
    // Only the guide price is asked for. Stock has no float yet: `StockSaleRow.ofStock` starts it
    // at 0 and the price at the guide price.
    const guidePrice: QueryProp<AvailableStockRow>[] = isUsedGuidePrice ? ['NetPrice'] : [];
    // `stockClear` is numbered one above its column, so that the empty text can stand for all: "1"
    // asks for `IsCleared` 0 and "2" for 1. For `availableNumber`, "1" asks for more than 0 pieces
    // and any other non-empty text for 0 or fewer. Its `Condition` must stand after the spread, or
    // the one from `equals` would win if it sets any.
    return this.query('Base.Stock.Query', {
      view: 'VStockWithOutKeepAll',
      wheres: [
        ifAnswered(equals('ProjectId', filter.project)),
        ifAnswered(equals('Warehouse', filter.warehouse)),
        like('SearchText', filter.searchText),
        ifAnswered(equals('SpecificationsId', filter.specification)),
        ifAnswered(equals('Available', filter.available)),
        ifAnswered(equals('MaterialId', filter.materialName)),
        ifAnswered(equals('ProductNameId', filter.productName)),
        ifAnswered(equals('Origin', filter.origin)),
        ifAnswered(equals('CompanyId', filter.company)),
        filter.stockClear ? equals('IsCleared', Number(filter.stockClear) - 1) : null,
        filter.availableNumber
          ? {
              ...equals('AvailableUnitNumber', 0),
              Condition: filter.availableNumber === '1' ? 'Bigger' : 'SmallerOrEqual',
            }
          : null,
      ],
      pidx,
      psize,
      props: [
        'Id',
        'PorductName',
        'ProductNameId',
        'SpecificationName',
        'SpecificationsId',
        'Length',
        'MaterialName',
        'MaterialId',
        'OriginName',
        'Origin',
        'WarehouseName',
        'Warehouse',
        'UnitWeight',
        'StockNumber',
        'ShowAvailableUnitNumber',
        'ShowAvailableQuantity',
        'Quantity',
        'UnitNumber',
        'SellOrderItemId',
        'Unit',
        'UnitCount',
        ...guidePrice,
      ],
      orders: [descending('WarehouseName'), 'MaterialName'],
    });
  }

  /**
   * A new bill carries its items twice, as `itemList` and as `updatedrows`, with nothing removed.
   * The items are those that `StockSaleRow.toStockItem` builds.
   */
  addInventorySalesBill(items: readonly SalesBillStockItem[], header: SalesBillHeader): Promise<ErpReply> {
    return this.saveInventorySalesBill('Sell.SellBill.Add', items, {
      removedrows: [],
      updatedrows: items,
      ...stockSaleHeader(header),
      SellOrderId: header.SellOrderId,
      IsNeedInvoice: header.IsNeedInvoice,
    });
  }

  /**
   * Takes rows in the form of `StockSaleRow.toBillRow`. `SellBillId` from the header becomes the
   * `Id` that tells the ERP which bill to change, so it must be filled here, while the
   * `SellOrderId` of the header is not sent.
   */
  editInventorySalesBill(rows: readonly object[], header: SalesBillHeader): Promise<ErpReply> {
    return this.saveInventorySalesBill('Sell.SellBill.Update', rows, {
      ...stockSaleHeader(header),
      IsNeedInvoice: header.IsNeedInvoice,
      Id: header.SellBillId,
    });
  }

  /**
   * Add and change share the command `Sell.SellBill.Submit`; `eact` and the shape of `sellBill`
   * tell them apart. The options must be read before the call, because the limits travel with the
   * bill.
   */
  private async saveInventorySalesBill(eact: string, itemList: readonly object[], sellBill: object): Promise<ErpReply> {
    // How much more than there is may be sold. A company without these options sends none.
    const { businessOptions, failed } = await CommonList.Instance.getKVRPSystemConfig();
    // Nothing is sent when the options can't be read, since the bill might otherwise go out
    // without the limits its company has set. The failure is returned as an ordinary reply, so a
    // caller handles it like a refusal by the ERP.
    if (failed) return { status: 1, message: '未能正确获取数据' };
    const { ExceedQuantity, ExceedUnitNumber } = businessOptions;
    return this.callErp(
      'Sell.SellBill.Submit',
      {
        itemList,
        sellBill,
        IsStatus: 0,
        ExceedQuantity,
        ExceedUnitNumber,
        IsSubmitApprove: true,
        ApproveParams: { ActionCode: 'Sell.SellBill.Submit', CBActionCode: 'Sell.SellBill.Approve' },
      },
      { eact, silent: true },
    );
  }

  // ---- selling before buying

  /** Its goods are still to be bought. What lies in the stock is sold by `addInventorySalesBill`. */
  addStockSalesBill(items: readonly SalesBillDirectItem[], header: SalesBillDirectHeader): Promise<ErpReply> {
    // Passes no `known` members, so the bill goes out without an `Id`.
    return this.saveStockSalesBill('Sell.SellBillDirect.Insert', items, header);
  }

  editStockSalesBill(
    items: readonly SalesBillDirectItem[],
    header: SalesBillDirectHeader,
    Id: number | string,
  ): Promise<ErpReply> {
    // `PCompanyId` repeats the customer and `Id` names the bill. Both are sent only with a change.
    return this.saveStockSalesBill('Sell.SellBillDirect.Update', items, header, { PCompanyId: header.CustomerId, Id });
  }

  /**
   * Unlike the save of a stock sale it reads no options first, as these goods are not taken from
   * the stock and no excess limits are sent.
   */
  private saveStockSalesBill(
    eact: string,
    itemList: readonly SalesBillDirectItem[],
    header: SalesBillDirectHeader,
    known: object = {},
  ): Promise<ErpReply> {
    // `SellDate` is the only date in the header and goes out as both `BilledDate` and `ShipDate`.
    const { Memo, CustomerId, ProjectId, SellDate, CompanyId, TeamId, Seller } = header;
    const { TransportorId, Responsibility, IsNeedInvoice } = header;
    // `known` is spread after the header's members, so a name it shared with one of those before
    // it would replace that value. `IsNeedInvoice` follows it and can't be replaced.
    return this.callErp(
      'Sell.SellBillDirect.Submit',
      {
        IsStatus: 0,
        itemList,
        sellBill: {
          Memo,
          CustomerId,
          ProjectId,
          BilledDate: SellDate,
          CompanyId,
          TeamId,
          Seller,
          TransportorId,
          Responsibility,
          ShipDate: SellDate,
          ...known,
          IsNeedInvoice,
        },
        IsSubmitApprove: true,
        ApproveParams: { ActionCode: 'Sell.SellBillDirect.Submit', CBActionCode: 'Sell.SellBillDirect.Approve' },
      },
      { eact, silent: true },
    );
  }

  // ---- the rest

  deleteSalesBill(Id: number, isDirect: unknown, state: number | string): Promise<ErpReply> {
    // Two choices make up the command. A direct bill with state 1, not yet submitted, gives
    // `Sell.SellBillDirectUnSubmit.Delete`; a stock bill with state 3 gives
    // `Sell.SellBill.Delete`. The state may be a number or its text, but `isDirect` goes by
    // truthiness: 0 and null mean a stock sale, whereas the text "0" would count as direct.
    const kind = isDirect ? 'SellBillDirect' : 'SellBill';
    return this.callErp(`Sell.${kind}${Number(state) === 1 ? 'UnSubmit' : ''}.Delete`, { sellBill: { Id } }, SILENT);
  }

  /** The legal body and the business group that sell to each project. */
  getHomologousCompanyList(): Promise<QueryReply<ProjectCompanyRow>> {
    // Without conditions or a page, this asks for the projects as a whole; a caller looks up its
    // own by `Id`.
    return this.query('Sell.SellOrder.Query', {
      view: 'VProject',
      wheres: [],
      props: ['Id', 'CompanyId', 'CompanyName', 'TeamId', 'TeamName'],
      orders: [],
    });
  }

  /**
   * The command takes a list of bills, and one is sent. The cars name the bill's items by `Id`. No
   * silent option is passed, unlike in the saves above.
   */
  saveReportCarNo(billId: number | string, items: readonly ReportedCar[]): Promise<ErpReply> {
    return this.callErp('SellBill.EditVehicleNumber', { BillIds: [billId], BillItems: items, Type: 2 });
  }

  /** As the older report screen saves them. The plates stand in the items. */
  fnReportCarNumber(billId: number | string, items: readonly object[], _plates?: unknown): Promise<ErpReply> {
    return this.callErp('Base.Sell.SaveVehicleNumbers', {
      BillId: billId,
      DataInfoSource: 'SellBillItem_Receipt',
      RegVehicleVesselNumberItemObjs: items,
    });
  }

  getKVRPHost(): string {
    return this.UrlCreator.GetRemoteHost('kvrp');
  }
}

/**
 * The part of the head that add and change have in common. The billing date serves as the shipping
 * date too. `SellOrderId` and `Id` are left to the callers, as each is sent by only one of them.
 * This constant is set after the class and after `Instance` is built, so methods may use it but a
 * constructor or field initializer may not.
 */
const stockSaleHeader = (header: SalesBillHeader) => ({
  CustomerId: header.CustomerId,
  ProjectId: header.ProjectId,
  BilledDate: header.BilledDate,
  CompanyId: header.CompanyId,
  TeamId: header.TeamId,
  Seller: header.Seller,
  Memo: header.Memo,
  ShipDate: header.BilledDate,
});

/** The filters of the list, as its panel gives them: the empty text stands for all. */
export type SalesBillFilter = Record<
  | 'SearchText'
  | 'PickWarehouse'
  | 'Origin'
  | 'BusinessGroup'
  | 'Seller'
  | 'TakeGoodsType'
  | 'CustomerId'
  | 'ProjectId'
  | 'CompanyId'
  | 'SubType'
  | 'BilledDateStart'
  | 'BilledDateEnd'
  | 'IsApprove'
  | 'IsSendCar'
  | 'IsOutWarehouseBill'
  | 'IsSign'
  | 'IsSignBill'
  | 'IsOutWarranty'
  | 'ProductNameId'
  | 'IsHasStock',
  string
>;

/** Which stock is offered. The empty text stands for all. */
export type StockFilterValues = Record<
  | 'searchText'
  | 'warehouse'
  | 'company'
  | 'project'
  | 'productName'
  | 'specification'
  | 'materialName'
  | 'origin'
  | 'available'
  | 'availableNumber'
  | 'stockClear',
  string
>;

/**
 * A row of the list. Members that are asked for but not declared here, such as the date and the
 * figures, have to come from `OwnBillRow`.
 */
export interface SalesBillRow extends OwnBillRow {
  CustomerShortName: string;
  SellBillNumber: string;
  /** The signed receipt has been uploaded. */
  IsAttachmentReceipt: number;
}

/**
 * The members match the columns named in `getBillDetail`. One added only here would compile and
 * still be undefined at run time.
 */
export interface SalesBillTopInfo {
  CustomerShortName: string;
  CompanyName: string;
  ProjectShortName: string;
  TeamName: string;
  SellerName: string;
  /** A user. */
  Seller: number;
  Responsibility: number;
  DocCount: number;
  SellBillNumber: string;
  BilledDate: string;
  Id: number;
  SourceWarehouse: string;
  TransportorName: string;
  SellOrderNumber: string;
  Memo: string;
  /**
   * Null for a bill that comes from no order.
   */
  SellOrderId: number | null;
  Type: SalesBillSubType;
  TypeName: string;
  ProjectName: string;
  ProjectId: number | null;
  CompanyId: number;
  CustomerId: number;
  TeamId: number;
  /** 1 not yet submitted. */
  State: number;
  IsAudit: number;
  SubType: SalesBillSubType;
  IsDirect: number;
  PurchaseSourceWarehouseId: number | null;
  SupplierId: number | null;
  TransportorId: number | null;
  ReceiptQuantityStare: SalesBillReceiptState;
  ReceiptDate: string | null;
  AuditDate: string | null;
  IsNeedInvoice: number;
  CreateTime: string;
}

/**
 * Pieces, tons and amount come from `OwnBillTotals`, the same three that the list sums up.
 */
export interface SalesBillItem extends OwnBillTotals {
  SellBillItemId: number;
  /**
   * May be null; `StockSaleRow.ofItem` turns that into 0, so a 0 in a row means that no stock is
   * known.
   */
  StockId: number | null;
  StockNum: string;
  ProductName: string;
  ProductNameId: number;
  SpecificationName: string;
  SpecificationsId: number;
  Length: string;
  OriginName: string;
  Origin: number;
  MaterialName: string;
  MaterialId: number;
  Price: number;
  /** Tons per piece. */
  UnitWeight: number;
  PickWarehouseName: string;
  PickWarehouseId: number | null;
  ReceiptQuantity: number;
  ReceiptUnitNumber: number;
  CheckOutQuantity: number;
  CheckOutUnitNumber: number;
  AuditPrice: number;
  AuditAmount: number;
  AuditUnitNumber: number;
  AuditQuantity: number;
  IsNeedInvoice: number;
  UnitCount: number;
  /** The guide price. */
  NetPrice?: number;
  /** What the price is above it; misspelt on the wire. */
  FloatSellPrict?: number;
}

/** What a detail hands to the editors. */
export interface SalesBillDataInfos extends SalesBillTopInfo {
  /**
   * The rows of `getBillDetailItems`, put together with the head from `getBillDetail`.
   */
  Item: SalesBillItem[];
}

export interface SalesBillSignRow {
  SellBillItemId: number;
  ProductName: string;
  SpecificationName: string;
  MaterialId: number;
  Origin: number;
  OriginName: string;
  Unit: string;
  UnitWeight: number;
  Length: string;
  Quantity: number;
  MaterialName: string;
  UnitNumber: number;
  /**
   * Null is not the same as 0 here: it stands for no figure at all.
   */
  ReceiptQuantity: number | null;
  ReceiptUnitNumber: number | null;
  ReceiptMemo: string;
  CheckOutUnitNumber: number | null;
  CheckOutQuantity: number | null;
  SN: number;
  VehicleNumber: string;
}

/** The ERP finds the item under both names. */
export interface SignedRow extends SalesBillSignRow {
  /**
   * Both are the item's, not the bill's.
   */
  Id: number;
  ItemId: number;
}

export interface SalesBillSignInfo {
  CustomerName: string;
  ProjectName: string;
  BilledDate: string;
  CompanyName: string;
  TeamName: string;
  SellerName: string;
  TransportorName: string;
  ShippingAddress: string;
}

export interface SignedBill extends SalesBillSignInfo {
  /**
   * Sent as `ReceiptDate`.
   */
  SignDate: string;
  /** As the address has it. */
  Id: string;
}

export interface AvailableStockRow {
  Id: number;
  /** Misspelt on the wire. */
  PorductName: string;
  ProductNameId: number;
  SpecificationName: string;
  SpecificationsId: number;
  Length: string;
  MaterialName: string;
  MaterialId: number;
  OriginName: string;
  Origin: number;
  WarehouseName: string;
  Warehouse: number;
  UnitWeight: number;
  StockNumber: string;
  /**
   * A new sale row starts with these two figures and not with `UnitNumber` and `Quantity`, which
   * `StockSaleRow.ofStock` drops. Less than nothing counts as nothing: with -2 pieces available
   * the row starts at 0.
   */
  ShowAvailableUnitNumber: number;
  ShowAvailableQuantity: number;
  Quantity: number;
  UnitNumber: number;
  SellOrderItemId: number | null;
  Unit: string;
  UnitCount: number;
  NetPrice?: number;
}

/**
 * Optional members are left out when they are 0 or empty. A row at a guide price of 3500 with a
 * float of 0 sends `NetPrice` and no `FloatSellPrict`.
 */
export interface SalesBillStockItem {
  StockId: number;
  StockNumber: string;
  Origin: number;
  MaterialId: number;
  AvailableUnitNumber: number;
  AvailableQuantity: number;
  Quantity: number;
  UnitNumber: number;
  Unit: string;
  /**
   * Worked out from price and tons before these are rounded, so it can differ slightly from the
   * product of the `Price` and `Quantity` sent with it. After a change in the row, all three are
   * set together.
   */
  Amount: number;
  WarehouseName: string;
  SpecificationsId: number;
  ProductNameId: number;
  Length: string;
  Price: number;
  Memo: '';
  NetPrice?: number;
  FloatSellPrict?: number;
  UnitWeight?: number;
  UnitCount?: number;
  VehicleNumber?: string;
}

/**
 * Serves both add and change of a stock sale: `SellOrderId` is read only by the first,
 * `SellBillId` only by the second.
 */
export interface SalesBillHeader {
  CustomerId: number | string;
  ProjectId: number | string;
  BilledDate: string;
  CompanyId: number | string;
  TeamId: number | string;
  Seller: number | string;
  Memo: string;
  SellOrderId: number | string;
  SellBillId: number | string;
  IsNeedInvoice: 0 | 1;
}

/** An item of a direct sale, its members in the order in which they are sent. */
export interface SalesBillDirectItem {
  SpecificationsId: number | string;
  MaterialId: number | string;
  Origin: number | string;
  Length: string;
  UnitNumber: number;
  /**
   * Figures of a direct sale may be text, so convert them before calculating: adding two of them
   * could join the texts instead.
   */
  Quantity: string | number;
  Price: string | number;
  Amount: number;
  SupplierId: number | string;
  SourceWarehouseId: number | string;
  PurchasePrice?: string | number;
  PurchaseQuantity?: string | number;
  PurchaseAmount?: number;
  /** "2" is yes. */
  IsNeedInvoice?: string;
  UnitWeight?: number | string;
  UnitCount?: number | string;
  Id?: number;
  ItemId?: number;
  SellBillItemId?: number;
}

export interface SalesBillDirectHeader {
  CustomerId: number | string;
  ProjectId: number | string;
  SellDate: string;
  CompanyId: number | string;
  TeamId: number | string;
  Seller: number | string;
  TransportorId: number | string;
  Responsibility: number | string;
  Memo: string;
  /**
   * A boolean here, 0 or 1 in `SalesBillHeader`, and a text in the items. Each goes out as it
   * stands, so the forms must not be mixed.
   */
  IsNeedInvoice: boolean;
}

export interface ProjectCompanyRow {
  /** The project. */
  Id: number;
  CompanyId: number;
  CompanyName: string;
  TeamId: number;
  TeamName: string;
}

export interface ReportedCar {
  /** The item of the bill. */
  Id: number;
  VehicleNumber: string;
  PlanStartTime?: string;
}
