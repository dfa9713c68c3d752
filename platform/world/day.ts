import type { Platform } from '../server';

const HOUR = 3600 * 1000;
const DAY = 24 * HOUR;
/** The services' days are those of Asia/Shanghai, wherever the platform runs. That zone has no summer time. */
const ZONE = '+08:00';
const AHEAD = 8 * HOUR;

/** Days and times as all services write them. */
export const timeText = (date: Date): string =>
  new Date(date.getTime() + AHEAD).toISOString().slice(0, 19).replace('T', ' ');

export const dayText = (date: Date): string => timeText(date).slice(0, 10);

/** The moment that a day and a time name. */
export const momentOf = (day: string, time = '12:00:00'): Date => new Date(`${day.slice(0, 10)}T${time}${ZONE}`);

/** A time of a past day, or of today, where nothing has happened later than in this minute. */
export const pastTime = (platform: Platform, day: string, time: string): string =>
  [`${day.slice(0, 10)} ${time}`, `${timeText(platform.now()).slice(0, 16)}:00`].sort()[0];

/** The platform's today, or a day before it; a negative number gives one to come. */
export const dayOf = (platform: Platform, daysAgo = 0): string =>
  dayText(new Date(platform.now().getTime() - daysAgo * DAY));

/** Some days after a day that is given as a text. */
export const daysAfter = (day: string, days: number): string => dayText(new Date(momentOf(day).getTime() + days * DAY));
