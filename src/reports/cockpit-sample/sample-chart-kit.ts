import { GaugeChart, PieChart } from 'echarts/charts';
import { LegendScrollComponent } from 'echarts/components';
import { use } from 'echarts/core';

/** The chart kit with what the sample dashboards need beyond it. */
use([GaugeChart, LegendScrollComponent, PieChart]);

export { init } from '../chart-kit';
