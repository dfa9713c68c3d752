/*
 * Runs the older screens' page object against a fake device and a fake login, so that no request
 * leaves the test. The fake `sendRequest` answers at once and remembers its calls, and `sent`
 * gives the last one back as address and form fields. The ports are shared module state, so they
 * are set anew before each test.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { DeviceShell } from '../../device/device-shell';
import { CachePolicy } from '../cache-policy';
import { type LoginPort, ports } from '../ports';
import { SystemConfig } from '../system-config';
import { ActionCaller } from './action-caller';
import { ActionPage } from './action-page';
import { HostRegistry } from './host-registry';
import { Page } from './page';

describe('ActionPage', () => {
  // The reply is text, as a device gives it: the request layer first checks the status 200 and
  // parses the data afterwards.
  const sendRequest = vi.fn((_request, _options, success: (answer: object) => void) =>
    success({ status: 200, data: '{"status":0,"data":[1]}' }),
  );
  const sent = () => {
    const [request, options] = sendRequest.mock.lastCall!;
    // The form text is decoded here, so the expected fields can be written as plain JSON.
    return [request.url, Object.fromEntries(new URLSearchParams(options.data))];
  };

  beforeEach(() => {
    ports.device = () => ({ IsNetWorkOnline: true, setCookie() {}, sendRequest }) as unknown as DeviceShell;
    ports.login = {
      CurrentCompanyCode: 'C1',
      getLoginInfo: () => ({ UserContext: { UserUnid: 7 } }),
      followOtherTabs() {},
    } as LoginPort;
  });

  it('posts an action to the host of the current company', async () => {
    const reply = await new ActionPage(Page.Instance).ActionPost('Message.Default', null, { id: 5 });
    expect(reply).toEqual({ status: 0, data: [1] });
    expect(sent()).toEqual([
      `http://C1kvrp-kvrp.${SystemConfig.bizBaseHost}/pages/PageFunRouter.act?act=Message.Default`,
      { remote: '*', json: '{"id":5}' },
    ]);
  });

  it('sends several actions in one call, also through a proxy', async () => {
    const caller = new ActionCaller();
    caller.Path = 'http://h/p';
    const proxy = { path: '/q', acmap: { A: 'X' } };
    // The proxy's `acmap` turns A into X, both in the address and in the `proxy` field.
    await caller.Call({ ActionCode: () => 'A', ExecuteActionCode: 'E', Json: '1' }, { method: 'POST' }, proxy);
    expect(sent()).toEqual(['http://h/p?act=X&eact=E', { remote: '*', json: '1', proxy: '/q?act=X&eact=E' }]);

    // With a list, the codes move from the address into numbered fields. They stay unmapped there;
    // `pmap` carries the mapped ones, and B, which has no entry, stays B.
    await caller.Call(
      [
        { ActionCode: 'A', Json: '1' },
        { ActionCode: 'B', Parameter: 2 },
      ],
      { method: 'POST' },
      proxy,
    );
    expect(sent()).toEqual([
      'http://h/p',
      {
        remote: '*',
        act0: 'A',
        json0: '1',
        act1: 'B',
        json1: '2',
        proxyparam: '{"pmap":{"act0":"X","act1":"B"}}',
        proxy: '/q',
      },
    ]);
  });

  it('finds the hosts of other services and of companies with their own domain', () => {
    vi.stubGlobal('ExternalDomain', { own: 'own.example' });
    expect(HostRegistry.GetHost('oa', 'ab')).toBe(`abkvoa-oa.${SystemConfig.bizBaseHost}`);
    expect(HostRegistry.GetHost('kvrp', 'own')).toBe('ownkvrp.kvrp.own.example');
  });

  it('keeps data for the current user of the company', async () => {
    const page = new ActionPage(Page.Instance);
    await page.TrySetDataAsync('x', async () => 1, false, CachePolicy.AbsoluteExpiredFromNow(64));
    const failure = { success: false, status: -1 };
    // The caller still gets the failed reply, but its entry is removed again, so the list of keys
    // below holds x alone.
    expect(await page.TrySetDataAsync('failed', async () => failure)).toEqual(failure);
    expect(Object.keys(localStorage)).toEqual(['C1_7_x']);
    // Without a login both company and user are empty, and joining them with the key x leaves
    // `__x`.
    ports.login = null;
    page.SetData('x', 2);
    expect(localStorage.getItem('__x')).toMatch(/:2$/);
  });

  it('reads a parameter of the page address whole', () => {
    // Names match in any case and from their start, so `number` must not find `billNumber`. The
    // value runs to the next `&`, with its own `=` and percent sign kept.
    history.replaceState(null, '', '?billId=12&nameSpace=Steel.SellBill&billNumber=SB%20001=a&none=undefined');
    const page = new ActionPage(Page.Instance);
    expect(['BillID', 'namespace', 'billNumber', 'none', 'number'].map((name) => page.GetQueryString(name))).toEqual([
      '12',
      'Steel.SellBill',
      'SB%20001=a',
      '',
      '',
    ]);
  });
});
