import { approvals } from './approvals.bench';
import { attachments } from './attachments.bench';
import type { Benchmark, Builds } from './bench';
import { core } from './core.bench';
import { evaluator } from './evaluator.bench';
import { filterPanel } from './filter-panel.bench';
import { firstScreen } from './first-screen.bench';
import { layout } from './layout.bench';
import { lists } from './lists.bench';
import { longDay } from './long-day.bench';
import { lorries } from './lorries.bench';
import { market } from './market.bench';
import { picker } from './picker.bench';
import { poster } from './poster.bench';
import { reports } from './reports.bench';
import { sales } from './sales.bench';
import { tabs } from './tabs.bench';

const BENCHMARKS: Record<string, Benchmark> = {
  firstScreen,
  tabs,
  evaluator,
  core,
  picker,
  lists,
  layout,
  sales,
  lorries,
  approvals,
  attachments,
  filterPanel,
  market,
  longDay,
  poster,
  reports,
};

/** Prints the lines of all benchmarks, or of the named ones. */
export async function runBenchmarks({ only, ...builds }: Builds & { only: string[] }): Promise<void> {
  for (const [name, benchmark] of Object.entries(BENCHMARKS)) {
    if (only.length > 0 && !only.includes(name)) continue;
    for (const [what, result] of await benchmark(builds)) console.log(`${what.padEnd(64)} ${result}`);
  }
}
