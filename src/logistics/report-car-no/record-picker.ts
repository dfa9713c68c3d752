import { computed, signal } from '@angular/core';
import { MyPicker, type PickerItem } from '../../framework/my-picker';
import { UNREADABLE } from '../../framework/record-loader';
import { ui } from '../../framework/ui/ui';
import type { CarNoInfoResult } from './car-no-info';

interface RecordPickerOptions<Row> {
  title: string;
  isSeveral?: boolean;
  /** All rows; null when they could not be read. */
  load: () => Promise<readonly Row[] | null>;
  toItem: (row: Row) => Pick<PickerItem, 'text' | 'html' | 'filter'> & { shortText: string };
  /** 修改 beside a row. */
  onEdit?: (row: Row) => void;
  /** Others are chosen, or the chosen ones have changed. */
  onPicked?: (rows: readonly Row[]) => void;
}

/**
 * A searchable list of cars or drivers that others change as well. What is chosen goes by its id, so that a changed
 * plate shows and is sent as it is now, and a deleted one no longer.
 */
export class RecordPicker<Row extends { Id: number }> {
  private readonly rows = signal<readonly Row[] | null>(null);
  private readonly ids = signal<readonly number[]>([]);
  readonly picked = computed(() => (this.rows() ?? []).filter(({ Id }) => this.ids().includes(Id)));
  readonly text = computed(() =>
    this.picked()
      .map((row) => this.options.toItem(row).shortText)
      .join(','),
  );

  private readonly picker: MyPicker;
  private loading: Promise<boolean> | null = null;

  constructor(private readonly options: RecordPickerOptions<Row>) {
    const { title, isSeveral, onEdit } = options;
    this.picker = new MyPicker({
      title,
      isSingleSelect: !isSeveral,
      isEnableOperItem: onEdit !== undefined,
      onOperItem: ({ value }) => {
        const row = this.rows()?.find(({ Id }) => Id === Number(value));
        if (row) onEdit?.(row);
      },
      onConfirm: (items) => this.take(items.filter(({ value }) => value !== null).map(({ value }) => Number(value))),
    });
  }

  /** A list that didn't come is asked for again. */
  async open(): Promise<void> {
    this.picker.show();
    if (this.rows() || (await (this.loading ?? this.load()))) return;
    this.picker.close();
    ui.toast(UNREADABLE);
  }

  /** Reads the list anew. When that fails, the old list and the choice stay. */
  load(): Promise<boolean> {
    const loading: Promise<boolean> = this.options.load().then((rows) => {
      if (this.loading !== loading) return this.loading ?? this.rows() !== null;
      this.loading = null;
      if (rows) this.setRows(rows);
      return rows !== null;
    });
    this.loading = loading;
    return loading;
  }

  /** Reads the list anew and chooses what has been added to it; with several choices beside the earlier ones. */
  async pickAdded(isAdded: (row: Row) => boolean): Promise<void> {
    const before = new Set(this.rows()?.map(({ Id }) => Id));
    if (!(await this.load())) return ui.toast(UNREADABLE);
    const found = this.rows()!.filter(isAdded);
    // Names and plates repeat, so the one that wasn't there before is meant.
    const added = found.filter(({ Id }) => !before.has(Id)).at(-1) ?? found.at(-1);
    if (added) this.take(this.options.isSeveral ? [...new Set([...this.ids(), added.Id])] : [added.Id]);
  }

  clear(): void {
    this.take([]);
  }

  /** What the editor has done to one of the rows. */
  apply({ success, isUnsure, editType }: CarNoInfoResult, changed: Row): void {
    if (isUnsure) void this.load();
    const rows = this.rows();
    if (!success || !rows) return;
    if (editType === 'delete') this.setRows(rows.filter(({ Id }) => Id !== changed.Id));
    else this.setRows(rows.map((one) => (one.Id === changed.Id ? changed : one)));
  }

  destroy(): void {
    this.picker.destroy();
  }

  private setRows(rows: readonly Row[]): void {
    const before = JSON.stringify(this.picked());
    const ticked = new Set(this.picker.itemData.filter(({ checked }) => checked).map(({ value }) => value));
    this.rows.set(rows);
    this.ids.set(this.picked().map(({ Id }) => Id));
    // What was ticked in the list stays so, although nobody has confirmed it yet.
    const stillTicked = rows.map(({ Id }) => Id).filter((id) => ticked.has(id));
    this.picker.setValue(stillTicked, false, true);
    this.picker.setItemData(rows.map((row) => ({ ...this.options.toItem(row), value: row.Id })));
    if (JSON.stringify(this.picked()) !== before) this.options.onPicked?.(this.picked());
  }

  private take(ids: readonly number[]): void {
    if (ids.join() === this.ids().join()) return;
    this.ids.set(ids);
    this.picker.setValue(ids, false);
    this.options.onPicked?.(this.picked());
  }
}
