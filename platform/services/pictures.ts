/*
 * Answers the share icon with a drawn avatar, sent as SVG despite its jpg path.
 */
import { EVERYBODY } from '../access';
import { avatar } from '../account/avatar';
import { service } from '../service';

export default service('mobile', (app) => {
  app.get('/Static/wechatshareicon.jpg', EVERYBODY, (c) =>
    c.body(avatar('材驿通'), 200, { 'Content-Type': 'image/svg+xml' }),
  );
});
