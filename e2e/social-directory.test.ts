/*
 * Checks the directory of people, the list of those a user follows, and the star that both share
 * with the card. Expected names are computed from the platform's own tables and compared with the
 * rows on the screen, in order. Follows are checked twice where it matters: by the star's
 * `aria-pressed` and by the rows stored on the platform. The last tests start as a guest and check
 * what becomes of a tapped star when he logs in or gives up.
 */
import type { Page } from '@playwright/test';
import type { Platform } from '../platform/server';
import { profileOf } from '../platform/world/company-profiles';
import { follows } from '../platform/world/follows';
import { type Trader, traders } from '../platform/world/traders';
import { acceptAgreement } from './support/account';
import { answerDialog, openScreen } from './support/app';
import { expect, test } from './support/test';
import { SAMPLE_PASSWORD } from '../platform/world/accounts';

/**
 * How many rows the directory adds at a time. The list of followed people has steps of 10 instead.
 */
const PAGE = 20;

const names = (page: Page) => page.locator('main .card-title');
/**
 * The first name that isn't empty wins, in this order; it has to match what a row shows as its
 * title.
 */
const nameOf = ({ TrueName, NickName, UserName }: Trader) => TrueName || NickName || UserName;
const search = (page: Page) => page.getByRole('textbox', { name: '请输入姓名' });
/**
 * The direction counts: `person` is the one who follows.
 */
const isFollowed = (platform: Platform, person: number, followed: number) =>
  follows(platform).some((one) => one.PersonId === person && one.FollowPersonId === followed);

test('a clerk narrows the directory, opens a card of the second page, and comes back to the same place', async ({
  page,
  platform,
}) => {
  // Traders having all the given tags, so a second tag can only shorten the result. Someone whose
  // company has no profile drops out, as `undefined` is not true.
  const tagged = (...tags: number[]) =>
    traders(platform)
      .filter((one) => tags.every((tag) => profileOf(one.TenantId)?.tags.includes(tag)))
      .map(nameOf);
  await openScreen(page, 'p2addnewfriend');
  // An array makes `toHaveText` compare number and order of the rows as well as their text.
  await expect(names(page)).toHaveText(traders(platform).slice(0, PAGE).map(nameOf));

  // The blanks around the number are deliberate: the search has to find the one person in spite of
  // them.
  await search(page).fill(' 15400005001 ');
  await page.getByRole('button', { name: '搜索' }).tap();
  await expect(names(page)).toHaveText(['赵小钢']);
  await page.getByRole('button', { name: '清空' }).tap();

  await page.getByRole('button', { name: '合同保障' }).tap();
  const found = tagged(33);
  // Guards the sample data. With 20 matches or fewer there would be no second page to test.
  expect(found.length).toBeGreaterThan(PAGE);
  await expect(names(page)).toHaveText(found.slice(0, PAGE));
  await page.getByRole('button', { name: '点击加载更多' }).tap();
  // The new rows follow the old ones instead of replacing them, so the first 40 matches are
  // expected.
  await expect(names(page)).toHaveText(found.slice(0, 2 * PAGE));

  // Index 22, the third row of the second page. The locator is evaluated anew at each use, so
  // after the return it finds the row only if both pages are there again.
  const row = names(page).nth(PAGE + 2);
  await row.tap();
  await expect(page.getByRole('heading', { name: found[PAGE + 2] })).toBeVisible();
  await page.getByRole('button', { name: '返回' }).tap();
  await expect(row).toBeInViewport();
  await expect(page.getByRole('button', { name: '合同保障' })).toHaveAttribute('aria-pressed', 'true');

  await page.getByRole('button', { name: '发票保障' }).tap();
  await expect(names(page)).toHaveText(tagged(33, 38).slice(0, PAGE));

  await page.getByRole('button', { name: '全部' }).tap();
  await page.getByRole('button', { name: '全国' }).tap();
  await page.getByRole('button', { name: '南京', exact: true }).tap();
  // Not cut to a page, so the people of this city have to fit into the first 20 rows.
  const there = traders(platform).filter((one) => one.CityCode === '320100');
  await expect(names(page)).toHaveText(there.map(nameOf));
});

