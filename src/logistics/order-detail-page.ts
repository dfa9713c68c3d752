import { computed, DestroyRef, Directive, inject, viewChild } from '@angular/core';
import { NavigationEnd } from '@angular/router';
import type { BillCompanions } from '../attach/bill-companions';
import { SystemConfig } from '../core/system-config';
import type { FoldButton } from '../framework/fold-buttons/fold-buttons.component';
import { RecordPage } from '../framework/record-page';
import { ShareBoxComponent } from '../framework/share-box/share-box.component';
import { ui } from '../framework/ui/ui';
import { DateUtil } from '../utility/date-util';
import { NumPipe } from '../utility/num.pipe';
import type { OrderTotal } from './order-items/order-items.component';

/** Announced after an order was signed for. */
export const ORDER_SIGNED = 'logisticsordersigned';

interface SharedOrder {
  sharePageType: 'LogisticsOrder' | 'TransportOrder';
  title: string;
  description: string;
  path: string;
  /** What goes with the order: the address of its service. */
  host: Record<string, string>;
}

/**
 * What shipper orders and fleet orders have in common: items, totals, lorries and files, the way to the report and to the
 * signature, and a link for others.
 */
@Directive()
export abstract class OrderDetailPage<Top extends object, Item extends object> extends RecordPage<{
  top: Top;
  items: Item[];
}> {
  protected abstract readonly companions: BillCompanions<{ top: Top; items: Item[] }>;
  protected readonly totals = computed(() => (this.record() ? this.sumUp(this.record()!.items) : []));
  private readonly ended = inject(DestroyRef);
  private readonly shareBox = viewChild(ShareBoxComponent);

  protected readonly reportButton: FoldButton = { text: '报车号', act: () => this.onReportCarNo() };

  constructor(pageName: string) {
    super(pageName);
    for (const commond of ['reportcarchange', ORDER_SIGNED]) this.onMission(commond, () => void this.readAnew());
  }

  /**
   * After a report or a signature. Whoever comes back would take the old figures for the new ones, so a load that fails
   * is tried once more when the order is seen.
   */
  private async readAnew(): Promise<void> {
    if ((await this.loader.load()) || !this.loader.failure()) return;
    if (!this.isLeft) return this.reload();
    const shown = this.router.events.subscribe((event) => {
      if (!(event instanceof NavigationEnd) || !this.el.nativeElement.isConnected) return;
      shown.unsubscribe();
      setTimeout(() => void this.reload());
    });
    this.ended.onDestroy(() => shown.unsubscribe());
  }

  /** The names under which the totals are shared. */
  protected abstract readonly totalNames: readonly string[];
  protected abstract sumUp(items: readonly Item[]): OrderTotal[];
  protected abstract describe(order: { top: Top; items: Item[] }): SharedOrder;

  protected get isShareable(): boolean {
    return SystemConfig.companyCode === 'all';
  }

  protected toDay(date: string | null): string {
    return DateUtil.toString(date, 'YYYY-MM-DD', 'auto');
  }

  protected onShare(): void {
    const order = this.record();
    if (!order) return;
    const { title, path, host, ...info } = this.describe(order);
    if (!title) return ui.alert('未能正确获得分享内容');
    const toText = new NumPipe();
    const total = Object.fromEntries(
      this.totals().map(({ value, kind }, index) => [this.totalNames[index], String(toText.transform(value, kind))]),
    );
    void this.shareBox()?.open({
      ...info,
      title,
      shareLinkUrl: `${path}${this.id}`,
      shareImg: null,
      shareData: { main: { topInfo: order.top, detailList: order.items }, total, ...host },
      isPermanent: false,
      limitConfig: null,
      shareScene: 'SESSION',
      isNotNeedTempShareLinkUrl: false,
    });
  }

  /** The report reads the items from the shared record. */
  private onReportCarNo(): void {
    this.appService.setTempShareData(this.record()!.items);
    this.openPage('/reportcarnov2', this.companions.type, this.id);
  }
}
