import { Component, DestroyRef, inject } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { SystemConfig } from '../../core/system-config';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { TelephoneComponent } from '../../framework/telephone/telephone.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ChangePwdBase } from '../change-pwd-base';
import { LoginApi } from '../login-api';

/** The user reads that it worked before the screen goes. */
const LEAVE_DELAY = 700;

/** Sets a new password for a user who knows the old one. */
@Component({
  selector: 'app-user-changepwdbyold',
  imports: [PageHeaderComponent, ReactiveFormsModule, TelephoneComponent, TouchClickDirective],
  templateUrl: './user-change-pwd-by-old.component.html',
  styles: '.form-row > label { flex-basis: 3.2rem }',
})
export class UserChangePwdByOldComponent extends ChangePwdBase {
  protected readonly servicePhone = SystemConfig.servicePhone;
  protected readonly myForm = new FormGroup({
    oldPassword: new FormControl('', { nonNullable: true }),
    newPassword: new FormControl('', { nonNullable: true }),
    confirmPassword: new FormControl('', { nonNullable: true }),
  });
  private leaveTimer = 0;

  constructor() {
    super();
    inject(DestroyRef).onDestroy(() => clearTimeout(this.leaveTimer));
  }

  protected async onSave(): Promise<void> {
    const form = this.myForm.getRawValue();
    const oldPassword = form.oldPassword.trim();
    const newPassword = form.newPassword.trim();
    const confirmPassword = form.confirmPassword.trim();
    const isChanged = await this.save(
      [
        { field: 'oldPassword', isBroken: !oldPassword, message: '必须填写原始密码' },
        { field: 'newPassword', isBroken: !newPassword, message: '必须填写新密码' },
        { field: 'confirmPassword', isBroken: !confirmPassword, message: '必须填写确认密码' },
        this.getLengthRule(newPassword),
        { field: 'newPassword', isBroken: newPassword === oldPassword, message: '新密码不应与原始密码一样' },
        { field: 'confirmPassword', isBroken: newPassword !== confirmPassword, message: '确认密码应当与新密码一致' },
      ],
      () => LoginApi.Instance.changPWDByOld(oldPassword, newPassword),
    );
    if (isChanged) this.leaveTimer = window.setTimeout(() => this.onGoBack(), LEAVE_DELAY);
  }
}
