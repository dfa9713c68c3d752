/** The bill lists of the web variant, in the order of their tabs. An outlet is named like its list. */
export const TRANSACTION_LISTS = [
  { label: '接收采购单', value: 'sell_purchase' },
  { label: '接收销售单', value: 'gather_sales' },
  { label: '发送采购单', value: 'gather_purchase' },
  { label: '发送销售单', value: 'sell_sales' },
] as const;

export type TransactionList = (typeof TRANSACTION_LISTS)[number]['value'];

/** The stored preference may be older than the lists. */
export function isTransactionList(value: string | null | undefined): value is TransactionList {
  return TRANSACTION_LISTS.some((list) => list.value === value);
}

/** The address of a bill list, for `navigateByUrl`. */
export function transactionUrl(list: TransactionList): string {
  return `/home/transaction/(${list}:${list})`;
}
