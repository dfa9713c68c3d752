import { randomBytes } from 'node:crypto';
import { EVERYBODY, USERS } from '../access';
import type { Row } from '../erp/query';
import { sharedPage } from '../outside/shared-page';
import { fields, mobileData, mobileRefusal, readJson, Refusal, service, state } from '../service';

interface TempUrl {
  IsPermanent?: boolean;
  SharedUserUNID: number;
  TempUrlType: string;
  /** The app path of the shared page. */
  TempFullUrl: string;
  /** JSON text. */
  LimitConfig: string;
}

const links = state(() => new Map<string, TempUrl>());

export default service('mobile', (app) => {
  app.post('/api/TempUrl/CreatePost', USERS, async (c) => {
    // The client encodes the text once more inside the form.
    const text = (await fields(c))['strTempUrlConfig'] ?? '';
    const config = readJson<TempUrl>(/%[\dA-F]{2}/i.test(text) ? decodeURIComponent(text) : text, 'strTempUrlConfig');
    if (!config?.TempUrlType || !config.TempFullUrl) return mobileRefusal(c, '缺少分享内容');
    const key = randomBytes(4).toString('hex');
    links(c).set(key, config);
    return mobileData(c, { TempFullUrl: `${new URL(c.req.url).origin}/mobile/t/${key}` });
  });

  app.get('/t/:key', EVERYBODY, (c) => {
    const link = links(c).get(c.req.param('key'));
    if (!link) throw new Refusal(404, '分享链接不存在或已失效');
    const { ShareData } = JSON.parse(link.LimitConfig || '{}') as { ShareData?: Row };
    if (ShareData) return c.html(sharedPage(ShareData));
    // The client puts the company's code behind the path of its screen.
    return c.redirect(`/h5/${link.TempFullUrl.replace(/^\/+|\/[^/]*$/g, '')}`);
  });
});
