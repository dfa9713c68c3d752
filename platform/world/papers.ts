import { addFile, type FilePlace, filesAt, ownBill } from './bill-files';
import { pastTime } from './day';
import { exchangedBills, folderOf } from './exchange-bills';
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

/** The sample history ends with the papers of all bills of a company. */
export function filePapers(books: Books): void {
  for (const [namespace, bills] of Object.entries(TABLES)) {
    for (const bill of bills(books)) fileMarked(books, ownBill(namespace, bill.Id), bill);
  }
  // Partners elsewhere send papers with their bills.
  for (const bill of [...exchangedBills(books, 'sales', 'To'), ...exchangedBills(books, 'purchase', 'To')]) {
    const folder = folderOf(books.platform, bill);
    if (folder.books.company !== books.company || !bill.IsReceiveGoods) continue;
    const marks = { IsTransfered: bill.Id % 2, IsReceipt: Number(bill.Id % 5 < 2) };
    fileMarked(books, folder.place, { ...bill, ...marks });
  }
}

function fileMarked(books: Books, place: FilePlace, bill: MarkedBill): void {
  for (const { columns, ...paper } of PAPERS) {
    if (!columns.some((column) => (bill as Marks)[column])) continue;
    const PublishDate = pastTime(books.platform, bill.BilledDate, '16:20:00');
    addFile(books, place, { ...paper, UploadUser: 10_003, PublishDate });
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
