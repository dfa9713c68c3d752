/*
 * Registers new users from the form to the home screen, with the text message codes read from the
 * platform. The first test follows one number through refusals and a later login by message. The
 * other two hold back an answer or the scripts of the next screen, to act in a moment that
 * otherwise passes too quickly. They share the helper that fills the form, and each submits it
 * itself.
 */
import type { Page } from '@playwright/test';
import type { Platform } from '../platform/server';
import { UNREGISTERED_PHONE } from '../platform/world/accounts';
import { acceptAgreement, newestSmsCode, solveCaptcha } from './support/account';
import { answerDialog, goTo, withoutNetwork } from './support/app';
import { holdAnswer, holdScripts } from './support/late-answers';
import { answered, expect, test } from './support/test';

test('a new number registers, is logged in at once, and logs in again by text message', async ({ page, platform }) => {
  // Exact, because 注册 is also a part of 新用户注册.
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const getCode = async () => {
    await page.getByRole('button', { name: '获取验证码' }).tap();
    await solveCaptcha(page, platform);
    await answerDialog(page, `验证码已发送到:${UNREGISTERED_PHONE}`);
  };

  await acceptAgreement(page);
  await page.goto('/app/');
  await page.getByLabel('手机号').fill(UNREGISTERED_PHONE);
  await button('新用户注册').tap();
  await expect(page.getByLabel('请输入手机号')).toHaveValue(UNREGISTERED_PHONE);
  // Tapped without the agreement first; once that is given, the next tap leads to the first field
  // still empty, the code.
  await button('注册').tap();
  await answerDialog(page, '请阅读并同意《用户协议》和《隐私协议》');
  await page.getByLabel('已阅读并同意').check();
  await button('注册').tap();
  await expect(page.getByLabel('请输入验证码')).toBeFocused();

  await getCode();
  await page.getByLabel('请输入验证码').fill(newestSmsCode(platform, UNREGISTERED_PHONE, 'Register'));
  await page.getByLabel('请输入真实姓名').fill('钱小程');
  await page.getByLabel('请输入公司名称或识别码').fill('qhgm');
  // The same entries and the same code are sent three times: refused, without network, and
  // accepted. A failed attempt must therefore not use up the code or empty the form.
  platform.fail({ path: 'PublicRegister', kind: 'refusal', message: '注册暂停' });
  await button('注册').tap();
  await answerDialog(page, '注册失败，原因：注册暂停');
  await withoutNetwork(page, async () => {
    await button('注册').tap();
    await answerDialog(page, '注册失败，原因：');
  });
  await button('注册').tap();
  await expect(page).toHaveURL(/\/home\/tradeshopv2/);

  // Cookies and local storage go, so the number comes back as on a phone that has no login. The
  // agreement went with them and has to be accepted again.
  await page.context().clearCookies();
  await page.evaluate(() => localStorage.clear());
  await acceptAgreement(page);
  await page.goto('/app/');
  await page.getByLabel('手机号').fill(UNREGISTERED_PHONE);
  await button('下一步').tap();
  await getCode();
  await page.getByLabel('验证码', { exact: true }).fill(newestSmsCode(platform, UNREGISTERED_PHONE));
  await page.getByLabel('已阅读并同意').check();
  await button('登录').tap();
  await expect(page).toHaveURL(/\/home\/tradeshopv2/);
});

/**
 * Asks for the code before reading it, as there is none to read until the captcha is solved. The
 * form is left ready but not sent.
 */
async function fillForm(page: Page, platform: Platform, phone: string, name: string): Promise<void> {
  await page.getByLabel('请输入手机号').fill(phone);
  await page.getByRole('button', { name: '获取验证码' }).tap();
  await solveCaptcha(page, platform);
  await answerDialog(page, `验证码已发送到:${phone}`);
  await page.getByLabel('请输入验证码').fill(newestSmsCode(platform, phone, 'Register'));
  await page.getByLabel('请输入真实姓名').fill(name);
  await page.getByLabel('请输入公司名称或识别码').fill('qhgm');
  await page.getByLabel('已阅读并同意').check();
}

test('a second tap on 注册 while the next screen loads tells of no failure', async ({ page, platform }) => {
  await acceptAgreement(page);
  await page.goto('/h5/register');
  await fillForm(page, platform, UNREGISTERED_PHONE, '钱小程');
  // Held only now, when the form is filled, so that the scripts of the next screen are what waits.
  const scripts = await holdScripts(page);
  const submit = page.getByRole('button', { name: '注册', exact: true });
  await submit.tap();
  await scripts.isAsked;
  await answered(page);
  // Sends the click straight to the button, without the checks of a tap that could wait for it to
  // be free.
  await submit.dispatchEvent('click');
  await answered(page);
  // Has to be checked before the scripts are released, while the second click could still show a
  // failure.
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  scripts.answer();
  await expect(page).toHaveURL(/\/h5\/home\/shop$/);
});

test('the next number gets an account of its own when the login of the last one was given up', async ({
  page,
  platform,
}) => {
  // Set before the first page opens, so that its timers belong to the test's clock, which starts
  // at the platform's time.
  await page.clock.install({ time: platform.now() });
  await acceptAgreement(page);
  await page.goto('/h5/register');
  await fillForm(page, platform, UNREGISTERED_PHONE, '钱小程');
  // This answer is never released: the number is registered, but its login stays open when the
  // user goes back.
  const login = await holdAnswer(page, /LoginV2\/result/);
  const submit = page.getByRole('button', { name: '注册', exact: true });
  await submit.tap();
  await login.isAsked;
  await page.evaluate(() => history.back());
  await expect(page.getByRole('status', { name: '加载中' })).toHaveCount(0);
  // Runs the timers of a whole minute at once, before a code is asked for again.
  await page.clock.runFor(60_000);
  await fillForm(page, platform, '15400000088', '孙小二');
  await submit.tap();
  await expect(page).toHaveURL(/\/h5\/home\/shop$/);
  await goTo(page, 'home/my');
  // The name of the second user proves that the login left open has not taken the place of the new
  // one.
  await expect(page.getByText('孙小二')).toBeVisible();
});
