/*
 * Lists projects as cards, page by page, with the customer as a tag and three warning lamps inside
 * each card. The inherited paging calls loadBills, which fetches through PagedRows from the report
 * service. The lamp values come with the same rows as the figures, so the lamps need no request of
 * their own. A click opens the detail page with the id and name of the project.
 */
import { Component } from '@angular/core';
import { PagedRows } from '../../core/paged-rows';
import { BillListPage } from '../../framework/bill-list-page';
import { ListFrameComponent } from '../../framework/list-frame/list-frame.component';
import { PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { type CockpitProject, CockpitReportService } from '../cockpit-report.service';
import { CockpitCardComponent } from './cockpit-card.component';
import { LampsComponent } from './lamps.component';

/** All projects with their figures and warnings. Each opens its own dashboard. */
@Component({
  selector: 'app-cockpit-project',
  imports: [CockpitCardComponent, LampsComponent, ListFrameComponent, PagedRowDirective, TouchClickDirective],
  template: `
    <app-list-frame heading="项目一览" [page]="this">
      <app-cockpit-card
        *pagedRow="let row of pageScroll"
        tabindex="0"
        [name]="row.ProjectName || '未知工程'"
        [note]="row.CustomerName"
        [row]="row"
        tons="吨"
        touchclick
        (click)="openPage('/cockpit-project/detail', 'project', row.ProjectId, row.ProjectName)"
      >
        <div class="lamps">
          <app-lamps label="毛利预警" [value]="row.GrossProfitWarning" />
          <app-lamps label="逾期预警" [value]="row.ClearingWarning" />
          <app-lamps label="账期预警" [value]="row.CreditMonthWarning" />
        </div>
      </app-cockpit-card>
    </app-list-frame>
  `,
  styles: `
    .lamps {
      display: grid;
      grid-template-columns: repeat(3, 1fr);
      gap: 0.3rem;
      margin-top: 0.6rem;
    }
  `,
})
export class CockpitProjectComponent extends BillListPage<CockpitProject> {
  readonly fields = [];
  /**
   * ProjectId is the key given to PagedRows, so the service has to keep it among the columns it
   * asks for.
   */
  private readonly rows = new PagedRows<CockpitProject>(['ProjectId']);

  /**
   * The filter is ignored, in keeping with the empty fields. Only page arguments reach
   * getProjectList, so its customer and project ids keep their empty defaults and the list is not
   * narrowed to one of them.
   */
  protected override loadBills(_filter: object, pageIndex: number, pageSize: number) {
    const reports = CockpitReportService.Instance;
    return this.rows.loadData((...page) => reports.getProjectList(...page), pageIndex === 1, pageSize);
  }
}
