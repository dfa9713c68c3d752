/*
 * Drives login, company switch, login check and logout through the real managers, with a fake
 * device in place of the network. A request ends in `answer`, which looks up a handler in
 * `answers` by the last part of the path; a test changes the platform's behaviour by replacing a
 * handler, mostly after `login()` has run with the default ones. A handler that returns an open
 * promise holds its answer back, which is how overtaken and late answers are produced. The
 * managers are singletons and the stores are shared, so each test depends on the setup and cleanup
 * around it.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ports } from '../core/ports';
import { ActionRemote } from '../core/remote';
import { RemoteContext } from '../core/remote-context';
import { AppEvents } from '../navigation/app-events';
import type { AppService } from '../navigation/app.service';
import { LoginApi } from './login-api';
import { LoginManager } from './login-manager';
import { UserAccess } from './user-access';

/**
 * An object is sent as JSON and a string goes out unchanged, so a row can also answer with plain
 * text or HTML.
 */
type Answer = object | string | 'silence';

const A = { CompanyInfoID: 1, CompanyLogoID: 0, CompanyName: '甲公司', ShortCode: 'a', ShortName: '甲' };
const B = { CompanyInfoID: 2, CompanyLogoID: 0, CompanyName: '乙公司', ShortCode: 'b', ShortName: '乙' };
/**
 * Keyed by the `ShortCode` of the company. The function lists don't overlap, so a single rights
 * check tells whose orders are in force.
 */
const ORDERS = {
  a: [{ AppCode: 'kvrp', OrderCode: 'order-a', Functions: ['gp.mqsell'] }],
  b: [{ AppCode: 'kvrp', OrderCode: 'order-b', Functions: ['everyone'] }],
};
/**
 * Serves both the login and the later check. The 7 comes back in storage keys such as
 * `L0_LASTCOMPANYINFO_7`, and `token` in the identity cookie.
 */
const LOGIN = { State: 1, UserCode: 'token', UserContext: { UserUnid: 7, TrueName: '样例用户', LoginName: 'sample' } };

/** What the platform says, by the last part of the path. "silence" never reaches the client. */
let answers: Record<string, (fields: Record<string, string>) => Answer | Promise<Answer>>;
const toast = vi.fn();
/**
 * Clearing the mocks doesn't empty this array, so a test that compares its content has to empty it
 * first.
 */
const cookies: string[] = [];
const announceMission = vi.fn();

async function answer(url: string, fields: Record<string, string>) {
  const { pathname, searchParams } = new URL(url);
  const name = pathname.split('/').at(-1)!.replace('.ashx', '');
  // A name without a handler counts as silence too, so an unexpected request looks like a lost
  // connection and doesn't throw.
  const reply = await (answers[name]?.(fields) ?? 'silence');
  if (reply === 'silence') return { status: 0 };
  const text = typeof reply === 'string' ? reply : JSON.stringify(reply);
  const callback = searchParams.get('callback');
  // With `callback=cb` in the address, the reply `{"a":1}` goes out as `cb({"a":1})`, the JSONP
  // form; otherwise it is the bare text.
  return { status: 200, data: callback ? `${callback}(${text})` : text };
}

const login = (silent = false) => LoginManager.Instance.login(null, 'sample', 'secret', '', true, 'pwd', null, silent);
/**
 * Sorted, so that the expectations don't depend on the order in which the keys were written.
 */
const keys = (store: Storage) => Object.keys(store).sort();

beforeEach(() => {
  vi.clearAllMocks();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  answers = {
    propare: () => ({ success: true, Content: 'http://mobile.test/sso?k=1' }),
    sso: () => LOGIN,
    result: () => ({ success: true, data: 'ticket' }),
    PublicGetUserContext: () => ({ State: 1, ContextJosn: [A, B], exContextJosn: '1' }),
    // The company is read from the JSON in `query`, so the answer fits the company asked for, even
    // when that is no longer the current one. The cast is for the compiler alone; `b` works as
    // well.
    PublicGetUserOrder: ({ query }) => ({ success: true, data: ORDERS[JSON.parse(query).CompanyShortCode as 'a'] }),
    PublicCheckLogin: () => LOGIN,
    SignOut: () => ({ success: true, data: 'ok' }),
    signout: () => ({}),
  };
  const device = {
    IsNetWorkOnline: true,
    clearCookies() {},
    setCookie: (_url: string, cookie: string) => void cookies.push(cookie),
    // The reply comes through a promise, so `done` is never called before `sendRequest` has
    // returned.
    sendRequest: (request: { url: string }, options: { data?: string }, done: (reply: object) => void) =>
      void answer(request.url, Object.fromEntries(new URLSearchParams(options.data)) as never).then(done),
  };
  ports.device = () => device as never;
  ports.ui = { toast, hideIndicator() {} } as never;
  vi.stubGlobal('ExternalHost', { portal: 'http://portal.test', mobile: 'http://mobile.test' });
  RemoteContext.Instance.init(new ActionRemote());
  // `MsgPush` can be left out because the logout reaches it with optional chaining; the members
  // called without it must be here.
  LoginManager.Instance.init({
    announceMission,
    removeSubscribeOnLoginOut() {},
    removeSubscribeOnChangeCompany() {},
    stopTimeoutGetMsgSummary() {},
    PageNavigate: { endScreens() {}, beginScreens() {}, interrupt() {}, endInterruption: () => null },
    freshMsgSummary: async () => [],
  } as unknown as AppService);
});

