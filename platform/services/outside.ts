/*
 * Serves pages that need no login: fixed texts, a web login, a file viewer, avatars and page
 * scripts. Addresses handed in by the query or form go through needWebAddress before a page or
 * redirect uses them. The login returns the browser to such an address with a login URL attached,
 * and preview offers the same viewer under the mobile service.
 */
import { readFile } from 'node:fs/promises';
import { html } from 'hono/html';
import { EVERYBODY } from '../access';
import { accounts } from '../account/account-book';
import { avatar } from '../account/avatar';
import { loginUrl } from '../account/login';
import { page } from '../outside/page';
import { TEXTS } from '../outside/texts';
import { viewerPage } from '../outside/viewer-page';
import { webLoginPage } from '../outside/web-login-page';
import { needWebAddress } from '../outside/web-address';
import { fields, Refusal, service } from '../service';

const outside = service('outside', (app) => {
  for (const [path, { title, sections }] of Object.entries(TEXTS)) {
    // Built once at registration and reused for every request to this path.
    const text = sections.map(
      ([heading, paragraph]) =>
        html`<h2>${heading}</h2>
          <p>${paragraph}</p>`,
    );
    app.get(path, EVERYBODY, (c) =>
      c.html(
        page(
          title,
          html`<h1>${title}</h1>
            <p class="quiet">示例文本</p>
            ${text}`,
        ),
      ),
    );
  }

  app.get('/login/autologin', EVERYBODY, (c) => c.html(webLoginPage(needWebAddress(c.req.query('authback')))));
  app.post('/login/autologin', EVERYBODY, async (c) => {
    const { authback, name = '', password = '' } = await fields(c);
    const address = new URL(needWebAddress(authback));
    const account = accounts(c).withPassword(name, password);
    // The form comes back with address and name filled in; only the password has to be typed
    // again.
    if (!account) return c.html(webLoginPage(authback, name, '用户名或密码错误'));
    // set keeps the other parameters and replaces an earlier sso: an address ending in ?a=1 goes
    // on with &sso= and the encoded login URL.
    address.searchParams.set('sso', loginUrl(c, { judge: () => account }));
    return c.redirect(address.href);
  });

  app.get('/viewer', EVERYBODY, (c) => c.html(viewerPage(needWebAddress(c.req.query('src')))));
  app.get('/photo', EVERYBODY, (c) =>
    c.body(avatar(c.req.query('name') ?? ''), 200, { 'Content-Type': 'image/svg+xml' }),
  );

  app.get('/scripts/:name', EVERYBODY, async (c) => {
    const name = c.req.param('name');
    // The name becomes part of a file path, so it must be a single plain file name: page.js
    // passes, a/b.js and ../b.js get a 404.
    if (!/^[\w-]+\.js$/.test(name)) throw new Refusal(404, '没有这个脚本');
    const script = await readFile(new URL(`../outside/scripts/${name}`, import.meta.url), 'utf8');
    return c.body(script, 200, { 'Content-Type': 'text/javascript; charset=utf-8' });
  });
});

const preview = service('mobile', (app) => {
  app.get('/WeCom/PreviewPage.html', EVERYBODY, (c) => c.html(viewerPage(needWebAddress(c.req.query('url')))));
});

export default [outside, preview];
