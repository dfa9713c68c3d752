/*
 * Takes every kind of bill used here through the report of car numbers: choosing or typing plates,
 * adding, changing and deleting cars and drivers on the way, and saving over what was reported
 * before. The helpers drive the lists in the dialogs, and the tests then look both at the screen
 * and into the platform's books. Much of it concerns order: back presses, answers that come late
 * or get lost, colleagues who change a record meanwhile, and a second report opened over the
 * first. Such steps wait for a visible sign before they go on.
 */
import type { Page } from '@playwright/test';
import type { Platform } from '../platform/server';
import { fleetCars } from '../platform/world/cars';
import { driverRecords, fleetDrivers } from '../platform/world/drivers';
import { fleetOrders } from '../platform/world/fleet-orders';
import { fullBills } from '../platform/world/full-bills';
import { purchaseBills } from '../platform/world/purchase-bills';
import { salesBills } from '../platform/world/sales-bills';
import { booksOf } from '../platform/world/table';
import { vehicles } from '../platform/world/vehicles';
import { BillType } from '../src/core/enumerations';
import { logIn } from './support/account';
import { answerDialog, goTo, openScreen } from './support/app';
import { expect, pressBack, test } from './support/back';
import { holdAnswer } from './support/late-answers';

/**
 * Gives the first bill of a type, so each call with the same type yields the same one as long as
 * the books aren't changed in between.
 */
const find = (platform: Platform, type: BillType) =>
  fullBills(booksOf(platform, 1001)).find((one) => one.Type === type)!;
const idOf = (platform: Platform, type: BillType) => find(platform, type).Id;

const title = (page: Page) => page.getByRole('heading', { level: 1 });
const tapButton = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().tap();
const field = (page: Page, name: string) => page.getByRole('textbox', { name });

/** The open list with what the search leaves of it. */
async function search(page: Page, text: string) {
  const list = page.getByRole('dialog');
  await list.getByRole('textbox').fill(text);
  // The first entry must match and none may be left that doesn't; together they show that the list
  // has finished filtering and isn't just empty. Tapping sooner could hit an entry of the old
  // list.
  await expect(list.locator('.mpc-pick').first()).toContainText(text);
  await expect(list.locator('.mpc-pick').filter({ hasNotText: text })).toHaveCount(0);
  return list;
}

async function pick(page: Page, name: RegExp, ...texts: string[]): Promise<void> {
  // The list is opened once and searched for one text after the other, so that several cars add up
  // to one choice. Callers confirm a choice of cars afterwards, but not that of a driver.
  await tapButton(page, name);
  for (const text of texts) await (await search(page, text)).locator('.mpc-pick').first().tap();
}

async function openEditor(page: Page, name: RegExp, text: string): Promise<void> {
  // The editor opens over the list, which stays open beneath it. Callers therefore have to close
  // the list with one more back press after leaving the editor.
  await tapButton(page, name);
  await (await search(page, text)).getByText('修改').first().tap();
  await expect(title(page)).toHaveText('修改车号');
}
/** The new plates take the place of those that are named. */
async function saveOver(page: Page, ...plates: string[]): Promise<void> {
  // Without plates it checks merely that the question about replacing is asked.
  await tapButton(page, '保存');
  const question = page.getByRole('alertdialog');
  for (const plate of plates) await expect(question).toContainText(plate);
  await answerDialog(page, '将被替换');
}

const confirm = (page: Page) => page.getByRole('dialog').getByRole('button', { name: '确定' }).tap();

