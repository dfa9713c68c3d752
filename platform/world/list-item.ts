/** A row of a pick list. */
export interface ListItem {
  value: number;
  text: string;
  pinyin: string;
}

/** Numbered from 1 on. */
export const list = (...entries: [text: string, pinyin: string][]): ListItem[] =>
  entries.map(([text, pinyin], index) => ({ value: index + 1, text, pinyin }));
