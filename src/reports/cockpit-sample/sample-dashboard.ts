/*
 * Holds what the two sample detail pages share: tiles, monthly charts, a gauge, a filter and the
 * imports for their common template. Subclasses supply the title and the table, and may override
 * shares with a chart of their own. The charts go through the same toOption and describeMonth as
 * the real dashboard, only with constant months. The filter can be used, but closing it merely
 * logs its values and changes no figure.
 */
import { computed, Directive, signal } from '@angular/core';
import type { EChartsCoreOption } from 'echarts/core';
import { DetailPageBase } from '../../framework/detail-page-base';
import { PullDirective } from '../../framework/detail-frame/pull.directive';
import { daysAgo, periodFields, type ValuesOf } from '../../framework/fields/field';
import { FilterPanelBase } from '../../framework/filter-panel-base';
import { FilterPanelComponent } from '../../framework/filter-panel/filter-panel.component';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { getColour } from '../../framework/ui/theme';
import { describeMonth, toOption } from '../cockpit-charts';
import { ShareRingComponent } from '../cockpit-manage/share-ring.component';
import { ReportChartComponent } from '../report-chart.component';
import { SectionTabsComponent } from '../section-tabs.component';
import { SAMPLE_CHARTS, SAMPLE_MONTHS, SAMPLE_TILES } from './sample-data';

const FIELDS = periodFields(daysAgo(7), 'DateStart', 'DateEnd');

export const SAMPLE_IMPORTS = [
  FilterPanelComponent,
  PageHeaderComponent,
  PullDirective,
  ReportChartComponent,
  SectionTabsComponent,
  ShareRingComponent,
  TouchClickDirective,
];

/** A dashboard as it might look, with made-up figures: it asks no service. */
@Directive()
export abstract class SampleDashboard extends DetailPageBase {
  /**
   * Subclass fields are set after those of this class. The initialisers below must therefore not
   * read title, columns or lines directly, only inside functions that run later.
   */
  protected abstract readonly title: string;
  protected abstract readonly columns: readonly string[];
  protected abstract readonly lines: readonly (readonly string[])[];
  /** Who has bought how much. */
  protected readonly shares: () => EChartsCoreOption | null = () => null;

  protected readonly tabs = ['数据汇总', '账款分析', '均吨毛利', '销售账期', '应收分析'];
  protected readonly tiles = SAMPLE_TILES;
  protected readonly isDetailShown = signal(false);
  /**
   * The months are constant, so the label of the last one is worked out once, while the option
   * stays a computed value.
   */
  protected readonly charts = SAMPLE_CHARTS.map((chart) => ({
    title: chart.title,
    option: computed(() => toOption(chart, SAMPLE_MONTHS)),
    label: describeMonth(chart, SAMPLE_MONTHS.at(-1)),
  }));
  /**
   * The needle stands at 20.12, the same figure as the 履约率 tile. No minimum or maximum is given,
   * so the ECharts default scale from 0 to 100 applies. The text parts of the gauge are switched
   * off.
   */
  protected readonly gauge = computed((): EChartsCoreOption => ({
    animation: false,
    series: [
      {
        type: 'gauge',
        radius: '100%',
        center: ['50%', '60%'],
        progress: { show: true, width: 6, itemStyle: { color: getColour('--chart-1') } },
        axisLine: { lineStyle: { width: 6, color: [[1, getColour('--chart-grid')]] } },
        axisTick: { show: false },
        splitLine: { show: false },
        axisLabel: { show: false },
        anchor: { show: true, showAbove: true, size: 6, itemStyle: { color: getColour('--chart-1') } },
        pointer: { length: '60%', width: 3, itemStyle: { color: getColour('--chart-1') } },
        title: { show: false },
        detail: { show: false },
        data: [{ value: 20.12 }],
      },
    ],
  }));
  /**
   * Imported on demand: the gauge, the pie and the scrolling legend are registered with ECharts
   * when this is first called, before the module's init can be used.
   */
  protected readonly loadKit = () => import('./sample-chart-kit');
  /**
   * Refers to load, which is initialised only on the next line. That works because the arrow
   * function looks it up when the filter closes, not now.
   */
  protected readonly filter = new FilterPanelBase<ValuesOf<typeof FIELDS>>(FIELDS, { onClose: () => void this.load() });
  protected readonly load = async () => console.log('[sample dashboard]', this.filter.getData());
}
