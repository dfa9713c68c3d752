/*
 * Drives the form that sends a driver an SMS about a purchase bill, through sends that are
 * refused, lost, held back or cancelled. Requests are intercepted in the browser, so the tests
 * decide when an answer arrives, while bills and sent messages are read from the simulated
 * platform. In each test the proposed text has to be there before anything is typed or sent.
 */
import type { Page, Route } from '@playwright/test';
import { smsBox } from '../platform/account/sms';
import { purchaseBills } from '../platform/world/purchase-bills';
import { booksOf } from '../platform/world/table';
import { answerDialog, openScreen } from './support/app';
import { expect, test } from './support/test';

const SEND = /act=Sell\.SellBill\.Send\.Message/;

/** Holds the message back until the test lets it go. */
async function holdMessage(page: Page) {
  let letGo = () => {};
  const gate = new Promise<void>((resolve) => (letGo = resolve));
  // The executor of a promise runs at once, so letGo is already the resolver when it is copied
  // into this object.
  const held = { count: 0, letGo };
  await page.route(SEND, async (route) => {
    // Counted before the wait, so a second request would show even while the first is still held.
    held.count += 1;
    await gate;
    await route.continue();
  });
  return held;
}

test('a form sends once, keeps what was typed whatever comes back, and says what may have happened', async ({
  page,
}) => {
  await openScreen(page, 'purchase-bill/detail/100');
  await page.getByRole('button', { name: '临调车' }).tap();
  const [phone, text] = [
    page.getByRole('textbox', { name: '手机号' }),
    page.getByRole('textbox', { name: '短信内容' }),
  ];
  const save = page.getByRole('button', { name: '保存' });
  const answer = async (message: string | RegExp) => {
    const dialog = page.getByRole('alertdialog');
    await expect(dialog).toContainText(message);
    await dialog.getByRole('button').tap();
    await expect(dialog).toHaveCount(0);
  };
  await expect(text).toHaveValue(/提货/);

  // Blanks alone count as no text.
  await text.fill('   ');
  await save.tap();
  await answer('必须填写短信内容');
  await text.fill('请到一号库提货');
  await phone.fill('123');
  await save.tap();
  await answer('操作失败：司机手机号不正确');
  await expect(text).toHaveValue('请到一号库提货');

  await phone.fill('15400000501');
  // The ERP has sent the message, and the answer is lost.
  const lose = async (route: Route) => {
    // The request really reaches the server; only the page is told that the connection broke. That
    // is why the next save has to ask before it sends again.
    await route.fetch();
    await route.abort('connectionreset');
  };
  await page.route(SEND, lose, { times: 1 });
  await save.tap();
  await answer('可能已经提交');
  await expect(text).toHaveValue('请到一号库提货');

  const message = await holdMessage(page);
  await save.tap();
  await answerDialog(page, '仍要再次提交吗');
  await expect(page.getByLabel('正在提交')).toBeVisible();
  // Impatience sends nothing twice.
  await page.getByLabel('正在提交').click({ force: true });
  message.letGo();
  await expect(page.getByText('采购单详情')).toBeVisible();
  // One, although an earlier send was lost: that one was caught by the other route, which served a
  // single request.
  expect(message.count).toBe(1);
});

test('a form that was left while it was sent leaves no further screen', async ({ page }) => {
  await openScreen(page, 'purchase-bill');
  await page.locator('app-bill-card').first().tap();
  await page.getByRole('button', { name: '临调车' }).tap();
  await expect(page.getByRole('textbox', { name: '短信内容' })).toHaveValue(/提货/);
  const message = await holdMessage(page);
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(page.getByLabel('正在提交')).toBeVisible();
  await page.getByRole('button', { name: '返回' }).tap();
  await expect(page.getByText('采购单详情')).toBeVisible();
  message.letGo();
  await expect(page.getByText('发送已成功')).toBeVisible();
  // The heading is checked again only after the notice has come and gone, so a late change of
  // screen would be noticed.
  await expect(page.getByText('发送已成功')).toHaveCount(0);
  await expect(page.getByText('采购单详情')).toBeVisible();
});

test('a proposed message that is too long for the driver goes out only to who knows where it ends', async ({
  page,
  platform,
}) => {
  const bill = purchaseBills(booksOf(platform, 1001)).find((one) => one.items.length > 4)!;
  // The arguments are spread before the push, so five items become fifteen.
  bill.items.push(...bill.items, ...bill.items);
  await openScreen(page, `purchase-bill/tempcar/${bill.Id}`);
  const text = page.getByRole('textbox', { name: '短信内容' });
  await expect(text).toHaveValue(/提货/);
  const proposed = await text.inputValue();
  expect(proposed.length).toBeGreaterThan(200);
  const save = page.getByRole('button', { name: '保存' });
  const sent = smsBox(platform).texts.length;
  await save.tap();
  // The question quotes the last 12 of the first 200 characters, from 188 up to 200.
  await answerDialog(page, `到“${proposed.slice(188, 200)}”为止`, '取消');
  expect(smsBox(platform).texts).toHaveLength(sent);
  await expect(text).toHaveValue(proposed);
  await text.fill('请到一号库提货，明细见短信');
  await save.tap();
  await expect(page.getByText('发送已成功')).toBeVisible();
});
