import type { Platform } from '../server';
import { timeText } from './day';
import { MATERIALS, ORIGINS, PRODUCTS } from './goods';
import { WAREHOUSES } from './lists';
import { SampleRandom } from './random';
import { EMPTY_SHOP, type Shop, shops } from './shops';
import { nextId, sharedTable } from './table';
import { traders } from './traders';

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
  IsRustySteel?: boolean;
  IsSpecialPrice?: boolean;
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

const HOUR = 3600 * 1000;
const DAY = 24 * HOUR;
/** Each shop has published a week earlier too, or prices could neither rise nor fall. */
const EARLIER = 7 * DAY;

/** Whatever was offered before at another price has risen or fallen since. */
function earlier(offer: Offer, random: SampleRandom): Offer {
  const change = random.flag(0.6) ? random.between(-6, 6) * 10 : 0;
  return { ...offer, Price: offer.Price && offer.Price + change };
}

function offersOf(random: SampleRandom): Offer[] {
  const offers = new Map<string, Offer>();
  for (let count = random.between(5, 10); count > 0; count--) {
    const product = random.pick(PRODUCTS);
    const [SpecificationName, , Length] = random.pick(product.sizes);
    const MaterialName = random.pick(product.materials);
    const DiffPrice = random.between(0, 8) * 10;
    const Price = random.flag(0.06) ? 0 : product.price + DiffPrice;
    const hasBase = Price > 0 && random.flag(0.85) === 1;
    offers.set([product.text, SpecificationName, MaterialName].join(), {
      ProductName: product.text,
      MaterialName,
      SpecificationName,
      Length,
      OriginName: random.pick(ORIGINS).text,
      WarehouseName: random.pick(WAREHOUSES).text,
      Price,
      BasePrice: hasBase ? product.price : 0,
      DiffPrice: hasBase ? DiffPrice : Price,
      IsVisible: true,
      IsTax: true,
      IsRustySteel: random.flag(0.1) === 1,
      IsSpecialPrice: random.flag(0.15) === 1,
    });
  }
  return [...offers.values()];
}

/** The most telling line of a search: the usual rebar, in the length that most people buy, a little dearer here or there. */
function usualOffer({ StoreId }: Shop): Partial<Offer> {
  const [{ text: ProductName, price: BasePrice }] = PRODUCTS;
  const DiffPrice = (StoreId % 9) * 10;
  const Price = BasePrice + DiffPrice;
  return {
    ProductName,
    MaterialName: MATERIALS[0].text,
    SpecificationName: 'Φ16',
    Length: '9m',
    BasePrice,
    DiffPrice,
    Price,
  };
}

function sheetsOf(platform: Platform, shop: Shop): OfferSheet[] {
  const random = new SampleRandom(shop.StoreId * 77);
  const { StoreId, TenantId } = shop;
  const people = traders(platform).filter((one) => one.TenantId === TenantId);
  const publisher = people.length > 0 ? random.pick(people) : null;
  // The first user of the sample world publishes in the first shop, so that his card has quotes.
  const PublishBy = (StoreId === 1 ? people[0] : publisher)?.UserUNID ?? 0;
  const items = offersOf(random);
  if (StoreId % 4 === 1) Object.assign(items[0], usualOffer(shop));
  // Every seventh shop has been silent for some weeks.
  const age = StoreId % 7 === 6 ? 20 * DAY : (StoreId % 5) * DAY + random.between(1, 9) * (HOUR / 6);
  const published = (ago: number, rows: Offer[]): OfferSheet => ({
    CommodityId: nextId({ platform }, 'offer sheet', 9001),
    StoreId,
    TenantId,
    PublishBy,
    PublishDate: timeText(new Date(platform.now().getTime() - ago)),
    items: rows,
  });
  const before = items.map((offer) => earlier(offer, random));
  return [published(age + EARLIER, before), published(age, items)];
}

export const offerSheets = sharedTable<OfferSheet>((platform) =>
  shops(platform)
    .filter((shop) => shop.StoreId !== EMPTY_SHOP)
    .flatMap((shop) => sheetsOf(platform, shop)),
);

/** What others see: the newest published sheet of a shop, or of one who publishes there. */
export function newestSheet(platform: Platform, isMeant: (sheet: OfferSheet) => boolean): OfferSheet | undefined {
  const published = offerSheets(platform).filter((one) => one.PublishDate !== null && isMeant(one));
  return published.sort(byDate)[0];
}

/** The newest first. */
export const byDate = (one: OfferSheet, another: OfferSheet): number =>
  (another.PublishDate ?? '').localeCompare(one.PublishDate ?? '') || another.CommodityId - one.CommodityId;
