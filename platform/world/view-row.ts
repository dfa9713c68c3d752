/**
 * One row of a view out of its parts, of which the later ones win. A literal that spreads several wide records takes
 * forty times as long.
 */
export const viewRow = <Head extends object, Item extends object, Rest extends object>(
  head: Head,
  item: Item,
  rest: Rest,
): Omit<Head, keyof Item | keyof Rest> & Omit<Item, keyof Rest> & Rest => Object.assign({}, head, item, rest);
