/*
 * Shows one purchase bill with its items, first as ordered and, when the bill has an audit date,
 * again as audited. loadRecord joins a header query and an items query into the single record that
 * the template and the button actions read. The text of the take-goods type comes from a query of
 * its own, with its own failure and retry in the template. One BillCompanions object serves the
 * contract list, the lorries under each item and two of the buttons.
 */
import { Component } from '@angular/core';
import { BillCompanions } from '../../attach/bill-companions';
import { ContractListComponent } from '../../attach/contract-list/contract-list.component';
import { ItemLorriesComponent } from '../../attach/item-lorries/item-lorries.component';
import { BillType } from '../../core/enumerations';
import { TranslatePipe } from '../../core/translate.pipe';
import { DetailFrameComponent } from '../../framework/detail-frame/detail-frame.component';
import { FactComponent } from '../../framework/fact/fact.component';
import { FoldBlockComponent } from '../../framework/fold-block/fold-block.component';
import type { FoldButton } from '../../framework/fold-buttons/fold-buttons.component';
import { type ItemLine, productText } from '../../framework/item-table/item-line';
import { ItemFootDirective, ItemTableComponent } from '../../framework/item-table/item-table.component';
import { rowOf, rowsOf } from '../../framework/record-loader';
import { RecordPage } from '../../framework/record-page';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { DateUtil } from '../../utility/date-util';
import { type PurchaseBillItem, PurchaseBillService, type PurchaseBillTopInfo } from '../purchase-bill.service';

interface PurchaseBill extends PurchaseBillTopInfo {
  items: PurchaseBillItem[];
}

const toOrdered = (item: PurchaseBillItem): ItemLine => ({
  ...item,
  name: productText(item.ProductName, item.SpecificationName, item.Length, item.MaterialName),
  place: item.OriginName,
});

/**
 * Starts from the ordered line and then overwrites four figures, so name and place stay the same
 * in both tables. The spread has to come first: with Quantity 10 and AuditQuantity 9.8 the line
 * holds 9.8, while a spread at the end would bring back 10.
 */
const toAudited = (item: PurchaseBillItem): ItemLine => ({
  ...toOrdered(item),
  Price: item.AuditPrice,
  UnitNumber: item.AuditUnitNumber,
  Quantity: item.AuditQuantity,
  Amount: item.AuditAmount,
});

/** What was ordered with one bill, and what was weighed of it. */
@Component({
  selector: 'app-purchase-bill-detail',
  imports: [
    ContractListComponent,
    DetailFrameComponent,
    FactComponent,
    FoldBlockComponent,
    ItemFootDirective,
    ItemLorriesComponent,
    ItemTableComponent,
    TouchClickDirective,
    TranslatePipe,
  ],
  template: `
    <app-detail-frame heading="采购单详情" [page]="this">
      @if (record(); as bill) {
        <section class="block">
          <dl class="facts">
            <div fact="供应商">{{ bill.SupplierAbbreviation }}</div>
            <div fact="公司">{{ bill.CompanyName }}</div>
            <div fact="工程">{{ bill.ProjectName }}</div>
            <div fact="提货仓库">{{ bill.SourceWarehouseName }}</div>
            <div fact="运输单位">{{ bill.TransportorName }}</div>
            <div [fact]="'业务组' | translate">{{ bill.TeamName }}</div>
            <div [fact]="'采购业务员' | translate">{{ bill.BuyerName }}</div>
            <div fact="提货方式">
              @if (takeGoodsType.failure()) {
                <button type="button" touchclick (click)="takeGoodsType.load()">未能正确获取数据，点按重试</button>
              } @else if (takeGoodsType.record(); as text) {
                {{ text }}
              }
            </div>
            <div fact="签约合同"><app-contract-list [of]="companions" /></div>
          </dl>
        </section>
        <section class="block">
          <header class="card-header">
            <span>{{ bill.PurchaseBillNumber }}</span>
            <time class="quiet">{{ toDay(bill.BilledDate) }}</time>
          </header>
          <app-item-table [items]="bill.items" [line]="toOrdered">
            <app-item-lorries *itemFoot="let item of bill.items" [of]="companions" [key]="keyOf(item)" />
          </app-item-table>
        </section>
        @if (bill.AuditDate) {
          <app-fold-block heading="审单信息" [note]="'审单日期：' + toDay(bill.AuditDate)">
            <app-item-table isAudited nameHead="品名/规格/长度/材质/产地/仓库" [items]="bill.items" [line]="toAudited">
              <app-item-lorries *itemFoot="let item of bill.items" [of]="companions" [key]="keyOf(item)" />
            </app-item-table>
          </app-fold-block>
        }
      }
    </app-detail-frame>
  `,
})
export class PurchaseBillDetailComponent extends RecordPage<PurchaseBill> {
  /**
   * A template reaches only the members of its class, so functions from outside are handed to it
   * as fields.
   */
  protected readonly toDay = DateUtil.toDay;
  protected readonly toOrdered = toOrdered;
  protected readonly toAudited = toAudited;
  /**
   * Has to stand above buttons: fields are set from top to bottom, and buttons reads lorriesButton
   * and filesButton from this object at once.
   */
  protected readonly companions = new BillCompanions(this, BillType.PurchaseBill);
  protected readonly takeGoodsType = this.loader.alongside(() => this.loadTakeGoodsType());

