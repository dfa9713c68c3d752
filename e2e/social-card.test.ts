/*
 * Drives a person's card through a browser: who may see its numbers, how follows and visits show
 * on it, how it bears refused or lost answers, and how it leaves as a poster or a WeChat share.
 * The tests tap through screens, then check the page, the platform's own tables of follows and
 * visits, or the calls that reached the phone. A failure or a held answer must be arranged before
 * the request it is meant for, so its place among the steps matters. The poster tests decode the
 * QR code of the saved picture and check the address in it.
 */
import type { Page } from '@playwright/test';
import decodeQR from 'qr/decode.js';
import type {} from '../platform/phone/phone-bridge';
import type { Platform } from '../platform/server';
import { newestSheet } from '../platform/world/offers';
import { follows } from '../platform/world/follows';
import { visits } from '../platform/world/visits';
import { logIn, logInByPassword } from './support/account';
import { answerDialog, openScreen } from './support/app';
import { holdAnswer } from './support/late-answers';
import { expect, test } from './support/test';

/**
 * What the last test reads from the window. `wx` is optional because the page may be asked before
 * it exists; the lookup then gives undefined and the poll asks again.
 */
interface KitGlobals {
  wx?: { calls: { name: string; options: { title: string; desc: string; link: string } }[] };
}

/**
 * Sends the refresh event straight to `main` instead of imitating the gesture. The screen must
 * already be open, since without a `main` element this throws.
 */
const pull = (page: Page) =>
  page.evaluate(() => document.querySelector('main')!.dispatchEvent(new CustomEvent('refresh')));
const goBack = (page: Page) => page.getByRole('button', { name: '返回' }).tap();

test('a card shows its numbers to those alone whom its owner follows', async ({ page, openOtherPhone }) => {
  await openScreen(page, 'p2bizcard/10003/1001/n');
  await expect(page.getByText('手机号、QQ在周小仓关注您之后可见')).toBeVisible();
  await expect(page.getByText('不可见')).toHaveCount(2);

  // The follow has to run from the owner of the card to its reader, so the second phone logs in as
  // the owner, 10003, and follows 10001.
  const owner = await openOtherPhone();
  await openScreen(owner, 'p2bizcard/10001/1001/n', 'zhoucang');
  await owner.getByRole('button', { name: '添加关注' }).tap();
  await expect(owner.getByRole('button', { name: '已关注' })).toBeVisible();

  // The first phone loaded the card before the follow existed and has to ask again.
  await pull(page);
  await expect(page.getByRole('link', { name: '15400000003' })).toBeVisible();
  await page.getByRole('button', { name: 'QQ' }).tap();
  await expect(page.getByText('已复制QQ号码')).toBeVisible();
});

test('a follow whose answer was lost is known to stand', async ({ page, platform }) => {
  await openScreen(page, 'p2bizcard/10002/1001/n');
  // With `lost`, the tap must still end in a lit star and no error dialog. A `refusal` of the same
  // request, by contrast, leaves the star unlit.
  platform.fail({ path: 'AddPersonFollow', kind: 'lost' });
  await page.getByRole('button', { name: '添加关注' }).tap();
  await expect(page.getByRole('button', { name: '已关注' })).toBeVisible();
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
});

test('a star says nothing before anybody knows whether it is lit', async ({ page, platform }) => {
  // Puts the follow 10001 to 10002 straight into the platform's table. The copied row supplies the
  // remaining fields, and the high Id keeps it apart from the sample rows.
  follows(platform).push({ ...follows(platform)[0], Id: 99_999, PersonId: 10001, FollowPersonId: 10002 });
  const star = page.locator('.star');
  // Must be in place before the screen opens, because opening it sends the request. The pattern
  // repeats the parameter name as the request spells it.
  const answer = await holdAnswer(page, /GetPersonFollowId.*[?&]followPersionId=10002/);
  await openScreen(page, 'p2bizcard/10002/1001/n');
  await expect(page.getByRole('heading', { name: '吴小新' })).toBeVisible();
  // A string given to `toHaveText` must equal the whole text, so neither 添加关注 nor 已关注 would pass
  // while the answer is held.
  await expect(star).toHaveText('关注');
  answer.answer();
  await expect(star).toHaveText('已关注');
});

