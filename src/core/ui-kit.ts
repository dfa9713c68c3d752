export interface ModalButton {
  text: string;
  bold?: boolean;
  /** Takes something away for good. */
  isDanger?: boolean;
  onClick?: () => void;
}

/** A dialog, sheet, popup or picker that is open. */
export type ModalHandle = object;

/** The dialogs that services and plain classes may open. All texts are plain text, never markup. */
export interface UiKit {
  /** Goes by itself after about two seconds and takes no taps. */
  toast(text: string): void;
  alert(text: string, onClose?: () => void): void;
  /** A back press means 取消, so `cancel` may end the question but never do what the user hasn't chosen. */
  confirm(text: string, ok: () => void, cancel?: () => void, title?: string): void;
  /** The input starts with `value`. */
  prompt(
    text: string,
    title: string,
    ok: (value: string) => void,
    cancel?: (value: string) => void,
    value?: string,
  ): void;
  /**
   * For questions whose buttons all do something: a back press closes it, and `onDismiss` alone hears of that. As every
   * question it goes with the screen that asks, for over another one it would be read as a question about that. Then
   * `onScreenLeft` is called, or else `onDismiss`. One that makes sense everywhere stays with `isLasting`.
   */
  modal(options: {
    title?: string;
    text: string;
    buttons: ModalButton[];
    onDismiss?: () => void;
    onScreenLeft?: () => void;
    isLasting?: boolean;
  }): ModalHandle;
  /** Closes the given layer, or the topmost one. A question was answered with no then. */
  closeModal(handle?: ModalHandle): void;
  /** Takes away everything that lies over the page, whoever has opened it. Questions were answered with no. */
  closeAll(): void;
  /** What is open now, the topmost last: dialogs, sheets, popups and calendars. A back press closes them first. */
  openModals(): ModalHandle[];
  /** Those of them that go with the screen: no news that nobody has read, and no question that makes sense everywhere. */
  screenModals(): ModalHandle[];
  /**
   * The busy sign for as long as this work lasts, however it ends. Several works may share the sign. What a screen waits
   * for no longer shows once another screen is there.
   */
  busy<T>(work: Promise<T>): Promise<T>;
  /** Whatever is still waited for. */
  hideIndicator(): void;
}
