/*
 * Begins forms, panels and questions, takes the user away from them and checks what is kept, what
 * is dropped and when he is asked. The usual interruption is a notification sent through
 * window.__phone, and pressBack is the usual way back. Tests that need exact timing hold a server
 * answer with holdAnswer and release it later. Others read or change the platform's books
 * directly, to find a record, to act behind the app's back or to see what was stored.
 */
import type { Page } from '@playwright/test';
import type {} from '../platform/phone/phone-bridge';
import { ship } from '../platform/world/deals';
import { exchangedBills } from '../platform/world/exchange-bills';
import { workflowProcesses } from '../platform/world/process-history';
import { purchaseBills } from '../platform/world/purchase-bills';
import { DIRECT_SALE, salesBills } from '../platform/world/sales-bills';
import { salesOrders } from '../platform/world/sales-orders';
import { booksOf } from '../platform/world/table';
import { goToApprovals, rows } from './support/approvals';
import { answerDialog, goTo, openScreen } from './support/app';
import { holdAnswer } from './support/late-answers';
import { choose, fillIn } from './support/sales';
import { expect, test } from './support/test';
import { swipe } from './support/touch';

/** The phone's own key. */
const pressBack = (page: Page): Promise<void> => page.evaluate(() => window.__phone.back());

/**
 * Returns when the message screen stands in the address, so a caller may press back straight away.
 * The code qhgm raises no question about the company, unlike the qhcc used further down.
 */
async function openNotification(page: Page): Promise<void> {
  // The client listens once it has cleared the badge.
  await page.waitForFunction(() => window.__phone.calls.some(({ call }) => call === 'setBadgeNumber'));
  await page.evaluate(() =>
    window.__phone.openNotification({ MsgRecordId: 1, UserUNID: 10001, TenantShortCode: 'qhgm' }),
  );
  await expect(page).toHaveURL(/\/home\/msg-category$/);
}

