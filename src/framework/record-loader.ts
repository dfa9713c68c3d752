import { signal } from '@angular/core';
import { type ApiReply, type ErpReply, isFailedReply } from '../core/response';

export const UNREADABLE = '未能正确获取数据';
const NEWS = '单据已有变动，请核对后重新操作';

/** Ends a load with a reason that the user may read. */
export class LoadFailure extends Error {}

/** The services know no such record any more. */
export class NoRecord extends LoadFailure {
  constructor() {
    super('单据不存在，可能已被删除');
  }
}

/** What a reply holds. A failed one ends the load with its reason, so that it is never taken for an empty record. */
export function dataOf<T>(reply: ErpReply<T> | ApiReply<T> | null): T {
  if (typeof reply !== 'object' || isFailedReply(reply)) throw new LoadFailure(reply?.message);
  return reply!.data as T;
}

/** The rows of a reply; a failed one ends the load. */
export function rowsOf<Row>(reply: ErpReply<{ rows: Row[] }> | null): Row[] {
  return dataOf(reply).rows;
}

/** The one row that was asked for. None ends the load, as a failed reply does. */
export function rowOf<Row>(reply: ErpReply<{ rows: Row[] }> | null): Row {
  const [row] = rowsOf(reply);
  if (!row) throw new NoRecord();
  return row;
}

/**
 * Something that is loaded as a whole, and knows whether it loads, is there, or could not be read:
 *
 *     readonly lorries = new RecordLoader(() => this.provider.getListData());
 *
 * `read` answers null, or throws, when there is no answer. What is there stays until a newer answer has come.
 */
export class RecordLoader<T> {
  private readonly loaded = signal<T | null>(null);
  private readonly loading = signal(false);
  private readonly reason = signal('');
  readonly record = this.loaded.asReadonly();
  readonly isLoading = this.loading.asReadonly();
  /** Why the last load brought nothing; the empty text when it did. */
  readonly failure = this.reason.asReadonly();

  /** A newer load makes the older ones void. */
  private run = 0;
  private isOver = false;
  private readonly companions: RecordLoader<unknown>[] = [];

  constructor(private readonly read: (isRefresh: boolean) => Promise<T | null>) {}

  /** Whether its answer is there now. */
  async load(isRefresh = true): Promise<boolean> {
    if (this.isOver) return false;
    const run = ++this.run;
    this.loading.set(true);
    const answer = await this.ask(isRefresh);
    if (run !== this.run) return false;
    this.loading.set(false);
    this.reason.set(answer instanceof LoadFailure ? answer.message || UNREADABLE : '');
    if (answer instanceof LoadFailure) return false;
    this.take(answer, isRefresh);
    return true;
  }

  /**
   * Asked before something is done with the record: the empty text when it still is as it was read last. A newer one is
   * taken, and the answer tells its reader to decide anew. It serves also what goes on once the screen is gone.
   */
  async findNews(): Promise<string> {
    const known = JSON.stringify(this.loaded());
    const answer = await this.ask(true);
    if (answer instanceof LoadFailure) return answer.message || UNREADABLE;
    if (JSON.stringify(answer) === known) return '';
    if (!this.isOver) this.take(answer, true);
    return NEWS;
  }

  private take(answer: T, isRefresh: boolean): void {
    // Whatever else is on its way was asked for earlier.
    this.run += 1;
    this.loading.set(false);
    this.loaded.set(answer);
    for (const companion of this.companions) void companion.load(isRefresh);
  }

  /** After a change that makes the old answer wrong: it isn't shown any more, also when the new one fails. */
  loadAnew(): Promise<boolean> {
    this.loaded.set(null);
    return this.load();
  }

  /**
   * What goes with the record but may come later, or not at all: lorries, a number of files, a telephone number. It is
   * read after each load of the record, and alone by its own `load`.
   */
  alongside<Part>(read: (record: T, isRefresh: boolean) => Promise<Part | null>): RecordLoader<Part> {
    const companion = new RecordLoader<Part>(async (isRefresh) => read(this.loaded()!, isRefresh));
    this.companions.push(companion);
    return companion;
  }

  /** The record is gone, or its screen: nothing is asked or taken any more. */
  end(): void {
    this.isOver = true;
    this.run += 1;
    for (const companion of this.companions) companion.end();
  }

  private async ask(isRefresh: boolean): Promise<T | LoadFailure> {
    try {
      return (await this.read(isRefresh)) ?? new LoadFailure();
    } catch (error) {
      if (error instanceof LoadFailure) return error;
      console.error(error);
      return new LoadFailure();
    }
  }
}
