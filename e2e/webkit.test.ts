/*
 * Drives the app in WebKit as an iPhone would and checks what depends on the engine: taps,
 * scrolling, text fields and the drawing of icons. The phone object finds its targets by text
 * patterns, sometimes narrowed by a selector, while the results of a sale are read from the
 * platform's books. For the icons the ordinary Chromium page serves as the model and also does the
 * measuring for both browsers.
 */
import type {} from '../platform/phone/phone-bridge';
import type { Platform } from '../platform/server';
import { SAMPLE_PASSWORD } from '../platform/world/accounts';
import { purchaseBills } from '../platform/world/purchase-bills';
import { salesBills } from '../platform/world/sales-bills';
import { stock } from '../platform/world/stock';
import { booksOf } from '../platform/world/table';
import { type Icon, ICON_SIZES, measureIcons, showIcons } from './support/icons';
import { shiftClock } from './support/test';
import { expect, PIXEL_RATIO, test, WEBKIT, type WebKitPage } from './support/webkit';

test.skip(!WEBKIT, 'WebKit is not installed');
// Gives the Chromium page the pixel ratio that is later used to measure both screenshots.
test.use({ deviceScaleFactor: PIXEL_RATIO });

/** As shares of an icon: how far its middle may be from where Chromium has it, and how much its ink may differ. */
const DRIFT = 0.05;
const INK_DIFFERENCE = 0.25;

async function logIn(phone: WebKitPage, platform: Platform): Promise<void> {
  await phone.goto(`${platform.origin}/app/?shell=ios`);
  // The anchors matter: without them the pattern would also fit the longer label tapped further
  // down, which ends in the same words.
  await phone.click('^同意$');
  await phone.run(shiftClock, platform.clockShift);
  await phone.click('账户密码登录');
  await phone.fill('登录账号', 'linhe');
  await phone.click('已阅读并同意');
  await phone.click('下一步');
  await phone.fill('^密码$', SAMPLE_PASSWORD);
  await phone.click('^登录$');
}

async function choose(phone: WebKitPage, field: string, entry: string): Promise<void> {
  // The field is matched only by its beginning, so text after the label does no harm, while the
  // entry has to match in full.
  await phone.click(`^${field}`);
  await phone.click(`^${entry}$`);
}

test('an iPhone logs in, switches tabs, filters a list, comes back from a bill, and sells', async ({
  webkit: phone,
  platform,
}) => {
  await logIn(phone, platform);

  for (const [tab, content] of [
    ['消息', 'app-msg-category .kind'],
    ['物流', 'app-order-card'],
    ['我的', 'app-my .item-media'],
    ['交易', 'app-offer-row'],
  ]) {
    await phone.click(tab);
    await phone.see(content);
  }

  await phone.click('我的采购');
  await phone.click('待审单');
  await phone.see('app-bill-card');
  await phone.click('设置筛选条件');
  await phone.fill('搜索条件', '凌霜样例带钢');
  await phone.click('^保存$');
  await phone.see('app-bill-card:first-child', '凌霜样例带钢');
  await phone.click('凌霜样例带钢', 'app-bill-card');
  await phone.see('h1, h2', '接收销售单详情');
  await phone.back();
  await phone.see('app-bill-card:first-child', '凌霜样例带钢');
  await phone.back();

  const books = booksOf(platform, 1001);
  // The numbers are copied before the sale because the books change while the test runs. A lot of
  // 10 units has to be at 8 after the sale of 2.
  const before = new Map(stock(books).map((lot) => [lot.Id, lot.UnitNumber]));
  await phone.click('^进销存$');
  await phone.click('^库存销售$');
  await choose(phone, '客户', '长桥样例建设');
  await choose(phone, '公司', '青禾本部');
  await choose(phone, '业务组', '建材一部');
  await phone.click('选择库存');
  await phone.click('^查询$');
  // The dot fits any text, so the selector alone decides what is tapped. The count in the next
  // button confirms that one lot was chosen.
  await phone.click('.', '.panel label.row');
  await phone.click('^确定（1）$');
  await phone.fill('^件数', '2');
  // A notification takes the user away before he has left the field.
  await phone.run(() => window.__phone.openNotification({ MsgRecordId: 1, UserUNID: 10001, TenantShortCode: 'qhgm' }));
  await phone.see('app-msg-category .kind');
  // The form must come back with the 2 that was typed but not yet left; the check of the saved
  // bill depends on it.
  await phone.back();
  await phone.click('^保存$');
  await phone.see('app-bill-card:first-child', '长桥样例建设');
  const [item] = salesBills(books).at(-1)!.items;
  expect(item.UnitNumber).toBe(2);
  expect(stock(books).find(({ Id }) => Id === item.StockId)!.UnitNumber).toBe(before.get(item.StockId!)! - 2);
});

