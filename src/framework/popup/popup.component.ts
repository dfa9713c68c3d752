/*
 * Shows projected content in a dialog that covers the screen. Opening moves the cover element out
 * of the component into the body, hands it to `ui` and then registers a go-back listener. Closing
 * takes one way back: ×, the area beside the box and the callback given to `ui` all end in
 * `close()`, which goes through the listener, whose own callback passes the cover to
 * `ui.closePopup`.
 */
import { Component, DestroyRef, type ElementRef, inject, input, viewChild } from '@angular/core';
import { ComponentGoBackListener } from '../../navigation/component-go-back-listener';
import { ui } from '../ui/ui';

/**
 * A box over the screen, closed by ×, the back key and a tap beside it:
 *
 *     <app-popup #staff heading="联系人">…</app-popup>
 *     <button (click)="staff.open()">
 */
@Component({
  selector: 'app-popup',
  template: `
    <div #cover class="cover" [attr.aria-label]="heading()">
      <button type="button" class="beside" tabindex="-1" aria-hidden="true" (click)="close()"></button>
      <div class="dialog">
        <header>
          <span>{{ heading() }}</span>
          <button type="button" class="icon-only" aria-label="关闭" (click)="close()">
            <i class="icon icon-close"></i>
          </button>
        </header>
        <div class="body"><ng-content /></div>
      </div>
    </div>
  `,
  styles: `
    .cover {
      position: fixed;
      inset: 0;
      z-index: var(--layer-panel);
      display: none;
      align-items: center;
      justify-content: center;
      background: var(--shade);
    }
    .cover.active {
      display: flex;
    }
    .beside {
      position: absolute;
      inset: 0;
    }
    .dialog {
      position: relative;
      width: min(100% - 1.6rem, 20rem);
    }
    header {
      display: flex;
      align-items: center;
      justify-content: space-between;
      margin-block: -0.5rem;
      font-weight: 600;
    }
    header .icon-only {
      flex: none;
      margin-inline-end: -0.5rem;
      color: var(--quiet);
    }
    .body {
      overflow-y: auto;
    }
  `,
})
export class PopupComponent {
  readonly heading = input.required<string>();
  private readonly cover = viewChild.required<ElementRef<HTMLElement>>('cover');
  /**
   * The callback reads `cover` only when it runs, because a required view query throws while the
   * fields are still being set up.
   */
  private readonly goBackListener = new ComponentGoBackListener('popup', () =>
    ui.closePopup(this.cover().nativeElement),
  );

  constructor() {
    // After `open()` the cover stands in the body, where removing the host element doesn't reach
    // it, so it is taken out by hand.
    inject(DestroyRef).onDestroy(() => {
      this.goBackListener.destroy();
      this.cover().nativeElement.remove();
    });
  }

  open(): void {
    const cover = this.cover().nativeElement;
    // A screen that still moves would take a fixed element along.
    document.body.append(cover);
    ui.openPopup(cover, () => this.close());
    this.goBackListener.addGoBackListener();
  }

  /**
   * Leaves `ui.closePopup` to the callback of the listener, so that the listener added in `open()`
   * takes part in the closing.
   */
  close(): void {
    this.goBackListener.goBack();
  }
}
