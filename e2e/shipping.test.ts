/*
 * Ships purchases, signs for the goods and moves between the lists of logistics and fleet orders,
 * checking screens against the books. The purchase tests start from a bill that findUnshipped
 * picks, so what is left equals what was bought and the expected remainders can be worked out from
 * its items. The books are changed in two ways besides the screens: ship plays a colleague who is
 * quicker, and platform.fail loses or refuses a given call. Counts typed into a form are followed
 * by a blur where the test depends on the form having taken them over.
 */
import { ship } from '../platform/world/deals';
import { fleetOrders } from '../platform/world/fleet-orders';
import { fullBills } from '../platform/world/full-bills';
import { logisticsOrders } from '../platform/world/logistics-orders';
import { purchaseBills, residues } from '../platform/world/purchase-bills';
import { type Books, booksOf } from '../platform/world/table';
import { BillType } from '../src/core/enumerations';
import { Formatter } from '../src/utility/formatter';
import { answerDialog, openScreen } from './support/app';
import { expectEach } from './support/rows';
import { expect, test } from './support/test';

/** A purchase for a building site of which nothing has been shipped. */
function findUnshipped(books: Books) {
  // A single logistics order, however small, rules the purchase out.
  const isShipped = (id: number) => logisticsOrders(books).some((order) => order.BillId === id);
  // At least two items are needed, because the tests ship the first and watch the second. The
  // filter must leave a purchase, as the last one is used without a check.
  return purchaseBills(books)
    .filter((one) => one.ProjectId && one.items.length > 1 && !isShipped(one.Id))
    .at(-1)!;
}

test('what is left of a purchase is shipped, and the order is found, read and signed', async ({ page, platform }) => {
  const books = booksOf(platform, 1001);
  const bill = findUnshipped(books);
  const [first, second] = bill.items;
  await openScreen(page, `purchase-bill/detail/${bill.Id}`);
  await page.getByRole('button', { name: '物流订单' }).tap();
  await expect(page.getByText('暂无数据')).toBeVisible();
  await page.getByRole('button', { name: '新增物流订单' }).tap();

  await page.getByRole('button', { name: /^仓库/ }).tap();
  // The choice of the warehouse also brings its pick-up address and telephone, which must reach
  // the saved order below.
  await page.getByRole('dialog').getByText('河东样例库').tap();
  await expect(page.getByRole('button', { name: /提货地址/ })).toContainText('样例市河东区钢材路48号');
  // Another checkbox stands before those of the items, so item i has index i + 1. Starting with 1
  // leaves the first item ticked and unticks the rest.
  for (let index = 1; index < bill.items.length; index++) {
    await page
      .getByRole('checkbox')
      .nth(index + 1)
      .uncheck();
  }
  const pieces = page.getByLabel('件数', { exact: true }).first();
  // One piece is held back on purpose: of 10 pieces 9 are shipped and 1 remains.
  await pieces.fill(String(first.UnitNumber - 1));
  await pieces.blur();
  // Both kinds of comma and a repeated number, as people type them.
  await page.getByRole('textbox', { name: '车号' }).fill('样A00001，样A00002,样A00001');
  await page.getByRole('button', { name: '确定' }).tap();
  await expect(page.getByRole('heading', { name: '物流订单列表' })).toBeVisible();
  await expect(page.locator('footer').getByText('样A00002')).toBeVisible();

  const order = logisticsOrders(books).at(-1)!;
  expect(order).toMatchObject({ BillId: bill.Id, SourceTel: '15400000103', SourceAddress: '样例市河东区钢材路48号' });
  expect(residues(books, bill).get(first.PurchaseBillItemId)!.UnitNumber).toBe(1);
  // An unticked item must keep its full remainder.
  expect(residues(books, bill).get(second.PurchaseBillItemId)!.UnitNumber).toBe(second.UnitNumber);
  await page.getByRole('button', { name: '新增物流订单' }).tap();
  // The next order offers the one piece that is left, not the count of the purchase.
  await expect(page.getByLabel('件数', { exact: true }).first()).toHaveValue('1');
  await page.getByRole('button', { name: '返回' }).tap();

  await page.getByRole('button', { name: new RegExp(order.BillNumber) }).tap();
  await page.getByRole('button', { name: '签收', exact: true }).tap();
  await expect(page.getByRole('heading', { name: '新增签收和出库' })).toBeVisible();
  const signed = page.getByLabel('签收件数');
  await signed.fill('1');
  await signed.blur();
  // One signed piece must weigh the unit weight of the item, written by the app's own formatter.
  await expect(page.getByLabel('签收数量')).toHaveValue(Formatter.QuantityToString(first.UnitWeight, 'tostring'));
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(page.getByRole('heading', { name: '货主订单详情' })).toBeVisible();
  await expect(page.locator('.totals > div').filter({ hasText: '签收件数' })).toHaveText('签收件数1');
  expect(logisticsOrders(books).at(-1)!).toMatchObject({ SignDate: '2026-03-18' });
});

