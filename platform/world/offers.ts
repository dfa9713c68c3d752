import { sharedTable } from './table';

export interface Offer {
  ProductName: string;
  MaterialName: string;
  SpecificationName: string;
  Length: string;
  OriginName: string;
  WarehouseName: string;
  /** 0 is 电议. */
  Price: number;
  BasePrice: number;
  DiffPrice: number;
  IsVisible: boolean;
  IsTax: boolean;
}

/** The offers of a shop as they were saved, or published on a day; the newest published one is what others see. */
export interface OfferSheet {
  CommodityId: number;
  StoreId: number;
  TenantId: number;
  PublishBy: number;
  /** None for the list that is being edited. */
  PublishDate: string | null;
  items: Offer[];
}

export const offerSheets = sharedTable<OfferSheet>();
