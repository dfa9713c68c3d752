import { signal } from '@angular/core';
import type { DependentItem } from '../../core/common-list';
import type { Field } from '../../framework/fields/field';
import { FilterPanelBase } from '../../framework/filter-panel-base';
import type { PickerRow } from '../../framework/picker-source';
import { UNREADABLE } from '../../framework/record-loader';
import { ui } from '../../framework/ui/ui';
import { DecimalMath } from '../../utility/decimal-math';
import { asTons, isUnreadable, numberOf, piecesOf } from '../../utility/figures';
import { belongsToParent } from '../../utility/parent-value';
import { UnitWeightService } from '../unit-weight.service';

type ItemName =
  'Product' | 'Material' | 'Specification' | 'Origin' | 'Length' | 'UnitNumber' | 'Quantity' | 'UnitWeight';

/** What most new bills begin with. */
const USUAL_PRODUCT = '螺纹钢';
const USUAL_MATERIAL = 'HRB400E';

/** A field with the entry that a row has in it. */
export type OwnEntry<Name> = readonly [name: Name, value: number | string | null | undefined, text: string];

/**
 * The side panel in which one item of a bill is written. The pieces bring the tons along, by the weight of a piece that
 * is typed or that the company has written down. It stays open for the next item, with all that was chosen.
 */
export class ItemEntry<Values extends Record<keyof Values, string>> {
  readonly panel: FilterPanelBase<Values>;
  /** The place of the row that is changed; null for a new one. */
  readonly editIndex = signal<number | null>(null);

  private isPreset = false;
  /** What the steel is has changed since the weight of a piece was found. */
  private isWeightOld = false;
  /** The same of a new item that waits while a row is changed. */
  private wasWeightOld = false;
  private isTaking = false;
  private run = 0;
  private weighing: Promise<void> = Promise.resolve();

  constructor(
    fields: readonly Field<keyof Values & string>[],
    private readonly isNewBill: boolean,
    /** Takes what is written as a row; false when something is missing. */
    private readonly onTake: () => boolean,
  ) {
    this.panel = new FilterPanelBase<Values>(fields, {
      onChange: (name) => this.onChanged(name),
      onSubmit: () => void this.takeByKey(),
    });
  }

  openNew(): void {
    this.editIndex.set(null);
    if (this.panel.makeRoomForNew()) this.isWeightOld = this.wasWeightOld;
    this.panel.open();
    if (this.isNewBill && !this.isPreset) void this.preset();
  }

  /** A row's own entries are chosen also when the lists lack them. */
  openRow(
    index: number,
    entries: readonly OwnEntry<keyof Values & string>[],
    texts: Partial<Record<keyof Values, string>>,
  ): void {
    this.run += 1;
    this.isPreset = true;
    if (this.editIndex() === null) this.wasWeightOld = this.isWeightOld;
    this.isWeightOld = false;
    this.editIndex.set(index);
    this.panel.makeRoomForRow();
    for (const [name, value, text] of entries) this.panel.setEntry(name, value, text);
    this.panel.setValues(texts);
    this.panel.noteTaken();
    this.panel.open();
  }

  reset(): void {
    this.run += 1;
    this.isPreset = true;
    this.panel.resetFilter();
  }

  /** Once, however often it is asked for. False when something is missing. */
  async take(): Promise<boolean> {
    if (this.isTaking) return false;
    this.isTaking = true;
    await this.settle();
    this.isTaking = false;
    const wrong = this.panel.fields.find(({ name, isFigure }) => isFigure && isUnreadable(this.panel.getValue(name)));
    if (!wrong) return this.hasTaken();
    ui.toast(`${wrong.label}“${this.panel.getValue(wrong.name)}”不是有效数字`);
    return false;
  }

  private hasTaken(): boolean {
    const isTaken = this.onTake();
    if (isTaken) this.panel.noteTaken();
    return isTaken;
  }

