/*
 * Drives the attachment screen of a bill in a browser against a simulated platform: files are
 * listed, filtered, opened, uploaded and deleted, with good answers and with failing ones. A test
 * takes a bill of the wanted type from the platform's books, opens its screen, and reads the count
 * in the filter button as the sign that a list has arrived. Faults are queued on the platform
 * ahead of the step that is to meet them. What the phone answers, such as the number of pictures
 * picked, is kept in the page's window, so it is set after the screen has been opened.
 */
import type { Locator, Page } from '@playwright/test';
import type { BillType } from '../src/core/enumerations';
import type { Platform } from '../platform/server';
import { fullBills } from '../platform/world/full-bills';
import { booksOf } from '../platform/world/table';
import { answerDialog, goTo, openScreen } from './support/app';
import { answered, expect, test } from './support/test';

/**
 * The `!` checks nothing at run time: if the books hold no bill of this type, the result is
 * undefined and the test stops where `.Id` or `.path` is read.
 */
const billOf = (platform: Platform, type: BillType) =>
  fullBills(booksOf(platform, 1001)).find((one) => one.Type === type)!;
const idOf = (platform: Platform, type: BillType) => billOf(platform, type).Id;

/** What the stand-in phone was asked to do. */
const callsOf = (page: Page, plugin: string) =>
  page.evaluate((name) => window.__phone.calls.filter((one) => one.plugin === name).map((one) => one.args), plugin);

const pressBackKey = (page: Page) => page.evaluate(() => window.__phone.back());

/**
 * Narrows by the heading inside the card, so that a button looked up from here cannot be the one
 * of another file.
 */
const fileNamed = (page: Page, name: string): Locator =>
  page.getByRole('article').filter({ has: page.getByRole('heading', { name }) });
/**
 * The rest of the name changes with the chosen type and the count, so it is matched by its
 * beginning alone.
 */
const filter = (page: Page) => page.getByRole('button', { name: /^类型:/ });

/**
 * Returns after the third tap and does not wait for the upload, so a caller has to wait for the
 * new count or a message. The album hands over as many pictures as `pick` has set.
 */
async function addPictures(page: Page, source = '从相册上传'): Promise<void> {
  await page.getByRole('button', { name: '上传照片' }).tap();
  await page.getByRole('dialog').getByText('签收单').tap();
  await page.getByRole('button', { name: source }).tap();
}

test('the files of a bill are looked through, and a photograph is saved', async ({ page, platform }) => {
  await openScreen(page, `attach/3/${idOf(platform, 3)}`);
  const names = page.getByRole('article').getByRole('heading');
  // A list given to `toHaveText` fixes the number and the order of the headings too, so a ninth
  // file or a changed order fails here.
  await expect(names).toHaveText([
    /pdf$/,
    /docx$/,
    /xlsx$/,
    '送货单.jpg',
    /^送货单回单联/,
    '过磅单.jpg',
    /txt$/,
    '现场照片.jpg',
  ]);
  await expect(filter(page)).toHaveText('类型:全部（8个）');
  const note = fileNamed(page, '过磅单.jpg');
  for (const text of ['类型:磅单', '上传人:周小仓', '车号:样A12345', '数量:30.740'])
    await expect(note).toContainText(text);

  await page.getByRole('switch', { name: '只看图片？' }).tap();
  // Four of the eight are left, without the pdf, docx, xlsx and txt. The switch stays on from
  // here, so the numbers in the type dialog below count pictures.
  await expect(names).toHaveCount(4);
  await filter(page).tap();
  await page.getByRole('dialog').getByText('签收单（2个）').tap();
  await expect(names).toHaveCount(2);

  await fileNamed(page, '送货单.jpg').getByRole('button', { name: '下载' }).tap();
  await expect(page.getByText('已保存到相册:材驿通')).toBeVisible();
  await filter(page).tap();
  await page.getByRole('dialog').getByText('其他（1个）').tap();
  await expect(page.getByText('该图片无法加载')).toBeVisible();
});

