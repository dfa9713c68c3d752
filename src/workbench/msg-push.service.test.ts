/*
 * Checks where a message or a notification leads, and how the device gets its push alias. The
 * tests drive a fresh MsgPushService with an app service made of mocks, and read the outcome from
 * the recorded navigations. SystemConfig and ports are shared by the whole program, so beforeEach
 * sets them anew and single tests then change what they need.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { type LoginPort, ports } from '../core/ports';
import { SystemConfig } from '../core/system-config';
import type { UiKit } from '../core/ui-kit';
import { DeviceFactory } from '../device/device-factory';
import type { AppService } from '../navigation/app.service';
import { NavigationTaskQueue } from '../navigation/navigation-task-queue';
import { MsgPushService } from './msg-push.service';

const navigateByUrl = vi.fn();
/**
 * Holds what the service puts aside through setTempShareData, so that an opened notification can
 * be picked up by a later call.
 */
let shared: unknown;
const app = {
  addPagePathToBackUrl: vi.fn(),
  addCurPagePathToBackUrl: vi.fn(),
  announceMission: vi.fn(),
  freshMsgSummary: vi.fn(),
  setParamValue: (value: unknown) => value ?? 'null',
  setTempShareData: (value: unknown) => (shared = value),
  getTempShareData: () => shared,
};
const appService = app as unknown as AppService;
let push: MsgPushService;

beforeEach(() => {
  for (const method of ['log', 'warn', 'error'] as const) vi.spyOn(console, method).mockImplementation(() => {});
  vi.clearAllMocks();
  shared = null;
  // The cases below switch publishEnv to 'h5'; without this reset the next test would run in the
  // wrong variant.
  Object.assign(SystemConfig, { isEnablePushNotification: true, publishEnv: 'app' });
  vi.spyOn(NavigationTaskQueue.Instance, 'navigateByUrl').mockImplementation(navigateByUrl);
  ports.login = { getLoginUserUNID: () => 7 } as LoginPort;
  push = new MsgPushService();
});

describe('a tapped message', () => {
  // Fields in more land beside Bill, not in it: bill(1, { Type: 5 }) has a bill of type 1 in a
  // message of type 5.
  const bill = (Type: number, more = {}) => JSON.stringify({ Bill: { Id: 5, Type }, ...more });

  // A null path means that nothing opens. The same bill can end differently by variant: type 10
  // opens its detail in the app but leads nowhere in h5. A bill of type 1 has no page of its own,
  // yet from a notification the outer Type 5 opens the list of that kind.
  it.each([
    ['app', 'msg-list', bill(10), '/oa/detailv2/5'],
    ['app', 'msg-list', bill(100, { UserUNID: 8, TenantId: 9 }), '/p2bizcard/8/9/n'],
    ['app', 'msg-list', bill(1), null],
    ['app', 'msgpush', bill(1, { Type: 5 }), '/msglist/5'],
    ['h5', 'msg-list', bill(3), '/trade-gather/sales/5'],
    ['h5', 'msg-list', '{"Type":3}', '/home/transaction/(sell_purchase:sell_purchase)'],
    ['h5', 'msg-list', bill(10), null],
    ['app', 'msg-list', 'no JSON', null],
  ] as const)('in the %s, from %s: %s leads to %s', (publishEnv, origin, extras, path) => {
    Object.assign(SystemConfig, { publishEnv });
    expect(push.goToMsgDetail(appService, extras, '/back', origin)).toBe(path !== null);
    expect(navigateByUrl.mock.calls).toEqual(path ? [[path]] : []);
    // The way back is recorded only when a page really opens; otherwise a later step back would
    // lead to the page the user never left.
    expect(app.addPagePathToBackUrl.mock.calls).toEqual(path ? [['/back']] : []);
  });

  it('without a kind leads to the message tab', () => {
    expect(push.goToMsgDetail(appService, '', null)).toBe(true);
    expect(app.announceMission).toHaveBeenCalledWith({ commond: 'footerchanged', data: 'msg-category' });
  });
});

