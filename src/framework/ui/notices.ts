import { Visit } from '../../core/visit';
import { fadeAway, make } from './dom';

const TOAST_TIME = 2000;

let toastBox: HTMLElement | null = null;
let indicator: HTMLElement | null = null;
/** What the present screen waits for. */
const works = new Set<Promise<unknown>>();
let isNextComing = false;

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

export async function busy<T>(work: Promise<T>): Promise<T> {
  works.add(work);
  updateIndicator();
  try {
    return await Visit.current.during(work);
  } finally {
    works.delete(work);
    updateIndicator();
  }
}

/** What a screen that is left still waits for must not cover the next one. */
export function hideIndicator(): void {
  works.clear();
  updateIndicator();
}

/** What the screen that is left still waits for must not cover the next one. The sign stays until that is there. */
export function leaveIndicator(): void {
  isNextComing ||= works.size > 0;
  hideIndicator();
}

/** The next screen is being loaded. Until it is there the present one can be used: back, or another tap, gives it up. */
export function showNextComing(isComing: boolean): void {
  isNextComing = isComing;
  updateIndicator();
}

function updateIndicator(): void {
  if (works.size === 0 && !isNextComing) {
    indicator?.remove();
    indicator = null;
    return;
  }
  if (!indicator) {
    indicator = make('div', 'busy-indicator', make('span', 'spinner'));
    indicator.setAttribute('role', 'status');
    indicator.ariaLabel = '加载中';
    document.body.append(indicator);
  }
  indicator.classList.toggle('open', works.size === 0);
}
