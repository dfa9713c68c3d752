/*
 * Serves the approvals of an older OA: lists, details, decisions, comments and attached pictures.
 * Requests reach a process through processesOf, which keeps to the current company and to
 * processes the user is involved in, so anything else counts as not found. Decisions and new
 * comments go through ProcessRun. A picture takes two requests: the upload makes it a library
 * document, and a later comment names that document's id. The second service turns such a document
 * into an issued download address.
 */
import { members, needCompany, userOf } from '../access';
import { originOf } from '../account/login';
import { documentStore } from '../documents/document-store';
import { QueryError } from '../erp/query';
import { fields, readJson, Refusal, type ServiceContext, service } from '../service';
import { LIBRARY } from '../world/bill-files';
import { readableDocuments } from '../world/library';
import { memberName } from '../world/members';
import {
  currentStep,
  hasActed,
  isInvolved,
  type Opinion,
  type Process,
  ProcessRun,
  START,
  turnOf,
} from '../world/processes';
import { oldProcesses } from '../world/process-history';

/**
 * Agreed and refused share the 1, so the status alone doesn't tell how a process ended.
 */
const STATES = { running: 0, agreed: 1, refused: 1, revoked: 2 };
const TITLES: Record<string, string> = { agree: '同意', reject: '拒绝', back: '退回', stopinstance: '撤销' };

/** Its handlers answer JSON as a text. */
const say = (c: ServiceContext, value: unknown) => c.text(JSON.stringify(value));

/**
 * The keys are the values of act that srt.ashx accepts as lists; a new list needs just an entry
 * here.
 */
const LISTS: Record<string, (process: Process, userId: number) => boolean> = {
  getuncomplete: (process, userId) => turnOf(process, userId) !== undefined,
  getcomplete: hasActed,
  getall: isInvolved,
};

/**
 * The start time is cut to the minute: 2026-03-18 09:30:00 becomes 2026-03-18 09:30.
 */
const toRow = (process: Process) => ({
  id: process.Id,
  title: `${memberName(process.startedBy)}：${process.Name}`,
  tmptitle: process.TemplateName,
  createby: process.startedBy,
  createtime: process.startedAt.slice(0, 16),
  ordercode: 'KVOA',
});

/**
 * A code without an entry in TITLES, such as the 'comment' that comment() writes, gets an empty
 * title.
 */
const toComment = ({ stepId, userId, code, text }: Opinion) => ({
  OwnerNodeId: stepId,
  TrueName: memberName(userId),
  Title: TITLES[code] ?? '',
  Content: text,
});

/**
 * The parts refer to each other by id: insnodeid and OwnerNodeId name a node, ActionID names an
 * opinion. The start node has step 0 and the others their index, so a start and two steps give 0,
 * 1, 2. factname stays empty until the executor has acted.
 */
const toDetail = (process: Process) => ({
  basicinfo: {
    Title: process.Name,
    Description: process.TemplateName,
    HtmlDescription: process.description,
    UpdateTime: process.startedAt,
    Status: STATES[process.state],
    IsSendSM: 0,
  },
  nodes: process.steps.map((one, index) => ({
    ID: one.Id,
    Name: one.Name,
    Step: one.type === START ? 0 : index,
    StartTime: one.startedAt,
    EndTime: one.endedAt,
  })),
  exeresults: process.steps.flatMap((step) =>
    step.executors.map((one) => ({
      insnodeid: step.Id,
      executorid: one.userId,
      truename: memberName(one.userId),
      factname: one.time ? memberName(one.userId) : '',
    })),
  ),
  comments: process.opinions.map(toComment),
  attachs: process.files.map((one) => ({
    AttachTitle: one.name,
    AttachUri: `library/${one.documentId}`,
    ActionID: one.opinionId,
  })),
});

/** The approvals of the company that the user has to do with. */
const processesOf = (c: ServiceContext): Process[] =>
  oldProcesses(c.get('platform')).filter(
    (one) => one.TenantId === needCompany(c).CompanyInfoID && isInvolved(one, userOf(c).UserUnid),
  );

/**
 * A missing id becomes NaN, which equals no Id, so the result is undefined.
 */
const findProcess = (c: ServiceContext, id: unknown): Process | undefined =>
  processesOf(c).find((one) => one.Id === Number(id));

const findDocument = (c: ServiceContext, id: unknown) =>
  readableDocuments(c.get('platform'), userOf(c)).find((one) => one.Id === Number(id));

/**
 * Each broken rule throws a QueryError before anything is changed, and the route turns its message
 * into the answer.
 */
function operate(c: ServiceContext, form: Record<string, string>): void {
  const userId = userOf(c).UserUnid;
  const { action, nodeid, des = '', isrefuse } = form;
  // The form names a step and not a process, so step ids must be unique across the processes of
  // the user.
  const process = processesOf(c).find((one) => one.steps.some(({ Id }) => Id === Number(nodeid)));
  if (!process) throw new QueryError('流程不存在');
  if (Number(form['executor'] ?? form['exeid']) !== userId) throw new QueryError('执行人不正确');
  const run = new ProcessRun(c.get('platform'), process);
  const isCurrent = currentStep(process)?.Id === Number(nodeid);
  // A rollback names the step to return to, which is not the current one, so only the other
  // actions must hit the current step. This stops a decision made on a page that is out of date.
  if (action !== 'rollback' && !isCurrent) throw new QueryError('流程已由他人处理，请重新打开');
  if (action === 'agree') run.agree(userId, des);
  else if (action === 'refuse') run.refuse(userId, des);
  else if (isrefuse === 'yes') run.revoke(userId, des);
  else run.sendBack(userId, Number(nodeid), des);
  if (form['ismessage'] === 'true') run.tellNext();
  if (form['ismessagepuber'] === 'true') run.tellStarter(userId, TITLES[action] ?? '退回');
}

