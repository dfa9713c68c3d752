import { CITIES } from './cities';
import { COMPANIES } from './companies';
import { type CompanyProfile, PROFILES } from './company-profiles';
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

/** Users of this company can edit offers, and have no shop to show them in. */
const WITHOUT_SHOP = 1002;

/** The first company has two shops, the others up to three, each in another city. */
function shopsOf(profile: CompanyProfile, index: number): Omit<Shop, 'StoreId'>[] {
  if (profile.TenantId === WITHOUT_SHOP) return [];
  const { TenantId, Name, Abbreviation, InvoiceDesc, MainOrigin, BusinessProduct, Introduce, tags } = profile;
  const home = CITIES.findIndex((city) => city.Code === profile.CityCode);
  const rest = { TenantId, tags: [...tags], InvoiceDesc, MainOrigin, BusinessProduct, Introduction: Introduce };
  return Array.from({ length: index === 0 || index % 2 === 0 ? 2 : 3 }, (_, branch) => {
    const { Code: CityCode, Name: city } = CITIES[(home + branch * 5) % CITIES.length];
    const CityName = city.replace('市', '');
    const place = branch === 0 ? '' : `${CityName}店`;
    return {
      ...rest,
      StoreName: place ? `${Abbreviation}${place}` : Name,
      StoreSName: Abbreviation + place,
      IsVIP: index % 4 === 0,
      CityCode,
      CityName,
    };
  });
}

export const shops = sharedTable<Shop>(() => {
  const own = PROFILES.findIndex((one) => one.TenantId === COMPANIES[0].CompanyInfoID);
  const order = [PROFILES[own], ...PROFILES.filter((_, index) => index !== own)];
  const rows = order.flatMap(shopsOf).map((shop, index) => ({ StoreId: index + 1, ...shop }));
  // A name that an address must not stumble over.
  rows[2].StoreName = `${rows[2].StoreSName}(城北)/板材`;
  return rows;
});

/** This one has published nothing yet. */
export const EMPTY_SHOP = 5;
