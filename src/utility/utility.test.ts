/*
 * Checks Utility's helpers on literal inputs, from magnitudes and addresses to JSON and merging.
 * The address test looks at an http page first and then stubs the global flag that turns it into
 * an https one.
 */
import { expect, it, vi } from 'vitest';
import { Utility } from './utility';

it.each([
  [10_000, 1000, '千'],
  [10_001, 10_000, '万'],
  [2e15, 1e15, '千兆'],
  [-5000, 0, ''],
])('finds the magnitude of %s', (value, level, text) => {
  // 10,000 is not above 1e4, so the search goes on to 1000; -5000 is above no level and gets the
  // empty one.
  expect(Utility.getNumberMagnitude(value)).toEqual({ level, text });
});

it.each([
  ['//a.b.c.d/x', 'http://a.b.c.d/x', 'https://a-b.c.d/x', 'https://a-b.c.d/x'],
  ['http://a.b.c.d.e/x', 'http://a.b.c.d.e/x', 'http://a.b.c.d.e/x', 'https://a-b.c.d.e/x'],
  ['a.b.com/x', 'http://a.b.com/x', 'https://a.b.com/x', 'a.b.com/x'],
  ['https://10.0.0.1:8080/x', 'https://10.0.0.1:8080/x', 'https://10.0.0.1:8080/x', 'https://10.0.0.1:8080/x'],
])('completes the address %s', (url, onHttpPage, onHttpsPage, fixed) => {
  expect(Utility.compleURL(url, true)).toBe(onHttpPage);
  vi.stubGlobal('isUseHttps', true);
  expect(Utility.compleURL(url, true)).toBe(onHttpsPage);
  // fixURL also turns http into https and joins labels from four upwards, so it alone changes the
  // five-label address; a.b.com/x gets no scheme from it.
  expect(Utility.fixURL(url, true)).toBe(fixed);
});

it('reads search texts, lists and file names', () => {
  expect(Utility.getSearchParams('?a=1&b=&c&d=%E9%92%A2&e=%')).toEqual({ a: '1', d: '钢', e: '%' });
  expect(Utility.concatUrlSearch('a?b=1', 'c=2')).toBe('a?b=1&c=2');
  expect(Utility.strToArray('')).toEqual(['']);
  expect(Utility.arrayToString(['a', '', null, 0])).toBe('a,0');
  expect(Utility.getFileNameAndSuffixByUrl('http://h/d.e/合同.PDF?x=1')).toEqual({
    fileName: '合同.PDF',
    suffix: 'pdf',
  });
  expect(Utility.getFileNameAndSuffixByUrl('http://h/d.e/file')).toEqual({ fileName: 'file', suffix: '' });
});

it('has no JSON for a record that holds itself', () => {
  const record: Record<string, unknown> = {};
  record['self'] = record;
  vi.spyOn(console, 'error')
    .mockImplementationOnce(() => {})
    .mockImplementationOnce(() => {});
  expect([Utility.jsonToString(record), Utility.ToJson(record)]).toEqual([null, undefined]);
});

it('merges records deeply without touching the sources or the prototype', () => {
  const source = { a: { b: [1, 2] }, c: undefined };
  // The record with __proto__ comes from JSON.parse, which makes it an own member; in a literal it
  // would set the prototype and never reach the merge.
  const merged = Utility.Extend(true, { a: { d: 1 }, c: 3 }, source, JSON.parse('{"__proto__":{"bad":1}}'));
  expect(merged).toEqual({ a: { b: [1, 2], d: 1 }, c: 3 });
  expect(source.a).toEqual({ b: [1, 2] });
  expect(({} as { bad?: number }).bad).toBeUndefined();
});
