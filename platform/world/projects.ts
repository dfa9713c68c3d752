import type { SampleCompany } from './companies';
import { bodiesOf, customersOf, FIRMS } from './firms';
import type { ListItem } from './list-item';
import { APPRAISAL_AREAS, TEAMS } from './lists';

/** A building site, a plant or a store for which a customer buys. */
export interface Project extends ListItem {
  customer: number;
  parentvalue: number;
  /** The legal body that sells to it, see `projectsOf`. */
  company: number;
  agentsettlement: number;
  team: number;
  ContactPerson: string;
  ContactPhone: string;
  Address: string;
  ProjectMode: number;
  /** A user. */
  Responsible: number;
  AreaName: string;
  /** So long after a sale the customer may pay. */
  CreditMonths: number;
  /** Closed: old bills still name it, pick lists leave it out when they are asked to. */
  IsDisabled: boolean;
}

const PLACES = [
  ['东环', 'dh'],
  ['河东', 'hd'],
  ['临港', 'lg'],
  ['南坪', 'np'],
  ['科创园', 'kcy'],
  ['北岭', 'bl'],
  ['滨江', 'bj'],
];
const WORKS = [
  ['大桥项目', 'dqxm'],
  ['新城一期', 'xcyq'],
  ['物流园', 'wly'],
  ['水厂扩建', 'sckj'],
  ['二标段', 'ebd'],
];

const OUTSIDE = FIRMS.filter((one) => one.isCustomer && !one.tenant);
const PARTNERS = FIRMS.filter((one) => one.tenant);

/** Every customer has one, the first ones have two; the last is closed. */
const PROJECTS: readonly Project[] = [
  ...PLACES.flatMap(([place, initials], column) =>
    WORKS.map(([work, rest], row) => ({ text: place + work, pinyin: initials + rest, order: row * 7 + column })),
  )
    .sort((one, other) => one.order - other.order)
    .map(({ text, pinyin }, index) => ({ text, pinyin, customer: OUTSIDE[index % OUTSIDE.length].value })),
  ...PARTNERS.map((one) => ({ text: `${one.text}备货`, pinyin: `${one.pinyin}bh`, customer: one.value })),
].map(({ text, pinyin, customer }, index, all) => ({
  value: index + 1,
  text,
  pinyin,
  customer,
  parentvalue: customer,
  company: index % 2,
  agentsettlement: (index % 3) + 1,
  team: (index % TEAMS.length) + 1,
  ContactPerson: ['孙工', '钱工', '李工', '赵工'][index % 4],
  ContactPhone: `154000002${String(index + 1).padStart(2, '0')}`,
  Address: `样例市工程路${index * 6 + 2}号`,
  ProjectMode: (index % 2) + 1,
  Responsible: 10001 + (index % 2),
  AreaName: APPRAISAL_AREAS[index % APPRAISAL_AREAS.length].text,
  CreditMonths: (index % 3) + 1,
  IsDisabled: index === all.length - PARTNERS.length - 1,
}));

const BY_ID = new Map(PROJECTS.map((one) => [one.value, one]));

export const findProject = (id: number | string | null): Project | undefined => BY_ID.get(Number(id));

/** The projects of a company's customers, each with the legal body that sells to it. */
export function projectsOf(company: SampleCompany): Project[] {
  const bodies = bodiesOf(company);
  const customers = new Set(customersOf(company).map((one) => one.value));
  return PROJECTS.filter((one) => customers.has(one.customer)).map((one) => ({
    ...one,
    company: bodies[one.company]?.value ?? 0,
  }));
}
