import { type DetachedRouteHandle, destroyDetachedRouteHandle } from '@angular/router';
import { Visit } from '../core/visit';
import { StringUtil } from '../utility/string-util';
import type { BackRule } from './back-rules';
import type { FormLife } from './form-life';

/** A screen to which a step back leads. */
export interface GobackData {
  key: string;
  url: string;
}

/** A screen that the user has been on: kept as he left it, and with what he has written there. */
interface Stop {
  readonly screens: Map<string, DetachedRouteHandle>;
  form: FormLife | null;
}

/** What leads to the next screen: a tap, a tap on a screen that has said where back leads, or a step back. */
type Move = { by: 'tap' | 'word' } | { by: 'back'; to: GobackData | undefined } | { by: 'return'; url: string };

const TAP: Move = { by: 'tap' };

/** Here nobody has begun anything that he would want to go on with. */
export const LOGIN_SCREENS = /^\/?(?:$|\?|entry|autologin|login(?!suc)|register)/;

/**
 * The screens of one visit: where back leads, which of them are kept, and what is written on them. Everything that keeps,
 * drops, warns or goes back asks here; nothing here knows the router or the page.
 */
export class Road {
  private static readonly own = Visit.own(() => new Road());
  /** What back does on a screen. */
  static findRule: (url: string) => BackRule | undefined = () => undefined;

  /** The next step last. */
  wayBack: GobackData[] = [];
  /** The screen shown was reached by a step back, and not opened. */
  isBackStep = false;
  private readonly stops = new Map<string, Stop>();
  private unkept: string | null = null;
  private move: Move = TAP;
  /** Where the user was when his login ended, and his way back from there. */
  private interrupted: { url: string; wayBack: GobackData[] } | null = null;

  static get current(): Road {
    return this.own.value;
  }

  // ---- the way back -------------------------------------------------------------------------------------------------

  /** A step back has been taken, and the next screen isn't there yet. */
  get isLeaving(): boolean {
    return this.move.by === 'back';
  }

  /** The shown screen says where the next one leads back to. */
  remember(url: string, key = StringUtil.random()): GobackData | null {
    if (!this.isLeaving) this.move = { by: 'word' };
    if (this.wayBack.at(-1)?.url === url) return null;
    const entry = { key, url };
    this.wayBack.push(entry);
    return entry;
  }

  /** A screen goes back by itself: it takes the entry out and opens its address. */
  forget(key: string): void {
    const index = this.wayBack.map((entry) => entry.key).lastIndexOf(key);
    if (index >= 0) this.move = { by: 'return', url: this.wayBack.splice(index, 1)[0].url };
  }

  stepBack(): void {
    this.move = { by: 'back', to: this.wayBack.pop() };
  }

  /** What this screen has opened was never shown. */
  clearAhead(here: string): void {
    while (this.wayBack.at(-1)?.url === here) this.wayBack.pop();
  }

  /** The screen that was to be left is still there. True after a step back. */
  stay(): boolean {
    const { move } = this;
    if (move.by !== 'back') return false;
    if (move.to) this.wayBack.push(move.to);
    this.move = TAP;
    return true;
  }

  /** Details and empty forms open fresh, also when they were left by another way than back. */
  setOut(url: string): void {
    const isOnWayBack = this.isLeaving || url === this.interrupted?.url || this.wayBack.some((one) => one.url === url);
    if (!isOnWayBack && this.opensFresh(url)) this.drop((kept) => kept === url);
  }

  /** `isReplacing`: the new screen takes the place of the last one. */
  arrive(url: string, previous: string, { key, goBackUrl }: BackRule, isReplacing = false): void {
    const { move, interrupted } = this;
    const isBack = move.by === 'back' || (move.by === 'return' && move.url === url);
    const isNext = this.wayBack.at(-1)?.url === url;
    this.isBackStep = isBack || (move.by !== 'word' && isNext);
    this.move = TAP;
    this.stops.get(url)?.form?.see();
    if (interrupted && !LOGIN_SCREENS.test(url)) {
      this.interrupted = null;
      if (url === interrupted.url) {
        this.wayBack = interrupted.wayBack;
        return;
      }
    }
    if (url === previous) return;
    // A form stands on the road once, however often its user comes back to it.
    if (move.by === 'word' && this.formAt(url)) this.wayBack = this.wayBack.filter((entry) => entry.url !== url);
    if (key === 'root') this.reachTab(url, previous, isBack, isNext);
    else if (!isBack && move.by !== 'word') this.open(url, previous, goBackUrl, isReplacing);
  }

