/** The unread messages of one type. */
export interface MsgSummaryItem {
  Group: string;
  /** None when nobody could count them. */
  Count: number | null;
  /** The latest message. */
  Item?: { MsgContent: string; SendTime: string };
  OrderBy?: number;
}

/** What a badge has room for. */
export const MOST_SHOWN = 99;

/** How many messages are unread. "99+" says that there are more than `most`, or some that nobody could count. */
export function unreadText(items: readonly MsgSummaryItem[], most = Infinity): string {
  const count = items.reduce((sum, { Count }) => sum + (Number(Count) || 0), 0);
  const isPart = count > most || items.some(({ Count }) => Count === null);
  if (!isPart) return String(count);
  return count ? `${Math.min(count, most)}+` : '-';
}
