// The platform for development: the pages of the client reload after every build. Arguments: the build's folder, a port.
import { existsSync, watch } from 'node:fs';
import { join } from 'node:path';
import { createPlatform } from './server';
import { printWelcome } from './welcome';

const PAUSE = 200;

const [built, port] = process.argv.slice(2);
// Whoever reads the addresses opens them.
while (!existsSync(join(built, 'www', 'mobileh5ui', 'index.html')))
  await new Promise((next) => setTimeout(next, PAUSE));
const platform = await createPlatform({ port: Number(port), built, development: true });
printWelcome(platform);

let timer: ReturnType<typeof setTimeout> | undefined;
watch(built, { recursive: true }, (_event, file) => {
  // The server itself puts compressed files there, whenever one is first asked for.
  if (file?.startsWith('.compressed')) return;
  // A build writes many files.
  clearTimeout(timer);
  timer = setTimeout(() => platform.reload(), PAUSE);
});
