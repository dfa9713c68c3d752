/*
 * Puts the WeChat and WeCom detection, the script kit and the WeCom browser device through fake
 * browser surroundings. Each test first calls `surround`, directly or through `allowKit`, which
 * stubs the globals and then replaces `WechatShell.Instance`; factory, helper and device are asked
 * afterwards. State shared between tests is the shell instance, the two fields cached by
 * `DeviceFactory` and the mocked `ports.ui`, whose calls stand for what the user would see.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ports } from '../core/ports';
import type { UiKit } from '../core/ui-kit';
import { DeviceFactory } from './device-factory';
import { WechatApi } from './wechat-api';
import { WechatHelper } from './wechat-helper';
import { WechatShell, WechatShellType } from './wechat-shell';
import { WeComWebDevice } from './web/wecom-devices';

const WECHAT = 'Mozilla/5.0 (Linux; Android 13) MicroMessenger/8.0';
/**
 * Carries both marks, as the table below expects: `wxwork` without `MicroMessenger` counts as a
 * plain browser.
 */
const WECOM = `${WECHAT} wxwork/4.1`;
const ui = { toast: vi.fn(), alert: vi.fn() };

/**
 * Has to run before anything is spied on at `WechatShell.Instance`, because it puts a new shell
 * there. The globals come first, so that the new shell finds them in place whenever it reads them.
 */
function surround(userAgent: string, environment?: string, kit?: object) {
  vi.stubGlobal('navigator', { userAgent, platform: 'Linux' });
  vi.stubGlobal('__wxjs_environment', environment);
  vi.stubGlobal('wx', kit);
  Object.assign(WechatShell, { Instance: new WechatShell() });
}

beforeEach(() => {
  for (const method of ['log', 'warn', 'error'] as const) vi.spyOn(console, method).mockImplementation(() => {});
  ports.ui = ui as unknown as UiKit;
});
afterEach(() => {
  // Without this a device made under one user agent could be handed to the next test.
  Object.assign(DeviceFactory, { deviceInstance: null, shellInstance: null });
});

// The columns are user agent, `__wxjs_environment`, expected shell type and expected device type.
it.each([
  ['Chrome', undefined, WechatShellType.NotInWechat, 'browser'],
  ['wxwork without the messenger', undefined, WechatShellType.NotInWechat, 'browser'],
  [WECHAT, undefined, WechatShellType.InWeChatWeb, 'wechat'],
  [WECOM, undefined, WechatShellType.InWeComWeb, 'wecom'],
  [WECHAT, 'miniprogram', WechatShellType.InWeChatMiniPro, 'wechatminipro'],
  [WECOM, 'miniprogram', WechatShellType.InWeComMiniPro, 'wecomminipro'],
])('knows where it runs: %s, %s', (userAgent, environment, type, device) => {
  surround(userAgent, environment);
  expect(WechatShell.Instance.getWechatShellType()).toBe(type);
  // The detected shell outweighs the requested name: WECOM with 'miniprogram' is asked for as
  // 'wechatpro' and still answers 'wecomminipro'.
  expect(DeviceFactory.getDevice(environment ? 'wechatpro' : 'browser').type).toBe(device);
  expect(DeviceFactory.getDevice('browsertest').type).toBe(device);
});

it.each(['wecomminipro', 'android', 'toaster'])('serves the page as a browser when "%s" has no device', (subType) => {
  surround('Chrome');
  expect(DeviceFactory.getDevice(subType).type).toBe('browser');
  expect(console.error).toHaveBeenCalledWith('【运行环境】device.type=null');
});

describe('the WeChat script kit', () => {
  const ready = vi.fn();
  // A kit that answers synchronously through exactly one of its two callbacks: `ready` when
  // accepted, `error` with an empty reply when refused.
  const configured = (isAccepted: boolean) => ({
    config: vi.fn(),
    ready: (done: () => void) => isAccepted && done(),
    error: (failed: (reply: object) => void) => !isAccepted && failed({}),
  });

  beforeEach(() => {
    ready.mockReset();
    vi.spyOn(WechatApi.Instance, 'getConfig').mockResolvedValue({ signature: 'signed', appId: 'wx' });
  });

  it('is configured once for everybody who asks', async () => {
    const kit = configured(true);
    surround(WECHAT, undefined, kit);
    const helper = new WechatHelper();
    // Both calls start before either has finished, so the second has to join the configuration
    // under way. Each caller still gets its own `true`.
    await Promise.all([helper.initWeChatJSDK(ready, {}), helper.initWeChatJSDK(ready, {})]);
    expect(ready.mock.calls).toEqual([[true], [true]]);
    expect(kit.config).toHaveBeenCalledOnce();
    // The mocked `getConfig` returns no `debug`, so the helper must have added it.
    expect(kit.config.mock.calls[0][0]).toMatchObject({ signature: 'signed', debug: false });
  });

  it.each([
    ['outside WeChat', 'Chrome', undefined],
    ['when the configuration is refused', WECHAT, configured(false)],
    ['when its script does not load', WECHAT, undefined],
  ])('answers false %s', async (_, userAgent, kit) => {
    surround(userAgent, undefined, kit);
    // Stands in for the network: a script appended to the head fails at once, which is how a
    // missing `wx` ends in `false`.
    vi.spyOn(document.head, 'append').mockImplementation((script) => (script as HTMLScriptElement).onerror!(''));
    await new WechatHelper().initWeChatJSDK(ready, {});
    expect(ready.mock.calls).toEqual([[false]]);
  });
});

