import { ApiBase } from '../core/api-base';
import { DataGroup } from '../core/data-group';
import type { RowsPage } from '../core/paged-rows';
import {
  between,
  Condition,
  descending,
  equals,
  ifAnswered,
  ifSet,
  like,
  type Query,
  type QueryExpression,
  type QueryReply,
  where,
} from '../core/query-envelope';
import { type ApiReply, type ErpReply, isSuccess } from '../core/response';
import { StringUtil } from '../utility/string-util';
import { type PrintRecord, readPrintPage } from './print-frame';

/** What has happened with a bill; what is false it still waits for. */
export interface TradeBillFlags {
  IsExchangeESignature: boolean;
  IsESignature: boolean;
  IsPaymentOut: boolean;
  IsDeliver: boolean;
  IsPurchaseAudit: boolean;
  IsInvoice: boolean;
}

interface AuditFigures {
  AuditUnitNumber: number;
  AuditQuantity: number;
  AuditAmount: number;
}

/** A bill of a list, its items added up. */
export interface TradeBillRow extends TradeBillFlags, AuditFigures {
  Id: number;
  IsTransfered: boolean;
  IsReceipt: boolean;
  DocCount: number;
  DFUnitNumber: number;
  DFAmount: number;
}

export interface SentBillRow extends TradeBillRow {
  BilledDate: string;
  BillNumber: string;
  DFQuantity: number;
}

export interface SentSalesRow extends SentBillRow {
  CustomerName: string;
}

export interface SentPurchaseRow extends SentBillRow {
  SupplierName: string;
  AuditPrice: number;
}

export interface ReceivedBillRow extends TradeBillRow {
  DFBilledDate: string;
  DFBillNumber: string;
  DFShuliang: number;
  /** Who has sent it. */
  TenantName: string;
}

export interface ReceivedSalesRow extends ReceivedBillRow {
  CustomerName: string;
  Seller: number;
  /** Only for users who may receive goods. */
  IsReceiveGoods?: boolean;
}

export interface ReceivedPurchaseRow extends ReceivedBillRow {
  SupplierName: string;
}

/** The pages of one list. Each list screen keeps its own. */
export type TradeBillGroup<Row extends object> = DataGroup<Row>;

/** All texts, as a filter panel has them; the empty text restricts nothing, and "0" is the answer no. */
export interface TradeBillFilter {
  /** What the list's bills wait for, see `getBillStateName`; "0" for all bills. */
  billState: string;
  StartDate: string;
  EndDate: string;
  SearchText?: string;
  IsSign?: string;
  IsPayment?: string;
  IsSendCar?: string;
  IsApprove?: string;
  IsInvoice?: string;
  IsTransfered?: string;
  IsReceipt?: string;
}

export interface SentBillFilter extends TradeBillFilter {
  /** The partner: a supplier or a customer. */
  SupplierId?: string;
  Status?: string;
}

export interface ReceivedBillFilter extends TradeBillFilter {
  OperateState?: string;
  /** The user who handles it. */
  CreateBy?: string;
  /** Whether an own bill was made from it. */
  ExchangeBillId?: string;
}

export interface ReceivedSalesFilter extends ReceivedBillFilter {
  IsReceiveGoods?: string;
}

/** Numbers of waiting bills by their names, such as `ReceiveSellBilNoPayCount`. */
export type TradeBillStateCounts = Record<string, number>;

const STATES: Record<string, { name: string; flag: keyof TradeBillFlags; count: string }> = {
  '1,2': { name: '待签约', flag: 'IsExchangeESignature', count: 'NoSignCount' },
  '3': { name: '待付款', flag: 'IsPaymentOut', count: 'NoPayCount' },
  '4': { name: '待派车', flag: 'IsDeliver', count: 'NoDeliverCount' },
  '5': { name: '待审单', flag: 'IsPurchaseAudit', count: 'NoAuditCount' },
  '6': { name: '待开票', flag: 'IsInvoice', count: 'NoInvoiceCount' },
};

/** For bills of all later days, too: nothing comes before the empty text. */
const OPEN_END = '9999-12-31 23:59:59';

/** The received list first, then the sent one. */
const COUNTED: Record<string, readonly [received: string, sent: string]> = {
  Purchase: ['ReceiveSellBil', 'SendPurchaseBill'],
  Sell: ['ReceivePurchase', 'SendSellBil'],
};

