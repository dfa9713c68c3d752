import { NgTemplateOutlet } from '@angular/common';
import { Component, contentChild, input } from '@angular/core';
import { ItemFootDirective } from '../../framework/item-table/item-table.component';
import { DecimalMath } from '../../utility/decimal-math';
import type { NumberValue } from '../../utility/formatter';
import { NumPipe } from '../../utility/num.pipe';

/** An item of an order as it is shown: 螺纹钢/Φ12*9m/HRB400E, where it comes from, how much of it. */
export interface OrderLine {
  name: string;
  place: string;
  pieces: NumberValue;
  tons: NumberValue;
}

export interface OrderTotal {
  label: string;
  kind: 'unit' | 'quantity';
  value: number;
}

/** One column of the items added up. Texts are numbers, a missing value is 0, pieces are whole. */
export function sumOrder<Item>(items: readonly Item[], kind: OrderTotal['kind'], column: keyof Item): number {
  const values = items.map((item) => item[column] as NumberValue);
  return DecimalMath.sum(kind === 'unit' ? values.map((value) => parseInt(String(value), 10)) : values);
}

/** The totals of a logistics or fleet order, in two lines: pieces and tons. */
@Component({
  selector: 'app-order-totals',
  imports: [NumPipe],
  template: `
    <dl [style.--columns]="totals().length / 2">
      @for (total of totals(); track total.label) {
        <div>
          <dt>{{ total.label }}</dt>
          <dd>{{ total.value | num: total.kind }}</dd>
        </div>
      }
    </dl>
  `,
  styles: `
    dl {
      display: grid;
      grid-template-columns: repeat(var(--columns), 1fr);
      gap: 0.4rem 0.6rem;
      margin: 0;
    }
    dt {
      font-size: var(--Basefontsize);
      color: var(--quiet);
    }
    dd {
      margin: 0;
      font-size: 0.9rem;
      font-weight: 600;
      font-variant-numeric: tabular-nums;
    }
  `,
})
export class OrderTotalsComponent {
  readonly totals = input.required<readonly OrderTotal[]>();
}

/** The items of a logistics or fleet order, each with its lorries: `<div *itemFoot="let item of order.items">`. */
@Component({
  selector: 'app-order-items',
  imports: [NgTemplateOutlet, NumPipe],
  template: `
    <div class="line quiet">
      <span>品名/规格/长度/材质/产地/仓库</span>
      <span class="number">件数/数量/车号</span>
    </div>
    <ul>
      @for (item of items(); track item) {
        @let shown = line()(item);
        <li>
          <div class="line">
            <strong>{{ shown.name }}</strong>
            <strong class="number"
              >{{ shown.pieces || 0 | num: 'unit' }} / {{ shown.tons || 0 | num: 'quantity' }}</strong
            >
          </div>
          <div class="quiet">{{ shown.place }}</div>
          @if (foot(); as foot) {
            <ng-container [ngTemplateOutlet]="foot.template" [ngTemplateOutletContext]="{ $implicit: item }" />
          }
        </li>
      }
    </ul>
  `,
  styles: `
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    li {
      padding-block: 0.4rem;
      border-top: 1px solid var(--hairline);
    }
    li:last-child {
      padding-bottom: 0;
    }
    .line {
      display: flex;
      align-items: baseline;
      justify-content: space-between;
      gap: 0.5rem;
    }
    .line > :first-child {
      min-width: 0;
      word-break: keep-all;
      overflow-wrap: anywhere;
    }
    strong {
      font-weight: 500;
    }
  `,
})
export class OrderItemsComponent<Item> {
  readonly items = input.required<readonly Item[]>();
  readonly line = input.required<(item: Item) => OrderLine>();
  protected readonly foot = contentChild(ItemFootDirective);
}
