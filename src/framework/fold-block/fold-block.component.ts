/*
 * Shows a heading with an optional note above projected content, and leaves the folding to the
 * browser's own `details` element. No signal holds the state: the styles read the `open` attribute
 * to turn the arrow and close up the margin. Folding only hides the content, whose components live
 * on.
 */
import { Component, input } from '@angular/core';

/** A section of a bill that folds away at a tap on its heading. It begins unfolded. */
@Component({
  selector: 'app-fold-block',
  template: `
    <details class="block" open>
      <summary>
        <span>{{ heading() }}</span>
        <span class="note">{{ note() }}</span>
        <i class="icon icon-down"></i>
      </summary>
      <ng-content />
    </details>
  `,
  styles: `
    summary {
      display: flex;
      align-items: center;
      gap: 0.5rem;
      min-height: 44px;
      margin-block: -0.5rem 0;
      font-weight: 600;
      list-style: none;
      cursor: pointer;
    }
    summary::-webkit-details-marker {
      display: none;
    }
    summary > span {
      text-wrap: balance;
    }
    .note {
      flex: none;
      margin-inline-start: auto;
      font-weight: 400;
      color: var(--quiet);
    }
    .icon {
      color: var(--quiet);
      transition: transform 0.15s;
    }
    details:not([open]) .icon {
      transform: rotate(-90deg);
    }
    details:not([open]) summary {
      margin-bottom: -0.5rem;
    }
  `,
})
export class FoldBlockComponent {
  readonly heading = input.required<string>();
  /**
   * When empty, its span still pushes the arrow to the far edge.
   */
  readonly note = input('');
}
