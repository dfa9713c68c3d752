import type { Platform } from '../server';

/** Days and times as all services write them, in the zone of the platform's own clock. */
export const dayText = (date: Date): string =>
  [date.getFullYear(), date.getMonth() + 1, date.getDate()].map((part) => String(part).padStart(2, '0')).join('-');

export const timeText = (date: Date): string =>
  `${dayText(date)} ${[date.getHours(), date.getMinutes(), date.getSeconds()]
    .map((part) => String(part).padStart(2, '0'))
    .join(':')}`;

/** The platform's today, or a day before it; a negative number gives one to come. */
export function dayOf(platform: Platform, daysAgo = 0): string {
  const date = platform.now();
  date.setDate(date.getDate() - daysAgo);
  return dayText(date);
}

/** Some days after a day that is given as a text. */
export function daysAfter(day: string, days: number): string {
  const date = new Date(`${day.slice(0, 10)}T12:00:00`);
  date.setDate(date.getDate() + days);
  return dayText(date);
}
