import { sharedTable } from './table';

/** One person follows another. The newest has the highest id. */
export interface Follow {
  Id: number;
  PersonId: number;
  FollowPersonId: number;
  FollowTime: string;
}

export const follows = sharedTable<Follow>(() => [
  { Id: 1, PersonId: 10002, FollowPersonId: 10001, FollowTime: '2026-01-05 09:30:00' },
]);
