/*
 * Lets an ERP's clients list a company's shops and read or replace a shop's offers without signing
 * in to the ERP again. An act of `kvrp` issues a key bound to one operation, tenant and user; the
 * route of the same name redeems it and works for that tenant alone. The saved draft of a shop is
 * the sheet whose PublishDate is null, and published sheets carry a time. Both kinds share the
 * array from offerSheets, which a save changes in place.
 */
import { OneTimeKeys } from '../account/one-time-keys';
import { KEY_HOLDERS } from '../access';
import { type ActCall, erp } from '../erp/erp';
import { fields, mobileData, mobileRefusal, service, type ServiceContext, state } from '../service';
import { timeText } from '../world/day';
import { type Offer, type OfferSheet, offerSheets } from '../world/offers';
import { shops } from '../world/shops';
import { nextId } from '../world/table';

interface Access {
  operation: string;
  tenant: number;
  user: number;
}

/** The texts with which a company's ERP lets its own clients change what the company offers. */
const accesses = state(() => new OneTimeKeys<Access>());

/**
 * Called while the acts are registered, with the operation's name; the function it returns runs on
 * each call and puts the caller's company and user behind the key.
 */
const issue =
  (operation: string) =>
  (call: ActCall): string => {
    const access = { operation, tenant: call.company.CompanyInfoID, user: call.userId };
    return `tk=${accesses(call.c).issue(access)}&sg=${operation}`;
  };

/**
 * A key works for its own operation only: one issued for GetStoreEnum gives null when sent to
 * SaveResourceDetail, just as an unknown key does.
 */
const redeem = (c: ServiceContext, operation: string): Access | null => {
  const access = accesses(c).look(c.req.query('tk'));
  return access?.operation === operation ? access : null;
};

const NO_ACCESS = '访问凭证无效';

/**
 * A missing id becomes NaN, which equals no StoreId, so the result is undefined and the routes
 * refuse.
 */
const ownShop = (c: ServiceContext, access: Access, id: unknown) =>
  shops(c.get('platform')).find((one) => one.StoreId === Number(id) && one.TenantId === access.tenant);

/** Lines come as `json[Details][0][OriginName]`, without what is empty in them. */
function readLines(form: Record<string, string>): Offer[] {
  // Lines keep the order in which their index first appears, and gaps close: indexes 3 and 1 give
  // two offers, with 3 first.
  const lines = new Map<string, Record<string, string>>();
  for (const [name, text] of Object.entries(form)) {
    // A name of another shape, such as `json[StoreId]`, leaves field undefined and is skipped.
    const [, index, field] = /^json\[Details\]\[(\d+)\]\[(\w+)\]$/.exec(name) ?? [];
    if (field) lines.set(index, { ...lines.get(index), [field]: text });
  }
  return [...lines.values()].map((line) => ({
    ProductName: line['ProductName'] ?? '',
    MaterialName: line['MaterialName'] ?? '',
    SpecificationName: line['SpecificationName'] ?? '',
    Length: line['Length'] ?? '',
    OriginName: line['OriginName'] ?? '',
    WarehouseName: line['WarehouseName'] ?? '',
    Price: Number(line['Price']) || 0,
    BasePrice: Number(line['BasePrice']) || 0,
    DiffPrice: Number(line['DiffPrice']) || 0,
    IsVisible: line['IsVisible'] === 'true',
    IsTax: line['IsTax'] === 'true',
  }));
}

export default [
  erp('kvrp', {
    'Menu.AddResource': {
      acts: {
        'Store.Access.GetStoreEnum': issue('GetStoreEnum'),
        'Store.Access.GetLastResourceDetail': issue('GetLastResourceDetail'),
        'Store.Access.SaveResourceDetail': issue('SaveResourceDetail'),
      },
    },
  }),
  service('marketingstore', (app) => {
    app.post('/api/EditByTenant/GetStoreEnum', KEY_HOLDERS, (c) => {
      const access = redeem(c, 'GetStoreEnum');
      if (!access) return mobileRefusal(c, NO_ACCESS);
      const own = shops(c.get('platform')).filter((one) => one.TenantId === access.tenant);
      return mobileData(
        c,
        own.map((one) => ({ value: one.StoreId, text: one.StoreName })),
      );
    });

    app.post('/api/EditByTenant/GetLastResourceDetail', KEY_HOLDERS, (c) => {
      const access = redeem(c, 'GetLastResourceDetail');
      const shop = access && ownShop(c, access, c.req.query('storeId'));
      if (!shop) return mobileRefusal(c, NO_ACCESS);
      const sheets = offerSheets(c.get('platform')).filter((one) => one.StoreId === shop.StoreId);
      // The draft comes before anything published; without one, the sheet added last counts. A
      // shop with no sheet gets empty details.
      const last = sheets.find((one) => one.PublishDate === null) ?? sheets.at(-1);
      return mobileData(c, { details: last?.items ?? [] });
    });

    app.post('/api/EditByTenant/SaveResourceDetail', KEY_HOLDERS, async (c) => {
      const access = redeem(c, 'SaveResourceDetail');
      const form = await fields(c);
      const shop = access && ownShop(c, access, form['json[StoreId]']);
      if (!shop) return mobileRefusal(c, NO_ACCESS);
      const platform = c.get('platform');
      const sheets = offerSheets(platform);
      // Reads the form anew on each call, so a draft and its published copy share no item objects.
      const addSheet = (PublishDate: string | null): OfferSheet => {
        const sheet = {
          CommodityId: nextId({ platform }, 'offer sheet', 9001),
          StoreId: shop.StoreId,
          TenantId: access.tenant,
          PublishBy: access.user,
          PublishDate,
          items: readLines(form),
        };
        sheets.push(sheet);
        return sheet;
      };
      // The old draft is removed and a new one pushed, so the sheet's id changes with each save.
      const edited = sheets.findIndex((one) => one.StoreId === shop.StoreId && one.PublishDate === null);
      if (edited >= 0) sheets.splice(edited, 1);
      const saved = addSheet(null);
      // Publishing adds a second, dated sheet beside the draft, and the answer still names the
      // draft's id.
      if (form['json[IsPublish]'] === 'true') addSheet(timeText(platform.now()));
      return mobileData(c, saved.CommodityId);
    });
  }),
];
