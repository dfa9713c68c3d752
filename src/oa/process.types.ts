import type { ErpReply } from '../core/response';

/** A row of the approval lists. */
export interface OAProcessItem {
  id: number | string;
  title: string;
  /** The name of the template. */
  tmptitle: string;
  /** The starter's user id. */
  createby: number | string;
  createtime: string;
  ordercode: string | null;
}

export interface OAQueryFilter {
  queryKey: string;
  /** "1" newest first, "0" oldest first. */
  rankType?: string;
  startDate?: string;
  endDate?: string;
}

/** A page of an approval list. */
export type ProcessPage =
  { data: OAProcessItem[]; total?: number; failed?: undefined } | { failed: true; message?: string; data?: undefined };

// ---- the workflow ---------------------------------------------------------------------------------------------------

export interface WorkflowRow {
  WFInsId: number;
  Name: string | null;
  TemplateName: string;
  StartUserUNID: number;
  StartUserName: string | null;
  StartTime: string | null;
}

export enum WorkflowNodeType {
  Undefined = 0,
  OneVote = 1,
  ByWeight = 2,
  MajorityRule = 3,
  OneCanVote = 4,
  Approval = 5,
  Notice = 6,
  Comment = 7,
  Custom = 8,
  Start = 255,
}

export interface OANodeExecutor {
  ExecUserName: string;
  /** 3: an added signer. */
  CreateType: number;
  /** 1: it is his turn. */
  NodeTLState: number;
  ExecOpinion?: string | null;
  ExecTime?: string | null;
  IsAutoExec?: boolean;
}

export interface OAProcessNode {
  INS_NodeId: number;
  Name: string;
  NodeType: WorkflowNodeType;
  /** 1 approving, 2 completed, anything else not started. */
  NodeState: number;
  /** 1: a heading over its `ChildrenNode`. */
  IsGroup: number;
  ActiveTime?: string | null;
  EndTime?: string | null;
  GoBackAction?: { AddedValue: string } | null;
  Excutors?: (OANodeExecutor | null)[] | null;
  ChildrenNode?: OAProcessNode[] | null;
}

export interface OAComment {
  INS_NodeId: number;
  INS_NodeTLActionExecId: number;
  TrueExecUserName?: string | null;
  ExecUserName?: string | null;
  ExecActionCode?: string | null;
  ExecOpinion?: string | null;
  IsCanDelete?: boolean;
}

export interface OAUserAction {
  Code: string;
  Name?: string | null;
  /** Goes back with the action as it came. */
  AddedValue?: string | null;
}

export interface OAAttachment {
  /** 3: a file. */
  ObjType: number;
  ObjId: number | null;
  Name?: string | null;
  /** JSON text with `CreateTime`, `Name` and `UploadChannel`. */
  ExtendValue?: string | null;
  INS_NodeTLActionExecId?: number | null;
}

export interface ProcessExtension {
  IsCheckedNoticeStartUserWhenDiscussComment?: boolean;
}

/** A process as the workflow sends it. */
export interface WorkflowInstance {
  WFInsId: number;
  Name: string | null;
  Description?: string | null;
  HTMLDescription?: string | null;
  StartTime: string | null;
  InstanceState: number;
  TenantCode?: string | null;
  DocOrderCode?: string | null;
  IsSendSMS?: boolean;
  IsSendSysMsg?: boolean;
  Nodes?: OAProcessNode[] | null;
  Comments?: OAComment[] | null;
  LoginUserActions?: (OAUserAction | null)[] | null;
  RelevantFiles?: OAAttachment[] | null;
  ExtensionConfig?: ProcessExtension | null;
}

/** The same as the detail reads it. */
export interface OAProcessDetail {
  basicinfo: {
    WFInsId: number;
    Title: string | null;
    HtmlDescription: string;
    UpdateTime: string | null;
    /** 0 未开始, 1 进行中, 2 已完成, 3 已终止, 4 已撤销. */
    Status: number;
    /** Whose process it is: its users may be asked for. */
    TenantCode: string;
    TenantDocOrderCode: string;
  };
  IsSendSMS?: boolean;
  IsSendSysMsg?: boolean;
  nodes?: OAProcessNode[] | null;
  comments?: OAComment[] | null;
  loginUserActions?: (OAUserAction | null)[] | null;
  relevantFiles?: OAAttachment[] | null;
  ExtensionConfig?: ProcessExtension | null;
}

export interface NodeExecutorChoice {
  Executor?: ActiveExecutor[] | null;
  IsCanChooseMul?: boolean | number;
}

export interface ActiveExecutor {
  UserUNID: number | string;
  UserName: string;
}

/** What a node asks before the process goes on. */
export interface ChooseActive {
  INS_NodeId: number;
  INS_NodeName: string;
  /** None: whether the node runs at all. */
  ChooseActiveNodeExcutor?: NodeExecutorChoice | null;
}

/** The answer to it. */
export interface ActiveAnswer {
  INS_NodeId: number;
  IsActive?: boolean;
  Executor?: ActiveExecutor[];
}

/** The data part of every action's reply. */
export interface WorkflowResult {
  /** True or 1 when it was done. */
  success?: boolean | number;
  /** 7: a node waits for an answer. */
  status?: number | string;
  message?: string | null;
  Data?: { ChooseActive?: ChooseActive | null } | null;
}

export type WorkflowActionReply = ErpReply<WorkflowResult | null>;

// ---- the old OA -----------------------------------------------------------------------------------------------------

export enum OAResultStatus {
  Sussess = 1,
}

export interface OAReply<T> {
  status: OAResultStatus;
  data?: T;
  /** Why it failed. */
  info?: string;
}

export interface OldOANode {
  ID: number;
  Name: string;
  /** 0: the start. */
  Step: number;
  StartTime?: string | null;
  EndTime?: string | null;
  OperateType?: number;
}

export interface OldOAExecutor {
  insnodeid: number;
  executorid: number;
  truename?: string | null;
  /** Empty until he has acted. */
  factname?: string | null;
}

export interface OldOAComment {
  OwnerNodeId: number;
  TrueName?: string | null;
  Title?: string | null;
  Content?: string | null;
}

export interface OldOAAttachment {
  AttachTitle: string;
  /** What its address is asked for with. */
  AttachUri?: string | null;
  /** The comment that carries it. */
  ActionID?: number | null;
}

export interface OldOADetail {
  basicinfo: {
    Title?: string | null;
    Description?: string | null;
    HtmlDescription?: string | null;
    UpdateTime?: string | null;
    /** 0 审批中, 1 流程终止, 2 已撤销. */
    Status: number;
    IsSendSM?: number | boolean;
  };
  nodes?: OldOANode[] | null;
  exeresults?: OldOAExecutor[] | null;
  comments?: OldOAComment[] | null;
  attachs?: OldOAAttachment[] | null;
}
