import type { Row } from '../erp/query';
import { SAMPLE_ACCOUNTS } from './accounts';
import type { SampleCompany } from './companies';
import type { ListItem } from './list-item';

/** Colleagues without an account of their own here, so that a list of users is one to search in. */
const COLLEAGUES: [name: string, pinyin: string][] = [
  ['郑小衡', 'zxh'],
  ['王小磅', 'wxb'],
  ['冯小账', 'fxz'],
  ['褚小票', 'cxp'],
  ['卫小运', 'wxy'],
  ['蒋小审', 'jxs'],
  ['沈小采', 'sxc'],
  ['韩小销', 'hxx'],
];

/** The users of a company as the ERP lists them, the message robot included. */
export function tenantUsers(company: SampleCompany): Row[] {
  const accounts = SAMPLE_ACCOUNTS.filter((one) => one.companies.some(({ id }) => id === company.CompanyInfoID));
  const people = [
    ...accounts.map((one) => ({
      UNID: one.UserUnid,
      TrueName: one.TrueName,
      pinyin: one.pinyin,
      HandPhone: one.HandPhone,
    })),
    ...COLLEAGUES.map(([TrueName, pinyin], index) => ({
      UNID: 10101 + index,
      TrueName,
      pinyin,
      HandPhone: `1540000040${index}`,
    })),
  ];
  const robot = { UNID: 10999, TrueName: '消息助手', pinyin: 'xxzs', HandPhone: '' };
  return [...people.map((one) => ({ ...one, RobotAccount: null })), { ...robot, RobotAccount: 1 }].map(
    (one, index) => ({ ...one, OrderNumber: index + 1 }),
  );
}

/** The same as a pick list, without the robot. */
export const staffOf = (company: SampleCompany): ListItem[] =>
  tenantUsers(company)
    .filter((one) => !one['RobotAccount'])
    .map(({ UNID, TrueName, pinyin }) => ({ value: UNID, text: TrueName, pinyin }));

const names = new Map<number, string>([
  ...SAMPLE_ACCOUNTS.map((one): [number, string] => [one.UserUnid, one.TrueName]),
  ...COLLEAGUES.map(([name], index): [number, string] => [10101 + index, name]),
]);

/** The name behind a user id on a bill. */
export const memberName = (userId: number | string): string => names.get(Number(userId)) ?? '';
