// npm run dev: as npm start, but every saved change is built at once and the open pages reload.
import { spawn } from 'node:child_process';
import { cpSync, mkdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { takePort } from './port.mjs';
import { ROOT, checkNode, installPackages } from './prepare.mjs';

checkNode();
/**
 * The port is checked ahead of the slow steps, so a taken one ends the command at once.
 */
const port = await takePort();
installPackages();

const built = join(ROOT, 'dist', 'dev');
rmSync(built, { recursive: true, force: true });
mkdirSync(join(built, 'www'), { recursive: true });
cpSync(join(ROOT, 'www', 'index.html'), join(built, 'www', 'index.html'));
/**
 * A static import would load this module before installPackages() has run.
 */
const { buildPhone } = await import('./build-phone.mjs');
await buildPhone(built, { dev: true, watch: true });

const running = [
  start('ng', 'build', 'client', '--configuration', 'development,demo', '--watch'),
  start('tsx', 'watch', '--clear-screen=false', 'platform/dev.ts', built, String(port)),
];
for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, end);
// When either program ends, by itself or by a crash, end() stops the other too.
for (const program of running) program.once('exit', end);

/**
 * On Windows the entries of .bin are command scripts, which spawn can't start without a shell.
 * Standard input is closed to both programs.
 */
function start(name, ...args) {
  return spawn(join(ROOT, 'node_modules', '.bin', name), args, {
    cwd: ROOT,
    stdio: ['ignore', 'inherit', 'inherit'],
    shell: process.platform === 'win32',
  });
}

function end() {
  for (const program of running) program.kill();
  process.exit(0);
}
