import type { ModalHandle } from '../../core/ui-kit';
import { fadeAway, make, makeButton } from './dom';
import { enterLayer, leaveLayer } from './layers';

export interface DialogButton {
  text: string;
  bold?: boolean;
  /** Takes something away for good. */
  isDanger?: boolean;
  /** Gets the text of the input, the empty text when there is none. */
  onClick?: (value: string) => void;
}

export interface DialogOptions {
  title?: string;
  text: string;
  hasInput?: boolean;
  /** What the input starts with. */
  value?: string;
  buttons: DialogButton[];
  /**
   * A back press or Escape has closed the dialog. No button is pressed by that: it might do something. A question that is
   * taken away was answered like this, too, so that nobody waits for it.
   */
  onDismiss?: () => void;
  /** In place of `onDismiss`, when the dialog is taken away. */
  onScreenLeft?: () => void;
  /** A question that makes sense over every screen. Others go with the one that asks. */
  isLasting?: boolean;
}

export interface SheetButton {
  text: string;
  bg?: 'danger';
  onClick?: () => void;
}

interface Dialog {
  element: HTMLElement;
  open: () => void;
  takeAway: () => void;
  /** Another screen comes. What stays over it has none. */
  leave?: () => void;
}

let dialogCount = 0;

/** The first one is open, the others wait for it to close. */
const dialogs: Dialog[] = [];

export function openDialog(options: DialogOptions): ModalHandle {
  const { buttons } = options;
  const input = options.hasInput ? make('input', 'dialog-input') : null;
  const closeFor = (then?: () => void) => () => {
    if (closeDialog(dialog)) then?.();
  };
  const press = ({ onClick }: DialogButton) => closeFor(() => onClick?.(input?.value ?? ''))();
  input?.addEventListener('keydown', (event) => {
    if (event.key !== 'Enter') return;
    // The button that gets the focus back would hear the rest of the key and open the dialog again.
    event.preventDefault();
    press(buttons[buttons.length - 1]);
  });
  const choices = buttons.map((button) =>
    makeButton(
      `button button-large ${button.bold ? 'button-fill' : 'button-tonal'} ${button.isDanger ? 'color-red' : ''}`,
      button.text,
      () => press(button),
    ),
  );
  // What only tells something is waited for by nobody, and stays until it is read.
  const isQuestion = buttons.length > 1;
  const onScreenLeft = options.onScreenLeft ?? options.onDismiss;
  const dialog: Dialog = {
    element: make('div', 'modal-layer', makeBox(options, input, choices)),
    open: () => {
      document.body.append(dialog.element);
      const { element, takeAway: close, leave } = dialog;
      const dismiss = closeFor(options.onDismiss);
      enterLayer({ element, isModal: true, close, dismiss, onScreenLeft: leave }, input ?? choices.at(-1));
    },
    takeAway: closeFor(isQuestion ? onScreenLeft : undefined),
    leave: isQuestion && !options.isLasting ? closeFor(onScreenLeft) : undefined,
  };
  dialogs.push(dialog);
  if (dialogs.length === 1) dialog.open();
  return dialog.element;
}

function makeBox(
  { title, text, value = '' }: DialogOptions,
  input: HTMLInputElement | null,
  choices: HTMLElement[],
): HTMLElement {
  const message = make('div', 'dialog-text', text);
  message.id = `dialog-text${++dialogCount}`;
  const hasLongButton = choices.some((button) => button.textContent.length > 7);
  const direction = choices.length > 2 || hasLongButton ? 'dialog-buttons-vertical' : '';
  const box = make('div', 'dialog', message, make('div', `dialog-buttons ${direction}`, ...choices));
  box.setAttribute('role', input ? 'dialog' : 'alertdialog');
  box.ariaModal = 'true';
  box.ariaLabel = title || text;
  if (title) {
    box.prepend(make('h2', 'dialog-title', title));
    box.setAttribute('aria-describedby', message.id);
  }
  if (input) {
    input.type = 'text';
    input.value = value;
    input.setAttribute('aria-labelledby', message.id);
    message.after(input);
  }
  return box;
}

/** False when it was closed before. */
function closeDialog(dialog: Dialog): boolean {
  const index = dialogs.indexOf(dialog);
  if (index < 0) return false;
  dialogs.splice(index, 1);
  if (index > 0) return true;
  leaveLayer(dialog.element);
  fadeAway(dialog.element);
  dialogs[0]?.open();
  return true;
}

/** Also those that wait, and what is said or asked because of that. */
export function dropDialogs(): void {
  for (const dialog of [...dialogs].reverse()) dialog.takeAway();
  while (dialogs.length > 0) closeDialog(dialogs.at(-1)!);
}

/** The screen that is left has more to ask than what is open now. */
export function leaveWaitingDialogs(): void {
  for (const dialog of dialogs.slice(1)) dialog.leave?.();
}

export function openSheet(groups: SheetButton[][], onDismiss?: () => void): ModalHandle {
  let isOpen = true;
  const close = () => {
    if (!isOpen) return false;
    isOpen = false;
    leaveLayer(layer);
    fadeAway(layer);
    return true;
  };
  const dismiss = () => {
    if (close()) onDismiss?.();
  };
  const sheet = make('div', 'actions-modal');
  sheet.setAttribute('role', 'dialog');
  sheet.ariaModal = 'true';
  sheet.ariaLabel = '请选择';
  for (const group of groups) {
    const buttons = group.map(({ text, bg, onClick }) =>
      makeButton(bg === 'danger' ? 'actions-button color-red' : 'actions-button', text, () => {
        if (close()) onClick?.();
      }),
    );
    sheet.append(make('div', 'actions-group', ...buttons));
  }
  const layer = make('div', 'modal-layer from-below', sheet);
  layer.addEventListener('click', (event) => {
    if (event.target === layer) dismiss();
  });
  document.body.append(layer);
  enterLayer({ element: layer, isModal: true, close: dismiss, onScreenLeft: dismiss });
  return layer;
}

/** A dialog that still waits for another one to close will not open. */
export function dropWaitingDialog(handle: ModalHandle): void {
  dialogs.find(({ element }) => element === handle)?.takeAway();
}