/**
 * Deleting answers with a bare code: 0 for done, 10 for an unknown comment, 11 for someone else's.
 * Adding answers with html, which is empty when nothing was added.
 */
function comment(c: ServiceContext, form: Record<string, string>) {
  const userId = userOf(c).UserUnid;
  if (form['action'] === 'del') {
    const id = Number(form['comid']);
    const process = processesOf(c).find((one) => one.opinions.some((other) => other.Id === id));
    if (!process) return c.text('10');
    // The process was picked because it has this opinion, so the find can't come back empty.
    if (process.opinions.find((one) => one.Id === id)!.userId !== userId) return c.text('11');
    process.opinions = process.opinions.filter((one) => one.Id !== id);
    // Files hang on their opinion by opinionId; left behind, they would show up in the detail with
    // an ActionID that no longer exists.
    process.files = process.files.filter((one) => one.opinionId !== id);
    return c.text('0');
  }
  const process = findProcess(c, form['taskId']);
  if (!process || !form['content']) return say(c, { html: '' });
  const attached = form['josnAttachments'];
  const picture = attached ? readJson<{ title: string; targetId: number }>(attached, 'josnAttachments') : null;
  const document = picture && findDocument(c, picture.targetId);
  // Checked before the comment is written, so a picture that can't be found leaves no comment
  // without its attachment.
  if (picture && !document) return say(c, { html: '' });
  const opinion = new ProcessRun(c.get('platform'), process).comment(userId, 'comment', form['content']);
  if (document) {
    process.files.push({ documentId: document.Id, name: picture.title, extension: '', opinionId: opinion.Id });
  }
  return say(c, { html: `<li>${opinion.Id}</li>` });
}

export default [
  service('kvoa', (app) => {
    app.get('/api/app/srt.ashx', members(), (c) => {
      const { act = '', id, key = '', top } = c.req.query();
      if (act === 'getdetail') {
        const process = findProcess(c, id);
        return say(c, process ? { status: 1, data: toDetail(process) } : { status: 0, info: '流程不存在或已删除' });
      }
      // hasOwn rejects inherited names such as toString, which a plain lookup in LISTS would find.
      if (!Object.hasOwn(LISTS, act)) return say(c, { status: 0, info: '参数错误' });
      const text = key.toLowerCase();
      // Sorting comes before toRow, which drops the seconds and would blur the order. The search
      // comes after it, since the title with the starter's name exists only in the row.
      const rows = processesOf(c)
        .filter((one) => LISTS[act](one, userOf(c).UserUnid))
        .sort((one, other) => other.startedAt.localeCompare(one.startedAt))
        .map(toRow)
        .filter((one) => `${one.title} ${one.tmptitle}`.toLowerCase().includes(text));
      // A missing, zero or non-numeric top means 50 rows.
      return say(c, { status: 1, info: '', data: rows.slice(0, Number(top) || 50) });
    });

    app.post('/ashx/Srt/operate.ashx', members(), async (c) => {
      try {
        operate(c, await fields(c));
        return say(c, { result: 1, title: '' });
      } catch (error) {
        // Only a QueryError is an answer for the user; other errors go on to the caller.
        if (error instanceof QueryError) return say(c, { result: 0, title: error.message });
        throw error;
      }
    });

    // Routes are matched case-sensitively, so both spellings are registered.
    for (const path of ['/ashx/Srt/comment.ashx', '/ashx/srt/comment.ashx']) {
      app.post(path, members(), async (c) => comment(c, await fields(c)));
    }

    app.post('/ashx/attach/upload.ashx', members(), async (c) => {
      const { id, a = '' } = await fields(c);
      const content = new Uint8Array(Buffer.from(a, 'base64'));
      // The answer 0 stands for failure: an unknown process, or a content that decodes to no
      // bytes.
      if (!findProcess(c, id) || content.length === 0) return say(c, { data: 0 });
      const books = { platform: c.get('platform'), company: needCompany(c) };
      const file = { FileName: `mobile_${id}.jpg`, Source: '', UploadUser: userOf(c).UserUnid };
      // The document is announced first because put needs its id; one file was announced, so the
      // first id is the one.
      const [documentId] = documentStore(c).expect(books, LIBRARY, [file]).IdList;
      documentStore(c).put({ Id: documentId }, content);
      return say(c, { data: documentId });
    });
  }),
  /** Where the files of the old OA can be read. */
  service('oafiles', (app) => {
    app.get('/ashx/attach/GetDownLoadFilePath.ashx', members(), (c) => {
      // param has the form of AttachUri in toDetail: library/57 gives document 57.
      const file = findDocument(c, c.req.query('param')?.split('/')[1]);
      if (!file) throw new Refusal(404, '文件不存在');
      const key = documentStore(c).addresses.issue(file);
      // The name is encoded so that a space, slash or question mark in it doesn't change the path.
      return c.text(`${originOf(c)}/storage/files/${key}/${encodeURIComponent(file.FileName)}`);
    });
  }),
];
