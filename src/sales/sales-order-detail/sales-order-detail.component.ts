/*
 * Shows one sales order with its items and leads on to what can be done with it: stock sales,
 * copying, editing, deleting, and the lists of its purchase and sales bills. The loaded record
 * feeds the template, the sums and the buttons alike. Editors receive the whole order through a
 * shared key, while the bill lists receive only its number. Copying saves a new order straight
 * from the record, reads it back and opens it in the editor. Changes are announced as missions,
 * and the page reloads on those that come from elsewhere.
 */
import { Component, computed } from '@angular/core';
import { TranslatePipe } from '../../core/translate.pipe';
import { isLostReply, isSuccess } from '../../core/response';
import { deleteRecord } from '../../framework/delete-record';
import { DetailFrameComponent } from '../../framework/detail-frame/detail-frame.component';
import { FactComponent } from '../../framework/fact/fact.component';
import type { FoldButton } from '../../framework/fold-buttons/fold-buttons.component';
import { LOST } from '../../framework/form-page';
import { type ItemLine, productText } from '../../framework/item-table/item-line';
import { ItemTableComponent } from '../../framework/item-table/item-table.component';
import { LoadFailure, UNREADABLE } from '../../framework/record-loader';
import { RecordPage } from '../../framework/record-page';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { BILL_CHANGED } from '../../navigation/missions';
import { openEditor } from '../../framework/open-editor';
import { DateUtil } from '../../utility/date-util';
import { DecimalMath } from '../../utility/decimal-math';
import { NumPipe } from '../../utility/num.pipe';
import { OneAtATime } from '../../utility/one-at-a-time';
import { type SalesOrderDataInfos, type SalesOrderItem, SalesOrderService } from '../sales-order.service';
import { CLOSED, originsOf, toOrderContent } from '../order-content';
import { readSalesOrder } from '../stored-records';

/**
 * Orders in these states offer no sale out of the stock.
 */
const NOT_YET_APPROVED = [1, 2];
/**
 * Used both for editing this order and for opening a fresh copy.
 */
const EDITOR = '/sales-order/addorder/edit';

/**
 * The item's own members are kept beside the composed name and place, so the table can still read
 * its figures.
 */
const toOrdered = (item: SalesOrderItem): ItemLine => ({
  ...item,
  name: productText(item.ProductName, item.SpecificationName, item.Length, item.MaterialName),
  place: item.OriginName,
});

/**
 * Put before the copy question after a lost answer, because copying again could create a second
 * order.
 */
const PERHAPS_COPIED = '上次复制没有收到答复，新的销售订单可能已经生成，请先到列表中核对。';

/** What one customer has ordered, and what was bought and sold for it. */
@Component({
  selector: 'app-sales-order-detail',
  imports: [DetailFrameComponent, FactComponent, ItemTableComponent, NumPipe, TouchClickDirective, TranslatePipe],
  template: `
    <app-detail-frame heading="销售订单详情" [page]="this">
      @if (record(); as order) {
        <section class="block">
          <dl class="facts">
            <div fact="客户">{{ order.CustomerName }}</div>
            <div fact="公司">{{ order.CompanyName }}</div>
            <div fact="工程">{{ order.ProjectName }}</div>
            <div [fact]="'业务组' | translate">{{ order.TeamName }}</div>
            <div [fact]="'销售业务员' | translate">{{ order.SellerName }}</div>
            <div fact="已采">
              @if (purchased(); as tons) {
                <button type="button" touchclick (click)="openPurchaseBills()">{{ tons | num: 'quantity' }}</button>
              }
            </div>
            <div fact="已销">
              @if (sold(); as tons) {
                <button type="button" touchclick (click)="openSalesBills()">{{ tons | num: 'quantity' }}</button>
              }
            </div>
            <div fact="业务模式">{{ order.ProjectModeText }}</div>
            <div fact="负责人">{{ order.UserName }}</div>
            <div fact="计划日期">{{ toDay(order.PlanDate) }}</div>
            @if (order.Memo) {
              <div fact="备注">{{ order.Memo }}</div>
            }
          </dl>
        </section>
        <section class="block">
          <header class="card-header">
            <span>{{ order.OrderNumber }}</span>
            <time class="quiet">{{ toDay(order.SellDate) }}</time>
          </header>
          <app-item-table [items]="order.Item" [line]="toOrdered" />
        </section>
      }
    </app-detail-frame>
  `,
})
export class SalesOrderDetailComponent extends RecordPage<SalesOrderDataInfos> {
  protected readonly toDay = DateUtil.toDay;
  protected readonly toOrdered = toOrdered;
  /**
   * A sum of 0 is falsy, so the template then shows no button and there is no way into an empty
   * list.
   */
  protected readonly purchased = computed(() => this.sum('TotalPurchasedQty'));
  protected readonly sold = computed(() => this.sum('TotalSaleQty'));
  private readonly copying = new OneAtATime();
  /**
   * Set by a lost answer and cleared only by a later success.
   */
  private isPerhapsCopied = false;
  private isAnnouncing = false;

