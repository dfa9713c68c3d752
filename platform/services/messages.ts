/*
 * Runs one message method by name for the user of a ticket. The route first settles user and
 * company through OF_TICKET, narrows the messages to that user, and then lets an entry of METHODS
 * work on this list alone. Marking as read changes the message objects in place.
 */
import { members, needCompany, userOf } from '../access';
import { accountOfTicket } from '../account/login';
import { findCompany } from '../world/companies';
import { EVERYONE } from '../world/rights';
import { fields, readJson, service } from '../service';
import { timeText } from '../world/day';
import { type Message, messages } from '../world/messages';

const DAY = 24 * 3600 * 1000;

const asSent = ({ Type: _, UserUnid: __, ...message }: Message) => message;

/** What each method does with the messages of one user in one company; the answer travels as JSON text. */
const METHODS: Record<string, (own: Message[], args: Record<string, string | number | null>, now: Date) => unknown> = {
  SearchMsgRecordSummary: (own) => ({
    Items: [...new Set(own.map((one) => one.Type))].map((Type) => {
      // Never empty, since the types were taken from the same messages; kind[0] therefore exists.
      const kind = own.filter((one) => one.Type === Type);
      return { Group: Type, Count: kind.filter((one) => !one.IsRead).length, Item: asSent(kind[0]) };
    }),
  }),
  SearchMsgRecords: (own, { MsgType, PageIndex, PageSize, StartDays }, now) => {
    // StartDays is added, so going back takes a negative number: -7 means the last week, and the
    // default is 30 days. SendTime is compared as text and must have the form that timeText gives.
    const since = timeText(new Date(now.getTime() + Number(StartDays ?? -30) * DAY));
    const found = own.filter((one) => one.Type === Number(MsgType) && one.SendTime >= since);
    const size = Number(PageSize) || 10;
    const start = ((Number(PageIndex) || 1) - 1) * size;
    return { Total: found.length, Items: found.slice(start, start + size).map(asSent) };
  },
  SetReadMsgRecordByType: (own, { Type }) => markRead(own, (one) => one.Type === Number(Type)),
  SetReadMsgRecord: (own, { Ids }) => {
    // Ids is JSON text within the already parsed Args, hence the second parse.
    const ids = readJson<number[]>(String(Ids), 'Ids').map(Number);
    return markRead(own, (one) => ids.includes(one.Id));
  },
  GetMsgRecord: (own, { Id }) => own.find((one) => one.Id === Number(Id)) ?? null,
};

/**
 * filter passes on the same objects, so the mark stays after the request. The answer is true even
 * when nothing was meant.
 */
function markRead(own: Message[], isMeant: (message: Message) => boolean): boolean {
  own.filter(isMeant).forEach((one) => (one.IsRead = true));
  return true;
}

const OF_TICKET = members(EVERYONE, {
  ask: async (c) => {
    const { MobileAPIEncryptUserInfo, TenantId } = await fields(c);
    return { user: accountOfTicket(c, MobileAPIEncryptUserInfo), company: findCompany(Number(TenantId)) ?? null };
  },
});

export default service('mobile', (app) => {
  app.post('/api/LoginV2/GetUserMsgDataAsync', OF_TICKET, async (c) => {
    const { Method = '', Args } = await fields(c);
    // hasOwn keeps inherited names such as toString from being taken for a method.
    if (!Object.hasOwn(METHODS, Method)) return c.json({ status: 1, message: '参数不正确', data: 'null' });
    const platform = c.get('platform');
    const own = messages({ platform, company: needCompany(c) }).filter((one) => one.UserUnid === userOf(c).UserUnid);
    const result = METHODS[Method](own, readJson(Args || '{}', 'Args'), platform.now());
    // The result is encoded twice: data is a JSON text inside the JSON answer.
    return c.json({ status: 0, message: '', data: JSON.stringify(result) });
  });
});
