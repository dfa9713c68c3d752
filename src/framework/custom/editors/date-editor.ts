/*
 * Wraps an input and a calendar field so that a picked date and one set by code take the same
 * path. The calendar's `onChange` leads to `setValue`, which writes the text to the field,
 * compares it with `lastText` and reports only a real difference. A value in the options goes
 * through `setValue` too, so `onChange` hears of it while the editor is still being built.
 */
import { DateUtil } from '../../../utility/date-util';
import { type DateField, makeDateField } from '../../ui/calendar';
import { type EditorControl, getControls } from './editor';
import { makeInput, type TextOptions } from './text-editor';

/** A date, "YYYY-MM-DD", or a date with its time, "YYYY-MM-DD HH:mm", picked from the calendar. */
export class DateEditor implements EditorControl {
  private readonly input: HTMLInputElement;
  private readonly field: DateField;
  private readonly hasTime: boolean;
  private lastText = '';

  constructor(private readonly options: TextOptions) {
    const { onOpen, onClose, value } = options;
    this.hasTime = options.type === 'datetime';
    this.input = makeInput(options);
    this.field = makeDateField(this.input, this.hasTime, {
      onOpen: () => onOpen?.(this),
      onClose,
      onChange: (_values, text) => this.setValue(text),
    });

    getControls(options).append(this.input);
    if (value != null) this.setValue(value);
  }

  setValue(value: string | number | null | undefined, trigger = true): void {
    const text = String(value ?? '');
    const previous = this.lastText;
    this.field.setValue(text);
    // The field is written before this check, so it shows the given text even when nothing is
    // reported.
    if (text === previous) return;
    // Stored before the handler runs, so a handler that sets the same text again ends at the check
    // above.
    this.lastText = text;
    const [dataType, format] = this.hasTime
      ? (['datetime', 'YYYY-MM-DD HH:mm'] as const)
      : (['date', 'YYYY-MM-DD'] as const);
    const oirValue = DateUtil.parse(text, format);
    if (trigger) this.options.onChange?.(this, { dataType, oirValue, value: text, text }, previous);
  }

  getValue(): string {
    return this.input.value;
  }

  open(): void {
    this.field.open();
  }

  close(): void {
    this.field.close();
  }

  disable(): void {
    this.input.disabled = true;
  }

  enable(): void {
    this.input.disabled = false;
  }

  destroy(): void {
    this.field.destroy();
  }
}
