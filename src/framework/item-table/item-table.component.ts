import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  Component,
  computed,
  contentChild,
  Directive,
  inject,
  input,
  TemplateRef,
} from '@angular/core';
import { NumPipe } from '../../utility/num.pipe';
import { GoodsNameComponent } from '../goods-name/goods-name.component';
import { type ItemLine, type ItemTotals, sumItems } from './item-line';

/** What stands below an item across the whole table: `<div *itemFoot="let item of bill.items">`. */
@Directive({ selector: '[itemFoot]' })
export class ItemFootDirective<Item> {
  readonly itemFootOf = input.required<readonly Item[]>();
  readonly template = inject<TemplateRef<{ $implicit: Item }>>(TemplateRef);

  static ngTemplateContextGuard<Item>(
    _foot: ItemFootDirective<Item>,
    _context: unknown,
  ): _context is { $implicit: Item } {
    return true;
  }
}

/**
 * The items of a bill with their sums. `line` says what is shown of an item, so that the ordered and the audited figures
 * of the same items stand in the same columns.
 */
@Component({
  selector: 'app-item-table',
  imports: [GoodsNameComponent, NgTemplateOutlet, NumPipe],
  templateUrl: './item-table.component.html',
  styleUrl: './item-table.component.css',
})
export class ItemTableComponent<Item> {
  readonly items = input.required<readonly Item[]>();
  readonly line = input.required<(item: Item) => ItemLine>();
  /** For sums of more than the shown items. */
  readonly totals = input<ItemTotals>();
  readonly isAudited = input(false, { transform: booleanAttribute });
  readonly nameHead = input('品名/规格/长度/材质/产地');
  readonly figureHead = input('单价/件数/数量');

  protected readonly foot = contentChild(ItemFootDirective);
  protected readonly rows = computed(() => this.items().map((item) => ({ item, line: this.line()(item) })));
  protected readonly sums = computed(() => this.totals() ?? sumItems(this.rows().map(({ line }) => line)));
}
