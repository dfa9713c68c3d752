/*
 * Runs a real platform on a free port and checks it from outside over HTTP: logins, ERP acts,
 * shared bills, injected faults and the delivery of the client. One platform serves nearly all
 * tests, and a reset before each gives it fresh data without logins, so a test that needs a user
 * logs in for itself. A login yields a cookie string, which the request helpers then carry along.
 * The test of restarts creates platforms of its own, because it depends on logins that outlive a
 * platform.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { request } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { faults } from './faults';
import { createPlatform, type Platform } from './server';

let platform: Platform;
let built: string;
// The client is a small temporary folder, so the tests need no real build. It must be filled
// before the platform that is given its path is asked for pages.
beforeAll(async () => {
  built = mkdtempSync(join(tmpdir(), 'client-'));
  const page = join(built, 'www', 'mobileh5ui');
  mkdirSync(page, { recursive: true });
  writeFileSync(join(built, 'stand-in-bridge.js'), '');
  writeFileSync(join(built, 'www', 'index.html'), 'start page');
  writeFileSync(join(page, 'index.html'), '<base href="./" /><p>application</p>');
  // The text is 6 × 500 = 3,000 characters long. The caching test at the end asks for this file in
  // compressed form.
  writeFileSync(join(page, 'main-ABCDEF12.js'), 'run();'.repeat(500));
  platform = await createPlatform({ built });
});
// A reset replaces `run`, the key under which `state` keeps its copies, so a cookie from an
// earlier test no longer counts as a login.
beforeEach(() => platform.reset());
afterAll(async () => {
  await platform.close();
  rmSync(built, { recursive: true });
});

/**
 * Redirects come back as they are instead of being followed, so a test sees the first answer's own
 * status and headers. `init` is spread last and may override this.
 */
const ask = (path: string, init?: RequestInit) => fetch(platform.origin + path, { redirect: 'manual', ...init });
/**
 * With URLSearchParams as the body, fetch adds the form's content type by itself. Without that
 * header `readBody` would find no fields.
 */
const form = (values: Record<string, string>): RequestInit => ({ method: 'POST', body: new URLSearchParams(values) });

/** Logs in by password and gives the cookie that the browser would keep. */
async function login(LoginName: string): Promise<string> {
  const prepared = await ask('/mobile/Api/login/propare', form({ LoginName, Password: 'qinghe123', LoginType: 'pwd' }));
  // The first answer holds a complete address in `Content`; calling it sets the cookie. Hence
  // plain fetch and not `ask`, which would put the origin in front.
  const opened = await fetch((await prepared.json()).Content);
  // Cuts off Path, Max-Age and the other attributes and leaves `OrvelIdentity=<user code>`, the
  // form that a Cookie header takes.
  return opened.headers.get('set-cookie')!.split(';')[0];
}

/**
 * A string is sent untouched, so that a test can send broken JSON; other values are serialised
 * here.
 */
const act = (cookie: string, address: string, json: unknown) =>
  ask(address, {
    ...form({ sn: '1', json: typeof json === 'string' ? json : JSON.stringify(json) }),
    headers: { cookie },
  });