  /**
   * The conditions are functions, so they follow the record as it changes. They read it without a
   * null check and may run only once it is loaded. Copying and deleting stay available for a
   * closed order.
   */
  override readonly buttons: readonly FoldButton[] = [
    {
      text: '新增库存销售',
      act: () => this.addInventorySales(),
      isShown: () => !this.isClosed() && !NOT_YET_APPROVED.includes(this.record()!.State),
    },
    { text: '复制', act: () => this.onCopyOrder() },
    { text: '编辑', act: () => this.onEditOrder(), isShown: () => !this.isClosed() },
    { text: '删除', act: () => this.onDeleteOrder(), isDanger: true },
  ];

  constructor() {
    super('sod');
    // A sale changes what was sold for it, a copy changes nothing.
    this.onMission(BILL_CHANGED, () => {
      // The flag can only hold back the reload if the mission is delivered within the
      // announceMission call, since copyOrder resets it right afterwards.
      if (!this.isAnnouncing) void this.loader.loadAnew();
    });
  }

  protected override toSubject({ OrderNumber }: SalesOrderDataInfos): string {
    return OrderNumber;
  }

  protected override loadRecord(): Promise<SalesOrderDataInfos> {
    return readSalesOrder(this.id);
  }

  /** A new list takes the number from the shared key, a kept one hears the mission. */
  protected openSalesBills(): void {
    const { OrderNumber } = this.record()!;
    // The key has to be set before the page opens, because a newly created list reads it while
    // starting.
    this.appService.salesOrderNumber = OrderNumber;
    this.openPage('/sales-bill');
    this.appService.announceMission({ commond: '_SearchSalesBillNumber', data: OrderNumber });
  }

  protected openPurchaseBills(): void {
    const { OrderNumber } = this.record()!;
    // Purchases have their own key and mission name, so the number meant for one list doesn't
    // narrow the other.
    this.appService.salesOrderNumberPurchase = OrderNumber;
    this.openPage('/purchase-bill');
    this.appService.announceMission({ commond: '_SearchPurchaseBillNumber', data: OrderNumber });
  }

  private sum(name: 'TotalPurchasedQty' | 'TotalSaleQty'): number {
    // Before the record is loaded the sum runs over an empty list. Afterwards items with 2.5 and
    // 1.5 tons give 4.
    return DecimalMath.sum((this.record()?.Item ?? []).map((item) => item[name]));
  }

  private isClosed(): boolean {
    return this.record()!.TrdingOrderState === CLOSED;
  }

  /** Without its items nothing can be made of an order. */
  private readWhole(): SalesOrderDataInfos | null {
    // Callers stop on null; the user has been told by then and needs no second message.
    const order = this.record()!;
    if (order.Item.length > 0) return order;
    ui.toast(UNREADABLE);
    return null;
  }

  private addInventorySales(): void {
    const order = this.readWhole();
    if (order) this.openEditor('/sales-bill/inventory/salesOrder', order);
  }

