/*
 * Draws one shop as a card with its name, marks, places, goods and counts. All of it comes from
 * the row handed in; the card emits nothing, and the list around it listens for the click on the
 * element itself.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { readCompanyTags, TagPlace } from '../../partners/company-tags';
import type { StoreListItem } from '../../partners/trade-shop.service';
import { Formatter } from '../../utility/formatter';

/**
 * Counted in characters, so that a long description can't fill the line of the name.
 */
const INVOICE_LENGTH = 5;

/** A shop in the list. */
@Component({
  selector: 'app-store-row',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'card' },
  template: `
    <div class="name">
      <strong class="card-title">{{ row().StoreName }}</strong>
      @if (row().IsVIP === true) {
        <span class="tag color-orange">VIP</span>
      }
      @for (tag of tags(); track $index) {
        @if (tag.IconPath) {
          <img [src]="tag.IconPath" [alt]="tag.Name" [title]="tag.Name" width="18" height="18" loading="lazy" />
        }
      }
      @if (invoice()) {
        <span class="tag">开票 {{ invoice() }}</span>
      }
    </div>
    <dl>
      <div>
        <dt>地区：</dt>
        <dd>{{ row().CityName }}</dd>
      </div>
      <div>
        <dt>产地：</dt>
        <dd>{{ row().MainOrigin }}</dd>
      </div>
      <div>
        <dt>主营：</dt>
        <dd>{{ row().BusinessProduct }}</dd>
      </div>
      <div>
        <dt>仓库：</dt>
        <dd>{{ row().LastPublishWarehouseName }}</dd>
      </div>
    </dl>
    <div class="counts">
      <span class="quiet">浏览：{{ visits() }}次</span>
      @if (row().CompanyTradeCountAvgMon12) {
        <span class="trades">月均成交：{{ row().CompanyTradeCountAvgMon12 }}</span>
      }
    </div>
  `,
  styles: `
    .name {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 0.15rem 0.3rem;
      font-size: 0.8rem;
    }
    strong {
      min-width: 0;
      overflow-wrap: anywhere;
      font-weight: 600;
    }
    dl {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(100%, 6.4rem), 1fr));
      gap: 0.1rem 0.5rem;
      margin: 0.25rem 0;
    }
    dl > div {
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    dt,
    dd {
      display: inline;
      margin: 0;
    }
    dt {
      color: var(--quiet);
    }
    .counts {
      display: flex;
      justify-content: space-between;
    }
    .trades {
      color: var(--accent);
    }
  `,
})
export class StoreRowComponent {
  readonly row = input.required<StoreListItem>();
  /**
   * A missing count is formatted as 0, and an empty result of the formatter is replaced by '0', so
   * there is always something between 浏览 and 次.
   */
  protected readonly visits = computed(() => Formatter.VisitCountToString(this.row().VisitCount || 0) || '0');
  /**
   * Trimming comes first, or leading blanks would use up the five characters: "  次月统一开票" gives
   * 次月统一开. A missing or blank description stays falsy, and the template then omits the whole tag.
   */
  protected readonly invoice = computed(() => this.row().InvoiceDesc?.trim().slice(0, INVOICE_LENGTH));
  /**
   * Only tags meant for this place are kept. The template also skips those without an icon, so a
   * tag can be in this list and still not be seen.
   */
  protected readonly tags = computed(() =>
    readCompanyTags(this.row().CompanyTag).filter((tag) => tag.DisplayPlace.includes(TagPlace.ShopRow)),
  );
}
