/*
 * Plays out what a user meets when a request was carried out but its answer got lost, when lesser
 * requests hang, and when a screen's scripts do not load. Answers are lost either in the browser's
 * routing, by loseAnswer, or through platform.fail; both have to be set before the tap that sends
 * the request. The tests then try again and expect the app to remember that the first try is in
 * doubt. For scripts, breakScreens sets up the fault and a flag in the test decides when it ends.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../platform/account/account-book';
import { exchangedBills } from '../platform/world/exchange-bills';
import { salesOrders } from '../platform/world/sales-orders';
import { booksOf } from '../platform/world/table';
import { acceptAgreement, fillPasswords } from './support/account';
import { answerDialog, goTo, openScreen } from './support/app';
import { expect, test } from './support/test';

/** The platform does what it is asked, but its answer never arrives. */
const loseAnswer = (page: Page, path: string) =>
  page.route(
    `**/${path}*`,
    async (route) => {
      // The order matters: fetch waits until the server has done the work, and then abort cuts the
      // page off. Abort alone would stand for a request that never arrived.
      await route.fetch();
      await route.abort();
    },
    { times: 1 },
  );

test('a password that was changed without an answer is not refused without a word', async ({ page, platform }) => {
  await openScreen(page, 'changepwdbyold');
  await fillPasswords(page);
  await loseAnswer(page, 'PublicModifyPwd.ashx');
  const save = page.getByRole('button', { name: '保存' });
  await save.tap();
  await answerDialog(page, '密码可能已经修改');
  // The first try did change the password, so the old one in the form is now wrong. The refusal is
  // right, but the message has to name the earlier try as a possible cause.
  await save.tap();
  await answerDialog(page, '原始密码错误。上一次修改可能已经生效');
  expect(accounts(platform).named('linhe')[0].password).toBe('steel678');
});

test('who registers without an answer reads at the next try that his account may be there', async ({ page }) => {
  await acceptAgreement(page);
  await page.goto('/app/');
  await page.getByRole('button', { name: '新用户注册' }).tap();
  // The login has a field for the number, too.
  await expect(page.getByRole('heading', { name: '新用户注册' })).toBeVisible();
  for (const [field, text] of [
    ['手机号', '15400007788'],
    ['验证码', '123456'],
    ['真实姓名', '钱小程'],
    ['公司名称', 'qhgm'],
  ])
    await page.getByRole('textbox', { name: field }).fill(text);
  await page.getByLabel('已阅读并同意').check();
  await loseAnswer(page, 'PublicRegister.ashx');
  // Without exact the name matches by substring, and 新用户注册 would fit as well.
  const register = page.getByRole('button', { name: '注册', exact: true });
  await register.tap();
  await answerDialog(page, '网络无响应');
  await register.tap();
  await answerDialog(page, '上一次注册可能已经成功');
});

test('an account that was deleted without an answer is known to be gone at the next try', async ({ page }) => {
  await openScreen(page, 'unregister');
  await loseAnswer(page, 'PublicUnregister.ashx');
  // Both tries pass the same three warnings in this order, each known by a piece of its text.
  const askForDeletion = async () => {
    await page.getByRole('button', { name: '同意须知并注销账号' }).tap();
    for (const [text, answer] of [
      ['您已同意须知', '我同意'],
      ['无法恢复', '我已知晓'],
      ['开始注销您的账号', '确认'],
    ])
      await answerDialog(page, text, answer);
  };
  await askForDeletion();
  await answerDialog(page, '账号可能已经注销');
  // loseAnswer is used up after one request, so this try gets a real reply.
  await askForDeletion();
  await expect(page.getByText('账号已注销')).toBeVisible();
  await expect(page).toHaveURL(/\/loginmobile$/);
});

test('a copy and a contract whose answers were lost are made again only by who says so', async ({ page, platform }) => {
  const books = booksOf(platform, 1001);
  await openScreen(page, `sales-order/detail/${salesOrders(books).at(-1)!.Id}`);
  const copy = page.getByRole('button', { name: '复制' });
  platform.fail({ act: 'Sell.SellOrder.Insert', kind: 'lost' });
  await copy.tap();
  await answerDialog(page, '新建一个销售订单', '是');
  await answerDialog(page, '可能已经提交');
  await copy.tap();
  await answerDialog(page, '新的销售订单可能已经生成', '否');

  const bill = exchangedBills(books, 'purchase', 'To')
    .filter((one) => !one.IsESignature)
    .at(-1)!;
  await goTo(page, `trade-gather/purchase/${bill.Id}`);
  const sign = page.getByRole('button', { name: '签约' });
  const template = page.getByRole('radio', { name: '加工合同' });
  platform.fail({ act: 'Print.Document.UploadPrint', kind: 'lost' });
  await sign.tap();
  await template.tap();
  await answerDialog(page, '可能已经提交');
  await sign.tap();
  await answerDialog(page, '合同可能已经生成', '取消');
  // Cancelling must close everything: neither the warning nor the choice of a template may be
  // left.
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // Having cancelled does not settle the doubt, so the next tap has to warn again.
  await sign.tap();
  await answerDialog(page, '合同可能已经生成');
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap();
  await expect(page.getByText('生成合同成功')).toBeVisible();
  // After that nothing is in doubt.
  await sign.tap();
  await expect(template).toBeVisible();
});

