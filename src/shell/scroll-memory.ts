const RESTORE_DELAY = 10;

/** Remembers how far each URL was scrolled: an element taken out of the page forgets it. */
export class ScrollMemory {
  private readonly positions = new Map<string, number>();
  private current: number | undefined;
  private restoring: ReturnType<typeof setTimeout> | undefined;

  /** Reads the position of the screen that is about to be left. */
  read(): void {
    clearTimeout(this.restoring);
    this.current = findScroller()?.scrollTop;
  }

  /** Stores the position read, and goes to the one of the screen now shown. */
  change(previousKey: string, key: string): void {
    if (!previousKey || !key) return;
    if (this.current !== undefined) this.positions.set(previousKey, this.current);
    const position = this.positions.get(key);
    if (position === undefined) return;
    const restore = () => findScroller()?.scrollTo({ top: position });
    // At once, so that a kept list never shows its beginning first; and again for one that renders its rows now.
    restore();
    this.restoring = setTimeout(restore, RESTORE_DELAY);
  }
}

/** Only a page with a single scrolling area has a position worth remembering. */
function findScroller(): Element | null {
  const scrollers = document.getElementsByClassName('scrollcontent');
  return scrollers.length === 1 ? scrollers[0] : null;
}
