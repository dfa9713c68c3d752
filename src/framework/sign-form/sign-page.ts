import { computed, Directive, signal, type WritableSignal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd } from '@angular/router';
import { DateUtil } from '../../utility/date-util';
import { DecimalMath } from '../../utility/decimal-math';
import { numberOf, objectionToFigure } from '../../utility/figures';
import { Formatter, type NumberValue } from '../../utility/formatter';
import { readNumber, type Unit } from '../../utility/read-number';
import { FormPage, type SaveReply } from '../form-page';
import { LoadFailure } from '../record-loader';
import { ui } from '../ui/ui';

/** What was ordered of an item, and what of it has arrived and left. */
export interface SignedFigures {
  Id: number | string;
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
  unit: Unit;
  /** The tons that these pieces bring along. */
  tons?: Figure;
}

const SIGNED: readonly SignField[] = [
  { name: 'ReceiptUnitNumber', label: '签收件数', unit: '件', tons: 'ReceiptQuantity' },
  { name: 'ReceiptQuantity', label: '签收数量', unit: '吨' },
];
const CHECKED_OUT: readonly SignField[] = [
  { name: 'CheckOutUnitNumber', label: '出库件数', unit: '件', tons: 'CheckOutQuantity' },
  { name: 'CheckOutQuantity', label: '出库数量', unit: '吨' },
];

/** An item as it is shown above its fields. */
export interface SignLine {
  name: string;
  place: string;
  /** Joined by either comma. */
  plates: string | null;
}

/** What a signature is made of: the items, and whatever else goes out with them. */
export interface Signing<Row> {
  rows: readonly Row[];
  /** Of an earlier signature. */
  signDate?: string;
}

interface SignSum {
  text: string;
  pieces: keyof SignedFigures;
  tons: keyof SignedFigures;
}

/** What was ordered can be signed, whatever it is. Only goods that were given back count below zero. */
function objectionTo(row: SignedFigures, { name, label, unit }: SignField): string {
  const ordered = numberOf(unit === '吨' ? row.Quantity : row.UnitNumber);
  return readNumber(row[name]) === ordered ? '' : objectionToFigure(label, row[name], unit, Math.min(ordered, 0));
}

/** What the user has entered: his figures, by item, and another day. */
interface Entered {
  rows: readonly { Id: number | string; figures: Partial<Record<Figure, NumberValue>> }[];
  day: string;
}

/**
 * How much of each item of a bill has been signed for, and where it is asked how much has left the warehouse. A screen
 * says how the rows are read and sent; `app-sign-form` shows them. Several people may sign a bill: only what is typed goes
 * over what is stored.
 */
@Directive()
export abstract class SignPage<Row extends SignedFigures, Loaded extends Signing<Row> = Signing<Row>> extends FormPage<
  Loaded,
  Entered
