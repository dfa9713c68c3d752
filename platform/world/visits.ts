import { timeText } from './day';
import { sharedTable } from './table';
import { traders } from './traders';

/** Somebody has looked at a shop (1) or a business card (3). */
export interface Visit {
  Type: 1 | 3;
  /** The shop or the person looked at. */
  LinkId: number;
  /** 0 for a guest, who has a name and perhaps a photo alone. */
  UserUNID: number;
  UserName: string;
  UserType: number;
  TenantId: number;
  TenantName: string;
  UserPhoto: string;
  CreateTime: string;
}

const HOUR = 3600 * 1000;

/** More than two pages of visitors for the card of 林小禾 and for the first shop, one of them without a card. */
export const visits = sharedTable<Visit>((platform) => {
  const now = platform.now().getTime();
  const people = traders(platform).filter((one) => one.UserUNID > 20_000);
  const places: [Type: 1 | 3, LinkId: number][] = [
    [3, 10001],
    [1, 1],
    ...Array.from({ length: 20 }, (_, index): [1, number] => [1, index + 2]),
  ];
  return places.flatMap(([Type, LinkId]) =>
    people.slice(LinkId > 1 && Type === 1 ? LinkId * 2 : 0).map((one, index, all) => ({
      Type,
      LinkId,
      UserUNID: one.UserUNID,
      UserName: one.TrueName || one.NickName,
      UserType: index === all.length - 2 ? 2 : 1,
      TenantId: one.TenantId,
      TenantName: '',
      UserPhoto: index === 4 ? 'http://127.0.0.1:9/none.jpg' : '',
      CreateTime: timeText(new Date(now - (people.length - index) * 5 * HOUR)),
    })),
  );
});
