/*
 * Draws the title row of a login form from one input and the configured app name, and keeps no
 * state of its own.
 */
import { Component, input } from '@angular/core';
import { SystemConfig } from '../../core/system-config';
import type { ThirdPartAuthData } from '../third-part-auth/third-part-auth-data';

/** The greeting over a login form, with the outside account that the user came with. */
@Component({
  selector: 'app-login-header',
  template: `
    <div>
      <h1>您好，请登录！</h1>
      <p class="quiet">欢迎使用{{ appName }}</p>
    </div>
    @if (account()?.OirAuthData) {
      <figure>
        @if (account()?.UserPhoto; as photo) {
          <img [src]="photo" alt="" />
        }
        <figcaption>{{ account()?.NickName }}</figcaption>
      </figure>
    }
  `,
  styles: `
    :host {
      display: flex;
      justify-content: space-between;
      gap: 0.6rem;
      padding: 2.2rem 0 1.4rem;
    }

    h1 {
      font-size: 1.3rem;
      font-weight: 600;
    }

    p {
      margin: 0.2rem 0 0;
    }

    figure {
      flex: none;
      max-width: 5rem;
      margin: 0;
      font-size: 0.65rem;
      text-align: center;
      overflow-wrap: anywhere;
    }

    img {
      width: 2.4rem;
      height: 2.4rem;
      border-radius: 50%;
      object-fit: cover;
    }
  `,
})
export class LoginHeaderComponent {
  /**
   * OirAuthData decides whether the figure appears, so an account without it shows the greeting
   * alone, even if it has a name. With OirAuthData but no UserPhoto, the name stands without a
   * picture.
   */
  readonly account = input<ThirdPartAuthData | null>(null);
  protected readonly appName = SystemConfig.appName;
}
