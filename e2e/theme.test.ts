/*
 * Checks that a stored choice of theme wins over the phone's colour scheme and that without one
 * the phone decides, on two page loads and after the phone changes.
 */
import { acceptAgreement } from './support/account';
import { expect, test } from './support/test';

const CASES = [
  { system: 'dark', chosen: null, shown: 'mytheme-dark' },
  { system: 'dark', chosen: 'Light', shown: 'mytheme-light' },
  { system: 'light', chosen: 'Dark', shown: 'mytheme-dark' },
] as const;

for (const { system, chosen, shown } of CASES) {
  test(`on a ${system} phone the choice ${chosen ?? 'none'} shows ${shown}, also after a restart`, async ({ page }) => {
    await page.emulateMedia({ colorScheme: system });
    await acceptAgreement(page);
    if (chosen) {
      await page.evaluate((mode) => localStorage.setItem('USEDATA_MyTheme', `-1:-1:${Date.now()}:${mode}`), chosen);
    }
    await page.goto('/app/mobileh5ui/loginmobile');
    await expect(page.locator('body')).toHaveClass(shown);
    await page.goto('/app/');
    await expect(page.locator('body')).toHaveClass(shown);
    // Read from the body's inline style, where a value from a stylesheet would not appear.
    const barColour = await page.evaluate(() => document.body.style.getPropertyValue('--BarBackgroundColor'));
    expect(barColour).toBe(shown === 'mytheme-dark' ? '#000000' : '#ffffff');

    // The phone changes while the client is open.
    await page.emulateMedia({ colorScheme: system === 'dark' ? 'light' : 'dark' });
    // The one case without a choice starts dark, so the switched phone is light.
    await expect(page.locator('body')).toHaveClass(chosen ? shown : 'mytheme-light');
  });
}
