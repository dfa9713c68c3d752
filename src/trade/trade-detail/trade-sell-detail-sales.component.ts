/*
 * Shows one sent sales bill, with SpecialBizService deciding its heading, its buttons, the way
 * back and whether the own bill can be reached. The page reads header and rows by its own id, but
 * files are found by BillNumberValue. The header gives the seller only as a number, so the name is
 * looked up among the users of the company once the header is known, and toFacts puts it in.
 */
import { Component, inject } from '@angular/core';
import { BillCompanions } from '../../attach/bill-companions';
import { CommonList } from '../../core/common-list';
import { BillType } from '../../core/enumerations';
import type { FoldButton } from '../../framework/fold-buttons/fold-buttons.component';
import { rowsOf } from '../../framework/record-loader';
import { SpecialBizService } from '../../framework/special-biz.service';
import { type SentSalesHeader, TradeBillService } from '../trade-bill.service';
import { type Fact, toParties, type TradeBill } from './trade-bill';
import { TradeBillComponent } from './trade-bill.component';
import { TradeDetailPage } from './trade-detail-page';

const service = TradeBillService.Instance;

/** A sales bill as the company has sent it to the customer. Its lorries and files are those of the own bill. */
@Component({
  selector: 'app-trade-sell-detail-sales',
  imports: [TradeBillComponent],
  template: '<app-trade-bill [heading]="heading" [page]="this" />',
})
export class TradeSellDetailSalesComponent extends TradeDetailPage<SentSalesHeader> {
  private readonly special = inject(SpecialBizService);
  /**
   * Must come after special and before the fields that read it, because fields are set from top to
   * bottom.
   */
  private readonly switches = this.special.tradeSellDetailConfig;
  override readonly isShowCarTrace = this.switches.isShowCarTrace;
  protected readonly heading = this.special.getTradeSellDetailSalesName() || '已发送销售单详情';
  protected override readonly listCode = 'sell_sales';
  override readonly ownBillPath = '/sales-bill/detail';
  override readonly companions = new BillCompanions<TradeBill<SentSalesHeader>>(this, BillType.SendSalesBill, {
    getBillId: ({ header }) => header.BillNumberValue,
  });
  /**
   * Needs the header for its Seller, hence the callback that takes the record instead of a request
   * by id.
   */
  private readonly seller = this.loader.alongside(({ header }) => this.matchingSalesman(header.Seller));

  override readonly buttons: readonly FoldButton[] = this.ofNumberedBill([
    { text: '报发票号', act: () => this.onSetInvoiceNo(), isShown: () => this.switches.isShowSetInvoiceNo },
    { ...this.companions.lorriesButton, isShown: () => this.isShowCarTrace },
    { ...this.companions.filesButton, isShown: () => this.switches.isEnableAttach },
  ]);

  constructor() {
    super('tsd');
  }

  override onGoBack(manual?: boolean): boolean {
    // The base is asked only if the answer is not 1; with 1 the step back counts as done.
    return this.special.onTradeSellDetailPageBack(this.appService) === 1 || super.onGoBack(manual);
  }

  protected override getTopInfo() {
    return service.getSentBillListDetailInfo(this.id);
  }

  protected override getDetailData() {
    return service.getSentBillListDetail(this.id);
  }

  protected override toFacts(header: SentSalesHeader): readonly Fact[] {
    const parties = toParties(
      'sales',
      { company: header.TenantName, person: this.nameOf(this.seller) },
      { company: header.CustomerName, person: header.ReUserName },
      { company: header.CopyTenantNames, person: header.CopyUserName },
    );
    // Customer and copied companies appear again under labels of their own, in addition to their
    // place among the parties.
    return [...parties, ['发送客户', header.CustomerName], ['抄送', header.CopyTenantNames]];
  }

  override toHead({ BillNumber, BilledDate, AuditDate, BillNumberValue }: SentSalesHeader) {
    // With the setting off, ownBillId is undefined even if the bill has one; with it on, a
    // BillNumberValue of 57 is passed on as 57.
    const ownBillId = this.switches.isCanGotoSellDetail ? BillNumberValue : undefined;
    return { number: BillNumber, date: BilledDate, auditDate: AuditDate, ownBillId };
  }

  private async matchingSalesman(seller: number): Promise<string> {
    const users = rowsOf(await CommonList.Instance.getTenantAllUserPickerDataSource());
    // The comparison is strict, so the seller is made a number first: "12" finds the user whose
    // UNID is 12. Without a match, or without a TrueName, the name is empty.
    return users.find(({ UNID }) => UNID === Number(seller))?.TrueName ?? '';
  }

  private onSetInvoiceNo(): void {
    this.askInvoiceNumber((number) => service.savenvoiceToSendSales(Number(this.id), number));
  }
}
