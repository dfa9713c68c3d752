/*
 * Follows bills between trading partners through lists, filters, details, contracts, invoice
 * numbers and the receipt of goods. Expected figures are computed from the simulated platform's
 * own records and compared with what the page shows. The tests also change those records directly,
 * to play a partner or colleague who acts while the page is open. Helpers hold requests back or
 * wait for lists to settle, so that the order of events is fixed and not left to timing.
 */
import type { Locator, Page } from '@playwright/test';
import type {} from '../platform/phone/phone-bridge';
import { smsBox } from '../platform/account/sms';
import type { Platform } from '../platform/server';
import { filesAt } from '../platform/world/bill-files';
import { type ExchangeBill, exchangeBills, exchangedBills, folderOf } from '../platform/world/exchange-bills';
import { sumOf } from '../platform/world/figures';
import { fullBills } from '../platform/world/full-bills';
import { booksOf } from '../platform/world/table';
import { platesOfGoods } from '../platform/world/vehicles';
import { Formatter } from '../src/utility/formatter';
import { logIn } from './support/account';
import { answerDialog, APP, goTo, openScreen } from './support/app';
import { expect, pressBack, test } from './support/back';
import { swipe } from './support/touch';

/** From this day on a list shows its bills by itself. */
const MONTH_AGO = '2026-02-16';

const cards = (page: Page) => page.locator('app-bill-card');
/**
 * A plain string matches every button whose name contains it. Callers anchor a regular expression
 * where a longer name would fit too: /^收料$/ leaves out 收料(已收).
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const fact = (page: Page, name: string) => page.locator('.facts > div').filter({ hasText: name });
/** The bill of a kind that has everything. */
const pathOf = (platform: Platform, type: number) =>
  fullBills(booksOf(platform, 1001)).find((one) => one.Type === type)!.path!;
/**
 * Takes the last segment, so a path that ends in /100 gives 100.
 */
const idIn = (path: string) => Number(path.split('/').at(-1));

/**
 * Loads until the list says that there is no more, and returns the number of cards. Since
 * isVisible answers at once without waiting, each look at the button follows an expectation that
 * either the button or the end mark is there. Otherwise a list that is still loading would pass
 * for a finished one.
 */
async function loadAll(page: Page): Promise<number> {
  const more = button(page, '点击加载更多');
  const end = page.getByText('没有更多数据');
  await expect(more.or(end)).toBeVisible();
  while (await more.isVisible()) {
    const before = await cards(page).count();
    await more.tap();
    // Either sign of progress will do, because the last load may bring the end mark and no further
    // card.
    await expect.poll(async () => (await cards(page).count()) > before || (await end.isVisible())).toBe(true);
    await expect(more.or(end)).toBeVisible();
  }
  return cards(page).count();
}

/** Puts the list's values back, sets others, and saves them. */
async function filterAnew(page: Page, set: (panel: Locator) => Promise<void>): Promise<void> {
  // A callback that does nothing leaves the list with its default filter.
  await button(page, '设置筛选条件').tap();
  const panel = page.getByRole('dialog', { name: '筛选条件' });
  await button(page, '重置').tap();
  await set(panel);
  await button(page, '保存').tap();
  await expect(panel).toBeHidden();
}

/** The next request to the address waits until it is released. */
async function hold(page: Page, request: RegExp): Promise<() => void> {
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  // Serves one request only, so later requests to the same address pass freely. The route has to
  // be in place before the act that sends the request.
  await page.route(request, (route) => held.then(() => route.continue()), { times: 1 });
  return release;
}

/** While the request of an act is under way, the page is busy, and a further tap on the button does nothing. */
async function expectOnce(page: Page, name: string | RegExp, request: RegExp, act: () => Promise<void>): Promise<void> {
  const release = await hold(page, request);
  await act();
  await expect(page.getByRole('status', { name: '加载中' })).toBeVisible();
  // The event goes straight to the button. A real tap would first wait until nothing covers it,
  // and the busy page may do just that.
  await button(page, name).dispatchEvent('click');
  // A second act would have opened another prompt or question.
  await expect(page.locator('.modal-layer')).toHaveCount(0);
  release();
}

async function pullDown(page: Page): Promise<void> {
  // With the content at its top, the 260 pixels of the swipe have nothing left to scroll back.
  await page.getByRole('main').evaluate((content) => content.scrollTo(0, 0));
  await swipe(page, [200, 300], [200, 560]);
  await expect(page.locator('.refreshing')).toHaveCount(0);
}