test('a bill asks for its signed receipts alone, and the next visit shows all files', async ({ page, platform }) => {
  await openScreen(page, billOf(platform, 3).path!);
  await page.getByRole('button', { name: '更多>>' }).tap();
  await expect(filter(page)).toHaveText('类型:全部（2个）');
  await expect(page.getByRole('button', { name: '上传照片' })).toHaveCount(0);
  // The short list was asked for by one button. The other button must get all eight files again,
  // so nothing of the narrowing may outlast the visit.
  await pressBackKey(page);
  await page.getByRole('button', { name: '附件' }).tap();
  await expect(filter(page)).toHaveText('类型:全部（8个）');

  // Stored, but nobody heard of it: the list shows whether it has to be sent again.
  platform.fail({ path: '/storage/upload', kind: 'lost' });
  await pick(page, 1);
  await addPictures(page);
  await answerDialog(page, /未收到答复，请先核对附件/);
  // Eight and one make nine: the picture was stored although its answer got lost, and sending it
  // again would have added it twice.
  await expect(filter(page)).toHaveText('类型:全部（9个）');
});

test('files open in the way that fits them', async ({ page, platform }) => {
  await openScreen(page, `attach/1/${idOf(platform, 1)}`);
  const shown = page.locator('[data-phone=in-app-browser]');
  const busy = page.getByRole('status', { name: '加载中' });
  await fileNamed(page, '购销合同.pdf').getByRole('button', { name: '点击查看文件' }).tap();
  await expect(shown).toBeVisible();
  await shown.getByRole('button', { name: '关闭' }).tap();

  await page.getByRole('button', { name: '查看送货单.jpg' }).tap();
  await expect(shown).toBeVisible();
  // The file being visible is not enough: the waiting sign has to end as well, here and after the
  // steps that are given up or refused.
  await expect(busy).toHaveCount(0);
  await shown.getByRole('button', { name: '关闭' }).tap();

  const word = fileNamed(page, '补充协议.docx');
  await word.getByRole('button', { name: '点击查看文件' }).tap();
  const direct = page.getByRole('button', { name: '直接打开' });
  await expect(direct).toBeVisible();
  // Back answers the question by opening nothing. The card must still be there afterwards, which
  // shows that the same press did not leave the list too.
  await pressBackKey(page);
  await expect(direct).toHaveCount(0);
  await expect(busy).toHaveCount(0);
  await expect(word).toBeVisible();

  await word.getByRole('button', { name: '点击查看文件' }).tap();
  await direct.tap();
  await expect(shown.frameLocator('iframe').getByText('补充协议.docx')).toBeVisible();
  await shown.getByRole('button', { name: '关闭' }).tap();
  // Counted beforehand, because the steps above may already have called the plugin. The poll then
  // waits for exactly one call more.
  const before = (await callsOf(page, 'fileOpener')).length;
  // Without `exact`, '查看' would also match the button '点击查看文件' in the same card, and the tap would
  // fail on two matches.
  await word.getByRole('button', { name: '查看', exact: true }).tap();
  await expect.poll(async () => (await callsOf(page, 'fileOpener')).length).toBe(before + 1);
  await shown.getByRole('button', { name: '关闭' }).tap();

  platform.fail({ path: 'GetDownloadPath', kind: 'refusal' });
  await fileNamed(page, '装车明细.xlsx').getByRole('button', { name: '查看', exact: true }).tap();
  await expect(page.getByText('获取文件地址发生错误，请稍后再试')).toBeVisible();
  await expect(busy).toHaveCount(0);
});

test('an iPhone opens an office document without a question', async ({ page, platform }) => {
  // `page.request` shares its cookies with the page but does not navigate it, so this comes before
  // the app is opened.
  await page.request.get('/app/?shell=ios');
  await openScreen(page, `attach/1/${idOf(platform, 1)}`);
  await fileNamed(page, '补充协议.docx').getByRole('button', { name: '点击查看文件' }).tap();
  // The call is awaited first. Directly after the tap the question would be absent in any case,
  // and the next line would prove nothing.
  await expect.poll(async () => (await callsOf(page, 'InAppBrowser')).length).toBe(1);
  await expect(page.getByRole('button', { name: '直接打开' })).toHaveCount(0);
});

/**
 * The number stays until it is set again in the same page: a test that picks 5 gets five pictures
 * at each later upload from the album. The tests above may use this constant, since their bodies
 * run after the whole module has been evaluated.
 */
const pick = (page: Page, pickedImages: number) =>
  page.evaluate((count) => (window.__phone.answers.pickedImages = count), pickedImages);

