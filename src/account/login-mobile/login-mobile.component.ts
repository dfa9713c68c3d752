/*
 * Builds the form for signing in by text message code and plugs it into the submit flow inherited
 * from LoginFormBase, which gets its prompts, its login call and its answer to a refused face
 * login from the overrides here. Query parameters are followed from construction on, so a return
 * address is stored before the user submits. After the first render the number is prefilled, the
 * consent popup is handed to LoginPageHelper, and then the helper's start step runs. The ways to
 * registration and to the password login leave through the inherited navigation.
 */
import { afterNextRender, Component, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { SystemConfig } from '../../core/system-config';
import { WechatShell } from '../../device/wechat-shell';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { AuthManager } from '../auth-manager';
import { LoginApi } from '../login-api';
import { LoginFormBase } from '../login-form-base';
import { LoginManager } from '../login-manager';
import { LoginFooterComponent } from '../login-parts/login-footer.component';
import { LoginHeaderComponent } from '../login-parts/login-header.component';
import { LoginOptionsComponent } from '../login-parts/login-options.component';
import { ProtocolPopComponent } from '../protocol-pop/protocol-pop.component';
import { SmsCodeComponent } from '../sms-code/sms-code.component';
import type { ThirdPartAuthData } from '../third-part-auth/third-part-auth-data';
import { UserService } from '../user.service';

/** Logs in with a mobile number and the code of a text message. On a first start it asks for consent. */
@Component({
  selector: 'app-login-mobile',
  imports: [
    LoginFooterComponent,
    LoginHeaderComponent,
    LoginOptionsComponent,
    ProtocolPopComponent,
    ReactiveFormsModule,
    SmsCodeComponent,
    TouchClickDirective,
  ],
  templateUrl: './login-mobile.component.html',
  styleUrls: ['../login-parts/login-form.css', '../login-parts/marked-fields.css'],
})
export class LoginMobileComponent extends LoginFormBase {
  /**
   * The group holds the same control instances as the base class, so a value set through
   * this.controls or this.secret shows up in myForm, and the other way round.
   */
  protected readonly myForm = new FormGroup({ ...this.controls, smsVerifyCode: this.secret });
  protected override readonly missingName = '请输入手机号';
  protected override readonly missingFields = '请输入手机号和验证码';
  protected readonly isWeComApp = SystemConfig.isWeComApp;
  /**
   * valueChanges says nothing until the first change, so the signal reads '' up to then. It
   * subscribes here, early enough to see the later prefill.
   */
  protected readonly phone = toSignal(this.myForm.controls.userName.valueChanges, { initialValue: '' });
  private readonly protocolPopComponent = viewChild.required(ProtocolPopComponent);

  constructor() {
    super('login-mobile');
    // takeUntilDestroyed without an argument needs the injection context, so this has to stay
    // directly in the constructor.
    this.route.queryParamMap.pipe(takeUntilDestroyed()).subscribe((params) => {
      const authback = params.get('authback');
      if (!authback) return;
      // One address is kept under two keys. Without authback, or with an empty one, neither key is
      // touched.
      this.appService.setTempShareData(authback, 'h5authback');
      this.appService.setTempShareData(authback, 'afterlogingoto');
    });
    afterNextRender(() => {
      this.prefill(UserService.Instance.getLocalHistoryLoginAccount()?.[0]?.Mobile);
      // viewChild.required throws when read before the view exists, hence the wait for the render.
      // init must come before the next call, which opens the popup it hands over.
      this.loginPageHelper.init(this.protocolPopComponent(), AuthManager.Instance);
      // With the first false, autoLogin reports false without asking LoginManager. Once the start
      // step has run, neither popup nor outcome comes again.
      this.loginPageHelper.ngAfterViewInit(false, false);
    });
  }

  /** Nobody waits for a message to a number that has no account. */
  protected readonly checkIsExistUserAccount = async (phone: string): Promise<boolean> => {
    const isKnown = await LoginApi.Instance.checkUserAccount('mobile', phone);
    if (!isKnown) {
      // The dialog isn't awaited: the caller gets false while it is still open. Its register
      // button takes the number from the form, not from the phone argument.
      ui.modal({
        title: '用户不存在',
        text: `手机号${phone}还不是${SystemConfig.appName}会员，是否立刻注册？`,
        buttons: [{ text: '取消' }, { text: '注册', bold: true, onClick: () => this.onRegister() }],
      });
    }
    return isKnown;
  };

  protected override login(userName: string, smsCode: string, bindInfo: ThirdPartAuthData | null): Promise<boolean> {
    // The code travels in the fourth argument; the third, where the password screen puts its
    // password, stays empty.
    return LoginManager.Instance.login(null, userName, '', smsCode, this.controls.rememberMe.value, 'mobile', bindInfo);
  }

  protected override onFaceRefused(): boolean {
    ui.toast('人脸验证失败');
    this.isEnableFaceLogin.set(false);
    return false;
  }

  protected onLoginByMobile(): void {
    // Turned off first, so that onSubmit already finds the face login off.
    this.isEnableFaceLogin.set(false);
    void this.onSubmit(false);
  }

  protected onRegister(): void {
    this.appService.addCurPagePathToBackUrl();
    // Encoding keeps a plus sign from being read as a space: ' +8613 ' is trimmed and becomes
    // register?mobile=%2B8613.
    this.navigateByUrl(`register?mobile=${encodeURIComponent(this.myForm.controls.userName.value.trim())}`);
  }

  protected onLoginByPwd(): void {
    this.navigate(['/login']);
  }

  protected onClearAuthCache(): void {
    WechatShell.Instance.clearWeComAuthData();
    ui.toast('清理成功，请重新打开应用');
  }
}
