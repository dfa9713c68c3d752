/*
 * Handles the login of the mobile service, by password or text message. The propare route hands
 * out a sign-in address together with a function that judges the form, Login/Open finishes the
 * login for key holders, and result exchanges the user code for a ticket. LoginBridge2 carries an
 * existing login over into another window.
 */
import { EVERYBODY, KEY_HOLDERS } from '../access';
import { accounts } from '../account/account-book';
import { loginUrl, openLogin, userTicket } from '../account/login';
import { smsBox } from '../account/sms';
import type { Account } from '../world/accounts';
import { needWebAddress } from '../outside/web-address';
import { fields, jsonp, mobileData, Refusal, type ServiceContext, service, setLoginCookie, userIdOf } from '../service';

/** Whom the fields of the login form let in, or what the user is told. */
function judge(c: ServiceContext, form: Record<string, string>): Account | string {
  const { LoginName = '', Password = '', SmsValidCode = '', LoginType } = form;
  if (LoginType === 'mobile') {
    const account = accounts(c).ofPhone(LoginName);
    // An unknown phone number and a wrong code get the same answer. use() below is reached only
    // after a right code.
    if (!account || !smsBox(c).isRight(LoginName, 'Login', SmsValidCode)) return '短信验证码错误或已失效';
    smsBox(c).use(LoginName, 'Login');
    return account;
  }
  // Any LoginType other than 'mobile', a missing one included, is judged by password.
  return accounts(c).withPassword(LoginName, Password) ?? '用户名或密码错误';
}

export default service('mobile', (app) => {
  app.post('/Api/login/propare', EVERYBODY, async (c) => {
    const form = await fields(c);
    const secretThirdPartId = form['SecretThirdPartId'];
    // judge isn't run here but handed over as a function, so success means only that an address
    // was made, not that the login data is right.
    return c.json({ success: true, Content: loginUrl(c, { judge: () => judge(c, form), secretThirdPartId }) });
  });

  app.get('/Login/Open', KEY_HOLDERS, (c) => jsonp(c, openLogin(c)));
  app.post('/Login/Open', KEY_HOLDERS, (c) => c.json(openLogin(c)));

  app.post('/api/LoginV2/result', EVERYBODY, async (c) => {
    const form = await fields(c);
    const userCode = form['UserCode'] ?? '';
    const userId = userIdOf(c, userCode);
    // The code must belong to the very user named in the form. Form values are text, hence
    // String().
    if (userId === null || String(userId) !== form['UserContext[UserUnid]'])
      return c.json({ success: false, data: null, ErrMsg: '登录信息无效，请重新登录' });
    return c.json({ success: true, data: userTicket(userCode), ErrMsg: '' });
  });

  // The portal ends the login itself, right after this.
  app.get('/Api/LoginV2/SignOut', EVERYBODY, (c) => mobileData(c, 'ok'));

  /** Takes a login over into a page that a second window opens. */
  app.get('/Proxy/LoginBridge2.html', KEY_HOLDERS, (c) => {
    const { tk = '', jump = '' } = c.req.query();
    if (userIdOf(c, tk) === null) throw new Refusal(401, '登录已超时请重新登录');
    // The cookie is set before redirect() builds its answer, so that it travels with it, and only
    // after the check above has passed.
    setLoginCookie(c, tk);
    return c.redirect(needWebAddress(jump));
  });
});