// A lost answer means that the platform has made the order but the app doesn't hear of it.
test('a shipment whose answer was lost is found before anybody orders it twice', async ({ page, platform }) => {
  await openScreen(page, `purchase-bill/detail/${findUnshipped(booksOf(platform, 1001)).Id}`);
  await page.getByRole('button', { name: '物流订单' }).tap();
  await page.getByRole('button', { name: '新增物流订单' }).tap();
  await page.getByRole('textbox', { name: '车号' }).fill('样Z00001');
  platform.fail({ act: 'Exchange.Logistics.Add', kind: 'lost' });
  // The list behind hears of it as well, and can't be read.
  platform.fail({ act: 'Mobile.LogisticOrder.Query', kind: 'refusal' });
  await page.getByRole('button', { name: '确定' }).tap();
  await answerDialog(page, '可能已经提交');
  // The form keeps its input after the warning, so the user can look at the list before deciding.
  await expect(page.getByRole('textbox', { name: '车号' })).toHaveValue('样Z00001');
  await page.getByRole('button', { name: '返回' }).tap();
  // Going back must read the list again after its refused query, and there the order turns up.
  await expect(page.locator('footer').getByText('样Z00001')).toBeVisible();
});

test('part of a purchase whose order had no answer is ordered again only by who says so', async ({
  page,
  platform,
}) => {
  const books = booksOf(platform, 1001);
  const bill = findUnshipped(books);
  const orders = () => logisticsOrders(books).filter((one) => one.BillId === bill.Id).length;
  await openScreen(page, `purchase-bill/addlogistics/${bill.Id}/${bill.PurchaseBillNumber}/${bill.BilledDate}`);
  await page.getByRole('textbox', { name: '车号' }).fill('样Z00001');
  // One piece of each item leaves a remainder, without which a second order could not be made.
  for (const pieces of await page.getByLabel('件数', { exact: true }).all()) {
    await pieces.fill('1');
    await pieces.blur();
  }
  platform.fail({ act: 'Exchange.Logistics.Add', kind: 'lost' });
  const save = page.getByRole('button', { name: '确定' });
  await save.tap();
  await answerDialog(page, '可能已经提交');
  await save.tap();
  // The second attempt asks first. Cancelling sends nothing, so the count stays at 1.
  await answerDialog(page, '物流订单可能已经生成', '取消');
  expect(orders()).toBe(1);
  await save.tap();
  // Agreeing sends the order once more, and then there are two for the same purchase.
  await answerDialog(page, '仍要再次提交吗');
  await expect.poll(orders).toBe(2);
});

