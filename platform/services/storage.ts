import { MIME } from '../../src/device/phone/mime';
import { originOf } from '../account/login';
import { documentStore } from '../documents/document-store';
import { fields, Refusal, service, uploadedFile } from '../service';

const refusal = (ErrorCode: string) => ({ ErrorCode, ErrorMessage: '存储服务拒绝了请求' });

/** The document storage service: it turns a token of an ERP into addresses, and keeps the bytes. */
export default service('storage', (app) => {
  app.post('/client/GetUploadPath', async (c) => {
    const form = await fields(c);
    const [document] = documentStore(c).redeemToken('upload', form);
    if (!document || !form['attname']) return c.json(refusal('InvalidToken'));
    const Token = documentStore(c).addresses.issue({ purpose: 'upload', document });
    return c.json([{ Path: `${originOf(c)}/storage/upload`, Token }]);
  });

  app.post('/client/GetDownloadPath', async (c) => {
    const documents = documentStore(c).redeemToken('download', await fields(c));
    if (documents.length === 0) return c.json(refusal('InvalidToken'));
    return c.json(
      documents.map((document) => {
        const key = documentStore(c).addresses.issue({ purpose: 'download', document });
        // Some readers know a file's kind by the end of its address alone.
        return { Path: `${originOf(c)}/storage/files/${key}/${encodeURIComponent(document.fileName)}` };
      }),
    );
  });

  app.post('/upload', async (c) => {
    const file = await uploadedFile(c);
    const address = documentStore(c).addresses.claim((await fields(c))['token']);
    if (address?.purpose !== 'upload') return c.json(refusal('InvalidToken'));
    if (file.size === 0) return c.json(refusal('EmptyFile'));
    address.document.content = new Uint8Array(await file.arrayBuffer());
    return c.text('ok');
  });

  app.get('/files/:key/:name', (c) => {
    const address = documentStore(c).addresses.look(c.req.param('key'));
    const content = address?.purpose === 'download' && address.document.content;
    if (!content) throw new Refusal(404, '文件地址已失效');
    const type = MIME[/\.\w+$/.exec(c.req.param('name').toLowerCase())?.[0] ?? ''] ?? 'application/octet-stream';
    const isPage = /html|xml$|script/.test(type);
    return c.body(content, 200, {
      'Content-Type': type.startsWith('text/') ? `${type}; charset=utf-8` : type,
      'X-Content-Type-Options': 'nosniff',
      // What a user has uploaded must not run as a page of the platform.
      'Content-Disposition': isPage ? 'attachment' : 'inline',
    });
  });
});