test('two lorries are reported for one item of each kind of trading bill, and a colleague sees them', async ({
  page,
  platform,
  openOtherPhone,
}) => {
  const address = `purchase-bill/detail/${idOf(platform, BillType.PurchaseBill)}`;
  await openScreen(page, address);
  await tapButton(page, '报车号');
  await expect(title(page)).toHaveText('报车号');
  // The first box stands for all items: taking out the first item, which has the second box, must
  // clear it as well. So the report is for the second item, at index 1 in the table below.
  await page.getByRole('checkbox').nth(1).uncheck();
  await expect(page.getByRole('checkbox').first()).not.toBeChecked();
  await tapButton(page, '保存');
  await answerDialog(page, '必须填写车号');
  // A full-width comma, a plain one and a plate given twice must still come out as two lorries.
  await field(page, '车号').fill('样Z00001，样Z00002,样Z00001');
  await tapButton(page, '保存');
  // The lorry of the shipper order stays, and a back press keeps the others as well.
  await expect(page.getByRole('alertdialog')).toContainText('样A12345');
  await expect(page.getByRole('alertdialog')).not.toContainText('样D13579');
  await pressBack(page);
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  // Looks into the platform's books, since a closed question alone doesn't show that nothing was
  // saved.
  expect(vehicles(platform).some((one) => one.StrVehicleNumber.includes('样Z00001'))).toBe(false);
  await saveOver(page, '样A12345', '样C24680');
  await expect(title(page)).toHaveText('采购单详情');
  const items = page.locator('app-item-table').first().getByRole('listitem');
  await expect(items.nth(1)).toContainText('样Z00001');
  await expect(items.nth(1)).toContainText('样Z00002');
  await expect(items.first()).not.toContainText('样Z');

  // A second phone with its own login can know the plates only from the platform, not from the
  // memory of the first.
  const colleague = await openOtherPhone();
  await logIn(colleague, 'linhe');
  await openScreen(colleague, address);
  await expect(colleague.getByRole('button', { name: '样Z00002' }).first()).toBeVisible();

  // Here the last item is taken out instead of the first. The type is part of the plates, so no
  // bill can pass with the plates of the one before.
  for (const type of [BillType.ReceiveSalesBill, BillType.ReceivePurchaseBill, BillType.SalesBill]) {
    const { path, Id } = find(platform, type);
    await goTo(page, path ?? `sales-bill/detail/${Id}`);
    await tapButton(page, '报车号');
    await page.getByRole('checkbox').last().uncheck();
    await field(page, '车号').fill(`样Z${type}0001，样Z${type}0002`);
    await saveOver(page, '样');
    await expect(items.nth(0)).toContainText(`样Z${type}0002`);
    await expect(items.last()).not.toContainText(`样Z${type}0002`);
  }
});

test('a fleet order gets two cars and a driver, whose records are changed and deleted on the way', async ({
  page,
  platform,
}) => {
  const books = booksOf(platform, 1001);
  const id = idOf(platform, BillType.FVNTFleetOrder);
  await openScreen(page, `logistics-carriage/detail/${id}`);
  await tapButton(page, '报车号');
  await pick(page, /^车号/, '样A00007', '样A00499');
  await confirm(page);
  // The last of 500 drivers is found by his phone number.
  await pick(page, /^司机/, fleetDrivers(books).at(-1)!.ContactPhone);
  // The number comes with the chosen driver; nobody has typed it.
  await expect(field(page, '手机号')).toHaveValue(fleetDrivers(books).at(-1)!.ContactPhone);

  // The back key leads from the editor into the open list, and then closes that alone.
  await openEditor(page, /^车号/, '样A00007');
  await pressBack(page);
  await expect(page.getByRole('dialog')).toBeVisible();
  await pressBack(page);
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(title(page)).toHaveText('报车号');

  // A chosen car that gets another plate must stay chosen under the new one: 样A00007 turns into
  // 样B00007, next to 样A00499.
  await changeCar(page, '样A00007', '样B00007');
  await expect(page.getByRole('button', { name: /^车号.*样B00007.*样A00499/ })).toBeVisible();
  await openEditor(page, /^车号/, '样A00499');
  await tapButton(page, '删除当前车号');
  await answerDialog(page, '您确定要删除吗？');
  await expect(page.getByRole('dialog')).toBeVisible();
  await pressBack(page);
  // Deleting a car also takes it out of the choice.
  await expect(page.getByRole('button', { name: /^车号/ })).not.toContainText('样A00499');
  // The record stays in the books and is marked as deleted, so it can still be found here.
  expect(fleetCars(books).find((one) => one.TransportNumber === '样A00499')!.IsDeleted).toBe(1);

  // One card adds a car and a driver. The car joins those already chosen, whereas the driver takes
  // the place of the one before.
  await tapButton(page, '+新增');
  await field(page, '车号').fill('样C00001');
  await field(page, '司机').fill('司机新');
  await field(page, '手机号').fill('15400009999');
  await tapButton(page, '保存');
  await expect(page.getByRole('button', { name: /^车号.*样B00007.*样C00001/ })).toBeVisible();
  await expect(page.getByRole('button', { name: /^司机/ })).toContainText('司机新');

  await saveOver(page);
  await expect(title(page)).toHaveText('车队订单详情');
  await expect(page.getByRole('button', { name: '样C00001' }).first()).toBeVisible();
  await expect(page.getByRole('button', { name: '司机新' })).toBeVisible();
  const order = fleetOrders(books).find((one) => one.Id === id)!;
  expect(order).toMatchObject({ Responsible: '司机新', ResponsibleTel: '15400009999' });
});

