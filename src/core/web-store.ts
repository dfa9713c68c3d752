/** A store of the web view that may be missing, full or forbidden. It then forgets, but never throws. */
export class WebStore {
  static readonly local = new WebStore(() => localStorage);
  static readonly session = new WebStore(() => sessionStorage);

  constructor(private readonly open: () => Storage) {}

  get(key: string): string | null {
    return this.attempt((store) => store.getItem(key));
  }

  set(key: string, text: string): void {
    this.attempt((store) => store.setItem(key, text));
  }

  remove(key: string): void {
    this.attempt((store) => store.removeItem(key));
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