describe('ERP', () => {
  const bills = {
    BusObjs: [{ BusObjName: 'VSellBillPageList' }],
    Props: [{ LExp: 'Id' }],
    Orders: [{ PropName: 'Id', OrderType: 1 }],
    pidx: 1,
    psize: 10,
  };

  test('bills have several rows each, and one of them goes on over the end of a page', async () => {
    const cookie = await login('linhe');
    const pages = await Promise.all(
      [1, 2, 3, 4, 5, 6, 7, 8].map(async (pidx) => {
        const reply = await act(cookie, '/kvrp/qhgm/PageFunRouter.act?act=Sell.SellBill.Query', { ...bills, pidx });
        return ((await reply.json()).data.rows as { Id: number }[]).map((row) => row.Id);
      }),
    );
    // A bill with several rows repeats its Id. If one page ends with Id 40 and the next begins
    // with 40, that bill runs over the boundary. The first page has no predecessor and is skipped.
    expect(pages.some((page, index) => index > 0 && page[0] === pages[index - 1].at(-1))).toBe(true);
    // Ids must fall across all pages together, with repeats allowed, so pages fetched at the same
    // time still have to fit one common order.
    expect(pages.flat()).toEqual([...pages.flat()].sort((one, other) => other - one));
  });

  // Most ERP refusals arrive with status 200 and are told apart by their text, whereas an unknown
  // company gives 404 and unreadable JSON 400. The name `constructor` would be found by a plain
  // property lookup on any object, so it has to be refused like other unknown acts.
  test.each([
    ['without a login', '', 'kvrp/qhgm', 'Sell.SellBill.Query', bills, 200, '登录已超时请重新登录'],
    ['in a company of others', 'wuxin', 'kvrp/qhcc', 'Sell.SellBill.Query', bills, 200, '未授权访问'],
    ['without the right', 'wuxin', 'kvrp3/qhgm', 'TenantUser.Enum.List', {}, 200, '未授权访问'],
    [
      'a step without its right',
      'zhoucang',
      'kvrp/qhgm',
      'Sell.SellBill.Submit&eact=Sell.SellBill.Add',
      {},
      200,
      '未授权访问',
    ],
    [
      'an unknown act',
      'linhe',
      'kvrp/qhgm',
      'Sell.Nothing.Query',
      {},
      200,
      '"message":"未找到功能:Sell.Nothing.Query"',
    ],
    ['an act named like a member of every object', 'linhe', 'kvrp/qhgm', 'constructor', {}, 200, '未找到功能'],
    ['an unknown step', 'linhe', 'kvrp/qhgm', 'Sell.SellBill.Submit', {}, 200, '未找到功能'],
    [
      'a view without its right, whatever the act',
      'wuxin',
      'kvrp/qhgm',
      'Sell.SellBill.Query',
      { BusObjs: [{ BusObjName: 'VSellPurchaseProfit' }] },
      200,
      '未授权访问',
    ],
    ['an unknown company', 'linhe', 'kvrp/nobody', 'Sell.SellBill.Query', bills, 404, '没有这个公司的服务'],
    ['broken JSON', 'linhe', 'kvrp/qhgm', 'Sell.SellBill.Query', '{"BusObjs":[', 400, '不是有效的JSON'],
    ['a list in place of the envelope', 'linhe', 'kvrp/qhgm', 'Sell.SellBill.Query', [1], 200, '"status":1'],
  ])('%s is refused', async (_, user, host, name, json, status, text) => {
    // An empty user skips the login and sends an empty cookie. The name goes into the query
    // unescaped, which lets a row append `&eact=…`.
    const reply = await act(user && (await login(user)), `/${host}/PageFunRouter.act?act=${name}`, json);
    expect(reply.status).toBe(status);
    expect(await reply.text()).toContain(text);
  });

  test('the own page lists acts that nobody has written, and refusals with their reasons, as text', async () => {
    const cookie = await login('linhe');
    await act(cookie, '/kvrp/qhgm/PageFunRouter.act?act=<b>New</b>', {});
    const misspelt = { ...bills, Props: [{ LExp: '<i>Id</i>' }] };
    await act(cookie, '/kvrp/qhgm/PageFunRouter.act?act=Sell.SellBill.Query', misspelt);
    const page = await (await ask('/')).text();
    expect(page).toContain('&lt;b&gt;New&lt;/b&gt;');
    expect(page).toContain('列名 &#39;&lt;i&gt;Id&lt;/i&gt;&#39; 无效');
  });

  // `answer` splits the host `qhgmkvrp-kvrp.localhost` into company `qhgm` and service `kvrp`, so
  // the path becomes `/kvrp/qhgm/pages/PageFunRouter.act`. The connection still goes to the local
  // port; only the Host header differs.
  test('a legacy host answers pages of another origin, which bring the login in a header', async () => {
    const cookie = await login('linhe');
    const { port } = new URL(platform.origin);
    const path = '/pages/PageFunRouter.act?act=Message.Default';
    const reply = await new Promise<{ text: string; allowed: unknown }>((resolve, reject) => {
      // `userCodeOf` prefers `x-phone-cookie` to the ordinary cookie. Without a user code, a named
      // host would answer with a 307 redirect to the plain address.
      const headers = {
        host: `qhgmkvrp-kvrp.localhost:${port}`,
        origin: platform.origin,
        'content-type': 'application/x-www-form-urlencoded',
        'x-phone-cookie': cookie,
      };
      const sent = request({ port, path, method: 'POST', headers }, (answer) => {
        let text = '';
        answer.on('data', (part) => (text += part));
        answer.on('end', () => resolve({ text, allowed: answer.headers['access-control-allow-origin'] }));
      });
      sent.on('error', reject).end(new URLSearchParams({ json: '{"id":"7","type":"1","ItemId":0}' }).toString());
    });
    expect(JSON.parse(reply.text)).toMatchObject({ status: 0, data: { Linkman: '司机甲' } });
    expect(reply.allowed).toBe(platform.origin);
  });
});

