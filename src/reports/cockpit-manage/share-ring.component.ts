/*
 * Computes a percentage from two numbers and draws it as an arc with the text in the middle. The
 * path length is set to 100, so the percentage serves directly as the dash length, and a full ring
 * drops the dashes altogether.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { DecimalMath } from '../../utility/decimal-math';
import { Formatter } from '../../utility/formatter';

/** A ring that shows which share of a whole a part is. */
@Component({
  selector: 'app-share-ring',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <svg viewBox="0 0 60 60" role="img" [attr.aria-label]="'占应收金额' + text()">
      <circle cx="30" cy="30" r="25.5" />
      <circle
        class="part"
        cx="30"
        cy="30"
        r="25.5"
        pathLength="100"
        [attr.stroke-dasharray]="percent() < 100 ? percent() + ' 100' : null"
      />
      <text x="30" y="34">{{ text() }}</text>
    </svg>
  `,
  styles: `
    svg {
      display: block;
      width: 3.4rem;
      height: 3.4rem;
    }
    circle {
      fill: none;
      stroke: var(--hairline);
      stroke-width: 8;
    }
    .part {
      stroke: currentColor;
      transform: rotate(-90deg);
      transform-origin: center;
    }
    text {
      font-size: 11px;
      text-anchor: middle;
      fill: var(--PrimaryFontColor);
    }
  `,
})
export class ShareRingComponent {
  readonly part = input.required<number>();
  readonly whole = input.required<number>();
  /** What stands in the ring, unless it is the share with its decimals. */
  readonly caption = input('');
  /**
   * Guards the division below: a whole of zero or less, or a negative part, counts as unknown and
   * gives 0.
   */
  private readonly isKnown = computed(() => this.whole() > 0 && this.part() >= 0);
  /**
   * 30 of 120 gives 3000 / 120 = 25. A part larger than the whole is held at 100.
   */
  protected readonly percent = computed(() =>
    this.isKnown() ? Math.min(100, DecimalMath.div(DecimalMath.mul(this.part(), 100), this.whole())) : 0,
  );
  /**
   * A caption wins over the number, also in the aria-label. Shares below 1 get two decimals, so 1
   * of 400 reads "0.25%" and not a rounded 0.3, while 25 reads "25.0%".
   */
  protected readonly text = computed(() => {
    if (this.caption()) return this.caption();
    if (!this.isKnown()) return '0%';
    return `${Formatter.NumberToString(this.percent(), this.percent() < 1 ? '0.00' : '0.0')}%`;
  });
}
