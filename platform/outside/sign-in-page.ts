/*
 * Renders the consent page as plain links, one for each account and a last one to refuse, so the
 * caller's addresses alone decide what a choice does.
 */
import { html } from 'hono/html';
import type { OutsideType } from '../world/accounts';
import { page } from './page';

export interface SignInChoice {
  name: string;
  /**
   * Changes only the caption under the name; the link works the same.
   */
  isBound: boolean;
  address: string;
}

/** Where WeChat or WeCom asks whether the client may know who you are. */
export function signInPage(type: OutsideType, choices: SignInChoice[], refuseAddress: string) {
  // Any type but WX reads as 企业微信.
  const name = type === 'WX' ? '微信' : '企业微信';
  return page(
    `${name}登录`,
    html`<h1>${name}登录</h1>
      <p>材驿通申请获得你的昵称和头像。请选择登录的账户：</p>
      ${choices.map(
        (choice) =>
          html`<a class="choice" href="${choice.address}">
            <img src="/outside/photo?name=${encodeURIComponent(choice.name)}" alt="" />
            <span>${choice.name}<span class="quiet">${choice.isBound ? '已绑定材驿通账户' : '尚未绑定'}</span></span>
          </a>`,
      )}
      <p style="margin-top: 24px"><a href="${refuseAddress}">拒绝</a></p>`,
  );
}