test('a visit counts, comes first in the footprints, and leads to the visitor and back', async ({ page }) => {
  await openScreen(page, 'p2bizcard/10001/1001/n', 'wuxin');
  await expect(page.getByText('浏览: 41 次')).toBeVisible();
  await pull(page);
  await page.getByRole('button', { name: '吴小新' }).waitFor();
  await page.getByRole('button', { name: '查看全部' }).tap();
  const rows = page.locator('app-person-row');
  // The `s` flag lets the dot cross the line breaks between name and time. The hour may be 10 to
  // 19.
  await expect(rows.first()).toContainText(/吴小新.*1\d:\d\d/s);
  // The third row has no card to open. The tap on the second row right after it shows that the
  // list is still there and usable.
  await rows.nth(2).tap();
  await expect(page.getByText('该用户无法查看详情')).toBeVisible();
  await rows.nth(1).tap();
  await expect(page.getByText('浏览: 1 次')).toBeVisible();
  await goBack(page);
  await expect(rows.first()).toBeVisible();
  await goBack(page);
  await expect(page.getByRole('heading', { name: '林小禾' })).toBeVisible();
  await expect(page.getByText('浏览: 42 次'), 'coming back is a visit, too').toBeVisible();
});

test('the tags lead to their explanation, and from there to the certification', async ({ page, platform }) => {
  await openScreen(page, 'p2bizcard/10001/1001/n');
  await page.getByRole('button', { name: '合同保障' }).waitFor();
  // Planned only once the tags are on the card, so that the refusal meets the explanation screen
  // and not the loading of the card.
  platform.fail({ path: 'GetTagList', kind: 'refusal' });
  await page.getByRole('button', { name: '合同保障' }).tap();
  await page.getByRole('button', { name: '重新加载' }).tap();
  // The anchors demand an element holding just the label and its full-width colon, so a mention of
  // a tag within an explanation isn't counted.
  await expect(page.getByText(/^(企业认证|合同保障|履约标杆|结算保障|发票保障)：$/)).toHaveCount(5);
  await page.getByRole('button', { name: '企业对公账号认证' }).tap();
  await expect(page.getByText('样例平台有限公司')).toBeVisible();
  await goBack(page);
  await expect(page.getByRole('heading', { name: '公司标签说明' })).toBeVisible();
  await goBack(page);
  await expect(page.getByRole('heading', { name: '林小禾' })).toBeVisible();
});

test('without an answer to any one of its requests the card stands, and brings the rest at a tap', async ({
  page,
  platform,
}) => {
  // All four refusals are planned before the card opens, as its requests go out at once. Nothing
  // clears them later: the retry simply finds the services answering again.
  for (const path of ['GetPersonProfileBaseInfo', 'GetCompanyProfileBaseInfo', 'GetResorceDetail', 'GetVisitCount']) {
    platform.fail({ path, kind: 'refusal' });
  }
  await openScreen(page, 'p2bizcard/10001/1001/n');
  // A dash stands for the unknown count, while the number of fans, which comes by a request that
  // isn't refused, is shown as usual.
  await expect(page.getByText('浏览: - 次')).toBeVisible();
  await expect(page.getByText('粉丝数：25')).toBeVisible();
  // One tap has to fetch everything that is missing; the button must be gone afterwards.
  await page.getByRole('button', { name: '重新加载' }).tap();
  for (const text of ['林小禾', '青禾样例钢铁贸易有限公司', '我的报价']) {
    await expect(page.getByRole('heading', { name: text })).toBeVisible();
  }
  await expect(page.getByRole('button', { name: '重新加载' })).toBeHidden();
});

