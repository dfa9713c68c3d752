// Builds the scripts that a page loads before the application: the device library, which ships with it, and the
// stand-in of the phone bridge for the local platform. A release has its shell's own bridge script in that place.
import { join } from 'node:path';
import { context } from 'esbuild';
import { ROOT } from './prepare.mjs';

const SCRIPTS = {
  'src/device/phone/device-library.ts': 'www/mobileh5ui/commonassets/lib/device.js',
  'platform/phone/phone-bridge.ts': 'stand-in-bridge.js',
};

/** With `watch` each script is built again whenever it changes. */
export async function buildPhone(outDir, { dev = false, watch = false } = {}) {
  for (const [source, target] of Object.entries(SCRIPTS)) {
    const script = await context({
      entryPoints: [join(ROOT, source)],
      outfile: join(outDir, target),
      bundle: true,
      format: 'iife',
      target: 'es2020',
      charset: 'utf8',
      minify: !dev,
      sourcemap: dev,
      logLevel: 'warning',
      tsconfig: join(ROOT, 'tsconfig.json'),
    });
    await script.rebuild();
    if (watch) await script.watch();
    else await script.dispose();
  }
}
