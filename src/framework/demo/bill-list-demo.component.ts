import { Component, type ElementRef, type OnDestroy, viewChild } from '@angular/core';
import { FilterPanelBase } from '../filter-panel-base';
import { ListPageBase } from '../list-page-base';
import { PageHeaderComponent } from '../page-header/page-header.component';
import { PagedListComponent, PagedRowDirective } from '../paged-list/paged-list.component';
import type { ListLoadResult } from '../page-scroll-controller';
import { TouchClickDirective } from '../touch-click.directive';
import { type Bill, BillDemoComponent } from './bill-demo.component';

const CUSTOMERS = ['青禾样例钢铁贸易有限公司', '长桥样例建设工程有限公司', '顺达样例物流有限公司'];
const PROJECTS = ['东环大桥二标段', '临港物流园一期', '北岭隧道'];

const makeBill = (Id: number): Bill => ({
  Id,
  BillNumber: `XS-202601-${String(Id).padStart(4, '0')}`,
  BilledDate: `2026-01-${String(31 - (Id % 31)).padStart(2, '0')}`,
  CustomerName: CUSTOMERS[Id % 3],
  ProjectName: PROJECTS[(Id + 1) % 3],
  Quantity: (12.5 + (Id % 90)).toFixed(3),
  Amount: (45_000 + Id * 87).toLocaleString('en'),
  IsSigned: Id % 4 === 0,
});

class StateFilter extends FilterPanelBase<{ State: string | number }> {
  getData() {
    return this.getFilterTrueData({ ...this.filterValues });
  }

  protected override getDefaultValues() {
    return { State: '' };
  }

  protected override createControls(): void {
    this.addPicker('State', { title: '状态', isCanFilter: false, source: [{ value: 1, text: '已签收' }] });
  }
}

/** A paged list as screens build it. The route says how many bills there are. */
@Component({
  selector: 'app-bill-list-demo',
  imports: [BillDemoComponent, PagedListComponent, PagedRowDirective, PageHeaderComponent, TouchClickDirective],
  templateUrl: './bill-list-demo.component.html',
})
export class BillListDemoComponent extends ListPageBase<Bill> implements OnDestroy {
  protected filter!: StateFilter;
  protected isFailing = false;
  private readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');
  private readonly bills = Array.from({ length: Number(this.route.snapshot.params['count']) }, (_, index) =>
    makeBill(index + 1),
  );

  constructor() {
    super('bill-demo');
  }

  ngOnDestroy(): void {
    this.filter?.destroy();
  }

  protected override async beforeInitData(): Promise<void> {
    this.filter = new StateFilter(this.panel().nativeElement);
  }

  override async onLoadData(_force: boolean, pageIndex: number, pageSize: number): Promise<ListLoadResult<Bill>> {
    if (this.isFailing) {
      this.isFailing = false;
      return { failed: true, message: '服务器发生异常，请稍后再试' };
    }
    const { State, isFilter } = this.filter.getData();
    this.setIsFilter(isFilter);
    const found = State ? this.bills.filter((bill) => bill.IsSigned) : this.bills;
    return { count: found.length, data: found.slice((pageIndex - 1) * pageSize, pageIndex * pageSize) };
  }

  protected applyFilter(): void {
    this.filter.close();
    void this.loadRefresh();
  }

  protected openDetail(bill: Bill): void {
    this.openPage('/demo/addcarno', bill.Id);
  }
}
