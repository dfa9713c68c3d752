/*
 * Certifies a person by face, binds that face as a way to log in, and checks it again before a
 * login or an action. A check leaves as a one-time key with its purpose; the client brings the key
 * back with the matching order number, and claimCheck turns the pair into an account. The flags on
 * account.face fix the order: a passed certification opens binding, and a finished binding allows
 * face login. Open checks, open bindings and the times of passed checks are kept in service state.
 */
import { type Access, EVERYBODY, KEY_HOLDERS, type ServiceApp, userOf } from '../access';
import { accounts } from '../account/account-book';
import { accountOfTicket, loginUrl, originOf } from '../account/login';
import { OneTimeKeys } from '../account/one-time-keys';
import type { Account } from '../world/accounts';
import { mobileData, mobileRefusal, type ServiceContext, service, state } from '../service';

/** How long a passed face check spares the next one on the same phone. */
const CHECK_COUNTS_HOURS = 24;

interface FaceCheck {
  userId: number;
  purpose: 'certify' | 'action' | 'login';
}
/**
 * isDone starts as false and turns true when the bind address is opened; the client's own report
 * of success isn't enough without it.
 */
interface Binding {
  userId: number;
  isDone: boolean;
}

const checks = state(() => new OneTimeKeys<FaceCheck>());
const bindings = state(() => new OneTimeKeys<Binding>());
/** User and phone → time of the last passed check. */
const passed = state(() => new Map<string, number>());

/**
 * Derived from the key alone, so it needn't be stored: a certifyId of ab12cd34ef56 gives
 * FVAB12CD34EF.
 */
const orderNo = (certifyId: string) => `FV${certifyId.slice(0, 10).toUpperCase()}`;

function issueCheck(c: ServiceContext, { UserUnid }: Account, purpose: FaceCheck['purpose']) {
  const CertifyId = checks(c).issue({ userId: UserUnid, purpose });
  return { Id: UserUnid, CertifyId, OuterOrderNo: orderNo(CertifyId) };
}

/** The account that a finished check belongs to; none when the check is unknown, was used before or had another purpose. */
function claimCheck(c: ServiceContext, purpose: FaceCheck['purpose']): Account | null {
  const { certifyId = '', outerOrderNo } = c.req.query();
  // The key is claimed before purpose and order number are compared, so a mismatch uses it up as
  // well and the client has to ask for a new check.
  const check = checks(c).claim(certifyId);
  return check?.purpose === purpose && orderNo(certifyId) === outerOrderNo ? accounts(c).find(check.userId) : null;
}