test('who ships what a colleague has just shipped reads what is left, and keeps what he typed', async ({
  page,
  platform,
}) => {
  const books = booksOf(platform, 1001);
  const bill = findUnshipped(books);
  const [item] = bill.items;
  await openScreen(page, `purchase-bill/addlogistics/${bill.Id}/${bill.PurchaseBillNumber}/${bill.BilledDate}`);
  const pieces = page.getByLabel('件数', { exact: true });
  // The form must have read the old remainders before the colleague ships, otherwise there would
  // be no conflict.
  await expect(pieces.first()).toHaveValue(String(item.UnitNumber));
  const other = bill.items[1];
  // With 20 pieces bought, 19 are typed here; the colleague then ships 18, which leaves 2.
  await pieces.nth(1).fill(String(other.UnitNumber - 1));
  ship(books, {
    BillId: bill.Id,
    items: [
      { BillItemId: item.PurchaseBillItemId, UnitNumber: item.UnitNumber },
      { BillItemId: other.PurchaseBillItemId, UnitNumber: other.UnitNumber - 2 },
    ],
  });
  await page.getByRole('textbox', { name: '车号' }).fill('样A00003');
  await page.getByRole('button', { name: '确定' }).tap();
  await answerDialog(page, '剩余件数不足');
  // After the refusal a field that nobody touched takes the new remainder, here 0, while the typed
  // count and the lorry stay as they were.
  await expect(pieces.first()).toHaveValue('0');
  await expect(page.getByRole('textbox', { name: '车号' })).toHaveValue('样A00003');
  await expect(pieces.nth(1)).toHaveValue(String(other.UnitNumber - 1));
  // The kept count is now more than the remainder, so the form names what is left until the count
  // fits.
  await expect(page.getByText('剩余2件')).toBeVisible();
  await pieces.nth(1).fill('2');
  await pieces.nth(1).blur();
  await expect(page.getByText('剩余2件')).toHaveCount(0);
  await page.getByRole('button', { name: '确定' }).tap();
  // The colleague's pieces and these 2 together use up the second item.
  await expect.poll(() => residues(books, bill).get(bill.items[1].PurchaseBillItemId)!.UnitNumber).toBe(0);
});

test('both lists keep their rows while one looks at the other, and chips and panel say the same', async ({
  page,
  platform,
}) => {
  const books = booksOf(platform, 1001);
  await openScreen(page, 'home/logistics/(order:order)');
  const cards = page.locator('app-order-card');
  // Ten cards make the list long enough to be scrolled by 500.
  await expect(cards.nth(9)).toBeVisible();
  await page.locator('app-logistics-order .content').evaluate((area) => area.scrollTo(0, 500));
  await page.getByRole('button', { name: '车队订单' }).tap();
  // The first list is taken out of the page, so its position at the end has to be restored and
  // can't simply have stayed.
  await expect(page.locator('app-logistics-order')).toHaveCount(0);
  await page.getByRole('button', { name: '待签收' }).tap();
  await page.getByRole('button', { name: '设置筛选条件' }).tap();
  // The chip set the condition on the list; the panel must show the same one as its own choice.
  await expect(page.getByRole('button', { name: /是否签收/ })).toContainText('否');
  await page.getByRole('textbox', { name: '结束时间' }).tap();
  await page.getByRole('button', { name: '清空' }).tap();
  await page.getByRole('button', { name: '保存' }).tap();
  await expectEach(cards, (text) => !text.includes('已签收'));
  const newest = fleetOrders(books).at(-1)!;
  // Adds whole thousandths, since sums of decimal fractions drift: 0.1 + 0.2 is not exactly 0.3.
  // The card writes the result with three decimals and thousands commas.
  const tons = newest.items.reduce((sum, item) => sum + Math.round(item.Quantity * 1000), 0) / 1000;
  await expect(cards.first()).toContainText(tons.toLocaleString('en', { minimumFractionDigits: 3 }));
  await page.getByRole('button', { name: '货主订单' }).tap();
  await expect(cards.nth(9)).toBeAttached();
  // Polled because the position can be set again no sooner than the rows are back.
  await expect.poll(() => page.locator('app-logistics-order .content').evaluate((area) => area.scrollTop)).toBe(500);
});

