/** The page object of the older screens. Making it writes every uncaught error of the page to the console. */
export class Page {
  static readonly Instance = new Page();

  private constructor() {
    const log = (...details: unknown[]) => console.error('catch window.onerror::::', ...details);
    window.addEventListener('error', ({ message, filename, lineno, colno, error }) =>
      log(message, filename, lineno, colno, error),
    );
    window.addEventListener('unhandledrejection', log);
  }

  /** The older screens call it before their requests. Their busy indicator has gone. */
  showWaiting(_text?: string): void {}
}
