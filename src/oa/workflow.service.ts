/*
 * Sends the questions and actions about approvals to the ERP and shapes the answers for the
 * screens. The three list methods differ in a single condition and meet in `getList`, while a
 * detail is reshaped by `toDetail`. Decisions, instructions and cancellations build their request
 * and pass it to `save`; sending back, transferring and assisting have requests of their own. A
 * picture goes into the library first, because the process is told the id that it gets there. The
 * state kept here is the list filter, whose order is also handed to `UserService`.
 */
import { DocFileService } from '../attach/doc-file.service';
import { UserService } from '../account/user.service';
import { ApiBase } from '../core/api-base';
import { equals, type QueryExpression, type QueryReply } from '../core/query-envelope';
import { type ErpReply, isSuccess } from '../core/response';
import { DateUtil } from '../utility/date-util';
import { StringUtil } from '../utility/string-util';
import { OwnFilter } from './own-filter';
import type {
  ActiveAnswer,
  OAProcessDetail,
  OAQueryFilter,
  OAUserAction,
  WorkflowActionReply,
  WorkflowInstance,
  WorkflowRow,
} from './process.types';
import { isOnServiceDomain } from './service-domain';

/**
 * Input for agreeing, rejecting, sending back and cancelling. The last two read just `wFInsId`,
 * `addedValue` and `des`, so the message flags have no effect there.
 */
export interface AgreeRecord {
  wFInsId?: string;
  des: string;
  /** Tell those whose turn comes. */
  ismessage: boolean;
  /** Tell the starter. */
  ismessagepuber: boolean;
  addedValue?: string;
  /**
   * Read by `AgreeActivate` alone; the other decisions leave it out of the request.
   */
  chooseActive?: ActiveAnswer[];
}

/**
 * Unlike in `AgreeRecord`, the flags may be missing here, and they go out as they are rather than
 * as text.
 */
export interface OpinionRecord {
  wFInsId: string;
  content: string;
  actionCode: string;
  addedValue: string;
  IsShowTextToNode?: boolean;
  IsSendMsgToNextExcutor?: boolean;
  IsSendMsgToStartUser?: boolean;
}

/**
 * The property names are those of the request itself, since records built on this are sent without
 * renaming.
 */
interface OwnAction {
  WFInsId: string;
  ActionCode: string;
  AddedValue: string;
  ExecOpinion: string;
}

export interface TransferRecord extends OwnAction {
  TransferToUser: { ExecutorType: 1; ExcutorName: string; ExcutorUNID: number | string };
  IsMsgStartUser: boolean;
  IsSendMsgToNextExcutor: boolean;
}

export interface AssistRecord extends OwnAction {
  IsSendMsgToStartUser: boolean;
  IsSendMsgToNextExcutor: boolean;
  DiscussUsers: { ExecutorType: 1; ExcutorName: string; ExecutorId: number | string }[];
  IsShowTextToNode: boolean;
}

export interface AssistAnswerRecord extends OwnAction {
  IsShowTextToNode: boolean;
  IsSendMsgToNextExcutor: boolean;
  IsSendMsgToStartUser: boolean;
  RelevantObjs: [];
}

interface RelevantObject {
  ObjType: number;
  ObjId: number;
  Name: string;
  ExtendValue: string;
}

export interface FormFile {
  FileName: string;
  CreateByName: string;
  CreateTime: string;
  Id: number;
  StorageId: number;
}

const HOST = { host: 'doc' };
/** A process may belong to another company than the current one. */
const ALL_TENANTS: QueryExpression[] = [{ LExp: 'IsEnableMultiTenantApproval', RExp: 'true' }];
const SHOWN_DAYS = 30;

const item = (LExp: string, RExp: unknown): QueryExpression => ({ LExp, RExp, ItemType: 0 });
/**
 * An empty or missing opinion passes through unchanged; only a text with content reaches
 * `htmlEncode`.
 */
const encode = (opinion: string): string => opinion && StringUtil.htmlEncode(opinion);

/**
 * Computed at each call and not once on loading, because the default start of the lists moves on
 * with the day.
 */
const startOfList = (): string => DateUtil.toDay(DateUtil.add(null, { days: -SHOWN_DAYS }));

