/*
 * Drives the login, registration, outside-account and face services over HTTP against one running
 * platform, and checks their replies. `Client` sends the requests and keeps the cookie; `json`
 * builds on `send`, and the login helpers build on both. What a user would read from a picture or
 * a phone is taken straight from the platform's own state, through `captchas` and `smsBox`. The
 * steps within a test depend on each other, because codes, tickets and logins from earlier
 * requests are used up or ended by later ones.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { SAMPLE_PASSWORD, UNREGISTERED_PHONE } from '../world/accounts';
import { createPlatform, type Platform } from '../server';
import { captchas } from './captcha';
import { type SmsPurpose, smsBox } from './sms';

let platform: Platform;
let client: Client;

beforeAll(async () => {
  platform = await createPlatform();
});
afterAll(() => platform.close());
// The platform is started once, so its state has to be put back before a test: otherwise
// registered users, bindings and sent messages would carry over. The new client drops the old
// login cookie.
beforeEach(() => {
  platform.reset();
  client = new Client();
});

/** Speaks to the services as the client does, with a cookie store of its own. */
class Client {
  cookie = '';

  async send(path: string, form?: Record<string, string>): Promise<string> {
    // A form makes it a POST, even an empty `{}`, which is truthy. Redirects aren't followed, so
    // that the address in `location` can be read below.
    const reply = await fetch(new URL(path, platform.origin), {
      method: form ? 'POST' : 'GET',
      body: form && new URLSearchParams(form),
      headers: { Cookie: this.cookie },
      redirect: 'manual',
    });
    const cookie = reply.headers.get('set-cookie');
    // Keeps just the `name=value` pair before the first semicolon. A later cookie replaces it,
    // whatever its name.
    if (cookie) this.cookie = cookie.split(';')[0];
    // A redirect yields its target, any other reply its body. The status isn't looked at, so a
    // refusal arrives as plain text and doesn't throw here.
    return reply.headers.get('location') ?? reply.text();
  }

  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  async json(path: string, form?: Record<string, string>): Promise<any> {
    const text = await this.send(path, form);
    // Unwraps `back({"State":1})` to `{"State":1}` and takes a reply without the wrapper as it is.
    // A text that isn't JSON makes this throw.
    return JSON.parse(/^back\((.*)\)$/.exec(text)?.[1] ?? text);
  }

  /** The login record. */
  async logIn(form: Record<string, string>) {
    // Takes two requests: the form yields an address, and opening that address yields the record.
    // The address has a query already, hence the "&". A wrong password or code shows in the second
    // reply, since the proof is judged on opening.
    const { Content } = await this.json('/mobile/Api/login/propare', form);
    return this.json(`${Content}&callback=back`);
  }

  /** A login with everything after it: the ticket that stands for it. */
  async enter(LoginName: string): Promise<string> {
    const record = await this.logIn({ LoginName, Password: SAMPLE_PASSWORD, LoginType: 'pwd' });
    const { data } = await this.json('/mobile/api/LoginV2/result', flat(record));
    return data;
  }

  /** Solves a new captcha, or misses it, and asks for a code. */
  async askForCode(purpose: SmsPurpose, phone: string, solve = true): Promise<string> {
    const picture = new URL(await this.json(`/validcode/ValidCode/GetPath?cat=${purpose}&callback=back`));
    const m = picture.searchParams.get('m') ?? '';
    // Reads the solution from the platform's memory. The key has to stay usable after this look,
    // because the request below sends the same `m`. An unknown key gives no targets and so an
    // empty `ps`.
    const targets = captchas(platform).look(m)?.targets ?? [];
    // A solving tap is about 10.3 off the centre (6.5 across, 8 up), within the tolerance of 23. A
    // missing one is 60 below it, and can't hit a neighbour either: centres are at least 46 apart
    // across.
    const ps = targets.map(({ x, y }) => (solve ? `${x + 6.5},${y - 8}` : `${x},${y + 60}`)).join(';');
    // The purpose decides the service and also the name of the phone field: `userName` for a
    // login, `mobile` for the other two.
    const [host, query] = {
      Login: ['portal', `userName=${phone}&tp=1`],
      Register: ['registe', `mobile=${phone}&tp=3`],
      Password: ['portal', `mobile=${phone}&tp=4`],
    }[purpose];
    return this.send(`/${host}/ashx/SendSmsCode.ashx?m=${m}&ps=${ps}&${query}`);
  }

  orders(ticket: string, CompanyShortCode: string) {
    // Mixes names that the user gets with a disabled one and an empty one, so that the expected
    // reply shows both left out and the rest in lower case.
    const AuthGetConfig = [
      { AppCode: 'Kvrp', Functions: ['everyone', 'gp.MQSell', 'Store.StoreList.Disabled', ''] },
      { AppCode: 'Fvnt', Functions: ['Menu.Delivery.Orders'] },
    ];
    const query = JSON.stringify({ AuthGetConfig, MobileAPIEncryptUserInfo: ticket, CompanyShortCode });
    return this.json('/portal/ashx/PublicGetUserOrder.ashx', { query });
  }
}