test('a shared bill can be read without a login, also one that the web variant has no screen for', async () => {
  const ShareData = {
    main: { CustomerShortName: '<b>长桥</b>', Item: [{ ProductName: '螺纹钢', UnitNumber: 3, Quantity: 7.5 }] },
  };
  // `LimitConfig` is JSON text inside an object that is itself serialised into one form field, so
  // it is encoded twice.
  const config = {
    TempUrlType: 'SellBill',
    TempFullUrl: '/sales-bill/detail/5/qhgm',
    LimitConfig: JSON.stringify({ ShareData }),
  };
  const created = await ask('/mobile/api/TempUrl/CreatePost', {
    ...form({ strTempUrlConfig: JSON.stringify(config) }),
    headers: { cookie: await login('linhe') },
  });
  // This request carries no cookie, which is what shows that the shared address works without a
  // login.
  const text = await (await fetch((await created.json()).data.TempFullUrl)).text();
  expect(text).toContain('&lt;b&gt;长桥&lt;/b&gt;');
  expect(text).toContain('螺纹钢：3件，7.5吨');
});

// Logins are written to a file at each sign-in and sign-out, not on closing. The second platform
// therefore reads the first one's login, and the third finds it gone after the sign-out.
test('a development server that starts again takes the logins that it has given out', async () => {
  const asked = async (one: Platform, cookie: string) =>
    (await fetch(`${one.origin}/portal/ashx/PublicGetUserContext.ashx`, { headers: { cookie } })).json();
  const first = await createPlatform({ development: true });
  const prepared = await fetch(
    `${first.origin}/mobile/Api/login/propare`,
    form({ LoginName: 'linhe', Password: 'qinghe123' }),
  );
  const cookie = (await fetch((await prepared.json()).Content)).headers.get('set-cookie')!.split(';')[0];
  await first.close();

  const second = await createPlatform({ development: true });
  expect(await asked(second, cookie)).toMatchObject({ State: 1 });
  await fetch(`${second.origin}/portal/ashx/signout.ashx`, { headers: { cookie } });
  await second.close();
  const third = await createPlatform({ development: true });
  expect(await asked(third, cookie)).toMatchObject({ State: 0 });
  await third.close();
  // Others forget every login.
  expect(await asked(platform, cookie)).toMatchObject({ State: 0 });
});

