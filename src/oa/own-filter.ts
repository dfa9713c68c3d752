import { RemoteContext } from '../core/remote-context';
import type { OAQueryFilter } from './process.types';

/** What a user has changed in the filter of the lists. The next user or company begins without it. */
export class OwnFilter {
  private owner = '';
  private changes: Partial<OAQueryFilter> = {};

  constructor(private readonly begin: () => Partial<OAQueryFilter> = () => ({})) {}

  get(): Partial<OAQueryFilter> {
    const { loginMark } = RemoteContext.Instance;
    if (this.owner !== loginMark) this.changes = this.begin();
    this.owner = loginMark;
    return this.changes;
  }

  change(changes: Partial<OAQueryFilter>): void {
    this.changes = { ...this.get(), ...changes };
  }
}
