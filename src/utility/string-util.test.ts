/*
 * Checks StringUtil on small literal inputs, from compression and markup to queries and ids; the
 * markup test stubs a global to notice a handler that runs.
 */
import { expect, it, vi } from 'vitest';
import { StringUtil } from './string-util';

it('compresses a text into one unit for each phrase', () => {
  // The first a and b go out as themselves while ab becomes 0x100; the remaining abab is then
  // 0x100 twice.
  expect(Array.from(StringUtil.compress('ababab'), (unit) => unit.charCodeAt(0))).toEqual([0x61, 0x62, 0x100, 0x100]);
  expect(StringUtil.compress('')).toBe('');
});

it('reads the text of markup without running any of it', () => {
  const onError = vi.fn();
  vi.stubGlobal('onBrokenImage', onError);
  expect(
    StringUtil.htmlDecode(' 库存<b>不足</b> &amp; 已锁定<img src="x:" onerror="onBrokenImage()"><script>1</script>'),
  ).toBe(' 库存不足 & 已锁定');
  expect(onError).not.toHaveBeenCalled();
  expect(StringUtil.htmlDecode(StringUtil.htmlEncode('a<b>&\u00a0"'))).toBe('a<b>&\u00a0"');
});

it('replaces every occurrence, taking both texts literally', () => {
  // Read as a replacement pattern, $& would put {c} back.
  expect(StringUtil.replaceAll('{c}.a/{c}', '{c}', '$&')).toBe('$&.a/$&');
});

it('keeps the query parameters with exactly one "="', () => {
  expect(StringUtil.getQueryStringParameters('a?X=1&y=2=3&z')).toEqual({ x: '1' });
});

it('writes storage paths and ids', () => {
  expect(StringUtil.generate_rs_put_path('b', 'k?>', 'image/png')).toBe('/rs-put/YjprPz4=/mimeType/aW1hZ2UvcG5n');
  expect(StringUtil.base64_encode('钢')).toBe('6ZKi');
  const [first, second] = [StringUtil.uniqid('p'), StringUtil.uniqid('p')];
  expect(first).toMatch(/^p[0-9a-f]{13}$/);
  // The counter rises with each call, so two ids made within one second still differ.
  expect(second).not.toBe(first);
  expect(StringUtil.random()).toMatch(/^[0-9a-z]{12}$/);
});
