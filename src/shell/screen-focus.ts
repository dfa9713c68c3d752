import { Utility } from '../utility/utility';

const SCREENS = '.page-group';
const APP_NAME = document.title;

/**
 * Tells those who don't see the page, or walk through it with the keyboard, where they are: a new screen names the window
 * and takes the focus at its heading, a step back returns it to the row that was opened.
 */
export class ScreenFocus {
  private readonly places = new Map<string, WeakRef<Element>>();
  private readonly headingChange = new MutationObserver(() => this.nameWindow());
  private heading: HTMLElement | null = null;

  /** Notes what has the focus on the screen that is about to be left. */
  note(url: string): void {
    const focused = document.activeElement;
    if (focused?.closest(SCREENS)) this.places.set(url, new WeakRef(focused));
  }

  /** Asking for the focus lays the page out, which the first paint mustn't wait for. */
  show(url: string, isFirst: boolean, isBackStep: boolean): void {
    Utility.afterPaint(() => {
      this.headingChange.disconnect();
      this.heading = document.querySelector(`${SCREENS} h1`);
      if (this.heading)
        this.headingChange.observe(this.heading, { characterData: true, childList: true, subtree: true });
      this.nameWindow();
      // The tapped tab, a field that waits for its text, or a dialog has it already.
      if (isFirst || document.activeElement !== document.body) return;
      const place = isBackStep ? this.places.get(url)?.deref() : null;
      const target = place?.isConnected ? (place as HTMLElement) : this.heading;
      if (target && target.tabIndex < 0) target.tabIndex = -1;
      target?.focus({ preventScroll: true });
    });
  }

  private nameWindow(): void {
    document.title = this.heading?.textContent?.trim() || APP_NAME;
  }
}