/** The approvals of the document library. */
export class WorkflowService extends ApiBase {
  static readonly Instance = new WorkflowService();
  /**
   * `readOrder` can be named here although it stands below: function declarations are hoisted, and
   * `Instance` is built while the class itself is being evaluated.
   */
  private readonly newOAFilter = new OwnFilter(readOrder);

  // ---- lists and detail ---------------------------------------------------------------------------------------------

  GetPendingProcessData(...args: ListArguments): Promise<QueryReply<WorkflowRow>> {
    return this.getList(item('WhatTypeWithMe', 4), ...args);
  }

  GetCompleteProcess(...args: ListArguments): Promise<QueryReply<WorkflowRow>> {
    return this.getList(item('WhatTypeWithMe', '7'), ...args);
  }

  GetAllProcess(...args: ListArguments): Promise<QueryReply<WorkflowRow>> {
    return this.getList(item('PageQueryType', 'querywf'), ...args);
  }

  /**
   * The parameters after `kind` must keep the order of `ListArguments`, because the callers spread
   * that tuple into them. Empty dates are sent as null, while an empty search text adds no
   * condition at all.
   */
  private getList(
    kind: QueryExpression,
    pageIndex: number,
    pageSize: number,
    searchText: string,
    rankType: string,
    startDate: string | null,
    endDate: string | null,
  ): Promise<QueryReply<WorkflowRow>> {
    // Only the order '0' asks for ascending time; any other value, such as the default '1' of
    // `getOAFilter`, sends false.
    const BusObjParameters = [
      item('PageSize', pageSize),
      item('PageIndex', pageIndex),
      item('IsOrderByTimeAsc', rankType === '0'),
      kind,
      item('StartTime', startDate || null),
      item('EndTime', endDate || null),
      ...(searchText ? [item('SearchText', searchText)] : []),
    ];
    const envelope = { BusObjs: [{ BusObjName: '#GetInstanceDetailList', BusObjParameters }], Params: ALL_TENANTS };
    return this.query<WorkflowRow>('PublicApp.Process.Ins.Select', envelope, HOST);
  }

  async GetDetailData(id: string): Promise<ErpReply<OAProcessDetail | null>> {
    const reply = await this.callErp<WorkflowInstance | null>(
      'PublicApp.Process.InstanceDetail.Select',
      {
        BusObjs: [{ BusObjName: '#GetInstanceDetail', BusObjParameters: [item('WFInsId', id)] }],
        Params: ALL_TENANTS,
      },
      HOST,
    );
    // A failed reply goes back untouched. A success without an instance keeps its empty data, so
    // callers have to check `data` even when the reply is a success.
    return isSuccess(reply) ? { ...reply, data: reply.data && toDetail(reply.data) } : reply;
  }

  // ---- what can be done ---------------------------------------------------------------------------------------------

  AgreeApproval(record: AgreeRecord): Promise<WorkflowActionReply> {
    return this.saveDecision('agree', record);
  }

  /** Agrees with the answers that the following nodes have asked for. */
  AgreeActivate(record: AgreeRecord): Promise<WorkflowActionReply> {
    // Without chosen answers an empty list is sent, so `ChooseActive` is never missing from this
    // request.
    return this.saveDecision('agree', record, { ChooseActive: record.chooseActive ?? [] });
  }

  RejectApproval(record: AgreeRecord): Promise<WorkflowActionReply> {
    return this.saveDecision('reject', record);
  }

  /**
   * Builds the request for agreeing and rejecting. The flags become the texts 'true' and 'false'.
   * `more` is spread last, so a property in it would replace one of the same name above.
   */
  private saveDecision(ActionCode: string, record: AgreeRecord, more: object = {}): Promise<WorkflowActionReply> {
    return this.save({
      WFInsId: record.wFInsId,
      ActionCode,
      ExecOpinion: encode(record.des),
      IsSendMsgToStartUser: String(record.ismessagepuber),
      IsSendMsgToNextExcutor: String(record.ismessage),
      RelevantObjs: [],
      AddedValue: record.addedValue,
      ...more,
    });
  }

  /**
   * The action code comes from the record, so this one request serves different kinds of opinion.
   * `LimitDiscusst` relies on that and adds nothing of its own.
   */
  Instruction(record: OpinionRecord): Promise<WorkflowActionReply> {
    const { IsShowTextToNode, IsSendMsgToNextExcutor, IsSendMsgToStartUser } = record;
    return this.save({
      IsShowTextToNode,
      IsSendMsgToNextExcutor,
      IsSendMsgToStartUser,
      WFInsId: record.wFInsId,
      ActionCode: record.actionCode,
      AddedValue: record.addedValue,
      ExecOpinion: encode(record.content),
      RelevantObjs: [],
    });
  }

