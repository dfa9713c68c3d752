/*
 * Lays out entries as buttons in three columns and hands the tapped one to the parent. It neither
 * navigates nor holds back a refused entry: that one is only drawn grey and sent like the others,
 * so the parent must look at isRefused.
 */
import { Component, input, output } from '@angular/core';
import { TouchClickDirective } from '../../framework/touch-click.directive';

/** A way to another screen. */
export interface Entry {
  text: string;
  /**
   * Also the key by which the template tracks the buttons, so it has to be unique within one grid.
   */
  path: string;
  /**
   * The end of a CSS class: 'chart' becomes icon-chart.
   */
  icon: string;
  /** The user's rights don't allow it: a tap says so. */
  isRefused?: boolean;
}

/** Entries side by side. */
@Component({
  selector: 'app-entry-grid',
  imports: [TouchClickDirective],
  template: `
    @for (entry of entries(); track entry.path) {
      <button type="button" [class.refused]="entry.isRefused" touchclick (click)="chosen.emit(entry)">
        <span class="sign"
          ><i class="icon icon-{{ entry.icon }}"></i>
          @if ($first && badge()) {
            <span class="badge unread">{{ badge() }}</span>
          }
        </span>
        {{ entry.text }}
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(3, minmax(0, 1fr));
      gap: 0.4rem;
      margin-top: 0.5rem;
    }
    button {
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: 0.2rem;
      min-height: 44px;
      padding: 0.45rem 0.2rem;
      border: 1px solid var(--hairline);
      border-radius: 0.4rem;
      color: inherit;
      background: none;
      font: inherit;
      font-size: 0.65rem;
    }
    .sign {
      position: relative;
      color: var(--accent);
      font-size: 0.8rem;
    }
    .badge {
      position: absolute;
      inset: -0.4rem auto auto 70%;
    }
    /* Grey, and still readable. */
    .refused,
    .refused .sign {
      color: var(--quiet);
      background: var(--SplitBackgroundColor);
    }
  `,
})
export class EntryGridComponent {
  /**
   * The order matters, as the badge sits on whichever entry comes first; an empty badge text draws
   * none.
   */
  readonly entries = input.required<readonly Entry[]>();
  /** What waits behind the first entry. */
  readonly badge = input('');
  readonly chosen = output<Entry>();
}
