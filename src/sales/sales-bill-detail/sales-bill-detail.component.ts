/*
 * Shows one sales bill and starts what can be done with it. loadRecord reads the bill, and values
 * loaded alongside it, such as the seller's phone number, depend on its fields. The buttons and
 * computed values read record() when they are asked, so they follow a reload. The raw items become
 * table lines in two ways, by ordered and by audited figures. Signing, the pick-up order and
 * editing open other pages, while sharing, dialling and deleting begin here.
 */
import { Component, computed, viewChild } from '@angular/core';
import { UserService } from '../../account/user.service';
import { BillCompanions } from '../../attach/bill-companions';
import { ContractListComponent } from '../../attach/contract-list/contract-list.component';
import { ItemLorriesComponent } from '../../attach/item-lorries/item-lorries.component';
import { CommonList } from '../../core/common-list';
import { BillType } from '../../core/enumerations';
import { ports } from '../../core/ports';
import { SystemConfig } from '../../core/system-config';
import { TranslatePipe } from '../../core/translate.pipe';
import { deleteRecord } from '../../framework/delete-record';
import { DetailFrameComponent } from '../../framework/detail-frame/detail-frame.component';
import { FactComponent } from '../../framework/fact/fact.component';
import { FoldBlockComponent } from '../../framework/fold-block/fold-block.component';
import type { FoldButton } from '../../framework/fold-buttons/fold-buttons.component';
import { type ItemLine, productText, sumItems } from '../../framework/item-table/item-line';
import { ItemFootDirective, ItemTableComponent } from '../../framework/item-table/item-table.component';
import { RecordPage } from '../../framework/record-page';
import { ShareBoxComponent } from '../../framework/share-box/share-box.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { openEditor } from '../../framework/open-editor';
import { DateUtil } from '../../utility/date-util';
import { DecimalMath } from '../../utility/decimal-math';
import { piecesOf } from '../../utility/figures';
import { NumPipe } from '../../utility/num.pipe';
import {
  type SalesBillDataInfos,
  type SalesBillItem,
  SalesBillReceiptState,
  SalesBillService,
  SalesBillSubType,
} from '../sales-bill.service';
import { readSalesBill } from '../stored-records';

/**
 * The item is spread first, so the cleaned piece count replaces the raw one. Empty parts of the
 * place are dropped: an origin without a warehouse is shown alone, without a trailing bar.
 */
const toOrdered = (item: SalesBillItem): ItemLine => ({
  ...item,
  UnitNumber: piecesOf(item.UnitNumber),
  name: productText(item.ProductName, item.SpecificationName, item.Length, item.MaterialName),
  place: [item.OriginName, item.PickWarehouseName].filter(Boolean).join(' | '),
});

/**
 * Takes name and place from toOrdered and then puts the audited figures over the ordered ones. The
 * spread has to stay first, or the ordered price, pieces, tons and amount would come back.
 */
const toAudited = (item: SalesBillItem): ItemLine => ({
  ...toOrdered(item),
  Price: item.AuditPrice,
  UnitNumber: piecesOf(item.AuditUnitNumber),
  Quantity: item.AuditQuantity,
  Amount: item.AuditAmount,
});

/**
 * Adds up one column of the raw items, for figures such as ReceiptQuantity that are summed
 * separately from the ordered totals.
 */
const sumOf = (items: readonly SalesBillItem[], column: keyof SalesBillItem) =>
  DecimalMath.sum(items.map((item) => item[column]));

/**
 * Edit pages by kind of bill. A kind that isn't listed gives undefined, and onEditSalesBill then
 * does nothing.
 */
const EDITORS = {
  [SalesBillSubType.Stock]: '/sales-bill/inventory',
  [SalesBillSubType.Direct]: '/sales-bill/addstock',
};

