// npm test: everything that has to hold before a change may land. `npm test -- lint unit` runs the named steps alone.
import { spawn } from 'node:child_process';
import { findChromium, findHeadlessShell, findWebKit } from './browsers.mjs';
import { ROOT, checkNode, installPackages } from './prepare.mjs';

checkNode();
installPackages();

// What stands in one group runs side by side.
const GROUPS = [
  {
    format: 'prettier --check --log-level warn .',
    lint: 'eslint . --max-warnings 0',
    types: 'tsc -p tsconfig.spec.json --noEmit && tsc -p tsconfig.node.json --noEmit',
    unit: 'ng test && vitest run --dir platform',
    build: 'node tools/build.mjs --out dist/release',
    'test-build': 'node tools/build.mjs --out dist/test --demo',
    // A new machine gets them meanwhile.
    browsers: 'node tools/browsers.mjs',
  },
  { browser: 'playwright test' },
];

const SUMMARY_LINES = 12;

const wanted = process.argv.slice(2);
const failed = [];
let passed = 0;

for (const group of GROUPS) {
  const steps = Object.entries(group).filter(([name]) => wanted.length === 0 || wanted.includes(name));
  const results = await Promise.all(steps.map(([name, command]) => runStep(name, command)));
  const broken = results.filter((result) => !result.ok).map((result) => result.name);
  passed += results.length - broken.length;
  failed.push(...broken);
  // Browser tests of a build that failed would only repeat its message.
  if (broken.some((name) => name.endsWith('build'))) break;
}

if (failed.length > 0) console.log(`\nFailed: ${failed.join(', ')}`);
console.log(`\nSteps: ${passed} passed, ${failed.length} failed`);
process.exit(failed.length === 0 && passed > 0 ? 0 : 1);

function runStep(name, command) {
  const colours = process.stdout.isTTY ? { FORCE_COLOR: '1' } : { NO_COLOR: '1' };
  const env = { ...process.env, ...colours, PATH: pathWithTools() };
  if (name === 'browser') {
    env.HEADLESS_SHELL = findHeadlessShell() ?? '';
    env.CHROMIUM = findChromium();
    env.WEBKIT = findWebKit() ?? '';
    if (!env.WEBKIT) console.log('\nWebKit is left out: this machine has no webkit2gtk-driver and xvfb.');
  }
  const started = Date.now();
  return new Promise((resolve) => {
    const child = spawn(command, { cwd: ROOT, env, shell: true, stdio: ['ignore', 'pipe', 'pipe'] });
    let output = '';
    for (const stream of [child.stdout, child.stderr]) stream.on('data', (text) => (output += text));
    child.on('close', (code) => {
      const seconds = Math.round((Date.now() - started) / 1000);
      const lines = output.trim().split('\n');
      // What passed has its last lines to say; what failed says it all.
      console.log(`\n── ${name}: ${code === 0 ? 'passed' : 'FAILED'} (${seconds} s)`);
      console.log((code === 0 ? lines.slice(-SUMMARY_LINES) : lines).join('\n'));
      resolve({ name, ok: code === 0 });
    });
  });
}

function pathWithTools() {
  const separator = process.platform === 'win32' ? ';' : ':';
  return `${ROOT}/node_modules/.bin${separator}${process.env.PATH}`;
}