test('no unimportant request holds up the start and the login', async ({ page, platform }) => {
  for (const path of ['/api/Version/GetConfig', 'GetBindAndEnableThirdPartRealIdentityId']) {
    platform.fail({ path, kind: 'silence', times: 0 });
  }
  await acceptAgreement(page);
  await page.goto('/app/');
  await page.getByRole('textbox', { name: '手机号' }).fill('15400000001');
  await page.getByRole('button', { name: '下一步' }).tap();
  await expect(page.getByRole('textbox', { name: '验证码' })).toBeVisible();

  // A captcha whose picture fails says so, and the next one can be used.
  await page.route('**/*', (route) => (route.request().resourceType() === 'image' ? route.abort() : route.fallback()));
  // The route just set aborts requests for images and hands on the others, so the captcha opens
  // without its picture.
  await page.getByRole('button', { name: '获取验证码' }).tap();
  await expect(page.getByText('图片未能显示，请刷新')).toBeVisible();
  await page.unrouteAll();
  await page.getByRole('button', { name: '刷新' }).tap();
  await expect(page.getByText('请点击下图倒立文字')).toBeVisible();
});

test('nobody is sent to certify again because his state could not be read', async ({ page, platform }) => {
  platform.fail({ path: 'GetRealIdentityResult', kind: 'status' });
  await openScreen(page, 'realidentitycertify');
  await expect(page.getByText('未能正确获取数据')).toBeVisible();
  // Checked after the error text has appeared; earlier, the button could be missing merely because
  // the page was still loading.
  await expect(page.getByRole('button', { name: '开始认证' })).toHaveCount(0);
  await page.getByRole('button', { name: '重新加载' }).tap();
  await expect(page.getByRole('button', { name: '开始认证' })).toBeVisible();
});

/** From now on only the scripts that every page needs arrive, until a page is loaded anew while `isFixed` says so. */
async function breakScreens(page: Page, isFixed: () => boolean): Promise<void> {
  // Whatever the login screen asks for counts as needed everywhere. The listener is removed before
  // the route is set, so later requests add nothing to the set.
  const common = new Set<string>();
  page.on('request', (request) => common.add(request.url()));
  await page.goto('/h5/loginmobile');
  await page.getByRole('textbox', { name: '手机号' }).waitFor();
  page.removeAllListeners('request');
  // isFixed is asked at each request, so a test can flip its variable long after this route was
  // set.
  await page.route('**/chunk-*.js', (route) =>
    isFixed() || common.has(route.request().url()) ? route.continue() : route.abort(),
  );
}

test('a first screen or a tab whose script does not load says so, and opens on a tap', async ({ page }) => {
  let isFixed = false;
  await breakScreens(page, () => isFixed);
  await page.goto('/h5/home/shop');
  const reload = page.getByRole('button', { name: '重新加载' });
  await expect(page.getByText('页面未能打开，请检查网络后重试')).toBeVisible();
  isFixed = true;
  await reload.tap();
  const bar = page.getByRole('navigation', { name: '主导航' });
  const shown = bar.locator('[aria-current]');
  await expect(shown).toHaveText('商铺');
  await expect(page).toHaveURL(/\/h5\/home\/shop$/);

  isFixed = false;
  const tab = bar.getByRole('button', { name: '黄页' });
  await tab.tap();
  await answerDialog(page, '页面未能打开，请重新加载', '取消');
  await expect(shown).toHaveText('商铺');
  // This time the reload is accepted. It has to land on the tab that was tapped, not on the one
  // still shown.
  await tab.tap();
  await expect(reload).toBeVisible();
  isFixed = true;
  await reload.tap();
  await expect(shown).toHaveText('黄页');
  await expect(page).toHaveURL(/\/h5\/home\/p2addnewfriend$/);
});

test('a tab takes the new release when the scripts of its own are gone', async ({ page }) => {
  let isTaken = false;
  await breakScreens(page, () => isTaken);
  // A navigation request for one of these addresses means that the page is being loaded anew:
  // isTaken turns true, and from then on breakScreens lets the chunks through. Other requests for
  // them get the page with its main script renamed, say main-AB12.js to main-NEW.js, as after a
  // release.
  await page.route(/\/h5\/(home\/shop)?$/, async (route) => {
    if (route.request().isNavigationRequest()) {
      isTaken = true;
      return route.continue();
    }
    const body = await (await route.fetch()).text();
    return route.fulfill({ body: body.replaceAll(/main-\w+\.js/g, 'main-NEW.js'), contentType: 'text/html' });
  });
  // pushState alone raises no event, so popstate is sent by hand to make the router look at the
  // address. page.goto would itself be a navigation and set isTaken without the app having done
  // anything.
  await page.evaluate(() => {
    history.pushState(null, '', '/h5/home/shop');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await expect(page.getByRole('navigation', { name: '主导航' })).toBeVisible();
  expect(isTaken).toBe(true);
});