/** The names of the counts of one state, of the received list and of the sent one. */
export function getCountNames(side: string, state: string): string[] {
  const count = STATES[state]?.count;
  return count ? (COUNTED[side] ?? []).map((list) => list + count) : [];
}

const FLAGS = [
  'IsExchangeESignature',
  'IsESignature',
  'IsPaymentOut',
  'IsDeliver',
  'IsPurchaseAudit',
  'IsInvoice',
] as const;

interface ItemFigures extends AuditFigures {
  DFProductName: string;
  DFSpecificationName: string;
  DFLength: string;
  DFMaterialName: string;
  DFOriginName: string;
  DFPrice: number;
  DFUnitNumber: number;
  DFAmount: number;
  AuditPrice: number;
  /** By which its lorries are found. */
  SN: number;
}

export interface SentBillItem extends ItemFigures {
  DFUnitWeight: number;
  DFQuantity: number;
}

export interface ReceivedBillItem extends ItemFigures {
  DFShuliang: number;
  /** By which its car numbers are saved. */
  ItemId: number;
}

export interface ReceivedSalesItem extends ReceivedBillItem {
  /** The own purchase bill made from it. */
  CGNumber: string;
  CGId: number;
  VehicleNumber: string;
}

export interface ReceivedPurchaseItem extends ReceivedBillItem {
  /** The own sales bill made from it. */
  XSNumber: string;
  XSId: number;
  VehicleNo: string;
}

interface Header {
  DocCount: number;
  ExchangeInvoiceNumber: string;
  /** The sender's own bill behind the sent one: a number. */
  BillNumberValue: number;
  /** The company that has sent it. */
  TenantName: string;
  CopyTenantNames: string;
  ReUserNumber: string;
  IsPurchaseAudit: boolean;
}

interface SentHeader extends Header {
  BilledDate: string;
  BillNumber: string;
  ReUserName: string;
  CopyUserName: string;
  AuditDate: string;
}

export interface SentSalesHeader extends SentHeader {
  /** A user's number. */
  Seller: number;
  CustomerName: string;
}

export interface SentPurchaseHeader extends SentHeader {
  SupplierName: string;
  IsPaymentOut: boolean;
  BuyerName: string;
  ReceiverTenant: string;
  CopySettlement: string;
}

interface ReceivedHeader extends Header {
  Id: number;
  DFBilledDate: string;
  DFBillNumber: string;
  UserName: string;
  CopyUser: string;
}

export interface ReceivedSalesHeader extends ReceivedHeader {
  Seller: number;
  CustomerName: string;
  ReceiptDate: string;
  AuditDate: string;
  IsAudit: boolean;
  /** The rest only for users who may receive goods. */
  IsReceiveGoods?: boolean;
  ProjectName?: string;
  DFSumAuditUnitNumber?: number;
  DFSumUnitNumber?: number;
  DFSumAuditQuantity?: number;
  DFSumQuantity?: number;
}

export interface ReceivedPurchaseHeader extends ReceivedHeader {
  ReceivedTenant: string;
  IsPaymentOut: boolean;
  SupplierName: string;
}

export interface PaymentVoucher {
  /** The JSON text of a `PaymentVoucherContent`. */
  DataContent: string;
  Source: string;
  IsCopy: boolean;
}

export interface PaymentVoucherContent {
  /** Who pays, and from where. */
  Company: string;
  OurBank: string;
  OurBankAccount: string;
  /** Who is paid. */
  Settlement: string;
  OpposingBank: string;
  OpposingBankAccount: string;
  AuditDate: string;
  Amount: number;
}

export interface ContractTemplate {
  PageName: string;
  Memo: string | null;
  /** The path of the page that prints a bill with it. */
  PageUrl: string;
  IsDefault: boolean;
}

export interface ReceiveGoodsVerifyInfo {
  IsNeedVCode: boolean;
  /** To which the code is sent. */
  Phone: string;
}

export interface VehicleNumberItem {
  Id: number;
  VehicleNumber: string;
}

export interface StoreItem {
  value: number;
  text: string;
}

const HEAD_OF_LIST = ['Id', 'IsTransfered', 'IsReceipt', 'DocCount'] as const;
const sentColumns = <Partner extends string>(partner: Partner) =>
  [...HEAD_OF_LIST, partner, 'BilledDate', 'DFQuantity', 'DFUnitNumber', 'DFAmount', 'BillNumber', ...FLAGS] as const;
