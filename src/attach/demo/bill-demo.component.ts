/*
 * Shows a bill's contracts, files and lorries from nothing but the type and id in the route. One
 * `BillCompanions` object is shared by the buttons, the contract list and the lorry lists. The
 * bill itself is never read: `loadRecord` derives the item keys from the car traces, and the
 * template gives each key to its own lorry list.
 */
import { Component } from '@angular/core';
import { BillType } from '../../core/enumerations';
import { DetailFrameComponent } from '../../framework/detail-frame/detail-frame.component';
import { FactComponent } from '../../framework/fact/fact.component';
import { RecordPage } from '../../framework/record-page';
import { BillCompanions } from '../bill-companions';
import { CarTraceService } from '../car-trace.service';
import { ContractListComponent } from '../contract-list/contract-list.component';
import { ItemLorriesComponent } from '../item-lorries/item-lorries.component';

/** The companions of any bill, as its detail shows them. */
@Component({
  selector: 'app-bill-companions-demo',
  imports: [ContractListComponent, DetailFrameComponent, FactComponent, ItemLorriesComponent],
  template: `
    <app-detail-frame heading="单据资料" [page]="this">
      @if (record(); as bill) {
        <section class="block">
          <dl class="facts">
            <div fact="单据类型">{{ companions.type }}</div>
            <div fact="签约合同"><app-contract-list [of]="companions" /></div>
          </dl>
        </section>
        <section class="block">
          @for (item of bill.items; track item) {
            <p>{{ item }}</p>
            <app-item-lorries [of]="companions" [key]="item" />
          }
        </section>
      }
    </app-detail-frame>
  `,
})
export class BillCompanionsDemoComponent extends RecordPage<{ items: string[] }> {
  protected readonly companions = new BillCompanions(this, Number(this.getRouteParam('type')));
  /**
   * Field initialisers run in the order they are written, so `companions` has to stay above this
   * one.
   */
  override readonly buttons = [
    this.companions.lorriesButton,
    this.companions.filesButton,
    { text: '更多>>', act: () => this.companions.openFiles('1') },
  ];

  constructor() {
    super('companions-demo');
  }

  /** The items are known by their lorries alone. */
  protected override async loadRecord() {
    const id = Number(this.id);
    const rows = await CarTraceService.Instance.getCarTraceList(this.companions.type, id, id);
    // For a purchase bill, SN 5 with TN 2 gives "5_2"; for any other type the same row gives "5".
    const keyOf = ({ SN, TN }: { SN?: unknown; TN?: unknown }) =>
      this.companions.type === BillType.PurchaseBill ? `${SN}_${TN}` : String(SN);
    // Several lorries of one item collapse into one key, in order of first appearance. Unread rows
    // give an empty list, not a failure.
    return { items: [...new Set((rows ?? []).map(keyOf))] };
  }
}
