import { Component, computed, input } from '@angular/core';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import type { BillCompanions } from '../bill-companions';

/**
 * The lorries that carry an item, each with its track behind it. They come later than the item, into one line that is
 * kept for them, and that scrolls when they are many. The key is the item's `SN`; on a purchase bill `SN_TN`, on a sales
 * bill the item's id does as well.
 */
@Component({
  selector: 'app-item-lorries',
  imports: [TouchClickDirective],
  template: `
    <i class="icon icon-truck"></i>
    @if (lorries().length > 3) {
      <span>{{ lorries().length }}辆</span>
    }
    @for (lorry of lorries(); track lorry) {
      @if (isLinked()) {
        <button type="button" touchclick (click)="of().openLorry(lorry.row, lorry.plate, lorry.position)">
          {{ lorry.plate }}
        </button>
      } @else {
        <span>{{ lorry.plate }}</span>
      }
    } @empty {
      @if (hasFailed()) {
        <button type="button" class="failed" touchclick (click)="of().lorries.load()">
          未能正确获取车辆，点按重试
        </button>
      } @else {
        <span>{{ of().lorries.record() ? '-' : '..' }}</span>
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      column-gap: 0.8rem;
      min-height: 44px;
      margin-block: -6px;
      overflow-x: auto;
      scrollbar-width: thin;
      white-space: nowrap;
      color: var(--quiet);
    }
    :host > * {
      flex: none;
    }
    .icon {
      margin-inline-end: -0.4rem;
    }
    button {
      position: relative;
      min-height: 32px;
      font-size: inherit;
      color: var(--accent);
    }
    button::before {
      content: '';
      position: absolute;
      inset: -6px -0.4rem;
    }
    .failed {
      color: var(--danger);
    }
  `,
})
export class ItemLorriesComponent {
  readonly of = input.required<Pick<BillCompanions, 'lorries' | 'openLorry'>>();
  readonly key = input.required<string | number | null | undefined>();
  /** False for a build of the client that doesn't show tracks. */
  readonly isLinked = input(true);

  protected readonly hasFailed = computed(() => !this.of().lorries.record() && this.of().lorries.failure() !== '');
  protected readonly lorries = computed(() => {
    const rows = this.of().lorries.record()?.get(String(this.key())) ?? [];
    return rows.flatMap((row) =>
      row.VehicleNos.map((plate, position) => ({ row, plate: plate.trim(), position })).filter(({ plate }) => plate),
    );
  });
}
