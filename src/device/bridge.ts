/** A browser window that the phone shell opens over the app. */
export interface InAppBrowser {
  addEventListener(type: string, listener: (event: { data?: unknown; url?: string }) => void): void;
  executeScript(details: { code: string }, done?: (values: unknown[]) => void): void;
  close(): void;
}
