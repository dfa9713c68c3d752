/*
 * Form that orders transport for the goods of a purchase. A load fetches the defaults, the items
 * and four choice lists together, then turns the items into rows of editable text; a later load
 * that isn't a pull keeps the rows that were changed. Choosing a project or a warehouse fills in
 * the matching address. `check` looks at the plates and the ticked rows, `getContent` builds the
 * order from the form and the loaded lists, and `send` adds the day and posts it. A failed reply
 * starts another load, so that the rows can be compared with what is left.
 */
import { Component, computed, signal, type WritableSignal } from '@angular/core';
import type { EnumListItem } from '../../core/query-envelope';
import { isFailedReply } from '../../core/response';
import { EntryDirective } from '../../framework/fields/entry.directive';
import { linesField, listField, textField } from '../../framework/fields/field';
import { FieldForm } from '../../framework/fields/field-form';
import { FieldRowsComponent } from '../../framework/fields/field-rows.component';
import { FormFrameComponent } from '../../framework/form-frame/form-frame.component';
import { FormPage } from '../../framework/form-page';
import { GoodsNameComponent } from '../../framework/goods-name/goods-name.component';
import { productText } from '../../framework/item-table/item-line';
import { PopupComponent } from '../../framework/popup/popup.component';
import { dataOf, LoadFailure, rowOf, rowsOf } from '../../framework/record-loader';
import { BILL_CHANGED } from '../../navigation/missions';
import { DateUtil } from '../../utility/date-util';
import { DecimalMath } from '../../utility/decimal-math';
import { numberOf, objectionToFigure } from '../../utility/figures';
import { Formatter } from '../../utility/formatter';
import { NumPipe } from '../../utility/num.pipe';
import { splitPlates } from '../../utility/plates';
import { readNumber, type Unit } from '../../utility/read-number';
import {
  type LogisticsOrderDefaults,
  PurchaseBillService,
  type ShippableItem,
  type ShippingProject,
  type ShippingWarehouse,
} from '../purchase-bill.service';

/**
 * Everything the form needs, kept as one record: `choices`, `getContent` and `onChosen` read their
 * lists from here.
 */
interface ShippableBill {
  defaults: LogisticsOrderDefaults;
  items: ShippableItem[];
  clients: EnumListItem[];
  projects: ShippingProject[];
  warehouses: ShippingWarehouse[];
  carriers: EnumListItem[];
}

type Choice = 'Client' | 'Project' | 'Warehouse' | 'CarriageUnit';

/** An item as it is typed. */
type ShippedRow = Omit<ShippableItem, 'ResidueUnitNumber' | 'ResidueQuantity'> & {
  /**
   * Only ticked rows are checked and sent.
   */
  checked: boolean;
  /**
   * Text and not a number, so that input that can't be read stays as it was typed.
   */
  ResidueUnitNumber: string;
  /** With three decimals. */
  ResidueQuantity: string;
};

interface ShippingOrder {
  order: Omit<Parameters<PurchaseBillService['addLogisticsOrde']>[0], 'BilledDate'>;
  items: Parameters<PurchaseBillService['addLogisticsOrde']>[1];
}

/** Part of a purchase can be shipped again and again, so nothing refuses the same order a second time. */
const PERHAPS_SHIPPED = '上次提交没有收到答复，物流订单可能已经生成。请先到列表中核对。仍要再次提交吗？';

const service = PurchaseBillService.Instance;
/**
 * Where the formatter gives an empty text the result is '0.000', so it is never empty.
 */
const toTons = (value: unknown): string => Formatter.NumberToString(value as number, '.000') || '0.000';
/**
 * Compares as text, so 12 finds the entry '12'. The first match wins; a missing list finds
 * nothing.
 */
const findEntry = <Item extends EnumListItem>(list: readonly Item[] | undefined, value: unknown): Item | undefined =>
  list?.find((one) => String(one.value) === String(value));

/**
 * Describes one of the two number columns, so that entering, checking and comparing share their
 * code.
 */
interface ShippedFigure {
  name: 'ResidueUnitNumber' | 'ResidueQuantity';
  label: string;
  unit: Unit;
  keys: string;
  /**
   * Turns a number that was read back into the text of the row: 2.5 becomes '2.5' for pieces and
   * '2.500' for tons.
   */
  write: (value: number) => string;
}
/**
 * `enter` recognises this column by identity, so pass this object and not a copy, or the tons no
 * longer follow the pieces.
 */
