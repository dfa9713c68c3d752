/*
 * Tests the code that stores, lists, opens and deletes files without the screens around it. A
 * small page script is bundled once, put into an otherwise idle page before each test, and called
 * through `window.files`. The platform behind it is the simulated one, so faults can be placed at
 * single steps of an upload.
 */
import type { Page } from '@playwright/test';
import { build } from 'esbuild';
import { fileURLToPath } from 'node:url';
import { faults } from '../platform/faults';
import type { Platform } from '../platform/server';
import { type FullBill, fullBills } from '../platform/world/full-bills';
import { booksOf } from '../platform/world/table';
import type {} from './support/file-page';
import { expect, test } from './support/test';

const FILE_PAGE = fileURLToPath(new URL('support/file-page.ts', import.meta.url));
let script = '';
// The bundle stays in memory (`write: false`) and is a self-running script, as `addScriptTag`
// needs it. The compiler options are handed over directly, because the bundled classes use the
// older kind of decorators.
test.beforeAll(async () => {
  const tsconfigRaw = { compilerOptions: { experimentalDecorators: true } };
  const built = await build({ entryPoints: [FILE_PAGE], bundle: true, format: 'iife', write: false, tsconfigRaw });
  script = built.outputFiles[0].text;
});

test.beforeEach(async ({ page }) => {
  // The client's own scripts are stopped so that it does not start beside the code under test.
  // Configuration and phone bridge still load. The bundle is added as text, makes no request, and
  // so does not meet this route.
  await page.route('**/*.js', (route) =>
    /config\/|phone-bridge|device\.js/.test(route.request().url()) ? route.continue() : route.abort(),
  );
  await page.goto('/app/mobileh5ui/');
  await page.addScriptTag({ content: script });
  await page.evaluate(() => window.files.login());
});

/**
 * `evaluate` passes one value into the page, hence the array. `as const` keeps it a tuple, so
 * type, id and text keep their own types.
 */
const put = (page: Page, { Type, Id }: FullBill, text: string) =>
  page.evaluate(([type, id, content]) => window.files.put(type, id, content), [Type, Id, text] as const);
const newest = (page: Page, { Type, Id }: FullBill) =>
  page.evaluate(([type, id]) => window.files.newest(type, id), [Type, Id] as const);
const billsOf = (platform: Platform) => fullBills(booksOf(platform, 1001));

test('each kind of bill keeps its own files, and gives them up', async ({ page, platform }) => {
  const bills = billsOf(platform);
  expect(bills).toHaveLength(12);
  // A bill and what has been sent of it are one bill, with one set of files.
  const textOf = ({ Type }: FullBill) => `kind ${{ 2: 1, 7: 4 }[Type as number] ?? Type}`;
  const ofAll = <T>(ask: (bill: FullBill) => Promise<T>) => Promise.all(bills.map(ask));
  // The uploads run at the same time. Bills of type 1 and 2 share one set of files and both write
  // 'kind 1', so it does not matter which of them comes last.
  expect(await ofAll((bill) => put(page, bill, textOf(bill)))).toEqual(bills.map(() => true));
  expect(await ofAll((bill) => newest(page, bill))).toEqual(bills.map(textOf));

  // One deletion for each upload, one after another, so a shared set loses both of its new files.
  for (const { Type, Id, name } of bills) {
    const isDeleted = page.evaluate(([type, id]) => window.files.deleteNewest(type, id), [Type, Id] as const);
    expect(await isDeleted, name).toBe(true);
  }
  expect(await ofAll((bill) => newest(page, bill))).not.toContainEqual(expect.stringMatching('kind'));
});

test('an upload that fails at any step leaves no file, and works when it is tried again', async ({
  page,
  platform,
}) => {
  const steps = [
    { act: 'Base.ExchangeDocument.UploadToken' },
    { path: 'GetUploadPath' },
    { path: '/storage/upload' },
    { act: 'Base.ExchangeDocument.Forward' },
  ];
  const [bill] = billsOf(platform);
  const logged: string[] = [];
  page.on('console', (message) => logged.push(message.text()));
  for (const step of steps) {
    // Four steps with four kinds of fault give sixteen cases, less the one that is skipped.
    for (const kind of ['refusal', 'status', 'broken', 'cut'] as const) {
      // The storage answers an upload with any text.
      if (kind === 'broken' && step.path === '/storage/upload') continue;
      // A browser repeats a request whose connection breaks, so this one breaks for good.
      platform.fail({ ...step, kind, times: kind === 'cut' ? 0 : 1 });
      expect(await put(page, bill, 'lost'), `${JSON.stringify(step)} ${kind}`).toBe(false);
      // Empties the platform's own list in place. A cut connection would otherwise last and also
      // break the reading below and the next case.
      faults(platform).length = 0;
      expect(await newest(page, bill)).not.toBe('lost');
    }
  }
  expect(await put(page, bill, 'kept')).toBe(true);
  // The failures above were logged, and the log must not give away tokens, signatures or the
  // addresses of stored files.
  expect(logged.join('\n')).not.toMatch(/"(Token|Sign)"|storage\/files/);
});

