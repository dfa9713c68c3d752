/*
 * Checks which requests the files of a bill cause and how the replies are read, with a fake remote
 * in place of the server. A test first hands its replies to `answer`, which puts the fake into the
 * shared `RemoteContext`, then drives an `AttachDataSource` for bill 7 and, where requests matter,
 * compares the noted records in order. A call with no reply prepared gets a failed response, so a
 * test can look at a request alone.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { BillType } from '../core/enumerations';
import type { ActionRemote } from '../core/remote';
import { RemoteContext } from '../core/remote-context';
import { Response } from '../core/response';
import { AttachDataSource } from './attach-data-source';

/**
 * Its three fields come back as `tk`, `sg` and `ts` in the storage request that follows.
 */
const TOKEN = { Token: 't', Sign: 's', TimeStamp: 1 };
const FOLDER = { Id: 500, IsDirectory: true };

/** Answers the acts and the storage by name, in turn where there are several answers, and notes what they were asked. */
function answer(answers: Record<string, unknown[]>) {
  const asked: [name: string, record: Record<string, unknown>][] = [];
  const jsonPost = vi.fn(async (url: string, fields: { json?: string }) => {
    const name = /act=([\w.]+)|client\/(\w+)/.exec(url)!.slice(1).find(Boolean)!;
    asked.push([name, fields.json ? JSON.parse(fields.json) : fields]);
    const waiting = answers[name] ?? [];
    return (waiting.length > 1 ? waiting.shift() : waiting[0]) ?? new Response().set({}, '无返回值', false);
  });
  // Uploads take this way and are not noted in `asked`; a test that gives no reply gets `ok`.
  const formDataPost = vi.fn(async () => answers['upload']?.[0] ?? 'ok');
  RemoteContext.Instance.init({ jsonPost, formDataPost } as unknown as ActionRemote);
  return asked;
}

const list = (files: object[], Document: object | null = null) => ({
  status: 0,
  data: { List: { Document, List: files } },
});
const sourceOf = (type: BillType) => new AttachDataSource(type, 7);

// The context is one instance for all tests, so the login is set anew before each.
beforeEach(() => {
  for (const method of ['log', 'error'] as const) vi.spyOn(console, method).mockImplementation(() => {});
  RemoteContext.Instance.setLoginInfo({ UserUNID: 7 });
});