const PIECES: ShippedFigure = { name: 'ResidueUnitNumber', label: '件数', unit: '件', keys: 'numeric', write: String };
const TONS: ShippedFigure = { name: 'ResidueQuantity', label: '数量', unit: '吨', keys: 'decimal', write: toTons };

/** Orders the transport of a purchase's goods, or of what is left of them. */
@Component({
  selector: 'app-purchase-bill-detail-addlogistics',
  imports: [EntryDirective, FieldRowsComponent, FormFrameComponent, GoodsNameComponent, NumPipe, PopupComponent],
  templateUrl: './purchase-bill-detail-addlogistics.component.html',
  styleUrl: './purchase-bill-detail-addlogistics.component.css',
})
export class PurchaseBillDetailAddLogisticsComponent extends FormPage<ShippableBill, ShippingOrder> {
  protected override readonly savedText = '新建成功';
  protected override readonly failedText = '新建失败';
  protected override readonly againText = PERHAPS_SHIPPED;
  protected override readonly missions = [BILL_CHANGED] as const;

  /** Their lists come with the bill, so that nobody confirms a list that was lost. */
  protected readonly choices = new FieldForm<Record<Choice, string>>(
    [
      listField('Client', '客户', async () => this.record()?.clients ?? null),
      listField('Project', '工程', async () => this.record()?.projects ?? null),
      listField('Warehouse', '仓库', async () => this.record()?.warehouses ?? null),
      listField('CarriageUnit', '运输单位', async () => this.record()?.carriers ?? null),
    ],
    (name) => this.onChosen(name),
  );
  protected readonly car = new FieldForm([
    textField('carCode', '车号', '请填写车号', { isMustFill: true, maxLength: 200 }),
  ]);
  protected readonly addresses = new FieldForm<Record<'TakeAddress' | 'ReapAddress' | 'Memo', string>>([
    textField('TakeAddress', '提货地址'),
    textField('ReapAddress', '收货地址'),
    linesField('Memo', '备注'),
  ]);
  /** In the order of the form. */
  protected readonly shownAddresses = computed(() => {
    const { TakeAddress, ReapAddress, Memo } = this.addresses.getValues();
    return [
      { label: '收货地址', text: ReapAddress },
      { label: '提货地址', text: TakeAddress },
      { label: '备注', text: Memo },
    ];
  });
  /**
   * Each row is a signal of its own, so an edit leaves the list alone, and a reload can carry a
   * changed row over as it stands.
   */
  protected readonly rows = signal<WritableSignal<ShippedRow>[]>([]);
  /**
   * Also true for an empty list; `check` refuses that case by itself.
   */
  protected readonly allChecked = computed(() => this.rows().every((row) => row().checked));
  protected readonly figures = [PIECES, TONS];
  /**
   * An arrow function, so it can be handed on as a value without losing `this`.
   */
  protected readonly refresh = () => this.reload();

  constructor() {
    super('pbd-addlogistics');
  }

  /** Others ship from the same purchase. */
  protected override onOpenedAgain(): void {
    void this.reload(false);
  }

  /** A pull begins anew. Without one, what was typed stays. */
  protected override async loadRecord(isRefresh: boolean): Promise<ShippableBill | null> {
    if (!this.id) throw new LoadFailure('获取数据异常');
    // Null on a pull and on the first load. No row counts as changed then, and the memo is filled
    // from the defaults.
    const known = isRefresh ? null : this.record();
    const [defaults, items, clients, projects, warehouses, carriers] = await Promise.all([
      service.getAddLogisticsOrdeCondition(this.id),
      service.getAddLogisticsOrde(this.id),
      service.getClientList(),
      service.getProjectList(),
      service.getWarehouseList(),
      service.getCarriageList(),
    ]);
    // The replies are unwrapped before any field or row is touched, so if one of these calls
    // throws, the form stays as it was.
    const bill: ShippableBill = {
      defaults: rowOf(defaults),
      items: rowsOf(items),
      clients: dataOf(clients),
      projects: dataOf(projects),
      warehouses: dataOf(warehouses),
      carriers: dataOf(carriers),
    };
    // Only while there is no record: a later load would otherwise overwrite what the user has
    // chosen since.
    if (!this.record()) this.chooseDefaults(bill);
    if (!known) this.addresses.setValues({ Memo: bill.defaults.Memo });
    // The text of each row as the previous load had made it, by item id; empty when there is
    // nothing to compare with.
    const begun = new Map(known?.items.map((item) => [item.BillItemId, JSON.stringify(toRow(item))]));
    // A row counts as changed when it differs from its beginning, be it in a figure, the place or
    // the tick. One loaded with '10' pieces and set to '8' is kept, even if only 6 are left now.
    // One set back to '10' counts as untouched and takes the new figures. The comparison relies on
    // the order of keys, which the spreading updates preserve.
    const typed = this.rows().filter((row) => known && JSON.stringify(row()) !== begun.get(row().BillItemId));
    // The new items decide which rows there are and in what order. A changed row keeps its signal,
    // the others start afresh, and a changed row whose item is gone is dropped.
    const rows = bill.items.map(
      (item) => typed.find((row) => row().BillItemId === item.BillItemId) ?? signal(toRow(item)),
    );
    this.life.fill(() => this.rows.set(rows));
    if (isRefresh) this.life.notePull();
    return bill;
  }

