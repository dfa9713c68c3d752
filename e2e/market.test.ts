/*
 * Walks through the market: the lists of offers and shops, the page of a shop, and the company's
 * own sheet of offers, which is edited, saved and published. The tests act on the page and often
 * compare it with the platform's data, read through visits, newestSheet and offerSheets. Faults
 * are set with platform.fail ahead of the tap they are meant for, and clockShift moves the
 * platform's time. Many tests leave a screen and come back, because what was loaded before must
 * not pass for the present state.
 */
import type { Page } from '@playwright/test';
import { expect, pressBack, test } from './support/back';
import { newestSheet, offerSheets } from '../platform/world/offers';
import { visits } from '../platform/world/visits';
import { answerDialog, goTo, openScreen } from './support/app';
import { logIn } from './support/account';
import { failingRoad } from './support/failing-road';
import { expectEach } from './support/rows';
import { swipe, tapTwice } from './support/touch';

/**
 * What the share test reads from the page: the calls made to wx, by name and options. wx may be
 * absent, and readLink then yields an empty link.
 */
interface WeChatGlobals {
  wx?: { calls: { name: string; options: { link: string } }[] };
}

const SEARCH = '如：螺纹钢 青禾 16 9';
const HOUR = 3600 * 1000;

test('after the login: waiting bills, offers and shops of the chosen city', async ({ page }) => {
  await openScreen(page, 'home/tradeshopv2/(resource:resource)');
  const offers = page.locator('app-offer-row');
  await expect(offers).toHaveCount(20);
  await expect(page.getByRole('button', { name: '点击加载更多' })).toBeVisible();

  // The number is that of both lists between which the screen behind it switches.
  const unpaid = page.getByRole('button', { name: /\d+ 待付款/ });
  // parseInt stops at the first character that is no digit, so "12 待付款" gives 12.
  const number = parseInt(await unpaid.innerText());
  await unpaid.tap();
  const counts = page.locator('.segmented .count');
  // Waits for a digit in both counts. allInnerTexts does not wait, and an empty text would turn
  // the sum into NaN. With 7 and 5 the sum is 12, which the button must have shown.
  await expect(counts).toHaveText([/\d/, /\d/]);
  const sum = (await counts.allInnerTexts()).reduce((total, text) => total + parseInt(text), 0);
  await pressBack(page);
  expect(number).toBe(sum);

  await page.getByRole('button', { name: /选择城市/ }).tap();
  // A point 10 pixels right of and below the letter's top left corner, so that the finger lands on
  // the letter and not on its edge.
  const edge = async (letter: string): Promise<[number, number]> => {
    const { x, y } = (await page.getByRole('button', { name: letter, exact: true }).boundingBox())!;
    return [x + 10, y + 10];
  };
  // Sliding along the letters has to scroll the list along: at S, 上海 comes into view.
  await swipe(page, await edge('B'), await edge('S'));
  await expect(page.getByRole('button', { name: '上海' }).last()).toBeInViewport();
  await page.getByPlaceholder('请输入城市名称').fill('没有这个市');
  await expect(page.getByText('没有找到“没有这个市”')).toBeVisible();
  // The search also takes the initials of the pinyin: sjz for 石家庄.
  await page.getByPlaceholder('请输入城市名称').fill('sjz');
  await page.getByRole('button', { name: '石家庄' }).tap();
  await expect(page.getByRole('button', { name: /选择城市/ })).toContainText('石家庄');
  // The list behind the other switch stays in the page and can hold the same text, so only the
  // visible one counts.
  await expect(page.getByText('没有更多数据').filter({ visible: true })).toBeVisible();

  await page.getByPlaceholder(SEARCH).fill('螺纹钢');
  await page.getByPlaceholder(SEARCH).press('Enter');
  await expectEach(offers, (text) => text.includes('螺纹钢'));

  // The hidden list has followed.
  await page.getByRole('button', { name: /列表/ }).tap();
  await page.getByText('商铺', { exact: true }).last().tap();
  const shops = page.locator('app-store-row');
  await expectEach(shops, (text) => text.includes('石家庄'));
  await page.getByRole('button', { name: '清空' }).tap();
  await page.getByRole('button', { name: '合同保障' }).tap();
  await expectEach(shops, (text) => text.includes('合同保障'));

  await page.getByRole('button', { name: /选择城市/ }).tap();
  // The city chosen last stands first when the chooser is opened again.
  await expect(page.locator('.cells button').first()).toHaveText('石家庄');
  await page.getByRole('button', { name: '全国' }).tap();
  await expect(shops).toHaveCount(20);
});