describe('the files of a bill', () => {
  it.each<[BillType, object, object, object]>([
    [
      BillType.SalesBill,
      { BillId: 7, Namespace: 'Steel.SellBill', Documents: [] },
      { Namespace: 'Steel.SellBill', BillId: 7, AttachmentFolderType: 4 },
      { BillId: 7, Namespace: 'Steel.SellBill' },
    ],
    [
      BillType.ReceivePurchaseBill,
      { BillId: 7, Namespace: 'Steel.PurchaseBill', Documents: [], ReceiverType: 0 },
      { Namespace: 'Steel.PurchaseBill', BillId: 7, AttachmentFolderType: 4, ReceiverType: 0 },
      { BillId: 7, Namespace: 'Steel.PurchaseBill' },
    ],
    [
      BillType.LogisticsOrderBill,
      { BillId: 7, Namespace: 'Steel.LogisticsOrder', Documents: [] },
      { Namespace: 'Steel.LogisticsOrder', BillId: 7, AttachmentFolderType: 4, isShare: 2 },
      { BillId: 7, Namespace: 'Steel.LogisticsOrder' },
    ],
  ])('are asked for, filed and deleted under their bill: kind %i', async (type, listed, filed, deleted) => {
    // Id 1 comes twice and counts once, so three entries give 2. Only this act has a reply, so
    // filing and deleting fail below, yet their records are noted.
    const asked = answer({ 'Base.ExchangeDocument.ListDocument': [list([{ Id: 1 }, { Id: 1 }, { Id: 2 }])] });
    const source = sourceOf(type);
    expect(await source.getListDataCount()).toBe(2);
    expect(await source.forwardBillAttach(9, 7, 'a.jpg', '1')).toBe(false);
    expect(await source.deleteAccessory(9)).toBe(false);
    // The received purchase must keep `ReceiverType: 0` when listing and filing, though not when
    // deleting; only the logistics order adds `isShare`.
    expect(asked.map(([, record]) => record)).toEqual([
      listed,
      { IdList: [9], Documents: [{ FileName: 'a.jpg', Source: '1' }], ...filed },
      { IdList: [9], ...deleted },
    ]);
  });

  it('of a sent sales bill lie in three folders below a root that may have to be made', async () => {
    // The five lists are used up in turn: no root, the root 500, then one for each folder.
    // `UploadToken` has a single reply, which stays and serves both for making the root and for
    // the later upload.
    const asked = answer({
      'Sell.ExchangeDocument.ListDocument': [
        list([]),
        list([], FOLDER),
        list([{ Id: 1, StorageDocumentId: 3 }]),
        list([
          { Id: 1, StorageDocumentId: 3 },
          { Id: 1, StorageDocumentId: 4 },
        ]),
        list([]),
      ],
      'Sell.ExchangeDocument.UploadToken': [{ status: 0, data: { Token: { ...TOKEN, IdList: [9] } } }],
      GetUploadPath: [[{ Path: '/put', Token: 'u' }]],
    });
    const source = sourceOf(BillType.SendSalesBill);
    // Three entries share id 1, but a file is told apart by its storage id as well: 1/3 twice and
    // 1/4 once make 2.
    expect(await source.getListDataSource()).toMatchObject({ parentId: 500, failed: false, files: { length: 2 } });
    const bill = { BillId: 7, Namespace: 'Steel.SellBill' };
    const folder = (AttachmentFolderType: number) => ({ ...bill, ParentId: 500, AttachmentFolderType });
    // The second record is the upload act with no documents, which makes the root; the third asks
    // for the list again.
    expect(asked.map(([, record]) => record)).toEqual([
      bill,
      { ...bill, Documents: [] },
      bill,
      folder(4),
      folder(1),
      folder(2),
    ]);

    const access = await source.getAttachUploadPathAndAccess('a.jpg', 7, 500, '1');
    expect(access).toEqual({ Path: '/put', Token: 'u', FileId: 9 });
    expect(asked.slice(-2)).toEqual([
      [
        'Sell.ExchangeDocument.UploadToken',
        {
          BillId: 7,
          ExchangeBillId: 0,
          AttachmentFolderType: 4,
          Documents: [{ fileName: 'a.jpg', source: '1' }],
          ParentId: 500,
        },
      ],
      ['GetUploadPath', { tk: 't', sg: 's', ts: 1, p: false, attname: 'a.jpg' }],
    ]);
    expect(await source.forwardBillAttach(9, 7, 'a.jpg', '1')).toBe(true);
    await source.deleteAccessory(9);
    expect(asked.at(-1)).toEqual(['Sell.ExchangeDocument.DelDocument', { IdList: [9], BillId: 7 }]);
  });

  it('of a received sales bill go by its exchange bill id', async () => {
    const asked = answer({});
    await sourceOf(BillType.ReceiveSalesBill).deleteAccessory(9);
    expect(asked).toEqual([['Sell.ExchangeDocument.DelDocument', { IdList: [9], ExchangeBillId: 7 }]]);
  });

  it('get an address with a token of their own', async () => {
    const asked = answer({
      'Base.ExchangeDocument.DownloadToken': [{ status: 0, data: { Token: TOKEN } }],
      GetDownloadPath: [[{ Path: '/get/a.jpg' }]],
    });
    const source = sourceOf(BillType.ReceivePurchaseBill);
    expect(await source.getImgPath({ Id: 5, FileName: 'a.jpg', ClientSourceBillId: 3 })).toBe('/get/a.jpg');
    const namespace = 'Steel.PurchaseBill';
    const record = { BillId: 7, namespace, Namespace: namespace, ClientSourceBillId: 3, IdList: [5], ReceiverType: 0 };
    expect(asked[0][1]).toEqual(record);
    // An id of 0 gives null without a request, so the count stays at two: the token and the path.
    expect(await source.getImgPath({ Id: 0, FileName: 'a.jpg' })).toBeNull();
    expect(asked).toHaveLength(2);
  });

  it('that could not be read are not counted as none', async () => {
    answer({});
    // Null for a failed reply, against 0 for a payment, which has no entry among the kinds with
    // files.
    expect(await sourceOf(BillType.SalesBill).getListDataCount()).toBeNull();
    expect(await sourceOf(BillType.Payment).getListDataCount()).toBe(0);
  });
});

// True, false and null stand apart: stored, refused, and no answer from which either could be
// told.
it.each<[string, unknown, boolean | null]>([
  ['any text', 'ok', true],
  ['a record without a code', '{"ErrorCode":""}', true],
  ['a refusal', '{"ErrorCode":"InvalidToken"}', false],
  ['no answer', new Response().set({}, '无返回值', false), null],
])('an upload that answers %s', async (_, reply, isStored) => {
  answer({ upload: [reply] });
  expect(await sourceOf(BillType.SalesBill).uploadBillAttach('/put', 'a.jpg', new Blob(['a']), 't')).toBe(isStored);
});
