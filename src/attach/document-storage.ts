import { ApiBase } from '../core/api-base';
import { Response } from '../core/response';
import { SystemConfig } from '../core/system-config';

/** For an upload that may have arrived although its answer didn't. */
export const UNANSWERED_UPLOAD = '未收到答复，请先核对附件，再决定是否重新上传';

/** What an ERP gives out for some documents. The storage service turns it into addresses. */
export interface StorageToken {
  Token: string;
  Sign: string;
  TimeStamp: number | string;
  /** The ids of the documents that an upload creates. */
  IdList?: number[];
}

/** Where a document can be read, and with a `Token` where it can be put. */
export interface StorageAccess {
  Path: string;
  Token?: string;
}

/**
 * The platform's document storage. Its addresses and tokens open a document to whoever holds them, so none of them
 * may reach a log or an error report.
 */
export class DocumentStorage extends ApiBase {
  static readonly Instance = new DocumentStorage();

  /** Empty when the storage refuses. */
  getUploadAccess(token: StorageToken, fileName: string): Promise<StorageAccess[]> {
    return this.ask('GetUploadPath', token, { p: false, attname: fileName });
  }

  getDownloadAccess(token: StorageToken): Promise<StorageAccess[]> {
    return this.ask('GetDownloadPath', token);
  }

  /** Whether the storage has kept the file; none when nobody has answered. */
  async upload(path: string, fileName: string, content: Blob, token: string): Promise<boolean | null> {
    const form = new FormData();
    form.append('file', content, fileName);
    form.append('token', token);
    const reply: unknown = await this.Remote.formDataPost(path, form, false, true, true);
    if (reply instanceof Response) return reply.success || null;
    return !readErrorCode(reply);
  }

  private async ask(operation: string, token: StorageToken, more: object = {}): Promise<StorageAccess[]> {
    const url = `${this.protocol}//${SystemConfig.storageServiceHost}/client/${operation}`;
    const fields = { tk: token.Token, sg: token.Sign, ts: token.TimeStamp, ...more };
    const reply: unknown = await this.Remote.jsonPost(url, fields, false, true);
    return Array.isArray(reply) ? reply : [];
  }
}

/** The storage answers a refusal like a success, with a code in the text. */
function readErrorCode(reply: unknown): unknown {
  try {
    return JSON.parse(String(reply))?.ErrorCode;
  } catch {
    return null;
  }
}
