import { timeText } from './day';
import { sharedTable } from './table';

/** One person follows another. The newest has the highest id. */
export interface Follow {
  Id: number;
  PersonId: number;
  FollowPersonId: number;
  FollowTime: string;
}

const HOUR = 3600 * 1000;
/** Traders from elsewhere: see `traders.ts`. */
const OTHERS = 20_001;

/** 林小禾 has 25 followers and follows 23 people, more than a page of each; the newest follower was there today. */
export const follows = sharedTable<Follow>((platform) => {
  const now = platform.now().getTime();
  const pairs: [person: number, followed: number, hoursAgo: number][] = [
    ...Array.from({ length: 23 }, (_, index): [number, number, number] => [10001, OTHERS + index, 3000 - index]),
    [10002, 10003, 400],
    ...Array.from({ length: 24 }, (_, index): [number, number, number] => [
      OTHERS + 24 - index,
      10001,
      200 - index * 8,
    ]),
    [10002, 10001, 2],
  ];
  return pairs.map(([PersonId, FollowPersonId, hoursAgo], index) => ({
    Id: index + 1,
    PersonId,
    FollowPersonId,
    FollowTime: timeText(new Date(now - hoursAgo * HOUR)),
  }));
});