/** The prompt begins with the number that is stored. */
async function enterInvoiceNumber(page: Page, number: string, before?: string, meanwhile?: () => void): Promise<void> {
  await button(page, '报发票号').tap();
  const prompt = page.getByRole('dialog', { name: '请填写发票号码' });
  // An empty string is checked as well and demands an empty prompt; only a missing argument skips
  // the check.
  if (before !== undefined) await expect(prompt.getByRole('textbox')).toHaveValue(before);
  await prompt.getByRole('textbox').fill(number);
  // Runs after the number is typed and before it is confirmed, the moment at which a colleague's
  // change matters.
  meanwhile?.();
  await prompt.getByRole('button', { name: '确定' }).tap();
}

/** Another frame of the page pretends all the time that it has printed a contract. */
const hearForgeries = (page: Page) =>
  page.evaluate(async () => {
    const forgery = { act: 'response', print: { html: '<p>合计金额：0</p>' } };
    const frame = document.body.appendChild(document.createElement('iframe'));
    frame.hidden = true;
    frame.srcdoc = `<script>setInterval(() => parent.postMessage(${JSON.stringify(forgery)}, '*'), 20)</script>`;
    // Returns after a first message has arrived, so the forgeries are already coming in when the
    // test goes on.
    await new Promise((resolve) => addEventListener('message', resolve, { once: true }));
  });

/**
 * Gives pieces, quantity and amount in the order of the list's totals, through the client's own
 * formatter, so that the texts can be compared directly.
 */
const sumsOf = (bills: readonly ExchangeBill[]) => {
  const items = bills.flatMap((one) => one.items);
  return [
    Formatter.UnitToString(sumOf(items, (one) => one.DFUnitNumber)),
    Formatter.QuantityToString(sumOf(items, (one) => one.DFQuantity)),
    Formatter.AmountToString(sumOf(items, (one) => one.DFAmount)),
  ];
};

test('a buyer sees how many bills wait, finds them all, and comes back to where he was', async ({ page, platform }) => {
  test.slow();
  await logIn(page);
  await page.goto(APP);
  await button(page, '我的采购').tap();
  // The number is awaited first, since the text is read only once below.
  const toAudit = button(page, /待审单/);
  await expect(toAudit).toContainText(/\d/);
  const waiting = Number(/\d+/.exec((await toAudit.textContent())!));
  await toAudit.tap();
  const tabs = page.getByRole('navigation', { name: '我的采购' }).getByRole('button');
  await expect(page.getByRole('heading', { name: '我的采购（待审单）' })).toBeVisible();
  await expect(tabs).toHaveText([/接收销售单\s*\d+/, /已发送采购单\s*\d+/]);
  const [received, sent] = (await tabs.allTextContents()).map((text) => Number(/\d+/.exec(text)));
  expect(received).toBeGreaterThan(20);
  // The number on the market's button is that of both lists together.
  expect(received + sent).toBe(waiting);
  expect(await loadAll(page)).toBe(received);
  await expect(cards(page).filter({ hasText: '已审单' })).toHaveCount(0);
  // Dates are compared as text, which works because year, month and day stand in that order.
  const bills = exchangedBills(booksOf(platform, 1001), 'sales', 'To').filter(
    (one) => !one.IsPurchaseAudit && one.BilledDate >= MONTH_AGO,
  );
  await expect(page.locator('.totals dd')).toHaveText(sumsOf(bills));

  // The 21st card lies beyond the first two loads of ten. On the way back the list must therefore
  // restore the loaded rows as well as the place.
  const bill = cards(page).nth(20);
  const name = await bill.locator('strong').first().textContent();
  await bill.tap();
  await expect(page.getByRole('heading', { name: '接收销售单详情' })).toBeVisible();
  await expect(fact(page, '卖方公司')).toContainText(name!.trim());
  await pressBack(page);
  await expect(bill).toBeInViewport();

  // The market opens the list chosen last.
  await tabs.nth(1).tap();
  await expect(tabs.nth(1)).toHaveAttribute('aria-current', 'page');
  await expect(cards(page)).toHaveCount(10);
  await pressBack(page);
  await toAudit.tap();
  await expect(page.getByRole('heading', { name: '我的采购（待审单）' })).toBeVisible();
  await expect(tabs.nth(1)).toHaveAttribute('aria-current', 'page');
});

