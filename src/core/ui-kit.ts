export interface ModalButton {
  text: string;
  bold?: boolean;
  onClick?: () => void;
}

/** A dialog, sheet, popup or picker that is open. */
export type ModalHandle = object;

/** The dialogs that services and plain classes may open. All texts are plain text, never markup. */
export interface UiKit {
  /** Goes by itself after about two seconds and takes no taps. */
  toast(text: string): void;
  alert(text: string, onClose?: () => void): void;
  confirm(text: string, ok: () => void, cancel?: () => void, title?: string): void;
  /** The input starts with `value`. */
  prompt(
    text: string,
    title: string,
    ok: (value: string) => void,
    cancel?: (value: string) => void,
    value?: string,
  ): void;
  modal(options: { title?: string; text: string; buttons: ModalButton[] }): ModalHandle;
  /** Closes the given layer, or the topmost one. */
  closeModal(handle?: ModalHandle): void;
  /** What is open now, the topmost last: dialogs, sheets, popups and calendars. A back press closes them first. */
  openModals(): ModalHandle[];
  /** One overlay, a switch and not a counter; goes by itself after `ms`, 60 s when none is given. */
  showIndicator(ms?: number): void;
  hideIndicator(): void;
}