  LimitDiscusst(record: OpinionRecord): Promise<WorkflowActionReply> {
    return this.Instruction(record);
  }

  /**
   * Sending back is an operation of its own and takes its values under `SaveBackParameters`, so it
   * can't go through `save`.
   */
  SendBackFlow({ wFInsId, addedValue, des }: AgreeRecord): Promise<WorkflowActionReply> {
    const SaveBackParameters = {
      WFInsId: wFInsId,
      ActionCode: 'back',
      AddedValue: addedValue,
      ExecOpinion: encode(des),
    };
    return this.callErp('PublicApp.WF.SaveBack', { SaveBackParameters }, HOST);
  }

  /**
   * A cancellation is a common action with a fixed code. It carries neither message flags nor
   * related objects.
   */
  CancelProcess({ wFInsId, addedValue, des }: AgreeRecord): Promise<WorkflowActionReply> {
    return this.save({
      WFInsId: wFInsId,
      ActionCode: 'stopinstance',
      AddedValue: addedValue,
      ExecOpinion: encode(des),
    });
  }

  /**
   * The shorthand property makes the parameter's name the key in the request, so renaming the
   * parameter changes what the service receives. The same holds for `Request` and
   * `SaveCommActionParamters` below, whose spelling must stay as it is.
   */
  TransferBill(SaveTransferParameters: TransferRecord): Promise<WorkflowActionReply> {
    return this.callErp('PublicApp.WF.SaveTransfer', { SaveTransferParameters }, HOST);
  }

  AssistBill(Request: AssistRecord): Promise<WorkflowActionReply> {
    return this.callErp('PublicApp.WF.SaveDiscuss', { Request }, HOST);
  }

  /**
   * Calls the same operation as `save`, but hands the record over under the key `Request`.
   */
  SaveAssist(Request: AssistAnswerRecord): Promise<WorkflowActionReply> {
    return this.callErp('PublicApp.WF.SaveCommAction', { Request }, HOST);
  }

  /**
   * Expects the opinion as plain text and encodes it in a copy, so the caller's record stays as it
   * was. A text that is already encoded would be encoded a second time.
   */
  saveCommonAction(record: OwnAction & { RelevantObjs: RelevantObject[] }): Promise<WorkflowActionReply> {
    return this.save({ ...record, ExecOpinion: encode(record.ExecOpinion) });
  }

  private save(SaveCommActionParamters: object): Promise<WorkflowActionReply> {
    return this.callErp('PublicApp.WF.SaveCommAction', { SaveCommActionParamters }, HOST);
  }

  /** Deletes the comment that carries a file, and the file with it. */
  DeleteAccessory(INS_NodeTLActionExecId: number): Promise<WorkflowActionReply> {
    return this.callErp('PublicApp.Comment.Delete', { INS_NodeTLActionExecId }, HOST);
  }

  // ---- files --------------------------------------------------------------------------------------------------------

  /**
   * Puts a picture into the library and tells the process of it. Null when the library kept none; it rejects with the
   * reason when it refuses.
   */
  async UploadOAFile(
    WFInsId: string,
    ActionCode: string,
    { AddedValue }: OAUserAction,
    picture: Blob,
  ): Promise<WorkflowActionReply | null> {
    const Name = `${StringUtil.random()}.jpg`;
    // One moment serves both the folder and the creation time, so the two can't fall into
    // different months around midnight.
    const now = new Date();
    // `getMonth` counts from 0: in March it gives 2, and the folder is named 3, without a leading
    // zero.
    const folder = `/流程文件夹/${now.getFullYear()}/${now.getMonth() + 1}/${WFInsId}`;
    const ids = await DocFileService.Instance.uploadFile(Name, picture, folder);
    // Exactly one id is needed, as it becomes the `ObjId` below. With none or several the process
    // isn't told of the picture.
    if (ids?.length !== 1) return null;
    const extension = { CreateTime: DateUtil.toString(now, 'YYYY-MM-DD HH:mm:ss'), Name, UploadChannel: 'mobile' };
    return this.saveCommonAction({
      WFInsId,
      ActionCode,
      AddedValue: AddedValue ?? '',
      ExecOpinion: `上传附件:${Name}`,
      RelevantObjs: [{ ObjType: 3, ObjId: ids[0], Name, ExtendValue: JSON.stringify(extension) }],
    });
  }

