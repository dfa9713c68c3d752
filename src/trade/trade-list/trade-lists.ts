import { UserService } from '../../account/user.service';
import { CommonList } from '../../core/common-list';
import type { QuickFilter } from '../../framework/bill-list-page';
import {
  choiceField,
  daysAgo,
  type Field,
  listField,
  periodFields,
  textField,
  userField,
  YES_NO,
} from '../../framework/fields/field';
import type { ReceivedSalesFilter, SentBillFilter } from '../trade-bill.service';

/** What the filter panels of the four lists hold between them; each has its own rows. */
export type TradeField = Exclude<keyof SentBillFilter | keyof ReceivedSalesFilter, 'billState'>;

type TradeQuickFilter = QuickFilter<TradeField>;

const IS_SIGN = choiceField('IsSign', '是否签约', YES_NO);
const IS_PAYMENT = choiceField('IsPayment', '是否付款', YES_NO);
const IS_SEND_CAR = choiceField('IsSendCar', '是否派车', YES_NO);
const IS_APPROVE = choiceField('IsApprove', '是否审单', YES_NO);
const IS_INVOICE = choiceField('IsInvoice', '是否开票', YES_NO);
const IS_RECEIVE_GOODS = choiceField('IsReceiveGoods', '是否收料', YES_NO);
const IS_TRANSFERED = choiceField('IsTransfered', '已传出库单', YES_NO, { title: '是否已传出库单' });
const IS_RECEIPT = choiceField('IsReceipt', '已传签收单', YES_NO, { title: '是否已传签收单' });

const SIGNED: TradeQuickFilter = { text: '已签约', values: { IsSign: '1' } };
const PAID: TradeQuickFilter = { text: '已付款', values: { IsPayment: '1' } };
const SENT_CAR: TradeQuickFilter = { text: '已派车', values: { IsSendCar: '1' } };
const APPROVED: TradeQuickFilter = { text: '已审单', values: { IsApprove: '1' } };
const NO_DELIVERY_NOTE: TradeQuickFilter = { text: '无出库单', values: { IsTransfered: '0' } };
const NO_RECEIPT: TradeQuickFilter = { text: '无签收单', values: { IsReceipt: '0' } };

/** By what the bills of a list wait for: what may be asked of them besides, and the buttons for the usual questions. */
const STATES: Record<string, { fields: readonly Field<TradeField>[]; quickFilters: readonly TradeQuickFilter[] }> = {
  '1,2': { fields: [], quickFilters: [] },
  '3': { fields: [IS_SIGN], quickFilters: [SIGNED] },
  '4': { fields: [IS_SIGN, IS_PAYMENT], quickFilters: [PAID] },
  '5': {
    fields: [IS_TRANSFERED, IS_RECEIPT, IS_SIGN, IS_PAYMENT, IS_SEND_CAR],
    quickFilters: [SENT_CAR, NO_DELIVERY_NOTE, NO_RECEIPT],
  },
  '6': { fields: [IS_SIGN, IS_PAYMENT, IS_SEND_CAR, IS_APPROVE], quickFilters: [APPROVED] },
  '0': {
    fields: [IS_SIGN, IS_PAYMENT, IS_SEND_CAR, IS_APPROVE, IS_INVOICE, IS_RECEIVE_GOODS, IS_TRANSFERED, IS_RECEIPT],
    quickFilters: [SIGNED, PAID, SENT_CAR],
  },
};

const ENTERED_NUMBER = textField('SearchText', '单据号', '单号');
const SEARCH = textField('SearchText', '搜索条件', '单号、对方单位');
const RECEIVER = userField('CreateBy', '接收人');
const HAS_OWN_BILL = choiceField('ExchangeBillId', '生成单据', [...YES_NO].reverse(), { title: '请选择单据状态' });

/** The columns in which a list has what every list shows. */
interface Columns {
  name: string;
  quantity: 'DFShuliang' | 'DFQuantity';
  date: string;
  /** Shown in test builds, on some lists. */
  number?: string;
}

const RECEIVED = { name: 'TenantName', quantity: 'DFShuliang', date: 'DFBilledDate' } as const;
const SENT = { quantity: 'DFQuantity', date: 'BilledDate' } as const;

export interface TradeList {
  /** As the switch between the two lists of a side calls it. */
  text: string;
  side: keyof typeof SIDES;
  columns: Columns;
  search: Field<TradeField>;
  /** The last rows of the panel. */
  parties: readonly Field<TradeField>[];
  detail: string;
}

/**
 * The four lists by their codes, which are also the names of their addresses. There "gather" is the side that buys and
 * "sell" the one that sells; in the addresses of the details "gather" is what was received and "sell" what was sent.
 */
export const TRADE_LISTS = {
  gather_sales: {
    text: '接收销售单',
    side: 'Purchase',
    columns: RECEIVED,
    search: SEARCH,
    parties: [RECEIVER, HAS_OWN_BILL],
    detail: '/trade-gather/sales',
  },
  gather_purchase: {
    text: '已发送采购单',
    side: 'Purchase',
    columns: { ...SENT, name: 'SupplierName', number: 'BillNumber' },
    search: ENTERED_NUMBER,
    parties: [listField('SupplierId', '供应商', () => CommonList.Instance.getSupplierList())],
    detail: '/trade-sell/purchase',
  },
  sell_purchase: {
    text: '接收采购单',
    side: 'Sell',
    columns: { ...RECEIVED, number: 'DFBillNumber' },
    search: SEARCH,
    parties: [RECEIVER, HAS_OWN_BILL],
    detail: '/trade-gather/purchase',
  },
  sell_sales: {
    text: '已发送销售单',
    side: 'Sell',
    columns: { ...SENT, name: 'CustomerName' },
    search: ENTERED_NUMBER,
    parties: [listField('SupplierId', '客户', () => CommonList.Instance.getClientList())],
    detail: '/trade-sell/sales',
  },
} as const satisfies Record<string, TradeList>;

export type TradeListCode = keyof typeof TRADE_LISTS;

/** What is bought and what is sold: each a received list and a sent one, of which the last chosen opens next time. */
export const SIDES = {
  Purchase: {
    title: '我的采购',
    lists: ['gather_sales', 'gather_purchase'],
    remember: (list: string) => UserService.Instance.setUserMyPurchaseType(list),
  },
  Sell: {
    title: '我的销售',
    lists: ['sell_purchase', 'sell_sales'],
    remember: (list: string) => UserService.Instance.setUserMySalesType(list),
  },
} as const;

/** The rows of a list's filter panel, top to bottom. */
export function getTradeFields(code: TradeListCode, state: string): Field<TradeField>[] {
  const { search, parties } = TRADE_LISTS[code];
  const ofState = STATES[state]?.fields.filter((one) => one !== IS_RECEIVE_GOODS || code === 'gather_sales');
  return [...periodFields(daysAgo(30)), search, ...(ofState ? [...ofState, ...parties] : [])];
}

export const getQuickFilters = (state: string): readonly TradeQuickFilter[] => STATES[state]?.quickFilters ?? [];
