import { Utility } from '../utility/utility';
import { CachePolicy } from './cache-policy';
import { WebStore } from './web-store';

export type StorageKind = 'local' | 'session' | 'auto';

interface Entry {
  value: string;
  policy: CachePolicy;
}

/** Absolute expiry, sliding expiry and last visit, then the value with whatever colons and line breaks it holds. */
const ENTRY = /^(-?\d+):(-?\d+):(\d+):([^]*)$/;

/** Texts in a store of the web view, each with its expiry. Keys are stored unchanged. */
export class Storage {
  protected readonly store: WebStore;

  /** The name says whose entries these are; it adds nothing to the keys. */
  constructor(kind: StorageKind = 'auto', _name?: string) {
    this.store = kind === 'session' ? WebStore.session : WebStore.local;
  }

  Set(key: string, value: string, policy: CachePolicy = CachePolicy.Empty): string {
    // When the store is full, an older value must not come back as if it were the new one.
    if (!this.write(key, value, policy)) this.Remove(key);
    return value;
  }

  /** Reading counts as a visit, so that a sliding entry lives on. */
  Get(key: string): string | null {
    return this.visit(key)?.value ?? null;
  }

  GetAndRemove(key: string): string | null {
    const entry = this.read(key);
    this.Remove(key);
    return entry?.value ?? null;
  }

  Contains(key: string): boolean {
    return this.read(key) !== null;
  }

  /** The stored value, or the one that the factory makes and that is stored from then on. */
  TrySet(key: string, factory: (key: string) => string | null, force = false, policy?: CachePolicy): string | null {
    const stored = force ? null : this.visit(key);
    if (stored) return stored.value;
    const value = factory(key);
    this.Set(key, value ?? 'null', policy);
    return value;
  }

  async TrySetAsync(
    key: string,
    factory: (key: string) => Promise<string | null>,
    force = false,
    policy?: CachePolicy,
  ): Promise<string | null> {
    const stored = force ? null : this.visit(key);
    if (stored) return stored.value;
    const value = await factory(key);
    this.Set(key, value ?? 'null', policy);
    return value;
  }

  Remove(key: string): void {
    this.store.remove(key);
  }

  /** Empties the whole store, also of what others keep in it. */
  Clear(): void {
    this.store.clear();
  }

  /** The live entry under the key, visited. */
  protected visit(key: string): Entry | null {
    const entry = this.read(key);
    if (entry) this.write(key, entry.value, entry.policy);
    return entry;
  }

  private read(key: string): Entry | null {
    const parts = ENTRY.exec(this.store.get(key) ?? '');
    if (!parts) return null;
    const [, absolute, sliding, lastVisit, value] = parts;
    const policy = new CachePolicy(absolute, sliding);
    policy.Active(lastVisit);
    return policy.Expired() ? null : { value, policy };
  }

  private write(key: string, value: string, policy: CachePolicy): boolean {
    policy.Visit();
    const header = [policy.AbsoluteExpired.getTime(), policy.SlidingExpired, policy.LastVisitDate.getTime()];
    return this.store.set(key, [...header, value].join(':'));
  }
}

/** A value with the stored text that it was read from. */
interface Held {
  text: string;
  value: unknown;
}

/** Values as JSON. Those that never expire are parsed once, and again only when somebody has changed the store. */
export class JsonStorage extends Storage {
  private readonly memory = new Map<string, Held>();

  SetData<T>(key: string, value: T, policy?: CachePolicy): T {
    this.Set(key, Utility.ToJson(value) ?? 'null', policy);
    return this.remember(key, value, policy);
  }

  GetData<T = unknown>(key: string): T | null {
    const held = this.find(key);
    if (held) return held.value as T;
    const entry = this.visit(key);
    return entry && this.remember(key, Utility.FromJson<T>(entry.value), entry.policy);
  }

  /** The kept value, or the factory's from then on. Zero, false and an empty text count as none. */
  TrySetData<T>(key: string, factory: (key: string) => T, force = false, policy?: CachePolicy): T | null {
    const held = force ? null : this.find(key);
    if (held) return held.value as T;
    let made: T | null = null;
    const text = this.TrySet(key, () => Utility.jsonToString((made = factory(key))), force, policy);
    return this.remember(key, made || Utility.FromJson<T>(text), policy);
  }

  async TrySetDataAsync<T>(
    key: string,
    factory: (key: string) => Promise<T>,
    force = false,
    policy?: CachePolicy,
  ): Promise<T | null> {
    const held = force ? null : this.find(key);
    if (held) return held.value as T;
    let made: T | null = null;
    const load = async () => Utility.jsonToString((made = await factory(key)));
    const text = await this.TrySetAsync(key, load, force, policy);
    return this.remember(key, made || Utility.FromJson<T>(text), policy);
  }

  RemoveData(key: string): void {
    this.memory.delete(key);
    this.Remove(key);
  }

  GetAndRemoveData<T = unknown>(key: string): T | null {
    const value = this.GetData<T>(key);
    this.RemoveData(key);
    return value;
  }

  /** A logout or another company empties the store behind our back. */
  private find(key: string): Held | null {
    const held = this.memory.get(key);
    return held && held.text === this.store.get(key) ? held : null;
  }

  private remember<T>(key: string, value: T, policy?: CachePolicy): T {
    const text = !policy || policy.isInfinite ? this.store.get(key) : null;
    if (text === null) this.memory.delete(key);
    else this.memory.set(key, { text, value });
    return value;
  }
}
