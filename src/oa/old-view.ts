/*
 * Turns the detail of an older process into the view that the screen shows. toOldView finds the
 * running node and the user's part in it, and toNode builds each timeline entry from the node, its
 * results and its comments. Missing lists count as empty.
 */
import { readDescription } from './description';
import type { ProcessFile } from './process-files';
import type { OldOAComment, OldOADetail, OldOANode } from './process.types';
import { type ProcessView, shortTime, type TimelineNode } from './process-view';

/**
 * Indexed by Status: 0 is the first text, and a number beyond the last gives an empty text.
 */
const STATUS_TEXTS = ['审批中', '流程终止', '已撤销'];
const LINK_TEXTS = ['查看单据附件'];

export interface OldProcessView extends ProcessView {
  /** The node that the process stands at; none when every started node has ended. */
  executingNodeId: number | null;
  /**
   * The last node of the list, ended or not; null without nodes.
   */
  completeLastNodeId: number | null;
  /** It is the user's turn. */
  isAnyNodeExecuting: boolean;
  /** And somebody has decided before him. */
  isCanReturn: boolean;
  IsSendSM: number | boolean | undefined;
  sourceNodes: OldOANode[];
}

export function toOldView(detail: OldOADetail, userId: number, toFile: (file: FileOf) => ProcessFile): OldProcessView {
  const { basicinfo, exeresults, attachs } = detail;
  const nodes = detail.nodes ?? [];
  // The first node that has started and not ended, should there be several.
  const executing = nodes.find((one) => one.StartTime && !one.EndTime);
  const isFinished = basicinfo.Status > 0;
  // A finished process has no running node, even if one was left without an end; executingNodeId
  // still names that one.
  const running = isFinished ? undefined : executing;
  // With node 3 running and user 7, a result with insnodeid 3, executorid "7" and no factname
  // makes it his turn. A factname rules that result out.
  const isAnyNodeExecuting = (exeresults ?? []).some(
    (one) => running && one.insnodeid === running.ID && Number(one.executorid) === userId && !one.factname,
  );
  return {
    title: basicinfo.Title || '流程加载中',
    statusText: STATUS_TEXTS[basicinfo.Status] ?? '',
    isFinished,
    description: readDescription(basicinfo.HtmlDescription, LINK_TEXTS),
    files: (attachs ?? []).map(toFile),
    hasFiles: Boolean(attachs),
    nodes: nodes.map((node) => toNode(node, node === running, detail)),
    hasEndRow: false,
    executingNodeId: executing?.ID ?? null,
    completeLastNodeId: nodes.at(-1)?.ID ?? null,
    isAnyNodeExecuting,
    isCanReturn: isAnyNodeExecuting && nodes.find((one) => one.Step === 0) !== running,
    IsSendSM: basicinfo.IsSendSM,
    sourceNodes: nodes,
  };
}

type FileOf = NonNullable<OldOADetail['attachs']>[number];

/**
 * Names are joined by commas. The running node shows 审批人 with its people, the start node its
 * people with the description.
 */
function toNode(node: OldOANode, isExecuting: boolean, { basicinfo, exeresults, comments }: OldOADetail): TimelineNode {
  const people = (exeresults ?? [])
    .filter((one) => one.insnodeid === node.ID)
    .map((one) => one.truename || one.factname || '')
    .join();
  const isStart = node.Step === 0;
  return {
    id: node.ID,
    name: node.Name,
    state: isExecuting ? 'approving' : node.EndTime ? 'completed' : 'notstart',
    time: shortTime(node.EndTime, 'auto'),
    isGroup: false,
    isAutomatic: false,
    label: isExecuting ? '审批人' : isStart ? people : '',
    people: [isExecuting && people, isStart && basicinfo.Description].filter(Boolean).join('：'),
    signers: [],
    comments: (comments ?? [])
      .filter((one) => one.OwnerNodeId === node.ID)
      .map((one) => ({ name: one.TrueName ?? '', text: toText(one) })),
  };
}

/**
 * Title 同意 and Content 好 give 同意。处理意见：好; either one alone stands without the words between.
 */
const toText = ({ Title, Content }: OldOAComment): string =>
  [Title && `${Title}。`, Title && Content && '处理意见：', Content].filter(Boolean).join('');