  /** The empty text when there is none. */
  async getOAFileDownloadPath(documentId: number): Promise<string> {
    return (await DocFileService.Instance.getDownloadPath(documentId))?.Path ?? '';
  }

  /** The files of a form, from the host that a link names. Another host than the platform's own is never asked. */
  async getFormAttachmentData(host: string, formId: string): Promise<QueryReply<FormFile> | null> {
    // Has to come before the query, which uses `host` as the address it is sent to.
    if (!isOnServiceDomain(host)) return null;
    const where = (column: string, value: string) => ({ ...equals(column, value), ItemType: 0 as const });
    return this.query<FormFile>(
      'Base.DocumentFile.Query',
      {
        QueryReadonly: true,
        ExportReadonly: true,
        IncorrectObjectRetry: false,
        BusObjs: [{ BusObjName: 'VDocumentFile', BusObjParameters: [] }],
        Wheres: { SubSqlWhere: [where('NameSpace', 'Doc.FormInstance'), where('BillId', formId)], OtherSqlWhere: [] },
        ExcludeCount: false,
        Props: ['FileName', 'CreateByName', 'CreateTime', 'Id', 'StorageId'].map((LExp) => ({ LExp, ItemType: 0 })),
        Orders: [],
        GroupProps: [],
        TotalAggregation: [],
      },
      { address: host },
    );
  }

  // ---- the filter of the lists --------------------------------------------------------------------------------------

  getOAFilter(): Required<OAQueryFilter> {
    // These defaults step in for undefined alone, not for null or an empty text. That is why
    // `setOAFilter` writes undefined for a day that equals its default.
    const {
      queryKey = '',
      rankType = '1',
      startDate = startOfList(),
      endDate = DateUtil.todayDate(),
    } = this.newOAFilter.get();
    return { queryKey, rankType, startDate, endDate };
  }

  /** Takes what the user has changed. Other days follow the calendar, and the order survives a restart. */
  setOAFilter(changes: Partial<OAQueryFilter>): void {
    // Works on a copy, so the caller's object keeps its days. An end date picked as today is
    // stored as undefined and reads as the new date tomorrow; one picked as yesterday stays fixed.
    const own = { ...changes };
    if (own.startDate === startOfList()) own.startDate = undefined;
    if (own.endDate === DateUtil.todayDate()) own.endDate = undefined;
    this.newOAFilter.change(own);
    // Hands over the order alone, so search text and days aren't kept with it. A change without an
    // order leaves the stored one as it is.
    if (own.rankType) UserService.Instance.setUserNewOAQueryFilter({ rankType: own.rankType });
  }
}

/**
 * A stored order that isn't a text counts as missing, so that the default '1' of `getOAFilter`
 * applies.
 */
function readOrder(): Partial<OAQueryFilter> {
  const { rankType } = UserService.Instance.getUserNewOAQueryFilter();
  return typeof rankType === 'string' ? { rankType } : {};
}

type ListArguments = [
  pageIndex: number,
  pageSize: number,
  searchText: string,
  rankType: string,
  startDate: string | null,
  endDate: string | null,
];

/**
 * Groups the instance for the detail screen. `||` also passes over empty texts: with an empty
 * `HTMLDescription` and the `Description` 'Steel', the result shows 'Steel'. Nodes, comments and
 * files are the same objects as in the instance, not copies.
 */
function toDetail(instance: WorkflowInstance): OAProcessDetail {
  return {
    basicinfo: {
      WFInsId: instance.WFInsId,
      Title: instance.Name,
      HtmlDescription: instance.HTMLDescription || instance.Description || '',
      UpdateTime: instance.StartTime,
      Status: instance.InstanceState,
      TenantCode: instance.TenantCode || '',
      TenantDocOrderCode: instance.DocOrderCode || '',
    },
    IsSendSMS: instance.IsSendSMS,
    IsSendSysMsg: instance.IsSendSysMsg,
    nodes: instance.Nodes,
    comments: instance.Comments,
    loginUserActions: instance.LoginUserActions,
    relevantFiles: instance.RelevantFiles,
    ExtensionConfig: instance.ExtensionConfig,
  };
}
