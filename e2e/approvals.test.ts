/*
 * Drives the approval screens on a simulated phone and compares what they show with the processes
 * the platform holds in memory. A typical test opens a process by list, message or address, calls
 * `operate` with an action and an opinion, answers the dialogs that follow, and then reads the
 * `Process` object itself. Trouble is arranged beforehand: `platform.fail` refuses, delays or
 * loses an answer, and `page.route` holds a request until the test lets it go. Such arrangements
 * have to stand before the tap that sends the request. Other tests change a process directly on
 * the platform, as a colleague would, while the screen still shows the earlier state.
 */
import type { Page } from '@playwright/test';
import type { Platform } from '../platform/server';
import { addFile, ownBill } from '../platform/world/bill-files';
import { fullBills } from '../platform/world/full-bills';
import { messages } from '../platform/world/messages';
import { workflowProcesses } from '../platform/world/process-history';
import { currentStep, type Process, ProcessRun } from '../platform/world/processes';
import { booksOf } from '../platform/world/table';
import { BillType } from '../src/core/enumerations';
import { logIn } from './support/account';
import { answerDialog, goTo, openScreen } from './support/app';
import { findWaiting, openApprovals, operate, rows } from './support/approvals';
import { failingRoad } from './support/failing-road';
import { holdAnswer } from './support/late-answers';
import { answered, expect, test } from './support/test';
import { swipe } from './support/touch';

/**
 * Hands out the platform's own object, not a snapshot: assertions after an operation see its new
 * state, and a test may write to it. An unknown id gives undefined in spite of the type.
 */
const find = (platform: Platform, id: number): Process => workflowProcesses(platform).find((one) => one.Id === id)!;
/**
 * Names match by substring unless `exact` is set, and then '同意' would also find '条件同意'.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/** What can't be done any more keeps its place, dim. */
const offered = (page: Page, name: string) => page.getByRole('button', { name, exact: true, disabled: false });
const loadMore = (page: Page) => page.getByRole('button', { name: '点击加载更多' });

test('an approver agrees, answers what the process asks, and the next person has it at once', async ({
  page,
  platform,
  openOtherPhone,
}) => {
  await openApprovals(page);
  const title = find(platform, 1).Name;
  await expect(rows(page).first()).toContainText(title);
  await rows(page).first().tap();
  await expect(page.getByRole('heading', { name: title })).toBeInViewport();
  await expect(button(page, '同意')).toBeInViewport();

  // The angle brackets and the ampersand are there on purpose: the colleague's screen has to show
  // them further down as plain text, not as markup or escapes.
  await operate(page, '同意', '同意 <按合同> & 发票付款', () => page.getByRole('switch', { name: '通知发起人' }).tap());
  // Saving doesn't finish the agreement. The platform first asks about the next node, and after a
  // yes the next executor is chosen from a dialog.
  await answerDialog(page, '是否执行流程节点：[法务复核]？', '是');
  await page.getByRole('dialog').getByText('周小仓').tap();
  await expect(rows(page).first()).not.toContainText(title);
  await expect(page.getByText('操作已成功')).toBeVisible();
  // Takes the first message of user 10002, so the new one is expected at the head of that person's
  // messages.
  const [news] = messages(booksOf(platform, 1001)).filter((one) => one.UserUnid === 10_002);
  expect(news).toMatchObject({ MsgContent: '林小禾已同意您发起的采购付款申请', IsRead: false });
  // `Extras` is JSON kept as a string, so it is parsed before its bill can be compared.
  expect(JSON.parse(news.Extras)).toMatchObject({ Bill: { Id: 1, Type: 10 } });

  const colleague = await openOtherPhone();
  // This is the account of 周小仓, who was picked as next executor above.
  await openApprovals(colleague, '2.0', 'zhoucang');
  await rows(colleague).filter({ hasText: title }).tap();
  await expect(colleague.getByText('同意 <按合同> & 发票付款')).toBeVisible();
  await expect(button(colleague, '同意')).toBeVisible();
});

