/*
 * Plays signing for goods, deleting a sale and reporting a lorry through the screens, and checks
 * the outcome in the platform's books. The tests hold the very objects of those books: what the
 * page saves shows up in them, and changing them by hand plays the part of a colleague. Bills are
 * picked by their state, mostly not audited and without a receipt date, so the tests depend on the
 * platform's data holding such bills.
 */
import { signSale } from '../platform/world/deals';
import { salesBills } from '../platform/world/sales-bills';
import { booksOf } from '../platform/world/table';
import { Formatter } from '../src/utility/formatter';
import { answerDialog, goTo, openScreen } from './support/app';
import { failingRoad } from './support/failing-road';
import { expectEach } from './support/rows';
import { expect, test } from './support/test';

const STOREKEEPER = 'zhoucang';

test('a sale of today is signed for, and deleted by who may', async ({ page, platform, openOtherPhone }) => {
  const books = booksOf(platform, 1001);
  const bill = salesBills(books)
    .filter((one) => !one.IsAudit && !one.ReceiptDate)
    .at(-1)!;
  await openScreen(page, `sales-bill/detail/${bill.Id}`);
  await page.getByRole('button', { name: '签收', exact: true }).tap();
  const pieces = page.getByRole('textbox', { name: '签收件数' }).first();
  // Leaving the field works out the quantity from the pieces: 1 piece gives one `UnitWeight`,
  // written as `Formatter` writes it.
  await pieces.fill('1');
  await pieces.blur();
  await expect(page.getByRole('textbox', { name: '签收数量' }).first()).toHaveValue(
    Formatter.QuantityToString(bill.items[0].UnitWeight, 'tostring'),
  );
  // The box signs for the full number of pieces of each item, so the 1 typed before no longer
  // counts.
  await page.getByRole('checkbox', { name: '全部签收&出库' }).tap();
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(page.getByText('销售详情')).toBeVisible();
  await expect(page.getByText('出库件数')).toBeVisible();
  expect(bill.items.every((item) => item.ReceiptUnitNumber === item.UnitNumber)).toBe(true);

  const other = await openOtherPhone();
  await openScreen(other, `sales-bill/detail/${bill.Id}`, STOREKEEPER);
  // Waiting for 删除 first shows that the buttons are drawn; a check for no 编辑 would also pass on a
  // page that is still empty. The storekeeper does see 删除, so the refusal has to come as an answer
  // to his tap.
  await expect(other.getByRole('button', { name: '删除' })).toBeVisible();
  await expect(other.getByRole('button', { name: '编辑' })).toHaveCount(0);
  await other.getByRole('button', { name: '删除' }).tap();
  await answerDialog(other, '确认删除此销售单？');
  await answerDialog(other, '未授权访问');

  await page.getByRole('button', { name: '删除' }).tap();
  await answerDialog(page, '确认删除此销售单？');
  await answerDialog(page, /已签收\d+件，不能删除/);
  // The customer gives everything back. Who hasn't read that would delete another bill than the one he sees.
  for (const item of bill.items) item.ReceiptUnitNumber = 0;
  // The first round ends with the notice that the bill has changed, and the bill stays. The second
  // asks for confirmation again, meets no further dialog and deletes it.
  for (const news of ['单据已有变动', null]) {
    await page.getByRole('button', { name: '删除' }).tap();
    await answerDialog(page, '确认删除此销售单？');
    if (news) await answerDialog(page, news);
  }
  await expect(page.getByText('删除成功')).toBeVisible();
  expect(salesBills(books).some((one) => one.Id === bill.Id)).toBe(false);
});

test('two people sign for different goods of a sale, and neither undoes the other', async ({ page, platform }) => {
  const bill = salesBills(booksOf(platform, 1001))
    .filter((one) => !one.IsAudit && !one.ReceiptDate && one.items.length > 1)
    .at(-1)!;
  // The filter above asks for more than one item, so `second` exists.
  const [first, second] = bill.items;
  await openScreen(page, `sales-bill/detail/${bill.Id}`);
  await page.getByRole('button', { name: '签收', exact: true }).tap();
  const pieces = page.getByRole('textbox', { name: '签收件数' }).first();
  // Text that is no number may stay in the field; it is refused on saving, and the dialog quotes
  // it.
  await pieces.fill('两件');
  await pieces.blur();
  await page.getByRole('button', { name: '保存' }).tap();
  await answerDialog(page, /签收件数“两件”不是有效数字/);
  // A full-width digit is taken as a number: the item ends with 1 piece and one `UnitWeight`.
  await pieces.fill('１');
  await pieces.blur();
  // A colleague is faster.
  Object.assign(second, { ReceiptUnitNumber: 1, ReceiptQuantity: second.UnitWeight });
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(page.getByText('销售详情')).toBeVisible();
  // The form was filled before the second item changed. A save that wrote each row back as it was
  // loaded would wipe out the colleague's figures.
  expect([first, second].map((item) => [item.ReceiptUnitNumber, item.ReceiptQuantity])).toEqual([
    [1, first.UnitWeight],
    [1, second.UnitWeight],
  ]);
});

