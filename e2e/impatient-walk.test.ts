import { ImpatientWalk } from './support/impatient-walk';
import { SCREENS } from './support/screens';
import { expect, test } from './support/test';

// A control of each screen that has to be among those which were pressed.
for (const [id, variant, control] of [
  ['app-oa-detail-v2', '', '同意'],
  ['app-trade-gather-detail-sales', '', '签约'],
  ['app-purchase-bill-detail-tempcar', '', '保存'],
  ['app-user-changepwdbyold', '/h5/', '保存'],
  ['app-unregister', '', '我已知晓'],
]) {
  test(`an impatient thumb does no more than a patient one: ${id}`, { tag: '@long' }, async ({ page, platform }) => {
    // Each control is pressed up to four times.
    test.setTimeout(360_000);
    const address = SCREENS.user[id];
    const path = typeof address === 'string' ? address : address(platform);
    const walk = new ImpatientWalk(page, platform, variant + path);
    expect(await walk.findFaults()).toEqual([]);
    expect(walk.pressed.join()).toContain(control);
  });
}
