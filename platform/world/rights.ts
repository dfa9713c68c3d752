import type { AppCode } from './companies';

/** What a person may do in one company. */
export interface Role {
  /** Function codes by application; `everything` grants what is asked for, save the codes that switch something off. */
  functions: 'everything' | Partial<Record<AppCode, readonly string[]>>;
  /** Action codes of the second ERP generation. */
  actions: readonly string[];
}

const SELLING_ACTIONS = [
  'Sell.SellBill.Query',
  'Sell.SellBill.Add',
  'Sell.SellBill.Submit',
  'Sell.SellBill.Submit.Only',
  'Sell.SellBill.Reset',
  'Sell.SellBill.Delete',
  'Sell.SellBillDirect.Add',
  'Sell.SellBillDirect.Submit',
  'Sell.SellBillDirect.Delete',
  'Sell.Receipt.Query',
  'SendSellBill.Exchange.Query',
  'Base.SellOrderList.Query',
  'SellOrder.SellOrderBill.Add',
  'SellOrder.SellOrderBill.Submit',
  'SellOrder.SellOrderBill.Submit.Only',
  'SellOrder.SellOrderBill.Process',
  'SellOrder.SellOrderBill.EditItem',
  'SellOrder.SellOrderBill.Del',
  'SellOrder.SellOrderBill.Reset',
];

const SIGNING_ACTIONS = [
  'Sell.LogisticsDelivery.Query',
  'Sell.SellBillSign.Query',
  'Sell.SellBill.Sign',
  'Sell.SellBill.CancelSign',
  'Sell.SellBill.ConfirmSign',
  'Sell.SellBill.CancelConfirmSign',
];

export const ROLES = {
  manager: {
    functions: 'everything',
    actions: [
      ...SELLING_ACTIONS,
      ...SIGNING_ACTIONS,
      'Purchase.PurchaseBill.Query',
      'SendPurchaseBill.Exchange.Query',
      'Report.PurchaseBillSummaryList.Query',
      'Report.LogisticsSummaryList.Query',
      'Report.SellBilllSummaryList.Query',
      'Report.SellPurchaseProfitReport.Query',
      'Report.StockItemDetailReport.Query',
      'Report.BankAccountSummary.Query',
      'TenantUser.Enum.List',
      'Mobile.Cockpit.Query',
    ],
  },
  seller: {
    functions: {
      kvrp: [
        'everyone',
        'gp.MQSell',
        'Base.ExchangeDocument.ListDocument',
        'Sell.SellBill.Update',
        'Sell.SellBill.Add',
        'Sell.SellBillDirect.Update',
        'Sell.SellOrder.Query',
        'SellBill.ESignature.GetESignatureList',
        'ExchangeSellBill.ESignature.GetESignatureList',
        'Menu.AddResource',
      ],
    },
    actions: SELLING_ACTIONS,
  },
  storekeeper: {
    functions: {
      kvrp: ['everyone', 'Mobile.LogisticOrder.Query', 'ReceiveGoods', 'Store.ResourceList.Disabled'],
      fvnt: ['Menu.Delivery.Orders'],
    },
    actions: SIGNING_ACTIONS,
  },
  /** Drives for other companies, and for them alone. */
  driver: {
    functions: { kvrp: ['everyone', 'YellowPageList.Disabled'], fvnt: ['Menu.Delivery.Orders'] },
    actions: [],
  },
  /** Everybody who has joined a company, or none, and was given nothing more. */
  newcomer: { functions: { kvrp: ['everyone'] }, actions: [] },
} satisfies Record<string, Role>;

export type RoleName = keyof typeof ROLES;

/** Those of the asked function codes that the role grants in an application. */
export function grantedFunctions(role: Role, app: AppCode, asked: readonly string[]): string[] {
  const { functions } = role;
  if (functions === 'everything') return asked.filter((code) => code && !code.endsWith('.Disabled'));
  return asked.filter((code) => functions[app]?.includes(code));
}