test('a notification leaves a form as it is, for the way back and for its entry on the desk', async ({ page }) => {
  await openScreen(page, 'home/stock');
  const customer = page.getByRole('button', { name: /^客户/ }).last();
  // Both entries go through the same three ways out: back from the messages, the desk in the main
  // navigation, and the user's own back. A round ends on the desk with the form given up, so the
  // next one starts afresh.
  for (const entry of ['库存销售', '先销后进']) {
    await test.step(entry, async () => {
      await page.getByRole('button', { name: entry }).tap();
      await choose(page, '客户', '长桥样例建设');
      await openNotification(page);
      // Also from a kind of messages.
      await page.locator('app-msg-category button').filter({ hasText: '交易' }).first().tap();
      await expect(page).toHaveURL(/\/msglist\//);
      await pressBack(page);
      await expect(page).toHaveURL(/\/home\/msg-category$/);
      await pressBack(page);
      await expect(customer).toContainText('长桥样例建设');

      await openNotification(page);
      await page.getByRole('navigation', { name: '主导航' }).getByRole('button', { name: '进销存' }).tap();
      await expect(page).toHaveURL(/\/home\/stock$/);
      // Back on the desk would leave the app, and the question must mention the form that is still
      // waiting out of sight. Cancelling keeps both.
      await pressBack(page);
      await answerDialog(page, '您想要退出应用吗?\n正在填写的内容将不会保留。', '取消');
      await page.getByRole('button', { name: entry }).tap();
      await expect(customer).toContainText('长桥样例建设');

      // The user's own way back ends it.
      await pressBack(page);
      await expect(page).toHaveURL(/\/home\/stock$/);
      await page.getByRole('button', { name: entry }).tap();
      await expect(customer).toBeVisible();
      await expect(customer).not.toContainText('长桥样例建设');
      await pressBack(page);
      await expect(page).toHaveURL(/\/home\/stock$/);
    });
  }
});

test('so it does with an order, and with what is pasted while the own offers still come', async ({ page }) => {
  await openScreen(page, 'sales-order/addorder/add');
  const project = page.getByRole('button', { name: /^工程/ });
  await choose(page, '工程', '东环大桥项目');
  await openNotification(page);
  await pressBack(page);
  await expect(project).toContainText('东环大桥项目');
  await pressBack(page);

  await openScreen(page, 'home/my', 'wuxin');
  // Set up before the screen opens, because its first reading is the one to be held.
  const { isAsked, answer } = await holdAnswer(page, /EditByTenant.GetLastResourceDetail/);
  await goTo(page, 'resource-publish');
  await isAsked;
  const amount = page.getByRole('textbox', { name: '金额' });
  await amount.tap();
  // The offers arrive while the cursor is already in the field. The text below goes to whatever
  // has the focus, so it also proves that their arrival didn't take the focus away.
  answer();
  await expect(page.getByRole('button', { name: '编辑' }).first()).toBeVisible();
  await page.keyboard.insertText('50');
  await openNotification(page);
  await pressBack(page);
  // The field shows the typed 50 with its sign.
  await expect(amount).toHaveValue('+50');
});

test('a side panel is found again as it was left, with all that was typed and ticked there', async ({ page }) => {
  // Leaves whatever is open without closing it, panel included.
  const awayAndBack = async () => {
    await openNotification(page);
    await pressBack(page);
  };
  await openScreen(page, 'sales-bill/inventory/add');
  await page.getByRole('button', { name: '+ 选择库存' }).tap();
  await choose(page, '仓库', '青禾一号库');
  await page.getByRole('button', { name: '查询' }).tap();
  const lots = page.locator('.panel label.row');
  await expect(lots.first()).toContainText('青禾一号库');
  for (const index of [0, 1]) await lots.nth(index).tap();
  await awayAndBack();
  // The number in the name counts the ticked lots, so finding this button shows that both ticks
  // survived.
  await page.getByRole('button', { name: '确定（2）' }).tap();
  await expect(page.locator('app-stock-sale-row')).toHaveCount(2);

  await goTo(page, 'sales-bill/addstock/add');
  await page.getByRole('button', { name: '+ 新增明细' }).tap();
  await choose(page, '规格', 'Φ14');
  await fillIn(page, '数量', '5');
  const price = page.getByRole('textbox', { name: /^销售价/ });
  await price.fill('3385');
  await page.getByRole('button', { name: '新建' }).tap();
  await expect(page.getByText('已经有1条数据')).toBeVisible();
  await pressBack(page);
  await page.getByRole('button', { name: '编辑' }).tap();
  // Changed in the panel but not saved there, so at the moment of the interruption the 3400 exists
  // nowhere but in this field.
  await price.fill('3400');
  await awayAndBack();
  // The form behind the panel has a button of the same name, and the panel's own comes last.
  await page.getByRole('button', { name: '保存' }).last().tap();
  await expect(page.getByText('采 0/销 3400.00')).toBeVisible();
  // Who has closed it himself finds it closed.
  await awayAndBack();
  await expect(page.getByText('采 0/销 3400.00')).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);

  // What was written there and not taken isn't left behind without a word.
  await page.getByRole('button', { name: '+ 新增明细' }).tap();
  await fillIn(page, '数量', '7');
  await pressBack(page);
  await page.getByRole('button', { name: '保存' }).tap();
  await answerDialog(page, '有一条明细填写后没有加入', '取消');
});

