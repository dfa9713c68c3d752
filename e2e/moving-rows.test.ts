import type { Locator, Page, Route } from '@playwright/test';
import { APP, goTo } from './support/app';
import { openApprovals } from './support/approvals';
import { SCREENS } from './support/screens';
import { expect, test } from './support/test';

/** All paged lists that have more than a page in the sample world. */
const LISTS = {
  'bills of partners': [
    'app-trade-gather-sales',
    'app-trade-gather-purchase',
    'app-trade-sell-purchase',
    'app-trade-sell-sales',
  ],
  'own bills and transport': [
    'app-sales-bill',
    'app-purchase-bill',
    'app-logistics-order',
    'app-logistics-carriage',
    'app-dispatch-bill',
  ],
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

const INDEX = /((?:pidx|pageindex)\D+)(\d+)/i;
const SIZE = /((?:psize|pagesize)\D+)(\d+)/i;

/** Stands between the client and its services, which know nothing of it. */
async function serveMoving(page: Page): Promise<(hasMoved: boolean) => void> {
  let hasMoved = false;
  await page.route(/\/PageFunRouter\.act|\/api\//, async (route: Route) => {
    const request = route.request();
    const url = new URL(request.url());
    const form = new URLSearchParams(request.postData() ?? '');
    const fields = [...url.searchParams, ...form].map(([name, value]) => `${name}=${value}`).join('&');
    const [index, size] = [INDEX, SIZE].map((part) => Number(part.exec(fields)?.[2] ?? 0));
    if (!index || size < 10) return route.fallback();

    const askForAll = (values: URLSearchParams) => {
      for (const [name, value] of [...values]) {
        const field = `${name}=${value}`.replace(INDEX, '$11').replace(SIZE, '$199999');
        values.set(name, field.slice(name.length + 1));
      }
      return values.toString();
    };
    url.search = askForAll(url.searchParams);
    const response = await route.fetch({ url: url.href, postData: request.postData() ? askForAll(form) : undefined });
    const reply = await response.json();
    const isText = typeof reply.data === 'string';
    const data = isText ? JSON.parse(reply.data) : reply.data;
    const name = ['rows', 'Items'].find((one) => data[one]);
    const rows = move(groupsOf(name ? data[name] : data), hasMoved).flat();
    const own = rows.slice((index - 1) * size, index * size);
    const answer = name ? { ...data, total: rows.length, Total: rows.length, [name]: own } : own;
    await route.fulfill({ response, json: { ...reply, data: isText ? JSON.stringify(answer) : answer } });
  });
  return (isMoved) => (hasMoved = isMoved);
}

/** Taps until there is no more, and reads the rows. */
async function loadAll(list: Locator): Promise<string[]> {
  const more = list.getByRole('button', { name: '点击加载更多' });
  const end = list.getByText('没有更多数据');
  await expect(more.or(end)).toBeVisible();
  while (await more.isVisible()) {
    await more.dispatchEvent('click');
    await expect(more.or(end)).toBeVisible();
  }
  return list.locator('.list-page > *').allTextContents();
}

for (const [kind, screens] of Object.entries(LISTS)) {
  test(`rows come, go and change places between two pages, and each is there once: ${kind}`, async ({
    page,
    platform,
  }) => {
    const moveRows = await serveMoving(page);
    await openApprovals(page);
    for (const screen of screens) {
      await test.step(screen, async () => {
        moveRows(false);
        const address = SCREENS.user[screen];
        await goTo(page, (typeof address === 'string' ? address : address(platform)).replace(APP, ''));
        const list = page.locator(screen);
        const rows = list.locator('.list-page > *');
        await expect(rows.nth(9)).toBeAttached();
        const first = await rows.allTextContents();
        moveRows(true);
        const shown = await loadAll(list);
        expect(shown.length).toBeGreaterThan(first.length);
        expect(shown).not.toContain(first[1]);

        // Nothing moves any more: the list is what its service has. A new screen hears a pull only after a moment.
        await expect(async () => {
          await page.locator('.pull-to-refresh-content:visible').dispatchEvent('refresh');
          await expect.poll(() => rows.count(), { timeout: 2000 }).toBeLessThan(shown.length);
        }).toPass();
        expect(shown).toEqual(await loadAll(list));
      });
    }
  });
}
