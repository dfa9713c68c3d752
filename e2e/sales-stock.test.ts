/*
 * Sells goods from stock, freely or for a sales order, and checks the bill, the pieces left in
 * each lot sold and the way back to the sales of an order. The stock panel hands ticked lots to
 * the rows of the bill form, and saving turns those rows into a bill and takes their pieces off
 * the lots. Lots and orders in the books are live objects: the tests change them behind an open
 * screen to play a colleague, and read them again to see what a save has done.
 */
import { salesBills, STOCK_SALE } from '../platform/world/sales-bills';
import { salesOrders } from '../platform/world/sales-orders';
import { stock } from '../platform/world/stock';
import { booksOf } from '../platform/world/table';
import { goTo, openScreen } from './support/app';
import { choose, fillIn, sentBy } from './support/sales';
import { expect, test } from './support/test';

test('a clerk sells what lies in the stock, never more than there is, and changes the bill', async ({
  page,
  platform,
}) => {
  const books = booksOf(platform, 1001);
  await openScreen(page, 'sales-bill/inventory/add');
  await choose(page, '客户', '长桥样例建设');
  await choose(page, '公司', '青禾本部');
  await choose(page, '业务组', '建材一部');
  await page.getByRole('button', { name: '+ 选择库存' }).tap();
  const lots = page.locator('.panel label.row');
  // Confirming with nothing ticked must give the hint and leave the panel open, since the steps
  // after it go on in the same panel.
  await page.getByRole('button', { name: '确定' }).tap();
  await expect(page.getByText('请勾选库存明细')).toBeVisible();
  // The form beneath has a button for the company too; the last one is the panel's, which takes
  // over the company chosen in the form.
  await expect(page.getByRole('button', { name: /^公司/ }).last()).toContainText('青禾本部');
  await choose(page, '仓库', '青禾一号库');
  await page.getByRole('button', { name: '查询' }).tap();
  await expect(lots.first()).toContainText('青禾一号库');
  await lots.first().tap();
  await page.getByRole('button', { name: '点击加载更多' }).tap();
  // Waiting for 40 rows makes sure that the row at index 30 is there to be ticked.
  await expect(lots).toHaveCount(40);
  await lots.nth(30).tap();
  // Ticks outlive another query; goods from another warehouse are refused.
  await choose(page, '仓库', '青禾二号库');
  await page.getByRole('button', { name: '查询' }).tap();
  await expect(lots.first()).toContainText('青禾二号库');
  await lots.first().tap();
  await page.getByRole('button', { name: '确定（3）' }).tap();
  await expect(page.getByText('所选明细非相同仓库，请重新选择')).toBeVisible();
  // A second tap takes the tick away again: two lots of the first warehouse and one of the second
  // made 3, now 2 are left.
  await lots.first().tap();
  await page.getByRole('button', { name: '确定（2）' }).tap();
  const rows = page.locator('app-stock-sale-row');
  await expect(rows).toHaveCount(2);

  const first = rows.first();
  // The field shows a thousands comma that Number can't read. One replace is enough for prices
  // below a million.
  const guide = Number((await first.getByRole('textbox', { name: '指导价' }).inputValue()).replace(',', ''));
  await first.getByRole('textbox', { name: '浮动价' }).fill('5');
  await first.getByRole('textbox', { name: '件数' }).fill('99999');
  // The price is guide price plus float: 3400 and 5 would give 3405.00. The comparison needs a
  // whole guide price.
  await expect(first.getByRole('textbox', { name: '单价' })).toHaveValue(`${guide + 5}.00`);
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(page.getByRole('alertdialog')).toContainText(/K\d+库存不足/);
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).tap();
  // A refused save must keep the rows, so that the count can be corrected in place.
  await expect(rows).toHaveCount(2);
  await first.getByRole('textbox', { name: '件数' }).fill('2');
  // Copies the bare numbers, because the save changes the lots in the books and there would be
  // nothing left to compare with.
  const before = new Map(stock(books).map((lot) => [lot.Id, lot.UnitNumber]));
  const body = await sentBy(page, 'Sell.SellBill.Submit', () => page.getByRole('button', { name: '保存' }).tap());
  // Comparing the list of keys fixes their order as well as their names.
  expect(Object.keys(body)).toEqual([
    'itemList',
    'sellBill',
    'IsStatus',
    'ExceedQuantity',
    'ExceedUnitNumber',
    'IsSubmitApprove',
    'ApproveParams',
  ]);
  expect(body.itemList[0]).toMatchObject({
    UnitNumber: 2,
    Price: guide + 5,
    NetPrice: guide,
    FloatSellPrict: 5,
    Memo: '',
  });
  expect(body.sellBill).toMatchObject({ CustomerId: 101, CompanyId: 1, TeamId: 1, Seller: 10001, IsNeedInvoice: 0 });
  await expect(page.locator('app-bill-card').first()).toContainText('长桥样例建设');
  // A lot must lose exactly what its item sold: one with 50 pieces of which 2 are sold ends at 48.
  for (const item of body.itemList) {
    const lot = stock(books).find((one) => one.Id === item.StockId)!;
    expect(lot.UnitNumber).toBe(before.get(lot.Id)! - item.UnitNumber);
  }

  await page.locator('app-bill-card').first().tap();
  await page.getByRole('button', { name: '编辑' }).tap();
  await expect(rows).toHaveCount(2);
  // What is on the bill is ticked in the stock, also after another query.
  const opener = page.getByRole('button', { name: '+ 选择库存' });
  // Opened by key, so that the focus is on the button beforehand and its return can be checked
  // after the panel is cancelled.
  await opener.press('Enter');
  await choose(page, '仓库', '青禾一号库');
  await page.getByRole('button', { name: '查询' }).tap();
  await expect(lots.filter({ hasText: body.itemList[0].StockNumber }).getByRole('checkbox')).toBeChecked();
  await page.getByRole('button', { name: '取消' }).tap();
  await expect(opener).toBeFocused();
  await fillIn(page, '件数', '1');
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(page.getByText('我的销售')).toBeVisible();
  // The first row keeps its 2 pieces and the second now has the 1 just typed. The changed bill is
  // still the last one in the books.
  expect(
    salesBills(books)
      .at(-1)!
      .items.map((item) => item.UnitNumber),
  ).toEqual([2, 1]);
});