/** What the phone was asked last. */
const lastCall = (page: Page, call: string) =>
  page.evaluate((name) => window.__phone.calls.filter((one) => one.call === name).at(-1)?.args, call);

/** Width, height and the text of the QR code of a picture, which stands at its foot. */
async function scan(page: Page, picture: string): Promise<[width: number, height: number, text: string]> {
  const { pixels, width, height, full } = await page.evaluate(async (src) => {
    const image = Object.assign(new Image(), { src });
    // Before decoding has finished the natural size may still be 0, and there would be nothing to
    // draw.
    await image.decode();
    const { naturalWidth: width, naturalHeight: full } = image;
    // At most the lowest 1200 rows are examined, which keeps the canvas small however long the
    // poster is.
    const height = Math.min(full, 1200);
    const pen = new OffscreenCanvas(width, height).getContext('2d')!;
    // The negative offset pushes the upper part out of the canvas. For a picture of 6500 rows it
    // is 1200 - 6500 = -5300, so rows 5300 to 6499 remain; a picture of up to 1200 rows is drawn
    // at 0.
    pen.drawImage(image, 0, height - full);
    const { data } = pen.getImageData(0, 0, width, height);
    // One byte for each pixel is enough, and travels fast.
    const pixels = Array.from({ length: width * height }, (_, index) => (data[index * 4] > 127 ? '1' : '0')).join('');
    return { pixels, width, height, full };
  }, picture);
  // Turns each character back into three equal colour bytes, without alpha: "10" becomes 255, 255,
  // 255, 0, 0, 0.
  const data = Uint8Array.from([...pixels].flatMap((pixel) => Array<number>(3).fill(pixel === '1' ? 255 : 0)));
  // Returns the full height, not that of the examined strip, so that callers can judge the whole
  // poster.
  return [width, full, decodeQR({ width, height, data }, { timeLimit: 10_000 })];
}

/** On a phone the web variant comes from another address than the app. */
async function moveWebRoot(page: Page, platform: Platform): Promise<string> {
  // Keeps the platform's port but names the host by its IP address, so the result can differ from
  // the origin of the page.
  const webRoot = `http://127.0.0.1:${new URL(platform.origin).port}/h5`;
  // Works only for scripts requested from now on, so callers move the root before they open a
  // screen.
  await page.route('**/cyr-release-android.js*', async (route) => {
    const reply = await route.fetch();
    // The line is appended to the real script: its other settings stay, and the later assignment
    // wins.
    await route.fulfill({
      body: `${await reply.text()}\nExternalConfig.webRoot = '${webRoot}';`,
      contentType: 'text/javascript',
    });
  });
  return webRoot;
}

test('a poster of somebody with hundreds of quotes keeps its width, and its code can be read', async ({
  page,
  platform,
}) => {
  await moveWebRoot(page, platform);
  const { items } = newestSheet(platform, (one) => one.StoreId === 1)!;
  // The 300 copies are references to the same first item, and the array of them is complete before
  // `push` changes `items`.
  items.push(...Array.from({ length: 300 }, () => items[0]));
  await openScreen(page, 'p2bizcard/10001/1001/n');
  await page.getByRole('heading', { name: '我的报价' }).waitFor();
  await page.getByRole('button', { name: '分享' }).tap();
  await page.getByRole('button', { name: '保存到手机相册' }).tap({ timeout: 60_000 });
  await expect(page.getByText('已保存到相册:材驿通')).toBeVisible();
  const [picture] = (await lastCall(page, 'save')) as string[];
  const [width, height, address] = await scan(page, picture);
  expect(width).toBe(600);
  // Many rows may only lengthen the poster. The width stays 600, as for the ordinary card in the
  // next test.
  expect(height).toBeGreaterThan(6500);
  expect(address).toContain('/p2bizcardshare/10001/');
});

