/*
 * Walks through the ways to log in: by text message, password and face, on the web's own login
 * page, and from inside a messenger. Many tests stop the login half way by holding an answer or
 * the scripts of the next screen, then press again or go back. Others open crafted links and check
 * where the user ends up and who he is. Where the page alone proves too little, the requests sent
 * or the platform's account book are looked at as well.
 */
import type { Locator, Page } from '@playwright/test';
import { accounts } from '../platform/account/account-book';
import { OUTSIDE_ACCOUNTS, SAMPLE_PASSWORD } from '../platform/world/accounts';
import { acceptAgreement, logIn, logInByPassword, newestSmsCode, solveCaptcha } from './support/account';
import { APP, goTo } from './support/app';
import { holdAnswer, holdScripts } from './support/late-answers';
import { answered, expect, test } from './support/test';

test('the first start asks for consent and logs in by text message, the next one by itself', async ({
  page,
  platform,
}) => {
  await page.goto('/app/');
  const consent = page.getByRole('dialog', { name: '用户协议和隐私政策' });
  // Refusing is not final: it leads to a second dialog, where the user can still agree.
  await consent.getByRole('button', { name: '拒绝' }).tap();
  await page.getByRole('dialog', { name: '温馨提示' }).getByRole('button', { name: '同意' }).tap();

  // As a browser fills it in.
  await page.getByRole('textbox', { name: '手机号' }).fill('+86 154 0000 0001');
  await page.getByRole('button', { name: '下一步' }).tap();
  await page.getByRole('button', { name: '获取验证码' }).tap();
  // The false makes the first answer wrong. The alert that follows has to be closed before the
  // captcha can be solved again.
  await solveCaptcha(page, platform, false);
  await page.getByText('图形验证码错误').waitFor();
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).tap();
  await solveCaptcha(page, platform);
  // The number typed with +86 and spaces has to arrive as the bare eleven digits.
  await page.getByText('验证码已发送到:15400000001').waitFor();
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).tap();

  // The code can be read only now, because the message above confirms that it was sent.
  await page.getByRole('textbox', { name: '验证码' }).fill(newestSmsCode(platform, '15400000001'));
  await page.getByLabel('已阅读并同意').check();
  await page.getByRole('button', { name: '登录', exact: true }).tap();
  await expect(page).toHaveURL(/\/home\/tradeshopv2\//);

  // The second start meets neither the dialog nor the form, so both the consent and the login were
  // kept.
  await page.goto('/app/');
  await expect(page).toHaveURL(/\/home\/tradeshopv2\//);
});

test('a page that needs a login opens after it, and a refused login keeps what was typed', async ({ page }) => {
  await acceptAgreement(page);
  await page.goto('/app/mobileh5ui/home/my');
  await page.getByRole('button', { name: '账户密码登录' }).tap();
  await page.getByRole('textbox', { name: '登录账号' }).fill('linhe');
  await page.getByRole('button', { name: '下一步' }).tap();
  await page.getByLabel('已阅读并同意').check();
  const password = page.getByRole('textbox', { name: '密码', exact: true });
  const submit = page.getByRole('button', { name: '登录', exact: true });

  await password.fill('falsch');
  // Without a network the form must say so itself. The same password is then sent again, this time
  // to be refused by the server.
  await page.evaluate(() => window.__phone.setNetwork('none'));
  await submit.tap();
  await expect(page.getByText('您尚未联网，请联网后再试')).toBeVisible();
  await page.evaluate(() => window.__phone.setNetwork('wifi'));
  await submit.tap();
  await expect(page.getByText('用户名或密码错误')).toBeVisible();
  await expect(password).toHaveValue('falsch');
  await password.fill(SAMPLE_PASSWORD);
  await submit.tap();
  // The login returns to the page asked for at the start, not to the usual first screen.
  await expect(page).toHaveURL(/\/home\/my$/);
});

