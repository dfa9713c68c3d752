/*
 * Serves approval processes to the `doc` ERP: their list, one process in detail, and the acts that
 * move it on, along with views of attached files. The detail offers each user a set of actions
 * with keys, and an act that comes back is checked against the same set, computed anew. Acts on a
 * process run through a shared wrapper, which finds the process, decodes the opinion, builds a
 * ProcessRun and turns refusals into answers. Changes go straight into the process objects that
 * workflowProcesses returns, so the next list or detail shows them.
 */
import { members, userOf } from '../access';
import { decode } from '../world/entities';
import { sampleFile } from '../documents/document-store';
import { QueryError } from '../erp/query';
import { type Act, type ActCall, erp, query, refuse } from '../erp/erp';
import { readRows, readText } from '../erp/sent';
import { service } from '../service';
import { type BillFile, billFiles } from '../world/bill-files';
import { findCompany } from '../world/companies';
import { readableAmong, readableDocuments } from '../world/library';
import { memberName } from '../world/members';
import {
  type Answer,
  currentStep,
  formerSteps,
  hasActed,
  isInvolved,
  type Process,
  ProcessRun,
  START,
  type Step,
  turnOf,
} from '../world/processes';
import { workflowProcesses } from '../world/process-history';
import { EVERYONE } from '../world/rights';
import type { Books } from '../world/table';

const STATES = { running: 1, agreed: 2, refused: 3, revoked: 4 };

/** The parameters of a query object, by name. */
const parametersOf = ({ json }: ActCall): Record<string, unknown> =>
  Object.fromEntries(readRows(json.BusObjs?.[0]?.BusObjParameters).map((one) => [one['LExp'], one['RExp']]));

/** Without this parameter a company sees its own processes alone. */
const isForAllTenants = ({ json }: ActCall): boolean =>
  (json.Params ?? []).some(
    (one: { LExp: string; RExp: unknown }) => one.LExp === 'IsEnableMultiTenantApproval' && String(one.RExp) === 'true',
  );

/**
 * Narrows the processes by tenant, day, text and the user's part in them, then sorts newest first
 * and cuts out a page. The total counts what was found before the cut.
 */
const list: Act = (call) => {
  const { PageSize, PageIndex, IsOrderByTimeAsc, WhatTypeWithMe, StartTime, EndTime, SearchText } = parametersOf(call);
  const { userId } = call;
  const isWanted = (one: Process): boolean => {
    // A WhatTypeWithMe of 4 keeps what waits for this user, 7 asks hasActed, and any other value
    // takes every process the user is involved in.
    if (Number(WhatTypeWithMe) === 4) return turnOf(one, userId) !== undefined;
    return Number(WhatTypeWithMe) === 7 ? hasActed(one, userId) : isInvolved(one, userId);
  };
  // Without a search text this is the empty string, which every name includes, so the filter lets
  // all through. The days below are compared as text, and both the first and the last day count as
  // inside.
  const text = String(SearchText ?? '').toLowerCase();
  const found = workflowProcesses(call.platform)
    .filter((one) => isForAllTenants(call) || one.TenantId === call.company.CompanyInfoID)
    .filter((one) => !StartTime || one.startedAt.slice(0, 10) >= String(StartTime))
    .filter((one) => !EndTime || one.startedAt.slice(0, 10) <= String(EndTime))
    .filter((one) => `${one.Name} ${one.TemplateName} ${memberName(one.startedBy)}`.toLowerCase().includes(text))
    .filter(isWanted)
    .sort((one, other) => other.startedAt.localeCompare(one.startedAt));
  if (IsOrderByTimeAsc === true) found.reverse();
  // PageIndex counts from 1: page 2 with a PageSize of 20 starts at 20 and gives rows 20 to 39.
  const start = (Number(PageIndex) - 1) * Number(PageSize);
  return {
    total: found.length,
    rows: found.slice(start, start + Number(PageSize)).map((one) => ({
      WFInsId: one.Id,
      Name: one.Name,
      TemplateName: one.TemplateName,
      StartUserUNID: one.startedBy,
      StartUserName: memberName(one.startedBy),
      StartTime: one.startedAt,
    })),
  };
};

