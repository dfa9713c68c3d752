/*
 * Checks what a bill's screen gathers from elsewhere: its contracts, its lorries with their
 * drivers and tracks, and its files as WeChat and WeCom offer them. Bills are looked up by type in
 * the platform's books, and their own `path` leads to the detail screen. Answers are refused or
 * held back on purpose, to see that a failure can be retried and that late data moves nothing.
 */
import type { Page } from '@playwright/test';
import type { Platform } from '../platform/server';
import { fullBills } from '../platform/world/full-bills';
import { booksOf } from '../platform/world/table';
import { logIn } from './support/account';
import { answerDialog, goTo, openScreen } from './support/app';
import { expect, test } from './support/test';

const billOf = (platform: Platform, type: number) =>
  fullBills(booksOf(platform, 1001)).find((one) => one.Type === type)!;
const idOf = (platform: Platform, type: number) => billOf(platform, type).Id;
const detailOf = (platform: Platform, type: number) => billOf(platform, type).path!;

/**
 * The list has to be unfolded before it is read. Comparing with a whole array also fixes order and
 * number, so a contract the user may not see would fail the test.
 */
async function expectContracts(page: Page, names: (string | RegExp)[]): Promise<void> {
  await page.getByRole('button', { name: /显示全部/ }).tap();
  await expect(page.locator('app-contract-list .names button')).toHaveText(names);
}

/**
 * A regular expression is matched against the raw text, while a plain string is compared with its
 * white space trimmed. Hence the `\s*` in front.
 */
const SIGNED = [/^\s*HT.*签署\.pdf/, /^\s*HT.*待对方签署\.docx/];
const FILES = ['补充协议.docx', '购销合同.pdf'];

test('the contracts of six kinds of bills are shown as far as the user may see them', async ({ page, platform }) => {
  // Opens the app once, and the loop then moves on inside it from bill to bill.
  await openScreen(page, detailOf(platform, 1));
  for (const type of [1, 2, 3, 4, 5, 7]) {
    await goTo(page, detailOf(platform, type));
    await expectContracts(page, [...SIGNED, ...FILES]);
  }
  for (const name of [/签署\.pdf/, '购销合同.pdf']) {
    await page.getByRole('button', { name }).tap();
    const shown = page.locator('[data-phone=in-app-browser]');
    await expect(shown).toBeVisible();
    await expect(page.getByRole('progressbar')).toHaveCount(0);
    await shown.getByRole('button', { name: '关闭' }).tap();
  }

  // One refusal is queued, so the first request fails and the tap on the retry button gets a
  // proper answer.
  platform.fail({ act: 'SellBill.ESignature.GetESignatureList', kind: 'refusal' });
  await openScreen(page, detailOf(platform, 1), 'wuxin');
  await page.getByRole('button', { name: '未能正确获取数据，点按重试' }).tap();
  await expectContracts(page, [...SIGNED, ...FILES]);
  // What is signed about purchases is none of a seller's business.
  await goTo(page, detailOf(platform, 5));
  await expectContracts(page, FILES);
});

test('no button and no row of a bill moves when its lorries, contracts and numbers come late', async ({
  page,
  platform,
}) => {
  await openScreen(page, 'home/stock');
  for (const type of [1, 3, 7]) {
    // One promise holds back the requests that match. Once it is resolved, later ones pass without
    // delay.
    let answer = (): void => {};
    const isAnswered = new Promise<void>((resolve) => (answer = resolve));
    const late =
      /VehicleNumbers\.Query|Vehicle\.Search|ListDocument|GetESignatureList|Enum\.List|QueryUserInfo|MQPurchaseBill/;
    await page.route(late, (route) => isAnswered.then(() => route.continue()));
    await goTo(page, detailOf(platform, type));
    const lorries = page.getByRole('button', { name: '派车信息' });
    // The disabled button proves that the screen stands without the late answers, so the places
    // read next are those of the early state.
    await expect(lorries).toBeDisabled();
    // Each box becomes a text such as '16,120,358,48', rounded to whole pixels, so that tiny
    // differences in the layout do not count as a move.
    const readPlaces = () =>
      page.locator('app-fold-buttons button, main .block, tbody, li, time').evaluateAll((all) =>
        all.map((one) => {
          const { x, y, width, height } = one.getBoundingClientRect();
          return [x, y, width, height].map(Math.round).join();
        }),
      );
    const places = await readPlaces();
    answer();
    await expect(lorries).toBeEnabled();
    await expect(page.locator('app-contract-list .names button')).toBeVisible();
    await expect(page.locator('app-item-lorries').first()).toContainText('样');
    // The late data may add boxes, but each early one must be found again with the same place and
    // size. The three waits above make sure that lorries and contracts have arrived before this
    // second reading.
    expect(await readPlaces()).toEqual(expect.arrayContaining(places));
    await page.unroute(late);
  }
});

