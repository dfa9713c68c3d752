import type { Page } from '@playwright/test';
import { build } from 'esbuild';
import { fileURLToPath } from 'node:url';
import { type BillType } from '../src/core/enumerations';
import type {} from './support/file-page';
import { expect, test } from './support/test';

const FILE_PAGE = fileURLToPath(new URL('support/file-page.ts', import.meta.url));
const KINDS = [1, 2, 3, 4, 5, 6, 7, 8, 15, 16, 17, 19] satisfies BillType[];
const BILL = 240;

let script = '';
test.beforeAll(async () => {
  const tsconfigRaw = { compilerOptions: { experimentalDecorators: true } };
  const built = await build({ entryPoints: [FILE_PAGE], bundle: true, format: 'iife', write: false, tsconfigRaw });
  script = built.outputFiles[0].text;
});

test.beforeEach(async ({ page }) => {
  await page.route('**/*.js', (route) =>
    /config\/|phone-bridge|device\.js/.test(route.request().url()) ? route.continue() : route.abort(),
  );
  await page.goto('/app/mobileh5ui/');
  await page.addScriptTag({ content: script });
  await page.evaluate(() => window.files.login());
});

const put = (page: Page, type: BillType, text: string) =>
  page.evaluate(([kind, bill, content]) => window.files.put(kind, bill, content), [type, BILL, text] as const);
const newest = (page: Page, type: BillType) =>
  page.evaluate(([kind, bill]) => window.files.newest(kind, bill), [type, BILL] as const);

test('each kind of bill keeps its own files, and gives them up', async ({ page }) => {
  // A bill and what has been sent of it are one bill, with one set of files.
  const owner = (type: BillType) => ({ 2: 1, 7: 4 })[type as number] ?? type;
  const ofAll = <T>(ask: (type: BillType) => Promise<T>) => Promise.all(KINDS.map(ask));
  await expect(ofAll((type) => put(page, type, `kind ${owner(type)}`))).resolves.toEqual(KINDS.map(() => true));
  const files = KINDS.map((type) => `kind ${owner(type)}`);
  expect(await ofAll((type) => newest(page, type))).toEqual(files);

  const remove = (type: BillType) =>
    page.evaluate(([kind, bill]) => window.files.deleteNewest(kind, bill), [type, BILL] as const);
  for (const type of KINDS) expect(await remove(type), `delete ${type}`).toBe(true);
  expect(await ofAll((type) => newest(page, type))).not.toContainEqual(expect.stringMatching('kind'));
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
  const logged: string[] = [];
  page.on('console', (message) => logged.push(message.text()));
  for (const step of steps) {
    for (const kind of ['refusal', 'status', 'broken'] as const) {
      // The storage answers an upload with any text.
      if (kind === 'broken' && step.path === '/storage/upload') continue;
      platform.fail({ ...step, kind });
      expect(await put(page, 1, 'lost'), `${JSON.stringify(step)} ${kind}`).toBe(false);
      expect(await newest(page, 1)).not.toBe('lost');
    }
  }
  expect(await put(page, 1, 'kept')).toBe(true);
  expect(logged.join('\n')).not.toMatch(/"(Token|Sign)"|storage\/files/);
});

test('a photograph goes into the library and comes out again', async ({ page, platform }) => {
  const upload = () =>
    page.evaluate(async () => {
      const { library, read } = window.files;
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

test('files of bills on three hosts are listed side by side and open', async ({ page }) => {
  const found = await page.evaluate(async (bill) => {
    const { library, read } = window.files;
    const namespace = 'Steel.SellBill';
    const lists = await Promise.all([
      library.getFilesByBillIdAndNamespace('kvrp', bill, namespace),
      library.getFilesByBillIdAndNamespace('doc', bill, namespace),
      library.getAttachListKvrp3([{ Id: bill, Namespace: namespace, IsExchangeBill: false }]),
      library.getFilesByBillIdAndNamespace('kvrp', bill, 'Steel.PurchaseBill'),
      library.getFilesByBillIdAndNamespace('kvrp', 0, namespace),
    ]);
    const ids = lists.flatMap((list) => list!.map((file) => file.Key));
    const notices = lists.slice(0, 3).map((list) => list!.find((file) => file.fileName === '卸货说明.txt')!);
    const [one, other, third] = notices;
    const accesses = [
      await library.getTrueBizDownLoadPath('kvrp', { [one.Key]: one }, bill, namespace),
      await library.getTrueBizDownLoadPath('doc', { [other.Key]: other }, bill, namespace),
      await library.getTrueBizDownLoadPath('kvrp3', third as never, bill, namespace),
    ];
    const texts = await Promise.all(accesses.map((access) => read(access?.Path)));
    return { counts: lists.map((list) => list!.length), isMixed: new Set(ids).size < ids.length, texts };
  }, BILL);
  expect(found).toEqual({
    counts: [8, 8, 7, 8, 0],
    isMixed: false,
    texts: Array(3).fill(expect.stringContaining('卸货前请提前一小时')),
  });
});
