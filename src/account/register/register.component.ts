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
import { OneAtATime } from '../../utility/one-at-a-time';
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
  protected readonly handPhone = toSignal(this.myForm.controls.handPhone.valueChanges, { initialValue: '' });
  /** From the first attempt on, fields that break a rule are marked. */
  protected readonly isFormSubmit = signal(false);
  protected readonly thirdPartName = signal<string | null>(null);
  private readonly loginPageHelper = inject(LoginPageHelper);
  private thirdPartBindInfo: ThirdPartAuthData | null = null;
  private readonly submitting = new OneAtATime();
  /** An answer was lost. The code holds only once, so that the next try is refused for it. */
  private isPerhapsRegistered = false;

  constructor() {
    super('register');
    if (this.isEnableTest) this.myForm.patchValue(TEST_VALUES);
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
    if (!auth?.getIsSupportThirdPartBind()) return;
    this.thirdPartBindInfo = auth.getThirdPartAuthInfo();
    if (this.thirdPartBindInfo) this.thirdPartName.set(auth.getThirdPartName());
    const trueName = this.thirdPartBindInfo?.NickName;
    if (trueName) this.myForm.patchValue({ trueName });
  }

  protected async onSubmit(): Promise<void> {
    await this.submitting.run(async () => {
      if (await checkIsAgreeUserAgreement(this.myForm.controls.isAgreement.value)) await this.register();
    });
  }

  private async register(): Promise<void> {
    this.isFormSubmit.set(true);
    if (this.myForm.invalid) {
      this.el.nativeElement.querySelector<HTMLElement>('input.ng-invalid')?.focus();
      return;
    }
    this.blurActiveElement();
    await ui.busy(this.send());
  }

  private async send(): Promise<void> {
    const form = this.myForm.getRawValue();
    const phone = toPhoneNumber(form.handPhone);
    const loginName = `U${phone.slice(-4)}${DateUtil.toString(new Date(), 'DDHHmm')}`;
    const password = StringUtil.random();
    const reply = await LoginApi.Instance.register(
      loginName,
      form.trueName.trim(),
      password,
      form.companyName.trim(),
      form.userInviteCode.trim(),
      phone,
      form.smsVerifyCode.trim(),
    );
    if (reply === 'ok') {
      ui.toast('注册成功，正在登录');
      await this.login(loginName, password);
      return;
    }
    const reason = recordOf(reply)?.ErrMsg || messageOf(reply);
    const hint = this.isPerhapsRegistered ? '。上一次注册可能已经成功，请返回并用手机号登录' : '';
    this.isPerhapsRegistered ||= isLostReply(reply);
    ui.alert(`注册失败，原因：${reason || '未知原因'}${hint}`);
  }

  private async login(loginName: string, password: string): Promise<void> {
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
