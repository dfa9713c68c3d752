/*
 * Turns a workflow's process detail into what the screen shows: timeline, files, description and
 * buttons. The nodes are worked out first, because a way back among the shown ones adds a button
 * of its own. Comments are used twice: they appear under their node, and they decide whether a
 * file that came with them can be deleted. Nothing here asks a service or keeps state; the same
 * detail and flag give the same content.
 */
import { readDescription } from './description';
import { toLibraryFile, type ProcessFile } from './process-files';
import {
  type OAComment,
  type OANodeExecutor,
  type OAProcessDetail,
  type OAProcessNode,
  type OAUserAction,
  WorkflowNodeType,
} from './process.types';
import { type NodeState, type ProcessView, shortTime, type TimelineNode } from './process-view';

/**
 * The position is the `Status` number, so the order must stay; a number outside the list gives an
 * empty text.
 */
const STATUS_TEXTS = ['未开始', '进行中', '已完成', '已终止', '已撤销'];
const LINK_TEXTS = ['查看单据附件', '查看附件'];
const FILE = 3;
const ADDED_SIGNER = 3;
/**
 * Searched for in the raw JSON text, so a space after the colon would already prevent a match.
 */
const UPLOADED_HERE = '"UploadChannel":"mobile"';

/** Where a process may be sent back to, as the form offers it. */
export interface SendBackNode {
  ID: number;
  Name: string;
  StartTime?: string | null;
  EndTime?: string | null;
  OperateType?: number;
  Action?: { AddedValue: string } | null;
}

/** What the user may do, in the order of the buttons. */
export interface ProcessAction extends OAUserAction {
  Text: string;
}

/** What happens after an operation of this kind has succeeded. */
type Ending = 'leave' | 'reload';

/** The operation's type in the form and what follows it; a file is no form. */
export const ACTIONS: Record<string, { text: string; type: number | null; ending: Ending }> = {
  agree: { text: '同意', type: 0, ending: 'leave' },
  agreewithclause: { text: '条件同意', type: 0, ending: 'leave' },
  reject: { text: '拒绝', type: 1, ending: 'leave' },
  stopinstance: { text: '撤销', type: 4, ending: 'leave' },
  goback: { text: '退回', type: 3, ending: 'leave' },
  comment: { text: '作业指导', type: 2, ending: 'leave' },
  anoncomment: { text: '匿名指导', type: 2, ending: 'leave' },
  uploadfile: { text: '上传附件', type: null, ending: 'reload' },
  limitdiscusscomment: { text: '讨论意见', type: 5, ending: 'leave' },
  transfer: { text: '转交', type: 6, ending: 'leave' },
  assist: { text: '加签', type: 7, ending: 'reload' },
  assistagree: { text: '同意', type: 8, ending: 'reload' },
  assistreject: { text: '拒绝', type: 9, ending: 'reload' },
};
/** They come last, 同意 next to the thumb. Of several with one code the last counts. */
const DECISIONS = ['agreewithclause', 'reject', 'agree'];

export interface WorkflowView extends ProcessView {
  actions: ProcessAction[];
  sendBackNodes: SendBackNode[];
}

/**
 * With `isAutomaticHidden` the automatic nodes are left out; otherwise they stay and are marked by
 * `isAutomatic`. A `Status` above 1 counts as finished: 1 is still running, while 2, 3 and 4 are
 * over.
 */
export function toWorkflowView(detail: OAProcessDetail, isAutomaticHidden: boolean): WorkflowView {
  const { basicinfo, comments } = detail;
  const { nodes, sendBackNodes } = toNodes(detail, isAutomaticHidden);
  const files = toFiles(detail.relevantFiles ?? [], comments ?? []);
  return {
    title: basicinfo.Title || '流程加载中',
    statusText: STATUS_TEXTS[basicinfo.Status] ?? '',
    isFinished: basicinfo.Status > 1,
    description: readDescription(basicinfo.HtmlDescription, LINK_TEXTS),
    files,
    hasFiles: files.length > 0,
    nodes,
    hasEndRow: true,
    sendBackNodes,
    actions: toActions(detail.loginUserActions, sendBackNodes.length > 0),
  };
}

// ---- the timeline ---------------------------------------------------------------------------------------------------

function toNodes({ nodes, comments }: OAProcessDetail, isAutomaticHidden: boolean) {
  const isShown = (node: OAProcessNode) => !isAutomaticHidden || !isAutomatic(node);
  // Parents are filtered before their children are unfolded, so a hidden parent takes its children
  // along, even those that aren't automatic. Children follow directly after their parent, and just
  // one level is unfolded.
  const shown = (nodes ?? [])
    .filter(isShown)
    .flatMap((node) => [node, ...(node.ChildrenNode ?? []).filter((child) => child && isShown(child))]);
  // Taken from `shown` and not from `rows`, so a node without a row in the timeline can still be a
  // target.
  const sendBackNodes = shown
    .filter((node) => node.GoBackAction)
    .map(({ INS_NodeId, GoBackAction, Name, ActiveTime, EndTime }) => ({
      ID: INS_NodeId,
      Action: GoBackAction,
      Name,
      StartTime: ActiveTime,
      EndTime,
    }));
  // `Number` lets the text "1" or a boolean pass as well. A missing `IsGroup` becomes NaN and any
  // other number matches neither, so such nodes get no row.
  const rows = shown.filter(({ IsGroup }) => [0, 1].includes(Number(IsGroup)));
  return { nodes: rows.map((node) => toNode(node, comments ?? [])), sendBackNodes };
}

const executorsOf = ({ Excutors }: OAProcessNode): OANodeExecutor[] => (Excutors ?? []).filter((one) => one !== null);

