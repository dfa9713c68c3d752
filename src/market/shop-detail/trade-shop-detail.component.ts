/*
 * Gathers a shop's page from five separate reads, each in a loader with its own failure, so that
 * one lost answer doesn't take the others away. Staff, prices and visitors hang on the shop's
 * loader and come with it, while the visit count loads by itself. The constructor starts both, and
 * opening the page again reloads them. In the read methods null means that the answer was lost,
 * and an empty list means that there is nothing to show. The visit being made is added once the
 * count has been read.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, type OnDestroy, signal, viewChild } from '@angular/core';
import { UserService } from '../../account/user.service';
import { SystemConfig } from '../../core/system-config';
import { DetailPageBase } from '../../framework/detail-page-base';
import { inOrder } from '../../framework/in-order';
import { whenOpenedAgain } from '../../framework/shown-again';
import { LoadStateComponent } from '../../framework/load-state/load-state.component';
import { MissingPartsComponent } from '../../framework/missing-parts/missing-parts.component';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { PopupComponent } from '../../framework/popup/popup.component';
import { PullDirective } from '../../framework/detail-frame/pull.directive';
import { RecordLoader } from '../../framework/record-loader';
import { ShareHelper } from '../../framework/share-helper';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { addVisit } from '../../partners/add-visit';
import { onShown } from '../../framework/on-shown';
import { openVisitorCard } from '../../partners/open-visitor-card';
import { type FootPrintItem, FootPrintType, SocialService } from '../../partners/social.service';
import { VisitorFacesComponent } from '../../partners/visitor-faces/visitor-faces.component';
import { toUrlSegment } from '../../navigation/app.service';
import { Formatter } from '../../utility/formatter';
import { CompanyFactsComponent, toCompanyFacts } from '../../partners/company-facts/company-facts.component';
import { readCompanyTags } from '../../partners/company-tags';
import { QuoteListComponent } from '../../partners/quote-list/quote-list.component';
import { type StoreInfo, TradeShopService } from '../../partners/trade-shop.service';

interface StaffMember {
  id: string;
  tenantId: number;
  name: string;
  photo: string;
  /** Deals a month. */
  trades: number;
}

const SHOWN_VISITORS = 10;
const SHOWN_STAFF = 4;

/** A shop of the market: its company, its people, who has looked at it, and its prices. */
@Component({
  selector: 'app-trade-shop-detail',
  imports: [
    CompanyFactsComponent,
    LoadStateComponent,
    MissingPartsComponent,
    NgTemplateOutlet,
    PageHeaderComponent,
    PopupComponent,
    PullDirective,
    QuoteListComponent,
    TouchClickDirective,
    VisitorFacesComponent,
  ],
  templateUrl: './trade-shop-detail.component.html',
  styleUrl: './trade-shop-detail.component.css',
})
export class TradeShopDetailComponent extends DetailPageBase implements OnDestroy {
  protected readonly shopName = this.getRouteParam('sname');
  private readonly shopId = this.getRouteParam('sid');
  /** The address may name the sheet whose prices show. Otherwise it is the shop's newest one, each time anew. */
  private readonly namedSheet = this.getRouteParam('cid');
  /** Whom to show of the staff; everybody when the address names nobody. */
  private readonly shopP2Id = this.getRouteParam('showp2s');
  /**
   * Only "isgoback=n" turns it off; a missing or different value leaves it on.
   */
  protected readonly isShowGoBack = this.route.snapshot.queryParamMap.get('isgoback') !== 'n';
  protected readonly shownStaff = SHOWN_STAFF;

  protected readonly shop = new RecordLoader(() => this.readShop());
  /**
   * Staff are read by the tenant, which is known only from the shop's record, so this can't start
   * before the shop has arrived.
   */
  protected readonly staff = this.shop.alongside(({ TenantId }) => this.readStaff(TenantId));
  protected readonly quotes = this.shop.alongside(() => this.readQuotes());
  protected readonly visitors = this.shop.alongside(() =>
    SocialService.Instance.getFootPrintList(FootPrintType.Shop, this.shopId, 1, SHOWN_VISITORS),
  );
  protected readonly shownParts = inOrder([this.visitors, this.quotes]);
  /**
   * The number is wrapped in a signal so that the page's own visit can be added without another
   * read. The test is for null and not for falsiness, because 0 is a valid count.
   */
  private readonly visits = new RecordLoader(async () => {
    const count = await SocialService.Instance.getUserGetVisitCount(FootPrintType.Shop, this.shopId);
    return count === null ? null : signal(count);
  });
  /**
   * A dash stands for a count that isn't there yet or was lost, "0" for one that formats to
   * nothing.
   */
  protected readonly visitText = computed(() => {
    const count = this.visits.record()?.();
    return count === undefined ? '-' : Formatter.VisitCountToString(count) || '0';
  });
  /**
   * Every loader of the page. A new one must be listed here too, or its failure is neither
   * reported nor retried.
   */
  private readonly parts: readonly RecordLoader<unknown>[] = [
    this.shop,
    this.staff,
    this.quotes,
    this.visitors,
    this.visits,
  ];
  protected readonly isPartMissing = computed(() => this.parts.some((part) => part.failure() !== ''));

  protected readonly staffBox = viewChild.required(PopupComponent);

  /**
   * Field initialisers have run by now, so the loaders and the reload function exist. The promise
   * of the first count goes to addVisit, which has to wait for it.
   */
  constructor() {
    super('shop-detail', { customShareInfo: true });
    void this.shop.load();
    whenOpenedAgain(this.reload);
    const counted = this.visits.load();
    onShown(() => void this.addVisit(counted));
    if (ShareHelper.getIsNeedPreSetShareInfo()) this.bindThirdPartAfterInitCompleted(() => this.doShare());
  }

