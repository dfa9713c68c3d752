/** The number at the beginning; nothing of it may go on behind what was read, as in "38,5" or "1.2.3". */
const NUMBER = /^[+-]?(\d{1,3}(,\d{3})+|\d*)(\.\d*)?(?![\d.,e])/i;

/**
 * The number that somebody has typed or pasted: also "3,850", "３８５０" and "3850元". NaN for a text that has none, or
 * that can be read in two ways. A number stays what it is.
 */
export function readNumber(value: unknown): number {
  if (typeof value === 'number') return value;
  const text = String(value ?? '').normalize('NFKC');
  const [digits = ''] = NUMBER.exec(text.trim()) ?? [];
  return parseFloat(digits.replaceAll(',', ''));
}
