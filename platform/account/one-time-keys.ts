import { randomBytes } from 'node:crypto';

/** Things that can be claimed once and for a few minutes: login addresses, captchas, sign-in codes. */
export class OneTimeKeys<T> {
  private readonly held = new Map<string, { value: T; until: number }>();

  constructor(private readonly minutes = 5) {}

  issue(value: T): string {
    const key = randomBytes(12).toString('hex');
    this.held.set(key, { value, until: Date.now() + this.minutes * 60_000 });
    return key;
  }

  look(key = ''): T | null {
    const entry = this.held.get(key);
    return entry && entry.until > Date.now() ? entry.value : null;
  }

  claim(key = ''): T | null {
    const value = this.look(key);
    this.held.delete(key);
    return value;
  }
}
