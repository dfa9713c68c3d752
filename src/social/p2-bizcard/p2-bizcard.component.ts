/*
 * Shows one user's card, lets a viewer follow and share it, and in print mode draws itself as a
 * poster. A CardReader does the reading; load and retry join their work into one reading promise,
 * which the poster waits for. For a poster the screen opens its own print page in a frame and
 * hands over the owner's numbers in the fragment. That second instance reads the card anew,
 * shortens it to fit, and posts a drawing or an error back, and the first one turns the drawing
 * into a PNG.
 */
import {
  afterNextRender,
  Component,
  computed,
  type ElementRef,
  type OnDestroy,
  signal,
  viewChild,
} from '@angular/core';
import { UserService } from '../../account/user.service';
import { DEFAULT_USER_PHOTO } from '../../core/default-user-photo';
import { ports } from '../../core/ports';
import { Response } from '../../core/response';
import { SystemConfig } from '../../core/system-config';
import { WechatHelper } from '../../device/wechat-helper';
import { PullDirective } from '../../framework/detail-frame/pull.directive';
import { DetailPageBase } from '../../framework/detail-page-base';
import { inOrder } from '../../framework/in-order';
import { whenOpenedAgain } from '../../framework/shown-again';
import { MissingPartsComponent } from '../../framework/missing-parts/missing-parts.component';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { ProgressBar } from '../../framework/progress-bar';
import { RecordLoader, UNREADABLE } from '../../framework/record-loader';
import { ShareHelper } from '../../framework/share-helper';
import { TelephoneComponent } from '../../framework/telephone/telephone.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { ImageUtil } from '../../core/image-util';
import { CompanyFactsComponent } from '../../partners/company-facts/company-facts.component';
import { isPicture, MarketingImageService } from '../../partners/marketing-image.service';
import { QuoteListComponent } from '../../partners/quote-list/quote-list.component';
import { DateUtil } from '../../utility/date-util';
import { Formatter } from '../../utility/formatter';
import { OneAtATime } from '../../utility/one-at-a-time';
import { addVisit } from '../../partners/add-visit';
import { changeFollow, onFollowChanged } from '../../partners/follow-change';
import { drawCode } from '../draw-code';
import { onShown } from '../../framework/on-shown';
import { openVisitorCard } from '../../partners/open-visitor-card';
import { savePoster, selectShareType, sendPoster } from '../poster-share';
import { type FootPrintItem, FootPrintType } from '../../partners/social.service';
import { VisitorFacesComponent } from '../../partners/visitor-faces/visitor-faces.component';
import { CardReader, isRealNumber } from './card-reader';
import { P2CardImageMaker } from './p2-card-image-maker';

/** The two numbers that the card shows, handed to the page that prints it. */
interface PrintedContact {
  mobile: string;
  qq: string;
}

/**
 * Marks a tap on the star that had to wait for a login. onStar stores it and continueBeforeLogin
 * looks for the same text.
 */
const FOLLOW_AFTER_LOGIN = 'P2-BizCarrd-AddFriend';
const DAYS_BETWEEN_INVITATIONS = 7;
const SHOWN_TAGS = 3;
const POSTER_WIDTH = 600;
/**
 * Together with the width this is the tallest shape a poster may have; fitQuotes applies the same
 * ratio to the body on the screen.
 */
const POSTER_HEIGHT = 7000;
/** For the line that says how many quotes there are. */
const REST_HEIGHT = 80;
/** Gives the pictures of a printed card the time to be drawn. */
const PRINT_PAUSE = 300;

/**
 * A business card: who somebody is, what his company sells, and how to reach him. The same screen is what a shared link
 * opens, and the page that draws the card as a poster.
 */
@Component({
  selector: 'app-p2-bizcard',
  imports: [
    CompanyFactsComponent,
    MissingPartsComponent,
    PageHeaderComponent,
    PullDirective,
    QuoteListComponent,
    TelephoneComponent,
    TouchClickDirective,
    VisitorFacesComponent,
  ],
  templateUrl: './p2-bizcard.component.html',
  styleUrl: './p2-bizcard.component.css',
})
export class P2BizCardComponent extends DetailPageBase implements OnDestroy {
  private readonly query = this.route.snapshot.queryParamMap;
  /**
   * Whatever is missing or not a number becomes 0, which the reader takes as not given. That
   * includes the text null, which getShareLink writes when there is no company: Number('null') is
   * NaN, and so 0.
   */
  private readonly owner = {
    userUNID: Number(this.getRouteParam('userid')) || 0,
    tenantId: Number(this.getRouteParam('tenantid')) || 0,
    companyProfileId: Number(this.getRouteParam('companyid') || this.query.get('cpid')) || 0,
    commodityId: Number(this.query.get('commodityid')) || 0,
  };
  protected readonly isSharePage = this.getRouteParam('sharepage') === 'y';
  protected readonly isPrintMode = this.query.get('print') === 'y';
  protected readonly isShowGoBack = this.query.get('isgoback') !== 'n';

