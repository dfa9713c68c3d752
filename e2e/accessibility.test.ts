import type { Page } from '@playwright/test';
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { acceptAgreement, logIn } from './support/account';
import { goTo } from './support/app';
import { SCREENS, UNSEEN } from './support/screens';
import { expect, test } from './support/test';

/** So many screens are looked at by one visit of the app. */
const VISIT = 8;
const RULES = {
  // A tab has its name in the tab bar.
  'page-has-heading-one': { enabled: false },
  'label-content-name-mismatch': { enabled: true },
};

interface AxeWindow {
  axe?: {
    run(
      options: object,
    ): Promise<{ violations: { id: string; nodes: { html: string; any: { message: string }[] }[] }[] }>;
  };
}

// The script itself, which one document takes once: the package's own way loads it for each check and takes ten times as long.
const { resolve } = createRequire(import.meta.url);
const AXE = readFileSync(createRequire(resolve('@axe-core/playwright')).resolve('axe-core/axe.min.js'), 'utf8');

/** A text that comes late leaves its place empty for a moment; what is wrong for good is wrong at the last look too. */
const LOOKS = 3;

async function findFaults(page: Page): Promise<string[]> {
  let faults = await look(page);
  for (let looks = 1; faults.length > 0 && looks < LOOKS; looks++) faults = await look(page);
  return faults;
}

/** What is wrong on the screen, once its spinners and motions have gone. The dark theme can only differ in its colours. */
async function look(page: Page): Promise<string[]> {
  await page.locator('#waiteloading').waitFor({ state: 'hidden' });
  await expect(page.locator('.spinner:visible')).toHaveCount(0);
  const faults = await runAxe(page, { rules: RULES });
  await showTheme(page, 'dark');
  const darkFaults = await runAxe(page, { runOnly: ['color-contrast'] });
  await showTheme(page, 'light');
  return [...faults, ...darkFaults.map((fault) => `dark: ${fault}`)];
}

async function runAxe(page: Page, options: object): Promise<string[]> {
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(AXE);
  return page.evaluate(async (chosen) => {
    await Promise.allSettled(document.getAnimations().map(({ finished }) => finished));
    const { violations } = await (window as AxeWindow).axe!.run({ ...chosen, resultTypes: ['violations'] });
    return violations.flatMap(({ id, nodes }) =>
      nodes.map(({ html, any }) => `${id}: ${html.slice(0, 160)} ${any[0]?.message ?? ''}`),
    );
  }, options);
}

/** The style sheet has both palettes; the one that the client has set on the body would win over it. */
async function showTheme(page: Page, theme: 'light' | 'dark'): Promise<void> {
  await page.evaluate((name) => {
    const { classList, style } = document.body;
    for (const property of [...style]) if (property.startsWith('--')) style.removeProperty(property);
    classList.toggle('mytheme-dark', name === 'dark');
    classList.toggle('mytheme-light', name === 'light');
  }, theme);
}

function readBuiltScreens(): string[] {
  const source = readFileSync(new URL('../src/shell/routes/screens.ts', import.meta.url), 'utf8');
  return [...source.matchAll(/^ {2}'([\w-]+)': *(?:async )?\(\)/gm)].map(([, id]) => id);
}

test('every screen that is built has its line in e2e/support/screens.ts', () => {
  const known = [...Object.keys(SCREENS.guest), ...Object.keys(SCREENS.user), ...UNSEEN];
  expect(readBuiltScreens().filter((id) => !known.includes(id))).toEqual([]);
});

test('everybody can use the screens of a guest', async ({ page }) => {
  await acceptAgreement(page);
  for (const [id, path] of Object.entries(SCREENS.guest)) {
    await page.goto(path);
    expect.soft(await findFaults(page), id).toEqual([]);
  }
});

/** What lies over a page, by what opens it. */
const LAYERS = [
  ['/h5/demo/kit', ['询问', '输入', '操作表', '轻提示', '全屏层', '开单日期']],
  ['/h5/demo/widgets', ['品名', '多个品名', '筛选', '进度']],
] as const;

for (const [path, openers] of LAYERS) {
  test(`everybody can use the layers of ${path}`, async ({ page }) => {
    test.slow();
    await page.goto(path);
    expect.soft(await findFaults(page), path).toEqual([]);
    for (const opener of openers) {
      await page.goto(path);
      await page.locator('#waiteloading').waitFor({ state: 'hidden' });
      await page.getByRole('button', { name: opener }).or(page.getByLabel(opener)).first().tap();
      expect.soft(await findFaults(page), opener).toEqual([]);
    }
  });
}

const screens = Object.entries(SCREENS.user);
for (let first = 0; first < screens.length; first += VISIT) {
  const visit = screens.slice(first, first + VISIT);
  test(`everybody can use ${visit.map(([id]) => id.replace('app-', '')).join(', ')}`, async ({ page, platform }) => {
    test.slow();
    await logIn(page);
    await page.goto('/app/mobileh5ui/');
    await page.waitForURL(/\/home\//);
    for (const [id, address] of visit) {
      const path = typeof address === 'string' ? address : address(platform);
      if (path.startsWith('/')) await page.goto(path);
      else await goTo(page, path);
      expect.soft(await findFaults(page), id).toEqual([]);
    }
  });
}
