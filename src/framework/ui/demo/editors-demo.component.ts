/*
 * Drives a filter drawer that is built in code on an element of the template. Once the view
 * exists, the drawer is created, reset to its defaults and read, so the page starts with the query
 * of the default filter. After that, `reset` changes the drawer alone, while `apply` copies its
 * state into the `query` and `isFilter` signals; saving and the quick filter both go through it.
 */
import { JsonPipe } from '@angular/common';
import { type AfterViewInit, Component, type ElementRef, type OnDestroy, signal, viewChild } from '@angular/core';
import { FilterDrawerBase } from '../../custom/filter-drawer-base';

const RECEIVE_STATES = [
  { value: 1, text: '未签收' },
  { value: 2, text: '已签收' },
];

interface DemoValues {
  StartDate: string;
  EndDate: string;
  SearchText: string;
  ReceiveStatus: string;
  ProjectId: string;
  CustomerId: string;
  CompanyId: string;
  TeamId: string;
  ProductId: string;
  MaterialId: string;
  Quantity: string;
  Memo: string;
}

class DemoDrawer extends FilterDrawerBase<DemoValues> {
  getDefaults(): Partial<DemoValues> {
    return this.setDefaultQueryDateRange({ ReceiveStatus: '' });
  }

  protected override onCreateControls() {
    return [
      this.createStartDate(),
      this.createEndDate(),
      this.createSearchBox(),
      this.createCommonPicker('ReceiveStatus', {}, RECEIVE_STATES),
      this.createProjectIdPicker(),
      this.createCustomerIdPicker(),
      this.createCompanyIdPicker(),
      this.createTeamIdPicker(),
      this.createProductIdPicker(),
      this.createMaterialIdPicker(),
      this.createQuantity(),
      this.createMemo(),
    ];
  }
}

/** A drawer of editors: dates, texts, and pickers over the ERP's lists that fill and narrow each other. */
@Component({
  selector: 'app-editors-demo',
  imports: [JsonPipe],
  templateUrl: './editors-demo.component.html',
  styles: ':host { display: block; height: 100%; }',
})
export class EditorsDemoComponent implements AfterViewInit, OnDestroy {
  /**
   * The first text of each pair is a key of `DemoValues`. They are plain strings here, so the
   * compiler does not notice when a key is renamed there.
   */
  protected readonly fields = [
    ['StartDate', '开始日期'],
    ['EndDate', '结束日期'],
    ['SearchText', '搜索'],
    ['ReceiveStatus', '签收状态'],
    ['ProjectId', '工程'],
    ['CustomerId', '客户'],
    ['CompanyId', '公司'],
    ['TeamId', '业务组'],
    ['ProductId', '品名'],
    ['MaterialId', '材质'],
    ['Quantity', '数量'],
    ['Memo', '备注'],
  ];
  /** What a query would send. */
  protected readonly query = signal<object | null>(null);
  protected readonly isFilter = signal(false);

  private readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');
  private drawer!: DemoDrawer;

  ngAfterViewInit(): void {
    // The panel's element can be read only after the view is made, hence no earlier than this
    // hook.
    this.drawer = new DemoDrawer(this.panel().nativeElement);
    this.reset();
    this.apply();
  }

  ngOnDestroy(): void {
    this.drawer.destroy();
  }

  protected open(): void {
    this.drawer.open();
  }

  protected reset(): void {
    this.drawer.reset(this.drawer.getDefaults(), true);
  }

  protected pickUnsigned(): void {
    // A text, as in `DemoValues`, though the list has the number: '1' stands for 未签收.
    this.drawer.setQuickFilterValues({ ReceiveStatus: '1' });
    this.apply();
  }

  protected save(): void {
    this.apply();
    this.drawer.close();
  }

  private apply(): void {
    this.query.set(this.drawer.getQueryValues());
    this.isFilter.set(this.drawer.getIsHadValidFilter());
  }
}