  /** After the enter key the next item begins with its pieces, where the hands already are. */
  private async takeByKey(): Promise<void> {
    const isTaken = await this.take();
    if (!isTaken || this.editIndex() !== null) return;
    this.panel.controls.Modal?.querySelector<HTMLInputElement>('input[name="UnitNumber"]')?.focus();
  }

  /** The buttons of the panel wait for the tons of the pieces that were typed last. */
  private async settle(): Promise<void> {
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    const weighed = this.awaitWeights();
    const timer = setTimeout(() => void ui.busy(weighed), 300);
    await weighed;
    clearTimeout(timer);
  }

  private async awaitWeights(): Promise<void> {
    for (let last; last !== this.weighing;) {
      last = this.weighing;
      await last;
    }
  }

  getText(name: keyof Values & string): string {
    const field = this.panel.fields.find((one) => one.name === name);
    return field && this.panel.getValue(name) ? this.panel.getText(field) : '';
  }

  private async preset(): Promise<void> {
    const [products, materials] = await Promise.all([this.list('Product'), this.list('Material')]);
    if (this.isPreset) return;
    // The next item asks again.
    if (!products || !materials) return ui.toast(UNREADABLE);
    this.isPreset = true;
    const product = products.find((one) => one.text === USUAL_PRODUCT);
    const material = (materials as readonly DependentItem[]).find(
      (one) => one.text === USUAL_MATERIAL && belongsToParent(one.parentvalue, product?.value),
    );
    if (!this.get('Product')) this.set({ Product: product?.value, Material: material?.value });
  }

  private onChanged(name: string): void {
    if (name === 'Product') {
      // Whatever was chosen of the other product.
      this.panel.resetValues(['Specification', 'Material']);
      this.isWeightOld = true;
      this.run += 1;
    } else if (['Specification', 'Material', 'Origin', 'Length'].includes(name)) {
      this.isWeightOld = true;
      this.weighing = this.weigh(true);
    } else if (name === 'UnitNumber' || name === 'UnitWeight') {
      if (name === 'UnitWeight') this.isWeightOld = false;
      this.weighing = this.weigh(false);
    }
  }

  /** Only the newest answer counts, and never against what was typed while it was awaited. */
  private async weigh(isFresh: boolean): Promise<void> {
    const run = ++this.run;
    const pieces = piecesOf(this.get('UnitNumber'));
    if (!pieces) return;
    const [tons, typedWeight] = [this.get('Quantity'), this.get('UnitWeight')];
    // Nobody's weight goes over one that was typed and is about to be refused.
    if (isUnreadable(typedWeight)) return;
    const typed = numberOf(typedWeight);
    let weight = this.isWeightOld ? 0 : typed;
    if (!weight) {
      const specification = this.get('Specification');
      if (specification) {
        const [origin] = this.get('Origin').split(',');
        weight = await UnitWeightService.Instance.getUnitWeight(
          specification,
          this.get('Length').trim(),
          this.get('Material'),
          origin,
        );
        if (run !== this.run || this.get('UnitWeight') !== typedWeight) return;
        if (weight) this.set({ UnitWeight: weight });
      }
      if (weight) this.isWeightOld = false;
      // What nobody has written down is as heavy as somebody has typed.
      else if (!isFresh) weight = typed;
    }
    if (weight && this.get('Quantity') === tons) {
      this.set({ Quantity: asTons(String(DecimalMath.mul(weight, pieces))) });
    }
  }

  private list(name: ItemName): Promise<readonly PickerRow[] | null> {
    return this.panel.getList(name as keyof Values & string);
  }

  private get(name: ItemName): string {
    return this.panel.getValue(name as keyof Values & string) ?? '';
  }

  private set(values: Partial<Record<ItemName, string | number | undefined>>): void {
    this.panel.setValues(values as Partial<Record<keyof Values, string | number>>);
  }
}
