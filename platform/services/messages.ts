import { accountOfTicket } from '../account/login';
import { COMPANIES } from '../data/companies';
import { fields, readJson, Refusal, service, state } from '../service';

interface Message {
  Id: number;
  Type: number;
  MsgContent: string;
  SendTime: string;
  IsRead: boolean;
  /** JSON text: the bill or screen that the message leads to. */
  Extras: string;
}

/** Message type, how many there are, how many are unread, age of the newest in days, text, kind of the bill. */
const SAMPLES: [type: number, count: number, unread: number, daysAgo: number, text: string, billType: number][] = [
  [0, 3, 1, 2, '系统将于周六22:00进行维护', 0],
  [1, 12, 4, 0, '您有一条采购付款申请待审批', 10],
  [3, 130, 118, 0, '长桥样例建设向您发起交易', 3],
  [5, 6, 0, 5, '客户已付款，请安排发货', 2],
  [8, 9, 2, 1, '物流已派车：样A00001\n司机甲 15400000501', 1],
  // Older than a month: listed, but no longer counted by the badge.
  [12, 4, 3, 45, '收到货款 128,000.00 元', 0],
];

const PAGE_DAYS = 24 * 3600 * 1000;
const mailboxes = state(() => new Map<string, Message[]>());

function createMessages(): Message[] {
  return SAMPLES.flatMap(([Type, count, unread, daysAgo, MsgContent, billType]) =>
    Array.from({ length: count }, (_, index) => ({
      Id: Type * 1000 + index + 1,
      Type,
      MsgContent,
      SendTime: timeText(new Date(Date.now() - daysAgo * PAGE_DAYS - index * 7 * 60_000)),
      IsRead: index >= unread,
      Extras: JSON.stringify(billType ? { Type, Bill: { Id: index + 1, Type: billType } } : { Type }),
    })),
  );
}

/** Local time in the form of all services. */
function timeText(date: Date): string {
  const offset = date.getTimezoneOffset() * 60_000;
  return new Date(date.getTime() - offset).toISOString().slice(0, 19).replace('T', ' ');
}

const withoutType = ({ Type: _, ...message }: Message) => message;

/** What each method does with the messages of one user in one company; the answer travels as JSON text. */
const METHODS: Record<string, (messages: Message[], args: Record<string, string | number | null>) => unknown> = {
  SearchMsgRecordSummary: (messages) => ({
    Items: [...new Set(messages.map((one) => one.Type))].map((Type) => {
      const own = messages.filter((one) => one.Type === Type);
      return { Group: Type, Count: own.filter((one) => !one.IsRead).length, Item: withoutType(own[0]) };
    }),
  }),
  SearchMsgRecords: (messages, { MsgType, PageIndex, PageSize, StartDays }) => {
    const since = timeText(new Date(Date.now() + Number(StartDays ?? -30) * PAGE_DAYS));
    const found = messages.filter((one) => one.Type === Number(MsgType) && one.SendTime >= since);
    const size = Number(PageSize) || 10;
    const start = ((Number(PageIndex) || 1) - 1) * size;
    return { Total: found.length, Items: found.slice(start, start + size).map(withoutType) };
  },
  SetReadMsgRecordByType: (messages, { Type }) => markRead(messages, (one) => one.Type === Number(Type)),
  SetReadMsgRecord: (messages, { Ids }) => {
    const ids = readJson<number[]>(String(Ids), 'Ids').map(Number);
    return markRead(messages, (one) => ids.includes(one.Id));
  },
  GetMsgRecord: (messages, { Id }) => messages.find((one) => one.Id === Number(Id)) ?? null,
};

function markRead(messages: Message[], isMeant: (message: Message) => boolean): boolean {
  messages.filter(isMeant).forEach((one) => (one.IsRead = true));
  return true;
}

export default service('mobile', (app) => {
  app.post('/api/LoginV2/GetUserMsgDataAsync', async (c) => {
    const { MobileAPIEncryptUserInfo, TenantId, Method = '', Args } = await fields(c);
    const account = accountOfTicket(c, MobileAPIEncryptUserInfo);
    if (!account) throw new Refusal(401, '登录已超时请重新登录');
    const company = COMPANIES.find((one) => one.CompanyInfoID === Number(TenantId));
    if (!company || !Object.hasOwn(METHODS, Method)) return c.json({ status: 1, message: '参数不正确', data: 'null' });
    const key = `${account.UserUnid} ${company.CompanyInfoID}`;
    const messages = mailboxes(c).get(key) ?? createMessages();
    mailboxes(c).set(key, messages);
    const result = METHODS[Method](messages, readJson(Args || '{}', 'Args'));
    return c.json({ status: 0, message: '', data: JSON.stringify(result) });
  });
});
