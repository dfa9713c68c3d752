// Builds what a phone shell and a web server serve: www and h5 in dist/client, or in the folder given.
import { appendFileSync, cpSync, existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { ROOT, checkNode, fingerprint, installPackages, run, stop, writeFile } from './prepare.mjs';

const SOURCES = ['src', 'www', 'platform/phone', 'tools', 'angular.json', 'package-lock.json', 'tsconfig.json'];

/** Where people enter the web variant by a link, and the screens that show there. */
const ENTRANCES = {
  '/home/shop': ['app-h5-home', 'app-h5-shop'],
  '/home/resource': ['app-h5-home', 'app-h5-resource'],
  '/trade-shop/detail/': ['app-trade-shop-detail'],
  '/p2bizcard/': ['app-p2-bizcard'],
};

// The configuration scripts are read when a page asks for them, so a changed value needs no build.
const isConfiguration = (path) => path.startsWith(join('www', 'mobileh5ui', 'config'));

/** With `demo` the client also has the demonstration screens that the browser tests use. */
export async function buildClient({
  out = 'dist/client',
  reuse = false,
  development = false,
  demo = development,
} = {}) {
  const folder = resolve(ROOT, out);
  const stamp = join(folder, '.built-from');
  const sources = `${fingerprint(SOURCES, isConfiguration)} ${development} ${demo}`;
  if (reuse && existsSync(stamp) && readFileSync(stamp, 'utf8') === sources) return folder;

  rmSync(folder, { recursive: true, force: true });
  const configuration = (development ? 'development' : 'production') + (demo ? ',demo' : '');
  const page = join(folder, 'www', 'mobileh5ui');
  const options = ['--configuration', configuration, '--output-path', page];
  // Joins the scripts that always load together: a phone waits longer for many small ones than for a few.
  const env = { ...process.env, NG_BUILD_OPTIMIZE_CHUNKS: '1' };
  if (run('npx', ['ng', 'build', 'client', ...options], { env }) !== 0)
    stop('The application could not be built, see above.');
  // A folder named on the command line gets the application one level too deep.
  cpSync(join(page, 'browser'), page, { recursive: true });
  rmSync(join(page, 'browser'), { recursive: true });
  preload(page);
  addKitLicense(page);
  writeWebVariant(page, join(folder, 'h5'));
  const { buildPhone } = await import('./build-phone.mjs');
  await buildPhone(folder, { dev: development });
  cpSync(join(ROOT, 'www', 'index.html'), join(folder, 'www', 'index.html'));
  writeFile(stamp, sources);
  return folder;
}

/**
 * A browser opens few connections at a time, so the page asks for its largest script first. The scripts of the screen that
 * its address names come beside it: found one behind the other, they would cost four round trips.
 */
function preload(page) {
  const index = join(page, 'index.html');
  const html = readFileSync(index, 'utf8');
  const [main] = html.match(/main[\w-]*\.js/);
  const script = readFileSync(join(page, main), 'utf8');
  const entrances = Object.entries(ENTRANCES).map(([path, screens]) => {
    const files = new Set([main]);
    for (const screen of screens) {
      const [, file] = script.match(new RegExp(`.${screen}.:\\s*\\(\\)\\s*=>\\s*import\\(.\\./([\\w-]+\\.js)`)) ?? [];
      if (!file) stop(`The script of ${screen} isn't where the build expects it.`);
      addImports(page, file, files);
    }
    return [path, [...files].slice(1)];
  });
  const add = `for (const [path, files] of ${JSON.stringify(entrances)})
      if (location.pathname.includes(path))
        for (const href of files)
          document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href }));`;
  writeFileSync(
    index,
    html
      .replace(/<base [^>]*>/, (base) => `${base}<link rel="modulepreload" href="${main}">`)
      // What the page greets with has its own styles and doesn't wait for these.
      .replace(
        /<link rel="stylesheet"/,
        `<link rel="preload" as="style" onload="this.onload=null;this.rel='stylesheet'"`,
      )
      .replace('</head>', () => `<script>${add}</script></head>`),
  );
}

/** The build names the packages of its scripts alone. Of the UI kit it has the styles. */
function addKitLicense(page) {
  const kit = join(ROOT, 'node_modules', 'framework7');
  const { name, license } = JSON.parse(readFileSync(join(kit, 'package.json'), 'utf8'));
  const notice = readFileSync(join(kit, 'LICENSE'), 'utf8');
  const entry = `Package: ${name}\nLicense: ${JSON.stringify(license)}\n\n${notice}\n${'-'.repeat(80)}\n`;
  appendFileSync(join(page, '3rdpartylicenses.txt'), entry);
}

/** A web server answers every address with the one page, which has to say where its scripts lie. */
function writeWebVariant(page, web) {
  cpSync(page, web, { recursive: true });
  const additions = readFileSync(join(ROOT, 'www', 'h5', 'cyr-release-android.js'));
  appendFileSync(join(web, 'config', 'cyr-release-android.js'), `\n${additions}`);
  const index = join(web, 'index.html');
  const html = readFileSync(index, 'utf8');
  writeFileSync(
    index,
    html
      .replace(/<base [^>]*>/, '<base href="/h5/">')
      .replace(/\s*<script src="\.\.\/phone-bridge\.js".*?<\/script>/, ''),
  );
}

function addImports(page, file, files) {
  if (files.has(file)) return;
  files.add(file);
  const script = readFileSync(join(page, file), 'utf8');
  for (const [, name] of script.matchAll(/(?:from|import)\s*[`'"]\.\/([\w-]+\.js)/g)) addImports(page, name, files);
}

if (import.meta.url === pathToFileURL(process.argv[1]).href) {
  checkNode();
  installPackages();
  const named = process.argv.indexOf('--out');
  const out = named > 0 ? process.argv[named + 1] : undefined;
  const folder = await buildClient({ out, demo: process.argv.includes('--demo') });
  console.log(`For the phone shell: ${join(folder, 'www')}\nFor a web server:    ${join(folder, 'h5')}`);
}