  protected readonly card = new CardReader(this.owner, ShareHelper.getIsNeedPreSetShareInfo());
  /** Undefined until somebody knows. */
  protected readonly isFollowed = computed(() => this.card.star.record()?.());
  /**
   * Stays as it is for the life of the screen, because the reader takes the viewer's id once, when
   * it is made.
   */
  protected readonly isOwn = this.card.isBizCardOfLoginUser;
  /**
   * Sharing must be possible at all; beyond that it takes either one's own card in the app or the
   * test switch.
   */
  protected readonly isShowShare =
    SystemConfig.isCanShare && ((SystemConfig.publishEnv === 'app' && this.isOwn) || SystemConfig.isEnableTest);
  protected readonly defaultPhoto = DEFAULT_USER_PHOTO;
  protected readonly shownTags = SHOWN_TAGS;
  protected readonly printed = this.isPrintMode ? readPrinted(this.route.snapshot.fragment) : null;
  protected readonly isRealNumber = isRealNumber;

  /** The QR code of the card's own link. */
  protected readonly code = new RecordLoader(async () => {
    const picture = await MarketingImageService.Instance.getQRImgBase64(this.getShareLink());
    // An answer that is no picture isn't kept as the code, and read asks again as long as there is
    // none.
    return isPicture(picture) ? picture : null;
  });
  protected readonly downloadCode = signal('');
  /** From the top. The first three fill the head of the card. */
  protected readonly parts = [
    this.card.person,
    this.card.trades,
    this.card.followers,
    this.card.visitors,
    this.card.company,
    this.card.quotes,
    this.code,
  ];
  /**
   * On the print page load skips the visitors, so they are left out here as well.
   */
  protected readonly shownParts = this.isPrintMode
    ? signal(this.parts.filter((part) => part !== this.card.visitors))
    : inOrder(this.parts);
  /** So many quotes fit on a poster. */
  protected readonly mostQuotes = signal(Infinity);
  /** The platform's service account in WeChat, while its dialog is open. */
  protected readonly serviceAccountCode = signal('');

  private readonly body = viewChild.required<ElementRef<HTMLElement>>('body');
  private readonly frameHolder = viewChild<ElementRef<HTMLElement>>('frameHolder');
  /**
   * Made with the first poster and kept for the next ones, until the screen is destroyed.
   */
  private maker: P2CardImageMaker | null = null;
  private readonly making = new OneAtATime();
  /** Ends once each part of the card has come or is known to be lost. */
  private reading: Promise<unknown> = Promise.resolve();

  constructor() {
    super('p2-bizcard', { customShareInfo: true });
    // Without a user nothing is read and no listener is registered.
    if (!this.owner.userUNID) {
      ui.alert('必须传递用户编号');
      return;
    }
    // Must start before onShown is registered: card.load replaces counted before its first wait,
    // and addVisit waits for that promise. Until then counted is an already resolved one, and the
    // visit could be added ahead of the number it belongs to.
    void this.load();
    // The card and its poster carry the prices.
    if (this.isOwn) this.onMission('offerspublished', () => void this.load());
    whenOpenedAgain(this.load);
    onShown(() => void this.addVisit());
    onFollowChanged((userId, isFollowed) => {
      if (userId !== this.owner.userUNID) return;
      // Without a star that has been read there is nothing to set, and the reading below brings
      // the value.
      this.card.star.record()?.set(isFollowed);
      // An answer that is still under way may be older than the follow.
      void this.card.star.load();
    });
    // Comes after onFollowChanged, so that the listener is in place when a follow is made from
    // here.
    this.continueBeforeLogin();
    if (this.isSharePage) void drawCode(SystemConfig.dowloadAppPath4WX).then((code) => this.downloadCode.set(code));
  }

  ngOnDestroy(): void {
    this.card.end();
    this.code.end();
    this.maker?.stop();
  }

