import { booleanAttribute, Component, computed, contentChild, input } from '@angular/core';
import { DateUtil } from '../../utility/date-util';
import type { BillListPage } from '../bill-list-page';
import { FilterPanelComponent } from '../filter-panel/filter-panel.component';
import { PageHeaderComponent } from '../page-header/page-header.component';
import { PagedListComponent, PagedRowDirective } from '../paged-list/paged-list.component';
import { TouchClickDirective } from '../touch-click.directive';

/**
 * What stands around the rows of a `BillListPage`: header, filters, totals, the end of the list. Without a heading it is
 * a list in a tab. `frameHeader` puts a button into the header, `frameTop` something above the filters that doesn't
 * scroll; the rest between the tags comes above the rows.
 */
@Component({
  selector: 'app-list-frame',
  imports: [FilterPanelComponent, PagedListComponent, PageHeaderComponent, TouchClickDirective],
  templateUrl: './list-frame.component.html',
  styleUrl: './list-frame.component.css',
})
export class ListFrameComponent {
  readonly heading = input('');
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- a frame takes the list of any kind of bills
  readonly page = input.required<BillListPage<any, any, any>>();
  /** Shows for which days the rows stand. */
  readonly hasPeriod = input(false, { transform: booleanAttribute });
  readonly endText = input('没有更多数据');
  readonly hasEmptyPage = input(false, { transform: booleanAttribute });

  protected readonly row = contentChild(PagedRowDirective);
  protected readonly period = computed(() => {
    const filter = this.page().shownFilter();
    const days = this.page().fields.filter(({ kind }) => kind === 'day');
    return filter && days.map(({ name }) => DateUtil.toString(filter[name], 'YY.MM.DD')).join('-');
  });
}
