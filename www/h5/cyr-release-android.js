// What the web variant adds to the release: its own screens and login, no phone around it. Its links lead back to it.
Object.assign(ExternalConfig, {
  publishEnv: 'h5',
  systemType: 'browser',
  systemSubType: 'browser',
  webRoot: document.baseURI.replace(/\/$/, ''),
});
