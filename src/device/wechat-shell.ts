import { SystemConfig } from '../core/system-config';
import { WebStore } from '../core/web-store';
import { DateUtil } from '../utility/date-util';
import { getScriptKit, isInMiniProgram } from './script-kit';
import { WeComApi } from './wecom-api';

export enum WechatShellType {
  NotInWechat = 'notin',
  InWeChatWeb = 'inwechatweb',
  InWeChatMiniPro = 'inwechatmini',
  InWeComWeb = 'inwecomweb',
  InWeComMiniPro = 'inwecommini',
}

/** The WeCom sign-in, valid until `timeout`. */
export interface WeComAuthData {
  corpid: string;
  agentid: string;
  timeout: string;
}

const AUTH_KEY = 'tempbzyh_WeComLoginAuth';

/** Which app of the WeChat family the page runs in, and what WeCom allows it. */
export class WechatShell {
  static readonly Instance = new WechatShell();

  private wechatShellType: WechatShellType | null = null;
  /** Whoever sets the WeCom kit up sets these. No screen of this client does: here the kit counts as not allowed. */
  isInitSuccess = false;
  isWeComJSSDKInit = false;

  getWechatShellType(): WechatShellType {
    this.wechatShellType ??= findShellType(navigator.userAgent);
    return this.wechatShellType;
  }

  getIsInWeCom(): boolean {
    return [WechatShellType.InWeComWeb, WechatShellType.InWeComMiniPro].includes(this.getWechatShellType());
  }

  /** In the desktop client of WeChat or WeCom. */
  getIsInPC(): boolean {
    return /windowswechat|macwechat/i.test(navigator.userAgent);
  }

  getIsInIOS(): boolean {
    return /iphone/i.test(navigator.userAgent);
  }

  async getIsWechatInit(): Promise<boolean> {
    return this.isInitSuccess;
  }

  getIsInitedWithOutSuccess(): boolean {
    return this.isWeComJSSDKInit;
  }

  getIsCanUsePlugin(): boolean {
    return Boolean(getScriptKit()?.previewImage) && this.isWeComJSSDKInit && this.isInitSuccess;
  }

  getWeComAuthPath(redirectUrl: string): string {
    return WeComApi.Instance.getWeComAuthPath(SystemConfig.wecomSuiteId, redirectUrl);
  }

  getWeComAuthData(): WeComAuthData | null {
    try {
      const data: Partial<WeComAuthData> | null = JSON.parse(WebStore.local.get(AUTH_KEY) ?? 'null');
      if (!data?.timeout || DateUtil.isBefore(data.timeout, new Date())) return null;
      return data.corpid && data.agentid ? (data as WeComAuthData) : null;
    } catch {
      return null;
    }
  }

  clearWeComAuthData(): void {
    WebStore.local.remove(AUTH_KEY);
  }
}

function findShellType(userAgent: string): WechatShellType {
  if (!/micromessenger/i.test(userAgent)) return WechatShellType.NotInWechat;
  if (/wxwork/i.test(userAgent)) return isInMiniProgram() ? WechatShellType.InWeComMiniPro : WechatShellType.InWeComWeb;
  return isInMiniProgram() ? WechatShellType.InWeChatMiniPro : WechatShellType.InWeChatWeb;
}
