/*
 * Hands out picture captchas in two steps: one route draws a captcha and answers by JSONP with an
 * address that carries its key, and the other finds the captcha by that key and returns its SVG
 * picture, or 404.
 */
import { EVERYBODY } from '../access';
import { captchas, drawCaptcha } from '../account/captcha';
import { originOf } from '../account/login';
import { jsonp, Refusal, service } from '../service';

export default service('validcode', (app) => {
  app.get('/ValidCode/GetPath', EVERYBODY, (c) => {
    const category = c.req.query('cat') ?? '';
    const key = captchas(c).issue(drawCaptcha(category));
    return jsonp(c, `${originOf(c)}/validcode/ValidCode/Picture?cat=${encodeURIComponent(category)}&m=${key}`);
  });

  app.get('/ValidCode/Picture', EVERYBODY, (c) => {
    const captcha = captchas(c).look(c.req.query('m'));
    if (!captcha) throw new Refusal(404, '图形验证码已失效');
    return c.body(captcha.picture, 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'no-store' });
  });
});
