/*
 * Puts two generations of approvals behind one set of calls. Nearly all of them go through
 * `route`, which looks up the chosen version at the moment of the call and runs that version's
 * function alone. List replies are brought into one page shape by the functions at the end, while
 * the outcomes of operations are passed on as they come. The adapter holds no state of its own:
 * version and filters are kept behind the modules it calls.
 */
import { ApiBase } from '../core/api-base';
import type { QueryReply } from '../core/query-envelope';
import { isSuccess } from '../core/response';
import { DateUtil } from '../utility/date-util';
import { type ApprovalVersion, getApprovalVersion, setApprovalVersion } from './approval-version';
import { type DecisionRecord, OAAPI, type OAAnswer, type OAOutcome } from './oa-api.service';
import type { OAProcessItem, OAQueryFilter, ProcessPage, WorkflowActionReply, WorkflowRow } from './process.types';
import { type AgreeRecord, type OpinionRecord, WorkflowService } from './workflow.service';

/** What an operation answers: the outcome of the old OA, or the reply of the workflow; nothing without a version. */
export type OperationReply = OAOutcome | WorkflowActionReply | undefined;

/**
 * Only `pageSize` and `searchText` reach the old OA; the page index, the order and the days go to
 * the workflow alone.
 */
export interface ListQuery {
  pageIndex: number;
  pageSize: number;
  searchText: string;
  rankType: string;
  startDate: string | null;
  endDate: string | null;
}

const oldOA = OAAPI.Instance;
const workflow = WorkflowService.Instance;

/**
 * The approvals of whichever generation the user has opened. Details and the workflow's own operations ask their service
 * themselves. For the numbers on the workbench: `GetPendingCount('2.0', thirtyDaysAgo, today)` and `GetPendingCount('1.0')`.
 */
export class OAAdapterService extends ApiBase {
  static readonly Instance = new OAAdapterService();

  get APIVersion(): ApprovalVersion | '' {
    return getApprovalVersion();
  }

  /**
   * Stored for the user and company logged in at this moment, so it has to follow the login.
   */
  set APIVersion(version: ApprovalVersion) {
    setApprovalVersion(version);
  }

  /**
   * Takes functions and not results, so that the generation not chosen is never asked. Callers
   * must be ready for undefined, which the async methods hand on as a promise of undefined.
   */
  private route<T>(byVersion: Record<ApprovalVersion, () => T>): T | undefined {
    const version = this.APIVersion;
    // The version read from the store is merely cast, so a text other than the two finds no
    // function and also gives undefined.
    return version === '' ? undefined : byVersion[version]?.();
  }

  // ---- lists --------------------------------------------------------------------------------------------------------

  async GetPendingProcess(query: ListQuery): Promise<ProcessPage | undefined> {
    // Nothing is caught here: a request that rejects reaches the caller, and `failed` only covers
    // replies that did arrive.
    return this.route<Promise<ProcessPage>>({
      '1.0': async () => toOldPage(await oldOA.GetUnCompleteProcess(0, query.pageSize, query.searchText)),
      '2.0': async () => toPage(await workflow.GetPendingProcessData(...toArguments(query))),
    });
  }

  async GetCompleteProcess(query: ListQuery): Promise<ProcessPage | undefined> {
    return this.route<Promise<ProcessPage>>({
      '1.0': async () => toOldPage(await oldOA.GetCompleteProcess(0, query.pageSize, query.searchText)),
      '2.0': async () => toPage(await workflow.GetCompleteProcess(...toArguments(query))),
    });
  }

  async GetAllProcess(query: ListQuery): Promise<ProcessPage | undefined> {
    return this.route<Promise<ProcessPage>>({
      '1.0': async () => toOldPage(await oldOA.GetAllProcess(0, query.pageSize, query.searchText)),
      '2.0': async () => toPage(await workflow.GetAllProcess(...toArguments(query))),
    });
  }

  /**
   * How many approvals wait for the user, whichever generation he has opened. Null when it could not be counted: what is
   * shown then stays. The old OA counts up to 50 and takes no days.
   */
  async GetPendingCount(version: ApprovalVersion, startDate?: string, endDate?: string): Promise<number | null> {
    if (version === '1.0') {
      const reply = await oldOA.GetUnCompleteProcess('', 50, '', true);
      // A reply without data counts as 0, but no reply gives null, so a failure isn't mistaken for
      // an empty list.
      return reply ? (reply.data?.length ?? 0) : null;
    }
    // Only `total` is read, so a page of one row is enough: with 37 waiting, one row is asked for
    // and the result is 37.
    const reply = await workflow.GetPendingProcessData(1, 1, '', '1', startDate ?? null, endDate ?? null);
    return isSuccess(reply) ? reply.data.total : null;
  }

