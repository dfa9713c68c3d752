/** A row of a pick list. */
export interface ListItem {
  /**
   * The id by which other tables refer to this row; unique within its own list only.
   */
  value: number;
  text: string;
  /**
   * Initials for the lists written by hand; materials and specifications use their lower-case text
   * instead.
   */
  pinyin: string;
}

/**
 * Ids are positions counted from 1, so append new entries at the end: one put in the middle
 * renumbers those after it and changes what stored ids mean. Lists that need a 0 or another order,
 * such as bittext, write their rows out.
 */
const list = (...entries: [text: string, pinyin: string][]): ListItem[] =>
  entries.map(([text, pinyin], index) => ({ value: index + 1, text, pinyin }));

/**
 * The sizes of all products are later joined into SPECIFICATIONS and numbered straight through, so
 * a size added to one product shifts the ids of those behind it. Φ8 is number 6 as a size of
 * product 2 and number 9 as a size of product 3.
 */
export interface Product extends ListItem {
  /** Yuan per ton. */
  price: number;
  /** Specification, tons per piece, length. */
  sizes: readonly [specification: string, unitWeight: number, length: string][];
  /**
   * Names, not ids. MATERIALS is derived from them, so a new name here gets its own row there.
   */
  materials: readonly string[];
}

const RIBBED = ['HRB400E', 'HRB500E'];
const PLATES = ['Q235B', 'Q355B'];

/**
 * Takes the id explicitly, unlike list(), because product ids have a gap between 9 and 12.
 */
const product = (value: number, text: string, pinyin: string, rest: Omit<Product, keyof ListItem>): Product => ({
  value,
  text,
  pinyin,
  ...rest,
});

/** What steel traders sell by the piece. The ids 1 and 12 are there to be told apart. */
export const PRODUCTS: readonly Product[] = [
  product(1, '螺纹钢', 'lwg', {
    price: 3380,
    sizes: [
      ['Φ12', 2.664, '9m'],
      ['Φ14', 2.613, '9m'],
      ['Φ16', 2.559, '9m'],
      ['Φ20', 2.57, '12m'],
      ['Φ25', 2.634, '12m'],
    ],
    materials: RIBBED,
  }),
  product(2, '盘螺', 'pl', {
    price: 3520,
    sizes: [
      ['Φ8', 2.135, ''],
      ['Φ10', 2.18, ''],
    ],
    materials: ['HRB400'],
  }),
  product(3, '高线', 'gx', {
    price: 3490,
    sizes: [
      ['Φ6.5', 2.05, ''],
      ['Φ8', 2.112, ''],
    ],
    materials: ['HPB300'],
  }),
  product(4, '热轧卷板', 'rzjb', {
    price: 3560,
    sizes: [
      ['3.0*1500', 24.36, 'C'],
      ['5.75*1500', 27.18, 'C'],
      ['9.5*1800', 28.42, 'C'],
    ],
    materials: PLATES,
  }),
  product(5, '中厚板', 'zhb', {
    price: 3640,
    sizes: [
      ['14*2200', 2.902, '12m'],
      ['20*2200', 4.145, '12m'],
      ['30*2500', 7.065, '12m'],
    ],
    materials: PLATES,
  }),
  product(6, 'H型钢', 'hxg', {
    price: 3470,
    sizes: [
      ['200*200', 0.599, '12m'],
      ['300*300', 1.116, '12m'],
      ['400*200', 0.785, '12m'],
    ],
    materials: PLATES,
  }),
  product(7, '角钢', 'jg', {
    price: 3590,
    sizes: [
      ['50*5', 0.023, '6m'],
      ['75*7', 0.048, '6m'],
    ],
    materials: PLATES,
  }),
  product(8, '槽钢', 'cg', {
    price: 3570,
    sizes: [
      ['10#', 0.06, '6m'],
      ['16#', 0.118, '6m'],
    ],
    materials: PLATES,
  }),
  product(9, '无缝管', 'wfg', {
    price: 4360,
    sizes: [
      ['108*4.5', 0.138, '12m'],
      ['219*8', 0.5, '12m'],
    ],
    materials: ['20#', '45#'],
  }),
  product(12, '抗震螺纹钢', 'kzlwg', {
    price: 3450,
    sizes: [
      ['Φ18', 2.592, '12m'],
      ['Φ22', 2.575, '12m'],
    ],
    materials: ['HRB400E', 'HRB600E'],
  }),
];

