/*
 * Shows a list whose ticks are kept in the items themselves, so the host reads the choice from the
 * same array that it bound. The tick in the head has no state of its own; it is computed from the
 * items. Each change writes a new array with new objects for the items it sets, and the model
 * passes that array on to the host.
 */
import { Component, computed, input, model } from '@angular/core';
import { GoodsNameComponent } from '../../framework/goods-name/goods-name.component';
import { NumPipe } from '../../utility/num.pipe';
import type { NumberValue } from '../../utility/formatter';

/**
 * The least that an item must bring. Further fields of the host's own type survive a tick, because
 * the changed item is spread from the old one.
 */
export interface CheckedItem {
  checked: boolean;
  UnitNumber: NumberValue;
  Quantity: NumberValue;
}

/** How an item is named. */
export interface CheckedLine {
  name: string;
  place: string;
  plates?: string;
}

/** The items of a bill with a tick each, and one for all of them. */
@Component({
  selector: 'app-checked-items',
  imports: [GoodsNameComponent, NumPipe],
  host: { class: 'block' },
  template: `
    <label class="item head quiet">
      <input type="checkbox" [checked]="allChecked()" (change)="checkAll()" />
      <app-goods-name [name]="nameHead()" />
      <span class="number">{{ figureHead() }}</span>
    </label>
    @for (item of items(); track $index) {
      @let shown = line()(item);
      <label class="item">
        <input type="checkbox" [checked]="item.checked" (change)="check($index)" />
        <span>
          <app-goods-name [name]="shown.name" />
          <span class="place quiet">{{ shown.place }}</span>
          @if (shown.plates) {
            <strong class="place">{{ shown.plates }}</strong>
          }
        </span>
        <span class="number">{{ item.UnitNumber || 0 | num: 'unit' }}/{{ item.Quantity || 0 | num: 'quantity' }}</span>
      </label>
    }
  `,
  styles: `
    .item {
      display: grid;
      grid-template-columns: 22px 1fr auto;
      align-items: center;
      gap: 0.6rem;
      min-height: 48px;
      padding-block: 0.4rem;
      border-top: 1px solid var(--hairline);
      overflow-wrap: anywhere;
    }
    .head {
      border: 0;
      font-size: var(--Basefontsize);
    }
    .place {
      display: block;
    }
  `,
})
export class CheckedItemsComponent<Item extends CheckedItem> {
  readonly items = model.required<readonly Item[]>();
  /**
   * Called for each item whenever the list is rendered, so it should be cheap and change nothing.
   */
  readonly line = input.required<(item: Item) => CheckedLine>();
  readonly nameHead = input('品名/规格/长度/材质/产地');
  readonly figureHead = input('件数/数量');
  /**
   * An empty list counts as fully ticked, since `every` is true where there is nothing to test.
   */
  protected readonly allChecked = computed(() => this.items().every(({ checked }) => checked));

  protected checkAll(): void {
    // Read once before the update, so all items get the same value. With 2 of 3 ticked this is
    // true and ticks the third; only a full list is cleared.
    const checked = !this.allChecked();
    this.items.update((items) => items.map((item) => ({ ...item, checked })));
  }

  /**
   * Goes by place and not by content, so two equal items can be ticked apart. The other items stay
   * the same objects.
   */
  protected check(index: number): void {
    this.items.update((items) =>
      items.map((item, place) => (place === index ? { ...item, checked: !item.checked } : item)),
    );
  }
}
