/*
 * Ends, loses or changes logins at awkward moments and checks what the user is asked and what
 * survives. Many of the tests prepare a screen, end the login, do something that needs it, answer
 * the dialog and log in again; then the interrupted work must be there or go on. Others use two
 * tabs of one context, which share their login. Where timing matters, an answer of the platform is
 * held back and let go at a chosen point. Some results are read from the platform's own account
 * book, since the screen alone would not prove them.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../platform/account/account-book';
import { SAMPLE_PASSWORD } from '../platform/world/accounts';
import { exchangedBills } from '../platform/world/exchange-bills';
import { fullBills } from '../platform/world/full-bills';
import { booksOf } from '../platform/world/table';
import { BillType } from '../src/core/enumerations';
import { acceptAgreement, endLogin, fillPasswords, logIn, logInByPassword } from './support/account';
import { answerDialog, goTo, openScreen } from './support/app';
import { holdAnswer } from './support/late-answers';
import { choose, fillIn } from './support/sales';
import { answered, expect, test } from './support/test';

const save = (page: Page) => page.getByRole('button', { name: '保存' }).tap();

test('an ended login leads to the login, and back to what was typed', async ({ page }) => {
  await openScreen(page, 'sales-bill/inventory/add');
  await fillIn(page, '备注', '请带吊具');
  await answered(page);
  await endLogin(page);
  // This tap needs the platform, and so brings to light that the login has ended.
  await page.getByRole('button', { name: '+ 选择库存' }).tap();
  await answerDialog(page, '登录已失效,请重新登录');
  await logInByPassword(page, 'linhe');
  await expect(page).toHaveURL(/\/sales-bill\/inventory\/add$/);
  await expect(page.getByRole('textbox', { name: '备注' })).toHaveValue('请带吊具');
});

test('what was to be saved when the login ended is saved after the next one', async ({ page, platform }) => {
  await openScreen(page, 'changepwdbyold');
  await fillPasswords(page);
  await endLogin(page);
  await save(page);
  await answerDialog(page, '登录已失效,请重新登录');
  await logInByPassword(page, 'linhe');
  await expect(page.getByText('密码修改成功，请牢记您的新密码')).toBeVisible();
  // Save was tapped once, before the new login, so the changed password proves that the request
  // was carried through afterwards.
  expect(accounts(platform).named('linhe')[0].password).toBe('steel678');
});

test('what was refused for an ended login is there after the next one', async ({ page }) => {
  await openScreen(page, 'home/stock');
  await answered(page);
  await endLogin(page);
  await page.getByRole('button', { name: '银行余额' }).tap();
  await answerDialog(page, '登录已失效,请重新登录');
  await logInByPassword(page, 'linhe');
  await expect(page).toHaveURL(/\/statement\/bankbalance$/);
  await expect(page.locator('app-statement-row').first()).toBeVisible();
  // The refused statement has to load by itself, leaving no button for trying again.
  await expect(page.getByText('重新加载')).toHaveCount(0);
});

test('who agrees to open another company after his login has ended is led to the next one', async ({ page }) => {
  await openScreen(page, 'home/stock');
  await answered(page);
  await endLogin(page);
  // Holding this answer keeps the client from learning of the ended login until the question about
  // the other company is on the screen.
  const balance = await holdAnswer(page, /PageFunRouter/);
  await page.getByRole('button', { name: '银行余额' }).tap();
  await balance.isAsked;
  await page.evaluate(() =>
    window.__phone.openNotification({ MsgRecordId: 1, UserUNID: 10001, TenantShortCode: 'qhcc' }),
  );
  await expect(page.getByRole('alertdialog')).toContainText('是否切换到该公司查看');
  // The wait for the login check is set up before the held answer is let go, as the check may
  // follow at once.
  const check = page.waitForResponse(/PublicCheckLogin/);
  balance.answer();
  await check;
  // The user agrees only after the check has come back, so the company question and the end of the
  // login meet.
  await answerDialog(page, '是否切换到该公司查看');
  await answerDialog(page, '登录已失效,请重新登录');
  await logInByPassword(page, 'linhe');
  // After the login he is at the statement he had asked for before the notification came.
  await expect(page).toHaveURL(/\/statement\/bankbalance$/);
  await expect(page.locator('app-statement-row').first()).toBeVisible();
});

test('pictures that are uploaded when the login ends let their user log in, and come to the bill then', async ({
  page,
  platform,
}) => {
  // The bill is taken from the platform's own books, so its id fits the data that this test's
  // platform holds.
  const { Id } = fullBills(booksOf(platform, 1001)).find(({ Type }) => Type === BillType.PurchaseBill)!;
  await openScreen(page, `attach/7/${Id}`);
  const filter = page.getByRole('button', { name: /^类型:/ });
  await expect(filter).toHaveText('类型:全部（8个）');
  await page.getByRole('button', { name: '上传照片' }).tap();
  await page.getByRole('dialog').getByText('签收单').tap();
  // The login ends after the kind of picture is chosen and before the upload starts, so it is the
  // upload that meets it.
  await endLogin(page);
  await page.getByRole('button', { name: '从相册上传' }).tap();
  await answerDialog(page, '登录已失效,请重新登录');
  await expect(page.getByRole('progressbar')).toHaveCount(0);
  await logInByPassword(page, 'linhe');
  // Going from 8 to 10 shows that both pictures arrived, with no second tap on the upload.
  await expect(filter).toHaveText('类型:全部（10个）');
});

test('a contract that cannot be printed because the login has ended leads to the next one', async ({
  page,
  platform,
}) => {
  const bill = exchangedBills(booksOf(platform, 1001), 'sales', 'To').at(-1)!;
  await openScreen(page, `trade-gather/sales/${bill.Id}`);
  await answered(page);
  await page.getByRole('button', { name: '签约' }).tap();
  const template = page.getByRole('radio', { name: '加工合同' });
  // The templates must be on the screen before the login ends; otherwise loading them would fail
  // in place of the contract.
  await expect(template).toBeVisible();
  await endLogin(page);
  await template.tap();
  await answerDialog(page, '登录已失效,请重新登录');
  await logInByPassword(page, 'linhe');
  // The contract does not appear by itself here: after the login the failure is still reported,
  // and the user stays with the bill.
  await answerDialog(page, '获取合同内容失败');
  await expect(page).toHaveURL(/\/trade-gather\/sales\//);
});

test('a form that goes on asking after its login has ended says so once, and works after the next one', async ({
  page,
}) => {
  await openScreen(page, 'home/stock');
  await answered(page);
  await endLogin(page);
  await goTo(page, 'sales-order/addorder/add');
  await answerDialog(page, '登录已失效,请重新登录');
  await logInByPassword(page, 'linhe');
  await expect(page).toHaveURL(/\/sales-order\/addorder\/add$/);
  // Choosing a company shows that the lists of the form are filled after the new login.
  await choose(page, '公司', '青禾本部');
});

test('who logs out while the platform is asked about his login reads nothing of its end', async ({ page }) => {
  await openScreen(page, 'home/my');
  await answered(page);
  await endLogin(page);
  // Set up before the screen that leads to the check, so that the question about the login stays
  // open while the user walks away and logs out.
  const check = await holdAnswer(page, /PublicCheckLogin/);
  await goTo(page, 'msglist/1');
  await check.isAsked;
  await goTo(page, 'home/my');
  await page.getByRole('button', { name: '退出登录' }).tap();
  await answerDialog(page, '您确定要退出登录吗?');
  await expect(page).toHaveURL(/\/loginmobile$/);
  // The answer arrives when there is no user any more, and must open no dialog.
  check.answer();
  await answered(page);
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
});

test('after an ended login another user finds nothing of the last one', async ({ page }) => {
  await openScreen(page, 'changepwdbyold');
  await fillPasswords(page);
  await endLogin(page);
  await save(page);
  await answerDialog(page, '登录已失效,请重新登录');
  // Another user must not land on the password form or have the waiting change carried out for
  // him, so he starts at a home screen.
  await logInByPassword(page, 'zhoucang');
  await expect(page).toHaveURL(/\/home\//);
});

test('a lost cookie is renewed without a word while the login holds', async ({ page, platform }) => {
  await logIn(page);
  await page.goto('/h5/changepwdbyold');
  await fillPasswords(page);
  // Only the browser loses its cookie; the platform still holds the login, unlike after endLogin,
  // so no dialog is expected.
  await page.context().clearCookies();
  await save(page);
  await expect(page.getByText('密码修改成功，请牢记您的新密码')).toBeVisible();
  expect(accounts(platform).named('linhe')[0].password).toBe('steel678');
});

test('a tab follows the user and the company of another one', async ({ page, context }) => {
  await logIn(page);
  await page.goto('/h5/home/my');
  const other = await context.newPage();
  await logIn(other, 'zhoucang');
  // When the user changes, the dialog names the new user, even if the company changes with him as
  // in the next step. When only the company changes, as in the last step, it names the company.
  await answerDialog(page, '您已在另一个页面登录为周小仓，本页面已随之切换');
  await expect(page).toHaveURL(/\/h5\/home\/my$/);
  await logIn(other, 'linhe', 1002);
  await answerDialog(page, '您已在另一个页面登录为林小禾，本页面已随之切换');
  await logIn(other, 'linhe', 1001);
  await answerDialog(page, '您已在另一个页面切换到青禾样例钢铁贸易有限公司，本页面已随之切换');
});

test('a tab reads on where every guest may when its user logs out in another one', async ({ page, context }) => {
  await logIn(page);
  await page.goto('/h5/home/shop');
  await answered(page);
  // The logout happens in a second tab, so the first one learns of it without any action of its
  // own.
  await logOut(await context.newPage());
  const tab = (name: string) => page.getByRole('navigation').getByRole('button', { name });
  await tab('黄页').tap();
  await expect(page.getByText('周小仓')).toBeVisible();
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  // This tab belongs to a user, so here the login is asked for, and afterwards the same tab is
  // opened.
  await tab('我的').tap();
  await answerDialog(page, '登录已失效,请重新登录');
  await logInByPassword(page, 'linhe');
  await expect(page).toHaveURL(/\/home\/my$/);
});

/**
 * Logs out through the screen. Tabs of one context share the login, so calling this on a second
 * page ends that of the first one too.
 */