  ngOnDestroy(): void {
    this.shop.end();
    this.visits.end();
  }

  /**
   * An arrow function in a field, so that it keeps its "this" when handed over as a bare callback.
   * Loading the shop brings the parts alongside it as well, so two calls cover all five.
   */
  protected readonly reload = async (): Promise<void> => {
    await Promise.all([this.shop.load(), this.visits.load()]);
  };

  /**
   * Loads only what failed; parts that arrived keep what they show.
   */
  protected async retry(): Promise<void> {
    await Promise.all(this.parts.filter((part) => part.failure() !== '').map((part) => part.load()));
  }

  protected openCard({ id, tenantId }: StaffMember): void {
    this.openPage('/p2bizcard', id, tenantId, 'n');
  }

  protected onOpenUserCard(visitor: FootPrintItem): void {
    openVisitorCard(this, visitor);
  }

  protected onShowAllTrack(): void {
    this.openPage('/tranck-list', FootPrintType.Shop, this.shopId);
  }

  protected onShowTags(): void {
    this.navigate(['/p2taginfo']);
  }

  /**
   * No reply gives null and counts as a failure. A reply without rows gives an empty shop instead:
   * it has no tenant, so its staff list is empty too, and the page still shows.
   */
  private async readShop() {
    const reply = await TradeShopService.Instance.getShopeDetail(this.shopId);
    if (!reply) return null;
    const shop: Partial<StoreInfo> = reply.rows[0] ?? {};
    const tags = readCompanyTags(shop.CompanyTag).map((tag) => ({ ...tag, Text: tag.Name }));
    // Renamed to the keys under which toCompanyFacts is given them.
    const { CompanyTradeCountAvgMon12: trades, Introduction: introduction } = shop;
    return { ...shop, facts: toCompanyFacts({ ...shop, trades, introduction }, tags) };
  }

  /**
   * Joins three sources: the tenant's people, their average trade counts, and a photo for each. A
   * shop without a tenant has no staff, which is no failure.
   */
  private async readStaff(tenantId: number | undefined): Promise<StaffMember[] | null> {
    if (!tenantId) return [];
    const rows = await TradeShopService.Instance.getShopeDetailAllP2s(tenantId);
    if (!rows) return null;
    // An address with "5,8" keeps those two people; null keeps everybody.
    const wanted = this.shopP2Id ? this.shopP2Id.split(',') : null;
    // Keyed by the id as trimmed text, since the address holds text. If an id comes twice, the
    // later row wins and one entry remains.
    const people = new Map(rows.map((row) => [String(row.UserUNID).trim(), row]));
    const ids = [...people.keys()].filter((id) => !wanted || wanted.includes(id));
    // Nobody is left to show, so the counts aren't asked for.
    if (ids.length === 0) return [];
    const counts = await SocialService.Instance.getUserTradeCountAvgMon12(ids);
    // The photos are fetched at the same time, and the result keeps the order of the ids. One
    // rejected photo call would reject the whole list.
    return Promise.all(
      ids.map(async (id): Promise<StaffMember> => {
        const { TenantId, UserName = '', P2MonthTradeCount = 0 } = people.get(id)!;
        const count = counts?.find(({ UserUNID }) => String(UserUNID) === id)?.TradeCountAvgMon12 ?? 0;
        return {
          id,
          tenantId: TenantId,
          name: UserName,
          photo: await UserService.Instance.getUserPhotoPath(id),
          trades: counts?.length ? count : P2MonthTradeCount,
        };
      }),
    );
  }

  /**
   * Keeps the two empty answers of findSheet apart: null stays a failure, and 0 becomes an empty
   * price list.
   */
  private async readQuotes() {
    const sheet = await this.findSheet();
    if (!sheet) return sheet === null ? null : [];
    return (await TradeShopService.Instance.getResourceDataList(sheet))?.rows ?? null;
  }

  /** 0 when the shop has none; null when nobody could say. */
  private async findSheet(): Promise<string | number | null> {
    // Has to be "||" and not "??", because an address without a sheet gives an empty text here,
    // not null.
    return this.namedSheet || TradeShopService.Instance.getCommodityId(this.shopId);
  }

  /** Counted behind the number that was read, so that it isn't in there already. */
  private async addVisit(counted: Promise<unknown>): Promise<void> {
    await counted;
    // Without "this." it is the imported function that is called, not this method. If it reports
    // true, a count of 41 becomes 42; if the count was never read, there is no record and nothing
    // to raise.
    if (await addVisit(this, FootPrintType.Shop, this.shopId)) this.visits.record()?.update((count) => count + 1);
  }

  /** What WeChat's own menu shares of this page. */
  private async doShare(): Promise<void> {
    // The order is that of the address: shop, sheet, name, staff. Empty values become "null", so
    // that later ones keep their place: shop 1 named A, with no sheet and no staff named, gives
    // "1/null/A/null".
    const parts = [this.shopId, (await this.findSheet()) || '', this.shopName, this.shopP2Id];
    const path = parts.map((part) => toUrlSegment(this.appService.setParamValue(part))).join('/');
    this.shareInWechat({
      sharePageType: 'TradeShopDetail',
      title: this.shopName,
      description: '【点击】查看商铺详情',
      shareLinkUrl: `${SystemConfig.webRoot}/trade-shop/detail/${path}`,
      isPermanent: true,
      isNotNeedTempShareLinkUrl: true,
    });
  }
}
