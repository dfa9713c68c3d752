/*
 * Walks through the old approval process on the screen and compares the result with the platform's
 * own records. A test picks a process from `oldProcesses`, opens it from the list or by its
 * address, and lets `operate` carry out a decision with its text. Afterwards it reads the state,
 * step, opinions or files of that same process object. The tests therefore depend on the lookup
 * giving the live record, and the last journey is handed to `failingRoad` as a list of steps.
 */
import type { Page } from '@playwright/test';
import type { Platform } from '../platform/server';
import { oldProcesses } from '../platform/world/process-history';
import { currentStep, type Process } from '../platform/world/processes';
import { answerDialog, openScreen } from './support/app';
import { openApprovals, operate, rows } from './support/approvals';
import { failingRoad } from './support/failing-road';
import { expect, test } from './support/test';

/**
 * Playwright matches a name by any part of it unless `exact` is set, so a short name such as 退回
 * could also find a longer one that contains it.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const find = (platform: Platform, id: number): Process => oldProcesses(platform).find((one) => one.Id === id)!;

test('old approvals are listed, read with their files, and agreed to', async ({ page, platform }) => {
  const process = find(platform, 1);
  await openApprovals(page, '1.0');
  await expect(page.getByRole('heading', { name: 'OA审批' })).toBeVisible();
  await expect(rows(page)).toHaveCount(7);
  await button(page, '全部').tap();
  await expect(page.getByText('仅显示前100条，请搜索')).toBeVisible();
  await expect(rows(page)).toHaveCount(100);
  await button(page, '待审批').tap();
  await expect(rows(page)).toHaveCount(7);

  await rows(page).first().tap();
  await page.getByRole('button', { name: /^共\d+个/ }).tap();
  await expect(button(page, '卸货说明.txt')).toBeVisible();
  await expect(page.getByText('审批人: 林小禾')).toBeVisible();
  await button(page, '购销合同.pdf').first().tap();
  // The call to the phone follows the tap with a delay, so the log is polled. Searching its JSON
  // text avoids relying on the shape of a call.
  await expect.poll(() => page.evaluate(() => JSON.stringify(window.__phone.calls))).toContain('.pdf');
  await button(page, '关闭').tap();
  await operate(page, '同意', '同意 & 付款');
  // The agreed process has moved on to the next step and is no longer pending here: seven rows
  // become six.
  await expect(rows(page)).toHaveCount(6);
  expect(currentStep(process)?.Name).toBe('财务审核');
  // The text holds `&` on purpose: sent unencoded in a form body, it would be cut off at that
  // sign.
  expect(process.opinions.at(-1)?.text).toBe('同意 & 付款');
});

test('old approvals are refused, sent back, taken back and commented', async ({ page, platform }) => {
  const [first, second, third] = oldProcesses(platform);
  const own = oldProcesses(platform).find((one) => one.startedBy === 10_001 && currentStep(one)?.Name === '发起')!;

  await openScreen(page, `oa/detail/${first.Id}`);
  // The refusal strikes the first attempt only. The dialog shows its message, and the second tap
  // on 保存 goes through with the opinion already typed.
  platform.fail({ path: 'operate.ashx', kind: 'refusal', message: '流程已归档' });
  await operate(page, '拒绝', '缺少发票');
  await answerDialog(page, '流程已归档[0]');
  await button(page, '保存').tap();
  await expect.poll(() => first.state).toBe('refused');

  await openScreen(page, `oa/detail/${second.Id}`);
  await operate(page, '指导意见', '请附上行程单');
  await expect(page.getByText('请附上行程单')).toBeVisible();
  // The last argument chooses the step to send back to, which this decision needs besides its
  // text.
  await operate(page, '退回', '请补充', () => page.getByRole('radio', { name: '发起' }).check());
  await expect.poll(() => currentStep(second)?.Name).toBe('发起');

  await openScreen(page, `oa/detail/${own.Id}`);
  // This process stands at its first step, so there is nothing to send it back to and the button
  // must be missing.
  await expect(button(page, '退回')).toHaveCount(0);
  await operate(page, '撤销流程');
  await expect.poll(() => own.state).toBe('revoked');

  await openScreen(page, `oa/detail/${third.Id}`);
  await page.evaluate(() => (window.__phone.answers.pickedImages = 2));
  await button(page, '上传附件').tap();
  await button(page, '从相册上传').tap();
  const photos = page.getByRole('button', { name: /^mobile_\d+\.jpg$/ });
  await expect(photos).toHaveCount(2);
  await button(page, '[删除]').first().tap();
  await answerDialog(page, '您确定要删除吗?');
  await expect(photos).toHaveCount(1);
  expect(third.files).toHaveLength(1);
});

/** It ends where it began, at the screen before the process. */
failingRoad('an old process is read and agreed to', {
  path: 'oa/detail/2',
  steps: [
    { see: (page) => page.getByText('部门审批') },
    { act: (page) => button(page, '同意').tap(), see: (page) => page.getByLabel('请输入处理意见') },
    {
      act: (page) => button(page, '保存').tap(),
      see: (page) => page.getByText('提示与选择'),
      // Looks at the record rather than the screen: the process holds an opinion once the approval
      // has arrived.
      isDone: (platform) => find(platform, 2).opinions.length > 0,
    },
  ],
});
