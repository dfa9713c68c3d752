import { createServer } from 'node:net';
import { stop } from './prepare.mjs';

/** The port that PORT names, 8080 unless given, once it is known to be free. */
export async function takePort() {
  const port = Number(process.env.PORT || 8080);
  if (!Number.isInteger(port) || port < 1 || port > 65535) {
    stop(`PORT has to be a number from 1 to 65535, not "${process.env.PORT}".`);
  }
  return new Promise((resolve) => {
    const probe = createServer();
    probe.once('error', ({ code }) => {
      const reason = code === 'EADDRINUSE' ? 'is taken' : `can't be used (${code})`;
      stop(`Port ${port} ${reason}. Choose another one, for example: PORT=${port + 1} npm start`);
    });
    probe.listen(port, () => probe.close(() => resolve(port)));
  });
}
