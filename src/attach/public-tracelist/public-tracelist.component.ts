/*
 * Loads the lorry reports of the bill that three route parameters name, and gives the template the
 * groups that `groupTraces` makes of them. The base class gets the record through `loadRecord`,
 * and news of a changed bill is passed to its `onBillChanged`.
 */
import { Component } from '@angular/core';
import { DetailFrameComponent } from '../../framework/detail-frame/detail-frame.component';
import { GoodsNameComponent } from '../../framework/goods-name/goods-name.component';
import { productText } from '../../framework/item-table/item-line';
import { RecordPage } from '../../framework/record-page';
import { TelephoneComponent } from '../../framework/telephone/telephone.component';
import { BILL_CHANGED } from '../../navigation/missions';
import { CarTraceDataProvider } from '../car-trace-data-provider';
import type { CarTraceRow } from '../car-trace.service';
import { groupTraces, type TraceListGroup } from './trace-groups';

/** All lorries that were reported for a bill, with their drivers and what they carry. */
@Component({
  selector: 'app-public-tracelist',
  imports: [DetailFrameComponent, GoodsNameComponent, TelephoneComponent],
  templateUrl: './public-tracelist.component.html',
  styleUrl: './public-tracelist.component.css',
})
export class PublicTraceListComponent extends RecordPage<TraceListGroup[]> {
  protected readonly productText = productText;
  private readonly traceDataProvider = new CarTraceDataProvider();

  constructor() {
    super('p-tracelist');
    this.onMission(BILL_CHANGED, () => this.onBillChanged());
  }

  protected override toSubject(): string {
    return '';
  }

  protected override async loadRecord(): Promise<TraceListGroup[] | null> {
    const [type, billId, exchangeBillId] = ['type', 'billid', 'exchangbillid'].map((name) =>
      Number(this.getRouteParam(name)),
    );
    // Without a usable type there is nothing to ask for: the page gets an empty list, not the null
    // of a failed load.
    if (!(type > 0)) return [];
    this.traceDataProvider.setParams(type, billId, exchangeBillId);
    const rows = await this.traceDataProvider.getListData();
    // An empty array is truthy and is grouped to an empty list; null goes on unchanged.
    return rows && groupTraces(rows);
  }

  protected placeOf({ Origin, Warehouse }: CarTraceRow): string {
    // An empty part takes its separator with it: an origin without a warehouse stands alone,
    // without " | ".
    return [Origin, Warehouse].filter(Boolean).join(' | ');
  }
}