test('a face logs in when it is the right one', async ({ page, platform }) => {
  await acceptAgreement(page);
  // The question whether this number can log in by face fails once. The form has to say so and
  // leave the other ways open; after the reload the question is answered.
  platform.fail({ path: 'GetBindAndEnableThirdPartRealIdentityId', kind: 'status' });
  await page.goto('/app/');
  await page.getByRole('textbox', { name: '手机号' }).fill('15400000002');
  await page.getByRole('button', { name: '下一步' }).tap();
  await expect(page.getByText('未能查询人脸识别登录，请用其他方式登录')).toBeVisible();

  await page.reload();
  await page.getByRole('textbox', { name: '手机号' }).fill('15400000002');
  await page.getByRole('button', { name: '下一步' }).tap();
  await page.getByLabel('已阅读并同意').check();
  const byFace = page.getByRole('button', { name: '人脸识别登录' });

  // The answer is set on the window of this page, so the reload further down drops it and the face
  // is accepted there.
  await page.evaluate(() => (window.__phone.answers.face = 'failed'));
  await byFace.tap();
  await expect(page.getByText('人脸验证失败')).toBeVisible();
  // The text message is the way on now.
  await expect(byFace).toBeHidden();

  await page.reload();
  await page.getByRole('textbox', { name: '手机号' }).fill('15400000002');
  await page.getByRole('button', { name: '下一步' }).tap();
  await page.getByLabel('已阅读并同意').check();
  await byFace.tap();
  await expect(page).toHaveURL(/\/home\/tradeshopv2\//);
});

test('a link to a page that the web variant lacks leads home', async ({ page }) => {
  await logIn(page);
  await page.goto(`/h5/autologin?from_obj=wechatmsg&target=${encodeURIComponent('/oa/detail/5')}`);
  await expect(page).toHaveURL(/\/h5\/home\/shop$/);
  // Going back from a further screen has to end at the shop too, not at the page that is lacking.
  await goTo(page, 'p2taginfo');
  await page.getByRole('button', { name: '返回' }).tap();
  await expect(page).toHaveURL(/\/h5\/home\/shop$/);
});

test('the web variant logs in on its own page and comes back without the login in its address', async ({ page }) => {
  await page.goto('/h5/home/my');
  await page.getByLabel('账号或手机号').fill('linhe');
  await page.getByLabel('密码').fill(SAMPLE_PASSWORD);
  await page.getByRole('button', { name: '登录' }).tap();
  // The end of the pattern matters: a login left behind in the query would fail it.
  await expect(page).toHaveURL(/\/h5\/home\/my$/);

  // A link may name any server, but only the platform's own may say who the user is.
  await page.evaluate(() => localStorage.clear());
  // The login may live in the storage as well as in cookies, so both are emptied to start as a
  // guest.
  await page.context().clearCookies();
  await page.goto('/h5/autologin?sso=' + encodeURIComponent('https://login.example/open?who=somebody'));
  await expect(page).toHaveURL(/\/outside\/login\//);
});

test('on the login page of the web another user takes the place of the last one, and a link replaces nobody', async ({
  page,
}) => {
  const logInThere = async (name: string) => {
    await page.getByLabel('账号或手机号').fill(name);
    await page.getByLabel('密码').fill(SAMPLE_PASSWORD);
    await page.getByRole('button', { name: '登录' }).tap();
    await expect(page).toHaveURL(/\/h5\/msglist\/1$/);
  };
  await page.goto('/h5/msglist/1');
  await expect(page).toHaveURL(/\/outside\/login\//);
  // Keeps the whole address with its query, so that the second login returns to the same list as
  // the first.
  const loginPage = page.url();
  await logInThere('linhe');
  await page.goto(loginPage);
  await logInThere('zhoucang');
  await page.goto('/h5/home/my');
  await expect(page.getByText('账号：zhoucang')).toBeVisible();

  const form = { LoginName: 'linhe', Password: SAMPLE_PASSWORD, LoginType: 'pwd' };
  // Fetches a valid login for linhe without touching the page. Opened as a link it must still not
  // push out zhoucang, who is logged in.
  const { Content } = await (await page.request.post('/mobile/Api/login/propare', { form })).json();
  await page.goto(`/h5/autologin?authroute=/home/my&sso=${encodeURIComponent(Content)}`);
  await expect(page.getByText('账号：zhoucang')).toBeVisible();
});

const COPY = 'https://copy.example/login';

// Each link hides the foreign address in another parameter. Encoded twice, its colon becomes
// %253A, so after one decoding the text still does not look like an address.
for (const [how, link] of [
  ['for the page to open', `autologin?authroute=${encodeURIComponent(COPY)}`],
  ['encoded once more', `autologin?authroute=${encodeURIComponent(encodeURIComponent(COPY))}`],
  ['as the home page', `autologin?from_obj=card&target=${encodeURIComponent(COPY)}`],
  ['for the way on', `autologin?from_obj=card&goto=${encodeURIComponent(COPY)}`],
  ['for the way back from the login', `loginmobile?authback=${encodeURIComponent(COPY)}`],
]) {
  test(`a link that names a foreign page ${how} leads home`, async ({ page }) => {
    // Answers the foreign page with an empty one. A page that did go there would stay at that
    // address and fail the last check, without a real server being asked.
    await page.route(`${COPY}*`, (route) => route.fulfill({ body: '' }));
    // An autologin link is opened by a user who is logged in, a loginmobile link by a guest who
    // logs in afterwards. Only then does the way back come into play.
    if (link.startsWith('auto')) await logIn(page);
    else await acceptAgreement(page);
    await page.goto(`/h5/${link}`);
    if (link.startsWith('login')) await logInByPassword(page, 'linhe');
    await expect(page).toHaveURL(/\/h5\/home\/shop$/);
  });
}

/**
 * Brings the password form to the point where one press sends it, and returns the button
 * unpressed, so that the caller can first hold answers or count requests.
 */
async function fillIn(page: Page, password: string): Promise<Locator> {
  await page.getByRole('button', { name: '账户密码登录' }).tap();
  await page.getByRole('textbox', { name: '登录账号' }).fill('linhe');
  await page.getByRole('button', { name: '下一步' }).tap();
  await page.getByRole('textbox', { name: '密码', exact: true }).fill(password);
  await page.getByLabel('已阅读并同意').check();
  return page.getByRole('button', { name: '登录', exact: true });
}

test('a login that is pressed twice on a slow line is one, and its refusal leaves the form free', async ({ page }) => {
  await acceptAgreement(page);
  await page.goto(APP);
  const submit = await fillIn(page, 'falsch');
  const first = await holdAnswer(page, /propare/);
  await submit.tap();
  await first.isAsked;
  // A tap would wait until the button can be reached. The bare event arrives at once, like a
  // second press that was already on its way.
  await submit.dispatchEvent('click');
  first.answer();
  await expect(page.getByText('用户名或密码错误')).toBeVisible();
  // The loading sign has to end with the refusal, or the form would not be free for another try.
  await expect(page.getByRole('status', { name: '加载中' })).toHaveCount(0);
});

for (const start of [APP, '/h5/loginmobile']) {
  test(`until the next screen is there a login takes no other press, from ${start}`, async ({ page }) => {
    await acceptAgreement(page);
    await page.goto(start);
    const submit = await fillIn(page, SAMPLE_PASSWORD);
    // Held only after the form is filled, so the scripts that wait are those of the next screen.
    const scripts = await holdScripts(page);
    const logins: string[] = [];
    page.on('request', (request) => request.url().includes('propare') && logins.push(request.url()));
    await submit.tap();
    await scripts.isAsked;
    await answered(page);
    // The login is answered by now but the next screen is not there. A press in this gap must not
    // send a second login.
    await submit.dispatchEvent('click');
    await expect(page.getByRole('status', { name: '加载中' })).toBeVisible();
    scripts.answer();
    await expect(page).toHaveURL(/\/home\//);
    await goTo(page, 'home/my');
    await expect(page.getByText('账号：linhe')).toBeVisible();
    // Counted at the very end, after another change of screen, so that a late second request would
    // be in the list too.
    expect(logins).toHaveLength(1);
  });
}

test('back gives a login up from its first moment, and while the next screen loads', async ({ page }) => {
  await page.goto('/app/');
  await page.getByRole('dialog', { name: '用户协议和隐私政策' }).getByRole('button', { name: '同意' }).tap();
  await fillIn(page, SAMPLE_PASSWORD);
  // The phone is being set up then.
  await page.evaluate(async () => {
    // Click and back run in one go, so no answer can arrive between them.
    document.querySelector<HTMLElement>('[type=submit]')!.click();
    window.__phone.back();
  });
  await expect(page).toHaveURL(/\/loginmobile$/);

  await page.getByRole('button', { name: '账户密码登录' }).tap();
  const scripts = await holdScripts(page);
  // Nothing is filled in again, so the form must have kept the account, the password and the tick.
  await page.getByRole('button', { name: '登录', exact: true }).tap();
  await scripts.isAsked;
  await answered(page);
  await page.evaluate(() => window.__phone.back());
  await expect(page.getByRole('status', { name: '加载中' })).toHaveCount(0);
  scripts.answer();
  // Had the abandoned login been stored, this start would pass the login page by.
  await page.goto('/app/');
  await expect(page.getByRole('button', { name: '账户密码登录' })).toBeVisible();
});

// Each row gives the browser's name, its mark in the user agent, an account that is already bound
// with the name of its user, and one that is not bound. The second mark contains MicroMessenger
// too, so that word alone does not tell the two apart.
for (const [browser, userAgent, account, user, newAccount] of [
  ['微信', 'MicroMessenger/8.0.40', '小禾', '林小禾', '钢贸新人'],
  ['企业微信', 'MicroMessenger/7.0.1 wxwork/4.1.0', '吴小新', '吴小新', '新同事'],
]) {
  test.describe(`inside ${browser}`, () => {
    test.use({ userAgent: `Mozilla/5.0 (Linux; Android 13) Chrome/120 Mobile Safari/537.36 ${userAgent}` });

    test.beforeEach(async ({ page }) => {
      // Takes the real script and adds one line, which runs last and so overrides what the script
      // has set. The route has to exist before the page is opened.
      await page.route(/cyr-release-android\.js/, async (route) => {
        const script = await (await route.fetch()).text();
        await route.fulfill({ body: `${script};ExternalConfig.isWeComApp = ${browser === '企业微信'};` });
      });
      await page.goto('/h5/demo/follow');
      await page.getByRole('button', { name: '关注' }).tap();
    });

    test('a guest signs in and goes on with what he wanted', async ({ page }) => {
      await page.getByRole('link', { name: account }).tap();
      // The follow is completed without a second press on the button, so the wish has outlived the
      // way through the sign-in.
      await expect(page.getByText(`${user}已关注长桥样例建设`)).toBeVisible();
    });

    test('back gives the sign-in up and leads to where it was begun', async ({ page }) => {
      const login = await holdAnswer(page, /LoginV2\/result/);
      await page.getByRole('link', { name: account }).tap();
      // Back comes while the last answer is still held, although the page already reports that the
      // authorization was obtained.
      await login.isAsked;
      await expect(page.getByText('获取微信授权成功')).toBeVisible();
      await page.evaluate(() => history.back());
      await expect(page.getByRole('button', { name: '关注' })).toBeVisible();
    });

    test('a new account is bound by its first login', async ({ page, platform }) => {
      await page.getByRole('link', { name: newAccount }).tap();
      await expect(page.getByText(`未能用${browser}自动登录，请先登录`)).toBeVisible();
      await page.getByRole('button', { name: '账户密码登录' }).tap();
      // Binding is offered already ticked, and the test leaves it so.
      await expect(page.getByLabel(`绑定${browser}账户,下次自动登录`)).toBeChecked();
      await page.getByRole('textbox', { name: '登录账号' }).fill('zhoucang');
      await page.getByRole('button', { name: '下一步' }).tap();
      await page.getByRole('textbox', { name: '密码', exact: true }).fill(SAMPLE_PASSWORD);
      await page.getByLabel('已阅读并同意').check();
      await page.getByRole('button', { name: '登录', exact: true }).tap();
      await expect(page.getByText('周小仓已关注长桥样例建设')).toBeVisible();
      const { secretunionid } = OUTSIDE_ACCOUNTS.find(({ nickname }) => nickname === newAccount)!;
      // The message proves only the login. That the outside account now belongs to zhoucang is
      // read from the account book.
      expect(accounts(platform).ofOutsideAccount(secretunionid)?.LoginName).toBe('zhoucang');
    });
  });
}

// Stands apart from the group above, whose preparation taps the button before a test can add its
// own route.
test.describe('inside 微信', () => {
  test.use({ userAgent: 'Mozilla/5.0 (Linux; Android 13) Chrome/120 Mobile Safari/537.36 MicroMessenger/8.0.40' });

  test('an address that is a script signs nobody in', async ({ page }) => {
    await page.route(/WXGetAuthPath/, async (route) => {
      const reply = await (await route.fetch()).json();
      // Keeps the reply as it is except for the address, which becomes a script that would change
      // the title if it ran.
      await route.fulfill({ json: { ...reply, data: 'javascript:document.title="script"' } });
    });
    await page.goto('/h5/demo/follow');
    await page.getByRole('button', { name: '关注' }).tap();
    // Waiting for the message first makes sure the address has been dealt with before the title is
    // checked.
    await expect(page.getByText('获取微信授权地址错误')).toBeVisible();
    await expect(page).not.toHaveTitle('script');
  });
});