test('lists follow the search, the days and the order, which survives a restart', async ({ page }) => {
  // By its bare address, without a choice of the generation.
  await openScreen(page, 'oa/home/(pending:pending)');
  await expect(rows(page)).toHaveCount(10);
  // The finger moves up by 250 pixels. The list scrolls inside its own `.content` element, so that
  // is where the offset is read, and it is polled because scrolling may lag behind the swipe.
  await swipe(page, [195, 650], [195, 400]);
  const area = page.locator('app-oa-list .content');
  await expect.poll(() => area.evaluate((element) => element.scrollTop)).toBeGreaterThan(0);
  // Ten rows come at a time. The fourth tap brings the last three of 43, after which the list says
  // that there is no more.
  for (const count of [20, 30, 40, 43]) {
    await loadMore(page).tap();
    await expect(rows(page)).toHaveCount(count);
  }
  await expect(page.getByText('没有更多数据')).toBeVisible();

  await page.getByText('排序：倒序').tap();
  await page.getByRole('dialog').getByText('正序').tap();
  await expect(rows(page).first()).toContainText('2026-02-1');
  const search = page.getByRole('textbox', { name: '请输入标题/发起人' });
  // The blanks around the name must not keep the search from finding it.
  await search.fill(' 周小仓 ');
  await search.press('Enter');
  await expect(rows(page).first()).toContainText('周小仓');
  await button(page, '全部').tap();
  // The chosen list is part of the address. The search has to outlast the change from one list to
  // the other.
  await expect(page).toHaveURL(/all:all/);
  await expect(rows(page).first()).toContainText('周小仓');
  await button(page, '清空').tap();
  await expect(search).toHaveValue('');

  // What has waited for longer comes with an earlier day.
  await button(page, '待审批').tap();
  await expect(page).toHaveURL(/pending/);
  // An inert area takes no taps, so the date field can't be used until the attribute is gone.
  await expect(page.getByRole('main')).not.toHaveAttribute('inert');
  await page.getByRole('textbox', { name: '结束日期' }).tap();
  await page.getByRole('dialog').getByLabel('月份').selectOption('1');
  // The end of January now lies before the start date, which the screen has to point out. Clearing
  // the start removes the conflict, and a row of 17 January comes to the top.
  await page.getByRole('button', { name: '2026年1月31日' }).tap();
  await expect(page.getByText('开始日期晚于结束日期')).toBeVisible();
  await page.getByRole('textbox', { name: '开始日期' }).tap();
  await page.getByRole('button', { name: '清空' }).tap();
  await expect(rows(page).first()).toContainText('2026-01-17');
  // Opening the approvals afresh keeps the ascending order chosen above. The date of 16 February
  // is shown again, though the end had been set to 31 January.
  await openApprovals(page);
  await expect(page.getByText('排序：正序')).toBeVisible();
  await expect(page.getByText('2026.02.16')).toBeVisible();
});

/** Each operation with what the platform has afterwards. */
const OPERATIONS: {
  action: string;
  template: string;
  /**
   * Runs within `operate`, for operations that want more than an opinion, such as the node to
   * return to or the person to hand over to.
   */
  fill?: (page: Page) => Promise<void>;
  /**
   * Evaluated twice, after the refused attempt and after the successful one. It must therefore be
   * false for the process as it starts, or the first check fails.
   */
  isDone: (process: Process) => boolean;
  /** The process stays open. */
  stays?: boolean;
}[] = [
  { action: '条件同意', template: '销售价格审批', isDone: ({ state }) => state === 'agreed' },
  { action: '拒绝', template: '合同评审', isDone: ({ state }) => state === 'refused' },
  {
    action: '作业指导',
    template: '用印申请',
    // The last opinion decides. Without any opinion the optional access gives undefined, which
    // counts as not done.
    isDone: ({ opinions }) => opinions.at(-1)?.code === 'comment',
    stays: true,
  },
  {
    action: '匿名指导',
    template: '销售价格审批',
    isDone: ({ opinions }) => opinions.at(-1)?.isAnonymous === true,
    stays: true,
  },
  {
    action: '讨论意见',
    template: '合同评审',
    // Only an opinion is looked for here, yet `stays` is not set: the screen is expected to leave
    // the process afterwards.
    isDone: ({ opinions }) => opinions.at(-1)?.code === 'limitdiscusscomment',
  },
  {
    action: '退回',
    template: '运费结算',
    fill: (page) => page.getByRole('radio', { name: '发起' }).check(),
    isDone: (process) => currentStep(process)?.Name === '发起',
  },
  {
    action: '转交',
    template: '工程采购计划',
    fill: async (page) => {
      await page.getByText('选择转交人').tap();
      await page.getByRole('dialog').getByText('吴小新').tap();
      await expect(button(page, '转交人： 吴小新')).toBeVisible();
    },
    // A process without a current step gives undefined and so isn't done. With one, its first
    // executor must be the person chosen in `fill`.
    isDone: (process) => currentStep(process)?.executors[0].userId === 10_002,
  },
];

