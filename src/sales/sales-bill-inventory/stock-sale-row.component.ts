import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { EntryDirective } from '../../framework/fields/entry.directive';
import { productText } from '../../framework/item-table/item-line';
import { ui } from '../../framework/ui/ui';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { NumPipe } from '../../utility/num.pipe';
import type { StockFigure, StockSaleRow } from './stock-sale-row';

interface FigureField {
  name: StockFigure;
  label: string;
}

const PRICE: FigureField = { name: 'Price', label: '单价' };
const FLOAT: FigureField = { name: 'FloatSellPrict', label: '浮动价' };
const AMOUNTS: readonly FigureField[] = [
  { name: 'UnitNumber', label: '件数' },
  { name: 'Quantity', label: '数量' },
];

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
    @for (fields of lines(); track fields) {
      <div class="entry-grid">
        @if (row().isGuided && $first) {
          <label>
            <span>指导价</span>
            <input
              type="text"
              class="number"
              readonly
              tabindex="-1"
              [value]="row().lot.NetPrice | num: 'amount' : 'tostring'"
            />
          </label>
        }
        @for (field of fields; track field.name) {
          <label>
            <span>{{ field.label }}</span>
            <input
              #box
              entry
              class="number"
              type="text"
              [attr.inputmode]="field.name === 'UnitNumber' ? 'numeric' : 'decimal'"
              [placeholder]="field.label"
              [value]="row()[field.name]()"
              (change)="enter(field, box)"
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
      <span class="number">金额：{{ row().Amount() | num: 'amount' : exact }}</span>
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
  protected readonly name = computed(() => {
    const { PorductName, SpecificationName, Length, MaterialName, OriginName, WarehouseName } = this.row().lot;
    return [productText(PorductName, SpecificationName, Length, MaterialName), OriginName, WarehouseName]
      .filter(Boolean)
      .join('/');
  });
  protected readonly lines = computed(() => (this.row().isGuided ? [[FLOAT, PRICE], AMOUNTS] : [[PRICE, ...AMOUNTS]]));

  /** The field shows what was made of the text, also when that is what the row had before. */
  protected enter({ name, label }: FigureField, box: HTMLInputElement): void {
    if (!this.row().enter(name, box.value)) ui.toast(`${name === 'FloatSellPrict' ? '单价' : label}不能小于0`);
    box.value = this.row()[name]();
  }
}
