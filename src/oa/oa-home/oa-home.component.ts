import { Component, signal } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { UserService } from '../../account/user.service';
import { SystemConfig } from '../../core/system-config';
import { choiceField } from '../../framework/fields/field';
import { FieldForm } from '../../framework/fields/field-form';
import { DayInputDirective } from '../../framework/fields/field-rows.component';
import { PageBase } from '../../framework/page-base';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { RouteTabs } from '../../framework/route-tabs';
import { SearchBoxComponent } from '../../framework/search-box/search-box.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import type { OaListType } from '../../navigation/app.service';
import type { ApprovalVersion } from '../approval-version';
import { OAAdapterService } from '../oa-adapter.service';
import type { OAQueryFilter } from '../process.types';

const adapter = OAAdapterService.Instance;

const TABS: readonly { type: OaListType; text: string }[] = [
  { type: 'pending', text: '待审批' },
  { type: 'completed', text: '已完成' },
  { type: 'all', text: '全部' },
];
const TITLES = { '1.0': 'OA审批', '2.0': '办公审批' };
const ORDERS = [
  { value: '0', text: '正序' },
  { value: '1', text: '倒序' },
];

const urlOf = (type: OaListType): string => `/oa/home/(${type}:${type})`;

const readTab = (url: string): OaListType | null =>
  url.includes('/oa/home') ? (TABS.find(({ type }) => url.includes(`${type}:${type}`))?.type ?? 'pending') : null;

/** The approvals of one generation in three lists, each in an outlet of its own. They share the search above them. */
@Component({
  selector: 'app-oa',
  imports: [DayInputDirective, PageHeaderComponent, RouterOutlet, SearchBoxComponent, TouchClickDirective],
  templateUrl: './oa-home.component.html',
  styleUrl: './oa-home.component.css',
})
export class OAHomeComponent extends PageBase {
  readonly version = adapter.APIVersion || chooseVersion();
  protected readonly tabs = new RouteTabs(readTab, 'pending', () => this.announceQuery());
  readonly type = this.tabs.shown;
  protected readonly title = TITLES[this.version];
  protected readonly lists = TABS;
  protected readonly filter = signal(getFilter());
  protected readonly order = new FieldForm<{ rankType: string }>(
    [choiceField('rankType', '排序', ORDERS, { allText: null, title: '请选择排序条件' })],
    () => this.query({ rankType: this.order.getValue('rankType') }),
  );

  constructor() {
    super('oa');
    this.order.setValues({ rankType: this.filter().rankType ?? '1' });
  }

  protected readonly dayText = (day = ''): string => day.replaceAll('-', '.') || '不限';

  /** The list that opens asks anew, whether it was kept or not. */
  protected open(type: OaListType): void {
    if (this.tabs.choose(type)) this.navigateByUrl(urlOf(type), { replaceUrl: true });
  }

  /** For each query anew: days that nobody has changed follow the calendar, also while the screen stays open. */
  readFilter(): OAQueryFilter {
    this.filter.set(getFilter());
    return this.filter();
  }

  protected query(changes: Partial<OAQueryFilter>): void {
    adapter.setOAFilter(changes);
    this.announceQuery();
  }

  override onGoBack(manual = true): boolean {
    if (!manual || !SystemConfig.isWeComApp) return super.onGoBack(manual);
    this.goBackTo('/home/my');
    return true;
  }

  private announceQuery(): void {
    this.appService.announceMission({ commond: 'oaonquery', data: this.readFilter() });
  }
}

const getFilter = (): OAQueryFilter => adapter.getOAFilter() ?? { queryKey: '' };

/** For an address that was opened before anybody has chosen: the generation that the user has. */
function chooseVersion(): ApprovalVersion {
  const user = UserService.Instance;
  const isOld = SystemConfig.isShowOldOA && user.getUserAccessOA() && !user.getUserAccessNewOA();
  return (adapter.APIVersion = isOld ? '1.0' : '2.0');
}
