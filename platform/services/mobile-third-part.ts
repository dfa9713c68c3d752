/*
 * Connects logins with outside accounts of WeChat and WeCom, and plays the outside end as well.
 * WXGetAuthPath sends the user to the signin page, which issues a code for each account on offer;
 * the chosen code comes back through the callback address, and WXGetLoginUserInfo exchanges it for
 * the account's data. For WeCom there are also visit codes and uploaded media. Codes and files are
 * kept in state shared by both services.
 */
import { randomBytes } from 'node:crypto';
import { EVERYBODY } from '../access';
import { accounts } from '../account/account-book';
import { loginUrl, originOf } from '../account/login';
import { OneTimeKeys } from '../account/one-time-keys';
import { OUTSIDE_ACCOUNTS, type OutsideAccount } from '../world/accounts';
import { timeText } from '../world/day';
import { mobileData, mobileRefusal, Refusal, type ServiceContext, service, state, uploadedFile } from '../service';
import { signInPage } from '../outside/sign-in-page';
import { isWebAddress, needWebAddress } from '../outside/web-address';

/** Sign-in codes that WeChat or WeCom gave out, with the state they were asked under. */
const codes = state(() => new OneTimeKeys<{ account: OutsideAccount; state: string }>());
/**
 * The value is always true because only the existence of the key counts: GotoAuthPath issues it
 * and GetAuthAppend claims it.
 */
const weComVisits = state(() => new OneTimeKeys<true>());
/** Pictures that were uploaded through the WeCom script kit. */
const media = state(() => new Map<string, File>());

/** The sign-in address when the outside account is bound. */
function autoLogin(c: ServiceContext) {
  const account = accounts(c).ofOutsideAccount(c.req.query('secretThirdPartId'));
  // The bound account is itself the verdict, so this judge needs no form and no password.
  return account ? mobileData(c, loginUrl(c, { judge: () => account })) : mobileRefusal(c, '尚未绑定材驿通账户');
}

const mobile = service('mobile', (app) => {
  app.post('/api/ThirdPart/GetAutoLogin', EVERYBODY, autoLogin);
  app.post('/api/WeCom/GetAutoLogin', EVERYBODY, autoLogin);

  app.post('/api/ThirdPart/WXGetAuthPath', EVERYBODY, (c) => {
    const { state = '', callBackUrl = '' } = c.req.query();
    if (!isWebAddress(callBackUrl)) return mobileRefusal(c, '回调地址无效');
    // URLSearchParams escapes both values, so a callback address with its own query arrives whole
    // at the signin page.
    return mobileData(c, `${originOf(c)}/outside/signin?${new URLSearchParams({ state, callBackUrl })}`);
  });

  app.post('/api/ThirdPart/WXGetLoginUserInfo', EVERYBODY, (c) => {
    const { code, state } = c.req.query();
    const signIn = codes(c).claim(code);
    // A code is good only together with the state it was issued under; a mismatch is answered just
    // like an unknown code.
    if (!signIn || signIn.state !== state) return mobileRefusal(c, '授权码无效或已使用');
    const { openid, secretunionid, nickname } = signIn.account;
    // The access token is random and isn't stored here. The nickname is escaped because it may
    // hold characters that a query can't carry.
    return mobileData(c, {
      openid,
      secretunionid,
      secretaccess_token: randomBytes(12).toString('hex'),
      nickname,
      headimgurl: `${originOf(c)}/outside/photo?name=${encodeURIComponent(nickname)}`,
    });
  });

  // The timestamp is in seconds, hence the division. The signature is 20 random bytes as 40 hex
  // characters, and is empty when url is no web address.
  app.post('/api/ThirdPart/GetWXJSSDKConfig', EVERYBODY, (c) =>
    c.json({
      appId: 'wx-stand-in',
      timestamp: Math.floor(Date.now() / 1000),
      nonceStr: randomBytes(8).toString('hex'),
      signature: isWebAddress(c.req.query('url')) ? randomBytes(20).toString('hex') : '',
    }),
  );

  // ---- WeCom
  app.get('/api/WeCom/GotoAuthPath', EVERYBODY, (c) => {
    const address = new URL(needWebAddress(c.req.query('redirectUrl')));
    // set() keeps the rest of the address's query and replaces an authCacheCode that is already
    // there, so only one reaches the page.
    address.searchParams.set('authCacheCode', weComVisits(c).issue(true));
    return c.redirect(address.href);
  });
  app.post('/api/WeCom/GetAuthAppend', EVERYBODY, (c) => {
    if (!weComVisits(c).claim(c.req.query('authCacheCode'))) return mobileRefusal(c, '授权已失效');
    // 7,200,000 milliseconds are two hours, counted from the platform's clock.
    const timeout = timeText(new Date(c.get('platform').now().getTime() + 7_200_000));
    return mobileData(c, { corpid: 'stand-in-corp', agentid: '1000001', timeout });
  });
  app.post('/api/WeCom/GetMediaData', EVERYBODY, async (c) => {
    const file = media(c).get(c.req.query('mediaId') ?? '');
    if (!file) throw new Refusal(404, '没有这个素材');
    return c.body(await file.arrayBuffer(), 200, { 'Content-Type': file.type });
  });
  app.post('/api/WeCom/GetFileSize', EVERYBODY, async (c) => {
    const address = needWebAddress(c.req.query('fileUrl'));
    // An address on another origin counts as size 0 and is never fetched. origin has no path or
    // slash, so originOf must come in the same form.
    if (new URL(address).origin !== originOf(c)) return mobileData(c, 0);
    const reply = await fetch(address);
    // The size is found by reading the whole reply. A failed fetch status gives 0 as well.
    return mobileData(c, reply.ok ? (await reply.arrayBuffer()).byteLength : 0);
  });
});

/** What WeChat and WeCom themselves would serve. */
const outside = service('outside', (app) => {
  app.get('/signin', EVERYBODY, (c) => {
    const { state = '', callBackUrl } = c.req.query();
    // The browser's user agent decides which kind of account is offered: wxwork in any case means
    // WeCom, everything else WeChat.
    const type = /wxwork/i.test(c.req.header('user-agent') ?? '') ? 'WECOM' : 'WX';
    // Returns to the caller with code and state in the query, which is how WXGetLoginUserInfo
    // later gets both. For a refusal the word 'refused' stands in the place of a code.
    const back = (code: string) => {
      const address = new URL(needWebAddress(callBackUrl));
      address.searchParams.set('code', code);
      address.searchParams.set('state', state);
      return address.href;
    };
    // Every account shown gets a fresh code bound to this state, whether it is chosen or not, so
    // each opening of the page issues a new set.
    const choices = OUTSIDE_ACCOUNTS.filter((account) => account.type === type).map((account) => ({
      name: account.nickname,
      isBound: accounts(c).ofOutsideAccount(account.secretunionid) !== null,
      address: back(codes(c).issue({ account, state })),
    }));
    return c.html(signInPage(type, choices, back('refused')));
  });

  app.post('/wecom/media', EVERYBODY, async (c) => {
    const mediaId = randomBytes(8).toString('hex');
    // The upload is awaited before the answer goes out, so GetMediaData can find the file as soon
    // as the caller knows its mediaId.
    media(c).set(mediaId, await uploadedFile(c));
    return c.json({ mediaId });
  });
});

/**
 * Both services must be exported: WXGetAuthPath leads to a page that only outside serves.
 */
export default [mobile, outside];