  // ---- what can be done ---------------------------------------------------------------------------------------------

  async Instruction(record: OpinionRecord & { taskId: string }): Promise<OperationReply> {
    // The old OA gets the text and the task only; whatever else the record holds goes to the
    // workflow alone.
    return this.route<Promise<OperationReply>>({
      '1.0': () => oldOA.AddComments({ content: record.content, taskId: record.taskId }),
      '2.0': () => workflow.Instruction(record),
    });
  }

  /**
   * The record has the fields of both generations, so a screen can fill it without asking which
   * one is open. The reply isn't unified: its shape depends on the version.
   */
  async AgreeApproval(record: AgreeRecord & DecisionRecord): Promise<OperationReply> {
    return this.route<Promise<OperationReply>>({
      '1.0': () => oldOA.Agree(toDecision(record)),
      '2.0': () => workflow.AgreeApproval(record),
    });
  }

  async RejectApproval(record: AgreeRecord & DecisionRecord): Promise<OperationReply> {
    return this.route<Promise<OperationReply>>({
      '1.0': () => oldOA.Refuse(toDecision(record)),
      '2.0': () => workflow.RejectApproval(record),
    });
  }

  async SendBackFlow(record: AgreeRecord & DecisionRecord): Promise<OperationReply> {
    return this.route<Promise<OperationReply>>({
      '1.0': () => oldOA.Rollback(toDecision(record)),
      '2.0': () => workflow.SendBackFlow(record),
    });
  }

  async CancelProcess(record: AgreeRecord & DecisionRecord): Promise<OperationReply> {
    return this.route<Promise<OperationReply>>({
      '1.0': () => oldOA.RepealFlow(toDecision(record)),
      '2.0': () => workflow.CancelProcess(record),
    });
  }

  // ---- the filter of the lists --------------------------------------------------------------------------------------

  getOAFilter(): OAQueryFilter | undefined {
    // Each generation has a filter of its own, so after a change of version this answers with the
    // other one.
    return this.route<OAQueryFilter>({ '1.0': () => oldOA.getOAFilter(), '2.0': () => workflow.getOAFilter() });
  }

  /** Takes what the user has changed. */
  setOAFilter(changes: Partial<OAQueryFilter>): void {
    this.route({ '1.0': () => oldOA.setOAFilter(changes), '2.0': () => workflow.setOAFilter(changes) });
  }
}

/**
 * The order must match the workflow's parameters. The type catches a missing field, but not two of
 * the same type changed round, such as `pageIndex` and `pageSize`. The tuple is spread into all
 * three list calls, so their signatures have to stay alike.
 */
const toArguments = (query: ListQuery): Parameters<WorkflowService['GetPendingProcessData']> => [
  query.pageIndex,
  query.pageSize,
  query.searchText,
  query.rankType,
  query.startDate,
  query.endDate,
];

/** The old OA takes every field that it is sent. */
const toDecision = ({ nodeid, des, ismessage, ismessagepuber }: DecisionRecord): DecisionRecord => ({
  nodeid,
  des,
  ismessage,
  ismessagepuber,
});

/**
 * A reply without data is an empty list, no reply a failure without a message. `total` is left
 * out, so a list can't count on it.
 */
const toOldPage = (reply: OAAnswer<OAProcessItem[]>): ProcessPage =>
  reply ? { data: reply.data ?? [] } : { failed: true };

/**
 * The title joins starter and name with a colon, and a missing part leaves its side empty: `Li`
 * without a name gives `Li:`.
 */
function toPage(reply: QueryReply<WorkflowRow>): ProcessPage {
  // With `||` an empty message is replaced by the general text too, which `??` would let through.
  if (!isSuccess(reply)) return { failed: true, message: reply.message || '发生未知错误' };
  return {
    total: reply.data.total,
    data: reply.data.rows.map((row) => ({
      createby: row.StartUserUNID,
      createtime: DateUtil.toString(row.StartTime, 'YYYY-MM-DD HH:mm'),
      id: row.WFInsId,
      ordercode: null,
      title: [row.StartUserName, row.Name].map((part) => part ?? '').join(':'),
      tmptitle: row.TemplateName,
    })),
  };
}
