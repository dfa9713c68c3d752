/*
 * Proposes and sends the pick-up message of a sales bill, with both overrides going through one
 * message provider that the page keeps.
 */
import { Component } from '@angular/core';
import { TEMP_CAR_PARTS, type TempCarMessage, TempCarPage } from '../../trade/temp-car/temp-car-page';
import { SalesBillMessageProvider } from '../sales-bill-message-provider';

/** The pick-up order of a sales bill. */
@Component({
  selector: 'app-sales-bill-detail-tempcar',
  imports: TEMP_CAR_PARTS,
  templateUrl: '../../trade/temp-car/temp-car-page.html',
})
export class SalesBillDetailTempCarComponent extends TempCarPage {
  /**
   * Goes with the bill's id into the request for the proposal; sendMessage passes its message on
   * without adding it.
   */
  protected readonly type = '1';
  private readonly messages = new SalesBillMessageProvider();

  constructor() {
    super('sbd-tempcar');
  }

  protected override getProposal(billId: number) {
    return this.messages.GetMsgData(billId, this.type);
  }

  protected override sendMessage(message: TempCarMessage) {
    return this.messages.SendMsgData(message);
  }
}
