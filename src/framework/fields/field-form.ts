import { signal } from '@angular/core';
import { isFailedReply } from '../../core/response';
import { MyPicker, type PickerItem } from '../my-picker';
import { isOfParent, type PickerRow, toArrayValue, toPickerItems } from '../picker-source';
import { ui } from '../ui/ui';
import type { Field, FieldValue } from './field';

/** Runs after the user, not the program, has changed a field. `row` is the chosen entry. */
export type FieldChange<Name> = (name: Name, row?: PickerRow) => void;

/** What shows a form needs of it, whatever its fields are called. */
export type ShownForm = Pick<FieldForm, 'fields' | 'getValue' | 'getText' | 'choose' | 'enter' | 'type' | 'leave'>;

/** What is said before a form is saved without its `getUntaken`. */
export const UNTAKEN = '有一条明细填写后没有加入，将不会保存。';

const LOST_LIST = '未能获取，点击重试';

const resolve = (value: FieldValue) => (typeof value === 'function' ? value() : value);

/**
 * What a table of fields holds. `app-field-rows` shows it, a filter panel keeps one, and so may any form:
 *
 *     readonly form = new FieldForm(FIELDS, (name) => this.onChanged(name));
 *     <app-field-rows [form]="form" />
 */
export class FieldForm<Values extends Record<keyof Values, string> = Record<string, string>> {
  /** What differs from the table's own values. Only a changed day stands still; a default one follows the calendar. */
  private readonly changed = signal<Record<string, FieldValue>>({});
  /** The entries that have arrived, by field. */
  private readonly lists = signal<Record<string, readonly PickerRow[]>>({});
  /** The fields whose list could not be read. */
  private readonly lost = signal<readonly string[]>([]);
  /** Fields with the same source, such as two users of a bill, share its answer. */
  private readonly reading = new Map<Field['source'], Promise<readonly PickerRow[] | null>>();
  /** Entries that the form was given together with their texts. */
  private readonly given = new Map<string, PickerRow>();
  private readonly pickers = new Map<string, MyPicker>();
  /** The figures that have gone where they belong, or came from there. */
  private taken = '';
  /** The fields show a row that is there already. */
  private isOfRow = false;
  /** What was written for a new one before that. */
  private aside: { values: Record<string, FieldValue>; figures: string } | null = null;

  constructor(
    readonly fields: readonly Field<keyof Values & string>[],
    private readonly onChange?: FieldChange<keyof Values & string>,
  ) {}

  /** The present values, all as texts. */
  getValues(): Values {
    return this.resolveAll(this.changed());
  }

  getValue(name: keyof Values & string): string {
    return resolve(this.changed()[name] ?? this.fields.find((field) => field.name === name)?.initial ?? '');
  }

  /** A text that is the default is no change, and follows it from then on; a function stays what it is. */
  setValues(changes: Partial<Record<keyof Values, FieldValue | number | null>>): void {
    const changed = { ...this.changed() };
    for (const field of this.fields) {
      const value = changes[field.name];
      if (value === undefined) continue;
      const next: FieldValue = typeof value === 'function' ? (value as () => string) : String(value ?? '');
      const isDefault = typeof next === 'function' ? next === field.initial : next === resolve(field.initial);
      if (isDefault) delete changed[field.name];
      else changed[field.name] = next;
    }
    this.changed.set(changed);
  }

  /** A record's own entry: it stays, under this text, also when the list lacks it or doesn't come. */
  setEntry(name: keyof Values & string, value: string | number | null | undefined, text: string): void {
    if (value) this.given.set(`${name} ${value}`, { value, text });
    this.setValues({ [name]: value || '' } as Partial<Record<keyof Values, string>>);
  }

  /** All fields, or the named ones, back to what the table says. */
  resetValues(names: readonly string[] = this.fields.map(({ name }) => name)): void {
    const rest = Object.entries(this.changed()).filter(([name]) => !names.includes(name));
    this.changed.set(Object.fromEntries(rest));
  }