test('dates, orders and base prices change the offers', async ({ page }) => {
  await openScreen(page, 'home/tradeshopv2/(resource:resource)');
  const offers = page.locator('app-offer-row');
  await expect(offers).toHaveCount(20);
  // Two lists can each have a button of this name, hence the filter for the visible one. The exact
  // text keeps a longer label from being taken for the choice.
  const choose = async (control: RegExp, text: string) => {
    await page.getByRole('button', { name: control }).filter({ visible: true }).tap();
    await page.getByRole('dialog').getByText(text, { exact: true }).tap();
  };
  const readPrices = async () => {
    const texts = await offers.locator('.offer-columns > :nth-child(2)').allInnerTexts();
    // 电议 means that the price is agreed by phone. As Infinity it belongs behind all numbers, and
    // two such offers in a row still pass, since Infinity >= Infinity.
    return texts.map((text) => (text === '电议' ? Infinity : Number(text)));
  };
  const isCheapestFirst = async () => {
    const prices = await readPrices();
    // 3400, 3400, 3450 passes; 3450, 3400 does not. Fewer than two prices count as unsorted, so
    // that a list still loading cannot pass.
    return prices.length > 1 && prices.every((price, index) => index === 0 || price >= prices[index - 1]);
  };

  await choose(/发布日期/, '今日');
  await expect(page.getByText('没有更多数据').filter({ visible: true })).toBeVisible();
  await expect(offers.filter({ hasText: /\d\d-\d\d \d\d:\d\d/ }), 'of today the time is enough').toHaveCount(0);
  // Were the offers in order of price already, the sorting below would prove nothing.
  expect(await isCheapestFirst()).toBe(false);
  await choose(/排序/, '价格');
  await expect.poll(isCheapestFirst).toBe(true);
  const prices = await readPrices();
  await page.getByRole('button', { name: '基价' }).tap();
  await expect(page.getByText('基价(元/吨)')).toBeVisible();
  // Waits for other prices before looking at their order again: the old list is still sorted and
  // would pass at once.
  await expect.poll(readPrices).not.toEqual(prices);
  await expect.poll(isCheapestFirst).toBe(true);
});

test('a bill with an invoice number no longer waits for one', async ({ page }) => {
  await openScreen(page, 'home/tradeshopv2/(resource:resource)');
  const sales = page.getByRole('button', { name: '我的销售' });
  await sales.tap();
  await expect(sales).toHaveAttribute('aria-pressed', 'true');
  const waiting = page.getByRole('button', { name: /\d+ 待开票/ });
  // Read before the bill is changed, as the number to count down from: after 12, the button may
  // show 11 or 10.
  const number = parseInt(await waiting.innerText());
  await waiting.tap();
  const bills = page.locator('app-bill-card');
  await expect(bills).toHaveCount(10);
  await bills.first().tap();
  await page.getByRole('button', { name: '报发票号' }).tap();
  const prompt = page.getByRole('dialog', { name: '请填写发票号码' });
  await prompt.getByRole('textbox').fill('FP-1');
  await prompt.getByRole('button', { name: '确定' }).tap();
  await expect(page.getByText('保存发票号成功')).toBeVisible();
  await pressBack(page);
  await expect(page.getByRole('heading', { name: '我的销售（待开票）' })).toBeVisible();
  await pressBack(page);
  // Where the customer has sent an order for the same goods, that bill has the number, too.
  await expect(page.getByRole('button', { name: RegExp(`^(${number - 1}|${number - 2}) 待开票`) })).toBeVisible();
});

