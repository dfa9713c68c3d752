/*
 * Checks the start of the client when scripts are missing, late or broken, and the loading ahead
 * of other screens. Routes are set before the page is opened, since they catch only later
 * requests.
 */
import { openScreen } from './support/app';
import { expect, test } from './support/test';

test('the welcome shows while no script has come yet', async ({ page }) => {
  // The handler neither answers nor aborts, so the scripts stay pending.
  await page.route('**/*.js', () => {});
  // The load event would wait for those scripts; `commit` returns as soon as the document begins
  // to arrive.
  await page.goto('/h5/', { waitUntil: 'commit' });
  await expect(page.getByText('欢迎访问材驿通')).toBeVisible();
});

test("the welcome says so when the application can't be loaded, and tries again", async ({ page }) => {
  await page.route('**/main-*.js', (route) => route.abort());
  await page.goto('/h5/');
  const again = page.getByRole('button', { name: '重新加载' });
  await expect(again).toBeVisible();
  // Without this the second attempt would be aborted as well.
  await page.unroute('**/main-*.js');
  await again.tap();
  await expect(page.getByRole('textbox', { name: '手机号' })).toBeVisible();
});

test('a broken configuration script leaves a client that starts, and says what is wrong', async ({ page }) => {
  const errors: string[] = [];
  page.on('console', (message) => message.type() === 'error' && errors.push(message.text()));
  // An unclosed brace is a syntax error, so nothing in the script runs.
  await page.route('**/config/cyr-base.js', (route) => route.fulfill({ body: 'var CompanyAppConfig = {' }));
  await page.goto('/h5/loginmobile');
  await expect(page.getByRole('textbox', { name: '手机号' })).toBeVisible();
  expect(errors.join()).toContain('没有定义：CompanyAppConfig、ExternalConfig、ExternalHost');
});

test.describe('in idle time', () => {
  test.use({ loadsAhead: true });

  test('the other screens are loaded', async ({ page }) => {
    const scripts = new Set<string>();
    page.on('requestfinished', (request) => request.resourceType() === 'script' && scripts.add(request.url()));
    await openScreen(page, 'home/my');
    await expect.poll(() => scripts.size).toBeGreaterThan(150);
  });
});
