import { ActionPage } from '../core/legacy/action-page';
import { Page } from '../core/legacy/page';
import type { ErpReply } from '../core/response';
import type { TempCarMessage, TempCarProposal } from '../trade/temp-car/temp-car-page';

/** Writes to the driver of a lorry from outside. The ERP takes this from its older pages alone. */
export class SalesBillMessageProvider extends ActionPage {
  constructor() {
    super(Page.Instance);
  }

  /** What the ERP proposes to write. */
  GetMsgData(id: number, type: string): Promise<ErpReply<TempCarProposal>> {
    return this.ActionPost('Message.Default', null, { id, type, ItemId: 0 });
  }

  SendMsgData(message: TempCarMessage): Promise<ErpReply> {
    return this.ActionPost('Sell.SellBill.Send.Message', null, message);
  }
}
