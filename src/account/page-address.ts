import { RemoteContext } from '../core/remote-context';
import { SystemConfig } from '../core/system-config';
import { isWebAddress } from '../device/web-address';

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
export function isPlatformLogin(url: string): boolean {
  if (!isWebAddress(url)) return false;
  const hosts = ['portal', 'mobile', 'registe'].map((key) => RemoteContext.Instance.UrlCreator?.GetRemoteHost(key));
  return [...hosts, SystemConfig.loginH5Url].some((address) => address && hostOf(address) === hostOf(url));
}

function hostOf(address: string): string | null {
  try {
    return new URL(address, location.href).host;
  } catch {
    return null;
  }
}