for (const { action, template, fill, isDone, stays } of OPERATIONS) {
  test(`${action} reaches the process, and a refusal keeps what was typed`, async ({ page, platform }) => {
    const process = findWaiting(platform, template);
    await openScreen(page, `oa/detailv2/${process.Id}`);
    // Sending back and handing over have requests of their own; the other operations share one.
    // '拒绝', for instance, isn't in the table and falls through to `SaveCommAction`. The failure
    // must be set for the right request, or the first attempt would succeed.
    const acts = { 退回: 'PublicApp.WF.SaveBack', 转交: 'PublicApp.WF.SaveTransfer' } as Record<string, string>;
    platform.fail({ act: acts[action] ?? 'PublicApp.WF.SaveCommAction', kind: 'refusal', message: '流程正在维护' });
    // Operations without a `fill` still have to hand over a promise, hence the resolved one.
    await operate(page, action, `意见 <${action}>`, () => fill?.(page) ?? Promise.resolve());
    await answerDialog(page, '流程正在维护');
    // A refusal must leave the process as it was. The next line checks the other half, that the
    // opinion is still in its field.
    expect(isDone(process)).toBe(false);
    await expect(page.getByLabel('请输入处理意见')).toHaveValue(`意见 <${action}>`);
    // The failure is used up by the first request, so saving again with the same text goes
    // through.
    await button(page, '保存').tap();
    await expect(page.getByText('操作已成功')).toBeVisible();
    expect(isDone(process)).toBe(true);
    // An operation that leaves the process open must show its opinion there. After the others the
    // heading has to be gone.
    if (stays) await expect(page.getByText(`意见 <${action}>`)).toBeVisible();
    else await expect(page.getByRole('heading', { name: process.Name })).toHaveCount(0);
  });
}

test('two colleagues sign beside the approver, who belongs to another company', async ({
  page,
  openOtherPhone,
  platform,
}) => {
  const process = findWaiting(platform, '仓储作业申请');
  await openScreen(page, `oa/detailv2/${process.Id}`);
  await operate(page, '加签', '请核对', async () => {
    await page.getByText('选择加签人').tap();
    const people = page.getByRole('dialog');
    // The process belongs to the warehouse company, where he doesn't work.
    await expect(people.getByText('郑小衡')).toBeVisible();
    await expect(people.getByText('吴小新')).toHaveCount(0);
    await people.getByText('周小仓').tap();
    await people.getByText('郑小衡').tap();
    await people.getByRole('button', { name: '确定' }).tap();
    // Both chosen names stand in the field, joined in the order in which they were tapped.
    await expect(page.getByText('周小仓、郑小衡')).toBeVisible();
  });
  await expect(page.getByText('审批人: 郑小衡')).toBeVisible();

  const colleague = await openOtherPhone();
  await openApprovals(colleague, '2.0', 'zhoucang');
  await rows(colleague).filter({ hasText: process.Name }).tap();
  // The colleague decides on a second phone while the first one still has the process open.
  await operate(colleague, '拒绝', '行车检修中');
  await expect(colleague.getByText('审批人: 周小仓：拒绝。行车检修中')).toBeVisible();
  await expect(offered(colleague, '拒绝')).toHaveCount(0);
});

test('the starter takes a process back', async ({ page, platform }) => {
  // Needs a running process started by user 10001. Without one `own` is undefined and the next
  // line throws.
  const own = workflowProcesses(platform).find((one) => one.startedBy === 10_001 && one.state === 'running')!;
  await openScreen(page, `oa/detailv2/${own.Id}`);
  await operate(page, '撤销');
  await expect(page.getByText('操作已成功')).toBeVisible();
  expect(own.state).toBe('revoked');
});

test('an agreement whose answer is lost is no failure, and the process shows what is true', async ({
  page,
  platform,
}) => {
  const process = findWaiting(platform, '用印申请');
  await openScreen(page, `oa/detailv2/${process.Id}`);
  await page.route(
    /act=PublicApp.WF.SaveCommAction/,
    async (route) => {
      // The request does reach the platform and takes effect there; only then is the connection
      // cut. The page sees a network error although the agreement is stored. Aborting without the
      // fetch would test a request that never arrived.
      await route.fetch();
      await route.abort();
    },
    { times: 1 },
  );
  await operate(page, '同意');
  await answerDialog(page, '未收到答复，操作可能已生效，请先核对流程');
  // Going back from the opinion shows the process as the platform has it, finished, so no further
  // agreement is offered.
  await page.getByRole('button', { name: '返回' }).tap();
  await expect(page.getByText('已完成').last()).toBeVisible();
  // The button itself stays in place but disabled, so enabled ones are counted.
  await expect(offered(page, '同意')).toHaveCount(0);
});

test('the back key answers no question, and nothing is sent without an answer', async ({ page, platform }) => {
  const process = find(platform, 1);
  await openScreen(page, 'oa/detailv2/1');
  let sent = 0;
  // Counts the requests as they leave the page: the test gives 1 for a match and 0 otherwise.
  page.on('request', (request) => (sent += Number(/act=PublicApp.WF.SaveCommAction/.test(request.url()))));
  await operate(page, '同意', '按合同付款');
  const question = page.getByRole('alertdialog').getByText('是否执行流程节点：[法务复核]？');
  await expect(question).toBeVisible();
  // The phone's back key closes the question without answering it, and what was typed stays in the
  // field.
  await page.evaluate(() => window.__phone.back());
  await expect(question).toHaveCount(0);
  await expect(page.getByLabel('请输入处理意见')).toHaveValue('按合同付款');
  await button(page, '保存').tap();
  await expect(question).toBeVisible();
  // Each of the two saves sent one request, and each brought back only the question. Nothing is
  // agreed until that question is answered, as the next line confirms on the platform.
  expect(sent).toBe(2);
  expect(process.opinions.some((one) => one.code === 'agree')).toBe(false);

  // Nor does a notification that comes while the next executor is asked for.
  await answerDialog(page, '法务复核', '是');
  const people = page.getByRole('dialog').getByText('周小仓');
  await expect(people).toBeVisible();
  await goTo(page, 'home/msg-category');
  // Going elsewhere drops the choice of the next executor. The user is told that the process still
  // waits, so that nobody takes it for agreed.
  await answerDialog(page, `${process.Name}：仍待审批`);
  await expect(people).toHaveCount(0);
  expect(process.opinions.some((one) => one.code === 'agree')).toBe(false);
});

