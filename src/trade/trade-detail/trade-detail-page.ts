import { computed, Directive, linkedSignal } from '@angular/core';
import { UserService } from '../../account/user.service';
import type { BillCompanions } from '../../attach/bill-companions';
import type { QueryReply } from '../../core/query-envelope';
import { type ErpReply, isLostReply, isSuccess } from '../../core/response';
import { SystemConfig } from '../../core/system-config';
import type { FoldButton } from '../../framework/fold-buttons/fold-buttons.component';
import { LOST } from '../../framework/form-page';
import { LoadFailure, type RecordLoader, rowOf, rowsOf } from '../../framework/record-loader';
import { RecordPage } from '../../framework/record-page';
import { ui } from '../../framework/ui/ui';
import { BILL_CHANGED } from '../../navigation/missions';
import { OneAtATime } from '../../utility/one-at-a-time';
import { Utility } from '../../utility/utility';
import { tellFailure } from '../tell-failure';
import type { TradeListCode } from '../trade-list/trade-lists';
import { type Fact, type OwnBill, toTradeBill, type TradeBill, type TradeItem } from './trade-bill';

/** What the headers of all exchanged bills have. */
export interface TradeHeader {
  ExchangeInvoiceNumber: string;
  IsPurchaseAudit: boolean;
}

/**
 * The detail of a bill that was exchanged with a partner. The four kinds say where they read their header and items, how
 * they name the parties, and what can be done; `app-trade-bill` shows them.
 */
@Directive()
export abstract class TradeDetailPage<
  Header extends TradeHeader,
  Item extends TradeItem = TradeItem,
> extends RecordPage<TradeBill<Header>> {
  /** The list from which the bill comes, and to which back leads in the web variant. */
  protected abstract readonly listCode: TradeListCode;
  abstract readonly companions: BillCompanions<TradeBill<Header>>;
  /** Where the company's own bills behind this one, or made from it, are shown. */
  abstract readonly ownBillPath: string;

  /** A customised build may show the lorries without their tracks. */
  readonly isShowCarTrace: boolean = true;

  readonly facts = computed(() => {
    const bill = this.record();
    return bill ? this.toFacts(bill.header).filter(([, value]) => value) : [];
  });
  /** As saved last, also before the bill is read anew. */
  readonly invoiceNumber = linkedSignal(() => this.record()?.header.ExchangeInvoiceNumber ?? '');
  private readonly invoicing = new OneAtATime();

  protected abstract getTopInfo(): Promise<QueryReply<Header>>;
  protected abstract getDetailData(): Promise<QueryReply<Item>>;
  protected abstract toFacts(header: Header): readonly Fact[];
  abstract toHead(header: Header): { number: string; date: string; auditDate?: string; ownBillId?: number };

  /** The own bill that an item of a received bill has become. */
  protected findOwnBill?(item: Item): OwnBill;

  protected override toSubject({ header }: TradeBill<Header>): string {
    return this.toHead(header).number;
  }

  protected override async loadRecord(): Promise<TradeBill<Header>> {
    if (!/^\d+$/.test(this.id)) throw new LoadFailure('未能正确获得单据编号');
    const [header, items] = await Promise.all([this.getTopInfo(), this.getDetailData()]);
    return toTradeBill(rowOf(header), rowsOf(items), this.findOwnBill);
  }

  override onGoBack(manual = true): boolean {
    if (SystemConfig.publishEnv !== 'h5' || !manual || this.isLeft) return super.onGoBack(manual);
    UserService.Instance.setH5UserTransactionBillType(this.listCode);
    this.goBackTo(`/home/transaction/(${this.listCode}:${this.listCode})`);
    return true;
  }

  openOwnBill(id: number): void {
    this.appService.doInApp(() => this.openPage(this.ownBillPath, id));
  }

  /** A sent bill without the number of the bill behind it can't be asked to do anything. */
  protected ofNumberedBill(buttons: readonly FoldButton[]): readonly FoldButton[] {
    const isNumbered = () => {
      const { BillNumberValue } = this.record()!.header as { BillNumberValue?: unknown };
      return typeof BillNumberValue !== 'string' || BillNumberValue === '';
    };
    return buttons.map((one) => ({ ...one, isShown: () => isNumbered() && (one.isShown?.() ?? true) }));
  }

  protected onReportCarNo(): void {
    const items = this.record()!.items.map((item) => ({ ...item, OirDFShuliang: item.DFShuliang }));
    this.appService.doInApp(() => this.companions.reportLorries(items));
  }

  /** A name that comes after the bill has its row from the beginning, and keeps it. */
  protected nameOf(person: RecordLoader<string>): string {
    return person.record() || (person.record() === '' || person.failure() ? '-' : '..');
  }

  protected announceChange(): void {
    this.appService.announceMission({ commond: BILL_CHANGED });
  }

  /** A colleague may have entered a number since the bill was read: the prompt begins with the one that is stored now. */
  protected askInvoiceNumber(save: (number: string) => Promise<ErpReply>): void {
    this.appService.doInApp(async () => {
      const present = await this.invoicing.run(() => this.readInvoiceNumber());
      if (present === undefined || this.isLeft) return;
      if (typeof present !== 'string') return tellFailure(present.message);
      const enter = (text: string) => {
        const number = text.trim() && text;
        if (number === present) return;
        const send = () => void this.invoicing.run(() => this.saveInvoiceNumber(number, present, save));
        if (number) send();
        else ui.confirm(`确定要删除发票号码【${present}】吗？`, send);
      };
      ui.prompt('请填写发票号码', '', enter, undefined, present);
    });
  }

  /** What is stored now, or the refusal. */
  private async readInvoiceNumber(): Promise<string | { message?: string }> {
    const stored = await ui.busy(this.getTopInfo());
    const [header] = isSuccess(stored) ? stored.data.rows : [];
    if (!header) return { message: stored.message };
    const number = header.ExchangeInvoiceNumber ?? '';
    this.invoiceNumber.set(number);
    return number;
  }

  private async saveInvoiceNumber(
    number: string,
    before: string,
    save: (number: string) => Promise<ErpReply>,
  ): Promise<void> {
    // Another colleague may have been faster while the user typed.
    const present = await this.readInvoiceNumber();
    if (typeof present !== 'string') return this.tell(['保存失败', present.message].filter(Boolean).join('：'));
    if (present !== before && present !== number) {
      const news = `已有人将发票号码改为【${present}】`;
      if (this.isLeft) return this.tell(`保存失败，${news}`);
      if (!(await Utility.confirm(`${news}，确定用您填写的覆盖吗？`))) return;
    }
    const reply = await ui.busy(save(number));
    const isLost = isLostReply(reply);
    if (isSuccess(reply)) {
      this.toast('保存发票号成功');
      this.invoiceNumber.set(number);
    } else {
      this.tell(isLost ? LOST : '保存失败');
    }
    if (isLost || isSuccess(reply)) this.announceChange();
  }
}
