import { expect, type Page } from '@playwright/test';
import type {} from '../../platform/phone/phone-bridge';
import { logIn } from './account';

export const APP = '/app/mobileh5ui/';

/** Starts the phone app as a logged-in user and goes on to a screen. */
export async function openScreen(page: Page, path: string, loginName?: string, companyId?: number): Promise<void> {
  await logIn(page, loginName, companyId);
  await page.goto(APP);
  await page.waitForURL(/\/home\//);
  await goTo(page, path);
}

/** Until then a back press leaves the page, as it leaves every page that is still loading. */
export async function firstScreen(page: Page): Promise<void> {
  await page.waitForFunction(() => history.state?.entry > 0);
}

/** Opens a screen without a reload, as the app itself does, and comes back when it is the one that is shown. */
export async function goTo(page: Page, path: string): Promise<void> {
  await firstScreen(page);
  await page.evaluate((url) => {
    const { href } = new URL(url, document.baseURI);
    if (href === location.href) return;
    // With its state, by which the client knows its own history entry. The router writes over it when the screen is there.
    history.replaceState({ ...history.state, isAsked: true }, '', href);
    dispatchEvent(new PopStateEvent('popstate'));
  }, path);
  await page.waitForFunction(() => !history.state?.isAsked);
}

/** Reads the dialog that is open and presses its button. */
export async function answerDialog(page: Page, text: string | RegExp, button = '确定'): Promise<void> {
  const dialog = page.getByRole('alertdialog');
  await expect(dialog).toContainText(text);
  await dialog.getByRole('button', { name: button }).tap();
  await expect(dialog.getByText(text)).toHaveCount(0);
}

/** What a user does while the network is gone. */
export async function withoutNetwork(page: Page, act: () => Promise<void>): Promise<void> {
  await page.context().setOffline(true);
  await act();
  await page.context().setOffline(false);
}
