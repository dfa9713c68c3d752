// What the local platform changes in the released configuration, for both variants: every address leads back to it.
(function () {
  var platform = scheme + location.host;
  var statements = platform + '/outside/appstatement/caiyitong';

  Object.assign(ExternalConfig, {
    bizBaseHost: location.host,
    apiHost: location.host + '/mobile',
    baseApiHost: location.host + '/mobile',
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
    officeViewerUrl: platform + '/outside/viewer',
    downloadUrl: platform + '/',
    dowloadAppPath4WX: platform + '/',
    pcSiteUrl: platform + '/',
    environment: 'dev',
  });
})();