const receivedColumns = <Partner extends string>(partner: Partner) =>
  [
    ...HEAD_OF_LIST,
    partner,
    'DFBilledDate',
    'DFShuliang',
    'DFUnitNumber',
    'DFAmount',
    'DFBillNumber',
    'TenantName',
  ] as const;

const WEIGHED = ['AuditAmount', 'AuditPrice', 'AuditQuantity', 'AuditUnitNumber'] as const;
const GOODS = [
  'DFProductName',
  'DFSpecificationName',
  'DFLength',
  'DFMaterialName',
  'DFOriginName',
  'DFPrice',
] as const;

/** The bills that a company sends to its trading partners, and those that it receives from them. */
export class TradeBillService extends ApiBase {
  static readonly Instance = new TradeBillService();
  protected override cacheKeyPrefix = 'tradem9g';

  /** For callers without a list of their own. */
  private readonly getSentBillListDataGroup = this.createSentSalesGroup();
  private readonly getSentPurchaseDataGroup = this.createSentPurchaseGroup();
  private readonly getReceiveBillDataGroup = this.createReceivedSalesGroup();
  private readonly getReceivePurchaseDataGroup = this.createReceivedPurchaseGroup();

  // ---- lists

  createSentSalesGroup(): TradeBillGroup<SentSalesRow> {
    return createGroup('DFQuantity');
  }

  createSentPurchaseGroup(): TradeBillGroup<SentPurchaseRow> {
    return createGroup('DFQuantity');
  }

  createReceivedSalesGroup(): TradeBillGroup<ReceivedSalesRow> {
    return createGroup('DFShuliang');
  }

  createReceivedPurchaseGroup(): TradeBillGroup<ReceivedPurchaseRow> {
    return createGroup('DFShuliang');
  }

  /** Sales bills that the company has sent to customers. */
  getSentBillList(
    filter: SentBillFilter,
    pageIndex: number,
    pageSize: number,
    bills = this.getSentBillListDataGroup,
  ): Promise<RowsPage<SentSalesRow>> {
    return bills.loadData((...page) => this.getSentBillListData(filter, ...page), pageIndex === 1, pageSize);
  }

  getSentBillListData(filter: SentBillFilter, pidx: number, psize: number): Promise<QueryReply<SentSalesRow>> {
    return this.query<SentSalesRow>('Sell.SellBill.Query', {
      ...sentBills('VSendSellBillList', filter, 'CustomerValue'),
      pidx,
      psize,
      props: [...sentColumns('CustomerName'), 'AuditAmount', 'AuditUnitNumber', 'AuditQuantity'],
    });
  }

  /** The company's purchase bills that it has sent to suppliers. */
  getSentPurchaseList(
    filter: SentBillFilter,
    pageIndex: number,
    pageSize: number,
    bills = this.getSentPurchaseDataGroup,
  ): Promise<RowsPage<SentPurchaseRow>> {
    return bills.loadData((...page) => this.getSentPurchaseListData(filter, ...page), pageIndex === 1, pageSize);
  }

  getSentPurchaseListData(filter: SentBillFilter, pidx: number, psize: number): Promise<QueryReply<SentPurchaseRow>> {
    return this.query<SentPurchaseRow>('Purchase.PurchaseBill.Query', {
      ...sentBills('VSendPurchaseBillList', filter, 'SupplierValue'),
      pidx,
      psize,
      props: [...sentColumns('SupplierName'), 'AuditAmount', 'AuditPrice', 'AuditQuantity', 'AuditUnitNumber'],
    });
  }

  /** Sales bills that partners have sent: what the company buys. */
  getReceiveBillData(
    filter: ReceivedSalesFilter,
    withReceiveGoods: boolean,
    pageIndex: number,
    pageSize: number,
    bills = this.getReceiveBillDataGroup,
  ): Promise<RowsPage<ReceivedSalesRow>> {
    const load = (...page: [number, number]) => this.getReceiveBillList(filter, withReceiveGoods, ...page);
    return bills.loadData(load, pageIndex === 1, pageSize);
  }