test('a link chooses tags, and a company can keep the directory from its people', async ({ page, openOtherPhone }) => {
  await openScreen(page, 'p2addnewfriend?ctag=33,38&showptag=y');
  // Stars are pressed buttons too, and their names begin with 关注. The lookahead leaves them out,
  // so that only the filters remain.
  await expect(page.getByRole('button', { pressed: true, name: /^(?!关注)/ })).toHaveText([
    '合同保障',
    '发票保障',
    '全部',
  ]);

  const colleague = await openOtherPhone();
  await openScreen(colleague, 'p2addnewfriend', 'luche');
  await expect(colleague.getByText('哎呀，什么都没有')).toBeVisible();
  await expect(names(colleague)).toHaveCount(0);
});

test('the star of a person agrees on all screens, and stays as it was when a follow fails', async ({
  page,
  platform,
}) => {
  await openScreen(page, 'p2friendaddme');
  const star = page.getByRole('button', { name: '关注吴小新' });
  platform.fail({ path: 'AddPersonFollow', kind: 'refusal' });
  await star.tap();
  await answerDialog(page, '操作失败，请稍候再试');
  await expect(star).toHaveAttribute('aria-pressed', 'false');
  // The same tap again, with nothing reset in between: the refusal must not leave the star locked.
  await star.tap();
  await expect(page.getByText('操作成功')).toBeVisible();
  expect(isFollowed(platform, 10001, 10002)).toBe(true);

  await page.locator('app-person-row .card-title').first().tap();
  await expect(page.getByRole('button', { name: '已关注' })).toBeVisible();
  await page.getByRole('button', { name: '已关注' }).tap();
  await answerDialog(page, '您要取消关注【吴小新】吗?');
  await expect(page.getByRole('button', { name: '添加关注' })).toBeVisible();
  expect(isFollowed(platform, 10001, 10002)).toBe(false);
});

test('a user looks through those whom he follows, finds one, and adds another from the directory', async ({ page }) => {
  await openScreen(page, 'p2iaddfriend');
  const people = page.locator('app-person-row');
  const more = page.getByRole('button', { name: '点击加载更多' });
  // Expects 10 rows, loads, expects 20, loads again; the last step brings just 3, which makes 23.
  for (const count of [10, 20]) {
    await expect(people).toHaveCount(count);
    await more.tap();
  }
  await expect(people).toHaveCount(23);
  await expect(page.getByText('没有更多数据')).toBeVisible();
  const field = page.getByRole('textbox', { name: '输入关注的人' });
  await field.fill(' 赵小 ');
  await field.press('Enter');
  await expect(people).toHaveText([/^赵小钢/]);

  await page.getByRole('button', { name: '新增关注' }).tap();
  await page.getByRole('button', { name: '关注周小仓' }).tap();
  await expect(page.getByText('已关注【周小仓】')).toBeVisible();
  await page.getByRole('button', { name: '返回' }).tap();
  await page.getByRole('button', { name: '清空' }).tap();
  // The person followed a moment ago must come first once the search is cleared.
  await expect(people.first()).toContainText('周小仓');
});

