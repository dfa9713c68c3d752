/*
 * Plays one sale from the offer to the approved payment, with a seller, a buyer and a manager each
 * on a phone of their own. Goods, price and profit are taken from the README, so its text and the
 * app have to agree. At many steps the network is lost first, and the step is then repeated
 * through `tapTwice` or by hand. The manager reads the figures of both companies before the sale
 * and after the payment, and the differences must be those of this one business. The numbered
 * stages build on each other and can't be reordered.
 */
import type { Locator, Page } from '@playwright/test';
import { readFileSync } from 'node:fs';
import { smsBox } from '../platform/account/sms';
import { exchangeBills } from '../platform/world/exchange-bills';
import { salesBills } from '../platform/world/sales-bills';
import { stock } from '../platform/world/stock';
import { booksOf } from '../platform/world/table';
import { logIn } from './support/account';
import { answerDialog, APP, goTo, withoutNetwork } from './support/app';
import { operate, rows } from './support/approvals';
import { choose, fillIn } from './support/sales';
import { expect, test } from './support/test';

// The network is lost also where the next step is a screen of its own.
test.use({ loadsAhead: true });

/**
 * A string matches any part of a name. Where that would be too wide, a caller passes a pattern
 * with both ends fixed, such as `/^收料$/`.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

/** The network is gone when the user taps: he reads so, and taps again once it is back. */
async function tapTwice(page: Page, target: Locator, beforeSecond?: () => Promise<unknown>): Promise<void> {
  await withoutNetwork(page, async () => {
    await target.tap();
    await answerDialog(page, /网络无响应|未收到答复|获取合同内容失败/);
  });
  // Restores what the failed attempt has closed or emptied, such as a dialog to open again or a
  // code to type anew. It runs with the network back, before the second tap.
  await beforeSecond?.();
  await target.tap();
}

const FIGURES = {
  sold: 'home/stock',
  bank: 'statement/bankbalance',
  receivable: 'statement/income',
  payable: 'statement/expend',
  profit: 'statement/profit',
};
type Figures = Record<keyof typeof FIGURES, number>;

async function dropFilters(page: Page, figure: Locator): Promise<void> {
  await expect(figure).toHaveText(/\d/);
  const before = await figure.innerText();
  await page.getByRole('button', { name: '设置筛选条件' }).tap();
  await page.getByRole('button', { name: '重置' }).tap();
  await page.getByRole('button', { name: '保存' }).tap();
  // Waits until the figure has changed, so that the caller can't read the filtered one. It fails
  // if dropping the filters makes no difference to the number.
  await expect(figure).not.toHaveText(before);
}

