/*
 * Checks GroupedPageLoader against a fake server that pages through a list in memory. The first
 * test follows one loader through two sources, so it also shows that a reset starts it anew.
 */
import { expect, it, vi } from 'vitest';
import type { QueryReply } from '../core/query-envelope';
import { GroupedPageLoader } from './grouped-page-loader';

interface Line {
  Id: string;
  Number: number | string | null;
  DetailRows?: Line[];
}

/**
 * One line per count: { A: 3 } becomes three lines with Id 'A', each with the text '1.1', so the
 * sums also prove that texts are added as figures.
 */
const linesOf = (bills: Record<string, number>): Line[] =>
  Object.entries(bills).flatMap(([Id, count]) => Array.from({ length: count }, () => ({ Id, Number: '1.1' })));

const serve = (lines: Line[]) =>
  vi.fn(async (pidx: number, psize: number): Promise<QueryReply<Line>> => {
    // Pages count from 1. Each reply gets fresh copies, so a loader that writes sums into its rows
    // can't alter the source.
    const rows = lines.slice((pidx - 1) * psize, pidx * psize).map((line) => ({ ...line }));
    return { status: 0, data: { rows, total: lines.length } };
  });

it('puts the lines of each bill together, keeps them, and reads no more than fifty at once', async () => {
  const loader = new GroupedPageLoader<Line>(['Id'], ['Number']);
  const few = serve(linesOf({ A: 3, B: 2, C: 1, D: 5, E: 2, F: 3, G: 5, H: 4 }));
  const page = await loader.loadData(few, true, 10);
  expect(page.rows.map(({ Id, Number, DetailRows }) => [Id, Number, DetailRows?.length])).toEqual([
    ['A', 3.3, 3],
    ['B', 2.2, 2],
    ['C', 1.1, 1],
    ['D', 5.5, 5],
    ['E', 2.2, 2],
    ['F', 3.3, 3],
    ['G', 5.5, 5],
    ['H', 4.4, 4],
  ]);

  // Sixty lines don't fit into one call of fifty, so the first call gives no bill yet; the second,
  // without reset, goes on and completes it with 60 × 1.1 = 66.
  const many = serve(linesOf({ A: 60 }));
  expect(await loader.loadData(many, true, 10)).toMatchObject({ rowsCount: 0, isMoreThanMaxLoadDataTimes: true });
  expect((await loader.loadData(many, false, 10)).rows).toMatchObject([{ Id: 'A', Number: 66 }]);
});

it('refuses larger pages', async () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const fetchPage = serve([]);
  const page = await new GroupedPageLoader<Line>(['Id'], []).loadData(fetchPage, true, 51);
  expect(page).toMatchObject({ failed: true, rows: [] });
  expect(fetchPage).not.toHaveBeenCalled();
  expect(error).toHaveBeenCalledOnce();
});
