/*
 * Checks the size limits and the conversion of data URLs, failing inputs included.
 */
import { expect, it, vi } from 'vitest';
import { fitSize, ImageUtil } from './image-util';

// In the second row the width limit gives 600 x 1800, then the height limit makes the width 600 *
// 1000 / 1800 = 333.3, cut to 333.
it.each([
  [2000, 6000, 600, 7000, [600, 1800]],
  [2000, 6000, 600, 1000, [333, 1000]],
  [2000, 6000, 0, undefined, [2000, 6000]],
])('fits %s x %s into %s x %s', (width, height, maxWidth, maxHeight, size) => {
  expect(fitSize(width, height, maxWidth, maxHeight)).toEqual(size);
});

it('turns a data URL into a blob, and anything else into none', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const blob = ImageUtil.convertBase64ToBlob('data:image/png;base64,/+8=');
  expect([blob?.type, blob?.size]).toEqual(['image/png', 2]);
  expect(['', 'data:image/png;base64', 'data:image/png,AAAA'].map(ImageUtil.convertBase64ToBlob)).toEqual([
    null,
    null,
    null,
  ]);
});