test("yesterday's prices are not taken for today's after midnight", async ({ page, platform }) => {
  // The page's clock is installed from the platform's after this shift, so that both start at the
  // same time. Thirteen hours bring the newest offer to 22 o'clock, shortly before midnight.
  platform.clockShift += 13 * HOUR;
  await page.clock.install({ time: platform.now() });
  await openScreen(page, 'home/transaction');
  const offer = page.locator('app-offer-row').first();
  await expect(offer).toContainText(/22:\d\d/);
  await expect(offer).not.toContainText('03-18');
  // Platform and page have separate clocks, so both go on by the same two hours. That passes
  // midnight, and the offer that showed a time alone must now show its date, too.
  platform.clockShift += 2 * HOUR;
  await page.clock.fastForward(2 * HOUR);
  await goTo(page, 'home/my');
  await goTo(page, 'home/transaction');
  await expect(offer).toContainText(/03-18 22:\d\d/);
});

test('a company without a trade ERP has the lists alone', async ({ page }) => {
  const asked: string[] = [];
  // Listens before the first screen opens, so that a request made during the start is caught as
  // well.
  page.on('request', (request) => request.url().includes('/kvrp/') && asked.push(request.url()));
  await openScreen(page, 'home/tradeshopv2/(resource:resource)', 'chendan');
  await expect(page.locator('app-offer-row')).toHaveCount(20);
  // The bare word without a number, since no count was asked for.
  await expect(page.getByRole('button', { name: '待付款' })).toHaveText('待付款');
  expect(asked).toEqual([]);
});

test('a shop shows its people and prices, and counts each look at it', async ({ page, platform }) => {
  // Counts the visits to shop 1 anew at each call, so it can be compared with the number from
  // before the first look.
  const count = () => visits(platform).filter((one) => one.Type === 1 && one.LinkId === 1).length;
  const before = count();
  await openScreen(page, 'home/tradeshopv2/(shop:shop)');
  await page.getByPlaceholder(SEARCH).fill('青禾样例钢铁');
  await page.getByPlaceholder(SEARCH).press('Enter');
  await page.getByText('青禾样例钢铁贸易有限公司').first().tap();
  await expect(page.getByText('商铺报价')).toBeVisible();
  await expect(page.getByText(`浏览:${before + 1}次`)).toBeVisible();
  expect(count()).toBe(before + 1);

  await page.getByRole('button', { name: '全部驿通' }).tap();
  const box = page.getByRole('dialog', { name: '全部驿通' });
  await expect(box.getByRole('button', { name: /吴小新/ })).toBeVisible();
  // Back closes the dialog alone; the shop beneath must still be open.
  await pressBack(page);
  await expect(box).toBeHidden();
  await expect(page.getByText('商铺报价')).toBeVisible();

  await page.getByRole('button', { name: /吴小新/ }).tap();
  await expect(page).toHaveURL(/p2bizcard\/10002\/1001\/n/);
  // Coming back from the card is a look of its own. With 4 visits before, the shop showed 5 at
  // first and shows 6 now.
  await pressBack(page);
  await expect(page.getByText(`浏览:${before + 2}次`)).toBeVisible();
});

