/** The unread messages of one type. */
export interface MsgSummaryItem {
  Group: string;
  Count: number;
  Item: { MsgContent: string; SendTime: string };
  OrderBy?: number;
}