test('an opinion that comes back refused is still there, wherever its writer has gone', async ({ page, platform }) => {
  await openScreen(page, 'oa/detailv2/1');
  const opinion = page.getByLabel('请输入处理意见');
  platform.fail({ act: 'PublicApp.WF.SaveCommAction', kind: 'refusal', message: '流程正在维护' });
  let answer = () => {};
  // The executor runs at once, so `answer` is already the resolving function when the test calls
  // it later. Until then the route below holds the request back from the platform.
  const answered = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/act=PublicApp.WF.SaveCommAction/, (route) => answered.then(() => route.continue()), { times: 1 });
  await operate(page, '拒绝', '缺少合同，请先补签');
  await expect(page.getByRole('status', { name: '加载中' })).toBeVisible();
  // Leaves while the request is under way. The process screen must be usable again although no
  // answer has come.
  await page.evaluate(() => window.__phone.back());
  await expect(button(page, '拒绝')).toBeVisible();
  answer();
  // The dialog carries the operation and the name of the process, because its writer may be on any
  // other screen by the time the refusal arrives.
  const refusal = page.getByRole('alertdialog', { name: `拒绝 ${find(platform, 1).Name}` });
  await expect(refusal).toContainText('流程正在维护');
  // Leads back to the opinion with its text, which is then expected to outlast the visit to
  // another process too.
  await refusal.getByRole('button', { name: '返回修改' }).tap();
  await expect(opinion).toHaveValue('缺少合同，请先补签');
  await expect(page.getByText(find(platform, 1).Name, { exact: true })).toBeVisible();

  // A message leads to another process, and back through the messages to what was written.
  await goTo(page, 'home/msg-category');
  await page.locator('app-msg-category button').filter({ hasText: '审批' }).first().tap();
  // The second message of this text belongs to process 2, the first to process 1.
  await page.getByText('您有一条采购付款申请待审批').nth(1).tap();
  await expect(page.getByRole('heading', { name: find(platform, 2).Name })).toBeVisible();
  // The way back passes each place in turn: the list of messages, the categories, and then the
  // process with the unsent opinion.
  for (const place of [/\/msglist\//, /\/home\/msg-category$/, /\/oa\/detail-soper/]) {
    await page.evaluate(() => window.__phone.back());
    await expect(page).toHaveURL(place);
  }
  await expect(opinion).toHaveValue('缺少合同，请先补签');
  await button(page, '保存').tap();
  // The tap returns before the platform has handled the request, so the state is polled.
  await expect.poll(() => find(platform, 1).state).toBe('refused');
});

test('a comment whose answer was lost is sent again only by who says so', async ({ page, platform }) => {
  const text = '请附上过磅单';
  // Counts anew at each call, which lets `expect.poll` wait for the number to change.
  const comments = () => find(platform, 1).opinions.filter((one) => one.text === text).length;
  await openScreen(page, 'oa/detailv2/1');
  // With a lost answer the platform stores the comment but the page doesn't learn of it. The count
  // of 1 below, after the repeat was cancelled, comes from this first attempt.
  platform.fail({ act: 'PublicApp.WF.SaveCommAction', kind: 'lost' });
  await operate(page, '作业指导', text);
  await answerDialog(page, '操作可能已生效');
  await button(page, '保存').tap();
  await answerDialog(page, '仍要再次提交吗', '取消');
  expect(comments()).toBe(1);
  await button(page, '保存').tap();
  // Confirming sends the same text again, which gives a second comment and no replacement of the
  // first.
  await answerDialog(page, '仍要再次提交吗');
  await expect.poll(comments).toBe(2);
});

