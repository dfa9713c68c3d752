import { type AfterRenderRef, afterNextRender, type Injector } from '@angular/core';

interface Position {
  top: number;
  /** What stood at the top of a scrolled area, and where. Rows out of sight have only a guessed height. */
  anchor: { element: WeakRef<Element>; top: number } | null;
}

/** Remembers how far each URL was scrolled: an element taken out of the page forgets it. */
export class ScrollMemory {
  private readonly pageScrollTop = new Map<string, Position>();
  private curPageScollTop: Position | null = null;
  private leftScroller: Element | null = null;
  private restoring: AfterRenderRef | null = null;

  constructor(private readonly injector: Injector) {}

  /** Reads the position of the screen that is about to be left. */
  navigationStartScrollRecord(): void {
    this.restoring?.destroy();
    const scroller = getPageScroller();
    this.leftScroller = scroller;
    this.curPageScollTop = scroller && {
      top: scroller.scrollTop,
      anchor: scroller.scrollTop > 0 ? findAnchor(scroller) : null,
    };
  }

  /** Stores the position read, and goes to the one of the screen now shown. */
  navigationEndScrollRecord(previousKey: string, key: string): void {
    if (!previousKey || !key) return;
    if (this.curPageScollTop) this.pageScrollTop.set(previousKey, this.curPageScollTop);
    const position = this.pageScrollTop.get(key);
    const { leftScroller } = this;
    this.leftScroller = null;
    // What has just come into the page stands at its beginning, and asking where would lay the page out once more.
    if (!position || (position.top === 0 && getPageScroller() !== leftScroller)) return;
    // Some kept screens come into the page with the next rendering. None of them may show its beginning first.
    this.restoring = afterNextRender(() => restore(position), { injector: this.injector });
  }
}

/** Only a page with a single scrolling area has a position worth remembering. */
function getPageScroller(): Element | null {
  const scrollers = document.getElementsByClassName('scrollcontent');
  return scrollers.length === 1 ? scrollers[0] : null;
}

/** The smallest element there is: between two rows the page shows only what holds all of them. */
function findAnchor(scroller: Element): Position['anchor'] {
  const { left, top, width } = scroller.getBoundingClientRect();
  const found = [1, 20].flatMap((offset) =>
    document
      .elementsFromPoint(left + width / 2, top + offset)
      .filter((one) => one !== scroller && scroller.contains(one)),
  );
  const [smallest] = found.sort((one, other) => one.clientHeight - other.clientHeight);
  return smallest ? { element: new WeakRef(smallest), top: smallest.getBoundingClientRect().top } : null;
}

function restore({ top, anchor }: Position): void {
  const scroller = getPageScroller();
  if (!scroller) return;
  scroller.scrollTop = top;
  const element = anchor?.element.deref();
  if (anchor && element?.isConnected) scroller.scrollTop += element.getBoundingClientRect().top - anchor.top;
}
