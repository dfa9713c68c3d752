/**
 * Something has been done to a bill: a number, a contract, a receipt, a signature, a lorry, a file, an approval, a change,
 * its end. Lists and details that show bills read them anew.
 */
export const BILL_CHANGED = 'billchanged';
