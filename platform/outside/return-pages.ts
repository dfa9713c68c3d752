import type { Hono } from 'hono';
import { html } from 'hono/html';
import type { ServiceEnv } from '../service';
import { page } from './page';

const scriptPage = (title: string, script: string) =>
  page(
    title,
    html`<p>${title}，请稍候...</p>
      <script src="/outside/scripts/${script}"></script>`,
  );

/** Pages of other makers that stand at the client's own address: the sign-ins of WeChat and WeCom return to them. */
export function serveReturnPages(app: Hono<ServiceEnv>): void {
  app.get('/h5/wechatauthcallback', (c) => c.html(scriptPage('正在返回材驿通', 'wechat-callback.js')));
  app.get('/h5/wecomplugininit/:version', (c) => c.html(scriptPage('正在准备企业微信', 'wecom-init.js')));
}