async function logOut(page: Page): Promise<void> {
  await page.goto('/h5/home/my');
  await page.getByRole('button', { name: '退出登录' }).tap();
  await answerDialog(page, '您确定要退出登录吗?');
}

test('a tab keeps what was typed when its user logs out in another one and in again', async ({ page, context }) => {
  await logIn(page);
  await page.goto('/h5/changepwdbyold');
  await fillPasswords(page);
  const other = await context.newPage();
  await logOut(other);
  const question = page.getByRole('alertdialog');
  await expect(question).toContainText('登录已失效,请重新登录');
  await logInByPassword(other, 'linhe');
  // Nobody answers the question in this tab; the login in the other one has to take it away.
  await expect(question).toHaveCount(0);
  await save(page);
  await expect(page.getByText('密码修改成功，请牢记您的新密码')).toBeVisible();
});

test('a login that is given up in one tab ends none of another one', async ({ page, context }) => {
  await acceptAgreement(page);
  await page.goto('/h5/loginmobile');
  // The first tab stays in the middle of its login, so that it can be given up after the other tab
  // has completed its own.
  const slow = await holdAnswer(page, /LoginV2\/result/);
  await logInByPassword(page, 'linhe');
  await slow.isAsked;
  const other = await context.newPage();
  await logIn(other, 'zhoucang');
  await page.evaluate(() => history.back());
  await expect(page).toHaveURL(/\/loginmobile/);
  // Loading the page afresh shows the login as it is stored now, not what the tab still had in
  // memory.
  await other.goto('/h5/home/my');
  await expect(other.getByText('账号：zhoucang')).toBeVisible();
});

