// npm run bench: how fast it is. Builds what it measures and prints medians.
import { findChromium } from './browsers.mjs';
import { checkNode, installPackages, run, stop } from './prepare.mjs';

checkNode();
installPackages();
const chromium = findChromium();
const { buildClient } = await import('./build.mjs');
const client = await buildClient({ out: 'dist/release', reuse: true });
const demo = await buildClient({ out: 'dist/test', reuse: true, demo: true });
if (run('npx', ['ng', 'build', 'bare']) !== 0) stop('The bare page could not be built, see above.');

const { register } = await import('tsx/esm/api');
register();
const { runBenchmarks } = await import('../bench/run.ts');
await runBenchmarks({ chromium, client, demo, bare: 'dist/bare', only: process.argv.slice(2) });
process.exit(0);
