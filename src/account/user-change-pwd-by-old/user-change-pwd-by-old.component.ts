/*
 * Asks for the old password ahead of the shared new-password fields and sends both to LoginApi.
 * Leaving is delayed by a timer, which the component owns and clears when it is destroyed.
 */
import { Component, DestroyRef, inject } from '@angular/core';
import { SystemConfig } from '../../core/system-config';
import { ChangePwdBase, FORM_PARTS, NEW_PASSWORD, OLD_PASSWORD, toForm } from '../change-pwd/change-pwd-base';
import { LoginApi } from '../login-api';

/** The user reads that it worked before the screen goes. */
const LEAVE_DELAY = 700;

/** Sets a new password for a user who knows the old one. */
@Component({
  selector: 'app-user-changepwdbyold',
  imports: FORM_PARTS,
  templateUrl: '../change-pwd/change-pwd.html',
  styleUrl: '../change-pwd/change-pwd.css',
})
export class UserChangePwdByOldComponent extends ChangePwdBase {
  protected readonly fields = [OLD_PASSWORD, ...NEW_PASSWORD];
  protected readonly myForm = toForm(this.fields);
  protected override readonly servicePhone = SystemConfig.servicePhone;
  private leaveTimer = 0;

  constructor() {
    super();
    // If the user goes away by himself within the 700 ms, the pending onGoBack must not run as
    // well and navigate a second time. Before leave has run the id is 0, which clearTimeout
    // ignores.
    inject(DestroyRef).onDestroy(() => clearTimeout(this.leaveTimer));
  }

  protected override change({ oldPassword, newPassword }: Record<string, string>) {
    return LoginApi.Instance.changPWDByOld(oldPassword, newPassword);
  }

  protected override leave(): void {
    this.leaveTimer = window.setTimeout(() => this.onGoBack(), LEAVE_DELAY);
  }
}
