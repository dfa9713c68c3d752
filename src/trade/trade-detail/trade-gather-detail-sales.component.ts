/*
 * Shows one received sales bill with the first picture among its signed receipts, and leads
 * through signing, lorry reports and the receipt of goods. The settings of SpecialBizService
 * decide the heading, most buttons and what going back does. Receiving goods is a chain of waits:
 * look for news, verify the user, look for news again, then create the bill. Its steps hand back a
 * text to tell, where an empty one ends the chain silently, and they stop once the page has been
 * left.
 */
import { Component, inject, linkedSignal } from '@angular/core';
import { UserService } from '../../account/user.service';
import { VisionHelper } from '../../account/vision-helper';
import { BillCompanions } from '../../attach/bill-companions';
import type { AttachFile } from '../../attach/file.service';
import { BillType } from '../../core/enumerations';
import { SystemConfig } from '../../core/system-config';
import { FactComponent } from '../../framework/fact/fact.component';
import { FileOpener } from '../../framework/file-opener';
import type { FoldButton } from '../../framework/fold-buttons/fold-buttons.component';
import { SpecialBizService } from '../../framework/special-biz.service';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { DateUtil } from '../../utility/date-util';
import { OneAtATime } from '../../utility/one-at-a-time';
import { ContractSigner } from '../contract-signer';
import { ReceiveGoodsService } from '../receive-goods.service';
import { type ReceivedSalesHeader, type ReceivedSalesItem, TradeBillService } from '../trade-bill.service';
import { type OwnBill, toParties, type TradeBill } from './trade-bill';
import { TradeBillComponent } from './trade-bill.component';
import { TradeDetailPage } from './trade-detail-page';

/**
 * The file is kept beside its address so that a click can ask for a new address. A null path means
 * that none was found, and hasMore that at least one more picture follows.
 */
interface Receipt {
  picture: AttachFile;
  path: string | null;
  hasMore: boolean;
}

/**
 * Case does not matter: "scan.JPG" passes and "scan.pdf" does not. Without the g flag, test()
 * keeps no position between calls, so one shared expression serves for all names.
 */
const PICTURE = /\.(png|jpe?g|bmp|gif|jfif)/i;
const service = TradeBillService.Instance;

/** A sales bill that a partner has sent: the company signs for it, reports its lorries and receives the goods. */
@Component({
  selector: 'app-trade-gather-detail-sales',
  imports: [FactComponent, TouchClickDirective, TradeBillComponent],
  template: `
    <app-trade-bill
      [heading]="heading"
      [page]="this"
      nameHead="对方品名/规格/长度/材质/产地"
      figureHead="对方单价/件数/数量"
    >
      @if (record()?.header?.ReceiptDate; as date) {
        <div fact="签收日期">{{ toDay(date) }}</div>
      }
      @if (receipt.record()?.[0]; as receipt) {
        <section class="block">
          <dl class="facts">
            <div fact="签收单">
              @if (isPictureBroken()) {
                <span class="quiet">该图片无法加载</span>
              } @else {
                <button type="button" class="picture" touchclick (click)="onImgClick(receipt)">
                  <img [src]="receipt.path" alt="签收单" (error)="isPictureBroken.set(true)" />
                </button>
              }
              @if (receipt.hasMore && switches.isEnableAttach) {
                <button type="button" class="more" touchclick (click)="companions.openFiles('1')">更多&gt;&gt;</button>
              }
            </div>
          </dl>
        </section>
      }
    </app-trade-bill>
  `,
  styles: `
    .picture {
      display: inline-block;
      width: 6rem;
      height: 4.5rem;
      vertical-align: bottom;
    }
    img {
      width: 100%;
      height: 100%;
      object-fit: cover;
      border-radius: 6px;
    }
    .more {
      vertical-align: bottom;
      min-height: 44px;
      padding: 0 0.6rem;
      color: var(--accent);
    }
  `,
})
export class TradeGatherDetailSalesComponent extends TradeDetailPage<ReceivedSalesHeader, ReceivedSalesItem> {
  protected readonly toDay = DateUtil.toDay;
  private readonly special = inject(SpecialBizService);
  protected readonly switches = this.special.tradeGatherDetailConfig;
  /**
   * Read once when the page is created. The header request and the button for receiving goods use
   * this same answer, so they agree for as long as the page lives.
   */
  private readonly mayReceiveGoods = UserService.Instance.getUserAccessReceiveGoods();
  override readonly isShowCarTrace = this.switches.isShowCarTrace;
  protected readonly heading = this.special.getTradeGatherDetailSalesName() || '接收销售单详情';
  protected override readonly listCode = 'gather_sales';
  override readonly ownBillPath = '/purchase-bill/detail';
  override readonly companions = new BillCompanions<TradeBill<ReceivedSalesHeader>>(this, BillType.ReceiveSalesBill);

