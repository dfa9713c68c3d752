/*
 * Runs the HTTP layer against a fake phone and checks what the caller gets, what the user sees,
 * and what is reported or sent again. A test installs a device with `use`, calls through `remote`,
 * and reads the outcome from the reply, the device's record and the prompt in the page. Prompt and
 * visit are reset after each test, but a login port stays until another test replaces it. The
 * table of failures therefore comes first: with no login to ask, a refusal fails at once.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { NativeRequestOptions, NativeResponse } from '../device/device-base';
import type { DeviceShell } from '../device/device-shell';
import { CookieManager } from './cookie-manager';
import { GlobalPrompt } from './global-prompt';
import { ports } from './ports';
import { ActionRemote } from './remote';
import { RemoteContext } from './remote-context';
import type { Response } from './response';
import { Visit } from './visit';

const REPORT_PATH = '/api/MsgReport/Report';
/**
 * Only the `act` part of the query may appear in messages and reports, which gives the address
 * below. The name hides the global `URL` in this module.
 */
const URL = 'http://erp.example/PageFunRouter.act?rt=fromApp&token=secret&act=Sell.SellBill.Query&tsmp=1';
const SHOWN_URL = 'http://erp.example/PageFunRouter.act?act=Sell.SellBill.Query';

interface Sent {
  url: string;
  options: NativeRequestOptions;
}

/** Answers with one response; every error report fails, so that a report about a report would show. */
class FakeDevice {
  IsNetWorkOnline = true;
  NetWorkState = 'wifi';
  readonly sent: Sent[] = [];
  readonly cookies: string[] = [];

  /**
   * An `Error` is thrown out of `sendRequest` instead of being answered, which leads into the
   * `catch` of `Remote.request`.
   */
  constructor(private readonly response: NativeResponse | Error) {}

  setCookie(_url: string, cookie: string) {
    this.cookies.push(cookie);
  }

  clearCookies() {}

  sendRequest(
    request: { url: string },
    options: NativeRequestOptions,
    _ok: unknown,
    fail: (r: NativeResponse) => void,
  ) {
    // Recorded before the answer is chosen, so `sent` counts error reports along with the calls
    // themselves.
    this.sent.push({ url: request.url, options });
    if (request.url.includes(REPORT_PATH)) return fail({ status: 0, error: 'refused' });
    if (this.response instanceof Error) throw this.response;
    // A 200 takes the failure callback too, so the tests rest on status and body, not on which
    // callback was used.
    return fail(this.response);
  }

  get reports() {
    return this.sent
      .filter(({ url }) => url.includes(REPORT_PATH))
      .map(({ options }) => JSON.parse(new URLSearchParams(options.data as string).get('msg')!));
  }
}

/**
 * Calls made from here on reach the new device, whose record starts empty. Swapping devices within
 * a test therefore separates the counts of two phases.
 */
function use(response: NativeResponse | Error): FakeDevice {
  const device = new FakeDevice(response);
  ports.device = () => device as unknown as DeviceShell;
  return device;
}

function shownPrompt(): { text: string; canReport: boolean } | null {
  // The prompt is recognised only by its open shadow root, so another such element placed earlier
  // in the body would be read in its stead.
  const host = [...document.body.children].find((element) => element.shadowRoot) as HTMLElement | undefined;
  if (!host || host.hidden) return null;
  const find = (selector: string) => host.shadowRoot?.querySelector(selector) as HTMLElement;
  return { text: find('.message span').textContent ?? '', canReport: !find('.report').hidden };
}

/** Reports are sent after the device was described. */
const settle = () => new Promise((resolve) => setTimeout(resolve));

