/*
 * Checks two orders of events in the directory: tags that a link chooses but that arrive only on a
 * retry, and a follow that finishes before the list does. The services are spied on while the
 * component runs for real. Spies and ports have to be in place before `open`, because the screen
 * starts asking as soon as it is made.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, provideRouter } from '@angular/router';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { UserService } from '../../account/user.service';
import { ports } from '../../core/ports';
import { ui } from '../../framework/ui/ui';
import { SocialService, type YellowPageItem } from '../../partners/social.service';
import { type PlatformTag, TradeShopService } from '../../partners/trade-shop.service';
import { P2AddNewFriendComponent } from './p2-addnewfriend.component';

/**
 * The link below names 33 and 38 only; 40 is there to show that other tags stay unchosen.
 */
const TAGS = [33, 38, 40].map((code) => ({ Code: String(code), Text: `标签${code}` }) as PlatformTag);
const PERSON = { UserUNID: 7, ShowName: '周小仓', CompanyName: '青禾样例钢铁贸易有限公司' } as YellowPageItem;

const open = (query: Record<string, string> = {}): HTMLElement => {
  // The component reads its query once, from this snapshot, so it has to be complete before the
  // component is created.
  const snapshot = { params: {}, queryParamMap: convertToParamMap(query) };
  TestBed.configureTestingModule({
    providers: [provideRouter([]), { provide: ActivatedRoute, useValue: { snapshot } }],
  });
  const fixture = TestBed.createComponent(P2AddNewFriendComponent);
  // Later signal changes are rendered without further calls, which the waiting in the tests relies
  // on.
  fixture.autoDetectChanges();
  return fixture.nativeElement;
};
const isLit = (button: Element | null) => button?.getAttribute('aria-pressed') === 'true';

describe('the directory of traders', () => {
  const service = SocialService.Instance;

  beforeEach(() => {
    vi.spyOn(ui, 'toast').mockReturnValue();
    vi.spyOn(UserService.Instance, 'getUserAccessUseYellowPage').mockReturnValue(true);
    vi.spyOn(TradeShopService.Instance, 'getTagsByType').mockResolvedValue(TAGS);
  });

  it('shows whom a link means also when its tags came at the second try', async () => {
    const load = vi.spyOn(service, 'getYellowPageList').mockResolvedValue([PERSON]);
    // Only the first call fails; the next one falls back to the tags set in `beforeEach`.
    vi.spyOn(TradeShopService.Instance, 'getTagsByType').mockResolvedValueOnce(null);
    const page = open({ ctag: '33,38' });
    const retry = await vi.waitUntil(() => page.querySelector<HTMLElement>('.missing'));
    // The list loads even though the tags failed. Waiting for it keeps the first load apart from
    // the one that the retry causes.
    await vi.waitFor(() => expect(load).toHaveBeenCalledOnce());
    retry.click();
    await vi.waitFor(() => expect(load).toHaveBeenCalledTimes(2));
    expect(load).toHaveBeenLastCalledWith(expect.objectContaining({ companyTags: ['33', '38'] }), 1, 20);
  });

  it('lights the star of somebody who was followed while the page was read', async () => {
    ports.login = { getLoginUserUNID: () => 1, getLoginInfo: () => null } as never;
    // The method code has to be the one the component compares with, or the remembered tap is
    // dropped.
    const before = { methodCode: 'P2-AddNewFriend-AddFriend', data: { userUNID: 7, userName: '周小仓' } };
    ports.auth = { getBeforeLoginData: () => before, clearBeforeLoginData: vi.fn() } as never;
    // The service's answer doesn't hold the new follow, so only the change remembered on the page
    // can light the star.
    vi.spyOn(service, 'getIFollowUserOnlyIdList').mockResolvedValue([]);
    vi.spyOn(service, 'addPersonFollow').mockResolvedValue(1);
    let answer = (_people: YellowPageItem[]) => {};
    // The promise hands out its `resolve` at once, so the list stays unanswered until the test
    // calls `answer`.
    vi.spyOn(service, 'getYellowPageList').mockReturnValue(new Promise((resolve) => (answer = resolve)));
    const page = open();
    // The toast shows that the follow is finished while the list is still open.
    await vi.waitFor(() => expect(ui.toast).toHaveBeenCalledWith('已关注【周小仓】'));
    answer([PERSON]);
    const star = await vi.waitUntil(() => page.querySelector('app-follow-star button'));
    expect(isLit(star)).toBe(true);
  });
});
