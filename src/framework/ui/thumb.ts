import { stopsScroll } from './touches';

/** What has come up less than this long ago, in ms, can't have been seen: the finger was on its way already. */
const NOTICING_TIME = 600;
/** A question has to be read as well. */
const READING_TIME = 1000;
/** The second tap of an impatient thumb falls this close to the first one. */
const SPREAD = 32;
const GLANCE = 100;
/** What a tap leads to may come as late as this. */
const LONGEST_ANSWER = 30_000;
const CONTROLS = 'a, button, input, select, textarea, label, summary, [role=button], [touchclick], [data-known-as]';

interface Place {
  x: number;
  y: number;
}

/**
 * A control is known by its element, or by the name that `data-known-as` gives it: the way back is the same on each screen,
 * although every screen draws its own, and a button that takes one item after the other is another one for each.
 */
type Control = Element | string | null;

/**
 * Knows what has come up under the finger since its last tap there. That takes no tap for about half a second, a question
 * for one: an impatient second tap was meant for what stood there before. The same control is never held up, nor is what
 * the user has scrolled to by himself, nor a text field, where a tap does no harm. Nobody has to tell it what opens, closes
 * or moves: it looks at the place.
 *
 * The enter key is treated alike: it presses nothing that has got the focus since it was pressed last.
 */
export class Thumb {
  private tap: (Place & { target: Element; control: Control }) | null = null;
  /** What stands there now, and since when. */
  private seen: Control = null;
  private seenAt = 0;
  private glances: ReturnType<typeof setInterval> | undefined;
  private isEarly = false;
  private entered: Element | null = null;
  private focusedAt = 0;

  /** Before everybody else who hears of touches, clicks and keys in the page. */
  listen(page: EventTarget = window): void {
    const on = <Type extends keyof WindowEventMap>(type: Type, hear: (event: WindowEventMap[Type]) => void) =>
      page.addEventListener(type, hear as EventListener, {
        capture: true,
        // Nobody who scrolls has to wait for an answer.
        passive: type === 'touchstart' || type === 'wheel',
      });
    on('pointerdown', (event) => this.onPress(event));
    on('touchstart', (event) => this.isEarly && event.stopImmediatePropagation());
    for (const type of ['touchend', 'mousedown', 'mouseup'] as const)
      on(type, (event) => this.isEarly && refuse(event));
    on('click', (event) => this.onClick(event));
    // A scroll ends the touch for the page, a pull only moves it.
    for (const type of ['pointercancel', 'wheel'] as const) on(type, () => this.forget());
    on('pointerup', (event) => this.isNear(event) || this.forget());
    on('keydown', (event) => this.onKey(event));
    on('focusin', () => (this.focusedAt = performance.now()));
  }

  /** Notes what stands at the place now, and answers how long, in ms, that takes no tap yet. */
  lookHowLong({ x, y }: Place, target = document.elementFromPoint(x, y), now = performance.now()): number {
    if (!this.tap || !this.isNear({ x, y })) return 0;
    this.look();
    const { control, target: tapped } = this.tap;
    if (this.seen === control || toControl(target) === control || isTextField(target)) return 0;
    // That a button would do the next thing now, nobody sees.
    return Math.max(this.seenAt + (target === tapped ? READING_TIME : timeFor(target)) - now, 0);
  }

  /** The same for the enter key, pressed on what has the focus. */
  timeToEnter(target = document.activeElement, now = performance.now()): number {
    // Where the key only leads on to the next field, it decides nothing.
    if (!this.entered || target === this.entered || target?.matches('[enterkeyhint=next]')) return 0;
    return Math.max(this.focusedAt + timeFor(target) - now, 0);
  }

  private onPress(event: PointerEvent): void {
    this.entered = null;
    if (!event.isPrimary) return;
    const target = event.target as Element;
    // A busy page hears of it late.
    this.isEarly = this.lookHowLong(event, target, event.timeStamp) > 0;
    if (this.isEarly) return refuse(event);
    // The list may glide on for a moment after that.
    if (stopsScroll(event, target)) return this.forget();
    const { x, y } = event;
    this.tap = { x, y, target, control: toControl(target) };
    this.seen = this.tap.control;
    clearInterval(this.glances);
    const end = performance.now() + LONGEST_ANSWER;
    this.glances = setInterval(() => (performance.now() < end ? this.look() : this.forget()), GLANCE);
  }

  /** What the press was meant for may have gone meanwhile. The clicks of keys and screen readers have no place. */
  private onClick(event: MouseEvent): void {
    if (event.detail === 0) return;
    if (this.isEarly || this.lookHowLong(event, event.target as Element, event.timeStamp) > 0) refuse(event);
  }

  private onKey(event: KeyboardEvent): void {
    // Whoever takes to the keys in between doesn't repeat his tap: he may have scrolled by them.
    this.forget();
    const target = event.target as Element;
    if (!isPress(event, target)) this.entered = null;
    else if (event.repeat || this.timeToEnter(target, event.timeStamp) > 0) refuse(event);
    else this.entered = target;
  }

  private isNear({ x, y }: Place): boolean {
    return this.tap !== null && Math.hypot(x - this.tap.x, y - this.tap.y) <= SPREAD;
  }

  private look(): void {
    const { tap, seen } = this;
    if (!tap) return;
    this.seen = toControl(document.elementFromPoint(tap.x, tap.y));
    if (this.seen !== seen) this.seenAt = performance.now();
  }

  private forget(): void {
    this.tap = null;
    clearInterval(this.glances);
  }
}

export const thumb = new Thumb();

function toControl(element: Element | null): Control {
  const control = element?.closest<HTMLElement>(CONTROLS);
  return control?.dataset['knownAs'] ?? control ?? element;
}

const timeFor = (target: Element | null): number =>
  target?.closest('[role=alertdialog]') ? READING_TIME : NOTICING_TIME;

/** Or the label of one. A field that only opens a calendar can't be typed into. */
function isTextField(target: Element | null): boolean {
  const control = target?.closest(CONTROLS);
  const field = control instanceof HTMLLabelElement ? control.control : control;
  return field?.matches(':read-write') === true;
}

function refuse(event: Event): void {
  event.stopImmediatePropagation();
  if (event.cancelable) event.preventDefault();
}

/** Whoever writes or scrolls presses nothing. */
function isPress({ key, isComposing, keyCode }: KeyboardEvent, target: Element): boolean {
  if (isComposing || keyCode === 229 || !target.matches(CONTROLS)) return false;
  const isText = target.matches('textarea, input:not([type=checkbox], [type=radio])');
  return key === 'Enter' ? !target.matches('textarea') : key === ' ' && !isText;
}
