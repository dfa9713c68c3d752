/*
 * Sends the SMS code for a registration and opens the account from the form that brings the code
 * back. The form, the code, the phone and the login name are checked in this order, and the first
 * failure ends the request.
 */
import { EVERYBODY } from '../access';
import { accounts } from '../account/account-book';
import { sendSmsCode, smsBox } from '../account/sms';
import { fields, service } from '../service';

export default service('registe', (app) => {
  app.get('/ashx/SendSmsCode.ashx', EVERYBODY, (c) => c.text(sendSmsCode(c, 'Register', c.req.query('mobile'))));

  app.post('/ashx/PublicRegister.ashx', EVERYBODY, async (c) => {
    const { LoginName, TrueName, Password, InvitationCode = '', HandPhone, SmsValidCode } = await fields(c);
    const refuse = (ErrMsg: string) => c.json({ State: 0, UserCode: '', ErrMsg });
    if (!LoginName || !TrueName || !Password || !HandPhone) return refuse('注册信息不完整');
    if (!smsBox(c).isRight(HandPhone, 'Register', SmsValidCode)) return refuse('短信验证码错误或已失效');
    if (accounts(c).ofPhone(HandPhone)) return refuse('手机号已注册');
    if (accounts(c).named(LoginName).length > 0) return refuse('登录名已存在，请稍候再试');
    // Spent only after all checks, so a taken login name doesn't cost the visitor his code.
    smsBox(c).use(HandPhone, 'Register');
    const account = accounts(c).register({ LoginName, TrueName, HandPhone, password: Password }, InvitationCode.trim());
    return c.json({ State: 1, UserCode: String(account.UserUnid), ErrMsg: '' });
  });
});
