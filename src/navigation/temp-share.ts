import type { ThirdPartAuthData } from '../account/third-part-auth/third-part-auth-data';
import { Visit } from '../core/visit';
import { WebStore } from '../core/web-store';
import type { CarNoInfoEditData } from '../logistics/report-car-no/car-no-info';
import type { ProcessExtension } from '../oa/process.types';
import type { SendBackNode } from '../oa/workflow-view';
import type { SalesBillDataInfos } from '../sales/sales-bill.service';
import type { SalesOrderDataInfos } from '../sales/sales-order.service';
import { StringUtil } from '../utility/string-util';
import type { NoticeMsgData } from '../workbench/msg-push.service';

/** What one screen hands to the next, by its key. A customised build declares this interface once more for its own. */
export interface HandOvers {
  /** For customised builds: rows for the older report of lorries, the lorry whose track is opened, an outside entry. */
  default: unknown;
  /** The items of one bill, to the report of its lorries. */
  [bill: `reportItems/${number}/${string}`]: readonly object[];
  /** The car or driver to change. */
  updatecarnoinfo: CarNoInfoEditData;
  /** The type of files to show. */
  attachFileType: string;
  /** The record to change, or what is to be sold for it. */
  salesBillDataInfos: SalesBillDataInfos;
  salesOrderDataInfos: SalesOrderDataInfos;
  /** What the bill lists search for. */
  salesOrderNumber: string;
  salesOrderNumberPurchase: string;
  /** To the form of an approval. */
  WFExtensionConfig: ProcessExtension;
  sendBackNodes: readonly SendBackNode[];
  /** Of the sign-in, across the pages of others. */
  afterlogingoto: string;
  h5authback: string;
  ThirdPartAuthBY6T: ThirdPartAuthData;
  NoticeMsgData: NoticeMsgData;
  SESSIONIDB6YG: string;
  /** For customised builds alone. */
  salesBillDetailList: unknown;
  oaActiveType: unknown;
  logisticsDetailList: unknown;
}
export type HandOverKey = keyof HandOvers;

const STORE_PREFIX = 'tempbzyh';
const SESSION_ID_KEY = 'SESSIONIDB6YG';

/**
 * Hands records from one screen to the next, also when the page is loaded again in between. The next visit finds only what
 * a change of the login has left in the store.
 */
export class TempShare {
  private readonly tempShareData = Visit.own(() => new Map<string, object>());

  /** Keeps a copy, for the whole session of the web view when there is something to keep. */
  setTempShareData(value: unknown): void;
  setTempShareData<Key extends HandOverKey>(value: HandOvers[Key] | null, key: Key): void;
  setTempShareData(value: unknown, key = 'default'): void {
    const json = JSON.stringify({ bn7yd: value });
    this.tempShareData.value.set(key, JSON.parse(json));
    const storeKey = `${STORE_PREFIX}_${key}`;
    // When the store is full, the record before must not come back after a reload.
    if (!value || !WebStore.session.set(storeKey, json)) WebStore.session.remove(storeKey);
  }

  getTempShareData<Key extends HandOverKey = 'default'>(key?: Key): HandOvers[Key] | null;
  getTempShareData(key = 'default'): unknown {
    const wrapper = this.tempShareData.value.get(key) ?? this.readStored(key);
    if (!wrapper) return null;
    return 'bn7yd' in wrapper ? wrapper.bn7yd : wrapper;
  }

  get salesBillDetailList(): unknown {
    return this.getTempShareData('salesBillDetailList');
  }
  set salesBillDetailList(value: unknown) {
    this.setTempShareData(value, 'salesBillDetailList');
  }

  get salesOrderDataInfos(): HandOvers['salesOrderDataInfos'] | null {
    return this.getTempShareData('salesOrderDataInfos');
  }
  set salesOrderDataInfos(value: HandOvers['salesOrderDataInfos'] | null) {
    this.setTempShareData(value, 'salesOrderDataInfos');
  }

  get salesBillDataInfos(): HandOvers['salesBillDataInfos'] | null {
    return this.getTempShareData('salesBillDataInfos');
  }
  set salesBillDataInfos(value: HandOvers['salesBillDataInfos'] | null) {
    this.setTempShareData(value, 'salesBillDataInfos');
  }

  get salesOrderNumber(): string | null {
    return this.getTempShareData('salesOrderNumber');
  }
  set salesOrderNumber(value: string | null) {
    this.setTempShareData(value, 'salesOrderNumber');
  }

  get salesOrderNumberPurchase(): string | null {
    return this.getTempShareData('salesOrderNumberPurchase');
  }
  set salesOrderNumberPurchase(value: string | null) {
    this.setTempShareData(value, 'salesOrderNumberPurchase');
  }

  get oaActiveType(): unknown {
    return this.getTempShareData('oaActiveType');
  }
  set oaActiveType(value: unknown) {
    this.setTempShareData(value, 'oaActiveType');
  }

  get thirdPartAuthData(): HandOvers['ThirdPartAuthBY6T'] | null {
    return this.getTempShareData('ThirdPartAuthBY6T');
  }
  set thirdPartAuthData(value: HandOvers['ThirdPartAuthBY6T'] | null) {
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
    return this.getTempShareData(SESSION_ID_KEY);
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
