/*
 * Tests the walker itself, which is meant to find screens that handle failing requests badly. A
 * small form is imitated in the page, with a chosen fault that shows when sending fails. The
 * walker first goes the road freely to collect the requests, then again with the first of them
 * refused, and its complaints are compared with the fault.
 */
import type { Page } from '@playwright/test';
import { FAILURES, type Road, Walker } from './support/failing-road';
import { expect, test } from './support/test';

const SUCCESS = '发送成功';

/** Sends a message and misbehaves, in one way each, when that fails. */
const send = (page: Page, behaviour: string) =>
  page.evaluate(
    async ([how, success]) => {
      const show = (text: string, label = '') => {
        const line = document.createElement('p');
        line.textContent = text;
        if (label) line.ariaLabel = label;
        document.body.append(line);
        return line;
      };
      const sign = show('…', '加载中');
      const body = new URLSearchParams({ json: '{"Contact":"15400000501","VehicleNo":"样A00001"}' });
      // Only a status of 0 counts as sent; a lost connection or a reply that is not JSON ends as
      // false too.
      const isSent = await fetch('/kvrp/qhgm/PageFunRouter.act?act=Sell.SellBill.Send.Message', {
        method: 'POST',
        body,
      })
        .then((reply) => reply.json())
        .then(({ status }) => status === 0)
        .catch(() => false);
      // With a good answer every behaviour looks the same, so the free walk passes for all of
      // them.
      if (isSent || how !== 'busy') sign.remove();
      if (isSent || how === 'false success') show(success);
      else if (how === 'white') document.body.replaceChildren();
      else if (how === 'error') setTimeout(() => (null as unknown as string).trim());
      else if (how !== 'silent') show('发送失败');
    },
    [behaviour, SUCCESS],
  );

/**
 * The one step counts as done when the text of success can be seen.
 */
const road = (behaviour: string): Road => ({
  path: 'demo/share',
  steps: [{ act: (page) => send(page, behaviour), see: (page) => page.getByText(SUCCESS) }],
});

for (const [behaviour, complaint] of [
  ['good', null],
  ['silent', 'no word to the user'],
  ['busy', 'busy for ever'],
  ['false success', 'a success that was none'],
  ['white', 'a white page'],
  ['error', 'error in the console: TypeError'],
] as const) {
  test(`a walk with a failing request finds what is ${behaviour}`, async ({ page, platform }) => {
    const walker = new Walker(page, platform, road(behaviour));
    const [request] = await walker.walkFreely();
    const complaints = await walker.walkWith(FAILURES['a refusal'], request);
    // The good behaviour must give an empty list, which shows that the walker does not complain
    // without cause.
    if (complaint) expect(complaints.join('\n')).toContain(complaint);
    else expect(complaints).toEqual([]);
  });
}