  /**
   * Serves the first reading, a return to the screen and newly published offers. It is an arrow
   * function so that it keeps its this when whenOpenedAgain gets it as a plain value. The share
   * info comes last, because its title and picture are taken from the records that have just been
   * read.
   */
  protected readonly load = async (): Promise<void> => {
    if (!this.isPrintMode) void this.card.visitors.load();
    await this.read(this.card.load());
    if (this.isPrintMode) await this.print();
    else if (ShareHelper.getIsNeedPreSetShareInfo()) this.setShareInfo();
  };

  protected readonly retry = (): Promise<unknown> => this.read(this.card.retry());

  protected get isPartMissing(): boolean {
    return this.card.isFailed || this.code.failure() !== '';
  }

  /**
   * The reading handed in is already running, so it and the code load side by side. The previous
   * reading is joined in too: whoever waits for this.reading waits for all that was started up to
   * then, even if two loads overlap. The code depends on the address alone and is therefore not
   * read again once it is there.
   */
  private read(card: Promise<void>): Promise<unknown> {
    const parts = [this.reading, card, this.code.record() ? null : this.code.load()];
    // The kept poster shows what was there before.
    this.reading = Promise.all(parts).then(() => this.maker?.resetP2CardImg());
    return this.reading;
  }

  protected getVisitText(): string {
    const count = this.card.visits.record()?.();
    // A dash means that the number isn't known, which differs from a known zero.
    return count === undefined ? '-' : count > 0 ? Formatter.VisitCountToString(count) : '0';
  }

  // ---- follow -------------------------------------------------------------------------------------------------------

  protected async onStar(): Promise<void> {
    if (this.isOwn) return ui.toast('本人名片无需添加关注');
    if (!this.getIsLocalLogin()) {
      // The user's number goes along so that continueBeforeLogin can tell whether the screen that
      // opens after the login is still the same card.
      const data = { isAcquaintanceOfMe: false, userUNID: this.owner.userUNID };
      await this.AuthMangerInstance?.login(FOLLOW_AFTER_LOGIN, data, true);
      return;
    }
    // A star that hasn't been read counts as not followed, so the tap then asks for a follow.
    await this.follow(!this.isFollowed());
  }

  /**
   * Doesn't set the star itself; that happens in the onFollowChanged listener of the constructor.
   * When changeFollow reports no change, there is neither a message nor an invitation.
   */
  private async follow(isWanted: boolean): Promise<void> {
    const question = `您要取消关注【${this.card.person.record()?.userName ?? ''}】吗?`;
    if (!(await changeFollow(this.owner.userUNID, isWanted, question))) return;
    ui.toast(isWanted ? '已经添加关注' : '已取消关注');
    if (isWanted && (await WechatHelper.Instance.getIsWechatInit())) await this.inviteToServiceAccount();
  }

  /** A guest has tapped the star and comes back, perhaps with a login, perhaps to somebody else's card. */
  private continueBeforeLogin(): void {
    const auth = this.AuthMangerInstance;
    const { methodCode, data } = auth?.getBeforeLoginData() ?? {};
    // Cleared whether it was meant for this card or not, so that an old tap can't cause a follow
    // on a later one.
    auth?.clearBeforeLoginData();
    const isMeant = methodCode === FOLLOW_AFTER_LOGIN && Number(data?.['userUNID']) === this.owner.userUNID;
    // The login may have been broken off, or the guest may turn out to be the owner; neither leads
    // to a follow.
    if (isMeant && this.getIsLocalLogin() && !this.isOwn) void this.follow(true);
  }

  private async inviteToServiceAccount(): Promise<void> {
    const service = UserService.Instance;
    const last = service.getVisitUserCardDate();
    const today = DateUtil.todayDate();
    // The milliseconds are divided by those of a day. An invitation five days ago gives 5, which
    // is below 7, so none is shown; after seven days it is shown again. Without an earlier one the
    // distance is Infinity.
    const days = last ? Math.abs(Date.parse(today) - Date.parse(last)) / 86_400_000 : Infinity;
    if (days < DAYS_BETWEEN_INVITATIONS || !SystemConfig.serviceAccountUrl) return;
    this.serviceAccountCode.set(await drawCode(SystemConfig.serviceAccountUrl));
    // Stored after the code has been drawn, so a drawing that throws doesn't use up the week.
    service.setVisitUserCardDate(today);
  }

  // ---- contact ------------------------------------------------------------------------------------------------------

  protected onCopyQQ(qq: string): void {
    // Placeholders such as 未填写 or the dash are no numbers to copy.
    if (!isRealNumber(qq)) return;
    const device = ports.device();
    if (!device?.getIsSupportClipboardPlugIn()) return ui.toast('请选中QQ号码复制文字');
    const isCopied = device.copyText(qq)?.success === true;
    ui.toast(isCopied ? '已复制QQ号码' : '抱歉，复制发生错误。请选中QQ号码复制文字');
  }

