import { ApiBase } from '../core/api-base';
import { type AttachmentFolderType, ReceiverType } from '../core/enumerations';
import type { EnumListItem } from '../core/query-envelope';
import { type ErpReply, isSuccess } from '../core/response';
import { DocumentStorage, type StorageAccess, type StorageToken } from './document-storage';

/** What the file acts of an ERP are asked. Each act sends the members that it knows. */
export interface FileRequest {
  billId?: number;
  exchangeBillId?: number;
  /** "Steel.SellBill" and so on. */
  namespace?: string;
  parentId?: number;
  attachmentFolderType?: AttachmentFolderType;
  documents?: { fileName: string; source: string }[];
  isReceive?: boolean;
  receiverType?: ReceiverType;
  path?: string;
  gis?: string;
  idList?: number[];
  ClientSourceBillId?: number;
  fileId?: number;
  isShare?: number;
}

export interface UploadAccess extends StorageAccess {
  Token: string;
  /** The document that waits for the file. */
  FileId: number;
}

/** A file of a bill as the ERP lists it. */
export interface AttachFile {
  Id: number;
  StorageDocumentId?: number;
  FileName: string;
  /** Code of the attachment type, a text: "1" is a signed receipt, "8" a contract. */
  Source?: string;
  PublishDate?: string;
  IsDirectory?: boolean;
  ClientSourceBillId?: number | null;
  Attributes?: { Code: string; Name?: string }[] | null;
  CarNo?: string | null;
  Quantity?: number | null;
  Amount?: number | null;
  /** Where the file can be read, for some minutes; empty when it can't. */
  downLoadPath?: string;
}

export interface AttachListResult {
  billId: number;
  exchangeBillId: number;
  /** The bill's root folder: 0 when it was wanted and not found, none when nobody asked for it. */
  parentId?: number;
  files: AttachFile[];
  /** Something could not be read, so there may be more files. */
  failed: boolean;
}

interface FolderList {
  Document?: { Id: number; IsDirectory: boolean } | null;
  List?: AttachFile[];
}

/**
 * The files of bills on any ERP host. Which host, acts and namespace a bill has, `bill-files.ts` says. The steps of an
 * upload or a download are silent: whoever takes them says what has failed.
 */
export class FileService extends ApiBase {
  static readonly Instance = new FileService();
  private readonly storage = DocumentStorage.Instance;

  /** The kinds of files; null when they could not be read. */
  async getFileUploadType(host: string): Promise<EnumListItem[] | null> {
    const query = { Category: 'AttachmentType', HideDisabled: true };
    const reply = await this.getEnumList('Base.Enum.List', query, { host });
    return isSuccess(reply) ? reply.data : null;
  }

  /** The files of a bill, with `folderTypes` those of its folders below the root, each file once. */
  async getAttachList(
    host: string,
    listAct: string,
    uploadTokenAct: string,
    request: FileRequest,
    folderTypes: AttachmentFolderType[] | null = null,
    useRoot = true,
  ): Promise<AttachListResult> {
    const { billId = 0, exchangeBillId = 0 } = request;
    const result: AttachListResult = { billId, exchangeBillId, files: [], failed: false };
    if (useRoot) {
      const root = await this.findRoot(host, listAct, uploadTokenAct, request);
      result.parentId = root.id ?? 0;
      result.failed = root.failed;
      if (!root.id) return result;
    }
    const requests = folderTypes?.map((attachmentFolderType) => ({
      ...request,
      attachmentFolderType,
      parentId: result.parentId,
    })) ?? [request];
    const files = new Map<string, AttachFile>();
    for (const one of requests) {
      const list = await this.postGetFileData(host, listAct, one);
      if (!list) result.failed = true;
      for (const file of list?.List ?? []) {
        const key = `${file.Id}_${file.StorageDocumentId}`;
        if (!files.has(key)) files.set(key, file);
      }
    }
    result.files = [...files.values()];
    return result;
  }

  /** The bill's root folder, which the ERP creates when a bill has none yet. */
  async getParentId(
    host: string,
    listAct: string,
    uploadTokenAct: string | null,
    request: FileRequest,
  ): Promise<number | null> {
    return (await this.findRoot(host, listAct, uploadTokenAct, request)).id;
  }

  private async findRoot(
    host: string,
    listAct: string,
    uploadTokenAct: string | null,
    request: FileRequest,
  ): Promise<{ id: number | null; failed: boolean }> {
    const list = await this.postGetFileData(host, listAct, request);
    const folder = list?.Document;
    if (folder?.IsDirectory && folder.Id > 0) return { id: folder.Id, failed: false };
    const isCreated = uploadTokenAct && (await this.createFileRoot(host, uploadTokenAct, request));
    return isCreated ? this.findRoot(host, listAct, null, request) : { id: null, failed: !list };
  }

  createFileRoot(host: string, uploadTokenAct: string, request: FileRequest): Promise<StorageToken | null> {
    const { billId, exchangeBillId, namespace } = request;
    return this.getUploadToken(host, uploadTokenAct, { billId, exchangeBillId, namespace, documents: [] });
  }

  /** None when the list could not be read. */
  async postGetFileData(host: string, act: string, request: FileRequest): Promise<FolderList | null> {
    const { billId, exchangeBillId, namespace, parentId, attachmentFolderType, isReceive, documents } = request;
    const record = {
      BillId: billId || undefined,
      ExchangeBillId: exchangeBillId || undefined,
      Namespace: namespace || undefined,
      ParentId: parentId || undefined,
      AttachmentFolderType: attachmentFolderType || undefined,
      IsReceive: isReceive || undefined,
      Documents: documents,
      ...receiver(request),
    };
    const reply = await this.callErp<{ List?: FolderList } | null>(act, record, { host });
    return isSuccess(reply) ? (reply.data?.List ?? {}) : null;
  }

