/*
 * Sends a text-message code to the phone number in the `phone` input, with a captcha in between. A
 * click validates the number, awaits `check` and opens the captcha; its `ensure` event then starts
 * the request. From that event until the captcha's `timeout`, `isGettingVerifycode` swaps the
 * button for the captcha's countdown.
 */
import { Component, input, signal, viewChild } from '@angular/core';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { toPhoneNumber } from '../../utility/phone-number';
import { ImgValidCodeComponent } from '../img-valid-code/img-valid-code.component';
import { LoginApi, type ValidCodeCategory } from '../login-api';
import { messageOf } from '../login-reply';

/** What the platform calls the code of a text message, by its purpose. */
const SMS_TYPES: Record<ValidCodeCategory, number> = { Login: 1, Register: 3, Password: 4 };

/** "获取验证码" beside the field for the code: the captcha, the message, and the wait until the next one. */
@Component({
  selector: 'app-sms-code',
  imports: [ImgValidCodeComponent, TouchClickDirective],
  template: `
    @if (isGettingVerifycode()) {
      <span class="quiet number">|&nbsp;{{ captcha.verifycodeTime() }}s</span>
    } @else {
      <button type="button" touchclick (click)="onGetVerifycode()">|&nbsp;获取验证码</button>
    }
    <app-imgvalidcode
      #captcha
      [vcodeType]="purpose()"
      (ensure)="onEnsureVCode($event)"
      (timeout)="isGettingVerifycode.set(false)"
    />
  `,
  styles: `
    button,
    span {
      min-height: 44px;
      line-height: 44px;
      color: var(--accent);
    }

    span {
      color: var(--quiet);
    }
  `,
})
export class SmsCodeComponent {
  readonly purpose = input.required<ValidCodeCategory>();
  readonly phone = input.required<string>();
  /** May stop the request and tell the user why. */
  readonly check = input<(phone: string) => Promise<boolean>>(async () => true);

  protected readonly isGettingVerifycode = signal(false);
  private readonly captcha = viewChild.required(ImgValidCodeComponent);

  protected async onGetVerifycode(): Promise<void> {
    const phone = this.getPhone();
    if (!phone) return;
    if (await ui.busy(this.check()(phone))) await this.captcha().show();
  }

  protected async onEnsureVCode({ points, m }: { points: string; m: string }): Promise<void> {
    this.isGettingVerifycode.set(true);
    // Read anew, as the input may have changed while the captcha was open.
    const phone = this.getPhone();
    if (!phone) return;
    // The purpose picks the number to send: `Register`, for example, goes out as 3.
    const reply = await ui.busy(LoginApi.Instance.sendSMS(points, m, phone, SMS_TYPES[this.purpose()]));
    if (reply === 'ok') {
      ui.alert(`验证码已发送到:${phone}请注意查收`);
      return;
    }
    const message = messageOf(reply);
    // Recognised by its wording alone. With any other text the captcha opens again for another
    // try; here that would not help, as the number itself is refused.
    if (message.includes('相同手机号码且已被绑定')) {
      ui.alert('您填写的手机号已注册，请返回登录');
      return;
    }
    ui.alert(message);
    await this.captcha().show();
  }

  /**
   * Returns an empty string after telling the user, so callers only have to stop.
   */
  private getPhone(): string {
    const phone = toPhoneNumber(this.phone());
    if (!phone) ui.alert('请填写您的手机号码');
    return phone;
  }
}
