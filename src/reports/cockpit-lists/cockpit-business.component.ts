/*
 * Lists customers as cards, page by page, and opens a detail page for the one that is clicked. The
 * list frame gets this component as its page, the inherited paging calls loadBills, and loadBills
 * lets PagedRows fetch from the report service. A row without a name still gets a card, under a
 * fallback title.
 */
import { Component } from '@angular/core';
import { PagedRows } from '../../core/paged-rows';
import { BillListPage } from '../../framework/bill-list-page';
import { ListFrameComponent } from '../../framework/list-frame/list-frame.component';
import { PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { type CockpitCustomer, CockpitReportService } from '../cockpit-report.service';
import { CockpitCardComponent } from './cockpit-card.component';

/** All customers with their figures. Each opens its own dashboard. */
@Component({
  selector: 'app-cockpit-business',
  imports: [CockpitCardComponent, ListFrameComponent, PagedRowDirective, TouchClickDirective],
  template: `
    <app-list-frame heading="建企一览" [page]="this">
      <app-cockpit-card
        *pagedRow="let row of pageScroll"
        tabindex="0"
        [name]="row.CustomerName || '未知公司'"
        [row]="row"
        touchclick
        (click)="openPage('/cockpit-business/detail', 'custom', row.CustomerId, row.CustomerName)"
      />
    </app-list-frame>
  `,
})
export class CockpitBusinessComponent extends BillListPage<CockpitCustomer> {
  readonly fields = [];
  private readonly rows = new PagedRows<CockpitCustomer>(['CustomerId']);

  protected override loadBills(_filter: object, pageIndex: number, pageSize: number) {
    const reports = CockpitReportService.Instance;
    // PagedRows is told only whether this is page 1 and how long a page is. The page arguments for
    // the service come from PagedRows through the callback.
    return this.rows.loadData((...page) => reports.getCostomerList(...page), pageIndex === 1, pageSize);
  }
}
