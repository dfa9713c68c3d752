/*
 * Issues upload and download tokens for files and lists the files that belong to bills, on two
 * hosts. A bill's files are located by host, namespace and bill id. Each download act first
 * collects the files it may offer and then matches the sent ids against them; on the doc host that
 * collection is narrowed to what the user may read.
 */
import { userOf } from '../access';
import { documentStore, type StorageToken } from '../documents/document-store';
import { type ActCall, erp, refuse } from '../erp/erp';
import { needRows, readIds, readRows, readText } from '../erp/sent';
import { type BillFile, type FilePlace, filesAt, LIBRARY, ownBill } from '../world/bill-files';
import { readableAmong, readableDocuments } from '../world/library';
import { EVERYONE } from '../world/rights';

const billOn = (Host: string, Namespace: string, id: unknown): FilePlace => ({
  ...ownBill(Namespace, Number(id)),
  Host,
});

/**
 * Ids without a known file are dropped: of the ids 4 and 9, with 4 alone known, the token covers
 * 4. If nothing matches the act is refused, so no token is issued for an empty list.
 */
function issueDownload({ c, json }: ActCall, known: readonly BillFile[]): StorageToken {
  const ids = readIds(json.IdList);
  const files = known.filter((one) => ids.includes(one.Id));
  return files.length > 0 ? documentStore(c).issueToken(files) : refuse('文件不存在或已删除');
}

const toRow = ({ Id, FileName }: BillFile) => ({ Id, FileName });

/** The papers of approvals lie on the same host. */
const formPapers = (call: ActCall): BillFile[] => {
  const place = billOn('doc', call.json.Namespace, call.json.BillId);
  return readableAmong(call.platform, userOf(call.c), filesAt(call, place));
};

export default [
  erp('doc', {
    [EVERYONE]: {
      acts: {
        'Document.File.GetUploadToken': (call) => {
          // The uploader comes from the call, not from the sent rows.
          const files = needRows(call.json.Documents).map((one) => ({
            FileName: readText(one['FileName'], '文件名'),
            Source: '',
            UploadUser: call.userId,
          }));
          // One file without a name refuses the whole upload, before the store expects any of
          // them.
          if (!call.json.Path || files.some((one) => !one.FileName)) refuse('没有文件名或路径');
          return documentStore(call.c).expect(call, LIBRARY, files);
        },
        'Document.File.GetDownloadToken': (call) =>
          issueDownload(call, readableDocuments(call.platform, userOf(call.c))),
        'BillCenterDocument.File.List': (call) => ({ List: { List: formPapers(call).map(toRow) } }),
        'BillCenterDocument.File.DownLoadToken': (call) => ({ Token: issueDownload(call, formPapers(call)) }),
      },
    },
  }),
  erp('kvrp3', {
    [EVERYONE]: {
      acts: {
        'Base.Document.List': (call) => {
          // The sent Id comes back with each file, so the client can match files to the bills it
          // asked for. A bill without files adds no rows.
          const List = readRows(call.json.Bills).flatMap(({ Id, Namespace }) =>
            filesAt(call, billOn('kvrp3', Namespace, Id)).map((file, index) => ({
              ...toRow(file),
              BillId: Id,
              OriginalBillId: Id,
              // The oldest one has been replaced since.
              IsObsoleted: index === 0,
            })),
          );
          return { List: { List } };
        },
        'Base.Document.Download': (call) => {
          // The fallback keeps a missing Bill from failing while it is taken apart.
          const { Namespace, Id } = call.json.Bill ?? {};
          return { Token: issueDownload(call, filesAt(call, billOn('kvrp3', Namespace, Id))) };
        },
      },
    },
  }),
];