// Each pair is an address open to guests and a text that proves its content was loaded.
for (const [path, shown] of [
  ['home/p2addnewfriend', '周小仓'],
  ['p2bizcard/10003/1001/n', '周小仓'],
  ['trade-shop/detail/1/1/商铺/n', '青禾样例钢铁贸易有限公司'],
]) {
  test(`an ended login asks for no new one where every guest may read, as at ${path}`, async ({ page }) => {
    await logIn(page);
    await endLogin(page);
    const check = page.waitForResponse(/PublicCheckLogin/);
    await page.goto(`/h5/${path}`);
    // The platform must have been asked about the login first, or the missing dialog would prove
    // nothing.
    await check;
    await answered(page);
    await expect(page.getByRole('alertdialog')).toHaveCount(0);
    await expect(page.getByText(shown).first()).toBeVisible();
  });
}

test('a tab that has not heard of another user yet sends nothing in his name', async ({ page, context, platform }) => {
  // Runs before the client's own scripts and, in the capturing phase, stops storage events ahead
  // of its listeners. It is added to this page alone, so the other tab works as usual.
  await page.addInitScript(() => addEventListener('storage', (event) => event.stopImmediatePropagation(), true));
  await logIn(page);
  await page.goto('/h5/changepwdbyold');
  await fillPasswords(page);
  await logIn(await context.newPage(), 'zhoucang');
  await save(page);
  await answerDialog(page, '您已在另一个页面登录为周小仓，本页面已随之切换');
  // Had the request gone out under the new login, the second user's password would have changed.
  expect(accounts(platform).named('zhoucang')[0].password).toBe(SAMPLE_PASSWORD);
});

test('rights that did not come are asked for again when a tab is tapped', async ({ page, platform }) => {
  await logIn(page);
  await page.evaluate(() => {
    const key = 'L0_LASTCOMPANYINFO_10001';
    // Emptying the stored rights keeps the client from falling back on them when the request for
    // new ones fails.
    localStorage.setItem(key, JSON.stringify({ ...JSON.parse(localStorage.getItem(key)!), orderInfo: null }));
  });
  platform.fail({ path: 'PublicGetUserOrder', kind: 'status' });
  await page.goto('/app/mobileh5ui/home/my');
  await expect(page.getByText('未能获取您的权限')).toBeVisible();
  const bar = page.getByRole('navigation', { name: '主导航' });
  // Without rights the logistics tab is missing; the tap on another tab has to bring it back.
  await expect(bar.getByRole('button', { name: '物流' })).toHaveCount(0);
  await bar.getByRole('button', { name: '消息' }).tap();
  await expect(bar.getByRole('button', { name: '物流' })).toBeVisible();
});