> {
  protected override readonly savedText: string = '签收成功';
  protected override readonly failedText = '签收失败';
  protected override readonly againText = '';

  readonly hasCheckOut: boolean = true;
  private readonly storedDate = signal(this.getRouteParam('signdate'));
  /** The day on which the form is seen. */
  private readonly today = signal(DateUtil.todayDate());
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

  /** The figures of each item that the user has entered. */
  private readonly entered = new Map<Row['Id'], Set<Figure>>();
  /** What is stored now, with what was entered over it. */
  private signed: Loaded | null = null;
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

  abstract readonly toLine: (row: Row) => SignLine;
  protected abstract loadRows(): Promise<Loaded>;
  /** The day is the empty text for bills that are signed without one. */
  protected abstract sign(signed: Loaded, day: string): Promise<SaveReply>;

  protected override async loadRecord(): Promise<Loaded> {
    const loaded = await this.loadRows();
    if (loaded.rows.length === 0) throw new LoadFailure('获取数据异常');
    this.rows.set(loaded.rows.map((row) => signal(row)));
    if (loaded.signDate !== undefined) this.storedDate.set(loaded.signDate);
    this.entered.clear();
    return loaded;
  }

  /** Today's without another one. None for bills signed without a date. */
  signDate(): string {
    return this.chosenDate() || this.storedDate() || this.today();
  }

  protected override getContent(): Entered {
    const rows = this.rows().map((row) => row());
    return {
      rows: rows.flatMap((row) => {
        const names = [...(this.entered.get(row.Id) ?? [])];
        return names.length > 0
          ? { Id: row.Id, figures: Object.fromEntries(names.map((name) => [name, row[name]])) }
          : [];
      }),
      day: this.chosenDate(),
    };
  }

  /** The number pad of an iPhone has no minus. */
  getKeys({ UnitNumber }: Row, { unit }: SignField): string {
    if (numberOf(UnitNumber) < 0) return 'text';
    return unit === '件' ? 'numeric' : 'decimal';
  }

  /** Tons have three places; the further digits of an exact weight stay. */
  getText(row: Row, { name, unit }: SignField): string {
    const value = row[name];
    const text = unit === '吨' ? Formatter.QuantityToString(value, 'tostring') : '';
    return text && readNumber(text) === readNumber(value) ? text : String(value ?? '');
  }

  /** Pieces bring their tons along, to the last digit. What can't be read stays as it is, and keeps the form from being sent. */
  enter(row: WritableSignal<Row>, field: SignField, input: HTMLInputElement): void {
    const { name, tons, unit } = field;
    const text = input.value.trim();
    const number = readNumber(text, unit);
    const value = text === '' ? null : Number.isNaN(number) ? text : number;
    row.update((old) => {
      const changed: Row = { ...old, [name]: value };
      const { UnitWeight } = old;
      const isWeighed = typeof UnitWeight === 'number' || Boolean(UnitWeight);
      if (!tons || typeof value !== 'number' || !isWeighed || objectionTo(changed, field))
        return this.note(changed, name);
      return this.note({ ...changed, [tons]: DecimalMath.mul(value, UnitWeight!) }, name, tons);
    });
    // The same number in another form leaves the field as well.
    input.value = this.getText(row(), field);
  }

  /** The user has entered what can't be signed. */
  isWrong(row: Row, field: SignField): boolean {
    return this.entered.get(row.Id)?.has(field.name) === true && objectionTo(row, field) !== '';
  }

  protected override check(): string {
    for (const row of this.rows().map((one) => one())) {
      const wrong = this.figures.find((field) => this.isWrong(row, field));
      if (wrong) return `${this.toLine(row).name}的${objectionTo(row, wrong)}，请重新填写`;
    }
    return '';
  }

  /** Reads once more what is stored, for others may have signed other items, and asks when it was the same figure. */
  protected override async mayOverwrite(entered: Entered): Promise<boolean> {
    try {
      const stored = await ui.busy(this.loadRows());
      const isThere = ({ Id }: { Id: Row['Id'] }) => stored.rows.some((row) => row.Id === Id);
      if (!entered.rows.every(isThere)) throw new LoadFailure('单据明细已变更，请重新打开后再签收');
      const others = this.merge(stored, entered);
      if (others.length === 0) return true;
      // After a lost answer it may have been the user himself.
      const who = this.life.isPerhapsDone ? '已签收，可能就是您上次提交的内容' : '已由他人签收';
      const news = others.join('、') + who;
      return await this.askHere(`${news}，确定用您填写的覆盖吗？`, `${this.failedText}：${news}`);
    } catch (error) {
      this.tellRefused([this.failedText, error instanceof LoadFailure && error.message].filter(Boolean).join('：'));
      return false;
    }
  }

  protected override send({ day }: Entered): Promise<SaveReply> {
    // A colleague may have signed on another day since the form was opened.
    return this.sign(this.signed!, day || this.signed!.signDate || this.today());
  }

  onAllSign(): void {
    this.isAllChecked.update((isOn) => !isOn);
    if (!this.isAllChecked()) return;
    for (const row of this.rows()) {
      row.update((old) => {
        this.note(old, ...this.figures.map(({ name }) => name));
        const signed = { ...old, ReceiptUnitNumber: old.UnitNumber, ReceiptQuantity: old.Quantity };
        if (!this.hasCheckOut) return signed;
        return { ...signed, CheckOutUnitNumber: old.UnitNumber, CheckOutQuantity: old.Quantity };
      });
    }
  }

  /** Shown again with nothing typed, it begins with what is stored now: somebody else may have signed meanwhile. */
  private onNavigated(): void {
    const isShown = this.el.nativeElement.isConnected;
    if (isShown && !this.wasShown) {
      this.today.set(DateUtil.todayDate());
      if (this.entered.size === 0) void this.loader.loadAnew();
    }
    this.wasShown = isShown;
  }

  /** Puts the entered figures over the stored ones. Answers the items whose figures somebody else has entered meanwhile. */
  private merge(stored: Loaded, entered: Entered): string[] {
    const before = new Map(this.record()!.rows.map((row) => [row.Id, row]));
    const typed = new Map(entered.rows.map(({ Id, figures }) => [Id, figures]));
    const others: string[] = [];
    const rows = stored.rows.map((row) => {
      const mine = typed.get(row.Id) ?? {};
      const names = Object.keys(mine) as Figure[];
      const differs = (name: Figure, one?: Partial<Record<Figure, NumberValue>>) =>
        numberOf(row[name]) !== numberOf(one?.[name]);
      const isOthers = names.some((name) => differs(name, before.get(row.Id)) && differs(name, mine));
      if (isOthers) others.push(this.toLine(row).name);
      return { ...row, ...mine };
    });
    this.signed = { ...stored, rows };
    return others;
  }

  private note(row: Row, ...names: Figure[]): Row {
    this.entered.set(row.Id, new Set([...(this.entered.get(row.Id) ?? []), ...names]));
    return row;
  }
}