  /**
   * The list is built during construction, before a bill can have arrived, so the actions are
   * closures that read the record and the id only when they run.
   */
  override readonly buttons: readonly FoldButton[] = [
    { text: '报车号', act: () => this.onReportCarNo() },
    { text: '物流订单', act: () => this.openLogisticsOrders() },
    { text: '临调车', act: () => this.openPage('/purchase-bill/tempcar', this.id) },
    this.companions.lorriesButton,
    this.companions.filesButton,
  ];

  constructor() {
    super('pbd');
  }

  protected override toSubject({ PurchaseBillNumber }: PurchaseBill): string {
    return PurchaseBillNumber;
  }

  /**
   * Both queries start together, and if either fails the whole load fails, so a header is not
   * shown without its items. The header's columns lie flat in the record, with items added beside
   * them.
   */
  protected override async loadRecord(): Promise<PurchaseBill> {
    const service = PurchaseBillService.Instance;
    const [header, items] = await Promise.all([
      service.getPurchaseBillDetailTop(this.id),
      service.getPurchaseBillDetail(this.id),
    ]);
    return { ...rowOf(header), items: rowsOf(items) };
  }

  /**
   * Serial and sub-number together name one item, for example 3 and 1 give "3_1". The separator
   * keeps 1 with 11 ("1_11") apart from 11 with 1 ("11_1").
   */
  protected keyOf({ PurchaseBillItemSN, PurchaseBillItemTN }: PurchaseBillItem): string {
    return `${PurchaseBillItemSN}_${PurchaseBillItemTN}`;
  }

  /**
   * Needs a loaded record. Each item is copied, so the record stays as it was, and the copy
   * carries the ordered quantity a second time as OirQuantity.
   */
  private onReportCarNo(): void {
    this.companions.reportLorries(this.record()!.items.map((item) => ({ ...item, OirQuantity: item.Quantity })));
  }

  /**
   * Runs apart from loadRecord and uses only the id, so it does not have to wait for the bill. A
   * null text becomes an empty one to keep the declared string.
   */
  private async loadTakeGoodsType(): Promise<string> {
    const { TakeGoodsTypeText } = rowOf(await PurchaseBillService.Instance.getPurchaseBillDetailTopByList(this.id));
    return TakeGoodsTypeText ?? '';
  }

  /**
   * Needs a loaded record, as the number and the date that go along with the id are taken from it.
   */
  private openLogisticsOrders(): void {
    const { PurchaseBillNumber, BilledDate } = this.record()!;
    this.openPage('/purchase-bill/logisticsorder', this.id, PurchaseBillNumber, BilledDate);
  }
}
