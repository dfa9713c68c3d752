import { Directive } from '@angular/core';
import { DetailPageBase } from '../framework/detail-page-base';
import { ui } from '../framework/ui/ui';
import { messageOf, type TextReply } from './login-reply';

const LEAST_LENGTH = 6;

export interface PasswordRule {
  /** Id of the field that the user has to correct. */
  field: string;
  isBroken: boolean;
  message: string;
}

/** A form for a new login password. What proves the user differs. */
@Directive()
export abstract class ChangePwdBase extends DetailPageBase {
  private isSaving = false;

  constructor() {
    super('resetpasswords');
  }

  protected getLengthRule(newPassword: string): PasswordRule {
    const isBroken = newPassword.length < LEAST_LENGTH;
    return { field: 'newPassword', isBroken, message: '密码应当为6-16位任意字符' };
  }

  /** Names the first broken rule, or sends the change. True when the password is changed. */
  protected async save(rules: PasswordRule[], send: () => Promise<TextReply>): Promise<boolean> {
    const broken = rules.find((rule) => rule.isBroken);
    if (broken) {
      ui.alert(broken.message, () => this.el.nativeElement.querySelector<HTMLElement>(`#${broken.field}`)?.focus());
      return false;
    }
    if (this.isSaving) return false;
    this.isSaving = true;
    this.blurActiveElement();
    ui.showIndicator(6000);
    const reply = await send();
    ui.hideIndicator();
    this.isSaving = false;
    if (reply === 'ok') ui.toast('密码修改成功，请牢记您的新密码');
    else ui.alert(messageOf(reply));
    return reply === 'ok';
  }
}
