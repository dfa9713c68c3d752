/*
 * Shares a bill from the demo screen in three surroundings: the phone app, the browser inside
 * WeChat and a plain browser. What the page hands over is read from the call logs that
 * window.__phone and window.wx keep, where the last matching entry counts. Those entries arrive
 * some time after a tap, so they are polled. A login comes before each test, ahead of the hook
 * that opens the phone's screen.
 */
import type { Page } from '@playwright/test';
import type {} from '../platform/phone/phone-bridge';
import { logIn } from './support/account';
import { goTo } from './support/app';
import { expect, test } from './support/test';

/**
 * Eight hexadecimal digits must end the address, so nothing may follow the short code.
 */
const SHORT_ADDRESS = /\/mobile\/t\/[0-9a-f]{8}$/;

/**
 * wx is optional because the page may not have it yet when it is first asked.
 */
interface KitGlobals {
  wx?: { calls: { name: string; options: { title: string; link: string } }[] };
}

test.beforeEach(({ page }) => logIn(page));

test.describe('on a phone', () => {
  test.beforeEach(async ({ page }) => {
    await page.goto('/app/mobileh5ui/demo/share');
  });

  // Gives undefined until a share has been logged, which the polls accept as not yet.
  const findShare = (page: Page) =>
    page.evaluate(() => {
      const shares = window.__phone.calls.filter(({ plugin, call }) => plugin === 'Wechat' && call === 'share');
      return shares.at(-1)?.args[0] as
        { scene: number; message: { title: string; media: { webpageUrl: string } } } | undefined;
    });

  test('a bill goes to a chat or the timeline under a short address', async ({ page }) => {
    await page.getByRole('button', { name: '分享' }).tap();
    await expect
      .poll(() => findShare(page))
      .toMatchObject({ scene: 0, message: { title: '青禾样例钢铁贸易有限公司的销售单' } });
    const address = (await findShare(page))!.message.media.webpageUrl;
    expect(address).toMatch(SHORT_ADDRESS);
    const shared = await page.request.get(address);
    expect(await shared.text(), 'the bill, for people without a login').toContain('XS-20260105-018');

    await page.getByRole('button', { name: '朋友圈' }).tap();
    // The log still ends with the chat's scene 0 at first; the poll waits for the newer call.
    await expect.poll(() => findShare(page)).toMatchObject({ scene: 1 });
  });

  test('without WeChat the address can be copied, and back closes its box', async ({ page }) => {
    // Switched off after the page has loaded, so the app has to ask at the moment of sharing and
    // not just at the start.
    await page.evaluate(() => (window.__phone.answers.isWeChatInstalled = false));
    const share = page.getByRole('button', { name: '分享', exact: true });
    const box = page.getByRole('dialog', { name: '分享地址' });
    await share.tap();
    await expect(box.getByRole('textbox')).toHaveValue(SHORT_ADDRESS);
    // Back may close the box but not leave the screen: the share button must still be there.
    await page.goBack();
    await expect(box).toBeHidden();
    await expect(share).toBeVisible();

    await share.tap();
    await box.getByRole('button', { name: '复制' }).tap();
    await expect(page.getByText('已复制分享地址')).toBeVisible();
    await expect(box).toBeHidden();
    const copied = await page.evaluate(() => window.__phone.calls.find(({ call }) => call === 'copy')?.args[0]);
    expect(copied).toMatch(SHORT_ADDRESS);
  });
});

test.describe('inside WeChat', () => {
  // MicroMessenger in the user agent is what marks the browser as WeChat's.
  test.use({ userAgent: 'Mozilla/5.0 (Linux; Android 13) Chrome/120.0 Mobile MicroMessenger/8.0' });

  test('a screen shares the directory until it sets its own link', async ({ page }) => {
    await page.goto('/h5/demo/share');
    // Reads the link set last; without wx the empty default makes it undefined and the poll goes
    // on.
    const findShared = () =>
      page.evaluate(() => {
        const { calls = [] } = (window as unknown as KitGlobals).wx ?? {};
        return calls.filter(({ name }) => name === 'updateAppMessageShareData').at(-1)?.options.link;
      });
    await expect.poll(findShared).toMatch(/\/home\/p2addnewfriend$/);
    await page.getByRole('button', { name: '分享' }).tap();
    await expect.poll(findShared).toMatch(SHORT_ADDRESS);

    // Nobody who comes back to a shop shares the card that he has looked at.
    await goTo(page, 'trade-shop/detail/1/1/商铺/n');
    await expect.poll(findShared).toContain('/trade-shop/detail/1/');
    await goTo(page, 'p2bizcard/10002/1001/n');
    // Waiting for the card's link matters for the next step: without it the shop's earlier link
    // could still be the last one and pass.
    await expect.poll(findShared).toContain('/p2bizcardshare/10002/');
    await goTo(page, 'trade-shop/detail/1/1/商铺/n');
    await expect.poll(findShared).toContain('/trade-shop/detail/1/');
  });
});

test('in a plain browser a share makes the short address and shows nothing', async ({ page }) => {
  await page.goto('/h5/demo/share');
  // The wait is set up before the tap, or a quick answer could be missed. Dialogs are counted
  // after the answer is in.
  const answered = page.waitForResponse(/TempUrl\/CreatePost/);
  await page.getByRole('button', { name: '分享' }).tap();
  expect(await (await answered).json()).toMatchObject({ success: true });
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
});