  /** Gives every file of the list its address. */
  async setTrueDownLoadPathToListData(
    host: string,
    namespace: string,
    downloadTokenAct: string,
    list: AttachListResult,
    receiverType = ReceiverType.None,
  ): Promise<AttachListResult> {
    const { billId, exchangeBillId } = list;
    for (const file of list.files) {
      const { Id, ClientSourceBillId } = file;
      const request = {
        billId,
        exchangeBillId,
        namespace,
        receiverType,
        idList: [Id],
        ClientSourceBillId: ClientSourceBillId ?? undefined,
      };
      file.downLoadPath = (Id > 0 && (await this.getDownloadPath(host, downloadTokenAct, request))) || '';
    }
    return list;
  }

  async getDownloadPath(host: string, downloadTokenAct: string, request: FileRequest): Promise<string | null> {
    const token = await this.getDownloadToken(host, downloadTokenAct, request);
    if (!token?.Token || !token.Sign || !token.TimeStamp) return null;
    const [access] = await this.storage.getDownloadAccess(token);
    return access?.Path || null;
  }

  async getDownloadToken(host: string, act: string, request: FileRequest): Promise<StorageToken | null> {
    const { billId, exchangeBillId, namespace, idList, ClientSourceBillId } = request;
    const record = {
      BillId: billId || undefined,
      ExchangeBillId: exchangeBillId || undefined,
      namespace: namespace || undefined,
      Namespace: namespace || undefined,
      ClientSourceBillId: ClientSourceBillId || undefined,
      IdList: idList,
      ...receiver(request),
    };
    const reply = await this.callErp<(StorageToken & { Token?: StorageToken }) | null>(act, record, {
      host,
      silent: true,
    });
    if (!isSuccess(reply)) return null;
    return (reply.data?.Sign ? reply.data : reply.data?.Token) ?? null;
  }

  async getUploadToken(host: string, act: string, request: FileRequest): Promise<StorageToken | null> {
    const { billId, exchangeBillId, namespace, attachmentFolderType, documents, path, parentId, gis } = request;
    const record = {
      BillId: billId,
      ExchangeBillId: exchangeBillId,
      Namespace: namespace || undefined,
      AttachmentFolderType: attachmentFolderType,
      Documents: documents,
      Path: path,
      ParentId: parentId,
      Gis: gis || undefined,
      ...receiver(request),
    };
    const reply = await this.callErp<{ Token?: StorageToken } | null>(act, record, { host, silent: true });
    const token = isSuccess(reply) && reply.data?.Token;
    return token && token.Sign && token.TimeStamp ? token : null;
  }

  /** One access for each document of the request, in their order; none where the file was refused. */
  async getUploadPathAndAccess(
    host: string,
    uploadTokenAct: string,
    request: FileRequest,
  ): Promise<(UploadAccess | null)[]> {
    const accesses: (UploadAccess | null)[] = [];
    for (const document of request.documents ?? []) {
      const token = await this.getUploadToken(host, uploadTokenAct, { ...request, documents: [document] });
      const ids = token?.IdList ?? [];
      const found = token && ids.length === 1 ? await this.storage.getUploadAccess(token, document.fileName) : [];
      const access = found.length === 1 ? ({ ...found[0], FileId: ids[0] } as UploadAccess) : null;
      console.log(`[File]getUploadPathAndAccess FileId=${access?.FileId},Path=${Boolean(access?.Path)}`);
      accesses.push(access);
    }
    return accesses;
  }

  /** Whether the storage has kept the file; none when nobody has answered. */
  async uploadFileByToken(path: string, fileName: string, content: Blob, token: string): Promise<boolean | null> {
    console.log('[File]do uploadFileByToken');
    const isStored = await this.storage.upload(path, fileName, content, token);
    console.log(`[File]do uploadFileByToken end ${isStored}`);
    return isStored;
  }

  /** Files an uploaded document under its bill. */
  forwardFile(host: string, request: FileRequest): Promise<ErpReply> {
    const { fileId, billId, exchangeBillId, namespace, attachmentFolderType, documents, isShare } = request;
    const record = {
      IdList: [fileId],
      Namespace: namespace,
      AttachmentFolderType: attachmentFolderType,
      BillId: billId,
      ExchangeBillId: exchangeBillId,
      Documents:
        documents?.length === 1 ? documents.map((one) => ({ FileName: one.fileName, Source: one.source })) : undefined,
      isShare: isShare || undefined,
      ...receiver(request),
    };
    return this.callErp('Base.ExchangeDocument.Forward', record, { host, silent: true });
  }

  deleteFile(
    host: string,
    act: string,
    fileId: number,
    { billId, exchangeBillId, namespace }: Pick<FileRequest, 'billId' | 'exchangeBillId' | 'namespace'>,
  ): Promise<ErpReply> {
    const record = {
      IdList: [fileId],
      BillId: billId || undefined,
      ExchangeBillId: exchangeBillId || undefined,
      Namespace: namespace || undefined,
    };
    return this.callErp(act, record, { host });
  }
}

/** 0 is a receiver; `None` leaves the field out. */
const receiver = ({ receiverType = ReceiverType.None }: FileRequest) =>
  receiverType > ReceiverType.None ? { ReceiverType: receiverType } : {};
