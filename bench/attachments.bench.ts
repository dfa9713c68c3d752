import { logIn } from '../e2e/support/account';
import { addFile, ownBill } from '../platform/world/bill-files';
import { booksOf } from '../platform/world/table';
import { type Builds, type Line, median, ms } from './bench';
import { measureScroll } from './lists.bench';
import { withPhones } from './phone';

const FILES = 200;
const SWIPES = 7;

/** A bill with two hundred files, every other one a photograph. */
export default async function attachments({ chromium: executablePath, demo }: Builds): Promise<Line[]> {
  const bill = ownBill('Steel.SitePlanBill', 2);
  const frames: number[] = [];
  let pictures = 0;
  return withPhones(executablePath, demo, async (takePhone, platform) => {
    for (let index = 0; index < FILES; index++) {
      const [name, Sample] = index % 2 ? ['jpg', 'delivery-note-1.jpg'] : ['pdf', 'contract.pdf'];
      addFile(booksOf(platform, 1001), bill, { FileName: `第${index}份.${name}`, Source: '1', Sample });
    }
    const { page, slowDown } = await takePhone();
    page.on('request', (request) => (pictures += /\/storage\/files\/.*jpg$/.test(request.url()) ? 1 : 0));
    await logIn(page);
    await page.goto(`/app/mobileh5ui/attach/17/${bill.BillId}`);
    await page.getByText(`第${FILES - 1}份.jpg`).waitFor();
    await page.waitForTimeout(2000);
    const before = pictures;
    await slowDown();
    for (let run = 0; run < SWIPES; run++) {
      frames.push(await measureScroll(page));
    }
    return [
      ['Files: longest frame while 200 scroll, CPU 4 times slower', ms(median(frames))],
      ['Files: pictures loaded of 100, on opening and after 7 swipes', `${before} and ${pictures}`],
    ];
  });
}
