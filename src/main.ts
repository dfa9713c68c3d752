/*
 * Starts the app in a fixed order: old login cache cleared in production, then the device script
 * awaited outside the browser, then Angular bootstrapped.
 */
import { bootstrapApplication } from '@angular/platform-browser';
import { LoginManager } from './account/login-manager';
import { Environment } from './core/environment';
import { SystemConfig } from './core/system-config';
import { AppComponent } from './shell/app.component';
import { appConfig } from './shell/app.config';

if (Environment.production) LoginManager.Instance.clearOldCache();

loadDevices()
  .then(() => bootstrapApplication(AppComponent, appConfig))
  .catch((error) => console.error(error));

/** A phone's devices are a script of their own, which browsers are spared. */
async function loadDevices(): Promise<void> {
  if (SystemConfig.systemType === 'browser') return;
  const script = Object.assign(document.createElement('script'), { src: 'commonassets/lib/device.js' });
  await new Promise((resolve) => {
    // A load error resolves as well, so a device script that fails to load does not keep the app
    // from starting.
    script.onload = script.onerror = resolve;
    document.head.append(script);
  });
}
