import { Component, computed, signal, type WritableSignal } from '@angular/core';
import { LoadFailure, rowOf, rowsOf } from '../../framework/record-loader';
import { DayInputDirective } from '../../framework/fields/field-rows.component';
import { EntryDirective } from '../../framework/fields/entry.directive';
import { FormFrameComponent } from '../../framework/form-frame/form-frame.component';
import { FormPage } from '../../framework/form-page';
import { productText } from '../../framework/item-table/item-line';
import { DateUtil } from '../../utility/date-util';
import { DecimalMath } from '../../utility/decimal-math';
import { NumPipe } from '../../utility/num.pipe';
import { type SalesBillSignInfo, SalesBillService, type SignedRow } from '../sales-bill.service';

interface Signing {
  rows: readonly SignedRow[];
  info: SalesBillSignInfo;
}

type Figure = 'ReceiptUnitNumber' | 'ReceiptQuantity' | 'CheckOutUnitNumber' | 'CheckOutQuantity';

const FIGURES: readonly { name: Figure; label: string; tons?: Figure }[] = [
  { name: 'ReceiptUnitNumber', label: '签收件数', tons: 'ReceiptQuantity' },
  { name: 'ReceiptQuantity', label: '签收数量' },
  { name: 'CheckOutUnitNumber', label: '出库件数', tons: 'CheckOutQuantity' },
  { name: 'CheckOutQuantity', label: '出库数量' },
];

const SUMS = [
  { text: '开单量', pieces: 'UnitNumber', tons: 'Quantity' },
  { text: '已签收', pieces: 'ReceiptUnitNumber', tons: 'ReceiptQuantity' },
  { text: '已出库', pieces: 'CheckOutUnitNumber', tons: 'CheckOutQuantity' },
] as const;

/** How much of each item the customer has signed for, and how much has left the warehouse. */
@Component({
  selector: 'app-sales-bill-detail-sign',
  imports: [DayInputDirective, EntryDirective, FormFrameComponent, NumPipe],
  templateUrl: './sales-bill-detail-sign.component.html',
  styleUrl: './sales-bill-detail-sign.component.css',
})
export class SalesBillDetailSignComponent extends FormPage<Signing> {
  protected readonly figures = FIGURES;
  protected override readonly savedText = '保存成功，正在返回详情页..';
  protected override readonly failedText = '签收失败';
  protected override readonly missions = ['UpDataSalesBill'];

  protected readonly signDate = signal(this.getRouteParam('signdate') || DateUtil.todayDate());
  /** What is typed, one signal for each item. */
  protected readonly rows = signal<WritableSignal<SignedRow>[]>([]);
  protected readonly isAllChecked = signal(false);
  /** As it was when the bill was read. */
  protected readonly sums = computed(() => {
    const rows = this.record()?.rows ?? [];
    return SUMS.map(({ text, pieces, tons }) => ({
      text,
      pieces: DecimalMath.sum(rows.map((row) => row[pieces])),
      tons: DecimalMath.sum(rows.map((row) => row[tons])),
    }));
  });

  constructor() {
    super('sbd-sign');
    // Kept behind another screen, it may show what has changed since.
    this.onMission('UpDataSalesBill', () => this.isLeft && void this.reload());
  }

  protected override async loadRecord(): Promise<Signing> {
    const service = SalesBillService.Instance;
    const [items, info] = await Promise.all([
      service.getSalesBillSignList(this.id),
      service.getSalesBillSignInfos(this.id),
    ]);
    const rows = rowsOf(items).map((row) => ({ ...row, Id: row.SellBillItemId, ItemId: row.SellBillItemId }));
    if (rows.length === 0) throw new LoadFailure();
    const signing = { rows, info: rowOf(info) };
    this.rows.set(rows.map((row) => signal(row)));
    return signing;
  }

  protected nameOf(row: SignedRow): string {
    return productText(row.ProductName, row.SpecificationName, row.Length, row.MaterialName);
  }

  /** Pieces bring their tons along, to the last digit. */
  protected enter(row: WritableSignal<SignedRow>, { name, tons }: (typeof FIGURES)[number], input: HTMLInputElement) {
    const value = input.value.trim() === '' ? null : Number(input.value);
    const isNumber = value !== null && Number.isFinite(value);
    row.update((old) => {
      const changed: SignedRow = { ...old, [name]: isNumber ? value : null };
      const { UnitWeight } = old;
      const isWeighed = typeof UnitWeight === 'number' || Boolean(UnitWeight);
      if (tons && isNumber && isWeighed) changed[tons] = DecimalMath.mul(value, UnitWeight);
      return changed;
    });
    // A text that is no number leaves the field as well.
    input.value = String(row()[name] ?? '');
  }

  protected onAllSign(): void {
    this.isAllChecked.update((isOn) => !isOn);
    if (!this.isAllChecked()) return;
    for (const row of this.rows()) {
      row.update((old) => ({
        ...old,
        ReceiptUnitNumber: old.UnitNumber,
        ReceiptQuantity: old.Quantity,
        CheckOutUnitNumber: old.UnitNumber,
        CheckOutQuantity: old.Quantity,
      }));
    }
  }

  protected override send() {
    const info = { ...this.record()!.info, SignDate: this.signDate(), Id: this.id };
    return SalesBillService.Instance.salesBillSign(
      this.rows().map((row) => row()),
      info,
    );
  }
}
