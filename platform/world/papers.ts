import { type FilePlace, addFile, filesAt, type NewFile, ownBill } from './bill-files';
import { exchangeBills } from './exchange-bills';
import { asPartner } from './firms';
import { logisticsOrders } from './logistics-orders';
import { purchaseBills } from './purchase-bills';
import { salesBills } from './sales-bills';
import type { Books } from './table';

/** The papers that a bill says it has: column, type of the file, and how it looks. */
const PAPERS = [
  { columns: ['IsTransfered'], Source: '2', FileName: '出库单.jpg', Sample: 'delivery-note-1.jpg' },
  {
    columns: ['IsAttachmentReceipt', 'IsReceipt', 'IsReceip'],
    Source: '1',
    FileName: '签收单.jpg',
    Sample: 'delivery-note-2.jpg',
  },
  { columns: ['IsWarranty'], Source: '5', FileName: '质保书.jpg', Sample: 'certificate.jpg' },
] as const;

type Marks = Record<string, unknown>;
type MarkedBill = { Id: number; BilledDate: string };

const TABLES: Record<string, (books: Books) => MarkedBill[]> = {
  'Steel.SellBill': salesBills,
  'Steel.PurchaseBill': purchaseBills,
  'Steel.LogisticsOrder': logisticsOrders,
};

/** The sample history ends with the papers of all its bills. */
export function filePapers(books: Books): void {
  for (const [namespace, bills] of Object.entries(TABLES)) {
    for (const bill of bills(books)) fileMarked(books, ownBill(namespace, bill.Id), bill);
  }
  const self = asPartner(books.company)?.value;
  for (const bill of exchangeBills(books.platform)) {
    if (bill.To !== self) continue;
    const namespace = bill.Kind === 'sales' ? 'Steel.SellBill' : 'Steel.PurchaseBill';
    fileMarked(books, { ...ownBill(namespace, bill.Id), Side: 0 }, bill);
  }
}

function fileMarked(books: Books, place: FilePlace, bill: MarkedBill): void {
  for (const { columns, ...paper } of PAPERS) {
    if (!columns.some((column) => (bill as Marks)[column])) continue;
    const file: NewFile = { ...paper, UploadUser: 10_003, PublishDate: `${bill.BilledDate} 16:20:00` };
    addFile(books, place, file);
  }
}

/** After an upload or a deletion: lists show at once which papers a bill has. */
export function markPapers(books: Books, place: FilePlace): void {
  if (place.Host !== 'kvrp' || place.Side === 0) return;
  const bill: Marks | undefined = TABLES[place.Namespace]?.(books).find((one) => one.Id === place.BillId) as
    Marks | undefined;
  if (!bill) return;
  const files = filesAt(books, place);
  for (const { columns, Source } of PAPERS) {
    for (const column of columns) {
      if (column in bill) bill[column] = files.some((file) => file.Source === Source) ? 1 : 0;
    }
  }
}