  /** The figures that somebody has typed and that belong to nothing yet. */
  getUntaken(): string {
    const figures = this.writeFigures();
    return (figures === this.taken ? '' : figures.trim()) || (this.aside?.figures ?? '');
  }

  /** Before the fields show a row: a new one that somebody has begun there waits until `makeRoomForNew`. */
  makeRoomForRow(): void {
    const figures = this.isOfRow ? '' : this.getUntaken();
    if (figures) this.aside = { values: this.changed(), figures };
    this.isOfRow = true;
  }

  /** True when a new row goes on as it was left; otherwise it begins with what stands in the fields. */
  makeRoomForNew(): boolean {
    const { aside } = this;
    this.isOfRow = false;
    this.aside = null;
    if (!aside) return false;
    this.changed.set(aside.values);
    this.taken = '';
    return true;
  }

  noteTaken(): void {
    this.taken = this.writeFigures();
  }

  /** What a service is asked with: texts without blanks around them, days with their time. */
  getQuery(): Values {
    return this.toQuery(this.changed());
  }

  /** What stands in the box of a field. */
  getText({ name, kind, allText, source }: Field): string {
    const value = this.getValue(name as keyof Values & string);
    if (kind !== 'choice') return value;
    if (!value) return allText ?? '';
    const rows = Array.isArray(source) ? (source as readonly PickerRow[]) : this.lists()[name];
    const unknown = this.lost().includes(name) ? LOST_LIST : '…';
    return toArrayValue(value)
      .map((one) => {
        // A record's own name stays when the list comes. What has no name anywhere shows as its bare value.
        const own = this.given.get(`${name} ${one}`)?.text;
        return own || rows?.find((row) => String(row.value) === one)?.text || (rows ? one : unknown);
      })
      .join();
  }

  /** The chosen entry of a list, with all that its row brought along. */
  getRow<Row extends PickerRow = PickerRow>(name: keyof Values & string): Row | null {
    const value = this.getValue(name);
    return (this.lists()[name]?.find((row) => String(row.value) === value) as Row) ?? null;
  }

  /** The chosen entry's value as its list has it, a number or a text; the empty text for none. */
  getEntryValue(name: keyof Values & string): number | string {
    const value = this.getValue(name);
    return this.getRow(name)?.value ?? this.given.get(`${name} ${value}`)?.value ?? value;
  }

  /** The rows of a field's list once they are there; null when they can't be read. */
  async getList(name: keyof Values & string): Promise<readonly PickerRow[] | null> {
    const field = this.fields.find((one) => one.name === name);
    return field ? this.loadList(field) : null;
  }

  /** Asks for the lists that aren't there yet. */
  loadLists(): void {
    for (const field of this.fields) if (field.kind === 'choice') void this.loadList(field);
  }

  /** The user's own change of a text or a day. */
  enter(name: keyof Values & string, value: string): void {
    this.setValues({ [name]: value } as Partial<Record<keyof Values, string>>);
    this.afterChange(name);
  }

  /** Somebody is still typing in a field with a `format`. */
  type(name: keyof Values & string, value: string): void {
    this.setValues({ [name]: value } as Partial<Record<keyof Values, string>>);
  }

  /** He has left it. */
  leave(name: keyof Values & string, value: string): void {
    const format = this.fields.find((one) => one.name === name)?.format;
    this.enter(name, format ? format(value) : value);
  }

  /** Opens the list of a field. One that was lost is asked for again. */
  async choose(name: keyof Values & string): Promise<void> {
    const field = this.fields.find((one) => one.name === name);
    if (!field) return;
    const picker = this.pickers.get(name) ?? this.makePicker(field);
    if (this.lists()[name]) this.fillPicker(field, picker);
    picker.show();
    if (this.lists()[name]) return;
    if (await this.loadList(field)) return this.fillPicker(field, picker);
    picker.close();
    ui.toast('未能正确获取数据');
  }