  // ---- visits -------------------------------------------------------------------------------------------------------

  protected onOpenVisitor(row: FootPrintItem): void {
    openVisitorCard(this, row);
  }

  protected onOpenVisitors(): void {
    this.openPage('/tranck-list', FootPrintType.Card, this.owner.userUNID);
  }

  protected onOpenTagInfo(): void {
    this.navigateByUrl('/p2taginfo');
  }

  /** Counted behind the number that was read, so that it isn't in there already. */
  private async addVisit(): Promise<void> {
    await this.card.counted;
    const { userUNID } = this.owner;
    // This calls the imported function and not the method of the same name. Where it reports no
    // new visit, the number stays as it was.
    if (!(await addVisit(this, FootPrintType.Card, userUNID))) return;
    // If the visits couldn't be read there is no record to raise, and the dash remains.
    this.card.visits.record()?.update((count) => count + 1);
  }

  // ---- share --------------------------------------------------------------------------------------------------------

  private getShareLink(): string {
    // Uses what the address says and nothing that is read later, so the QR code can be loaded at
    // the same time as the card. User 7 of tenant 1 without a company gives a path that ends in
    // 7/1/y/null.
    const { userUNID, tenantId, companyProfileId } = this.owner;
    return `${SystemConfig.webRoot}/p2bizcardshare/${userUNID}/${tenantId}/y/${companyProfileId || 'null'}`;
  }

  private getTitle(): string {
    const name = this.card.person.record()?.userName ?? '';
    // Name and company are joined by a hyphen; if one is missing, the other stands alone. With
    // neither the title is empty, which setShareInfo refuses.
    return [name, this.card.company.record()?.tenantName].filter(Boolean).join('-');
  }

  /** What WeChat's own menu shares of this page. */
  private setShareInfo(): void {
    // load comes here under the same condition that makes the reader keep the photo's address, so
    // the picture below is an address and not image data.
    const title = this.getTitle();
    const today = DateUtil.toString(new Date(), 'MM-DD');
    const isSalesman = this.card.person.record()?.isSalesman;
    this.bindThirdPartAfterInitCompleted(() => {
      if (!title) return ui.alert('未能正确获得分享内容');
      this.shareInWechat({
        sharePageType: 'P2BizCard',
        title,
        description: isSalesman ? `【点击】查看我的名片和资源（${today}）` : '【点击】查看我的名片',
        shareLinkUrl: this.getShareLink(),
        shareImg: this.card.photo.record(),
        isPermanent: true,
        isNotNeedTempShareLinkUrl: true,
      });
    });
  }

  // ---- poster -------------------------------------------------------------------------------------------------------

  protected async onShare(): Promise<void> {
    // Without an image there is nothing left to say here: makePoster has shown the error, or the
    // user has cancelled.
    const image = await this.making.run(() => this.makePoster());
    if (!image) return;
    const way = await selectShareType();
    if (way === 'CANCEL') ui.toast('取消分享');
    else if (way === 'SAVE') await savePoster(image, 2);
    else if (way) await sendPoster(async () => image, way, this.getTitle(), '分享成功');
  }

  /** Null when it has failed, which the user has been told, or when he has closed the progress. */
  private async makePoster(): Promise<string | null> {
    // The flag is checked after each wait, but it can't end a wait that is still pending. The
    // promise does that for the reading, and stopping the maker is meant for the frame.
    let isCancelled = false;
    let giveUp = () => {};
    const cancelled = new Promise<void>((resolve) => (giveUp = resolve));
    const onCancel = () => {
      isCancelled = true;
      this.maker?.stop();
      giveUp();
    };
    const progress = ProgressBar.show({ title: '生成名片', timeout: 30_000, onCancel });
    // Returns null so that a failing step can report and leave makePoster in one statement.
    const fail = (message: string) => {
      progress.hide();
      ui.alert(message);
      return null;
    };
    progress.process(5, '正在生成名片');
    progress.autoProcess(70);
    // The owner's numbers go to the poster from here.
    await Promise.race([this.reading, cancelled]);
    if (isCancelled) return null;
    // The person is the one part checked here, since the numbers and the name come from it. Other
    // lost parts are left to the print page, which reads them once more and answers with an error
    // if they stay lost.
    if (!this.card.person.record()) return fail(UNREADABLE);
    this.maker ??= new P2CardImageMaker(this.frameHolder()!.nativeElement);
    const answer = await this.maker.createFromRemote(this.getPrintPage());
    if (isCancelled || !answer) return null;
    if (!answer.success || !answer.data) return fail(answer.message || '生成名片海报发生异常');

    progress.process(75, '生成成功，正在压缩');
    const canvas = document.createElement('canvas');
    // The answer holds an SVG, which is drawn on the canvas within the poster's measures.
    const picture = await ImageUtil.svgToImgDataURL(canvas, answer.data, POSTER_WIDTH, POSTER_HEIGHT, 1, 'png');
    if (isCancelled) return null;
    if (!picture.success || !picture.data) return fail(picture.message || '名片海报压缩发生异常');
    progress.process(90, '压缩完毕');
    progress.hide();
    return picture.data;
  }

