/*
 * Draws a row of toggle buttons and keeps no selection of its own. A tap writes the new choice to
 * the two-way codes model, and the pressed states are derived from it, so a choice that the parent
 * sets shows in the same way as a tapped one.
 */
import { Component, input, model } from '@angular/core';
import { TouchClickDirective } from '../../framework/touch-click.directive';

/** Tags to choose from, after 全部. */
@Component({
  selector: 'app-tag-chips',
  imports: [TouchClickDirective],
  host: { class: 'bar', role: 'group', '[attr.aria-label]': 'label()' },
  template: `
    <button type="button" [attr.aria-pressed]="codes() === null" touchclick (click)="codes.set(null)">全部</button>
    @for (tag of tags(); track tag.Code) {
      <button
        type="button"
        [attr.aria-pressed]="codes()?.includes(tag.Code) ?? false"
        touchclick
        (click)="toggle(tag.Code)"
      >
        {{ tag.Text }}
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: 0.4rem;
      overflow-x: auto;
      scrollbar-width: none;
    }
    @media (hover: hover) {
      :host {
        flex-wrap: wrap;
      }
    }
    button {
      flex: none;
      display: flex;
      align-items: center;
      min-height: 44px;
      border-block: 6px solid transparent;
      padding-inline: 0.7rem;
      border-radius: 22px;
      background: var(--SplitBackgroundColor) padding-box;
    }
    button[aria-pressed='true'] {
      color: var(--accent);
      background: var(--accent-soft) padding-box;
    }
  `,
})
export class TagChipsComponent {
  readonly label = input.required<string>();
  readonly tags = input.required<readonly { Code: string; Text: string }[]>();
  /** The chosen ones; null is 全部, which goes dark with the first choice and stays so without any. */
  readonly codes = model.required<readonly string[] | null>();

  protected toggle(code: string): void {
    // Starting from null, a tap on A gives ['A'] and a second tap gives [], not null. The array is
    // replaced and not changed in place, because a signal compares by reference and would tell
    // nobody of a push.
    const codes = this.codes() ?? [];
    this.codes.set(codes.includes(code) ? codes.filter((one) => one !== code) : [...codes, code]);
  }
}