// A refused check leaves the visit interrupted and its user remembered. Without `goOn`, the next
// login of user 7 could count as his return and not begin a new visit.
afterEach(() => {
  UserAccess.Instance.clearLoginInfo();
  LoginManager.Instance.goOn();
});

describe('from login to logout', () => {
  it('survives a restart and leaves only what belongs to the device', async () => {
    // Both keys begin with a prefix that outlives a logout, `USEDATA` and `tempbzyh_SESSIONID`,
    // and must still be there at the end.
    localStorage.setItem('USEDATA_MyTheme', '-1:-1:1:dark');
    sessionStorage.setItem('tempbzyh_SESSIONIDB6YG', '{}');
    const loaded = vi.fn();
    const subscription = AppEvents.Instance.subscribeLoadAppFunctionFinished(loaded);

    expect(await login()).toBe(true);
    expect(loaded).toHaveBeenCalledOnce();
    subscription.unsubscribe();

    // A second instance shares nothing with the first but the stores, as after a restart.
    const nextRun = new UserAccess();
    nextRun.restoreLoginInfoFromCache();
    expect(nextRun.CurrentCompanyInfo).toMatchObject(A);
    expect(nextRun.getMobileAPIEncryptUserInfo()).toBe('ticket');
    // The stored function is `gp.mqsell` and the app `kvrp`: the check must ignore upper and lower
    // case.
    expect(nextRun.checkUserFunctionAuth('Kvrp', 'gp.MQSell')).toBe(true);
    expect(keys(localStorage)).toEqual([
      'L0_LASTCOMPANYINFOEX_7',
      'L0_LASTCOMPANYINFO_7',
      'L0_LASTGETLOGINUSERACCESSTIME',
      'L0_NEWUSERINFO',
      'RemoteAuthCookie',
      'USEDATA_MyTheme',
    ]);

    // Neither key has a kept prefix; `tempbzyh_default` shows that `tempbzyh_` alone is not
    // enough.
    localStorage.setItem('common6yt_sj', 'json_{}');
    sessionStorage.setItem('tempbzyh_default', '{}');
    await LoginManager.Instance.execLoginOut(false, { userUNID: 7, userCode: 'sample' }, false, false);
    expect(LoginManager.Instance.getIsLocalLogin()).toBe(false);
    // `clearCache` spares the `L0_` keys at a logout, so their absence here depends on
    // `clearLoginInfo`, which runs after it. The history account is written because the call
    // passes a user id and a code.
    expect(keys(localStorage)).toEqual(['USEDATA_LocalHistoryLoginAccount', 'USEDATA_MyTheme']);
    expect(keys(sessionStorage)).toEqual(['tempbzyh_SESSIONIDB6YG']);
  });

  // The four steps of a login in their order, first refused and then unanswered. The server's
  // `ErrMsg` is shown when there is one, otherwise the fallback text of that step.
  it.each([
    ['propare', { success: false }, '登录发生错误'],
    ['sso', { State: 0, ErrMsg: '密码错误' }, '密码错误'],
    ['result', { success: false, ErrMsg: '请稍候' }, '请稍候'],
    ['PublicGetUserContext', { State: 0, ErrMsg: '账号已停用' }, '账号已停用'],
    ['propare', 'silence', '登录发生错误'],
    ['sso', 'silence', '登录发生错误'],
    ['result', 'silence', '设置登录结果发生错误'],
    ['PublicGetUserContext', 'silence', '获取登录扩展发生错误'],
  ])('is refused when %s answers %j', async (step, reply, message) => {
    answers[step] = () => reply;
    expect(await login()).toBe(false);
    expect(toast).toHaveBeenCalledExactlyOnceWith(message);
    // Matters most for `PublicGetUserContext`: by then the login has already been stored and must
    // be taken back.
    expect(UserAccess.Instance.getIsLocalLogin()).toBe(false);

    // The silent attempt fails in the same way but adds no toast, so the count stays at one.
    expect(await login(true)).toBe(false);
    expect(toast).toHaveBeenCalledOnce();
  });
});

