import { UNANSWERED_UPLOAD } from '../attach/document-storage';
import { ApiBase } from '../core/api-base';
import { ports } from '../core/ports';
import { isLostReply } from '../core/response';
import { SystemConfig } from '../core/system-config';
import { OwnFilter } from './own-filter';
import {
  type OAProcessItem,
  type OAQueryFilter,
  type OAReply,
  OAResultStatus,
  type OldOAAttachment,
  type OldOADetail,
} from './process.types';

/** An empty record when the service has nothing to say, false when it failed. */
export type OAAnswer<T> = Partial<OAReply<T>> | false;

/** True when it was done, null when nobody answered, else why it was refused. */
export type OAOutcome = true | string | null;

export interface DecisionRecord {
  nodeid: number | string;
  des: string;
  ismessage: boolean;
  ismessagepuber: boolean;
}

export interface UploadFailure {
  type: 'uploadImg' | 'addUploadComment';
  message: string;
}

interface OperateReply {
  result?: number;
  title?: string;
}

const LISTS = '/api/app/srt.ashx';
const COMMENTS = '/ashx/Srt/comment.ashx';
const DELETION_FAILURES: Record<number, string> = { 10: '参数错误', 11: '操作失败' };

/** The approvals of the old OA. Its handlers take form fields and answer JSON as text. */
export class OAAPI extends ApiBase {
  static readonly Instance = new OAAPI();
  private readonly oldOAFilter = new OwnFilter();

  private url(path: string, query?: string): string {
    return this.UrlCreator.getUrl(this.UrlCreator.GetRemoteHost('kvoa'), path, query);
  }

  // ---- lists and detail ---------------------------------------------------------------------------------------------

  GetUnCompleteProcess(id: string | number, top = 50, key = '', silent = false): Promise<OAAnswer<OAProcessItem[]>> {
    return this.GetOAData('getuncomplete', { id, key, top }, silent);
  }

  GetCompleteProcess(id: string | number, top = 50, key = ''): Promise<OAAnswer<OAProcessItem[]>> {
    return this.GetOAData('getcomplete', { id, key, top });
  }

  GetAllProcess(id: string | number, top = 50, key = ''): Promise<OAAnswer<OAProcessItem[]>> {
    return this.GetOAData('getall', { id, key, top });
  }

  GetDetail(id: string | number, silent = false): Promise<OAAnswer<OldOADetail>> {
    return this.GetOAData('getdetail', { id }, silent);
  }

  private async GetOAData<T>(act: string, parameters: object, silent = false): Promise<OAAnswer<T>> {
    const text = await this.Remote.get<unknown>(this.url(LISTS), { ...parameters, act }, 'text', false, silent);
    if (text === '') return {};
    const reply = readJson<OAReply<T>>(text);
    if (reply?.status === OAResultStatus.Sussess) return reply;
    if (!silent) ports.ui?.alert(reply?.info || '未知异常');
    return false;
  }

  // ---- what can be done ---------------------------------------------------------------------------------------------

  Agree(record: DecisionRecord): Promise<OAOutcome> {
    return this.operate('agree', { ...record, executor: this.LoginUserID });
  }

  Refuse(record: DecisionRecord): Promise<OAOutcome> {
    return this.operate('refuse', { ...record, executor: this.LoginUserID });
  }

  Rollback(record: DecisionRecord): Promise<OAOutcome> {
    return this.operate('rollback', { ...record, exeid: this.LoginUserID });
  }

  RepealFlow(record: DecisionRecord): Promise<OAOutcome> {
    return this.operate('rollback', { ...record, exeid: this.LoginUserID, isrefuse: 'yes' });
  }

  private async operate(action: string, fields: object): Promise<OAOutcome> {
    const url = this.url('/ashx/Srt/operate.ashx', `action=${action}`);
    const reply = await this.Remote.jsonPost<OperateReply>(url, { ...fields, josnAttachments: '' });
    return isLostReply(reply) ? null : this.CheckOperateResult(reply);
  }

  /** A success may bring a title as well, which the user then reads. */
  private CheckOperateResult({ result, title }: OperateReply): true | string {
    const isDone = Number(result) > 0;
    const text = `${title || '未知错误'}[${result ?? ''}]`;
    if (!isDone) return text;
    if (title) ports.ui?.alert(text);
    return true;
  }

  async AddComments(record: { content: string; taskId: string }): Promise<OAOutcome> {
    const url = this.url(COMMENTS, 'action=add&type=2');
    const reply = await this.Remote.jsonPost<{ html?: string }>(url, { ...record, josnAttachments: '' });
    if (isLostReply(reply)) return null;
    return reply.html ? true : '操作失败';
  }

  async RemoveComments(comid: number): Promise<boolean> {
    const reply = await this.Remote.post<unknown>(this.url(COMMENTS, 'action=del'), { comid });
    const code = typeof reply === 'string' && reply.trim() !== '' ? Number(reply) : NaN;
    if (DELETION_FAILURES[code]) ports.ui?.alert(DELETION_FAILURES[code]);
    return code === 0;
  }

  // ---- files --------------------------------------------------------------------------------------------------------

  /** Answers the id of the stored picture. */
  async uploadImg(id: string, picture: string): Promise<number> {
    const fail = (message: string): UploadFailure => ({ type: 'uploadImg', message });
    if (!picture) throw fail('要上传的文件数据不能为空');
    const a = picture.slice(picture.indexOf('base64,') + 1 ? picture.indexOf('base64,') + 'base64,'.length : 0);
    const text = await this.Remote.post<unknown>(this.url('/ashx/attach/upload.ashx', 'act=upload'), { id, a });
    if (!text) throw fail('上传文件发生未知错误');
    const targetId = Number(readJson<{ data?: number }>(text)?.data);
    if (!(targetId > 0)) throw fail('上传文件返回数据不正确');
    return targetId;
  }

  /** Until then a stored picture belongs to no process. */
  async addUploadComment(taskId: string, targetId: number): Promise<{ html?: string }> {
    const title = `mobile_${Date.now()}.jpg`;
    const url = this.url('/ashx/srt/comment.ashx', 'action=add&type=2');
    const josnAttachments = JSON.stringify({ type: 2, title, targetId });
    const fields = { content: `上传图片:${title}`, taskId, josnAttachments };
    const reply = await this.Remote.jsonPost<{ html?: string } | null>(url, fields);
    if (reply?.html) return reply;
    const message = isLostReply(reply) ? UNANSWERED_UPLOAD : '建立附件与流程联系发生错误';
    throw { type: 'addUploadComment', message } satisfies UploadFailure;
  }

  async getOADownLoadTruePath({ AttachUri }: OldOAAttachment): Promise<string | null> {
    if (!AttachUri) return null;
    const host = SystemConfig.oldOAFileHost.replace('{companycode}', () => this.LoginUserCompanyCode ?? '');
    const url = `${this.protocol}//${host}/ashx/attach/GetDownLoadFilePath.ashx?param=${encodeURIComponent(AttachUri)}`;
    const path = await this.Remote.get<unknown>(url);
    return typeof path === 'string' && path ? path : null;
  }

  // ---- the filter of the lists --------------------------------------------------------------------------------------

  getOAFilter(): OAQueryFilter {
    return { queryKey: '', ...this.oldOAFilter.get() };
  }

  setOAFilter(changes: Partial<OAQueryFilter>): void {
    this.oldOAFilter.change(changes);
  }
}

function readJson<T>(text: unknown): T | null {
  if (typeof text !== 'string') return null;
  try {
    return JSON.parse(text) as T;
  } catch {
    return null;
  }
}
