/*
 * Lists visitors page by page, newest details of each row being a name, a company and a time. The
 * route says whose visitors are meant; the inherited list asks for a page through onLoadData,
 * which passes the work to a row collector keyed by number and name. A tap on a row hands the
 * visitor to the shared function that opens cards.
 */
import { Component } from '@angular/core';
import { PagedRows } from '../../core/paged-rows';
import { ListPageBase } from '../../framework/list-page-base';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { PagedListComponent, PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { openVisitorCard } from '../../partners/open-visitor-card';
import { type FootPrintItem, SocialService } from '../../partners/social.service';
import { DateUtil } from '../../utility/date-util';
import { PersonRowComponent } from '../person-row/person-row.component';

/** Everybody who has looked at a shop or a business card, each once. */
@Component({
  // The route table knows it by this name.
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'tranck-list',
  imports: [PagedListComponent, PagedRowDirective, PageHeaderComponent, PersonRowComponent, TouchClickDirective],
  template: `
    <div class="page">
      <app-page-header heading="浏览足迹" (back)="onGoBack()" />
      <main class="content scrollcontent pull-to-refresh-content">
        <app-paged-list [list]="pageScroll">
          <app-person-row
            *pagedRow="let row of pageScroll"
            tabindex="0"
            [photo]="row.UserPhoto ?? ''"
            [name]="row.UserName"
            [company]="row.TenantName"
            touchclick
            (click)="onItemClick(row)"
          >
            <time class="quiet">{{ getTimeName(row.CreateTime) }}</time>
          </app-person-row>
        </app-paged-list>
      </main>
    </div>
  `,
  styles: `
    time {
      flex: none;
      padding-inline-end: 0.4rem;
      font-variant-numeric: tabular-nums;
    }
  `,
})
export class TranckListComponent extends ListPageBase<FootPrintItem> {
  /**
   * Route parameters are read once, when the page is created, so every later page of the list asks
   * about the same target.
   */
  private readonly type = Number(this.getRouteParam('type'));
  private readonly linkid = this.getRouteParam('linkid');
  /** Guests have no number. */
  private readonly rows = new PagedRows<FootPrintItem>(['UserUNID', 'UserName']);

  constructor() {
    super('tranck-list');
  }

  /**
   * The page number only tells the first page from later ones; which rows to request is decided by
   * the collector, whose arguments the callback passes on unchanged. The force flag is ignored.
   */
  override async onLoadData(_force: boolean, pageIndex: number, pageSize: number) {
    const { rows: data, ...page } = await this.rows.loadData(
      (...page) => SocialService.Instance.getFootPrintList(this.type, this.linkid, ...page),
      pageIndex === 1,
      pageSize,
    );
    // The collector calls its rows `rows`, while the list expects `data`; the other fields pass
    // through.
    return { ...page, data };
  }

  protected getTimeName(time: string): string {
    // Compares calendar days, not elapsed hours: a visit today at 14:20 shows 14:20, one late
    // yesterday already shows month and day, such as 05-03. The year is never shown.
    const isToday = DateUtil.toString(time, 'YYYY-MM-DD') === DateUtil.todayDate();
    return DateUtil.toString(time, isToday ? 'HH:mm' : 'MM-DD');
  }

  protected onItemClick(row: FootPrintItem): void {
    openVisitorCard(this, row);
  }
}