// Each row gives the form's name for the title, its path, the button that opens the panel, the
// button that adds the item, and the label of the price.
for (const [form, screen, add, take, price] of [
  ['a direct sale', 'sales-bill/addstock/add', '+ 新增明细', '新建', '销售价'],
  ['an order', 'sales-order/addorder/add', '+ 新增明细', '新增', '单价'],
  ['the own offers', 'resource-publish', '+ 新建资源', '新建', '价格'],
]) {
  test(`a new item of ${form} waits while another one is changed`, async ({ page }) => {
    const panel = page.getByRole('dialog');
    const figure = panel.getByRole('textbox', { name: new RegExp(`^${price}`) });
    await openScreen(page, screen, 'wuxin');
    // The screen of the own offers already lists some that can be changed. The other two forms
    // start empty and first need a finished item.
    if (screen !== 'resource-publish') {
      await page.getByRole('button', { name: add }).tap();
      await choose(page, '规格', 'Φ14');
      await fillIn(page, '数量', '5');
      await fillIn(page, price, '3385');
      await panel.getByRole('button', { name: take, exact: true }).tap();
      await expect(page.getByText('已经有1条数据')).toBeVisible();
      await pressBack(page);
    }
    // This second item is filled in and its panel closed without adding it, which leaves a draft
    // behind.
    await page.getByRole('button', { name: add }).tap();
    await fillIn(page, '长度', '7');
    await fillIn(page, price, '3999');
    await pressBack(page);
    await expect(panel).toHaveCount(0);

    await page.getByRole('button', { name: '编辑' }).first().tap();
    // The panel now serves an existing item and must show that item's price, not the 3999 of the
    // draft.
    await expect(figure).not.toHaveValue(/^3999/);
    await fillIn(page, price, '3400');
    await panel.getByRole('button', { name: '保存' }).tap();
    await expect(panel).toHaveCount(0);
    await page.getByRole('button', { name: '保存', exact: true }).tap();
    // The changed item was taken, yet the draft still stands in the way of saving the whole form.
    // Cancelling returns to it.
    await answerDialog(page, '有一条明细填写后没有加入', '取消');
    await page.getByRole('button', { name: add }).tap();
    // The pattern fixes just the beginning, so decimals behind the figure do no harm.
    await expect(figure).toHaveValue(/^3999/);
    await expect(panel.getByRole('textbox', { name: '长度' })).toHaveValue('7');
  });
}

test('a pull at the top asks once before it throws away what was written', async ({ page, platform }) => {
  const { Id, items } = purchaseBills(booksOf(platform, 1001)).at(-1)!;
  const pieces = page.getByLabel('件数', { exact: true }).first();
  const offers = page.getByRole('button', { name: '复制' });
  // A pull that must raise the question: answerDialog finds nothing to answer if the app reads
  // without asking.
  const pull = async (answer: string) => {
    await swipe(page, [150, 250], [150, 500]);
    await answerDialog(page, '重新读取会放弃未保存的修改', answer);
  };
  // A pull that must not ask. An earlier refresh has to be over first, and the wait for the
  // response is registered before the swipe so that a quick answer isn't missed. If a question
  // came up instead, no request would go out and the wait would time out.
  const pullFreely = async (read: string) => {
    await expect(page.locator('.refreshing')).toHaveCount(0);
    const answer = page.waitForResponse((response) => response.url().includes(read));
    await swipe(page, [150, 250], [150, 500]);
    await answer;
  };
  await openScreen(page, `purchase-bill/addlogistics/${Id}/CG1/2026-03-18`);
  await pieces.fill('5');
  await pieces.blur();
  await pull('取消');
  await expect(pieces).toHaveValue('5');
  await page.getByRole('textbox', { name: '车号' }).fill('样A00001');
  await pull('确定');
  // The 5 is gone and the figure of the bill is back. With that, the next pull reads without a
  // question, though the vehicle number is still filled in.
  await expect(pieces).toHaveValue(String(items[0].UnitNumber));
  await pullFreely('Exchange.Logistics.Query');
  // What is left there still waits for its user.
  await openNotification(page);
  await pressBack(page);
  await expect(page.getByRole('textbox', { name: '车号' })).toHaveValue('样A00001');

  await openScreen(page, 'resource-publish', 'wuxin');
  await expect(offers.first()).toBeVisible();
  const count = await offers.count();
  // Copying an offer adds an unsaved row, so the number of rows tells whether the change was kept
  // or thrown away.
  await offers.first().tap();
  await expect(offers).toHaveCount(count + 1);
  await pull('取消');
  await expect(offers).toHaveCount(count + 1);
  await pull('确定');
  await expect(offers).toHaveCount(count);
  // Nobody knows whether it was saved, until all is read anew.
  platform.fail({ path: 'SaveResourceDetail', kind: 'lost' });
  await page.getByRole('button', { name: '保存', exact: true }).tap();
  await answerDialog(page, '可能已经提交');
  // After a lost answer the pull has to ask once more. The reading it leads to settles the doubt,
  // so the one after it goes through freely.
  await pull('确定');
  await pullFreely('GetLastResourceDetail');
});