test('the own card goes into the album and to WeChat as a picture, and one press still leaves it', async ({
  page,
  platform,
  openOtherPhone,
}) => {
  const webRoot = await moveWebRoot(page, platform);
  await openScreen(page, 'p2addnewfriend');
  // The card is entered from the directory so that there is a page to return to at the end.
  await page.locator('.card-title', { hasText: '林小禾' }).tap();
  await page.getByRole('heading', { name: '我的报价' }).waitFor();
  const share = page.getByRole('button', { name: '分享' });
  await share.tap();
  await page.getByRole('button', { name: '保存到手机相册' }).tap({ timeout: 60_000 });
  await expect(page.getByText('已保存到相册:材驿通')).toBeVisible();
  const [picture, album] = (await lastCall(page, 'save')) as string[];
  expect(album).toBe('材驿通');
  const [width, height, address] = await scan(page, picture);
  expect(width).toBe(600);
  expect(height, 'with company, quotes and code').toBeGreaterThan(1200);
  // Compared in full: the code must carry the moved web root, not the origin the app itself runs
  // on.
  expect(address).toBe(`${webRoot}/p2bizcardshare/10001/1001/y/1001`);

  // Makes the phone refuse the share. The switch stays on until it is reset below, and the card
  // must be able to share again afterwards.
  await page.evaluate(() => (window.__phone.answers.isShareRefused = true));
  await share.tap();
  await page.getByRole('button', { name: '分享给微信好友' }).tap();
  await expect(page.getByText('分享失败')).toBeVisible();
  await page.evaluate(() => (window.__phone.answers.isShareRefused = false));
  await share.tap();
  await page.getByRole('button', { name: '分享到微信朋友圈' }).tap();
  await expect(page.getByText('分享成功')).toBeVisible();

  // A single step back has to reach the directory, so the share sheets opened above may leave no
  // entries in the history.
  await page.evaluate(() => history.back());
  await expect(page.getByRole('heading', { name: '商友名录' })).toBeVisible();

  const guest = await openOtherPhone();
  // Opens exactly what was read from the picture, which shows that the code leads a guest to a
  // working page.
  await guest.goto(address);
  await expect(guest.getByRole('heading', { name: '林小禾' })).toBeVisible();
  await expect(guest.getByText('扫码下载材驿通APP，查看你的钢贸名片')).toBeVisible();
  await goBack(guest);
  await expect(guest.getByRole('heading', { name: '商友名录' })).toBeAttached();
});

test('an invitation goes out with name and code; a guest reads what it is about', async ({
  page,
  platform,
  openOtherPhone,
}) => {
  platform.fail({ path: 'PublicInviteCode', kind: 'refusal' });
  await openScreen(page, 'invitation');
  await page.getByRole('button', { name: '重新加载' }).tap();
  await expect(page.getByRole('textbox', { name: '您的专属邀请码' })).toHaveValue('QH10001');
  await page.getByRole('button', { name: '生成专属邀请海报' }).tap();
  await page.getByRole('button', { name: '保存到手机相册' }).tap();
  await expect(page.getByText('已保存到相册:材驿通')).toBeVisible();
  await page.getByRole('button', { name: '生成专属邀请海报' }).tap();
  await page.getByRole('button', { name: '分享给微信好友' }).tap();
  await expect(page.getByText('已分享')).toBeVisible();
  // `toMatchObject` ignores further fields of the message, but the array must have exactly one
  // element, the single argument of the call.
  expect(await lastCall(page, 'share')).toMatchObject([{ message: { title: '邀请您加入材驿通' } }]);

  const guest = await openOtherPhone();
  await guest.goto('/h5/invitation');
  await expect(guest.getByText('活动说明')).toBeVisible();
  await expect(guest.getByText('您的专属邀请码')).toHaveCount(0);
});

