import { documentStore } from '../documents/document-store';
import { type Act, type ActCall, erp, query, refuse } from '../erp/erp';
import { readIds, readRows, readText } from '../erp/sent';
import { state } from '../service';
import { type BillFile, billFiles, filesAt, type NewFile, OWN_SIDE, readableBy } from '../world/bill-files';
import { type ExchangeBill, exchangeBills, type Folder, folderOf } from '../world/exchange-bills';
import { asPartner } from '../world/firms';
import { fleetOrders } from '../world/fleet-orders';
import { logisticsOrders } from '../world/logistics-orders';
import { memberName } from '../world/members';
import { markPapers } from '../world/papers';
import { purchaseBills } from '../world/purchase-bills';
import { salesBills } from '../world/sales-bills';
import { salesOrders } from '../world/sales-orders';
import type { Books } from '../world/table';

type Finder = (books: Books, id: number) => unknown;

const inTable =
  (table: (books: Books) => { Id: number }[]): Finder =>
  (books, id) =>
    table(books).find((one) => one.Id === id);

const findReceived =
  (kind: ExchangeBill['Kind']) =>
  (books: Books, id: number): ExchangeBill | undefined => {
    const own = asPartner(books.company)?.value;
    const isMine = (one: ExchangeBill) => one.To === own || one.CopyTo === own;
    return exchangeBills(books.platform).find((one) => one.Id === id && one.Kind === kind && isMine(one));
  };

/** Kinds of bills without a table of their own: any number is one. */
const anyBill: Finder = (_, id) => id > 0;

/** The bills that have files, by host and namespace: the company's own, and those it has received. */
const BILLS: Record<string, Record<string, { own?: Finder; received?: Finder }>> = {
  kvrp: {
    'Steel.SellBill': { own: inTable(salesBills), received: findReceived('sales') },
    'Steel.PurchaseBill': { own: inTable(purchaseBills), received: findReceived('purchase') },
    'Steel.LogisticsOrder': { own: inTable(logisticsOrders) },
    'Steel.SellBillOrder': { own: inTable(salesOrders) },
    'Steel.SellClearing': { own: anyBill },
    'Steel.SitePlanBill': { own: anyBill },
    'Steel.PurchasePlanQBLM': { own: anyBill },
  },
  fvnt: { 'Steel.LogisticsOrder': { received: inTable(fleetOrders) } },
};

/** Where the files of a bill lie, if the company has that bill. Those of an exchanged one both sides have in one place. */
function findFolder(Host: string, books: Books, Namespace: string, BillId: number, Side: number): Folder | null {
  const { own, received } = BILLS[Host][Namespace] ?? {};
  if (Side === OWN_SIDE) return own?.(books, BillId) ? { books, place: { Host, Namespace, BillId, Side } } : null;
  const bill = received?.(books, BillId);
  if (!bill) return null;
  return Host === 'kvrp'
    ? folderOf(books.platform, bill as ExchangeBill)
    : { books, place: { Host, Namespace, BillId, Side } };
}

/** The bill that a request names; none when there is no such bill. */
const askedFolder = (Host: string, call: ActCall, namespace: string = call.json.Namespace): Folder | null =>
  findFolder(
    Host,
    call,
    namespace,
    Number(call.json.BillId || call.json.ExchangeBillId),
    call.json.ReceiverType ?? OWN_SIDE,
  );

const needFolder = (...args: Parameters<typeof askedFolder>): Folder => askedFolder(...args) ?? refuse('单据不存在');

const findFiles = ({ company }: Books, { books, place }: Folder): BillFile[] =>
  readableBy(company.CompanyInfoID, filesAt(books, place));

/** The named files of the bill. A download or deletion doesn't say on which side the bill stands. */
function needFiles(Host: string, call: ActCall): { folder: Folder; files: BillFile[] } {
  const { IdList, Namespace, BillId, ExchangeBillId } = call.json;
  const ids = readIds(IdList);
  for (const namespace of Object.keys(BILLS[Host]).filter((one) => !Namespace || one === Namespace)) {
    for (const side of [OWN_SIDE, 0]) {
      const folder = findFolder(Host, call, namespace, Number(BillId || ExchangeBillId), side);
      const files = folder ? findFiles(call, folder).filter((one) => ids.includes(one.Id)) : [];
      if (folder && files.length > 0 && files.length === ids.length) return { folder, files };
    }
  }
  return refuse('文件不存在或已删除');
}

const toRow = (file: BillFile) => ({
  Id: file.Id,
  StorageDocumentId: file.Id + 900_000,
  FileName: file.FileName,
  Source: file.Source,
  PublishDate: file.PublishDate,
  IsDirectory: false,
  ClientSourceBillId: null,
  Attributes: file.UploadUser
    ? [{ Code: `UploadUser:${file.UploadUser}`, Name: memberName(file.UploadUser) }]
    : [{ Code: 'Origin', Name: '系统生成' }],
  CarNo: file.CarNo,
  Quantity: file.Quantity,
  Amount: file.Amount,
});

