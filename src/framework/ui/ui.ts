import { inject } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { GuardsCheckEnd, NavigationEnd, Router } from '@angular/router';
import { ports } from '../../core/ports';
import type { ModalHandle, UiKit } from '../../core/ui-kit';
import { closeCover, closePanel, openCover, openPanel } from './covers';
import {
  dropDialogs,
  dropWaitingDialog,
  leaveWaitingDialogs,
  openDialog,
  openSheet,
  type SheetButton,
} from './dialogs';
import { type InfiniteScroll, infiniteScroll } from './infinite-scroll';
import { closeLayers, leaveScreen, modalLayers, openLayer, topLayer } from './layers';
import { openFieldOfRow } from './form-row';
import { followNextScreen } from './next-screen';
import { busy, hideIndicator, leaveIndicator, toast } from './notices';
import { type PullToRefresh, pullToRefresh } from './pull-to-refresh';
import { useSanitizer } from './safe-html';
import { moveScreenIn } from './screen-motion';
import { thumb } from './thumb';
import { showPressed } from './touches';

export type { InfiniteScroll, PullToRefresh, SheetButton };

/**
 * Every operation of the UI kit that screens and services use, but the calendar, which the login can do without: see
 * `makeDateField`. All texts are plain text, never markup.
 */
export interface Ui extends UiKit {
  /**
   * Groups of buttons, one below the other; 取消 is a group of its own. Each button closes the sheet. `onDismiss` hears of
   * any other end: a tap beside it, Escape, the back key, another screen. The kit alone answers the back key.
   */
  actionSheet(groups: SheetButton[][], onDismiss?: () => void): ModalHandle;
  /** What a back press means to an open dialog or sheet: the topmost is cancelled. False when none is open. */
  dismissModal(): boolean;
  /** Slides a side panel in from the right. Escape calls `dismiss`. The element reports "closed". */
  openPanel(element: HTMLElement, dismiss?: () => void): void;
  closePanel(): void;
  /** Covers the whole screen. Escape calls `dismiss`. The element stays where it is and reports "closed". */
  openPopup(element: HTMLElement, dismiss?: () => void): void;
  closePopup(element: HTMLElement): void;
  /** The pull of a scrolling element: `start`, `end`, `trigger`, `destroy`. */
  pullToRefresh(element: HTMLElement): PullToRefresh;
  infiniteScroll(element: HTMLElement): InfiniteScroll;
}

const OK = '确定';
const CANCEL = '取消';

export const ui: Ui = {
  toast,
  busy,
  hideIndicator,

  alert(text, onClose) {
    openDialog({ text, buttons: [{ text: OK, bold: true, onClick: onClose }], onDismiss: onClose });
  },
  confirm(text, ok, cancel, title) {
    openDialog({
      title,
      text,
      buttons: [
        { text: CANCEL, onClick: cancel },
        { text: OK, bold: true, onClick: ok },
      ],
      onDismiss: cancel,
    });
  },
  prompt(text, title, ok, cancel, value) {
    openDialog({
      title,
      text,
      hasInput: true,
      value,
      buttons: [
        { text: CANCEL, onClick: cancel },
        { text: OK, bold: true, onClick: ok },
      ],
      onDismiss: () => cancel?.(''),
    });
  },
  modal: openDialog,
  actionSheet: openSheet,

  closeAll() {
    dropDialogs();
    closeLayers();
    hideIndicator();
  },
  openModals: () => modalLayers().map(({ element }) => element),
  screenModals: () =>
    modalLayers()
      .filter(({ onScreenLeft }) => onScreenLeft)
      .map(({ element }) => element),
  closeModal(handle) {
    if (handle) dropWaitingDialog(handle);
    const layer = handle ? openLayer(handle) : topLayer();
    layer?.close();
  },

  dismissModal() {
    const layer = modalLayers().at(-1);
    if (layer) (layer.dismiss ?? layer.close)();
    return layer !== undefined;
  },

  openPanel,
  closePanel,
  openPopup: (element, dismiss) => openCover(element, { dismiss }),
  closePopup: closeCover,

  pullToRefresh,
  infiniteScroll,
};

/** Lets the rooms below the framework open dialogs. Called once by the root component's constructor. */
export function registerUi(): void {
  ports.ui = ui;
  useSanitizer(inject(DomSanitizer));
  thumb.listen();
  document.addEventListener('click', openFieldOfRow);
  showPressed();
  for (const type of ['pointerdown', 'keydown'] as const) document.addEventListener(type, noteKeyboard, true);
  document.addEventListener('keydown', leaveToInputMethod, true);
  const router = inject(Router);
  router.events.subscribe((event) => {
    // The page itself greets until the first one is there.
    if (router.navigated) followNextScreen(event);
    if (event instanceof GuardsCheckEnd && event.shouldActivate) {
      leaveWaitingDialogs();
      leaveScreen();
      leaveIndicator();
    }
    if (event instanceof NavigationEnd) moveScreenIn(event.urlAfterRedirects);
  });
}

/** A field that only opens a list shows its focus to those who walk through the page with the keyboard. */
function noteKeyboard(event: Event): void {
  const { classList } = document.documentElement;
  if (event instanceof PointerEvent) classList.remove('by-keyboard');
  else if (event instanceof KeyboardEvent && event.key === 'Tab') classList.add('by-keyboard');
}

/**
 * The keys by which an input method makes its words are no commands: its enter would send a form with half a text. WebKit
 * tells of that one only when the word stands, and shows by its code alone whose it was.
 */
function leaveToInputMethod(event: KeyboardEvent): void {
  if (event.isComposing || event.keyCode === 229) event.stopPropagation();
}
