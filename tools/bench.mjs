// npm run bench: how fast it is. Builds what it measures and prints medians. `npm run bench -- sales` runs the named ones.
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { findChromium } from './browsers.mjs';
import { ROOT, checkNode, installPackages, run, stop } from './prepare.mjs';

const LONGEST = 15 * 60_000;

checkNode();
installPackages();
const END = '.bench.ts';
const known = readdirSync(join(ROOT, 'bench')).filter((file) => file.endsWith(END));
const names = known.map((file) => file.slice(0, -END.length));
const wanted = process.argv.slice(2);
const unknown = wanted.filter((name) => !names.includes(name));
if (unknown.length > 0) stop(`There is no benchmark "${unknown[0]}". There are: ${names.join(', ')}`);

const chromium = findChromium();
const { buildClient } = await import('./build.mjs');
const client = await buildClient({ out: 'dist/release', reuse: true });
const demo = await buildClient({ out: 'dist/test', reuse: true, demo: true });
if (run('npx', ['ng', 'build', 'bare']) !== 0) stop('The bare page could not be built, see above.');

// Each has a process of its own, so that one that breaks or hangs stops no other.
const env = { ...process.env, BUILDS: JSON.stringify({ chromium, client, demo, bare: 'dist/bare' }) };
const broken = names
  .filter((name) => wanted.length === 0 || wanted.includes(name))
  .filter((name) => run('node', ['--import', 'tsx', 'bench/run.ts', name], { env, timeout: LONGEST }) !== 0);
if (broken.length > 0) stop(`\nBroken: ${broken.join(', ')}`);
