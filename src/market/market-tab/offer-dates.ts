/*
 * Offers the choices of publishing dates and turns the chosen one into the time fields of a
 * resource query.
 */
import type { ResourceQuery } from '../../partners/trade-shop.service';
import { DateUtil } from '../../utility/date-util';

export const OFFER_DATES = [
  { value: '0', text: '全部' },
  { value: '1', text: '今日' },
  { value: '2', text: '三日' },
  { value: '3', text: '新发布' },
];

const THREE_DAYS = 3;

/** The days of a choice. What has been published newly, the service judges. */
export function readOfferDates(
  value: string,
  now: Date,
): Pick<ResourceQuery, 'startTime' | 'endTime' | 'timeSpanType'> {
  if (value === '0') return { startTime: '', endTime: '', timeSpanType: null };
  if (value === '3') return { startTime: null, endTime: null, timeSpanType: 'Default' };
  // The end stays on the day of now, and only '2' moves the start back. For '1' both fall on one
  // day, from 00:00:00 to 23:59:59.
  const start = value === '2' ? DateUtil.addDay(now, -THREE_DAYS) : now;
  return {
    startTime: `${DateUtil.toDay(start)} 00:00:00`,
    endTime: `${DateUtil.toDay(now)} 23:59:59`,
    timeSpanType: null,
  };
}
