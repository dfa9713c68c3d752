/*
 * Changes a password in two ways, by the old one and by a code sent to the phone. Each form is
 * first saved with wrong values, corrected step by step, and saved again. The platform's account
 * then has to hold the new password, so a message of success alone is not enough.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../platform/account/account-book';
import { SAMPLE_PASSWORD } from '../platform/world/accounts';
import { newestSmsCode, solveCaptcha } from './support/account';
import { answerDialog, goTo, openScreen, withoutNetwork } from './support/app';
import { expect, test } from './support/test';

const PHONE = '15400000001';

/**
 * The exact match keeps a label from finding a longer one that contains it.
 */
async function fill(page: Page, values: Record<string, string>): Promise<void> {
  for (const [label, value] of Object.entries(values)) await page.getByLabel(label, { exact: true }).fill(value);
}

async function saveInVain(page: Page, answer: string | RegExp): Promise<void> {
  await page.getByRole('button', { name: '保存' }).tap();
  await answerDialog(page, answer);
}

test('the old password gives the right to a new one', async ({ page, platform }) => {
  await openScreen(page, 'changepwdbyold');
  // Each step changes only the fields it names, and the others keep their values. In the second, '
  // 12345 ' has seven characters but is refused, since the blanks at its ends do not count. In the
  // fourth, the confirmation is still '123456' from the second. The last step makes the form
  // consistent, so the wrong old password comes to light.
  const changes = [
    [{ 原始密码: 'wrong1', 新密码: '  ' }, '必须填写新密码'],
    [{ 新密码: ' 12345 ', 确认密码: '123456' }, '密码应当为6-16位任意字符'],
    [{ 新密码: 'wrong1' }, '新密码不应与原始密码一样'],
    [{ 新密码: 'steel678' }, '确认密码应当与新密码一致'],
    [{ 确认密码: 'steel678' }, '原始密码错误'],
  ] as const;
  for (const [values, answer] of changes) {
    await fill(page, values);
    await saveInVain(page, answer);
  }
  await fill(page, { 原始密码: SAMPLE_PASSWORD });
  // The old password is still accepted by the save that follows, so this attempt has changed
  // nothing.
  await withoutNetwork(page, () => saveInVain(page, '密码可能已经修改'));
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(page.getByText('密码修改成功，请牢记您的新密码')).toBeVisible();
  await expect(page).toHaveURL(/\/home\//);
  expect(accounts(platform).ofPhone(PHONE)?.password).toBe('steel678');

  // Passwords typed before must not be found in the form on a later visit.
  await goTo(page, 'changepwdbyold');
  await expect(page.getByLabel('原始密码')).toHaveValue('');
});

test('the phone of the account gives the right to a new password', async ({ page, platform }) => {
  await openScreen(page, `changepwdbymobile/${PHONE}`);
  await expect(page.getByLabel('手机号')).toHaveValue(PHONE);
  await page.getByRole('button', { name: '获取验证码' }).tap();
  await solveCaptcha(page, platform);
  await answerDialog(page, `验证码已发送到:${PHONE}`);
  await fill(page, { 验证码: '000', 新密码: 'steel678', 确认密码: 'steel678' });
  await saveInVain(page, '短信验证码错误或已失效');
  // Only the code is replaced; both passwords are still there from the failed attempt.
  await fill(page, { 验证码: newestSmsCode(platform, PHONE, 'Password') });
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(page.getByText('密码修改成功，请牢记您的新密码')).toBeVisible();
  // The code has served: a second tap would read that it is wrong.
  await expect(page.getByRole('button', { name: '已提交' })).toBeDisabled();
  expect(accounts(platform).ofPhone(PHONE)?.password).toBe('steel678');
});
