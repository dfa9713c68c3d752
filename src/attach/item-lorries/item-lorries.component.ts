import { Component, computed, input } from '@angular/core';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import type { BillCompanions } from '../bill-companions';

/**
 * The lorries that carry an item, each with its track behind it. The key is the item's `SN`; on a purchase bill
 * `SN_TN`, on a sales bill the item's id does as well.
 */
@Component({
  selector: 'app-item-lorries',
  imports: [TouchClickDirective],
  template: `
    @if (lorries().length > 0) {
      <i class="icon icon-truck"></i>
      @for (lorry of lorries(); track lorry) {
        @if (isLinked()) {
          <button type="button" touchclick (click)="of().openLorry(lorry.row, lorry.plate, lorry.position)">
            {{ lorry.plate }}
          </button>
        } @else {
          <span>{{ lorry.plate }}</span>
        }
      }
    } @else if (hasFailed()) {
      <i class="icon icon-truck"></i>
      <button type="button" class="failed" touchclick (click)="of().lorries.load()">未能正确获取车辆，点按重试</button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      column-gap: 0.8rem;
      color: var(--quiet);
    }
    .icon {
      margin-inline-end: -0.4rem;
    }
    button {
      position: relative;
      min-height: 32px;
      font-size: inherit;
      white-space: nowrap;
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
