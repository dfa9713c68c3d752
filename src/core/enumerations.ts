/** The kind of a business bill or record. */
export enum BillType {
  Undefined = 0,
  /** Sales bill of the trade ERP. */
  SalesBill = 1,
  /** Sent exchange sales bill. */
  SendSalesBill = 2,
  /** Received exchange sales bill. */
  ReceiveSalesBill = 3,
  /** Sent exchange purchase bill. */
  SendPurchaseBill = 4,
  /** Received exchange purchase bill. */
  ReceivePurchaseBill = 5,
  /** The shipper's logistics order. */
  LogisticsOrderBill = 6,
  /** Purchase bill of the trade ERP. */
  PurchaseBill = 7,
  /** Transport order of the fleet service. */
  FVNTFleetOrder = 8,
  OldOA = 9,
  /** Approval process of the document library. */
  PublicOA = 10,
  Receivables = 11,
  Payment = 12,
  BeFriend = 13,
  ReleaseStoreSource = 14,
  SalesBillOrder = 15,
  SellClearing = 16,
  SitePlan = 17,
  ElectronicReceipt = 18,
  PurchasePlanQBLM = 19,
  PurchaseDelivery = 20,
  VLXMobileDispatchBill = 21,
  VLXMobileDispatchNotMapBillAttach = 22,
  /** A friend request to the logged-in user. */
  FriendAddLoginUser = 100,
}

/**
 * What each kind has. A new one is entered here, and the compiler then asks for it in the tables of its parts: the
 * addresses of the screens, the files, the contracts, the lorries under way and the reports of plates.
 */
interface BillParts {
  [BillType.Undefined]: never;
  [BillType.SalesBill]: 'screen' | 'files' | 'contracts' | 'lorries' | 'plates';
  [BillType.SendSalesBill]: 'screen' | 'files' | 'contracts' | 'lorries';
  [BillType.ReceiveSalesBill]: 'screen' | 'files' | 'contracts' | 'lorries' | 'plates';
  [BillType.SendPurchaseBill]: 'screen' | 'files' | 'contracts' | 'lorries';
  [BillType.ReceivePurchaseBill]: 'screen' | 'files' | 'contracts' | 'lorries' | 'plates';
  [BillType.LogisticsOrderBill]: 'screen' | 'files' | 'lorries' | 'plates';
  [BillType.PurchaseBill]: 'screen' | 'files' | 'contracts' | 'lorries' | 'plates';
  [BillType.FVNTFleetOrder]: 'screen' | 'files' | 'lorries' | 'plates';
  [BillType.OldOA]: 'screen';
  [BillType.PublicOA]: 'screen';
  [BillType.Receivables]: never;
  [BillType.Payment]: never;
  [BillType.BeFriend]: never;
  [BillType.ReleaseStoreSource]: never;
  [BillType.SalesBillOrder]: 'files';
  [BillType.SellClearing]: 'files';
  [BillType.SitePlan]: 'files';
  [BillType.ElectronicReceipt]: never;
  [BillType.PurchasePlanQBLM]: 'files';
  [BillType.PurchaseDelivery]: never;
  [BillType.VLXMobileDispatchBill]: never;
  [BillType.VLXMobileDispatchNotMapBillAttach]: never;
  [BillType.FriendAddLoginUser]: never;
}

/** One entry for each kind of bill that has this part, and none for the others. */
export type BillTable<Part extends BillParts[BillType], Entry> = {
  [Type in BillType as Part extends BillParts[Type] ? Type : never]: Entry;
} & { [Type in BillType as Part extends BillParts[Type] ? never : Type]?: undefined };

/** The kind of a message. Travels as the decimal text of its value; none counts as `System`. */
export enum MsgType {
  System = 0,
  OA = 1,
  MakeInvoice = 2,
  TradeStart = 3,
  TradeSigning = 4,
  TradePay = 5,
  TradeSendingCar = 6,
  TradeAudit = 7,
  TradeSendCar = 8,
  TradeExWarehouse = 9,
  TradeSignedIn = 10,
  MoneyPay = 11,
  MoneyReceipt = 12,
  BeFriend = 13,
  ReleaseStoreSource = 14,
  P2 = 100,
}

/** The progress of an exchange bill. */
export enum TradeBillState {
  Undefined = 0,
  ExchangeESignature = 1,
  ESignature = 2,
  PaymentOut = 3,
  Deliver = 4,
  PurchaseAudit = 5,
  Invoice = 6,
}

/** The kind of an error report. Travels as the member's name. */
export enum MsgReportType {
  Exception = 0,
  Bug = 1,
  Login = 2,
}

/** Who receives a bill's documents; `None` leaves the field out of the request. */
export enum ReceiverType {
  None = -1,
  Receive0 = 0,
  CCAndReceive1 = 1,
}

export enum AttachmentFolderType {
  None = 0,
  SendAndReceive1 = 1,
  SendAndCC2 = 2,
  CCAndReceive3 = 3,
  /** The default folder of uploads and forwards. */
  Share4 = 4,
}

/** The host keys of the systems that hold bill documents. */
export enum AppHostKey {
  OA = 'oa',
  KVRP = 'kvrp',
  FVNT = 'fvnt',
  DOC = 'doc',
  KVRP3 = 'kvrp3',
}

