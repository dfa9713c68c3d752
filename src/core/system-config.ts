import { Utility } from '../utility/utility';

// What holds without the configuration scripts: a browser on a developer's machine against the test server.
const PLATFORM_DOMAIN = 'caiyitong.example';
const STATEMENT_SITE = `http://statement.${PLATFORM_DOMAIN}`;
const DOWNLOAD_SITE = `http://download.${PLATFORM_DOMAIN}`;
const MOBILE_API = `http://mobile.${PLATFORM_DOMAIN}`;
const TEST_SERVER = `test.${PLATFORM_DOMAIN}`;
const LOCAL_WEB_ROOT = 'http://localhost:8080/mobileh5ui';

type SystemType = 'browser' | 'android' | 'ios';
/** The environment for which the device is chosen. */
type SystemSubType = SystemType | 'browsertest' | 'wechatminipro' | 'wecomminipro' | 'wechatpro' | 'app';

const DEFAULTS = {
  appCode: 'caiyitong',
  version: 104,
  versionMinor: 0,
  versionName: '1.0.4.6',
  systemType: 'browser' as SystemType,
  /** "all" for the app of all companies. */
  companyCode: 'all',
  hdSupport: true,
  checkVersion: false,
  checkHotVersion: false,
  isEnableTest: false,
  appName: '材驿通',
  bizBaseHost: PLATFORM_DOMAIN,
  apiHost: `${TEST_SERVER}/Mobile`,
  baseApiHost: `${TEST_SERVER}/Mobile`,
  environment: 'dev',
  groupId: 'test',
  loginTimoutDays: 90,
  servicePhone: '400-000-0000',
  servicePhoneName: '400-000-0000',
  userProtocoUrl: `${STATEMENT_SITE}/privacypolicy.html`,
  userAgreementUrl: `${STATEMENT_SITE}/agreement.html`,
  isShowLoginByAnonymous: false,
  isShowLoginByPhone: true,
  isShowRegister: true,
  isShowLoginAD: true,
  isShowMyOA: false,
  isShowMyNewOA: false,
  publishEnv: 'app' as 'app' | 'h5',
  webRoot: LOCAL_WEB_ROOT,
  shareRoot: LOCAL_WEB_ROOT,
  downloadUrl: `http://${TEST_SERVER}/wx/downloadappwg/`,
  isShowUpdVersionDetail: false,
  pluginRoot: `${STATEMENT_SITE}/plugin`,
  shareDefaultIcon: `${MOBILE_API}/Static/wechatshareicon.jpg`,
  certificatedInfoZipPath: `${MOBILE_API}/UserFile/certification.rar`,
  dowloadAppPath4WX: `${DOWNLOAD_SITE}/wx/downloadappw`,
  isUseHttps: false,
  isEnableFaceVerify: false,
  isEnableFaceLogin: true,
  getIsEnableFaceLogin: (): boolean => SystemConfig.isEnableFaceLogin,
  isShowOldOA: true,
  isShowMarketResource: true,
  isCanShare: true,
  isShowYellowPage: true,
  isShowMyIdCard: true,
  isCanEditUserPhoto: true,
  isEnableTheme: true,
  isShowChangePWD: true,
  isShowUnregister: true,
  isEnablePushNotification: false,
  unregisterProtocolUrl: `${STATEMENT_SITE}/appstatement/caiyitong/unregisternotice.html`,
  /** Login names, in lower case, whose owners can't delete the account. */
  unregisterRefusedAccounts: [] as string[],
  /** ms that the automatic login waits first. */
  waitDeviceReadyTime: 300,
  /** Keeps the bytes of all documents. May carry a path behind the host. */
  storageServiceHost: `storage.${PLATFORM_DOMAIN}`,
  /** Where a company's old OA gives out its files. */
  oldOAFileHost: `{companycode}kvoa-file.${PLATFORM_DOMAIN}`,
  /** A page that shows the office document whose address it gets as `src`. */
  officeViewerUrl: `https://viewer.${PLATFORM_DOMAIN}/view`,
  /** The platform's site for desktop browsers. */
  pcSiteUrl: `https://www.${PLATFORM_DOMAIN}`,
  /** Whom a user can call about a loan. */
  loanContacts: [] as { name: string; phone: string }[],
  /** Further hosts, with their port, that hot updates may come from. */
  hotUpdateHosts: [] as string[],
  /** The script kit that pages inside WeChat load. */
  wechatScriptUrl: 'https://res.wx.qq.com/open/js/jweixin-1.6.0.js',
  /** What the QR code of the platform's service account in WeChat holds. Without it nobody is invited there. */
  serviceAccountUrl: '',
  /** Longest wait in ms for the device set-up. */
  waitAppInitedTime: 500,
  isEnableTrace: true,
  isShowInvite: true,
  versionTip: null as string | null,
  isShowEnterpriseAuthMode: true,
  /** Where companies transfer the small sum that certifies them. */
  certificationAccount: { name: '', bank: '', number: '' },
  /** Whom they ask: one office for each region, in the order of the notice. */
  certificationOffices: [] as { contact: string; mobile: string; address: string }[],
  /** The freight service that keeps the dispatch bills of all companies. */
  consignorDispatchHost: '',
  /** The start-up may replace it from the configuration of the phone's maker. */
  isShowPassedContent: true,
  lazyCheckVersionMS: 30000,
  testNetAccessibleUrl: `${MOBILE_API}/api/Login/Test`,
  isOAV2CheckedNoticeNextExecutor: false,
  isOAV2CheckedNoticeStartUser: false,
  isShowAboutUS: false,
  /** In test mode only: a login token, and what the password login is filled with. None goes into a report. */
  loginToken: null as string | null,
  testLoginName: '',
  testLoginPassword: '',
  govICPQueryWebsite: 'https://beian.miit.gov.cn',
  appRecordNo: '',
  isNeedAgreedUserAgreement: true,
  loginH5Url: `https://statement.${PLATFORM_DOMAIN}/login/autologin`,
  isH5LoginWeb: false,
  loginBridgePage: 'LoginBridge2.html',
  isWeComApp: false,
  wecomSuiteId: '',
  appType: 'APP',
  systemSubType: 'browser' as SystemSubType,
  systemSubTypeConfig: {} as Record<string, unknown>,
  isNeedLoadUserNewMessage: true,
  isNeedLoadFunctionORACOnLogin: true,
  wechatH5AccessPath: '',
  wechatMiniProEvnVersion: 'release',
  end: true,
};

export type SystemConfigRecord = Readonly<Omit<typeof DEFAULTS, 'isShowPassedContent'>> & {
  isShowPassedContent: boolean;
};

/** The defaults with what the configuration scripts say. Only a missing value leaves a default; null and "" don't. */
export function mergeSystemConfig(external: Record<string, unknown> = {}): SystemConfigRecord {
  const entries = Object.entries(DEFAULTS).map(([key, value]) => [
    key,
    external[key] === undefined ? value : external[key],
  ]);
  const config = Object.fromEntries(entries) as typeof DEFAULTS;
  if (config.systemSubType === 'app') config.systemSubType = config.systemType;
  return config;
}

/** The settings of this deployment, read once. Every part of the client takes them from here. */
export const SystemConfig: SystemConfigRecord = mergeSystemConfig(
  (globalThis as { ExternalConfig?: Record<string, unknown> }).ExternalConfig,
);

Utility.isTraceOn = () => SystemConfig.isEnableTrace;
