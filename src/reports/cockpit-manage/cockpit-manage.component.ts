/*
 * Shows summary tiles and monthly charts, each fed by its own load. The totals come through the
 * inherited record and loadRecord, the months through a second loader that also keeps the period
 * it was asked for. Route ids narrow both loads to a customer or project, while the filter touches
 * the months alone. Opening the page starts the months beside the base class's work, closing the
 * filter reloads them if needed, and opening the page again reloads both.
 */
import { Component, computed } from '@angular/core';
import { GlobalPrompt } from '../../core/global-prompt';
import { PullDirective } from '../../framework/detail-frame/pull.directive';
import { daysAgo, type ValuesOf } from '../../framework/fields/field';
import { FilterPanelBase } from '../../framework/filter-panel-base';
import { FilterPanelComponent } from '../../framework/filter-panel/filter-panel.component';
import { LoadStateComponent } from '../../framework/load-state/load-state.component';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { LoadFailure, RecordLoader, rowOf, rowsOf } from '../../framework/record-loader';
import { RecordPage } from '../../framework/record-page';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { DateUtil } from '../../utility/date-util';
import { DecimalMath } from '../../utility/decimal-math';
import { Formatter } from '../../utility/formatter';
import { NumPipe } from '../../utility/num.pipe';
import { COCKPIT_CHARTS, describeMonth, toOption } from '../cockpit-charts';
import { CockpitReportService, type CockpitSummary } from '../cockpit-report.service';
import { reportPeriod } from '../report-period';
import { ReportChartComponent } from '../report-chart.component';
import { SectionTabsComponent } from '../section-tabs.component';
import { ShareRingComponent } from './share-ring.component';

const reports = CockpitReportService.Instance;

const FIELDS = reportPeriod(daysAgo(180));
const TABS = ['数据汇总', '账款分析', '均吨毛利', '销售账期', '应收分析'];

interface Tile {
  /**
   * Every field of CockpitSummary is a number, and getText relies on that when it formats
   * summary[name]. A text field added there would no longer fit.
   */
  label: string;
  name: keyof CockpitSummary;
  kind?: 'quantity' | 'amount' | 'months';
  /** Has a ring with its share of all that is owed. */
  hasRing?: boolean;
  /** The list behind the number. */
  list?: string;
}

const TILES: readonly Tile[] = [
  { label: '销售数量（吨）', name: 'SellQuantity', kind: 'quantity' },
  { label: '销售金额（元）', name: 'SellAmount', kind: 'amount' },
  { label: '吨均毛利（元）', name: 'GrossProfit', kind: 'amount' },
  { label: '销售账期（月）', name: 'SellCreditMonth', kind: 'months' },
  { label: '收款金额（元）', name: 'PaymentAmount', kind: 'amount' },
  { label: '应收金额（元）', name: 'CurrentReceivable', kind: 'amount' },
  { label: '宽限期内应收（元）', name: 'InGraceReceivable', kind: 'amount', hasRing: true },
  { label: '宽限期外应收（元）', name: 'OutGraceReceivable', kind: 'amount', hasRing: true },
  { label: '项目数量', name: 'ProjectCount', list: '/cockpit-project' },
  { label: '建筑企业数量', name: 'CustomerCount', list: '/cockpit-business' },
];

/**
 * The pipe is created by hand because getText formats in code, outside a template. One instance
 * serves all tiles.
 */
const toNumberText = new NumPipe();

/** The dashboard of the whole company, or of one customer or project. */
@Component({
  selector: 'app-cockpit-manage',
  imports: [
    FilterPanelComponent,
    LoadStateComponent,
    PageHeaderComponent,
    PullDirective,
    ReportChartComponent,
    SectionTabsComponent,
    ShareRingComponent,
    TouchClickDirective,
  ],
  templateUrl: './cockpit-manage.component.html',
  styleUrl: '../dashboard.css',
})
export class CockpitManageComponent extends RecordPage<CockpitSummary> {
  /**
   * An empty id means no narrowing, as the service turns it into null. Both ids must be set before
   * tiles, which reads them while the fields are initialised.
   */
  private readonly customerId = this.getRouteParam('customerid');
  private readonly projectId = this.getRouteParam('projectid');
  protected readonly title = this.getRouteParam('title') || '经营总览';
  protected readonly tabs = TABS;
  /** A customer has no number of customers, a project none of projects. */
  protected readonly tiles = TILES.filter(
    ({ name }) => !(this.customerId && name === 'CustomerCount') && !(this.projectId && name === 'ProjectCount'),
  );

