/*
 * Handles the user's account in the portal: SMS codes, passwords, removal, login by token,
 * companies with their order codes, and the photo. A login token is exchanged for a cookie in
 * PublicCheckLogin, and later requests are recognised by it. PublicGetUserOrder differs: OF_TICKET
 * reads user and company from the posted query itself. Uploaded photos sit in state beside the
 * accounts, shared by upload, logo and removal.
 */
import { EVERYBODY, members, needCompany, roleOf, userOf, USERS } from '../access';
import { accounts } from '../account/account-book';
import { accountOfTicket, loginRecord, refusedLogin } from '../account/login';
import { avatar } from '../account/avatar';
import { sendSmsCode, smsBox } from '../account/sms';
import { type AppCode, COMPANIES } from '../world/companies';
import { EVERYONE, grantedFunctions } from '../world/rights';
import { traders } from '../world/traders';
import {
  fields,
  jsonp,
  readJson,
  service,
  type ServiceContext,
  setLoginCookie,
  signOut,
  signOutEverywhere,
  state,
  uploadedFile,
  userIdOf,
} from '../service';

/**
 * Comes as JSON text in the form field query. Functions may be absent, which is not the same as an
 * empty list.
 */
interface OrderQuery {
  AuthGetConfig: { AppCode: string; Functions?: string[] }[];
  MobileAPIEncryptUserInfo: string;
  CompanyShortCode: string;
}

/**
 * Runs twice in one request, first in OF_TICKET and then in the handler, so fields must be able to
 * read the same body again.
 */
const readOrderQuery = async (c: ServiceContext) => readJson<OrderQuery>((await fields(c))['query'], 'query');

const OF_TICKET = members(EVERYONE, {
  ask: async (c) => {
    const { MobileAPIEncryptUserInfo, CompanyShortCode } = await readOrderQuery(c);
    return {
      user: accountOfTicket(c, MobileAPIEncryptUserInfo),
      company: COMPANIES.find((one) => one.ShortCode === CompanyShortCode) ?? null,
    };
  },
});

const photos = state(() => new Map<number, File>());