it('takes a WeCom sign-in only while it lasts', () => {
  surround(WECOM);
  const store = (record: object) => localStorage.setItem('tempbzyh_WeComLoginAuth', JSON.stringify(record));
  const record = { corpid: 'c', agentid: 'a', timeout: '2999-01-01 00:00:00' };
  store(record);
  expect(WechatShell.Instance.getWeComAuthData()).toEqual(record);
  // Only the timeout differs from the accepted record, and it lies in the past.
  store({ ...record, timeout: '2020-01-01 00:00:00' });
  expect(WechatShell.Instance.getWeComAuthData()).toBeNull();
  // The timeout is 2999 again, so here the `corpid` alone decides.
  store({ ...record, corpid: '' });
  expect(WechatShell.Instance.getWeComAuthData()).toBeNull();
});

describe('the WeCom browser', () => {
  type Callbacks = Record<'success' | 'fail' | 'cancel', (reply: object) => void>;
  // Picks two pictures by default. A test that needs another outcome overrides a single call with
  // `mockImplementationOnce`, after which this default applies again.
  const chosen = vi.fn((callbacks: Callbacks) => callbacks.success({ localIds: ['1', '2'] }));
  const kit = {
    previewImage: vi.fn(),
    checkJsApi: (callbacks: Callbacks) => callbacks.success({}),
    chooseImage: chosen,
    // Derives the server id from the local one, '1' to 'server-1', so that a mixed-up order would
    // show in the result.
    uploadImage: ({ localId, success }: Callbacks & { localId: string }) => success({ serverId: `server-${localId}` }),
    setClipboardData: vi.fn((callbacks: Callbacks) => callbacks.success({})),
  };
  // Built while the suite is collected, before any global is stubbed, so it can't hold on to a kit
  // from its constructor.
  const device = new WeComWebDevice();

  function allowKit(isAllowed = true) {
    surround(WECOM, undefined, kit);
    // Comes after `surround`, since a spy on the earlier shell would be lost with it.
    vi.spyOn(WechatShell.Instance, 'getIsCanUsePlugin').mockReturnValue(isAllowed);
  }

  it('gives the server ids of the chosen pictures in their order', async () => {
    allowKit();
    expect(await device.mulImgPicker()).toEqual([{ uri: 'server-1' }, { uri: 'server-2' }]);
    expect(chosen).toHaveBeenCalledWith(expect.objectContaining({ count: 1, sourceType: ['album'] }));
    chosen.mockImplementationOnce(({ cancel }) => cancel({}));
    expect(await device.mulImgPicker()).toBe('cancel');
    chosen.mockImplementationOnce(({ fail }) => fail({}));
    expect(await device.mulImgPicker()).toBe('error');
    expect(ui.alert).toHaveBeenCalledWith('选择图片发生错误(fail)');
  });

  it('copies lines and tells the outcome later', async () => {
    allowKit();
    const copied = await new Promise((success) => {
      // The immediate answer is `null` for "not known yet"; the outcome arrives through the
      // `success` callback, which settles the promise. The text is trimmed and `</br>` becomes a
      // line break.
      expect(device.copyText({ text: ' 甲</br>乙 ', success })).toEqual({ success: null });
    });
    expect(copied).toEqual({ success: true });
    expect(kit.setClipboardData).toHaveBeenCalledWith(expect.objectContaining({ data: '甲\n乙' }));
  });

  it('says so when the administrator has not allowed the kit', async () => {
    allowKit(false);
    expect(await device.mulImgPicker()).toBe('error');
    // A refusal is known at once, so `success` is `false` here and not the pending `null`.
    expect(device.copyText({ text: '甲' })).toEqual({ success: false });
    expect(ui.toast).toHaveBeenCalledWith('无权使用此功能，请联系管理人员');
  });
});