/** The system has passed it. A notice is never meant. */
function isAutomatic(node: OAProcessNode): boolean {
  const executors = executorsOf(node);
  // The length has to be checked because `every` is true for an empty list: a completed node
  // without executors would otherwise count as automatic.
  return (
    node.NodeState === 2 &&
    node.NodeType !== WorkflowNodeType.Notice &&
    executors.length > 0 &&
    executors.every((one) => one.IsAutoExec === true)
  );
}

function toNode(node: OAProcessNode, comments: readonly OAComment[]): TimelineNode {
  const executors = executorsOf(node);
  const signers = executors.filter((one) => one.CreateType === ADDED_SIGNER);
  // The time is that of the end, or of the activation while there is no end. A node with added
  // signers is labelled 审批人 whatever its type. Comments are matched by node id and shown in
  // reverse of the order they came in; for a notice `ExecUserName` is used even if a
  // `TrueExecUserName` is there.
  return {
    id: node.INS_NodeId,
    name: node.Name,
    state: toState(node.NodeState),
    time: shortTime(node.EndTime || node.ActiveTime),
    isGroup: Number(node.IsGroup) === 1,
    isAutomatic: isAutomatic(node),
    label: signers.length > 0 ? '审批人' : roleOf(node.NodeType),
    people: executors
      .filter((one) => one.CreateType !== ADDED_SIGNER)
      .map((one) => one.ExecUserName)
      .join(),
    signers: signers.map((one) => ({
      name: one.ExecUserName,
      state: one.NodeTLState === 1 ? 'approving' : 'completed',
      opinion: one.ExecOpinion ?? '',
      time: shortTime(one.ExecTime),
    })),
    comments: comments
      .filter((one) => one.INS_NodeId === node.INS_NodeId)
      .map((one) => ({
        name: (one.ExecActionCode !== 'notice' && one.TrueExecUserName) || one.ExecUserName || '',
        text: one.ExecOpinion ?? '',
      }))
      .reverse(),
  };
}

/**
 * Numbers other than 1 and 2 all count as not started.
 */
const toState = (state: number): NodeState => (state === 1 ? 'approving' : state === 2 ? 'completed' : 'notstart');

function roleOf(type: WorkflowNodeType): string {
  switch (type) {
    case WorkflowNodeType.Start:
      return '发起人';
    case WorkflowNodeType.Notice:
      return '报备人';
    case WorkflowNodeType.OneVote:
    case WorkflowNodeType.Approval:
      return '审批人';
    default:
      return '参与人';
  }
}

// ---- files and actions ----------------------------------------------------------------------------------------------

/** The newest first. What was uploaded from a phone can be deleted together with the comment that carries it. */
function toFiles(files: OAProcessDetail['relevantFiles'] & object, comments: readonly OAComment[]): ProcessFile[] {
  // One deletable comment with this id is enough.
  const isDeletable = (id: number | null | undefined) =>
    comments.some((one) => one.INS_NodeTLActionExecId === id && one.IsCanDelete);
  // `deletableWith` needs three things: an id that isn't 0, a deletable comment with that id, and
  // the upload mark in `ExtendValue`. If one is missing it is null. `filter` and `map` build new
  // arrays, so `reverse` leaves the order in the detail untouched.
  return files
    .filter((file) => file.ObjType === FILE)
    .map(({ Name, ObjId, ExtendValue, INS_NodeTLActionExecId: id }) => ({
      ...toLibraryFile(Name || readName(ExtendValue), ObjId),
      deletableWith: id && isDeletable(id) && ExtendValue?.includes(UPLOADED_HERE) ? id : null,
    }))
    .reverse();
}

/**
 * Unreadable JSON gives an empty name instead of breaking the whole view. The text `null` parses,
 * but reading `Name` from it throws and ends in the same catch.
 */
function readName(extension: string | null | undefined): string {
  try {
    return (JSON.parse(extension || '{}') as { Name?: string }).Name ?? '';
  } catch {
    return '';
  }
}

function toActions(actions: OAProcessDetail['loginUserActions'], canSendBack: boolean): ProcessAction[] {
  // A missing list ends here, before `goback` could be added; an empty one goes on.
  if (!actions) return [];
  const given = actions.filter((one): one is OAUserAction => Boolean(one?.Code));
  // Additions go behind the given actions. However many comment actions there are, `uploadfile` is
  // added once.
  const all: OAUserAction[] = [
    ...given,
    ...(canSendBack ? [{ Code: 'goback' }] : []),
    ...(given.some(isComment) ? [{ Code: 'uploadfile' }] : []),
  ];
  // Codes without an entry in `ACTIONS` are dropped. `Object.hasOwn` also keeps out inherited
  // names such as `toString`, which a plain lookup would find. A `Name` sent with the action wins
  // over the text from the table.
  const known = all
    .filter(({ Code }) => Object.hasOwn(ACTIONS, Code))
    .map((one) => ({ ...one, Text: one.Name || ACTIONS[one.Code].text }));
  // Follows the order of `DECISIONS`, not that of the input: from agree, agreewithclause, agree
  // come agreewithclause and the second agree. A decision that wasn't given is undefined here and
  // filtered out below.
  const decisions = DECISIONS.map((code) => known.filter(({ Code }) => Code === code).at(-1));
  return [...known.filter(({ Code }) => !DECISIONS.includes(Code)), ...decisions.filter((one) => one !== undefined)];
}

/**
 * Both kinds of comment bring the upload button with them in `toActions`.
 */
export const isComment = ({ Code }: OAUserAction): boolean => Code === 'comment' || Code === 'anoncomment';
