import { type SampleCompany } from './companies';
import { type ListItem } from './list-item';

/**
 * Everybody who stands on a bill, in one list with one row of ids: the companies' own legal bodies, their customers and
 * suppliers, and the two sample companies as each other's partners.
 */
export interface Firm extends ListItem {
  /** The short name (`text`) is what people say, the full name stands on bills and contracts. */
  fullName: string;
  isCustomer: boolean;
  isSupplier: boolean;
  /** The sample company behind a partner: what it is sent, it receives. */
  tenant?: number;
  /** A legal body of this sample company: bills are written in the name of one of them. */
  bodyOf?: number;
}

type Name = [text: string, pinyin: string];

const firms = (first: number, rest: Pick<Firm, 'isCustomer' | 'isSupplier' | 'bodyOf'>, ...names: Name[]): Firm[] =>
  names.map(([text, pinyin], index) => ({ value: first + index, text, pinyin, fullName: `${text}有限公司`, ...rest }));

const OWN = { isCustomer: false, isSupplier: false };
const PARTNER = { isCustomer: true, isSupplier: true };

export const FIRMS: readonly Firm[] = [
  ...firms(1, { ...OWN, bodyOf: 1001 }, ['青禾本部', 'qhbb'], ['青禾河东分公司', 'qhhdfgs']),
  ...firms(3, { ...OWN, bodyOf: 1002 }, ['仓储本部', 'ccbb'], ['加工分公司', 'jgfgs']),
  { value: 21, text: '青禾钢贸', pinyin: 'qhgm', fullName: '青禾样例钢铁贸易有限公司', ...PARTNER, tenant: 1001 },
  { value: 22, text: '青禾仓储', pinyin: 'qhcc', fullName: '青禾样例仓储加工有限公司', ...PARTNER, tenant: 1002 },
  ...firms(
    101,
    { isCustomer: true, isSupplier: false },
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
    ['东岭样例机电', 'dlyljd'],
    ['南浦样例厂房', 'npylcf'],
    ['云杉样例钢构', 'ysylgg'],
    ['海棠样例家居', 'htyljj'],
    ['江月样例船厂', 'jyylcc'],
    ['青石样例路桥', 'qsyllq'],
    ['云帆样例幕墙', 'yfylmq'],
    ['安澜样例水利', 'alylsl'],
    ['景行样例装配', 'jxylzp'],
    ['乐成样例五金', 'lcylwj'],
    ['松柏样例管桩', 'sbylgz'],
    ['春晓样例园区', 'cxylyq'],
    ['平川样例风电', 'pcylfd'],
    // Names that an address or a page must not stumble over.
    ['广源样例(北方)/物资', 'gyylbfwz'],
    ['远达样例<b>管业</b>', 'ydylgy'],
    ['立秋样例农机', 'lqylnj'],
  ),
  ...firms(
    201,
    { isCustomer: false, isSupplier: true },
    ['北岭样例钢铁', 'blylgt'],
    ['临溪样例轧钢', 'lxylzg'],
    ['东屿样例特钢', 'dyyltg'],
    ['南坪样例物资', 'npylwz'],
    ['云港样例钢贸', 'ygylgm'],
    ['西麓样例焦钢', 'xlyljg'],
    ['金麓样例轧钢', 'jlylzg'],
    ['天衡样例板材', 'thylbc'],
    ['石坞样例线材', 'swylxc'],
    ['江北样例型钢', 'jbylxg'],
    ['长泽样例钢管', 'czylgg'],
    ['永固样例建材', 'ygyljc'],
    ['三湾样例金属', 'swyljs'],
    ['凌霜样例带钢', 'lsyldg'],
    ['东禾样例彩板', 'dhylcb'],
    ['鸿渐样例钢材', 'hjylgc'],
    ['星野样例不锈钢', 'xyylbxg'],
    ['银滩样例物贸', 'ytylwm'],
    ['稻田样例钢市', 'dtylgs'],
    ['玉屏样例钢铁', 'ypylgt'],
    ['青坪样例型材', 'qpylxc'],
    ['白露样例合金', 'blylhj'],
    ['谷雨样例丝网', 'gyylsw'],
    ['临川样例中板', 'lcylzb'],
    ['大暑样例炉料', 'dsylll'],
  ),
];

const BY_ID = new Map(FIRMS.map((one) => [one.value, one]));

export const findFirm = (id: number | string | null): Firm | undefined => BY_ID.get(Number(id));

/** The legal bodies of a company. */
export const bodiesOf = (company: SampleCompany): Firm[] => FIRMS.filter((one) => one.bodyOf === company.CompanyInfoID);

/** A company as its partners know it. */
export const asPartner = (company: SampleCompany): Firm | undefined =>
  FIRMS.find((one) => one.tenant === company.CompanyInfoID);

const isOther = (one: Firm, company: SampleCompany) => one.tenant !== company.CompanyInfoID;

export const customersOf = (company: SampleCompany): Firm[] =>
  FIRMS.filter((one) => one.isCustomer && isOther(one, company));

export const suppliersOf = (company: SampleCompany): Firm[] =>
  FIRMS.filter((one) => one.isSupplier && isOther(one, company));

/** Everybody with whom a company settles accounts, its own legal bodies included. */
export const settlementUnitsOf = (company: SampleCompany): Firm[] =>
  FIRMS.filter((one) => (one.bodyOf ?? company.CompanyInfoID) === company.CompanyInfoID && isOther(one, company));

export const CARRIERS = [
  { value: 1, text: '顺达样例物流', pinyin: 'sdylwl' },
  { value: 2, text: '远路样例运输', pinyin: 'ylylys' },
  { value: 3, text: '江口样例船务', pinyin: 'jkylcw' },
];
