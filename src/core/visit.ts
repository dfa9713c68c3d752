/**
 * A stretch of time to which answers belong. One that comes after its end is never handed on: whoever waited is gone. Who
 * stays waits with `outlive`, and hears of the end.
 */
export class Span {
  private readonly controller = new AbortController();

  /** For a request that has to be cut off with the span, because its answer alone would change something. */
  get signal(): AbortSignal {
    return this.controller.signal;
  }

  get isOver(): boolean {
    return this.signal.aborted;
  }

  /** Its answers wait, and nothing may be asked. */
  get isInterrupted(): boolean {
    return false;
  }

  end(): void {
    this.controller.abort();
  }

  keep<T>(work: Promise<T>): Promise<T> {
    return new Promise((resolve, reject) => {
      work.then(
        this.bind((value: T) => resolve(value)),
        this.bind((reason) => reject(reason)),
      );
    });
  }

  /** For whoever outlives the span: null once it is over, whatever becomes of the work. */
  outlive<T>(work: Promise<T>): Promise<T | null> {
    return new Promise((resolve, reject) => {
      const giveUp = () => resolve(null);
      if (this.isOver) return giveUp();
      this.signal.addEventListener('abort', giveUp, { once: true });
      work.then(resolve, reject).finally(() => this.signal.removeEventListener('abort', giveUp));
    });
  }

  /** The same as `keep` for a callback. */
  bind<Args extends unknown[]>(act: (...args: Args) => void): (...args: Args) => void {
    return (...args) => this.goOn(() => act(...args));
  }

  protected goOn(act: () => void): void {
    if (!this.isOver) act();
  }
}

/** For what the client itself asks, whoever is logged in: the rights of a company, the end of a login, versions, reports. */
export const ALWAYS = new Span();

/**
 * One user in one company, from the first tap to the last answer; a guest makes a visit, too. What begins in a visit ends
 * with it: nothing that was waiting for an answer then sends, asks or says anything under the next login.
 *
 * A login that ends by itself only interrupts the visit. Its requests and answers wait until the same user is back.
 */
export class Visit extends Span {
  private static present = new Visit();

  /** What the login screens ask. An interruption doesn't keep them waiting. */
  readonly door = new Span();
  private waiting: (() => void)[] | null = null;
  private readonly works = new Set<Promise<unknown>>();

  static get current(): Visit {
    return this.present;
  }

  /** Another user or another company. */
  static begin(): void {
    this.present.end();
    this.present = new Visit();
  }

  override end(): void {
    super.end();
    this.door.end();
  }

  override get isInterrupted(): boolean {
    return this.waiting !== null;
  }

  interrupt(): void {
    this.waiting ??= [];
  }

  resume(): void {
    const waiting = this.waiting ?? [];
    this.waiting = null;
    for (const act of waiting) act();
  }

  /** Something that the user has set going. Whoever wants to end the visit can wait for it. */
  async during<T>(work: Promise<T>): Promise<T> {
    this.works.add(work);
    try {
      return await work;
    } finally {
      this.works.delete(work);
    }
  }

  /** What waits for the next login isn't under way. */
  get isBusy(): boolean {
    return this.works.size > 0 && !this.isOver && !this.isInterrupted;
  }

  /** All these works have ended, with what they had to say and what they have begun in their turn, or the visit has. */
  async settled(): Promise<void> {
    while (this.isBusy) {
      await this.outlive(Promise.allSettled(this.works));
      await new Promise((resolve) => setTimeout(resolve));
    }
  }

  /** A value that every visit begins anew with. */
  static own<T>(begin: () => T): { value: T } {
    const values = new WeakMap<Visit, T>();
    return {
      get value(): T {
        if (!values.has(Visit.present)) values.set(Visit.present, begin());
        return values.get(Visit.present)!;
      },
      set value(value: T) {
        values.set(Visit.present, value);
      },
    };
  }

  protected override goOn(act: () => void): void {
    if (this.waiting) this.waiting.push(() => this.goOn(act));
    else super.goOn(act);
  }
}
