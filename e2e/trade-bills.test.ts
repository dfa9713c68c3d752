import type { Page } from '@playwright/test';
import { smsBox } from '../platform/account/sms';
import type { Platform } from '../platform/server';
import { exchangedBills } from '../platform/world/exchange-bills';
import { fullBills } from '../platform/world/full-bills';
import { booksOf } from '../platform/world/table';
import { logIn } from './support/account';
import { answerDialog, goTo, openScreen } from './support/app';
import { expect, pressBack, test } from './support/back';

const cards = (page: Page) => page.locator('app-bill-card');
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const fact = (page: Page, name: string) => page.locator('.facts > div').filter({ hasText: name });
/** The bill of a kind that has everything. */
const pathOf = (platform: Platform, type: number) =>
  fullBills(booksOf(platform, 1001)).find((one) => one.Type === type)!.path!;
const idIn = (path: string) => Number(path.split('/').at(-1));

async function loadAll(page: Page): Promise<number> {
  const more = button(page, '点击加载更多');
  const end = page.getByText('没有更多数据');
  await expect(more.or(end)).toBeVisible();
  while (await more.isVisible()) {
    const before = await cards(page).count();
    await more.tap();
    await expect.poll(async () => (await cards(page).count()) > before || (await end.isVisible())).toBe(true);
    await expect(more.or(end)).toBeVisible();
  }
  return cards(page).count();
}

test('a buyer sees how many bills wait, finds them all, and comes back to where he was', async ({ page }) => {
  test.slow();
  await openScreen(page, 'home/my');
  await goTo(page, 'trade/gather_sales/5');
  const tabs = page.getByRole('navigation', { name: '我的采购' }).getByRole('button');
  await expect(page.getByRole('heading', { name: '我的采购（待审单）' })).toBeVisible();
  await expect(tabs).toHaveText([/接收销售单\s*\d+/, /已发送采购单\s*\d+/]);
  const [received, sent] = (await tabs.allTextContents()).map((text) => Number(/\d+/.exec(text)));
  expect(received).toBeGreaterThan(20);
  expect(await loadAll(page)).toBe(received);
  await expect(cards(page).filter({ hasText: '已审单' })).toHaveCount(0);

  const bill = cards(page).nth(20);
  const name = await bill.locator('strong').first().textContent({ timeout: 20_000 });
  await bill.tap();
  await expect(page.getByRole('heading', { name: '接收销售单详情' })).toBeVisible();
  await expect(fact(page, '卖方公司')).toContainText(name!.trim());
  await pressBack(page);
  await expect(bill).toBeInViewport();

  await tabs.nth(1).tap();
  await expect(page.getByRole('heading', { name: '我的采购（待审单）' })).toBeVisible();
  await expect(tabs.nth(1)).toHaveAttribute('aria-current', 'page');
  await expect(cards(page)).toHaveCount(10);
  expect(sent).toBeGreaterThan(20);
  await pressBack(page);
  await expect(page).toHaveURL(/home\/my/);
});

test('a contract is made from a template and stands among those of the bill', async ({ page, platform }) => {
  for (const type of [3, 5]) {
    await openScreen(page, pathOf(platform, type));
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
    await expect(shown.getByText('合计金额')).toContainText(total!.trim());
    await expect(shown.getByText('青禾样例钢铁贸易有限公司')).toBeVisible();
  }
});

test('the seller is paid, tells the invoice number, and the buyer reads it', async ({ page, platform }) => {
  const path = pathOf(platform, 5);
  await openScreen(page, path);
  await button(page, '付款凭证').tap();
  const voucher = page.getByRole('dialog', { name: '付款凭证' });
  await expect(voucher.getByRole('definition')).toHaveCount(8);
  await pressBack(page);
  await expect(voucher).toBeHidden();

  const enter = async (number: string) => {
    await button(page, '报发票号').tap();
    const prompt = page.getByRole('dialog', { name: '请填写发票号码' });
    await prompt.getByRole('textbox').fill(number);
    await prompt.getByRole('button', { name: '确定' }).tap();
  };
  platform.fail({ act: 'Exchange.PurchaseBill.EditInvoicenumber', kind: 'refusal' });
  await enter('FP-2');
  await answerDialog(page, '保存失败');
  await expect(fact(page, '发票号码')).toContainText(`FP${idIn(path)}`);
  await enter('FP-3');
  await expect(page.getByText('保存发票号成功')).toBeVisible();
  await expect(fact(page, '发票号码')).toContainText('FP-3');
});

test('goods are received with a code that comes by SMS', async ({ page, platform }) => {
  const [bill] = exchangedBills(booksOf(platform, 1002), 'sales', 'To').filter((one) => !one.IsReceiveGoods);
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
  expect(texts).toHaveLength(1);
  expect(texts[0].text).toContain(`接收销售单：${bill.BillNumber}`);
  await enter(/\d{6}/.exec(texts[0].text)![0]);
  const erp = page.locator('[data-phone=in-app-browser]');
  await expect(erp.frameLocator('iframe').getByText('收料单已创建')).toBeVisible();
  expect(bill.IsReceiveGoods).toBe(true);

  await openScreen(page, `trade-gather/sales/${bill.Id}`, 'wuxin');
  await expect(page.getByText('未能正确获取数据').or(button(page, '签约'))).toBeVisible();
  await expect(button(page, /^收料/)).toHaveCount(0);
});

test('lorries that are reported stand under their item at once', async ({ page, platform }) => {
  const bills = exchangedBills(booksOf(platform, 1001), 'sales', 'To');
  const bill = bills.filter((one) => one.items.length > 1).at(-1)!;
  await openScreen(page, `trade-gather/sales/${bill.Id}`);
  await expect(page.locator('app-item-table li')).not.toHaveCount(0);
  const json = {
    ExchageBillIds: [bill.Id],
    ExchageBillItems: [{ Id: bill.items[0].ItemId, VehicleNumber: '样Z99999' }],
  };
  await page.request.post('/kvrp/qhgm/PageFunRouter.act?act=Exchange.SellBill.EditVehicleNumber', {
    form: { sn: '1', json: JSON.stringify(json) },
  });
  await goTo(page, 'home/my');
  await goTo(page, `trade-gather/sales/${bill.Id}`);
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
    await cards(page).locator('visible=true').first().tap();
    await expect(page.getByRole('heading', { name: heading })).toBeVisible();
    await button(page, /^附件/).tap();
    await answerDialog(page, '该功能仅支持在APP端查看', '下次再说');
    await button(page, '返回').tap();
    await expect(button(page, tab)).toHaveAttribute('aria-pressed', 'true');
  }
  await page.goto(`/h5/${pathOf(platform, 3)}`);
  await expect(page.getByAltText('签收单')).toBeVisible();
});
