/*
 * Takes a detail page and the wording around it as inputs, and hands them to the template of an
 * exchanged bill. It keeps no bill data of its own, so what is shown follows the page given to it.
 * The imported functions are repeated as fields because a template reaches only the members of its
 * class.
 */
import { Component, input } from '@angular/core';
import { ContractListComponent } from '../../attach/contract-list/contract-list.component';
import { ItemLorriesComponent } from '../../attach/item-lorries/item-lorries.component';
import { DetailFrameComponent } from '../../framework/detail-frame/detail-frame.component';
import { FactComponent } from '../../framework/fact/fact.component';
import { FoldBlockComponent } from '../../framework/fold-block/fold-block.component';
import { ItemFootDirective, ItemTableComponent } from '../../framework/item-table/item-table.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { DateUtil } from '../../utility/date-util';
import { toAudited, toOrdered } from './trade-bill';
import type { TradeDetailPage } from './trade-detail-page';

/** The screen of an exchanged bill. Further facts (`<div fact="…">`) stand below the usual ones, a section below all. */
@Component({
  selector: 'app-trade-bill',
  imports: [
    ContractListComponent,
    DetailFrameComponent,
    FactComponent,
    FoldBlockComponent,
    ItemFootDirective,
    ItemLorriesComponent,
    ItemTableComponent,
    TouchClickDirective,
  ],
  templateUrl: './trade-bill.component.html',
  styles: `
    :host {
      display: contents;
    }
    .link {
      position: relative;
      text-align: start;
      color: var(--accent);
      overflow-wrap: anywhere;
    }
    .link::before {
      content: '';
      position: absolute;
      inset: -0.6rem 0;
    }
    .card-header {
      flex-wrap: wrap;
    }
    time {
      white-space: nowrap;
    }
    dd .link {
      display: block;
      margin-block: 0 0.4rem;
    }
  `,
})
export class TradeBillComponent {
  /**
   * A bare reference, so `toDay` has to work without `DateUtil` as its `this`.
   */
  protected readonly toDay = DateUtil.toDay;
  readonly heading = input.required<string>();
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- the bill of any kind
  readonly page = input.required<TradeDetailPage<any, any>>();
  /** Received bills name the goods as the partner does. */
  readonly nameHead = input('品名/规格/长度/材质/产地');
  /**
   * Applies while the parent binds nothing.
   */
  readonly figureHead = input('单价/件数/数量');

  /**
   * Takes the DF figures of a row; `DFQuantity` steps in only when `DFShuliang` is null or
   * undefined, so a 0 is kept.
   */
  protected readonly toOrdered = toOrdered;
  /**
   * Keeps the name and place from `toOrdered` but replaces all four figures, so a missing audit
   * figure stays missing and doesn't fall back to the ordered one.
   */
  protected readonly toAudited = toAudited;
}
