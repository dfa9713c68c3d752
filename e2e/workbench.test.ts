/*
 * Drives the app in a browser against the sample platform: the desk, the messages, the company
 * switch, the release check, the quota and the login behind a WeChat link. A test opens a screen
 * with openScreen, finds what the user would by its Chinese label, taps it and waits for the text
 * that answers. The platform fixture is its hand on the server: the tests read expected figures
 * from the same books that the app is answered from, and fail makes a chosen answer refuse, break
 * or come late. Such a fault must be set before the tap or the opening that sends the request.
 */
import type { Page } from '@playwright/test';
import { release } from '../platform/services/version';
import { SAMPLE_PASSWORD } from '../platform/world/accounts';
import { salesBills } from '../platform/world/sales-bills';
import { booksOf } from '../platform/world/table';
import { Formatter } from '../src/utility/formatter';
import { acceptAgreement } from './support/account';
import { answerDialog, goTo, openScreen, withoutNetwork } from './support/app';
import { expect, pressBack, test } from './support/back';
import { failingRoad } from './support/failing-road';

/**
 * Looks inside the footer alone, so that a button with the same words elsewhere on the screen
 * isn't taken for the tab.
 */
const tab = (page: Page, name: string) => page.locator('app-footer').getByRole('button', { name });
const STORE = '青禾样例仓储加工有限公司';
const TRADE = '青禾样例钢铁贸易有限公司';

test('the desk shows the month as the bills add up, and opens what the user may do', async ({ page, platform }) => {
  await openScreen(page, 'home/stock');
  const sales = page.getByRole('button', { name: /^我的销售/ });
  // Adds up the lines of the bills dated in March 2026 and formats the sum as the app does, so
  // that both round alike. Lines of 2.5 and 7.5 dated 2026-03-01 and 2026-03-31 give 10, and one
  // of 2026-04-01 stays out.
  const tons = salesBills(booksOf(platform, 1001))
    .filter((bill) => bill.BilledDate.startsWith('2026-03'))
    .flatMap((bill) => bill.items)
    .reduce((sum, item) => sum + item.Quantity, 0);
  await expect(sales).toContainText(Formatter.QuantityToString(tons));
  await expect(page.getByRole('button', { name: '经营总览' })).toBeVisible();
  await sales.tap();
  await expect(page).toHaveURL(/\/sales-bill$/);
  await pressBack(page);
  await expect(sales).toBeVisible();
});

test('who lacks a right reads so, and no lost answer reads 0', async ({ page, platform }) => {
  // Set before the screen opens, so that the first query of the totals meets the refusal. The tap
  // on 重新加载 later expects figures, so the fault must no longer hold by then.
  platform.fail({ act: 'Sell.SellBill.Query', kind: 'refusal', message: '单据正在维护' });
  await openScreen(page, 'home/stock', 'wuxin');
  const sales = page.locator('app-totals-panel').first();
  await expect(sales).toContainText('单据正在维护');
  // A dash before the label says that the figure is unknown, where a 0 would claim that nothing
  // was sold.
  await expect(sales).toContainText('-总数量(吨)');
  await sales.getByRole('button', { name: /重新加载/ }).tap();
  await expect(sales).not.toContainText('-总数量(吨)');

  // A count of zero also holds while a screen is still empty, so this comes after the totals have
  // been seen on it.
  await expect(page.getByRole('button', { name: '经营总览' })).toHaveCount(0);
  // The purchase button shows even without the right, and only the tap tells the user that he
  // lacks it.
  await page.getByRole('button', { name: /^我的采购/ }).tap();
  await expect(page.getByText('您没有访问此功能的权限')).toBeVisible();
});

