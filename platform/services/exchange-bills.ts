/*
 * Lets both sides of an exchange bill read it and enter invoice numbers and plates. A kind and a
 * side together choose the bills, seen from the calling company: From for those it sent, To for
 * those it received. Edits find their bill under the pairs that the act allows, then write to the
 * bill's progress or, for plates, to the lorries of its goods lines. Lists, counts and the payment
 * voucher are worked out from the bills when their views are read.
 */
import { type ActCall, erp, query, refuse } from '../erp/erp';
import type { Row, View } from '../erp/query';
import { needRows, readText } from '../erp/sent';
import { bankAccounts } from '../world/bank-accounts';
import { pastTime } from '../world/day';
import { reportLorries } from '../world/deals';
import {
  dealOf,
  type ExchangeBill,
  exchangedBills,
  exchangeRows,
  findOwnExchange,
  noteProgress,
  readStates,
} from '../world/exchange-bills';
import { sumOf } from '../world/figures';
import { findFirm } from '../world/firms';
import { memberName } from '../world/members';
import { payments } from '../world/payments';
import { purchaseBills } from '../world/purchase-bills';
import { EVERYONE } from '../world/rights';

type Kind = ExchangeBill['Kind'];
type Side = 'From' | 'To';

/**
 * Uses the first of the sent ids. The roles name the kinds and sides that the act is open to; a
 * bill outside them is refused as not existing, just like an unknown id.
 */
const needBill = (call: ActCall, roles?: [Kind, Side][]): ExchangeBill =>
  findOwnExchange(call, call.json.ExchageBillIds?.[0], roles) ?? refuse('单据不存在');

/** How the counts of waiting bills begin, by the bills that they count. */
const COUNTED: readonly [name: string, Kind, Side][] = [
  ['ReceiveSellBil', 'sales', 'To'],
  ['SendPurchaseBill', 'purchase', 'From'],
  ['ReceivePurchase', 'purchase', 'To'],
  ['SendSellBil', 'sales', 'From'],
];

/** One row with the number of waiting bills of each kind. */
function countWaiting(call: ActCall, begin: unknown, end: unknown): Row {
  const statesOf = readStates(call.platform);
  const counts: Row = {};
  for (const [name, kind, side] of COUNTED) {
    const bills = exchangedBills(call, kind, side)
      .filter(({ BilledDate }) => {
        // The bill's own time gives way to midnight, so it counts by its day. Comparing as text
        // works because the parts have a fixed width and go from year to second: a bill of
        // 2026-03-18 becomes 2026-03-18 00:00:00 and lies before an end of 2026-03-18 23:59:59.
        const time = `${BilledDate.slice(0, 10)} 00:00:00`;
        return time >= String(begin) && time <= String(end);
      })
      .map((bill) => ({ ...statesOf(bill), IsPaymentOut: bill.IsPaymentOut, IsPurchaseAudit: bill.IsPurchaseAudit }));
    // Each count looks at one flag alone, so a bill that is neither signed nor delivered adds to
    // both. Four groups with five states make twenty columns.
    const count = (isWaiting: (bill: (typeof bills)[number]) => boolean) => bills.filter(isWaiting).length;
    counts[`${name}NoSignCount`] = count((one) => !one.IsExchangeESignature);
    counts[`${name}NoPayCount`] = count((one) => !one.IsPaymentOut);
    counts[`${name}NoDeliverCount`] = count((one) => !one.IsDeliver);
    counts[`${name}NoAuditCount`] = count((one) => !one.IsPurchaseAudit);
    counts[`${name}NoInvoiceCount`] = count((one) => !one.IsInvoice);
  }
  return counts;
}

/** How a purchase was paid, as both its sides read it. */
function findVoucher(call: ActCall, id: unknown): Row[] {
  const bill = findOwnExchange(call, id, [
    ['purchase', 'From'],
    ['purchase', 'To'],
  ]);
  // No voucher exists for an unpaid purchase, nor for a bill that the company has no part in; both
  // give no rows.
  if (!bill?.IsPaymentOut) return [];
  // The names of both are read below without a check, so there must be at least two accounts.
  const [own, other] = bankAccounts(call);
  const { sale, purchase } = dealOf(bill);
  // An incoming payment is matched with the sale's id and another one with the purchase's. This
  // lets either side find the payment in its own books, and keeps a sale and a purchase with equal
  // ids apart.
  const payment = payments(call).find((one) => one.BillId === (one.Kind === 'in' ? sale : purchase));
  // Account numbers follow from the firm's value: firm 21 gets one that ends in 1021. Where no
  // payment is found, the bill's own date stands in for the payment's day.
  const content = {
    Company: findFirm(bill.From)?.fullName,
    OurBank: own.text,
    OurBankAccount: `6200 0000 0000 ${1000 + bill.From}`,
    Settlement: findFirm(bill.To)?.fullName,
    OpposingBank: other.text,
    OpposingBankAccount: `6200 0000 0000 ${1000 + bill.To}`,
    AuditDate: pastTime(call.platform, payment?.Day ?? bill.BilledDate, '15:20:00'),
    Amount: sumOf(bill.items, (one) => one.DFAmount),
  };
  return [{ DataContent: JSON.stringify(content), Source: 'KVRP', IsCopy: false }];
}

