/*
 * Puts two awkward figures into the number field of four different forms and watches what the
 * browser posts. The entries of FORMS hold what differs, namely the way to the form, its labels
 * and the expected record, and the loop below them makes one test of each. A malformed figure has
 * to stay in the field and post nothing, while one in full-width characters has to be rewritten
 * when the field is left and then posted in the form's own notation. The second half builds on the
 * first, since it goes on in the same open form.
 */
import type { Page } from '@playwright/test';
import { fleetOrders } from '../platform/world/fleet-orders';
import { logisticsOrders } from '../platform/world/logistics-orders';
import { purchaseBills } from '../platform/world/purchase-bills';
import { salesBills, STOCK_SALE } from '../platform/world/sales-bills';
import { type Books, booksOf } from '../platform/world/table';
import { openScreen } from './support/app';
import { expect, test } from './support/test';

/**
 * Takes the last stock sale that is neither audited nor dated as received. Two forms depend on it;
 * if the books held no such sale, reading its Id would throw before a page is opened.
 */
const findSale = (books: Books) =>
  salesBills(books)
    .filter((one) => !one.IsAudit && !one.ReceiptDate && one.SubType === STOCK_SALE)
    .at(-1)!;

/** What its button sends, and what that says of the figure. */
interface Form {
  open: (page: Page, books: Books) => Promise<unknown>;
  field: string;
  button: string;
  act: string;
  /**
   * A piece of the raw JSON text, so quotes and zeros count: a sale sends the number 1.5, an order
   * of a transport the string "1.500".
   */
  sent: string;
}

const FORMS: Record<string, Form> = {
  'a sale from the stock': {
    open: async (page, books) => {
      await openScreen(page, `sales-bill/detail/${findSale(books).Id}`);
      await page.getByRole('button', { name: '编辑' }).tap();
      // The guide price and the float make it.
      await expect(page.getByRole('textbox', { name: '单价' }).first()).not.toBeEditable();
    },
    field: '浮动价',
    button: '保存',
    act: 'Sell.SellBill.Submit',
    sent: '"FloatSellPrict":1.5',
  },
  'a signature': {
    open: (page, books) => openScreen(page, `sales-bill/sign/${findSale(books).Id}/null`),
    field: '签收数量',
    button: '保存',
    act: 'Sell.SellBill.Receipt',
    sent: '"ReceiptQuantity":1.5',
  },
  'an order of a transport': {
    open: async (page, books) => {
      // The bill must have no logistics order yet, so those named by a BillId are passed over.
      const isShipped = (id: number) => logisticsOrders(books).some((order) => order.BillId === id);
      const bill = purchaseBills(books)
        .filter(({ Id }) => !isShipped(Id))
        .at(-1)!;
      await openScreen(page, `purchase-bill/addlogistics/${bill.Id}/${bill.PurchaseBillNumber}/${bill.BilledDate}`);
      await page.getByRole('textbox', { name: '车号' }).fill('样A00003');
    },
    field: '数量',
    button: '确定',
    act: 'Exchange.Logistics.Add',
    sent: '"Quantity":"1.500"',
  },
  'a new lorry': {
    open: async (page, books) => {
      await openScreen(page, `logistics-carriage/car/${fleetOrders(books).at(-1)!.Id}/司机甲/15400000501`);
      await page.getByRole('button', { name: '新增' }).tap();
      for (const [name, text] of [
        ['运输工具', '样Z00001'],
        ['姓名', '司机乙'],
        ['联系电话', '15400000502'],
      ]) {
        await page.getByRole('textbox', { name }).fill(text);
      }
    },
    field: '吨位',
    button: '保存',
    act: 'Fleet.Base.Transport.Add',
    sent: '"Tonnage":"1.5"',
  },
};

for (const [name, { open, field, button, act, sent }] of Object.entries(FORMS)) {
  test(`${name} takes no half of a figure, and sends what its field shows`, async ({ page, platform }) => {
    const records: string[] = [];
    page.on('request', (request) => {
      // Opening a form may post other things, so only the act under test is recorded.
      const isMeant = request.method() === 'POST' && request.url().includes(`act=${act}`);
      if (isMeant) records.push(new URLSearchParams(request.postData()!).get('json')!);
    });
    await open(page, booksOf(platform, 1001));
    const box = page.getByRole('textbox', { name: field }).first();
    const submit = page.getByRole('button', { name: button, exact: true }).last();
    await box.fill('1 234.5');
    await submit.tap();
    await expect(page.getByText(`${field}“1 234.5”不是有效数字`)).toBeVisible();
    // isVisible answers at once without waiting, so it is asked only after the message has shown.
    // Not each form has to put its refusal in a dialog.
    const understood = page.getByRole('alertdialog').getByRole('button');
    if (await understood.isVisible()) await understood.tap();
    await expect(box).toHaveValue('1 234.5');
    expect(records).toEqual([]);

    // As the keys of a Chinese keyboard write it.
    await box.fill('１。５');
    await box.blur();
    // Lets 1.5, 1.50 and 1.500 pass, since the forms may show different numbers of decimals, but
    // not 15 or 1.05.
    await expect(box).toHaveValue(/^1\.50*$/);
    await submit.tap();
    await expect.poll(() => records.join()).toContain(sent);
  });
}
