import { Injectable } from '@angular/core';
import { PathLocationStrategy } from '@angular/common';

/** What the client keeps in the browser's history entries. A reload brings it back. */
interface EntryState {
  /** Counts the client's entries from below. */
  entry: number;
  /** Where the shown screen leads back to. */
  wayBack: unknown[];
}

/** Enough for a few presses that arrive while the page is busy. */
const SPARE_ENTRIES = 3;
const TOUCHES = ['touchend', 'click', 'keydown'];
const LONGEST_CLIMB = 500;
const MOST_CLIMBS = 6;

/**
 * Hears the browser's back button without being moved by it. The client lives in one history entry; below it lie a few
 * that only feel a press: the page then stands one lower, climbs up again, and says that back was pressed.
 *
 * A browser's own button skips entries that a page has added without a touch of the user. So they are added at his
 * first touch, and none is added later, whatever screen or popup opens.
 */
export class BackPress {
  static readonly Instance = new BackPress();

  /** Inside another page every entry would cost that page's user a press. */
  private readonly isFramed = window.parent !== window;
  private onPress: () => void = () => {};
  private top = 0;
  private at = 0;
  private presses = 0;
  private climbs = 0;
  private climbTimer: ReturnType<typeof setTimeout> | undefined;
  private wayBack: unknown[] = [];
  private writtenWayBack = '';
  private isReady = false;
  /** What is to be written into the client's entry once the page stands on it again. */
  private writes: (() => void)[] = [];

  /** Answers the way back that the page had before a reload. */
  init(onPress: () => void): unknown[] {
    this.onPress = onPress;
    const state = readEntry(history.state);
    this.top = this.at = state?.entry ?? 0;
    this.wayBack = state?.wayBack ?? [];
    return this.wayBack;
  }

  /** Changes the entry that the client lives in, and never one below it. */
  write(change: () => void): void {
    if (this.at === this.top) change();
    else this.writes.push(change);
  }

  /** What the entry of the shown screen has to hold beside the router's own. */
  addTo(state: unknown): object {
    const entry: EntryState = { entry: this.top, wayBack: this.wayBack };
    this.writtenWayBack = JSON.stringify(this.wayBack);
    return { ...(typeof state === 'object' ? state : null), ...entry };
  }

  /** Called for every new screen. The first one brings the first entry below it, a touch the others. */
  onScreenShown(wayBack: unknown[]): void {
    this.wayBack = wayBack;
    this.write(() => {
      // Mostly the router has just written the same with the address, and each write costs a phone milliseconds.
      if (JSON.stringify(wayBack) !== this.writtenWayBack) history.replaceState(this.addTo(history.state), '');
    });
    if (this.isFramed || this.isReady) return;
    this.isReady = true;
    if (this.top === 0) this.addEntry();
    for (const type of TOUCHES) addEventListener(type, this.onTouch, true);
  }

  /** Takes every history pop. False for an entry that isn't the client's: the router then follows its address. */
  onPop(state: unknown): boolean {
    // Whoever has written another state over ours is still up there.
    const entry = readEntry(state)?.entry ?? (this.at < this.top ? this.top : null);
    if (entry === null) return false;
    if (entry < this.top) {
      this.presses += Math.max(this.at - entry, 0);
      this.at = entry;
      this.climbs = 0;
      this.climb();
    } else {
      // Somebody else's entry lay on top.
      if (this.at === this.top) this.presses = 1;
      this.arrive(entry);
    }
    return true;
  }

  /** Leaves for the page that was open before the client. Nothing happens when there was none. */
  leavePage(): void {
    history.go(-this.top - 1);
  }

  private readonly onTouch = (): void => {
    for (const type of TOUCHES) removeEventListener(type, this.onTouch, true);
    this.write(() => {
      while (this.top < SPARE_ENTRIES) this.addEntry();
    });
  };

  private climb(): void {
    clearTimeout(this.climbTimer);
    if (this.climbs++ < MOST_CLIMBS) {
      history.go(this.top - this.at);
      // A press that comes meanwhile can cancel it.
      this.climbTimer = setTimeout(() => this.climb(), LONGEST_CLIMB);
    } else {
      this.top = this.at;
      this.addEntry();
      this.arrive(this.top);
    }
  }

  private arrive(entry: number): void {
    clearTimeout(this.climbTimer);
    this.top = this.at = entry;
    for (const change of this.writes.splice(0)) change();
    const { presses } = this;
    this.presses = 0;
    for (let count = 0; count < presses; count++) this.onPress();
  }

  /** Queries and fragments can hold what logs somebody in, and an entry below can't be cleaned later. */
  private addEntry(): void {
    const { href, pathname } = location;
    const state = history.state;
    history.replaceState({ entry: this.top }, '', pathname.replace(/;.*/, ''));
    this.at = ++this.top;
    history.pushState(this.addTo(state), '', href);
  }
}

/** Lets the router change the address, but never add a history entry. */
@Injectable()
export class OneEntryLocationStrategy extends PathLocationStrategy {
  override pushState(state: unknown, title: string, url: string, queryParams: string): void {
    this.replaceState(state, title, url, queryParams);
  }

  override replaceState(state: unknown, title: string, url: string, queryParams: string): void {
    BackPress.Instance.write(() => super.replaceState(BackPress.Instance.addTo(state), title, url, queryParams));
  }
}

function readEntry(state: unknown): EntryState | null {
  return typeof state === 'object' && state !== null && 'entry' in state ? (state as EntryState) : null;
}
