import { randomInt } from 'node:crypto';
import { type ServiceContext, state } from '../service';
import { accounts } from './account-book';
import { captchas, judgeTaps } from './captcha';

/** What a code is good for; the captcha before it has the same category. */
export type SmsPurpose = 'Login' | 'Register' | 'Password';

/** What stands on a phone, whoever has sent it. */
export interface TextMessage {
  phone: string;
  text: string;
  sentAt: Date;
}

export interface SmsMessage {
  phone: string;
  purpose: SmsPurpose;
  code: string;
  sentAt: number;
  isUsed: boolean;
}

const MINUTES = 5;
const PURPOSES: Record<SmsPurpose, string> = { Login: '登录', Register: '注册', Password: '修改密码' };

/** Plays the phones: whoever reads this has the codes. */
export class SmsBox {
  /** Newest first. */
  readonly messages: SmsMessage[] = [];
  /** All text messages, codes included. Newest first. */
  readonly texts: TextMessage[] = [];

  /** `now` is the platform's clock. */
  constructor(private readonly now: () => Date) {}

  send(phone: string, purpose: SmsPurpose): void {
    const code = String(randomInt(100_000, 1_000_000));
    this.messages.unshift({ phone, purpose, code, sentAt: Date.now(), isUsed: false });
    this.tell(phone, `${PURPOSES[purpose]}验证码 ${code}`);
  }

  /** Sends any other text. */
  tell(phone: string, text: string): void {
    this.texts.unshift({ phone, text, sentAt: this.now() });
  }

  /** Only the newest code of a number counts. */
  isRight(phone: string, purpose: SmsPurpose, code: string): boolean {
    const message = this.newest(phone, purpose);
    return message?.code === code && !message.isUsed && Date.now() - message.sentAt < MINUTES * 60_000;
  }

  /** A code that has served its purpose is worth nothing any more. */
  use(phone: string, purpose: SmsPurpose): void {
    const message = this.newest(phone, purpose);
    if (message) message.isUsed = true;
  }

  private newest(phone: string, purpose: SmsPurpose): SmsMessage | undefined {
    return this.messages.find((one) => one.phone === phone && one.purpose === purpose);
  }
}

export const smsBox = state((platform) => new SmsBox(() => platform.now()));

/** Sends a code when the captcha was solved and the number fits the purpose: "ok" or the sentence for the user. */
export function sendSmsCode(c: ServiceContext, purpose: SmsPurpose, phone = ''): string {
  const captcha = captchas(c).claim(c.req.query('m'));
  if (captcha?.category !== purpose) return '图形验证码已失效，请重新点击';
  if (!judgeTaps(captcha, c.req.query('ps') ?? '')) return '图形验证码错误，请重新点击倒立文字';
  const isKnown = accounts(c).ofPhone(phone) !== null;
  if (purpose === 'Register' && isKnown) return '系统存在相同手机号码且已被绑定';
  if (purpose !== 'Register' && !isKnown) return '该手机号尚未注册';
  smsBox(c).send(phone, purpose);
  return 'ok';
}
