import { ApiBase, type ErpCall } from '../core/api-base';
import { AppHostKey } from '../core/enumerations';
import { type ErpReply, isSuccess } from '../core/response';
import { AttachListHelper } from './attach-list-helper';
import { DocumentStorage, type StorageAccess, type StorageToken } from './document-storage';

/** A file outside the attachments of one bill detail. */
export interface DocFile {
  /** The file's id as a text. */
  Key: string;
  fileName: string;
  /** "kvrp" for files of the trade ERP. */
  BizType?: string;
  clientSourceBillId?: number | null;
}

/** A file of the second ERP generation. */
export interface Kvrp3File extends DocFile {
  Id: number;
  FileName: string;
  BillId: number;
  OriginalBillId: number;
}

export interface BillReference {
  Id: number;
  Namespace: string;
  IsExchangeBill: boolean;
}

/** Whose bills are asked for; the current company's when nobody is named. */
export type BillOwner = Pick<ErpCall, 'companyCode' | 'orderCode'>;

/** File ids and their files. Only a `clientSourceBillId` is read of the values. */
type FileMap = Record<string, unknown>;

interface DocumentRow {
  Id: number;
  FileName: string;
}

type TokenReply = ErpReply<{ Token?: StorageToken }>;

const { KVRP, KVRP3, DOC } = AppHostKey;

/** The document library, and the files of bills on any host. Lists are null when they could not be read. */
export class DocFileService extends ApiBase {
  static readonly Instance = new DocFileService();
  readonly pageAttachList = new AttachListHelper();
  private readonly storage = DocumentStorage.Instance;

  // ---- the library --------------------------------------------------------------------------------------------------

  /** Puts a file into the library and answers the ids of its documents. Rejects with the reason when it isn't stored. */
  async uploadFile(fileName: string, content: Blob | null, folderPath: string): Promise<number[] | undefined> {
    if (!fileName || !content) return undefined;
    const reply = await this.getDocumentToken(fileName, folderPath);
    if (!isSuccess(reply) || !reply.data) throw new Error('未能正确获取文档库Token');
    const token = reply.data;
    const access = await this.getUploadFileDocToken(token, fileName);
    if (!access?.Token) throw new Error('未能正确获取存储Token');
    if (!(await this.uploadFileByToken(access.Path, fileName, content, access.Token))) {
      throw new Error('上传文件发生错误');
    }
    return token.IdList;
  }

  getDocumentToken(fileName: string, folderPath: string): Promise<ErpReply<StorageToken>> {
    const document = { Title: fileName, FileName: fileName, IsPublic: false };
    const record = { Documents: [document], Path: folderPath, ParentId: 0 };
    return this.callErp('Document.File.GetUploadToken', record, { host: DOC });
  }

  /** The user id is for documents of the freight service. */
  async getDownloadPath(documentId: number | string, appUserId?: number): Promise<StorageAccess | null> {
    const login = appUserId ? { ClientLogin: { AppUserId: appUserId, ConfigUserId: 'no userid' } } : {};
    const record = { IdList: [documentId], ...login };
    const reply = await this.callErp<StorageToken>('Document.File.GetDownloadToken', record, { host: DOC });
    return isSuccess(reply) ? this.getTrueDownLoadPath(reply.data) : null;
  }

  // ---- the storage --------------------------------------------------------------------------------------------------

  async getUploadFileDocToken(token: StorageToken, fileName: string): Promise<StorageAccess | null> {
    return (await this.storage.getUploadAccess(token, fileName))[0] ?? null;
  }

  /** Whether the storage has kept the file. */
  uploadFileByToken(path: string, fileName: string, content: Blob, token: string): Promise<boolean | null> {
    return this.storage.upload(path, fileName, content, token);
  }

  async getTrueDownLoadPath(token: StorageToken | null | undefined): Promise<StorageAccess | null> {
    return token?.Sign ? ((await this.storage.getDownloadAccess(token))[0] ?? null) : null;
  }

  // ---- files of bills -----------------------------------------------------------------------------------------------

  /** Where a file of a bill can be read. A file of `kvrp3` is handed over itself, the others as {id: file}. */
  async getTrueBizDownLoadPath(
    host: string,
    files: FileMap | Kvrp3File | null,
    billId: number,
    namespace: string,
    owner: BillOwner = {},
  ): Promise<StorageAccess | null> {
    if (!files) return null;
    const reply = await this.getTrueBizDownLoadToken({ ...owner, host }, files, billId, namespace);
    return isSuccess(reply) ? this.getTrueDownLoadPath(reply.data?.Token) : null;
  }

  private getTrueBizDownLoadToken(
    call: ErpCall,
    files: FileMap | Kvrp3File,
    BillId: number,
    Namespace: string,
  ): Promise<TokenReply> {
    if (call.host === KVRP3) {
      const { Id, OriginalBillId } = files as Kvrp3File;
      return this.callErp('Base.Document.Download', { Bill: { Id: OriginalBillId, Namespace }, IdList: [Id] }, call);
    }
    const record = { IdList: Object.keys(files), Namespace, BillId };
    if (call.host === DOC) return this.callErp('BillCenterDocument.File.DownLoadToken', record, call);
    const sources = Object.values(files as FileMap).map((file) => (file as DocFile | null)?.clientSourceBillId);
    const ClientSourceBillId = sources.filter(Boolean).at(-1) ?? null;
    return this.callErp('Base.ExchangeDocument.DownloadToken', { ...record, ClientSourceBillId }, call);
  }

  /** The files of a bill on `kvrp` or `doc`. */
  async getFilesByBillIdAndNamespace(
    host: string,
    billId: number,
    namespace: string,
    owner: BillOwner = {},
  ): Promise<DocFile[] | null> {
    if (host === DOC) return this.getAttachListFromDoc(billId, namespace, owner);
    const { companyCode } = owner;
    const list = companyCode ? new AttachListHelper(companyCode) : this.pageAttachList;
    return host === KVRP ? list.getFiles(billId, namespace) : null;
  }

  async getAttachListFromDoc(BillId: number, Namespace: string, owner: BillOwner = {}): Promise<DocFile[] | null> {
    return this.getRows<DocumentRow>('BillCenterDocument.File.List', { Namespace, BillId }, { ...owner, host: DOC });
  }

  /** The current files of the listed bills of the second generation. */
  async getAttachListKvrp3(Bills: BillReference[], owner: BillOwner = {}): Promise<Kvrp3File[] | null> {
    type Row = Kvrp3File & { IsObsoleted?: boolean };
    const rows = await this.getRows<Row>('Base.Document.List', { Bills }, { ...owner, host: KVRP3 });
    return rows && rows.filter((row) => row.IsObsoleted !== true);
  }

  private async getRows<Row extends DocumentRow>(act: string, record: object, call: ErpCall) {
    const reply = await this.callErp<{ List?: { List?: Row[] } }>(act, record, call);
    if (!isSuccess(reply)) return null;
    return (reply.data?.List?.List ?? []).map((row) => ({ ...row, Key: String(row.Id), fileName: row.FileName }));
  }
}
