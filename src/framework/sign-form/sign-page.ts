import { computed, Directive, signal, type WritableSignal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd } from '@angular/router';
import { DateUtil } from '../../utility/date-util';
import { DecimalMath } from '../../utility/decimal-math';
import type { NumberValue } from '../../utility/formatter';
import { FormPage } from '../form-page';
import { LoadFailure } from '../record-loader';

/** What was ordered of an item, and what of it has arrived and left. */
export interface SignedFigures {
  UnitNumber: NumberValue;
  Quantity: NumberValue;
  UnitWeight: NumberValue;
  ReceiptUnitNumber: NumberValue;
  ReceiptQuantity: NumberValue;
  CheckOutUnitNumber?: NumberValue;
  CheckOutQuantity?: NumberValue;
}

type Figure = 'ReceiptUnitNumber' | 'ReceiptQuantity' | 'CheckOutUnitNumber' | 'CheckOutQuantity';

export interface SignField {
  name: Figure;
  label: string;
  /** The tons that these pieces bring along. */
  tons?: Figure;
}

const SIGNED: readonly SignField[] = [
  { name: 'ReceiptUnitNumber', label: '签收件数', tons: 'ReceiptQuantity' },
  { name: 'ReceiptQuantity', label: '签收数量' },
];
const CHECKED_OUT: readonly SignField[] = [
  { name: 'CheckOutUnitNumber', label: '出库件数', tons: 'CheckOutQuantity' },
  { name: 'CheckOutQuantity', label: '出库数量' },
];

interface SignSum {
  text: string;
  pieces: keyof SignedFigures;
  tons: keyof SignedFigures;
}

/**
 * How much of each item of a bill has been signed for, and where it is asked how much has left the warehouse. A screen
 * says how the rows are read and sent; `app-sign-form` shows them.
 */
@Directive()
export abstract class SignPage<
  Row extends SignedFigures,
  Loaded extends { rows: readonly Row[] } = { rows: Row[] },
> extends FormPage<Loaded> {
  protected override readonly savedText: string = '签收成功';
  protected override readonly failedText = '签收失败';

  readonly hasCheckOut: boolean = true;
  /** Of an earlier signature. */
  protected readonly storedDate = signal(this.getRouteParam('signdate'));
  /** By the user. */
  readonly chosenDate = signal('');
  /** What is typed, one signal for each item. */
  readonly rows = signal<WritableSignal<Row>[]>([]);
  readonly isAllChecked = signal(false);
  readonly sumTexts: readonly string[] = ['开单量', '已签收', '已出库'];
  /** As it was when the bill was read. */
  readonly sums = computed(() => {
    const rows = this.record()?.rows ?? [];
    const sums: SignSum[] = [
      { text: this.sumTexts[0], pieces: 'UnitNumber', tons: 'Quantity' },
      { text: this.sumTexts[1], pieces: 'ReceiptUnitNumber', tons: 'ReceiptQuantity' },
    ];
    if (this.hasCheckOut) sums.push({ text: this.sumTexts[2], pieces: 'CheckOutUnitNumber', tons: 'CheckOutQuantity' });
    return sums.map(({ text, pieces, tons }) => ({
      text,
      pieces: DecimalMath.sum(rows.map((row) => row[pieces])),
      tons: DecimalMath.sum(rows.map((row) => row[tons])),
    }));
  });

  /** Something has been entered. */
  private isTouched = false;
  private wasShown = true;

  constructor(pageName: string) {
    super(pageName);
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationEnd) this.onNavigated();
    });
  }

  get figures(): readonly SignField[] {
    return this.hasCheckOut ? [...SIGNED, ...CHECKED_OUT] : SIGNED;
  }

  protected abstract loadRows(): Promise<Loaded>;
  protected abstract override send(): ReturnType<FormPage['send']>;

  protected override async loadRecord(): Promise<Loaded> {
    const loaded = await this.loadRows();
    if (loaded.rows.length === 0) throw new LoadFailure('获取数据异常');
    this.rows.set(loaded.rows.map((row) => signal(row)));
    this.isTouched = false;
    return loaded;
  }

  /** Today's without another one, also in a screen that was kept overnight. None for bills signed without a date. */
  signDate(): string {
    return this.chosenDate() || this.storedDate() || DateUtil.todayDate();
  }

  protected readRows(): Row[] {
    return this.rows().map((row) => row());
  }

  /** Pieces bring their tons along, to the last digit. */
  enter(row: WritableSignal<Row>, { name, tons }: SignField, input: HTMLInputElement): void {
    const value = input.value.trim() === '' ? null : Number(input.value);
    const isNumber = value !== null && Number.isFinite(value);
    this.isTouched = true;
    row.update((old) => {
      const changed: Row = { ...old, [name]: isNumber ? value : null };
      const { UnitWeight } = old;
      const isWeighed = typeof UnitWeight === 'number' || Boolean(UnitWeight);
      return tons && isNumber && isWeighed ? { ...changed, [tons]: DecimalMath.mul(value, UnitWeight!) } : changed;
    });
    // A text that is no number leaves the field as well.
    input.value = String(row()[name] ?? '');
  }

  onAllSign(): void {
    this.isAllChecked.update((isOn) => !isOn);
    if (!this.isAllChecked()) return;
    this.isTouched = true;
    for (const row of this.rows()) {
      row.update((old) => {
        const signed = { ...old, ReceiptUnitNumber: old.UnitNumber, ReceiptQuantity: old.Quantity };
        if (!this.hasCheckOut) return signed;
        return { ...signed, CheckOutUnitNumber: old.UnitNumber, CheckOutQuantity: old.Quantity };
      });
    }
  }

  /** Shown again with nothing typed, it begins with what is stored now: somebody else may have signed meanwhile. */
  private onNavigated(): void {
    const isShown = this.el.nativeElement.isConnected;
    if (isShown && !this.wasShown && !this.isTouched) void this.loader.loadAnew();
    this.wasShown = isShown;
  }
}