test('after a colleague has taken an item off the bill, the next report knows those that are left', async ({
  page,
  platform,
}) => {
  // With more than one item, something is left to report after the first has gone. The array
  // belongs to the platform's bill, so shortening it below changes what the platform knows.
  const { items, Id } = salesBills(booksOf(platform, 1001))
    .filter((one) => one.items.length > 1 && !one.ReceiptDate)
    .at(-1)!;
  await openScreen(page, `sales-bill/detail/${Id}`);
  await tapButton(page, '报车号');
  await field(page, '车号').fill('样Z00001');
  // This must happen after the report has opened: the phone still holds the item, and saving sends
  // one that no longer exists.
  items.shift();
  await tapButton(page, '保存');
  await answerDialog(page, '明细不存在');
  // Leaving the report and opening it again lets it start from the items that are left.
  await pressBack(page);
  await tapButton(page, '报车号');
  await field(page, '车号').fill('样Z00001');
  await tapButton(page, '保存');
  await expect(title(page)).toHaveText('销售详情');
  // The plate appears once for each item that is left.
  await expect(page.getByRole('button', { name: '样Z00001' })).toHaveCount(items.length);
});

test('a new lorry comes to the bill for which it was entered, and to no other report', async ({ page, platform }) => {
  const [first, other] = fleetOrders(booksOf(platform, 1001)).slice(-2);
  const lorries = page.getByRole('button', { name: /^车号/ });
  const openNew = async () => {
    await tapButton(page, '报车号');
    await tapButton(page, '+新增');
    await expect(title(page)).toHaveText('新增车号');
  };
  await openScreen(page, `logistics-carriage/detail/${first.Id}`);
  await openNew();
  await pressBack(page);
  // Puts something into the first report, which then stays behind in the history while the second
  // is opened.
  await field(page, '手机号').fill('15400001111');
  // As a notification does.
  await goTo(page, 'home/msg-category');
  await goTo(page, `logistics-carriage/detail/${other.Id}`);
  await openNew();
  await field(page, '车号').fill('样C00009');
  await tapButton(page, '保存');
  await expect(lorries).toContainText('样C00009');
  // The way back leads through the second order and the messages to the first report. The card
  // isn't among these places, so saving must have taken it out of the history.
  for (const place of [/\/detail\/\d+$/, /\/home\/msg-category$/, new RegExp(`/reportcarnov2/\\d+/${first.Id}$`)]) {
    await pressBack(page);
    await expect(page).toHaveURL(place);
  }
  // The field has to be there first, so that the missing plate means something.
  await expect(lorries).toBeVisible();
  await expect(lorries).not.toContainText('样C00009');
});

test('an addition that ends late changes nothing of what was chosen meanwhile', async ({ page, platform }) => {
  const books = booksOf(platform, 1001);
  const id = idOf(platform, BillType.FVNTFleetOrder);
  await openScreen(page, `logistics-carriage/detail/${id}`);
  await tapButton(page, '报车号');
  await tapButton(page, '+新增');
  await field(page, '车号').fill('样C00009');
  await field(page, '司机').fill('司机新');
  // The hold has to be in place before saving. Just the driver's addition is held, so the card is
  // still waiting when it is left.
  const added = await holdAnswer(page, /Fleet\.Base\.Driver\.Add/);
  await tapButton(page, '保存');
  // Going back before the request is on its way would test something else.
  await added.isAsked;
  await pressBack(page);
  await pick(page, /^车号/, '样A00009');
  await confirm(page);
  await pick(page, /^司机/, '司机甲');

  // The plates are being checked when the addition is answered.
  const checked = await holdAnswer(page, /DataExchange\.GetVehicleNumber/);
  await tapButton(page, '保存');
  await checked.isAsked;
  added.answer();
  // Once the driver is in the books the check may go on. This fixes the order: first the late
  // addition, then the end of the save.
  await expect.poll(() => fleetDrivers(books).some((one) => one.Name === '司机新')).toBe(true);
  checked.answer();
  await answerDialog(page, '将被替换');
  await expect(title(page)).toHaveText('车队订单详情');
  // The driver chosen by hand stays, not the one whose addition ended late.
  expect(fleetOrders(books).find((one) => one.Id === id)).toMatchObject({ Responsible: '司机甲' });
  await expect(page.getByRole('button', { name: '样A00009' }).first()).toBeVisible();
  await expect(page.getByText('样C00009')).toHaveCount(0);
});

