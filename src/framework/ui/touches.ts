/** A finger that moves further scrolls or pulls; it doesn't tap. */
const TAP_RADIUS = 10;
/** A finger that comes down so soon after the last movement of a list stops it; the browser gives no click then either. */
const STOPPING_TIME = 100;
const PRESSABLE = 'a, button:enabled, [role=button], [touchclick]';

/** What has scrolled last, and when. */
let scrolled: Node | null = null;
let scrolledAt = -STOPPING_TIME;
if ('ontouchstart' in window) {
  const onScroll = ({ target, timeStamp }: Event) => {
    scrolled = target as Node;
    scrolledAt = timeStamp;
  };
  document.addEventListener('scroll', onScroll, { capture: true, passive: true });
}

/** Whether the touch that begins on the element only stops the list around it. */
export const stopsScroll = ({ timeStamp }: Event, element: Element): boolean =>
  timeStamp - scrolledAt < STOPPING_TIME && scrolled !== null && scrolled.contains(element);

export function hasMovedAway(start: TouchEvent, event: TouchEvent): boolean {
  const [from, to] = [start.changedTouches[0], event.changedTouches[0]];
  return Math.hypot(to.clientX - from.clientX, to.clientY - from.clientY) > TAP_RADIUS;
}

/**
 * Shows every control as pressed as soon as the finger is down: the browser's own sign comes late, and on an iPhone only
 * where somebody listens for touches.
 */
export function showPressed(): void {
  let start: TouchEvent | null = null;
  let pressed: Element | null = null;
  const release = () => {
    pressed?.classList.remove('touching');
    start = pressed = null;
  };
  const press = (event: TouchEvent) => {
    release();
    const control = event.target instanceof Element ? event.target.closest(PRESSABLE) : null;
    if (!control || stopsScroll(event, control)) return;
    [start, pressed] = [event, control];
    control.classList.add('touching');
  };
  const followFinger = (event: TouchEvent) => {
    if (start && hasMovedAway(start, event)) release();
  };
  const options = { capture: true, passive: true };
  document.addEventListener('touchstart', press, options);
  document.addEventListener('touchmove', followFinger, options);
  for (const type of ['touchend', 'touchcancel']) document.addEventListener(type, release, options);
}