test('what was typed outlives a reading that failed behind another screen', async ({ page, platform }) => {
  const books = booksOf(platform, 1001);
  const { Id, items } = purchaseBills(books).at(-1)!;
  const [{ PurchaseBillItemId, UnitNumber }] = items;
  const pieces = page.getByLabel('件数', { exact: true }).first();
  await openScreen(page, `purchase-bill/addlogistics/${Id}/CG1/2026-03-18`);
  // One piece fewer than the bill has, which is still allowed at this moment.
  await pieces.fill(String(UnitNumber - 1));
  await page.getByRole('textbox', { name: '车号' }).fill('样A00001');
  // Ships two pieces directly in the books, unknown to the open page. With 10 pieces, 9 are typed
  // and 8 remain, so the confirmation below has to be refused.
  ship(books, { BillId: Id, items: [{ BillItemId: PurchaseBillItemId, UnitNumber: 2 }] });
  // Prepared before the tap, to catch the reading that follows the refusal.
  const { isAsked, answer } = await holdAnswer(page, /Exchange\.Logistics\.Query/);
  await page.getByRole('button', { name: '确定' }).tap();
  await answerDialog(page, '剩余件数不足');
  const reading = await isAsked;
  await openNotification(page);
  answer('{"success":false}');
  // Waits until the failed answer has fully arrived while the form is out of sight. Going back
  // earlier would test a reading still under way.
  await (await reading.response())!.finished();
  await pressBack(page);
  // The right remainder can't stem from the failed reading, so the form must have read again on
  // return, without touching the typed figure.
  await expect(page.getByText(`剩余${UnitNumber - 2}件`)).toBeVisible();
  await expect(pieces).toHaveValue(String(UnitNumber - 1));
});

test('a new release waits for the form behind a notification', async ({ page }) => {
  await openScreen(page, 'sales-order/addorder/add');
  const customer = page.getByRole('button', { name: /^客户/ });
  await choose(page, '客户', '长桥样例建设');
  await openNotification(page);
  // The server has other scripts by now.
  await page.route('**/chunk-*.js', (route) => route.abort());
  // The start page now comes without scripts, unlike the one the running client was loaded from.
  await page.route('**/mobileh5ui/', (route) => route.fulfill({ body: '<app-root></app-root>' }));
  // The desk hasn't been opened in this test, so its scripts still have to be fetched, and that
  // now fails. Reloading would lose the order, hence the question and the refusal to it.
  await page.getByRole('navigation', { name: '主导航' }).getByRole('button', { name: '进销存' }).tap();
  await answerDialog(page, '应用已更新，重新加载后才能打开此页面', '取消');
  await pressBack(page);
  await expect(customer).toContainText('长桥样例建设');
});

test('an opinion goes to its own approvals, whichever were opened last', async ({ page, platform }) => {
  await openScreen(page, 'oa/detailv2/1');
  await page.getByRole('button', { name: '拒绝', exact: true }).tap();
  const opinion = page.getByLabel('请输入处理意见');
  await opinion.fill('缺少合同');
  await openNotification(page);
  // Opens another list of approvals after the opinion was begun, so the latest approvals are no
  // longer those the opinion belongs to.
  await goToApprovals(page, '1.0');
  await expect(rows(page).first()).toBeVisible();
  await pressBack(page);
  // The way to the approvals led over the desk, so it takes two steps back to reach the opinion.
  await expect(page).toHaveURL(/\/home\/stock$/);
  await pressBack(page);
  await expect(opinion).toHaveValue('缺少合同');
  // After a reload the page has just its address to tell it which approval is meant.
  await page.reload();
  await opinion.fill('缺少合同');
  await page.getByRole('button', { name: '保存' }).tap();
  // Polled, because the tap returns before the platform has recorded the decision. Id 1 is the one
  // in the address opened at the start.
  await expect.poll(() => workflowProcesses(platform).find(({ Id }) => Id === 1)!.state).toBe('refused');
});

