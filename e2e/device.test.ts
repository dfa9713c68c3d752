/*
 * Calls the client's device object from inside the page and checks what the user or the platform
 * then sees. Tests under '/app/' run against a simulated phone that records calls in
 * window.__phone, while those under '/h5/' run as a plain browser or under the user agent of a
 * chat app. Since code in page.evaluate can return only plain data, results come back as small
 * objects or are left in the document title, where they can be awaited.
 */
import { chromium, type Page } from '@playwright/test';
import { CHROMIUM } from '../playwright.config';
import type {} from '../platform/phone/phone-bridge';
import type {} from '../src/device/device-factory';
import { logIn } from './support/account';
import { expect, test } from './support/test';

/**
 * Types just the one value that the update test reads; the cast to it checks nothing at run time.
 */
interface ConfigGlobals {
  ExternalConfig: { versionMinor: number };
}
interface KitGlobals {
  wx: { calls: { name: string }[] };
}

/**
 * Waits until the client has put its device object on window, because the tests call it directly
 * and would find nothing there any earlier.
 */
async function openClient(page: Page, address: string): Promise<void> {
  await page.goto(address);
  await page.waitForFunction(() => window.CSWL_DEVICEINSTANCE);
}

test('a picture taken with the phone can be shown and read', async ({ page }) => {
  await openClient(page, '/app/');
  const picture = await page.evaluate(async () => {
    const device = window.CSWL_DEVICEINSTANCE!;
    // The camera answers through a callback, which the promise turns into something to await.
    const address = await new Promise<string | null>((resolve) => device.camera(resolve));
    const shown = Object.assign(new Image(), { src: address });
    // Decoding rejects when the address holds no readable image, so a broken picture fails here
    // and not later by its width.
    await shown.decode();
    const read = await device.localFileReader(address!, 'image/jpeg', 'buffer');
    return { width: shown.width, isRead: read!.size! > 0 && read!.size === (read!.file as ArrayBuffer).byteLength };
  });
  expect(picture).toEqual({ width: 160, isRead: true });
});

test('a page in the in-app browser hands a file to the app', async ({ page, platform }) => {
  await openClient(page, '/app/');
  // The callback writes what it received into the title, which the test can watch from outside the
  // page.
  await page.evaluate((address) => {
    window.CSWL_DEVICEINSTANCE!.openInNewBrowser(address, '_blank', null, null, ({ data }) => {
      document.title = JSON.stringify(data.data);
    });
  }, `${platform.origin}/outside/appstatement/caiyitong/agreement.html`);
  const opened = page.locator('[data-phone=in-app-browser]');
  const send = () =>
    opened.locator('iframe').evaluate((frame: HTMLIFrameElement) => {
      const inner = frame.contentWindow as unknown as { sendMessageToExternalContainer?: (...args: unknown[]) => void };
      // This message must leave no trace: the title is compared as a whole and may hold only the
      // data of 'openfile'.
      inner.sendMessageToExternalContainer?.('other', { url: 'no' });
      inner.sendMessageToExternalContainer?.('openfile', { url: 'a.pdf' });
      return 'sendMessageToExternalContainer' in inner;
    });
  // The function may not be in the frame yet, so sending is repeated until it is; the optional
  // calls do nothing before that.
  await expect.poll(send).toBe(true);
  await expect(page).toHaveTitle('{"url":"a.pdf"}');
  await opened.getByRole('button', { name: '关闭' }).click();
  await expect(opened).toBeHidden();
});

test('the phone opens the updated client, and the old one after an update that broke off', async ({ page }) => {
  const CONFIG = ['mobileh5ui/config', 'cyr-release-android.js'];
  const MISSING = ['mobileh5ui', 'missing.css'];
  await openClient(page, '/app/');

  /** Runs an update and goes where the client goes after one. */
  const update = async (files: string[][]) => {
    const { success, startPage } = await page.evaluate(async (paths) => {
      const root = `${location.origin}/mobile/HotUpdate/android`;
      // A pair of folder and name becomes one item: CONFIG is loaded from the root followed by
      // 'mobileh5ui/config/cyr-release-android.js'.
      const items = paths.map(([localpath, name]) => ({ name, localpath, loadpath: `${root}/${localpath}/${name}` }));
      const device = window.CSWL_DEVICEINSTANCE!;
      const result = await device.updateMinorVersion(items);
      // Asked for after the update has settled, so that it is the start page which that update
      // left behind.
      return { success: result.success, startPage: device.getWWWRootHTMLPath()! };
    }, files);
    await page.goto(startPage);
    await page.waitForURL(/caiyitong\/www\/mobileh5ui/);
    await page.waitForFunction(() => window.CSWL_DEVICEINSTANCE);
    const version = await page.evaluate(() => (window as unknown as ConfigGlobals).ExternalConfig.versionMinor);
    return { success, version };
  };

  // The broken update has to come first, while the version is still 0. It contains the same new
  // config as the good one, so a version of 1 here would mean that part of a failed update had
  // been taken over.
  expect(await update([CONFIG, MISSING])).toEqual({ success: false, version: 0 });
  expect(await update([CONFIG])).toEqual({ success: true, version: 1 });
});