test('bills that come and go while a seller reads his list are neither skipped nor counted twice', async ({
  page,
  platform,
}) => {
  test.slow();
  // A function and not a list, because the test changes the bills and needs the expected state
  // anew each time. The newest Id comes first, as the list is expected to show them.
  const waiting = () =>
    exchangedBills(booksOf(platform, 1001), 'sales', 'From')
      .filter((one) => !one.ExchangeInvoiceNumber && one.BilledDate >= MONTH_AGO)
      .sort((one, other) => other.Id - one.Id);
  const totals = page.locator('.totals dd');
  const last = cards(page).nth(19);
  // So long a bill that the rows behind it have to be asked for.
  const { items: many } = waiting()[21];
  // The 22nd bill belongs to the third load of ten, so it is not yet among the cards when the
  // first two loads are there.
  for (let count = 0; count < 100; count++) many.push({ ...many[0] });
  await openScreen(page, 'trade/sell_sales/6');
  await button(page, '点击加载更多').tap();
  await expect(last).toBeVisible();
  await button(page, '点击加载更多').scrollIntoViewIfNeeded();
  // The place on the screen is kept for the comparison after the list has changed above it.
  const { y } = (await last.boundingBox())!;
  const text = await last.textContent();

  // A snapshot, so that the positions below keep their meaning while bills drop out of the list.
  const before = waiting();
  // An invoice number takes a bill out of this list, so the ten newest disappear.
  for (const bill of before.slice(0, 10)) bill.ExchangeInvoiceNumber = 'FP';
  // One bill that stays at the top gains a row, and one further down, not loaded yet, shrinks to a
  // single row. Totals and paging must cope with both.
  const [newest, { items }] = [before[10], before[40]];
  newest.items.push({ ...newest.items[0] });
  items.length = 1;
  await button(page, '点击加载更多').tap();
  await expect(totals).toHaveText(sumsOf(waiting()));
  await expect(cards(page)).toHaveCount(30);
  // Ten cards above it are gone, so the card at index 19 now has index 9.
  const moved = cards(page).nth(9);
  expect(await moved.textContent()).toBe(text);
  expect(Math.abs((await moved.boundingBox())!.y - y), 'it stays under the eyes').toBeLessThan(2);

  const loaded = await loadAll(page);
  // Just the ten bills are missing: a skipped bill would make the number smaller, one shown twice
  // would make it larger.
  expect(loaded).toBe(before.length - 10);
  const shown = await cards(page).allTextContents();
  await page.reload();
  await expect(totals).toHaveText(sumsOf(waiting()));
  await loadAll(page);
  // The list pieced together during the changes must equal the one that is loaded afresh.
  expect(shown).toEqual(await cards(page).allTextContents());
});

