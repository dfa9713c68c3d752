/*
 * Plays out what happens when a login, a company or a screen changes while a request is still
 * under way. Many tests hold an answer back, change the visit with the back button, a logout or a
 * notification, and then release the answer to see whom it reaches. The helpers put a visit into
 * such a half-finished state, and some return the held answer so that the test decides when it
 * arrives. Results are read from the screen and, for approvals, also from the platform's own
 * records.
 */
import type { Page } from '@playwright/test';
import type {} from '../platform/phone/phone-bridge';
import { exchangedBills } from '../platform/world/exchange-bills';
import { workflowProcesses } from '../platform/world/process-history';
import { DIRECT_SALE, salesBills } from '../platform/world/sales-bills';
import { booksOf } from '../platform/world/table';
import { SAMPLE_PASSWORD } from '../platform/world/accounts';
import { acceptAgreement, endLogin, fillPasswords, logIn, logInByPassword } from './support/account';
import { answerDialog, APP, goTo, openScreen } from './support/app';
import { holdAnswer } from './support/late-answers';
import { choose } from './support/sales';
import { answered, expect, test } from './support/test';

/**
 * Goes through the phone bridge, not through the browser's history.
 */
const pressBack = (page: Page): Promise<void> => page.evaluate(() => window.__phone.back());
const dialog = (page: Page) => page.getByRole('alertdialog');

async function logOut(page: Page): Promise<void> {
  await goTo(page, 'home/my');
  await page.getByRole('button', { name: '退出登录' }).tap();
  await answerDialog(page, '您确定要退出登录吗?');
}

/** At the desk. */
async function loseLogin(page: Page): Promise<void> {
  // Ending the login shows nothing by itself; the tap that follows brings up the question. The
  // tapped screen also stays the destination, so a later login lands on the bank balance.
  await endLogin(page);
  await page.getByRole('button', { name: '银行余额' }).tap();
  await answerDialog(page, '登录已失效,请重新登录');
}

/** On a slow line. */
async function refreshRights(page: Page) {
  // The hold must be in place before the tap, or the request could pass unheld. On return the
  // request has been made but not answered, and the caller has to release it.
  const rights = await holdAnswer(page, /PublicGetUserOrder/);
  await page.getByRole('button', { name: '刷新权限' }).tap();
  await answerDialog(page, '您确定要重新获取当前公司权限吗');
  await rights.isAsked;
  return rights;
}

/** What has been typed is still there. */
async function giveUpLogin(page: Page) {
  // The login is abandoned only after its request has gone out, so it is truly pending. The form
  // is left open with account and password filled in, so callers need only press the login button
  // or replace the account.
  const login = await holdAnswer(page, /LoginV2\/result/);
  await logInByPassword(page, 'linhe');
  await login.isAsked;
  await pressBack(page);
  await expect(page).toHaveURL(/\/loginmobile/);
  await page.getByRole('button', { name: '账户密码登录' }).tap();
  return login;
}

/**
 * Needs the approval to be open. It returns with the save still pending, which is what makes the
 * app speak of unfinished sending at a later logout or switch.
 */
async function agreeSlowly(page: Page) {
  await page.getByRole('button', { name: '同意', exact: true }).tap();
  await page.getByLabel('请输入处理意见').fill('按合同付款');
  const save = await holdAnswer(page, /act=PublicApp\.WF\.SaveCommAction/);
  await page.getByRole('button', { name: '保存' }).tap();
  await save.isAsked;
  return save;
}

