import { RemoteContext } from '../core/remote-context';
import { SystemConfig } from '../core/system-config';
import { isWebAddress, toWebAddress } from '../device/web-address';

/** Addresses come from links that others write: what can't be decoded is taken as it stands. */
export function decodeAddress(address: string): string {
  try {
    return decodeURIComponent(address);
  } catch {
    return address;
  }
}

/** Some servers hand back login addresses with "http:" although the deployment speaks https. */
export const toLoginUrl = (url: string): string => (SystemConfig.isUseHttps ? url.replace(/^http:/, 'https:') : url);

/** Whoever answers a login address decides who the user is, so only the platform's own hosts may. */
export const isPlatformLogin = (url: string): boolean => isWebAddress(url) && isAtHostOf(getPlatformPages(), url);

/**
 * The whole address of a page to which a link, which anybody may write, can lead from here: one of this client or of the
 * platform. A page of others might be a copy of the login. Null for every other address.
 */
export function toOwnPage(address: string | null): string | null {
  const page = toWebAddress(address);
  return page && isAtHostOf([location.href, SystemConfig.webRoot, ...getPlatformPages()], page) ? page : null;
}

function getPlatformPages(): (string | undefined)[] {
  const hosts = ['portal', 'mobile', 'registe'].map((key) => RemoteContext.Instance.UrlCreator?.GetRemoteHost(key));
  return [...hosts, SystemConfig.loginH5Url];
}

const isAtHostOf = (pages: (string | undefined)[], url: string): boolean =>
  pages.some((page) => page && hostOf(page) === hostOf(url));

function hostOf(address: string): string | null {
  try {
    return new URL(address, location.href).host;
  } catch {
    return null;
  }
}
