import { Component } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ChangePwdBase } from '../change-pwd-base';
import { LoginApi } from '../login-api';
import { SmsCodeComponent } from '../sms-code/sms-code.component';

/** Sets a new password for a user who holds the phone of the account. */
@Component({
  selector: 'app-user-changepwdbymobiles',
  imports: [PageHeaderComponent, ReactiveFormsModule, SmsCodeComponent, TouchClickDirective],
  templateUrl: './user-change-pwd-by-mobile.component.html',
  styles: `
    .form-row > label {
      flex-basis: 3.2rem;
    }

    app-sms-code {
      margin-inline-start: auto;
    }
  `,
})
export class UserChangePwdByMobileComponent extends ChangePwdBase {
  protected readonly myForm = new FormGroup({
    mobile: new FormControl('', { nonNullable: true }),
    vcode: new FormControl('', { nonNullable: true }),
    newPassword: new FormControl('', { nonNullable: true }),
    confirmPassword: new FormControl('', { nonNullable: true }),
  });
  protected readonly mobile = toSignal(this.myForm.controls.mobile.valueChanges, { initialValue: '' });

  constructor() {
    super();
    this.route.paramMap
      .pipe(takeUntilDestroyed())
      .subscribe((params) => this.myForm.controls.mobile.setValue(this.appService.getParamValue(params.get('mobile'))));
  }

  protected onSave(): Promise<boolean> {
    const form = this.myForm.getRawValue();
    const mobile = form.mobile.trim();
    const vcode = form.vcode.trim();
    const newPassword = form.newPassword.trim();
    const confirmPassword = form.confirmPassword.trim();
    return this.save(
      [
        { field: 'mobile', isBroken: !mobile, message: '必须填写手机号' },
        { field: 'vcode', isBroken: !vcode, message: '必须填写验证码' },
        { field: 'newPassword', isBroken: !newPassword, message: '必须填写新密码' },
        { field: 'confirmPassword', isBroken: !confirmPassword, message: '必须填写确认密码' },
        this.getLengthRule(newPassword),
        { field: 'confirmPassword', isBroken: newPassword !== confirmPassword, message: '确认密码应当与新密码一致' },
      ],
      () => LoginApi.Instance.changPWDByMobile(mobile, vcode, newPassword),
    );
  }
}
