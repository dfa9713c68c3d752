/*
 * Builds the list of profiles once, on import: companies other than the personal tenant first,
 * then up to 24 firms without `tenant` or `bodyOf`. The remaining fields follow from the place in
 * the joined list, so reordering either source changes them.
 */
import { CITIES } from './cities';
import { COMPANIES, PERSONAL_COMPANY_ID } from './companies';
import { FIRMS } from './firms';

/** A company as the directory and the market know it. */
export interface CompanyProfile {
  TenantId: number;
  Name: string;
  Abbreviation: string;
  CityCode: string;
  InvoiceDesc: string;
  BusinessProduct: string;
  MainOrigin: string;
  Introduce: string;
  /** Codes of its tags: see `tags.ts`. */
  tags: number[];
}

const LONG_TEXT =
  '公司经营建筑用钢多年，库存充足，品种齐全，可按工程进度分批送货。'.repeat(6) + '\n欢迎来电洽谈。\n周末照常发货。';
const PRODUCTS = ['螺纹钢、盘螺、线材', '中厚板、热轧卷板', '焊管、镀锌管', '角钢、槽钢、工字钢'];
/** Tenants of firms that have no place of their own in the sample world. */
const OUTSIDE_TENANT = 2000;

const own = COMPANIES.filter((one) => one.CompanyInfoID !== PERSONAL_COMPANY_ID).map((one, index) => ({
  TenantId: one.CompanyInfoID,
  Name: one.CompanyName,
  Abbreviation: one.ShortName,
  tags: index === 0 ? [33, 38, 32, 51] : [33, 53],
}));

/**
 * The id follows the firm's value, not its place: value 7 gives 2007.
 */
const outside = FIRMS.filter((firm) => !firm.tenant && !firm.bodyOf)
  .slice(0, 24)
  .map((firm, index) => ({
    TenantId: OUTSIDE_TENANT + Number(firm.value),
    Name: firm.fullName,
    Abbreviation: firm.text,
    tags: [[33, 38, 51], [33, 51], [38, 39, 52], [], [40, 53]][index % 5],
  }));

/**
 * The index runs on across both lists, so the first outside firm has 2; place 3 has neither
 * InvoiceDesc nor Introduce.
 */
export const PROFILES: readonly CompanyProfile[] = [...own, ...outside].map((firm, index) => ({
  ...firm,
  CityCode: CITIES[index % CITIES.length].Code,
  InvoiceDesc: index % 4 === 3 ? '' : '当月开票',
  BusinessProduct: PRODUCTS[index % PRODUCTS.length],
  MainOrigin: index % 5 === 4 ? '' : '北岭样钢、临溪样钢',
  Introduce: index === 0 ? LONG_TEXT : index % 3 === 0 ? '' : '专营建筑用钢，当日发货。',
}));

/**
 * Undefined for the personal tenant, which `own` leaves out.
 */
export const profileOf = (tenantId: number): CompanyProfile | undefined =>
  PROFILES.find((profile) => profile.TenantId === tenantId);
