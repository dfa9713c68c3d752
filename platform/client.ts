import type { Context, Hono } from 'hono';
import { getCookie, setCookie } from 'hono/cookie';
import { streamSSE } from 'hono/streaming';
import { randomUUID } from 'node:crypto';
import { mkdir, readFile, rename, stat, writeFile } from 'node:fs/promises';
import { basename, dirname, extname, join, normalize, sep } from 'node:path';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';
import { Refusal, type ServiceEnv } from './service';

type ClientContext = Context<ServiceEnv>;
type Variant = 'app' | 'h5';
export type Shell = 'android' | 'ios';

const ROOT = dirname(dirname(fileURLToPath(import.meta.url)));
const VARIANTS = join(ROOT, 'platform', 'variants');
/** Folders whose scripts of one name make up a variant's: the release, what the platform adds, what the variant adds. */
const CONFIG_FOLDERS = {
  app: [join(ROOT, 'www', 'mobileh5ui', 'config'), VARIANTS, join(VARIANTS, 'app')],
  h5: [join(ROOT, 'www', 'mobileh5ui', 'config'), join(ROOT, 'www', 'h5'), VARIANTS],
};
/** Where each variant has the application page's folder. The phone build keeps its start page one folder above. */
const PAGE_FOLDERS = { app: '/app/mobileh5ui/', h5: '/h5/' };

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.map': 'application/json',
  '.txt': 'text/plain; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
};
const COMPRESSIBLE = /text|javascript|json|svg/;
/** Names that the build makes from the content. */
const HASHED = /-[\w-]{8}\.(js|css)$/;

/** The two variants of the built client under /app/ and /h5/. */
export function serveClient(app: Hono<ServiceEnv>): void {
  app.get('/app', (c) => c.redirect('/app/'));
  app.get('/h5', (c) => c.redirect('/h5/'));
  // The web variant has no phone around it, though its page asks for the bridge.
  app.get('/phone-bridge.js', (c) => send(c, '', '.js'));

  app.on('GET', ['/app/', '/app/index.html'], async (c) => {
    const shell = c.req.query('shell') === 'ios' ? 'ios' : 'android';
    setCookie(c, 'shell', shell, { path: '/app', httpOnly: true, sameSite: 'Lax' });
    return send(c, await readBuilt(c, 'www/index.html'), '.html');
  });
  app.get('/app/phone-bridge.js', async (c) =>
    send(c, tellShell(shellOf(c)) + (await readBuilt(c, 'stand-in-bridge.js')), '.js'),
  );
  app.get('/platform/builds', (c) =>
    streamSSE(c, async (stream) => {
      const { openPages } = c.get('platform');
      const tell = () => void stream.writeSSE({ data: 'reload' });
      openPages.add(tell);
      await new Promise<void>((resolve) => stream.onAbort(resolve));
      openPages.delete(tell);
    }),
  );

  for (const [variant, folder] of Object.entries(PAGE_FOLDERS)) {
    app.get(`${folder}config/:name`, async (c) =>
      send(c, await readConfig(variant as Variant, c.req.param('name'), shellOf(c)), '.js'),
    );
    app.get(`/${variant}/*`, async (c) => {
      const path = decodePath(c.req.path);
      const isInFolder = path.startsWith(folder) && path !== folder && !path.endsWith('/index.html');
      const file = isInFolder ? await findFile(c, path.slice(folder.length)) : null;
      if (file) return sendFile(c, file);
      if (extname(path) in TYPES && extname(path) !== '.html') throw new Refusal(404, `没有这个文件：${path}`);
      return send(c, await applicationPage(c, folder), '.html');
    });
  }
}

/** Every address below a variant gets the same page, so the page is told where its scripts lie. */
async function applicationPage(c: ClientContext, folder: string): Promise<string> {
  const page = await readBuilt(c, 'www/mobileh5ui/index.html');
  const located = page.replace(/<base href="[^"]*"\s*\/?>/, `<base href="${folder}" />`);
  if (!c.get('platform').options.development) return located;
  return located.replace(
    '</body>',
    '<script>new EventSource("/platform/builds").onmessage = () => location.reload();</script></body>',
  );
}

/** The phone that the stand-in plays: chosen with /app/?shell=ios and kept for the pages that follow. */
const shellOf = (c: ClientContext): Shell => (getCookie(c, 'shell') === 'ios' ? 'ios' : 'android');
const tellShell = (shell: Shell): string => `var phoneSystem = '${shell}';\n`;

