/*
 * Checks the service that carries state between screens: notices, handed-over records, unread
 * messages, access rights and addresses. The server side is replaced through the ports, and
 * several tests hold an answer back to settle the order in which replies arrive. The remote
 * context, the ports and the event hub are shared by the whole file, so each test sets the port it
 * needs, and the login is set anew before each one.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { ThirdPartAuthData } from '../account/third-part-auth/third-part-auth-data';
import type { LoginInfo, LoginState } from '../core/account.types';
import type { MsgSummaryItem } from '../core/msg-summary-item';
import { type LoginPort, ports } from '../core/ports';
import type { ActionRemote } from '../core/remote';
import { RemoteContext } from '../core/remote-context';
import { SystemConfig } from '../core/system-config';
import { Visit } from '../core/visit';
import { AppEvents } from './app-events';
import { AppService } from './app.service';
import { BILL_CHANGED } from './missions';
import { NavigationTaskQueue } from './navigation-task-queue';
import { PageNavigateService } from './page-navigate.service';

const context = RemoteContext.Instance;
/**
 * Resetting the module first makes inject build a fresh instance, as after a reload of the page.
 */
const newService = () => TestBed.resetTestingModule().inject(AppService);

describe('AppService', () => {
  let app: AppService;

  beforeEach(() => {
    app = newService();
    context.setLoginInfo({ UserUNID: 7 });
    context.setLoginCompanyCode('c1');
  });

  it('delivers missions to the present subscribers, whatever one of them does', () => {
    // The error of a broken subscriber is thrown later from a timer. With fake timers it waits
    // until the last line of this test and can be caught there.
    vi.useFakeTimers();
    const heard: string[] = [];
    // The key defaults to the name, so only a listener that shares a key has to give one.
    const listen = (name: string, key = name, replace = false) =>
      app.subscribeMission(() => heard.push(name), key, replace);
    const announced = () => {
      // Emptied before each announcement, so the result shows who heard this one, in order of
      // delivery.
      heard.length = 0;
      app.announceMission({ commond: BILL_CHANGED });
      return heard.join();
    };
    expect(announced()).toBe('');
    app.subscribeMission(() => {
      throw new Error('broken screen');
    }, 'broken');
    listen('a');
    // The same key without "replace" adds a second listener beside the first.
    listen('a2', 'a');
    listen('footer', 'footerchanged');
    expect(announced()).toBe('a,a2,footer');
    // With "replace", both listeners under "a" go, and the new one joins at the end, behind the
    // footer.
    listen('a3', 'a', true);
    expect(announced()).toBe('footer,a3');
    // A change of company spares the listener under "footerchanged"; a logout removes that one
    // too.
    app.removeSubscribeOnChangeCompany();
    expect(announced()).toBe('footer');
    app.removeSubscribeOnLoginOut();
    expect(announced()).toBe('');
    expect(() => vi.runAllTimers()).toThrow('broken screen');
  });

  it('hands a record to the next screen, over a reload too', () => {
    app.setTempShareData({ Id: 1, date: new Date(0) });
    app.thirdPartAuthData = { ThirdPartId: 'x' } as ThirdPartAuthData;
    app.salesOrderNumber = 'SO1';
    // Setting null has to clear the number, so that neither "SO1" nor the text "null" comes back.
    app.salesOrderNumber = null;
    app.createNewSessionId();
    const id = app.getSessionId();

    // The second service is built after everything was set, so it can know the values only from
    // storage. The date comes back as text, since records are kept as JSON. Asking for a new
    // session id when there is one keeps the old id.
    for (const service of [app, newService()]) {
      service.createNewSessionId();
      expect(service.getTempShareData()).toEqual({ Id: 1, date: '1970-01-01T00:00:00.000Z' });
      expect(service.getTempShareData('ThirdPartAuthBY6T')).toEqual({ ThirdPartId: 'x' });
      expect([service.salesOrderNumber, service.getSessionId()]).toEqual([null, id]);
    }
  });

  it('announces the unread messages of the present visit', async () => {
    const summary = [{ Group: '1', Count: 2 }] as MsgSummaryItem[];
    const search = vi.fn(async (): Promise<MsgSummaryItem[] | null> => summary);
    ports.messages = { isReady: true, searchMsgRecordSummary: search };
    const announced = vi.fn();
    const subscription = AppEvents.Instance.subscribeMsgChange(announced);

    expect(await app.freshMsgSummary(true, true, 'setread')).toEqual(summary);
    // With false as its first argument the call answers from what is kept, and announces nothing.
    expect(await app.freshMsgSummary(false, true, 'setread')).toEqual(summary);
    expect(announced.mock.calls).toEqual([[{ data: summary, tiggerBy: 'setread' }]]);

    // A lost answer takes nothing away.
    search.mockImplementationOnce(async () => null);
    expect(await app.freshMsgSummary(true, true, 'timeoutcall')).toBeNull();
    expect(await app.freshMsgSummary(false, true, 'setread')).toEqual(summary);
    expect(announced).toHaveBeenCalledTimes(1);

    // A late one brings nothing back that has been read since.
    let answerLate = (_summary: MsgSummaryItem[]): void => {};
    // Keeps the resolver, so that the test decides when this answer arrives.
    search.mockImplementationOnce(() => new Promise((done) => (answerLate = done)));
    const late = app.freshMsgSummary(true, true, 'timeoutcall');
    search.mockImplementationOnce(async () => []);
    await app.freshMsgSummary(true, true, 'setread');
    // The earlier question is answered last. Its caller gets the newer, empty list, and the old
    // summary is not announced again.
    answerLate(summary);
    expect(await late).toEqual([]);
    expect(announced).toHaveBeenLastCalledWith({ data: [], tiggerBy: 'setread' });

    // A lost one does not say of another company that nothing waits there.
    Visit.begin();
    search.mockImplementationOnce(async () => null);
    await app.freshMsgSummary(true, true, 'selectedcompany');
    expect(announced).toHaveBeenLastCalledWith({ data: null, tiggerBy: 'selectedcompany' });
    subscription.unsubscribe();
  });

  it('calls back all who wait for their rights, except those who waited before a logout', () => {
    let finish: (state: LoginState) => void = () => {};
    // Stores the callback and doesn't answer, so calling finish plays the server's reply. Each new
    // question overwrites it.
    const getIsLoginByBeforeLoadNeedAuthData = async (done: typeof finish) => void (finish = done);
    ports.login = { getIsLoginByBeforeLoadNeedAuthData } as LoginPort;
    const called: string[] = [];
    app.getAccess(() => called.push('old'));
    finish({ isLogin: false, isCheckFromService: true });
    // The first caller got no call from the answer without a login, and is dropped here before the
    // next answer comes.
    app.removeSubscribeOnLoginOut();
    app.getAccess(() => called.push('a'));
    app.getAccess(() => called.push('b'));
    finish({ isLogin: true, isCheckFromService: true });
    // A repeated answer calls nobody again: each waiting callback runs once.
    finish({ isLogin: true, isCheckFromService: true });
    expect(called).toEqual(['a', 'b']);

    // Rights that were asked for anew have not come with the answer to somebody else.
    app.getAccess(() => called.push('anew'), null, true);
    // Saved before the next question overwrites finish, so that the two can be answered in reverse
    // order.
    const finishAnew = finish;
    app.getAccess(() => called.push('c'));
    finish({ isLogin: true, isCheckFromService: true });
    expect(called).toEqual(['a', 'b', 'c']);
    finishAnew({ isLogin: true, isCheckFromService: true });
    expect(called).toEqual(['a', 'b', 'c', 'anew']);
  });

  // An address that starts with two slashes gets a scheme, and one within the site stays as it is.
  // Schemes that carry script or data give null, even with a line break inside the word, because
  // browsers drop such breaks when they read an address.
  it.each([
    ['http://a.example/x?y=1&z', 'http://a.example/x?y=1&z'],
    [' //a.example/x ', 'http://a.example/x'],
    ['/doc/1', '/doc/1'],
    ['javascript:alert(1)', null],
    [' java\nscript:alert(1)//', null],
    ['data:text/html,x', null],
    ['', null],
  ])('opens %j signed in at %j', (url, target) => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    context.init({} as ActionRemote);
    ports.login = {
      getLoginInfo: () => ({ UserCode: 'u+1', UserContext: { UserUnid: 7 } }) as LoginInfo,
    } as LoginPort;
    const bridge = app.getWinOpenBridgeUrlWithLogin(url);
    // The user code is encoded as well: a bare plus in a query is commonly read as a space, so
    // "u+1" has to travel as "u%2B1".
    const expected = target && `/Proxy/${SystemConfig.loginBridgePage}?tk=u%2B1&jump=${encodeURIComponent(target)}`;
    // Cuts off whatever stands before "/Proxy", so the test doesn't depend on the host.
    expect(bridge && bridge.slice(bridge.indexOf('/Proxy'))).toBe(expected);
  });

  it('opens a screen by any values and remembers the way back', () => {
    const addGobackUrl = vi.fn();
    TestBed.resetTestingModule().configureTestingModule({
      providers: [{ provide: PageNavigateService, useValue: { addGobackUrl } }],
    });
    const navigateByUrl = vi.spyOn(NavigationTaskQueue.Instance, 'navigateByUrl').mockReturnValue();
    const service = TestBed.inject(AppService);
    service.openPage('/sales-bill/sign', 5, ' ', 'A/1 (旧)?');
    service.openPage('/home/my');
    // Decoded for reading: the blank value has become "null" and keeps its place between the
    // others.
    expect(navigateByUrl.mock.calls.map(([url]) => decodeURIComponent(url))).toEqual([
      '/sales-bill/sign/5/null/A/1 (旧)?',
      '/home/my',
    ]);
    // In the raw address the slash, brackets and question mark of the value must be encoded, or
    // the router would take them for segments, outlets and a query.
    expect(navigateByUrl.mock.calls[0][0]).not.toMatch(/[()?]|A\/1/);
    expect(addGobackUrl).toHaveBeenCalledTimes(2);
    navigateByUrl.mockRestore();
  });

  it('keeps empty route parameters as "null" and vehicle numbers once', () => {
    // Zero is a value and not an empty one, so it stays 0. Reading turns "null" back into an empty
    // text and trims the rest.
    expect([app.setParamValue(' '), app.setParamValue(0), app.getParamValue('null'), app.getParamValue(' a ')]).toEqual(
      ['null', 0, '', 'a'],
    );
    // The full-width comma separates numbers too, and the result is joined with plain ones.
    // Without any number the answer is null, not an empty text.
    expect([app.outRepeatVehicleNo('A1，B2,A1'), app.outRepeatVehicleNo('')]).toEqual(['A1,B2', null]);
    expect(['采购业务员', '客户', null].map((text) => app.getTranslateText(text))).toEqual(['业务员', '客户', '']);
  });
});
