/*
 * Wraps the push plug-in so that its callbacks, thrown errors and absence reach the caller as
 * plain results. The methods look the plug-in up anew, and those that need an answer go through
 * callPlugin, the others through tryPlugin. Alias and tag calls share one running number, while
 * the registration id is kept once it is known, whether an event or a query delivered it.
 */
import { listen, phone, type PushCall, type PushPlugin } from '../bridge';
import type { PushEvent } from '../device-base';
import type { DeviceResult } from '../device-result';
import { callPlugin, tryPlugin } from './plugin-call';

/** The alias and tag calls, with what is said when one fails. */
const FAILURE_TEXTS = {
  getAlias: '获取别名失败',
  setAlias: '创建别名失败',
  deleteAlias: '删除别名失败',
  getAllTags: '获得所有标签失败',
  addTags: '添加一组标签失败',
  setTags: '设置一组标签失败',
  deleteTags: '删除一组标签失败',
  cleanTags: '清空全部标签失败',
} as const satisfies Partial<Record<keyof PushPlugin, string>>;
/**
 * Derived from the texts, so a call can be made through `call` only if it has a failure text.
 */
type AliasOrTagCall = keyof typeof FAILURE_TEXTS;

const MISSING = { success: false, error: '未定义MsgPush' } as const;

/** The push plug-in with its running numbers and the registration id, which it may tell before it is asked. */
export class Push {
  /**
   * Raised before use, so the first call carries 1.
   */
  private sequence = 0;
  private registrationId: string | null = null;

  /**
   * Read at each use, so a plug-in that appears after this object was built is still found.
   */
  private get plugin(): PushPlugin | undefined {
    return phone().MsgPush;
  }

  async init(debug = false): Promise<DeviceResult> {
    const { plugin } = this;
    if (!plugin) return MISSING;
    return tryPlugin(() => {
      if (debug) plugin.setDebugMode(true);
      // Listening starts before init, so an id announced during init is not missed.
      listen('msgpush.registrationId', (event) => (this.registrationId = event.registrationId));
      plugin.init();
    });
  }

  async getRegistrationId(): Promise<DeviceResult<string>> {
    const { plugin } = this;
    if (!plugin) return MISSING;
    if (!this.registrationId) {
      // The plug-in gets no failure callback here, so only a thrown error leads to a failed
      // result.
      const result = await callPlugin<string>(
        (success) => plugin.getRegistrationID(success),
        () => ({}),
      );
      if (!result.success) return result;
      this.registrationId = result.data ?? null;
    }
    return { data: this.registrationId ?? undefined, success: true };
  }

  async getIsNotificationEnabled(): Promise<DeviceResult<boolean>> {
    const { plugin } = this;
    if (!plugin) return MISSING;
    // The first query is preferred, the second is the fallback for a plug-in without it.
    const query = plugin.getUserNotificationSettings ?? plugin.isNotificationEnabled;
    if (!query) return { success: false };
    return callPlugin<boolean>(
      (success) => query.call(plugin, (answer) => success(Number(answer) === 1)),
      () => ({}),
    );
  }

  openSettings(): DeviceResult {
    const { plugin } = this;
    if (!plugin) return MISSING;
    return plugin.goToAppNotificationSettings
      ? tryPlugin(() => plugin.goToAppNotificationSettings!())
      : { success: false };
  }

  /**
   * Returns a result only when the handler is missing; undefined means that it was registered.
   */
  afterOpenNotification(handler?: (event: PushEvent) => void): DeviceResult | undefined {
    if (!handler) return { success: false, error: '未定义回调方法' };
    listen('msgpush.openNotification', handler);
    return undefined;
  }

  setBadgeNumber(count: number): DeviceResult {
    const { plugin } = this;
    return plugin ? tryPlugin(() => plugin.setBadgeNumber(count)) : MISSING;
  }

  async call(name: AliasOrTagCall, argument: Omit<PushCall, 'sequence'> = {}): Promise<DeviceResult<PushCall>> {
    const { plugin } = this;
    if (!plugin) return MISSING;
    // The number is taken inside the call, so a missing plug-in uses none up. A failure reported
    // by the plug-in keeps its reason in `exception` beside the fixed text.
    return callPlugin<PushCall>(
      (success, fail) => plugin[name]({ sequence: ++this.sequence, ...argument }, success, fail),
      (exception) => ({ error: FAILURE_TEXTS[name], exception }),
    );
  }
}