test('an order that is signed leaves the list of those that wait for it', async ({ page, platform }) => {
  await openScreen(page, 'home/logistics/(carriage:carriage)');
  await page.getByRole('button', { name: '待签收' }).tap();
  await expectEach(page.locator('app-order-card'), (text) => !text.includes('已签收'));
  // The newest order of which no piece has been signed for, so it is sure to belong to the waiting
  // list.
  const order = fleetOrders(booksOf(platform, 1001))
    .filter((one) => !one.items.some((item) => item.ReceiptUnitNumber))
    .at(-1)!;
  const tons = order.items.reduce((sum, item) => sum + Math.round(item.Quantity * 1000), 0) / 1000;
  // The card is recognised by its tonnage. The locator searches afresh at each use, so it can
  // later show that the card has gone.
  const card = page
    .locator('app-order-card')
    .filter({ hasText: tons.toLocaleString('en', { minimumFractionDigits: 3 }) });
  await card.tap();
  await page.getByRole('button', { name: '签收', exact: true }).tap();
  await page.getByLabel('全部签收').check();
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(page.getByRole('heading', { name: '车队订单详情' })).toBeVisible();
  await page.getByRole('button', { name: '返回' }).tap();
  // A list still loading has no cards either; waiting for the first one gives the count of 0 its
  // meaning.
  await expect(page.locator('app-order-card').first()).toBeVisible();
  await expect(card).toHaveCount(0);
});

test('the tab shows what the rights allow', async ({ page }) => {
  await openScreen(page, 'home/logistics/(carriage:carriage)', 'luche');
  await expect(page.getByRole('button', { name: '车队订单' })).toBeVisible();
  // Counted after the other button is visible, because a tab not yet drawn would pass as well.
  await expect(page.getByRole('button', { name: '货主订单' })).toHaveCount(0);
  await expect(page.locator('app-order-card').first()).toBeVisible();
});

test('a user without either right is told so', async ({ page }) => {
  await openScreen(page, 'home/logistics/(order:order)', 'wuxin');
  await expect(page.getByText('抱歉，您暂未授权访问此项')).toBeVisible();
});

test('a signed fleet order shows its new figures, and more than ordered is refused', async ({ page, platform }) => {
  const books = booksOf(platform, 1001);
  const { Id } = fullBills(books).find((one) => one.Type === BillType.FVNTFleetOrder)!;
  const order = fleetOrders(books).find((one) => one.Id === Id)!;
  await openScreen(page, `logistics-carriage/detail/${Id}`);
  await page.getByRole('button', { name: '签收', exact: true }).tap();
  await page.getByLabel('全部签收').check();
  const first = page.getByLabel('签收件数').first();
  const ordered = String(order.items[0].UnitNumber);
  // Ticking the box for everything fills in the ordered pieces, which is also the most that may be
  // signed.
  await expect(first).toHaveValue(ordered);
  await first.fill('9999');
  await first.blur();
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(page.getByRole('alertdialog')).toContainText('签收失败');
  // The refusal has to be closed before the form can be used again.
  await page.getByRole('alertdialog').getByRole('button').tap();
  await first.fill(ordered);
  await first.blur();
  // Nothing is signed before the form knows what others have signed meanwhile.
  const refusal = { act: 'Fleet.Logistics.FleetOrder.Query', kind: 'refusal', message: '请稍后再试' } as const;
  platform.fail(refusal);
  await page.getByRole('button', { name: '保存' }).tap();
  await answerDialog(page, '签收失败：请稍后再试');
  // The refused query stops the save before anything is signed.
  expect(order.items.some((item) => item.ReceiptUnitNumber)).toBe(false);
  // The order is read again although its first answer is a refusal.
  platform.fail({ ...refusal, after: 1 });
  // This time the query ahead of the save goes through and a later one is refused, yet the totals
  // must show the new pieces.
  await page.getByRole('button', { name: '保存' }).tap();
  const pieces = order.items.reduce((sum, item) => sum + item.UnitNumber, 0);
  await expect(page.locator('.totals > div').filter({ hasText: '签收件数' })).toHaveText(`签收件数${pieces}`);
});
