// Makes the sample files that lie beside this script: `npx tsx platform/documents/make-samples.ts`. Needs Chromium.
import { chromium, type Browser } from '@playwright/test';
import { mkdir, writeFile } from 'node:fs/promises';
import { crc32 } from 'node:zlib';

/**
 * The slash at the end matters: without it, new URL(name, FOLDER) would put a file in place of
 * samples and not inside it.
 */
const FOLDER = new URL('./samples/', import.meta.url);
const SELLER = '青禾样例钢铁贸易有限公司';
const BUYER = '长桥样例建设有限公司';
/**
 * Each row follows the order of HEADS. The tons are repeated in sample-documents.ts: all three
 * rows give 30.708 + 20.560 + 10.675 = 61.943, the first two 51.268, so a weight changed here has
 * to change there too.
 */
const GOODS = [
  ['螺纹钢', 'Φ16*9m', 'HRB400E', '北岭样钢', '12', '30.708'],
  ['螺纹钢', 'Φ20*12m', 'HRB400E', '临溪样钢', '8', '20.560'],
  ['盘螺', 'Φ8', 'HRB400', '东屿样轧', '5', '10.675'],
];
const HEADS = ['品名', '规格', '材质', '产地', '件数', '数量(吨)'];

// ---- photographs: a sheet of paper on a table, taken by hand ---------------------------------------------------------

interface Photo {
  name: string;
  title: string;
  lines: string[];
  /**
   * Cells in the order of HEADS; an empty list leaves out the whole table, heads included.
   */
  rows: string[][];
  /** How the paper lies before the camera. */
  turn: string;
  table: string;
}

/**
 * The papers agree with the loads in sample-documents.ts: the same car numbers, and gross 46.260
 * less tare 15.520 gives the 30.74 tons there.
 */
const PHOTOS: Photo[] = [
  {
    name: 'delivery-note-1.jpg',
    title: '送 货 单',
    lines: [`收货单位：${BUYER}`, '车号：样A·12345', '提货地点：青禾一号库'],
    rows: GOODS,
    turn: 'rotate3d(1, -0.4, 0.12, 14deg) rotate(-2.5deg)',
    table: '#6b4f3a',
  },
  {
    name: 'delivery-note-2.jpg',
    title: '送 货 单（回单联）',
    lines: [`收货单位：${BUYER}`, '车号：样B·67890', '提货地点：河东样例库'],
    rows: GOODS.slice(0, 2),
    turn: 'rotate3d(1, 0.5, -0.2, 18deg) rotate(3deg)',
    table: '#59636b',
  },
  {
    name: 'weighing-slip.jpg',
    title: '称 重 单',
    lines: ['车号：样A·12345', '毛重：46.260 吨', '皮重：15.520 吨', '净重：30.740 吨'],
    rows: [],
    turn: 'rotate3d(0.6, 1, 0.1, -16deg) rotate(1.5deg)',
    table: '#3f4a44',
  },
  {
    name: 'certificate.jpg',
    title: '质 量 证 明 书',
    lines: ['生产厂：北岭样钢', '炉批号：BL-2026-0317', '屈服强度：435 MPa', '抗拉强度：605 MPa', '结论：合格'],
    rows: [],
    turn: 'rotate3d(1, 0.1, 0, 10deg) rotate(-1deg)',
    table: '#7b6a58',
  },
];

/**
 * The perspective on the body turns the rotation of the sheet into the slant that a camera sees.
 * The texts go into the markup as they are, so an angle bracket or ampersand in one would be read
 * as HTML.
 */
const photoPage = ({ title, lines, rows, turn, table }: Photo) => `<!doctype html><style>
  body { margin: 0; width: 900px; height: 1200px; overflow: hidden; display: grid; place-items: center; perspective: 1500px;
    background: radial-gradient(circle at 30% 20%, color-mix(in srgb, ${table}, white 22%), ${table} 70%, color-mix(in srgb, ${table}, black 35%)) }
  main { width: 700px; min-height: 880px; padding: 56px 48px; box-sizing: border-box; transform: ${turn}; color: #26324a;
    font: 25px/1.9 'Noto Serif CJK SC', serif; background: linear-gradient(105deg, #fbfaf4, #eeece2 55%, #dcd9cd);
    box-shadow: -14px 26px 46px rgb(0 0 0 / 50%) }
  h1 { margin: 0 0 26px; text-align: center; font-size: 42px }
  p { margin: 0 }
  table { width: 100%; margin: 26px 0; border-collapse: collapse; font-size: 18px }
  td, th { border: 2px solid #55617a; padding: 2px 6px; white-space: nowrap }
  .name { float: right; margin-top: 40px; font: italic 44px 'Noto Serif CJK SC'; color: #1d3fa8; transform: rotate(-7deg) }
</style><main><h1>${title}</h1><p>${SELLER}</p>${lines.map((line) => `<p>${line}</p>`).join('')}
${rows.length ? `<table><tr>${cells('th', HEADS)}</tr>${rows.map((row) => `<tr>${cells('td', row)}</tr>`).join('')}</table>` : ''}
<p class="name">已核对</p></main>`;

