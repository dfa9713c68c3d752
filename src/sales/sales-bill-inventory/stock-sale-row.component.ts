/*
 * Draws one row of a stock sale and passes what is typed to its StockSaleRow, which does the
 * reckoning and keeps the figures. The template asks the row for each field's text, whether it is
 * fixed and whether its entry was refused. Deleting is only announced through removed, and the
 * owner of the rows has to act on it. With OnPush the view is checked when an input or a signal it
 * reads changes, so the row's state has to reach the template that way.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { EntryDirective } from '../../framework/fields/entry.directive';
import { productText } from '../../framework/item-table/item-line';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { NumPipe } from '../../utility/num.pipe';
import { FIGURE_FIELDS, type StockFigure, type StockSaleRow } from './stock-sale-row';

const SOLD: readonly StockFigure[] = ['UnitNumber', 'Quantity'];
/**
 * Without guide prices, price, pieces and tons share one line. The template tracks these arrays by
 * identity, so they are made once here; fresh arrays on each check would rebuild the inputs while
 * somebody types.
 */
const LINES: readonly StockFigure[][] = [['Price', ...SOLD]];
const GUIDED_LINES: readonly (readonly StockFigure[])[] = [['NetPrice', 'FloatSellPrict', 'Price'], SOLD];

/** A row of a stock sale with its fields. */
@Component({
  selector: 'app-stock-sale-row',
  imports: [EntryDirective, NumPipe, TouchClickDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block' },
  template: `
    <div class="line">
      <strong>{{ name() }}</strong>
      <button type="button" class="button" touchclick (click)="removed.emit()">删除</button>
    </div>
    @for (names of row().isGuided ? guidedLines : plainLines; track names) {
      <div class="entry-grid">
        @for (name of names; track name) {
          @let field = fields[name];
          <label>
            <span>{{ field.label }}</span>
            <input
              #box
              entry
              class="number"
              type="text"
              [attr.inputmode]="field.keys"
              [attr.aria-invalid]="row().isRefused(name) || null"
              [readonly]="row().isFixed(name)"
              [placeholder]="field.label"
              [value]="row().getText(name)"
              (change)="enter(name, box)"
            />
          </label>
        }
      </div>
    }
    <div class="line quiet">
      <span>
        @if (row().lot.UnitWeight; as weight) {
          件重：{{ weight }}
        }
        @if (row().lot.UnitCount; as count) {
          支数：{{ count }}
        }
      </span>
      <span class="number">金额：{{ row().figures().Amount | num: 'amount' : exact }}</span>
    </div>
  `,
  styles: `
    :host {
      display: block;
      /* In a long bill a change, or a finger that scrolls, costs the work of single rows. */
      contain: content;
    }
    .line {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: 0.5rem;
    }
    .line > strong {
      min-width: 0;
      overflow-wrap: anywhere;
    }
    .line.quiet {
      flex-wrap: wrap;
      margin-top: 0.4rem;
    }
    .line > .number {
      margin-inline-start: auto;
    }
    .button {
      flex: none;
      width: auto;
    }
    input[readonly] {
      color: var(--quiet);
      background: none;
    }
  `,
})
export class StockSaleRowComponent {
  readonly row = input.required<StockSaleRow>();
  readonly removed = output();
  protected readonly exact = 'thousandseparatorfixdigit';
  /**
   * Empty parts are left out before joining, so a lot without an origin shows no double slash.
   */
  protected readonly name = computed(() => {
    const { PorductName, SpecificationName, Length, MaterialName, OriginName, WarehouseName } = this.row().lot;
    return [productText(PorductName, SpecificationName, Length, MaterialName), OriginName, WarehouseName]
      .filter(Boolean)
      .join('/');
  });
  protected readonly fields = FIGURE_FIELDS;
  protected readonly plainLines = LINES;
  protected readonly guidedLines = GUIDED_LINES;

  /** The field shows what was made of the text, also when that is what the row had before. */
  protected enter(name: StockFigure, box: HTMLInputElement): void {
    this.row().enter(name, box.value);
    // Written by hand because the value binding writes only when its text changes. If the price
    // reads 340.00 and somebody types 340, the row's text is 340.00 as before, and the box would
    // keep 340. Refused text is returned as typed and so stays visible.
    box.value = this.row().getText(name);
  }
}