/**
 * A Set keeps the order of first appearance, and that order gives the material ids: HRB400E is 1
 * and HRB600E, seen last, is 9. The products of a material are then joined with commas, "1,12" for
 * HRB400E, so a reader has to split the text: searching it for "1" would also hit 12.
 */
const materialNames = [...new Set(PRODUCTS.flatMap((one) => one.materials))];

/** A material names the products that it belongs to. */
export const MATERIALS = materialNames.map((text, index) => ({
  value: index + 1,
  text,
  pinyin: text.toLowerCase(),
  parentvalue: PRODUCTS.filter((one) => one.materials.includes(text))
    .map((one) => one.value)
    .join(','),
}));

/** Every product has its own specifications, so equal texts occur more than once. */
export const SPECIFICATIONS = PRODUCTS.flatMap((one) =>
  one.sizes.map(([text, unitWeight, length]) => ({ text, unitWeight, length, parentvalue: one.value })),
).map((size, index) => ({ value: index + 1, pinyin: size.text.toLowerCase(), ...size }));

export const ORIGINS = list(
  ['北岭样钢', 'blyg'],
  ['临溪样钢', 'lxyg'],
  ['东屿样轧', 'dyyz'],
  ['南坪样钢', 'npyg'],
  ['云港样轧', 'ygyz'],
);

/**
 * Contacts are matched by position and there are four names, so a fifth warehouse needs a fifth
 * name or gets undefined. House numbers go up in twenties from 8: 8, 28, 48, 68.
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

/**
 * PROJECTS reads the length of this list while the module loads, so it has to be declared before
 * it.
 */
export const TEAMS = list(['建材一部', 'jcyb'], ['建材二部', 'jceb'], ['板材部', 'bcb'], ['工程部', 'gcb']);
export const LOGISTICS = list(['顺达样例物流', 'sdylwl'], ['远路样例运输', 'ylylys'], ['江口样例船务', 'jkylcw']);

/** The short name is what people say, the full name stands on bills and contracts. */
const firm = (one: ListItem) => ({ ...one, fullName: `${one.text}有限公司` });

/**
 * Twelve firms, but each project names one by its own position, so with eight projects only
 * customers 1 to 8 turn up on sales bills.
 */
export const CUSTOMERS = list(
  ['长桥样例建设', 'cqyljs'],
  ['安居样例工程', 'ajylgc'],
  ['宏图样例路桥', 'htyllq'],
  ['山海样例置业', 'shylzy'],
  ['同心样例机械', 'txyljx'],
  ['鼎新样例钢构', 'dxylgg'],
  ['百川样例水务', 'bcylsw'],
  ['晨曦样例贸易', 'cxylmy'],
  ['广厦样例建筑', 'gsyljz'],
  ['启明样例电力', 'qmyldl'],
  ['金桥样例物资', 'jqylwz'],
  ['新岸样例船舶', 'xaylcb'],
).map(firm);

/**
 * Purchase bills use both names: the full one as the supplier's name, the short one as its
 * abbreviation and in the name of the source warehouse.
 */
export const SUPPLIERS = list(
  ['北岭样例钢铁', 'blylgt'],
  ['临溪样例轧钢', 'lxylzg'],
  ['东屿样例特钢', 'dyyltg'],
  ['南坪样例物资', 'npylwz'],
  ['云港样例钢贸', 'ygylgm'],
).map(firm);

/** Legal bodies of the trading company: bills are written in the name of one of them. */
export const BOOK_COMPANIES = list(['青禾本部', 'qhbb'], ['青禾河东分公司', 'qhhdfgs']);

