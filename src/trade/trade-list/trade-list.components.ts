/*
 * Gives each of the four lists its element and its request; everything else comes from
 * TradeListPage and the shared template. The base calls load through loadBills with the filter and
 * the page wanted, then turns the rows into listed bills by the columns of the list. The selector
 * matters beyond the markup, as the base works out the list code from the page name.
 */
import { Component } from '@angular/core';
import { UserService } from '../../account/user.service';
import { TradeBillService } from '../trade-bill.service';
import { TRADE_LIST_PARTS, type TradeFilter, TradeListPage } from './trade-list-page';

const service = TradeBillService.Instance;

/** Sales bills that partners have sent: what the company buys. */
@Component({
  selector: 'app-trade-gather-sales',
  imports: TRADE_LIST_PARTS,
  templateUrl: './trade-list.html',
  styleUrl: './trade-list.css',
})
export class TradeGatherSalesComponent extends TradeListPage {
  /**
   * Made once per component and passed along with each page of rows, so successive loads share one
   * group.
   */
  private readonly bills = service.createReceivedSalesGroup();

  protected override load(filter: TradeFilter, pageIndex: number, pageSize: number) {
    // Asked anew at each load, whereas the detail page of such a bill keeps the answer it got when
    // it was created.
    const withReceiveGoods = UserService.Instance.getUserAccessReceiveGoods();
    return service.getReceiveBillData(filter, withReceiveGoods, pageIndex, pageSize, this.bills);
  }
}

/** The company's own purchase bills, as sent to its suppliers. */
@Component({
  selector: 'app-trade-gather-purchase',
  imports: TRADE_LIST_PARTS,
  templateUrl: './trade-list.html',
  styleUrl: './trade-list.css',
})
export class TradeGatherPurchaseComponent extends TradeListPage {
  /**
   * A sent group in a "gather" list: in these names "gather" is the side that buys, not what was
   * received.
   */
  private readonly bills = service.createSentPurchaseGroup();

  protected override load(filter: TradeFilter, pageIndex: number, pageSize: number) {
    return service.getSentPurchaseList(filter, pageIndex, pageSize, this.bills);
  }
}

/** Purchase bills that partners have sent: what the company sells. */
@Component({
  selector: 'app-trade-sell-purchase',
  imports: TRADE_LIST_PARTS,
  templateUrl: './trade-list.html',
  styleUrl: './trade-list.css',
})
export class TradeSellPurchaseComponent extends TradeListPage {
  private readonly bills = service.createReceivedPurchaseGroup();

  protected override load(filter: TradeFilter, pageIndex: number, pageSize: number) {
    return service.getReceivePurchaseData(filter, pageIndex, pageSize, this.bills);
  }
}

/** The company's own sales bills, as sent to its customers. */
@Component({
  selector: 'app-trade-sell-sales',
  imports: TRADE_LIST_PARTS,
  templateUrl: './trade-list.html',
  styleUrl: './trade-list.css',
})
export class TradeSellSalesComponent extends TradeListPage {
  private readonly bills = service.createSentSalesGroup();

  protected override load(filter: TradeFilter, pageIndex: number, pageSize: number) {
    return service.getSentBillList(filter, pageIndex, pageSize, this.bills);
  }
}