/** What the manager reads about one of his companies: the first figure of its desk and of each of its statements. */
async function readFigures(manager: Page, companyId: number): Promise<Figures> {
  await logIn(manager, 'linhe', companyId);
  await manager.goto(APP);
  await manager.waitForURL(/\/home\//);
  const figures: Partial<Figures> = {};
  for (const [name, path] of Object.entries(FIGURES)) {
    await goTo(manager, path);
    // The path also gives the name of the element: `statement/bankbalance` becomes
    // `app-statement-bankbalance`, and `home/stock` loses its `home/` and becomes `app-stock`. A
    // new entry in `FIGURES` has to fit this pattern.
    const figure = manager
      .locator(`app-${path.replace(/^home\//, '').replace('/', '-')}`)
      .locator('app-totals-panel .value, .totals dd')
      .first();
    // It begins with what is audited.
    if (name === 'profit') await dropFilters(manager, figure);
    await expect(figure).toHaveText(/\d/);
    // Keeps digits, point and minus sign only, so that a text like "-1,234.50 元" becomes -1234.5.
    figures[name as keyof Figures] = Number((await figure.textContent())!.replace(/[^\d.-]/g, ''));
  }
  return figures as Figures;
}

/**
 * The pattern below reads three values from this text, across line breaks thanks to its `s` flag.
 * If the README is reworded so that it no longer matches, `exec` gives null and the file fails
 * while loading, before a test runs.
 */
const README = readFileSync(new URL('../README.md', import.meta.url), 'utf8');
/** What the README names of its business: the goods, their price and what they earn. */
const [, GOODS, PRICE, EARNED] = /first row, `(.+?)`.*?([\d,.]+) yuan.*?采销利润.*?\+([\d,.]+)/s.exec(README)!;

async function openHome(page: Page, user: string): Promise<void> {
  await logIn(page, user);
  await page.goto(APP);
  await page.waitForURL(/\/home\//);
}

/** Taps what the README names, one after the other, beginning with a tab of the home page. */
async function follow(page: Page, ...names: (string | RegExp)[]): Promise<void> {
  const [tab, ...rest] = names;
  const target = page.getByRole('navigation', { name: '主导航' }).getByText(tab, { exact: true });
  // A screen kept in the page but hidden may have a button of the same name, so only visible ones
  // count.
  const back = page.getByRole('button', { name: '返回', exact: true }).locator('visible=true').first();
  // Turns the timeout of the wait into a plain false, so that the loop below can go on instead of
  // failing.
  const isAtHome = () =>
    target.waitFor({ timeout: 1500 }).then(
      () => true,
      () => false,
    );
  // Goes back screen by screen until the tab is in sight. If there is no back button either, it
  // simply looks again; only the timeout of the test ends that.
  while (!(await isAtHome())) if (await back.isVisible()) await back.tap({ timeout: 10_000 });
  await target.tap();
  // The tab must be marked as current before the next name is tapped, or a button of the former
  // tab could be hit.
  await expect(target.locator('..')).toHaveAttribute('aria-current', 'page');
  for (const name of rest) {
    await page.getByRole('button', { name, exact: true }).locator('visible=true').first().tap();
  }
}

test('the business of the README, by its own words, with the network lost at every step', async ({
  page: seller,
  platform,
  openOtherPhone,
}) => {
  test.setTimeout(300_000);
  const own = booksOf(platform, 1001);

  // 1. The company's offers go to the market.
  await openHome(seller, 'wuxin');
  await follow(seller, '我的', '资源发布');
  await expect(seller.locator('section.row').first()).toBeVisible();
  await button(seller, '发布').tap();
  await answerDialog(seller, '您确定要发布全部可见资源吗？');
  await expect(seller.getByText('资源已发布成功')).toBeVisible();
  await button(seller, '取消').tap();
  const manager = await openOtherPhone();
  // Both companies are read one after the other, since the manager has one page and logs in anew
  // for each. This has to happen before the sale, as the end of the test subtracts these values.
  const before = { seller: await readFigures(manager, 1001), buyer: await readFigures(manager, 1002) };

  // 2. The buyer finds them.
  const buyer = await openOtherPhone();
  await openHome(buyer, 'linhe');
  await follow(buyer, '我的', /^切换公司/);
  await buyer.getByText('青禾样例仓储加工有限公司').last().tap();
  await expect(button(buyer, /^切换公司/)).toContainText('青禾样例仓储加工有限公司');
  await follow(buyer, '交易');
  await expect(buyer.locator('app-offer-row').first()).toContainText('青禾钢贸');

  // 3. A sale goes out of the stock.
  await follow(seller, '进销存', '库存销售');
  await choose(seller, '客户', '青禾仓储');
  await choose(seller, '公司', '青禾本部');
  await choose(seller, '业务组', '建材一部');
  await button(seller, '+ 选择库存').tap();
  const lot = seller.locator('.panel label.row').first();
  await expect(lot).toContainText(GOODS);
  await lot.tap();
  await button(seller, '确定（1）').tap();
  await fillIn(seller, '件数', '2');
  // Copies the numbers out before saving, because the records themselves change with the sale. A
  // lot of 10 pieces must stand at 8 afterwards.
  const inStock = new Map(stock(own).map((one) => [one.Id, one.UnitNumber]));
  await tapTwice(seller, button(seller, '保存'));
  // After the lost attempt the app asks whether to save once more. The stock check below shows
  // that the two taps together took only two pieces.
  await answerDialog(seller, '仍要再次保存吗');
  const saved = seller.locator('app-bill-card').first();
  await expect(saved).toContainText('青禾仓储');
  await expect(saved).toContainText(PRICE);
  const sale = salesBills(own).at(-1)!;
  const [item] = sale.items;
  expect(stock(own).find((one) => one.Id === item.StockId)!.UnitNumber).toBe(inStock.get(item.StockId!)! - 2);

  // 4. Its lorry is reported.
  await saved.tap();
  await button(seller, '报车号').tap();
  await seller.getByRole('textbox', { name: '车号' }).fill('样Z00088');
  // Two dialogs follow one tap here, the failed check of reported plates and then the failed save.
  // `tapTwice` answers just one, so the step is written out.
  await withoutNetwork(seller, async () => {
    await button(seller, '保存').tap();
    await answerDialog(seller, '未能核对已报的车号');
    await answerDialog(seller, /网络无响应|未收到答复/);
  });
  await button(seller, '保存').tap();
  await expect(button(seller, '样Z00088').first()).toBeVisible();

  // 5. The buyer sees it, signs and takes the goods in.
  await follow(buyer, '交易', '我的采购', '查看全部');
  const received = buyer.locator('app-bill-card').first();
  await expect(received).toContainText('青禾样例钢铁贸易有限公司');
  // The record is kept for the later stages, which read from it that the goods were received and
  // the payment went out.
  const exchanged = exchangeBills(platform).at(-1)!;
  expect(exchanged).toMatchObject({ From: 21, To: 22, SenderBillId: sale.Id });
  await received.tap();
  await expect(buyer.locator('app-item-table li').first()).toContainText('样Z00088');
  await button(buyer, '签约').tap();
  const templates = buyer.getByRole('dialog', { name: '请选择合同模板' });
  await expect(templates.getByRole('radio')).toHaveCount(3);
  // The failed attempt leaves the choice of templates closed, so 签约 is tapped again before the
  // second confirmation.
  await tapTwice(buyer, templates.getByRole('button', { name: '确定' }), () => button(buyer, '签约').tap());
  await expect(buyer.getByText('生成合同成功')).toBeVisible();
  await button(buyer, /^收料$/).tap();
  await answerDialog(buyer, '【收料】需要进行身份验证，是否现在获取验证码？');
  const prompt = buyer.getByRole('dialog').filter({ hasText: '发送验证码' });
  await expect(prompt).toBeVisible();
  // Reads the message box at each call, so that the second attempt types the code that stands
  // first at that time and not one remembered from before.
  const typeCode = () => prompt.getByRole('textbox').fill(/\d{6}/.exec(smsBox(platform).texts[0].text)![0]);
  await typeCode();
  await tapTwice(buyer, prompt.getByRole('button', { name: '确定' }), typeCode);
  const receipt = buyer.locator('[data-phone=in-app-browser]');
  await expect(receipt.frameLocator('iframe').getByText('收料单已创建')).toBeVisible();
  expect(exchanged.IsReceiveGoods).toBe(true);
  await receipt.getByRole('button', { name: '关闭' }).tap();
  await expect(receipt).toHaveCount(0);

  // 6. The seller's invoice number appears on both sides.
  await follow(seller, '交易', '我的销售', '查看全部');
  await seller.locator('app-bill-card').first().tap();
  await button(seller, '报发票号').tap();
  const invoice = seller.getByRole('dialog', { name: '请填写发票号码' });
  const typeNumber = () => invoice.getByRole('textbox').fill('FP-2026-88');
  await typeNumber();
  // As with the contract, the dialog has to be opened again after the failure, and the number
  // typed a second time.
  await tapTwice(seller, invoice.getByRole('button', { name: '确定' }), async () => {
    await button(seller, '报发票号').tap();
    await typeNumber();
  });
  await expect(seller.locator('.facts').first()).toContainText('FP-2026-88');
  await follow(buyer, '交易', '查看全部');
  await received.tap();
  await expect(buyer.getByText('FP-2026-88')).toBeVisible();

  // 7. The payment is approved.
  await follow(buyer, '进销存', /待审批$/);
  await rows(buyer)
    .filter({ hasText: `采购付款 ${PRICE} 元` })
    .first()
    .tap();
  await expect(buyer.getByText(`的货款，货已收到`)).toContainText(exchanged.BillNumber);
  // `operate` types the opinion and sends it without a network. After the dialog the form is still
  // open, so tapping 保存 again is enough.
  await withoutNetwork(buyer, async () => {
    await operate(buyer, '同意', '同意付款');
    await answerDialog(buyer, /网络|未收到/);
  });
  await button(buyer, '保存').tap();
  await expect.poll(() => exchanged.IsPaymentOut).toBe(true);

  // The figures of both companies have changed by exactly this business.
  const [paid, earned] = [PRICE, EARNED].map((text) => Number(text.replace(/,/g, '')));
  const after = { seller: await readFigures(manager, 1001), buyer: await readFigures(manager, 1002) };
  const changes = (side: 'seller' | 'buyer') =>
    Object.keys(FIGURES).map((name) => {
      const key = name as keyof Figures;
      // Rounding to two places removes the remainder of floating-point subtraction: 100.3 - 100.1
      // gives 0.2000000000000028 and is compared as 0.2.
      return [name, Number((after[side][key] - before[side][key]).toFixed(2))];
    });
  // The sale is paid by the end, so neither side may have more open than before. A claim or debt
  // left standing would show up here.
  const isSettled = { receivable: 0, payable: 0 };
  expect(Object.fromEntries(changes('seller'))).toEqual({ sold: 2, bank: paid, profit: earned, ...isSettled });
  // Buying is no profit or loss: the buyer's bank falls by the price, and the goods stand in its
  // stock at that cost, as the last check confirms.
  expect(Object.fromEntries(changes('buyer'))).toEqual({ sold: 0, bank: -paid, profit: 0, ...isSettled });
  const bought = stock(booksOf(platform, 1002)).at(-1)!;
  expect(bought).toMatchObject({ UnitNumber: 2, Quantity: item.Quantity, CostPrice: item.Price });
});
