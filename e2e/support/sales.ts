import type { Page, Request } from '@playwright/test';

/** Opens the list of a field and takes an entry. */
export async function choose(page: Page, field: string, entry: string): Promise<void> {
  await page
    .getByRole('button', { name: new RegExp(`^${field}`) })
    .last()
    .tap();
  await page.getByRole('radio', { name: entry, exact: true }).tap();
  await page.getByRole('radio').first().waitFor({ state: 'hidden' });
}

/** Types into a field and leaves it. */
export async function fillIn(page: Page, field: string, text: string): Promise<void> {
  const box = page.getByRole('textbox', { name: new RegExp(`^${field}`) }).last();
  await box.tap();
  await box.fill(text);
  await box.blur();
}

/** What an act is sent. */
export async function sentBy(page: Page, act: string, tap: () => Promise<void>) {
  const isMeant = (request: Request) => request.method() === 'POST' && request.url().includes(`act=${act}`);
  const [request] = await Promise.all([page.waitForRequest(isMeant), tap()]);
  return JSON.parse(new URLSearchParams(request.postData() ?? '').get('json')!);
}
