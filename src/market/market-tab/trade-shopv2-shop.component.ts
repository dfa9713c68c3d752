/*
 * Lists the shops of the market and lets the user narrow them to those with certain guarantees.
 * City, text, order and paging come from MarketList; this class adds the chosen guarantee codes,
 * both to the comparison that decides on a reload and to the search itself. A tap on a card opens
 * the shop.
 */
import { Component, signal } from '@angular/core';
import { UserService } from '../../account/user.service';
import { PagedRows } from '../../core/paged-rows';
import { NoDataPageComponent } from '../../framework/no-data-page/no-data-page.component';
import { PagedListComponent, PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { type StoreListItem, TradeShopService } from '../../partners/trade-shop.service';
import { ChoiceButtonComponent } from '../choice-button/choice-button.component';
import { type CommonQuery, MarketList, type Order } from './market-list';
import { StoreRowComponent } from './store-row.component';

/**
 * The entry with the value '' comes first because the base class starts with that value and uses
 * the first order as its fallback.
 */
const ORDERS: readonly Order[] = [
  { value: '', text: '活跃度', sortFiled: 'Default', sortType: null },
  { value: 'service', text: '星级服务', sortFiled: 'ServiceLevel', sortType: 'DESC' },
  { value: 'month', text: '月均成交', sortFiled: 'CompanyTradeCountAvgMon12OrderDesc', sortType: 'DESC' },
];

/**
 * This order decides how the chosen codes are sorted. The buttons are drawn from a reversed copy,
 * so 发票保障 stands before 合同保障.
 */
const GUARANTEES = [
  { text: '合同保障', code: 33 },
  { text: '发票保障', code: 38 },
];

/** The shops of the platform. */
@Component({
  selector: 'app-trade-shopv2-shop',
  imports: [
    ChoiceButtonComponent,
    NoDataPageComponent,
    PagedListComponent,
    PagedRowDirective,
    StoreRowComponent,
    TouchClickDirective,
  ],
  template: `
    <div class="controls">
      @if (!isH5Page) {
        <app-choice-button label="列表：" value="shop" [choices]="pageTypes" (chosen)="onPageType($event)" />
      }
      <app-choice-button label="排序：" [choices]="orders" [value]="order()" (chosen)="onOrder($event)" />
      <span class="gap"></span>
      @for (one of guarantees; track one.code) {
        <button
          type="button"
          class="chip"
          [class.on]="tags().includes(one.code)"
          [attr.aria-pressed]="tags().includes(one.code)"
          touchclick
          (click)="onFilterBtns(one.code)"
        >
          <span>{{ one.text }}</span>
        </button>
      }
    </div>
    @if (isCanShow()) {
      <app-paged-list [list]="pageScroll">
        <app-store-row
          *pagedRow="let row of pageScroll"
          tabindex="0"
          [row]="row"
          touchclick
          (click)="openDetail(row)"
        />
      </app-paged-list>
    } @else {
      <app-nodatapage />
    }
  `,
  styleUrl: './market-list.css',
})
export class TradeShopV2ShopComponent extends MarketList<StoreListItem> {
  protected readonly orders = ORDERS;
  /**
   * One field is enough to tell shops apart, while an offer needs several.
   */
  protected readonly rows = new PagedRows<StoreListItem>(['StoreId']);
  /** The first one stands at the right edge. */
  protected readonly guarantees = [...GUARANTEES].reverse();
  /**
   * Holds codes from GUARANTEES in the order given there; empty means that no guarantee is asked
   * for.
   */
  protected readonly tags = signal<readonly number[]>([]);

  constructor() {
    super('shop');
  }

  protected onFilterBtns(code: number): void {
    // Works on a copy: the array in the signal stays as it is, and a new one takes its place.
    const chosen = new Set(this.tags());
    // The deletion reports whether the code was there. If it was, the button is now off; if not,
    // it is switched on.
    if (!chosen.delete(code)) chosen.add(code);
    // Built from GUARANTEES and not from the set, so the order of the taps doesn't matter: 38 and
    // then 33 gives [33, 38], just as 33 and then 38 does. The conditions are compared as text,
    // where another order would count as a change.
    this.tags.set(GUARANTEES.map((one) => one.code).filter((one) => chosen.has(one)));
    this.reloadIfChanged();
  }

  /** Without the sheet that was the newest one when the list was read: the shop shows its prices of now, also after a pull. */
  protected openDetail(row: StoreListItem): void {
    // The two nulls stand where the list of offers passes the sheet and its publisher.
    this.openPage('/trade-shop/detail', row.StoreId, null, row.StoreName, null);
  }

  /**
   * Runs during the base constructor, before tags and the other fields exist, so it may depend
   * only on services.
   */
  protected override hasRight(): boolean {
    return UserService.Instance.getUserAccessUseStore();
  }

  /**
   * Has to cover all that search adds below, or a tap on a guarantee wouldn't load the list again.
   */
  protected override readConditions() {
    return this.tags();
  }

  protected override search(query: CommonQuery) {
    return TradeShopService.Instance.getStoreListNew({ ...query, companyTag: this.tags() });
  }
}
