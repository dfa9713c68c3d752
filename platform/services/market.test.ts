/*
 * Checks the market's search for shops and offers over HTTP, and the saving of offers under an
 * access that a company's act gives out. The searches send no cookie, so they work without a
 * login. One platform serves all tests without a reset; the last test stores two offers, which a
 * test added after it would find.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { createPlatform, type Platform } from '../server';
import { signIn } from '../service';
import { shops } from '../world/shops';

let platform: Platform;
beforeAll(async () => {
  platform = await createPlatform({ today: '2026-03-18' });
});
afterAll(() => platform.close());

interface Row {
  StoreName: string;
  CompanyTag: string;
  CityName: string;
  ProductName: string;
  SpecificationName: string;
  Length: string;
  Price: number;
  PriceRiseOrFall: number;
  PublishDate: string;
}

async function search(name: string, record: Record<string, string>, tags: number[] = []): Promise<Row[]> {
  // The fields of json are sent as separate form fields with brackets, not as one JSON text. These
  // defaults ask for the first page of twenty.
  const form = new URLSearchParams({ sn: '1', 'json[PageIndex]': '1', 'json[PageSize]': '20' });
  // Replaces a default of the same name, so a record with PageIndex 4 gets the fourth page. The
  // tags below are appended instead, as several share one name.
  for (const [field, value] of Object.entries(record)) form.set(`json[${field}]`, value);
  for (const tag of tags) form.append('json[CompanyTag][]', String(tag));
  const reply = await fetch(`${platform.origin}/marketingstore/api/Search/${name}`, { method: 'POST', body: form });
  return ((await reply.json()) as { data: { rows: Row[] } }).data.rows;
}

const findShops = (record: Record<string, string>, tags?: number[]) => search('GetStoreList', record, tags);
/**
 * The record is spread last, so a test can override the defaults, as the search by dates does with
 * TimeSpanType.
 */
const findOffers = (record: Record<string, string>) =>
  search('GetResourceList', { EveryCommodityCount: '2', TimeSpanType: 'Default', ...record });

test('finds shops by city, words and tags, page by page', async () => {
  expect(shops(platform).length).toBeGreaterThan(55);
  expect(await findShops({})).toHaveLength(20);
  // Three full pages take 60 shops, so of 63 the fourth page would show 3. The sum holds for 60 to
  // 80 shops.
  expect(await findShops({ PageIndex: '4' })).toHaveLength(shops(platform).length - 60);
  const here = await findShops({ CityCode: '330100' });
  // Fails on an empty result too, since the set would then lack the expected city.
  expect(new Set(here.map((one) => one.CityName))).toEqual(new Set(['杭州']));
  const tagged = await findShops({}, [33, 38]);
  // A shop must have both tags, not just one of them, and the pattern expects them in this order.
  expect(tagged.every((one) => /合同保障.*发票保障/.test(one.CompanyTag))).toBe(true);
  expect((await findShops({ QueryKey: '青禾' })).map((one) => one.StoreName)).toContain('青禾样例钢铁贸易有限公司');
});

test('finds offers by words, dates and prices', async () => {
  // The words belong to different fields: the product's name, the size without its sign and the
  // length without its unit.
  const rebar = await findOffers({ QueryKey: '螺纹钢 16 9' });
  // Without this, an empty result would pass the loop below unnoticed.
  expect(rebar.length).toBeGreaterThan(0);
  for (const one of rebar) expect(one).toMatchObject({ SpecificationName: 'Φ16', Length: '9m' });

  // Joins four pages, up to 80 offers, to look for a risen, a fallen and a zero price among them.
  const all = (await Promise.all(['1', '2', '3', '4'].map((PageIndex) => findOffers({ PageIndex })))).flat();
  expect(all.some((one) => one.PriceRiseOrFall > 0)).toBe(true);
  expect(all.some((one) => one.PriceRiseOrFall < 0)).toBe(true);
  expect(all.some((one) => one.Price === 0)).toBe(true);

  // Clears the default time span, so that the two given times set the range.
  const day = { TimeSpanType: '', StartTime: '2026-03-18 00:00:00', EndTime: '2026-03-18 23:59:59' };
  expect((await findOffers(day)).every((one) => one.PublishDate.startsWith('03-18'))).toBe(true);
  const cheap = (await findOffers({ SortFiled: 'PriceOrder', SortType: 'ASC' })).map((one) => one.Price);
  // Sorts a copy, because sort works in place: sorting the list itself would compare it with
  // itself and pass in any order.
  expect(cheap).toEqual([...cheap].sort((one, another) => one - another));
});

test('an offer that says little is found by what it says, and hides no other', async () => {
  signIn(platform, 'manager', 10_001);
  const headers = { cookie: 'OrvelIdentity=manager' };
  const act = `${platform.origin}/kvrp/qhgm/PageFunRouter.act?act=Store.Access.SaveResourceDetail`;
  // The session is needed to get the access; the save below carries that access in its address and
  // sends no cookie.
  const access = (await (await fetch(act, { method: 'POST', headers })).json()) as { data: string };
  const form = new URLSearchParams({ 'json[StoreId]': '1', 'json[IsPublish]': 'true' });
  // The indexes start above 0 and leave a gap, so the save has to cope with rows that don't follow
  // each other.
  for (const [index, name] of [
    [3, '样板'],
    [7, '样管'],
  ] as const) {
    // The offer gets a name and is made visible, but has no price, size or length.
    form.set(`json[Details][${index}][ProductName]`, name);
    form.set(`json[Details][${index}][IsVisible]`, 'true');
  }
  const save = `${platform.origin}/marketingstore/api/EditByTenant/SaveResourceDetail?${access.data}`;
  expect(await (await fetch(save, { method: 'POST', body: form })).json()).toMatchObject({ success: true });
  for (const find of [findOffers, findShops]) {
    // Both searches must find the new word exactly once, among the offers and among the shops.
    expect(await find({ QueryKey: '样管' })).toHaveLength(1);
    // The sparse offers must not keep the others from being found.
    expect((await find({ QueryKey: '螺纹钢' })).length).toBeGreaterThan(1);
  }
});
