/*
 * Enters, copies and changes sales orders through the screens, then compares what was sent and
 * shown with the order rows in the platform's books. The books are the shared state: the newest
 * order stands last, so the tests find an order or its copy from the end of the list. A copy is
 * followed to its end, past an answer that comes after the user has gone elsewhere, and along a
 * road of steps with a check for completion.
 */
import { salesOrders } from '../platform/world/sales-orders';
import { booksOf } from '../platform/world/table';
import { answerDialog, goTo, openScreen } from './support/app';
import { failingRoad } from './support/failing-road';
import { holdAnswer } from './support/late-answers';
import { choose, fillIn, sentBy } from './support/sales';
import { expect, test } from './support/test';

test('an order takes goods of several origins, and its copy opens with all of them', async ({ page, platform }) => {
  const books = booksOf(platform, 1001);
  await openScreen(page, 'sales-order');
  await page.getByRole('button', { name: '新增销售订单' }).tap();
  await choose(page, '工程', '东环大桥项目');
  // Choosing the project also fills in the person responsible. Waiting for that keeps the save
  // from running ahead of it, as the body below must carry Responsible 10001.
  await expect(page.getByRole('button', { name: /^负责人/ })).not.toContainText('请选择');
  await page.getByRole('button', { name: '+ 新增明细' }).tap();
  await choose(page, '规格', 'Φ14');
  await page.getByRole('button', { name: /^产地/ }).tap();
  await page.getByRole('checkbox', { name: '北岭样钢' }).tap();
  await page.getByRole('checkbox', { name: '东屿样轧' }).tap();
  await page.getByRole('button', { name: '确定' }).last().tap();
  await fillIn(page, '单价', '3385');
  await fillIn(page, '件数', '10');
  // The tonnage follows from the pieces: 10 of them give 26.130, and 26.130 × 3385 is the Amount
  // 88450.05 expected below.
  await expect(page.getByRole('textbox', { name: '数量' })).toHaveValue('26.130');
  await page.getByRole('button', { name: '新增', exact: true }).tap();
  await expect(page.getByText('已经有1条数据')).toBeVisible();
  await page.keyboard.press('Escape');
  const body = await sentBy(page, 'Sell.SellOrder.Insert', () =>
    page.getByRole('button', { name: '保存', exact: true }).tap(),
  );
  const item = {
    SpecificationsId: 2,
    MaterialId: 1,
    Length: '',
    UnitNumber: '10',
    Quantity: '26.130',
    Price: '3385.00',
  };
  // The two origins go in insertedrows and in OrderItemOrigins, while OrderItems carries no
  // Origin. toEqual would reject an extra field there.
  expect(body).toEqual({
    SequenceName: 'SellOrder',
    OrderItems: [{ ...item, Amount: 88450.05 }],
    Order: {
      insertedrows: [{ ...item, Origin: ['1', '3'], Amount: 88450.05 }],
      CustomerId: 101,
      ProjectId: 1,
      SellDate: '2026-03-18',
      CompanyId: 1,
      TeamId: 1,
      Seller: 10001,
      PlanDate: '2026-03-18',
      ContactPerson: '孙工',
      ContactPhone: '15400000201',
      Address: '样例市工程路2号',
      ProjectMode: 1,
      Responsible: 10001,
      Memo: '',
    },
    OrderItemOrigins: [{ OrId: 0, Id: 0, Origins: ['1', '3'] }],
  });

  const card = page.locator('app-sales-order-card').first();
  await expect(card).toContainText('26.130');
  await card.tap();
  await expect(page.getByText('北岭样钢,东屿样轧')).toBeVisible();
  await page.getByRole('button', { name: '复制' }).tap();
  await answerDialog(page, '是否基于本销售订单内容新建一个销售订单？', '是');
  await expect(page.getByText('编辑销售订单')).toBeVisible();
  await expect(page.getByText('北岭样钢,东屿样轧')).toBeVisible();
  const [original, copy] = salesOrders(books).slice(-2);
  // The copy's line has an id of its own, so that one field is taken from the copy itself and the
  // rest must be equal.
  expect(copy.items[0]).toEqual({ ...original.items[0], SellItemId: copy.items[0].SellItemId });
  // What is changed is the copy.
  await fillIn(page, '备注', '第二批');
  await page.getByRole('button', { name: '保存提交' }).tap();
  await expect(page.getByText('我的销售订单')).toBeVisible();
  expect(salesOrders(books).slice(-2)).toMatchObject([{ Memo: '' }, { Id: copy.Id, Memo: '第二批', State: 2 }]);
});

test('who goes on while his order is copied reads that there is another one', async ({ page, platform }) => {
  const orders = salesOrders(booksOf(platform, 1001));
  // Taken before the copying, because afterwards at(-1) is the copy.
  const { Id, OrderNumber } = orders.at(-1)!;
  await openScreen(page, 'sales-order');
  await goTo(page, `sales-order/detail/${Id}`);
  await page.getByRole('button', { name: '复制' }).tap();
  // The hold has to stand before the tap that sends the insert; the answer is let go after the
  // user has left.
  const copy = await holdAnswer(page, /act=Sell\.SellOrder\.Insert/);
  await page.getByRole('button', { name: '是', exact: true }).tap();
  await copy.isAsked;
  await goTo(page, 'home/stock');
  copy.answer();
  await expect(page.getByText(`${OrderNumber}：已复制为`)).toBeVisible();
  await expect(page.getByText(orders.at(-1)!.OrderNumber)).toBeVisible();
  await expect(page).toHaveURL(/\/home\/stock$/);
});

failingRoad('an order is copied', {
  path: 'sales-order/detail/2',
  steps: [
    { see: (page) => page.getByText('合计金额') },
    {
      act: async (page) => {
        await page.getByRole('button', { name: '复制' }).tap();
        await page.getByRole('button', { name: '是', exact: true }).tap();
      },
      see: (page) => page.getByText('编辑销售订单'),
      // Judged by the books: the last order must bear the current date and have as many lines as
      // the order at index 1, the one that was opened.
      isDone: (platform) =>
        salesOrders(booksOf(platform, 1001)).at(-1)!.SellDate === '2026-03-18' &&
        salesOrders(booksOf(platform, 1001)).at(-1)!.items.length ===
          salesOrders(booksOf(platform, 1001))[1].items.length,
    },
  ],
});