test('a photograph goes into the library and comes out again', async ({ page, platform }) => {
  const upload = () =>
    page.evaluate(async () => {
      const { library, read } = window.files;
      // A failure becomes its text through `catch(String)`, so the caller gets either a pair of
      // count and content or a message to compare.
      const ids = await library.uploadFile('a.jpg', new Blob(['photograph']), '/流程文件夹/2026/3/17').catch(String);
      return Array.isArray(ids) ? [ids.length, await read((await library.getDownloadPath(ids[0]))?.Path)] : ids;
    });
  expect(await upload()).toEqual([1, 'photograph']);
  for (const [fault, reason] of [
    [{ act: 'Document.File.GetUploadToken' }, '未能正确获取文档库Token'],
    [{ path: 'GetUploadPath' }, '未能正确获取存储Token'],
    [{ path: '/storage/upload' }, '上传文件发生错误'],
  ] as const) {
    platform.fail({ ...fault, kind: 'refusal' });
    expect(await upload()).toContain(reason);
  }
});

test('files of bills on three hosts are listed side by side and open', async ({ page, platform }) => {
  const [{ Id }] = billsOf(platform);
  // The first three lists ask different hosts about the same bill. The fourth takes a bill of
  // another kind, and the fifth the id 0, which must give an empty list.
  const found = await page.evaluate(async (bill) => {
    const { library, read } = window.files;
    const namespace = 'Steel.SellBill';
    const lists = await Promise.all([
      library.getFilesByBillIdAndNamespace('kvrp', bill, namespace),
      library.getFilesByBillIdAndNamespace('doc', bill, namespace),
      library.getAttachListKvrp3([{ Id: bill, Namespace: namespace, IsExchangeBill: false }]),
      library.getFilesByBillIdAndNamespace('kvrp', 1, 'Steel.SitePlanBill'),
      library.getFilesByBillIdAndNamespace('kvrp', 0, namespace),
    ]);
    // A set drops repeated keys, so it is smaller than the array as soon as two lists share one.
    // The maps below are built by key, and a shared key could then lead to the wrong file.
    const ids = lists.flatMap((list) => list!.map((file) => file.Key));
    const notices = lists.slice(0, 3).map((list) => list!.find((file) => file.fileName === '卸货说明.txt')!);
    const [one, other, third] = notices;
    // The first two hosts take a map from key to file, the third the file itself. Reading the text
    // behind each address shows that it opens the right notice, not just that an address came
    // back.
    const accesses = [
      await library.getTrueBizDownLoadPath('kvrp', { [one.Key]: one }, bill, namespace),
      await library.getTrueBizDownLoadPath('doc', { [other.Key]: other }, bill, namespace),
      await library.getTrueBizDownLoadPath('kvrp3', third as never, bill, namespace),
    ];
    const texts = await Promise.all(accesses.map((access) => read(access?.Path)));
    return { counts: lists.map((list) => list!.length), isMixed: new Set(ids).size < ids.length, texts };
  }, Id);
  expect(found).toEqual({
    counts: [8, 8, 7, 8, 0],
    isMixed: false,
    texts: Array(3).fill(expect.stringContaining('卸货前请提前一小时')),
  });
});

test('the lorries of all eight kinds of bills are found', async ({ page, platform }) => {
  // The first eight of the twelve bills are asked. The name goes along as the message, so a
  // failure tells which kind it was.
  for (const { Type, Id, name } of billsOf(platform).slice(0, 8)) {
    const count = page.evaluate(([type, id]) => window.files.countLorries(type, id), [Type, Id] as const);
    expect(await count, name).toBeGreaterThan(0);
  }
});