test('a question goes with the screen that asks it', async ({ page, platform }) => {
  // Takes the latest direct sale that hasn't been audited.
  const bill = salesBills(booksOf(platform, 1001))
    .filter((one) => !one.IsAudit && one.SubType === DIRECT_SALE)
    .at(-1)!;
  await openScreen(page, `sales-bill/detail/${bill.Id}`);
  await page.getByRole('button', { name: '删除' }).tap();
  const question = page.getByRole('alertdialog');
  await expect(question).toContainText('确认删除此销售单？');
  await openNotification(page);
  await expect(question).toHaveCount(0);
  // toContain compares by identity, so the very same record must still be in the books. Leaving
  // the screen must not count as a yes.
  expect(salesBills(booksOf(platform, 1001))).toContain(bill);
});

test('what was begun for one bill stays with it, and is named before it is given up', async ({ page, platform }) => {
  const bills = salesBills(booksOf(platform, 1001)).filter((one) => !one.IsAudit && one.SubType === DIRECT_SALE);
  const [first, other] = bills.slice(-2);
  // Written straight into the books before the app reads them, so that the two bills can be told
  // apart by their memo.
  other.Memo = '下午送到';
  const memo = page.getByRole('textbox', { name: '备注' });
  const edit = page.getByRole('button', { name: '编辑' });
  const question = `【${first.SellBillNumber}】上次填写的内容尚未保存`;
  await openScreen(page, `sales-bill/detail/${first.Id}`);
  await edit.tap();
  await memo.fill('请带吊具');

  await openNotification(page);
  await goTo(page, `sales-bill/detail/${other.Id}`);
  await edit.tap();
  // The other bill shows its own memo and raises no question, although a draft of the first one is
  // waiting.
  await expect(memo).toHaveValue('下午送到');
  await expect(page.getByText(other.SellBillNumber, { exact: true })).toBeVisible();
  await pressBack(page);

  // The order matters: the first round takes the draft up again, the second gives it up. The
  // reverse would leave nothing to continue.
  for (const isGivenUp of [false, true]) {
    await goTo(page, `sales-bill/detail/${first.Id}`);
    await edit.tap();
    await expect(page.getByRole('alertdialog')).toContainText(question);
    // Back leaves the question unanswered and decides nothing, so the next tap on the edit button
    // must ask again.
    await pressBack(page);
    await expect(page).toHaveURL(new RegExp(`/detail/${first.Id}$`));
    await edit.tap();
    await answerDialog(page, question, isGivenUp ? '重新填写' : '继续上次填写');
    await expect(page.getByText(first.SellBillNumber, { exact: true })).toBeVisible();
    // A bill without a memo shows an empty field, hence the fallback.
    await expect(memo).toHaveValue(isGivenUp ? (first.Memo ?? '') : '请带吊具');
    // Leaves the resumed draft through a notification once more, which keeps it for the second
    // round. The user's own back would not serve here.
    if (!isGivenUp) await openNotification(page);
  }
  // The way back passes no editor once more.
  await pressBack(page);
  await expect(page).toHaveURL(new RegExp(`/detail/${first.Id}$`));
});