/**
 * References are dealt out in turn by position, so they stay within their lists however many
 * projects there are. The sixth project, index 5, gets customer 6, company 2, settlement 3, team
 * 2, mode 2 and responsible user 10003. The customer is also the parentvalue, by which a pick list
 * can be narrowed.
 */
export const PROJECTS = list(
  ['东环大桥项目', 'dhdqxm'],
  ['河东新城一期', 'hdxcyq'],
  ['临港物流园', 'lgwly'],
  ['南坪水厂扩建', 'npscgj'],
  ['科创园二标段', 'kcyebd'],
  ['北岭隧道', 'blsd'],
  ['样例中学教学楼', 'ylzxjxl'],
  ['滨江景观带', 'bjjgd'],
).map((one, index) => ({
  ...one,
  customer: (index % CUSTOMERS.length) + 1,
  parentvalue: (index % CUSTOMERS.length) + 1,
  company: (index % BOOK_COMPANIES.length) + 1,
  agentsettlement: (index % 3) + 1,
  team: (index % TEAMS.length) + 1,
  ContactPerson: ['孙工', '钱工', '李工', '赵工'][index % 4],
  ContactPhone: `1540000020${index + 1}`,
  Address: `样例市工程路${index * 6 + 2}号`,
  ProjectMode: (index % 2) + 1,
  Responsible: 10001 + (index % 3),
}));

/** The lists that the ERP keeps under a category name. */
export const CATEGORIES: Record<string, ListItem[]> = {
  StockAvailable: list(['不可用', 'bky'], ['可用', 'ky']),
  stockClearing: list(['未清库', 'wqk'], ['已清库', 'yqk']),
  Responsibility: list(['自提', 'zt'], ['代运', 'dy'], ['送到', 'sd']),
  commonstatusOther: [
    { value: 1, text: '已审核', pinyin: 'ysh' },
    { value: 0, text: '未审核', pinyin: 'wsh' },
    { value: 2, text: '已复核', pinyin: 'yfh' },
  ],
  ProjectMode: list(['直供', 'zg'], ['代理', 'dl']),
  ProjectCategory: list(['房建', 'fj'], ['市政', 'sz'], ['水利', 'sl']),
  Approve: list(['审批中', 'spz'], ['已通过', 'ytg'], ['已退回', 'yth']),
  BillStatus: list(['未提交', 'wtj'], ['已提交', 'ytj'], ['已审核', 'ysh']),
  bittext: [
    { value: 1, text: '是', pinyin: 's' },
    { value: 0, text: '否', pinyin: 'f' },
  ],
  Unit: list(['件', 'j'], ['支', 'z'], ['吨', 'd'], ['米', 'm']),
  AvailableStatus: list(['可用', 'ky'], ['冻结', 'dj']),
  ExchangeBillState: list(['未交换', 'wjh'], ['已交换', 'yjh']),
  TransferState: list(['未出库', 'wck'], ['部分出库', 'bfck'], ['已出库', 'yck']),
  PerformanceState: list(['履约中', 'lyz'], ['已完成', 'ywc']),
  PurchaseBillType: list(['库存采购', 'kccg'], ['先销后进', 'xxhj']),
  SellBillType: list(['库存销售', 'kcxs'], ['先销后进', 'xxhj']),
};

/**
 * PROJECTS counts to three for these with a written-out number, so a change in length has to be
 * made there too. Reading the length there would fail, as this constant is set up later.
 */
export const AGENT_SETTLEMENTS = list(
  ['青禾代理结算', 'qhdljs'],
  ['河东代理结算', 'hddljs'],
  ['临港代理结算', 'lgdljs'],
);
/**
 * Neither the projects nor the trade tables draw on this list or the two below, so changing them
 * leaves the bills as they are.
 */
export const APPRAISAL_AREAS = list(['河东片区', 'hdpq'], ['临港片区', 'lgpq']);
export const CONTRACTORS = list(['一标项目部', 'ybxmb'], ['二标项目部', 'ebxmb']);
export const BANK_ACCOUNTS = list(['样例银行 基本户', 'ylyhjbh'], ['样例银行 结算户', 'ylyhjsh']);
