/*
 * Describes two ways through the purchase screens as steps for failingRoad: what to do, if
 * anything, and what must be seen afterwards. The last step also asks the platform whether the
 * message has arrived, which the words on the screen alone don't prove.
 */
import { smsBox } from '../platform/account/sms';
import { failingRoad } from './support/failing-road';

// The first step does nothing but wait for the tenth card.
failingRoad('a buyer finds the purchases that wait for a lorry', {
  path: 'purchase-bill',
  steps: [
    { see: (page) => page.locator('app-bill-card').nth(9) },
    {
      act: (page) => page.getByRole('button', { name: '待派车', exact: true }).tap(),
      see: (page) => page.locator('app-bill-card').first(),
    },
  ],
});

failingRoad('a driver gets the pick-up order of a purchase', {
  path: 'purchase-bill/tempcar/100',
  steps: [
    { see: (page) => page.getByRole('textbox', { name: '短信内容' }) },
    {
      act: async (page) => {
        await page.getByRole('textbox', { name: '短信内容' }).fill('请到一号库提货');
        await page.getByRole('textbox', { name: '提货车号' }).fill('样A00001');
        await page.getByRole('textbox', { name: '手机号' }).fill('15400000501');
        await page.getByRole('button', { name: '保存' }).tap();
      },
      see: (page) => page.getByText('发送已成功'),
      isDone: (platform) => smsBox(platform).texts.some(({ text }) => text === '请到一号库提货'),
    },
  ],
});