  private onEditOrder(): void {
    const order = this.readWhole();
    if (order) this.openEditor(EDITOR, order);
  }

  private openEditor(url: string, record: SalesOrderDataInfos, isReplacing = false): void {
    const { Id: id, OrderNumber: name } = record;
    // Without `this.` the name means the imported function, not this method, so it doesn't call
    // itself. The key names the member of the app service from which the order editor finds its
    // record.
    openEditor(this, { url, id, name, key: 'salesOrderDataInfos', record, isReplacing });
  }

  private onCopyOrder(): void {
    // Only the check matters here. copyOrder takes the record anew, as it may have been reloaded
    // while the question was open.
    if (!this.readWhole()) return;
    ui.modal({
      text: `${this.isPerhapsCopied ? PERHAPS_COPIED : ''}是否基于本销售订单内容新建一个销售订单？`,
      buttons: [
        { text: '否' },
        { text: '是', bold: true, onClick: () => void this.copying.run(() => this.copyOrder()) },
      ],
    });
  }

  private async copyOrder(): Promise<void> {
    // Any news about the order is told and ends the copying before something is sent.
    const news = await this.findNews();
    if (news) return this.tell(news);
    const order = this.record()!;
    const { CustomerId, ProjectId, CompanyId, TeamId, Seller, PlanDate, ProjectMode, Responsible } = order;
    // The copy is dated today but keeps the planned date. Memo and contact aren't in the header
    // and so aren't sent.
    const SellDate = DateUtil.todayDate();
    const header = { CustomerId, ProjectId, SellDate, CompanyId, TeamId, Seller, PlanDate, ProjectMode, Responsible };
    // Stored origins are one text, but saving needs a list: "3,7" becomes the ids 3 and 7.
    const items = order.Item.map((item) => ({ ...item, Origin: originsOf(item.Origin) }));
    // The submit argument is left at its default, so a copy is saved without being submitted.
    const reply = await ui.busy(SalesOrderService.Instance.addNewSellOrder(toOrderContent(items, header)));
    // A refused copy leaves the flag as it was. If the first try was lost and the second refused,
    // the first may still have created an order, so the warning has to stay.
    if (isLostReply(reply) || isSuccess(reply)) this.isPerhapsCopied = isLostReply(reply);
    if (isLostReply(reply)) this.tell(LOST);
    else if (!isSuccess(reply)) this.toast('复制失败！');
    else await ui.busy(this.openCopy(reply.data.Id));
    // Announced after a failed or lost answer too, since a lost one may have created an order that
    // lists should show. The flag keeps this page from reloading for its own message.
    this.isAnnouncing = true;
    this.appService.announceMission({ commond: BILL_CHANGED });
    this.isAnnouncing = false;
  }

  /** The editor gets what has just been read of the new order; this screen is passed through. */
  private async openCopy(id: number): Promise<void> {
    try {
      const order = await readSalesOrder(id);
      // Once the user has left, opening the editor would pull him away from where he is, so he
      // only gets the new number.
      if (this.isLeft) return this.toast(`已复制为${order.OrderNumber}`);
      // A closed order can't be edited, so the page goes back instead of opening the editor.
      if (order.TrdingOrderState === CLOSED) return void this.onGoBack();
      this.openEditor(EDITOR, order, true);
    } catch (error) {
      // Only a failed reading is turned into a message, which also says that the copy itself
      // succeeded. Other errors are passed on.
      if (!(error instanceof LoadFailure)) throw error;
      this.tell(`复制成功，但${error.message || UNREADABLE}`);
    }
  }

  private onDeleteOrder(): void {
    // Taken before the question is asked, so the request concerns the order that was shown at that
    // moment even if the record is reloaded meanwhile.
    const { Id } = this.record()!;
    deleteRecord(this, {
      question: '确认删除此销售订单？',
      send: () => SalesOrderService.Instance.delSellOrder(Id),
    });
  }
}
