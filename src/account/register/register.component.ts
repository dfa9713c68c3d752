/*
 * Registers a phone number under a generated login name and password and logs in with them
 * straight away. A submit runs inside LoginManager's `enter`: first the consent, then `register`,
 * then `login`, which reads the account that `register` has kept. That kept account also lets a
 * second submit for the same number go straight to the login. The set `unheard` belongs to the
 * module and so outlives the page: a number stays in it when its registration got no clear reply,
 * and later failure messages for it carry a hint.
 */
import { afterNextRender, Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { isLostReply } from '../../core/response';
import { SystemConfig } from '../../core/system-config';
import { DetailPageBase } from '../../framework/detail-page-base';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { DateUtil } from '../../utility/date-util';
import { toPhoneNumber } from '../../utility/phone-number';
import { StringUtil } from '../../utility/string-util';
import { AuthManager } from '../auth-manager';
import { LoginApi } from '../login-api';
import { LoginManager } from '../login-manager';
import { LoginPageHelper } from '../login-page-helper';
import { checkIsAgreeUserAgreement, LoginOptionsComponent } from '../login-parts/login-options.component';
import { messageOf, recordOf } from '../login-reply';
import { SmsCodeComponent } from '../sms-code/sms-code.component';
import type { ThirdPartAuthData } from '../third-part-auth/third-part-auth-data';

const TEST_VALUES = { handPhone: '15400000009', trueName: '测试用户', companyName: 'qhgm' };

/** Of these numbers nobody knows whether they have an account by now. The code holds only once: the next try is refused for it. */
const unheard = new Set<string>();

/**
 * With `nonNullable` the value is a string at all times, also after a reset, so it can be trimmed
 * without a null check.
 */
const text = () => new FormControl('', { nonNullable: true });
const tick = (isTicked: boolean) => new FormControl(isTicked, { nonNullable: true });

/**
 * Makes an account for a mobile number and logs it in at once. Nobody chooses a login name or a password here: the
 * next login goes by text message.
 */
@Component({
  selector: 'app-register',
  imports: [PageHeaderComponent, LoginOptionsComponent, ReactiveFormsModule, SmsCodeComponent, TouchClickDirective],
  templateUrl: './register.component.html',
  styleUrls: ['./register.component.css', '../login-parts/marked-fields.css'],
})
export class RegisterComponent extends DetailPageBase {
  protected readonly myForm = new FormGroup({
    handPhone: text(),
    smsVerifyCode: text(),
    trueName: text(),
    companyName: text(),
    userInviteCode: text(),
    bindWeChat: tick(true),
    isAgreement: tick(false),
  });
  /**
   * Subscribed before the constructor fills the form, so test values and a number from the address
   * arrive here too.
   */
  protected readonly handPhone = toSignal(this.myForm.controls.handPhone.valueChanges, { initialValue: '' });
  /** From the first attempt on, fields that break a rule are marked. */
  protected readonly isFormSubmit = signal(false);
  protected readonly thirdPartName = signal<string | null>(null);
  private readonly loginPageHelper = inject(LoginPageHelper);
  private thirdPartBindInfo: ThirdPartAuthData | null = null;
  /**
   * Set only after the server has answered "ok", with the phone number in its normalised form.
   */
  private account: { phone: string; loginName: string; password: string } | null = null;

  constructor() {
    super('register');
    if (this.isEnableTest) this.myForm.patchValue(TEST_VALUES);
    // Comes after the test values, so that a number in the address replaces the sample one.
    this.route.queryParamMap.pipe(takeUntilDestroyed()).subscribe((params) => {
      const mobile = params.get('mobile');
      if (mobile) this.myForm.controls.handPhone.setValue(mobile);
    });
    afterNextRender(() => {
      this.takeOutsideAccount();
      this.loginPageHelper.init(null, AuthManager.Instance);
      this.loginPageHelper.ngAfterViewInit(false, false);
    });
  }

  private takeOutsideAccount(): void {
    const auth = AuthManager.Instance;
    // Leaves `thirdPartBindInfo` null, and the login then goes without an outside account.
    if (!auth?.getIsSupportThirdPartBind()) return;
    this.thirdPartBindInfo = auth.getThirdPartAuthInfo();
    if (this.thirdPartBindInfo) this.thirdPartName.set(auth.getThirdPartName());
    const trueName = this.thirdPartBindInfo?.NickName;
    if (trueName) this.myForm.patchValue({ trueName });
  }

  protected async onSubmit(): Promise<void> {
    await ui.busy(
      LoginManager.Instance.enter(async (attempt) => {
        const isAgreed = await attempt.keep(checkIsAgreeUserAgreement(this.myForm.controls.isAgreement.value));
        if (isAgreed && (await this.register())) await this.login();
      }),
    );
  }

  /** A number that has got its account needs no other one to go on. */
  private async register(): Promise<boolean> {
    const phone = toPhoneNumber(this.myForm.controls.handPhone.value);
    // Compares normalised numbers. Once the user enters a different number, this no longer matches
    // and a new account is registered.
    if (this.account?.phone === phone) return true;
    // Set before the validity check, so that the marks also show when the form is turned back
    // below.
    this.isFormSubmit.set(true);
    if (this.myForm.invalid) {
      this.el.nativeElement.querySelector<HTMLElement>('input.ng-invalid')?.focus();
      return false;
    }
    this.blurActiveElement();
    const form = this.myForm.getRawValue();
    // The login name takes the last four digits of the phone: 15400000009 gives "U0009", followed
    // by the day, hour and minute.
    const account = {
      phone,
      loginName: `U${phone.slice(-4)}${DateUtil.toString(new Date(), 'DDHHmm')}`,
      password: StringUtil.random(),
    };
    // Has to be read before the number is added below, or every first try would look like a
    // repeated one.
    const isPerhapsRegistered = unheard.has(phone);
    // Added before the request, so the number stays listed if the call never comes back.
    unheard.add(phone);
    const reply = await LoginApi.Instance.register(
      account.loginName,
      form.trueName.trim(),
      account.password,
      form.companyName.trim(),
      form.userInviteCode.trim(),
      phone,
      form.smsVerifyCode.trim(),
    );
    // Only a first try with a real reply clears the number. If try one is lost and try two is
    // refused, the number stays, because the refusal may come from the account that try one made.
    if (!isPerhapsRegistered && !isLostReply(reply)) unheard.delete(phone);
    if (reply === 'ok') {
      ui.toast('注册成功，正在登录');
      this.account = account;
      return true;
    }
    const reason = recordOf(reply)?.ErrMsg || messageOf(reply);
    const hint = isPerhapsRegistered ? '。上一次注册可能已经成功，请返回并用手机号登录' : '';
    ui.alert(`注册失败，原因：${reason || '未知原因'}${hint}`);
    return false;
  }

  private async login(): Promise<void> {
    // Not null here: `register` returns true only with an account in place.
    const { loginName, password } = this.account!;
    const thirdPartAuthData = this.myForm.controls.bindWeChat.value ? this.thirdPartBindInfo : null;
    const isLogin = await LoginManager.Instance.login(null, loginName, password, '', false, 'pwd', thirdPartAuthData);
    if (isLogin) {
      await this.loginPageHelper.afterLoginSuccss(true);
    } else {
      const loginPage = SystemConfig.isShowLoginByPhone ? '/loginmobile' : '/login';
      await this.router.navigateByUrl(loginPage, { state: { root: true } });
    }
    this.appService.hideAppLoading();
  }
}
