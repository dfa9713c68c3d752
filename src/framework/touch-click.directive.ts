import { type AfterViewInit, DestroyRef, Directive, ElementRef, inject, input, output } from '@angular/core';
import { hasMovedAway, stopsScroll } from './ui/touches';

/** The browser's own click comes this long after the finger has left, at the latest. */
const LATE_CLICK = 700;
const NATIVE_CONTROLS = 'a, button, input, label, select, textarea, summary';
const KEPT_DEFAULTS: unknown[] = ['false', '0', 0, ''];

/** The innermost of several nested elements takes the tap. */
const claimed = new WeakSet<Event>();

/** The taps in their quiet time, by the timers that end it. */
const taken = new Map<number, () => void>();

/** What was tapped comes before whatever the user does next: a step back would take it away undone. False for nothing. */
export function finishTaps(): boolean {
  const taps = [...taken.values()];
  for (const finish of taps) finish();
  return taps.length > 0;
}

/**
 * Turns a tap into the element's click, once for a burst of taps, and never a scroll that begins on the element, nor the
 * touch that stops one. The touch's own default is cancelled at its end, so that no second click follows.
 *
 * For the keyboard and screen readers the element is a button. Where it holds buttons of its own, as a card does, its
 * ".card-title" is the button instead.
 */
@Directive({ selector: '[touchclick]' })
export class TouchClickDirective implements AfterViewInit {
  /** "false" leaves the element to its own clicks. */
  readonly touchclick = input<string>();
  /** Quiet time in ms after the last touch start before the click. */
  readonly debounceTime = input(300);
  /** "false", "0", 0 or the empty text keep the touch's default. */
  readonly preventDefault = input<string | number | boolean>();
  /** The touch start, which tells where the finger was; a mouse or a key gives the browser's own click. */
  // eslint-disable-next-line @angular-eslint/no-output-native -- feeds the (click) binding that screens write anyway
  readonly click = output<MouseEvent | TouchEvent>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private start: TouchEvent | null = null;
  private timer = 0;
  private nativeClickUntil = 0;

  constructor() {
    const { host } = this;
    host.addEventListener('click', (event) => {
      if (claimed.has(event)) event.stopImmediatePropagation();
      claimed.add(event);
    });
    if (!('ontouchstart' in window)) return;
    host.addEventListener('touchstart', this.onTouchStart, { passive: true });
    host.addEventListener('touchmove', this.onTouchMove, { passive: true });
    host.addEventListener('touchend', this.onTouchEnd);
    host.addEventListener('touchcancel', this.drop);
    host.addEventListener('click', this.onNativeClick, { capture: true });
    inject(DestroyRef).onDestroy(() => this.takeBack());
  }

  ngAfterViewInit(): void {
    if (!this.host.matches(NATIVE_CONTROLS)) this.makeButton();
  }

  private readonly onTouchStart = (event: TouchEvent): void => {
    if (this.touchclick() === 'false' || this.host.matches(':disabled') || claimed.has(event)) return;
    if (this.isOnInnerControl(event)) return;
    claimed.add(event);
    this.nativeClickUntil = 0;
    if (stopsScroll(event, this.host)) {
      this.nativeClickUntil = Date.now() + LATE_CLICK;
      return;
    }
    this.takeBack();
    this.start = event;
  };

  private readonly onTouchMove = (event: TouchEvent): void => {
    if (this.start && hasMovedAway(this.start, event)) this.drop();
  };

  private readonly onTouchEnd = (event: TouchEvent): void => {
    // A busy page may hear of a quick swipe only when the finger has left.
    this.onTouchMove(event);
    const { start } = this;
    if (!start) return;
    this.drop();
    if (this.isDefaultKept(event)) this.nativeClickUntil = Date.now() + LATE_CLICK;
    else if (event.cancelable) event.preventDefault();
    this.leaveField(event);
    const quietTime = start.timeStamp + this.debounceTime() - event.timeStamp;
    const finish = () => {
      this.takeBack();
      this.click.emit(start);
    };
    this.timer = window.setTimeout(finish, Math.max(quietTime, 0));
    taken.set(this.timer, finish);
  };

  private takeBack(): void {
    clearTimeout(this.timer);
    taken.delete(this.timer);
  }

  private readonly drop = (): void => {
    this.start = null;
  };

  private readonly onNativeClick = (event: MouseEvent): void => {
    if (Date.now() < this.nativeClickUntil) event.stopImmediatePropagation();
    this.nativeClickUntil = 0;
  };

  private isDefaultKept({ target }: TouchEvent): boolean {
    const isButton = target instanceof Element && (target.getAttribute('class') ?? '').includes('button');
    return isButton || KEPT_DEFAULTS.includes(this.preventDefault());
  }

  /** A field or link inside the element keeps the browser's own behaviour. */
  private isOnInnerControl({ target }: TouchEvent): boolean {
    const control = target instanceof Element ? target.closest(NATIVE_CONTROLS) : null;
    return control !== null && control !== this.host && this.host.contains(control);
  }

  /** The cancelled touch would leave the focus in a field, and its last text unreported. */
  private leaveField({ target }: TouchEvent): void {
    const { activeElement } = document;
    const isField = activeElement instanceof HTMLElement && activeElement.matches('input, textarea, select');
    if (isField && activeElement !== target) activeElement.blur();
  }

  private makeButton(): void {
    const { host } = this;
    const title = host.querySelector<HTMLElement>('.card-title');
    const button = title ?? host;
    if (title) host.removeAttribute('tabindex');
    if (!button.hasAttribute('role') && (title || !host.querySelector(NATIVE_CONTROLS))) {
      button.setAttribute('role', 'button');
      button.tabIndex = 0;
    }
    button.addEventListener('keydown', (event) => {
      if (event.target !== button || (event.key !== 'Enter' && event.key !== ' ')) return;
      event.preventDefault();
      host.click();
    });
  }
}
