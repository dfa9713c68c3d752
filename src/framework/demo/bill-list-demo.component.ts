/*
 * Ties a filter field, a paged list and generated bills together. The filter values and page
 * numbers arrive in loadBills, which reads the number of bills from the route and lets PagedRows
 * fetch through a local load function. A click on a row opens the page of that bill by its Id.
 */
import { Component } from '@angular/core';
import { PagedRows } from '../../core/paged-rows';
import { BillListPage } from '../bill-list-page';
import { choiceField, type ValuesOf } from '../fields/field';
import { ListFrameComponent } from '../list-frame/list-frame.component';
import { PagedRowDirective } from '../paged-list/paged-list.component';
import { type Bill, BillDemoComponent } from './bill-demo.component';
import { loadDemoBills } from './demo-bills';

/**
 * Stands outside the class because the class's type argument and loadBills derive the filter
 * values from it.
 */
const FIELDS = [choiceField('State', '状态', [{ value: '1', text: '已签收' }])];

/** A list as screens build it. The route says how many bills there are. */
@Component({
  selector: 'app-bill-list-demo',
  imports: [BillDemoComponent, ListFrameComponent, PagedRowDirective],
  template: `
    <app-list-frame heading="单据" hasEmptyPage [page]="this">
      <app-bill-demo *pagedRow="let bill of pageScroll" [bill]="bill" (click)="openPage('/demo/addcarno', bill.Id)" />
    </app-list-frame>
  `,
})
export class BillListDemoComponent extends BillListPage<Bill, ValuesOf<typeof FIELDS>> {
  readonly fields = FIELDS;
  private readonly rows = new PagedRows<Bill>(['Id']);

  protected override async loadBills({ State }: ValuesOf<typeof FIELDS>, pageIndex: number, pageSize: number) {
    const count = Number(this.route.snapshot.params['count']);
    // Only State "1" narrows the list to signed bills; any other value asks for all. With a count
    // of 25 that leaves 6.
    const load = async (...page: [number, number]) => loadDemoBills(count, State === '1', ...page);
    return this.rows.loadData(load, pageIndex === 1, pageSize);
  }
}