/**
 * Stands below photoPage, which works because photoPage first runs at the end of the script, when
 * this constant is set.
 */
const cells = (tag: string, texts: string[]) => texts.map((text) => `<${tag}>${text}</${tag}>`).join('');

/**
 * The viewport has the size of the page's body, 900 by 1200, so the picture holds the whole table
 * top and no margin.
 */
async function takePhoto(browser: Browser, photo: Photo): Promise<Buffer> {
  const page = await browser.newPage({ viewport: { width: 900, height: 1200 } });
  await page.setContent(photoPage(photo));
  const picture = await page.screenshot({ type: 'jpeg', quality: 50 });
  await page.close();
  return picture;
}

// ---- the contract ----------------------------------------------------------------------------------------------------

const CLAUSES = [
  '卖方按本合同所列品名、规格和数量向买方供货，数量以实际过磅为准。',
  '买方应在提货前支付全部货款，逾期提货的仓储费用由买方承担。',
  '质量异议应在货到后七日内以书面形式提出，并保留原状。',
  '本合同一式两份，双方各执一份，自签字盖章之日起生效。',
];

/**
 * The page stays open until the browser closes at the end of the script, so the PDF has to be
 * awaited before that.
 */
async function printContract(browser: Browser): Promise<Buffer> {
  const page = await browser.newPage();
  await page.setContent(`<!doctype html><html lang="zh-CN"><title>购销合同</title><style>
    body { font: 12pt/1.9 'Noto Sans CJK SC', sans-serif } h1, th { font-weight: 400 } h1 { text-align: center }
    table { width: 100%; border-collapse: collapse } td, th { border: 1px solid #444; padding: 4px }
    </style><h1>购销合同</h1><p>卖方：${SELLER}</p><p>买方：${BUYER}</p>
    <table><tr>${cells('th', HEADS)}</tr>${GOODS.map((row) => `<tr>${cells('td', row)}</tr>`).join('')}</table>
    <ol>${cells('li', CLAUSES)}</ol>`);
  return page.pdf({ format: 'A4', margin: { top: '2cm', bottom: '2cm', left: '2cm', right: '2cm' }, tagged: false });
}

// ---- office documents: a few XML files in an archive -----------------------------------------------------------------

/** An archive without compression: the parts are small, and every reader takes it. */
function archive(parts: Record<string, string>): Buffer {
  const files: Buffer[] = [];
  const index: Buffer[] = [];
  let offset = 0;
  for (const [name, text] of Object.entries(parts)) {
    // Lengths and checksum must be those of the UTF-8 bytes: a Chinese character here counts one
    // in the string but three in the buffer.
    const [path, content] = [Buffer.from(name), Buffer.from(text)];
    // Version, flags, method, time, date, checksum, both sizes, length of the name, no extra field.
    const common = Buffer.alloc(26);
    // 20 stands for version 2.0, 0x800 marks the names as UTF-8, and method 0 means stored. The
    // date 0x21 is 1 January 1980, the first that the format knows (month 1 shifted by five bits,
    // plus day 1); being fixed, it lets the same parts give the same bytes on each run.
    [20, 0x800, 0, 0, 0x21].forEach((value, position) => common.writeUInt16LE(value, position * 2));
    common.writeUInt32LE(crc32(content), 10);
    // Without compression the packed and the unpacked size are equal.
    common.writeUInt32LE(content.length, 14);
    common.writeUInt32LE(content.length, 18);
    common.writeUInt16LE(path.length, 22);
    const file = Buffer.concat([Buffer.from('PK\x03\x04'), common, path, content]);
    // The directory's entry goes on for 14 bytes after the common fields. All stay zero but the
    // last four, the offset by which a reader finds the file.
    const place = Buffer.alloc(14);
    place.writeUInt32LE(offset, 10);
    index.push(Buffer.from('PK\x01\x02\x14\x00'), common, place, path);
    files.push(file);
    offset += file.length;
  }
  const directory = Buffer.concat(index);
  // The two counts, for this disk and for the whole archive, are equal because there is one disk.
  // After the loop, offset is the length of all files together, which is where the directory
  // begins.
  const end = Buffer.alloc(18);
  end.writeUInt16LE(files.length, 4);
  end.writeUInt16LE(files.length, 6);
  end.writeUInt32LE(directory.length, 8);
  end.writeUInt32LE(offset, 12);
  return Buffer.concat([...files, directory, Buffer.from('PK\x05\x06'), end]);
}

