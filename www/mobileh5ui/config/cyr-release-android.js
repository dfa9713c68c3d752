// The release for Android phones. It writes over the base configuration and publishes it as `ExternalConfig`.
var ExternalConfig = Object.assign(CompanyAppConfig, {
  appName: '材驿通',
  version: 9011300,
  versionMinor: 0,
  versionName: '1.13.0',
  systemType: 'android',
  environment: 'release',
  groupId: 'beta',
  checkVersion: true,
  checkHotVersion: false,
  isEnableTest: false,
  bizBaseHost: platformDomain,
  apiHost: hostOf('mobile'),
  baseApiHost: hostOf('mobile'),
});
