import { StringUtil } from '../utility/string-util';

/** Shorter values say nothing, and striking them would leave nothing to read. */
const SHORTEST = 4;

interface Sent {
  url: string;
  data?: object | FormData | null;
}

/** An error page may quote the request: what was sent is struck out before anybody else reads the page. */
export function strikeSentValues(page: string, { url, data }: Sent): string {
  const query = new URLSearchParams(/\?([^#]*)/.exec(url)?.[1] ?? '');
  const fields = data instanceof FormData ? [...data.values()] : data;
  const values = new Set<string>();
  for (const value of [...query.values(), ...leavesOf(fields)]) {
    const json = JSON.stringify(value).slice(1, -1);
    for (const text of [
      value,
      encodeURIComponent(value),
      json,
      StringUtil.htmlEncode(value),
      StringUtil.htmlEncode(json),
    ]) {
      if (text.length >= SHORTEST) values.add(text);
    }
  }
  // A long value goes before the short one that it contains.
  const longestFirst = [...values].sort((one, other) => other.length - one.length);
  return longestFirst.reduce((text, value) => text.replaceAll(value, '***'), page);
}

/** The texts and numbers of a record, also those in a field that is a record as text. */
function leavesOf(value: unknown): string[] {
  if (value == null || typeof value === 'boolean' || typeof value === 'function') return [];
  if (typeof value === 'object') return Object.values(value).flatMap(leavesOf);
  const text = String(value);
  if (!/^\s*[{[]/.test(text)) return [text];
  try {
    return [text, ...leavesOf(JSON.parse(text))];
  } catch {
    return [text];
  }
}