test('the lorries of a bill lead to their drivers and tracks', async ({ page, platform }) => {
  await page.request.get('/app/?shell=ios');
  platform.fail({ act: 'Purchase.Vehicle.Search', kind: 'refusal' });
  await openScreen(page, `tracelist/7/${idOf(platform, 7)}/null`);
  const again = page.getByRole('button', { name: '重新加载' });
  await expect(again).toBeVisible();
  // A refused request must not look like a bill without lorries.
  await expect(page.getByText('未登记车辆运行轨迹')).toHaveCount(0);
  await again.tap();
  await expect(page.getByRole('heading', { level: 2 })).toHaveText([/^CG/, /^WL/]);
  const convoy = page.getByRole('listitem').filter({ hasText: /样A12345|样B67890|样C24680/ });
  // The third pattern is anchored at both ends: a lorry without a driver shows its number and
  // nothing else, not even an empty label.
  await expect(convoy).toHaveText([/司机甲.*15400000501/, /司机乙.*15400000502/, /^\s*样C24680\s*$/]);

  await page.getByRole('link', { name: '15400000502' }).tap();
  const calls = () => page.evaluate(() => window.__phone.calls.filter((one) => one.plugin === 'CallNumber'));
  await expect.poll(async () => (await calls()).flatMap((one) => one.args)).toContain('15400000502');
  // The next tap on the same link now meets a phone that cannot call, and the user has to be told.
  await page.evaluate(() => (window.__phone.answers.canCall = false));
  await page.getByRole('link', { name: '15400000502' }).tap();
  await answerDialog(page, '抱歉，拨号功能发生错误');

  await goTo(page, detailOf(platform, 7));
  await page.getByRole('button', { name: '样C24680' }).first().tap();
  await expect(page.getByText('暂无车辆运行轨迹')).toBeVisible();
});

test('inside WeChat and WeCom files are selected, found and added', async ({ browser, platform }) => {
  // The user agent is fixed when a context is made, so each client needs a context of its own.
  // Such a context is given the address of the platform by hand, or the relative path below would
  // lead nowhere.
  const openIn = async (userAgent: string, select: string) => {
    const context = await browser.newContext({ baseURL: platform.origin, userAgent });
    const page = await context.newPage();
    await logIn(page);
    await page.goto(`/h5/demo/files/${select}/7/${idOf(platform, 7)}`);
    await expect(page.getByRole('article').first()).toBeVisible();
    return page;
  };
  const wechat = await openIn('Mozilla/5.0 (Linux; Android 13) MicroMessenger/8.0', 'several');
  for (const name of ['购销合同.pdf', '过磅单.jpg']) await wechat.getByRole('checkbox', { name }).tap();
  await wechat.getByRole('button', { name: '选择完毕' }).tap();
  // The demo page puts the names of the chosen files into its title, which is where the result of
  // the selection can be read.
  await expect(wechat).toHaveTitle('购销合同.pdf,过磅单.jpg');
  // The type is preset, so that no list asks for it.
  await wechat.getByRole('button', { name: '上传照片' }).tap();
  await wechat.getByRole('button', { name: '拍照上传' }).tap();
  await expect(wechat.getByRole('article')).toHaveCount(9);
  await expect(wechat.getByRole('article').first()).toContainText('类型:签收单');
  await wechat.getByRole('searchbox').fill('合同');
  await wechat.getByRole('searchbox').press('Enter');
  await expect(wechat.getByRole('article')).toHaveCount(1);

  const wecom = await openIn('Mozilla/5.0 (Linux; Android 13) MicroMessenger/8.0 wxwork/4.1', 'one');
  for (const name of ['购销合同.pdf', '过磅单.jpg']) await wecom.getByRole('radio', { name }).tap();
  await wecom.getByRole('button', { name: '选择完毕' }).tap();
  // With radio buttons the second tap replaces the first, so one name is left of the two.
  await expect(wecom).toHaveTitle('过磅单.jpg');
  await expect(wecom.getByRole('button', { name: '下载' })).toHaveCount(0);
  const add = wecom.getByRole('button', { name: '上传照片' });
  await add.tap();
  await expect(wecom.getByText('授权已失效，请重新打开应用')).toBeVisible();
  // Stores a sign-in while the page stays open. The same button works directly afterwards, so the
  // client reads this entry at the tap and not just at the start.
  await wecom.evaluate(() => {
    const signIn = { corpid: 'corp', agentid: '1', timeout: '2027-01-01 00:00:00' };
    localStorage.setItem('tempbzyh_WeComLoginAuth', JSON.stringify(signIn));
  });
  await add.tap();
  await wecom.getByRole('button', { name: '拍照上传' }).tap();
  // Both clients use the same bill: eight files at first, one added in WeChat, one here.
  await expect(wecom.getByRole('article')).toHaveCount(10);
});
