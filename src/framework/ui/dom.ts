/** Makes an element. Texts among the children become text nodes, so a name from outside can't carry markup. */
export function make<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  className = '',
  ...children: (Node | string)[]
): HTMLElementTagNameMap[Tag] {
  const element = document.createElement(tag);
  if (className) element.className = className;
  element.append(...children);
  return element;
}

export function makeButton(className: string, text: string, onClick: () => void): HTMLButtonElement {
  const button = make('button', className, text);
  button.type = 'button';
  button.addEventListener('click', onClick);
  return button;
}

/** The label in the same row as a field. */
export function findLabel(field: HTMLElement): string {
  const label = field.closest('.form-row, .filter_item, li')?.querySelector('label, .label');
  return label?.textContent?.trim() ?? '';
}

/** A field that no label points to takes the one beside it. */
export function nameField(input: HTMLInputElement): void {
  if (!input.ariaLabel && !input.labels?.length) input.ariaLabel = findLabel(input) || input.placeholder;
}

/** What slides in from below over its shade, and leaves the same way. */
const SHEETS = ':scope > :is(.calendar, .actions-modal, .mpc-box)';
const LEAVING_TIME = 180;

const leaving = new WeakMap<HTMLElement, Animation[]>();

/** Takes no more taps at once and is gone a moment later. `bringIn` shows the element again, also in between. */
export function fadeAway(element: HTMLElement): void {
  element.style.pointerEvents = 'none';
  element.ariaHidden = 'true';
  const hasMotion = 'animate' in element && !matchMedia('(prefers-reduced-motion: reduce)').matches;
  if (!hasMotion) return element.remove();
  const timing: KeyframeAnimationOptions = { duration: LEAVING_TIME, easing: 'ease-in', fill: 'forwards' };
  const fading = element.animate([{ opacity: 1 }, { opacity: 0 }], timing);
  const sliding = element.querySelector(SHEETS)?.animate([{}, { transform: 'translateY(100%)' }], timing);
  leaving.set(element, sliding ? [fading, sliding] : [fading]);
  fading.onfinish = () => element.remove();
}

export function bringIn(element: HTMLElement): void {
  for (const animation of leaving.get(element) ?? []) animation.cancel();
  leaving.delete(element);
  element.style.pointerEvents = '';
  element.ariaHidden = null;
  document.body.append(element);
}
