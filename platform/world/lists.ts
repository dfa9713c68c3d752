/*
 * Holds the fixed pick lists of the sample world, some exported on their own and the others keyed
 * by category name in one record. Most rows get their value from their position, so a new entry
 * belongs at the end: inserting or reordering shifts the values that bills may refer to. Lists
 * that need a 0 or codes out of order are written out by hand.
 */
import { type ListItem, list } from './list-item';

/**
 * The index here starts at 0 but value at 1: the fourth warehouse has value 4, index 3 and street
 * number 3 * 20 + 8 = 68. A fifth entry needs a fifth contact name, or its contactPerson is
 * undefined.
 */
export const WAREHOUSES = list(
  ['青禾一号库', 'qhyhk'],
  ['青禾二号库', 'qhehk'],
  ['河东样例库', 'hdylk'],
  ['临港样例码头库', 'lgylmtk'],
).map((one, index) => ({
  ...one,
  address: `样例市河东区钢材路${index * 20 + 8}号`,
  contactPerson: ['库管甲', '库管乙', '库管丙', '库管丁'][index],
  contactPhone: `1540000010${index + 1}`,
}));

export const TEAMS = list(['建材一部', 'jcyb'], ['建材二部', 'jceb'], ['板材部', 'bcb'], ['工程部', 'gcb']);

/**
 * One array serves both Responsibility and TakeGoodsFunction, so a change to it shows under both.
 */
const TAKE_GOODS = list(['自提', 'zt'], ['代运', 'dy'], ['送到', 'sd']);

/**
 * Written out because list() would number from 1, and 否 must be 0.
 */
const YES_NO = [
  { value: 1, text: '是', pinyin: 's' },
  { value: 0, text: '否', pinyin: 'f' },
];

/** The lists that the ERP keeps under a category name. */
export const CATEGORIES: Record<string, (Omit<ListItem, 'value'> & { value: number | string })[]> = {
  StockAvailable: list(['不可用', 'bky'], ['可用', 'ky']),
  stockClearing: list(['未清库', 'wqk'], ['已清库', 'yqk']),
  Responsibility: TAKE_GOODS,
  commonstatusOther: [
    { value: 1, text: '已审核', pinyin: 'ysh' },
    { value: 0, text: '未审核', pinyin: 'wsh' },
    { value: 2, text: '已复核', pinyin: 'yfh' },
  ],
  ProjectMode: list(['直供', 'zg'], ['代理', 'dl']),
  ProjectCategory: list(['房建', 'fj'], ['市政', 'sz'], ['水利', 'sl']),
  Approve: list(['审批中', 'spz'], ['已通过', 'ytg'], ['已退回', 'yth']),
  BillStatus: list(['未提交', 'wtj'], ['已提交', 'ytj'], ['已审核', 'ysh']),
  bittext: YES_NO,
  BitText: YES_NO,
  QmFinanceBalanceAmountState: list(['大于0', 'dy0'], ['等于0', 'dy0'], ['小于0', 'xy0']),
  RecPayState: list(['有收付', 'ysf'], ['无收付', 'wsf']),
  CapitalAccount: list(['账户/公司', 'zhgs'], ['公司', 'gs'], ['账户', 'zh']),
  Unit: list(['件', 'j'], ['支', 'z'], ['吨', 'd'], ['米', 'm']),
  AvailableStatus: list(['可用', 'ky'], ['冻结', 'dj']),
  ExchangeBillState: list(['未交换', 'wjh'], ['已交换', 'yjh']),
  TransferState: list(['未出库', 'wck'], ['部分出库', 'bfck'], ['已出库', 'yck']),
  PerformanceState: list(['履约中', 'lyz'], ['已完成', 'ywc']),
  TakeGoodsFunction: TAKE_GOODS,
  PurchaseBillType: list(['库存采购', 'kccg'], ['先销后进', 'xxhj']),
  SellBillType: list(['库存销售', 'kcxs'], ['先销后进', 'xxhj']),
  // The codes of this list are texts.
  AttachmentType: list(
    ['签收单', 'qsd'],
    ['出库单', 'ckd'],
    ['磅单', 'bd'],
    ['发票', 'fp'],
    ['质保书', 'zbs'],
    ['装车单', 'zcd'],
    ['付款凭证', 'fkpz'],
    ['合同', 'ht'],
    ['其他', 'qt'],
  ).map((one) => ({ ...one, value: String(one.value) })),
};

export const AGENT_SETTLEMENTS = list(
  ['青禾代理结算', 'qhdljs'],
  ['河东代理结算', 'hddljs'],
  ['临港代理结算', 'lgdljs'],
);
export const APPRAISAL_AREAS = list(['河东片区', 'hdpq'], ['临港片区', 'lgpq']);
export const CONTRACTORS = list(['一标项目部', 'ybxmb'], ['二标项目部', 'ebxmb']);
