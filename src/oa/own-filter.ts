import { Visit } from '../core/visit';
import type { OAQueryFilter } from './process.types';

/** What a user has changed in the filter of the lists. The next user or company begins without it. */
export class OwnFilter {
  private readonly changes;

  constructor(begin: () => Partial<OAQueryFilter> = () => ({})) {
    this.changes = Visit.own(begin);
  }

  get(): Partial<OAQueryFilter> {
    return this.changes.value;
  }

  change(changes: Partial<OAQueryFilter>): void {
    this.changes.value = { ...this.get(), ...changes };
  }
}
