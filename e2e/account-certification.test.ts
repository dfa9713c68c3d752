/*
 * Takes a user through the face certification with answers set on two sides: the phone's result is
 * set in the page, and a refusal is set on the platform. What the screen says is then compared
 * with the state that the platform keeps for the account. A second test lets the login end first
 * and expects the way to lead back to the certification.
 */
import { accounts } from '../platform/account/account-book';
import type { FaceState } from '../platform/world/accounts';
import { endLogin, logInByPassword } from './support/account';
import { answerDialog, goTo, openScreen, withoutNetwork } from './support/app';
import { answered, expect, test } from './support/test';

test('a user certifies with the face, and then switches the face login off and on', async ({ page, platform }) => {
  await openScreen(page, 'realidentitycertify');
  const certify = page.getByRole('button', { name: '开始认证' });
  // The phone's answer is either a word or a number, and each has its own message on the screen.
  const outcomes = [
    ['failed', '本地认证失败(1001)'],
    [2006, '身份证与面部识别信息不符，请重新认证'],
  ] as const;
  for (const [face, message] of outcomes) {
    await page.evaluate((wanted) => (window.__phone.answers.face = wanted), face);
    await certify.tap();
    await expect(page.getByText(message)).toBeVisible();
  }
  await page.evaluate(() => (window.__phone.answers.face = 'passed'));
  // The face passes here, but the platform refuses what follows. The next tap goes through with
  // nothing set anew.
  platform.fail({ path: 'AfterClientRealIdentity', kind: 'refusal', message: '认证服务繁忙' });
  await certify.tap();
  await expect(page.getByText('认证服务繁忙')).toBeVisible();
  await certify.tap();
  await answerDialog(page, '实人认证已成功，是否启用扫脸登录？');
  await expect(page.getByText('启用扫脸登录成功')).toBeVisible();

  const faceLogin = page.getByRole('switch', { name: '扫脸登录' });
  // Looks the account up again at each call, so that the later check sees the change.
  const getFace = (): FaceState => accounts(platform).named('linhe')[0].face;
  await expect(faceLogin).toBeChecked();
  expect(getFace()).toEqual({ IsPassed: true, IsBindThirdPartLogin: true, IsEnableThirdPartLogin: true });

  // A switch that cannot reach the platform has to go back to what holds there: it is on again
  // afterwards, and the next tap turns it off.
  await withoutNetwork(page, async () => {
    await faceLogin.tap();
    await expect(page.getByText('网络无响应，请检查网络后重试')).toBeVisible();
  });
  await expect(faceLogin).toBeChecked();
  await faceLogin.tap();
  await expect(page.getByText('禁用扫脸登录成功')).toBeVisible();
  await expect(faceLogin).not.toBeChecked();
  expect(getFace().IsEnableThirdPartLogin).toBe(false);
});

test('who has to log in on the way to the certification finds it there afterwards', async ({ page }) => {
  await openScreen(page, 'home/my');
  await answered(page);
  await endLogin(page);
  await goTo(page, 'realidentitycertify');
  // The login asked for here must not lose the target: the address afterwards is the
  // certification, not a home screen.
  await answerDialog(page, '登录已失效,请重新登录');
  await logInByPassword(page, 'linhe');
  await expect(page).toHaveURL(/\/realidentitycertify$/);
  await expect(page.getByRole('button', { name: '开始认证' })).toBeVisible();
});
