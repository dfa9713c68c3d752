import { createHash, randomBytes } from 'node:crypto';
import type { Account } from '../world/accounts';
import { type ServiceContext, setLoginCookie, signIn, state, userCodes, userIdOf } from '../service';
import { accounts } from './account-book';
import { OneTimeKeys } from './one-time-keys';

interface LoginAttempt {
  /** Whom the given proof lets in, or why it doesn't. Asked when the login address is opened. */
  judge: () => Account | string;
  /** The outside account the user came with; bound when the login address is opened with `bind_type`. */
  secretThirdPartId?: string;
}

const attempts = state(() => new OneTimeKeys<LoginAttempt>());

/** The address that completes a login. It carries a query already, since the client appends its own fields with "&". */
export function loginUrl(c: ServiceContext, attempt: LoginAttempt): string {
  return `${originOf(c)}/mobile/Login/Open?ticket=${attempts(c).issue(attempt)}`;
}

/** Opens a login address: the login record, with the cookie, or a refusal with its sentence. */
export function openLogin(c: ServiceContext) {
  const attempt = attempts(c).claim(c.req.query('ticket'));
  const account = attempt ? attempt.judge() : '登录地址已失效，请重新登录';
  if (typeof account === 'string') return refusedLogin(account);
  if (attempt?.secretThirdPartId && c.req.query('bind_type')) accounts(c).bind(attempt.secretThirdPartId, account);
  const userCode = randomBytes(24).toString('hex');
  signIn(c, userCode, account.UserUnid);
  setLoginCookie(c, userCode);
  return loginRecord(account, userCode);
}

export const loginRecord = (account: Account, userCode: string) => ({
  State: 1,
  UserCode: userCode,
  ErrMsg: '',
  UserContext: {
    UserUnid: account.UserUnid,
    TrueName: account.TrueName,
    UserName: account.LoginName,
    LoginName: account.LoginName,
    HandPhone: account.HandPhone,
    IsBindMobile: account.IsBindMobile,
  },
});

export const refusedLogin = (ErrMsg: string) => ({ State: 0, UserCode: '', ErrMsg });

// ---- the user ticket of the mobile API: stands for a login in requests without a cookie -----------------------------

/** One for another purpose opens nothing else. */
export const userTicket = (userCode: string, purpose = 'ticket'): string =>
  createHash('sha256').update(`${purpose} ${userCode}`).digest('hex');

/** Whose ticket it is, as long as that login lasts. */
export function accountOfTicket(c: ServiceContext, ticket = '', purpose?: string): Account | null {
  const userCode = userCodes(c).find((one) => userTicket(one, purpose) === ticket);
  return userCode === undefined ? null : accounts(c).find(userIdOf(c, userCode));
}

/** The address under which the client reached the platform: `localhost` and the machine's name both work. */
export const originOf = (c: ServiceContext): string => new URL(c.req.url).origin;
