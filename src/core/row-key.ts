/** A number alone is its own key: tables of numbers are faster than those of texts. */
export type RowKey = string | number;

/** The columns tell a row from all others, whatever else in it may change. */
export function keyBy<Row extends object>(columns: readonly (keyof Row & string)[]): (row: Row) => RowKey {
  const [only] = columns;
  const join = (row: Row) => columns.map((column) => `_${String(row[column] ?? '').trim()}`).join('');
  if (columns.length > 1) return join;
  return (row) => (typeof row[only] === 'number' ? row[only] : join(row));
}
