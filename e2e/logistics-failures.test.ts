/*
 * Signs one fleet order as two steps for failingRoad: wait for the form, then mark it as fully
 * received and save. The steps work on the page, while isDone reads the platform's books.
 */
import type { Platform } from '../platform/server';
import { fleetOrders } from '../platform/world/fleet-orders';
import { booksOf } from '../platform/world/table';
import { failingRoad } from './support/failing-road';

/** The newest of the fleet, which nobody has signed. */
const ID = 11_095;
const findOrder = (platform: Platform) => fleetOrders(booksOf(platform, 1001)).find((one) => one.Id === ID)!;

failingRoad('a fleet order is signed', {
  path: `logistics-carriage/sign/${ID}`,
  steps: [
    { see: (page) => page.getByLabel('签收件数').first() },
    {
      act: async (page) => {
        await page.getByLabel('全部签收').setChecked(true);
        await page.getByRole('button', { name: '保存' }).tap();
      },
      see: (page) => page.getByText('签收成功'),
      // One item that is a single unit short leaves the order undone.
      isDone: (platform) => findOrder(platform).items.every((item) => item.ReceiptUnitNumber === item.UnitNumber),
    },
  ],
});