test('what a buyer filters by holds on every page, and the counts follow the days', async ({ page, platform }) => {
  test.slow();
  const bills = exchangedBills(booksOf(platform, 1001), 'sales', 'To').filter(
    (one) => !one.IsPurchaseAudit && one.BilledDate >= MONTH_AGO,
  );
  const totals = page.locator('.totals dd');
  const others = cards(page).filter({ hasNotText: '已派车' });
  await openScreen(page, 'trade/gather_sales/5');
  await expect(totals).toHaveText(sumsOf(bills));
  // There must be cards that the filter can remove, or their absence further down would prove
  // nothing.
  await expect(others).not.toHaveCount(0);

  // The exact name is needed, as other buttons may contain these words.
  await page.getByRole('button', { name: '已派车', exact: true }).tap();
  await expect(button(page, '设置筛选条件')).toHaveClass(/active/);
  await expect(totals).not.toHaveText(sumsOf(bills));
  await button(page, '点击加载更多').tap();
  await expect(cards(page)).toHaveCount(20);
  // The second load has to obey the filter too, not just the first.
  await expect(others).toHaveCount(0);
  // The rows below the screen are there again after a look at a bill.
  await cards(page).first().tap();
  await expect(page.locator('app-trade-gather-detail-sales .facts').first()).toBeVisible();
  await pressBack(page);
  await expect(cards(page).last()).toBeVisible();
  await pullDown(page);
  // Refreshing goes back to the first ten and keeps the filter.
  await expect(cards(page)).toHaveCount(10);
  await expect(others).toHaveCount(0);
  await button(page, '设置筛选条件').tap();
  // The quick button and the panel share one value: what was tapped above the list is set in here.
  await expect(button(page, /^是否派车/)).toContainText('是');
  await pressBack(page);

  const expectBills = async (expected: ExchangeBill[]) => {
    // An empty expectation would let a filter that finds nothing pass as correct.
    expect(expected).not.toHaveLength(0);
    await expect(totals).toHaveText(sumsOf(expected));
    expect(await loadAll(page)).toBe(expected.length);
  };
  await filterAnew(page, async (panel) => {
    await panel.getByRole('button', { name: /^接收人/ }).tap();
    await page.getByPlaceholder('请输入名称或拼音缩写').fill('wxx');
    await expect(page.getByRole('radio')).toHaveText(['吴小新']);
    await page.getByRole('radio').tap();
    // The choice has to be closed before the panel is saved.
    await expect(page.getByRole('radio')).toHaveCount(0);
  });
  await expectBills(bills.filter((one) => one.ReceiverUser === 10_002));

  // Four characters from inside the number, without the last one: a number that ends in 12345
  // gives 1234. It shows that a part is enough to find a bill.
  const piece = bills[0].BillNumber.slice(-5, -1);
  await filterAnew(page, (panel) => panel.getByPlaceholder('单号、对方单位').fill(piece));
  await expectBills(bills.filter((one) => one.BillNumber.includes(piece)));

  await filterAnew(page, async (panel) => {
    for (const [field, day] of [
      ['开始时间', '2026年2月24日'],
      ['结束时间', '2026年3月10日'],
    ]) {
      await panel.getByRole('textbox', { name: field }).tap();
      await page.getByRole('dialog', { name: field }).getByRole('button', { name: day }).tap();
      await expect(page.getByRole('dialog', { name: field })).toHaveCount(0);
    }
  });
  // The last day counts in full. A time on 10 March still sorts before the text 2026-03-11,
  // whereas a comparison with 2026-03-10 would lose it.
  const ofDays = bills.filter((one) => one.BilledDate >= '2026-02-24' && one.BilledDate < '2026-03-11');
  await expectBills(ofDays);
  // The number on the tab follows the chosen days, like the list itself.
  await expect(page.getByRole('navigation').getByRole('button').first()).toContainText(`接收销售单 ${ofDays.length}`);
  // Nothing is set after the reset, so the default list has to come back whole.
  await filterAnew(page, async () => {});
  await expectBills(bills);
});

test('a received bill adds up, and leads to its lorries, its receipts and the purchase made from it', async ({
  page,
  platform,
}) => {
  const path = pathOf(platform, 3);
  await openScreen(page, path);
  await expect(page.locator('.facts dt')).toHaveText(
    '卖方公司 卖方销售 结算公司 结算人员 买方公司 买方采购 生成单据 发票号码 签约合同 签收日期 签收单'.split(' '),
  );
  // Splits pairs and drops the separators of thousands: 1,200/3.5 becomes 1200 and 3.5.
  const toNumbers = (text: string) => text.split('/').map((one) => Number(one.replaceAll(',', '')));
  for (const table of await page.locator('app-item-table').all()) {
    const [amount, foot] = await table.locator('dd').allTextContents();
    const sums = [0, 0, 0];
    for (const item of await table.locator('li').all()) {
      const [[price], [pieces, tons]] = (await item.locator('.number').allTextContents()).map(toNumbers);
      // Each row is rounded to cents before it is added, as the amounts on the bill are. Two rows
      // of 0.004 add up to 0, while rounding their sum would give 0.01.
      [pieces, tons, Math.round(price * tons * 100) / 100].forEach((figure, index) => (sums[index] += figure));
    }
    // The foot holds pieces and tons, so it goes before the amount to match the order of the sums.
    // Three fixed decimals hide the noise of binary fractions, as in 0.1 + 0.2.
    expect(sums.map((one) => one.toFixed(3))).toEqual(
      [...toNumbers(foot), ...toNumbers(amount)].map((one) => one.toFixed(3)),
    );
  }

  const roads: [string | RegExp, string | RegExp][] = [
    ['样A12345', '车辆轨迹'],
    ['派车信息', '派车信息'],
    [/^CG/, '采购单详情'],
  ];
  for (const [name, heading] of roads) {
    await button(page, name).first().tap();
    await expect(page.getByRole('heading', { name: heading, level: 1 })).toBeVisible();
    await pressBack(page);
    await expect(page.getByRole('heading', { name: '接收销售单详情' })).toBeVisible();
  }
  await button(page, '更多>>').tap();
  await expect(page.getByText('类型:全部（2个）')).toBeVisible();
  await pressBack(page);

  // The partner corrects the number of his invoice.
  const bill = exchangeBills(platform).find((one) => one.Id === idIn(path))!;
  // Changed in the platform's record behind the page's back; the page can learn of it only by
  // reading the bill again.
  bill.ExchangeInvoiceNumber = 'FP-9';
  await pullDown(page);
  await expect(fact(page, '发票号码')).toContainText('FP-9');

  for (const [type, heading] of [
    [2, '销售详情'],
    [4, '采购单详情'],
  ] as const) {
    await goTo(page, pathOf(platform, type));
    const number = button(page, /^(XS|CG)\d+$/);
    const text = (await number.textContent())!.trim();
    await number.tap();
    await expect(page.getByRole('heading', { name: heading, level: 1, exact: true })).toBeVisible();
    // The number may also stand in elements that are hidden, so only a visible one counts.
    await expect(page.getByText(text).locator('visible=true').first()).toBeVisible();
  }
});