export default service('mobile', (app) => {
  const certify = forUsers(app);

  certify('GetRealPeopleCertifyId', (c, account) => {
    const { CertifyId, OuterOrderNo } = issueCheck(c, account, 'certify');
    return mobileData(c, { CertifyId, OuterOrderNo });
  });
  certify('AfterClientRealIdentity', (c, account) => {
    // Accounts are compared as objects, not by id, so the ticket lookup and accounts(c).find must
    // return the same instance.
    if (claimCheck(c, 'certify') !== account) return mobileRefusal(c, '认证结果无效，请重新认证');
    account.face.IsPassed = true;
    return mobileData(c, true);
  });
  certify('GetRealIdentityResult', (c, { face }) => mobileData(c, face));

  // ---- the face as a way to log in
  certify('GetBindThirdPartPath', (c, { UserUnid, face }) => {
    if (!face.IsPassed) return mobileRefusal(c, '请先完成实人认证');
    if (face.IsBindThirdPartLogin) return mobileData(c, 'bound');
    const ThirdPartId = bindings(c).issue({ userId: UserUnid, isDone: false });
    return mobileData(c, { ThirdPartId, Path: `${originOf(c)}/mobile/Vision/Bind?id=${ThirdPartId}` });
  });
  app.get('/Vision/Bind', KEY_HOLDERS, (c) => {
    // look leaves the key in place, because SetBindThirdPartAccountResult still has to claim it.
    const binding = bindings(c).look(c.req.query('id'));
    if (!binding) return c.text('绑定地址已失效');
    binding.isDone = true;
    return c.text('ok');
  });
  certify('SetBindThirdPartAccountResult', (c, { UserUnid, face }) => {
    const { isSuccss, thirdPartId, isEnable } = c.req.query();
    const binding = bindings(c).claim(thirdPartId);
    if (binding?.userId !== UserUnid) return mobileRefusal(c, '绑定信息无效，请重试');
    // Any report other than a success of an opened binding clears this flag, and the next line
    // then clears the login flag with it.
    face.IsBindThirdPartLogin = isSuccss === 'true' && binding.isDone;
    face.IsEnableThirdPartLogin = face.IsBindThirdPartLogin && isEnable === 'true';
    return mobileData(c, true);
  });
  certify('SetEnableFaceIdLogin', (c, { face }) => {
    // Keeps the rule that face login is enabled only for a bound face.
    if (!face.IsBindThirdPartLogin) return mobileRefusal(c, '尚未绑定人脸识别信息');
    face.IsEnableThirdPartLogin = c.req.query('isEnable') === 'true';
    return mobileData(c, true);
  });

  // ---- checks before an action of a logged-in user
  certify('CheckBioassayIsValid', (c, { UserUnid }) => {
    // A phone without an entry counts as checked at time 0 and so is invalid. A check from 23
    // hours ago is valid, one from exactly 24 hours ago no longer is.
    const lastPassed = passed(c).get(`${UserUnid} ${c.req.query('deviceUUID')}`) ?? 0;
    return mobileData(c, Date.now() - lastPassed < CHECK_COUNTS_HOURS * 3_600_000 ? 'valid' : 'invalid');
  });
  certify('GetBioassayCertifyIdByLogin', (c, account) =>
    account.face.IsPassed ? mobileData(c, issueCheck(c, account, 'action')) : mobileRefusal(c, '请先完成实人认证'),
  );

  // ---- face login: the user is known by the id of the bound face alone
  app.post('/api/Vision/GetBindAndEnableThirdPartRealIdentityId', EVERYBODY, (c) => {
    const named = accounts(c).named(c.req.query('userCode'));
    // The answer is one number: -9 when several accounts fit the code, 0 when none fits or face
    // login is off, otherwise the user's id.
    if (named.length > 1) return mobileData(c, -9);
    return mobileData(c, named[0]?.face.IsEnableThirdPartLogin ? named[0].UserUnid : 0);
  });
  app.post('/api/Vision/GetBioassayCertifyIdById', EVERYBODY, (c) => {
    const account = accounts(c).find(Number(c.req.query('id')));
    if (!account?.face.IsEnableThirdPartLogin) return mobileRefusal(c, '尚未启用扫脸登录');
    return mobileData(c, issueCheck(c, account, 'login'));
  });

  app.post('/api/Vision/AfterBioassayCertify', KEY_HOLDERS, (c) => {
    const { id, deviceUUID, encryptUserInfo } = c.req.query();
    // With an id the request finishes a login and gets a login address; without one it finishes an
    // action check and needs the ticket of the same account too.
    const account = claimCheck(c, id ? 'login' : 'action');
    if (!account) return mobileRefusal(c, '检测结果无效，请重新检测');
    if (id) return mobileData(c, loginUrl(c, { judge: () => account }));
    if (accountOfTicket(c, encryptUserInfo) !== account) return mobileRefusal(c, '登录已失效，请重新登录');
    // The key must be built as in CheckBioassayIsValid: user id, a space, then deviceUUID.
    passed(c).set(`${account.UserUnid} ${deviceUUID}`, Date.now());
    return mobileData(c, 1);
  });
});

/**
 * Initialised after the service call above, so the routes can use it only because service runs its
 * callback once the module has loaded.
 */
const OF_TICKET: Access = {
  ask: (c) => ({ user: accountOfTicket(c, c.req.query('encryptUserInfo')), company: null }),
};

/** Registers operations that ask for the user ticket. */
function forUsers(app: ServiceApp) {
  return (name: string, answer: (c: ServiceContext, account: Account) => Response) =>
    app.post(`/api/Vision/${name}`, OF_TICKET, (c) => answer(c, userOf(c)));
}
