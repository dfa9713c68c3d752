/*
 * Drives two demo pages through a real browser: one for dialogs, touch, focus and dates, the other
 * for pickers and side panels. The hook of each group loads its page anew, so counters and output
 * texts start over for each test. Where Playwright's own actions are too tidy, the tests send raw
 * protocol events, tap bare coordinates or dispatch touches inside the page. Colours are judged
 * from screenshots by readEdge and contrast.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, test } from './support/test';
import { swipe } from './support/touch';

/**
 * The exact name matters: without it 确定 would also match a button such as 确定 (2).
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

type Colour = [red: number, green: number, blue: number];

/** The colours from ten points within the element to its left edge. */
async function readEdge(element: Locator): Promise<Colour[]> {
  // The picture travels as base64 text because arguments of evaluate must be serializable. It is
  // decoded in the page, where a canvas can read single pixels.
  const picture = (await element.screenshot()).toString('base64');
  return element.page().evaluate(async (data) => {
    const bitmap = await createImageBitmap(await (await fetch(`data:image/png;base64,${data}`)).blob());
    const canvas = new OffscreenCanvas(bitmap.width, bitmap.height).getContext('2d')!;
    canvas.drawImage(bitmap, 0, 0);
    // A screenshot is measured in device pixels, so the distances are scaled. With a ratio of 3
    // they run 30, 27 and so on down to 3. The innermost point comes first, and callers rely on
    // that when they take entry 0 as the fill.
    const points = Array.from({ length: 10 }, (_, index) => (10 - index) * devicePixelRatio);
    // Reads one pixel per point at half height and drops the alpha value, so that colours compare
    // as plain triples.
    return points.map((left) => [...canvas.getImageData(left, bitmap.height / 2, 1, 1).data].slice(0, 3) as Colour);
  }, picture);
}

/** As the guidelines for accessible pages reckon it: 1 for two colours that look the same, 21 for black on white. */
function contrast(...colours: [Colour, Colour]): number {
  // Turns a channel from 0 to 255 into linear light from 0 to 1. Dark values follow a straight
  // line, the others a power curve.
  const toLight = (value: number) => (value <= 10 ? value / 3294 : ((value / 255 + 0.055) / 1.055) ** 2.4);
  const lights = colours.map(([red, green, blue]) => {
    // The three weights add up to 1, so white gives 1.05 and black 0.05, and 1.05 / 0.05 is the 21
    // named above. The added 0.05 also keeps the division below from meeting a zero.
    return 0.2126 * toLight(red) + 0.7152 * toLight(green) + 0.0722 * toLight(blue) + 0.05;
  });
  // Lighter over darker, so the order of the two arguments doesn't matter and the result is at
  // least 1.
  return Math.max(...lights) / Math.min(...lights);
}

