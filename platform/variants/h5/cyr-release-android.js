// The web variant: its own screens and login, no phone around it.
Object.assign(ExternalConfig, {
  publishEnv: 'h5',
  systemType: 'browser',
  systemSubType: 'browser',
});
