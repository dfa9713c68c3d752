/*
 * Reports lorry plates through the older forms and checks which vehicle records come of it, then
 * checks the list of dispatch bills. These forms take their items from the session storage of the
 * page, so `handOver` has to put them there before `goTo` opens the form. Two of the tests untick
 * an item to prove that plates reach only the ticked ones. The outcome is read from the platform's
 * vehicles, not from the screen alone.
 */
import type { Page } from '@playwright/test';
import { dispatchBills } from '../platform/world/dispatch-bills';
import { fleetOrders } from '../platform/world/fleet-orders';
import { logisticsOrders } from '../platform/world/logistics-orders';
import { salesBills } from '../platform/world/sales-bills';
import { booksOf } from '../platform/world/table';
import { vehicles } from '../platform/world/vehicles';
import { answerDialog, goTo, openScreen } from './support/app';
import { expectEach } from './support/rows';
import { expect, test } from './support/test';

/** As a screen that opens them would: the record is found also after a reload. */
const handOver = (page: Page, key: string, items: readonly object[]) =>
  page.evaluate(([name, json]) => sessionStorage.setItem(`tempbzyh_${name}`, json), [
    key,
    JSON.stringify({ bn7yd: items }),
  ] as const);

test('typed plates reach the ticked items of a shipper order', async ({ page, platform }) => {
  // Order and item number make one key, such as "12 3", because an item number alone might not
  // tell which order it belongs to.
  const reported = new Set(vehicles(platform).map((one) => `${one.OrderId} ${one.SN}`));
  // The order needs two items, one to tick and one to leave out, and a first item with plates
  // already reported. Without those the question about replacing them would not come up.
  const order = logisticsOrders(booksOf(platform, 1001))
    .filter(({ Id, items }) => items.length > 1 && reported.has(`${Id} ${items[0].SN}`))
    .at(-1)!;
  const [first, second] = order.items;
  // Session storage belongs to an origin, so some screen of the app must be open before anything
  // can be handed over.
  await openScreen(page, 'about');
  const toItem = (item: typeof first) => ({ ...item, ProductName: '螺纹钢', Specifications: 'Φ12' });
  await handOver(page, 'logisticsDetailList', [first, second].map(toItem));
  await goTo(page, `logistics-order/car/${order.Id}/0`);
  await page.getByRole('checkbox').last().uncheck();
  // Mixes a full-width comma, a plain comma and a repeated plate. 样Z1，样Z2,样Z1 has to arrive as
  // 样Z1,样Z2.
  await page.getByRole('textbox', { name: '车号' }).fill('样Z1，样Z2,样Z1');
  await page.getByRole('button', { name: '确定' }).tap();
  await answerDialog(page, /已报的车号样.*将被替换/);
  await expect(page.getByText('操作成功')).toBeVisible();
  const platesOf = (SN: number) =>
    vehicles(platform)
      .filter((one) => one.OrderId === order.Id && one.SN === SN)
      .map((one) => one.StrVehicleNumber);
  // The whole list is compared: one record with the new plates, so the former ones were replaced
  // and not added to.
  expect(platesOf(first.SN)).toEqual(['样Z1,样Z2']);
  expect(platesOf(second.SN)).not.toContain('样Z1,样Z2');
});

test('chosen cars are written into the items of a fleet order and sent with the given contact', async ({
  page,
  platform,
}) => {
  const order = fleetOrders(booksOf(platform, 1001)).at(-1)!;
  await openScreen(page, 'about');
  await handOver(
    page,
    'default',
    order.items.map((item) => ({ ...item, ProductName: '螺纹钢', DtlName: '螺纹钢/Φ12' })),
  );
  // The contact travels in the address, name first and then telephone, and must end up in the
  // order as its responsible person.
  await goTo(page, `logistics-carriage/car/${order.Id}/司机甲/15400000501`);
  await page.getByRole('button', { name: /选择车辆/ }).tap();
  const list = page.getByRole('dialog');
  await list.getByText('样A00003', { exact: true }).tap();
  await list.getByText('样A00005', { exact: true }).tap();
  await list.getByRole('button', { name: '确定' }).tap();
  // 设置 writes the chosen cars into the items on the screen; only 确定 further down sends them. Both
  // plates must be visible in between.
  await page.getByRole('button', { name: '设置', exact: true }).tap();
  await expect(page.getByText('样A00003,样A00005').first()).toBeVisible();
  await page.getByRole('button', { name: '确定' }).tap();
  await answerDialog(page, /已报的车号样.*将被替换/);
  await expect(page.getByText('操作成功')).toBeVisible();
  expect(order).toMatchObject({ Responsible: '司机甲', ResponsibleTel: '15400000501' });
  expect(vehicles(platform).at(-1)!.StrVehicleNumber).toBe('样A00003,样A00005');
});

test('the first form of the report needs items, and saves its plates with them', async ({ page, platform }) => {
  const bill = salesBills(booksOf(platform, 1001))
    .filter(({ items }) => items.length > 1)
    .at(-1)!;
  const [first, second] = bill.items;
  const plates = page.getByRole('textbox', { name: '车号' });
  const confirm = page.getByRole('button', { name: '确定' });
  // Opened without a handed-over record, the form has no items, and a filled-in plate alone must
  // not be enough to send it.
  await openScreen(page, `reportcarno/sales/${bill.Id}`);
  await plates.fill('样Z1');
  await confirm.tap();
  await expect(page.getByText('请至少选择一条报车号的明细')).toBeVisible();

  await handOver(
    page,
    'default',
    [first, second].map((item) => ({ ...item, Id: item.SellBillItemId, ProductName: '螺纹钢' })),
  );
  await goTo(page, `demo/reportcarno/sales/${bill.Id}`);
  await page.getByRole('checkbox').last().uncheck();
  await plates.fill('样Z1，样Z2,样Z1');
  await confirm.tap();
  await expect(page.getByText('操作成功')).toBeVisible();
  const platesOf = (SN: number) =>
    vehicles(platform)
      .filter((one) => one.SN === SN)
      .map((one) => one.StrVehicleNumber);
  // The records are filtered by item number alone, so others may stand beside the new one. Hence
  // the check for containing it, not for the whole list.
  expect(platesOf(first.SN)).toContain('样Z1,样Z2');
  expect(platesOf(second.SN)).not.toContain('样Z1,样Z2');
});

test('a dispatch bill of sixty lines comes whole, and chips and panel narrow the list', async ({ page, platform }) => {
  const long = dispatchBills(platform).find(({ items }) => items.length === 60)!;
  await openScreen(page, 'home/dispatch');
  const cards = page.locator('app-dispatch-bill article');
  await expect(cards.nth(9)).toBeAttached();
  await page.getByRole('button', { name: '已签收' }).tap();
  await expectEach(cards, (text) => text.includes('已签收'));

  await page.getByRole('button', { name: '设置筛选条件' }).tap();
  await page.getByRole('textbox', { name: '搜索' }).fill(long.BillNo);
  await page.getByRole('button', { name: '保存' }).tap();
  await page.getByRole('button', { name: '点击加载更多' }).tap();
  await expect(cards).toHaveCount(1);
  // The total is right only if all sixty lines came, since a missing line would lower the sum.
  const pieces = long.items.reduce((sum, item) => sum + item.Number, 0);
  // Sets a comma before the last three digits: 1234 becomes 1,234, while 345 stays as it is
  // because `\B` allows none at the very start. One comma is enough for totals below a million.
  await expect(cards.getByText(String(pieces).replace(/\B(?=\d{3}$)/, ','), { exact: true })).toBeVisible();
});
