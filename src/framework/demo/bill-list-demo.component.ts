import { Component } from '@angular/core';
import { BillListPage } from '../bill-list-page';
import { choiceField, type ValuesOf } from '../fields/field';
import { ListFrameComponent } from '../list-frame/list-frame.component';
import { PagedRowDirective } from '../paged-list/paged-list.component';
import { TouchClickDirective } from '../touch-click.directive';
import { type Bill, BillDemoComponent } from './bill-demo.component';
import { loadDemoBills } from './demo-bills';

const FIELDS = [choiceField('State', '状态', [{ value: '1', text: '已签收' }])];

/** A list as screens build it. The route says how many bills there are. */
@Component({
  selector: 'app-bill-list-demo',
  imports: [BillDemoComponent, ListFrameComponent, PagedRowDirective, TouchClickDirective],
  template: `
    <app-list-frame heading="单据" hasEmptyPage [page]="this">
      <button frameHeader type="button" (click)="isFailing = true">下一页出错</button>
      <app-bill-demo
        *pagedRow="let bill of pageScroll"
        class="card"
        tabindex="0"
        [bill]="bill"
        touchclick
        (click)="openPage('/demo/addcarno', bill.Id)"
      />
    </app-list-frame>
  `,
})
export class BillListDemoComponent extends BillListPage<Bill, ValuesOf<typeof FIELDS>> {
  readonly fields = FIELDS;
  protected isFailing = false;

  protected override async loadBills({ State }: ValuesOf<typeof FIELDS>, pageIndex: number, pageSize: number) {
    const isFailing = this.isFailing;
    this.isFailing = false;
    const count = Number(this.route.snapshot.params['count']);
    return loadDemoBills(count, State === '1', isFailing, pageIndex, pageSize);
  }
}
