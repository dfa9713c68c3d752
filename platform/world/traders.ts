import { sharedTable } from './table';

/** Somebody with a business card in the directory: users of the sample companies and people from elsewhere. */
export interface Trader {
  UserUNID: number;
  TrueName: string;
  NickName: string;
  UserName: string;
  QQ: string;
  Mobile: string;
  /** The company on the card; 398 for people without one. */
  TenantId: number;
  CompanyProfileId: number;
  CityCode: string;
  /** Tags of the person; 6 is a salesman, whose phone number everybody sees. */
  tags: number[];
}

export const traders = sharedTable<Trader>(() => [
  {
    UserUNID: 10001,
    TrueName: '林小禾',
    NickName: '小禾',
    UserName: 'linhe',
    QQ: '',
    Mobile: '15400000001',
    TenantId: 1001,
    CompanyProfileId: 1,
    CityCode: '330100',
    tags: [6],
  },
]);
