/*
 * Checks that toWebAddress completes a bare path with the page's base address and answers null for
 * script, data, malformed or absent addresses.
 */
import { toWebAddress } from './web-address';

it.each([
  ['https://shop.example/a?b=1', 'https://shop.example/a?b=1'],
  ['/h5/home/my', new URL('/h5/home/my', document.baseURI).href],
  ['javascript:alert(1)', null],
  [' java\nscript:alert(1)', null],
  ['data:text/html,x', null],
  ['http://[', null],
  [null, null],
])('returns to %j at %j', (address, expected) => {
  expect(toWebAddress(address)).toBe(expected);
});