  private getPrintPage(): string {
    const { userUNID, companyProfileId, commodityId } = this.owner;
    const { mobile = '', qq = '' } = this.card.person.record() ?? {};
    const contact: PrintedContact = { mobile, qq };
    // Names the tenant that the reader has found, even if the address had none. With a tenant
    // given, the print page can start on the quotes at once and needn't wait for the company and
    // the person.
    const page = `${SystemConfig.webRoot}/p2bizcardprint/${userUNID}/${this.card.tenantId}/n?print=y`;
    const company = companyProfileId ? `&cpid=${companyProfileId}` : '';
    const sheet = commodityId ? `&commodityid=${commodityId}` : '';
    // The numbers travel behind the #, a part of the address that browsers don't send to the
    // server. readPrinted takes them out again.
    return `${page}${company}${sheet}#${encodeURIComponent(JSON.stringify(contact))}`;
  }

  /** This is the hidden page: draws itself for the one around it. Nobody wants to send a card that lacks something. */
  private async print(): Promise<void> {
    // A function and not a value, because it is asked twice: before the one retry, and again when
    // the poster is about to be drawn.
    const isLacking = () => this.card.isPosterFailed || this.code.failure() !== '';
    if (isLacking()) await this.retry();
    const draw = async () => {
      const maker = new P2CardImageMaker(document.createElement('div'));
      const { nativeElement: body } = this.body();
      // Has to be finished before offsetHeight is read below, or the poster would get the height
      // of the uncut card.
      await this.fitQuotes(body);
      const poster = isLacking()
        ? new Response<string>('生成名片海报').error('名片内容未能读取，请重试')
        : await maker.createP2CardImg(body, body.offsetHeight);
      // An error is posted as well, so that the waiting screen gets an answer in either case.
      maker.postMessageToParent(JSON.stringify(poster));
    };
    // What was just read must be rendered before it can be measured. The injector is passed
    // because after a wait there is no injection context any more.
    afterNextRender(() => setTimeout(draw, PRINT_PAUSE), { injector: this.injector });
  }

  /** A poster that is too high would be made smaller, until nobody could read its code. */
  private async fitQuotes(body: HTMLElement): Promise<void> {
    // The greatest height that keeps the poster's ratio: a body 360 wide has room for 360 * 7000 /
    // 600 = 4200.
    const room = (body.offsetWidth * POSTER_HEIGHT) / POSTER_WIDTH;
    if (body.offsetHeight <= room) return;
    const heights = [...body.querySelectorAll<HTMLElement>('.quote')].map(({ offsetHeight }) => offsetHeight);
    // Takes quotes away from the end until the rest fits, with the line about their number
    // included. At 5000 high, with room for 4200 and 30 quotes of 100 each, it starts at 5080 and
    // drops nine to reach 4180, so 21 stay. If even the rest of the card is too high, none stays.
    let height = body.offsetHeight + REST_HEIGHT;
    while (height > room && heights.length > 0) height -= heights.pop()!;
    this.mostQuotes.set(heights.length);
    // The shorter list takes effect with the next rendering, and the caller measures the body
    // right after this.
    await new Promise<void>((resolve) => afterNextRender(() => resolve(), { injector: this.injector }));
  }
}

/**
 * Angular has already decoded the fragment. Without one, the text null is parsed and both numbers
 * become empty strings; a fragment that isn't valid JSON gives null.
 */
function readPrinted(fragment: string | null): PrintedContact | null {
  try {
    const { mobile, qq } = JSON.parse(fragment ?? 'null') ?? {};
    return { mobile: String(mobile ?? ''), qq: String(qq ?? '') };
  } catch {
    return null;
  }
}
