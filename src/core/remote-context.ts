import type { OrderInfo } from './account.types';
import type { ActionRemote } from './remote';
import { UrlCreator } from './url-creator';

/** The part of the login that requests and cache keys need. */
export interface SimpleLoginInfo {
  /** The same as `UserUnid` of the login record. */
  UserUNID: number;
  UserName?: string | null;
  /** What the current company has ordered; none until that is known. */
  OrderAppInfo?: OrderInfo[] | null;
  CurCompanyCode?: string | null;
  CurTempCompanyCode?: string | null;
}

/** Holds the app's one HTTP layer, its URL builder and whose requests they send. */
export class RemoteContext {
  static readonly Instance = new RemoteContext();

  private action: ActionRemote | null = null;
  private urlCreator: UrlCreator | null = null;
  private simpleLoginInfo: SimpleLoginInfo | null = null;

  init(remote: ActionRemote): void {
    this.action = remote;
    this.urlCreator = new UrlCreator(() => this.simpleLoginInfo);
  }

  get IsInit(): boolean {
    return this.action !== null;
  }

  get Action(): ActionRemote | null {
    return this.action;
  }

  get UrlCreator(): UrlCreator | null {
    return this.urlCreator;
  }

  /** Company and user: whose is what is stored. */
  get loginMark(): string {
    return `${this.getLoginCompanyCode()}_${this.simpleLoginInfo?.UserUNID || 0}`;
  }

  /** As much as requests need. The whole login record is that of `UserAccess`. */
  getLoginInfo(): SimpleLoginInfo | null {
    return this.simpleLoginInfo;
  }

  setLoginInfo(login: SimpleLoginInfo | null): void {
    this.simpleLoginInfo = login;
  }

  getLoginCompanyCode(): string {
    return this.simpleLoginInfo?.CurCompanyCode || '';
  }

  setLoginCompanyCode(code: string): void {
    if (!this.simpleLoginInfo) return;
    this.simpleLoginInfo.CurCompanyCode = code;
    this.simpleLoginInfo.CurTempCompanyCode = code;
  }

  setOrderAppInfo(orders: OrderInfo[] | null): void {
    if (this.simpleLoginInfo) this.simpleLoginInfo.OrderAppInfo = orders;
  }
}