test('a contract is made from a template and stands among those of the bill', async ({ page, platform }) => {
  for (const type of [3, 5]) {
    await openScreen(page, pathOf(platform, type));
    // Has to run before the contract is made, so that the false print competes with the real one.
    await hearForgeries(page);
    const total = await page.locator('app-item-table dd').first().textContent();
    await button(page, '签约').tap();
    const picker = page.getByRole('dialog');
    await expect(picker.getByRole('radio')).toHaveText([/^\s*购销合同/, /^\s*加工合同/, /^\s*工程<项目>合同/]);
    await picker.getByRole('radio', { name: '加工合同' }).tap();
    await expect(page.getByText('生成合同成功')).toBeVisible();
    await button(page, /显示全部5份合同/).tap();
    const contract = button(page, /^[^-]+_[^-]+有限公司\d{14}\.pdf$/);
    await contract.tap();
    const shown = page.frameLocator('[data-phone=in-app-browser] iframe');
    // The forged print says 0. The bill's own total in the contract shows that the page did not
    // take the forgery for the answer.
    await expect(shown.getByText('合计金额')).toContainText(total!.trim());
    await expect(shown.getByText('青禾样例钢铁贸易有限公司')).toBeVisible();
    await button(page, '关闭').tap();
    await button(page, /^附件/).tap();
    await expect(page.getByRole('article').filter({ hasText: /_.*\d{14}\.pdf/ })).toBeVisible();
  }
});

