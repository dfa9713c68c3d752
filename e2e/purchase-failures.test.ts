import { failingRoad } from './support/failing-road';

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
