import { computed, Directive } from '@angular/core';
import type { BillCompanions } from '../../attach/bill-companions';
import type { QueryReply } from '../../core/query-envelope';
import type { FoldButton } from '../../framework/fold-buttons/fold-buttons.component';
import { rowOf, rowsOf } from '../../framework/record-loader';
import { RecordPage } from '../../framework/record-page';
import type { ShareInfo } from '../../framework/share-helper';
import { DecimalMath } from '../../utility/decimal-math';
import { Formatter, type NumberValue } from '../../utility/formatter';
import { NumPipe } from '../../utility/num.pipe';

export interface Order<Top, Item> {
  top: Top;
  items: Item[];
}

/** The head of an order in the words that both kinds share. */
export interface OrderHead {
  number: string;
  day: string;
  customer: string;
  project: string;
  contact: string;
  phone: string;
  to: string;
  from: string;
  memo: string;
  /** What only one kind has. */
  more?: readonly (readonly [label: string, text: string])[];
}

/** An item as it is shown: 螺纹钢/Φ12*9m/HRB400E, where it comes from, how much of it. */
export interface OrderLine {
  name: string;
  place: string;
  pieces: NumberValue;
  tons: NumberValue;
}

interface TotalColumn<Item> {
  label: string;
  kind: 'unit' | 'quantity';
  column: keyof Item;
  /** Under which name it is shared. */
  name: string;
}

/** Everything that differs between an order of a shipper and one of the own fleet. */
export interface OrderKind<Top, Item> {
  heading: string;
  /** Its screens stand below this path. */
  path: string;
  load: (id: string) => [Promise<QueryReply<Top>>, Promise<QueryReply<Item>>];
  toHead: (top: Top) => OrderHead;
  toLine: (item: Item) => OrderLine;
  /** In two lines: pieces and tons. */
  totals: readonly TotalColumn<Item>[];
  sharePageType: 'LogisticsOrder' | 'TransportOrder';
  /** What the shared page reads of an item beside its columns. */
  toShared: (item: Item) => object;
  describe: (top: Top, tons: string) => string;
  /** The address of its service, which goes with a shared order. */
  getHost: () => Record<string, string>;
}

/** One column of the items added up. Texts are numbers, a missing value is 0, pieces are whole. */
function sumUp<Item>(items: readonly Item[], { kind, column }: TotalColumn<Item>): number {
  const values = items.map((item) => item[column] as NumberValue);
  return DecimalMath.sum(kind === 'unit' ? values.map((value) => parseInt(String(value), 10)) : values);
}

/** An order on the road. Its kind says what differs; `app-order-detail` shows it. */
@Directive()
export abstract class OrderDetailPage<Top extends object, Item extends object> extends RecordPage<Order<Top, Item>> {
  abstract readonly kind: OrderKind<Top, Item>;
  protected abstract readonly companions: BillCompanions<Order<Top, Item>>;

  readonly items = computed(() => this.record()?.items ?? []);
  readonly totals = computed(() => this.kind.totals.map((one) => ({ ...one, value: sumUp(this.items(), one) })));
  override readonly buttons = computed((): FoldButton[] => [
    { text: '报车号', act: () => this.companions.reportLorries(this.items()) },
    ...this.getOwnButtons(),
    this.companions.filesButton,
    this.companions.lorriesButton,
    { text: '签收', act: () => this.openPage(`${this.kind.path}/sign`, this.id, ...this.getSignValues()) },
  ]);

  protected getOwnButtons(): FoldButton[] {
    return [];
  }

  /** What the signature begins with. */
  protected getSignValues(): unknown[] {
    return [];
  }

  protected override toSubject({ top }: Order<Top, Item>): string {
    return this.kind.toHead(top).number;
  }

  protected override async loadRecord(): Promise<Order<Top, Item>> {
    const [top, items] = await Promise.all(this.kind.load(this.id));
    return { top: rowOf(top), items: rowsOf(items) };
  }

  /** Null for an order that says neither for whom it is nor its number. */
  getShareInfo(): ShareInfo | null {
    const { top, items } = this.record()!;
    const { kind } = this;
    const { customer, number } = kind.toHead(top);
    const title = customer || number;
    if (!title) return null;
    const toText = new NumPipe();
    const totals = this.totals();
    const tons = totals.find(({ column }) => column === 'Quantity')!.value;
    return {
      sharePageType: kind.sharePageType,
      title,
      description: kind.describe(top, Formatter.QuantityToString(tons)),
      shareLinkUrl: `${kind.path}/detail/${this.id}`,
      shareImg: null,
      shareData: {
        main: { topInfo: top, detailList: items.map((item) => this.toShared(item)) },
        total: Object.fromEntries(totals.map((one) => [one.name, String(toText.transform(one.value, one.kind))])),
        ...kind.getHost(),
      },
      isPermanent: false,
      limitConfig: null,
      shareScene: 'SESSION',
      isNotNeedTempShareLinkUrl: false,
    };
  }

  private toShared(item: Item): object {
    const { pieces, tons } = this.kind.toLine(item);
    const figures = { UnitNumber: Formatter.UnitToString(pieces), Quantity: Formatter.QuantityToString(tons) };
    return { ...item, ...figures, ...this.kind.toShared(item) };
  }

  /** Whoever comes back from a report or a signature would take the old figures for the new ones: it is tried twice. */
  override async onBillChanged(): Promise<void> {
    await this.loader.load();
    if (!this.loader.failure()) return;
    if (this.isLeft) this.whenSeenAgain(() => void this.reload());
    else await this.reload();
  }
}
