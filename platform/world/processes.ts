import { refuse } from '../erp/erp';
import type { Platform } from '../server';
import { findCompany } from './companies';
import { timeText } from './day';
import { needUnpaid, payPurchase } from './deals';
import { memberName } from './members';
import { sendMessage } from './messages';
import { booksOf, nextId } from './table';

/**
 * Approvals as they run: steps follow each other, and only he whose turn it is decides. The workflow and the old OA keep
 * a table each (`process-history.ts`) and speak of the same things in their own words.
 */
export interface Process {
  Id: number;
  TenantId: number;
  Name: string;
  TemplateName: string;
  description: string;
  startedBy: number;
  startedAt: string;
  state: 'running' | 'agreed' | 'refused' | 'revoked';
  steps: Step[];
  opinions: Opinion[];
  files: ProcessFile[];
  /** What else may be done with it, beside what every process offers. */
  offers: readonly string[];
  /** Kind of the bill that a message about it leads to. */
  billType: number;
  /** The company's purchase that is paid once everybody has agreed. */
  paysFor?: number;
}

export const START = 255;
export const APPROVAL = 5;
export const NOTICE = 6;
export const COMMENT = 7;

export interface Step {
  Id: number;
  Name: string;
  type: typeof START | typeof APPROVAL | typeof NOTICE | typeof COMMENT;
  /** Steps of one group stand under its name. */
  group?: string;
  executors: Executor[];
  startedAt: string | null;
  endedAt: string | null;
  /** What has to be known before it: whether it takes part at all, or who of these acts. */
  asks?: 'whether' | { among: number[]; isSeveral: boolean };
  isLeftOut?: boolean;
}

export interface Executor {
  userId: number;
  /** A colleague has asked him to sign as well. */
  isAdded: boolean;
  opinion: string;
  /** When he has acted. */
  time: string | null;
  isAutomatic: boolean;
}

export interface Opinion {
  Id: number;
  stepId: number;
  userId: number;
  code: string;
  text: string;
  isAnonymous: boolean;
  /** Not every word of a discussion stands in the process. */
  isShown: boolean;
}

export interface ProcessFile {
  documentId: number;
  name: string;
  extension: string;
  opinionId: number | null;
}

export interface Answer {
  stepId: number;
  isActive?: boolean;
  executors?: number[];
}

export const newExecutor = (userId: number, more: Partial<Executor> = {}): Executor => ({
  userId,
  isAdded: false,
  opinion: '',
  time: null,
  isAutomatic: false,
  ...more,
});

export const currentStep = ({ state, steps }: Process): Step | undefined =>
  state === 'running' ? steps.find((one) => one.startedAt && !one.endedAt) : undefined;

/** The user's own place in the running step, if it is his turn. */
export const turnOf = (process: Process, userId: number | null): Executor | undefined =>
  currentStep(process)?.executors.find((one) => one.userId === userId && !one.time);

export const hasActed = ({ steps }: Process, userId: number): boolean =>
  steps.some((step) => step.type === APPROVAL && step.executors.some((one) => one.userId === userId && one.time));

export const isInvolved = (process: Process, userId: number): boolean =>
  process.startedBy === userId ||
  process.steps.some((step) => step.startedAt && step.executors.some((one) => one.userId === userId)) ||
  process.opinions.some((one) => one.userId === userId);

/** Where the process may go back to: what somebody has decided before the running step. */
export function formerSteps(process: Process): Step[] {
  const current = currentStep(process);
  const isHuman = (step: Step) => (step.type === START || step.type === APPROVAL) && !isAutomatic(step);
  return current
    ? process.steps.slice(0, process.steps.indexOf(current)).filter((one) => one.endedAt && isHuman(one))
    : [];
}

const isAutomatic = ({ executors }: Step): boolean => executors.length > 0 && executors.every((one) => one.isAutomatic);

/** What happens to a process, at the platform's time unless the history tells it. */
export class ProcessRun {
  constructor(
    private readonly platform: Platform,
    readonly process: Process,
    private readonly time = timeText(platform.now()),
  ) {}

  /** The first question that is still open before the process can go on after this step. */
  findQuestion(userId: number, answers: readonly Answer[]): Step | undefined {
    const { steps } = this.process;
    const current = currentStep(this.process);
    const isLast = current?.executors.every((one) => one.time || one.isAdded || one.userId === userId);
    if (!current || !isLast) return undefined;
    return steps.slice(steps.indexOf(current) + 1).find((step) => {
      const answer = answers.find((one) => one.stepId === step.Id);
      return step.asks === 'whether' ? answer?.isActive === undefined : step.asks && !answer?.executors?.length;
    });
  }

  agree(userId: number, text: string, answers: readonly Answer[] = []): void {
    const own = this.needTurn(userId);
    const { paysFor, TenantId } = this.process;
    // Nobody agrees to what can't be done any more.
    if (paysFor) needUnpaid(booksOf(this.platform, TenantId), paysFor);
    this.takeAnswers(answers);
    this.decide(own, userId, 'agree', text);
    const step = currentStep(this.process)!;
    if (!own.isAdded && step.executors.every((one) => one.time || one.isAdded)) this.goOn(step);
  }