  /**
   * From a root screen there is no way back to the details before it, but to the form from which a notification has led the
   * user away.
   */
  private reachTab(url: string, previous: string, isBack: boolean, isNext: boolean): void {
    const isStepBack = isBack || isNext;
    if (!isStepBack) this.wayBack.push({ key: StringUtil.random(), url: previous });
    else if (!isBack) this.wayBack.pop();
    const isFromTab = !isStepBack && Road.findRule(previous)?.key === 'root';
    const forms = this.wayBack.map((entry) => this.isFormWaiting(entry.url));
    this.wayBack = this.interrupted || isFromTab ? [] : this.wayBack.slice(0, forms.lastIndexOf(true) + 1);
    if (!this.interrupted) this.drop((kept) => this.opensFresh(kept));
  }

  /** For screens that were opened without a word about the way back. */
  private open(url: string, previous: string, goBackUrl: string | undefined, isReplacing: boolean): void {
    // Opening a screen that back would lead to is a way back, as after a bill that was changed.
    const index = this.wayBack.map((entry) => entry.url).lastIndexOf(url);
    if (index >= 0) {
      this.wayBack = this.wayBack.slice(0, index);
      return;
    }
    // A screen that isn't kept has been finished with.
    const opener = goBackUrl ?? (this.isKept(previous) ? previous : null);
    if (previous && !isReplacing && opener) this.wayBack.push({ key: StringUtil.random(), url: opener });
  }

  // ---- a login that has ended ---------------------------------------------------------------------------------------

  /** The login screens come in between: what is kept and the way back wait until the user is there again. */
  interrupt(url: string): void {
    this.interrupted ??= { url, wayBack: [...this.wayBack] };
  }

  /** Where the user was. */
  get interruptedAt(): string | null {
    return this.interrupted?.url ?? null;
  }

  // ---- kept screens -------------------------------------------------------------------------------------------------

  /** The router puts a screen aside that is left. `key` tells a home frame from its tab. */
  keep(url: string, key: string, screen: DetachedRouteHandle): void {
    this.drop((_url, kept) => kept === key);
    if (this.unkept === key || this.unkept === toUrlKey(url)) {
      this.unkept = null;
      destroyDetachedRouteHandle(screen);
    } else {
      this.stopAt(url).screens.set(key, screen);
    }
  }

  /** The screen that is left next under this key, or under the key of its URL, opens fresh next time. */
  keepNot(key: string | null): void {
    this.unkept = key;
  }

  /** Shown again. */
  release(key: string): void {
    for (const { screens } of this.stops.values()) screens.delete(key);
  }

  find(key: string): DetachedRouteHandle | null {
    for (const { screens } of this.stops.values()) if (screens.has(key)) return screens.get(key)!;
    return null;
  }

  isKept(url: string): boolean {
    return (this.stops.get(url)?.screens.size ?? 0) > 0;
  }

  /** A screen nobody can return to must not go on hearing missions and running timers. */
  drop(isMeant: (url: string, key: string) => boolean): void {
    for (const [url, { screens }] of [...this.stops]) {
      for (const [key, screen] of [...screens]) {
        if (!isMeant(url, key)) continue;
        screens.delete(key);
        destroyDetachedRouteHandle(screen);
      }
      if (screens.size === 0 && !this.formAt(url)) this.stops.delete(url);
    }
  }

  private opensFresh(url: string): boolean {
    return Road.findRule(url)?.key === 'goback-removesnaps' && !this.isFormWaiting(url);
  }

  // ---- forms --------------------------------------------------------------------------------------------------------

  /** Until the screen is gone. */
  write(url: string, form: FormLife): () => void {
    const stop = this.stopAt(url);
    stop.form = form;
    return () => {
      if (stop.form === form) stop.form = null;
      if (!stop.form && stop.screens.size === 0) this.stops.delete(url);
    };
  }

  formAt(url: string): FormLife | null {
    return this.stops.get(url)?.form ?? null;
  }

  /** A step back ends a screen and what is written there, unless that is on its way. */
  end(urlKey: string): boolean {
    if ([...this.stops].some(([url, { form }]) => toUrlKey(url) === urlKey && form?.outlivesBack)) return false;
    this.drop((url) => toUrlKey(url) === urlKey);
    this.keepNot(urlKey);
    return true;
  }

  /** A form is kept there that only a save or the user's own way back may end. */
  isFormWaiting(url: string): boolean {
    return this.isKept(url) && this.formAt(url)?.isBegun === true;
  }

  get isAnythingBegun(): boolean {
    return [...this.stops.values()].some(({ form }) => form?.isBegun);
  }

  private stopAt(url: string): Stop {
    const stop = this.stops.get(url) ?? { screens: new Map(), form: null };
    this.stops.set(url, stop);
    return stop;
  }
}

export function toUrlKey(url: string): string {
  return url.replace(/[/():]/g, '_');
}