  getReceiveBillList(
    filter: ReceivedSalesFilter,
    withReceiveGoods: boolean,
    pidx: number,
    psize: number,
  ): Promise<QueryReply<ReceivedSalesRow>> {
    return this.query<ReceivedSalesRow>('Exchange.PurchaseBill.Query', {
      ...receivedBills('VReceivePurchaseBillList', filter, 'CreateBy', [
        ifAnswered(equals('IsReceiveGoods', filter.IsReceiveGoods)),
      ]),
      pidx,
      psize,
      props: [
        ...receivedColumns('CustomerName'),
        'Seller',
        ...FLAGS,
        'AuditUnitNumber',
        'AuditQuantity',
        'AuditAmount',
        ...(withReceiveGoods ? (['IsReceiveGoods'] as const) : []),
      ],
      orders: [descending('Id'), 'CGNumber'],
    });
  }

  /** Purchase bills that partners have sent: what the company sells. */
  getReceivePurchaseData(
    filter: ReceivedBillFilter,
    pageIndex: number,
    pageSize: number,
    bills = this.getReceivePurchaseDataGroup,
  ): Promise<RowsPage<ReceivedPurchaseRow>> {
    return bills.loadData((...page) => this.getReceivePurchaseList(filter, ...page), pageIndex === 1, pageSize);
  }

  getReceivePurchaseList(
    filter: ReceivedBillFilter,
    pidx: number,
    psize: number,
  ): Promise<QueryReply<ReceivedPurchaseRow>> {
    return this.query<ReceivedPurchaseRow>('Exchange.SellBill.Query', {
      ...receivedBills('VReceiveSellBillList', filter, 'ReceiverUserId'),
      pidx,
      psize,
      props: [...receivedColumns('SupplierName'), ...FLAGS, 'AuditAmount', 'AuditQuantity', 'AuditUnitNumber'],
      orders: [descending('Id'), 'XSNumber'],
    });
  }

  /** 待签约 for the state "1,2"; the empty text for all bills. */
  getBillStateName(state: string): string {
    return STATES[state]?.name ?? '';
  }

  /**
   * How many bills of these days wait for something: on the buying side ("Purchase") or the selling one ("Sell"), for
   * one state or several ("1,2,3,4,5,6"). None when the server wasn't heard, so that nothing seems to be done.
   */
  async getTadeBillCountByType(
    beginDate: string,
    endDate: string,
    side: string,
    states = '',
  ): Promise<TradeBillStateCounts | null> {
    const names = Object.keys(STATES)
      .filter((state) => states.includes(state))
      .sort()
      .flatMap((state) => getCountNames(side, state));
    const reply = await this.getTradeBillCountByFields(names, beginDate, endDate);
    if (!isSuccess(reply)) return null;
    const row = reply.data.rows[0] ?? {};
    return Object.fromEntries(names.map((name) => [name, row[name] ?? 0]));
  }

  getTradeBillCountByFields(
    names: string[],
    beginDate: string,
    endDate: string,
  ): Promise<QueryReply<Partial<TradeBillStateCounts>>> {
    return this.query<Partial<TradeBillStateCounts>>(
      'Exchange.PurchaseBill.Query',
      {
        view: 'fn_ExchangeBillStateSummary',
        args: { BeginDate: '@BeginDate', EndDate: '@EndDate' },
        params: { '@BeginDate': beginDate, '@EndDate': endDate || OPEN_END },
        pidx: 1,
        psize: 1,
        props: names,
      },
      { silent: true },
    );
  }

  // ---- one bill, by the id of the exchanged one

  getSentBillListDetail(id: number | string): Promise<QueryReply<SentBillItem>> {
    return this.query('Sell.SellBill.Query', sentItems('VSendSellBillList', id));
  }

  getSentBillListDetailInfo(id: number | string): Promise<QueryReply<SentSalesHeader>> {
    return this.query('Sell.SellBill.Query', {
      ...headerOf('VSendSellBillList', id),
      props: [
        'BilledDate',
        'BillNumber',
        'DocCount',
        'BillNumberValue',
        'ExchangeInvoiceNumber',
        'ReUserNumber',
        'Seller',
        'TenantName',
        'ReUserName',
        'CustomerName',
        'CopyTenantNames',
        'CopyUserName',
        'AuditDate',
        'IsPurchaseAudit',
      ],
    });
  }

  getSentPurchaseListDetail(id: number | string): Promise<QueryReply<SentBillItem>> {
    return this.query('Purchase.SendPurchaseBill.Query', sentItems('VSendPurchaseBillList', id));
  }

