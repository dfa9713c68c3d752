/*
 * Holds what the password screens have in common: the descriptions of their fields, the form made
 * from them, and the check and sending of a new password. A subclass supplies the fields, the form
 * and the request itself. The check works on trimmed texts, and one search for the first problem
 * gives both the message and the field to focus. The reply to the request is then turned into one
 * of three results: done, lost or refused.
 */
import { Directive, type Signal, signal } from '@angular/core';
import { FormControl, FormRecord, ReactiveFormsModule } from '@angular/forms';
import { Response } from '../../core/response';
import { FormFrameComponent } from '../../framework/form-frame/form-frame.component';
import { FormPage, type SaveReply } from '../../framework/form-page';
import { TelephoneComponent } from '../../framework/telephone/telephone.component';
import { ui } from '../../framework/ui/ui';
import { isAnswerLost, messageOf, type TextReply } from '../login-reply';
import { SmsCodeComponent } from '../sms-code/sms-code.component';

const LEAST_LENGTH = 6;

/** What the template of both screens is made of. */
export const FORM_PARTS = [FormFrameComponent, ReactiveFormsModule, SmsCodeComponent, TelephoneComponent];

/** A text that the user has to type. */
export interface PasswordField {
  name: string;
  label: string;
  placeholder: string;
  maxlength: number;
  type: 'password' | 'tel' | 'text';
  autocomplete: string;
}

type Texts = Record<string, string>;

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

/**
 * Keyed by field name, which the check reads again. Being non-nullable, a control goes back to an
 * empty text and not to null on a reset, so trimming needs no guard.
 */
export const toForm = (fields: PasswordField[]) =>
  new FormRecord(Object.fromEntries(fields.map(({ name }) => [name, new FormControl('', { nonNullable: true })])));

/** A form for a new login password, with what proves the user above it. */
@Directive()
export abstract class ChangePwdBase extends FormPage<object, Texts> {
  /**
   * Must match myForm and include newPassword and confirmPassword, whose values the check reads
   * without a guard. Their order decides which empty one is named first.
   */
  protected abstract readonly fields: PasswordField[];
  protected abstract readonly myForm: ReturnType<typeof toForm>;
  /** The number that gets the code, where a code proves the user. */
  protected readonly mobile: Signal<string> = signal('');
  protected readonly servicePhone: string | null = null;
  protected override readonly savedText = '密码修改成功，请牢记您的新密码';
  protected override readonly failedText = '';
  protected override readonly againText = '';
  protected override readonly lostText = '网络无响应，密码可能已经修改。请再试一次，以确认结果';

  constructor() {
    super('resetpasswords');
  }

  protected abstract change(values: Texts): Promise<TextReply>;

  protected override getContent(): Texts {
    return Object.fromEntries(Object.entries(this.myForm.getRawValue()).map(([name, value]) => [name, value.trim()]));
  }

  protected override check(): string {
    return this.findProblem()?.message ?? '';
  }

  protected override tellObjection(text: string): void {
    const field = this.findProblem()?.field;
    ui.alert(text, () => this.el.nativeElement.querySelector<HTMLElement>(`#${field}`)?.focus());
  }

  protected override async send(values: Texts): Promise<SaveReply> {
    const reply = await this.change(values);
    if (reply === 'ok') return {};
    // No answer is not a refusal: the password may be changed already, so null is returned in
    // place of an error.
    if (isAnswerLost(reply)) return null;
    // After such a lost attempt the old password may no longer hold, and this refusal may be the
    // result of it.
    const hint = this.life.isPerhapsDone ? '。上一次修改可能已经生效，下次请先用新密码登录' : '';
    return new Response('修改密码').error(messageOf(reply) + hint);
  }

  private findProblem(): { field: string; message: string } | null {
    const values = this.getContent();
    const { oldPassword, newPassword, confirmPassword } = values;
    const empty = this.fields.find(({ name }) => !values[name]);
    if (empty) return { field: empty.name, message: `必须填写${empty.label}` };
    if (newPassword.length < LEAST_LENGTH) return { field: 'newPassword', message: '密码应当为6-16位任意字符' };
    // A screen without an old password has undefined here, which equals no typed text.
    if (newPassword === oldPassword) return { field: 'newPassword', message: '新密码不应与原始密码一样' };
    if (newPassword !== confirmPassword) return { field: 'confirmPassword', message: '确认密码应当与新密码一致' };
    return null;
  }
}
