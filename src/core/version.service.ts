import type { HotUpdateItem } from '../device/device-base';
import { ApiBase } from './api-base';
import type { ActionRemote } from './remote';
import { type ApiReply, Response } from './response';
import { SystemConfig } from './system-config';
import { ALWAYS } from './visit';

export type VersionCheckResult =
  | { type: 'updatemainversion'; downloadURL: string; forceUpdate: boolean; desc: string; versionname: string }
  | { type: 'updateminor'; items: HotUpdateItem[] };

/** No update is due. */
export type NothingNew = Record<string, never>;

const CALLER = '检查版本';

/** Asks whether a new release of the app, or a hot update of its web files, is due. */
export class VersionService extends ApiBase {
  static readonly Instance = new VersionService();
  protected override cacheKeyPrefix = 'versionb56';

  /** A new release is there for everybody. */
  override get Remote(): ActionRemote {
    return super.Remote.within(ALWAYS);
  }

  getIsCheckVersion(force = false): boolean {
    const isOn = SystemConfig.checkVersion || force;
    if (!isOn) console.warn('未启用检查版本');
    return isOn;
  }

  /** A check that fails, or an update from an unknown host, gives a failed `Response` with its message. */
  async checkAppVersion(force = false): Promise<Response<VersionCheckResult> | NothingNew> {
    if (!this.getIsCheckVersion(force)) return {};
    const { version, versionMinor, groupId } = SystemConfig;
    const reply = await this.ask<VersionReply>('/api/Version/GetNew', { minor: versionMinor }, { groupid: groupId });
    if (!reply.success) return new Response<VersionCheckResult>(CALLER).error('检查版本失败，请稍候再试');

    const newest = reply.data;
    if (newest?.version && newest.version !== version) {
      const { url, forceupdate, desc, versionname } = newest;
      if (!url) return {};
      return new Response<VersionCheckResult>(CALLER).set({
        type: 'updatemainversion',
        downloadURL: url,
        forceUpdate: forceupdate ?? false,
        desc: desc ?? '',
        versionname: versionname ?? '',
      });
    }
    return this.readHotUpdate(newest?.diff) ?? {};
  }

  /** The configuration for phones of the given maker, as JSON text. */
  async getVendorConfig(vendor: string): Promise<string | null> {
    const reply = await this.ask<string>('/api/Version/GetConfig', {}, { vendor }, true);
    return (reply.success && reply.data) || null;
  }

  private readHotUpdate(diff: VersionReply['diff']): Response<VersionCheckResult> | null {
    if (!diff?.root || !diff.items?.length || String(diff.newvesion) === String(SystemConfig.versionMinor)) return null;
    const response = new Response<VersionCheckResult>(CALLER);
    const items = diff.items.map((item) => ({
      ...item,
      loadpath: encodeURI(`${diff.root}/${item.localpath}/${item.name}`),
    }));
    // The addresses as they are asked for: the encoding can make another host of the root's text.
    if (!items.every(({ loadpath }) => this.isTrusted(loadpath))) {
      return response.error('更新文件的来源不受信任，未更新');
    }
    return response.set({ type: 'updateminor', items });
  }

  /** Updated files run with full access to the phone, so they come from the platform's own hosts only. */
  private isTrusted(address: string): boolean {
    const { hotUpdateHosts, isUseHttps } = SystemConfig;
    try {
      const { protocol, host } = new URL(address);
      const own = this.UrlCreator.getHostWithScheme(this.UrlCreator.GetRemoteHost('mobilefixed'));
      const isSecure = protocol === 'https:' || (protocol === 'http:' && !isUseHttps);
      return isSecure && [new URL(own).host, ...hotUpdateHosts].includes(host);
    } catch {
      return false;
    }
  }

  private ask<T>(path: string, beforeSystem: object, atEnd: object, silent = false): Promise<ApiReply<T>> {
    const { appCode, companyCode, version, systemType, environment } = SystemConfig;
    const query = Object.entries({
      app: appCode,
      tenant: companyCode,
      version,
      ...beforeSystem,
      sys: systemType,
      env: environment,
      ...atEnd,
    });
    return this.postApi(
      'mobilefixed',
      path,
      { pretreat: 'true' },
      { query: query.map((one) => one.join('=')).join('&'), silent },
    );
  }
}

interface VersionReply {
  version?: number | string;
  url?: string;
  forceupdate?: boolean;
  desc?: string;
  versionname?: string;
  diff?: {
    newvesion: number | string;
    root?: string;
    items?: Omit<HotUpdateItem, 'loadpath'>[];
  };
}
