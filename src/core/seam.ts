/** A page as the service counts them. */
export interface ServerPage {
  index: number;
  size: number;
}

/** A number alone is its own key: tables of numbers are faster than those of texts. */
export type RowKey = string | number;

/**
 * The place where the known rows of a list end, and by which the rows behind it are joined to them. A service gives whole
 * pages alone, so the next one is chosen to begin a little before that place: if the known end is no longer there, rows
 * have come, gone or changed places meanwhile, and only a list that is read anew can show each of them once.
 */
export class Seam<Row extends object> {
  /** How many rows of the service are known. */
  place = 0;
  private total: number | undefined;
  private lastKey: RowKey = '';
  private known = new Set<RowKey>();

  /** The columns tell a row from all others, whatever else in it may change. */
  constructor(private readonly columns: readonly (keyof Row & string)[]) {}

  keyOf(row: Row): RowKey {
    if (this.columns.length === 1) {
      const only = row[this.columns[0]];
      if (typeof only === 'number') return only;
    }
    let key = '';
    for (const column of this.columns) key += `_${String(row[column] ?? '').trim()}`;
    return key;
  }

  reset(): void {
    this.place = 0;
    this.total = undefined;
    this.known = new Set();
  }

  /**
   * The smallest page that holds the last known row and so many rows behind it. If none up to the largest size does, it is
   * the one that reaches furthest.
   */
  findPage(rows: number, largest = Infinity): ServerPage {
    const last = Math.max(this.place - 1, 0);
    let best = { index: 0, size: 0 };
    for (let size = Math.min(rows + 1, Math.floor(largest / 2) + 1); size <= largest; size++) {
      const index = Math.floor(last / size) + 1;
      if (index * size > best.index * best.size) best = { index, size };
      if (index * size >= this.place + rows) break;
    }
    return best;
  }

  /** Whether a page whose first row stands at `start` goes on where the known rows end. */
  getIsFitting(start: number, rows: readonly Row[], total: number | undefined): boolean {
    if (this.place === 0) return true;
    if (total !== this.total) return false;
    const [last, next] = [rows[this.place - start - 1], rows[this.place - start]];
    return last !== undefined && this.keyOf(last) === this.lastKey && (!next || this.keyOf(next) !== this.lastKey);
  }

  /** Some row before the seam stands behind it as well: it has changed places, and others may have passed it unseen. */
  getIsKnown(keys: Iterable<RowKey>): boolean {
    for (const key of keys) if (this.known.has(key)) return true;
    return false;
  }

  /** To the place behind the row with the last key. */
  move(place: number, keys: Iterable<RowKey>, lastKey: RowKey, total: number | undefined): void {
    this.place = place;
    this.lastKey = lastKey;
    this.total = total;
    for (const key of keys) this.known.add(key);
  }
}
