import type { AppCode } from './companies';

/**
 * What an act, a view or an address can ask for: a function code, or an action code of the second ERP generation. Each
 * opens a whole piece of work; `EVERYONE` opens what all members of a company may see and do.
 */
export type Right =
  | typeof EVERYONE
  // The own sales: to read them, to make one from the stock, to change or delete one, all of it for a direct sale.
  | 'gp.MQSell'
  | 'Sell.SellBill.Add'
  | 'Sell.SellBill.Update'
  | 'Sell.SellBillDirect.Update'
  | 'Sell.SellOrder.Query'
  // What happens at the warehouse: signatures, lorries and their drivers, goods of a partner.
  | 'Sell.SellBill.Receipt'
  | 'SellBill.EditVehicleNumber'
  | 'ReceiveGoods'
  | 'Mobile.LogisticOrder.Query'
  | 'MQPurchaseBill.Query'
  // Papers of bills, and contracts: to make one, and to read what is signed about each kind of bill.
  | 'Base.ExchangeDocument.ListDocument'
  | 'ExchangePurchaseBill.ESignature.SendESignature'
  | 'PurchaseBill.ESignature.GetESignatureList'
  | 'ExchangePurchaseBill.ESignature.GetESignatureList'
  | 'SellBill.ESignature.GetESignatureList'
  | 'ExchangeSellBill.ESignature.GetESignatureList'
  // The own offers, the statements, the dashboards.
  | 'Menu.AddResource'
  | 'Mobile.OperationSummary.Query'
  | 'Mobile.CockpitReport.Query'
  // The fleet.
  | 'Menu.Delivery.Orders'
  // The second ERP generation.
  | 'TenantUser.Enum.List'
  | 'Sell.LogisticsDelivery.Query';

export const EVERYONE = 'everyone';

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
        'Sell.SellBill.Receipt',
        'SellBill.EditVehicleNumber',
        'ExchangePurchaseBill.ESignature.SendESignature',
        'SellBill.ESignature.GetESignatureList',
        'ExchangeSellBill.ESignature.GetESignatureList',
        'Menu.AddResource',
      ],
    },
    actions: SELLING_ACTIONS,
  },
  storekeeper: {
    functions: {
      kvrp: [
        'everyone',
        'gp.MQSell',
        'Sell.SellBill.Receipt',
        'SellBill.EditVehicleNumber',
        'Base.ExchangeDocument.ListDocument',
        'Mobile.LogisticOrder.Query',
        'ReceiveGoods',
        'Store.ResourceList.Disabled',
      ],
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

/** Whether a role has a right in one of a company's applications. */
export const hasRight = (role: Role, app: string, right: Right): boolean =>
  right === EVERYONE ||
  (app === 'kvrp3' ? role.actions.includes(right) : grantedFunctions(role, app as AppCode, [right]).length > 0);
