import { Visit } from '../core/visit';
import { fadeAway, make, makeButton } from './ui/dom';
import { enterLayer, leaveLayer } from './ui/layers';

export interface ProgressBarOptions {
  percent?: number;
  title?: string;
  /** After so many ms the user may close the overlay; 0 or less: never. */
  timeout?: number;
  /** The user has closed the overlay. */
  onCancel?: () => void;
}

/** One operation behind the overlay. Once it has ended, or a newer one has begun, it changes nothing there any more. */
export interface Progress {
  process(to: number, text?: string | null): void;
  /** Goes on by `step` every half second until `target`. */
  autoProcess(target: number, step?: number): void;
  hide(): void;
}

interface Overlay {
  element: HTMLElement;
  bar: HTMLElement;
  grown: HTMLElement;
  number: HTMLElement;
  text: HTMLElement;
  close: HTMLButtonElement;
}

const STEP_TIME = 500;
/** A bar of no width looks broken. */
const LEAST_WIDTH = 4;

let overlay: Overlay | null = null;
let percent = 0;
let closeTimer = 0;
let stepTimer = 0;
let running: Progress | null = null;
let onCancel: (() => void) | undefined;

/** The page's one overlay for long operations, with a percentage and a text. */
export const ProgressBar = {
  /** Begins the one running operation; an earlier one loses the overlay. */
  show(options: ProgressBarOptions = {}): Progress {
    const { percent: start = 0, title = '进度条', timeout = 10_000 } = options;
    onCancel = options.onCancel;
    stopTimers();
    if (!overlay) {
      overlay = makeOverlay();
      document.body.append(overlay.element);
      const dismiss = () => overlay?.close.hidden || cancel();
      // An operation that waits for the next login must not lie over the login screen.
      const onScreenLeft = () => Visit.current.isInterrupted && hide();
      enterLayer({ element: overlay.element, isModal: true, close: hide, dismiss, onScreenLeft });
    }
    overlay.close.hidden = true;
    process(start, title);
    if (timeout > 0) closeTimer = window.setTimeout(() => overlay && (overlay.close.hidden = false), timeout);

    const ifRunning =
      <Args extends unknown[]>(act: (...args: Args) => void) =>
      (...args: Args) => {
        if (running === progress) act(...args);
      };
    const progress: Progress = {
      process: ifRunning(process),
      autoProcess: ifRunning(autoProcess),
      hide: ifRunning(hide),
    };
    running = progress;
    return progress;
  },

  // These move the operation that runs, whoever has begun it. What may end after another has begun uses its `Progress`.
  process,
  autoProcess,
  hide,
};

function process(to: number, text?: string | null): void {
  if (!overlay) return;
  percent = Math.min(Math.max(to, 0), 100);
  if (percent === 0) overlay.close.hidden = true;
  overlay.grown.style.width = `${Math.max(percent, LEAST_WIDTH)}%`;
  overlay.number.textContent = `${percent}%`;
  overlay.bar.setAttribute('aria-valuenow', String(percent));
  if (text != null) overlay.text.textContent = text;
}

function autoProcess(target: number, step = 5): void {
  clearInterval(stepTimer);
  const advance = () => {
    if (!overlay || percent >= Math.min(target, 100)) return clearInterval(stepTimer);
    process(percent + step);
  };
  stepTimer = window.setInterval(advance, STEP_TIME);
  advance();
}

function hide(): void {
  stopTimers();
  running = null;
  if (!overlay) return;
  leaveLayer(overlay.element);
  fadeAway(overlay.element);
  overlay = null;
  percent = 0;
}

function cancel(): void {
  hide();
  onCancel?.();
}

function stopTimers(): void {
  clearTimeout(closeTimer);
  clearInterval(stepTimer);
}

function makeOverlay(): Overlay {
  const close = makeButton('icon-only progress-close', '×', cancel);
  close.ariaLabel = '关闭';
  const grown = make('div', 'progress-grown');
  const bar = make('div', 'progress-track', grown);
  bar.setAttribute('role', 'progressbar');
  const number = make('span', 'progress-number');
  const text = make('p', 'progress-text');
  text.id = 'progress-text';
  text.setAttribute('role', 'status');
  const box = make('div', 'progress-box', close, bar, number, text);
  box.setAttribute('role', 'dialog');
  for (const named of [bar, box]) named.setAttribute('aria-labelledby', text.id);
  const element = make('div', 'progress-layer', box);
  return { element, bar, grown, number, text, close };
}