  protected nameOf({ ProductName, Specifications, Length, Material }: ShippedRow): string {
    return productText(ProductName, Specifications, Length, Material);
  }

  protected clearAddresses(): void {
    this.addresses.setValues({ TakeAddress: '', ReapAddress: '', Memo: '' });
  }

  protected toggleAll(): void {
    // Taken once before the loop, because `allChecked` changes while the rows are updated. With
    // two of three ticked, this ticks all three.
    const checked = !this.allChecked();
    for (const row of this.rows()) row.update((old) => ({ ...old, checked }));
  }

  protected toggle(row: WritableSignal<ShippedRow>): void {
    row.update((old) => ({ ...old, checked: !old.checked }));
  }

  /**
   * `Grade` holds the place typed for the row; `getContent` sends it as `ShippWarehouse`.
   */
  protected enterPlace(row: WritableSignal<ShippedRow>, Grade: string): void {
    row.update((old) => ({ ...old, Grade }));
  }

  /** Pieces bring their tons along. What can't be shipped stays in sight, and keeps the order from being sent. */
  protected enter(row: WritableSignal<ShippedRow>, figure: ShippedFigure, field: HTMLInputElement): void {
    const { name, unit, write } = figure;
    // An emptied field counts as 0. Text that can't be read gives NaN, and the row then keeps it
    // as typed.
    const value = field.value.trim() === '' ? 0 : readNumber(field.value, unit);
    row.update((old) => {
      const changed = { ...old, [name]: Number.isNaN(value) ? field.value : write(value) };
      const weight = numberOf(old.UnitWeight);
      // Tons follow only a change of the pieces, and only with a known weight and an acceptable
      // count: 12 pieces of 0.25 give '3.000'. Typing tons leaves the pieces alone, so a weighed
      // quantity can be entered afterwards.
      if (figure !== PIECES || !weight || this.objectionTo(changed, PIECES)) return changed;
      return { ...changed, ResidueQuantity: toTons(DecimalMath.mul(value, weight)) };
    });
    // The same number in another form leaves the field as well.
    field.value = row()[name];
  }

  protected objectionTo(row: ShippedRow, { name, label, unit }: ShippedFigure): string {
    // Callers take an empty text as "no objection".
    return objectionToFigure(label, row[name], unit);
  }

  /** What the purchase still has of an item of which more is typed: others have shipped meanwhile. */
  protected leftOf(row: ShippedRow): ShippableItem | undefined {
    const left = this.record()?.items.find(({ BillItemId }) => BillItemId === row.BillItemId);
    // Both sides have gone through `toRow`, so tons are compared at the same three decimals. With
    // 6 pieces left, a typed 8 returns the item and a 6 returns undefined. `check` doesn't consult
    // this, so it doesn't hold back the order.
    const isMore = left && this.figures.some(({ name }) => numberOf(row[name]) > numberOf(toRow(left)[name]));
    return isMore ? left : undefined;
  }

  protected override check(): string {
    // The first objection ends the check, and an empty text means there is none. Figures of rows
    // that aren't ticked aren't looked at.
    if (!this.plates) return '请填写车号';
    const checked = this.rows().filter((row) => row().checked);
    if (checked.length === 0) return '请勾选明细';
    for (const row of checked) {
      const objection = this.figures.map((figure) => this.objectionTo(row(), figure)).find(Boolean);
      if (objection) return `${this.nameOf(row())}的${objection}`;
    }
    return '';
  }

