/*
 * Puts a phone number and a code in front of the shared new-password fields and builds the form
 * from that list. A number in the route fills the phone field, and what is typed there feeds the
 * `mobile` signal. The change itself goes through LoginApi with the values picked by field name.
 */
import { Component } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ChangePwdBase, FORM_PARTS, NEW_PASSWORD, type PasswordField, toForm } from '../change-pwd/change-pwd-base';
import { LoginApi } from '../login-api';

const PHONE_AND_CODE: PasswordField[] = [
  {
    name: 'mobile',
    label: '手机号',
    placeholder: '请输入手机号(必填)',
    maxlength: 20,
    type: 'tel',
    autocomplete: 'tel',
  },
  {
    name: 'vcode',
    label: '验证码',
    placeholder: '请填写手机验证码(必填)',
    maxlength: 8,
    type: 'text',
    autocomplete: 'one-time-code',
  },
];

/** Sets a new password for a user who holds the phone of the account. */
@Component({
  selector: 'app-user-changepwdbymobiles',
  imports: FORM_PARTS,
  templateUrl: '../change-pwd/change-pwd.html',
  styleUrl: '../change-pwd/change-pwd.css',
})
export class UserChangePwdByMobileComponent extends ChangePwdBase {
  /**
   * These three initialisers depend on their order: the form is built from the list, and the
   * signal listens to a control of that form.
   */
  protected readonly fields = [...PHONE_AND_CODE, ...NEW_PASSWORD];
  protected readonly myForm = toForm(this.fields);
  protected override readonly mobile = toSignal(this.myForm.controls['mobile'].valueChanges, { initialValue: '' });

  constructor() {
    super();
    // The signal already listens by now, so a number patched in here reaches it too. The other
    // fields keep their values.
    this.route.paramMap
      .pipe(takeUntilDestroyed())
      .subscribe((params) => this.myForm.patchValue({ mobile: this.appService.getParamValue(params.get('mobile')) }));
  }

  /** He stays, and reads that it is done. */
  protected override leave(): void {}

  protected override change({ mobile, vcode, newPassword }: Record<string, string>) {
    return LoginApi.Instance.changPWDByMobile(mobile, vcode, newPassword);
  }
}