test('a shop that was found in the list shows what it has published since', async ({ page, platform }) => {
  await openScreen(page, 'home/tradeshopv2/(shop:shop)');
  await page.getByPlaceholder(SEARCH).fill('青禾样例钢铁');
  await page.getByPlaceholder(SEARCH).press('Enter');
  const shop = page.getByText('青禾样例钢铁贸易有限公司').first();
  // Publishes past the app, straight into the platform's data. The sheet and its items are copied,
  // so the earlier sheet keeps its prices. The id comes from the price: 9001 gives 99001.
  const publish = (Price: number) => {
    const sheet = newestSheet(platform, (one) => one.StoreId === 1)!;
    const items = sheet.items.map((one) => ({ ...one, Price }));
    offerSheets(platform).push({ ...sheet, CommodityId: 90_000 + Price, items });
  };
  await shop.tap();
  await expect(page.getByText('商铺报价')).toBeVisible();
  publish(9001);
  await page.locator('app-trade-shop-detail main').dispatchEvent('refresh');
  await expect(page.getByText('9001').first()).toBeVisible();
  await pressBack(page);
  publish(9002);
  // The same row is tapped as before, but neither the list nor the first look may supply the
  // price.
  await shop.tap();
  await expect(page.getByText('9002').first()).toBeVisible();
});

test.describe('inside WeChat', () => {
  // MicroMessenger in the user agent is the mark of WeChat's browser. The setting holds within
  // this describe block.
  test.use({ userAgent: 'Mozilla/5.0 (Linux; Android 13) Chrome/120.0 Mobile MicroMessenger/8.0' });

  test('a guest finds a shop, and shares it with another one', async ({ page }) => {
    await page.goto('/h5/home/shop');
    const shops = page.locator('app-store-row');
    await expect(shops).toHaveCount(20);
    // The slash and the brackets are the point: a slash put into an address unescaped would split
    // the name. The shared link has to bring the whole name back.
    await page.getByPlaceholder(SEARCH).fill('(城北)/板材');
    await page.getByPlaceholder(SEARCH).press('Enter');
    await expect(shops).toHaveCount(1);
    await shops.tap();
    const name = page.getByRole('heading', { level: 1 });
    await expect(name).toContainText('(城北)/板材');

    const readLink = () =>
      page.evaluate(() => {
        // The last call counts, as the page may set its share data more than once. Until there is
        // one the link is empty, and the poll below goes on.
        const { calls = [] } = (window as unknown as WeChatGlobals).wx ?? {};
        return calls.filter((call) => call.name === 'updateAppMessageShareData').at(-1)?.options.link ?? '';
      });
    await expect.poll(readLink).toContain('/trade-shop/detail/');
    await page.goto(await readLink());
    await expect(name).toContainText('(城北)/板材');
    await expect(page.getByText('商铺报价')).toBeVisible();
  });
});

