/*
 * Works the editors of the demo screen inside its filter drawer, which is opened before each test.
 * One test picks and types values and compares the query that saving puts on the screen. The other
 * goes back through history and checks that a step closes just the uppermost layer and drops what
 * was not confirmed.
 */
import type { Page } from '@playwright/test';
import { openScreen } from './support/app';
import { expect, test } from './support/test';

const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const pressBack = (page: Page) => page.evaluate(() => history.back());

/**
 * Picks an item from the list behind a field. It returns only when the list is gone and the field
 * shows the item, because a list still closing would mix its radios with those of the next one.
 */
async function pick(page: Page, name: string, item: string): Promise<void> {
  await field(page, name).tap();
  await page.getByRole('radio', { name: item, exact: true }).tap();
  await expect(page.getByRole('radio')).toHaveCount(0);
  await expect(field(page, name)).toHaveValue(item);
}

test.beforeEach(async ({ page }) => {
  await openScreen(page, 'demo/editors');
  await button(page, '筛选').tap();
});

test('a drawer gives what was picked and typed, and one choice fills or narrows others', async ({ page }) => {
  await pick(page, '签收状态', '未签收');
  // The project alone fills customer, company and team; picking another customer below replaces
  // the project and the team again.
  await pick(page, '工程', '东环大桥项目');
  await expect(field(page, '客户')).toHaveValue('长桥样例建设');
  await expect(field(page, '公司')).toHaveValue('青禾本部');
  await expect(field(page, '业务组')).toHaveValue('建材一部');

  await pick(page, '客户', '晨曦样例贸易');
  await expect(field(page, '工程'), 'the only project of the customer').toHaveValue('东环新城一期');
  await expect(field(page, '业务组')).toHaveValue('工程部');

  await pick(page, '品名', '抗震螺纹钢');
  await field(page, '材质').tap();
  // The product picked above narrows the list to its own two materials, after the entry for no
  // choice.
  await expect(page.getByRole('radio')).toHaveText(['请选择', 'HRB400E', 'HRB600E']);
  await page.getByRole('radio', { name: 'HRB600E' }).tap();

  // Typed as 12.5, the quantity is expected in the query as '12.500'.
  await field(page, '数量').fill('12.5');
  await field(page, '开始日期').tap();
  // Clearing must give an empty StartDate, while the untouched EndDate keeps its preset day.
  await button(page, '清空').tap();
  await button(page, '保存').tap();
  await expect(page.getByRole('dialog', { name: '筛选条件' })).toBeHidden();
  const query = JSON.parse(await page.getByRole('status').innerText());
  expect(query).toMatchObject({
    StartDate: '',
    EndDate: expect.stringMatching(/^\d{4}-\d\d-\d\d 00:00:00 \+08:00$/),
    ReceiveStatus: '1',
    ReceiveStatusName: '未签收',
    ProjectId: '8',
    CustomerId: '108',
    TeamId: '4',
    MaterialName: 'HRB600E',
    Quantity: '12.500',
  });
});

test('back closes the calendar, the long text and the drawer one at a time', async ({ page }) => {
  const drawer = page.getByRole('dialog', { name: '筛选条件' });
  // The editors set their values a moment after the drawer has opened.
  await expect(field(page, '开始日期')).not.toHaveValue('');
  const startDate = await field(page, '开始日期').inputValue();
  // Turning the parts into numbers drops leading zeros: '2024-03-05' is looked for as '2024年3月5日'.
  const [year, month, day] = startDate.split('-').map(Number);
  await field(page, '开始日期').tap();
  const calendar = page.getByRole('dialog', { name: '开始日期' });
  await expect(calendar.getByRole('button', { name: `${year}年${month}月${day}日`, pressed: true })).toBeVisible();
  await pressBack(page);
  await expect(calendar).toBeHidden();

  await button(page, '备注 请填写备注').tap();
  await page.getByRole('textbox', { name: '备注' }).fill('第一行\n第二行');
  await button(page, '确定').tap();
  // The button carries the confirmed text in its name, with the line break read as a space.
  await button(page, '备注 第一行 第二行').tap();
  await page.getByRole('textbox', { name: '备注' }).fill('不要了');
  // Back leaves the long text without confirming, so the earlier text must still be there.
  await pressBack(page);
  await expect(button(page, '备注 第一行 第二行')).toBeVisible();

  await expect(drawer).toBeVisible();
  await pressBack(page);
  await expect(drawer).toBeHidden();
  await expect(page.getByRole('heading', { name: '筛选抽屉' })).toBeVisible();
});