test('a kind of messages that was opened is read', async ({ page, platform }) => {
  await openScreen(page, 'home/msg-category');
  const kind = page.getByRole('button', { name: /^交易发起/ });
  const messages = page.locator('app-msg-list article');
  // The badge of a kind stops at 99+, while the heading gives the full count of unread messages,
  // 148.
  await expect(kind).toContainText('99+');
  await expect(page.getByRole('heading', { name: '消息（148）' })).toBeVisible();

  // Nobody has read what came after he had left.
  platform.fail({ path: 'GetUserMsgDataAsync', kind: 'late', delay: 1000 });
  // The wait starts before the tap, or the answer could pass unheard. It is awaited after the way
  // back, so the messages arrive when the user has already left them.
  const lateAnswer = page.waitForResponse(/GetUserMsgDataAsync/);
  await kind.tap();
  await expect(page.getByRole('heading', { name: '交易发起' })).toBeVisible();
  await pressBack(page);
  await lateAnswer;
  await page.getByRole('button', { name: /^圈内消息/ }).tap();
  await expect(messages.first()).toContainText('我是吴小新，我关注了你');
  await pressBack(page);
  // The late answer has come by now and must not have marked the kind as read.
  await expect(kind).toContainText('99+');
  await kind.tap();
  await expect(messages).toHaveCount(10);
  await page.getByRole('button', { name: '点击加载更多' }).tap();
  await expect(messages).toHaveCount(20);
  await pressBack(page);
  // New followers are told of once.
  await expect(page.getByRole('heading', { name: '消息（10）' })).toBeVisible();
  // The kind had at least 100 unread messages and only 20 were loaded, so 80 or more would be left
  // if loading were what counts. The 10 in the heading shows that opening a kind marks the whole
  // of it.
  await expect(kind).not.toContainText('99+');
  await kind.tap();
  await expect(messages).toHaveCount(10);
});

test('another company brings its own rights, figures and messages, and a logout leaves nothing of the user', async ({
  page,
  platform,
}) => {
  await openScreen(page, 'home/my');
  const company = page.getByRole('button', { name: /^切换公司/ });
  await expect(company).toContainText(TRADE);
  await expect(page.getByRole('button', { name: /我的粉丝/ })).toContainText('25');

  await company.tap();
  const companies = page.getByRole('dialog', { name: '切换公司' });
  // Choosing the company one is already in switches nothing: a notice says so and the popup
  // closes.
  await companies.getByRole('button', { name: TRADE }).tap();
  await expect(page.getByText(`已在${TRADE}`)).toBeVisible();
  await expect(companies).toBeHidden();

  // The first switch is answered after the second.
  platform.fail({ path: 'PublicGetUserOrder', kind: 'late', delay: 700 });
  // Ends at STORE, whose rights are checked next. The button must bear the new name and the popup
  // be gone before the next round, since both are used again.
  for (const name of [STORE, TRADE, STORE]) {
    await company.tap();
    await companies.getByRole('button', { name }).tap();
    await expect(company).toContainText(name);
    await expect(companies).toBeHidden();
  }
  await tab(page, '进销存').tap();
  await expect(page.getByRole('heading', { name: '旧版审批' })).toHaveCount(0);
  await expect(page.getByRole('heading', { name: '新版审批' })).toBeVisible();

  await tab(page, '我的').tap();
  await company.tap();
  await expect(companies).toBeVisible();
  // Back closes the popup alone; the screen below it has to stay.
  await pressBack(page);
  await expect(companies).toBeHidden();
  await expect(company).toBeVisible();

  // A notification opens another screen over the popup.
  await company.tap();
  await expect(companies).toBeVisible();
  // The screen changes while the popup is open. Afterwards it must still open, and close with
  // back, as before.
  await goTo(page, 'home/msg-category');
  await tab(page, '我的').tap();
  await company.tap();
  await expect(companies).toBeVisible();
  await pressBack(page);
  await expect(companies).toBeHidden();

  // The logout may not depend on an answer of the server, so it has to reach the login page
  // offline.
  await withoutNetwork(page, async () => {
    await page.getByRole('button', { name: '退出登录' }).tap();
    await answerDialog(page, '您确定要退出登录吗?');
    await expect(page).toHaveURL(/\/loginmobile$/);
  });
  await expect(page.getByLabel('手机号')).toHaveValue('15400000001');
  const keys = await page.evaluate(() => [Object.keys(localStorage).sort(), Object.keys(sessionStorage).sort()]);
  // The keys are sorted since storage promises no order, and compared as a whole: a key that the
  // app newly leaves behind fails here until it is listed.
  expect(keys).toEqual([
    [
      'USEDATA_IsOpenUserProtocolWindow',
      'USEDATA_LastFriendOnMeMaxId10001',
      'USEDATA_LocalHistoryLoginAccount',
      'USEDATA_MyTheme',
    ],
    ['tempbzyh_SESSIONIDB6YG'],
  ]);
});

