/*
 * Runs the card screen against stubbed services, with the owner as the viewer. The tests follow a
 * poster from both ends: the visible screen that asks for one, and the print mode that draws it
 * and posts an answer. What varies between them is mostly the profile, which readProfile answers
 * and each test sets before it calls open, since the screen starts to read when it is created.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, provideRouter } from '@angular/router';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { UserService } from '../../account/user.service';
import { SystemConfig } from '../../core/system-config';
import { ProgressBar } from '../../framework/progress-bar';
import { MarketingImageService } from '../../partners/marketing-image.service';
import { SocialService } from '../../partners/social.service';
import { TradeShopService } from '../../partners/trade-shop.service';
import { P2BizCardComponent } from './p2-bizcard.component';
import { P2CardImageMaker } from './p2-card-image-maker';

const OWNER = 7;
const PROFILE = { TrueName: '林小禾', Mobile: '15400000001', QQ: '10001' };

/** What a tap on 分享 calls; the button itself is the app's alone. */
type Card = P2BizCardComponent & { onShare(): Promise<void> };

/**
 * The route snapshot has to be in place before the component is created, because its fields read
 * the address while they are initialised. Passing print: 'y' turns the same screen into the page
 * that draws the poster.
 */
function open(query: Record<string, string> = {}) {
  const snapshot = {
    params: { userid: String(OWNER), tenantid: '1' },
    queryParamMap: convertToParamMap(query),
    fragment: null,
  };
  TestBed.configureTestingModule({
    providers: [provideRouter([]), { provide: ActivatedRoute, useValue: { snapshot } }],
  });
  const fixture = TestBed.createComponent(P2BizCardComponent);
  fixture.autoDetectChanges();
  return fixture;
}

describe('a business card as a poster', () => {
  const service = SocialService.Instance;
  const readProfile = vi.fn();

  beforeEach(() => {
    const empty = [
      'getPersonTag',
      'getCompanyTag',
      'getMulUserSocializeData',
      'getUserTradeCountAvgMon12',
      'getTenantTradeCountAvgMon12',
      'getFootPrintList',
    ] as const;
    for (const name of empty) vi.spyOn(service, name).mockResolvedValue([]);
    // The viewer is the owner, so the numbers are shown without a follow or a salesman tag, and
    // the screen listens for published offers. The reader takes this id once, on creation, so it
    // must be stubbed before open.
    vi.spyOn(service, 'LoginUserID', 'get').mockReturnValue(OWNER);
    vi.spyOn(service, 'getUserGetVisitCount').mockResolvedValue(1);
    vi.spyOn(service, 'getPersonFollowId').mockResolvedValue(1);
    vi.spyOn(UserService.Instance, 'getUserPhotoPath').mockResolvedValue('photo.png');
    vi.spyOn(service, 'getCompanyProfileBaseInfo').mockResolvedValue({ Name: '青禾样例钢铁贸易有限公司' } as never);
    vi.spyOn(service, 'getPersonProfileBaseInfo').mockImplementation(readProfile);
    vi.spyOn(TradeShopService.Instance, 'getTagsByType').mockResolvedValue([]);
    // Zero means that there is no quote sheet, which gives an empty list. A null would count as a
    // lost part and make the poster fail.
    vi.spyOn(TradeShopService.Instance, 'getCommodityIdByTenantId').mockResolvedValue(0);
    for (const name of ['getQRImgBase64', 'getImgToBase64ByServer'] as const) {
      vi.spyOn(MarketingImageService.Instance, name).mockResolvedValue('data:image/png;base64,');
    }
    readProfile.mockReset();
  });
  afterEach(() => {
    // The first test ends with its second share still under way and the progress open.
    ProgressBar.show().hide();
  });

  it('waits for the numbers of its owner, and can be asked for again once it was given up', async () => {
    const show = vi.fn((_address: string) => {});
    // Stands in for the frame's window, so that nothing is loaded and the address of the print
    // page can be inspected.
    const frame = { location: { replace: show } } as unknown as Window;
    vi.spyOn(HTMLIFrameElement.prototype, 'contentWindow', 'get').mockReturnValue(frame);
    const showProgress = vi.spyOn(ProgressBar, 'show');
    let answer = (_profile: typeof PROFILE) => {};
    readProfile.mockReturnValue(new Promise((resolve) => (answer = resolve)));
    const card = open().componentInstance as Card;

    const first = card.onShare();
    // A timer runs after the promises that are already settled, so by now the share has gone as
    // far as it can without the profile.
    await new Promise((resolve) => setTimeout(resolve));
    expect(show).not.toHaveBeenCalled();
    answer(PROFILE);
    await vi.waitFor(() => expect(show).toHaveBeenCalledOnce());
    expect(decodeURIComponent(show.mock.lastCall![0])).toContain('{"mobile":"15400000001","qq":"10001"}');

    // Cancelling stops the maker and lets the first share end without a picture, before the second
    // one is asked for.
    showProgress.mock.lastCall![0]!.onCancel!();
    await first;
    show.mockClear();
    void card.onShare();
    await vi.waitFor(() => expect(show).toHaveBeenCalledWith(expect.stringContaining(SystemConfig.webRoot)));
  });

  it('has the prices that were published last', async () => {
    readProfile.mockResolvedValue(PROFILE);
    const reset = vi.spyOn(P2CardImageMaker.prototype, 'resetP2CardImg');
    // A null answer ends the share quietly, but by then the maker exists, and the reset goes
    // through it. During the first reading there was no maker yet, hence no reset before the
    // announcement.
    vi.spyOn(P2CardImageMaker.prototype, 'createFromRemote').mockResolvedValue(null);
    const card = open().componentInstance as Card;
    await card.onShare();
    expect(reset).not.toHaveBeenCalled();
    card.appService.announceMission({ commond: 'offerspublished' });
    await vi.waitFor(() => expect(reset).toHaveBeenCalledOnce());
  });

  // The two answers are for the first reading and for the single retry that print makes when
  // something is lacking.
  it.each([
    ['is drawn whole', [null, PROFILE], true],
    ['is refused when something of it was lost for good', [null, null], false],
  ])('%s', async (_name, answers, success) => {
    for (const answer of answers) readProfile.mockResolvedValueOnce(answer);
    // Drawing would succeed in both cases, so a false can only come from the check for lost parts.
    vi.spyOn(P2CardImageMaker.prototype, 'createP2CardImg').mockResolvedValue({ success: true } as never);
    const post = vi.spyOn(P2CardImageMaker.prototype, 'postMessageToParent').mockReturnValue();
    open({ print: 'y' });
    await vi.waitFor(() => expect(post).toHaveBeenCalledOnce());
    expect(JSON.parse(post.mock.lastCall![0])).toMatchObject({ success });
  });
});
