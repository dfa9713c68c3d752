// The browsers for the browser tests and the benchmark: CHROMIUM names one, otherwise they are looked for on the path.
import { accessSync, constants, existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { run, stop } from './prepare.mjs';

const SHELL_NAMES = ['chromium-headless-shell', 'chrome-headless-shell'];
const NAMES = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome', 'chrome', 'chromium.exe'];
const MINI_BROWSERS = ['/usr/lib/x86_64-linux-gnu', '/usr/lib/aarch64-linux-gnu', '/usr/libexec'].flatMap((folder) =>
  ['webkitgtk-6.0', 'webkit2gtk-4.1', 'webkit2gtk-4.0'].map((name) => join(folder, name, 'MiniBrowser')),
);

export function findChromium() {
  const chosen = process.env.CHROMIUM;
  if (chosen) return existsSync(chosen) ? chosen : stop(`CHROMIUM names "${chosen}", which does not exist.`);
  const found = lookOnPath(NAMES) ?? install(['chromium', 'fonts-noto-cjk'], () => lookOnPath(NAMES));
  return found ?? stop('The browser tests need Chromium: install it, or name it in the setting CHROMIUM.');
}

/** Chromium without the windows of a whole browser: shows the same pages for a third less work. Null where it's missing. */
export function findHeadlessShell() {
  if (process.env.CHROMIUM) return null;
  return lookOnPath(SHELL_NAMES) ?? install(['chromium-headless-shell'], () => lookOnPath(SHELL_NAMES));
}

/**
 * The small browser that comes with WebKit, the engine of every iPhone. It needs its driver and a screen in memory. Null
 * where one of them is missing.
 */
export function findWebKit() {
  return lookForWebKit() ?? install(['webkit2gtk-driver', 'xvfb'], lookForWebKit);
}

function lookForWebKit() {
  const isDriven = lookOnPath(['WebKitWebDriver']) && lookOnPath(['Xvfb']);
  return (isDriven && MINI_BROWSERS.find(existsSync)) || null;
}

/** On a new machine of a kind that we know how to furnish. */
function install(packages, lookAgain) {
  if (process.getuid?.() !== 0 || !existsSync('/etc/debian_version')) return null;
  console.log(`Installing ${packages.join(', ')} …`);
  const quiet = { env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } };
  run('apt-get', ['update', '-qq'], quiet);
  run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', ...packages], quiet);
  return lookAgain();
}

function lookOnPath(names) {
  for (const folder of (process.env.PATH ?? '').split(delimiter)) {
    for (const name of names) {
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

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) {
  for (const browser of [findChromium(), findHeadlessShell(), findWebKit()]) if (browser) console.log(browser);
}