test('the seller is paid, tells the invoice number, and the buyer reads it', async ({
  page,
  platform,
  openOtherPhone,
}) => {
  // From one sample company to the other.
  const bill = exchangeBills(platform).find((one) => one.Kind === 'purchase' && one.From === 22 && one.To === 21)!;
  Object.assign(bill, { IsPaymentOut: true, ExchangeInvoiceNumber: 'FP-1' });
  await openScreen(page, `trade-gather/purchase/${bill.Id}`);
  const voucher = page.getByRole('dialog', { name: '付款凭证' });
  // The device's back button and the dialog's own button must both close the voucher, and leave
  // the bill open for the next round.
  for (const close of [() => pressBack(page), () => voucher.getByRole('button', { name: '关闭' }).tap()]) {
    await button(page, '付款凭证').tap();
    await expect(voucher.getByRole('definition')).toHaveCount(8);
    await close();
    await expect(voucher).toBeHidden();
  }

  const enter = (number: string, before?: string) => enterInvoiceNumber(page, number, before);
  platform.fail({ act: 'Exchange.PurchaseBill.EditInvoicenumber', kind: 'refusal' });
  await enter('FP-2');
  await answerDialog(page, '保存失败');
  // After a refusal the stored number still stands.
  await expect(fact(page, '发票号码')).toContainText('FP-1');
  // Saved, but nobody heard of it: the bill is read again.
  platform.fail({ act: 'Exchange.PurchaseBill.EditInvoicenumber', kind: 'lost' });
  await enter('FP-2');
  await answerDialog(page, /未收到答复/);
  await expect(fact(page, '发票号码')).toContainText('FP-2');
  await expectOnce(page, '报发票号', /EditInvoicenumber/, () => enter('FP-3'));
  await expect(page.getByText('保存发票号成功')).toBeVisible();
  await expect(fact(page, '发票号码')).toContainText('FP-3');

  // A colleague's number is neither hidden nor deleted by a tap on 确定.
  bill.ExchangeInvoiceNumber = 'FP-4';
  await enter('', 'FP-4');
  await answerDialog(page, '确定要删除发票号码【FP-4】吗？', '取消');
  // The number is confirmed unchanged, so no question comes and the stored value stays.
  await enter('FP-4', 'FP-4');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect(bill.ExchangeInvoiceNumber).toBe('FP-4');
  // The prompt opened with FP-4, but FP-6 is stored by the time of the tap. The user is asked, and
  // his cancelling keeps the colleague's number.
  await enterInvoiceNumber(page, 'FP-5', 'FP-4', () => (bill.ExchangeInvoiceNumber = 'FP-6'));
  await answerDialog(page, '已有人将发票号码改为【FP-6】', '取消');
  await expect(fact(page, '发票号码')).toContainText('FP-6');
  expect(bill.ExchangeInvoiceNumber).toBe('FP-6');
  await enterInvoiceNumber(page, 'FP-4', 'FP-6');
  await expect(fact(page, '发票号码')).toContainText('FP-4');
  await enter('', 'FP-4');
  // This time the deletion is confirmed, so the fact disappears from the bill and the stored
  // number becomes empty.
  await answerDialog(page, '确定要删除发票号码【FP-4】吗？');
  await expect(fact(page, '发票号码')).toHaveCount(0);
  expect(bill.ExchangeInvoiceNumber).toBe('');
  // After the deletion the prompt must open empty.
  await enter('FP-3', '');
  await expect(fact(page, '发票号码')).toContainText('FP-3');

  // The partner reads the same bill on a phone of his own, from the other company's side.
  const buyer = await openOtherPhone();
  await openScreen(buyer, `trade-sell/purchase/${bill.Id}`, 'linhe', 1002);
  await expect(fact(buyer, '发票号码')).toContainText('FP-3');
  await button(buyer, '付款凭证').tap();
  await expect(buyer.getByRole('dialog', { name: '付款凭证' }).getByRole('definition')).toHaveCount(8);
});

test('what is done to a bill shows in the list from which it was opened', async ({ page, platform }) => {
  await openScreen(page, 'trade/sell_purchase/6');
  const list = page.getByRole('navigation', { name: '我的销售' }).getByRole('button').first();
  await expect(list).toContainText(/\d/);
  const waiting = Number(/\d+/.exec((await list.textContent())!));
  const bills = exchangedBills(booksOf(platform, 1001), 'purchase', 'To').filter(
    (one) => !one.ExchangeInvoiceNumber && one.BilledDate >= MONTH_AGO,
  );
  expect(waiting).toBe(bills.length);
  await cards(page).first().tap();
  await enterInvoiceNumber(page, 'FP-1');
  await expect(fact(page, '发票号码')).toContainText('FP-1');
  await pressBack(page);
  // The bill has its number now and no longer waits, so the count drops by one.
  await expect(list).toContainText(String(waiting - 1));
  // The array was picked earlier but holds the live records, so filtering it again leaves out the
  // bill that has just got its number.
  await expect(page.locator('.totals dd')).toHaveText(sumsOf(bills.filter((one) => !one.ExchangeInvoiceNumber)));
});

