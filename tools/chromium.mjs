// The browser for the browser tests and the benchmark: CHROMIUM names one, otherwise it is looked for on the path.
import { accessSync, constants, existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { run, stop } from './prepare.mjs';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome', 'chrome', 'chromium.exe'];

/**
 * A path given in CHROMIUM is taken or refused, never replaced by a search, because stop() ends
 * the process.
 */
export function findChromium() {
  const chosen = process.env.CHROMIUM;
  if (chosen) return existsSync(chosen) ? chosen : stop(`CHROMIUM names "${chosen}", which does not exist.`);
  const found = lookOnPath();
  if (found) return found;
  // Windows has no getuid, so the optional call gives undefined there and nothing is installed.
  if (process.getuid?.() === 0 && existsSync('/etc/debian_version')) {
    console.log('Installing Chromium …');
    // An env option replaces the whole environment, so process.env is spread in to keep PATH.
    const quiet = { env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } };
    run('apt-get', ['update', '-qq'], quiet);
    run('apt-get', ['install', '-y', '-qq', 'chromium', 'fonts-noto-cjk'], quiet);
  }
  // The exit codes of apt-get are not read; this second search decides.
  return lookOnPath() ?? stop('The browser tests need Chromium: install it, or name it in the setting CHROMIUM.');
}

function lookOnPath() {
  // Folders are the outer loop, so an earlier folder wins over an earlier name.
  for (const folder of (process.env.PATH ?? '').split(delimiter)) {
    for (const name of NAMES) {
      const file = join(folder, name);
      try {
        accessSync(file, constants.X_OK);
        return file;
      } catch {
        // Not here.
      }
    }
  }
  return null;
}
