import { enterLayer, leaveLayer } from './layers';

const SLIDE_TIME = 250;

let openedPanel: HTMLElement | null = null;

/** Slides a side panel or popup in. Escape calls `dismiss`, or closes it when none is given. */
export function openCover(element: HTMLElement, dismiss?: () => void): void {
  element.classList.add('active');
  element.setAttribute('role', 'dialog');
  element.ariaModal = 'true';
  enterLayer({ element, close: () => closeCover(element), dismiss });
}

/** Reports "closed" on the element once it has slid out. */
export function closeCover(element: HTMLElement): void {
  if (!element.classList.contains('active')) return;
  leaveLayer(element);
  element.classList.remove('active');
  setTimeout(() => element.dispatchEvent(new CustomEvent('closed')), SLIDE_TIME);
}

export function openPanel(element: HTMLElement, dismiss?: () => void): void {
  if (openedPanel !== element) closePanel();
  openedPanel = element;
  openCover(element, dismiss);
}

export function closePanel(): void {
  if (openedPanel) closeCover(openedPanel);
  openedPanel = null;
}
