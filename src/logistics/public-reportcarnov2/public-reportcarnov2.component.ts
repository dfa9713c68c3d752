import { Component, Directive, ElementRef, afterNextRender, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd } from '@angular/router';
import type { BillType } from '../../core/enumerations';
import { type ErpReply, isFailedReply } from '../../core/response';
import { FormFrameComponent } from '../../framework/form-frame/form-frame.component';
import { FormPage } from '../../framework/form-page';
import { productText } from '../../framework/item-table/item-line';
import { makeDateField } from '../../framework/ui/calendar';
import { ui } from '../../framework/ui/ui';
import { openEditor } from '../../framework/open-editor';
import { BILL_CHANGED } from '../../navigation/missions';
import { CheckedItemsComponent, type CheckedLine } from '../checked-items/checked-items.component';
import {
  ADD_CAR_INFO,
  type CarNoInfoEditData,
  type CarNoInfoResult,
  UPDATE_CAR_INFO,
} from '../report-car-no/car-no-info';
import {
  type CarNoReport,
  createOperInstance,
  readReportItems,
  type ReportCarNoItem,
  type ReportPage,
} from '../report-car-no/report-car-no-oper';
import { mayReplacePlates } from '../report-car-no/replaced-plates';

/** An input that takes a day with its time from the calendar, and is never empty. */
@Directive({ selector: 'input[timeInput]' })
export class TimeInputDirective {
  constructor() {
    const input = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
    const ended = inject(DestroyRef);
    afterNextRender(() => {
      const field = makeDateField(input, true, { isClearable: false });
      ended.onDestroy(() => field.destroy());
    });
  }
}

interface Report {
  cars: CarNoReport | null;
  items: readonly ReportCarNoItem[];
}

const toLine = (item: ReportCarNoItem): CheckedLine => ({
  name: productText(item.ProductName, item.Specifications, item.Length, item.Material),
  place: item.Origin,
});

/**
 * Which lorries come for which items of a bill, for all six kinds of bills. A bill's screen hands its items over in the
 * shared record, and reads itself anew afterwards.
 */
@Component({
  selector: 'app-public-reportcarnov2',
  imports: [CheckedItemsComponent, FormFrameComponent, TimeInputDirective],
  templateUrl: './public-reportcarnov2.component.html',
  styleUrl: './public-reportcarnov2.component.css',
})
export class PublicReportCarNoV2Component extends FormPage<object, Report> implements ReportPage {
  protected override readonly failedText = '';
  protected override readonly againText = '';
  protected override readonly missions = [BILL_CHANGED] as const;

  private readonly type: BillType = Number(this.getRouteParam('type'));
  protected readonly oper = createOperInstance(this.type, this);
  protected readonly items = signal<readonly ReportCarNoItem[]>(
    readReportItems(this.type, this.appService.getTempShareData(`reportItems/${this.type}/${this.id}`)),
  );
  protected readonly toLine = toLine;
  /** Opens again when the editor is left. */
  private list: Parameters<ReportPage['edit']>[1] | null = null;

  /** The report that an added car is meant for. Others may be kept, and must not take it for their bill. */
  private static editorOpener: PublicReportCarNoV2Component | null = null;

  constructor() {
    super('p-reportcar');
    this.onMission(ADD_CAR_INFO, ({ data }) => {
      if (data.billType === this.type) void this.onAdded(data);
    });
    this.onMission(UPDATE_CAR_INFO, ({ data }) => {
      if (data.billType === this.type) this.oper?.onEdited(data);
    });
    // However the editor is left, its user is back in the list from which he came.
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationEnd) setTimeout(() => this.reopenList());
    });
  }

  override ngOnInit(): void {
    super.ngOnInit();
    if (!this.oper) ui.alert('无法识别的报车号单据类型');
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.oper?.destroy();
    if (PublicReportCarNoV2Component.editorOpener === this) PublicReportCarNoV2Component.editorOpener = null;
  }

  edit(record: CarNoInfoEditData, from: Parameters<ReportPage['edit']>[1]): void {
    this.list = from;
    const { bizType, carNoId, driverId, carNoText, driverText } = record;
    const isDriver = bizType === 'driver';
    openEditor(this, {
      url: `/addcarno/${this.type}/update`,
      id: `${bizType}${isDriver ? driverId : carNoId}`,
      name: isDriver ? driverText : carNoText,
      key: UPDATE_CAR_INFO,
      record,
    });
  }

  protected onAddNewCarNo(): void {
    this.list = null;
    PublicReportCarNoV2Component.editorOpener = this;
    this.openPage('/addcarno', this.type, 'add');
  }

  override async onSave(): Promise<void> {
    if (this.oper) await super.onSave();
  }

  protected override getContent(): Report {
    return { cars: this.oper?.getReport() ?? null, items: this.items().filter(({ checked }) => checked) };
  }

  protected override check(): string {
    return this.oper!.check() || (this.items().some(({ checked }) => checked) ? '' : '必须勾选报车号的明细');
  }

  protected override mayOverwrite({ cars, items }: Report): Promise<boolean> {
    const { plates } = cars!;
    return mayReplacePlates(
      this.type,
      this.id,
      items.map(({ Id }) => ({ Id, plates })),
      (...texts) => this.askHere(...texts),
    );
  }

  protected override async send({ cars, items }: Report): Promise<ErpReply> {
    const reply = await cars!.save(items);
    // The bill may have other items by now: its screen has to know them before it opens the next report.
    if (isFailedReply(reply)) this.appService.announceMission({ commond: BILL_CHANGED });
    return reply;
  }

  private async onAdded(answer: CarNoInfoResult): Promise<void> {
    if (!this.oper || (!answer.success && !answer.isUnsure)) return;
    const isOwn = PublicReportCarNoV2Component.editorOpener === this;
    // The editor is still shown, and takes a busy sign over the screen with it.
    this.isWaiting.set(true);
    await this.oper.onAddNewCarNo({ ...answer, success: answer.success && isOwn });
    this.isWaiting.set(false);
  }

  private reopenList(): void {
    const { list } = this;
    if (!list || this.isLeft) return;
    this.list = null;
    void list.open();
  }
}