describe('the company switch', () => {
  const orderCode = () => RemoteContext.Instance.getLoginInfo()?.OrderAppInfo?.[0].OrderCode;
  const rightsOf = (id: number) =>
    UserAccess.Instance.getUserAllCompany().find((company) => company.CompanyInfoID === id)?.orderInfo?.OrderInfo;

  it('leaves every company its own rights when a second switch overtakes the first', async () => {
    await login();
    const release: Record<string, () => void> = {};
    answers['PublicGetUserOrder'] = async ({ query }) => {
      const code = JSON.parse(query).CompanyShortCode as 'a' | 'b';
      // Each question stays open until the test calls the function stored under its company code.
      await new Promise<void>((resolve) => (release[code] = resolve));
      return { success: true, data: ORDERS[code] };
    };

    await LoginManager.Instance.changeCompany(B, true);
    // `changeCompany` returns before the switch is done, so the release function exists only once
    // the question has arrived.
    await vi.waitUntil(() => release['b']);
    await LoginManager.Instance.changeCompany(A, true);
    await vi.waitUntil(() => release['a']);
    release['a']();
    await vi.waitUntil(() => announceMission.mock.calls.length);
    // B's answer comes when A is current again. It must fill B's own entry, leave the current
    // orders alone and announce nothing.
    release['b']();
    await vi.waitUntil(() => rightsOf(2));

    expect(UserAccess.Instance.getUserAllCompany()).toMatchObject([A, B]);
    expect([rightsOf(1), rightsOf(2)]).toEqual([ORDERS.a, ORDERS.b]);
    expect([UserAccess.Instance.CurrentCompanyId, orderCode()]).toEqual([1, 'order-a']);
    expect(announceMission).toHaveBeenCalledExactlyOnceWith({ commond: 'companychanged', data: A });
  });

  it('keeps the rights when nobody answers, and asks again at the next check', async () => {
    await login();
    answers['PublicGetUserOrder'] = () => 'silence';
    expect(await UserAccess.Instance.loadUserAccess(true, false)).toBe(true);
    expect(UserAccess.Instance.checkUserFunctionAuth('Kvrp', 'gp.MQSell')).toBe(true);
    expect(orderCode()).toBe('order-a');
    expect(await UserAccess.Instance.loadUserAccess(false, false)).toBe(true);
  });

  it('asks for missing rights again after some seconds, and says so once', async () => {
    vi.useFakeTimers();
    await login();
    const loaded = vi.fn();
    const subscription = AppEvents.Instance.subscribeLoadAppFunctionFinished(loaded);
    answers['PublicGetUserOrder'] = () => 'silence';
    await UserAccess.Instance.changeCompany(2, true);
    // The async variant also lets promises settle between the timers, which the repeated requests
    // need.
    await vi.advanceTimersByTimeAsync(14_000);
    expect(toast).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('未能获取您的权限'));
    expect(rightsOf(2)).toEqual([]);

    // Forgets the calls made so far, so that the count below covers only the successful retry.
    loaded.mockClear();
    answers['PublicGetUserOrder'] = () => ({ success: true, data: ORDERS.b });
    await vi.advanceTimersByTimeAsync(21_000);
    expect(rightsOf(2)).toEqual(ORDERS.b);
    expect(loaded).toHaveBeenCalledOnce();
    subscription.unsubscribe();
  });

  it('drops rights that come after the logout', async () => {
    await login();
    let release = () => {};
    answers['PublicGetUserOrder'] = async () => {
      await new Promise<void>((resolve) => (release = resolve));
      return { success: true, data: ORDERS.b };
    };
    const loading = UserAccess.Instance.changeCompany(2, true);
    // Gives the request time to reach the handler. Before that, `release` is still the empty
    // function, and calling it would leave `loading` pending forever.
    await new Promise((resolve) => setTimeout(resolve));
    UserAccess.Instance.clearLoginInfo();
    release();
    await loading;
    expect(keys(localStorage)).toEqual([]);
  });
});

