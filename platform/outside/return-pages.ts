import { html } from 'hono/html';
import { page } from './page';

const scriptPage = (title: string, script: string) =>
  page(
    title,
    html`<p>${title}，请稍候...</p>
      <script src="/outside/scripts/${script}"></script>`,
  );

/** WeChat's sign-in returns here. */
export const wechatCallbackPage = () => scriptPage('正在返回材驿通', 'wechat-callback.js');

/** Where WeCom's sign-in is noted before a screen opens. */
export const weComInitPage = () => scriptPage('正在准备企业微信', 'wecom-init.js');
