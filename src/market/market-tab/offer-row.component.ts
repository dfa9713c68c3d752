/*
 * Draws one stock offer as a row: goods, price and change above, then place and time, then two
 * buttons for the shop and the publisher. Its texts are computed from the row and the day that the
 * list hands in, so an offer dated 05-12 shows no date while that day is 05-12. The row opens
 * nothing itself: it only emits, and the list decides where to go.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { GoodsNameComponent } from '../../framework/goods-name/goods-name.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { offerName } from '../../partners/offer-name';
import type { ResourceOfferItem } from '../../partners/trade-shop.service';

/** An offer in the list. Its shop and its publisher open their own screens. */
@Component({
  selector: 'app-offer-row',
  imports: [GoodsNameComponent, TouchClickDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div class="offer-columns">
      <strong><app-goods-name [name]="goods()" /></strong>
      <strong [class]="trend()">{{ trend() && (row().Price || '电议') }}</strong>
      <span [class]="trend()">{{ trend() && (row().PriceRiseOrFall || '-') }}</span>
    </div>
    <div class="line quiet">
      <span class="place">{{ row().OriginName ? row().OriginName + ' | ' : '' }}{{ row().WarehouseName }}</span>
      <span>{{ published() }}</span>
    </div>
    <div class="line">
      <button type="button" class="shop" touchclick (click)="shop.emit()">
        {{ row().StoreSName }} <span class="quiet">{{ invoice() }}</span>
      </button>
      <button type="button" class="publisher" touchclick (click)="publisher.emit()">
        @if (row().PublishByName) {
          <span class="person"><i class="icon icon-message"></i>{{ row().PublishByName }}</span>
        }
        @if (row().PublishUserTradeCountAvgMon12) {
          <span class="quiet">(月成{{ row().PublishUserTradeCountAvgMon12 }}笔)</span>
        }
      </button>
    </div>
  `,
  styleUrl: './offer-columns.css',
  styles: `
    :host {
      display: block;
      padding: 0.4rem var(--gutter-end) 0 var(--gutter-start);
      margin-bottom: 0.4rem;
      background: var(--PanelBackgroundColor);
    }
    strong {
      font-weight: 600;
    }
    .rise {
      color: var(--danger);
    }
    .fall {
      color: var(--success);
    }
    .same {
      color: var(--accent);
    }
    .line {
      display: flex;
      flex-wrap: wrap;
      justify-content: flex-end;
      column-gap: 0.5rem;
    }
    .line > :first-child {
      flex: 1 1 6em;
      overflow-wrap: anywhere;
    }
    .line > :last-child {
      flex: none;
    }
    button {
      display: flex;
      align-items: center;
      gap: 0.2rem;
      min-height: 44px;
    }
    .shop {
      display: block;
      line-height: 1.2;
      text-align: start;
    }
    .shop > span {
      white-space: nowrap;
    }
    .person {
      display: inline-flex;
      align-items: center;
      gap: 0.2rem;
      padding: 0.1rem 0.5rem;
      border-radius: 1rem;
      color: var(--accent);
      background: var(--accent-soft);
    }
  `,
})
export class OfferRowComponent {
  /**
   * The computed texts follow the reference: a changed offer has to come as a new object, since
   * one altered in place would keep its old texts.
   */
  readonly row = input.required<ResourceOfferItem>();
  /** The day on which the row was read last, "MM-DD". */
  readonly today = input.required<string>();
  /**
   * Both outputs carry no value, because the list that binds them already has the row at hand.
   */
  readonly shop = output();
  readonly publisher = output();

  protected readonly goods = computed(() => offerName(this.row()));
  /** None when nobody knows how the price has changed. */
  protected readonly trend = computed(() => {
    // The result is the colour class and also decides whether price and change are shown: with an
    // empty one the template leaves both columns blank, even if the offer has a price. With any
    // other, a missing price reads 电议.
    const change = this.row().PriceRiseOrFall;
    // The loose comparison catches null and undefined but lets 0 through, which is a known change
    // and has to become 'same'.
    if (change == null) return '';
    // The conversion makes "0" and "0.00" count as unchanged too; without it a text would never
    // equal 0.
    if (Number(change) === 0) return 'same';
    return Number(change) > 0 ? 'rise' : 'fall';
  });
  /** Of today's offers the time is enough. */
  protected readonly published = computed(() => (this.row().PublishDate ?? '').replace(this.today(), '').trim());
  protected readonly invoice = computed(() => {
    const { InvoiceDesc } = this.row();
    if (!InvoiceDesc) return '';
    // The month is left out to save room, and 开票 is added only where it isn't there yet: 当月开票
    // becomes (开票), 本月 alone also becomes (开票), and 次月 becomes (次月开票).
    const text = InvoiceDesc.replace(/[当本]月/g, '');
    return `(${text.includes('开票') ? text : `${text}开票`})`;
  });
}
