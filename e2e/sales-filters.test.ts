/*
 * Compares the totals on the desk and in the list with sums worked out here from the platform's
 * rows. Each round sets two or three filters together, and a predicate beside each entry says
 * which rows it should leave. Before a round touches the screen, it checks that its filters make a
 * difference in the data, so that a right total proves something.
 */
import { salesRows } from '../platform/world/sales-bills';
import { booksOf } from '../platform/world/table';
import { goTo, openScreen } from './support/app';
import { choose } from './support/sales';
import { expect, test } from './support/test';

/**
 * Derived from `salesRows`, so a predicate that reads a field the rows don't have fails the type
 * check.
 */
type Row = ReturnType<typeof salesRows>[number];
/** A filter, one of its entries, and the items that this leaves. */
type Choice = [label: string, entry: string, isLeft: (row: Row) => boolean];

/** Chosen together, so that all of them are tried in a few steps. */
const ROUNDS: Choice[][] = [
  [
    ['客户', '长桥样例建设', (row) => row.CustomerId === 101],
    ['是否签收', '否', (row) => row.ReceiptQuantityStare === 1],
  ],
  [
    ['工程', '东环大桥项目', (row) => row.ProjectId === 1],
    ['已传签收单', '否', (row) => row.IsAttachmentReceipt === 0],
  ],
  [
    ['公司', '青禾本部', (row) => row.CompanyId === 1],
    ['品名', '螺纹钢', (row) => row.ProductNameId === 1],
    ['是否派车', '是', (row) => row.IsDeliver === 1],
  ],
  [
    ['产地', '北岭样钢', (row) => row.Origin === 1],
    ['业务组', '建材一部', (row) => row.TeamId === 1],
    ['库存商城单', '否', (row) => row.IsHasStock === 0],
  ],
  [
    ['业务员', '林小禾', (row) => row.Seller === 10001],
    ['提货仓库', '青禾一号库', (row) => row.PickWarehouseId === 1],
    ['已传出库单', '否', (row) => row.IsTransfered === 0],
  ],
  [
    ['发运责任', '代运', (row) => row.Responsibility === 2],
    ['是否审单', '否', (row) => row.IsReaudit === 0 && row.IsAudit === 0],
    ['已传质保书', '否', (row) => row.IsWarranty === 0],
  ],
  [
    ['是否审单', '已复核', (row) => row.IsReaudit === 1],
    ['销售类型', '先销后进', (row) => row.SubType === 2],
  ],
];

/**
 * Sums the pieces of the rows that pass all the choices. `every` is true for an empty list, so no
 * choices give the total of all rows.
 */
const piecesOf = (rows: readonly Row[], choices: readonly Choice[]): number =>
  rows.filter((row) => choices.every(([, , isLeft]) => isLeft(row))).reduce((sum, row) => sum + row.UnitNumber, 0);

test('the desk and the list know what was sold this month, and each filter leaves what it names', async ({
  page,
  platform,
}) => {
  const month = salesRows(booksOf(platform, 1001)).filter((row) => row.BilledDate >= '2026-03-01');
  const pieces = page.getByRole('definition').first();
  const all = piecesOf(month, []).toLocaleString('en');
  await openScreen(page, 'home/stock');
  await expect(page.locator('app-totals-panel .value').first()).toHaveText(all);
  await goTo(page, 'sales-bill');
  await expect(pieces).toHaveText(all);
  for (const choices of ROUNDS) {
    const left = piecesOf(month, choices);
    for (const choice of choices) {
      // The sum with this one filter left out. If 120 pieces are left and 300 without it, the
      // filter matters; were both 120, the screen could ignore it and still show the right total.
      const without = piecesOf(
        month,
        choices.filter((one) => one !== choice),
      );
      expect.soft(left > 0 && left < without, `${choice[0]} matters: ${left} of ${without}`).toBe(true);
    }
    await page.getByRole('button', { name: '设置筛选条件' }).tap();
    // Clears what the round before has set, as its filters would otherwise narrow this one too.
    await page.getByRole('button', { name: '重置' }).tap();
    for (const [label, entry] of choices) await choose(page, label, entry);
    await page.getByRole('button', { name: '保存' }).tap();
    // A soft check lets the other rounds run after a mismatch, and the joined labels tell which
    // round failed.
    await expect.soft(pieces, choices.map(([label]) => label).join()).toHaveText(left.toLocaleString('en'));
  }
});
