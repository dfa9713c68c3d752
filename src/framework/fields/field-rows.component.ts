/*
 * Draws one row for each shown field, with a control chosen by its `kind` and, for texts, by
 * whether it has a `format`. No values are kept here: the rows show what the form holds, and the
 * user's input goes back to it through `choose`, `enter`, `type` or `leave`. A field with a
 * `format` is stored at each input event but formatted and announced only on the change event; the
 * other inputs announce each input event at once. A day's calendar is made and ended by a
 * directive on its input.
 */
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  Directive,
  ElementRef,
  inject,
  input,
  output,
} from '@angular/core';
import { TranslatePipe } from '../../core/translate.pipe';
import { isUnreadable } from '../../utility/figures';
import { makeDateField } from '../ui/calendar';
import { EntryDirective, nextEntry } from './entry.directive';
import type { Field } from './field';
import type { ShownForm } from './field-form';

/** What the field of a panel has room for at 390 px. */
const LONGEST_PLACEHOLDER = 14;

/** An input that takes a day from the calendar. */
@Directive({ selector: 'input[dayInput]' })
export class DayInputDirective {
  /**
   * Read once, when the calendar is made; a later change of the binding doesn't reach it.
   */
  readonly isClearable = input(true);

  constructor() {
    // `inject` needs an injection context, which the constructor gives; the callback below uses
    // the results later.
    const element = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
    const ended = inject(DestroyRef);
    // Inputs aren't bound yet while the constructor runs: there `isClearable()` would still give
    // true, even for a field that sets it to false. After the render it has the template's value.
    afterNextRender(() => {
      const field = makeDateField(element, false, { isClearable: this.isClearable() });
      // The calendar ends with its input, also when only this row is taken away.
      ended.onDestroy(() => field.destroy());
    });
  }
}

/** The rows of a form or a filter panel, as its table of fields says. */
@Component({
  selector: 'app-field-rows',
  imports: [DayInputDirective, EntryDirective, TranslatePipe],
  host: { class: 'list' },
  template: `
    <ul>
      @for (field of shown(); track field.name) {
        <li>
          @if (field.kind === 'choice') {
            <button
              type="button"
              class="form-row"
              aria-haspopup="dialog"
              [class.mustfill]="field.isMustFill"
              (click)="form().choose(field.name)"
            >
              <span class="label">{{ field.label | translate }}</span>
              <span class="condition_value" [class.quiet]="!form().getValue(field.name)">{{
                form().getText(field)
              }}</span>
            </button>
          } @else if (field.kind === 'day') {
            <label class="form-row" [class.mustfill]="field.isMustFill">
              <span class="label">{{ field.label | translate }}</span>
              <input
                type="text"
                dayInput
                [isClearable]="field.isClearable !== false"
                placeholder="不限"
                [value]="form().getValue(field.name)"
                (input)="form().enter(field.name, $any($event.target).value)"
              />
            </label>
          } @else if (field.kind === 'lines') {
            <label class="form-row" [class.mustfill]="field.isMustFill">
              <span class="label">{{ field.label | translate }}</span>
              <span class="lines" [attr.data-text]="form().getValue(field.name) || field.placeholder">
                <textarea
                  [placeholder]="field.placeholder"
                  [attr.maxlength]="field.maxLength"
                  [value]="form().getValue(field.name)"
                  (input)="form().enter(field.name, $any($event.target).value)"
                ></textarea>
              </span>
            </label>
          } @else if (field.format) {
            <label class="form-row" [class.mustfill]="field.isMustFill">
              <span class="label">{{ field.label | translate }}</span>
              <input
                #entryField
                entry
                type="text"
                [attr.name]="field.name"
                [attr.aria-invalid]="isWrong(field) || null"
                [placeholder]="field.placeholder"
                [attr.inputmode]="field.inputMode"
                [attr.maxlength]="field.maxLength"
                [value]="form().getValue(field.name)"
                (input)="form().type(field.name, entryField.value)"
                (change)="form().leave(field.name, entryField.value)"
                (keydown.enter)="onEnter(entryField)"
              />
            </label>
          } @else {
            <label class="form-row" [class.mustfill]="field.isMustFill">
              <span class="label">{{ field.label | translate }}</span>
              @let hint = getHint(field);
              <input
                type="text"
                enterkeyhint="done"
                [placeholder]="hint ? '' : field.placeholder"
                [attr.aria-description]="hint"
                [attr.inputmode]="field.inputMode"
                [attr.maxlength]="field.maxLength"
                [value]="form().getValue(field.name)"
                (input)="form().enter(field.name, $any($event.target).value)"
                (keydown.enter)="$event.preventDefault(); submitted.emit()"
              />
              @if (hint) {
                <span class="hint quiet" aria-hidden="true">{{ hint }}</span>
              }
            </label>
          }
        </li>
      }
    </ul>
  `,
  styles: `
    button.form-row {
      width: 100%;
      text-align: start;
    }
    .hint {
      flex: 1 0 100%;
      padding-bottom: 0.4rem;
      font-size: var(--Basefontsize);
    }
    /* A panel is narrower than a page: its fields stay beside their labels until the text is large. */
    :host-context(.panel) .form-row > :is(input, .condition_value) {
      flex-basis: 6rem;
      width: 6rem;
    }
  `,
})
export class FieldRowsComponent {
  readonly form = input.required<ShownForm>();
  /** For a form that shows only some of its fields. */
  readonly fields = input<readonly Field[]>();
  /** The enter key in a text field; in the last one, where it goes from field to field. */
  readonly submitted = output();
  /**
   * Given fields replace the form's own table, in their own order, but values are still read and
   * written by name. Each must therefore be one of the form's fields, since `setValues` passes
   * over a name that the form doesn't know and the input would be lost.
   */
  protected readonly shown = computed(() => this.fields() ?? this.form().fields);

  /** A placeholder that the field would cut off stands below it. */
  protected getHint({ placeholder = '' }: Field): string | null {
    // A text of 14 characters stays in the field, one of 15 moves below it. The template then
    // empties the placeholder and gives the hint to screen readers as a description, while the
    // visible line is hidden from them so that it isn't read twice.
    return placeholder.length > LONGEST_PLACEHOLDER ? placeholder : null;
  }

  /**
   * Follows the typing, as `type` stores the text at each input event. Where this is false the
   * template passes null, which takes the attribute away altogether.
   */
  protected isWrong({ name, isFigure }: Field): boolean {
    return isFigure === true && isUnreadable(this.form().getValue(name));
  }

  /**
   * Runs beside the handler of `EntryDirective`, which moves the focus for the same key. The
   * question is put for the field itself, not for the focused one, so the answer doesn't depend on
   * which handler comes first.
   */
  protected onEnter(field: HTMLInputElement): void {
    // With three writable entry fields in one `.content`, the first two only pass the focus on and
    // the third submits. Outside of a `.content` no next field is found, so the key submits at
    // once.
    if (!nextEntry(field)) this.submitted.emit();
  }
}