test('an iPhone goes to the letter that is tapped, and shows all of a long message', async ({
  webkit: phone,
  platform,
}) => {
  await logIn(phone, platform);
  await phone.click('选择城市');
  // The order makes the list jump backwards from S to F and then forwards to M.
  for (const letter of ['S', 'F', 'M']) {
    await phone.click(`^${letter}$`);
    await expect.poll(() => phone.run(findTopSection), { intervals: [500] }).toBe(letter);
  }

  const [{ Id }] = purchaseBills(booksOf(platform, 1001));
  await phone.goto(`${platform.origin}/app/mobileh5ui/purchase-bill/tempcar/${Id}`);
  await phone.fill('短信内容', '请到青禾一号库提货，带好证件，过时不候。'.repeat(8));
  // The two heights are equal only when the field has grown to show all its text, here 160
  // characters. Any remainder would be text the user has to scroll to.
  const hidden = await phone.run(() => {
    const { scrollHeight, clientHeight } = document.querySelector('textarea')!;
    return scrollHeight - clientHeight;
  });
  expect(hidden).toBe(0);
});

/** Runs in the page: the letter below the navigation bar, once the cities that came into sight have been painted. */
async function findTopSection(): Promise<string | undefined> {
  // Waits for ten frames, one after another, before measuring, so that layout changes caused by
  // the jump can settle.
  for (let frames = 0; frames < 10; frames++) await new Promise(requestAnimationFrame);
  const { top } = document.querySelector('main')!.getBoundingClientRect();
  const sections = [...document.querySelectorAll<HTMLElement>('main section')];
  // The first section that reaches more than one pixel below the top edge wins. With the edge at
  // 44, a section ending at 44.5 is passed over and the next one is taken. Without a match the
  // result is undefined and the poll tries again.
  return sections.find((section) => section.getBoundingClientRect().bottom > top + 1)?.dataset['letter'];
}

test('an iPhone draws every icon where Chromium does', async ({ webkit: phone, page, platform }) => {
  const address = `${platform.origin}/app/mobileh5ui/loginmobile`;
  await phone.goto(address);
  await page.goto(address);
  const inWebKit = await phone.run(showIcons, ICON_SIZES);
  const inChromium = await page.evaluate(showIcons, ICON_SIZES);
  // Both pictures are measured in Chromium, so a difference comes from the drawing and not from
  // two ways of measuring.
  const measure = (picture: string, icons: Icon[]) =>
    page.evaluate(measureIcons, [picture, icons, PIXEL_RATIO] as const);
  // Their picture may come a moment later.
  await expect(async () => {
    // Both screenshots are taken anew at each attempt, because the block is repeated until it
    // passes.
    const models = await measure((await page.screenshot()).toString('base64'), inChromium);
    const drawn = await measure(await phone.screenshot(), inWebKit);
    // Icons are paired by index, so both browsers must list them in the same order. Offsets of
    // 0.03 each way give about 0.042 and pass, while 0.04 each way gives about 0.057 and fails.
    // Ink of 120 against 100 differs by 0.2 and passes; 130 does not.
    const strays = inWebKit.filter((_icon, index) => {
      const [ink, model] = [drawn[index], models[index]];
      const isInPlace = Math.hypot(ink.x - model.x, ink.y - model.y) < DRIFT;
      return !isInPlace || Math.abs(ink.amount / model.amount - 1) > INK_DIFFERENCE;
    });
    // Comparing names instead of a count makes a failure say which icons strayed.
    expect(strays.map(({ name }) => name)).toEqual([]);
  }).toPass();
});
