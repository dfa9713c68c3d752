/*
 * Bundles the picture helper into one script, puts that into a real page and runs it there,
 * because canvas and image decoding need a browser. The sources are made in the page, and each
 * result is loaded again as an image, so that real pixels are measured.
 */
import { build } from 'esbuild';
import { fileURLToPath } from 'node:url';
import type * as images from '../src/core/image-util';
import { expect, test } from './support/test';

const IMAGE_UTIL = fileURLToPath(new URL('../src/core/image-util.ts', import.meta.url));

test('pictures are drawn smaller, drawings too, and keep their proportions', async ({ page }) => {
  // The bundle stays in memory and is read from outputFiles. As an injected plain script can't
  // export, what it exports hangs on the global `images`.
  const script = await build({
    entryPoints: [IMAGE_UTIL],
    bundle: true,
    format: 'iife',
    globalName: 'images',
    write: false,
  });
  await page.addScriptTag({ content: script.outputFiles[0].text });
  const sizes = await page.evaluate(async () => {
    const { ImageUtil } = (globalThis as unknown as { images: typeof images }).images;
    const load = async (address: string) => {
      const image = new Image();
      image.src = address;
      await image.decode();
      return image;
    };
    const source = document.createElement('canvas');
    [source.width, source.height] = [1000, 3000];
    const picture = await load(source.toDataURL());
    const drawing = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20"/>')}`;

    // 1000 by 3000 becomes 600 by 1800, a factor of 0.6 on both sides, well under 7000 in height.
    const results = [
      ImageUtil.imgToDataURL(picture, null, 2, 600, 7000, 0.8, 'jpeg'),
      await ImageUtil.svgToImgDataURL(document.createElement('canvas'), drawing, 0, 0, 1, 'png'),
    ];
    return Promise.all(
      results.map(async ({ data }) => {
        const { width, height } = await load(data!);
        return [data!.split(';')[0], width, height];
      }),
    );
  });
  // The drawing has the pixels of the screen, which shows two for one.
  expect(sizes).toEqual([
    ['data:image/jpeg', 600, 1800],
    ['data:image/png', 80, 40],
  ]);
});