/**
 * Takes the allowed pairs when the acts are registered and returns the act. Registered with
 * purchase and To alone, it refuses the sender of that purchase bill.
 */
const editInvoiceNumber =
  (...roles: [Kind, Side][]) =>
  (call: ActCall): void => {
    const bill = needBill(call, roles);
    noteProgress(call.platform, bill, { ExchangeInvoiceNumber: readText(call.json.InvoiceNumber, '发票号码') });
  };

/** Both sides read the lorries with the goods. */
const editVehicleNumber = (kind: Kind) => (call: ActCall) => {
  // The receiving side alone enters the plates, for sales and purchase bills alike.
  const bill = needBill(call, [[kind, 'To']]);
  // Must be complete before the loop starts: unknown goods in the third row would otherwise leave
  // the first two rows already written.
  const reported = reportedItems(call.json.ExchageBillItems, (id) => bill.items.find((one) => one.ItemId === id));
  for (const [item, VehicleNumber] of reported) reportLorries(call, [item], { VehicleNumber });
};

/** All or nothing: each reported item with its plates. */
const reportedItems = <Item>(rows: unknown, find: (id: number) => Item | undefined): [Item, string][] =>
  needRows(rows).map(({ Id, VehicleNumber }) => [
    find(Number(Id)) ?? refuse('货物不存在'),
    readText(VehicleNumber, '车号'),
  ]);

/** The names are crossed: received sales bills are read as purchases, and received purchase bills as sales. */
export default erp('kvrp', {
  'Sell.SellBill.Update': {
    acts: {
      'Exchange.SellBill.EditInvoicenumber': editInvoiceNumber(
        ['sales', 'To'],
        ['sales', 'From'],
        ['purchase', 'From'],
      ),
      'Exchange.PurchaseBill.EditInvoicenumber': editInvoiceNumber(['purchase', 'To']),
    },
  },
  'SellBill.EditVehicleNumber': {
    acts: {
      'Exchange.SellBill.EditVehicleNumber': editVehicleNumber('sales'),
      'Exchange.PurchaseBill.EditVehicleNumber': editVehicleNumber('purchase'),
      'PurchaseBill.EditVehicleNumber': (call) => {
        // This act takes a bill from the company's own purchases, not from the exchange, so its
        // goods are found by PurchaseBillItemId.
        const bill =
          purchaseBills(call).find((one) => one.Id === Number(call.json.BillIds?.[0])) ?? refuse('单据不存在');
        const rows = needRows(call.json.BillItems);
        // Read before anything is written. Both this list and the reported items keep the order of
        // the sent rows, so the index below joins each time to its goods.
        const times = rows.map((one) => readText(one['PlanStartTime'], '发车时间'));
        const reported = reportedItems(rows, (id) => bill.items.find((one) => one.PurchaseBillItemId === id));
        reported.forEach(([item, VehicleNumber], index) => {
          const PlanStartTime = times[index];
          // An empty start time is left out of the report altogether, not passed on as an empty
          // value.
          reportLorries(call, [item], { VehicleNumber, ...(PlanStartTime && { PlanStartTime }) });
        });
      },
    },
  },
  [EVERYONE]: {
    acts: {
      'Purchase.SendPurchaseBill.Query': query,
      'Exchange.PurchaseBill.Query': query,
      'Exchange.SellBill.Query': query,
      'Money.PaymentVoucher.Query': query,
    },
    views: {
      VSendSellBillList: (call) => exchangeRows(call, 'sales', 'From'),
      VSendPurchaseBillList: (call) => exchangeRows(call, 'purchase', 'From'),
      VReceivePurchaseBillList: (call) => exchangeRows(call, 'sales', 'To'),
      VReceiveSellBillList: (call) => exchangeRows(call, 'purchase', 'To'),
      // One row for each bill. A sender whose name isn't known is shown by the general word for a
      // buyer.
      VMReceivePurchaseBillList: (call) =>
        exchangedBills(call, 'purchase', 'To').map(({ Id, SenderUser }) => ({
          Id,
          Buyer: memberName(SenderUser) || '采购员',
        })),
      fn_ExchangeBillStateSummary:
        (call): View =>
        ({ BeginDate, EndDate }) => [countWaiting(call, BeginDate, EndDate)],
      fn_GetExchangeBillPaymentVoucher:
        (call): View =>
        ({ BillId }) =>
          findVoucher(call, BillId),
    },
  },
});