test('the question of a payment that was left is not asked over another one', async ({ page, platform }) => {
  await openApprovals(page);
  await rows(page).first().tap();
  let answer = () => {};
  const answered = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/act=PublicApp.WF.SaveCommAction/, (route) => answered.then(() => route.continue()), { times: 1 });
  await operate(page, '同意');
  await expect(page.getByRole('status', { name: '加载中' })).toBeVisible();
  // The first step back closes the opinion and uncovers the process, the second returns to the
  // list. Waiting for each place keeps the two steps from running into one another.
  for (const place of [button(page, '同意'), rows(page).first()]) {
    await page.evaluate(() => window.__phone.back());
    await expect(place).toBeVisible();
  }
  await rows(page).nth(1).tap();
  await expect(page.getByRole('heading', { name: find(platform, 2).Name })).toBeVisible();
  answer();
  // The answer for process 1 arrives while process 2 is open. Its question would be misread there,
  // so the user just learns that process 1 still waits.
  await answerDialog(page, `${find(platform, 1).Name}：仍待审批`);
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  // The process hasn't moved on: the unanswered question left it at its step.
  expect(currentStep(find(platform, 1))?.Name).toBe('部门审批');

  // A notification opens another process over the question.
  await operate(page, '同意');
  await expect(page.getByRole('alertdialog')).toContainText('是否执行流程节点');
  // This time the question is already on the screen. The change of process has to take it away, or
  // a yes would count for a process no longer shown.
  await goTo(page, 'oa/detailv2/3');
  await answerDialog(page, `${find(platform, 2).Name}：仍待审批`);
  await expect(page.getByRole('heading', { name: find(platform, 3).Name })).toBeVisible();
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
});

test('what somebody else has decided is read anew after the refusal', async ({ page, platform }) => {
  await openApprovals(page);
  const row = rows(page).filter({ hasText: find(platform, 1).Name });
  await row.tap();
  await expect(button(page, '同意')).toBeVisible();
  // Changes the process behind the open screen, which goes on offering the agreement from what it
  // read before.
  find(platform, 1).state = 'refused';
  await operate(page, '同意');
  await answerDialog(page, '流程已由他人处理');
  // The refusal has to bring a fresh reading: the process shows as ended, and further back its row
  // is gone from the list.
  await page.getByRole('button', { name: '返回' }).tap();
  await expect(page.getByText('已终止').last()).toBeVisible();
  await expect(offered(page, '同意')).toHaveCount(0);
  await page.getByRole('button', { name: '返回' }).tap();
  await expect(rows(page).first()).toBeVisible();
  await expect(row).toHaveCount(0);
});

test('what a colleague has decided waits neither in the list nor on the desk once it was read', async ({
  page,
  platform,
}) => {
  await openScreen(page, 'home/stock');
  const entry = page.getByRole('button', { name: /待审批/ }).first();
  await expect(entry).toContainText(/\d/);
  // The entry carries the number of waiting processes in its label. It is kept now to be compared
  // after the process has gone.
  const waiting = Number(/\d+/.exec((await entry.textContent())!));
  await entry.tap();
  const row = rows(page).filter({ hasText: find(platform, 2).Name });
  await expect(row).toBeVisible();
  // The refusal happens after the list was read and before the row is tapped, so the row still
  // stands there and opens a process that is already decided.
  new ProcessRun(platform, find(platform, 2)).refuse(10_001, '货未到');
  await row.tap();
  await expect(page.getByText('已终止').last()).toBeVisible();
  await page.getByRole('button', { name: '返回' }).tap();
  await expect(rows(page).first()).toBeVisible();
  await expect(row).toHaveCount(0);
  await page.getByRole('button', { name: '返回' }).tap();
  // Reading the process is enough to correct the desk: if it showed 43 before, 42 is expected now.
  await expect(entry).toContainText(String(waiting - 1));
});

test('nobody agrees to a payment without what a colleague has said of it meanwhile', async ({ page, platform }) => {
  const process = find(platform, 1);
  const opinion = page.getByLabel('请输入处理意见');
  const agreed = () => process.opinions.filter((one) => one.code === 'agree').length;
  await openScreen(page, 'oa/detailv2/1');
  // His own word is no news to him, though it is still on its way to the screen when he goes on.
  const reload = await holdAnswer(page, /act=PublicApp.Process.InstanceDetail.Select/);
  await operate(page, '作业指导', '请附上过磅单');
  // Waits until the reading after the comment has been requested. Its answer is still held, so the
  // agreement below is opened before the screen has received the user's own comment.
  await reload.isAsked;
  await button(page, '同意').tap();
  // The opinion for an agreement starts out filled in with the word itself.
  await expect(opinion).toHaveValue('同意');
  // Listens before the held answer is released, since a response that came earlier would be
  // missed.
  const own = page.waitForResponse(/act=PublicApp.Process.InstanceDetail.Select/);
  reload.answer();
  await own;
  await opinion.fill('按合同付款');
  // The colleague's remark comes after the screen's latest reading, so saving is what has to bring
  // it up.
  new ProcessRun(platform, process).comment(10_002, 'comment', '货未到，请勿付款');
  await button(page, '保存').tap();
  // The pattern allows blanks or line breaks between the parts and nothing else. The user's own
  // comment about the weighing slip would break the match if it were listed as news.
  const news = /流程已有变动\s*吴小新：货未到，请勿付款\s*仍要同意吗？/;
  await answerDialog(page, news, '取消');
  await expect(opinion).toHaveValue('按合同付款');
  // Cancelling doesn't count as consent, so the same news comes up once more before the agreement
  // can go on.
  await button(page, '保存').tap();
  await answerDialog(page, news, '确定');
  await answerDialog(page, '是否执行流程节点', '是');
  await page.getByRole('dialog').getByText('周小仓').tap();
  await expect(page.getByText('操作已成功')).toBeVisible();
  // Two saves, one cancelled, leave a single agreement.
  expect(agreed()).toBe(1);
});

