import { Component, DestroyRef, inject, input } from '@angular/core';
import { PagedRows } from '../../core/paged-rows';
import { ListPageBase } from '../../framework/list-page-base';
import type { ListLoadResult } from '../../framework/page-scroll-controller';
import { PagedListComponent, PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import type { OaListType } from '../../navigation/app.service';
import type { MissionName } from '../../navigation/missions';
import { type ListQuery, OAAdapterService } from '../oa-adapter.service';
import { OAHomeComponent } from '../oa-home/oa-home.component';
import type { OAProcessItem, ProcessPage } from '../process.types';

const adapter = OAAdapterService.Instance;

interface ListKind {
  /** What its subscription to the missions is found by. */
  key: string;
  load: (query: ListQuery) => Promise<ProcessPage | undefined>;
}

const LISTS: Record<OaListType, ListKind> = {
  pending: { key: 'oapendding', load: (query) => adapter.GetPendingProcess(query) },
  completed: { key: 'oacompleted', load: (query) => adapter.GetCompleteProcess(query) },
  all: { key: 'oaall', load: (query) => adapter.GetAllProcess(query) },
};

/** The old OA gives its first rows only. */
const OLD_PAGE_SIZE = 100;
const PAGE_SIZE = 10;
/** From so many rows on, a page of the workflow offers a next one. */
const FULL_PAGE = 6;

/** The processes of one tab. It asks with the filter that all tabs share. */
@Component({
  selector: 'app-oa-list',
  imports: [PagedListComponent, PagedRowDirective, TouchClickDirective],
  templateUrl: './oa-list.component.html',
  styleUrl: './oa-list.component.css',
})
export class OAListComponent extends ListPageBase<OAProcessItem> {
  readonly active = input.required<OaListType>();
  private readonly home = inject(OAHomeComponent);
  private readonly isOld = this.home.version === '1.0';
  /** The last query, and whether its first page is still on its way. */
  private asked = '';
  private readonly processes = new PagedRows<OAProcessItem>(['id']);

  constructor() {
    super('oa-list');
    this.setPageSize(this.isOld ? OLD_PAGE_SIZE : PAGE_SIZE);
    const ended = inject(DestroyRef);
    // The input has its value by then.
    this.beforeInitData = async () => {
      const { subscribe } = this.appService.subscribeMission(
        ({ commond }) => this.hear(commond),
        LISTS[this.active()].key,
        true,
      );
      ended.onDestroy(() => subscribe.unsubscribe());
    };
  }

  /** A tab that is chosen again is asked by its home already. */
  protected override onOpenedAgain(): void {
    if (!this.pageScroll.isShowLoading()) super.onOpenedAgain();
  }

  /** Whether its tab is chosen, also while the home is kept behind another screen. */
  getIsActive(): boolean {
    return this.home.type() === this.active();
  }

  protected get endText(): string {
    const isCut = this.isOld && this.listDataSource().length >= OLD_PAGE_SIZE;
    return isCut ? `仅显示前${OLD_PAGE_SIZE}条，请搜索` : '没有更多数据';
  }

  override async onLoadData(
    _force: boolean,
    pageIndex: number,
    pageSize: number,
  ): Promise<ListLoadResult<OAProcessItem>> {
    const filter = this.home.readFilter();
    this.asked = JSON.stringify(filter);
    if (filter.startDate && filter.endDate && filter.startDate > filter.endDate) {
      return { failed: true, message: '开始日期晚于结束日期，请修改日期' };
    }
    const query = {
      searchText: filter.queryKey,
      rankType: filter.rankType ?? '1',
      startDate: filter.startDate || null,
      endDate: filter.endDate || null,
    };
    const readPage = async (index: number, size: number) => {
      const answer = await LISTS[this.active()].load({ ...query, pageIndex: index, pageSize: size });
      if (answer?.failed) return { status: -1, message: answer.message };
      return { status: 0 as const, data: { rows: answer?.data ?? [], total: answer?.total } };
    };
    const page = await this.processes.loadData(readPage, pageIndex === 1, pageSize);
    if (this.isOld) return { ...page, data: page.rows, count: page.rows.length };
    return { ...page, data: page.rows, rowsCount: page.rowsCount + PAGE_SIZE - FULL_PAGE };
  }

  protected getUserLogoPath(userId: number | string): string {
    return `${adapter.UrlCreator.GetRemoteHost('portal')}/Account/GetUserLogo.ashx?ID=${userId}`;
  }

  protected open({ id }: OAProcessItem): void {
    this.openPage(this.isOld ? '/oa/detail' : '/oa/detailv2', id);
  }

  private hear(commond: MissionName): void {
    if (!this.getIsActive()) return;
    if (commond === 'oaafterapprove') void this.pageScroll.refreshAll();
    if (commond !== 'oaonquery') return;
    // The same rows may be there already: they stay until the new ones have come.
    const isSame = this.asked === JSON.stringify(adapter.getOAFilter());
    if (!isSame) void this.loadRefresh();
    else if (!this.pageScroll.isShowLoading()) void this.pageScroll.refresh();
  }
}
