/*
 * Keeps the state of the market page: city, search text, the list that shows and the side whose
 * bills are counted. City and text go to both child lists together through onChangeData, while the
 * side picks which of two BillCounts feeds the waiting states. The address decides list and side
 * when the page is made and after later navigations to it, and missions bring a picked city or ask
 * for new counts.
 */
import { Component, computed, DestroyRef, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd } from '@angular/router';
import { UserService } from '../../account/user.service';
import { SystemConfig } from '../../core/system-config';
import { PageBase } from '../../framework/page-base';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { type PickedCity, TradeShopService } from '../../partners/trade-shop.service';
import { AppEvents } from '../../navigation/app-events';
import { BillCounts, WAITING_STATES } from './bill-counts';
import type { MarketListName } from './market-list';
import { TradeShopV2ResourceComponent } from './trade-shopv2-resource.component';
import { TradeShopV2ShopComponent } from './trade-shopv2-shop.component';

/**
 * Handed to the city page and listened for in the constructor: with two different names the picked
 * city would not reach takeCity.
 */
const CITY_MISSION = 'tradeshopv2City';
const HERE = '/tradeshopv2/';
/** A tap on the button that follows the text must not miss it. */
const BUTTON_PAUSE = 500;

/** Both sides on which a company exchanges bills, under the names that the preferences keep. */
const SIDES = {
  Purchase: { text: '我的采购', counts: 'Purchase', getList: () => UserService.Instance.getUserMyPurchaseType() },
  Sales: { text: '我的销售', counts: 'Sell', getList: () => UserService.Instance.getUserMySalesType() },
} as const;
type Side = keyof typeof SIDES;

/** The market: what users see after the login. Both lists load at once, and the address says which one shows. */
@Component({
  selector: 'app-trade-shopv2',
  imports: [TouchClickDirective, TradeShopV2ResourceComponent, TradeShopV2ShopComponent],
  templateUrl: './trade-shopv2.component.html',
  styleUrl: './trade-shopv2.component.css',
})
export class TradeShopV2Component extends PageBase {
  protected readonly city = signal<PickedCity>(TradeShopService.Instance.getUserLastSetCity());
  protected readonly searchValue = signal('');
  protected readonly pageType = signal<MarketListName>('shop');

  /**
   * Object.entries types its keys as plain strings, so the cast gives back the Side that
   * onClickSide takes.
   */
  protected readonly sides = Object.entries(SIDES).map(([name, { text }]) => ({ name: name as Side, text }));
  protected readonly side = signal<Side>('Purchase');
  /**
   * One counter per side, so that switching sides keeps the other's figures. The key is the name
   * in the preferences, the argument the one for the counts: Sales goes with 'Sell'.
   */
  private readonly counts = { Purchase: new BillCounts('Purchase'), Sales: new BillCounts('Sell') };
  protected readonly waiting = computed(() =>
    WAITING_STATES.map((one) => ({ ...one, count: this.counts[this.side()].getText(one.states) })),
  );

  protected readonly isAddResourceCanShow = signal(false);
  protected readonly isSearching = signal(false);

  private readonly shops = viewChild.required(TradeShopV2ShopComponent);
  private readonly offers = viewChild.required(TradeShopV2ResourceComponent);

  constructor() {
    super('tradeshopv2');
    this.getFunctionAuth();
    this.arrive(this.router.url);
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      // Taken after redirects, since arrive searches the text of the address for the list's name.
      if (event instanceof NavigationEnd) this.arrive(event.urlAfterRedirects);
    });
    // The rights may arrive after the page was made, so what depends on them is read a second
    // time.
    const rights = AppEvents.Instance.subscribeLoadAppFunctionFinished(() => {
      this.getFunctionAuth();
      void this.counts[this.side()].load();
    });
    // AppEvents outlives the page, and this subscription has no takeUntilDestroyed to end it.
    inject(DestroyRef).onDestroy(() => rights.unsubscribe());
    this.onMission(CITY_MISSION, ({ data }) => this.takeCity(data));
    this.onMission('refreshtradebillcount', () => this.refreshCounts());
  }

  protected onSelectCity(): void {
    this.openPage('/trade/city', CITY_MISSION, this.city().cityName);
  }

  protected onSearchTextChange(text: string): void {
    this.searchValue.set(text);
    this.onChangeData();
  }

  protected onSearchTextBlur(): void {
    setTimeout(() => this.isSearching.set(false), BUTTON_PAUSE);
  }

  protected onClickSide(side: Side): void {
    this.side.set(side);
    UserService.Instance.setUserHomeBillType(side);
    // Figures that are already known show at once; arrive loads them again in any case.
    if (!this.counts[side].isKnown) void this.counts[side].load();
  }

  protected onClickTopBtn(states: string): void {
    // Must run before the navigation, while the current path is still this page's.
    this.appService.addCurPagePathToBackUrl();
    this.navigateByUrl(`/trade/${SIDES[this.side()].getList()}/${states}`);
  }

  protected onOpenResourcePublish(): void {
    this.openPage('/resource-publish');
  }

  /** After the login, from the tab bar, from one list to the other, and back from a screen. */
  private arrive(url: string): void {
    if (!url.includes(HERE)) return;
    // An address with "resource:resource" shows the offers, one with "shop:shop" the shops. With
    // neither, the list that showed last stays.
    const list = (['shop', 'resource'] as const).find((name) => url.includes(`${name}:${name}`));
    if (list) this.pageType.set(list);
    // Whatever is stored other than 'Purchase' counts as Sales, also when nothing is stored.
    this.side.set(UserService.Instance.getUserHomeBillType() === 'Purchase' ? 'Purchase' : 'Sales');
    void this.counts[this.side()].load();
  }

  private getFunctionAuth(): void {
    const isShown = SystemConfig.isShowMarketResource && UserService.Instance.getUserAccessAddResource();
    this.isAddResourceCanShow.set(isShown);
  }

  private takeCity(city: PickedCity): void {
    // Set first, because onChangeData reads the city from the signal.
    this.city.set(city);
    TradeShopService.Instance.setUserLastSetCity(city.cityId, city.cityName);
    this.onChangeData();
  }

  private onChangeData(): void {
    const text = this.searchValue().trim();
    // The hidden list gets the condition too, so both agree when the user changes over. Both
    // children are required, so this can only run once the view exists.
    for (const list of [this.shops(), this.offers()]) list.onChangeCondition(this.city().cityId, text);
  }

  private refreshCounts(): void {
    for (const side of Object.values(this.counts)) if (side.isLoaded) void side.load();
  }
}