test('a payment of another company shows its own bill, and nothing moves when the files come', async ({
  page,
  platform,
}) => {
  const [owner, open] = [1001, 1002].map((id) => booksOf(platform, id));
  const { Id } = fullBills(owner).find((one) => one.Type === BillType.PurchaseBill)!;
  const file = { FileName: '仓储的合同.pdf', Sample: 'contract.pdf', Source: '8' };
  // The file is put under the same bill number in the books of the open company. If the files were
  // looked up there and not in the owner's books, it would show in the list, which is ruled out
  // below.
  addFile(open, ownBill('Steel.PurchaseBill', Id), file);
  // One second of delay leaves time to see the loading text and to measure the description before
  // the files arrive.
  platform.fail({ act: 'Base.ExchangeDocument.ListDocument', kind: 'late', delay: 1000 });
  await openScreen(page, 'oa/detailv2/1', 'linhe', 1002);
  await expect(page.getByText('正在加载附件')).toBeVisible();
  // Gives the top edge of the description's text on the screen. It is taken while the files load
  // and again once they are there; both numbers must be equal, so the list may not push the text
  // down.
  const placeOf = () => page.getByText('的货款。').evaluate((element) => element.getBoundingClientRect().top);
  const place = await placeOf();
  // Two stand with the process, eight behind the link.
  const all = button(page, '共10个');
  await expect(all).toBeVisible();
  expect(await placeOf()).toBe(place);
  await all.tap();
  await expect(button(page, file.FileName)).toHaveCount(0);
  await button(page, '卸货说明.txt').tap();
  // Opening a file ends in a call to a plugin of the phone. The names of the calls are joined and
  // polled until either the opener or the browser appears.
  await expect
    .poll(() => page.evaluate(() => window.__phone.calls.map((one) => one.plugin).join()))
    .toMatch(/fileOpener|InAppBrowser/i);

  // A link to a place that can't be asked stays where it was written.
  const process = find(platform, 2);
  // Rewrites the host in the stored description before the process is opened. The link must then
  // stay in the text, and no list of files appears.
  process.description = process.description.replace(/\w+\.kvrp\.localhost/, 'qhgm.kvrp.example.org');
  await openScreen(page, 'oa/detailv2/2', 'linhe', 1002);
  await expect(page.getByRole('link', { name: '查看单据附件' })).toBeVisible();
  await expect(page.getByText('附件：')).toHaveCount(0);
});

test('links in descriptions lead to files of five kinds, and each opens', async ({ page, platform }) => {
  // The processes belong to 1001, whichever company is open.
  const files: [template: string, name: string, companyId: number][] = [
    ['采购付款申请', '卸货说明.txt', 1001],
    ['合同评审', '合同文本.docx', 1002],
    ['运费结算', '运费明细.xlsx', 1001],
    ['工程采购计划', '卸货说明.txt', 1002],
    ['用印申请', '卸货说明.txt', 1002],
  ];
  for (const [template, name, companyId] of files) {
    await openScreen(page, `oa/detailv2/${findWaiting(platform, template).Id}`, 'linhe', companyId);
    const file = button(page, name).first();
    const all = page.getByRole('button', { name: /^共\d+个/ });
    // The file either stands in view or is folded behind the button with the total. Both may be
    // there at once, and `first` keeps the check from failing on two matches.
    await expect(file.or(all).first(), template).toBeVisible();
    if ((await file.count()) === 0) await all.tap();
    await expect(page.getByRole('link', { name: '查看单据附件' })).toHaveCount(0);
    await file.tap();
    const choice = page.getByRole('button', { name: '其他应用打开' });
    // Text files open directly. For documents and sheets the screen offers a choice first, and
    // another app is picked.
    if (!name.endsWith('txt')) await choice.tap();
    await expect
      .poll(() => page.evaluate(() => window.__phone.calls.map((one) => one.plugin).join()), template)
      .toMatch(/fileOpener|InAppBrowser/i);
    await expect(page.getByRole('progressbar')).toHaveCount(0);
  }
});

