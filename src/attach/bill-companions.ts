import { computed, DestroyRef, inject, type Signal } from '@angular/core';
import { BillType } from '../core/enumerations';
import type { FoldButton } from '../framework/fold-buttons/fold-buttons.component';
import type { RecordLoader } from '../framework/record-loader';
import type { AppService } from '../navigation/app.service';
import { BILL_CHANGED } from '../navigation/missions';
import { AttachDataSource } from './attach-data-source';
import { CarTraceDataProvider, type CarTraceMap } from './car-trace-data-provider';
import { type CarTraceRow, lorryIdsOf } from './car-trace.service';
import type { AttachFile } from './file.service';
import { SignContract } from './sign-contract';

interface BillOptions<Bill> {
  /** A sent bill goes by the id of the company's own bill behind it, not by that of the route. */
  getBillId?: (bill: Bill) => number;
  /** For a kind whose lorries go by other ids than its files. */
  getLorryIds?: (bill: Bill) => [billId: number, exchangeBillId: number];
}

/** The part of a `RecordPage` that is needed here. */
interface BillPage<Bill> {
  readonly id: string;
  readonly record: Signal<Bill | null>;
  readonly loader: RecordLoader<Bill>;
  readonly appService: AppService;
  onBillChanged(): void;
  openPage(path: string, ...values: unknown[]): void;
}

/**
 * What every bill detail shows beside the bill: its contracts, its files and the lorries under way. They are read after
 * each load of the bill. Made in a field of the screen.
 *
 *     protected readonly companions = new BillCompanions(this, BillType.PurchaseBill);
 *     override readonly buttons = [this.companions.lorriesButton, this.companions.filesButton];
 *
 *     <div fact="签约合同"><app-contract-list [of]="companions" /></div>
 *     <app-item-lorries *itemFoot="let item of bill.items" [of]="companions" [key]="item.SN" />
 */
export class BillCompanions<Bill extends object = object> {
  readonly files: RecordLoader<AttachFile[]>;
  /** By the item that they carry. */
  readonly lorries: RecordLoader<CarTraceMap>;
  readonly contracts: SignContract;
  readonly hasLorries = computed(() => this.lorries.failure() !== '' || Number(this.lorries.record()?.size) > 0);

  /** Also for lorries that could not be read: its screen says so, and asks again. */
  readonly lorriesButton: FoldButton = {
    text: '派车信息',
    act: () => this.openLorries(),
    isReady: () => this.hasLorries(),
  };
  readonly filesButton: FoldButton = {
    text: '附件',
    act: () => this.openFiles(),
    badge: () => this.files.record()?.length ?? (this.files.failure() ? '-' : '..'),
  };

  constructor(
    private readonly page: BillPage<Bill>,
    readonly type: BillType,
    private readonly options: BillOptions<Bill> = {},
  ) {
    const { loader } = page;
    this.files = loader.alongside(async () => {
      const list = await new AttachDataSource(type, this.billId).getListDataSource();
      return list?.failed ? null : (list?.files ?? []);
    });
    const contracts = new SignContract(type, () => this.billId, this.files.record);
    this.contracts = contracts;
    loader.alongside(() => contracts.eSignContracts.load());
    this.lorries = loader.alongside(async () => {
      const provider = new CarTraceDataProvider();
      provider.setParams(type, ...this.getLorryIds());
      const rows = await provider.getListData();
      return rows && (indexLorries(provider, type, rows) ?? new Map());
    });
    const { key } = page.appService.subscribeMission(({ commond }) => {
      if (commond === BILL_CHANGED) page.onBillChanged();
    });
    inject(DestroyRef).onDestroy(() => page.appService.removeSubscribeByKey(key));
  }

  private get billId(): number {
    const bill = this.page.record();
    return (bill && this.options.getBillId?.(bill)) || Number(this.page.id);
  }

  private getLorryIds(): [billId: number, exchangeBillId: number] {
    const bill = this.page.record();
    return (bill && this.options.getLorryIds?.(bill)) ?? lorryIdsOf(this.type, this.billId);
  }

  /** Opens the bill's files, with a code those of one type: "1" for the signed receipts behind 更多>>. */
  openFiles(source = ''): void {
    this.page.appService.doInApp(() => {
      this.page.appService.setTempShareData(source, 'attachFileType');
      this.page.openPage('/attach', this.type, this.billId);
    });
  }

  /** Opens the report of the bill's lorries. Several may be open, and each finds its own items after a reload too. */
  reportLorries(items: readonly object[]): void {
    const { appService, id } = this.page;
    appService.setTempShareData(items, `reportItems/${this.type}/${id}`);
    this.page.openPage('/reportcarnov2', this.type, id);
  }

  openLorries(): void {
    const ids = this.getLorryIds().map((id) => id || '');
    this.page.appService.doInApp(() => this.page.openPage('/tracelist', this.type, ...ids));
  }

  /** The track of one lorry of a row. */
  openLorry(row: CarTraceRow, vehicleNo: string, position: number): void {
    this.page.appService.doInApp(() => {
      const info = new CarTraceDataProvider().getTraceInfo(row, vehicleNo, position);
      this.page.appService.setTempShareData(info);
      this.page.openPage('/tracedetail', this.type, info.VehicleNo, info.BeginTime, info.EndTime);
    });
  }
}

/** A purchase is found by both numbers of its items, a sale by either of two. */
function indexLorries(provider: CarTraceDataProvider, type: BillType, rows: CarTraceRow[]): CarTraceMap | null {
  if (type === BillType.SalesBill) return provider.newTraceDataToMap(rows, ['BillItemId', 'SN']);
  if (type !== BillType.PurchaseBill) return provider.traceDataToMap(rows, 'SN');
  // A purchase whose lorries are still unknown has nothing to show of them.
  const known = rows.filter((row) => row.VehicleNos.some((plate) => plate.trim()));
  return provider.traceDataToMap(known, 'SN', 'TN');
}
