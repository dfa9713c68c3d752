import { sharedTable } from './table';

/** A shop on the market; a company may have several. */
export interface Shop {
  StoreId: number;
  StoreName: string;
  StoreSName: string;
  TenantId: number;
  IsVIP: boolean;
  /** Codes of its tags, of which 33 and 38 stand for the two guarantees. */
  tags: number[];
  InvoiceDesc: string;
  CityCode: string;
  CityName: string;
  MainOrigin: string;
  BusinessProduct: string;
  Introduction: string;
}

export const shops = sharedTable<Shop>(() => [
  {
    StoreId: 1,
    StoreName: '青禾样例钢铁贸易有限公司',
    StoreSName: '青禾钢贸',
    TenantId: 1001,
    IsVIP: true,
    tags: [33, 38],
    InvoiceDesc: '一票制',
    CityCode: '330100',
    CityName: '杭州',
    MainOrigin: '北岭样钢',
    BusinessProduct: '螺纹钢、盘螺',
    Introduction: '',
  },
]);
