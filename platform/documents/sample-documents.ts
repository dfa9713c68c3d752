import { readFileSync } from 'node:fs';
import type { NewDocument, Shelf } from './document-store';

const read = new Map<string, Uint8Array<ArrayBuffer>>();

/** The content of a file in `samples/`. */
export function sampleFile(name: string): Uint8Array<ArrayBuffer> {
  const content = read.get(name) ?? new Uint8Array(readFileSync(new URL(`./samples/${name}`, import.meta.url)));
  read.set(name, content);
  return content;
}

/** A picture of which the phone lost the connection at once. */
const BROKEN = new Uint8Array([0xff, 0xd8]);

const SELLER = { id: 10001, name: '林小禾' };
const STOREKEEPER = { id: 10003, name: '周小仓' };
const NO_TYPE = '';

type Sample = Omit<NewDocument, 'content'> & { sample?: string };

/** Everything that a bill can have, the oldest first. */
const SAMPLES: readonly Sample[] = [
  { fileName: '现场照片.jpg', source: '9', uploader: STOREKEEPER },
  { fileName: '卸货说明.txt', source: NO_TYPE, uploader: SELLER, sample: 'notice.txt' },
  {
    fileName: '过磅单.jpg',
    source: '3',
    uploader: STOREKEEPER,
    sample: 'weighing-slip.jpg',
    load: { carNo: '样A·12345', tons: 30.74, amount: null },
  },
  {
    fileName: '送货单回单联-河东样例库-长桥样例建设东环大桥项目签收.jpg',
    source: '1',
    uploader: STOREKEEPER,
    sample: 'delivery-note-2.jpg',
    load: { carNo: '样B·67890', tons: 51.268, amount: 175843.24 },
  },
  {
    fileName: '送货单.jpg',
    source: '1',
    uploader: STOREKEEPER,
    sample: 'delivery-note-1.jpg',
    folderType: 1,
    load: { carNo: '样A·12345', tons: 61.943, amount: 212464.45 },
  },
  { fileName: '装车明细.xlsx', source: '6', uploader: SELLER, sample: 'loading-list.xlsx', folderType: 2 },
  { fileName: '补充协议.docx', source: '8', uploader: SELLER, sample: 'agreement.docx' },
  { fileName: '购销合同.pdf', source: '8', uploader: SELLER, sample: 'contract.pdf' },
];

/** The bill of each kind that has every kind of file, contract and lorry. */
export const FULL_BILL = 240;

/** What lies on a shelf before anybody uploads: everything for the one bill, up to four files for the others. */
export function samplesOf({ billId }: Shelf): NewDocument[] {
  if (!billId) return [];
  const samples = billId === FULL_BILL ? SAMPLES : SAMPLES.slice(2).filter((_, index) => (billId + index) % 5 > 2);
  return samples.map(({ sample, ...document }) => ({ ...document, content: sample ? sampleFile(sample) : BROKEN }));
}
