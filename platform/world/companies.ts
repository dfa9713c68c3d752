/** An application of the platform, as the order list spells it: the client compares these codes in lower case. */
export type AppCode = 'kvoa' | 'doc' | 'kvrp' | 'fvnt' | 'kvrp3' | 'analysis' | 'vlx';

export interface SampleCompany {
  CompanyInfoID: number;
  CompanyLogoID: number;
  CompanyName: string;
  ShortCode: string;
  ShortName: string;
  /** What the company has ordered; the code names its own instance of the application in the host name. */
  orders: Partial<Record<AppCode, string>>;
}

/** The tenant that stands for everybody without a company. */
export const PERSONAL_COMPANY_ID = 398;

/** A trading company with every application, its warehouse company with fewer, and the personal tenant. */
export const COMPANIES: readonly SampleCompany[] = [
  {
    CompanyInfoID: 1001,
    CompanyLogoID: 0,
    CompanyName: '青禾样例钢铁贸易有限公司',
    ShortCode: 'qhgm',
    ShortName: '青禾钢贸',
    orders: {
      kvoa: 'qhgm',
      doc: 'qhgm',
      kvrp: 'qhgm',
      fvnt: 'qhgm',
      kvrp3: 'qhgm',
      analysis: 'qhgm',
      vlx: 'qhgm',
    },
  },
  {
    CompanyInfoID: 1002,
    CompanyLogoID: 0,
    CompanyName: '青禾样例仓储加工有限公司',
    ShortCode: 'qhcc',
    ShortName: '青禾仓储',
    orders: { doc: 'qhcc', kvrp: 'qhcc', kvrp3: 'qhcc' },
  },
  {
    CompanyInfoID: PERSONAL_COMPANY_ID,
    CompanyLogoID: 0,
    CompanyName: '个人用户',
    ShortCode: 'personal',
    ShortName: '个人用户',
    orders: { doc: 'personal' },
  },
];

export const findCompany = (id: number): SampleCompany | undefined =>
  COMPANIES.find((company) => company.CompanyInfoID === id);
