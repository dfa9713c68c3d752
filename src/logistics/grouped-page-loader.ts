import { DataGroup } from '../core/data-group';
import type { RowsPage } from '../core/paged-rows';

/** Rows that one call may ask for, and the largest page. */
export const MOST_ROWS = 50;

/** Whole bills out of goods lines, with all their lines. No call reads more than fifty of them. */
export class GroupedPageLoader<Row extends object> extends DataGroup<Row> {
  constructor(groups: (keyof Row & string)[], aggregation: (keyof Row & string)[]) {
    super(groups, aggregation, { maxRows: MOST_ROWS, keepsRows: true });
  }

  override async loadData(
    ...[fetchPage, reset, pageSize]: Parameters<DataGroup<Row>['loadData']>
  ): Promise<RowsPage<Row>> {
    if (pageSize <= MOST_ROWS) return super.loadData(fetchPage, reset, pageSize);
    console.error(`pageSize不应当大于：${MOST_ROWS}`);
    return { rowsCount: 0, rows: [], footer: null, failed: true };
  }
}
