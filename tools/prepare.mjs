// What every command needs before it can do its work. Runs on plain Node.js: nothing is installed yet.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';
import { fileURLToPath } from 'node:url';

export const ROOT = dirname(dirname(fileURLToPath(import.meta.url)));

/** Ends the command with one sentence for the person who typed it. */
export function stop(sentence) {
  console.error(sentence);
  process.exit(1);
}

export function checkNode() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  const fits = (major === 20 && minor >= 19) || (major === 22 && minor >= 12) || major >= 24;
  if (!fits) stop(`Node.js 20.19, 22.12, 24 or newer is needed, this is ${process.versions.node}.`);
}

/** Runs a program in the project folder, with its output on the screen. */
export function run(command, args, options = {}) {
  const result = spawnSync(command, args, {
    cwd: ROOT,
    stdio: 'inherit',
    shell: process.platform === 'win32',
    ...options,
  });
  if (result.error?.code === 'ENOENT') stop(`The program "${command}" is needed and was not found.`);
  return result.status ?? 1;
}

/** Installs the packages of the lock file unless they are there already. */
export function installPackages() {
  if (arePackagesThere()) return;
  console.log('Installing packages …');
  if (run('npm', ['ci', '--no-audit', '--no-fund']) !== 0) stop('The packages could not be installed, see above.');
}

function arePackagesThere() {
  const wanted = readPackages('package-lock.json');
  // npm writes down what it has installed.
  const present = readPackages('node_modules/.package-lock.json');
  return Object.entries(wanted).every(
    ([path, { version, optional }]) => path === '' || optional || present[path]?.version === version,
  );
}

function readPackages(lockFile) {
  const path = join(ROOT, lockFile);
  return existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')).packages : {};
}

/** One text for the content of all the given files and folders. */
export function fingerprint(paths, leaveOut = () => false) {
  const hash = createHash('sha256');
  const visit = (path) => {
    if (leaveOut(relative(ROOT, path))) return;
    hash.update(relative(ROOT, path));
    hash.update(readFileSync(path));
  };
  for (const path of paths.map((name) => join(ROOT, name)).filter(existsSync)) {
    const entries = listFiles(path);
    entries.sort().forEach(visit);
  }
  return hash.digest('hex');
}

function listFiles(path) {
  try {
    return readdirSync(path, { recursive: true, withFileTypes: true })
      .filter((entry) => entry.isFile())
      .map((entry) => join(entry.parentPath ?? entry.path, entry.name));
  } catch (error) {
    if (error.code === 'ENOTDIR') return [path];
    throw error;
  }
}

export function writeFile(path, text) {
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, text);
}
