import { computed, Directive, inject, signal } from '@angular/core';
import { FormControl, type FormGroup, Validators } from '@angular/forms';
import { ports } from '../core/ports';
import { SystemConfig } from '../core/system-config';
import type { Span } from '../core/visit';
import { DetailPageBase } from '../framework/detail-page-base';
import { ui } from '../framework/ui/ui';
import { toPhoneNumber } from '../utility/phone-number';
import { Utility } from '../utility/utility';
import { AuthManager } from './auth-manager';
import { LoginManager } from './login-manager';
import { LoginPageHelper } from './login-page-helper';
import { checkIsAgreeUserAgreement } from './login-parts/login-options.component';
import type { ThirdPartAuthData } from './third-part-auth/third-part-auth-data';
import { UserService } from './user.service';

const LONGEST_FACE_QUESTION = 2000;

const text = () => new FormControl('', { nonNullable: true, validators: Validators.required });
const tick = (isTicked: boolean) => new FormControl(isTicked, { nonNullable: true });

/**
 * A login form: a name, a secret, and between them the question whether the account has a face login. The secret is a
 * password or the code of a text message.
 */
@Directive()
export abstract class LoginFormBase extends DetailPageBase {
  protected readonly loginPageHelper = inject(LoginPageHelper);
  protected readonly controls = {
    userName: text(),
    rememberMe: tick(true),
    bindWeChat: tick(true),
    isAgreement: tick(false),
  };
  protected readonly secret = text();

  protected readonly isEnableFaceLogin = signal(SystemConfig.getIsEnableFaceLogin());
  /** The field for the secret and the button 登录 are shown. */
  protected readonly isShowLoginButton = signal(!this.isEnableFaceLogin());
  /** From the first attempt on, empty fields are marked. */
  protected readonly isFormSubmit = signal(false);
  protected readonly thirdPartBindInfo = signal<ThirdPartAuthData | null>(null);
  protected readonly thirdPartName = computed(() =>
    this.thirdPartBindInfo() ? (AuthManager.Instance?.getThirdPartName() ?? null) : null,
  );
  protected readonly isShowRegister = SystemConfig.isShowRegister;

  private loginByFaceRealIdentityId: number | null = null;
  /** Of the last login that was made here. */
  private nameOfLast = '';

  /** The controls below, under the names of the screen. */
  protected abstract readonly myForm: FormGroup;
  /** What the user reads when he forgot the name, or one of the two. */
  protected abstract readonly missingName: string;
  protected abstract readonly missingFields: string;
  protected abstract login(userName: string, secret: string, bindInfo: ThirdPartAuthData | null): Promise<boolean>;
  /** False ends the attempt. */
  protected abstract onFaceRefused(): boolean;

  /** The login that was used last on this device, and the account of the browser around the page. */
  protected prefill(userName: string | null | undefined): void {
    if (userName) this.myForm.patchValue({ userName, isAgreement: false });
    const auth = AuthManager.Instance;
    if (auth?.getIsSupportThirdPartBind()) this.thirdPartBindInfo.set(auth.getThirdPartAuthInfo());
  }

  /** Asks whether the account has a face login, and shows the rest of the form. A late answer adds the button then. */
  protected async onNextStep(): Promise<void> {
    const userName = this.getUserName();
    if (!userName) return;
    this.offerFaceLogin(null);
    const answer = this.loginPageHelper.getBindAndEnableThirdPartRealIdentityId(userName).then((id) => {
      if (userName === toPhoneNumber(this.controls.userName.value)) this.offerFaceLogin(id);
      if (id === null && !LoginManager.Instance.getIsLocalLogin()) ui.toast('未能查询人脸识别登录，请用其他方式登录');
    });
    await ui.busy(Promise.race([answer, Utility.sleep(LONGEST_FACE_QUESTION)]));
    this.isShowLoginButton.set(true);
  }

  private offerFaceLogin(id: number | null | false): void {
    this.loginByFaceRealIdentityId = id && id >= 1 ? id : null;
    this.isEnableFaceLogin.set(this.loginByFaceRealIdentityId !== null);
  }

  protected onLoginByFace(): Promise<void> {
    return this.onSubmit(true);
  }

  protected async onSubmit(byFace: boolean): Promise<void> {
    // Read afresh: the device's held state would refuse a user whose network is back.
    if (ports.device()?.getNetWorkState(true) === 'none') {
      ui.toast('您尚未联网，请联网后再试');
      return;
    }
    await ui.busy(
      LoginManager.Instance.enter(async (attempt) => {
        const isAgreed = await attempt.keep(
          checkIsAgreeUserAgreement(this.controls.isAgreement.value, () =>
            UserService.Instance.setIsAgreedUserAgreement(true),
          ),
        );
        const userName = isAgreed && this.getUserName();
        if (userName && (await this.logInAs(userName, byFace, attempt)))
          await this.loginPageHelper.afterLoginSuccss(false);
      }),
    );
  }

  private async logInAs(userName: string, byFace: boolean, attempt: Span): Promise<boolean> {
    // Only the next screen was missing. The code of a text message would not serve once more.
    if (this.nameOfLast === userName && LoginManager.Instance.getIsLocalLogin()) return true;
    if (byFace && this.loginByFaceRealIdentityId) {
      const isKnown = await attempt.keep(
        this.loginPageHelper.loginByBioassay(userName, this.loginByFaceRealIdentityId),
      );
      if (isKnown || !this.onFaceRefused()) return isKnown;
    }
    this.isShowLoginButton.set(true);
    this.isFormSubmit.set(true);
    if (this.myForm.invalid) return false;
    const secret = this.secret.value.trim();
    if (!secret) {
      ui.toast(this.missingFields);
      return false;
    }
    const bindInfo = this.controls.bindWeChat.value ? this.thirdPartBindInfo() : null;
    const isIn = await this.login(userName, secret, bindInfo);
    if (isIn) this.nameOfLast = userName;
    return isIn;
  }

  private getUserName(): string {
    const userName = toPhoneNumber(this.controls.userName.value);
    if (!userName) ui.toast(this.missingName);
    return userName;
  }
}
