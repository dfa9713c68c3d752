/*
 * Serves the built web client from a small Node server and walks through a password login and a
 * reload on it, once under a subfolder and once at the root. The server rewrites the base address
 * and the two host settings in the text it sends, so the files on disk stay as built while service
 * calls go to the test platform.
 */
import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join } from 'node:path';
import { SAMPLE_PASSWORD } from '../platform/world/accounts';
import { expect, test } from './support/test';

const TYPES: Record<string, string> = { '.html': 'text/html', '.js': 'text/javascript', '.css': 'text/css' };

/** A web server that knows nothing of the client but the one rule: an unknown address gets the start page. */
async function serveFolder(folder: string, mount: string, edit: (text: string) => string) {
  const server = createServer((request, response) => {
    // The mount is cut off by its length: under '/h5/' a request for '/h5/home/shop' looks for
    // 'home/shop'.
    const path = new URL(request.url!, 'http://localhost').pathname.slice(mount.length);
    const send = async (file: string) => {
      // Reading comes before the header, so a failed read leaves the response unused for the start
      // page.
      const text = await readFile(join(folder, file), 'utf8');
      response.writeHead(200, { 'Content-Type': TYPES[extname(file)] ?? 'text/plain' }).end(edit(text));
    };
    // The bare mount leaves an empty path, which names the folder itself; reading that fails too
    // and gives index.html.
    void send(path).catch(() => send('index.html'));
  });
  // Port 0 lets the system choose a free port, known only once the server listens.
  await new Promise<void>((done) => server.listen(0, done));
  const { port } = server.address() as AddressInfo;
  return { address: `http://localhost:${port}${mount}`, close: () => server.close() };
}

for (const mount of ['/h5/', '/']) {
  test(`the built web variant works on any web server at ${mount}`, async ({ page, platform }) => {
    const { host } = new URL(platform.origin);
    // The dot in both patterns stops at a line end, so the rest of that line is replaced and a
    // file without these settings passes unchanged.
    const site = await serveFolder(join(platform.options.built!, 'h5'), mount, (text) =>
      text
        .replace('<base href="/h5/">', `<base href="${mount}">`)
        .replace(/ serviceHost: .*/, ` serviceHost: '${host}/{service}',`)
        .replace(/ orderedHost: .*/, ` orderedHost: '${host}/{service}/{ordercode}',`),
    );

    await page.goto(site.address);
    await page.getByRole('button', { name: '账户密码登录' }).tap();
    await page.getByRole('textbox', { name: '登录账号' }).fill('linhe');
    await page.getByRole('button', { name: '下一步' }).tap();
    await page.getByLabel('已阅读并同意').check();
    await page.getByRole('textbox', { name: '密码', exact: true }).fill(SAMPLE_PASSWORD);
    await page.getByRole('button', { name: '登录', exact: true }).tap();
    await expect(page).toHaveURL(`${site.address}home/shop`);
    await page.getByText('山海样例置业有限公司').first().tap();
    await expect(page.getByText('浏览:')).toBeVisible();
    await page.reload();
    await expect(page.getByText('浏览:')).toBeVisible();
    site.close();
  });
}