/** What was sold with one bill, what was signed for, and what was weighed. */
@Component({
  selector: 'app-sales-bill-detail',
  imports: [
    ContractListComponent,
    DetailFrameComponent,
    FactComponent,
    FoldBlockComponent,
    ItemFootDirective,
    ItemLorriesComponent,
    ItemTableComponent,
    NumPipe,
    ShareBoxComponent,
    TouchClickDirective,
    TranslatePipe,
  ],
  templateUrl: './sales-bill-detail.component.html',
  styleUrl: './sales-bill-detail.component.css',
})
export class SalesBillDetailComponent extends RecordPage<SalesBillDataInfos> {
  protected readonly heads = '品名/规格/长度/材质/产地/仓库';
  protected readonly toDay = DateUtil.toDay;
  protected readonly toOrdered = toOrdered;
  protected readonly toAudited = toAudited;
  protected readonly companions = new BillCompanions(this, BillType.SalesBill);
  /**
   * Asks the service only for a responsibility above 0; otherwise the text is empty and no request
   * is made.
   */
  protected readonly responsibility = this.loader.alongside(async ({ Responsibility }) =>
    Responsibility > 0 ? SalesBillService.Instance.getResponsibilityText(Responsibility) : '',
  );
  /** Signed for and checked out; none as long as nobody has signed. */
  protected readonly receipts = computed(() => {
    const bill = this.record();
    // Null covers two cases, a bill that isn't loaded yet and one that nobody has signed, so a
    // reader needs only one test.
    if (!bill || bill.ReceiptQuantityStare === SalesBillReceiptState.NotSigned) return null;
    const { UnitNumber, Quantity } = sumItems(bill.Item);
    return [
      { text: '总', pieces: UnitNumber, tons: Quantity },
      { text: '签收', pieces: sumOf(bill.Item, 'ReceiptUnitNumber'), tons: sumOf(bill.Item, 'ReceiptQuantity') },
      { text: '出库', pieces: sumOf(bill.Item, 'CheckOutUnitNumber'), tons: sumOf(bill.Item, 'CheckOutQuantity') },
    ];
  });
  /** The shared record has the lorries with it. */
  protected readonly isShowShare = computed(
    () => SystemConfig.isCanShare && this.record() !== null && this.companions.lorries.record() !== null,
  );

  /**
   * A bill without a seller gets an empty number. That counts as not ready for the dial button,
   * just like a number that is still loading.
   */
  private readonly sellerPhone = this.loader.alongside(async ({ Seller }) =>
    Seller > 0 ? CommonList.Instance.getCurTenantUserPhone(Seller) : '',
  );
  private readonly isAccessEdit = UserService.Instance.getUserAccessUpdateSellBill();
  private readonly shareBox = viewChild.required(ShareBoxComponent);

  /**
   * Texts, conditions and actions that need the bill are functions, because this list is built
   * before any record is loaded. They assert that record() is there, so they may be called only
   * once it is.
   */
  override readonly buttons: readonly FoldButton[] = [
    { text: '报车号', act: () => this.companions.reportLorries(this.record()!.Item) },
    { text: '临调车', act: () => this.openPage('/sales-bill/tcar', this.id) },
    this.companions.lorriesButton,
    this.companions.filesButton,
    {
      text: '签收',
      // The form reads the day of an earlier signature itself. One address keeps what was counted, whoever signs meanwhile.
      act: () => this.openPage('/sales-bill/sign', this.id, ''),
      // An audited bill can't be signed from here any more.
      isShown: () => !this.record()!.IsAudit,
    },
    {
      text: () => this.record()!.SellerName,
      act: () => this.onDial(),
      isShown: () => Boolean(this.record()!.SellerName),
      isReady: () => Boolean(this.sellerPhone.record()),
    },
    { text: '编辑', act: () => this.onEditSalesBill(), isShown: () => this.isAccessEdit },
    { text: '删除', act: () => this.onDeleteSalesBill(), isDanger: true },
  ];

  constructor() {
    super('sbd');
  }

