/*
 * Lays out the totals that its page hands in, and calculates nothing itself. Further pairs of the
 * page are projected into the same list, ahead of the amount. Projected elements don't carry this
 * component's style scope, so the styles reach them through `::ng-deep`.
 */
import { Component, input } from '@angular/core';
import type { ItemTotals } from '../../framework/item-table/item-line';
import { NumPipe } from '../../utility/num.pipe';

/** The sums of a bill that is being written. They stay in view at the foot of its page. */
@Component({
  selector: 'app-editor-totals',
  imports: [NumPipe],
  host: { class: 'toolbar', role: 'region', 'aria-label': '合计' },
  template: `
    <dl>
      <ng-content />
      <div>
        <dt>{{ amountLabel() }}</dt>
        <dd class="number amount">{{ totals().Amount | num: 'amount' : 'thousandseparatorfixdigit' }}</dd>
      </div>
      <div>
        <dt>件数/数量（吨）</dt>
        <dd class="number">
          {{ totals().UnitNumber | num: 'unit' : 'thousandseparatorfixdigit' }}/{{
            totals().Quantity | num: 'quantity' : 'thousandseparatorfixdigit'
          }}
        </dd>
      </div>
    </dl>
  `,
  styles: `
    dl {
      flex: 1;
      margin: 0;
    }
    dl ::ng-deep > div {
      display: flex;
      justify-content: space-between;
      gap: 0.5rem;
    }
    dl ::ng-deep dt {
      color: var(--quiet);
    }
    dl ::ng-deep dd {
      margin: 0;
    }
  `,
})
export class EditorTotalsComponent {
  /**
   * Required, so a page has to bind totals from the start, also for a bill without rows.
   */
  readonly totals = input.required<ItemTotals>();
  /**
   * A page whose amount means something else can replace the label.
   */
  readonly amountLabel = input('合计金额（元）');
}