test('a car and a driver whose answers were lost are taken as they are, and a typed number outlives the card', async ({
  page,
  platform,
}) => {
  const books = booksOf(platform, 1001);
  await openScreen(page, `logistics-carriage/detail/${idOf(platform, BillType.FVNTFleetOrder)}`);
  await tapButton(page, '报车号');
  await tapButton(page, '+新增');
  await field(page, '车号').fill('样C00001，样C00002');
  await field(page, '司机').fill('司机新');
  await field(page, '手机号').fill('15400009999');
  // The first save loses the answer about the car, the second that about the driver, and the third
  // goes through. Though saved three times, the books must hold one car and one driver.
  for (const act of ['Fleet.Base.Transport.Add', 'Fleet.Base.Driver.Add']) {
    platform.fail({ act, kind: 'lost' });
    await tapButton(page, '保存');
    await answerDialog(page, '可能已经提交');
  }
  await tapButton(page, '保存');
  await expect(page.getByRole('button', { name: /^司机/ })).toContainText('司机新');
  // Both plates belong to one car. The full-width comma that was typed has become a semicolon, and
  // the same text is looked for in the books.
  await expect(page.getByRole('button', { name: /^车号/ })).toContainText('样C00001;样C00002');
  expect(fleetCars(books).filter((one) => one.TransportNumber === '样C00001;样C00002')).toHaveLength(1);
  expect(fleetDrivers(books).filter((one) => one.Name === '司机新')).toHaveLength(1);

  // A number typed into the report, which differs from the one on the driver's card.
  await field(page, '手机号').fill('15400008888');
  await tapButton(page, /^司机/);
  await (await search(page, '司机新')).getByText('修改').first().tap();
  await expect(title(page)).toHaveText('修改司机');
  await field(page, '身份证').fill('样例证件丁');
  // The list from which the card was opened doesn't know of a colleague's correction.
  fleetDrivers(books).find((one) => one.Name === '司机新')!.ContactPhone = '15400007777';
  await tapButton(page, '保存修改');
  await answerDialog(page, '已有人修改过这条记录');
  await expect(page.getByRole('dialog')).toBeVisible();
  await pressBack(page);
  // The card's new identity entry has come into the report, while the typed number outlives both
  // the old 15400009999 and the colleague's 15400007777.
  await expect(field(page, '身份证')).toHaveValue('样例证件丁');
  await expect(field(page, '手机号')).toHaveValue('15400008888');
});

test('a shipper order gets the records of two lorries with their drivers', async ({ page, platform }) => {
  const books = booksOf(platform, 1001);
  const id = idOf(platform, BillType.LogisticsOrderBill);
  await openScreen(page, `logistics-order/detail/${id}`);
  await tapButton(page, '报车号');
  const [, second, third] = driverRecords(books);
  // Two records share one plate, so a plate doesn't tell them apart. The test needs this, and
  // picks the third record by its driver's name instead.
  expect(second.VehicleNumber).toBe(third.VehicleNumber);
  await pick(page, /^车号/, third.DriverName, '样A00009');
  await confirm(page);
  // The numbers of both drivers are joined by a comma, in the order in which the records were
  // chosen.
  await expect(field(page, '手机号')).toHaveValue(`${third.Tel},${driverRecords(books)[8].Tel}`);
  await saveOver(page);
  await expect(title(page)).toHaveText('货主订单详情');
  await expect(page.getByRole('button', { name: '样A00009' }).first()).toBeVisible();
  const reported = vehicles(platform).filter((one) => one.OrderId === id);
  // The drivers' names are joined in the same way, on the rows of this order.
  expect(reported.every((one) => one.DriverName === `${third.DriverName},${driverRecords(books)[8].DriverName}`)).toBe(
    true,
  );
});

async function changeCar(page: Page, from: string, to: string): Promise<void> {
  await openEditor(page, /^车号/, from);
  // The search of the list that is still open goes by the same name.
  await expect(title(page)).toHaveText('修改车号');
  await field(page, '车号').fill(to);
  await tapButton(page, '保存修改');
  // Saving leads back into the list, and the back press then closes it.
  await expect(page.getByRole('dialog')).toBeVisible();
  await pressBack(page);
}

test('a report that is loaded anew has the goods of its own bill, although another one was opened since', async ({
  page,
  platform,
}) => {
  const [first, second] = purchaseBills(booksOf(platform, 1001)).slice(-2);
  const goods = page.locator('app-checked-items');
  await openScreen(page, `purchase-bill/detail/${first.Id}`);
  await tapButton(page, '报车号');
  await expect(goods).toContainText('件数');
  // Kept for the comparison at the end, after the other bill and the reload.
  const shown = await goods.innerText();
  await field(page, '车号').fill('样A00009');
  // As a notification does.
  await goTo(page, `purchase-bill/detail/${second.Id}`);
  await tapButton(page, '报车号');
  // The two bills must have different goods, or the last comparison couldn't tell them apart.
  await expect(goods).not.toHaveText(shown);
  // The reload wipes what the page holds in memory, so the first report can't get its goods from
  // there.
  await page.reload();
  // Two steps back: from the second report to its bill, and from there to the first report.
  await tapButton(page, '返回');
  await expect(title(page)).toHaveText('采购单详情');
  await tapButton(page, '返回');
  await expect(page).toHaveURL(new RegExp(`/${first.Id}$`));
  expect(await goods.innerText()).toBe(shown);
});
