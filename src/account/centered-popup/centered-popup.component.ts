import { afterNextRender, Component, DestroyRef, ElementRef, inject, output } from '@angular/core';
import { ui } from '../../framework/ui/ui';

/** A box in the middle of the screen, open as long as it is rendered. */
@Component({
  selector: 'app-centered-popup',
  template: '<div class="dialog"><ng-content /></div>',
  host: { class: 'modal-layer', '(closed)': 'dismiss.emit()' },
  styles: `
    :host {
      z-index: var(--layer-panel);
    }

    .dialog {
      width: min(100% - 1rem, 18rem);
    }
  `,
})
export class CenteredPopupComponent {
  /** The user wants it gone, or another screen has come; its owner decides. */
  readonly dismiss = output();

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => ui.openPopup(host, () => this.dismiss.emit()));
    inject(DestroyRef).onDestroy(() => ui.closePopup(host));
  }
}