  protected override getContent(): ShippingOrder {
    const { Client, Project, Warehouse, CarriageUnit } = this.choices.getValues();
    const { TakeAddress, ReapAddress, Memo } = this.addresses.getQuery();
    const project = findEntry(this.record()?.projects, Project);
    // The two lists spell their fields differently: `address` and `contactPhone` for a warehouse,
    // `Address` and `ContactPhone` for a project.
    const warehouse = findEntry(this.record()?.warehouses, Warehouse);
    // The tick is dropped, and each item carries all the plates. Its figures are sent twice:
    // '2.500' tons become the number 2.5 in `ResidueQuantity` and the text '2.500' in `Quantity`.
    const items = this.rows()
      .map((row) => row())
      .filter(({ checked }) => checked)
      .map(({ checked: _, Grade, ...item }) => ({
        ...item,
        ResidueUnitNumber: numberOf(item.ResidueUnitNumber),
        ResidueQuantity: numberOf(item.ResidueQuantity),
        VehicleNumber: this.plates,
        UnitNumber: numberOf(item.ResidueUnitNumber),
        Quantity: toTons(numberOf(item.ResidueQuantity)),
        ShippWarehouse: Grade,
      }));
    const order = {
      id: Number(this.id),
      BillNumber: this.getRouteParam('billnumber'),
      ShippingDate: this.getRouteParam('billeddate'),
      DestValue: Client,
      ProjectValue: Project,
      TransportorValue: CarriageUnit,
      WarehouseValue: Warehouse,
      Memo,
      SourceAddress: TakeAddress,
      DestAddress: ReapAddress,
      // Those of the site and the warehouse that stand in the form.
      SourceTel: warehouse?.contactPhone ?? '',
      SourceContacts: warehouse?.contactPerson ?? '',
      DestTel: project?.ContactPhone ?? '',
      DestContacts: project?.ContactPerson ?? '',
    };
    return { order, items };
  }

  protected override async send({ order, items }: ShippingOrder) {
    // The day is that of the tap: a form that was only looked at stays the same after midnight.
    const reply = await service.addLogisticsOrde({ ...order, BilledDate: DateUtil.todayDate() }, items);
    // Others may have shipped what was still there.
    if (isFailedReply(reply)) void this.reload(false);
    // Returned without waiting for that reload.
    return reply;
  }

  /**
   * All plates joined by commas. Input without a plate gives an empty text, which `check` turns
   * into an objection.
   */
  private get plates(): string {
    return splitPlates(this.car.getValue('carCode')).join();
  }

  /** What the lists lack stays open. */
  private chooseDefaults({ defaults, clients, projects, warehouses, carriers }: ShippableBill): void {
    const project = findEntry(projects, defaults.ProjectId);
    const warehouse = findEntry(warehouses, defaults.WarehouseId);
    const chosen = {
      Client: findEntry(clients, defaults.DestValue),
      Project: project,
      Warehouse: warehouse,
      CarriageUnit: findEntry(carriers, defaults.TransportorId),
    };
    for (const [name, entry] of Object.entries(chosen)) {
      if (entry) this.choices.setEntry(name as Choice, entry.value, entry.text);
    }
    // Taken from the bill and set after the loop: the page has no record yet, so if `setEntry`
    // leads to `onChosen`, that finds no list and empties the address.
    this.addresses.setValues({ ReapAddress: project?.Address ?? '', TakeAddress: warehouse?.address ?? '' });
  }

  private onChosen(name: Choice): void {
    // A new project or warehouse replaces the address even if it was typed by hand, and empties it
    // when the entry has none. The other two choices change no address.
    const value = this.choices.getValue(name);
    if (name === 'Project') {
      this.addresses.setValues({ ReapAddress: findEntry(this.record()?.projects, value)?.Address ?? '' });
    } else if (name === 'Warehouse') {
      this.addresses.setValues({ TakeAddress: findEntry(this.record()?.warehouses, value)?.address ?? '' });
    }
  }
}

/**
 * Makes the rows and also the texts that `loadRecord` and `leftOf` compare them with, so all three
 * have to keep using it. Every row starts ticked, and a missing number of pieces becomes an empty
 * text.
 */
const toRow = ({ ResidueUnitNumber, ResidueQuantity, ...item }: ShippableItem): ShippedRow => ({
  ...item,
  checked: true,
  ResidueUnitNumber: String(ResidueUnitNumber ?? ''),
  ResidueQuantity: toTons(ResidueQuantity),
});