test('a form outlives a slow save, a refusal and a lost answer, wherever its user looks meanwhile', async ({
  page,
  platform,
}) => {
  await openScreen(page, 'home/stock');
  await page.getByRole('button', { name: '库存销售' }).tap();
  await choose(page, '客户', '长桥样例建设');
  await choose(page, '公司', '青禾本部');
  await choose(page, '业务组', '建材一部');
  await page.getByRole('button', { name: '+ 选择库存' }).tap();
  await choose(page, '仓库', '青禾一号库');
  await page.getByRole('button', { name: '查询' }).tap();
  await page.locator('.panel label.row').first().tap();
  await page.getByRole('button', { name: '确定（1）' }).tap();
  const pieces = page.getByRole('textbox', { name: '件数' });
  await page.getByRole('textbox', { name: '浮动价' }).fill('5');
  // Far more than the lot holds, so that the platform refuses the sale for lack of stock.
  await pieces.fill('99999');

  const save = () => page.getByRole('button', { name: '保存' }).tap();
  const openAgain = () => page.getByRole('button', { name: '库存销售' }).tap();
  const isSending = page.getByRole('img', { name: '正在提交' });
  // Held from before the tap, so that the saving lasts as long as the steps below need.
  const sale = await holdAnswer(page, /Sell\.SellBill\.Submit/);
  await save();
  // Twice the form is seen while sending and left by back, but it is opened again just once. The
  // answer therefore finds the user on the desk.
  for (let times = 0; times < 2; times += 1) {
    await expect(isSending).toBeVisible();
    await expect(pieces).toHaveValue('99999');
    await pressBack(page);
    await expect(page).toHaveURL(/\/home\/stock$/);
    if (times === 0) await openAgain();
  }
  sale.answer();
  // The refusal reaches the user away from the form, so it carries the form's name and a button
  // that leads back to it.
  const refusal = page.getByRole('alertdialog', { name: '新增库存销售' });
  await expect(refusal).toContainText('库存不足');
  await refusal.getByRole('button', { name: '返回修改' }).tap();
  await expect(pieces).toHaveValue('99999');

  await pieces.fill('2');
  // The submission gets no answer, so the client can't tell whether the sale was stored and asks
  // the user to check first.
  platform.fail({ act: 'Sell.SellBill.Submit', kind: 'lost' });
  await save();
  await answerDialog(page, '请先核对');
  await pressBack(page);
  await goTo(page, 'sales-bill');
  await expect(page.locator('app-bill-card').first()).toBeVisible();
  await pressBack(page);
  await openAgain();
  await expect(pieces).toHaveValue('2');
  // A second submission could store the sale twice, so the app must warn before it sends again.
  // Cancelling stops it there.
  await save();
  await answerDialog(page, '上次保存没有收到答复', '取消');
  // He has found it in the list, and gives the form up.
  await pressBack(page);
  await openAgain();
  // A new form has no stock lines and thus no field for pieces.
  await expect(pieces).toHaveCount(0);
});

test('a notification of the other company names it, and opens there only what the user has agreed to', async ({
  page,
}) => {
  const store = '青禾样例仓储加工有限公司';
  await openScreen(page, 'sales-bill/inventory/add');
  await choose(page, '客户', '长桥样例建设');
  // The code in this message belongs to the other company, so no change of screen may happen
  // before the answer. That is why this test doesn't use openNotification, which waits for the
  // message screen.
  const open = () =>
    page.evaluate(() => window.__phone.openNotification({ MsgRecordId: 1, UserUNID: 10001, TenantShortCode: 'qhcc' }));
  await open();
  await answerDialog(page, `【${store}】，是否切换到该公司查看？\n正在填写的内容将不会保留。`, '取消');
  await expect(page.getByRole('button', { name: /^客户/ }).last()).toContainText('长桥样例建设');
  // The refusal didn't use the message up for good: sent again, it asks again, and this time the
  // user agrees.
  await open();
  await answerDialog(page, store);
  await expect(page).toHaveURL(/\/home\/msg-category$/);
  await page.getByRole('navigation', { name: '主导航' }).getByRole('button', { name: '我的' }).tap();
  await expect(page.getByRole('button', { name: /^切换公司/ })).toContainText(store);
});

