/*
 * Checks quick and repeated touches: a second tap must not hit what the first has just brought up,
 * a step back must not lose a save, and controls meant for repeated use must hear both taps. The
 * pattern is to tap twice, then to show that the next form, dialog or panel stands open and
 * untouched. Where a stray tap could change data, the platform's accounts, processes or orders are
 * read as well, since the screen alone would not prove it.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../platform/account/account-book';
import { exchangedBills } from '../platform/world/exchange-bills';
import { fleetOrders } from '../platform/world/fleet-orders';
import { booksOf } from '../platform/world/table';
import { fillPasswords, logIn } from './support/account';
import { answerDialog, goTo, openScreen } from './support/app';
import { findWaiting, openApprovals, rows } from './support/approvals';
import { expect, test } from './support/test';
import { swipe, tapTwice, thumbOn } from './support/touch';

/**
 * With a text the whole name must match, so that 保存 does not find 保存提交. For a pattern exact has no
 * effect.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

test('agreeing with two taps decides nothing before its form is seen', async ({ page, platform }) => {
  const process = findWaiting(platform, '采购付款申请');
  await openApprovals(page);
  await rows(page).filter({ hasText: process.Name }).tap();
  // Typing an opinion proves that the form is open, and going back leaves the process undecided
  // for the next round.
  for (const decision of ['同意', '拒绝']) {
    await tapTwice(button(page, decision));
    await page.getByLabel('请输入处理意见').fill('先看合同');
    await button(page, '返回').tap();
  }
  await expect(button(page, '同意')).toBeVisible();
  expect(process.state).toBe('running');
});

test('two taps on 签约 make no contract from the template that comes up there', async ({ page, platform }) => {
  const [bill] = exchangedBills(booksOf(platform, 1001), 'sales', 'To');
  await openScreen(page, `trade-gather/sales/${bill.Id}`);
  await tapTwice(button(page, '签约'));
  const templates = page.getByRole('dialog');
  // The dialog must still be waiting for a choice; the contract is made from the template picked
  // here.
  await templates.getByRole('radio', { name: '加工合同' }).tap();
  await expect(page.getByText('生成合同成功')).toBeVisible();
});

test('two taps on one answer leave the next question open', async ({ page, platform }) => {
  await openScreen(page, 'unregister');
  await button(page, '同意须知并注销账号').tap();
  await answerDialog(page, '您已同意须知并确定注销账号吗?', '我同意');
  await tapTwice(button(page, '我已知晓'));
  // The last question is still there to be cancelled. Had the second tap answered it, the account
  // would be gone from the count below.
  await answerDialog(page, '我们将开始注销您的账号：linhe', '取消');
  expect(accounts(platform).named('linhe')).toHaveLength(1);
});

test('two taps on 切换公司 open no other books', async ({ page }) => {
  await openScreen(page, 'home/my');
  const company = button(page, /^切换公司/);
  await tapTwice(company);
  await page.getByRole('dialog', { name: '切换公司' }).getByRole('button', { name: '返回' }).tap();
  await expect(company).toContainText('钢铁贸易');
});

test('two taps that save a new lorry report it to no order', async ({ page, platform }) => {
  const order = fleetOrders(booksOf(platform, 1001)).at(-1)!;
  // A snapshot as text, because the order is a live object and would otherwise be compared with
  // itself.
  const before = JSON.stringify(order);
  await openScreen(page, `logistics-carriage/detail/${order.Id}`);
  await button(page, '报车号').tap();
  await button(page, '+新增').tap();
  for (const [name, text] of [
    ['车号', '样C00009'],
    ['司机', '司机新'],
    ['手机号', '15400009999'],
  ]) {
    await page.getByRole('textbox', { name }).fill(text);
  }
  await tapTwice(button(page, '保存'));
  // Saving leads back to the list with the new lorry. Reporting it takes this tap of its own and
  // then an answer in the dialog, so the order is still unchanged at the end.
  await button(page, /^车号.*样C00009/).tap();
  await expect(page.getByRole('dialog')).toBeVisible();
  expect(JSON.stringify(order)).toBe(before);
});

test('two taps open a panel, and nothing in it', async ({ page }) => {
  await openScreen(page, 'sales-bill');
  await tapTwice(button(page, '设置筛选条件'));
  await page.getByRole('dialog', { name: '筛选条件' }).getByRole('button', { name: '重置' }).tap();
  // The filter panel itself is the one dialog; a second would have been opened by the stray tap.
  await expect(page.getByRole('dialog')).toHaveCount(1);
});

test('what is saved just before the step back is sent, and its end is told', async ({ page, platform }) => {
  // Runs under both addresses, with the phone's back signal for one and the browser's history for
  // the other.
  for (const [variant, back] of [
    ['/app/mobileh5ui', () => page.evaluate(() => window.__phone.back())],
    ['/h5', () => page.goBack()],
  ] as const) {
    // The first round changes the password, so the second needs the accounts as they were.
    platform.reset();
    await logIn(page);
    await page.goto(`${variant}/home/my`);
    await button(page, '修改密码').tap();
    await button(page, '用原始密码修改').tap();
    await fillPasswords(page);
    // The finger is made ready beforehand, so that nothing slow lies between the tap and the step
    // back.
    const tap = await thumbOn(button(page, '保存'));
    await tap();
    await back();
    await expect(page.getByText('密码修改成功')).toBeVisible();
    expect(accounts(platform).named('linhe')[0].password).toBe('steel678');
  }
});

test('back right after a tap on a row stays at the list', async ({ page }) => {
  // The desk comes first so that it lies beneath the list in the history, and a step back too many
  // would end there.
  await openScreen(page, 'home/stock');
  await goTo(page, 'sales-bill');
  const row = page.locator('app-sales-bill .list-page > *').first();
  const tap = await thumbOn(row);
  await page.evaluate(() => addEventListener('touchend', () => setTimeout(() => window.__phone.back(), 60), true));
  await tap();
  await button(page, '设置筛选条件').tap();
  await expect(page.getByRole('dialog', { name: '筛选条件' })).toBeVisible();
});

test('who taps the same control of an offer again is heard each time', async ({ page }) => {
  await openScreen(page, 'resource-publish', 'wuxin');
  const offer = page.locator('section.row').first();
  const copies = button(page, '复制');
  await expect(copies.first()).toBeVisible();
  const count = await copies.count();
  // Two taps that both count bring a switch back to where it stood, so the checkbox ends checked
  // and the offer visible. Copying adds up instead: two taps make two more copies.
  for (const [control, ends] of [
    [offer.getByRole('checkbox'), () => expect(offer.getByRole('checkbox')).toBeChecked()],
    [offer.getByRole('button', { name: /可见/ }), () => expect(button(page, '不可见')).toHaveCount(0)],
    [copies.first(), () => expect(copies).toHaveCount(count + 2)],
  ] as const) {
    await tapTwice(control);
    await ends();
  }
});

test('a city is chosen at once where a finger has stopped the gliding list', async ({ page }) => {
  await openScreen(page, 'home/tradeshopv2');
  await button(page, /^选择城市/).tap();
  await page.locator('main section button').nth(50).waitFor();
  await swipe(page, [195, 650], [195, 250]);
  await page.evaluate(() => {
    const list = document.querySelector('main.content')!;
    const city = list.querySelectorAll('section button')[100];
    // Infinity stays Infinity when decremented, so the list glides 20 pixels a frame until a
    // finger sets the counter to 4. Three more frames glide, the fourth puts the city at 400 from
    // the top, and the class follows 200 ms after the next frame.
    let frames = Infinity;
    const glide = () => {
      if (frames-- > 0) requestAnimationFrame(glide);
      else setTimeout(() => list.classList.add('at-rest'), 200);
      list.scrollTop += frames > 0 ? 20 : city.getBoundingClientRect().top - 400;
    };
    // It rests a moment after the finger is down.
    addEventListener('pointerdown', () => (frames = 4), { once: true, capture: true });
    glide();
  });
  // The first tap stops the list. The second, at the same spot, falls 20 pixels below the city's
  // upper edge and must choose it.
  await page.touchscreen.tap(195, 420);
  await expect(page.locator('.at-rest')).toBeVisible();
  await page.touchscreen.tap(195, 420);
  await expect(page).not.toHaveURL(/\/city\//);
});
