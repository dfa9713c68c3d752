import { Component, input } from '@angular/core';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { ports } from '../../core/ports';
import { SystemConfig } from '../../core/system-config';
import { ui } from '../../framework/ui/ui';
import { AgreementLinksComponent } from '../agreement-links/agreement-links.component';

/** Without both addresses there is nothing to agree to. */
const isShowUserProtoco = Boolean(SystemConfig.userProtocoUrl && SystemConfig.userAgreementUrl);

/** The ticks under a login or registration form: the agreement, and the outside account to bind. */
@Component({
  selector: 'app-login-options',
  imports: [AgreementLinksComponent, ReactiveFormsModule],
  template: `
    @if (isShowUserProtoco) {
      <div>
        <input id="isAgreement" type="checkbox" [formControl]="isAgreement()" />
        <span><label for="isAgreement">已阅读并同意</label><app-agreement-links /></span>
      </div>
    }
    @if (thirdPartName(); as name) {
      <div>
        <input id="bindWeChat" type="checkbox" [formControl]="bindWeChat()" />
        <label for="bindWeChat">绑定{{ name }}账户,下次自动登录</label>
      </div>
    }
  `,
  styles: `
    div {
      display: flex;
      align-items: center;
      gap: 0.4rem;
      min-height: 52px;
      font-size: 0.7rem;
      line-height: 1.8;
    }

    label {
      padding-block: 0.6rem;
    }
  `,
})
export class LoginOptionsComponent {
  readonly isAgreement = input.required<FormControl<boolean>>();
  readonly bindWeChat = input.required<FormControl<boolean>>();
  /** Kind of the outside account, none when there is none to bind. */
  readonly thirdPartName = input<string | null>(null);
  protected readonly isShowUserProtoco = isShowUserProtoco;
}

/** Lets nobody on who hasn't ticked the agreement. Who has gets the device set up first. */
export async function checkIsAgreeUserAgreement(isTicked: boolean, onAgreed?: () => void): Promise<boolean> {
  if (isShowUserProtoco && !isTicked) {
    ui.alert('请阅读并同意《用户协议》和《隐私协议》');
    return false;
  }
  onAgreed?.();
  await ports.initAppAfterAgreeUserAgreement();
  return true;
}
