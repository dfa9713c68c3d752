/*
 * Answers searches over shops and their offer sheets, and look-ups of one shop, one sheet or one
 * company's people, all open to everybody. The two list searches share a path: readSearch turns
 * the form into words, tags and paging, hasWord tests the words, then the rows are sorted, cut to
 * one page and shaped for the answer. The look-ups take their ids from the query instead. All data
 * comes from the platform in the request context, and lists are filtered into copies before they
 * are sorted.
 */
import { EVERYBODY } from '../access';
import { originOf } from '../account/login';
import { fields, mobileData, service, type ServiceContext } from '../service';
import { dayOf } from '../world/day';
import { byDate, newestSheet, type Offer, type OfferSheet, offerSheets } from '../world/offers';
import { type Shop, shops } from '../world/shops';
import { COMPANY_TAGS } from '../world/tags';
import { companyTrades, personTrades } from '../world/trade-counts';
import { traders } from '../world/traders';
import { visits } from '../world/visits';

const platformOf = (c: ServiceContext) => c.get('platform');
/**
 * A missing, empty or non-numeric value becomes 0, which answerSheet reads as no choice of
 * publisher.
 */
const number = (c: ServiceContext, name: string): number => Number(c.req.query(name)) || 0;

/** The record of a search comes as fields such as `json[CityCode]`. */
async function readSearch(c: ServiceContext) {
  const form = await fields(c);
  // The key may hold one value or a list, so flat() below makes a list of either. The texts become
  // numbers because they are compared with the numeric tags of a shop.
  const tags = (await c.req.parseBody())['json[CompanyTag][]'];
  const text = (name: string): string => form[`json[${name}]`] ?? '';
  // Lowercased here because hasWord lowercases only the text it looks in. Splitting an empty query
  // gives one empty string, which filter(Boolean) drops, so a search without words passes every().
  const words = text('QueryKey').toLowerCase().split(/\s+/).filter(Boolean);
  const size = Number(text('PageSize')) || 20;
  // Pages count from 1: PageIndex 3 with PageSize 20 starts at row 40, and page() returns rows 40
  // to 59.
  const start = (Number(text('PageIndex')) - 1) * size;
  return {
    text,
    words,
    tags: tags === undefined ? [] : [tags].flat().map(Number),
    isHere: (shop: Shop) => !text('CityCode') || shop.CityCode === text('CityCode'),
    page: <Row>(rows: Row[]): Row[] => rows.slice(start, start + size),
  };
}

/** 16 means Φ16 and neither 116 nor 160. */
const hasWord = (texts: readonly string[], word: string): boolean =>
  /^\d+$/.test(word)
    ? texts.some((text) => new RegExp(`(^|[^\\d.])${word}($|[^\\d.])`).test(text))
    : texts.some((text) => text.toLowerCase().includes(word));

/**
 * hasWord tests these texts one by one, so the digits of one field can't run into those of the
 * next. The shop's names are among them, so a query can mix a shop name with a product.
 */
const textsOf = (offer: Offer, shop: Shop): string[] => [
  offer.ProductName,
  offer.MaterialName,
  offer.SpecificationName,
  offer.Length,
  offer.OriginName,
  offer.WarehouseName,
  shop.StoreName,
  shop.StoreSName,
];

const tagTexts = (c: ServiceContext, shop: Shop): string | null => {
  // Filtering COMPANY_TAGS rather than shop.tags keeps the order of that list and drops codes it
  // doesn't hold.
  const tags = COMPANY_TAGS.filter((tag) => shop.tags.includes(tag.Code));
  if (tags.length === 0) return null;
  // The tags travel as JSON text inside the row, not as an array. The icon address leads to the
  // Static/tag route of the marketing service.
  return JSON.stringify(
    tags.map(({ Code, Text, DisplayPlace }) => ({
      Name: Text,
      IconPath: `${originOf(c)}/marketing/Static/tag/${Code}.svg`,
      DisplayPlace,
    })),
  );
};

/**
 * Origin and warehouse are left out of the key, so an offer that moved to another warehouse still
 * finds its old price.
 */
const keyOf = (offer: Offer): string =>
  [offer.ProductName, offer.MaterialName, offer.SpecificationName, offer.Length].join('|');

/** The price since the shop's sheet before this one. */
function riseOf(before: OfferSheet | undefined, offer: Offer): number {
  // The result is 0 without an earlier sheet, without a matching offer, or when either price is 0.
  // From 3500 down to 3480 it is -20.
  const old = before?.items.find((one) => keyOf(one) === keyOf(offer))?.Price;
  return old && offer.Price ? offer.Price - old : 0;
}

const nameOf = (c: ServiceContext, userId: number): string => {
  const trader = traders(platformOf(c)).find((one) => one.UserUNID === userId);
  return trader ? trader.TrueName || trader.NickName : '';
};