/** An approval is for those who have to do with it, whichever company it runs in. */
const findProcess = ({ platform, userId }: ActCall, id: unknown): Process =>
  workflowProcesses(platform).find((one) => one.Id === Number(id) && isInvolved(one, userId)) ??
  refuse('流程不存在或已删除');

// ---- one process ----------------------------------------------------------------------------------------------------

/** Comes back with the action, and shows that it was offered for this process. */
const keyOf = ({ Id }: Process, code: string): string => Buffer.from(`${Id}?${code}`).toString('base64');

/**
 * Both the detail and needOffered call this, so what is shown and what is accepted can't drift
 * apart. The codes depend on whose turn it is, who started the process and what the process
 * offers.
 */
const actionsOf = (process: Process, userId: number) => {
  const own = turnOf(process, userId);
  const codes: string[] = [];
  if (own?.isAdded) codes.push('assistagree', 'assistreject');
  else if (own) {
    codes.push('agree');
    // Only someone whose turn it is gets here, so a current step is taken for granted. On the
    // START step there is agree but no reject, transfer or assist.
    if (currentStep(process)!.type !== START) codes.push('reject', 'transfer', 'assist');
    if (process.offers.includes('agreewithclause')) codes.push('agreewithclause');
  }
  // Revoking belongs to the starter while the process runs, whether or not it is the starter's
  // turn.
  if (process.startedBy === userId && process.state === 'running') codes.push('stopinstance');
  if (process.offers.includes('limitdiscusscomment')) codes.push('limitdiscusscomment');
  // Exactly one kind of comment is on offer to everyone, even when it is nobody's turn.
  codes.push(process.offers.includes('anoncomment') ? 'anoncomment' : 'comment');
  const names: Record<string, string> = { agreewithclause: '条件同意', stopinstance: '撤销' };
  return codes.map((Code) => ({ Code, Name: names[Code] ?? null, AddedValue: keyOf(process, Code) }));
};

/**
 * NodeState follows the times: 2 once ended, 1 once started, otherwise 0. An executor has
 * NodeTLState 1 only while the step has started and no time of acting is set. The `back:` text
 * returns in SaveBack, which strips the prefix to get the step's id.
 */
const toNode = (step: Step, canGoBack: boolean) => ({
  INS_NodeId: step.Id,
  Name: step.Name,
  NodeType: step.type,
  NodeState: step.endedAt ? 2 : step.startedAt ? 1 : 0,
  IsGroup: 0,
  ActiveTime: step.startedAt,
  EndTime: step.endedAt,
  GoBackAction: canGoBack ? { AddedValue: `back:${step.Id}` } : null,
  Excutors: step.executors.map((one) => ({
    ExecUserName: memberName(one.userId),
    CreateType: one.isAdded ? 3 : 1,
    NodeTLState: step.startedAt && !one.time ? 1 : 2,
    ExecOpinion: one.opinion,
    ExecTime: one.time,
    IsAutoExec: one.isAutomatic,
  })),
  ChildrenNode: [] as object[],
});

/**
 * Builds the flat list of steps that the detail shows, with grouped steps placed under a heading.
 * Steps left out of the process don't appear.
 */
function toNodes(process: Process, userId: number) {
  const own = turnOf(process, userId);
  // Sending back is offered only to someone whose own turn it is, not to an added signer.
  const targets = own && !own.isAdded ? formerSteps(process) : [];
  const nodes: ReturnType<typeof toNode>[] = [];
  for (const step of process.steps.filter((one) => !one.isLeftOut)) {
    const node = toNode(step, targets.includes(step));
    const last = nodes.at(-1);
    // A step joins a group only when that group's heading is the last node. Two runs of the same
    // group with another step between them therefore become two headings.
    if (!step.group) nodes.push(node);
    else if (last?.IsGroup && last.Name === step.group) last.ChildrenNode.push(node);
    else {
      // The heading borrows its times and type from the first step of the group but has no
      // executors. Its id is shifted so that it differs from the step's own: step 12 gives heading
      // 500012.
      const heading = {
        ...toNode({ ...step, Id: step.Id + 500_000, Name: step.group, executors: [] }, false),
        IsGroup: 1,
      };
      nodes.push({ ...heading, ChildrenNode: [node] });
    }
  }
  return nodes;
}

