/*
 * Shows the text of the choice matching the current value, and on click offers all choices in a
 * picker. No selection is kept here: a confirmed value goes out through the output, and the parent
 * must pass it back before the button changes.
 */
import { Component, computed, DestroyRef, inject, input, output } from '@angular/core';
import { MyPicker } from '../../framework/my-picker';
import { TouchClickDirective } from '../../framework/touch-click.directive';

export interface Choice {
  value: string;
  text: string;
}

/** Shows what is chosen, and opens the list of the other choices. */
@Component({
  selector: 'app-choice-button',
  imports: [TouchClickDirective],
  template: `
    <button type="button" aria-haspopup="dialog" touchclick (click)="open()">
      <span class="visually-hidden">{{ label() }}</span>{{ text() }}<i class="icon icon-down"></i>
    </button>
  `,
  styles: `
    :host {
      white-space: nowrap;
    }
    button {
      display: flex;
      align-items: center;
      gap: 0.1rem;
      min-width: 44px;
      min-height: 44px;
      padding: 0 0.3rem;
    }
    .icon {
      font-size: 0.6rem;
      color: var(--quiet);
    }
  `,
})
export class ChoiceButtonComponent {
  readonly label = input.required<string>();
  readonly title = input('请选择排序条件');
  readonly choices = input.required<readonly Choice[]>();
  readonly value = input.required<string>();
  readonly chosen = output<string>();
  /**
   * Undefined when no choice has the value, which leaves the button without text.
   */
  protected readonly text = computed(() => this.choices().find((one) => one.value === this.value())?.text);
  private picker: MyPicker | null = null;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.picker?.destroy());
  }

  protected open(): void {
    // Built on the first click and then reused, so the title is read only that once.
    this.picker ??= new MyPicker({
      title: this.title(),
      isCanFilter: false,
      onConfirm: ([item]) => this.chosen.emit(String(item.value ?? '')),
    });
    // Refilled on each opening, because choices and value may have changed since the last.
    this.picker.setItemData(this.choices().map((one) => ({ ...one, checked: one.value === this.value() })));
    this.picker.setValue(this.value(), false, true);
    this.picker.show();
  }
}
