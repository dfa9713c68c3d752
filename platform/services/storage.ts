import { KEY_HOLDERS } from '../access';
import { MIME } from '../../src/device/phone/mime';
import { originOf } from '../account/login';
import { documentStore } from '../documents/document-store';
import { fields, Refusal, service, uploadedFile } from '../service';

const refusal = (ErrorCode: string) => ({ ErrorCode, ErrorMessage: '存储服务拒绝了请求' });

/** The document storage service: it turns a token of an ERP into addresses, and keeps the bytes. */
export default service('storage', (app) => {
  app.post('/client/GetUploadPath', KEY_HOLDERS, async (c) => {
    const form = await fields(c);
    const store = documentStore(c);
    const [document] = store.redeemToken(form);
    if (!document || !form['attname']) return c.json(refusal('InvalidToken'));
    return c.json([{ Path: `${originOf(c)}/storage/upload`, Token: store.addresses.issue(document) }]);
  });

  app.post('/client/GetDownloadPath', KEY_HOLDERS, async (c) => {
    const store = documentStore(c);
    const documents = store.redeemToken(await fields(c)).filter((one) => store.read(one));
    if (documents.length === 0) return c.json(refusal('InvalidToken'));
    // Some readers know a file's kind by the end of its address alone.
    const pathOf = (key: string, name: string) => `${originOf(c)}/storage/files/${key}/${encodeURIComponent(name)}`;
    return c.json(documents.map((one) => ({ Path: pathOf(store.addresses.issue(one), one.FileName) })));
  });

  app.post('/upload', KEY_HOLDERS, async (c) => {
    const file = await uploadedFile(c);
    const document = documentStore(c).addresses.claim((await fields(c))['token']);
    if (!document) return c.json(refusal('InvalidToken'));
    const isTaken = file.size > 0 && documentStore(c).put(document, new Uint8Array(await file.arrayBuffer()));
    return isTaken ? c.text('ok') : c.json(refusal('InvalidFile'));
  });

  app.get('/files/:key/:name', KEY_HOLDERS, (c) => {
    const document = documentStore(c).addresses.look(c.req.param('key'));
    const content = document && documentStore(c).read(document);
    if (!content) throw new Refusal(404, '文件地址已失效');
    // A printed contract is still the page that was printed. It shows, and can do nothing.
    if (content[0] === '<'.charCodeAt(0) && /\.pdf$/i.test(document.FileName)) {
      return c.body(content, 200, {
        'Content-Type': 'text/html; charset=utf-8',
        'Content-Security-Policy': "sandbox; default-src 'none'; style-src 'unsafe-inline'",
      });
    }
    const type = MIME[/\.\w+$/.exec(c.req.param('name').toLowerCase())?.[0] ?? ''] ?? 'application/octet-stream';
    return c.body(content, 200, {
      'Content-Type': type.startsWith('text/') ? `${type}; charset=utf-8` : type,
      'X-Content-Type-Options': 'nosniff',
      // What a user has uploaded must not run as a page of the platform.
      'Content-Disposition': /html|xml$|script/.test(type) ? 'attachment' : 'inline',
    });
  });
});