/** A released configuration script and what the platform and the variant add to it, as they are on disk right now. */
export async function readConfig(variant: Variant, name: string, shell: Shell): Promise<string> {
  if (!/^[\w-]+\.js$/.test(name)) throw new Refusal(404, `没有这个文件：${name}`);
  const texts = await Promise.all(
    CONFIG_FOLDERS[variant].map((folder) => readFile(join(folder, name), 'utf8').catch(() => null)),
  );
  const found = texts.filter((text) => text !== null);
  if (found.length === 0) throw new Refusal(404, `没有这个文件：${name}`);
  return (variant === 'app' ? tellShell(shell) : '') + found.join('\n');
}

/** A text of the built client as it is. */
export async function readBuilt(c: ClientContext, path: string): Promise<string> {
  const { built } = c.get('platform').options;
  const text = built && (await readFile(join(built, path), 'utf8').catch(() => null));
  if (typeof text !== 'string') throw new Refusal(503, '客户端尚未构建，请先运行 npm start 或 npm run build');
  return text;
}

function decodePath(path: string): string {
  try {
    return decodeURIComponent(path);
  } catch {
    throw new Refusal(400, '地址格式不正确');
  }
}

async function findFile(c: ClientContext, path: string): Promise<string | null> {
  const root = join(c.get('platform').options.built ?? '', 'www', 'mobileh5ui') + sep;
  const file = normalize(root + path);
  if (!file.startsWith(root) || path.includes('\0')) return null;
  const found = await stat(file).catch(() => null);
  return found?.isFile() ? file : null;
}

/** Pages and scripts that may differ at the next request. */
async function send(c: ClientContext, text: string, extension: string): Promise<Response> {
  return reply(c, Buffer.from(text), extension, 'no-store', (body, encoding) => compress(body, encoding, 5));
}

async function sendFile(c: ClientContext, file: string): Promise<Response> {
  const isHashed = HASHED.test(file);
  const { mtimeMs, size } = await stat(file);
  const tag = `W/"${size.toString(36)}-${Math.round(mtimeMs).toString(36)}"`;
  if (!isHashed && c.req.header('If-None-Match') === tag) return c.body(null, 304, { ETag: tag });
  c.header('ETag', tag);
  const caching = isHashed ? 'public, max-age=31536000, immutable' : 'no-cache';
  return reply(c, await readFile(file), extname(file), caching, (body, encoding) =>
    isHashed ? compressOnce(c, file, body, encoding) : compress(body, encoding, 5),
  );
}

type Encoding = 'br' | 'gzip';

async function reply(
  c: ClientContext,
  body: Buffer,
  extension: string,
  caching: string,
  shrink: (body: Buffer, encoding: Encoding) => Promise<Buffer>,
): Promise<Response> {
  const type = TYPES[extension.toLowerCase()] ?? 'application/octet-stream';
  const headers: Record<string, string> = { 'Content-Type': type, 'Cache-Control': caching, Vary: 'Accept-Encoding' };
  const accepted = c.req.header('Accept-Encoding') ?? '';
  const encoding = (['br', 'gzip'] as const).find((one) => accepted.includes(one));
  if (!encoding || body.length < 512 || !COMPRESSIBLE.test(type)) return c.body(new Uint8Array(body), 200, headers);
  return c.body(new Uint8Array(await shrink(body, encoding)), 200, { ...headers, 'Content-Encoding': encoding });
}

function compress(body: Buffer, encoding: Encoding, quality: number): Promise<Buffer> {
  if (encoding === 'gzip') return promisify(gzip)(body, { level: Math.min(quality, 9) });
  return promisify(brotliCompress)(body, { params: { [constants.BROTLI_PARAM_QUALITY]: quality } });
}

/** The best compression takes a second for the whole client, so it is done once for a build. */
async function compressOnce(c: ClientContext, file: string, body: Buffer, encoding: Encoding): Promise<Buffer> {
  const folder = join(c.get('platform').options.built ?? '', '.compressed');
  const kept = join(folder, `${basename(file)}.${encoding}`);
  const known = await readFile(kept).catch(() => null);
  if (known) return known;
  const compressed = await compress(body, encoding, 11);
  // Another platform may be doing the same: what stands under the final name is always whole.
  const draft = `${kept}.${randomUUID()}`;
  await mkdir(folder, { recursive: true });
  await writeFile(draft, compressed);
  await rename(draft, kept);
  return compressed;
}