test('a lot is sold as its list shows it, whatever it was when it was ticked', async ({ page, platform }) => {
  await openScreen(page, 'sales-bill/inventory/add');
  await page.getByRole('button', { name: '+ 选择库存' }).tap();
  const lots = page.locator('.panel label.row');
  await lots.first().tap();
  const text = (await lots.first().textContent())!;
  const lot = stock(booksOf(platform, 1001)).find(({ StockNumber }) => text.includes(StockNumber))!;
  // Changes the lot behind the ticked row. Until the next query the panel holds the old price and
  // count.
  lot.GuidePrice += 100;
  lot.UnitNumber -= 1;
  await page.getByRole('button', { name: '查询' }).tap();
  await expect(lots.first()).toContainText(`销售指导价:${lot.GuidePrice}`);
  await page.getByRole('button', { name: '确定（1）' }).tap();
  // The form must take the figures of the second query, not those of the moment of ticking. A lot
  // ticked at 3400 with 10 pieces arrives as 3500.00 with 9.
  await expect(page.getByRole('textbox', { name: '单价' })).toHaveValue(`${lot.GuidePrice}.00`);
  await expect(page.getByRole('textbox', { name: '件数' })).toHaveValue(String(lot.UnitNumber));
});

test('nothing is sold for an order that a colleague has closed meanwhile', async ({ page, platform }) => {
  const order = salesOrders(booksOf(platform, 1001))
    .filter((one) => one.State === 3 && one.TrdingOrderState !== 5)
    .at(-1)!;
  await openScreen(page, `sales-order/detail/${order.Id}`);
  const sell = page.getByRole('button', { name: '新增库存销售' });
  // The order has to be on the screen while it is still open; closing it earlier would test a
  // different case.
  await sell.waitFor();
  order.TrdingOrderState = 5;
  await sell.tap();
  await expect(page.getByText('订单已关闭，不能销售')).toBeVisible();
  await expect(page.getByRole('button', { name: '+ 选择库存' })).toHaveCount(0);
});

test('what was bought for an order is sold for it, and its sales are found by its number', async ({
  page,
  platform,
}) => {
  const books = booksOf(platform, 1001);
  const order = salesOrders(books)
    .filter((one) => one.State === 3 && one.TrdingOrderState !== 5)
    .at(-1)!;
  await openScreen(page, `sales-order/detail/${order.Id}`);
  await page.getByRole('button', { name: '新增库存销售' }).tap();
  const lots = page.locator('.panel label.row');
  // The panel comes up by itself here and offers one lot for each line of the order.
  await expect(lots).toHaveCount(order.items.length);
  await lots.first().tap();
  await page.getByRole('button', { name: '确定（1）' }).tap();
  await fillIn(page, '车号', '样A00007，样A00007');
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(page.getByText('我的销售')).toBeVisible();
  const sale = salesBills(books).at(-1)!;
  expect(sale).toMatchObject({ SellOrderId: order.Id, SubType: STOCK_SALE, CustomerId: order.CustomerId });

  await page.locator('app-bill-card').first().tap();
  await expect(page.getByText('样A00007')).toBeVisible();
  await page.getByRole('button', { name: order.OrderNumber }).tap();
  // The order shows the tons sold for it as a button, to three decimals, and that button leads to
  // the list of its sales.
  const tons = sale.items[0].Quantity;
  await page
    .getByRole('button', { name: tons.toFixed(3) })
    .first()
    .tap();
  await expect(page.getByText('没有更多数据')).toBeVisible();
  // One card and an active filter button together show that the list is narrowed to this order.
  await expect(page.locator('app-bill-card')).toHaveCount(1);
  await expect(page.getByRole('button', { name: '设置筛选条件' })).toHaveClass(/active/);

  // Opened from the desk it is the list of all sales again.
  await goTo(page, 'home/stock');
  await page.getByRole('button', { name: /^我的销售/ }).tap();
  // A second card proves that the narrowing to one order is gone.
  await expect(page.locator('app-bill-card').nth(1)).toBeVisible();
  await expect(page.getByRole('button', { name: '设置筛选条件' })).not.toHaveClass(/active/);
});