test('who was just unfollowed stays while the list goes on, and no photo is fetched twice', async ({ page }) => {
  const photos: string[] = [];
  // Listens before the screen opens, or the first photos would be missed. The pattern has no
  // groups, so a match adds one entry, the address part with the ID, and other requests add none.
  page.on('request', (request) => photos.push(...(/GetUserLogo\.ashx\?ID=\d+/.exec(request.url()) ?? [])));
  await openScreen(page, 'p2iaddfriend');
  const people = page.locator('app-person-row');
  // Chosen by position, so the comparison of names at the end also shows that the row has kept its
  // place.
  const person = people.nth(2);
  const star = person.getByRole('button', { name: /^关注/ });
  await star.tap();
  await answerDialog(page, '您要取消关注');
  await expect(star).toHaveAttribute('aria-pressed', 'false');
  // Before its first frame a row has no text.
  const name = await person.innerText();
  // Of 23 people 22 are still followed. Twenty of them and the row that stays make 21, then all 22
  // and that row make 23.
  for (const count of [21, 23]) {
    await page.getByRole('button', { name: '点击加载更多' }).tap();
    await expect(people).toHaveCount(count);
  }
  await expect(star).toHaveAttribute('aria-pressed', 'false');
  expect(await person.innerText()).toBe(name);
  expect(photos).toHaveLength(new Set(photos).size);
});

test('a star that goes out on a card is out in the list behind it, and the own page counts one less', async ({
  page,
}) => {
  await openScreen(page, 'home/my');
  await page.getByRole('button', { name: /^23\s*我的关注/ }).tap();
  const person = page.locator('app-person-row').nth(1);
  // The name begins with 关注 whether the star is lit or not; only `aria-pressed` tells the state.
  const star = person.getByRole('button', { name: /^关注/ });
  await expect(star).toHaveAttribute('aria-pressed', 'true');
  await person.tap();
  await page.getByRole('button', { name: '已关注' }).tap();
  await answerDialog(page, '您要取消关注');
  await page.getByRole('button', { name: '返回' }).tap();
  await expect(star).toHaveAttribute('aria-pressed', 'false');
  await page.getByRole('button', { name: '返回' }).tap();
  await expect(page.getByRole('button', { name: /^22\s*我的关注/ })).toBeVisible();
});

for (const [where, path] of [
  ['in the directory', '/h5/home/p2addnewfriend'],
  ['on a shared card', '/h5/p2bizcardshare/10003/1001/y/1001'],
]) {
  test(`a guest who taps a star ${where} follows that person once he has logged in`, async ({ page, platform }) => {
    await acceptAgreement(page);
    await page.goto(path);
    await page.getByRole('button', { name: /关注周小仓|添加关注/ }).tap();
    await page.getByRole('button', { name: '账户密码登录' }).tap();
    await page.getByRole('textbox', { name: '登录账号' }).fill('linhe');
    await page.getByRole('button', { name: '下一步' }).tap();
    await page.getByLabel('已阅读并同意').check();
    await page.getByRole('textbox', { name: '密码', exact: true }).fill(SAMPLE_PASSWORD);
    await page.getByRole('button', { name: '登录', exact: true }).tap();
    // The login has to lead back to the very page where the star was tapped.
    await expect(page).toHaveURL(new RegExp(`${path}$`));
    await expect(page.getByRole('button', { name: /关注周小仓|已关注/ })).toHaveAttribute('aria-pressed', 'true');
    // Ids up to 49 belong to the sample follows, so this leaves what the test itself has added.
    // The list must hold 10003 once and nothing else.
    const own = follows(platform).filter((one) => one.PersonId === 10001 && one.Id > 49);
    expect(own.map((one) => one.FollowPersonId)).toEqual([10003]);
  });
}

test('a guest who gives up his login follows nobody when he logs in later for another page', async ({
  page,
  platform,
}) => {
  await acceptAgreement(page);
  await page.goto('/h5/home/p2addnewfriend');
  await page.getByRole('button', { name: '关注周小仓' }).tap();
  await page.getByRole('button', { name: '账户密码登录' }).waitFor();
  // Leaves the login screen by address. The login that follows belongs to another page and must
  // not carry out the follow still waiting from the directory.
  await page.goto('/h5/home/my');
  await page.getByLabel('账号或手机号').fill('linhe');
  await page.getByLabel('密码').fill(SAMPLE_PASSWORD);
  await page.getByRole('button', { name: '登录' }).tap();
  await expect(page.getByText('账号：linhe')).toBeVisible();
  expect(isFollowed(platform, 10001, 10003)).toBe(false);
});
