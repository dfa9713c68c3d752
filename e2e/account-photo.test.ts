/*
 * Uploads a photo twice, from the album with a failing platform and then from the camera. The
 * width of the picture tells which one is shown: 160 for the taken photo, something else for the
 * one before.
 */
import { answerDialog, openScreen } from './support/app';
import { expect, test } from './support/test';

/** The picture that the stand-in phone takes; the drawn avatar is no picture of this width. */
const TAKEN_WIDTH = 160;

test('a new photo of the user shows at once, and a failed upload keeps the old one', async ({ page, platform }) => {
  await openScreen(page, 'personal-info');
  // The picture's own width, whatever size the layout gives it.
  const getWidth = () =>
    page.locator('app-personal-info img').evaluate((image: HTMLImageElement) => image.naturalWidth);
  const upload = async (source: string) => {
    await page.getByRole('button', { name: '上传头像' }).tap();
    await page.getByRole('button', { name: source }).tap();
  };
  platform.fail({ path: 'UploadUserPhoto', kind: 'status' });
  await upload('从相册上传');
  await answerDialog(page, '服务器发生异常');
  await expect(page.getByRole('progressbar')).toHaveCount(0);
  expect(await getWidth()).not.toBe(TAKEN_WIDTH);

  await upload('拍照上传');
  await expect(page.getByText('上传成功', { exact: true })).toBeVisible();
  // Asks repeatedly, since the new picture may still be loading when the message appears.
  await expect.poll(getWidth).toBe(TAKEN_WIDTH);
});
