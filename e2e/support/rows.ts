import { expect, type Locator } from '@playwright/test';

/** Waits until a list has rows that all fit, by their texts and the names of their pictures. One that loads has none. */
export async function expectEach(rows: Locator, fits: (text: string) => boolean): Promise<void> {
  const findOthers = async () => {
    const texts = await rows.evaluateAll((all) =>
      all.map((row) => [row.textContent, ...Array.from(row.querySelectorAll('img'), ({ alt }) => alt)].join(' ')),
    );
    return texts.length > 0 ? texts.filter((text) => !fits(text)) : 'no rows';
  };
  await expect.poll(findOthers).toEqual([]);
}