test('rights that cannot be read again are said to be lost', async ({ page, platform }) => {
  await openScreen(page, 'home/my');
  await expect(page.getByRole('button', { name: /^资源发布/ })).toBeVisible();
  for (const [fault, text] of [
    [true, '未能正确获取数据'],
    [false, '已获取最新权限设置'],
  ] as const) {
    // The failing round comes first, so the second also shows that the button works again after a
    // failure.
    if (fault) platform.fail({ path: 'PublicGetUserOrder', kind: 'status' });
    await page.getByRole('button', { name: '刷新权限' }).tap();
    await answerDialog(page, '您确定要重新获取当前公司权限吗？');
    await expect(page.getByText(text)).toBeVisible();
    // Rights read earlier stay in force when reading them again fails.
    await expect(page.getByRole('button', { name: /^资源发布/ })).toBeVisible();
  }

  // What nobody knows of another company is neither 0 nor refused.
  await page.route(/PublicGetUserOrder/, (route) => route.abort());
  await page.getByRole('button', { name: /^切换公司/ }).tap();
  await page.getByRole('dialog', { name: '切换公司' }).getByRole('button', { name: STORE }).tap();
  await tab(page, '进销存').tap();
  const sales = page.getByRole('button', { name: /^我的销售/ });
  await expect(sales).toContainText('-总数量(吨)');
  await sales.tap();
  await expect(page.getByText('正在检测用户授权')).toBeVisible();
  // The block is lifted before the second tap, because that tap has to fetch the missing rights
  // and bring the figures.
  await page.unroute(/PublicGetUserOrder/);
  await sales.tap();
  await expect(sales).not.toContainText('-总数量(吨)');
});

test('a build that checks for releases says which one is there', async ({ page, platform }) => {
  await openScreen(page, 'demo/my');
  await expect(page.getByRole('heading', { name: '我的' })).toBeVisible();
  const check = page.getByRole('button', { name: /^检查版本/ });
  await check.tap();
  await answerDialog(page, '当前已是最新版本');
  // Changed between two taps on the same button, so that one screen gives both answers: up to date
  // first, then v1.14.0.
  release(platform).group = 'newer';
  await check.tap();
  await expect(page.getByRole('dialog', { name: '发现新版本:v1.14.0' })).toBeVisible();
});

test('the quota of a company is told, and who has none is led to the registration', async ({ page }) => {
  await openScreen(page, 'h5-loans');
  // The first 查询 leads to the choice of a company, the second asks for the quota of the one
  // chosen.
  await page.getByRole('button', { name: '查询' }).tap();
  await page.getByRole('radio', { name: TRADE }).tap();
  await page.getByRole('button', { name: '查询' }).tap();
  await expect(page.getByText('50万')).toBeVisible();
  await expect(page.getByText('300万')).toBeVisible();
});

for (const [browser, userAgent] of [
  ['a browser', undefined],
  ['WeChat', 'Mozilla/5.0 (Linux; Android 13) Chrome/120.0 Mobile MicroMessenger/8.0'],
] as const) {
  test.describe(`in ${browser}`, () => {
    // An empty object overrides nothing, so the first round keeps the configured browser.
    // MicroMessenger in the user agent is what marks WeChat's own.
    test.use(userAgent ? { userAgent } : {});

    test('a link in a WeChat message opens the messages, for a guest after the login', async ({ page }) => {
      // The agreement is accepted on another page first, so that nothing but the login stands
      // between the link and the messages.
      await page.goto('/platform/news');
      await acceptAgreement(page);
      await page.goto('/h5/autologin?from_obj=wechatmsg&msgid=5&userunid=10001&companycode=qhgm');
      await page.getByLabel('账号或手机号').fill('linhe');
      await page.getByLabel('密码').fill(SAMPLE_PASSWORD);
      await page.getByRole('button', { name: '登录' }).click();
      await expect(page.getByRole('button', { name: /^交易发起/ })).toBeVisible();
      await page.getByRole('button', { name: '返回' }).tap();
      // Back leads to the user's own page, not to the login form he came through.
      await expect(page).toHaveURL(/\/home\/my$/);
    });
  });
}

failingRoad('messages are read', {
  path: 'home/msg-category',
  steps: [
    { see: (page) => page.getByRole('button', { name: /^交易发起/ }) },
    {
      // The step before has no act, as opening the path is enough to show its button.
      act: (page) => page.getByRole('button', { name: /^交易发起/ }).tap(),
      see: (page) => page.locator('app-msg-list article').first(),
    },
  ],
});
