/*
 * Presses back in many situations and checks where the user ends up: in the layer below, on the
 * screen before, or at the question whether to leave. The same client is tried as a phone app, in
 * a browser, in WeChat, in WeCom and inside a frame, since leaving looks different in each.
 * `expectQuestion` is the common end of most paths and leaves the question closed, so that one
 * more press opens it again.
 */
import type { Page } from '@playwright/test';
import { acceptAgreement, logIn } from './support/account';
import { answerDialog, firstScreen, goTo } from './support/app';
import { expect, pressBack, pressForward, test } from './support/back';

const APP = '/app/mobileh5ui';
const QUESTION = '您想要退出应用吗?';

/**
 * Exact names matter in a long list: '单据1' would otherwise match '单据10' as well.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });

/** A page that nobody has touched is left at the first press, whatever it does. A key counts, and opens nothing. */
async function touch(page: Page): Promise<void> {
  await firstScreen(page);
  await page.keyboard.press('Tab');
}

/** Each press opens the question or closes it again: nobody is led out without a word, or kept without one. */
async function expectQuestion(page: Page): Promise<void> {
  const question = page.getByRole('alertdialog', { name: QUESTION });
  // The second round shows that closing the question has set it up again, and that the next press
  // does not slip past it.
  for (let count = 0; count < 2; count++) {
    await pressBack(page);
    await expect(question).toBeVisible();
    await pressBack(page);
    await expect(question).toBeHidden();
  }
}

const CLOSED = (page: Page) => expect(page.getByText('应用已退出')).toBeVisible();
const PAGE_BEFORE = (page: Page) => expect(page).toHaveURL(/platform\/news/);
/**
 * The expression is a string, so TypeScript does not ask for a declaration of `wx`. It is polled
 * because the call may come some time after the answer.
 */
const WINDOW_CLOSED = (page: Page) =>
  expect.poll(() => page.evaluate('wx.calls.some(({ name }) => name === "closeWindow")')).toBe(true);
/** WeCom closes its window only for applications that a company has set up. */
const REFUSED = (page: Page) => expect(page.getByText('无权使用此功能，请联系管理人员')).toBeVisible();

for (const { where, folder, userAgent, expectLeft } of [
  { where: 'on a phone', folder: APP, expectLeft: CLOSED },
  { where: 'in a browser', folder: '/h5', expectLeft: PAGE_BEFORE },
  { where: 'in WeChat', folder: '/h5', userAgent: 'MicroMessenger/8.0.40', expectLeft: WINDOW_CLOSED },
  { where: 'in WeCom', folder: '/h5', userAgent: 'MicroMessenger/7.0.1 wxwork/4.1.0', expectLeft: REFUSED },
]) {
  test.describe(where, () => {
    // `test.use` holds for the surrounding group alone, so the other places keep their own agent.
    // The agent for WeCom carries the mark of WeChat too, and a client that looked for
    // `MicroMessenger` alone would mix them up.
    if (userAgent)
      test.use({ userAgent: `Mozilla/5.0 (Linux; Android 13) Chrome/120 Mobile Safari/537.36 ${userAgent}` });

    test('back leads from the third detail to the list at its row, the tab and out', async ({ page }) => {
      await logIn(page);
      await page.goto(`${folder}/demo/home/transaction`);
      await button(page, '列表').tap();
      await button(page, '单据60').tap();
      // Leaves the details 60, 61 and 62 behind one another in the history, with the last one
      // open.
      for (const id of [60, 61]) {
        await expect(heading(page, `详情${id}`)).toBeVisible();
        await button(page, '下一张').tap();
      }
      await expect(heading(page, '详情62')).toBeVisible();
      // The way back has to survive a reload, so it cannot rest on what the client holds in
      // memory.
      await page.reload();
      await expect(heading(page, '详情62')).toBeVisible();

      for (const last of [61, 60]) {
        await pressBack(page);
        await expect(heading(page, `详情${last}`)).toBeVisible();
      }
      await pressBack(page);
      await expect(button(page, '单据60')).toBeVisible();
      // Forward must not reopen the detail that was just left. If it did, the following back would
      // end on the list, and the address of the tab would not appear.
      await pressForward(page);
      await pressBack(page);
      await expect(page).toHaveURL(/home\/transaction$/);

      await expectQuestion(page);
      // `expectQuestion` ends with the question closed, so this press opens it, and the answer
      // then leads out.
      await pressBack(page);
      await answerDialog(page, QUESTION);
      await expectLeft(page);
    });
  });
}

test('each press closes the topmost of what is open, and then leaves the screen', async ({ page }) => {
  await acceptAgreement(page);
  await page.goto(`${APP}/demo/msglist`);
  await button(page, '列表').tap();
  await goTo(page, 'demo/widgets');
  await button(page, '筛选').tap();
  const panel = page.getByRole('dialog', { name: '筛选条件' });
  await panel.getByRole('button', { name: /^品名/ }).tap();
  const picker = page.getByRole('radiogroup');
  await expect(picker).toBeVisible();
  // One press may take away one layer: the picker goes, while the panel that opened it stays.
  await pressBack(page);
  await expect(picker).toHaveCount(0);
  await expect(panel).toBeVisible();
  await pressBack(page);
  await expect(panel).toBeHidden();

  // The progress overlay holds the screen until its × is there.
  await page.getByRole('button', { name: '进度' }).tap();
  const progress = page.getByRole('progressbar');
  // This press must not cancel anything. The × is awaited before the next one, which then closes
  // the overlay and gives the caller its answer.
  await pressBack(page);
  await expect(button(page, '关闭')).toBeVisible();
  await pressBack(page);
  await expect(progress).toHaveCount(0);
  await expect(page.locator('#answer')).toHaveText('已取消');

  await pressBack(page);
  await expect(page).toHaveURL(/msglist$/);
});

