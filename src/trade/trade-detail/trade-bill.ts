import { type ItemLine, type ItemTotals, productText, sumItems } from '../../framework/item-table/item-line';
import { PageDetailPublic } from '../page-detail-public';
import type { ReceivedBillItem, SentBillItem } from '../trade-bill.service';

/** An item of a sent or a received bill, which name the tons in their own ways. */
export type TradeItem = Omit<SentBillItem & ReceivedBillItem, 'DFUnitWeight' | 'DFQuantity' | 'DFShuliang' | 'ItemId'> &
  Partial<Pick<SentBillItem & ReceivedBillItem, 'DFQuantity' | 'DFShuliang' | 'ItemId'>>;

/** A bill that the company has made from a received one. */
export interface OwnBill {
  id: number;
  oddNumber: string;
}

/** An exchanged bill, whichever way it has gone. */
export interface TradeBill<Header extends object> {
  header: Header;
  /** A received bill has one row for each item here, and counts all that came in its totals. */
  items: TradeItem[];
  totals: ItemTotals;
  auditTotals: ItemTotals | null;
  ownBills: OwnBill[];
}

/** A labelled value; a row without one isn't shown. */
export type Fact = readonly [label: string, value: string | null | undefined];

interface Party {
  company: string;
  person: string | null | undefined;
}

export const toOrdered = (item: TradeItem): ItemLine => ({
  name: productText(item.DFProductName, item.DFSpecificationName, item.DFLength, item.DFMaterialName),
  place: item.DFOriginName,
  Price: item.DFPrice,
  UnitNumber: item.DFUnitNumber,
  Quantity: item.DFShuliang ?? item.DFQuantity,
  Amount: item.DFAmount,
});

export const toAudited = (item: TradeItem): ItemLine => ({
  ...toOrdered(item),
  Price: item.AuditPrice,
  UnitNumber: item.AuditUnitNumber,
  Quantity: item.AuditQuantity,
  Amount: item.AuditAmount,
});

export function toTradeBill<Header extends { IsPurchaseAudit: boolean }, Item extends TradeItem>(
  header: Header,
  rows: Item[],
  findOwnBill?: (item: Item) => OwnBill,
): TradeBill<Header> {
  const ownBills = findOwnBill ? rows.map(findOwnBill).filter((one) => one.oddNumber) : [];
  return {
    header,
    items: rows.filter(({ ItemId }, index) => !ItemId || rows.findIndex((one) => one.ItemId === ItemId) === index),
    totals: sumItems(rows.map(toOrdered)),
    auditTotals: header.IsPurchaseAudit ? PageDetailPublic.countAuditTotal(rows) : null,
    ownBills: ownBills.filter(isNew),
  };
}

/** Neither its id nor its number has come before, or only one of them. */
const isNew = ({ id, oddNumber }: OwnBill, index: number, all: readonly OwnBill[]): boolean =>
  all.findIndex((one) => one.id === id) === index || all.findIndex((one) => one.oddNumber === oddNumber) === index;

/**
 * Who sells, who settles and who buys. With a copy the bill was passed on: whoever has it is the other side of the deal,
 * and the receiver only settles the account.
 */
export function toParties(kind: 'sales' | 'purchase', sender: Party, receiver: Party, copy: Party): Fact[] {
  const isPassedOn = Boolean(copy.person);
  const other = isPassedOn ? copy : receiver;
  const [seller, buyer] = kind === 'sales' ? [sender, other] : [other, sender];
  return [
    ['卖方公司', seller.company],
    ['卖方销售', seller.person],
    ['结算公司', isPassedOn ? receiver.company : null],
    ['结算人员', isPassedOn ? receiver.person : null],
    ['买方公司', buyer.company],
    ['买方采购', buyer.person],
  ];
}
