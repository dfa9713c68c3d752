// What the local platform changes in the released configuration, for both variants: every address leads back to it.
(function () {
  var platform = scheme + location.host;
  // Common folder of the three statement pages: user agreement, privacy policy and notice on
  // closing an account.
  var statements = platform + '/outside/appstatement/caiyitong';

  // Object.assign replaces the members named here and leaves the others as released, so
  // ExternalConfig must exist already. The {companycode} in one address is plain text at this
  // point, not a value filled in here.
  Object.assign(ExternalConfig, {
    bizBaseHost: location.host,
    webRoot: platform + '/h5',
    shareRoot: platform + '/h5',
    loginH5Url: platform + '/outside/login/autologin',
    userAgreementUrl: statements + '/agreement.html',
    userProtocoUrl: statements + '/privacypolicy.html',
    unregisterProtocolUrl: statements + '/unregisternotice.html',
    govICPQueryWebsite: platform + '/outside/icp',
    shareDefaultIcon: platform + '/mobile/Static/wechatshareicon.jpg',
    certificatedInfoZipPath: platform + '/mobile/UserFile/certification.rar',
    testNetAccessibleUrl: platform + '/mobile/api/Login/Test',
    wechatScriptUrl: platform + '/outside/scripts/script-kit.js',
    storageServiceHost: location.host + '/storage',
    oldOAFileHost: location.host + '/oafiles/{companycode}',
    consignorDispatchHost: location.host + '/dispatch',
    officeViewerUrl: platform + '/outside/viewer',
    downloadUrl: platform + '/',
    dowloadAppPath4WX: platform + '/',
    pcSiteUrl: platform + '/',
    appRecordNo: '样ICP备00000001号-1A',
    loanContacts: [
      { name: '助贷专员甲', phone: '15400000701' },
      { name: '助贷专员乙', phone: '15400000702' },
    ],
    environment: 'dev',
    serviceAccountUrl: platform + '/',
    certificationAccount: { name: '样例平台有限公司', bank: '样例银行北岭支行', number: '0000 0000 0000 0001' },
    certificationOffices: [
      { contact: '赵小东', mobile: '15400009001', address: '杭州市样例路1号' },
      { contact: '钱小南', mobile: '15400009002', address: '广州市样例路2号' },
      { contact: '孙小西', mobile: '15400009003', address: '成都市样例路3号' },
      { contact: '李小北', mobile: '15400009004', address: '西安市样例路4号' },
    ],
  });
})();