  getSentPurchaseListDetailInfo(id: number | string): Promise<QueryReply<SentPurchaseHeader>> {
    return this.query('Purchase.SendPurchaseBill.Query', {
      ...headerOf('VSendPurchaseBillList', id),
      props: [
        'SupplierName',
        'BillNumber',
        'BillNumberValue',
        'DocCount',
        'BilledDate',
        'ExchangeInvoiceNumber',
        'IsPaymentOut',
        'ReUserNumber',
        'TenantName',
        'BuyerName',
        'CopyTenantNames',
        'CopyUserName',
        'ReUserName',
        'ReceiverTenant',
        'CopySettlement',
        'IsPurchaseAudit',
        'AuditDate',
      ],
    });
  }

  getReceiveBillDetail(id: number | string): Promise<QueryReply<ReceivedSalesItem>> {
    const columns = ['CGNumber', 'CGId', 'VehicleNumber'] as const;
    return this.query('Exchange.PurchaseBill.Query', receivedItems('VReceivePurchaseBillList', id, columns));
  }

  getReceiveBillDetailInfo(id: number | string, withReceiveGoods: boolean): Promise<QueryReply<ReceivedSalesHeader>> {
    return this.query<ReceivedSalesHeader>('Exchange.PurchaseBill.Query', {
      ...headerOf('VReceivePurchaseBillList', id),
      props: [
        'Id',
        'DFBilledDate',
        'DFBillNumber',
        'DocCount',
        'Seller',
        'ExchangeInvoiceNumber',
        'BillNumberValue',
        'TenantName',
        'UserName',
        'CopyTenantNames',
        'CopyUser',
        'ReUserNumber',
        'CustomerName',
        'IsPurchaseAudit',
        'ReceiptDate',
        'AuditDate',
        'IsAudit',
        ...(withReceiveGoods
          ? ([
              'IsReceiveGoods',
              'ProjectName',
              'DFSumAuditUnitNumber',
              'DFSumUnitNumber',
              'DFSumAuditQuantity',
              'DFSumQuantity',
            ] as const)
          : []),
      ],
    });
  }

  getReceivePurchaseDetail(id: number | string): Promise<QueryReply<ReceivedPurchaseItem>> {
    const columns = ['XSNumber', 'XSId', 'VehicleNo'] as const;
    return this.query('Exchange.SellBill.Query', receivedItems('VReceiveSellBillList', id, columns));
  }

  getReceivePurchaseDetailInfo(id: number | string): Promise<QueryReply<ReceivedPurchaseHeader>> {
    return this.query('Exchange.SellBill.Query', {
      ...headerOf('VReceiveSellBillList', id),
      props: [
        'Id',
        'DFBilledDate',
        'DFBillNumber',
        'DocCount',
        'ReceivedTenant',
        'ExchangeInvoiceNumber',
        'IsPaymentOut',
        'BillNumberValue',
        'TenantName',
        'UserName',
        'CopyTenantNames',
        'CopyUser',
        'ReUserNumber',
        'SupplierName',
        'IsPurchaseAudit',
      ],
    });
  }

  /** The header of a received purchase bill lacks its buyer. */
  getReceivePurchaseDetailInfoFromList(id: number | string): Promise<QueryReply<{ Id: number; Buyer: string }>> {
    return this.query('Exchange.SellBill.Query', {
      view: 'VMReceivePurchaseBillList',
      wheres: [equals('Id', id)],
      props: ['Id', 'Buyer'],
      orders: [],
      sums: [],
    });
  }

  /** Of a purchase bill, whichever side has sent it. */
  getReceivePurchasePayVoucher(id: number | string): Promise<QueryReply<PaymentVoucher>> {
    return this.query('Money.PaymentVoucher.Query', {
      view: 'fn_GetExchangeBillPaymentVoucher',
      args: { BillId: id, NameSpace: 'Steel.PurchaseBill' },
      wheres: [],
      props: ['DataContent', 'Source', 'IsCopy'],
      readonly: false,
      recompile: false,
    });
  }

  // ---- contracts

  getSignPrintTemplate(): Promise<QueryReply<ContractTemplate>> {
    return this.getPrintTemplates('Steel.ExchangePurchaseBill');
  }

  getReceiveSlesSignPrintTemplate(): Promise<QueryReply<ContractTemplate>> {
    return this.getPrintTemplates('Steel.ExchangeSellBill');
  }

