import { Directive } from '@angular/core';
import { PageBase } from './page-base';

/** The base of the screens that are no list. */
@Directive()
export abstract class DetailPageBase extends PageBase {
  override readonly PageBaseType = 'DETAIL';

  /** Closes the phone's keyboard. */
  blurActiveElement(): void {
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  }
}