  /** The first signed receipt that is a picture, if there is one; looked for whenever the files are read. */
  protected readonly receipt = this.companions.files.alongside(() => this.getReceiptList());
  /**
   * Starts anew whenever the receipt is read again: true for a null path, false for an address and
   * also when there is no receipt, since undefined is not null. An image that fails to load sets
   * it to true by hand, which holds until the next reading.
   */
  protected readonly isPictureBroken = linkedSignal(() => this.receipt.record()?.[0]?.path === null);

  private readonly signer = new ContractSigner({
    page: this,
    printType: 4,
    getTemplates: () => service.getReceiveSlesSignPrintTemplate(),
    getParties: () => {
      const { TenantName, CustomerName } = this.record()!.header;
      return `${TenantName || '未知接收方'}_${CustomerName || '未知发送方'}`;
    },
    onMade: () => this.announceChange(),
  });
  private readonly receiving = new OneAtATime();

  /**
   * The lorry and file buttons are copies of those of the companions, with isShown replaced by the
   * settings of this page. The copies are made while the field is set, so companions and switches
   * must stand above it.
   */
  override readonly buttons: readonly FoldButton[] = [
    {
      // The strict comparison keeps the plain text while no record is loaded or the flag is
      // missing.
      text: () => (this.record()?.header.IsReceiveGoods === true ? '收料(已收)' : '收料'),
      act: () => this.appService.doInApp(() => void this.onReceiveGoods()),
      isShown: () => this.mayReceiveGoods && this.switches.isShowReceiveGoods,
    },
    {
      text: '报车号',
      act: () => this.onReportCarNo(),
      isShown: () => this.switches.isShowReportCar,
    },
    {
      text: '签约',
      act: () => this.appService.doInApp(() => this.signer.open()),
      isShown: () => this.switches.isShowSign,
    },
    { ...this.companions.lorriesButton, isShown: () => this.isShowCarTrace },
    { ...this.companions.filesButton, isShown: () => this.switches.isEnableAttach },
  ];

  constructor() {
    super('trade-gather-dsales');
  }

  override async reload(isRefresh?: boolean): Promise<void> {
    await super.reload(isRefresh);
    // Comes after the base reload, so that the signer starts from the bill just read. It runs on
    // by itself and does not hold up the caller.
    void this.signer.refresh();
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.signer.destroy();
  }

  override onGoBack(manual?: boolean): boolean {
    // An answer of 1 means that the step back is already dealt with: the base is not asked and the
    // result is true. Any other answer leaves the decision to the base.
    return this.special.onTradeGatherDetailSalesPageBack(this.appService) === 1 || super.onGoBack(manual);
  }

  protected override getTopInfo() {
    return service.getReceiveBillDetailInfo(this.id, this.mayReceiveGoods);
  }

  protected override getDetailData() {
    return service.getReceiveBillDetail(this.id);
  }