test.describe('the kit', () => {
  test.beforeEach(async ({ page }) => {
    await page.goto('/h5/demo/kit');
    await button(page, '两个提示').waitFor();
    // A hidden state is also met by an element that isn't in the page, so this passes whether the
    // indicator is removed or just concealed.
    await page.locator('#waiteloading').waitFor({ state: 'hidden' });
  });

  test('leaves the enter key that ends a word to the input method', async ({ page }) => {
    await button(page, '输入').tap();
    const field = page.getByRole('dialog').getByRole('textbox');
    await field.fill('');
    const keyboard = await page.context().newCDPSession(page);
    // Key code 229 is what browsers report for a key the input method is handling. The key still
    // says Enter, so a handler that looks at the name alone would take it for a real one.
    const pressWhileWriting = () =>
      keyboard.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', key: 'Enter', windowsVirtualKeyCode: 229 });
    await keyboard.send('Input.imeSetComposition', { text: 'fp', selectionStart: 2, selectionEnd: 2 });
    // The first press comes while the composition is still open, the one after insertText when the
    // word is already in the field.
    await pressWhileWriting();
    await keyboard.send('Input.insertText', { text: 'FP' });
    // WebKit tells of the key only when the word stands.
    await pressWhileWriting();
    // The field lives in the dialog, so finding its value shows that neither press has closed it.
    // The plain Enter below must do so.
    await expect(field).toHaveValue('FP');
    await page.keyboard.press('Enter');
    await expect(field).toHaveCount(0);
  });

  test('shows two alerts one after the other, and markup as text', async ({ page }) => {
    await button(page, '两个提示').tap();
    const dialog = page.getByRole('alertdialog');
    // This reads text content. Markup parsed into an element would leave no such text to find.
    await expect(dialog).toContainText('<img src=x onerror=');
    await button(page, '确定').tap();
    await expect(dialog).toHaveText(/第二个提示/);
    await button(page, '确定').tap();
    await expect(dialog).toHaveCount(0);
    await expect(page.locator('output')).toHaveText('第二个已关闭');
    await expect(page).not.toHaveTitle('?');
  });

  test('takes taps on a sheet above the busy indicator', async ({ page }) => {
    await button(page, '操作表').tap();
    // The indicator must be up before the tap. Playwright taps an element only if it would receive
    // the touch at that point, so an indicator lying above the sheet would let the tap run into
    // its timeout.
    await expect(page.getByRole('status', { name: '加载中' })).toBeVisible();
    await button(page, '从相册上传').tap();
    await expect(page.locator('output')).toHaveText('从相册上传');

    await button(page, '操作表').tap();
    await page.keyboard.press('Escape');
    // The output still held the choice of the first round, so the dismissed sheet has to report
    // its own result to pass.
    await expect(page.locator('output')).toHaveText('未选择');
  });

  test('shows the keyboard and the finger which filled button they are on', async ({ page }) => {
    const filled = button(page, '两个提示');
    const { x, y } = (await filled.boundingBox())!;
    const session = await page.context().newCDPSession(page);
    // Holds a finger down for as long as a screenshot takes, which tap() can't do as it lifts the
    // finger at once. A cancel is sent without points.
    const touch = (type: 'touchStart' | 'touchCancel', ...touchPoints: { x: number; y: number }[]) =>
      session.send('Input.dispatchTouchEvent', { type, touchPoints });

    for (const theme of ['浅色', '暗夜']) {
      // Read anew in each round, since the theme changes the fill that both comparisons below
      // start from.
      const [fill] = await readEdge(filled);
      await touch('touchStart', { x: x + 20, y: y + 20 });
      expect((await readEdge(filled))[0], `pressed, ${theme}`).not.toEqual(fill);
      // Cancelled rather than lifted, so that no click follows and no alert covers the button.
      // Waiting for full opacity keeps the pressed look out of the next screenshot.
      await touch('touchCancel');
      await expect(filled).toHaveCSS('opacity', '1');

      // Makes the keyboard the latest input. Browsers go by that when they decide whether focus
      // set by a script deserves a visible ring.
      await page.keyboard.press('Tab');
      await filled.focus();
      // The ring may lie anywhere in the outer ten pixels, so the point that differs most from the
      // fill decides.
      const contrasts = (await readEdge(filled)).map((colour) => contrast(colour, fill));
      expect(Math.max(...contrasts), `focused, ${theme}`).toBeGreaterThan(3);
      await filled.blur();
      if (theme === '浅色') await button(page, '暗夜').tap();
    }
  });

  test('refreshes on a pull from the top, and scrolls without a tap', async ({ page }) => {
    const content = page.locator('.content').first();
    await swipe(page, [200, 330], [200, 560]);
    await expect(page.getByText('刷新：1')).toBeVisible();

    const card = await page.locator('.card').boundingBox();
    // The finger starts 40 pixels below the top of the card and travels 240 upwards, so the
    // gesture begins on something that counts taps.
    await swipe(page, [200, card!.y + 40], [200, card!.y - 200]);
    await expect.poll(() => content.evaluate((element) => element.scrollTop)).toBeGreaterThan(50);
    // Gives a belated click time to be counted. Without the pause the check for 0 would pass
    // before it could arrive.
    await page.waitForTimeout(400);
    await expect(page.getByText('点击：0')).toBeAttached();
    await content.evaluate((element) => element.scrollTo(0, element.scrollHeight));
    await expect(page.getByText('到底：1')).toBeAttached();
  });

  test('takes the touch that stops a running list for no tap, and leaves a field before a tap acts', async ({
    page,
  }) => {
    // Runs as one script in the page, because the first touch must follow the scrolling closely
    // and round trips to the test would add delays.
    const taps = await page.locator('.card').evaluate(async (card) => {
      const list = card.closest('.content')!;
      const note = document.querySelector<HTMLTextAreaElement>('#demo-note')!;
      // Touches dispatched by a script cause no click of the browser's own, so a count that rises
      // comes from the page's handling of touches.
      const touch = (type: string) => {
        const changedTouches = [new Touch({ identifier: 1, target: card, clientX: 50, clientY: 300 })];
        card.dispatchEvent(new TouchEvent(type, { bubbles: true, cancelable: true, changedTouches }));
      };
      const tap = async () => {
        touch('touchstart');
        touch('touchend');
        // Read right after the finger lifts, before the pause, as the field has to lose the focus
        // before the tap takes effect.
        const isLeft = document.activeElement !== note;
        await new Promise((resolve) => setTimeout(resolve, 400));
        return `${document.querySelector('.content')!.textContent!.match(/点击：\d/)} ${isLeft}`;
      };
      // Without preventScroll the focus could move the list itself and blur which scrolling the
      // first tap meets.
      note.focus({ preventScroll: true });
      list.scrollBy(0, 40);
      await new Promise((resolve) => list.addEventListener('scroll', resolve, { once: true }));
      return [await tap(), await tap()];
    });
    // The first touch meets the moving list: nothing counted, focus kept. The second comes 400 ms
    // later on a resting list, counts as 1 and has already left the field.
    expect(taps).toEqual(['点击：0 false', '点击：1 true']);
  });

  test('lets the user pick a date in Chinese', async ({ page }) => {
    await page.getByLabel('开单日期').tap();
    const calendar = page.getByRole('dialog', { name: '开单日期' });
    await expect(calendar.getByLabel('月份')).toHaveValue('2');
    await expect(calendar.getByRole('button', { name: '清空' })).toHaveCount(0);
    await calendar.getByRole('button', { name: '下个月' }).tap();
    await calendar.getByRole('button', { name: '2026年3月15日' }).tap();
    await expect(page.getByRole('textbox', { name: '开单日期' })).toHaveValue('2026-03-15');

    await page.getByLabel('到货时间').tap();
    const times = page.getByRole('dialog', { name: '到货时间' });
    const day = times.getByRole('button', { name: '2026年3月12日' });
    // A trial run does the checks of a tap, among them that the element has stopped moving,
    // without tapping. The box measured next is then the final one.
    await day.tap({ trial: true });
    const { x, y } = (await day.boundingBox())!;
    // The thumb slips to the day before, and puts it right at once.
    for (const slip of [-8, 8]) await page.touchscreen.tap(x + slip, y + 20);
    await times.getByLabel('小时').selectOption('8');
    await times.getByLabel('分钟').selectOption('5');
    await times.getByRole('button', { name: '确定' }).tap();
    await expect(page.getByRole('textbox', { name: '到货时间' })).toHaveValue('2026-03-12 08:05');
  });
});

