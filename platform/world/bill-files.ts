import { type Books, companyTable } from './table';

/** A file of a bill; its bytes lie in the storage. */
export interface BillFile {
  Id: number;
  /** Kind and id of the bill: "Steel.SellBill", "Steel.PurchaseBill", "Steel.LogisticsOrder" … */
  Namespace: string;
  BillId: number;
  FileName: string;
  /** The type of the paper as a text: "1" is the signed receipt, "8" the contract. */
  Source: string;
  PublishDate: string;
  UploadUser: number;
}

export const billFiles = companyTable<BillFile>();

/** The number beside a bill's 附件. */
export const countFiles = (books: Books, namespace: string, billId: number): number =>
  billFiles(books).filter((one) => one.BillId === billId && one.Namespace === namespace).length;
