import { ComponentGoBackListener } from '../navigation/component-go-back-listener';
import { closeCover, openCover } from './ui/covers';
import { bringIn, fadeAway, make } from './ui/dom';

export interface SidePanelEvents {
  /** A tap beside the panel; `close` when none is given. */
  onMaskClick?: () => void;
  /** The panel has gone, whatever closed it. */
  onHidden?: () => void;
}

/** A screen's side panel with its mask. It closes through the history, so that the back key closes it first. */
export class SidePanel {
  readonly mask = make('div', 'panel-overlay');

  private readonly goBackListener = new ComponentGoBackListener('myfilter', () => this.hide());
  /** Holds the element's place in its screen while it is open. */
  private readonly place = document.createComment('panel');
  private isOpen = false;
  /** Another screen has come over the open panel. */
  private isInterrupted = false;

  constructor(
    readonly element: HTMLElement,
    maskName: string,
    private readonly events: SidePanelEvents = {},
  ) {
    this.mask.setAttribute('name', maskName);
    this.mask.addEventListener('click', () => (events.onMaskClick ? events.onMaskClick() : this.close()));
    element.addEventListener('closed', () => (this.isOpen ? this.close() : this.moveBack()));
  }

  getIsOpen(): boolean {
    return this.isOpen;
  }

  /** Its user is in it, or will be when he comes back to its screen. */
  getIsInUse(): boolean {
    return this.isOpen || this.isInterrupted;
  }

  open(): void {
    if (this.isOpen) return;
    this.isOpen = true;
    this.isInterrupted = false;
    this.takeOut();
    bringIn(this.mask);
    // Right below the body neither a scrolling nor a moving ancestor can cut the panel off.
    document.body.append(this.element);
    openCover(this.element, {
      dismiss: () => this.close(),
      onScreenLeft: () => {
        this.isInterrupted = true;
        this.destroy();
      },
    });
    this.goBackListener.addGoBackListener();
  }

  /** The element leaves its screen until it is opened. */
  takeOut(): void {
    if (!this.place.parentNode) this.element.replaceWith(this.place);
  }

  /** Opens again if another screen has closed it, and its own one is back. */
  resume(): void {
    const { isConnected } = this.place.parentNode ? this.place : this.element;
    if (this.isInterrupted && isConnected) this.open();
  }

  close(): void {
    if (this.isOpen) this.goBackListener.goBack();
  }

  /** Closes without a step back, for another screen comes. A closed panel needs no other end. */
  destroy(): void {
    this.goBackListener.destroy();
    this.hide();
  }

  private hide(): void {
    if (!this.isOpen) return;
    this.isOpen = false;
    fadeAway(this.mask);
    closeCover(this.element);
    this.events.onHidden?.();
  }

  private moveBack(): void {
    if (this.place.parentNode) this.place.replaceWith(this.element);
    else this.element.remove();
  }
}
