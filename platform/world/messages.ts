import { SAMPLE_ACCOUNTS } from './accounts';
import { timeText } from './day';
import { type Books, companyTable, nextId } from './table';

/** A message to one user in one company. */
export interface Message {
  Id: number;
  UserUnid: number;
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

const DAY = 24 * 3600 * 1000;
const extras = (Type: number, billType: number, Id: number): string =>
  JSON.stringify(billType ? { Type, Bill: { Id, Type: billType } } : { Type });

/** Newest first within each type. */
export const messages = companyTable<Message>(({ platform }) => {
  const now = platform.now().getTime();
  return SAMPLE_ACCOUNTS.flatMap(({ UserUnid }) =>
    SAMPLES.flatMap(([Type, count, unread, daysAgo, MsgContent, billType]) =>
      Array.from({ length: count }, (_, index) => ({
        Id: Type * 1000 + index + 1,
        UserUnid,
        Type,
        MsgContent,
        SendTime: timeText(new Date(now - daysAgo * DAY - index * 7 * 60_000)),
        IsRead: index >= unread,
        Extras: extras(Type, billType, index + 1),
      })),
    ),
  );
});

/** Tells a colleague something; with a bill, a tap on the message leads to it. */
export function sendMessage(
  books: Books,
  UserUnid: number,
  { Type, text, bill }: { Type: number; text: string; bill?: { Id: number; Type: number } },
): void {
  messages(books).unshift({
    Id: nextId(books, 'message', 20_001),
    UserUnid,
    Type,
    MsgContent: text,
    SendTime: timeText(books.platform.now()),
    IsRead: false,
    Extras: extras(Type, bill?.Type ?? 0, bill?.Id ?? 0),
  });
}