  refuse(userId: number, text: string): void {
    this.decide(this.needTurn(userId), userId, 'reject', text);
    this.end('refused');
  }

  /** Only who has started it may take it back. */
  revoke(userId: number, text: string): void {
    const step = currentStep(this.process) ?? refuse('流程已结束');
    if (this.process.startedBy !== userId) refuse('只有发起人可以撤销流程');
    this.comment(userId, 'stopinstance', text, { stepId: step.Id });
    this.end('revoked');
  }

  sendBack(userId: number, stepId: number, text: string): void {
    const own = this.needTurn(userId);
    const target = formerSteps(this.process).find((one) => one.Id === stepId) ?? refuse('不能退回到该节点');
    this.decide(own, userId, 'back', text);
    const { steps } = this.process;
    for (const step of steps.slice(steps.indexOf(target))) {
      step.startedAt = step.endedAt = null;
      step.executors = step.executors.filter((one) => !one.isAdded).map((one) => newExecutor(one.userId));
    }
    target.startedAt = this.time;
  }

  transfer(userId: number, toUser: number, text: string): void {
    const own = this.needTurn(userId);
    if (!memberName(toUser) || toUser === userId) refuse('转交人不正确');
    this.comment(userId, 'transfer', text || `转交给${memberName(toUser)}`);
    own.userId = toUser;
  }

  /** The others sign beside the user, whose own turn stays. */
  addSigners(userId: number, users: readonly number[], text: string): void {
    this.needTurn(userId);
    const { executors } = currentStep(this.process)!;
    if (users.length === 0 || users.some((one) => !memberName(one))) refuse('加签人不正确');
    if (users.some((one) => executors.some((other) => other.userId === one))) refuse('所选人员已在当前节点中');
    this.comment(userId, 'assist', text);
    executors.push(...users.map((one) => newExecutor(one, { isAdded: true })));
  }

  answerAsSigner(userId: number, code: string, text: string): void {
    const own = this.needTurn(userId);
    if (!own.isAdded) refuse('您不是加签人');
    Object.assign(own, { opinion: `${code === 'assistagree' ? '同意' : '拒绝'}。${text}`, time: this.time });
  }

  comment(userId: number, code: string, text: string, more: Partial<Opinion> = {}): Opinion {
    const steps = this.process.steps.filter((one) => one.startedAt);
    const opinion: Opinion = {
      Id: nextId({ platform: this.platform }, 'opinion', 30_001),
      stepId: (currentStep(this.process) ?? steps.at(-1))!.Id,
      userId,
      code,
      text,
      isAnonymous: code === 'anoncomment',
      isShown: true,
      ...more,
    };
    this.process.opinions.push(opinion);
    return opinion;
  }

  tellNext(): void {
    const waiting = currentStep(this.process)?.executors.filter((one) => !one.time) ?? [];
    for (const { userId } of waiting) this.tell(userId, `您有一条${this.process.TemplateName}待审批`);
  }

  tellStarter(userId: number, act: string): void {
    this.tell(this.process.startedBy, `${memberName(userId)}已${act}您发起的${this.process.TemplateName}`);
  }

  private tell(userId: number, text: string): void {
    const { Id, TenantId, billType } = this.process;
    const company = findCompany(TenantId)!;
    sendMessage({ platform: this.platform, company }, userId, { Type: 1, text, bill: { Id, Type: billType } });
  }

  private needTurn(userId: number): Executor {
    return turnOf(this.process, userId) ?? refuse('流程已由他人处理，或尚未轮到您审批，请重新打开');
  }

  private decide(own: Executor, userId: number, code: string, text: string): void {
    Object.assign(own, { opinion: text, time: this.time });
    this.comment(userId, code, text);
  }

  private takeAnswers(answers: readonly Answer[]): void {
    for (const step of this.process.steps) {
      const answer = answers.find((one) => one.stepId === step.Id);
      if (!answer || !step.asks || step.startedAt) continue;
      if (step.asks === 'whether') {
        step.isLeftOut = !answer.isActive;
        continue;
      }
      const { among, isSeveral } = step.asks;
      const chosen = answer.executors ?? [];
      if (chosen.some((one) => !among.includes(one)) || (chosen.length > 1 && !isSeveral)) refuse('执行人不正确');
      step.executors = chosen.map((one) => newExecutor(one));
    }
  }

  /** Whoever is only told, or may say something, holds nothing up. */
  private goOn(after: Step): void {
    const { steps } = this.process;
    after.endedAt = this.time;
    for (const step of steps.slice(steps.indexOf(after) + 1)) {
      if (step.isLeftOut) continue;
      step.startedAt = this.time;
      if (step.type === APPROVAL && !isAutomatic(step)) return;
      step.endedAt = this.time;
      for (const one of step.executors) if (step.type !== COMMENT) one.time = this.time;
    }
    this.end('agreed');
    const { paysFor, TenantId } = this.process;
    if (paysFor) payPurchase(booksOf(this.platform, TenantId), paysFor);
  }

  private end(state: Process['state']): void {
    const current = currentStep(this.process);
    if (current) current.endedAt = this.time;
    this.process.state = state;
  }
}