test('photographs from the album and the camera come to the bill', async ({ page, platform }) => {
  await openScreen(page, billOf(platform, 7).path!);
  const count = page.getByRole('button', { name: '附件' });
  await expect(count).toHaveText(/附件\s*8/);
  await count.tap();
  await pick(page, 3);
  // The numbers pass too quickly to be polled from outside, so an observer inside the page notes
  // each text it sees. It has to be in place before the upload starts, and keeps its set on
  // `window` for the later `evaluate` to read.
  await page.evaluate(() => {
    const percents = new Set<string>();
    Object.assign(window, { percents });
    const note = () => percents.add(document.querySelector('.progress-number')?.textContent ?? '');
    new MutationObserver(note).observe(document.body, { subtree: true, childList: true, characterData: true });
  });
  await addPictures(page);
  await expect(filter(page)).toHaveText('类型:全部（11个）');
  await expect(page.getByRole('progressbar')).toHaveCount(0);
  const percents = await page.evaluate(() => [...(window as unknown as { percents: Set<string> }).percents]);
  // Other entries are allowed, since the set also gets an empty text when the page changes while
  // no progress is shown.
  expect(percents).toEqual(expect.arrayContaining(['30%', '60%', '90%']));
  // The camera gives one picture although `pick` still says 3, so 11 becomes 12.
  await addPictures(page, '拍照上传');
  await expect(filter(page)).toHaveText('类型:全部（12个）');
  await pressBackKey(page);
  await expect(count).toHaveText(/附件\s*12/);

  // The line is slow, so the user closes the overlay, as he may after ten seconds, and leaves.
  await count.tap();
  await expect(filter(page)).toHaveText('类型:全部（12个）');
  // The executor runs at once, so `release` is the real resolver before the route can use it. With
  // `times: 1` the first upload request is held and later ones pass.
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  await page.route('**/storage/upload', (route) => held.then(() => route.continue()), { times: 1 });
  await addPictures(page);
  await expect(page.getByText('正在上传')).toBeVisible();
  // A dispatched event does not wait until the × can be seen and tapped, which spares the test the
  // ten seconds.
  await page.locator('.progress-close').dispatchEvent('click');
  await pressBackKey(page);
  await count.tap();
  await page.getByRole('button', { name: '上传照片' }).tap();
  await page.getByRole('dialog').getByText('签收单').tap();
  // The first request is still held, so none of the three counts as finished. Declining must leave
  // the running upload alone: after the release the list grows from 12 to 15.
  await answerDialog(page, /^还有3张图片没有传完/, '取消');
  release();
  await expect(filter(page)).toHaveText('类型:全部（15个）');
  await pressBackKey(page);
  await expect(count).toHaveText(/附件\s*15/);
});

test('an upload that its user no longer waits for ends with the company in which it began', async ({
  page,
  platform,
}) => {
  await openScreen(page, `attach/7/${idOf(platform, 7)}`);
  await expect(filter(page)).toHaveText('类型:全部（8个）');
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  await page.route('**/storage/upload', (route) => held.then(() => route.continue()), { times: 1 });
  await pick(page, 2);
  await addPictures(page);
  await expect(page.getByText('正在上传')).toBeVisible();
  await page.locator('.progress-close').dispatchEvent('click');
  await goTo(page, 'home/my');
  await page.getByRole('button', { name: /^切换公司/ }).tap();
  await page.getByRole('dialog', { name: '切换公司' }).getByRole('button', { name: '青禾样例仓储' }).tap();
  await answerDialog(page, '还有内容正在提交', '不再等待');
  await expect(page.getByRole('button', { name: /^切换公司/ })).toContainText('仓储');
  // Listening starts before the release, so that no request which the held upload might still
  // cause is missed.
  const sent: string[] = [];
  page.on('request', (request) => sent.push(request.url()));
  release();
  await goTo(page, 'home/stock');
  await answered(page);
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  // After the storage has answered, the upload would go on with an `ExchangeDocument` act. None
  // may be sent now, as it would run under the company that was switched to.
  expect(sent.join()).not.toMatch(/ExchangeDocument/);
});

