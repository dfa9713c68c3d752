import { timeText } from './day';
import { type Books, companyTable, nextId } from './table';

/** Which bill a file belongs to: the same number is another bill elsewhere. */
export interface FilePlace {
  /** The service that keeps it: "kvrp", "fvnt", "doc" or "kvrp3". */
  Host: string;
  /** "Steel.SellBill", "Steel.PurchaseBill", "Steel.LogisticsOrder" … */
  Namespace: string;
  BillId: number;
  /** `OWN_SIDE`, or 0 for a received bill, which goes by the id of its exchange bill. */
  Side: number;
}

export interface BillFile extends FilePlace {
  Id: number;
  FileName: string;
  /** The type of the paper as a text: "1" is the signed receipt, "8" the contract. */
  Source: string;
  PublishDate: string;
  UploadUser: number | null;
  /** The company that has added it; its partner reads it too, and leaves it there. */
  TenantId: number;
  /** 1 and 2 are sent to the partner, 4 is shared. */
  FolderType: number;
  CarNo: string | null;
  Quantity: number | null;
  Amount: number | null;
  /** The ready-made file with its content; none for what somebody has uploaded. */
  Sample: string | null;
}

export const OWN_SIDE = -1;
/** Files that only go to whoever settles the account, and those for everybody. */
const COPY_FOLDER = 2;
const SHARED_FOLDER = 4;

export const billFiles = companyTable<BillFile>();

export const ownBill = (Namespace: string, BillId: number): FilePlace => ({
  Host: 'kvrp',
  Namespace,
  BillId,
  Side: OWN_SIDE,
});

/** The company's document library: approvals keep their files here. */
export const LIBRARY: FilePlace = { ...ownBill('library', 0), Host: 'doc' };

/** The files of one bill, in the order in which they came. */
export const filesAt = (books: Books, { Host, Namespace, BillId, Side }: FilePlace): BillFile[] =>
  billFiles(books).filter(
    (one) => one.BillId === BillId && one.Namespace === Namespace && one.Host === Host && one.Side === Side,
  );

const keyOf = ({ Host, Namespace, BillId, Side }: FilePlace) => `${Host} ${Namespace} ${BillId} ${Side}`;

/** The same for a list that asks for every bill's files. */
export function readFolders(books: Books): (place: FilePlace) => readonly BillFile[] {
  const folders = new Map<string, BillFile[]>();
  for (const file of billFiles(books)) {
    const folder = folders.get(keyOf(file));
    if (folder) folder.push(file);
    else folders.set(keyOf(file), [file]);
  }
  return (place) => folders.get(keyOf(place)) ?? [];
}

/** What a company may read of a folder that it shares with its partner. */
export const readableBy = (tenantId: number, files: readonly BillFile[]): BillFile[] =>
  files.filter((one) => one.FolderType !== COPY_FOLDER || one.TenantId === tenantId);

export type NewFile = Pick<BillFile, 'FileName' | 'Source'> & Partial<BillFile>;

export function makeFile(books: Books, place: FilePlace, file: NewFile): BillFile {
  return {
    PublishDate: timeText(books.platform.now()),
    UploadUser: null,
    TenantId: books.company.CompanyInfoID,
    FolderType: SHARED_FOLDER,
    CarNo: null,
    Quantity: null,
    Amount: null,
    Sample: null,
    ...file,
    ...place,
    Id: nextId({ platform: books.platform }, 'document', 50_001),
  };
}

export const addFile = (books: Books, place: FilePlace, file: NewFile): void =>
  void billFiles(books).push(makeFile(books, place, file));
