// npm start: the client and the local platform on one port. npm run dev builds and reloads on every change.
import { createServer } from 'node:net';
import { checkNode, installPackages, stop } from './prepare.mjs';

checkNode();
const port = Number(process.env.PORT || 8080);
if (!Number.isInteger(port) || port < 1 || port > 65535) {
  stop(`PORT has to be a number from 1 to 65535, not "${process.env.PORT}".`);
}
await checkPort();
installPackages();

const development = process.argv.includes('--dev');
const { buildClient } = await import('./build.mjs');
const built = await buildClient({ out: development ? 'dist/dev' : 'dist/client', reuse: true, development });

const { register } = await import('tsx/esm/api');
register();
const { createPlatform } = await import('../platform/server.ts');
const { printWelcome } = await import('../platform/welcome.ts');
const platform = await createPlatform({ port, built, development });
printWelcome(platform);
if (development) {
  const { watchClient } = await import('./watch.mjs');
  watchClient(built, platform);
}
for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, () => platform.close().then(() => process.exit(0)));

function checkPort() {
  return new Promise((resolve) => {
    const probe = createServer();
    probe.once('error', ({ code }) => {
      const reason = code === 'EADDRINUSE' ? 'is taken' : `can't be used (${code})`;
      stop(`Port ${port} ${reason}. Choose another one, for example: PORT=${port + 1} npm start`);
    });
    probe.listen(port, () => probe.close(resolve));
  });
}