test('what is being sent when the company is switched comes to its end first, or to nothing', async ({
  page,
  platform,
}) => {
  const company = page.getByRole('button', { name: /^切换公司/ });
  // Returns after the name is tapped. The questions that may follow are left to the caller, as
  // they differ between the two halves of the test.
  const switchTo = async (name: string) => {
    await goTo(page, 'home/my');
    await company.tap();
    await page.getByRole('dialog', { name: '切换公司' }).getByRole('button', { name }).tap();
  };
  // Collects the requests that edit an order or print a document. They are noted as they leave the
  // browser, whatever becomes of them.
  const writes: string[] = [];
  page.on('request', (request) => {
    if (/act=(Sell\.SellOrder\.Edit|Print\.Document)/.test(request.url())) writes.push(request.url());
  });

  const order = salesOrders(booksOf(platform, 1001))
    .filter((one) => one.TrdingOrderState !== 5)
    .at(-1)!;
  await openScreen(page, `sales-order/detail/${order.Id}`);
  await page.getByRole('button', { name: '编辑' }).tap();
  await fillIn(page, '备注', '请带吊具');
  // Saving first queries the order and then sends the edit. Holding the query stops it between the
  // two.
  const check = await holdAnswer(page, /act=Sell\.SellOrder\.Query/);
  await page.getByRole('button', { name: '保存', exact: true }).tap();
  await check.isAsked;
  await switchTo('青禾样例仓储');
  await answerDialog(page, '正在填写的内容将不会保留');
  // The user won't wait, so the switch goes through with the query still unanswered. Once
  // released, it must not be followed by an edit, which the empty list further down confirms.
  await answerDialog(page, '还有内容正在提交', '不再等待');
  await expect(company).toContainText('仓储');
  check.answer();

  // Looked up in the books of 1002, the company the app now works in.
  const bill = exchangedBills(booksOf(platform, 1002), 'sales', 'To').at(-1)!;
  await goTo(page, `trade-gather/sales/${bill.Id}`);
  await page.getByRole('button', { name: '签约' }).tap();
  const print = await holdAnswer(page, /getprint=y/);
  await page.getByRole('radio', { name: '加工合同' }).tap();
  await print.isAsked;
  // Sends the click straight to the element, without the checks for visibility and cover that a
  // tap would make.
  await page.locator('.progress-close').dispatchEvent('click');
  await switchTo('青禾样例钢铁贸易');
  // This time the question stays unanswered. The switch has to wait for the signing, and the
  // question must vanish by itself when that is done.
  await expect(page.getByRole('alertdialog')).toContainText('还有内容正在提交');
  expect(writes).toEqual([]);
  print.answer();
  await expect(company).toContainText('钢铁贸易');
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  // One write in total, and under the code of the company that was left: the signing finished
  // before the switch took effect. The edit given up earlier would show as a second entry.
  expect(writes).toEqual([expect.stringContaining('/qhcc/')]);
});

test('new rights make all screens anew, and whoever has begun a form hears of it first', async ({ page }) => {
  await openScreen(page, 'sales-bill/inventory/add');
  const note = page.getByRole('textbox', { name: '备注' });
  // Goes to the user's own screen, which leaves the form without closing it, and answers the
  // question there with the given button.
  const refresh = async (button: string) => {
    await goTo(page, 'home/my');
    await page.getByRole('button', { name: '刷新权限' }).tap();
    await answerDialog(page, '您确定要重新获取当前公司权限吗？\n正在填写的内容将不会保留。', button);
  };
  await fillIn(page, '备注', '请带吊具');
  await refresh('取消');
  await goTo(page, 'sales-bill/inventory/add');
  await expect(note).toHaveValue('请带吊具');
  await refresh('确定');
  // The message marks the end of the refresh. The form opened afterwards must be a new one with an
  // empty memo.
  await expect(page.getByText('已获取最新权限设置')).toBeVisible();
  await goTo(page, 'sales-bill/inventory/add');
  await expect(note).toHaveValue('');
});