test.describe('pickers and panels', () => {
  test.beforeEach(async ({ page }) => {
    await page.goto('/h5/demo/widgets');
  });

  test('open one after the other, or before a dialog', async ({ page }) => {
    const product = page.getByRole('button', { name: /^品名/ });
    await expect(product).toHaveText('中板');
    await product.tap();
    await page.getByRole('radio', { name: '螺纹钢' }).tap();
    // The sizes open as a second picker after the product is chosen, and the answer arrives when
    // both are done.
    await page.getByRole('radio', { name: 'Φ16×9' }).tap();
    await expect(page.locator('#answer')).toHaveText('Φ16×9');
    await expect(page.getByRole('dialog')).toHaveCount(0);

    await product.tap();
    await page.getByRole('radio', { name: '热轧卷板' }).tap();
    await expect(page.getByRole('alertdialog')).toContainText('热轧卷板没有规格');
    await button(page, '确定').tap();
    await expect(page.getByRole('dialog')).toHaveCount(0);
    // Dialogs here also close on back, so one history step too many while closing would leave the
    // demo page.
    await expect(page).toHaveURL(/demo\/widgets$/);
  });

  test('close one by one on back, also after a double tap on 确定', async ({ page }) => {
    const filter = button(page, '筛选');
    await filter.tap();
    const panel = page.getByRole('dialog', { name: '筛选条件' });
    await panel.getByRole('button', { name: /^品名/ }).tap();
    await page.goBack();
    await expect(page.getByRole('radiogroup')).toHaveCount(0);
    await expect(panel).toBeVisible();
    await page.goBack();
    await expect(panel).toBeHidden();
    await expect(page.locator('.panel-overlay')).toBeHidden();

    await page.getByRole('button', { name: /^多个品名/ }).tap();
    await page.getByRole('checkbox', { name: '螺纹钢' }).tap();
    await page.getByRole('checkbox', { name: '热轧卷板' }).tap();
    // Measured once and tapped by coordinates, because the button may be gone by the second tap
    // and a locator would wait for it. That tap falls on whatever lies there by then, and must
    // neither change the answer nor leave the page.
    const confirm = await button(page, '确定 (2)').boundingBox();
    await page.touchscreen.tap(confirm!.x + 20, confirm!.y + 20);
    await page.touchscreen.tap(confirm!.x + 20, confirm!.y + 20);
    await expect(page.locator('#answer')).toHaveText('1,2');
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await expect(page).toHaveURL(/demo\/widgets$/);
  });

  test('choose nothing on the second tap of a double tap', async ({ page }) => {
    const field = await page.getByRole('textbox', { name: '客户' }).boundingBox();
    // The first tap opens the list. The second lands on the same spot, where an entry may have
    // appeared under the finger.
    for (let times = 0; times < 2; times++) await page.touchscreen.tap(field!.x + 40, field!.y + 20);
    await expect(page.getByRole('radio', { name: '客户1有限公司' })).toBeVisible();
    await expect(page.getByRole('radio', { checked: true })).toHaveCount(0);
  });

  test('light the filter button after a pick, and close on a tap beside the panel', async ({ page }) => {
    const filter = button(page, '筛选');
    await filter.tap();
    const product = page.getByRole('dialog', { name: '筛选条件' }).getByRole('button', { name: /^品名/ });
    await product.tap();
    await page.getByRole('radio', { name: '螺纹钢' }).tap();
    await expect(product).toContainText('螺纹钢');
    await button(page, '保存').tap();
    await expect(filter).toHaveClass(/active/);
    await filter.tap();
    await page.touchscreen.tap(15, 400);
    await expect(page.locator('.panel-overlay')).toBeHidden();
    await expect(page).toHaveURL(/demo\/widgets$/);
  });

  test('open on a tap on the label, at the chosen entry, and say when a search finds nothing', async ({ page }) => {
    const customer = page.getByRole('textbox', { name: '客户' });
    await page.getByText('多个品名').tap();
    await page.getByRole('checkbox', { name: '螺纹钢' }).tap();
    await button(page, '确定 (1)').tap();
    await expect(page.getByRole('dialog')).toHaveCount(0);

    await customer.tap();
    const search = page.getByPlaceholder('请输入客户名称');
    await search.fill('kh4321');
    await page.getByRole('radio', { name: '客户4321有限公司' }).tap();
    await expect(customer).toHaveValue('客户4321有限公司');

    await customer.tap();
    const chosen = page.getByRole('radio', { checked: true });
    await expect(chosen).toBeInViewport();
    const list = page.getByRole('radiogroup');
    // Waits for running animations of the surrounding element, since a box measured while it
    // slides in would spoil the comparison.
    await list.evaluate(async (element) => {
      await Promise.all(element.parentElement!.getAnimations().map(({ finished }) => finished));
    });
    const before = await chosen.boundingBox();
    await list.evaluate((element) => element.scrollBy(0, -300));
    // Scrolling up by 300 must move the entry down by the same 300. Any other figure means the
    // rows above it changed height or place on the way.
    await expect.poll(async () => Math.round((await chosen.boundingBox())!.y - before!.y)).toBe(300);
    await search.fill('没有这家');
    await expect(list).toHaveText('没有找到“没有这家”');
  });

  test('work with the keyboard and give the focus back', async ({ page }) => {
    const product = page.getByRole('button', { name: /^品名/ });
    await product.focus();
    await page.keyboard.press('Enter');
    await page.getByPlaceholder('请输入品名').fill('ZHB');
    await expect(page.getByRole('radio')).toHaveCount(1);
    await page.keyboard.press('Escape');
    await expect(page.getByRole('radio')).toHaveCount(0);
    await expect(product).toBeFocused();
  });

  test('tap once where a scroll does not', async ({ page }) => {
    const taps = page.locator('#taps');
    await page.getByText('点击一次').tap();
    await expect(taps).toHaveText('1');
    await button(page, '保留默认').tap();
    await expect(taps).toHaveText('2');
    // Leaves time for a second, delayed click to be counted. The check before it is satisfied as
    // soon as 2 appears.
    await page.waitForTimeout(800);
    await expect(taps).toHaveText('2');
  });
});