it('logs out at once, and ends the old login at the servers afterwards', async () => {
  await login();
  let answerSignOut = () => {};
  answers['SignOut'] = async () => {
    await new Promise<void>((resolve) => (answerSignOut = resolve));
    return { success: true, data: 'ok' };
  };
  const signout = vi.fn(() => ({}));
  answers['signout'] = signout;
  // Without an account no history entry is written, so the local store ends up empty.
  await LoginManager.Instance.execLoginOut(false, null, false, false);
  expect(keys(localStorage)).toEqual([]);
  await vi.waitUntil(() => cookies.length);
  // Drops the cookies set up to here; what follows was set after `SignOut` had answered.
  cookies.length = 0;
  answerSignOut();
  await vi.waitUntil(() => signout.mock.calls.length);
  // The login record is long gone by now, so the old token must come from the cookie that
  // `execLoginOut` read before it cleared anything.
  expect(cookies).toEqual(['OrvelIdentity=token']);
});

describe('the login check', () => {
  // Only an answer that clearly denies this user ends the login. Silence, an outage or a foreign
  // page says nothing about it and leaves it standing.
  it.each<[string, Answer, boolean]>([
    ['the same user', LOGIN, true],
    ['nobody', { State: 1 }, false],
    ['another user', { ...LOGIN, UserContext: { UserUnid: 8 } }, false],
    ['that the login is over', '登录已超时请重新登录', false],
    ['nothing', 'silence', true],
    ['that it is out of service', { success: false, State: 0, ErrMsg: '服务暂停' }, true],
    ['as a hotspot does', '<html>欢迎使用无线网络</html>', true],
  ])('believes a server that answers %s', async (_what, reply, isLogin) => {
    await login();
    answers['PublicCheckLogin'] = () => reply;
    expect((await LoginManager.Instance.getIsLogin(true)).isLogin).toBe(isLogin);
    expect(UserAccess.Instance.getIsLocalLogin()).toBe(isLogin);
  });

  it('asks once for all who wait', async () => {
    await login();
    const check = vi.fn(() => LOGIN);
    answers['PublicCheckLogin'] = check;
    const heard = vi.fn();
    // Both calls are forced, so the second finds a forced check running and shares its answer,
    // while each callback is still called.
    await Promise.all([1, 2].map(() => LoginManager.Instance.getIsLoginByBeforeLoadNeedAuthData(heard, true)));
    expect(check).toHaveBeenCalledOnce();
    expect(heard).toHaveBeenCalledTimes(2);
  });

  it('reads all rights anew for who wants them, also while another check runs', async () => {
    await login();
    const read = vi.fn(() => ({ success: true, data: ORDERS.b }));
    answers['PublicGetUserOrder'] = read;
    const isAllowed: boolean[] = [];
    const hear = () => isAllowed.push(UserAccess.Instance.checkUserFunctionAuth('kvrp', 'everyone'));
    // The unforced check starts first. The second call wants all rights and can't share it, so its
    // check waits for the first to end; the third joins the second. That makes one read, and the
    // first callback still sees A's rights, where `everyone` is missing.
    await Promise.all(
      [false, true, true].map((force) => LoginManager.Instance.getIsLoginByBeforeLoadNeedAuthData(hear, force)),
    );
    expect(read).toHaveBeenCalledOnce();
    expect(isAllowed).toEqual([false, true, true]);
  });
});

// Only a plain `result: false` means that the account is free; a failed question counts as known.
it.each<[Answer, boolean]>([
  [{ result: true, value: '15400000001' }, true],
  [{ result: false, value: '15400000001' }, false],
  ['silence', true],
  [{ success: false, ErrMsg: '服务暂停' }, true],
])('offers nobody a second account: %j means that there is one: %s', async (reply, isKnown) => {
  answers['PublicCheckUser'] = () => reply;
  expect(await LoginApi.Instance.checkUserAccount('mobile', '15400000001')).toBe(isKnown);
});

// `LoginInfo` and `CompanyInfoList` entries survive only while somebody stays logged in. No extra
// pattern is passed here, so `tempbzyh_x` goes in every row, whereas `clearOldCache` would keep
// it.
it.each([
  ['at a start or a switch', false, false, ['CompanyInfoList1', 'L0_x', 'LoginInfo1', 'USEDATA_x', 'wechataccount']],
  ['at a logout', true, false, ['L0_x', 'USEDATA_x', 'wechataccount']],
  ['when the account is deleted', true, true, []],
])('clears the stores %s', (_when, atLogout, clearAll, kept) => {
  const all = [
    'L0_x',
    'LoginInfo1',
    'CompanyInfoList1',
    'USEDATA_x',
    'wechataccount',
    'RemoteAuthCookie',
    'tempbzyh_x',
  ];
  for (const key of all) {
    localStorage.setItem(key, '1');
    sessionStorage.setItem(key, '1');
  }
  LoginManager.Instance.clearCache(atLogout, clearAll);
  // The same rule holds for both stores, hence one list for the two.
  expect([keys(localStorage), keys(sessionStorage)]).toEqual([kept, kept]);
});