  /** The period belongs to the charts alone. */
  protected readonly filter = new FilterPanelBase<ValuesOf<typeof FIELDS>>(FIELDS, {
    onClose: () => this.onFilterClosed(),
  });
  /**
   * The query of the latest months load as JSON, kept to tell whether the filter has changed
   * since. It is set before the period is checked, so a rejected period counts as asked too.
   */
  private asked = '';
  /**
   * A faulty period is thrown as a LoadFailure before any request goes out. The period is returned
   * along with the rows, so the heading names the period the charts really show, even while the
   * filter already holds another one.
   */
  protected readonly months = new RecordLoader(async () => {
    const period = this.filter.getQuery();
    this.asked = JSON.stringify(period);
    const mistake = this.filter.findMistake(period);
    if (mistake) throw new LoadFailure(mistake);
    const reply = await reports.getMonthlyData(this.customerId, this.projectId, period.DateStart, period.DateEnd);
    return { period, rows: rowsOf(reply) };
  });
  /**
   * Empty until months have been loaded. A period from 2026-01-01 to 2026-06-30 reads
   * "26.01.01-26.06.30".
   */
  protected readonly period = computed(() => {
    const period = this.months.record()?.period;
    return period ? [period.DateStart, period.DateEnd].map((day) => DateUtil.toString(day, 'YY.MM.DD')).join('-') : '';
  });
  /**
   * The list is built once, and the computed parts follow the months record. The label describes
   * the last row, which is the latest month because the service sorts by BilledMonth. With no
   * rows, describeMonth gets undefined.
   */
  protected readonly charts = COCKPIT_CHARTS.map((chart) => ({
    title: chart.title,
    option: computed(() => {
      const months = this.months.record();
      return months && toOption(chart, months.rows);
    }),
    label: computed(() => describeMonth(chart, this.months.record()?.rows.at(-1))),
  }));

  constructor() {
    super('cockpit-manage');
  }

  override ngOnInit(): void {
    super.ngOnInit();
    void this.months.load(false);
  }

  /**
   * The months loader is created by this class, so it has to be ended here in addition to the base
   * class's own clean-up.
   */
  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.months.end();
  }

  protected override onOpenedAgain(): void {
    void this.reloadAll();
  }

  /**
   * An arrow function keeps its "this" when it is handed on as a value. The promise resolves only
   * when the totals and the months are both done.
   */
  protected readonly reloadAll = () => Promise.all([this.reload(), this.reloadMonths()]);

  protected override toSubject(): string {
    return '';
  }

  protected override async loadRecord(): Promise<CockpitSummary> {
    return rowOf(await reports.getBaseData(this.customerId, this.projectId));
  }

  /** "-" until the first answer. */
  protected getText({ name, kind }: Tile): string | number {
    const summary = this.record();
    if (!summary) return '-';
    // A missing figure counts as zero. Months other than zero get two decimals here, against one
    // on the list cards, and the two count tiles pass no kind to the pipe.
    const value = summary[name] || 0;
    if (kind === 'months') return value ? Formatter.NumberToString(value, '0.00') : 0;
    return toNumberText.transform(value, kind);
  }

  /**
   * Adds the two parts instead of reading CurrentReceivable. With 300 within grace and 100 beyond
   * it the whole is 400, so their shares of it are 75% and 25%.
   */
  protected getOwed({ InGraceReceivable, OutGraceReceivable }: CockpitSummary): number {
    return DecimalMath.sum([InGraceReceivable, OutGraceReceivable]);
  }

  /**
   * Closing the filter unchanged costs no request, unless the last load failed: then it serves as
   * a retry.
   */
  private onFilterClosed(): void {
    if (this.months.failure() || JSON.stringify(this.filter.getQuery()) !== this.asked) void this.reloadMonths();
  }

  private async reloadMonths(): Promise<void> {
    await this.months.load();
    const failure = this.months.failure();
    // A toast appears only if older months are still on screen, the user has not left the page and
    // the global prompt is not already showing this failure. Without this test the same message
    // could appear twice, or on another page.
    const isSeen = this.months.record() && !this.isLeft && !GlobalPrompt.Instance.getIsShowing(failure);
    if (failure && isSeen) ui.toast(failure);
  }
}