test('pictures that were uploaded stay until a list has them', async ({ page, platform }) => {
  platform.fail({ act: 'Base.Enum.List', kind: 'refusal' });
  await openScreen(page, `attach/7/${idOf(platform, 7)}`);
  await expect(page.getByRole('button', { name: '单据类型未能加载' })).toBeVisible();
  await pick(page, 2);
  // The types are asked for again by who needs them.
  await page.getByRole('button', { name: '上传照片' }).tap();
  await page.getByRole('dialog').getByText('签收单').tap();
  // Queued after the first list has been asked for, so that it meets the reload that follows the
  // upload. Set before `openScreen`, it would hit the wrong request.
  platform.fail({ act: 'Base.ExchangeDocument.ListDocument', kind: 'refusal' });
  await page.getByRole('button', { name: '从相册上传' }).tap();
  await expect(page.getByText('未能正确获取数据')).toBeInViewport();
  await expect(page.getByText('已上传')).toHaveCount(2);
  await page.getByRole('button', { name: '重新加载' }).tap();
  await expect(filter(page)).toHaveText('类型:全部（10个）');
  // The two marked pictures give way to the list's own entries: 8 and 2 make 10 cards, and none is
  // shown twice.
  await expect(page.getByText('已上传')).toHaveCount(0);
  await expect(page.getByRole('article')).toHaveCount(10);
});

test('a deleted file is gone for everybody, and a refused deletion leaves it', async ({ page, platform }) => {
  const id = idOf(platform, 7);
  const remove = async () => {
    await page.getByRole('article').first().getByRole('button', { name: '删除' }).tap();
    await answerDialog(page, '您确定要删除该附件？');
  };
  await openScreen(page, `attach/7/${id}`);
  platform.fail({ act: 'Base.ExchangeDocument.DelDocument', kind: 'refusal' });
  await remove();
  await expect(page.getByText('删除失败')).toBeVisible();
  await expect(filter(page)).toHaveText('类型:全部（8个）');
  // Unlike a refusal, a lost answer means that the deletion took place, so the list has to drop to
  // 7 without a success being reported.
  platform.fail({ act: 'Base.ExchangeDocument.DelDocument', kind: 'lost' });
  await remove();
  await expect(filter(page)).toHaveText('类型:全部（7个）');
  await openScreen(page, `attach/7/${id}`, 'wuxin');
  await expect(filter(page)).toHaveText('类型:全部（7个）');
});

test('pictures that could not be stored are named with the reason, and the others go on', async ({
  page,
  platform,
}) => {
  await openScreen(page, `attach/7/${idOf(platform, 7)}`);
  await expect(filter(page)).toHaveText('类型:全部（8个）');
  // Each step of an upload fails for the next picture.
  platform.fail({ act: 'Base.ExchangeDocument.UploadToken', kind: 'refusal' });
  platform.fail({ path: 'GetUploadPath', kind: 'status' });
  platform.fail({ path: '/storage/upload', kind: 'refusal' });
  platform.fail({ act: 'Base.ExchangeDocument.Forward', kind: 'broken' });
  await pick(page, 5);
  await addPictures(page);
  // Five pictures meet four faults in the order of the steps: the first fails at the token, the
  // second at the path, the third at the storage, the fourth when it is saved. The first two share
  // one text. The fifth gets through, so 8 becomes 9.
  const reasons = ['创建授权失败', '创建授权失败', '上传附件发生错误', '保存附件发生错误'];
  await answerDialog(page, reasons.map((reason, index) => `第${index + 1}张,${reason}`).join('\n'));
  await expect(filter(page)).toHaveText('类型:全部（9个）');
  await expect(page.getByText('正在上传')).toHaveCount(0);
  // The faults are used up and the phone still hands over five, so 9 becomes 14.
  await addPictures(page);
  await expect(filter(page)).toHaveText('类型:全部（14个）');

  await page.evaluate(() => (window.__phone.answers.permission = 'denied'));
  await addPictures(page, '拍照上传');
  await expect(page.getByText('您未授权使用该功能')).toBeVisible();
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
});

test('a list of files that could not be read says so, and is asked for again', async ({ page, platform }) => {
  platform.fail({ act: 'Base.ExchangeDocument.ListDocument', kind: 'refusal' });
  await openScreen(page, `attach/7/${idOf(platform, 7)}`);
  await expect(page.getByText('未能正确获取数据')).toBeVisible();
  // No number in brackets: after a failed read the count is unknown, and neither a zero nor the
  // text for an empty list may be shown.
  await expect(filter(page)).toHaveText('类型:全部');
  await expect(page.getByText('没有更多附件..')).toHaveCount(0);
  await page.getByRole('button', { name: '重新加载' }).tap();
  await expect(page.getByRole('article')).toHaveCount(8);
});
