import { Directive, type Signal, signal } from '@angular/core';
import { FormControl, FormRecord, ReactiveFormsModule } from '@angular/forms';
import { ports } from '../../core/ports';
import { DetailPageBase } from '../../framework/detail-page-base';
import { OFFLINE } from '../../framework/form-page';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { TelephoneComponent } from '../../framework/telephone/telephone.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { LoginManager } from '../login-manager';
import { isAnswerLost, messageOf, type TextReply } from '../login-reply';
import { SmsCodeComponent } from '../sms-code/sms-code.component';

const LEAST_LENGTH = 6;

/** What the template of both screens is made of. */
export const FORM_PARTS = [
  PageHeaderComponent,
  ReactiveFormsModule,
  SmsCodeComponent,
  TelephoneComponent,
  TouchClickDirective,
];

/** A text that the user has to type. */
export interface PasswordField {
  name: string;
  label: string;
  placeholder: string;
  maxlength: number;
  type: 'password' | 'tel' | 'text';
  autocomplete: string;
}

const password = { type: 'password', maxlength: 16 } as const;

export const OLD_PASSWORD: PasswordField = {
  ...password,
  name: 'oldPassword',
  label: '原始密码',
  placeholder: '原始密码(必填)',
  autocomplete: 'current-password',
};

export const NEW_PASSWORD: PasswordField[] = [
  { ...password, name: 'newPassword', label: '新密码', placeholder: '新密码(必填)', autocomplete: 'new-password' },
  {
    ...password,
    name: 'confirmPassword',
    label: '确认密码',
    placeholder: '再次输入新密码(必填)',
    autocomplete: 'new-password',
  },
];

export const toForm = (fields: PasswordField[]) =>
  new FormRecord(Object.fromEntries(fields.map(({ name }) => [name, new FormControl('', { nonNullable: true })])));

/** A form for a new login password, with what proves the user above it. */
@Directive()
export abstract class ChangePwdBase extends DetailPageBase {
  protected abstract readonly fields: PasswordField[];
  protected abstract readonly myForm: ReturnType<typeof toForm>;
  /** The number that gets the code, where a code proves the user. */
  protected readonly mobile: Signal<string> = signal('');
  protected readonly servicePhone: string | null = null;
  private isSaving = false;
  private isUncertain = false;

  constructor() {
    super('resetpasswords');
  }

  protected abstract change(values: Record<string, string>): Promise<TextReply>;

  /** Names the first thing to correct, or sends the change. True when the password is changed. */
  protected async onSave(): Promise<boolean> {
    if (this.isSaving) return false;
    const values = Object.fromEntries(
      Object.entries(this.myForm.getRawValue()).map(([name, value]) => [name, value.trim()]),
    );
    const problem = this.findProblem(values);
    if (problem) {
      ui.alert(problem.message, () => this.el.nativeElement.querySelector<HTMLElement>(`#${problem.field}`)?.focus());
      return false;
    }
    if (ports.device()?.IsNetWorkOnline === false) {
      ui.alert(OFFLINE);
      return false;
    }
    this.isSaving = true;
    this.blurActiveElement();
    const reply = await ui.busy(this.change(values));
    if (reply === 'ok') ui.toast('密码修改成功，请牢记您的新密码');
    else await ui.busy(this.explain(reply));
    this.isSaving = false;
    return reply === 'ok';
  }

  /** After a lost answer the new password may hold already, which the next try is refused for. */
  private async explain(reply: TextReply): Promise<void> {
    if (isAnswerLost(reply)) {
      this.isUncertain = true;
      ui.alert('网络无响应，密码可能已经修改。请再试一次，以确认结果');
    } else if (!this.isUncertain) {
      this.tell(messageOf(reply));
    } else if ((await LoginManager.Instance.checkAfterRefusal()) || LoginManager.Instance.getIsLocalLogin()) {
      this.tell(`${messageOf(reply)}。上一次修改可能已经生效，下次请先用新密码登录`);
    }
  }

  private findProblem(values: Record<string, string>): { field: string; message: string } | null {
    const { oldPassword, newPassword, confirmPassword } = values;
    const empty = this.fields.find(({ name }) => !values[name]);
    if (empty) return { field: empty.name, message: `必须填写${empty.label}` };
    if (newPassword.length < LEAST_LENGTH) return { field: 'newPassword', message: '密码应当为6-16位任意字符' };
    if (newPassword === oldPassword) return { field: 'newPassword', message: '新密码不应与原始密码一样' };
    if (newPassword !== confirmPassword) return { field: 'confirmPassword', message: '确认密码应当与新密码一致' };
    return null;
  }
}