test('goods are received with a code that comes by SMS', async ({ page, platform }) => {
  const bills = exchangedBills(booksOf(platform, 1002), 'sales', 'To');
  const bill = bills.filter((one) => !one.IsReceiveGoods).at(-1)!;
  await openScreen(page, `trade-gather/sales/${bill.Id}`, 'zhoucang');
  await button(page, /^收料$/).tap();
  await answerDialog(page, '【收料】需要进行身份验证，是否现在获取验证码？');
  const enter = async (code: string) => {
    const prompt = page.getByRole('dialog').filter({ hasText: '已向手机号【15400000003】发送验证码' });
    await prompt.getByRole('textbox').fill(code);
    await prompt.getByRole('button', { name: '确定' }).tap();
  };
  await enter('000000');
  await answerDialog(page, '验证码填写错误');
  const { texts } = smsBox(platform);
  // One message only: the wrong code did not cause another to be sent.
  expect(texts).toHaveLength(1);
  expect(texts[0].text).toContain(`接收销售单：${bill.BillNumber}`);
  await expectOnce(page, /^收料$/, /Config\.ashx/, () => enter(/\d{6}/.exec(texts[0].text)![0]));
  const erp = page.locator('[data-phone=in-app-browser]');
  await expect(erp.frameLocator('iframe').getByText('收料单已创建')).toBeVisible();
  expect(bill.IsReceiveGoods).toBe(true);
  // The ERP's page doesn't say what it has done.
  await erp.getByRole('button', { name: '关闭' }).tap();
  // Closing the ERP's page has to make the client read the bill again, or the button would still
  // offer the receipt.
  await expect(button(page, '收料(已收)')).toBeVisible();
  await goTo(page, 'trade/gather_sales/0');
  await expect(cards(page)).toHaveCount(10);
  await filterAnew(page, (panel) => panel.getByPlaceholder('单号、对方单位').fill(bill.BillNumber));
  await expect(cards(page)).toHaveCount(1);
  await expect(cards(page)).toContainText('已收料');

  // What comes after the user has left the bill neither asks him nor keeps him busy.
  await cards(page).tap();
  const release = await hold(page, /ReceiveGoods\.SendVCode/);
  await button(page, /^收料/).tap();
  const busy = page.getByRole('status', { name: '加载中' });
  await expect(busy).toBeVisible();
  await pressBack(page);
  await expect(cards(page)).toBeVisible();
  await expect(busy).toHaveCount(0);
  // The wait is set up before the release, since an answer that came in between would be missed.
  const answer = page.waitForResponse(/ReceiveGoods\.SendVCode/);
  release();
  await answer;
  await cards(page).tap();
  await expect(button(page, /^收料/)).toBeVisible();
  // The late answer must not have opened a prompt over the bill, which has been opened anew.
  await expect(page.locator('.modal-layer')).toHaveCount(0);

  await openScreen(page, `trade-gather/sales/${bill.Id}`, 'wuxin');
  // Waits until the screen has settled one way or the other. On a page that is still empty, the
  // missing button below would prove nothing.
  await expect(page.getByText('单据不存在').or(button(page, '签约'))).toBeVisible();
  await expect(button(page, /^收料/)).toHaveCount(0);
});

test('the buyer signs for nothing and receives nothing that he has not read', async ({ page, platform }) => {
  const bill = exchangedBills(booksOf(platform, 1002), 'sales', 'To')
    .filter((one) => !one.IsReceiveGoods)
    .at(-1)!;
  const [item] = bill.items;
  const pieces = page.locator('app-item-table').getByText(/件/).first();
  await openScreen(page, `trade-gather/sales/${bill.Id}`, 'linhe', 1002);
  await expect(pieces).toBeVisible();
  // The bill is already on the screen with the old number of pieces, so what the buyer agrees to
  // is no longer what is stored.
  item.DFUnitNumber = 1212;
  await button(page, /^收料$/).tap();
  await answerDialog(page, '单据已有变动');
  await expect(page.getByText(/\b1,?212件?/).first()).toBeVisible();
  // The change is noticed before any code is sent.
  expect(smsBox(platform).texts).toHaveLength(0);

  item.DFUnitNumber = 1313;
  const { books, place } = folderOf(platform, bill);
  const contracts = filesAt(books, place).length;
  await button(page, '签约').tap();
  await page.getByRole('dialog').getByRole('radio', { name: '加工合同' }).tap();
  await answerDialog(page, '单据已有变动');
  await expect(page.getByText(/\b1,?313件?/).first()).toBeVisible();
  // The same number of files as before: the refused signature left no contract behind.
  expect(filesAt(books, place)).toHaveLength(contracts);

  // While the code is on its way, too.
  await button(page, /^收料$/).tap();
  await answerDialog(page, '是否现在获取验证码？');
  const prompt = page.getByRole('dialog').filter({ hasText: '发送验证码' });
  // The prompt must be open before the record changes, so that the change falls between the
  // request for the code and its entry.
  await prompt.getByRole('textbox').waitFor();
  item.DFUnitNumber = 1414;
  // The code is the right one. The receipt is refused because of the changed bill alone.
  await prompt.getByRole('textbox').fill(/\d{6}/.exec(smsBox(platform).texts[0].text)![0]);
  await prompt.getByRole('button', { name: '确定' }).tap();
  await answerDialog(page, '单据已有变动');
  expect(bill.IsReceiveGoods).toBe(false);
});