describe('an opened notification', () => {
  // The number and the padded user id are deliberate: the service must hand out trimmed texts, as
  // in read below.
  const fields = { MsgRecordId: 3, UserUNID: ' 7 ', TenantShortCode: 'qhgm' };
  const read = { MsgRecordId: '3', UserUNID: '7', TenantShortCode: 'qhgm' };

  // The fields may lie directly in the extras or as JSON text one level deeper. Without them, or
  // with an empty user id, there is no notice at all.
  it.each([
    [fields, read],
    [{ vendor_bz7yh: 'true', extras: JSON.stringify(fields) }, read],
    [{ vendor_bz7yh: 'true' }, null],
    [{ ...fields, UserUNID: '' }, null],
  ])('with %o tells %o', (extras, data) => expect(push.getNoticeDataFromEvent({ extras })).toEqual(data));

  // Replaces the whole login port. The default company code equals that of the notice, so a test
  // has to name another one to get a mismatch.
  const logIn = (userId: number | null, CurrentCompanyCode = 'qhgm') =>
    (ports.login = { getLoginUserUNID: () => userId, CurrentCompanyCode } as LoginPort);

  it('opens the messages once, and only for a user', () => {
    expect(push.gotoMsgDetailByMsgData(appService)).toBe(false);
    push.setNoticeMsgDataFromNoticeEvent(appService, { extras: fields });
    logIn(null);
    // The try without a user must not use up the notice, since the same one has to open after the
    // login.
    expect(push.gotoMsgDetailByMsgData(appService)).toBe(false);
    logIn(7);
    // The array is filled from left to right: the first call opens the messages and consumes the
    // notice, the second finds none.
    expect([push.gotoMsgDetailByMsgData(appService), push.gotoMsgDetailByMsgData(appService)]).toEqual([true, false]);
    expect(navigateByUrl.mock.calls).toEqual([['/home/msg-category']]);
  });

  // Both users are in company qhcc while the notice belongs to qhgm. User 7 is its recipient, so
  // only the company is wrong; for user 8 the account is named as the reason.
  it.each([
    [7, '这条消息属于您未加入的公司'],
    [8, '这条消息属于其他账号'],
  ])('says why user %i cannot read it in another company', (userId, reason) => {
    const alert = vi.fn();
    ports.ui = { alert } as unknown as UiKit;
    logIn(userId, 'qhcc');
    push.setNoticeMsgDataFromNoticeEvent(appService, { extras: fields });
    expect(push.gotoMsgDetailByMsgData(appService)).toBe(false);
    expect(alert).toHaveBeenCalledExactlyOnceWith(expect.stringContaining(reason));
    expect(navigateByUrl).not.toHaveBeenCalled();
  });
});

describe('the alias of the device', () => {
  // present is the alias the device already has; isSet = false makes each attempt to set one fail,
  // which drives the repeats.
  function useDevice(present: string, isSet = true) {
    const device = {
      msgPushGetAlias: vi.fn(async () => ({ success: true, data: { sequence: 1, alias: present } })),
      msgPushDeleteAlias: vi.fn(async () => ({ success: true })),
      msgPushSetAlias: vi.fn(async (alias: string) => ({ success: isSet, data: { sequence: 2, alias } })),
    };
    vi.spyOn(DeviceFactory, 'getDevice').mockReturnValue(device as never);
    return device;
  }

  // The user is 7, so 'u7' is already right and nothing is called. A foreign alias is deleted
  // before the new one is set, and an empty one needs no deletion.
  it.each([
    ['u7', 0, 0],
    ['u9', 1, 1],
    ['', 0, 1],
  ])('"%s" becomes that of the user with %i deletions and %i settings', async (present, deletions, settings) => {
    const device = useDevice(present);
    await push.setDevicePushMsgAlias(appService);
    expect([device.msgPushDeleteAlias, device.msgPushSetAlias].map((call) => call.mock.calls.length)).toEqual([
      deletions,
      settings,
    ]);
  });

  it('is tried four times, 20 seconds apart', async () => {
    // Must come before the call, so that the service's waits run on the fake clock.
    vi.useFakeTimers();
    const device = useDevice('', false);
    await push.setDevicePushMsgAlias(appService);
    await vi.advanceTimersByTimeAsync(19_000);
    expect(device.msgPushSetAlias).toHaveBeenCalledTimes(1);
    // At 219 seconds there would have been time for about ten attempts 20 seconds apart, so a
    // count of 4 shows that the service gives up.
    await vi.advanceTimersByTimeAsync(200_000);
    expect(device.msgPushSetAlias).toHaveBeenCalledTimes(4);
  });
});