  /** The default ones first. */
  private getPrintTemplates(type: string): Promise<QueryReply<ContractTemplate>> {
    return this.query<ContractTemplate>('Base.PrintTemplate.Query', {
      BusObjs: [{ BusObjName: 'VBillContractTemplate' }],
      Props: [{ LExp: '*' }],
      Wheres: { SubSqlWhere: [{ LExp: 'Type', RExp: '@Type', ItemType: 'Param' }] },
      Params: [{ LExp: '@Type', RExp: type }],
      Orders: [
        { PropName: 'IsDefault', OrderType: 'DESC' },
        { PropName: 'PageName', OrderType: 'ASC' },
      ],
      pidx: 1,
      psize: 20,
    });
  }

  /** The bill as a template's page prints it; none when the page doesn't answer within a minute. */
  getPrintContent(id: number | string, pageUrl: string): Promise<PrintRecord | null> {
    return readPrintPage(this.UrlCreator.getUrl(this.getKVRPHost(), pageUrl, `id=${id}&getprint=y`));
  }

  /** Stores what was printed as a contract of the bill: of a received purchase bill (3) or sales bill (4). */
  createSignPrint(id: number, print: PrintRecord, FileName: string, PrintType: 3 | 4): Promise<ErpReply> {
    return this.callErp('Print.Document.UploadPrint', {
      ...print,
      html: StringUtil.htmlEncode(print.html),
      PrintType,
      IsContract: true,
      BillId: id,
      Documents: [{ FileName }],
    });
  }

  // ---- receipt of goods

  getKVRPHost(): string {
    return this.UrlCreator.GetRemoteHost('kvrp');
  }

  getReceiveGoodsVerifyInfo(): Promise<ErpReply<ReceiveGoodsVerifyInfo>> {
    return this.callErp('ReceiveGoods.SendVCode', { Method: 'getverifyinfo' });
  }

  /** The text tells in the SMS which goods are meant. */
  sendReceiveGoodsVCode(SMSAdditionalInfo: string): Promise<ErpReply<{ ENVCode?: string }>> {
    return this.callErp('ReceiveGoods.SendVCode', { Method: 'sendvcode', SMSAdditionalInfo });
  }

  /** "ok" for the right code. */
  receiveGoodsVerifyVCode(ENVCode: string, VCode: string): Promise<ErpReply<string>> {
    return this.callErp('ReceiveGoods.SendVCode', { Method: 'verify', ENVCode, VCode });
  }

  // ---- what a bill is told

  savenvoiceToSendSales(id: number, InvoiceNumber: string): Promise<ErpReply> {
    return this.callErp('Exchange.SellBill.EditInvoicenumber', { ExchageBillIds: [id], InvoiceNumber });
  }

  saveInvoiceToReceivePurchase(id: number, InvoiceNumber: string): Promise<ErpReply> {
    return this.callErp('Exchange.PurchaseBill.EditInvoicenumber', { ExchageBillIds: [id], InvoiceNumber });
  }

  saveReportCarNoToReceiveSales(id: number, ExchageBillItems: VehicleNumberItem[]): Promise<ErpReply> {
    return this.callErp('Exchange.SellBill.EditVehicleNumber', { ExchageBillIds: [id], ExchageBillItems });
  }

  saveReportCarNoToReceivePurchase(id: number, ExchageBillItems: VehicleNumberItem[]): Promise<ErpReply> {
    return this.callErp('Exchange.PurchaseBill.EditVehicleNumber', { ExchageBillIds: [id], ExchageBillItems });
  }

  /** By the ids of the company's own purchase bill and its items. */
  saveReportCarNoToPurchase(
    id: number,
    BillItems: (VehicleNumberItem & { PlanStartTime?: string })[],
  ): Promise<ErpReply> {
    return this.callErp('PurchaseBill.EditVehicleNumber', { BillIds: [id], BillItems, Type: 1 });
  }

  // ---- the company's shops: the ERP issues a text that lets each operation in

  getStoreEnum(): Promise<ErpReply<string>> {
    return this.callErp('Store.Access.GetStoreEnum', null);
  }

  getEditByTenantList(access: string): Promise<ApiReply<StoreItem[]>> {
    return this.postApi('marketingstore', '/api/EditByTenant/GetStoreEnum', newRequest(), { query: access });
  }

  getLastResourceDetail(): Promise<ErpReply<string>> {
    return this.callErp('Store.Access.GetLastResourceDetail', null);
  }

  getLastResourceDetailList<Line extends object>(
    access: string,
    storeId: number | string,
  ): Promise<ApiReply<{ details: Line[] }>> {
    const query = `${access}&storeId=${storeId}`;
    return this.postApi('marketingstore', '/api/EditByTenant/GetLastResourceDetail', newRequest(), { query });
  }

