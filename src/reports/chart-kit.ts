import { BarChart, LineChart } from 'echarts/charts';
import { GridComponent, LegendComponent, TitleComponent, TooltipComponent } from 'echarts/components';
import { init, setPlatformAPI, use } from 'echarts/core';
import { SVGRenderer } from 'echarts/renderers';

/** What the dashboards need of the chart kit. It is heavier than the whole first screen: load it when a chart is drawn. */
use([BarChart, LineChart, GridComponent, LegendComponent, TitleComponent, TooltipComponent, SVGRenderer]);

// Without a canvas the kit goes by the usual widths of letters. Measuring them took a quarter of the drawing time.
setPlatformAPI({ createCanvas: () => null! });

export { init };
