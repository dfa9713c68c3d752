/*
 * Plugs purchase bills into the shared TempCarPage: the base class gets its proposal and sends its
 * message through the two overrides, both of which go to PurchaseBillService.
 */
import { Component } from '@angular/core';
import { TEMP_CAR_PARTS, type TempCarMessage, TempCarPage } from '../../trade/temp-car/temp-car-page';
import { PurchaseBillService } from '../purchase-bill.service';

/** The pick-up order of a purchase bill. */
@Component({
  selector: 'app-purchase-bill-detail-tempcar',
  imports: TEMP_CAR_PARTS,
  templateUrl: '../../trade/temp-car/temp-car-page.html',
})
export class PurchaseBillDetailTempCarComponent extends TempCarPage {
  /**
   * The same number that getPurchaseBillTempCar sends as Type.
   */
  protected readonly type = 2;

  constructor() {
    super('pbd-tempcar');
  }

  protected override getProposal(billId: number) {
    return PurchaseBillService.Instance.getPurchaseBillTempCar(billId);
  }

  protected override sendMessage(message: TempCarMessage) {
    return PurchaseBillService.Instance.setPurchaseBillTempCar(message);
  }
}