  /** Ends the open lists together with the screen. */
  destroy(): void {
    for (const picker of this.pickers.values()) picker.destroy();
  }

  /** The user has changed a field. */
  protected afterChange(name: keyof Values & string, row?: PickerRow): void {
    this.onChange?.(name, row);
  }

  /** What differs from the defaults, as it was set. */
  getChanged(): Record<string, FieldValue> {
    return this.changed();
  }

  protected toQuery(changed: Record<string, FieldValue>): Values {
    const values = this.resolveAll(changed);
    for (const { name, kind, time } of this.fields) {
      const value = values[name].trim();
      values[name] = (kind === 'day' && value && time ? `${value} ${time}` : value) as Values[typeof name];
    }
    return values;
  }

  private resolveAll(changed: Record<string, FieldValue>): Values {
    return Object.fromEntries(
      this.fields.map(({ name, initial }) => [name, resolve(changed[name] ?? initial)]),
    ) as Values;
  }

  private async loadList(field: Field): Promise<readonly PickerRow[] | null> {
    const known = this.lists()[field.name];
    if (known) return known;
    const { source } = field;
    const reading = this.reading.get(source) ?? readRows(field);
    this.reading.set(source, reading);
    const rows = await reading;
    this.lost.update((names) => [...names.filter((one) => one !== field.name), ...(rows ? [] : [field.name])]);
    if (rows) this.lists.update((lists) => ({ ...lists, [field.name]: rows }));
    else this.reading.delete(source);
    return rows;
  }

  private makePicker(field: Field<keyof Values & string>): MyPicker {
    const picker = new MyPicker({
      title: field.title ?? field.label,
      isCanFilter: field.isCanFilter ?? false,
      isItemNarrow: field.isItemNarrow,
      isSingleSelect: !field.isSeveral,
      onConfirm: (items) => this.take(field, items),
    });
    this.pickers.set(field.name, picker);
    return picker;
  }

  /** Chosen quietly: what the picker shows is what the form has. */
  private fillPicker({ name, parent, allText }: Field<keyof Values & string>, picker: MyPicker): void {
    const values = toArrayValue(this.getValue(name));
    const rows = [...this.lists()[name]];
    for (const value of values) {
      const own = this.given.get(`${name} ${value}`);
      if (own && !rows.some((row) => String(row.value) === value)) rows.unshift(own);
    }
    const items = toPickerItems(rows, allText);
    const chosenParent = parent ? this.getValue(parent as typeof name) : '';
    picker.setValue(values, false, true);
    picker.setItemData(chosenParent ? items.filter(isOfParent(chosenParent)) : items);
  }

  private take(field: Field<keyof Values & string>, items: readonly PickerItem[]): void {
    const values = items.map(({ value }) => String(value ?? '')).filter((value) => value !== '');
    if (values.join() === this.getValue(field.name)) return;
    this.setValues({ [field.name]: values.join() } as Partial<Record<keyof Values, string>>);
    this.dropStrangers(field.name);
    this.afterChange(field.name, items[0]?.['data'] as PickerRow | undefined);
  }

  private writeFigures(): string {
    return this.fields.map(({ name, isFigure }) => (isFigure ? this.getValue(name) : '')).join(' ');
  }

  /** What doesn't belong to the newly chosen parent is no longer chosen. */
  private dropStrangers(parent: string): void {
    const chosenParent = this.getValue(parent as keyof Values & string);
    for (const child of this.fields.filter((field) => field.parent === parent)) {
      const row = this.getRow(child.name);
      const [item] = row ? toPickerItems([row], null) : [];
      if (item && !isOfParent(chosenParent)(item)) this.resetValues([child.name]);
    }
  }
}

/** None when the list could not be read. */
async function readRows({ source }: Field): Promise<readonly PickerRow[] | null> {
  const answer = typeof source === 'function' ? await source() : (source ?? null);
  if (isFailedReply(answer)) return null;
  const rows = answer && 'data' in answer ? answer.data : answer;
  return Array.isArray(rows) ? rows : null;
}