export default service('marketingstore', (app) => {
  app.post('/api/Search/GetStoreList', EVERYBODY, async (c) => {
    const search = await readSearch(c);
    // Looks up each newest sheet once for the filter, the order and the rows. The keys are the
    // shop objects themselves, so the later get() calls work only while shops() hands out the same
    // objects again.
    const sheets = new Map(shops(platformOf(c)).map((shop) => [shop, newestSheet(platformOf(c), isOf(shop))]));
    const isFound = (shop: Shop): boolean => {
      const texts = [shop.StoreName, shop.StoreSName, shop.BusinessProduct, shop.MainOrigin, shop.CityName];
      const offers = sheets.get(shop)?.items.filter((one) => one.IsVisible) ?? [];
      // The words must all fit the shop's own texts or all fit one single offer; two words found
      // in two different offers are no match.
      return (
        search.words.every((word) => hasWord(texts, word)) ||
        offers.some((offer) => search.words.every((word) => hasWord(textsOf(offer, shop), word)))
      );
    };
    const orders: Record<string, (shop: Shop) => number> = {
      // VIP is worth ten tags: a VIP shop with 2 tags scores 12 and goes before another shop with
      // 9.
      ServiceLevel: (shop) => Number(shop.IsVIP) * 10 + shop.tags.length,
      CompanyTradeCountAvgMon12OrderDesc: (shop) => companyTrades(shop.TenantId),
      // The most active ones have published last.
      Default: (shop) => Date.parse(sheets.get(shop)?.PublishDate ?? '') || 0,
    };
    // An empty sort field takes the Default order, where a shop without a sheet scores 0 and comes
    // last.
    const order = orders[search.text('SortFiled')] ?? orders['Default'];
    // A shop needs every tag asked for. Highest score goes first, and equal scores fall back to
    // StoreId, so the pages of one search don't overlap.
    const rows = shops(platformOf(c))
      .filter((shop) => search.isHere(shop) && search.tags.every((tag) => shop.tags.includes(tag)) && isFound(shop))
      .sort((one, another) => order(another) - order(one) || one.StoreId - another.StoreId);
    const data = search.page(rows).map((shop) => {
      const sheet = sheets.get(shop);
      return {
        StoreId: shop.StoreId,
        StoreName: shop.StoreName,
        IsVIP: shop.IsVIP,
        CompanyTag: tagTexts(c, shop),
        InvoiceDesc: shop.InvoiceDesc,
        CityName: shop.CityName,
        MainOrigin: shop.MainOrigin,
        BusinessProduct: shop.BusinessProduct,
        LastPublishWarehouseName: sheet?.items[0]?.WarehouseName ?? '',
        VisitCount: visits(platformOf(c)).filter((one) => one.Type === 1 && one.LinkId === shop.StoreId).length,
        CompanyTradeCountAvgMon12: companyTrades(shop.TenantId),
        ...(sheet && { LastPublishCommodityId: sheet.CommodityId }),
      };
    });
    return mobileData(c, { rows: data });
  });

  app.post('/api/Search/GetResourceList', EVERYBODY, async (c) => {
    const search = await readSearch(c);
    const isBase = search.text('IsBasePrice') === 'true';
    const isRecent = search.text('TimeSpanType') === 'Default';
    const from = isRecent ? dayOf(platformOf(c), 7) : search.text('StartTime');
    // Dates are compared as text. '9' sorts after any year that starts with 1 or 2, so without
    // EndTime there is no upper limit; an empty StartTime likewise sets no lower one.
    const until = search.text('EndTime') || '9';
    const found = shops(platformOf(c))
      .filter(search.isHere)
      .flatMap((shop) => {
        // After byDate the first two published sheets are the shop's current one and its
        // predecessor, which serves only to work out the rise.
        const [sheet, before] = offerSheets(platformOf(c))
          .filter((one) => one.PublishDate !== null && isOf(shop)(one))
          .sort(byDate);
        // Only the current sheet is held against the time span. If it falls outside, the shop adds
        // no rows, even when an older sheet would fit.
        if (!sheet?.PublishDate || sheet.PublishDate < from || sheet.PublishDate > until) return [];
        const isWanted = (offer: Offer): boolean =>
          offer.IsVisible &&
          (!isBase || offer.BasePrice > 0) &&
          search.words.every((word) => hasWord(textsOf(offer, shop), word));
        // A missing or zero count becomes undefined, and slice then keeps all the offers.
        const offers = sheet.items.filter(isWanted).slice(0, Number(search.text('EveryCommodityCount')) || undefined);
        return offers.map((offer) => ({ shop, sheet, offer, rise: riseOf(before, offer) }));
      });
    const priceOf = (offer: Offer): number => (isBase ? offer.BasePrice : offer.Price);
    const orders: Record<string, (one: (typeof found)[number]) => number> = {
      // Both orders sort upwards. An offer without a price counts as Infinity and goes last; trade
      // counts are negated so that the largest comes first.
      PriceOrder: ({ offer }) => priceOf(offer) || Infinity,
      PublishUserTradeCountAvgMon12Desc: ({ sheet }) => -personTrades(sheet.PublishBy),
    };
    const order = orders[search.text('SortFiled')];
    found.sort((one, another) => {
      const [left, right] = order ? [order(one), order(another)] : [0, 0];
      // Equality is tested before subtracting because Infinity - Infinity is NaN, which would
      // spoil the sort. Ties, and searches without a known order, go by sheet date.
      return left === right ? byDate(one.sheet, another.sheet) : left - right;
    });
    const rows = search.page(found).map(({ shop, sheet, offer, rise }) => ({
      StoreId: shop.StoreId,
      StoreName: shop.StoreName,
      StoreSName: shop.StoreSName,
      CommodityId: sheet.CommodityId,
      TenantId: shop.TenantId,
      PublishBy: sheet.PublishBy,
      PublishByName: nameOf(c, sheet.PublishBy),
      PublishDate: sheet.PublishDate?.slice(5, 16),
      ProductName: offer.ProductName,
      MaterialName: offer.MaterialName,
      SpecificationName: offer.SpecificationName,
      Length: offer.Length,
      OriginName: offer.OriginName,
      WarehouseName: offer.WarehouseName,
      Price: priceOf(offer),
      PriceRiseOrFall: rise,
      InvoiceDesc: shop.InvoiceDesc,
      PublishUserTradeCountAvgMon12: personTrades(sheet.PublishBy),
    }));
    return mobileData(c, { rows });
  });

  app.post('/api/Search/GetStoreInfoById', EVERYBODY, (c) => {
    const shop = shops(platformOf(c)).find((one) => one.StoreId === number(c, 'storeId'));
    if (!shop) return mobileData(c, { rows: [] });
    const { StoreName: CompanyProfileName, TenantId, InvoiceDesc, CityName, MainOrigin, BusinessProduct } = shop;
    const row = {
      TenantId,
      CompanyProfileName,
      CompanyTag: tagTexts(c, shop),
      InvoiceDesc,
      CityName,
      MainOrigin,
      BusinessProduct,
      CompanyTradeCountAvgMon12: companyTrades(TenantId),
      Introduction: shop.Introduction,
    };
    return mobileData(c, { rows: [row] });
  });

  // Without publishBy a sheet of any publisher will do. The answer is the bare CommodityId, or 0
  // when no sheet fits.
  const answerSheet = (c: ServiceContext, owner: 'StoreId' | 'TenantId', id: number) => {
    const user = number(c, 'publishBy');
    const isMeant = (sheet: OfferSheet) => sheet[owner] === id && (!user || sheet.PublishBy === user);
    return mobileData(c, newestSheet(platformOf(c), isMeant)?.CommodityId ?? 0);
  };
  app.post('/api/Search/GetCommodityIdByStoreId', EVERYBODY, (c) => answerSheet(c, 'StoreId', number(c, 'storeId')));
  app.post('/api/Search/GetCommodityIdByTenantId', EVERYBODY, (c) => answerSheet(c, 'TenantId', number(c, 'tenantId')));

  app.post('/api/Search/GetResorceDetailByCommodityId', EVERYBODY, (c) => {
    const sheet = offerSheets(platformOf(c)).find((one) => one.CommodityId === number(c, 'commodityId'));
    // A list that is only saved is nobody else's business.
    if (!sheet?.PublishDate) return mobileData(c, { rows: [] });
    // Hidden offers are dropped, and three fields are taken out of the others. The rest is spread,
    // so a field newly added to Offer goes out to everybody unless it is named here too.
    const rows = sheet.items
      .filter((offer) => offer.IsVisible)
      .map(({ IsVisible: _hidden, BasePrice: _base, DiffPrice: _difference, ...offer }) => ({
        ...offer,
        PublishDate: sheet.PublishDate,
      }));
    return mobileData(c, { rows });
  });

  app.post('/api/Search/GetTenantStoreP2s', EVERYBODY, (c) => {
    const people = traders(platformOf(c)).filter((one) => one.TenantId === number(c, 'tenantId'));
    const rows = people.map(({ UserUNID, TrueName, NickName, TenantId }) => ({
      UserUNID,
      UserName: TrueName || NickName,
      Name: TrueName || NickName,
      TenantId,
      P2MonthTradeCount: personTrades(UserUNID),
    }));
    return mobileData(c, rows);
  });
});

/**
 * Stands below its users, which works because the handlers call it only after the module has
 * loaded.
 */
const isOf = (shop: Shop) => (sheet: OfferSheet) => sheet.StoreId === shop.StoreId;
