import type { Page } from '@playwright/test';
import { captchas } from '../../platform/account/captcha';
import { type SmsPurpose, smsBox } from '../../platform/account/sms';
import { SAMPLE_PASSWORD } from '../../platform/world/accounts';
import type { Platform } from '../../platform/server';
import type { LoginInfo, OrderInfo, UserContextEx } from '../../src/core/account.types';
import { AppFunctionAuthConfig, UserCacheKeys } from '../../src/core/enumerations';

/**
 * Logs in through the services and leaves the browser as an earlier visit would: with the cookie, the stored login, its
 * company and the accepted agreement. The client then starts logged in, in both variants.
 */
export async function logIn(page: Page, LoginName = 'linhe', companyId?: number): Promise<void> {
  const post = async <T>(url: string, form: Record<string, string>): Promise<T> =>
    (await page.request.post(url, { form })).json();

  const { Content } = await post<{ Content: string }>('/mobile/Api/login/propare', {
    LoginName,
    Password: SAMPLE_PASSWORD,
    LoginType: 'pwd',
  });
  const login = await post<LoginInfo>(Content, {});
  if (!login.UserContext) throw new Error(`${LoginName}: ${login.ErrMsg}`);
  const userId = String(login.UserContext.UserUnid);
  const { data: ticket } = await post<{ data: string }>('/mobile/api/LoginV2/result', {
    UserCode: login.UserCode,
    'UserContext[UserUnid]': userId,
  });
  const context: UserContextEx = await (await page.request.get('/portal/ashx/PublicGetUserContext.ashx')).json();
  const company = context.ContextJosn.find((one) => one.CompanyInfoID === (companyId ?? context.exContextJosn));
  if (!company) throw new Error(`${LoginName} is not in company ${companyId}`);
  const query = {
    AuthGetConfig: AppFunctionAuthConfig,
    MobileAPIEncryptUserInfo: ticket,
    CompanyShortCode: company.ShortCode,
  };
  const { data: orders } = await post<{ data: OrderInfo[] }>('/portal/ashx/PublicGetUserOrder.ashx', {
    query: JSON.stringify(query),
  });
  company.orderInfo = { IsWithFunction: true, OrderInfo: orders };

  await store(page, (now) => ({
    [UserCacheKeys.UserInfo]: { ...login, MobileAPIEncryptUserInfo: ticket, LoginInfoCreateTime: now },
    [`${UserCacheKeys.UserInfoEX}_${userId}`]: context,
    [`${UserCacheKeys.UserLastCompanyInfo}_${userId}`]: company,
  }));
  await acceptAgreement(page);
}

/** On the login screen that is open. */
export async function logInByPassword(page: Page, loginName: string): Promise<void> {
  await page.getByRole('button', { name: '账户密码登录' }).tap();
  await page.getByRole('textbox', { name: '登录账号' }).fill(loginName);
  await page.getByRole('button', { name: '下一步' }).tap();
  await page.getByRole('textbox', { name: '密码', exact: true }).fill(SAMPLE_PASSWORD);
  await page.getByLabel('已阅读并同意').check();
  await page.getByRole('button', { name: '登录', exact: true }).tap();
}

/** Fills in the change of a password to "steel678". */
export async function fillPasswords(page: Page, old = SAMPLE_PASSWORD): Promise<void> {
  await page.getByLabel('原始密码').fill(old);
  await page.getByLabel('新密码', { exact: true }).fill('steel678');
  await page.getByLabel('确认密码').fill('steel678');
}

/** Spares the client's first start its question about the user agreement. */
export async function acceptAgreement(page: Page): Promise<void> {
  await store(page, (now) => ({ USEDATA_IsOpenUserProtocolWindow: `-1:-1:${now}:yes` }));
}

/** Taps the characters that stand on their head in the open captcha, or beside them, and confirms. */
export async function solveCaptcha(page: Page, platform: Platform, isRight = true): Promise<void> {
  const picture = page.getByAltText('图形验证码');
  const key = new URL((await picture.getAttribute('src')) ?? '').searchParams.get('m') ?? '';
  const targets = captchas(platform).look(key)?.targets ?? [];
  const markers = page.getByRole('button', { name: '取消这个点' });
  for (const [index, { x, y }] of targets.entries()) {
    await picture.tap({ position: isRight ? { x, y } : { x, y: y > 55 ? y - 30 : y + 30 } });
    // Taps that follow each other too fast count as one.
    await markers.nth(index).waitFor();
  }
  await page.getByRole('button', { name: '确定' }).tap();
}

/** The code that a phone got last. */
export function newestSmsCode(platform: Platform, phone: string, purpose: SmsPurpose = 'Login'): string {
  const message = smsBox(platform).messages.find((one) => one.phone === phone && one.purpose === purpose);
  if (!message) throw new Error(`${phone} got no code`);
  return message.code;
}

/** `create` gets the time by the page's clock, which shows the test's day. */
async function store(page: Page, create: (now: number) => Record<string, unknown>): Promise<void> {
  if (!page.url().startsWith('http')) await page.goto('/platform/news');
  const values = create(await page.evaluate(() => Date.now()));
  await page.evaluate((entries) => {
    for (const [key, value] of Object.entries(entries)) {
      localStorage.setItem(key, typeof value === 'string' ? value : JSON.stringify(value));
    }
  }, values);
}

/** The platform forgets the login of the page, which notices it with its next request. */
export async function endLogin(page: Page): Promise<void> {
  const text = await page.evaluate((key) => localStorage.getItem(key), UserCacheKeys.UserInfo);
  const { UserCode } = JSON.parse(text ?? '{}') as LoginInfo;
  const headers = { 'X-Phone-Cookie': `OrvelIdentity=${encodeURIComponent(UserCode)}` };
  await page.request.get('/portal/ashx/signout.ashx', { headers });
}
