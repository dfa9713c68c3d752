import { enterLayer, type Layer, leaveLayer } from './layers';

const SLIDE_TIME = 250;

let openedPanel: HTMLElement | null = null;

/** Slides a side panel or popup in. */
export function openCover(element: HTMLElement, behaviour: Partial<Layer> = {}): void {
  const close = () => closeCover(element);
  element.setAttribute('role', 'dialog');
  element.ariaModal = 'true';
  // An element that has just been moved would be there at once instead of sliding in.
  element.getBoundingClientRect();
  element.classList.add('active');
  enterLayer({ element, close, onScreenLeft: close, ...behaviour });
}

/** Reports "closed" on the element once it has slid out. */
export function closeCover(element: HTMLElement): void {
  if (!element.classList.contains('active')) return;
  leaveLayer(element);
  element.classList.remove('active');
  setTimeout(() => {
    if (!element.classList.contains('active')) element.dispatchEvent(new CustomEvent('closed'));
  }, SLIDE_TIME);
}

export function openPanel(element: HTMLElement, dismiss?: () => void): void {
  if (openedPanel !== element) closePanel();
  openedPanel = element;
  openCover(element, { dismiss });
}

export function closePanel(): void {
  if (openedPanel) closeCover(openedPanel);
  openedPanel = null;
}
