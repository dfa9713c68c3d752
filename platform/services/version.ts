import { mobileData, service } from '../service';

export default service('mobile', (app) => {
  app.post('/api/Version/GetConfig', (c) => mobileData(c, JSON.stringify({ isShowPassedContent: true })));
});