export default service('portal', (app) => {
  // ---- codes, passwords, the account itself
  app.get('/ashx/SendSmsCode.ashx', EVERYBODY, (c) => {
    const { tp, userName, mobile } = c.req.query();
    // A code is sent for one purpose: PublicModifyPwd accepts only a 'Password' code, not one sent
    // for a login.
    if (tp === '1') return c.text(sendSmsCode(c, 'Login', userName));
    if (tp === '4') return c.text(sendSmsCode(c, 'Password', mobile));
    return c.text('不存在的操作类型');
  });

  app.get('/ashx/PublicCheckUser.ashx', EVERYBODY, (c) => {
    const { name, value = '' } = c.req.query();
    const book = accounts(c);
    // ofPhone gives one account or null while named gives a list, hence the two tests.
    const isKnown = name === 'mobile' ? book.ofPhone(value) !== null : book.named(value).length > 0;
    return c.json({ result: isKnown, value });
  });

  app.get('/ashx/PublicInviteCode.ashx', USERS, (c) => c.json({ UserInviteCode: userOf(c).inviteCode }));

  app.post('/ashx/PublicModifyPwd.ashx', EVERYBODY, async (c) => {
    const { sourcepwd, pwd = '', HandPhone = '', SmsValidCode = '' } = await fields(c);
    // Holds for both ways below, with both ends included: 6 and 16 characters pass, 5 and 17
    // don't.
    if (pwd.length < 6 || pwd.length > 16) return c.text('密码应当为6-16位任意字符');
    // The mere presence of sourcepwd picks the way: with it the logged-in user proves the old
    // password, without it an SMS code proves the phone.
    if (sourcepwd !== undefined) {
      const account = userOf(c);
      if (account.password !== sourcepwd) return c.text('原始密码错误');
      account.password = pwd;
      return c.text('ok');
    }
    const account = accounts(c).ofPhone(HandPhone);
    if (!account || !smsBox(c).isRight(HandPhone, 'Password', SmsValidCode)) return c.text('短信验证码错误或已失效');
    // Uses up the code, so one SMS changes the password once. A wrong code returns earlier and
    // doesn't get here.
    smsBox(c).use(HandPhone, 'Password');
    account.password = pwd;
    return c.text('ok');
  });

  app.get('/ashx/PublicUnregister.ashx', USERS, (c) => {
    const account = userOf(c);
    if (c.req.query('c') !== '1') return c.text('缺少确认参数');
    accounts(c).remove(account);
    // Photo and logins are kept by user id outside the account book, so removing the account
    // doesn't clear them.
    photos(c).delete(account.UserUnid);
    signOutEverywhere(c, account.UserUnid);
    return c.text('ok');
  });

  app.get('/ashx/PublicUnbindThirdPart.ashx', USERS, (c) =>
    c.text(accounts(c).unbind(c.req.query('bind_id') ?? '', userOf(c)) ? 'ok' : '该账户没有绑定'),
  );

  // ---- the login and what it opens
  app.post('/ashx/PublicCheckLogin.ashx', EVERYBODY, async (c) => {
    const { tk = '' } = await fields(c);
    const account = accounts(c).find(userIdOf(c, tk));
    if (!account) return c.json(refusedLogin('登录已失效，请重新登录'));
    // The cookie is set only after the token has led to an account, so a stale token doesn't
    // replace a working login.
    setLoginCookie(c, tk);
    return c.json(loginRecord(account, tk));
  });

  app.get('/ashx/PublicGetUserContext.ashx', EVERYBODY, (c) => {
    const account = accounts(c).find(userIdOf(c));
    if (!account) return jsonp(c, { State: 0, ErrMsg: '登录已失效，请重新登录' });
    // Follows the order of the account's own companies and drops ids that COMPANIES doesn't know.
    // The order codes are taken out here; PublicGetUserOrder hands them out.
    const ContextJosn = account.companies.flatMap(({ id }) =>
      COMPANIES.filter((one) => one.CompanyInfoID === id).map(({ orders: _, ...company }) => company),
    );
    // The first company is named as the current one, so the order above matters.
    return jsonp(c, { State: 1, ErrMsg: '', ContextJosn, exContextJosn: ContextJosn[0].CompanyInfoID });
  });

  app.post('/ashx/PublicGetUserOrder.ashx', OF_TICKET, async (c) => {
    const { orders } = needCompany(c);
    const role = roleOf(c);
    const data = (await readOrderQuery(c)).AuthGetConfig.flatMap((asked) => {
      const app = asked.AppCode.toLowerCase() as AppCode;
      const OrderCode = orders[app];
      // An app that the company has no order for is left out of the answer instead of being
      // reported as an error.
      if (!OrderCode) return [];
      // Without Functions the answer holds null; with them it holds the granted codes in lower
      // case, or an empty list when none is granted.
      const granted = asked.Functions && grantedFunctions(role, app, asked.Functions);
      return [{ AppCode: app, OrderCode, Functions: granted?.map((code) => code.toLowerCase()) ?? null }];
    });
    return c.json({ success: true, data });
  });

  app.get('/ashx/signout.ashx', EVERYBODY, (c) => {
    signOut(c);
    setLoginCookie(c, '');
    return jsonp(c, { State: 1 });
  });

  // ---- the photo
  app.get('/Account/GetUserLogo.ashx', EVERYBODY, async (c) => {
    const userId = Number(c.req.query('ID'));
    const photo = photos(c).get(userId);
    if (photo) return c.body(await photo.arrayBuffer(), 200, { 'Content-Type': photo.type });
    const trader = traders(c.get('platform')).find((one) => one.UserUNID === userId);
    // An empty TrueName of a trader gives way to the UserName; the last sign stands for an id that
    // is neither an account nor a trader.
    const name = accounts(c).find(userId)?.TrueName ?? (trader?.TrueName || trader?.UserName) ?? '客';
    return c.body(avatar(name), 200, { 'Content-Type': 'image/svg+xml' });
  });

  app.post('/ashx/UploadUserPhoto.ashx', USERS, async (c) => {
    const { UserUnid } = userOf(c);
    const photo = await uploadedFile(c);
    // GetUserLogo later sends this type as its Content-Type, so other files are turned away before
    // they are stored.
    if (!photo.type.startsWith('image/')) return c.text('请上传图片文件');
    photos(c).set(UserUnid, photo);
    return c.text('ok');
  });
});