describe('faults', () => {
  const version = () => ask('/mobile/api/Version/GetConfig', form({ pretreat: 'true' }));

  test('strike as often as asked and only what fits', async () => {
    // Without `times` the fault strikes once: the first request gets 503, the next a normal
    // answer. The second fault names another path and leaves both alone.
    platform.fail({ path: '/Version/', kind: 'status', status: 503 });
    platform.fail({ path: '/portal/', kind: 'login', times: 0 });
    expect((await version()).status).toBe(503);
    expect(await (await version()).json()).toMatchObject({ success: true });
  });

  test('can be meant for one act', async () => {
    const cookie = await login('linhe');
    platform.fail({ act: 'Customer.Enum.List', kind: 'refusal', message: '客户资料正在维护' });
    const list = async (name: string) => (await act(cookie, `/kvrp/qhgm/PageFunRouter.act?act=${name}`, {})).json();
    expect(await list('Supplier.Enum.List')).toMatchObject({ status: 0 });
    expect(await list('Customer.Enum.List')).toMatchObject({ status: 1, message: '客户资料正在维护' });
    expect(await list('Customer.Enum.List')).toMatchObject({ status: 0 });
  });

  test('can cut the line or stay silent, and the platform goes on', async () => {
    platform.fail({ kind: 'cut' });
    await expect(version()).rejects.toThrow();
    platform.fail({ kind: 'silence' });
    const patience = new AbortController();
    const asked = ask('/mobile/api/Version/GetConfig', { method: 'POST', signal: patience.signal });
    // Waits until the silent request has used up the fault. If the next request were sent earlier,
    // it could take the silence itself and hang.
    await vi.waitUntil(() => faults(platform).length === 0, 30_000);
    expect((await version()).status).toBe(200);
    // The silent request would stay open without an answer, so the test ends it and expects the
    // rejection.
    patience.abort();
    await expect(asked).rejects.toThrow();
  });
});

describe('client', () => {
  // Addresses inside the client get its page with an absolute base, since `./` would resolve
  // wrongly under a deep path such as `home/my`. A missing script gives 404 instead of the page.
  // The slashes in `..%2f` are encoded because fetch would resolve a plain `../` before sending;
  // `%E0%A4%A` ends in an incomplete escape.
  test.each([
    ['/app/', 200, 'start page'],
    ['/app/mobileh5ui/index.html?ts=1', 200, '<base href="/app/mobileh5ui/" />'],
    ['/app/mobileh5ui/home/my', 200, '<base href="/app/mobileh5ui/" />'],
    ['/h5/', 200, '<base href="/h5/" />'],
    ['/h5/home/tradeshopv2/(resource:resource)', 200, '<base href="/h5/" />'],
    ['/h5/wechatauth/1.13.0?code=x', 200, '<base href="/h5/" />'],
    ['/h5/main-ABCDEF12.js', 200, 'run();'],
    ['/h5/main-00000000.js', 404, '没有这个文件'],
    ['/h5/..%2f..%2f..%2fpackage.json', 404, '没有这个文件'],
    ['/h5/config/..%2f..%2fpackage.js', 404, '没有这个文件'],
    ['/h5/%E0%A4%A', 400, '地址格式不正确'],
    ['/nothing', 404, '没有这个地址'],
  ])('%s answers %i', async (path, status, text) => {
    const reply = await ask(path);
    expect(reply.status).toBe(status);
    expect(await reply.text()).toContain(text);
  });

  test('the chosen phone lasts from the start page to the configuration', async () => {
    const start = await ask('/app/?shell=ios');
    const cookie = start.headers.get('set-cookie')!.split(';')[0];
    const script = await ask('/app/mobileh5ui/config/cyr-release-android.js', { headers: { cookie } });
    expect(await script.text()).toContain("phoneSystem = 'ios'");
  });

  // A script with a hash in its name may be cached for good, while the configuration must be
  // fetched anew each time.
  test('only what never changes is kept by the browser', async () => {
    const kept = await ask('/h5/main-ABCDEF12.js', { headers: { 'accept-encoding': 'br' } });
    expect(kept.headers.get('cache-control')).toContain('immutable');
    expect(kept.headers.get('content-encoding')).toBe('br');
    expect((await ask('/h5/config/cyr-base.js')).headers.get('cache-control')).toBe('no-store');
  });
});
