/*
 * Changes sales and orders through their forms while the same record is altered in the platform's
 * books, and checks whose version is kept. A memo altered after the form was filled leads to a
 * question before saving, sold quantities lead to none, and a record that is gone leads to a
 * notice. The last test moves the page's clock past midnight and looks at the dates that are sent.
 */
import { DIRECT_SALE, salesBills, STOCK_SALE } from '../platform/world/sales-bills';
import { salesOrders } from '../platform/world/sales-orders';
import { booksOf } from '../platform/world/table';
import { answerDialog, openScreen } from './support/app';
import { choose, fillIn, sentBy } from './support/sales';
import { expect, test } from './support/test';

/**
 * In milliseconds, 86,400,000, the unit that `fastForward` takes for a number.
 */
const DAY = 24 * 3600 * 1000;

for (const [kind, subType] of [
  ['a direct sale', DIRECT_SALE],
  ['a sale from the stock', STOCK_SALE],
  ['an order', null],
] as const) {
  test(`who changes ${kind} begins with what a colleague has made of it, and overwrites nothing unasked`, async ({
    page,
    platform,
  }) => {
    const books = booksOf(platform, 1001);
    // Without a `subType` the record is an order, and open means a state other than 5. A sale has
    // to be unaudited and of the given subtype.
    const isOpen = (one: { IsAudit?: number; SubType?: number; TrdingOrderState?: number }) =>
      subType ? !one.IsAudit && one.SubType === subType : one.TrdingOrderState !== 5;
    // Looks the record up again on each call, since a save may put another object in its place. It
    // takes the last open one, which is why the checks compare the `Id` as well.
    const find = () => (subType ? salesBills(books) : salesOrders(books)).filter(isOpen).at(-1)!;
    const { Id } = find();
    await openScreen(page, `${subType ? 'sales-bill' : 'sales-order'}/detail/${Id}`);
    await expect(page.getByText('合计金额')).toBeVisible();
    // Comes after the detail is shown and before 编辑, so the form has to read the record again
    // instead of taking over what the detail had loaded.
    find().Memo = '上午送到';
    await page.getByRole('button', { name: '编辑' }).tap();
    const memo = page.getByRole('textbox', { name: '备注' });
    await expect(memo).toHaveValue('上午送到');

    // The form now starts from 上午送到, so this second change is the one that saving must notice.
    find().Memo = '下午送到';
    await memo.fill('请带吊具');
    await memo.blur();
    const save = page.getByRole('button', { name: '保存', exact: true });
    await save.tap();
    await answerDialog(page, '已有人修改过', '取消');
    await expect(memo).toHaveValue('请带吊具');
    expect(find()).toMatchObject({ Id, Memo: '下午送到' });
    // 取消 left both the typed text and the colleague's memo alone, so the same save asks again;
    // this time 确定 overwrites.
    await save.tap();
    await answerDialog(page, '已有人修改过', '确定');
    await expect(page.getByRole('heading', { name: /^我的销售/ })).toBeVisible();
    expect(find()).toMatchObject({ Id, Memo: '请带吊具' });
  });
}

test('an order that was only sold from is changed without a question, and one that is gone says so', async ({
  page,
  platform,
}) => {
  const books = booksOf(platform, 1001);
  const { Id } = salesOrders(books)
    .filter((one) => one.TrdingOrderState !== 5)
    .at(-1)!;
  const find = () => salesOrders(books).find((one) => one.Id === Id)!;
  const memo = page.getByRole('textbox', { name: '备注' });
  const change = async (text: string, meanwhile: () => void) => {
    await openScreen(page, `sales-order/detail/${Id}`);
    await page.getByRole('button', { name: '编辑' }).tap();
    // Waits until the form holds the record's memo, so that `meanwhile` surely comes after the
    // reading.
    await expect(memo).toHaveValue(find().Memo);
    meanwhile();
    await memo.fill(text);
    await page.getByRole('button', { name: '保存', exact: true }).tap();
  };
  // Marks each item as sold in full. Only `TotalSaleQty` differs from what the form has read, and
  // that must not raise the question.
  await change('下午送到', () => find().items.forEach((item) => (item.TotalSaleQty = item.Quantity)));
  await expect(page.getByRole('heading', { name: /^我的销售/ })).toBeVisible();
  expect(find().Memo).toBe('下午送到');

  await change('请带吊具', () => salesOrders(books).splice(salesOrders(books).indexOf(find()), 1));
  await answerDialog(page, '单据不存在，可能已被删除');
  await expect(memo).toHaveValue('请带吊具');
});

test('a bill is of the day that its form shows, also when it is saved after midnight', async ({ page, platform }) => {
  // Installed before the page opens, so the application starts at the platform's time and can be
  // moved on later.
  await page.clock.install({ time: platform.now() });
  await openScreen(page, 'sales-order/addorder/add');
  await choose(page, '工程', '东环大桥项目');
  await page.getByRole('button', { name: '+ 新增明细' }).tap();
  await choose(page, '规格', 'Φ14');
  await fillIn(page, '单价', '-100');
  await page.getByRole('button', { name: '新增', exact: true }).tap();
  await expect(page.getByText('单价不能小于0')).toBeVisible();
  // The refused price leaves the panel open with its other choices, so the price alone is typed
  // again.
  await fillIn(page, '单价', '3385');
  await page.getByRole('button', { name: '新增', exact: true }).tap();
  await expect(page.getByText('已经有1条数据')).toBeVisible();
  await page.keyboard.press('Escape');
  const day = page.getByRole('textbox', { name: /^开单日期/ });
  await expect(day).toHaveValue('2026-03-18');
  await page.clock.fastForward(DAY);
  const body = await sentBy(page, 'Sell.SellOrder.Insert', () =>
    page.getByRole('button', { name: '保存', exact: true }).tap(),
  );
  // The page's clock stands on the 19th by now, but both dates follow the 18th that the form
  // shows.
  expect(body.Order).toMatchObject({ SellDate: '2026-03-18', PlanDate: '2026-03-18' });
});
