import type { QueryReply } from './query-envelope';
import { type ApiReply, type ErpReply, isFailedReply } from './response';

/** What a service says of the rows of a query. */
interface SentRows<Row, Sums> {
  rows?: Row[] | null;
  total?: number | null;
  footer?: Sums[] | null;
}

/** The rows of one page, alone or with what the service says of all rows. None when nobody has answered. */
export type PageReply<Row, Sums = Partial<Row>> =
  Row[] | ErpReply<SentRows<Row, Sums> | null> | ApiReply<SentRows<Row, Sums> | null> | null;

/**
 * Every list that is read, in one form. Services leave an empty list out, so a missing one is a failure only where the total
 * counts rows that should be in it: more than the pages before hold.
 */
export function toPage<Row, Sums>(reply: PageReply<Row, Sums>, rowsBefore = 0): QueryReply<Row, Sums> {
  if (Array.isArray(reply)) return { status: 0, data: { rows: reply, total: 0 } };
  // An answer that was cut off is its text.
  if (typeof reply !== 'object' || isFailedReply(reply)) return { status: -1, message: reply?.message };
  const { message, data } = reply as { message?: string; data?: SentRows<Row, Sums> | null };
  const { rows, total, footer } = data ?? {};
  const isMissing = !Array.isArray(rows);
  if (isMissing && Number(total) > rowsBefore) return { status: -1, message };
  return {
    status: 0,
    message,
    data: { ...data, rows: isMissing ? [] : rows, total: total || 0, footer: footer ?? undefined },
  };
}
