import { DestroyRef, Directive, inject, signal } from '@angular/core';
import { UserService } from '../../account/user.service';
import type { PagedRows } from '../../core/paged-rows';
import type { ApiReply } from '../../core/response';
import { SystemConfig } from '../../core/system-config';
import { ListPageBase } from '../../framework/list-page-base';
import type { ListLoadResult } from '../../framework/page-scroll-controller';
import { type ResourceQuery, TradeShopService } from '../../partners/trade-shop.service';
import { AppEvents } from '../../navigation/app-events';

export type MarketListName = 'shop' | 'resource';

const PAGE_SIZE = 20;

/** Both lists of the market, for their own first control. */
export const PAGE_TYPES = [
  { value: 'resource', text: '资源' },
  { value: 'shop', text: '商铺' },
];

export interface Order extends Pick<ResourceQuery, 'sortFiled' | 'sortType'> {
  value: string;
  text: string;
}

/** What every search has, whatever is searched for. */
export type CommonQuery = Pick<ResourceQuery, 'isShowAll' | 'pageIndex' | 'pageSize' | 'queryKey' | 'cityCode'> &
  Pick<Order, 'sortFiled' | 'sortType'>;

/**
 * One of the two lists of the market. The page around it hands the city and the text over; whatever else restricts or
 * orders the rows, the list has itself.
 */
@Directive()
export abstract class MarketList<Row extends object> extends ListPageBase<Row> {
  protected abstract readonly orders: readonly Order[];
  protected abstract readonly rows: PagedRows<Row>;
  protected readonly pageTypes = PAGE_TYPES;
  protected readonly isH5Page = SystemConfig.publishEnv === 'h5';
  protected readonly isCanShow = signal(false);
  protected readonly order = signal('');
  /** Unknown until the page around the list has said it: the phone app then takes the last one. */
  private cityId: string | null = null;
  private searchValue = '';
  /** The conditions behind the rows, or behind those that are on their way. */
  private sent: string | null = null;

  constructor(pageName: string) {
    super(pageName);
    this.setPageSize(PAGE_SIZE);
    this.isCanShow.set(this.judge());
    const subscription = AppEvents.Instance.subscribeLoadAppFunctionFinished(() => this.judgeAnew());
    inject(DestroyRef).onDestroy(() => subscription.unsubscribe());
    this.onMission('offerspublished', () => void this.pageScroll.refresh());
  }

  protected abstract hasRight(): boolean;
  protected abstract search(query: CommonQuery): Promise<ApiReply<{ rows: Row[] }>>;
  /** What the list's own controls add to the city, the text and the order. */
  protected abstract readConditions(): unknown;

  /** From the page around the list: a city, none for all, and a text. */
  onChangeCondition(cityId: number | string | null, text: string): void {
    this.cityId = cityId === null ? null : String(cityId);
    this.searchValue = text;
    this.reloadIfChanged();
  }

  override async onLoadData(force: boolean, pageIndex: number, pageSize: number): Promise<ListLoadResult<Row>> {
    if (!this.isCanShow()) {
      if (force) this.announceRefresh();
      return { data: [] };
    }
    if (pageIndex === 1) this.sent = this.conditions;
    const order = this.orders.find(({ value }) => value === this.order()) ?? this.orders[0];
    const query = {
      isShowAll: SystemConfig.isEnableTest,
      queryKey: this.searchValue,
      cityCode: this.city,
      sortFiled: order.sortFiled,
      sortType: order.sortType,
    };
    const { rows: data, ...page } = await this.rows.loadData(
      (pageIndex, pageSize) => this.search({ ...query, pageIndex, pageSize }),
      pageIndex === 1,
      pageSize,
    );
    return { ...page, data };
  }

  protected onOrder(value: string): void {
    this.order.set(value);
    this.reloadIfChanged();
  }

  protected reloadIfChanged(): void {
    // Before the first load nothing was sent: it takes what is chosen then.
    if (this.sent !== null && this.sent !== this.conditions) void this.loadRefresh();
  }

  protected onPageType(list: string): void {
    UserService.Instance.setUserShopBillType(list);
    this.navigateByUrl(`/home/tradeshopv2/(${list}:${list})`);
  }

  /** The numbers above the lists are read anew. */
  protected announceRefresh(): void {
    this.appService.announceMission({ commond: 'refreshtradebillcount' });
  }

  private get city(): string {
    return this.cityId ?? (this.isH5Page ? '' : TradeShopService.Instance.getUserLastSetCity().cityId);
  }

  private get conditions(): string {
    return JSON.stringify([this.city, this.searchValue, this.order(), this.readConditions()]);
  }

  /** A guest sees everything. */
  private judge(): boolean {
    return !this.getIsLocalLogin() || (SystemConfig.isShowMarketResource && this.hasRight());
  }

  private judgeAnew(): void {
    const couldShow = this.isCanShow();
    this.isCanShow.set(this.judge());
    if (this.isCanShow() !== couldShow) void this.loadRefresh(false);
  }
}
