import { SystemConfig } from '../core/system-config';

/** The release that runs, with the number of its last hot update. */
export function versionName(): string {
  const { versionName, versionMinor } = SystemConfig;
  return versionMinor > 0 ? `${versionName}.${versionMinor}` : versionName;
}
