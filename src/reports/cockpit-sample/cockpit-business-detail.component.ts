/*
 * Fills the shared sample dashboard with a table of customers and a pie of what each has bought.
 * The base class supplies the tiles, charts and filter, and this class adds the title, the table
 * and the shares. Nothing is fetched.
 */
import { Component, computed } from '@angular/core';
import { getColour } from '../../framework/ui/theme';
import { SAMPLE_CUSTOMERS } from './sample-data';
import { SAMPLE_IMPORTS, SampleDashboard } from './sample-dashboard';

/** The sample dashboard of a customer. */
@Component({
  selector: 'app-cockpit-business-detail',
  imports: SAMPLE_IMPORTS,
  templateUrl: './sample-dashboard.html',
  styleUrl: '../dashboard.css',
})
export class CockpitBusinessDetailComponent extends SampleDashboard {
  protected readonly title = '建企一览';
  protected readonly columns = ['建筑企业', '所属系列'];
  /**
   * Five rows of two cells, in the order of the columns above.
   */
  protected readonly lines = SAMPLE_CUSTOMERS.slice(0, 5).map((name) => [name, '样例集团']);
  /**
   * Eleven slices, the ten sample customers and a remainder, each a random whole number from 0 to
   * 100000. They are drawn once per page instance, so recomputing the chart option keeps the same
   * values.
   */
  private readonly sold = [...SAMPLE_CUSTOMERS, '其他'].map((name) => ({
    name,
    value: Math.floor(Math.random() * 100_001),
  }));
  protected override readonly shares = computed(() => ({
    animation: false,
    tooltip: { trigger: 'item', triggerOn: 'click', confine: true },
    legend: {
      type: 'scroll',
      orient: 'vertical',
      right: 0,
      top: 20,
      bottom: 10,
      itemWidth: 14,
      textStyle: { color: getColour('--chart-text'), width: 150, overflow: 'truncate' },
      pageIconColor: getColour('--accent'),
      pageTextStyle: { color: getColour('--chart-text') },
    },
    series: [
      {
        type: 'pie',
        radius: '60%',
        center: ['25%', '50%'],
        label: { show: false },
        emphasis: { itemStyle: { shadowBlur: 10, shadowColor: 'rgba(0, 0, 0, 0.5)' } },
        data: this.sold,
      },
    ],
  }));

  constructor() {
    super('cockpit-business');
  }
}
