import { fadeAway, make } from './dom';

const TOAST_TIME = 2000;
const LONGEST_WAIT = 60_000;

let toastBox: HTMLElement | null = null;
let indicator: HTMLElement | null = null;
let indicatorTimer = 0;

/** A later text takes the place of the earlier one. */
export function toast(text: string): void {
  if (!toastBox) {
    // Screen readers tell what changes in a box that was there before.
    toastBox = make('div', 'toast-box');
    toastBox.setAttribute('role', 'status');
    document.body.append(toastBox);
  }
  const note = make('div', 'toast', text);
  toastBox.replaceChildren(note);
  setTimeout(() => fadeAway(note), TOAST_TIME);
}

export function showIndicator(ms = LONGEST_WAIT): void {
  clearTimeout(indicatorTimer);
  indicatorTimer = window.setTimeout(hideIndicator, ms);
  if (indicator) return;
  indicator = make('div', 'busy-indicator', make('span', 'spinner'));
  indicator.setAttribute('role', 'status');
  indicator.ariaLabel = '加载中';
  document.body.append(indicator);
}

export function hideIndicator(): void {
  clearTimeout(indicatorTimer);
  indicator?.remove();
  indicator = null;
}
