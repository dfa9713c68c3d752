/*
 * Saves a form, leaves it before the server has answered, and checks that the late answer names
 * the bill it belongs to. The entries of FORMS say how to find a bill, open its form and fill it;
 * the loop sends each form twice, first to a refusal and then to success. A shorter test at the
 * end does the same for an invoice number typed into a dialog. The order is the point throughout:
 * hold the answer, save, wait for the request, go elsewhere, and only then let the answer through.
 */
import type { Page } from '@playwright/test';
import type { Platform } from '../platform/server';
import { exchangedBills } from '../platform/world/exchange-bills';
import { fleetOrders } from '../platform/world/fleet-orders';
import { logisticsOrders } from '../platform/world/logistics-orders';
import { purchaseBills } from '../platform/world/purchase-bills';
import { salesBills } from '../platform/world/sales-bills';
import { booksOf } from '../platform/world/table';
import { goTo, openScreen } from './support/app';
import { holdAnswer } from './support/late-answers';
import { fillIn } from './support/sales';
import { expect, test } from './support/test';

interface Form {
  /** The button of the detail that opens it. */
  button: string;
  /**
   * Serves twice: as the title of the open form and as the first word of the late message.
   */
  heading: string;
  act: string;
  /**
   * Gives the address of the detail and the number by which the messages must name the bill.
   */
  find: (platform: Platform) => { path: string; number: string };
  fill: (page: Page) => Promise<void>;
  saved: string;
}

const books = (platform: Platform) => booksOf(platform, 1001);
/**
 * The first sale that is not audited yet. Signing and reporting a lorry number both start from it.
 */
const sale = (platform: Platform) => {
  const { Id, SellBillNumber } = salesBills(books(platform)).find(({ IsAudit }) => !IsAudit)!;
  return { path: `sales-bill/detail/${Id}`, number: SellBillNumber };
};
const signAll = (page: Page) => page.getByLabel('全部签收').setChecked(true);

const FORMS: Form[] = [
  {
    button: '签收',
    heading: '签收',
    act: 'Sell.SellBill.Receipt',
    find: sale,
    // The form is already open when this runs, so after the reload it has to find its bill again
    // without the detail that led to it.
    fill: async (page) => {
      // A browser that was short of memory begins anew.
      await page.reload();
      await signAll(page);
    },
    saved: '签收成功',
  },
  {
    button: '签收',
    heading: '新增签收和出库',
    act: 'Exchange.Logistics.EditReceiptQuantity',
    find: (platform) => {
      const { Id, BillNumber } = logisticsOrders(books(platform)).at(-1)!;
      return { path: `logistics-order/detail/${Id}`, number: BillNumber };
    },
    fill: signAll,
    saved: '签收成功',
  },
  {
    button: '签收',
    heading: '新增签收',
    act: 'Fleet.Logistics.FleetOrder.UpdateBillCenterDate',
    find: (platform) => {
      const { Id, OrderNumber } = fleetOrders(books(platform)).at(-1)!;
      return { path: `logistics-carriage/detail/${Id}`, number: OrderNumber };
    },
    fill: signAll,
    saved: '签收成功',
  },
  {
    button: '报车号',
    heading: '报车号',
    act: 'SellBill.EditVehicleNumber',
    find: sale,
    fill: (page) => fillIn(page, '车号', '样Z00001'),
    saved: '保存成功',
  },
  {
    button: '临调车',
    heading: '临调车',
    act: 'Sell.SellBill.Send.Message',
    find: (platform) => {
      const { Id, PurchaseBillNumber } = purchaseBills(books(platform))[0];
      return { path: `purchase-bill/detail/${Id}`, number: PurchaseBillNumber };
    },
    fill: async (page) => {
      await fillIn(page, '提货车号', '样Z00001');
      await fillIn(page, '手机号', '15400000501');
      await fillIn(page, '短信内容', '请到一号库提货');
    },
    saved: '发送已成功',
  },
];

for (const { button, heading, act, find, fill, saved } of FORMS) {
  test(`who has gone on reads of which bill ${heading} speaks, and finds it named there`, async ({
    page,
    platform,
  }) => {
    const { path, number } = find(platform);
    // The hold has to be in place before the tap, or the request could slip past it. Leaving
    // before isAsked could mean that nothing was sent, and answering before the other heading
    // shows would let the form itself receive the answer.
    const save = async () => {
      const request = await holdAnswer(page, new RegExp(`act=${act}`));
      await page.getByRole('button', { name: '保存' }).tap();
      await request.isAsked;
      await goTo(page, 'home/msg-category');
      await expect(page.getByRole('heading', { name: /^消息/ })).toBeVisible();
      request.answer();
    };
    await openScreen(page, path);
    await page.getByRole('button', { name: button, exact: true }).tap();
    // Without exact, the heading 签收 would also be found inside 新增签收和出库.
    await expect(page.getByRole('heading', { name: heading, exact: true })).toBeVisible();
    await fill(page);
    // Meant for the first save alone: the second one sends the same act and has to succeed.
    platform.fail({ act, kind: 'refusal', message: '系统正在维护' });
    await save();
    const refusal = page.getByRole('alertdialog', { name: `${heading} ${number}` });
    await expect(refusal).toContainText('系统正在维护');
    await refusal.getByRole('button', { name: '返回修改' }).tap();
    // Nothing is filled in again before the second save, so the way back must restore the entries
    // together with the bill.
    await expect(page.getByText(number, { exact: true })).toBeVisible();
    await save();
    await expect(page.getByText(`${heading} ${number}：${saved}`)).toBeVisible();
  });
}

test('who has gone on reads of which bill an invoice number was saved', async ({ page, platform }) => {
  // Looks for a purchase bill without an invoice number, as the test is about entering the first
  // one.
  const { Id, BillNumber } = exchangedBills(books(platform), 'purchase', 'To').find(
    (one) => !one.ExchangeInvoiceNumber,
  )!;
  await openScreen(page, `trade-gather/purchase/${Id}`);
  await page.getByRole('button', { name: '报发票号' }).tap();
  const request = await holdAnswer(page, /act=Exchange.PurchaseBill.EditInvoicenumber/);
  await page.getByRole('dialog').getByRole('textbox').fill('FP-1');
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap();
  // The dialog is left only once its request is on the way; the message then has to appear on a
  // screen that knows nothing of the bill.
  await request.isAsked;
  await goTo(page, 'home/msg-category');
  request.answer();
  await expect(page.getByText(`${BillNumber}：保存发票号成功`)).toBeVisible();
});