  /** Whoever changed it once more by its old figures would undo the first change. */
  override onBillChanged(): void {
    // The whole record is read again instead of patching the changed fields, so figures, receipts
    // and editor input come from one reading.
    void this.loader.loadAnew();
  }

  protected override toSubject({ SellBillNumber }: SalesBillDataInfos): string {
    return SellBillNumber;
  }

  protected override async loadRecord(): Promise<SalesBillDataInfos> {
    const config = CommonList.Instance.getKVRPSystemConfig();
    // Passed on as a promise and not awaited here, so readSalesBill decides when it needs the
    // answer.
    const isGuided = config.then(({ businessOptions }) => businessOptions['MobileSellBIllIsUsedGuidePrice'] === '1');
    return readSalesBill(this.id, isGuided);
  }

  protected toMinute(date: string): string {
    return DateUtil.toString(date, 'YYYY-MM-DD HH:mm', 'auto');
  }

  protected openOrder(): void {
    this.openPage('/sales-order/detail', this.record()!.SellOrderId);
  }

  protected onShare(): void {
    const bill = this.record()!;
    // An empty short name falls back to the bill number as well, since || skips empty text. Only
    // when both are empty is the sharing refused.
    const title = bill.CustomerShortName || bill.SellBillNumber;
    if (!title) return ui.alert('未能正确获得分享内容');
    // The pipe is used as a plain object, so the shared totals are formatted by the same code as
    // figures in the template.
    const shown = new NumPipe();
    const sums = sumItems(bill.Item);
    const quantity = String(shown.transform(sums.Quantity, 'quantity'));
    // Pairs of a key and its rows, or an empty list without lorries. The trace below keeps the
    // keys but only VehicleNos of each row, so no other field of a lorry row goes into it.
    const lorries = [...(this.companions.lorries.record() ?? [])];
    void this.shareBox().open({
      sharePageType: 'SellBill',
      title,
      description: `公司：${bill.CompanyName ?? ''} 总数量：${quantity}吨`,
      shareLinkUrl: `/sales-bill/detail/${this.id}`,
      shareImg: null,
      shareData: {
        main: {
          ...bill,
          SellerPhone: this.sellerPhone.record(),
          ResponsibilityText: this.responsibility.record(),
        },
        trace: Object.fromEntries(lorries.map(([key, rows]) => [key, rows.map(({ VehicleNos }) => ({ VehicleNos }))])),
        total: {
          amount: shown.transform(sums.Amount, 'amount', 'thousandseparatorfixdigit'),
          unitNumber: shown.transform(sums.UnitNumber, 'unit'),
          quantity,
        },
        kvrpHost: SalesBillService.Instance.getKVRPHost(),
      },
      isPermanent: false,
      limitConfig: null,
      shareScene: 'SESSION',
    });
  }

  private onDial(): void {
    // The number is asserted because the button is ready only with a non-empty one. Where
    // ports.device() gives nothing, the call is skipped silently; the alert appears only when dial
    // reports an error.
    ports.device()?.dial(this.sellerPhone.record()!, () => ui.alert('抱歉，拨号功能发生错误'));
  }

  private onEditSalesBill(): void {
    const bill = this.record()!;
    const editor = EDITORS[bill.Type];
    const { Id: id, SellBillNumber: name } = bill;
    // The loaded bill is handed over along with its id. The key has the name under which the
    // inventory editor looks in appService for the bill to edit.
    if (editor) openEditor(this, { url: `${editor}/edit`, id, name, key: 'salesBillDataInfos', record: bill });
  }

  private onDeleteSalesBill(): void {
    // Taken before the question is asked, so a reload while it is open doesn't change which id,
    // kind and state are sent.
    const { Id, IsDirect, State } = this.record()!;
    deleteRecord(this, {
      question: '确认删除此销售单？',
      send: () => SalesBillService.Instance.deleteSalesBill(Id, IsDirect, State),
    });
  }
}
