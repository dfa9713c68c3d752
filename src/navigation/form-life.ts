import { computed, signal } from '@angular/core';
import { Visit } from '../core/visit';
import { Utility } from '../utility/utility';

type Phase = 'open' | 'sending' | 'uncertain' | 'done';
/** What has become of something that was sent. */
export type Sent = 'done' | 'refused' | 'lost';

const PHASES: Record<Sent, Phase> = { done: 'done', refused: 'open', lost: 'uncertain' };

/**
 * The life of what somebody writes on one screen, from his first touch to the last answer. It is begun when it differs
 * from what the user found, and it ends with a save or when he gives it up himself.
 */
export class FormLife {
  private readonly phase = signal<Phase>('open');
  /** From the tap on the button until there is an answer. What the form holds can't be changed then. */
  readonly isSending = computed(() => this.phase() === 'sending');
  readonly isDone = computed(() => this.phase() === 'done');
  /** Also after a success: a second tap, while the next screen still loads, would send it once more. */
  readonly isClosed = computed(() => this.isSending() || this.isDone());
  /** An answer was lost, and nothing has been done since: what was sent may be done already. */
  isPerhapsDone = false;
  private found: string | null = null;
  private pulled: string | null = null;

  /** `take` gives all that the form holds. */
  constructor(private readonly take: () => unknown) {}

  /** Just before the user does something. */
  touch(): void {
    this.found ??= this.write();
  }

  /** What stands there now is what its user finds. Who is in a field already may paste or dictate without a new touch. */
  find(): void {
    if (this.found !== null) this.found = this.write();
  }

  /** The form goes on after a save, or with what is stored: that is what its user finds. */
  goOn(): void {
    this.phase.set('open');
    this.find();
  }

  /** What the client itself fills in is nothing that its user would miss. */
  fill(act: () => void): void {
    const { isBegun } = this;
    act();
    if (!isBegun) this.find();
  }

  get isBegun(): boolean {
    if (this.phase() !== 'open') return this.phase() !== 'done';
    return this.found !== null && this.found !== this.write();
  }

  /** A pull has read all anew. What it has left standing, the next one leaves, too. */
  notePull(): void {
    this.pulled = this.write();
  }

  /** Before something else takes the place of what was written. */
  async mayGiveUp(word: string): Promise<boolean> {
    return !this.isBegun || this.pulled === this.write() || Utility.confirm(`${word}会放弃未保存的修改，确定吗？`);
  }

  /** A step back doesn't end what is on its way, nor what its user may only want to look for in a list. */
  get outlivesBack(): boolean {
    return this.phase() === 'sending' || this.phase() === 'uncertain';
  }

  /** The user has it before him again. */
  see(): void {
    if (this.phase() === 'uncertain') this.phase.set('open');
  }

  /** The form waits for the answer, and so does whoever wants to end the visit. */
  async send(work: () => Promise<Sent>): Promise<Sent> {
    this.phase.set('sending');
    let end: Sent = 'refused';
    try {
      end = await Visit.current.during(work());
    } finally {
      if (end !== 'refused') this.isPerhapsDone = end === 'lost';
      this.phase.set(PHASES[end]);
    }
    return end;
  }

  private write(): string {
    return JSON.stringify(this.take()) ?? '';
  }
}
