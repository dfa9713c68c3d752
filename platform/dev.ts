// The platform for development: the pages of the client reload after every build. Arguments: the build's folder, a port.
import { watch } from 'node:fs';
import { createPlatform } from './server';
import { printWelcome } from './welcome';

const PAUSE = 200;

const [built, port] = process.argv.slice(2);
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
