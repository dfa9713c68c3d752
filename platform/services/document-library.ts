import { documentStore, type StorageToken } from '../documents/document-store';
import { type ActCall, erp, refuse } from '../erp/erp';
import { type BillFile, billFiles, type FilePlace, filesAt, LIBRARY, ownBill } from '../world/bill-files';
import { COMPANIES } from '../world/companies';

const billOn = (Host: string, Namespace: string, id: unknown): FilePlace => ({
  ...ownBill(Namespace, Number(id)),
  Host,
});

/** An approval may run in several companies, and names files of forms and of the freight service as well. */
const libraryFiles = ({ platform }: ActCall): BillFile[] =>
  COMPANIES.flatMap((company) => billFiles({ platform, company })).filter((one) => ['doc', 'vlx'].includes(one.Host));

function issueDownload(call: ActCall, place: FilePlace): StorageToken {
  const ids = ((call.json.IdList ?? []) as unknown[]).map(Number);
  const known = place === LIBRARY ? libraryFiles(call) : filesAt(call, place);
  const files = known.filter((one) => ids.includes(one.Id));
  return files.length > 0 ? documentStore(call.c).issueToken(files) : refuse('文件不存在或已删除');
}

const toRow = ({ Id, FileName }: BillFile) => ({ Id, FileName });

interface BillReference {
  Id: number;
  Namespace: string;
  IsExchangeBill?: boolean;
}

export default [
  erp('doc', {
    acts: {
      'Document.File.GetUploadToken': (call) => {
        const { Documents = [], Path } = call.json as { Documents?: { FileName?: string }[]; Path?: string };
        const files = Documents.map(({ FileName = '' }) => ({ FileName, Source: '', UploadUser: call.userId }));
        if (!Path || files.length === 0 || files.some((one) => !one.FileName)) refuse('没有文件名或路径');
        return documentStore(call.c).expect(call, LIBRARY, files);
      },
      'Document.File.GetDownloadToken': (call) => issueDownload(call, LIBRARY),
      'BillCenterDocument.File.List': (call) => ({
        List: { List: filesAt(call, billOn('doc', call.json.Namespace, call.json.BillId)).map(toRow) },
      }),
      'BillCenterDocument.File.DownLoadToken': (call) => ({
        Token: issueDownload(call, billOn('doc', call.json.Namespace, call.json.BillId)),
      }),
    },
  }),
  erp('kvrp3', {
    acts: {
      'Base.Document.List': (call) => {
        const bills: BillReference[] = call.json.Bills ?? [];
        const List = bills.flatMap(({ Id, Namespace }) =>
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
        const bill: BillReference | undefined = call.json.Bill;
        return { Token: issueDownload(call, billOn('kvrp3', bill?.Namespace ?? '', bill?.Id)) };
      },
    },
  }),
];