/** The codes under which a company orders the platform's applications. */
export enum OrderAppCode {
  OA = 'KVOA',
  /** Document library and approval workflow. */
  CommonBiz = 'Doc',
  /** Trade ERP. */
  KVRP = 'Kvrp',
  /** Fleet service. */
  FVNT = 'Fvnt',
  /** Second generation of the trade ERP. */
  Kvrp3 = 'Kvrp3',
  Analysis = 'Analysis',
  /** Freight service. */
  Vlx = 'Vlx',
}

export interface AppFunctions {
  readonly AppCode: OrderAppCode;
  readonly Functions: readonly string[];
}

/** The functions whose grants the client asks the portal for, by application. */
export const AppFunctionAuthConfig: readonly AppFunctions[] = [
  { AppCode: OrderAppCode.OA, Functions: [] },
  { AppCode: OrderAppCode.CommonBiz, Functions: [] },
  {
    AppCode: OrderAppCode.KVRP,
    Functions: [
      'everyone',
      'gp.MQSell',
      'Mobile.LogisticOrder.Query',
      'Mobile.OperationSummary.Query',
      'MQPurchaseBill.Query',
      'ExchangePurchaseBill.ESignature.SendESignature',
      'Sell.SellBill.Update',
      'PurchaseBill.ESignature.GetESignatureList',
      'ExchangePurchaseBill.ESignature.GetESignatureList',
      'SellBill.ESignature.GetESignatureList',
      'ExchangeSellBill.ESignature.GetESignatureList',
      'Base.ExchangeDocument.ListDocument',
      'Sell.SellOrder.Query',
      'Sell.SellBillDirect.Update',
      'Sell.SellBill.Add',
      'ReceiveGoods',
      'Menu.AddResource',
      'YellowPageList.Disabled',
      'Store.StoreList.Disabled',
      'Store.ResourceList.Disabled',
      'Purchase.PurchasePlan_QBLM.Query',
      'Purchase.PurchasePlan_QBLM.Update',
      'Purchase.PurchasePlan_QBLM.Delete',
      'Purchase.PurchasePlan_QBLM.Logistics',
      'Purchase.PurchasePlan_QBLM.PurchaseBillId',
      '',
    ],
  },
  { AppCode: OrderAppCode.FVNT, Functions: ['Menu.Delivery.Orders'] },
  { AppCode: OrderAppCode.Kvrp3, Functions: [] },
  { AppCode: OrderAppCode.Analysis, Functions: ['Mobile.CockpitReport.Query'] },
  { AppCode: OrderAppCode.Vlx, Functions: [] },
];

/** The granted actions of the second-generation ERP that the client keeps. The server's spelling, three l included. */
export const Kvrp3ActionWhitelist: { readonly Kvrp3: readonly string[] } = {
  Kvrp3: [
    'Sell.SellBill.Query',
    'Purchase.PurchaseBill.Query',
    'Report.PurchaseBillSummaryList.Query',
    'Report.LogisticsSummaryList.Query',
    'Report.SellBilllSummaryList.Query',
    'Report.StockItemDetailReport.Query',
    'Report.BankAccountSummary.Query',
    'Base.SellOrderList.Query',
    'SendPurchaseBill.Exchange.Query',
    'SendSellBill.Exchange.Query',
    'Sell.SellBill.Add',
    'SellOrder.SellOrderBill.Add',
    'SellOrder.SellOrderBill.Submit',
    'SellOrder.SellOrderBill.Process',
    'SellOrder.SellOrderBill.EditItem',
    'SellOrder.SellOrderBill.Submit.Only',
    'SellOrder.SellOrderBill.Del',
    'SellOrder.SellOrderBill.Reset',
    'Sell.Receipt.Query',
    'Sell.SellBillSign.Query',
    'Sell.LogisticsDelivery.Query',
    'Sell.SellBill.Sign',
    'Sell.SellBill.CancelSign',
    'Sell.SellBill.ConfirmSign',
    'Sell.SellBill.CancelConfirmSign',
    'Sell.SellBill.Submit',
    'Sell.SellBill.Add',
    'Sell.SellBill.Reset',
    'Sell.SellBill.Submit.Only',
    'Sell.SellBill.Delete',
    'Sell.SellBillDirect.Delete',
    'Sell.SellBillDirect.Add',
    'Sell.SellBillDirect.Submit',
    'TenantUser.Enum.List',
    'Mobile.Cockpit.Query',
    '',
  ],
};

/** Where the login state lies in local storage. The cache clear keeps every key that begins with "L0_". */
export enum UserCacheKeys {
  LastGetLoginUserAccessTime = 'L0_LASTGETLOGINUSERACCESSTIME',
  UserInfo = 'L0_NEWUSERINFO',
  UserInfoEX = 'L0_LASTCOMPANYINFOEX',
  UserLastCompanyInfo = 'L0_LASTCOMPANYINFO',
  UserOrderInfo = 'L0_USERORDERINFO',
  UserCompanyAccess = 'L0_USERCOMPANYACCESS',
  UserActionInfo = 'L0_USERACTIONINFO',
}

/** The tenant of users without a company of their own. */
export const PersonalTenantId = 398;