const XML = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
const SCHEMAS = 'http://schemas.openxmlformats.org';
const MAIN_TYPE = 'application/vnd.openxmlformats-officedocument';

/** What both kinds of document begin with: the types of the parts, and which part is the document. */
const frame = (document: string, types: Record<string, string>) => ({
  '[Content_Types].xml': `${XML}<Types xmlns="${SCHEMAS}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Default Extension="xml" ContentType="application/xml"/>${Object.entries(
    types,
  )
    .map(([part, type]) => `<Override PartName="/${part}" ContentType="${MAIN_TYPE}.${type}+xml"/>`)
    .join('')}</Types>`,
  '_rels/.rels': relations('officeDocument', document),
});

/**
 * One relationship to a part, hence the fixed rId1, to which the workbook's sheet refers. The
 * target is relative to the folder of the part it belongs to: worksheets/sheet1.xml leads to
 * xl/worksheets/sheet1.xml.
 */
const relations = (type: string, target: string) =>
  `${XML}<Relationships xmlns="${SCHEMAS}/package/2006/relationships"><Relationship Id="rId1" Type="${SCHEMAS}/officeDocument/2006/relationships/${type}" Target="${target}"/></Relationships>`;

function writeAgreement(): Buffer {
  const paragraphs = ['补充协议', `甲方：${SELLER}`, `乙方：${BUYER}`, ...CLAUSES]
    .map((text) => `<w:p><w:r><w:t>${text}</w:t></w:r></w:p>`)
    .join('');
  return archive({
    ...frame('word/document.xml', { 'word/document.xml': 'wordprocessingml.document.main' }),
    'word/document.xml': `${XML}<w:document xmlns:w="${SCHEMAS}/wordprocessingml/2006/main"><w:body>${paragraphs}</w:body></w:document>`,
  });
}

/**
 * The type inlineStr keeps each text in its cell, so no part with shared strings is needed; it
 * also makes the numbers texts. Cells carry no addresses and take their places from their order.
 */
function writeLoadingList(): Buffer {
  const rows = [HEADS, ...GOODS].map(
    (row) => `<row>${row.map((text) => `<c t="inlineStr"><is><t>${text}</t></is></c>`).join('')}</row>`,
  );
  return archive({
    ...frame('xl/workbook.xml', {
      'xl/workbook.xml': 'spreadsheetml.sheet.main',
      'xl/worksheets/sheet1.xml': 'spreadsheetml.worksheet',
    }),
    'xl/workbook.xml': `${XML}<workbook xmlns="${SCHEMAS}/spreadsheetml/2006/main" xmlns:r="${SCHEMAS}/officeDocument/2006/relationships"><sheets><sheet name="装车明细" sheetId="1" r:id="rId1"/></sheets></workbook>`,
    'xl/_rels/workbook.xml.rels': relations('worksheet', 'worksheets/sheet1.xml'),
    'xl/worksheets/sheet1.xml': `${XML}<worksheet xmlns="${SCHEMAS}/spreadsheetml/2006/main"><sheetData>${rows.join('')}</sheetData></worksheet>`,
  });
}

const browser = await chromium.launch({ executablePath: process.env['CHROMIUM'] ?? '/usr/bin/chromium' });
await mkdir(FOLDER, { recursive: true });
/**
 * Everything is made in memory first: if a page fails to render, the sample files already in the
 * folder stay as they were.
 */
const made: Record<string, Buffer> = {
  'contract.pdf': await printContract(browser),
  'agreement.docx': writeAgreement(),
  'loading-list.xlsx': writeLoadingList(),
  // A phone lost the connection at once.
  'broken.jpg': Buffer.from([0xff, 0xd8]),
  'notice.txt': Buffer.from('卸货前请提前一小时联系收货人。\n东环大桥项目 2 号门进场，限高 4.2 米。\n'),
};
for (const photo of PHOTOS) made[photo.name] = await takePhoto(browser, photo);
await browser.close();
for (const [name, content] of Object.entries(made)) {
  await writeFile(new URL(name, FOLDER), content);
  console.log(`${name.padEnd(24)} ${(content.length / 1000).toFixed(1)} kB`);
}