test('an opened notification leads to the messages, and badge and unread count follow', async ({ page }) => {
  await logIn(page);
  // Listening starts before the page is opened, or the request could be over already. It is kept
  // as the pattern for the one sent below.
  const asking = page.waitForRequest(/GetUserMsgDataAsync/);
  await page.goto('/app/');
  const messages = page.getByRole('navigation', { name: '主导航' }).getByRole('button', { name: '消息' });
  await expect(messages).toContainText('99+');
  const badges = () =>
    page.evaluate(() =>
      window.__phone.calls.filter(({ call }) => call === 'setBadgeNumber').map(({ args }) => args[0]),
    );
  await expect.poll(badges).toEqual([0]);

  // The user reads the trade messages on another device.
  const asked = await asking;
  const form = Object.fromEntries(new URLSearchParams(asked.postData()!));
  // All fields of the client's own request are kept except the method and its arguments, so the
  // platform takes this as coming from the same user.
  const read = { ...form, Method: 'SetReadMsgRecordByType', Args: '{"Type":3}' };
  expect((await page.request.post(asked.url(), { form: read })).ok()).toBe(true);

  await page.evaluate(() => window.__phone.openNotification({ MsgRecordId: 1, UserUNID: 2, TenantShortCode: 'qhgm' }));
  await expect(page).toHaveURL(/\/home\/msg-category$/);
  await expect(messages).toHaveAttribute('aria-current', 'page');
  // The count falls from '99+' to 7 only if the client asks again after the notification, since
  // the reading was done outside the page.
  await expect(messages).toHaveText('消息7条未读');
  // The second 0 shows that opening the notification set the badge once more.
  expect(await badges()).toEqual([0, 0]);
});

test('a notification opened before the login is done leads to the messages after it', async ({ page, platform }) => {
  await logIn(page);
  // The late answer keeps the start of the client open for three seconds, so that the notification
  // arrives in the middle of it.
  platform.fail({ path: 'Version/GetConfig', kind: 'late', delay: 3000 });
  await page.goto('/app/');
  // The first badge call shows that the client is already talking to the phone; the object itself
  // may not exist at first, hence the optional access.
  await page.waitForFunction(() => window.__phone?.calls.some(({ call }) => call === 'setBadgeNumber'));
  await page.evaluate(() => window.__phone.openNotification({ MsgRecordId: 1, UserUNID: 2, TenantShortCode: 'qhgm' }));
  await expect(page).toHaveURL(/\/home\/msg-category$/);
});

test('a browser hears the window that it opened and no other, and runs no address as script', async ({ page }) => {
  await openClient(page, '/h5/');
  const opening = page.waitForEvent('popup');
  await page.evaluate(() => {
    // The title starts empty and accepted messages are appended to it. Ending as exactly
    // 'openfile' therefore proves that neither the script address nor the page's own message got
    // through.
    document.title = '';
    const device = window.CSWL_DEVICEINSTANCE!;
    device.openInNewBrowser('javascript:document.title="script"', '_self');
    device.openInNewBrowser('/outside/appstatement/caiyitong/agreement.html', '_blank', null, null, ({ data }) => {
      document.title += data.method;
    });
    window.postMessage('{"method":"own"}');
  });
  const opened = await opening;
  // Posting from inside the popup makes that window the source of the message, unlike the call
  // above, where the page writes to itself.
  await opened.evaluate(() => (window.opener as Window).postMessage('{"method":"openfile"}', '*'));
  await expect(page).toHaveTitle('openfile');
});