test('no press is dead, and home is no trap', async ({ page }) => {
  await acceptAgreement(page);
  // `screens` are the ends of the addresses that one press after another must lead to, and then
  // the question has to come. From `h5-loans` with `register` opened, the first press shows
  // `h5-loans`, the second `loginmobile`, the third asks. A screen reached by a link has nothing
  // of the app behind it, so the client has to supply the screen to go back to.
  const roads = [
    // A guest who comes by a shared link.
    { start: '/h5/p2bizcard/1/2/n', screens: ['home/p2addnewfriend'] },
    { start: '/h5/trade-shop/detail/1/2/3/n', screens: ['home/shop'] },
    { start: '/h5/home/p2addnewfriend', opens: 'p2bizcard/1/2/n', screens: ['home/p2addnewfriend'] },
    { start: `${APP}/h5-loans`, opens: 'register', screens: ['h5-loans', 'loginmobile'] },
    { start: `${APP}/login`, opens: 'register', screens: ['login'] },
    // What a guest is refused is said first, and the first press closes that.
    { start: `${APP}/msglist/3`, isRefused: true, screens: ['loginmobile'] },
    { start: `${APP}/addcarno/1/add`, screens: ['loginmobile'] },
  ];
  for (const { start, opens, isRefused, screens } of roads) {
    await test.step(start, async () => {
      await page.goto(start);
      await touch(page);
      if (opens) await goTo(page, opens);
      if (isRefused) {
        const prompt = page.getByRole('alert');
        await expect(prompt).toBeVisible();
        await pressBack(page);
        await expect(prompt).toBeHidden();
      }
      for (const screen of screens) {
        await pressBack(page);
        // The path alone is compared, so a query behind it does no harm.
        await expect(page).toHaveURL((url) => url.pathname.endsWith(screen));
      }
      await expectQuestion(page);
    });
  }
});

test('the first tab after a start asks whether to leave, and stays', async ({ page }) => {
  await logIn(page);
  await page.goto('/app/');
  await expect(page).toHaveURL(/\/home\/tradeshopv2/);
  // The head of a column, where a tap does nothing.
  await page.getByText('涨跌', { exact: true }).tap();
  await expectQuestion(page);
  await expect(page).toHaveURL(/\/home\/tradeshopv2/);
});

test('back gives up a screen that is still loading, and fast presses never lead out', async ({ page }) => {
  await page.goto(`${APP}/demo/home/transaction`);
  await button(page, '列表').tap();
  await expect(page).toHaveURL(/msglist$/);
  // Two handles on a held script: `isAsked` tells the test that the request has arrived, `send`
  // lets it go. Both are used in the same turn of the route handler, so `send` is in place when
  // `asked` continues.
  const script = { isAsked: () => {}, send: () => {} };
  const asked = new Promise<void>((resolve) => (script.isAsked = resolve));
  await page.route('**/*.js', async (route) => {
    script.isAsked();
    await new Promise<void>((resolve) => (script.send = resolve));
    await route.continue();
  });
  await button(page, '单据1').tap();
  await asked;
  await pressBack(page);
  script.send();
  // Waits for the handlers that are still running, so the late script is on its way before the
  // next row is tapped. Detail 1 must not come up in place of detail 2.
  await page.unrouteAll({ behavior: 'wait' });
  await button(page, '单据2').tap();
  await expect(heading(page, '详情2')).toBeVisible();

  // Three presses without a pause may be taken singly or together, so the number of steps is left
  // open. Pressing goes on until the question shows, which it could not do if the app had been
  // left.
  await Promise.all([1, 2, 3].map(() => pressBack(page)));
  await expect(heading(page, '详情2')).toBeHidden();
  await expect(async () => {
    await pressBack(page);
    await expect(page.getByRole('alertdialog', { name: QUESTION })).toBeVisible({ timeout: 1000 });
  }).toPass();
});

test('inside another page the client costs no back press', async ({ page }) => {
  await page.goto('/platform/news');
  // Taken before the frame exists. A frame shares the history of the page around it, so each entry
  // the client added would raise this number and cost the reader a press.
  const before = await page.evaluate(() => history.length);
  await page.evaluate(() => {
    document.body.innerHTML = '<iframe src="/h5/demo/msglist" width="390" height="700"></iframe>';
  });
  const frame = page.frameLocator('iframe');
  await frame.getByRole('button', { name: '单据3', exact: true }).tap();
  await expect(frame.getByText('详情3')).toBeVisible();
  await frame.getByRole('button', { name: '返回' }).tap();
  await expect(frame.getByText('实例1，详情0')).toBeVisible();
  expect(await page.evaluate(() => history.length)).toBe(before);
});
