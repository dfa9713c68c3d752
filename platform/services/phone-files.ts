import { EVERYBODY } from '../access';
import { Refusal, service, state } from '../service';

interface StoredFile {
  content: ArrayBuffer;
  type: string;
}

const files = state(() => new Map<string, StoredFile>());

/** Where the shell opens updated web files, on Android and on iOS. What no update has replaced is the built client's. */
const UPDATED_CLIENT = /^(data|cache)\/caiyitong\/www\//;

const TYPES: Record<string, string> = {
  html: 'text/html; charset=utf-8',
  js: 'text/javascript; charset=utf-8',
  css: 'text/css; charset=utf-8',
  json: 'application/json',
};

/** The files of the phone that the stand-in plays. They live here because the browser can only open addresses. */
export default service('phone', (app) => {
  app.get('/files/:path{.+}', EVERYBODY, async (c) => {
    const path = c.req.param('path');
    const file = files(c).get(path);
    if (file) {
      const type = TYPES[path.split('.').pop() ?? ''] ?? (file.type || 'application/octet-stream');
      return c.body(file.content, 200, { 'Content-Type': type, 'Cache-Control': 'no-store' });
    }
    // The file system asks whether there is such a file, and "no" is a fine answer.
    if (c.req.query('stored') !== undefined) return c.body(null, 204);
    if (!UPDATED_CLIENT.test(path)) throw new Refusal(404, `手机中没有这个文件：${path}`);
    const shell = path.startsWith('cache/') ? 'ios' : 'android';
    const built = `${c.get('platform').origin}/app/${path.replace(UPDATED_CLIENT, '')}?shell=${shell}`;
    const reply = await fetch(built, { headers: { Cookie: `shell=${shell}`, 'Accept-Encoding': 'identity' } });
    if (!reply.headers.get('content-type')?.startsWith('text/html')) return new Response(reply.body, reply);
    // The page is told where its scripts lie, and here they lie elsewhere.
    const folder = `/phone/files/${UPDATED_CLIENT.exec(path)![0]}mobileh5ui/`;
    return c.html((await reply.text()).replace('<base href="/app/mobileh5ui/"', `<base href="${folder}"`));
  });
  app.put('/files/:path{.+}', EVERYBODY, async (c) => {
    const content = await c.req.arrayBuffer();
    files(c).set(c.req.param('path'), { content, type: c.req.header('content-type') ?? '' });
    return c.body(null, 204);
  });
  app.delete('/files/:path{.+}', EVERYBODY, (c) => {
    files(c).delete(c.req.param('path'));
    return c.body(null, 204);
  });
});