/**
 * Nested fields become bracketed names, as a form holds only flat text.
 */
const flat = (record: { UserCode: string; UserContext: { UserUnid: number } }) => ({
  UserCode: record.UserCode,
  'UserContext[UserUnid]': String(record.UserContext.UserUnid),
});
/**
 * Throws when the box is empty, so a code must have been sent in the same test.
 */
const newestCode = () => smsBox(platform).messages[0].code;

test('a password login opens the companies with the rights in each, until the logout', async () => {
  const ticket = await client.enter('linhe');
  const context = await client.json('/portal/ashx/PublicGetUserContext.ashx?messagetype=1&callback=back');
  expect(context.ContextJosn.map((company: { ShortCode: string }) => company.ShortCode)).toEqual(['qhgm', 'qhcc']);
  expect(context.exContextJosn).toBe(1001);

  expect((await client.orders(ticket, 'qhgm')).data).toEqual([
    { AppCode: 'kvrp', OrderCode: 'qhgm', Functions: ['everyone', 'gp.mqsell'] },
    { AppCode: 'fvnt', OrderCode: 'qhgm', Functions: ['menu.delivery.orders'] },
  ]);
  expect((await client.orders(ticket, 'qhcc')).data).toHaveLength(1);
  const actions = await client.json('/kvrp3/qhcc/PageFunRouter.act?act=sys.CurrentUserAuthData.List', {});
  expect(actions.data.ActionCodes).toContain('Sell.SellBill.Query');

  // Taken before the logout, because `send` overwrites the stored cookie when a reply sets one.
  const token = client.cookie.split('=')[1];
  expect((await client.json('/mobile/Api/LoginV2/SignOut')).data).toBe('ok');
  await client.send('/portal/ashx/signout.ashx?callback=back');
  expect((await client.json('/portal/ashx/PublicGetUserContext.ashx?messagetype=1')).State).toBe(0);
  expect(await client.json('/portal/ashx/PublicCheckLogin.ashx', { v: '2.0', tk: token })).not.toHaveProperty(
    'UserContext',
  );
  // The ticket is looked up among the logins that still last, so it ends with its login. The
  // refusal isn't JSON, and parsing it is what rejects.
  await expect(client.orders(ticket, 'qhgm')).rejects.toThrow();
});

test('a code comes only for a solved captcha, and logs in once', async () => {
  const phone = '15400000002';
  expect(await client.askForCode('Login', phone, false)).toContain('图形验证码错误');
  expect(await client.askForCode('Login', UNREGISTERED_PHONE)).toContain('尚未注册');
  // Neither the missed captcha nor the unknown number may have sent anything.
  expect(smsBox(platform).messages).toHaveLength(0);
  expect(await client.askForCode('Login', phone)).toBe('ok');

  const form = { LoginName: phone, LoginType: 'mobile', SmsValidCode: newestCode() };
  // A wrong try must not use up the code: the right one still works after it, but just once.
  expect((await client.logIn({ ...form, SmsValidCode: '1' })).State).toBe(0);
  expect((await client.logIn(form)).UserContext).toMatchObject({ UserUnid: 10002, HandPhone: phone });
  expect(await client.logIn(form)).toMatchObject({ State: 0, UserCode: '', ErrMsg: '短信验证码错误或已失效' });
});

test('a registered user changes the password, and is unknown after the deletion', async () => {
  expect(await client.askForCode('Register', '15400000001')).toContain('相同手机号码且已被绑定');
  expect(await client.askForCode('Register', UNREGISTERED_PHONE)).toBe('ok');
  const person = { LoginName: 'U0009', TrueName: '新用户', HandPhone: UNREGISTERED_PHONE, InvitationCode: '青禾钢贸' };
  const register = (SmsValidCode: string) =>
    client.json('/registe/ashx/PublicRegister.ashx', { ...person, Password: 'first-1', SmsValidCode });
  expect((await register('1')).State).toBe(0);
  expect((await register(newestCode())).State).toBe(1);

  const logIn = (Password: string) => client.logIn({ LoginName: 'U0009', Password, LoginType: 'pwd' });
  expect((await logIn('first-1')).State).toBe(1);
  const change = (form: Record<string, string>) => client.send('/portal/ashx/PublicModifyPwd.ashx', form);
  expect(await change({ sourcepwd: 'wrong', pwd: 'second-2' })).toBe('原始密码错误');
  expect(await change({ sourcepwd: 'first-1', pwd: 'second-2' })).toBe('ok');
  // A refused login sets no cookie, so the client stays logged in from before.
  expect(await logIn('first-1')).toMatchObject({ State: 0, ErrMsg: '用户名或密码错误' });
  expect((await logIn('second-2')).State).toBe(1);

  expect(await client.send('/portal/ashx/PublicUnregister.ashx?c=1')).toBe('ok');
  expect((await logIn('second-2')).State).toBe(0);
  // The account is gone, so nobody is found for the request and it is refused like one without a
  // login.
  expect(await client.send('/portal/ashx/PublicUnregister.ashx?c=1')).toContain('登录已超时');
  const check = await client.json(`/portal/ashx/PublicCheckUser.ashx?name=mobile&value=${UNREGISTERED_PHONE}`);
  expect(check).toEqual({ result: false, value: UNREGISTERED_PHONE });
});

