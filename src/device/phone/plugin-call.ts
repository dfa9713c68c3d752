import type { DeviceResult } from '../device-result';

/** Starts a plug-in call with the two callbacks that plug-ins take. */
export type PluginCall<T> = (success: (data: T) => void, fail: (reason: unknown) => void) => void;

const UNKNOWN = '发生未知异常';

/** Turns a plug-in call into a result. `failed` says how the call's own failure is told; a thrown error is `thrown`. */
export function callPlugin<T>(
  call: PluginCall<T>,
  failed: (reason: unknown) => Partial<DeviceResult<T>>,
  thrown = UNKNOWN,
): Promise<DeviceResult<T>> {
  return new Promise((resolve) => {
    try {
      call(
        (data) => resolve({ data, success: true }),
        (reason) => resolve({ ...failed(reason), success: false }),
      );
    } catch (exception) {
      resolve({ success: false, error: thrown, exception });
    }
  });
}

export function tryPlugin(call: () => void): { success: boolean; error?: string; exception?: unknown } {
  try {
    call();
    return { success: true };
  } catch (exception) {
    return { success: false, error: UNKNOWN, exception };
  }
}
