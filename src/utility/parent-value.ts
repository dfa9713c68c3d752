/** The `parentvalue` of a row that belongs to every parent. */
export const ANY_PARENT = '*';

/**
 * Does a row of a pick list belong to the chosen parent, such as a material to its product? `parentvalue` holds whole
 * values: one, a list, or a text with any separators. Without a choice every row belongs.
 */
export function belongsToParent(parentvalue: unknown, parent: string | number | null | undefined): boolean {
  const wanted = String(parent ?? '').trim();
  if (!wanted || parentvalue === ANY_PARENT) return true;
  const parents = Array.isArray(parentvalue) ? parentvalue : String(parentvalue ?? '').split(/[^\p{L}\p{N}_-]/u);
  return parents.some((value) => String(value).trim() === wanted);
}
