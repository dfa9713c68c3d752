/*
 * Deletes an account through a chain of three questions and checks both sides: the account on the
 * platform and the storage in the browser. The first test gives up once, fails once without
 * network, and then succeeds. The second holds back the answer to a password change, so that the
 * deletion meets a request that is still open.
 */
import { accounts } from '../platform/account/account-book';
import { fillPasswords } from './support/account';
import { answerDialog, goTo, openScreen, withoutNetwork } from './support/app';
import { holdAnswer } from './support/late-answers';
import { expect, test } from './support/test';

test('a deleted account leaves nothing on the phone', async ({ page, platform }) => {
  await openScreen(page, 'unregister');
  const getUser = () => accounts(platform).named('linhe')[0];
  // The first two questions are always agreed to; the last answer decides whether the deletion is
  // sent.
  const askForDeletion = async (lastAnswer: string) => {
    await page.getByRole('button', { name: '同意须知并注销账号' }).tap();
    await answerDialog(page, '您已同意须知并确定注销账号吗?', '我同意');
    await answerDialog(page, '注销账号后无法恢复', '我已知晓');
    await answerDialog(page, '我们将开始注销您的账号：linhe', lastAnswer);
  };

  await askForDeletion('取消');
  // Without a reply the client cannot know whether the request arrived, so it says only that the
  // account may be gone. It is still there, and so is the stored data.
  await withoutNetwork(page, async () => {
    await askForDeletion('确认');
    await answerDialog(page, '账号可能已经注销');
  });
  expect(getUser()).toBeDefined();
  // Shows that there is something to remove, which gives the empty list below its meaning.
  expect(await page.evaluate(() => localStorage.length)).toBeGreaterThan(0);

  await askForDeletion('确认');
  await expect(page).toHaveURL(/\/loginmobile$/);
  expect(getUser()).toBeUndefined();
  expect(await page.evaluate(() => [...Object.keys(localStorage), ...Object.keys(sessionStorage)])).toEqual([]);
  // Also on the way back.
  await page.evaluate(() => window.__phone.back());
  await answerDialog(page, '您想要退出应用吗?', '取消');
  await expect(page).toHaveURL(/\/loginmobile$/);
});

test('who deletes his account hears first of what he is still sending', async ({ page, platform }) => {
  await openScreen(page, 'changepwdbyold');
  await fillPasswords(page, 'steel000');
  // Has to stand before the tap that sends the request.
  const save = await holdAnswer(page, /PublicModifyPwd/);
  await page.getByRole('button', { name: '保存' }).tap();
  // Leaving earlier could find nothing being sent, and the second question would not come.
  await save.isAsked;
  await goTo(page, 'unregister');
  const deletion = page.getByRole('button', { name: '同意须知并注销账号' });
  await deletion.tap();
  await answerDialog(page, '您还要注销账号吗?\n正在填写的内容将不会保留。');
  await answerDialog(page, '还有内容正在提交', '取消');
  // Cancelling ends the whole chain: no question about the deletion itself may follow.
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await deletion.tap();
  await answerDialog(page, '您还要注销账号吗?');
  await answerDialog(page, '还有内容正在提交', '不再等待');
  await answerDialog(page, '您已同意须知并确定注销账号吗?', '取消');
  expect(accounts(platform).named('linhe')).toHaveLength(1);
});
