import { Formatter, type NumberMode } from '../../../utility/formatter';
import { readNumber } from '../../../utility/read-number';
import { make } from '../../ui/dom';
import {
  type EditorChangeEvent,
  type EditorControl,
  type EditorOptions,
  getControls,
  getEditorUIType,
  getLabelText,
} from './editor';

export interface TextOptions extends EditorOptions {
  type?: 'text' | 'date' | 'datetime' | 'num' | 'quantity' | 'amount' | 'unit';
  /** How a number is written: a pattern for "num", a mode for the other kinds. */
  format?: string;
  isMultiLine?: boolean;
  /** False when only the screen opens the page of a long text, by `showEditor`. */
  isAutoOpenEditor?: boolean;
  value?: string | number | null;
  onChange?: (editor: EditorControl, change: EditorChangeEvent, previous: string) => void;
  /** Of the calendar or the page that a date or a long text opens. */
  onOpen?: (editor: EditorControl) => void;
  /** A long text tells whether it was taken or dropped. */
  onClose?: (answer?: 'ok' | 'cancel') => void;
}

const NUMBER_WRITERS: Record<string, ((value: number, format?: string) => string) | undefined> = {
  num: (value, pattern) => Formatter.NumberToString(value, pattern),
  quantity: (value, mode = 'tostring') => Formatter.QuantityToString(value, mode as NumberMode),
  amount: (value, mode = 'tostring') => Formatter.AmountToString(value, mode as NumberMode),
  unit: (value, mode = 'tostring') => Formatter.UnitToString(value, mode as NumberMode),
};

/** A line of text, or a number that is written in the way of its kind once it has been typed. */
export class TextEditor implements EditorControl {
  private readonly input: HTMLInputElement;
  private lastText = '';

  constructor(private readonly options: TextOptions) {
    this.input = makeInput(options);
    this.input.readOnly = getEditorUIType(options) === 'indirect';
    if (NUMBER_WRITERS[options.type ?? '']) this.input.inputMode = 'decimal';
    this.input.addEventListener('change', () => this.setValue(this.input.value.trim()));
    getControls(options).append(this.input);
    if (options.value != null) this.setValue(options.value);
  }

  setValue(value: string | number | null | undefined, trigger = true): void {
    const { type = 'text', format, onChange } = this.options;
    const writeNumber = NUMBER_WRITERS[type];
    let text = String(value ?? '');
    let oirValue: string | number = text;
    if (writeNumber) {
      oirValue = readNumber(text);
      text = Number.isNaN(oirValue) ? '' : writeNumber(oirValue, format);
    }
    this.input.value = text;
    const previous = this.lastText;
    if (text === previous) return;
    this.lastText = text;
    if (trigger)
      onChange?.(this, { dataType: writeNumber ? 'number' : 'string', oirValue, value: text, text }, previous);
  }

  getValue(): string {
    return this.input.value;
  }

  disable(): void {
    this.input.disabled = true;
  }

  enable(): void {
    this.input.disabled = false;
  }
}

export function makeInput(options: EditorOptions): HTMLInputElement {
  const input = make('input');
  input.type = 'text';
  input.placeholder = options.emptyText ?? '';
  input.ariaLabel = getLabelText(options);
  return input;
}
