/*
 * Lists the stock offers of the market and adds a choice of dates and a switch for base prices to
 * the city, text and order that MarketList keeps. A changed control sets its signal and has the
 * list load again; the load goes through the base class, which calls search here for each page it
 * needs. Afterwards the day for the rows is renewed and the counts above the lists are asked for
 * again. A row leads either to its shop or to the card of its publisher.
 */
import { Component, signal } from '@angular/core';
import { UserService } from '../../account/user.service';
import { PagedRows } from '../../core/paged-rows';
import { NoDataPageComponent } from '../../framework/no-data-page/no-data-page.component';
import type { ListLoadResult } from '../../framework/page-scroll-controller';
import { PagedListComponent, PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { type ResourceOfferItem, TradeShopService } from '../../partners/trade-shop.service';
import { DateUtil } from '../../utility/date-util';
import { ChoiceButtonComponent } from '../choice-button/choice-button.component';
import { type CommonQuery, MarketList, type Order } from './market-list';
import { OFFER_DATES, readOfferDates } from './offer-dates';
import { OfferRowComponent } from './offer-row.component';

/**
 * The first entry has to remain the default: the base class starts with the value '' and falls
 * back to the first order when none matches.
 */
const ORDERS: readonly Order[] = [
  { value: '', text: '活跃度', sortFiled: 'Default', sortType: null },
  { value: 'price', text: '价格', sortFiled: 'PriceOrder', sortType: 'ASC' },
  { value: 'month', text: '月均成交', sortFiled: 'PublishUserTradeCountAvgMon12Desc', sortType: 'DESC' },
];

/**
 * Has to be one of the values in OFFER_DATES. With it readOfferDates sends no times but a
 * timeSpanType, so the service decides what is new.
 */
const NEWLY_PUBLISHED = '3';
const LINES_OF_A_SHEET = 2;

/** The stock offers of the platform's shops. */
@Component({
  selector: 'app-trade-shopv2-resource',
  imports: [
    ChoiceButtonComponent,
    NoDataPageComponent,
    OfferRowComponent,
    PagedListComponent,
    PagedRowDirective,
    TouchClickDirective,
  ],
  template: `
    <div class="controls">
      @if (!isH5Page) {
        <app-choice-button label="列表：" value="resource" [choices]="pageTypes" (chosen)="onPageType($event)" />
      }
      <app-choice-button label="发布日期：" [choices]="dates" [value]="date()" (chosen)="onDate($event)" />
      <app-choice-button label="排序：" [choices]="orders" [value]="order()" (chosen)="onOrder($event)" />
      <span class="gap"></span>
      <div class="switch" role="group" aria-label="价格">
        @for (isBase of [true, false]; track isBase) {
          <button
            type="button"
            class="chip"
            [class.on]="isBasePrice() === isBase"
            [attr.aria-pressed]="isBasePrice() === isBase"
            touchclick
            (click)="onSetBasePrice(isBase)"
          >
            <span>{{ isBase ? '基价' : '全部' }}</span>
          </button>
        }
      </div>
    </div>
    @if (isCanShow()) {
      <div class="offer-columns head">
        <span>品名/材质/规格*长度 产地|仓库</span>
        <span>{{ isBasePrice() ? '基价' : '价格' }}(元/吨)</span>
        <span>涨跌</span>
      </div>
      <app-paged-list [list]="pageScroll">
        <app-offer-row
          *pagedRow="let row of pageScroll"
          [row]="row"
          [today]="today()"
          (shop)="openDetail(row)"
          (publisher)="onClickResourceDetail(row)"
        />
      </app-paged-list>
    } @else {
      <app-nodatapage />
    }
  `,
  styleUrls: ['./market-list.css', './offer-columns.css'],
})
export class TradeShopV2ResourceComponent extends MarketList<ResourceOfferItem> {
  protected readonly orders = ORDERS;
  /** An offer has no number of its own: it is a line of its sheet. */
  protected readonly rows = new PagedRows<ResourceOfferItem>([
    'CommodityId',
    'ProductName',
    'MaterialName',
    'SpecificationName',
    'Length',
    'OriginName',
    'WarehouseName',
  ]);
  protected readonly dates = OFFER_DATES;
  /**
   * The list opens with the newly published offers, not with all of them.
   */
  protected readonly date = signal(NEWLY_PUBLISHED);
  protected readonly isBasePrice = signal(false);
  /** Rows that come again after midnight are those of yesterday. */
  protected readonly today = signal('');

  constructor() {
    super('resource');
  }

  override async onLoadData(
    force: boolean,
    pageIndex: number,
    pageSize: number,
  ): Promise<ListLoadResult<ResourceOfferItem>> {
    // The base load comes first: it records the conditions that were sent, and if it fails,
    // neither the day nor the counts are touched.
    const page = await super.onLoadData(force, pageIndex, pageSize);
    // Read after the answer and before the rows are handed on, so a load that starts at 23:59 and
    // ends after midnight gets the new day.
    this.today.set(DateUtil.toString(this.appService.getNowDate(), 'MM-DD'));
    // Without the right to see the list, the base class has already announced a forced load; the
    // check avoids doing it twice. Further pages announce as well as the first.
    if (this.isCanShow()) this.announceRefresh();
    return page;
  }

  protected onDate(value: string): void {
    this.date.set(value);
    // The signal has to be set before this, as the comparison reads it. Choosing the same date
    // again loads nothing.
    this.reloadIfChanged();
  }

  protected onSetBasePrice(isBase: boolean): void {
    this.isBasePrice.set(isBase);
    // Loads without comparing, so pressing the active half of the switch reads the rows again.
    void this.loadRefresh();
  }

  protected openDetail(row: ResourceOfferItem): void {
    // Passes the sheet and its publisher along, so the shop opens with the offer that was tapped.
    this.openPage('/trade-shop/detail', row.StoreId, row.CommodityId, row.StoreName, row.PublishBy);
  }

  protected onClickResourceDetail({ TenantId, PublishBy, CommodityId }: ResourceOfferItem): void {
    // Both ids are segments of the path below, which would be malformed without them. Leaving here
    // also keeps the way back unchanged.
    if (!TenantId || !PublishBy) {
      ui.toast('资源明细数据错误，无法查看详情页');
      return;
    }
    // Has to come before the navigation, while this list is still the current page.
    this.appService.addCurPagePathToBackUrl();
    // A missing sheet leaves the parameter empty instead of writing "undefined" into the address.
    this.navigateByUrl(`/p2bizcard/${PublishBy}/${TenantId}/n?commodityid=${CommodityId ?? ''}`);
  }

  /**
   * The base constructor may call this before the fields of this class are set, so it must not
   * read any of them.
   */
  protected override hasRight(): boolean {
    return UserService.Instance.getUserAccessUseResource();
  }

  /**
   * Whatever search adds from a control belongs here too; a condition left out would change
   * without reloadIfChanged noticing. At the start this is ["3", false].
   */
  protected override readConditions() {
    return [this.date(), this.isBasePrice()];
  }

  protected override search(query: CommonQuery) {
    // The date range is worked out anew for each page from the current time, not once for the
    // whole list.
    return TradeShopService.Instance.getResourceListNew({
      ...query,
      ...readOfferDates(this.date(), this.appService.getNowDate()),
      everyCommodityCount: LINES_OF_A_SHEET,
      isTax: true,
      isBasePrice: this.isBasePrice(),
    });
  }
}
