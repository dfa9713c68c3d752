/*
 * Shows quotes handed in by a parent under one heading, each with its goods, place, price and
 * marks. Data only flows in: the template loops over the input and has two helpers compose the
 * texts. As change detection is OnPush, a parent must pass a new array to have a change shown.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { QuoteLine } from '../trade-shop.service';

/**
 * Leaves out missing and empty parts together with their slash: '螺纹钢', undefined and 'Φ16' give
 * '螺纹钢/Φ16', and no parts at all give an empty text.
 */
const joined = (...texts: (string | undefined)[]): string => texts.filter(Boolean).join('/');

/** What somebody offers, line by line; nothing without a line. */
@Component({
  selector: 'app-quote-list',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (quotes().length > 0) {
      <section class="block">
        <header>
          <h3>{{ heading() }}</h3>
          <span class="quiet">{{ quotes()[0].PublishDate }}</span>
        </header>
        @for (quote of quotes(); track $index) {
          <div class="quote">
            <div>
              <strong>{{ getProduct(quote) }}</strong>
              <p class="quiet">{{ getPlace(quote) }}</p>
            </div>
            <div class="number">
              @if (quote.Price) {
                <span class="amount">{{ quote.Price }}</span>
                元/吨
              } @else {
                电议
              }
              <p class="marks">
                @if (quote.IsRustySteel) {
                  <span class="tag color-orange">锈</span>
                }
                @if (quote.IsSpecialPrice) {
                  <span class="tag color-red">特</span>
                }
                @if (quote.IsTax === false) {
                  <s class="tag color-gray" aria-label="不含税">税</s>
                }
              </p>
            </div>
          </div>
        }
      </section>
    }
  `,
  styles: `
    h3,
    p {
      margin: 0;
    }
    h3 {
      font-size: 0.8rem;
      font-weight: 600;
    }
    header {
      display: flex;
      align-items: baseline;
      justify-content: space-between;
    }
    .quote {
      display: grid;
      grid-template-columns: 1fr max-content;
      gap: 0.5rem;
      padding: 0.4rem 0;
    }
    .quote + .quote {
      border-top: 1px solid var(--hairline);
    }
    strong {
      font-weight: 500;
      overflow-wrap: anywhere;
    }
    .marks {
      display: flex;
      justify-content: flex-end;
      gap: 0.2rem;
    }
  `,
})
export class QuoteListComponent {
  readonly heading = input.required<string>();
  /**
   * The header takes its date from the first quote alone, so the order matters. A price that is
   * missing or 0 shows as 电议, and the struck-out tax mark needs an explicit false: an undefined
   * IsTax shows nothing.
   */
  readonly quotes = input.required<readonly QuoteLine[]>();

  protected getProduct({ ProductName, MaterialName, SpecificationName, Length }: QuoteLine): string {
    // The length follows an asterisk and only when there is one, as in '螺纹钢/HRB400E/Φ16*9m'.
    return joined(ProductName, MaterialName, SpecificationName) + (Length ? `*${Length}` : '');
  }

  protected getPlace({ OriginName, WarehouseName }: QuoteLine): string {
    return joined(OriginName, WarehouseName);
  }
}
