/** A store of the web view that may be missing, full or forbidden. It then forgets, but never throws. */
export class WebStore {
  static readonly local = new WebStore(() => localStorage);
  static readonly session = new WebStore(() => sessionStorage);

  constructor(private readonly open: () => Storage) {}

  get(key: string): string | null {
    return this.attempt((store) => store.getItem(key));
  }

  /** False when the text could not be stored. */
  set(key: string, text: string): boolean {
    return this.attempt((store) => (store.setItem(key, text), true)) ?? false;
  }

  remove(key: string): void {
    this.attempt((store) => store.removeItem(key));
  }

  /** Empties the whole store, whoever wrote into it. */
  clear(): void {
    this.attempt((store) => store.clear());
  }

  private attempt<T>(task: (store: Storage) => T): T | null {
    try {
      return task(this.open());
    } catch (error) {
      console.error('[storage]', error);
      return null;
    }
  }
}