/**
 * Gathers everything the client needs to show one process. Opinions that aren't shown are left
 * out, and an anonymous one gives no true name, not even to its writer.
 */
const detail: Act = (call) => {
  const process = findProcess(call, parametersOf(call)['WFInsId']);
  const { userId } = call;
  const tenant = findCompany(process.TenantId)!;
  return {
    WFInsId: process.Id,
    Name: process.Name,
    Description: process.Name,
    HTMLDescription: process.description,
    StartTime: process.startedAt,
    InstanceState: STATES[process.state],
    TenantCode: tenant.ShortCode,
    DocOrderCode: tenant.orders.doc,
    IsSendSMS: false,
    IsSendSysMsg: true,
    ExtensionConfig: { IsCheckedNoticeStartUserWhenDiscussComment: true },
    Nodes: toNodes(process, userId),
    Comments: process.opinions
      .filter((one) => one.isShown)
      .map((one) => ({
        INS_NodeId: one.stepId,
        INS_NodeTLActionExecId: one.Id,
        TrueExecUserName: one.isAnonymous ? null : memberName(one.userId),
        ExecUserName: one.isAnonymous ? '匿名' : memberName(one.userId),
        ExecActionCode: one.code,
        ExecOpinion: one.text,
        IsCanDelete: one.userId === userId && one.code === 'comment',
      })),
    LoginUserActions: actionsOf(process, userId),
    RelevantFiles: process.files.map((one) => ({
      ObjType: 3,
      ObjId: one.documentId,
      Name: one.name,
      ExtendValue: one.extension,
      INS_NodeTLActionExecId: one.opinionId,
    })),
  };
};

// ---- what is done with it -------------------------------------------------------------------------------------------

interface Request {
  WFInsId: string;
  ActionCode: string;
  AddedValue?: string;
  ExecOpinion?: string;
  /**
   * Members beyond the named ones differ from act to act and arrive unchecked, so each reader
   * converts them itself.
   */
  [member: string]: unknown;
}

/**
 * What the wrapper has prepared for one act: the process found and wrapped in run, and the opinion
 * already decoded in text.
 */
interface Work {
  call: ActCall;
  run: ProcessRun;
  userId: number;
  text: string;
  request: Request;
}

/** The act itself always runs; whether the process took it says its answer. */
const act =
  (member: string, work: (work: Work) => object | void): Act =>
  (call) => {
    // Stands before the try, so a call without a request is refused to the caller and doesn't
    // become an answer with status 1.
    const request: Request = call.json[member] ?? call.json['Request'] ?? refuse('请求参数不正确');
    try {
      // Finding the process comes first: a user who isn't involved is refused before any work is
      // done.
      const process = findProcess(call, request.WFInsId);
      const text = decode(readText(request.ExecOpinion, '意见'));
      const run = new ProcessRun(call.platform, process);
      const result = work({ call, run, userId: call.userId, text, request });
      // Work that returns nothing has succeeded; only agree has an answer of its own, when it must
      // ask something.
      return result ?? { success: true, status: 0, message: '' };
    } catch (error) {
      // Refusals become an ordinary answer with their message. Any other error is thrown on, so
      // that a fault in the program isn't taken for a decision.
      if (!(error instanceof QueryError)) throw error;
      return { success: false, status: 1, message: error.message };
    }
  };

/**
 * Takes both the boolean true and the text 'true'; anything else is off.
 */
const isOn = (value: unknown): boolean => String(value) === 'true';

/**
 * Callers run this after the process has taken the action, so a refused action sends no message.
 */
function tell({ run, userId, request }: Work, done: string): void {
  if (isOn(request['IsSendMsgToNextExcutor'])) run.tellNext();
  // The first member counts whenever it is present, even as false; IsMsgStartUser is read only
  // when it is null or missing.
  if (isOn(request['IsSendMsgToStartUser'] ?? request['IsMsgStartUser'])) run.tellStarter(userId, done);
}

/**
 * Guards against a page that has grown old: the actions are computed for the present state, so a
 * key from a turn that has passed is no longer among them. AddedValue ties the action to this
 * process. The code may also lack its ending: `agree` passes with the key of `agreewithclause`.
 */
