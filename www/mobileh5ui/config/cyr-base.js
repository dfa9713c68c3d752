// What differs from one deployment to the next. The three scripts of this folder derive their addresses from it.
var platformDomain = 'caiyitong.example';
var Deployment = {
  // The hosts of the services, and of the instances that a company has ordered. Services behind one address, as those of
  // the local platform, stand at 'localhost:8080/{service}' and 'localhost:8080/{service}/{ordercode}'.
  serviceHost: '{service}.' + platformDomain,
  orderedHost: '{ordercode}-{service}.' + platformDomain,
  oldOAFileHost: '{companycode}kvoa-file.' + platformDomain,
  statementHost: 'statement.' + platformDomain,
  downloadHost: 'download.' + platformDomain,
  testHost: 'test.' + platformDomain,
  viewerHost: 'viewer.' + platformDomain,
  pcSiteHost: 'www.' + platformDomain,
  servicePhone: '400-000-0000',
  appRecordNo: '',
  // Whom users can call about a loan, { name, phone } each.
  loanContacts: [],
  // The platform's account for the certification of companies, and for 华东, 华南, 西南, 西北 one { contact, mobile, address }.
  certificationAccount: { name: '', bank: '', number: '' },
  certificationOffices: [],
  // What the QR code of the platform's service account in WeChat holds.
  serviceAccountUrl: '',
};

var isUseHttps = /^(app)?https:$/.test(location.protocol);
var scheme = isUseHttps ? 'https://' : 'http://';

function hostOf(service) {
  return Deployment.serviceHost.replace('{service}', service);
}

var CompanyAppConfig = (function () {
  var statementSite = scheme + Deployment.statementHost;
  var mobileApi = scheme + hostOf('mobile');

  return {
    appCode: 'caiyitong',
    appName: '材驿通',
    appType: 'APP',
    companyCode: 'all',
    publishEnv: 'app',
    systemSubType: 'app',
    systemSubTypeConfig: {},
    isWeComApp: false,
    isUseHttps: isUseHttps,

    webRoot: statementSite + '/h5',
    shareRoot: statementSite + '/h5',
    pluginRoot: statementSite + '/plugin',
    userProtocoUrl: statementSite + '/appstatement/caiyitong/privacypolicy.html?v2',
    userAgreementUrl: statementSite + '/appstatement/caiyitong/agreement.html?v2',
    unregisterProtocolUrl: statementSite + '/appstatement/caiyitong/unregisternotice.html',
    loginH5Url: statementSite + '/login/autologin',
    storageServiceHost: hostOf('storage'),
    consignorDispatchHost: hostOf('dispatch'),
    oldOAFileHost: Deployment.oldOAFileHost,
    officeViewerUrl: scheme + Deployment.viewerHost + '/view',
    shareDefaultIcon: mobileApi + '/Static/wechatshareicon.jpg',
    certificatedInfoZipPath: mobileApi + '/UserFile/certification.rar',
    testNetAccessibleUrl: 'http://' + hostOf('mobile') + '/api/Login/Test',
    downloadUrl: scheme + Deployment.testHost + '/wx/downloadappwg/',
    dowloadAppPath4WX: scheme + Deployment.downloadHost + '/wx/downloadappw',
    pcSiteUrl: scheme + Deployment.pcSiteHost,
    loginBridgePage: 'LoginBridge2.html',

    servicePhone: Deployment.servicePhone,
    servicePhoneName: Deployment.servicePhone,
    appRecordNo: Deployment.appRecordNo,
    certificationAccount: Deployment.certificationAccount,
    certificationOffices: Deployment.certificationOffices,
    serviceAccountUrl: Deployment.serviceAccountUrl,
    loanContacts: Deployment.loanContacts,
    versionTip: null,

    hdSupport: true,
    isCanEditUserPhoto: true,
    isCanShare: true,
    isEnableFaceLogin: true,
    isEnableFaceVerify: false,
    isEnablePushNotification: true,
    isShowAboutUS: true,
    isShowEnterpriseAuthMode: true,
    isShowInvite: true,
    isShowLoginAD: true,
    isShowLoginByPhone: true,
    isShowMarketResource: true,
    isShowMyIdCard: true,
    isShowMyNewOA: false,
    isShowMyOA: false,
    isShowOldOA: true,
    isShowRegister: true,
    isShowUnregister: true,
    isShowUpdVersionDetail: false,
    isShowYellowPage: true,
  };
})();
