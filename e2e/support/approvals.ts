/*
 * Steers the approval screens in the browser and looks up matching test data on the platform.
 * Opening a list needs a logged-in page first, because the chosen version is stored under a key
 * built from the user and company in local storage. Processes are found on the platform's side,
 * while operating on them goes through the page alone.
 */
import type { Page } from '@playwright/test';
import type { Platform } from '../../platform/server';
import { workflowProcesses } from '../../platform/world/process-history';
import { currentStep, type Process } from '../../platform/world/processes';
import type { CompanyInfo, LoginInfo } from '../../src/core/account.types';
import { UserCacheKeys } from '../../src/core/enumerations';
import { goTo, openScreen } from './app';
import { expect } from './test';

export type Version = '1.0' | '2.0';

/** Opens a list of approvals as the workbench does, which chooses the generation first. */
export async function openApprovals(page: Page, version: Version = '2.0', user?: string): Promise<void> {
  await openScreen(page, 'home/my', user);
  await goToApprovals(page, version);
}

export async function goToApprovals(page: Page, version: Version): Promise<void> {
  await page.evaluate(
    ([userKey, companyKey, chosen]) => {
      const { UserContext } = JSON.parse(localStorage.getItem(userKey)!) as LoginInfo;
      const { UserUnid } = UserContext!;
      const { ShortCode } = JSON.parse(localStorage.getItem(`${companyKey}_${UserUnid}`)!) as CompanyInfo;
      // Choosing 1.0 at time 1700000000000 stores `-1:-1:1700000000000:1.0`.
      sessionStorage.setItem(`${ShortCode}_${UserUnid}_oaversion`, `-1:-1:${Date.now()}:${chosen}`);
    },
    [UserCacheKeys.UserInfo, UserCacheKeys.UserLastCompanyInfo, version] as const,
  );
  await goTo(page, 'oa/home/(pending:pending)');
}

export const rows = (page: Page) => page.locator('app-oa-list:visible .process');

/** What waits for the user at its first step. */
export function findWaiting(platform: Platform, template: string): Process {
  // The user id is fixed, so logging in as somebody else doesn't change the result. A process
  // without a current step never matches.
  const found = workflowProcesses(platform).find(
    (one) => one.TemplateName === template && currentStep(one)?.executors.some(({ userId }) => userId === 10_001),
  );
  if (!found) throw new Error(`No ${template} waits`);
  return found;
}

/** Taps a button of the process, fills the form and saves it. */
export async function operate(page: Page, action: string, opinion?: string, fill?: () => Promise<void>): Promise<void> {
  await page.getByRole('button', { name: action, exact: true }).tap();
  const field = page.getByLabel('请输入处理意见');
  // An empty opinion still clears the field. Without one, this wait makes sure the form is open
  // before `fill` runs.
  if (opinion !== undefined) await field.fill(opinion);
  else await expect(field).toBeVisible();
  await fill?.();
  // Returns after the tap, so the caller must wait for the outcome.
  await page.getByRole('button', { name: '保存' }).tap();
}
