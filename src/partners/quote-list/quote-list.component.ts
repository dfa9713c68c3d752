/*
 * Shows a list of quotes under a heading, each with its goods, place, price and marks. The date in
 * the header is taken from the first quote and stands for the whole list. A missing price or one
 * of 0 reads 电议, and the struck-out tax mark needs an `IsTax` of exactly false, so an unknown
 * value shows no mark.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { GoodsNameComponent } from '../../framework/goods-name/goods-name.component';
import { offerName } from '../offer-name';
import type { QuoteLine } from '../trade-shop.service';

/** What somebody offers, line by line; nothing without a line. */
@Component({
  selector: 'app-quote-list',
  imports: [GoodsNameComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (quotes().length > 0) {
      <section class="block">
        <header>
          <h3>{{ heading() }}</h3>
          <span class="quiet">{{ quotes()[0].PublishDate }}</span>
        </header>
        @for (quote of quotes().slice(0, most()); track $index) {
          <div class="quote">
            <div>
              <strong><app-goods-name [name]="getProduct(quote)" /></strong>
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
        @if (quotes().length > most()) {
          <p class="rest quiet">共{{ quotes().length }}条报价，以上为前{{ most() }}条</p>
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
      display: flex;
      flex-wrap: wrap;
      justify-content: flex-end;
      column-gap: 0.5rem;
      padding: 0.4rem 0;
    }
    .quote > :first-child {
      flex: 1 1 0;
      max-width: 100%;
    }
    .quote + .quote {
      border-top: 1px solid var(--hairline);
    }
    strong {
      font-weight: 500;
    }
    .rest {
      padding-top: 0.4rem;
      border-top: 1px solid var(--hairline);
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
   * With `OnPush`, a new array has to be passed in to show a change; adding to the old one in
   * place doesn't update the view. With 5 quotes and `most` at 3, three lines appear and the note
   * reads 共5条报价，以上为前3条. At the default, Infinity, `slice` keeps every line and the note never
   * appears.
   */
  readonly quotes = input.required<readonly QuoteLine[]>();
  /** Says how many there are when it shows fewer. */
  readonly most = input(Infinity);

  /**
   * Makes the imported function reachable from the template, which sees only members of the class.
   */
  protected readonly getProduct = offerName;

  /**
   * Leaves out whichever part is missing, so no slash stands alone; without both the text is
   * empty.
   */
  protected getPlace({ OriginName, WarehouseName }: QuoteLine): string {
    return [OriginName, WarehouseName].filter(Boolean).join('/');
  }
}