test('own offers are written, saved and published', async ({ page, platform }) => {
  // Collected from before the first screen, so that the check near the end covers saving and
  // publishing, too.
  const log: string[] = [];
  page.on('console', (message) => log.push(message.text()));
  await openScreen(page, 'resource-publish', 'wuxin');
  const rows = page.locator('section.row');
  await expect(rows.first()).toBeVisible();
  // count does not wait, hence the wait for the first row before it.
  const known = await rows.count();

  await page.getByRole('button', { name: '新建资源' }).tap();
  await expect(page.getByPlaceholder('请选择或输入材质')).toHaveValue('HRB400E');
  await page.getByRole('button', { name: '选择规格' }).tap();
  await page.getByText('Φ20', { exact: true }).last().tap();
  await expect(page.getByPlaceholder('请选择或输入规格')).toHaveValue('Φ20');
  await page.getByPlaceholder('请选择或输入产地').fill('自己的钢厂');
  await page.getByPlaceholder('请输入价格').fill('3400');
  await page.getByRole('button', { name: '新建', exact: true }).tap();
  await expect(rows).toHaveCount(known + 1);
  await pressBack(page);

  await rows.first().getByRole('button', { name: '可见' }).tap();
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(page.getByText('保存成功')).toBeVisible();
  // Remembers the goods of the row just hidden, which the shop's page must not show at the end.
  const hidden = await rows.first().locator('.goods').innerText();

  const publish = async () => {
    await page.getByRole('button', { name: '发布' }).tap();
    await answerDialog(page, '您确定要发布全部可见资源吗？');
  };
  // A sheet that was saved but not published has no PublishDate and is left out.
  const published = () => offerSheets(platform).filter((one) => one.StoreId === 1 && one.PublishDate).length;
  const before = published();
  // Either of the two requests is refused once. After both rounds the rows must still be there and
  // nothing may have been published.
  for (const fault of [{ act: 'Store.Access.SaveResourceDetail' }, { path: 'EditByTenant/SaveResourceDetail' }]) {
    platform.fail({ ...fault, kind: 'refusal' });
    await publish();
    await expect(page.getByText('发布失败')).toBeVisible();
    // The message has to go before the next round, which would otherwise find the old one and pass
    // too early.
    await expect(page.getByText('发布失败')).toBeHidden();
  }
  await expect(rows).toHaveCount(known + 1);
  expect(published()).toBe(before);
  await publish();
  await expect(page.getByText('资源已发布成功')).toBeVisible();
  expect(published()).toBe(before + 1);
  await page.getByRole('button', { name: '取消' }).tap();
  const sheet = newestSheet(platform, (one) => one.StoreId === 1)!;
  expect(sheet).toMatchObject({ PublishBy: 10002, items: { length: known + 1 } });
  // The hidden row goes out with the sheet, but marked as not visible.
  expect(sheet.items[0].IsVisible).toBe(false);
  expect(log.join()).not.toContain('tk=');

  await goTo(page, 'trade-shop/detail/1/null/青禾/null');
  await expect(page.getByText('自己的钢厂')).toBeVisible();
  await expect(page.getByText(hidden, { exact: true })).toHaveCount(0);
});

test('nobody publishes the old prices over those that a colleague has just made', async ({
  page,
  platform,
  openOtherPhone,
}) => {
  const rows = page.locator('section.row');
  const price = rows.first().locator('.amount');
  const publish = async (phone: Page) => {
    await phone.getByRole('button', { name: '发布' }).tap();
    await answerDialog(phone, '您确定要发布全部可见资源吗？');
  };
  const published = () => newestSheet(platform, (one) => one.StoreId === 1)!;
  await openScreen(page, 'resource-publish', 'wuxin');
  const old = Number(await price.innerText());

  // The first phone has read its list by now, so it holds old prices as soon as the colleague
  // publishes.
  const colleague = await openOtherPhone();
  await openScreen(colleague, 'resource-publish', 'wuxin');
  await colleague.locator('section.row').first().waitFor();
  await colleague.getByRole('textbox', { name: '金额' }).fill('+50');
  // An impatient second tap raises nothing twice.
  await tapTwice(colleague.getByRole('button', { name: '确认' }));
  await publish(colleague);
  await expect(colleague.getByText('资源已发布成功')).toBeVisible();
  const raised = published();
  // From 3400 this is 3450; 3500 would mean that the second tap counted as well.
  expect(raised.items[0].Price).toBe(old + 50);

  const hide = rows.first().getByRole('button', { name: '可见', exact: true });
  await hide.tap();
  await publish(page);
  await answerDialog(page, '已有人修改过资源清单', '取消');
  // toBe asks for the very same object, so even a new sheet with equal content would fail.
  expect(published()).toBe(raised);
  await publish(page);
  await answerDialog(page, '已有人修改过资源清单', '读取最新清单');
  await expect(price).toHaveText(String(old + 50));
  // Reading the latest list has replaced the own changes, so the row has to be hidden once more.
  await hide.tap();

  // The answer is lost, though all is done: the own list is no colleague's.
  platform.fail({ path: 'EditByTenant/SaveResourceDetail', kind: 'lost' });
  await publish(page);
  await answerDialog(page, '可能已经提交');
  expect(published().items[0]).toMatchObject({ Price: old + 50, IsVisible: false });
  // Another change and a save: had the app taken its own sheet for a colleague's, the warning
  // would come instead of 保存成功.
  await rows.nth(1).getByRole('button', { name: '可见', exact: true }).tap();
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(page.getByText('保存成功')).toBeVisible();
});