test('an unbound WeChat account logs in by itself once it was bound at a login', async () => {
  const callBackUrl = encodeURIComponent(`${platform.origin}/h5/wechatauthcallback`);
  const { data: signIn } = await client.json(
    `/mobile/api/ThirdPart/WXGetAuthPath?authScope=snsapi_userinfo&state=s1&callBackUrl=${callBackUrl}`,
    {},
  );
  // The links come out of HTML, so `&amp;` has to be turned back into "&" before the address is
  // parsed. The second choice is the account that isn't bound yet.
  const choices = [...(await client.send(signIn)).matchAll(/class="choice" href="([^"]+)"/g)];
  const back = new URL(choices[1][1].replaceAll('&amp;', '&'));
  const info = (state: string) =>
    client.json(`/mobile/api/ThirdPart/WXGetLoginUserInfo?code=${back.searchParams.get('code')}&state=${state}`, {});
  const { data: outsider } = await info('s1');
  expect(outsider.nickname).toBe('钢贸新人');
  // The same code a second time: it was used up by the first request.
  expect((await info('s1')).success).toBe(false);

  const autoLogin = () =>
    client.json(`/mobile/api/ThirdPart/GetAutoLogin?type=WX&secretThirdPartId=${outsider.secretunionid}`, {});
  expect((await autoLogin()).success).toBe(false);
  const { Content } = await client.json('/mobile/Api/login/propare', {
    LoginName: 'wuxin',
    Password: SAMPLE_PASSWORD,
    LoginType: 'pwd',
    SecretThirdPartId: outsider.secretunionid,
  });
  // The binding happens here and needs both parts: the outside id given with the login form, and
  // `bind_type` on the address. Without `bind_type` the login would succeed and bind nothing.
  await client.send(`${Content}&bind_type=WX&bind_name=${outsider.openid}`);
  const { data: loginUrl } = await autoLogin();
  expect((await client.json(loginUrl, {})).UserContext.LoginName).toBe('wuxin');
});

test('a certified and bound face logs in, and counts for one check each', async () => {
  const U = await client.enter('linhe');
  const vision = (name: string, query: Record<string, string>) =>
    client.json(`/mobile/api/Vision/${name}?${new URLSearchParams(query)}`, { pretreat: 'true' });
  // Replies and requests spell these two fields with different capitals.
  const ticketOf = ({ CertifyId, OuterOrderNo }: Record<string, string>) => ({
    certifyId: CertifyId,
    outerOrderNo: OuterOrderNo,
  });
  const { data: certify } = await vision('GetRealPeopleCertifyId', { encryptUserInfo: U, deviceMetaInfo: 'm' });
  const finish = () => vision('AfterClientRealIdentity', { encryptUserInfo: U, ...ticketOf(certify) });
  expect((await finish()).data).toBe(true);
  // A certification that was finished once can't be finished again.
  expect((await finish()).success).toBe(false);

  const { data: bind } = await vision('GetBindThirdPartPath', { encryptUserInfo: U });
  expect(await client.send(bind.Path)).toBe('ok');
  const outcome = { isSuccss: 'true', thirdPartId: bind.ThirdPartId, isEnable: 'true' };
  expect((await vision('SetBindThirdPartAccountResult', { encryptUserInfo: U, ...outcome })).data).toBe(true);
  expect((await vision('GetRealIdentityResult', { encryptUserInfo: U })).data).toEqual({
    IsPassed: true,
    IsBindThirdPartLogin: true,
    IsEnableThirdPartLogin: true,
  });

  const { data: id } = await vision('GetBindAndEnableThirdPartRealIdentityId', { userCode: 'linhe' });
  const { data: check } = await vision('GetBioassayCertifyIdById', { id, deviceUUID: 'd', deviceMetaInfo: 'm' });
  const { data: loginUrl } = await vision('AfterBioassayCertify', { id: check.Id, ...ticketOf(check) });
  // A new client has no cookie, so the login rests on the address alone.
  expect((await new Client().json(loginUrl)).UserContext.LoginName).toBe('linhe');
  expect((await vision('GetBindAndEnableThirdPartRealIdentityId', { userCode: '15400000004' })).data).toBe(-9);
});
