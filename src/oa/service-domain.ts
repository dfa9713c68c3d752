import { SystemConfig } from '../core/system-config';

/**
 * Whether an address from a text belongs to the platform's own services. Every request carries the login, whatever host
 * it goes to, so no other host may be asked.
 */
export function isOnServiceDomain(address: string): boolean {
  if (!URL.canParse(address)) return false;
  const { protocol, hostname } = new URL(address);
  const [domain] = SystemConfig.bizBaseHost.toLowerCase().split(':');
  return /^https?:$/.test(protocol) && (hostname === domain || hostname.endsWith(`.${domain}`));
}