// The first body is plain text and the second is JSON with a reason, so both kinds of refusal
// arrive in the next user's visit.
for (const [answer, body] of [
  ['refused for want of a login', '登录已超时请重新登录'],
  ['refused with a reason', '{"status":1,"message":"采购付款已由他人处理","data":null}'],
] as const) {
  test(`an agreement that is ${answer} after the next login is neither given nor told to him`, async ({
    page,
    platform,
  }) => {
    await openScreen(page, 'oa/detailv2/1');
    const save = await agreeSlowly(page);
    await pressBack(page);
    await logOut(page);
    // Choosing to stop waiting lets the logout go ahead while the save is still held.
    await answerDialog(page, '还有内容正在提交', '不再等待');
    await expect(page).toHaveURL(/\/loginmobile$/);
    await logInByPassword(page, 'zhoucang');
    await expect(page).toHaveURL(/\/home\//);

    const writes: string[] = [];
    // The listener is added after the first save has been asked for, so it records only a
    // repetition. One entry would mean that the agreement was sent again under the second user's
    // login.
    page.on('request', (request) => request.url().includes('SaveCommAction') && writes.push(request.url()));
    // Kept as text because the record lives in this process and could change in place; comparing
    // an object with itself would prove nothing.
    const before = JSON.stringify(workflowProcesses(platform).find(({ Id }) => Id === 1));
    save.answer(body);
    await goTo(page, 'home/my');
    // An absence is true at once, so the app must first have dealt with the late answer. Without
    // this wait the next check could pass too early.
    await answered(page);
    await expect(dialog(page)).toHaveCount(0);
    expect(writes).toEqual([]);
    expect(JSON.stringify(workflowProcesses(platform).find(({ Id }) => Id === 1))).toBe(before);
  });
}

test('who logs out while something is sent waits for its end, and stays to read a refusal', async ({ page }) => {
  await openScreen(page, 'oa/detailv2/1');
  const refused = await agreeSlowly(page);
  await pressBack(page);
  await logOut(page);
  await expect(dialog(page)).toContainText('还有内容正在提交');
  // The answer arrives while the waiting question is open, and its reason takes that question's
  // place. The logout is then dropped, so the user is still on his own page at the end.
  refused.answer('{"status":1,"message":"余额不足","data":null}');
  await expect(dialog(page)).toContainText('余额不足');
  await dialog(page).getByRole('button', { name: '稍后处理' }).tap();
  await expect(page).toHaveURL(/\/home\/my$/);
});

test('while another company opens nobody can touch the old screen', async ({ page, platform }) => {
  // The filter picks a bill that is not audited yet, and its delete button shows that there is
  // something to press before the switch begins.
  const bill = salesBills(booksOf(platform, 1001))
    .filter((one) => !one.IsAudit && one.SubType === DIRECT_SALE)
    .at(-1)!;
  await openScreen(page, `sales-bill/detail/${bill.Id}`);
  await expect(page.getByRole('button', { name: '删除' })).toBeVisible();
  const rights = await holdAnswer(page, /PublicGetUserOrder/);
  await openNotification(page, 'qhcc');
  await answerDialog(page, '是否切换到该公司查看');
  await rights.isAsked;
  // With the rights held, the switch is caught halfway. Back is pressed in the same state, and the
  // final address shows that it did not divert the switch.
  await expect(page.getByRole('button')).toHaveCount(0);
  await pressBack(page);
  rights.answer();
  await expect(page).toHaveURL(/\/home\/msg-category$/);
  await expect(page.getByRole('navigation', { name: '主导航' })).toBeVisible();
});

/** Once the app hears of notifications. */
async function openNotification(page: Page, TenantShortCode: string): Promise<void> {
  await page.waitForFunction(() => window.__phone.calls.some(({ call }) => call === 'setBadgeNumber'));
  // The function runs in the page and cannot see variables of the test, so the company code is
  // handed over as an argument.
  await page.evaluate(
    (code) => window.__phone.openNotification({ MsgRecordId: 1, UserUNID: 10001, TenantShortCode: code }),
    TenantShortCode,
  );
}

test('an agreement that is refused after a switch of the company is told to nobody there', async ({ page }) => {
  await openScreen(page, 'oa/detailv2/1');
  const save = await agreeSlowly(page);
  await pressBack(page);
  await openNotification(page, 'qhcc');
  await answerDialog(page, '是否切换到该公司查看');
  // Two questions come in turn: first whether to switch, then whether to go on waiting for the
  // save. Each has to be answered before the address changes.
  await answerDialog(page, '还有内容正在提交', '不再等待');
  await expect(page).toHaveURL(/\/home\/msg-category$/);
  const writes: string[] = [];
  page.on('request', (request) => request.url().includes('SaveCommAction') && writes.push(request.url()));
  save.answer('登录已超时请重新登录');
  await answered(page);
  await expect(dialog(page)).toHaveCount(0);
  expect(writes).toEqual([]);
  // Back asks about leaving the app, so no screen of the former company is left to return to.
  await pressBack(page);
  await expect(dialog(page)).toContainText('您想要退出应用吗');
});

for (const path of ['msglist/1', 'addcarno/car/add']) {
  test(`a notification of another company leads there from every screen, as from ${path}`, async ({ page }) => {
    await openScreen(page, path);
    await answered(page);
    await openNotification(page, 'qhcc');
    await answerDialog(page, '是否切换到该公司查看');
    await expect(page).toHaveURL(/\/home\/msg-category$/);
    await expect(page.getByRole('navigation', { name: '主导航' })).toBeVisible();
  });
}

test('whose login turns out to have ended while another company opens goes on there, and not at an old bill', async ({
  page,
  platform,
}) => {
  const bill = salesBills(booksOf(platform, 1001)).at(-1)!;
  await openScreen(page, `sales-bill/detail/${bill.Id}`);
  await answered(page);
  // The login ends before the notification is opened, so it is the switch itself that runs into
  // it. After the login the switch is completed, not the return to the bill.
  await endLogin(page);
  await openNotification(page, 'qhcc');
  await answerDialog(page, '是否切换到该公司查看');
  await answerDialog(page, '登录已失效,请重新登录');
  await logInByPassword(page, 'linhe');
  await expect(page).toHaveURL(/\/home\/msg-category$/);
  await goTo(page, 'home/my');
  await expect(page.getByText('青禾样例仓储加工有限公司').first()).toBeVisible();
});

test('back asks whether to leave also after a question that new rights have taken away', async ({ page }) => {
  await openScreen(page, 'home/my');
  await answered(page);
  const rights = await refreshRights(page);
  // The question is opened while the rights are held, so their arrival takes it away unanswered.
  // The second press shows that the app does not believe it to be still open.
  await pressBack(page);
  await expect(dialog(page)).toContainText('您想要退出应用吗');
  rights.answer();
  await expect(page.getByText('已获取最新权限设置')).toBeVisible();
  await expect(dialog(page)).toHaveCount(0);
  await pressBack(page);
  await expect(dialog(page)).toContainText('您想要退出应用吗');
});

test('a notification of another company leads there also when it is tapped while the rights load', async ({ page }) => {
  await openScreen(page, 'home/my');
  await answered(page);
  const rights = await refreshRights(page);
  await openNotification(page, 'qhcc');
  await answerDialog(page, '是否切换到该公司查看');
  // The switch waits for the rights already being loaded. Once they are answered it goes on
  // without another tap.
  await expect(dialog(page)).toContainText('还有内容正在提交');
  rights.answer();
  await expect(page).toHaveURL(/\/home\/msg-category$/);
});

test('a login that was given up keeps nobody waiting for it at his logout', async ({ page }) => {
  await openScreen(page, 'home/stock');
  await answered(page);
  await loseLogin(page);
  // The returned hold is ignored, so the first login stays unanswered to the end. The logout below
  // must still reach the login page without a question about unfinished sending.
  await giveUpLogin(page);
  await page.getByRole('button', { name: '登录', exact: true }).tap();
  await expect(page).toHaveURL(/\/statement\/bankbalance$/);
  await logOut(page);
  await expect(page).toHaveURL(/\/loginmobile$/);
});

test('a login that was given up does not replace a later one', async ({ page }) => {
  await acceptAgreement(page);
  await page.goto(APP);
  const first = await giveUpLogin(page);
  // Only the account is replaced; the password typed for the first login is used again.
  await page.getByRole('textbox', { name: '登录账号' }).fill('zhoucang');
  await page.getByRole('button', { name: '登录', exact: true }).tap();
  await expect(page).toHaveURL(/\/home\//);
  first.answer();
  await goTo(page, 'home/my');
  await answered(page);
  await expect(page.getByText('账号：zhoucang')).toBeVisible();
  // The reload drops what the page holds in memory, so the account shown afterwards comes from
  // what was kept. The late answer must not have overwritten that either.
  await page.reload();
  await goTo(page, 'home/my');
  await expect(page.getByText('账号：zhoucang')).toBeVisible();
});

test('an approval that is saved when the login ends goes on after the next one', async ({ page, platform }) => {
  await openScreen(page, 'oa/detailv2/1');
  await answered(page);
  await page.getByRole('button', { name: '拒绝', exact: true }).tap();
  await page.getByLabel('请输入处理意见').fill('缺少合同');
  // The login ends after the form is filled in, so the save is the request that fails. As the same
  // user logs in again, the refusal is carried out without a second press, unlike the agreement
  // that is dropped for another user.
  await endLogin(page);
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(dialog(page)).toContainText('登录已失效,请重新登录');
  await expect(page.getByRole('alert')).toHaveCount(0);
  await answerDialog(page, '登录已失效,请重新登录');
  await logInByPassword(page, 'linhe');
  await expect.poll(() => workflowProcesses(platform).find(({ Id }) => Id === 1)!.state).toBe('refused');
  // Back from the form, and from the approval that is decided now.
  await expect(page).toHaveURL(/\/home\//);
});

test('a form that opens with an ended login has all its lists after the next one', async ({ page }) => {
  await openScreen(page, 'home/stock');
  await answered(page);
  await endLogin(page);
  await page.getByRole('button', { name: '先销后进' }).tap();
  await answerDialog(page, '登录已失效,请重新登录');
  await logInByPassword(page, 'linhe');
  await expect(page).toHaveURL(/\/sales-bill\/addstock\/add$/);
  await choose(page, '公司', '青禾本部');
  // One pattern covers the ended login, a failed list and the offer to reload, so a single list
  // left unfilled by the interrupted opening would fail.
  await expect(page.getByText(/登录已失效|未能获取|重新加载/)).toHaveCount(0);
});

for (const path of ['trade-gather/sales', 'trade-gather/purchase', 'trade-sell/sales', 'trade-sell/purchase']) {
  test(`a link to a bill (${path}) leads a guest to the login, and then to the bill`, async ({ page, platform }) => {
    // For trade-gather/purchase this gives the kind purchase and the side To; trade-sell would
    // give From. The casts below only satisfy the type checker, and the real values still vary.
    const [way, kind] = path.split('/');
    const side = way === 'trade-gather' ? 'To' : 'From';
    const bill = exchangedBills(booksOf(platform, 1001), kind as 'sales', side as 'To').at(-1)!;
    await page.goto(`/h5/${path}/${bill.Id}`);
    await page.getByLabel('账号或手机号').fill('linhe');
    await page.getByLabel('密码').fill(SAMPLE_PASSWORD);
    await page.getByRole('button', { name: '登录' }).tap();
    await expect(page).toHaveURL(new RegExp(`/h5/${path}/${bill.Id}$`));
    await expect(page.getByText(bill.BillNumber).first()).toBeVisible();
  });
}

test('a notification that is tapped at the login opens after it, and none of a strange company', async ({ page }) => {
  await openScreen(page, 'home/stock');
  await openNotification(page, 'cqjs');
  await answerDialog(page, '这条消息属于您未加入的公司，无法查看');
  await expect(page).toHaveURL(/\/home\/stock$/);

  await loseLogin(page);
  // Tapped while nobody is logged in, the notification takes precedence over the bank balance
  // screen that led to the login.
  await openNotification(page, 'qhgm');
  await logInByPassword(page, 'linhe');
  await expect(page).toHaveURL(/\/home\/msg-category$/);
});

test('a tab of the web variant tells nobody else what was being sent', async ({ page, context }) => {
  await logIn(page);
  await page.goto('/h5/changepwdbyold');
  await fillPasswords(page, 'steel000');
  const save = await holdAnswer(page, /PublicModifyPwd/);
  await page.getByRole('button', { name: '保存' }).tap();
  await save.isAsked;
  // A page of the same context shares its storage with the first tab, so this login also changes
  // the user there. The first tab's password change is still pending and its refusal must not be
  // shown to him.
  await logIn(await context.newPage(), 'zhoucang');
  await answerDialog(page, '您已在另一个页面登录为周小仓，本页面已随之切换');
  save.answer('原始密码错误');
  await answered(page);
  await expect(dialog(page)).toHaveCount(0);
});
