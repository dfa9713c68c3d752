import { Directive } from '@angular/core';
import { BillCardComponent, BillHeadComponent, type BillTag } from '../../framework/bill-card/bill-card.component';
import { BILL_TOTALS, BillListPage } from '../../framework/bill-list-page';
import { choiceField, today, YES_NO } from '../../framework/fields/field';
import { ListFrameComponent } from '../../framework/list-frame/list-frame.component';
import { PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import type { OwnBillRow, OwnBillTotals } from './own-bill';

/** What has been done with a bill: the lists of the company's own sales and purchases ask alike. */
export const STATE_FIELDS = [
  choiceField('IsApprove', '是否审单', [...YES_NO, { value: '2', text: '已复核' }]),
  choiceField('IsSendCar', '是否派车', YES_NO),
  choiceField('IsOutWarehouseBill', '已传出库单', YES_NO, { title: '是否已传出库单' }),
  choiceField('IsSign', '是否签收', [
    { value: '2', text: '部分' },
    { value: '3', text: '是' },
    { value: '1', text: '否' },
  ]),
  choiceField('IsSignBill', '已传签收单', YES_NO, { title: '是否已传签收单' }),
  choiceField('IsOutWarranty', '已传质保书', YES_NO, { title: '是否已传质保书' }),
];

/** The buttons above both lists, whose days have different names. */
export const stateQuickFilters = <Start extends string, End extends string>(start: Start, end: End) => [
  { text: '当日', values: { [start]: today, [end]: today } as Record<Start | End, () => string> },
  { text: '待派车', values: { IsSendCar: '0' } },
  { text: '无签收单', values: { IsSignBill: '0' } },
];

export const OWN_BILL_PARTS = [
  BillCardComponent,
  BillHeadComponent,
  ListFrameComponent,
  PagedRowDirective,
  TouchClickDirective,
];

/** 我的销售 and 我的采购: the screens say what they are called, which filters they have, and who the partner is. */
@Directive()
export abstract class OwnBillList<
  Row extends OwnBillRow,
  Filter extends Record<keyof Filter, string>,
> extends BillListPage<Row, Filter, OwnBillTotals> {
  abstract readonly heading: string;
  override readonly totals = BILL_TOTALS;
  protected abstract readonly tags: readonly BillTag<Row>[];
  /** The screen of one bill. */
  protected abstract readonly detail: string;

  protected abstract getPartner(bill: Row): string;
  protected abstract getNumber(bill: Row): string;
}