function needOffered({ run: { process }, userId, request }: Work): void {
  const isOffered = actionsOf(process, userId).some(
    ({ Code, AddedValue }) =>
      AddedValue === request.AddedValue && (Code === request.ActionCode || Code === `${request.ActionCode}withclause`),
  );
  if (!isOffered) refuse('流程已由他人处理，或尚未轮到您审批，请重新打开');
}

/**
 * Agrees in one or two rounds. If the next steps leave a question open, the process stays as it is
 * and the client gets status 7 with the choice to make; it then sends the action again with
 * ChooseActive filled in.
 */
function agree(work: Work): object | void {
  const { run, userId, text, request } = work;
  // Without an Executor, executors stays empty-handed as undefined or null, which is not the same
  // as an empty list of people.
  const answers = readRows(request['ChooseActive']).map(({ INS_NodeId, IsActive, Executor }): Answer => ({
    stepId: Number(INS_NodeId),
    isActive: IsActive,
    executors: Executor && readRows(Executor).map(({ UserUNID }) => Number(UserUNID)),
  }));
  const step = run.findQuestion(userId, answers);
  if (step) {
    // When asks isn't an object there are no people to choose from, and the answer carries null
    // for the executors.
    const choice = typeof step.asks === 'object' && {
      Executor: step.asks.among.map((UserUNID) => ({ UserUNID, UserName: memberName(UserUNID) })),
      IsCanChooseMul: step.asks.isSeveral,
    };
    const ChooseActive = { INS_NodeId: step.Id, INS_NodeName: step.Name, ChooseActiveNodeExcutor: choice || null };
    return { success: false, status: 7, message: '', Data: { ChooseActive } };
  }
  // Reached only when findQuestion leaves nothing to ask.
  run.agree(userId, text, answers);
  tell(work, '同意');
}

/**
 * Handles the actions that share one request form. Those named in the switch return from it;
 * whatever else was offered goes on below and is recorded as a comment under its own code.
 */
const save = act('SaveCommActionParamters', (work) => {
  const { call, run, userId, text, request } = work;
  const { ActionCode } = request;
  needOffered(work);
  switch (ActionCode) {
    case 'agree':
      return agree(work);
    case 'reject':
      run.refuse(userId, text);
      return tell(work, '拒绝');
    case 'stopinstance':
      return run.revoke(userId, text);
    case 'assistagree':
    case 'assistreject':
      return run.answerAsSigner(userId, ActionCode, text);
  }
  // Only a comment must have a text; the actions above pass on an empty one for the run to judge.
  if (!text.trim()) refuse('请填写意见');
  // Nobody passes on what he can't read himself.
  const readable = readableDocuments(call.platform, userOf(call.c));
  // The papers are resolved before the comment is made, so one unreadable document refuses the
  // whole request and leaves no comment behind.
  const papers = readRows(request['RelevantObjs']).map(({ ObjId, Name, ExtendValue }) => ({
    documentId: readable.find((one) => one.Id === Number(ObjId))?.Id ?? refuse('文件不存在或已删除'),
    name: readText(Name, '文件名'),
    extension: readText(ExtendValue, '文件说明'),
  }));
  // The comment is shown unless the client sends exactly false; a missing member counts as shown.
  const opinion = run.comment(userId, ActionCode, text, { isShown: request['IsShowTextToNode'] !== false });
  // The opinion's id ties these files to the comment, and deleteComment relies on it to remove
  // them together.
  run.process.files.push(...papers.map((one) => ({ ...one, opinionId: opinion.Id })));
  tell(work, '评论');
});

/**
 * Looks for the opinion by id and writer at once, so somebody else's comment is answered like one
 * that doesn't exist. The answer uses 0 and 1 for success, unlike the booleans of the other acts.
 */
const deleteComment: Act = (call) => {
  const id = Number(call.json['INS_NodeTLActionExecId']);
  const process = workflowProcesses(call.platform).find((one) =>
    one.opinions.some(({ Id, userId }) => Id === id && userId === call.userId),
  );
  if (!process) return { success: 0, message: '只能删除自己的意见' };
  process.opinions = process.opinions.filter((one) => one.Id !== id);
  process.files = process.files.filter((one) => one.opinionId !== id);
  return { success: 1 };
};

// ---- files of what a description names ------------------------------------------------------------------------------

const filesOn = (books: Books, host: string): BillFile[] => billFiles(books).filter((one) => one.Host === host);

