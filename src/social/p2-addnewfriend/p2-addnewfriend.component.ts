/*
 * Lists traders by search text, city and tags, and lets the user follow them. Each filter writes
 * its own state and then calls `loadRefresh`, and `onLoadData` builds the query from that state.
 * Tags are read before the first load only if a link chooses some. Follow changes are kept in
 * `followed`, for rows still to be made, and in a signal on each shown row; a guest's tap is
 * carried through the login and finished when the screen is shown again.
 */
import { Component, computed, DestroyRef, inject, signal, type WritableSignal } from '@angular/core';
import { UserService } from '../../account/user.service';
import { PagedRows } from '../../core/paged-rows';
import { SystemConfig } from '../../core/system-config';
import { ListPageBase } from '../../framework/list-page-base';
import { NoDataPageComponent } from '../../framework/no-data-page/no-data-page.component';
import { onShown } from '../../framework/on-shown';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { PagedListComponent, PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { SearchBoxComponent } from '../../framework/search-box/search-box.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { SocialService, type YellowPageItem } from '../../partners/social.service';
import { ALL_CITIES, type PickedCity, type PlatformTag, TradeShopService } from '../../partners/trade-shop.service';
import { AppEvents } from '../../navigation/app-events';
import { Utility } from '../../utility/utility';
import { changeFollow, onFollowChanged } from '../../partners/follow-change';
import { FollowedPeople } from '../followed-people';
import { FollowStarComponent } from '../person-row/follow-star.component';
import { TagChipsComponent } from './tag-chips.component';

interface YellowPageRow extends YellowPageItem {
  /**
   * A signal of its own lets one star change without new rows.
   */
  IsAcquaintanceOfMe: WritableSignal<boolean>;
}

/**
 * Sent along to the city screen and listened for in the constructor: the choice comes back under
 * this name.
 */
const CITY_MISSION = 'p2addnewfriendCity';
/**
 * Goes out with the login request and is compared on return, so that only a tap made here is
 * continued.
 */
const FOLLOW_AFTER_LOGIN = 'P2-AddNewFriend-AddFriend';
const COMPANY_TAGS = 2;
const PERSON_TAGS = 1;
const SAME_QUERY_MS = 500;

/** The directory of traders: who there is, by name, place and tags, and a star to follow each. Guests may look, too. */
@Component({
  selector: 'app-p2-addnewfriend',
  imports: [
    FollowStarComponent,
    NoDataPageComponent,
    PagedListComponent,
    PagedRowDirective,
    PageHeaderComponent,
    SearchBoxComponent,
    TagChipsComponent,
    TouchClickDirective,
  ],
  templateUrl: './p2-addnewfriend.component.html',
  styleUrl: './p2-addnewfriend.component.css',
})
export class P2AddNewFriendComponent extends ListPageBase<YellowPageRow> {
  protected readonly isH5Page = SystemConfig.publishEnv === 'h5';
  /** A company may switch the directory off for its people; guests and the web variant always have it. */
  protected readonly isCanShow = signal(true);
  protected readonly city = signal<PickedCity>(ALL_CITIES);

  private readonly query = this.route.snapshot.queryParamMap;
  /**
   * Only `y` shows the person chips; a `ptag` in the link filters even without them.
   */
  protected readonly isShowFilterPerson = this.readQuery('showptag') === 'y';
  protected readonly companyTags = signal<readonly PlatformTag[]>([]);
  protected readonly personTags = signal<readonly PlatformTag[]>([]);
  /**
   * Null while nothing is chosen; the query turns it into an empty list.
   */
  protected readonly companyCodes = signal<readonly string[] | null>(null);
  protected readonly personCodes = signal<readonly string[] | null>(null);
  /** Their place is kept from the start, so that the list doesn't move when they come. */
  protected readonly tagState = signal<'loading' | 'loaded' | 'failed'>('loading');
  /**
   * After a failure the row stays even without tags. It goes only when the service has answered
   * that there are none.
   */
  protected readonly hasCompanyChips = computed(() => this.companyTags().length > 0 || this.tagState() !== 'loaded');
  /**
   * Unlike the company row, this one goes when a failure leaves it without tags.
   */
  protected readonly hasPersonChips = computed(
    () => this.isShowFilterPerson && (this.personTags().length > 0 || this.tagState() === 'loading'),
  );

  private queryValue = '';
  /**
   * Set by a search and used up by the next tap on the button.
   */
  private hasSearched = false;
  private readonly people = new PagedRows<YellowPageItem>(['UserUNID']);
  private readonly followed = new FollowedPeople();
  /** Somebody whom a guest wanted to follow, until the service has answered. */
  private waitingId = 0;

  constructor() {
    super('p2-addnewfriend');
    this.setPageSize(20);
    // The city is set before the reload because the query reads it.
    this.onMission(CITY_MISSION, ({ data }) => {
      this.city.set(data);
      void this.loadRefresh();
    });
    const rights = AppEvents.Instance.subscribeLoadAppFunctionFinished(() => this.readRight());
    // Ends the subscription with the screen, so that a later event doesn't reload a list that is
    // gone.
    inject(DestroyRef).onDestroy(() => rights.unsubscribe());
    onFollowChanged((userId, isFollowed) => this.mark(userId, isFollowed));
    onShown(() => this.continueBeforeLogin());
  }

  protected override async beforeInitData(): Promise<void> {
    // Comes first, because `loadTags` asks nothing while the directory is switched off.
    this.isCanShow.set(this.getIsCanShow());
    const tags = this.loadTags();
    // Only a link that chooses tags has to know them first.
    if (this.readQuery('ctag') || this.readQuery('ptag')) await tags;
  }

  override async onLoadData(_force: boolean, pageIndex: number, pageSize: number) {
    if (!this.isCanShow()) return { data: [] };
    const service = SocialService.Instance;
    const query = {
      search: this.queryValue,
      companyTags: this.companyCodes() ?? [],
      personTags: this.personCodes() ?? [],
      regionCode: this.city().cityId,
    };
    // Only the first page of a logged-in user reads whom he follows. Later pages use that answer,
    // and a guest has none, so both count as known.
    const [page, isKnown] = await Promise.all([
      this.people.loadData((...page) => service.getYellowPageList(query, ...page), pageIndex === 1, pageSize),
      pageIndex > 1 || !this.getIsLocalLogin() || this.readFollowed(),
    ]);
    // Without that answer people already followed would show dark stars, and a tap would follow
    // them again.
    if (!isKnown) return { failed: true };
    // Runs after both answers are in, so a follow made meanwhile is already in `followed` when the
    // star gets its first state.
    const data = page.rows.map((item) => ({
      ...item,
      ShowName: (item.ShowName ?? '').trim(),
      IsAcquaintanceOfMe: signal(this.followed.has(item.UserUNID)),
    }));
    return { ...page, data };
  }

  protected onSearchClick(text: string): void {
    this.hasSearched = true;
    this.queryValue = text.trim().toLowerCase();
    void this.loadRefresh();
  }

  /** Mostly the field has searched when the finger has left it for the button. Else this shows that the tap was felt. */
  protected onSearchAgain(): void {
    // Leaving the field has searched and set the flag, so the first tap only clears it. A second
    // tap with no search between shows the busy sign for half a second and asks nothing.
    if (!this.hasSearched) void ui.busy(Utility.sleep(SAME_QUERY_MS));
    this.hasSearched = false;
  }

  /**
   * The caller passes the signal to write, so company and person chips share this; null takes the
   * choice away.
   */
  protected onClickFilterItem(codes: WritableSignal<readonly string[] | null>, chosen: readonly string[] | null): void {
    codes.set(chosen);
    void this.loadRefresh();
  }

  protected onSelectCity(): void {
    this.openPage('/trade/city', CITY_MISSION, this.city().cityName);
  }

  protected onOpenUserCard({ UserUNID, TenantId, CompanyProfileId }: YellowPageRow): void {
    // A missing id becomes 0, because an empty path segment would break the route:
    // `/p2bizcard/7/0/n?cpid=0`.
    this.openPage(`/p2bizcard/${UserUNID}/${TenantId || 0}/n?cpid=${CompanyProfileId || 0}`);
  }

  protected async onChangeAcquaintance(row: YellowPageRow): Promise<void> {
    const { TenantId: tenantId, UserUNID: userUNID, ShowName: userName } = row;
    const isWanted = !row.IsAcquaintanceOfMe();
    if (this.getIsLocalLogin()) await this.onAddOrRemoveFriend(isWanted, userUNID, userName);
    else {
      // `continueBeforeLogin` reads `userUNID` and `userName` back by these names.
      const data = { isAcquaintance: true, tenantId, userUNID, userName };
      await this.AuthMangerInstance?.login(FOLLOW_AFTER_LOGIN, data, true);
    }
  }

  private async onAddOrRemoveFriend(isWanted: boolean, userId: number, userName: string): Promise<void> {
    const isDone = await changeFollow(userId, isWanted, `您要取消【${userName}】关注吗?`);
    // The other case covers both a failure and a "no" to the question. Marking the opposite takes
    // back a star that was lit ahead of the answer.
    if (isDone) ui.toast(isWanted ? `已关注【${userName}】` : `已取消关注【${userName}】`);
    else this.mark(userId, !isWanted);
  }

  /** A guest has tapped a star and comes back, perhaps with a login. */
  private continueBeforeLogin(): void {
    const auth = this.AuthMangerInstance;
    const { methodCode, data } = auth?.getBeforeLoginData() ?? {};
    // Cleared before any check, so the same tap can't be carried out again the next time the
    // screen is shown.
    auth?.clearBeforeLoginData();
    const userId = Number(data?.['userUNID']);
    // Written as a negation to catch NaN too: a missing id gives NaN, for which `userId < 1` would
    // be false.
    if (methodCode !== FOLLOW_AFTER_LOGIN || !(userId >= 1) || !this.getIsLocalLogin()) return;
    // Set before the request starts, so that a list read in the meantime keeps the star lit.
    this.waitingId = userId;
    this.mark(userId, true);
    // The id is dropped whatever the outcome; after a failure the star has been put back by then.
    void this.onAddOrRemoveFriend(true, userId, String(data?.['userName'] ?? '')).finally(() => (this.waitingId = 0));
  }

  private mark(userId: number, isFollowed: boolean): void {
    this.followed.set(userId, isFollowed);
    // Finds nothing while the list is still loading; the line above then does the work, as the new
    // row asks `followed`.
    const row = this.listDataSource().find(({ UserUNID }) => Number(UserUNID) === userId);
    row?.IsAcquaintanceOfMe.set(isFollowed);
  }

  private readFollowed(): Promise<boolean> {
    const reading = this.followed.read();
    // Has to follow the call: `read` empties its changes at once, before it waits, and would wipe
    // a mark set earlier. The service's answer may not know this follow yet.
    if (this.waitingId) this.followed.set(this.waitingId, true);
    return reading;
  }

  /** The list doesn't know yet what the link has chosen. */
  protected async retryTags(): Promise<void> {
    await this.loadTags();
    // Without chosen codes the shown list fits already. With `ctag=33,38` it was loaded unfiltered
    // and has to be read again.
    if (this.companyCodes() || this.personCodes()) void this.loadRefresh();
  }

  private async loadTags(): Promise<void> {
    if (!this.isCanShow()) return;
    this.tagState.set('loading');
    const personCodes = this.readQuery('ptag');
    // Both kinds are asked side by side. Person tags that nobody needs count as loaded, so they
    // can't turn the state to failed.
    const isLoaded = await Promise.all([
      this.loadTagsOf(COMPANY_TAGS, this.readQuery('ctag'), this.companyTags, this.companyCodes),
      !(this.isShowFilterPerson || personCodes) ||
        this.loadTagsOf(PERSON_TAGS, personCodes, this.personTags, this.personCodes),
    ]);
    this.tagState.set(isLoaded.includes(false) ? 'failed' : 'loaded');
  }

  private async loadTagsOf(
    type: number,
    wanted: string,
    tags: WritableSignal<readonly PlatformTag[]>,
    codes: WritableSignal<readonly string[] | null>,
  ): Promise<boolean> {
    // The other ones were lost: what the user has chosen of these stays.
    if (tags().length > 0) return true;
    const known = await TradeShopService.Instance.getTagsByType(type);
    // Keeps the service's order and drops codes it doesn't know: `38,33,99` against 33, 38 and 40
    // gives 33 and 38. Codes are made text because those in the link are text.
    const chosen = (known ?? []).map((tag) => String(tag.Code)).filter((code) => wanted.split(',').includes(code));
    // After a failure the tags stay empty, which is what makes a retry ask for them again.
    if (known) tags.set(known);
    // With no match the codes are left alone, so null still means that nothing is chosen.
    if (chosen.length > 0) codes.set(chosen);
    return known !== null;
  }

  private getIsCanShow(): boolean {
    // The user's right is asked for only when he is logged in outside the web variant.
    return this.isH5Page || !this.getIsLocalLogin() || UserService.Instance.getUserAccessUseYellowPage();
  }

  /** Rights may come after the screen, and change with the company. */
  private readRight(): void {
    // The event may come without a change for this screen, and then the list stays as it is.
    if (this.getIsCanShow() === this.isCanShow()) return;
    // The new right has to be stored before the reload: `onLoadData` answers with an empty list
    // while the directory is off.
    void this.beforeInitData().then(() => this.loadRefresh());
  }

  private readQuery(name: string): string {
    // A missing parameter and a blank one both give an empty text, so callers can test it
    // directly.
    return this.query.get(name)?.trim() ?? '';
  }
}
