import { Component, input } from '@angular/core';
import { SystemConfig } from '../../core/system-config';
import { Utility } from '../../utility/utility';
import { dial } from './dial';

/** A telephone number around any content. The app dials through the phone, a browser follows the link. */
@Component({
  selector: 'app-telephone',
  template: '<a [href]="\'tel:\' + (tel() ?? \'\')" (click)="onDial($event)"><ng-content /></a>',
  styles: 'a { display: inline-flex; align-items: center; min-height: 44px; gap: 0.2rem; }',
})
export class TelephoneComponent {
  readonly tel = input.required<string | number | null | undefined>();

  protected onDial(event: Event): void {
    if (SystemConfig.systemType === 'browser') return;
    Utility.stopPropagation(event);
    dial(this.tel());
  }
}
