/*
 * Takes one direct sale from an empty form to a changed price, in a single test whose parts build
 * on each other. Items are added, copied and deleted first; then the bill is saved while its
 * answer gets lost, and the request body is compared with the expected one. The second half opens
 * the saved bill, changes one price and holds the whole record against a copy made before.
 */
import type { Route } from '@playwright/test';
import { salesBills } from '../platform/world/sales-bills';
import { booksOf } from '../platform/world/table';
import { answerDialog, goTo, openScreen } from './support/app';
import { choose, fillIn, sentBy } from './support/sales';
import { expect, test } from './support/test';
import { tapTwice } from './support/touch';

test('a clerk writes a direct sale item by item, and later changes one price and nothing else', async ({
  page,
  platform,
}) => {
  const books = booksOf(platform, 1001);
  await openScreen(page, 'sales-bill/addstock/add');
  await choose(page, '工程', '东环大桥项目');
  await expect(page.getByRole('button', { name: /^客户/ })).toContainText('长桥样例建设');
  await expect(page.getByRole('button', { name: /^公司/ })).toContainText('青禾');
  await expect(page.getByRole('button', { name: /^业务组/ })).toContainText('建材');
  await choose(page, '供应商', '北岭样例钢铁');

  await page.getByRole('button', { name: '+ 新增明细' }).tap();
  await expect(page.getByRole('button', { name: /^材质/ })).toContainText('HRB400E');
  // Tapped with little more than the defaults filled in, so the panel names the required fields
  // and takes no row: the first full one is later counted as number 1.
  await page.getByRole('button', { name: '新建' }).tap();
  await expect(page.getByText('品名、材质、规格、销售价、数量必填')).toBeVisible();
  await choose(page, '规格', 'Φ14');
  await choose(page, '产地', '北岭样钢');
  await choose(page, '来源仓库', '河东样例库');
  await fillIn(page, '销售价', '3385');
  // Typed last, the pieces still bring their tons.
  await page.getByRole('textbox', { name: '件数' }).fill('3');
  // The panel looks the same afterwards: an impatient second tap means no second item.
  await tapTwice(page.getByRole('button', { name: '新建' }));
  await expect(page.getByText('已经有1条数据,以下将新建第2条')).toBeVisible();
  // Only the size and the pieces are entered anew. Price, origin, supplier and warehouse carry
  // over from the first item, as the request body below shows.
  await choose(page, '规格', 'Φ12');
  await fillIn(page, '件数', '2');
  // 2 pieces of 2.664 each make 5.328.
  await expect(page.getByRole('textbox', { name: /^数量/ })).toHaveValue('5.328');
  // The enter key takes the row as well, and goes on with the pieces of the next one.
  await page.getByRole('textbox', { name: /^销售价/ }).tap();
  await page.keyboard.press('Enter');
  await expect(page.getByText('已经有2条数据')).toBeVisible();
  await expect(page.getByRole('textbox', { name: '件数' })).toBeFocused();
  await page.keyboard.press('Escape');
  // The copy turns rows of 3 and 2 pieces into 3, 2 and 2, and deleting the first leaves 2 and 2:
  // 4 pieces and 4 × 2.664 = 10.656. One more copy makes it 6 and 15.984.
  await page.getByRole('button', { name: '复制' }).last().tap();
  await page.getByRole('button', { name: '删除' }).first().tap();
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).tap();
  await expect(page.getByText('4/10.656')).toBeVisible();
  await page.getByRole('button', { name: '复制' }).first().tap();
  await expect(page.getByText('6/15.984')).toBeVisible();

  // The sale is made, but its answer is lost: nobody makes it twice without being asked.
  const count = salesBills(books).length;
  // `fetch` lets the platform carry out the request; `abort` then breaks the connection, so the
  // page can't know that it worked.
  const loseAnswer = async (route: Route) => {
    await route.fetch();
    await route.abort('connectionreset');
  };
  await page.route(/act=Sell\.SellBillDirect\.Submit/, loseAnswer, { times: 1 });
  const save = page.getByRole('button', { name: '保存' });
  const body = await sentBy(page, 'Sell.SellBillDirect.Submit', () => save.tap());
  await answerDialog(page, '可能已经提交');
  await save.tap();
  await answerDialog(page, '仍要再次保存吗', '取消');
  expect(salesBills(books)).toHaveLength(count + 1);
  // Compared as text, this also fixes the order of the keys and tells strings from numbers: the
  // quantity goes out as '5.328', the amount as the number 18035.28, which is 5.328 × 3385.
  expect(JSON.stringify(body.itemList[0])).toBe(
    JSON.stringify({
      SpecificationsId: 1,
      MaterialId: 1,
      Origin: 1,
      Length: '',
      UnitNumber: 2,
      Quantity: '5.328',
      Price: '3385.00',
      Amount: 18035.28,
      SupplierId: 201,
      SourceWarehouseId: 3,
      PurchasePrice: 0,
      PurchaseQuantity: '5.328',
      PurchaseAmount: 0,
      IsNeedInvoice: '1',
      UnitWeight: '2.664',
    }),
  );
  expect(body.sellBill).toMatchObject({ BilledDate: '2026-03-18', ShipDate: '2026-03-18', IsNeedInvoice: false });

  await goTo(page, 'sales-bill');
  const card = page.locator('app-bill-card').first();
  await expect(card).toContainText('长桥样例建设');
  await expect(card).toContainText('15.984');
  const saved = salesBills(books).at(-1)!;
  // A deep copy, because the coming save may change the stored object itself and the old values
  // would be gone.
  const before = structuredClone(saved);
  await card.tap();
  await expect(page.getByText(saved.SellBillNumber)).toBeVisible();
  await page.getByRole('button', { name: '编辑' }).tap();
  await expect(page.getByText('编辑先销后进')).toBeVisible();
  await expect(page.getByRole('button', { name: /^供应商/ })).toContainText('北岭样例钢铁');
  await page.getByRole('button', { name: '编辑' }).first().tap();
  await fillIn(page, '销售价', '3400');
  // The last 保存 belongs to the item panel. Once that is closed, a single button of this name is
  // left, and it saves the bill.
  await page.getByRole('button', { name: '保存' }).last().tap();
  await expect(page.getByRole('heading', { name: '编辑明细' })).toBeHidden();
  // Until the bill has been read again nobody sees its old price. The save itself looks at it first.
  let answer = (): void => {};
  let reads = 0;
  // The executor runs at once, so `answer` already releases the promise by the time a request can
  // wait for it.
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/act=Sell\.SellBill\.Query/, async (route) => {
    // Counts the queries whose body mentions `CreateTime`. The first, made by the save, goes
    // straight through; later ones wait until `answer` is called.
    if (route.request().postData()?.includes('CreateTime') && ++reads > 1) await isAnswered;
    await route.continue();
  });
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(page.getByText('我的销售')).toBeVisible();
  await card.tap();
  await expect(page.getByRole('heading', { name: '销售详情' })).toBeVisible();
  // The heading is there while the query is still held back, and 编辑 has to stay away until the new
  // figures arrive.
  await expect(page.getByRole('button', { name: '编辑' })).toHaveCount(0);
  answer();
  await expect(page.getByText('3,400.00').first()).toBeVisible();
  const changed = salesBills(books).find((one) => one.Id === saved.Id)!;
  const [item] = before.items;
  // The copy gets the expected change by hand: 5.328 × 3400 = 18115.2. `FloatSellPrict` is taken
  // over from the result, and whatever else differs makes the comparison fail.
  item.Price = 3400;
  item.Amount = 18115.2;
  item.FloatSellPrict = changed.items[0].FloatSellPrict;
  expect(changed).toEqual(before);
});