describe('Remote', () => {
  let remote: ActionRemote;

  beforeEach(() => {
    for (const method of ['log', 'error'] as const) vi.spyOn(console, method).mockImplementation(() => {});
    // A new layer for each test, so that a silence set with `setIsSlient` ends with the test that
    // set it.
    remote = new ActionRemote();
    RemoteContext.Instance.init(remote);
  });
  afterEach(() => {
    GlobalPrompt.Instance.close();
    // A visit left interrupted would hold back the requests of the next test.
    Visit.begin();
  });

  const answer = (status: number, text = '') => (status === 200 ? { status, data: text } : { status, error: text });

  // With `prompt` null the failure is silent by itself and is reported even from a loud call. For
  // example, the time-out's -4 is raised to 0 and so counts as no answer. `reportsWhenSilent` is 0
  // where the failure carries no report data, as with 401 and 403.
  it.each<[string, NativeResponse | Error, string, { prompt: 'plain' | 'report' | null; reportsWhenSilent: number }]>([
    ['no answer', answer(0), '网络无响应，请检查网络后重试', { prompt: null, reportsWhenSilent: 1 }],
    ['time-out', answer(-4), '网络无响应，请检查网络后重试', { prompt: null, reportsWhenSilent: 1 }],
    [
      'login time-out',
      answer(200, '{"message":"登录已超时请重新登录"}'),
      '登录已超时，请重新登录',
      { prompt: 'plain', reportsWhenSilent: 0 },
    ],
    ['refused', answer(200, '未授权访问'), '您未授权访问该应用', { prompt: 'plain', reportsWhenSilent: 0 }],
    ['401', answer(401), '您未授权访问:act=Sell.SellBill.Query', { prompt: 'plain', reportsWhenSilent: 0 }],
    ['403', answer(403), '您未授权访问接口:act=Sell.SellBill.Query', { prompt: 'plain', reportsWhenSilent: 0 }],
    ['404', answer(404), `远程调用地址不存在(${SHOWN_URL})`, { prompt: 'report', reportsWhenSilent: 1 }],
    ['503', answer(503), '服务器发生异常，请稍后再试', { prompt: 'report', reportsWhenSilent: 1 }],
    ['500', answer(500), '远程调用发生未知异常(500)', { prompt: 'report', reportsWhenSilent: 1 }],
  ])('answers, shows and reports: %s', async (_name, response, message, { prompt, reportsWhenSilent }) => {
    let device = use(response);
    const reply = await remote.jsonPost<Response>(URL, { password: 'secret' });
    expect(reply).toMatchObject({ success: false, status: -1, data: {}, message });
    expect(shownPrompt()).toEqual(prompt && { text: message, canReport: prompt === 'report' });
    await settle();
    // A failure that is shown isn't reported by itself; only a silent one goes out without the
    // user. A second report here would mean that the failed report had been reported in turn.
    expect(device.reports).toHaveLength(prompt ? 0 : 1);
    GlobalPrompt.Instance.close();

    // The first prompt is closed and the device is new, so whatever is found below comes from the
    // silent call alone.
    device = use(response);
    await remote.jsonPost(URL, { password: 'secret' }, false, true);
    await settle();
    expect(shownPrompt()).toBeNull();
    expect(device.reports).toHaveLength(reportsWhenSilent);
    expect(JSON.stringify(device.reports)).not.toContain('secret');
  });

  it('strikes what was sent out of the page that it reports', async () => {
    // The page echoes the sent values in other spellings: the password percent-encoded, the phone
    // number inside HTML-escaped JSON, and the token that was sent in the address rather than the
    // body.
    const quoted = 'Error in pwd=ge%22heim1&amp;json={&quot;Phone&quot;:15400000001} for token topsecret of 林小禾';
    const device = use(answer(500, quoted));
    const json = JSON.stringify({ Phone: 15400000001, Name: '林小禾采购' });
    await remote.jsonPost(`${URL}&tk=topsecret`, { pwd: 'ge"heim1', json }, false, true);
    await settle();
    const report = JSON.stringify(device.reports);
    expect(report).toContain('Error in pwd=***');
    for (const value of ['heim1', '15400000001', 'topsecret']) expect(report).not.toContain(value);
  });

  const logIn = (checkAfterRefusal: () => Promise<boolean>) =>
    (ports.login = { getLoginInfo: () => ({}), followOtherTabs() {}, checkAfterRefusal } as never);

  it('asks whether a refused login holds, and then sends once more', async () => {
    const checkAfterRefusal = vi.fn(async () => true);
    logIn(checkAfterRefusal);
    const device = use(answer(401));
    const message = '您未授权访问:act=Sell.SellBill.Query';
    expect(await remote.jsonPost(URL)).toMatchObject({ success: false, message });
    expect(checkAfterRefusal).toHaveBeenCalledOnce();
    // The first 401 leads to the check and a second sending. The second 401 comes at attempt 1,
    // where a refusal no longer counts as a lost login, so it fails without another check.
    expect(device.sent).toHaveLength(2);
    expect(shownPrompt()?.text).toBe(message);
  });

  it.each([
    ['sends what was refused again for the user who is back', () => Visit.current.resume(), [3, 2]],
    ['sends, answers and shows nothing for anybody else', () => Visit.begin(), [1, 0]],
  ])('after a login that has ended %s', async (_what, logInAgain, counts) => {
    logIn(async () => {
      // The check itself ends the login, as when the session is found to be over. Its `true` is
      // then held back by the interrupted visit, and the repeat waits with it.
      Visit.current.interrupt();
      return true;
    });
    const refused = use(answer(401));
    const heard = vi.fn();
    void remote.jsonPost(URL).then(heard);
    await settle();
    const device = use(answer(200, '{}'));
    // What a screen wants to know meanwhile waits as well; the login screens don't.
    void remote.jsonPost(URL).then(heard);
    // The door is a span of its own, so this call passes while the visit is interrupted. If it
    // waited like the others, the `await` would hang.
    await remote.within(Visit.current.door).jsonPost(URL);
    expect([refused.sent.length, device.sent.length, heard.mock.calls.length]).toEqual([1, 1, 0]);

    logInAgain();
    await settle();
    // After `resume` the refused call and the waiting one join the door's request: 3 sent, 2
    // answered. After `begin` their visit is over, so only the door's request remains and neither
    // promise settles.
    expect([device.sent.length, heard.mock.calls.length]).toEqual(counts);
    expect(shownPrompt()).toBeNull();
  });

  it('takes words in the data for no refusal, and sends what is refused once more at most', async () => {
    const checkAfterRefusal = vi.fn(async () => true);
    ports.login = { getLoginInfo: () => ({}), followOtherTabs() {}, checkAfterRefusal } as never;
    // Holds both phrases by which `describeFailure` knows a refusal. Inside well-formed data they
    // must not count, whether they stand in a row, within a longer message or in a bare list.
    const words = '整改：有人未授权访问仓库，登录已超时请重新登录';
    const answers = [
      { status: 0, data: { rows: [{ Name: words }] } },
      { status: 1, message: `流程【${words}】已由他人处理`, data: null },
      [{ text: words }],
    ];
    for (const answer of answers) {
      const text = JSON.stringify(answer);
      const device = use({ status: 200, data: text });
      expect(await remote.jsonPost(URL)).toEqual(answer);
      use({ status: 200, data: `APPJSONP1(${text});` });
      expect(await remote.jsonGet(URL, null, true)).toEqual(answer);
      expect(device.sent).toHaveLength(1);
    }
    expect(checkAfterRefusal).not.toHaveBeenCalled();

    const device = use({ status: 200, data: JSON.stringify({ success: false, message: '登录已超时请重新登录' }) });
    expect(await remote.jsonPost(URL)).toMatchObject({ success: false });
    // Unlike a 401, a login time-out is checked after the second refusal as well. The third
    // attempt then exceeds `LAST_ATTEMPT` and fails before anything is sent, which leaves 2
    // requests.
    expect(device.sent).toHaveLength(2);
  });

  it('tells when the phone is offline', async () => {
    // Status 0 alone would stay silent. The offline test comes before the status is looked at, and
    // its failure is shown.
    use(answer(0)).IsNetWorkOnline = false;
    await remote.jsonPost(URL);
    expect(shownPrompt()).toEqual({ text: '当前未连接网络，请联网后再次尝试', canReport: false });
  });

  it('shows an exception while sending even for a silent call, but not while the whole layer is silent', async () => {
    use(new Error('no plug-in'));
    remote.setIsSlient(true);
    expect(await remote.jsonPost(URL)).toMatchObject({ success: false, message: '远程调用捕捉到异常' });
    expect(shownPrompt()).toBeNull();

    remote.setIsSlient(false);
    // The exception's own `silent: false` outranks the call's flag, but not the silence of the
    // whole layer.
    await remote.jsonPost(URL, null, false, true);
    expect(shownPrompt()).toEqual({ text: '远程调用捕捉到异常', canReport: true });
  });

  it('hands replies on as data, a broken one as its text', async () => {
    const replyTo = (text: string, ask: () => Promise<unknown>) => {
      use(answer(200, text));
      return ask();
    };
    expect(await replyTo(' {"status":0} ', () => remote.jsonPost(URL))).toEqual({ status: 0 });
    // Text that can't be parsed and holds no refusal is no failure: the caller gets a string where
    // it expected an object.
    expect(await replyTo('{"status":', () => remote.jsonPost(URL))).toBe('{"status":');
    expect(await replyTo('{"a":1}', () => remote.get(URL))).toBe('{"a":1}');
    expect(await replyTo('APPJSONP1({"a":"(x)"});', () => remote.jsonGet(URL, null, true))).toEqual({ a: '(x)' });
  });

  it('reads the status of a reply when asked to', async () => {
    use(answer(200, '{"status":1,"message":"单据已审核","data":[1]}'));
    const reply = await remote.jsonPost<Response>(URL, null, true);
    expect(reply).toMatchObject({ success: false, status: 1, message: '单据已审核', data: [1] });
    expect(shownPrompt()).toEqual({ text: '执行【调用接口】发生错误', canReport: false });

    // Without a `status` the reply counts as success, and without a `data` member the whole reply
    // becomes the data.
    use(answer(200, '{"a":1}'));
    expect(await remote.jsonPost<Response>(URL, null, true)).toMatchObject({
      success: true,
      status: 0,
      data: { a: 1 },
    });
  });

  it('goes on without a cookie that the phone refuses, and with a body when nothing is to be sent', async () => {
    const device = use(answer(200, ''));
    device.setCookie = () => {
      throw new TypeError('no such host');
    };
    CookieManager.Instance.setOrvelAuthCookie('u1');
    // An empty reply has no status either, so it succeeds with an empty object as data.
    expect(await remote.jsonPost<Response>(URL, null, true)).toMatchObject({ success: true, data: {} });
    CookieManager.Instance.clearAuthCookie();
    expect(device.sent[0].options.data).toBe('');
  });

  it('sends the login cookie and every field of a deep record', async () => {
    const device = use(answer(200, '{}'));
    CookieManager.Instance.setOrvelAuthCookie('u1');
    const json = { CompanyTag: [33, 38], Details: [{ OriginName: '沙钢', Memo: null }], Empty: [], IsVip: false };
    // The expected text shows what is left out: the null and the function at the top, and the
    // empty list. A null inside `json` is sent as an empty value, and its plain list takes `[]`
    // where `e` takes indexes.
    await remote.jsonPost(URL, { a: 1, b: true, c: null, d: { x: '1' }, e: [3, 4], run: () => 1, json });
    CookieManager.Instance.clearAuthCookie();

    expect(device.cookies).toEqual(['OrvelIdentity=u1']);
    // The layer counts in milliseconds and the device in seconds: 30000 becomes 30.
    expect(device.sent[0].options).toMatchObject({ method: 'post', serializer: 'utf8', timeout: 30 });
    expect(decodeURIComponent(device.sent[0].options.data as string)).toBe(
      'a=1&b=true&d[x]=1&e[0]=3&e[1]=4&json[CompanyTag][]=33&json[CompanyTag][]=38' +
        '&json[Details][0][OriginName]=沙钢&json[Details][0][Memo]=&json[IsVip]=false',
    );
  });
});
