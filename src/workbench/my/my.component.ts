/*
 * Builds the user's own page from a snapshot of the login, the merged display switches and a few
 * values loaded later. All of these are signals: makeRows turns them into rows, the computed list
 * drops those that are switched off or have no route, and onRow sends a tap to a screen or an
 * action. The snapshot does not follow the login by itself, so it is read anew after the first
 * paint, when the page is opened again, when rights have arrived and after a refresh of the
 * rights. The remaining methods carry out the actions: photo, password, theme, rights, version
 * check and logout.
 */
import { Component, computed, DestroyRef, inject, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { Routes } from '@angular/router';
import { LoginManager } from '../../account/login-manager';
import { messageOf } from '../../account/login-reply';
import { Theme, UIMode } from '../../account/theme.service';
import { UserAccess } from '../../account/user-access';
import { UserService } from '../../account/user.service';
import { VisionService } from '../../account/vision.service';
import { ports } from '../../core/ports';
import { SystemConfig } from '../../core/system-config';
import { PullDirective } from '../../framework/detail-frame/pull.directive';
import { DetailPageBase } from '../../framework/detail-page-base';
import { MyPicker } from '../../framework/my-picker';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { RecordLoader } from '../../framework/record-loader';
import { SpecialBizService } from '../../framework/special-biz.service';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { whenOpenedAgain } from '../../framework/shown-again';
import { ui } from '../../framework/ui/ui';
import { UpdatePopComponent } from '../../framework/update-pop/update-pop.component';
import { type ImageUploadEvent, UploadImgComponent } from '../../framework/upload-img/upload-img.component';
import { onFollowChanged } from '../../partners/follow-change';
import { SocialService } from '../../partners/social.service';
import { AppEvents } from '../../navigation/app-events';
import { Utility } from '../../utility/utility';
import { SelCompanyComponent } from '../sel-company/sel-company.component';
import { versionName } from '../version-name';
import { DEFAULT_CONFIG, type MyPageConfig } from './my-page-config';

/**
 * One line of the settings list. A row has either a path or an act; if it had both, onRow would
 * take the path and ignore the act. Rows without a path skip the route check and depend on isShown
 * alone.
 */
interface MyRow {
  label: string;
  after?: string;
  isHighlighted?: boolean;
  icon: string;
  isShown: boolean;
  /** The screen that a tap opens. A variant without it has no such row. */
  path?: string;
  act?: () => void;
}

/**
 * Read once when the module loads, so the environment must be settled before this module is
 * imported.
 */
const IS_APP = SystemConfig.publishEnv === 'app';
const TEST_REPORT_TEXT =
  '调用成功，这个功能是为了测试错误上报，点了之后再做任何其他需要登录的操作都会发生错误，就能测试错误上报是否正常。要恢复正常，需重新登录。';
const TEST_EXCEPTION_TEXT =
  '调用成功，这个功能是为了测试全局异常上报，点了之后会主动触发一个全局异常，自动上报到服务器。';

const THEMES: [mode: UIMode, hint: string][] = [
  [UIMode.Light, '适合光照环境佳使用'],
  [UIMode.Dark, '适合环境偏暗使用'],
  [UIMode.BySystem, '跟随系统设置'],
];

/** The user's own page: who he is, which company he works in, and his settings. */
@Component({
  selector: 'app-my',
  imports: [
    PageHeaderComponent,
    PullDirective,
    SelCompanyComponent,
    TouchClickDirective,
    UpdatePopComponent,
    UploadImgComponent,
  ],
  templateUrl: './my.component.html',
  styleUrl: './my.component.css',
})
export class MyComponent extends DetailPageBase {
  /**
   * Field initialisers run from top to bottom, so this has to stay above heading, which calls it
   * at once.
   */
  private readonly special = inject(SpecialBizService);
  private readonly theme = inject(Theme);
  private readonly uploader = viewChild(UploadImgComponent);
  private readonly updateBox = viewChild(UpdatePopComponent);
  private readonly companies = viewChild(SelCompanyComponent);

  /** What nobody sees or needs at first comes after the first paint. */
  protected readonly isPainted = signal(false);
  protected readonly heading = this.special.getMyPageName() ?? '我的';
  protected readonly versionName = versionName();
  protected readonly pcSiteUrl = SystemConfig.pcSiteUrl;
  /**
   * Starts as an empty object, so the config can be computed before the route has delivered its
   * data. A missing showConfig then spreads as nothing and changes no switch.
   */
  private readonly routeData = toSignal(this.route.data, { initialValue: {} });
  /** The switches of this build. A route may change some of them. */
  protected readonly displayConfig = computed<MyPageConfig>(() => ({
    ...DEFAULT_CONFIG,
    ...this.special.getMyPageConfig(),
    ...(this.routeData() as { showConfig?: Partial<MyPageConfig> }).showConfig,
  }));

  /** User, company and rights, as they are now. */
  protected readonly user = signal(readUser());
  protected readonly defaultPhoto = this.appService.getDefaultUserPhotoBase64();
  /**
   * Shows the default picture until getUserPhoto has an answer, so the page has a photo from its
   * first paint.
   */
  protected readonly userPhotoPath = signal(this.defaultPhoto);
  protected readonly curThemeDesc = signal(this.theme.getCurThemeDesc() ?? '');
  protected readonly pushId = signal(this.appService.getPushRegistrationId());

  /**
   * Ids of 0 and 1 get an empty record without a request. An empty list becomes an empty record
   * too, while a missing answer is passed on as it is. The difference shows in the counters: an
   * empty record reads as "0", no record as "-".
   */
  private readonly social = new RecordLoader(async () => {
    const { userId } = this.user();
    if (userId <= 1) return {};
    const rows = await SocialService.Instance.getUserSocializeDataAndRenew(userId);
    return rows && (rows[0] ?? {});
  });
  /** "-" until they are known. */
  protected readonly counters = computed(() => {
    const data = this.social.record();
    // Tests the record and not the count: with a record that lacks the field the result is "0",
    // with FollowMeCount 12 it is "12", and without a record it is "-".
    const show = (count?: number) => (data ? String(count ?? 0) : '-');
    return {
      iAddFriend: show(data?.IFollowCount),
      friendAddMe: show(data?.FollowMeCount),
      popularity: show(data?.Popularity),
    };
  });
  private readonly realIdentity = new RecordLoader(() => VisionService.Instance.getRealIdentityResult());
  /**
   * Has three outcomes before a result is there or not: a falsy failure is handed through, so the
   * row has no text while the request is still running, a failure gives "-", and a record gives
   * one of the two labels.
   */
  private readonly realIdentityState = computed(() => {
    const state = this.realIdentity.record();
    if (!state) return this.realIdentity.failure() && '-';
    return state.IsPassed ? '已认证' : '未认证';
  });

  /**
   * Runs again whenever a signal read in makeRows changes, such as user, displayConfig, pushId or
   * curThemeDesc. An action therefore has to set its signal and need not touch the rows.
   */
  protected readonly rows = computed(() => this.makeRows().filter((row) => row.isShown && this.hasScreen(row.path)));
  /**
   * An arrow function in a field keeps its `this` when it is handed over as a bare callback, as
   * the constructor does with whenOpenedAgain.
   */
  protected readonly reload = () => this.onLoadData();
  private changeThemePicker: MyPicker | null = null;

  constructor() {
    super('my');
    // Rights can arrive after this page was made. Without this second reading, rows that depend on
    // them would keep the values of the first snapshot.
    const subscription = AppEvents.Instance.subscribeLoadAppFunctionFinished(() => this.user.set(readUser()));
    // The subscription belongs to a shared instance that outlives the page, so it has to be ended
    // here. The picker exists only if the theme row was tapped, hence the optional call.
    inject(DestroyRef).onDestroy(() => {
      subscription.unsubscribe();
      this.changeThemePicker?.destroy();
    });
    whenOpenedAgain(this.reload);
    // A follow changes nothing but the counters, so the photo and the other data are not fetched
    // again.
    onFollowChanged(() => void this.social.load());
    Utility.afterPaint(() => {
      this.isPainted.set(true);
      void this.onLoadData();
      // Asks the server only for rights that are missing. Nobody waits for them here.
      void LoginManager.Instance.getIsLoginByBeforeLoadNeedAuthData(() => this.onCheckVersion(true));
    });
  }

  private async onLoadData(): Promise<void> {
    // Has to come first: the photo and the counters below take the user id from this snapshot and
    // would otherwise ask for the previous user.
    this.user.set(readUser());
    this.pushId.set(this.appService.getPushRegistrationId());
    const { isShowSocial, isShowRealIdentityCertify } = this.displayConfig();
    // The three requests run side by side. A block that is switched off contributes a plain false,
    // which Promise.all accepts as already done, so nothing is requested for it.
    await Promise.all([
      this.getUserPhoto(),
      isShowSocial && this.social.load(),
      isShowRealIdentityCertify && this.realIdentity.load(),
    ]);
  }

  private async getUserPhoto(): Promise<void> {
    this.userPhotoPath.set(await UserService.Instance.getUserPhotoPath(this.user().userId));
  }

  // ---- rows ---------------------------------------------------------------------------------------------------------

  private makeRows(): MyRow[] {
    // Reading the signals in here, during the computed, is what ties the rows to them. The acts
    // run later, on a tap, and are not tracked.
    const config = this.displayConfig();
    const { companyName, userId, companyId, companyCode, mayUseYellowPage, mayPublish, mayPlan } = this.user();
    const { servicePhone, appName, isWeComApp } = SystemConfig;
    // The directory lies at the root in the app and under /home in the other environments. Both
    // directory rows share this path.
    const directory = IS_APP ? '/p2addnewfriend' : '/home/p2addnewfriend';
    return [
      {
        label: '切换公司',
        after: companyName || '未获取到授权公司',
        icon: 'home',
        isShown: true,
        // The view child is undefined until the template has rendered it, so a tap before that
        // does nothing.
        act: () => this.companies()?.open(),
      },
      {
        label: '商友名录',
        after: '钢贸大咖聚集地',
        isHighlighted: true,
        icon: 'search',
        isShown: config.isShowYellowPage && mayUseYellowPage,
        path: directory,
      },
      {
        label: '采购大咖',
        after: '钢贸大咖聚集地',
        isHighlighted: true,
        icon: 'search',
        isShown: config.isShowPurchaseBigWig,
        path: directory,
      },
      { label: '采购发货', icon: 'truck', isShown: config.isShowPurchaseDelivery, path: '/purchasedelivery' },
      {
        label: '报价单',
        icon: 'file',
        isShown: config.isShowWeChatPriceList,
        path: `/price/view4wxpro/${this.appService.setParamValue(companyCode)}`,
      },
      {
        label: '要货计划',
        icon: 'calendar',
        isShown: isWeComApp ? mayPlan : config.isShowPurchasePlan_QBLM,
        path: '/purchaseplan',
      },
      { label: '驿通运钢', icon: 'truck', isShown: config.isShowWeChatDispatch, path: '/dispatch' },
      {
        label: '我的名片',
        after: '实时更新',
        icon: 'user',
        isShown: config.isShowMyIdCard && userId > 0 && companyId > 0,
        path: `/p2bizcard/${userId}/${companyId}/n`,
      },
      {
        label: '实人认证',
        after: this.realIdentityState(),
        icon: 'camera',
        isShown: config.isShowRealIdentityCertify,
        act: () => this.onOpenRealIdentityCertify(),
      },
      {
        label: '我的消息',
        after: '最新消息',
        icon: 'message',
        isShown: config.isShowMyMsg && !isWeComApp,
        path: '/msg-category/y',
      },
      {
        label: `联系【${appName}】`,
        icon: 'phone',
        isShown: config.isShowServicePhone && Boolean(servicePhone?.trim()),
        act: () => this.onCallCaiYiTong(),
      },
      {
        label: '资源发布',
        icon: 'box',
        isShown: config.isShowResourcePublish && mayPublish,
        path: '/resource-publish',
      },
      { label: '邀请有礼', after: '邀好友，赢好礼', icon: 'share', isShown: config.isShowInvite, path: '/invitation' },
      { label: '修改密码', icon: 'edit', isShown: config.isShowChangePWD, act: () => this.onChangePWDClick() },
      {
        label: '切换皮肤',
        after: this.curThemeDesc(),
        icon: 'eye',
        isShown: config.isShowChangeTheme,
        act: () => this.onChangeTheme(),
      },
      { label: '注销但不退出登录', icon: 'info', isShown: config.isShowTest, act: () => void this.onTestReport() },
      { label: '报异常测试', icon: 'info', isShown: config.isShowTest, act: () => this.onTestReportException() },
      { label: '重新加载', icon: 'refresh', isShown: config.isShowTest, act: () => this.onReloadPage() },
      {
        label: config.isCheckVersion ? '检查版本' : '当前版本',
        after: `${config.isCheckVersion ? '当前版本 ' : ''}v${this.versionName}`,
        icon: 'info',
        isShown: config.isShowVersion,
        // With isCheckVersion off the row is a mere display of the version: a tap shows the toast
        // and starts no check.
        act: () => (config.isCheckVersion ? this.onCheckVersion(false) : ui.toast('当前已是最新版本')),
      },
      { label: '刷新权限', icon: 'refresh', isShown: config.isShowRefreshAccess, act: () => this.onRefreshAccess() },
      {
        label: '用户协议与隐私政策',
        icon: 'file',
        isShown: config.isShowUserAgreement,
        act: () => ports.device()?.openInNewBrowser(SystemConfig.userProtocoUrl, '_blank'),
      },
      { label: '关于我们', icon: 'info', isShown: config.isShowAboutUS, path: '/about' },
      {
        label: '备案号',
        after: config.appRecordNo,
        icon: 'file',
        isShown: Boolean(config.appRecordNo),
        act: () => ports.device()?.openInNewBrowser(SystemConfig.govICPQueryWebsite, '_blank'),
      },
      {
        label: '设备号',
        after: this.pushId() ?? '',
        icon: 'phone',
        isShown: Boolean(this.pushId()),
        act: () => ui.toast('通过此设备号向您发送通知'),
      },
      { label: '注销账号', icon: 'delete', isShown: config.isShowUnregister, path: '/unregister' },
    ];
  }

  /**
   * Looks a path up in the router's configuration, so that a variant lacking the screen also loses
   * the row. Only fixed segments are compared. For /p2bizcard/5/7/n the names are p2bizcard, 5, 7
   * and n; a route whose own path starts with p2bizcard and has further segments is accepted
   * without looking at 5, 7 and n.
   */
  private hasScreen(path?: string): boolean {
    if (!path) return true;
    const names = path.split('/').slice(1);
    const find = (routes: Routes, [name, ...rest]: string[]): boolean =>
      routes.some(({ path: own, children }) => {
        // Compares the first segment of each route. For /home/p2addnewfriend a route "home"
        // matches with p2addnewfriend left over, so the search goes on in its children; without
        // listed children the answer is false. A wildcard or an empty path equals no name and
        // therefore does not count as a screen.
        const [first, ...more] = (own ?? '').split('/');
        if (first !== name) return false;
        return more.length > 0 || rest.length === 0 || (children ? find(children, rest) : false);
      });
    return find(this.router.config, names);
  }

  protected onRow({ path, act }: MyRow): void {
    if (path) this.openPage(path);
    else act?.();
  }

  protected openFollows(path: string): void {
    this.openPage(path);
  }

  private onOpenRealIdentityCertify(): void {
    if (IS_APP) this.openPage('/realidentitycertify');
    else ui.toast(`抱歉，目前仅${SystemConfig.appName}APP支持进行实人认证`);
  }

  private onCallCaiYiTong(): void {
    ports.device()?.dial(SystemConfig.servicePhone, () => ui.alert('抱歉，拨号功能发生错误'));
  }

  // ---- photo, password, theme ---------------------------------------------------------------------------------------

  protected onUploadUserPhotoClick(): void {
    if (IS_APP)
      void this.uploader()?.uploadImage('设置头像', '设置头像，需要摄像头、相册访问权限', (photo) =>
        this.startUploadUserPhoto(photo),
      );
  }

  private async startUploadUserPhoto({ fileBlob, callback }: ImageUploadEvent): Promise<void> {
    const { success, error } = await UserService.Instance.uploadUserPhoto(fileBlob);
    // The upload component learns the result in both cases, before the page shows its own message.
    callback(success);
    if (success) {
      ui.toast('上传成功');
      // Fetches the path again from the service instead of showing the local blob, so the page
      // displays what the service now gives for this user.
      await this.getUserPhoto();
    } else {
      ui.alert(messageOf(error) || '上传头像发生未知错误');
    }
  }

  private onChangePWDClick(): void {
    const byOld = () => this.openPage('/changepwdbyold');
    const { mobile, isBindMobile } = this.user();
    // Without a bound mobile number there is nothing to choose, and the page for the old password
    // opens directly. Past this line mobile is not empty, because readUser sets isBindMobile only
    // together with a number.
    if (!isBindMobile) return byOld();
    ui.actionSheet([
      [
        { text: '用原始密码修改', onClick: byOld },
        { text: '用手机号修改', onClick: () => this.openPage('/changepwdbymobile', mobile) },
      ],
      [{ text: '取消', bg: 'danger' }],
    ]);
  }

  private onChangeTheme(): void {
    // Made on the first tap and kept for later ones, so the items and the preset theme are set
    // once. The destroy handler in the constructor disposes of it.
    if (!this.changeThemePicker) {
      this.changeThemePicker = new MyPicker({
        title: '请选择皮肤模式',
        isCanFilter: false,
        // Confirming without a chosen item does nothing. Number brings the picked value back to
        // the numeric form that setTheme takes.
        onConfirm: ([chosen]) => chosen?.value && void this.setTheme(Number(chosen.value)),
      });
      this.changeThemePicker.setItemData(
        THEMES.map(([value, hint]) => {
          const text = this.theme.getThemeDesc(value) ?? '';
          return { value, text, html: `${text} <span class="quiet">${hint}</span>` };
        }),
      );
      this.changeThemePicker.setValue(this.theme.getCurTheme(), false, true);
    }
    this.changeThemePicker.show();
  }

  private async setTheme(mode: UIMode): Promise<void> {
    await this.theme.setTheme(mode);
    // The description is a copy in a signal, so it has to be read again once the theme has been
    // set; before the await it would still name the old one.
    this.curThemeDesc.set(this.theme.getCurThemeDesc() ?? '');
  }

  // ---- company, rights, logout --------------------------------------------------------------------------------------

  private async onRefreshAccess(): Promise<void> {
    // All screens are made anew with the new rights.
    if (!(await this.appService.PageNavigate.mayEndScreens('您确定要重新获取当前公司权限吗？'))) return;
    this.appService.getAccess(
      () => {
        // Looked at inside the callback, since the rights are there only after the request. If
        // they are incomplete or the company lacks its functions, the user gets a toast and the
        // page stays as it is.
        const access = UserAccess.Instance;
        if (access.isMissingRights || !access.CurrentCompanyInfo?.orderInfo?.IsWithFunction) {
          ui.toast('未能正确获取数据');
          return;
        }
        // Whoever has gone on meanwhile keeps what he has begun there.
        if (!this.isLeft) LoginManager.Instance.afterRefreshAccess();
        // Runs even if the user has left the page meanwhile; only the step before it, which
        // remakes the screens, depends on that.
        void this.onLoadData();
        this.onCheckVersion(true);
        ui.toast('已获取最新权限设置');
      },
      this,
      true,
    );
  }

  protected async onLoginOut(): Promise<void> {
    if (!(await this.appService.PageNavigate.mayEndScreens('您确定要退出登录吗?'))) return;
    // Taken before the logout, while the login user can still be read. Both the special handling
    // and the ordinary logout get this same account.
    const account = readAccount();
    // A truthy answer means that the variant has dealt with the logout itself, so the ordinary one
    // must not follow.
    if (this.special.onLoginOut(account)) return;
    await LoginManager.Instance.execLoginOut(true, account, false, true);
  }

  override onGoBack(manual = true): boolean {
    // An answer of 1 means that the variant has handled the step back. Any other value leaves it
    // to the base class.
    return this.special.onMyPageBack(this.appService) === 1 || super.onGoBack(manual);
  }

  // ---- version and tests --------------------------------------------------------------------------------------------

  private isCheckVersionSilence = true;

  /**
   * Checks the version if the build has that switch on. The constructor and the rights refresh
   * call it silently, a tap on the row does not. Outside the app there is no update box to ask, so
   * a tap leads straight to the message and a silent call ends without a trace.
   */
  private onCheckVersion(silent: boolean): void {
    if (!this.displayConfig().isCheckVersion) return;
    // Kept in a field because onNoNewVersion takes no argument and has to know how the latest
    // check was started. It must be set before the check begins.
    this.isCheckVersionSilence = silent;
    if (IS_APP) this.updateBox()?.checkVersion(true, silent);
    else if (!silent) this.onNoNewVersion();
  }

  protected onNoNewVersion(): void {
    if (this.isCheckVersionSilence) return;
    if (IS_APP) ui.alert('当前已是最新版本');
    else ui.toast('当前已是最新版本');
  }

  private async onTestReport(): Promise<void> {
    await LoginManager.Instance.execLoginOut(false, null, true, true);
    ui.alert(TEST_REPORT_TEXT);
  }

  private onTestReportException(): void {
    // Has to stand before the throw, as nothing after it would run.
    ui.alert(TEST_EXCEPTION_TEXT);
    throw new Error('测试全局异常上报功能');
  }

  private onReloadPage(): void {
    // Loads the whole app anew instead of navigating inside it. The address is resolved against
    // the document's base: with a base of /app/ it becomes /app/home/shop.
    location.assign(new URL('home/shop', document.baseURI));
  }
}

/**
 * Passes a missing login user on as it is, so callers have to cope with an empty account.
 */
function readAccount() {
  const user = LoginManager.Instance.getLoginUser();
  return user && { userUNID: user.UserUnid, userCode: user.LoginName, mobile: user.HandPhone };
}

/**
 * Takes a plain copy of the login, with a default for each missing field so that the page needs no
 * null checks. A missing or non-numeric user id becomes 0, which hides the business card row and
 * spares the request for the counters.
 */
function readUser() {
  const { UserInfo, TenantInfo } = LoginManager.Instance.getLoginInfo();
  const rights = UserService.Instance;
  // Trimmed before it is tested: a number made of blanks becomes empty, and isBindMobile is then
  // false even if the login says it is bound.
  const mobile = UserInfo?.HandPhone?.trim() ?? '';
  return {
    userId: Number(UserInfo?.UserUnid) || 0,
    userName: LoginManager.Instance.getLoginUserName() ?? '',
    loginName: UserInfo?.LoginName ?? '',
    mobile,
    isBindMobile: UserInfo?.IsBindMobile === true && mobile !== '',
    companyId: TenantInfo?.CompanyInfoID ?? 0,
    companyName: TenantInfo?.CompanyName ?? '',
    companyCode: TenantInfo?.ShortCode ?? '',
    mayUseYellowPage: rights.getUserAccessUseYellowPage(),
    mayPublish: rights.getUserAccessAddResource(),
    mayPlan: rights.getUserAccessKVRPPurchasePlanQBLMLogistics(),
  };
}