test('a browser saves an image to the downloads, and says so when it cannot', async ({ page }) => {
  await openClient(page, '/h5/');
  const save = (image: string) =>
    page.evaluate((address) => window.CSWL_DEVICEINSTANCE!.saveImgToAlbum('材驿通', address), image);
  // The download can begin before saving has returned, so the wait is set up first.
  const downloading = page.waitForEvent('download');
  const saved = await save('data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=');
  expect((await downloading).suggestedFilename()).toBe(saved.data);
  // An image that cannot be fetched gives a result with success false; a rejected promise would
  // fail the test.
  expect(await save('/outside/no-such-image')).toMatchObject({ success: false });
});

test('a browser really copies a text', async ({ page, context }) => {
  // The grant is for the test, which reads the clipboard back.
  await context.grantPermissions(['clipboard-read']);
  await openClient(page, '/h5/');
  const copied = await page.evaluate(async () => {
    const { success } = window.CSWL_DEVICEINSTANCE!.copyText('第一行\n第二行');
    return { success, text: await navigator.clipboard.readText() };
  });
  expect(copied).toEqual({ success: true, text: '第一行\n第二行' });
});

test('WeChat and WeCom are known by their user agent, and WeCom asks for its right', async ({ browser, baseURL }) => {
  const openIn = async (userAgent: string) => {
    // A page made directly from the browser has a context of its own, so the two user agents share
    // no storage or cookies.
    const page = await browser.newPage({ baseURL, userAgent });
    await openClient(page, '/h5/');
    await page.waitForFunction(() => 'wx' in window);
    const type = await page.evaluate(() => {
      // Leaving the app is tried here so that 'closeWindow' can be looked for among the recorded
      // calls.
      window.CSWL_DEVICEINSTANCE!.exitApp();
      return window.CSWL_DEVICEINSTANCE!.type;
    });
    return { page, type };
  };
  const wechat = await openIn('Mozilla/5.0 (Linux; Android 13) MicroMessenger/8.0');
  expect(wechat.type).toBe('wechat');
  const calls = () => wechat.page.evaluate(() => (window as unknown as KitGlobals).wx.calls.map(({ name }) => name));
  await expect.poll(calls).toEqual(expect.arrayContaining(['config', 'closeWindow']));

  // This user agent contains the mark of WeChat as well, so the mark of WeCom has to win when both
  // are there.
  const wecom = await openIn('Mozilla/5.0 (Linux; Android 13) MicroMessenger/8.0 wxwork/4.1');
  expect(wecom.type).toBe('wecom');
  await expect(wecom.page.getByText('无权使用此功能，请联系管理人员')).toBeVisible();
});

test('a file that comes late is opened from a tap of its own', async ({ baseURL }) => {
  // The test tool switches off what keeps pages from opening windows by themselves.
  const browser = await chromium.launch({
    ...test.info().project.use.launchOptions,
    executablePath: CHROMIUM,
    ignoreDefaultArgs: ['--disable-popup-blocking'],
  });
  const context = await browser.newContext({ baseURL });
  const page = await context.newPage();
  await openClient(page, '/h5/');
  const shown: number[] = [];
  await page.exposeFunction('noteProgress', (percent: number) => shown.push(percent));
  let noteOpened = () => {};
  // The promise runs its function at once, so noteOpened is already the resolver when it is
  // exposed on the next line.
  const isAsked = new Promise<void>((resolve) => (noteOpened = resolve));
  await page.exposeFunction('noteOpened', noteOpened);
  // Each question of the test counts as a tap, so the page itself waits until that is over.
  await page.evaluate(() => {
    const { noteProgress, noteOpened } = window as unknown as Record<string, (percent?: number) => void>;
    const waiting = setInterval(() => {
      // The browser counts a tap as active for a short while only. Looking every 200 milliseconds
      // finds the moment when it has run out, and a window opened then would be blocked.
      if (navigator.userActivation.isActive) return;
      clearInterval(waiting);
      window.CSWL_DEVICEINSTANCE!.openFile('/platform/news', 'a.txt', null, noteProgress);
      noteOpened();
    }, 200);
  });
  await isAsked;
  // No progress is reported while the question still waits for its tap.
  expect(shown).toEqual([]);
  const opened = context.waitForEvent('page');
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click();
  expect((await opened).url()).toContain('/platform/news');
  await expect.poll(() => shown).toEqual([100]);
  await browser.close();
});
