import { Visit } from '../core/visit';
import { LoadFailure, UNREADABLE } from '../framework/record-loader';
import { ui } from '../framework/ui/ui';
import type { ProcessView } from './process-view';

interface Reading {
  known: Promise<ProcessView>;
  /** Null when the process can't be read. */
  read: () => Promise<ProcessView | null>;
}

/** A form in which somebody decides about a process. */
interface DecisionForm {
  ask: (news: string) => Promise<boolean>;
  tellRefused: (reason: string) => void;
}

const SHOWN_OPINIONS = 3;

/** What the user has read of each process before he opened its form; nothing after the page was loaded again. */
const readings = Visit.own(() => new Map<string, Reading>());

export function noteReading(process: string, known: Promise<ProcessView>, read: Reading['read']): void {
  readings.value.set(process, { known, read });
}

/** Whether the process still is as the user has read it, or he decides although he knows what has come since. */
export async function mayDecide(process: string, form: DecisionForm): Promise<boolean> {
  const reading = readings.value.get(process);
  if (!reading) return true;
  const [known, now] = await ui.busy(Promise.all([reading.known, reading.read().catch(toFailure)]));
  if (!now || now instanceof LoadFailure) {
    form.tellRefused(now?.message || UNREADABLE);
    return false;
  }
  // What is over can't be decided, and the service says why.
  const isSame = now.isFinished || write(now) === write(known);
  if (!isSame && !(await form.ask(describe(known, now)))) return false;
  reading.known = Promise.resolve(now);
  return true;
}

function toFailure(error: unknown): LoadFailure | null {
  if (error instanceof LoadFailure) return error;
  console.error(error);
  return null;
}

/** What is read of it. The addresses behind its links and buttons may be new with each answer. */
const write = ({ title, description, files, nodes }: ProcessView): string =>
  JSON.stringify([title, description.html.replace(/<[^>]*>/g, ' '), files.map(({ name }) => name), nodes]);

const opinionsOf = ({ nodes }: ProcessView): string[] =>
  nodes.flatMap(({ comments, signers }) => [
    ...comments.map(({ name, text }) => `${name}：${text}`),
    ...signers.filter((one) => one.opinion).map(({ name, opinion }) => `${name}：${opinion}`),
  ]);

function describe(known: ProcessView, now: ProcessView): string {
  const old = opinionsOf(known);
  const added = opinionsOf(now).filter((one) => !old.includes(one));
  return ['您打开之后，流程已有变动', ...added.slice(0, SHOWN_OPINIONS)].join('\n');
}
