import {
  documentStore,
  type NewDocument,
  type PlatformDocument,
  type Shelf,
  uploaderOf,
} from '../documents/document-store';
import { type ActCall, type ErpPart, erp, query, refuse } from '../erp/erp';

/** Which bills have files, by host: the namespace, and the receiving sides besides the company's own bills (-1). */
const NAMESPACES: Record<string, Record<string, number[]>> = {
  kvrp: {
    'Steel.SellBill': [-1, 0],
    'Steel.PurchaseBill': [-1, 0],
    'Steel.LogisticsOrder': [-1],
    'Steel.SellBillOrder': [-1],
    'Steel.SellClearing': [-1],
    'Steel.SitePlanBill': [-1],
    'Steel.PurchasePlanQBLM': [-1],
  },
  fvnt: { 'Steel.LogisticsOrder': [0] },
};

/** The bill that a request names. A bill that isn't there has no files, and none can be put under it. */
function findShelf(host: string, { company, json }: ActCall, namespace: string = json.Namespace): Shelf | null {
  const side = json.ReceiverType ?? -1;
  const billId = Number(json.BillId || json.ExchangeBillId);
  if (!(billId > 0) || !NAMESPACES[host][namespace]?.includes(side)) return null;
  return { host, companyId: company.CompanyInfoID, namespace, billId, side };
}

const needShelf = (...args: Parameters<typeof findShelf>): Shelf => findShelf(...args) ?? refuse('单据不存在');

/** The named files of the bill. A download or deletion doesn't say on which side the bill stands. */
function needDocuments(host: string, { c, company, json }: ActCall): PlatformDocument[] {
  const documents = documentStore(c).pick(json.IdList, {
    host,
    companyId: company.CompanyInfoID,
    billId: Number(json.BillId || json.ExchangeBillId),
    ...(json.Namespace && { namespace: json.Namespace }),
  });
  return documents.length > 0 ? documents : refuse('文件不存在或已删除');
}

const toRow = (document: PlatformDocument) => ({
  Id: document.id,
  StorageDocumentId: document.id + 900_000,
  FileName: document.fileName,
  Source: document.source,
  PublishDate: document.publishedAt.toLocaleString('sv-SE'),
  IsDirectory: false,
  ClientSourceBillId: null,
  Attributes: document.uploader
    ? [{ Code: `UploadUser:${document.uploader.id}`, Name: document.uploader.name }]
    : [{ Code: 'Origin', Name: '系统生成' }],
  CarNo: document.load?.carNo ?? null,
  Quantity: document.load?.tons ?? null,
  Amount: document.load?.amount ?? null,
});

const toList = (rootId: number | null, files: PlatformDocument[]) => ({
  List: { Document: rootId && { Id: rootId, IsDirectory: true }, List: files.map(toRow) },
});

function issueUpload(call: ActCall, shelf: Shelf, isFiled: boolean) {
  const { c, json, userId } = call;
  const store = documentStore(c);
  const documents: { fileName: string; source?: string | number }[] = json.Documents ?? [];
  if (documents.some((one) => !one.fileName)) refuse('没有文件名');
  store.rootOf(shelf);
  const IdList = documents.map(({ fileName, source }) => {
    const document: NewDocument = {
      fileName,
      source: String(source ?? ''),
      uploader: uploaderOf(c, userId),
      folderType: json.AttachmentFolderType || undefined,
      isFiled,
    };
    return store.add(shelf, document).id;
  });
  return { Token: { ...store.issueToken('upload', IdList), IdList } };
}

const issueDownload = (host: string) => (call: ActCall) => {
  const ids = needDocuments(host, call).map((one) => one.id);
  return { Token: documentStore(call.c).issueToken('download', ids) };
};

const remove = (host: string) => (call: ActCall) => {
  for (const document of needDocuments(host, call)) documentStore(call.c).remove(document);
};

/** The files of all bills on one host. */
const billFiles = (host: string): ErpPart['acts'] => ({
  'Base.ExchangeDocument.ListDocument': (call) => {
    const shelf = findShelf(host, call);
    if (!shelf) return { List: { Document: null, List: [] } };
    const store = documentStore(call.c);
    const rootId = store.rootOf(shelf)!;
    const files = store.filesOf(shelf);
    if (!call.c.env.isLegacyHost) return toList(rootId, files);
    // The older listing goes on folder by folder, and finds some files again.
    const { AttachmentFolderType: folderType } = call.json;
    if (folderType)
      return toList(
        rootId,
        files.filter((one) => one.folderType === folderType),
      );
    const { List } = toList(rootId, files);
    const folder = { Id: rootId + 900_000, IsDirectory: true, FileName: '发送与接收' };
    return { List: { ...List, List: [folder, ...List.List] } };
  },
  'Base.ExchangeDocument.UploadToken': (call) => {
    const shelf = needShelf(host, call);
    // A received sales bill knows no filing: its files count as soon as they are stored.
    return issueUpload(call, shelf, shelf.namespace === 'Steel.SellBill' && shelf.side === 0);
  },
  'Base.ExchangeDocument.DownloadToken': issueDownload(host),
  'Base.ExchangeDocument.Forward': (call) => {
    const documents = needDocuments(host, call);
    if (documents.some((one) => !one.content)) refuse('文件尚未上传，不能保存');
    for (const document of documents) document.isFiled = true;
  },
  'Base.ExchangeDocument.DelDocument': remove(host),
});

/** Sent sales bills ask folder by folder, below a root that has to be there. */
const sentSalesBillFiles: ErpPart['acts'] = {
  'Sell.ExchangeDocument.ListDocument': (call) => {
    const shelf = needShelf('kvrp', call);
    const store = documentStore(call.c);
    const rootId = store.rootOf(shelf, false);
    const { ParentId, AttachmentFolderType } = call.json;
    if (!ParentId) return toList(rootId, []);
    if (ParentId !== rootId) refuse('文件夹不存在');
    return toList(
      rootId,
      store.filesOf(shelf).filter((one) => one.folderType === AttachmentFolderType),
    );
  },
  'Sell.ExchangeDocument.UploadToken': (call) => {
    const shelf = needShelf('kvrp', call, 'Steel.SellBill');
    if (call.json.Documents?.length && call.json.ParentId !== documentStore(call.c).rootOf(shelf, false)) {
      refuse('文件夹不存在');
    }
    return issueUpload(call, shelf, true);
  },
  'Sell.ExchangeDocument.DownloadToken': issueDownload('kvrp'),
  'Sell.ExchangeDocument.DelDocument': remove('kvrp'),
};

export default [
  erp('kvrp', {
    acts: { ...billFiles('kvrp'), ...sentSalesBillFiles, MQSell: query },
    // What the oldest pages have attached: a name and a date, and nothing to download.
    views: { fn_MSGetAttachmentList: () => () => [{ FileName: '旧版附件.pdf', cd: '2019-03-02 10:20:00' }] },
  }),
  erp('fvnt', { acts: billFiles('fvnt') }),
];
