import { WebStore } from '../core/web-store';
import { StringUtil } from '../utility/string-util';

const STORE_PREFIX = 'tempbzyh';
const SESSION_ID_KEY = 'SESSIONIDB6YG';

/** Hands records from one screen to the next, also when the page is loaded again in between. */
export class TempShare {
  private readonly tempShareData = new Map<string, object>();

  /** Keeps a copy, for the whole session of the web view when there is something to keep. */
  setTempShareData(value: unknown, key = 'default'): void {
    const json = JSON.stringify({ bn7yd: value });
    this.tempShareData.set(key, JSON.parse(json));
    const storeKey = `${STORE_PREFIX}_${key}`;
    // When the store is full, the record before must not come back after a reload.
    if (!value || !WebStore.session.set(storeKey, json)) WebStore.session.remove(storeKey);
  }

  getTempShareData<T = unknown>(key = 'default'): T | null {
    const wrapper = this.tempShareData.get(key) ?? this.readStored(key);
    if (!wrapper) return null;
    return ('bn7yd' in wrapper ? wrapper.bn7yd : wrapper) as T;
  }

  get salesBillDetailList(): unknown {
    return this.getTempShareData('salesBillDetailList');
  }
  set salesBillDetailList(value: unknown) {
    this.setTempShareData(value, 'salesBillDetailList');
  }

  get salesOrderDataInfos(): unknown {
    return this.getTempShareData('salesOrderDataInfos');
  }
  set salesOrderDataInfos(value: unknown) {
    this.setTempShareData(value, 'salesOrderDataInfos');
  }

  get salesBillDataInfos(): unknown {
    return this.getTempShareData('salesBillDataInfos');
  }
  set salesBillDataInfos(value: unknown) {
    this.setTempShareData(value, 'salesBillDataInfos');
  }

  get salesOrderNumber(): unknown {
    return this.getTempShareData('salesOrderNumber');
  }
  set salesOrderNumber(value: unknown) {
    this.setTempShareData(value, 'salesOrderNumber');
  }

  get salesOrderNumberPurchase(): unknown {
    return this.getTempShareData('salesOrderNumberPurchase');
  }
  set salesOrderNumberPurchase(value: unknown) {
    this.setTempShareData(value, 'salesOrderNumberPurchase');
  }

  get oaActiveType(): unknown {
    return this.getTempShareData('oaActiveType');
  }
  set oaActiveType(value: unknown) {
    this.setTempShareData(value, 'oaActiveType');
  }

  get thirdPartAuthData(): unknown {
    return this.getTempShareData('ThirdPartAuthBY6T');
  }
  set thirdPartAuthData(value: unknown) {
    this.setTempShareData(value, 'ThirdPartAuthBY6T');
  }

  getLogisticsDetailList(): unknown {
    return this.getTempShareData('logisticsDetailList');
  }

  /** One id for the whole session of the web view. It becomes part of the state of an outside sign-in. */
  createNewSessionId(): void {
    if (!this.getSessionId()) this.setTempShareData(StringUtil.random(), SESSION_ID_KEY);
  }

  getSessionId(): string | null {
    return this.getTempShareData<string>(SESSION_ID_KEY);
  }

  private readStored(key: string): { bn7yd?: unknown } | null {
    const text = WebStore.session.get(`${STORE_PREFIX}_${key}`);
    if (!text?.startsWith('{')) return null;
    try {
      return JSON.parse(text);
    } catch (error) {
      console.error('获取临时分享数据异常：', error);
      return null;
    }
  }
}
