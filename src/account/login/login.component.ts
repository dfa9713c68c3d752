/*
 * Supplies the password variant of the submit flow inherited from LoginFormBase: the form, its
 * prompts and the call to LoginManager. Test settings, where enabled, are filled in during
 * construction; the last used account and the helper's start step follow after the first render.
 * The password box can switch between hidden and readable.
 */
import { afterNextRender, Component, signal } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { SystemConfig } from '../../core/system-config';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { AuthManager } from '../auth-manager';
import { LoginFormBase } from '../login-form-base';
import { LoginManager } from '../login-manager';
import { LoginFooterComponent } from '../login-parts/login-footer.component';
import { LoginHeaderComponent } from '../login-parts/login-header.component';
import { LoginOptionsComponent } from '../login-parts/login-options.component';
import type { ThirdPartAuthData } from '../third-part-auth/third-part-auth-data';
import { UserService } from '../user.service';

/** Logs in with a login name or mobile number and the password. */
@Component({
  selector: 'app-login',
  imports: [
    LoginFooterComponent,
    LoginHeaderComponent,
    LoginOptionsComponent,
    ReactiveFormsModule,
    TouchClickDirective,
  ],
  templateUrl: './login.component.html',
  styleUrls: ['../login-parts/login-form.css', '../login-parts/marked-fields.css'],
})
export class LoginComponent extends LoginFormBase {
  /**
   * The inherited secret control serves as the password here, and as the message code on the
   * mobile screen.
   */
  protected readonly myForm = new FormGroup({ ...this.controls, pwd: this.secret });
  protected override readonly missingName = '请输入登录账号或手机号';
  protected override readonly missingFields = '请输入用户名和密码';
  protected readonly userNamePlaceHolder = `请输入${SystemConfig.appName}登录账号`;
  protected readonly isShowLoginByPhone = SystemConfig.isShowLoginByPhone;
  protected readonly pwdBoxType = signal<'password' | 'text'>('password');

  constructor() {
    super('login');
    if (this.isEnableTest) {
      const { testLoginName, testLoginPassword } = SystemConfig;
      // patchValue changes just the named controls, so rememberMe keeps its value. Ticking the
      // agreement here spares a test login that step.
      this.myForm.patchValue({ userName: testLoginName, pwd: testLoginPassword, isAgreement: true });
    }
    afterNextRender(() => {
      this.prefill(UserService.Instance.getLocalHistoryLoginAccount()?.[0]?.UserCode);
      // No popup on this screen: with null the start step goes straight to autoLogin, which
      // reports false because of the arguments below.
      this.loginPageHelper.init(null, AuthManager.Instance);
      this.loginPageHelper.ngAfterViewInit(false, false);
    });
  }

  protected override login(userName: string, pwd: string, bindInfo: ThirdPartAuthData | null): Promise<boolean> {
    // Outside test mode the token is null, and the login rests on name and password.
    const token = this.isEnableTest ? SystemConfig.loginToken : null;
    return LoginManager.Instance.login(token, userName, pwd, '', this.controls.rememberMe.value, 'pwd', bindInfo);
  }

  /** The password in the form is tried next. */
  protected override onFaceRefused(): boolean {
    return true;
  }

  protected onLoginByPwd(): Promise<void> {
    return this.onSubmit(false);
  }

  protected onChangePWDType(): void {
    this.pwdBoxType.update((type) => (type === 'text' ? 'password' : 'text'));
  }

  protected onLoginByMobile(): void {
    this.navigate(['/loginmobile']);
  }

  protected onRegister(): void {
    // The current path has to be recorded before the navigation changes it.
    this.appService.addCurPagePathToBackUrl();
    this.navigate(['/register']);
  }
}