test.describe('inside WeChat', () => {
  // `MicroMessenger` is the usual mark of WeChat's built-in browser. It applies to all tests of
  // this group.
  test.use({ userAgent: 'Mozilla/5.0 (Linux; Android 13) Chrome/120.0 Mobile MicroMessenger/8.0' });

  test('a guest whom only WeChat knows is counted and named among the visitors', async ({ page, platform }) => {
    // A function, so that each check filters the table anew instead of comparing an old number.
    const count = () => visits(platform).filter((one) => one.Type === 3 && one.LinkId === 10002).length;
    // Runs before the page's own scripts at every navigation, so both visits below find the
    // account.
    await page.addInitScript(() => {
      const account = { openid: 'o-1', secretunionid: 's-1', nickname: '过路人', headimgurl: '' };
      sessionStorage.setItem('wechataccount', JSON.stringify(account));
    });
    await page.goto('/h5/p2bizcard/10002/1001/n');
    await expect(page.getByText('浏览: 0 次')).toBeVisible();
    expect(count()).toBe(0);
    await page.getByRole('button', { name: '添加关注' }).tap();
    await page.waitForURL(/loginmobile/);
    // The guest leaves the login screen without logging in, so the visitor's name in the
    // platform's row can only come from the WeChat account.
    await page.goto('/h5/p2bizcard/10002/1001/n');
    await expect(page.getByText('浏览: 1 次')).toBeVisible();
    expect(count()).toBe(1);
    expect(visits(platform).at(-1)).toMatchObject({ UserName: '过路人', TenantName: '微信用户', UserType: 2 });
  });

  test('a guest whose WeChat account is new follows the one whose star he has tapped last', async ({
    page,
    platform,
  }) => {
    const star = page.getByRole('button', { name: '添加关注' });
    const login = page.getByRole('button', { name: '账户密码登录' });
    await page.goto('/h5/p2bizcardshare/10002/1001/y/1001');
    await star.tap();
    await page.getByRole('link', { name: '钢贸新人' }).tap();
    await login.waitFor();
    // Abandons the first login with the wish to follow 10002 still open. The tap on the second
    // card must replace it, so the newest follow is 10003.
    await page.goto('/h5/p2bizcardshare/10003/1001/y/1001');
    await star.tap();
    await login.waitFor();
    await logInByPassword(page, 'linhe');
    await expect(page).toHaveURL(/\/p2bizcardshare\/10003\//);
    await expect(page.getByRole('button', { name: '已关注' })).toBeVisible();
    expect(follows(platform).at(-1)).toMatchObject({ PersonId: 10001, FollowPersonId: 10003 });
  });

  test('a card shares itself, and the first follow of a week invites to the service account', async ({ page }) => {
    await logIn(page);
    await page.goto('/h5/p2bizcard/10002/1001/n');
    // Takes the last call, as the page may set its share data more than once, and the poll waits
    // until that call carries the loaded name and company.
    const findShared = () =>
      page.evaluate(() => {
        const { calls = [] } = (window as unknown as KitGlobals).wx ?? {};
        return calls.filter(({ name }) => name === 'updateAppMessageShareData').at(-1)?.options;
      });
    await expect.poll(findShared).toMatchObject({
      title: '吴小新-青禾样例钢铁贸易有限公司',
      desc: '【点击】查看我的名片和资源（03-18）',
      link: expect.stringMatching(/\/h5\/p2bizcardshare\/10002\/1001\/y\/null$/),
    });

    const invitation = page.getByRole('dialog', { name: '材驿通服务号' });
    await page.getByRole('button', { name: '添加关注' }).tap();
    await invitation.getByRole('button', { name: '关闭' }).tap();
    await page.getByRole('button', { name: '已关注' }).tap();
    await answerDialog(page, '您要取消关注');
    await page.getByRole('button', { name: '添加关注' }).tap();
    // Waits for the second follow to be finished. Checked earlier, the dialog would count as
    // hidden merely because it had not had time to appear.
    await expect(page.getByRole('button', { name: '已关注' })).toBeVisible();
    await expect(invitation).toBeHidden();
  });
});
