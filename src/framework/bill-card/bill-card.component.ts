import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { Formatter } from '../../utility/formatter';
import { NumPipe } from '../../utility/num.pipe';

/** What a bill of any list shows. A weighed bill has its weighed figures beside the ordered ones. */
export interface BillFigures {
  UnitNumber: number;
  Quantity: number;
  Amount: number;
  BilledDate: string;
  ProjectShortName?: string;
  IsAudit?: number;
  AuditUnitNumber?: number;
  AuditQuantity?: number;
  AuditAmount?: number;
}

/** A status with its condition. Without any a bill reads 待处理. */
export type BillTag<Bill> = readonly [text: string, holds: (bill: Bill) => unknown];

interface TradedBill {
  IsTransfered: number;
  IsDeliver: number;
  IsWarranty: number;
  /** 1 not signed, 2 in part, 3 signed. */
  ReceiptQuantityStare: number;
  IsAudit: number;
}

/** The statuses of the company's own sales and purchases, which differ in the column of the signed receipt. */
export const billTags = <Receipt extends string>(receipt: Receipt): BillTag<TradedBill & Record<Receipt, number>>[] => [
  ['出库单', (bill) => bill.IsTransfered],
  ['签收单', (bill) => bill[receipt]],
  ['已派车', (bill) => bill.IsDeliver],
  ['质保书', (bill) => bill.IsWarranty],
  ['已签收', (bill) => bill.ReceiptQuantityStare === 3],
  ['部分签收', (bill) => bill.ReceiptQuantityStare === 2],
  ['已审单', (bill) => bill.IsAudit],
];

/**
 * A bill in a list: partner, pieces and tons in the columns of `app-bill-head`, then money, day, project and statuses.
 *
 *     <app-bill-card *pagedRow="let bill of pageScroll" [name]="bill.SupplierAbbreviation" [bill]="bill" [tags]="TAGS" />
 */
@Component({
  selector: 'app-bill-card',
  imports: [NumPipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'card' },
  template: `
    <div class="bill-columns">
      <strong>{{ name() }}</strong>
      <span>{{ figures().UnitNumber || 0 | num: 'unit' }}<span class="visually-hidden">件</span></span>
      <strong>{{ figures().Quantity || 0 | num: 'quantity' }}<span class="visually-hidden">吨</span></strong>
    </div>
    <div class="card-line">
      <span>
        <span class="quiet">合计金额：</span><strong>{{ figures().Amount || 0 | num: 'amount' }}</strong
        >元
      </span>
      <span class="quiet">{{ day() }}</span>
    </div>
    @if (bill().ProjectShortName; as project) {
      <div class="quiet">工程：{{ project }}</div>
    }
    @if (number(); as text) {
      <div class="quiet">单号：{{ text }}</div>
    }
    <div class="card-tags">
      @for (text of texts(); track text) {
        <span class="tag">{{ text }}</span>
      } @empty {
        <span class="tag color-orange">待处理</span>
      }
    </div>
  `,
})
export class BillCardComponent<Bill extends BillFigures> {
  readonly bill = input.required<Bill>();
  readonly name = input<string | null>();
  /** Shown in test builds alone. */
  readonly number = input<string | null>();
  readonly tags = input<readonly BillTag<Bill>[]>([]);

  protected readonly figures = computed(() => {
    const bill = this.bill();
    if (!bill.IsAudit) return bill;
    return { UnitNumber: bill.AuditUnitNumber, Quantity: bill.AuditQuantity, Amount: bill.AuditAmount };
  });
  protected readonly day = computed(() => Formatter.DateToString(this.bill().BilledDate, 'yyyy-MM-dd'));
  protected readonly texts = computed(() =>
    this.tags()
      .filter(([, holds]) => holds(this.bill()))
      .map(([text]) => text),
  );
}

/** The heads of the columns above the cards. */
@Component({
  selector: 'app-bill-head',
  host: { class: 'bill-columns quiet' },
  template: '<span></span><span>件数</span><span>数量(吨)</span>',
  styles: `
    :host {
      margin-inline: var(--gutter-start) var(--gutter-end);
      padding: 0.4rem var(--gutter) 0;
      font-size: var(--Basefontsize);
    }
  `,
})
export class BillHeadComponent {}
