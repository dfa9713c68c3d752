/*
 * Checks how the message summary mixes the server's rows with a row for new followers, and when
 * those followers count as reported. One sequence of calls shares the variable reported, so the
 * order of the expectations matters.
 */
import { expect, it, vi } from 'vitest';
import { UserAccess } from '../account/user-access';
import { UserService } from '../account/user.service';
import type { ActionRemote } from '../core/remote';
import { RemoteContext } from '../core/remote-context';
import { SocialService } from '../partners/social.service';
import { MessageService } from './message.service';

const context = RemoteContext.Instance;

it('reports new followers once, in a summary that somebody sees', async () => {
  const jsonPost = vi.fn(async (): Promise<unknown> => ({ status: 0, data: '{"Items":[{"Group":"1","Count":2}]}' }));
  context.init({ jsonPost } as unknown as ActionRemote);
  context.setLoginInfo({ UserUNID: 7, CurCompanyCode: 'c1' });
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(UserAccess.Instance, 'getIsLocalLogin').mockReturnValue(true);
  let reported = 0;
  vi.spyOn(UserService.Instance, 'getUserLastFriendOnMeMaxId').mockImplementation(() => reported);
  vi.spyOn(UserService.Instance, 'setUserLastFriendOnMeMaxId').mockImplementation((id) => void (reported = id));
  const lastData = { Id: 5, TrueName: '吴小新', FollowTime: '2026-03-18 09:00:00' };
  // The only follower has Id 5, so he is new while the reported Id is below 5, and gone once it is
  // 5.
  vi.spyOn(SocialService.Instance, 'getFollowMeNew').mockImplementation(async (last) =>
    last < 5 ? { count: 1, lastData: lastData as never } : {},
  );
  const getKinds = async (force: boolean) =>
    (await MessageService.Instance.searchMsgRecordSummary(force))?.map(({ Group }) => Group);

  // Kind 1 has no send time and sorts as 0, behind the dated follower. This call isn't forced, so
  // reported stays 0.
  expect(await getKinds(false)).toEqual(['100', '1']);
  // Fails just the next request. That forced call must leave reported at 0, or the follower would
  // be missing from the one after it.
  jsonPost.mockResolvedValueOnce({ status: -1 });
  expect(await getKinds(true)).toBeUndefined();
  expect(await getKinds(true)).toEqual(['100', '1']);
  expect(await getKinds(true)).toEqual(['1']);
  vi.spyOn(SocialService.Instance, 'getFollowMeNew').mockResolvedValue(null);
  // A lost answer is no 0.
  expect(await MessageService.Instance.searchMsgRecordSummary(true)).toMatchObject([{ Count: 2 }, { Count: null }]);
});