test('a lost list of files is told, asked for again, and leaves the link in the text', async ({ page, platform }) => {
  // Refuses the list of files once. The link stays in the text as long as the list is missing and
  // gives way to it after the retry.
  platform.fail({ act: 'Base.Attach.Query', kind: 'refusal' });
  await openScreen(page, `oa/detailv2/${findWaiting(platform, '运费结算').Id}`);
  await expect(page.getByRole('link', { name: '查看单据附件' })).toBeVisible();
  await page.getByRole('button', { name: '附件未能加载' }).tap();
  await expect(button(page, '运费明细.xlsx')).toBeVisible();
  await expect(page.getByRole('link', { name: '查看单据附件' })).toHaveCount(0);
});

test('a link opens its page signed in, and the page hands over a file', async ({ page }) => {
  await openScreen(page, 'oa/detailv2/1');
  await page.getByRole('link', { name: '付款条件表' }).tap();
  // The simulated phone shows its in-app browser as an iframe, so the page inside has to be
  // reached through a frame locator.
  const form = page.frameLocator('[data-phone="in-app-browser"] iframe');
  await form.getByRole('button', { name: '打开附件' }).tap();
  await expect.poll(() => page.evaluate(() => JSON.stringify(window.__phone.calls))).toContain('terms.pdf');
});

test('photographs stand among the files, for others too, and an own one can be deleted', async ({ page, platform }) => {
  const process = findWaiting(platform, '仓储作业申请');
  const photos = page.getByRole('button', { name: /^\w+\.jpg$/ });
  await openScreen(page, `oa/detailv2/${process.Id}`);
  // Sets what the simulated album returns, three pictures for one choice.
  await page.evaluate(() => (window.__phone.answers.pickedImages = 3));
  await button(page, '上传附件').tap();
  await button(page, '从相册上传').tap();
  await expect(photos).toHaveCount(3);
  await button(page, '上传附件').tap();
  // Fails the reading that follows the upload, not the upload. The message must therefore say that
  // one picture was stored though the list couldn't be refreshed.
  platform.fail({ act: 'PublicApp.Process.InstanceDetail.Select', kind: 'refusal' });
  await button(page, '拍照上传').tap();
  await expect(page.getByText('1张图片已上传，附件未能刷新')).toBeVisible();
  await goTo(page, 'home/my');
  await goTo(page, `oa/detailv2/${process.Id}`);
  // Coming back reads the files again: three from the album and the one from the camera make four.
  await expect(photos).toHaveCount(4);

  platform.fail({ path: '/storage/upload', kind: 'refusal' });
  await button(page, '上传附件').tap();
  await button(page, '拍照上传').tap();
  await answerDialog(page, '上传文件发生错误');
  // Four photographs got through and four opinions are expected; the refused upload must add none.
  expect(process.opinions).toHaveLength(4);

  await button(page, '[删除]').first().tap();
  await answerDialog(page, '确定要删除附件吗？');
  await expect(photos).toHaveCount(3);
  // Another person sees the three photographs that are left but is offered no way to delete them.
  await openScreen(page, `oa/detailv2/${process.Id}`, 'zhoucang');
  await expect(photos).toHaveCount(3);
  await expect(button(page, '[删除]')).toHaveCount(0);
});

test('a photograph under way does not come to a process from another company', async ({ page, platform }) => {
  const process = findWaiting(platform, '用印申请');
  await openScreen(page, `oa/detailv2/${process.Id}`);
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  await page.route('**/storage/upload', (route) => held.then(() => route.continue()), { times: 1 });
  await button(page, '上传附件').tap();
  // The wait is set up together with the tap, so a request that leaves at once isn't missed.
  await Promise.all([page.waitForRequest('**/storage/upload'), button(page, '拍照上传').tap()]);
  // Dispatches the click directly, without the checks for visibility and covering that a tap would
  // make.
  await page.locator('.progress-close').dispatchEvent('click');
  await goTo(page, 'home/my');
  await page.getByRole('button', { name: /^切换公司/ }).tap();
  await page.getByRole('dialog', { name: '切换公司' }).getByRole('button', { name: '青禾样例仓储' }).tap();
  // The held upload counts as unfinished business, so changing the company asks first. The test
  // chooses not to wait.
  await answerDialog(page, '还有内容正在提交', '不再等待');
  await expect(page.getByRole('button', { name: /^切换公司/ })).toContainText('仓储');
  // Lets the upload go on once the other company is open. Its photograph must not be attached to
  // the process, whose files stay empty.
  release();
  await goTo(page, 'home/stock');
  await answered(page);
  expect(process.files).toHaveLength(0);
});

