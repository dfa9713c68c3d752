import { html } from 'hono/html';
import { page } from './page';

/** The login page of the web variant: it leads back to `authback` with the address that completes the login. */
export const webLoginPage = (authback: string, name = '', error = '') =>
  page(
    '登录材驿通',
    html`<h1>登录材驿通</h1>
      <p class="quiet">登录后自动返回原页面</p>
      <form method="post">
        <input type="hidden" name="authback" value="${authback}" />
        <label>账号或手机号<input name="name" value="${name}" autocomplete="username" required /></label>
        <label>密码<input name="password" type="password" autocomplete="current-password" required /></label>
        ${error && html`<p class="error" role="alert">${error}</p>`}
        <button>登录</button>
      </form>`,
  );
