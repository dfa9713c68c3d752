/** The unread messages of one type. */
export interface MsgSummaryItem {
  Group: string;
  Count: number;
  /** The latest message. */
  Item?: { MsgContent: string; SendTime: string };
  OrderBy?: number;
}
