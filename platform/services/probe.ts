import { EVERYBODY } from '../access';
import { mobileData, service, userIdOf } from '../service';

/** What a client asks to see whether it reaches the services, and whether its login still holds. */
export default service('mobile', (app) => {
  app.get('/api/Login/Test', EVERYBODY, (c) => mobileData(c, true));
  app.get('/Api/Login/CheckLogin', EVERYBODY, (c) => c.json({ IsSuccess: userIdOf(c) !== null }));
});
