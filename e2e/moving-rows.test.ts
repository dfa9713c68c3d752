import type { APIResponse, Locator, Page, Route } from '@playwright/test';
import { APP, goTo, openScreen } from './support/app';
import { openApprovals } from './support/approvals';
import { SCREENS } from './support/screens';
import { expect, test } from './support/test';

/** All paged lists that have more than a page in the sample world. */
const LISTS = {
  'received bills': ['app-trade-gather-sales', 'app-trade-gather-purchase'],
  'sent bills': ['app-trade-sell-purchase', 'app-trade-sell-sales'],
  'own bills': ['app-sales-bill', 'app-purchase-bill'],
  transport: ['app-logistics-order', 'app-logistics-carriage', 'app-dispatch-bill'],
  reports: [
    'app-statement-profit',
    'app-statement-income',
    'app-statement-expend',
    'app-statement-bankbalance',
    'app-cockpit-project',
    'app-cockpit-business',
  ],
  'approvals and messages': ['app-oa-pending', 'app-oa-completed', 'app-oa-all', 'app-msg-list'],
  'shops, offers and people': [
    'app-trade-shopv2-shop',
    'app-trade-shopv2-resource',
    'app-p2-iaddfriend',
    'app-p2-friendaddme',
    'app-p2-addnewfriend',
    'tranck-list',
  ],
};

type Row = { Id?: number };

/** Several rows may be one bill. */
function groupsOf(rows: Row[]): Row[][] {
  const groups: Row[][] = [];
  for (const row of rows) {
    const last = groups.at(-1);
    if (last && row.Id !== undefined && last[0].Id === row.Id) last.push(row);
    else groups.push([row]);
  }
  return groups;
}

/** One leaves, another comes, and a third and the last but one change places: where the first page ends, all looks alike. */
function move([falls, leaves, ...rest]: Row[][], hasMoved: boolean): Row[][] {
  const [comes] = rest.splice(3, 1);
  if (!hasMoved) return [falls, leaves, ...rest];
  const [rises] = rest.splice(-2, 1);
  return [rises, comes, ...rest, falls];
}

/** More than come at once, and few enough not to wait for the end of a long list a second time. */
const MANY = 50;

const INDEX = /((?:pidx|pageindex)\D+)(\d+)/i;
const SIZE = /((?:psize|pagesize)\D+)(\d+)/i;

/** Stands between the client and its services, which know nothing of it. */
async function standBetween(page: Page): Promise<{ hasMoved: boolean; mostAtOnce: number }> {
  const service = { hasMoved: false, mostAtOnce: Infinity };
  /** What the real service has for each query. */
  const known = new Map<string, Promise<APIResponse>>();
  await page.route(/\/PageFunRouter\.act|\/api\//, async (route: Route) => {
    const request = route.request();
    const url = new URL(request.url());
    const form = new URLSearchParams(request.postData() ?? '');
    const fields = [...url.searchParams, ...form].map(([name, value]) => `${name}=${value}`).join('&');
    const [index, size] = [INDEX, SIZE].map((part) => Number(part.exec(fields)?.[2] ?? 0));
    const isLookup = index === 1 && size < 10;
    if (!index || isLookup) return route.fallback();

    const askForAll = (values: URLSearchParams) => {
      for (const [name, value] of [...values]) {
        const field = `${name}=${value}`.replace(INDEX, '$11').replace(SIZE, '$199999');
        values.set(name, field.slice(name.length + 1));
      }
      return values.toString();
    };
    url.search = askForAll(url.searchParams);
    const postData = request.postData() ? askForAll(form) : undefined;
    form.delete('sn');
    const query = `${url.href} ${form}`;
    if (!known.has(query)) known.set(query, route.fetch({ url: url.href, postData }));
    const response = await known.get(query)!;
    const reply = await response.json();
    const isText = typeof reply.data === 'string';
    const data = isText ? JSON.parse(reply.data) : reply.data;
    const name = ['rows', 'Items'].find((one) => data[one]);
    const rows = move(groupsOf(name ? data[name] : data), service.hasMoved).flat();
    const start = (index - 1) * size;
    const own = rows.slice(start, start + Math.min(size, service.mostAtOnce));
    const answer = name ? { ...data, total: rows.length, Total: rows.length, [name]: own } : own;
    await route.fulfill({ response, json: { ...reply, data: isText ? JSON.stringify(answer) : answer } });
  });
  return service;
}

/** Taps until there are so many rows, or no more, and reads them. */
async function loadRows(list: Locator, count = Infinity): Promise<string[]> {
  const rows = list.locator('.list-page > *');
  const more = list.getByRole('button', { name: '点击加载更多' });
  const end = list.getByText('没有更多数据');
  await expect(more.or(end)).toBeVisible();
  while ((await more.isVisible()) && (await rows.count()) < count) {
    await more.dispatchEvent('click');
    await expect(more.or(end)).toBeVisible();
  }
  return rows.allTextContents();
}

for (const [kind, screens] of Object.entries(LISTS)) {
  test(`each row is there once, though rows move between two pages, and few come at once: ${kind}`, async ({
    page,
    platform,
  }) => {
    test.slow();
    const service = await standBetween(page);
    await openApprovals(page);
    for (const screen of screens) {
      await test.step(screen, async () => {
        Object.assign(service, { hasMoved: false, mostAtOnce: Infinity });
        const address = SCREENS.user[screen];
        await goTo(page, (typeof address === 'string' ? address : address(platform)).replace(APP, ''));
        const list = page.locator(screen);
        const rows = list.locator('.list-page > *');
        await expect(rows.nth(9)).toBeAttached();
        const first = await rows.allTextContents();
        service.hasMoved = true;
        const shown = await loadRows(list);
        expect(shown.length).toBeGreaterThan(first.length);
        expect(shown).not.toContain(first[1]);

        // Nothing moves any more: the list is what its service has, also when that gives no more than a page at once. A new
        // screen hears a pull only after a moment.
        service.mostAtOnce = 20;
        await expect(async () => {
          await page.locator('.pull-to-refresh-content:visible').dispatchEvent('refresh');
          await expect.poll(() => rows.count(), { timeout: 2000 }).toBeLessThan(shown.length);
        }).toPass();
        const again = await loadRows(list, MANY);
        expect(again.length).toBeGreaterThanOrEqual(Math.min(shown.length, MANY));
        expect(again).toEqual(shown.slice(0, again.length));
      });
    }
  });
}

test('the stock for a sale goes on, though few lots come at once', async ({ page }) => {
  const service = await standBetween(page);
  service.mostAtOnce = 20;
  await openScreen(page, 'sales-bill/inventory/add');
  await page.getByRole('button', { name: '+ 选择库存' }).tap();
  for (const count of [20, 40, 60]) {
    await expect(page.locator('.panel label.row')).toHaveCount(count);
    await page.getByRole('button', { name: '点击加载更多' }).tap();
  }
});