test('what was counted for a signature goes on after a colleague has signed for other goods', async ({
  page,
  platform,
}) => {
  const books = booksOf(platform, 1001);
  const { Id, items } = salesBills(books)
    .filter((one) => !one.IsAudit && !one.ReceiptDate && one.items.length > 1)
    .at(-1)!;
  const pieces = page.getByLabel('签收件数');
  const sign = page.getByRole('button', { name: '签收', exact: true });
  await openScreen(page, `sales-bill/detail/${Id}`);
  await sign.tap();
  await pieces.first().fill('3');
  // Goes back without saving, so the 3 exists in the application alone and not in the books.
  await page.getByRole('button', { name: '返回' }).tap();
  await expect(sign).toBeVisible();
  const { SellBillItemId } = items[1];
  // Signs straight in the books, past the page, for the second item; the unsaved 3 belongs to the
  // first.
  signSale(books, Id, '2026-03-18', [{ SellBillItemId, ReceiptUnitNumber: 1, ReceiptQuantity: 1 }]);
  await goTo(page, 'home/stock');
  await goTo(page, `sales-bill/detail/${Id}`);
  await expect(page.getByText('出库件数')).toBeVisible();
  await sign.tap();
  await expect(pieces.first()).toHaveValue('3');
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(sign).toBeVisible();
  // The 3 comes from the count that was kept, the 1 from `signSale`. Either would be lost if one
  // side replaced the whole bill.
  expect(items.slice(0, 2).map((item) => item.ReceiptUnitNumber)).toEqual([3, 1]);
});

test('a signature shows in the list from which the bill was opened', async ({ page }) => {
  await openScreen(page, 'sales-bill');
  const cards = page.locator('app-bill-card');
  // `allTextContents` reads at once and doesn't wait, so ten cards have to be there first.
  await expect(cards.nth(9)).toBeVisible();
  // The same index is used again after the way back, so the list has to keep its order.
  const index = (await cards.allTextContents()).findIndex((text) => !/签收|已审单/.test(text));
  await cards.nth(index).tap();
  await page.getByRole('button', { name: '签收', exact: true }).tap();
  await page.getByRole('checkbox', { name: '全部签收&出库' }).tap();
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(page.getByRole('heading', { name: '销售详情' })).toBeVisible();
  await page.getByRole('button', { name: '返回' }).tap();
  await expect(cards.nth(index)).toContainText('已签收');
});

test('desk and list add up what was sold this month, and lorries reported for a bill show on it', async ({
  page,
  platform,
}) => {
  const books = booksOf(platform, 1001);
  // Dates written year first sort as text, so `>=` leaves the bills from the first of March on.
  const month = salesBills(books).filter((one) => one.BilledDate >= '2026-03-01');
  // Adds up the pieces of the month's items. `toLocaleString('en')` later turns a sum such as 1234
  // into 1,234, the way both screens write it.
  const pieces = month.flatMap((one) => one.items).reduce((sum, item) => sum + item.UnitNumber, 0);
  await openScreen(page, 'home/stock');
  await expect(page.locator('app-totals-panel .value').first()).toHaveText(pieces.toLocaleString('en'));
  await goTo(page, 'sales-bill');
  await expect(page.getByRole('definition').first()).toHaveText(pieces.toLocaleString('en'));

  await page.getByRole('button', { name: '待派车' }).tap();
  const cards = page.locator('app-bill-card');
  await expectEach(cards, (text) => !text.includes('已派车'));
  await expect(cards).toHaveCount(10);
  // Read once without a retry, so the filtered cards have to be there before. The last check
  // compares the new sum with this text.
  const waiting = await page.getByRole('definition').first().innerText();
  await cards.first().tap();
  const number = (await page.locator('.card-header > span').textContent())!.trim();
  await page.getByRole('button', { name: '报车号' }).tap();
  await page.getByRole('textbox', { name: /^车号/ }).fill('样A00009');
  await page
    .getByRole('button', { name: /保存|确定|提交/ })
    .first()
    .tap();
  await expect(page.getByText('销售详情')).toBeVisible();
  await expect(page.getByText('样A00009').first()).toBeVisible();
  // Set up before the tap, because a quick response could otherwise pass before anyone listens.
  const link = page.waitForResponse(/TempUrl\/CreatePost/);
  await page.getByRole('button', { name: '分享' }).tap();
  // `[^"]*` keeps the match inside one quoted string of the answer, and `\w+` ends it after the
  // short code.
  const address = /http[^"]*\/mobile\/t\/\w+/.exec(await (await link).text())![0];
  const shared = await (await page.request.get(address)).text();
  expect(shared, 'the bill, for people without a login').toContain(number);
  await page.getByRole('button', { name: '返回' }).tap();
  await expect(page.getByRole('heading', { name: '我的销售' })).toBeVisible();
  await expect(page.getByRole('definition').first(), 'one bill less waits for a lorry').not.toHaveText(waiting);
});

/**
 * Takes the first open bill, where the signing tests above take the last one.
 */
const open = (platform: Parameters<typeof booksOf>[0]) =>
  salesBills(booksOf(platform, 1001)).find((one) => !one.IsAudit && !one.ReceiptDate)!;

// The path is a function because the bill's id can be looked up only once there is a platform. The
// first step just waits for the form; the second signs, saves and waits for the success message.
failingRoad('a sale is signed for', {
  path: (platform) => `sales-bill/sign/${open(platform).Id}/null`,
  steps: [
    { see: (page) => page.getByText('全部签收&出库') },
    {
      act: async (page) => {
        await page.getByRole('checkbox', { name: '全部签收&出库' }).check();
        await page.getByRole('button', { name: '保存' }).tap();
      },
      see: (page) => page.getByText('保存成功'),
    },
  ],
});