/** Every bill has one root folder; that of a sent sales bill is made when somebody asks for it. */
const rootOf = ({ place: { BillId, Side } }: Folder): number => 700_000 + BillId * 2 + (Side === OWN_SIDE ? 0 : 1);

const toList = (rootId: number | null, files: BillFile[]) => ({
  List: { Document: rootId && { Id: rootId, IsDirectory: true }, List: files.map(toRow) },
});

function issueUpload(call: ActCall, { books, place }: Folder, needsFiling: boolean) {
  const { json } = call;
  const files = readRows(json.Documents).map(({ fileName, source }): NewFile => ({
    FileName: readText(fileName, '文件名') || refuse('没有文件名'),
    Source: readText(source, '附件类型'),
    UploadUser: call.userId,
    TenantId: call.company.CompanyInfoID,
    ...(json.AttachmentFolderType && { FolderType: json.AttachmentFolderType }),
  }));
  return { Token: documentStore(call.c).expect(books, place, files, needsFiling) };
}

const issueDownload = (host: string) => (call: ActCall) => ({
  Token: documentStore(call.c).issueToken(needFiles(host, call).files),
});

const remove = (host: string) => (call: ActCall) => {
  const { folder, files } = needFiles(host, call);
  if (files.some((one) => one.TenantId !== call.company.CompanyInfoID)) refuse('对方上传的文件不能删除');
  const rows = billFiles(folder.books);
  for (const file of files) rows.splice(rows.indexOf(file), 1);
  markPapers(folder.books, folder.place);
};

/** The files of all bills on one host. */
const filesOnHost = (host: string): Record<string, Act> => ({
  'Base.ExchangeDocument.ListDocument': (call) => {
    const folder = askedFolder(host, call);
    if (!folder) return toList(null, []);
    const files = findFiles(call, folder);
    const rootId = rootOf(folder);
    if (!call.c.req.path.includes('/pages/')) return toList(rootId, files);
    // The listing of the older pages goes on folder by folder, and finds some files again.
    const { AttachmentFolderType: folderType } = call.json;
    const inFolder = files.filter((one) => !folderType || one.FolderType === folderType);
    const { List } = toList(rootId, inFolder);
    const row = { Id: rootId + 900_000, IsDirectory: true, FileName: '发送与接收' };
    return { List: { ...List, List: folderType ? List.List : [row, ...List.List] } };
  },
  'Base.ExchangeDocument.UploadToken': (call) => {
    const isReceivedSale =
      call.json.Namespace === 'Steel.SellBill' && (call.json.ReceiverType ?? OWN_SIDE) !== OWN_SIDE;
    return issueUpload(call, needFolder(host, call), !isReceivedSale);
  },
  'Base.ExchangeDocument.DownloadToken': issueDownload(host),
  'Base.ExchangeDocument.Forward': (call) => {
    needFolder(host, call);
    if (!documentStore(call.c).file(readIds(call.json.IdList), call)) refuse('文件尚未上传，不能保存');
  },
  'Base.ExchangeDocument.DelDocument': remove(host),
});

/** Sent sales bills whose root folder somebody has asked for. Those with files have one. */
const madeRoots = state(() => new Set<number>());

const findSentRoot = (call: ActCall, folder: Folder): number | null =>
  madeRoots(call.c).has(folder.place.BillId) || findFiles(call, folder).length > 0 ? rootOf(folder) : null;

/** Sent sales bills ask folder by folder, below a root that has to be there. */
const sentSalesBillFiles: Record<string, Act> = {
  'Sell.ExchangeDocument.ListDocument': (call) => {
    const folder = needFolder('kvrp', call);
    const rootId = findSentRoot(call, folder);
    const { ParentId, AttachmentFolderType } = call.json;
    if (!ParentId) return toList(rootId, []);
    if (ParentId !== rootId) refuse('文件夹不存在');
    return toList(
      rootId,
      findFiles(call, folder).filter((one) => one.FolderType === AttachmentFolderType),
    );
  },
  'Sell.ExchangeDocument.UploadToken': (call) => {
    const folder = needFolder('kvrp', call, 'Steel.SellBill');
    if (!call.json.Documents?.length) madeRoots(call.c).add(folder.place.BillId);
    else if (call.json.ParentId !== findSentRoot(call, folder)) refuse('文件夹不存在');
    return issueUpload(call, folder, false);
  },
  'Sell.ExchangeDocument.DownloadToken': issueDownload('kvrp'),
  'Sell.ExchangeDocument.DelDocument': remove('kvrp'),
};

export default [
  erp('kvrp', {
    'Base.ExchangeDocument.ListDocument': {
      acts: { ...filesOnHost('kvrp'), ...sentSalesBillFiles, MQSell: query },
      // What the oldest pages have attached: a name and a date, and nothing to download.
      views: { fn_MSGetAttachmentList: () => () => [{ FileName: '旧版附件.pdf', cd: '2019-03-02 10:20:00' }] },
    },
  }),
  erp('fvnt', { 'Menu.Delivery.Orders': { acts: filesOnHost('fvnt') } }),
];
