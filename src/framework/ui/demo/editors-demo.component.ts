import { JsonPipe } from '@angular/common';
import { type AfterViewInit, Component, type ElementRef, type OnDestroy, signal, viewChild } from '@angular/core';
import { FilterDrawerBase } from '../../filter-drawer-base';

const RECEIVE_STATES = [
  { value: 1, text: '未签收' },
  { value: 2, text: '已签收' },
];
const CUSTOMERS = [
  { value: 1, text: '宏远钢铁', pinyin: 'hygt' },
  { value: 12, text: '江城建工', pinyin: 'jcjg' },
];
const PROJECTS = [
  { value: 1, text: '东环大桥', pinyin: 'dhdq', customer: 1, company: 1, team: 2 },
  { value: 2, text: '临港物流园', pinyin: 'lgwly', customer: 12, company: 2 },
  { value: 3, text: '北岭隧道', pinyin: 'blsd', customer: 12, company: 2, team: 1 },
];
const COMPANIES = [
  { value: 1, text: '总公司' },
  { value: 2, text: '新区分公司' },
];
const TEAMS = [
  { value: 1, text: '业务一组' },
  { value: 2, text: '业务二组' },
];
const PRODUCTS = [
  { value: 1, text: '螺纹钢', pinyin: 'lwg' },
  { value: 12, text: '中厚板', pinyin: 'zhb' },
];
const MATERIALS = [
  { value: 1, text: 'HRB400E', parentvalue: '1' },
  { value: 2, text: 'Q235B', parentvalue: '1,12' },
  { value: 3, text: 'Q355B', parentvalue: '12' },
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
      this.createCommonPicker('ReceiveStatus', RECEIVE_STATES),
      this.createProjectIdPicker({ getDataSource: PROJECTS }),
      this.createCustomerIdPicker({ getDataSource: CUSTOMERS }),
      this.createCompanyIdPicker({ getDataSource: COMPANIES }),
      this.createTeamIdPicker({ getDataSource: TEAMS }),
      this.createProductIdPicker({ getDataSource: PRODUCTS }),
      this.createMaterialIdPicker({ getDataSource: MATERIALS }),
      this.createQuantity(),
      this.createMemo(),
    ];
  }
}

/** A drawer of editors: dates, texts, and pickers that fill and narrow each other. */
@Component({
  selector: 'app-editors-demo',
  imports: [JsonPipe],
  templateUrl: './editors-demo.component.html',
  styles: ':host { display: block; height: 100%; }',
})
export class EditorsDemoComponent implements AfterViewInit, OnDestroy {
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