test('inside WeCom its chooser takes the photographs, on a desk from the album alone', async ({
  browser,
  platform,
  baseURL,
}) => {
  const process = findWaiting(platform, '仓储作业申请');
  // The user agent belongs to a browser context, so each device gets a context of its own, with
  // its own sign-in.
  const openIn = async (userAgent: string) => {
    const context = await browser.newContext({ baseURL, userAgent, hasTouch: true });
    const page = await context.newPage();
    await logIn(page);
    const login = JSON.stringify({ corpid: 'corp', agentid: 'agent', timeout: '2027-01-01 00:00:00' });
    // The sign-in for WeCom is stored before the process is opened, so the page finds it while
    // loading.
    await page.evaluate((text) => localStorage.setItem('tempbzyh_WeComLoginAuth', text), login);
    await page.goto(`/h5/demo/oa/detailv2/${process.Id}`);
    // Waits for the global `wx` object, without which the chooser of WeCom isn't there to take the
    // tap.
    await page.waitForFunction(() => 'wx' in window);
    await button(page, '上传附件').tap();
    return page;
  };
  const photos = (page: Page) => page.getByRole('button', { name: /^\w+\.jpg$/ });
  const phone = await openIn('Mozilla/5.0 (Linux; Android 13) MicroMessenger/8.0 wxwork/4.1');
  await button(phone, '拍照上传').tap();
  await expect(photos(phone)).toHaveCount(1);
  await phone.context().close();
  const desk = await openIn('Mozilla/5.0 (Windows NT 10.0) WindowsWechat MicroMessenger/7.0 wxwork/4.1');
  // No source is chosen here, as tapping the upload button was enough on the desk. Both devices
  // open the same process: one photograph from the phone and ten from the desk make eleven.
  await expect(photos(desk)).toHaveCount(11);
  await desk.context().close();
});

test('a message leads to its process, and the decision back to the messages', async ({ page, platform }) => {
  await openScreen(page, 'msglist/1');
  const message = page.getByText('您有一条采购付款申请待审批').first();
  await message.tap();
  await expect(page.getByRole('heading', { name: find(platform, 1).Name })).toBeVisible();
  await operate(page, '拒绝', '缺少合同');
  // The process was opened from a message, so the screen returns to the messages and not to a list
  // of approvals.
  await expect(message).toBeVisible();
  expect(find(platform, 1).state).toBe('refused');

  // Who doesn't wait for the answer decides the next one all the same.
  let answer = () => {};
  const answered = new Promise<void>((resolve) => (answer = resolve));
  await page.route(
    /act=PublicApp.WF.SaveCommAction/,
    async (route) => {
      // The platform handles the refusal straight away and only the answer is held. The state can
      // thus be checked as refused while the page is still waiting.
      const response = await route.fetch();
      await answered;
      await route.fulfill({ response });
    },
    { times: 1 },
  );
  const waiting = page.getByText('您有一条采购付款申请待审批');
  await waiting.nth(1).tap();
  await operate(page, '拒绝');
  await expect.poll(() => find(platform, 2).state).toBe('refused');
  // One step back leaves the waiting opinion for the process, the next one leads to the messages.
  await page.evaluate(() => window.__phone.back());
  await expect(page.getByRole('heading', { name: find(platform, 2).Name })).toBeVisible();
  await page.evaluate(() => window.__phone.back());
  await expect(message).toBeVisible();
  answer();
  // The late answer is still reported, though its process has been left. It must not disturb the
  // messages, from which the third process is opened next.
  await expect(page.getByText('操作已成功')).toBeVisible();
  await waiting.nth(2).tap();
  await operate(page, '拒绝');
  await expect(message).toBeVisible();
  expect(find(platform, 3).state).toBe('refused');
});

test('automatic nodes are hidden in one company and folded in the other', async ({ page, platform }) => {
  const node = button(page, '系统校验');
  await openScreen(page, 'oa/detailv2/1');
  await expect(page.getByText('部门审批')).toBeVisible();
  // The step for people is awaited first. Without that, a count of zero could pass simply because
  // the process hadn't loaded yet.
  await expect(page.getByText('系统校验')).toHaveCount(0);
  await openScreen(page, `oa/detailv2/${findWaiting(platform, '仓储作业申请').Id}`, 'zhoucang');
  await expect(page.getByText('系统校验')).toBeVisible();
  // The button's name may hold more than the node's own, hence the looser alternative. Folded
  // means that the node is listed with its details closed.
  await expect(node.or(page.getByRole('button', { name: /系统校验/ }))).toHaveAttribute('aria-expanded', 'false');
});

/**
 * Tells whether an agreement has reached process 13, even when its answer was lost on the way. An
 * agreement may end the process or merely add an opinion while further steps remain, so either
 * sign counts.
 */
const isAgreed = (platform: Platform) =>
  find(platform, 13).state !== 'running' || find(platform, 13).opinions.length > 0;

/** It ends where it began, at the screen before the process. */
failingRoad('a process is read and agreed to', {
  path: 'oa/detailv2/13',
  steps: [
    { see: (page) => page.getByText('采购确认') },
    { act: (page) => button(page, '同意').tap(), see: (page) => page.getByLabel('请输入处理意见') },
    { act: (page) => button(page, '保存').tap(), see: (page) => page.getByText('提示与选择'), isDone: isAgreed },
  ],
});
