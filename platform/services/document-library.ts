import { documentStore, type PlatformDocument, type Shelf, uploaderOf } from '../documents/document-store';
import { type ActCall, erp, refuse } from '../erp/erp';

/** The company's document library: approvals keep their files here. */
export const libraryShelf = (companyId: number): Shelf => ({
  host: 'doc',
  companyId,
  namespace: 'library',
  billId: 0,
  side: -1,
});

const billShelf = ({ company }: ActCall, host: string, billId: unknown, namespace: string): Shelf => ({
  host,
  companyId: company.CompanyInfoID,
  namespace,
  billId: Number(billId),
  side: -1,
});

function issueDownload({ c, json }: ActCall, shelf: Shelf) {
  const documents = documentStore(c).pick(json.IdList, shelf);
  if (documents.length === 0) refuse('文件不存在或已删除');
  return documentStore(c).issueToken(
    'download',
    documents.map((one) => one.id),
  );
}

const toRow = ({ id, fileName }: PlatformDocument) => ({ Id: id, FileName: fileName });

interface BillReference {
  Id: number;
  Namespace: string;
  IsExchangeBill?: boolean;
}

export default [
  erp('doc', {
    acts: {
      'Document.File.GetUploadToken': ({ c, company, json, userId }) => {
        const documents: { FileName?: string }[] = json.Documents ?? [];
        if (documents.length === 0 || !json.Path) refuse('没有文件名或路径');
        const uploader = uploaderOf(c, userId);
        const IdList = documents.map(({ FileName: fileName }) => {
          if (!fileName) refuse('没有文件名或路径');
          return documentStore(c).add(libraryShelf(company.CompanyInfoID), { fileName, source: '', uploader }).id;
        });
        return { ...documentStore(c).issueToken('upload', IdList), IdList };
      },
      'Document.File.GetDownloadToken': (call) => issueDownload(call, libraryShelf(call.company.CompanyInfoID)),
      'BillCenterDocument.File.List': (call) => {
        const files = documentStore(call.c).filesOf(billShelf(call, 'doc', call.json.BillId, call.json.Namespace));
        return { List: { List: files.map(toRow) } };
      },
      'BillCenterDocument.File.DownLoadToken': (call) => ({
        Token: issueDownload(call, billShelf(call, 'doc', call.json.BillId, call.json.Namespace)),
      }),
    },
  }),
  erp('kvrp3', {
    acts: {
      'Base.Document.List': (call) => {
        const bills: BillReference[] = call.json.Bills ?? [];
        const List = bills.flatMap(({ Id, Namespace }) =>
          documentStore(call.c)
            .filesOf(billShelf(call, 'kvrp3', Id, Namespace))
            // The oldest one has been replaced since.
            .map((one, index) => ({ ...toRow(one), BillId: Id, OriginalBillId: Id, IsObsoleted: index === 0 })),
        );
        return { List: { List } };
      },
      'Base.Document.Download': (call) => {
        const bill: BillReference | undefined = call.json.Bill;
        return { Token: issueDownload(call, billShelf(call, 'kvrp3', bill?.Id, bill?.Namespace ?? '')) };
      },
    },
  }),
];
