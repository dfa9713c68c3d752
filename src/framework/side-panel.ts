import { ComponentGoBackListener } from '../shell/navigation/component-go-back-listener';
import { closeCover, openCover } from './ui/covers';
import { make } from './ui/dom';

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
  private isOpen = false;

  constructor(
    readonly element: HTMLElement,
    maskName: string,
    private readonly events: SidePanelEvents = {},
  ) {
    this.mask.setAttribute('name', maskName);
    this.mask.addEventListener('click', () => (events.onMaskClick ? events.onMaskClick() : this.close()));
    element.addEventListener('closed', () => this.close());
  }

  getIsOpen(): boolean {
    return this.isOpen;
  }

  open(): void {
    if (this.isOpen) return;
    this.isOpen = true;
    // Below the body neither a scrolling nor a moving ancestor can cut the panel off.
    document.body.append(this.mask, this.element);
    this.mask.hidden = false;
    openCover(this.element, {
      dismiss: () => this.close(),
      onScreenLeft: () => {
        this.goBackListener.forget();
        this.hide();
      },
    });
    this.goBackListener.addGoBackListener();
  }

  close(): void {
    if (this.isOpen) this.goBackListener.goBack();
  }

  destroy(): void {
    this.hide();
    this.goBackListener.destroy();
    this.mask.remove();
    this.element.remove();
  }

  private hide(): void {
    if (!this.isOpen) return;
    this.isOpen = false;
    this.mask.hidden = true;
    closeCover(this.element);
    this.events.onHidden?.();
  }
}