  protected override findOwnBill = ({ CGId, CGNumber }: ReceivedSalesItem): OwnBill => ({
    id: CGId,
    oddNumber: CGNumber,
  });

  protected override toFacts(header: ReceivedSalesHeader) {
    return toParties(
      'sales',
      { company: header.TenantName, person: header.UserName },
      { company: header.CustomerName, person: header.ReUserNumber },
      { company: header.CopyTenantNames, person: header.CopyUser },
    );
  }

  override toHead({ DFBillNumber, DFBilledDate, AuditDate }: ReceivedSalesHeader) {
    return { number: DFBillNumber, date: DFBilledDate, auditDate: AuditDate };
  }

  private async getReceiptList(): Promise<Receipt[]> {
    // Pictures are filtered before the first two are taken, so other files do not count. From
    // a.pdf, b.jpg and c.png, b.jpg is shown and hasMore is true; from a.pdf and b.jpg it is
    // false.
    const [picture, second] = this.companions.contracts.receipts().filter(({ FileName }) => PICTURE.test(FileName));
    if (!picture) return [];
    const path = await this.companions.contracts.getFilePath(picture);
    // A list of one or none, as the template and isPictureBroken read the entry at index 0.
    return [{ picture, path, hasMore: second !== undefined }];
  }

  /** An address holds for some minutes only, so the picture gets a new one. */
  protected async onImgClick({ picture }: Receipt): Promise<void> {
    const path = await ui.busy(this.companions.contracts.getFilePath(picture));
    // The user may have left during the request; then neither a message nor a file should open
    // over another page.
    if (this.isLeft) return;
    if (!path) return ui.alert('该图片未正确设置地址');
    const options = { ifExistsThenDel: true, openWithDefault: true, isEnableMSOfficeViewer: true };
    FileOpener.openFile(path, picture.FileName, options, undefined, () => ui.alert('未能正确加载此图片'));
  }

  private async onReceiveGoods(): Promise<void> {
    const failure = await this.receiving.run(() => this.receiveGoods());
    // An empty text stands for success, for a refusal that was already shown and for a page that
    // was left, so nothing is told.
    if (failure) this.tell(failure);
  }

  /** The seller may change the bill until the goods are received, also while a code is on its way. */
  private async receiveGoods(): Promise<string> {
    const news = await this.findNews();
    // When only the page was left, news is empty and the chain ends without a message.
    if (news || this.isLeft) return news;
    const result = await this.verifyReceipt();
    // Three outcomes end here: false was already dealt with and becomes an empty text, a text is
    // passed on as the reason, and an empty text is replaced by the general message. Only true
    // goes on.
    if (result !== true) return result === false ? '' : result || '收料过程发生异常，无法创建收料单';
    const lateNews = await this.findNews();
    if (lateNews || this.isLeft) return lateNews;
    const goods = { Id: Number(this.id), TenantName: this.record()!.header.TenantName };
    // The change is announced from the callback and not after the await, so it depends on the
    // service reporting back.
    await ReceiveGoodsService.Instance.createReceiveGoodBill(this, goods, () => this.announceChange());
    return '';
  }

  /** A face that was just checked needs no further question. */
  private async verifyReceipt(): Promise<boolean | string> {
    // Stays true when face checks are switched off, so that the question is still asked.
    let isConfirmNeeded = true;
    if (SystemConfig.isEnableFaceVerify) {
      const face = await new VisionHelper(this.appService).checkBioassayIsValid('收料', this);
      // Ends without a toast, unlike the other failures below.
      if (face === 'notcertify' || this.isLeft) return false;
      if (face !== 'valid' && face !== true) {
        ui.toast('核实身份失败，无法进行收料');
        return false;
      }
      // Two answers get this far: "valid" still needs the question, while true stands for the
      // check just made and skips it.
      isConfirmNeeded = face === 'valid';
    }
    return ReceiveGoodsService.Instance.verify(this, this.record()!.header, isConfirmNeeded);
  }
}