test('where faces are checked, only the right one receives goods', async ({ page, platform }) => {
  await page.route('**/cyr-release-android.js', async (route) => {
    const response = await route.fetch();
    // The real script is kept and one line is added at its end, so the switch overrides what the
    // script has set before.
    await route.fulfill({ response, body: `${await response.text()}\nExternalConfig.isEnableFaceVerify = true;` });
  });
  const [bill] = exchangedBills(booksOf(platform, 1002), 'sales', 'To').filter((one) => !one.IsReceiveGoods);
  const path = `trade-gather/sales/${bill.Id}`;
  const QUESTION = '验证您的身份后才能收料，是否开始核实身份？';
  await openScreen(page, path, 'zhoucang');
  const CODE = '【收料】需要进行身份验证，是否现在获取验证码？';
  await page.evaluate(() => (window.__phone.answers.face = 'failed'));
  await button(page, /^收料$/).tap();
  await answerDialog(page, QUESTION);
  await expect(page.getByText('核实身份失败，无法进行收料')).toBeVisible();
  await page.evaluate(() => (window.__phone.answers.face = 'passed'));
  await button(page, /^收料$/).tap();
  await answerDialog(page, QUESTION);
  // Passing the face check leads on to the SMS code and does not replace it. Cancelling here
  // leaves the goods unreceived for the next attempt.
  await answerDialog(page, CODE, '取消');
  // The face counts for a while.
  await button(page, /^收料$/).tap();
  await answerDialog(page, CODE, '取消');

  await openScreen(page, path, 'linhe', 1002);
  await button(page, /^收料$/).tap();
  await answerDialog(page, QUESTION);
  // This user is sent to a page for certifying his identity instead of getting the question about
  // the code.
  await expect(page).toHaveURL(/realidentitycertify/);
  await pressBack(page);
  await expect(button(page, /^收料$/)).toBeVisible();
});

test('lorries that are reported stand under their item at once', async ({ page, platform }) => {
  const plates = platesOfGoods(platform);
  const bills = exchangedBills(booksOf(platform, 1001), 'sales', 'To');
  // Every item must already have lorries, or the question about replacing them would not come;
  // with several items it matters under which one the new plate appears.
  const bill = bills.filter(({ items }) => items.length > 1 && items.every((one) => plates.has(one.SN))).at(-1)!;
  await openScreen(page, `trade-gather/sales/${bill.Id}`);
  await button(page, '报车号').tap();
  await page.getByRole('textbox', { name: '车号' }).first().fill('样Z99999');
  await button(page, '保存').tap();
  await answerDialog(page, /已报的车号样.*将被替换/);
  await expect(page.locator('app-item-table li').first()).toContainText('样Z99999');
});

test('in a browser all four bills open, and what only the app can do is offered there', async ({ page, platform }) => {
  await logIn(page);
  await page.goto('/h5/home/transaction/(gather_sales:gather_sales)');
  for (const [tab, heading] of [
    ['接收采购单', '接收采购单详情'],
    ['接收销售单', '接收销售单详情'],
    ['发送采购单', '已发送采购单详情'],
    ['发送销售单', '已发送销售单详情'],
  ]) {
    await button(page, tab).tap();
    await expect(button(page, tab)).toHaveAttribute('aria-pressed', 'true');
    // Cards of the other tabs may still be in the page but hidden, so the first visible one is
    // taken.
    await cards(page).locator('visible=true').first().tap();
    await expect(page.getByRole('heading', { name: heading })).toBeVisible();
    await button(page, /^附件/).tap();
    await answerDialog(page, '该功能仅支持在APP端查看', '下次再说');
    await button(page, '返回').tap();
    // The way back must lead to the tab from which the bill was opened.
    await expect(button(page, tab)).toHaveAttribute('aria-pressed', 'true');
  }
  await page.goto(`/h5/${pathOf(platform, 3)}`);
  await expect(page.getByAltText('签收单')).toBeVisible();
});
