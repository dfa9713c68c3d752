// npm start: the client and the local platform on one port. Builds only when something has changed.
import { takePort } from './port.mjs';
import { checkNode, installPackages } from './prepare.mjs';

checkNode();
const port = await takePort();
installPackages();
const { buildClient } = await import('./build.mjs');
const built = await buildClient({ reuse: true });

const { register } = await import('tsx/esm/api');
register();
const { createPlatform } = await import('../platform/server.ts');
const { printWelcome } = await import('../platform/welcome.ts');
const platform = await createPlatform({ port, built });
printWelcome(platform);
for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, () => platform.close().then(() => process.exit(0)));
