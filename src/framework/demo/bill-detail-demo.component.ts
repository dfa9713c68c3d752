/*
 * Builds a detail screen from a record, a frame and a row of buttons. loadRecord supplies the
 * bill, and the template draws its blocks only once record() has a value. The same items appear in
 * two tables, and the line function given to each decides which quantities it shows. The frame
 * gets the whole component as its page.
 */
import { Component } from '@angular/core';
import { DetailFrameComponent } from '../detail-frame/detail-frame.component';
import { FactComponent } from '../fact/fact.component';
import { ItemFootDirective, ItemTableComponent } from '../item-table/item-table.component';
import type { FoldButton } from '../fold-buttons/fold-buttons.component';
import { FoldBlockComponent } from '../fold-block/fold-block.component';
import { RecordPage } from '../record-page';
import { ui } from '../ui/ui';
import { loadDemoBill, toAudited, toOrdered } from './demo-bill';

/**
 * The text serves as both label and message, so a demo button shows its own name when it is
 * pressed.
 */
const toDemoButton = (text: string): FoldButton => ({ text, act: () => ui.toast(text) });

/** A bill as screens build it. */
@Component({
  selector: 'app-bill-detail-demo',
  imports: [DetailFrameComponent, FactComponent, FoldBlockComponent, ItemFootDirective, ItemTableComponent],
  template: `
    <app-detail-frame heading="单据详情" [page]="this">
      @if (record(); as bill) {
        <section class="block">
          <dl class="facts">
            <div fact="供应商">{{ bill.SupplierName }}</div>
            <div fact="工程">{{ bill.ProjectName }}</div>
            <div fact="备注">{{ bill.Memo }}</div>
          </dl>
        </section>
        <section class="block">
          <app-item-table [items]="bill.items" [line]="toOrdered">
            <div *itemFoot="let item of bill.items">{{ item.VehicleNumber }}</div>
          </app-item-table>
        </section>
        <app-fold-block heading="审单信息" [note]="'审单日期：' + bill.AuditDate">
          <app-item-table isAudited [items]="bill.items" [line]="toAudited" />
        </app-fold-block>
      }
    </app-detail-frame>
  `,
})
export class BillDetailDemoComponent extends RecordPage<ReturnType<typeof loadDemoBill>> {
  /**
   * A template reaches only members of its component, so the imported functions are repeated as
   * fields.
   */
  protected readonly toOrdered = toOrdered;
  protected readonly toAudited = toAudited;
  /**
   * fileCount is declared further down, which works because the badge reads it when called, not
   * while this array is built. The badge is ".." until the count is there; a count of 0 would show
   * as 0, since ?? replaces only null and undefined.
   */
  override readonly buttons: readonly FoldButton[] = [
    ...['报车号', '物流订单', '临调车', '派车信息', '签收', '编辑', '删除'].map(toDemoButton),
    { ...toDemoButton('附件'), badge: () => this.fileCount.record() ?? '..' },
  ];
  private readonly fileCount = this.loader.alongside(async () => 12);

  constructor() {
    super('bill-detail');
  }

  protected override toSubject(): string {
    return this.id;
  }

  protected override async loadRecord() {
    // The id is text here, while the bill wants a number: "18" becomes 18.
    return loadDemoBill(Number(this.id));
  }
}