test('offers that are refused after the user has left are there when he comes back', async ({ page, platform }) => {
  await openScreen(page, 'home/my', 'wuxin');
  await goTo(page, 'resource-publish');
  const price = page.locator('section.row .amount').first();
  const old = Number(await price.innerText());
  const amount = page.getByRole('textbox', { name: '金额' });
  // The space makes the amount invalid. It must be refused, not read as 5 or 50, and the price may
  // rise only by the valid +50 that follows.
  await amount.fill('+5 0');
  await page.getByRole('button', { name: '确认' }).tap();
  await expect(page.getByText('金额“+5 0”不是有效数字')).toBeVisible();
  await amount.fill('+50');
  await page.getByRole('button', { name: '确认' }).tap();
  // The first request is answered late, which leaves time to go away; the second is refused once
  // the user is gone.
  platform.fail({ act: 'Store.Access.SaveResourceDetail', kind: 'late', delay: 1500 });
  platform.fail({ path: 'EditByTenant/SaveResourceDetail', kind: 'refusal' });
  // Started before the tap and awaited after it, since a request sent in between would be missed.
  const isSent = page.waitForRequest(/Store\.Access\.SaveResourceDetail/);
  await page.getByRole('button', { name: '保存' }).tap();
  await isSent;
  await pressBack(page);
  await expect(price).toBeHidden();
  // The dialog has to reach the user on another screen and lead him back to the raised price, not
  // to the one the platform still has.
  await answerDialog(page, '保存失败', '返回修改');
  await expect(price).toHaveText(String(old + 50));
});

test('own offers that could not be read are no empty list', async ({ page, platform }) => {
  platform.fail({ path: 'EditByTenant/GetLastResourceDetail', kind: 'refusal' });
  await openScreen(page, 'resource-publish', 'wuxin');
  const reload = page.getByRole('button', { name: '重新加载' });
  await expect(reload).toBeVisible();
  await expect(page.getByText('点我添加第一条资源')).toBeHidden();
  await reload.tap();
  await expect(page.locator('section.row').first()).toBeVisible();

  await page.getByRole('button', { name: '编辑' }).first().tap();
  // A lenient reading such as parseInt would make 3 of "3 385", so the text as typed has to be
  // refused.
  for (const [text, objection] of [
    ['-100', '价格“-100”不能小于0'],
    ['3 385', '价格“3 385”不是有效数字'],
  ]) {
    await page.getByPlaceholder('请输入价格').fill(text);
    await page.getByRole('button', { name: '保存' }).last().tap();
    await expect(page.getByText(objection)).toBeVisible();
  }
});

test('a company without a shop is given the number to call', async ({ page }) => {
  await logIn(page, 'linhe', 1002);
  await page.goto('/app/mobileh5ui/');
  await page.waitForURL(/\/home\//);
  await goTo(page, 'resource-publish');
  await answerDialog(page, '您尚未开通商铺', '取消');
  // Cancelling leaves the screen open, but without a shop publishing must still be stopped.
  await page.getByRole('button', { name: '发布' }).tap();
  await answerDialog(page, '请选择店铺');
});

failingRoad('own offers are saved', {
  path: 'resource-publish',
  user: 'wuxin',
  steps: [
    { see: (page) => page.locator('section.row').first() },
    {
      act: (page) => page.getByRole('button', { name: '保存' }).tap(),
      see: (page) => page.getByText('保存成功'),
      // PublishDate null marks a sheet that was saved and not published.
      isDone: (platform) => offerSheets(platform).some((one) => one.PublishDate === null),
    },
  ],
});