/**
 * Lists only the files this user may read. Id is shifted to make a number for the row, while
 * StorageId keeps the document's own: document 7 gives 400007 and 7.
 */
const formFiles = (call: ActCall) =>
  readableAmong(call.platform, userOf(call.c), filesOn(call, 'doc')).map((one) => ({
    NameSpace: one.Namespace,
    BillId: one.BillId,
    FileName: one.FileName,
    CreateByName: memberName(one.UploadUser ?? 0),
    CreateTime: one.PublishDate,
    Id: one.Id + 400_000,
    StorageId: one.Id,
  }));

/** One row for each bill, with its list of files as a text. */
function freightFiles(books: Books) {
  // Namespace and BillId together name a bill, since the same BillId could occur in two
  // namespaces. Every list begins with a file, which is why files[0] below can be read without a
  // check.
  const byBill = new Map<string, BillFile[]>();
  for (const file of filesOn(books, 'vlx')) {
    const key = `${file.Namespace} ${file.BillId}`;
    byBill.set(key, [...(byBill.get(key) ?? []), file]);
  }
  return [...byBill.values()].map((files) => ({
    Namespace: files[0].Namespace,
    BillId: files[0].BillId,
    Content: JSON.stringify(files.map(({ FileName, Id }) => ({ FileName, DocumentId: Id }))),
  }));
}

/**
 * The button makes a full address for the PDF and hands it to the app's container if there is one,
 * otherwise to the window that opened the page. With neither, a click does nothing.
 */
const FORM_PAGE = `<!doctype html><html lang="zh-CN"><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1"><title>付款条件表</title>
<style>body{font:16px/1.7 system-ui;margin:20px}button{min-height:44px;padding:0 16px}</style>
<h1>付款条件表</h1><p>货到并核对过磅单后三日内付清。</p>
<button type="button" id="open">打开附件：付款条件.pdf</button>
<script>
  document.getElementById('open').onclick = function () {
    var data = { url: new URL('terms.pdf', location.href).href, fileName: '付款条件.pdf' };
    if (window.sendMessageToExternalContainer) window.sendMessageToExternalContainer('openfile', data);
    else if (window.opener) window.opener.postMessage({ method: 'openfile', data: data }, '*');
  };
</script></html>`;

export default [
  erp('doc', {
    [EVERYONE]: {
      acts: {
        'PublicApp.Process.Ins.Select': list,
        'PublicApp.Process.InstanceDetail.Select': detail,
        'PublicApp.WF.SaveCommAction': save,
        'PublicApp.WF.SaveBack': act('SaveBackParameters', ({ run, userId, text, request }) =>
          run.sendBack(userId, Number(readText(request.AddedValue).replace('back:', '')), text),
        ),
        'PublicApp.WF.SaveTransfer': act('SaveTransferParameters', (work) => {
          // The check must precede the transfer, because it compares the key with the actions the
          // user has before the turn passes on.
          needOffered(work);
          const { ExcutorUNID } = (work.request['TransferToUser'] ?? {}) as { ExcutorUNID?: number };
          work.run.transfer(work.userId, Number(ExcutorUNID), work.text);
          tell(work, '转交');
        }),
        'PublicApp.WF.SaveDiscuss': act('Request', (work) => {
          needOffered(work);
          const users = readRows(work.request['DiscussUsers']);
          work.run.addSigners(
            work.userId,
            users.map((one) => Number(one['ExecutorId'])),
            work.text,
          );
          tell(work, '加签');
        }),
        'PublicApp.Comment.Delete': deleteComment,
        'Base.DocumentFile.Query': query,
      },
      views: { VDocumentFile: formFiles },
    },
  }),
  erp('vlx', {
    [EVERYONE]: { acts: { 'Base.Attach.Query': query }, views: { 'biz.VBillAttach': freightFiles } },
  }),
  service('doc', (app) => {
    app.get('/OA/FormDetail.html', members(), (c) => c.html(FORM_PAGE));
    // The form page resolves `terms.pdf` against its own address, so this route has to stay in the
    // same folder as FormDetail.html.
    app.get('/OA/terms.pdf', members(), (c) =>
      c.body(sampleFile('contract.pdf'), 200, { 'Content-Type': 'application/pdf' }),
    );
  }),
];
