/*
 * Offers the ways on from a bill that can't be handled here: the PC site's address, the app's
 * download as a code or a link, and the way back to the bill lists.
 */
import { Component } from '@angular/core';
import { renderSVG } from 'uqr';
import { UserService } from '../../account/user.service';
import { SystemConfig } from '../../core/system-config';
import { DetailPageBase } from '../../framework/detail-page-base';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { isTransactionList, transactionUrl } from '../h5-transaction/transaction-lists';

/** Where the web variant sends the user with a bill that only the app and the PC site can handle. */
@Component({
  selector: 'app-h5-hintpage',
  imports: [TouchClickDirective],
  templateUrl: './h5-hintpage.component.html',
  styleUrl: './h5-hintpage.component.css',
})
export class H5HintPageComponent extends DetailPageBase {
  protected readonly pcSiteUrl = SystemConfig.pcSiteUrl;
  /**
   * The SVG is percent-encoded because a raw `#` would end the data address. It is drawn once,
   * when the component is created.
   */
  protected readonly downloadCode = `data:image/svg+xml,${encodeURIComponent(renderSVG(SystemConfig.dowloadAppPath4WX))}`;

  constructor() {
    super('h5-hintpage');
  }

  protected onOpenApp(): void {
    location.assign(SystemConfig.dowloadAppPath4WX);
  }

  protected onGoTransaction(): void {
    // The stored name becomes part of an address, so it is checked against the known lists first.
    const list = UserService.Instance.getH5UserTransactionBillType();
    if (isTransactionList(list)) this.navigateByUrl(transactionUrl(list));
  }
}