  getSaveResourceDetail(): Promise<ErpReply<string>> {
    return this.callErp('Store.Access.SaveResourceDetail', null);
  }

  onSaveResourceDetail(
    access: string,
    StoreId: number | string,
    IsPublish: boolean,
    Details: object[],
  ): Promise<ApiReply> {
    const record = { ...newRequest(), json: { StoreId, Details, IsPublish } };
    return this.postApi('marketingstore', '/api/EditByTenant/SaveResourceDetail', record, { query: access });
  }
}

const newRequest = () => ({ sn: StringUtil.random() });

/** The rows of a list are items of bills. */
function createGroup<Row extends TradeBillRow>(quantity: keyof Row & string): DataGroup<Row> {
  const figures = ['DFUnitNumber', 'DFAmount', 'AuditAmount', 'AuditQuantity', 'AuditUnitNumber'] as const;
  return new DataGroup<Row>(['Id'], [...figures, quantity]);
}

function sentBills(view: string, filter: SentBillFilter, party: string) {
  return {
    view,
    wheres: [
      ...between('BilledDate', filter.StartDate, filter.EndDate),
      ...getPapers(filter),
      like('BillNumber', filter.SearchText ?? ''),
      ifAnswered(equals(party, filter.SupplierId)),
      ifAnswered(equals('State', filter.Status)),
      ...setBillStateWhere(filter),
    ],
    orders: [descending('Id')],
    sums: ['DFUnitNumber', 'DFQuantity', 'DFAmount'],
  } satisfies Query<SentBillRow>;
}

function receivedBills(
  view: string,
  filter: ReceivedBillFilter,
  handler: string,
  first: (QueryExpression | null)[] = [],
) {
  return {
    view,
    wheres: [
      where('DFBilledDate', Condition.BiggerOrEqual, filter.StartDate),
      ifSet(where('DFBilledDate', Condition.SmallerOrEqual, filter.EndDate)),
      ...first,
      ...getPapers(filter),
      like('SearchText', filter.SearchText ?? ''),
      ifAnswered(equals('OperateState', filter.OperateState)),
      ifAnswered(equals(handler, filter.CreateBy)),
      ifAnswered(equals('IsCreateBill', filter.ExchangeBillId)),
      ...setBillStateWhere(filter),
    ],
    sums: ['DFUnitNumber', 'DFShuliang', 'DFAmount'],
  } satisfies Query<ReceivedBillRow>;
}

const getPapers = (filter: TradeBillFilter) => [
  ifAnswered(equals('IsTransfered', filter.IsTransfered)),
  ifAnswered(equals('IsReceipt', filter.IsReceipt)),
];

/** What the bills of a list wait for, and beside it what the user has chosen. */
function setBillStateWhere(filter: TradeBillFilter): (QueryExpression | null)[] {
  const { billState } = filter;
  if (!billState) return [];
  const flag = STATES[billState]?.flag;
  return [
    flag ? equals(flag, '0') : null,
    ifAnswered(equals('IsExchangeESignature', filter.IsSign)),
    ifAnswered(equals('IsPaymentOut', filter.IsPayment)),
    ifAnswered(equals('IsDeliver', filter.IsSendCar)),
    ifAnswered(equals('IsPurchaseAudit', filter.IsApprove)),
    ifAnswered(equals('IsInvoice', filter.IsInvoice)),
  ];
}

const headerOf = (view: string, id: number | string) => ({ view, wheres: [equals('Id', id)], pidx: 1, psize: 1 });

const sentItems = (view: string, id: number | string): Query<SentBillItem> => ({
  view,
  wheres: [equals('Id', id)],
  props: [...GOODS, 'DFUnitNumber', 'DFUnitWeight', 'DFQuantity', 'SN', 'DFAmount', ...WEIGHED],
});

/** Both sides have their own names for the bill that the company has made from it, and for the lorries. */
const receivedItems = <Item extends ReceivedBillItem, Own extends keyof Item & string>(
  view: string,
  id: number | string,
  [ownNumber, ownId, lorries]: readonly [Own, Own, Own],
): Query<Item> => ({
  view,
  wheres: [equals('Id', id)],
  props: [...GOODS, 'DFShuliang', 'DFAmount', ownNumber, ownId, 'ItemId', 'DFUnitNumber', ...WEIGHED, lorries, 'SN'],
});
