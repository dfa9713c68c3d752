import { ports } from '../core/ports';
import { SystemConfig } from '../core/system-config';
import { phone } from '../device/bridge';
import { ui } from '../framework/ui/ui';

/** A chat, the moments, the phone's album. */
export type ShareWay = 'SESSION' | 'TIMELINE' | 'SAVE';

/** Null when the user has chosen none, however he has closed the sheet. */
export function selectShareType(isWithWeChat = true): Promise<ShareWay | 'CANCEL' | null> {
  return new Promise((resolve) => {
    const choice = (text: string, way: ShareWay) => ({ text, onClick: () => resolve(way) });
    const chats = [choice('分享给微信好友', 'SESSION'), choice('分享到微信朋友圈', 'TIMELINE')];
    ui.actionSheet(
      [
        [...(isWithWeChat ? chats : []), choice('保存到手机相册', 'SAVE')],
        [{ text: '取消', bg: 'danger', onClick: () => resolve('CANCEL') }],
      ],
      () => resolve(null),
    );
  });
}

/** Puts a picture into the album that is named after the app. */
export async function savePoster(image: string, tries: number): Promise<void> {
  const { appName } = SystemConfig;
  const device = ports.device();
  for (let count = 0; count < tries; count++) {
    const result = await device?.saveImgToAlbum(appName, image);
    if (result?.success && result.data) {
      ui.toast(device?.type === 'android' ? `已保存到相册:${appName}` : '已保存到相册');
      return;
    }
  }
  ui.toast('保存图片失败');
}

/** Sends a picture through WeChat. `title` goes with it, `done` is what the user reads when WeChat has taken it. */
export async function sendPoster(
  getImage: () => Promise<string | null>,
  way: 'SESSION' | 'TIMELINE',
  title: string,
  done: string,
): Promise<void> {
  const device = ports.device();
  if ((await device?.isInstalledWeChat())?.data !== true) return ui.toast('唤醒微信程序失败');
  const image = await ui.busy(getImage());
  if (!image) return;
  const { Scene, Type } = phone().Wechat ?? {};
  const message = { title, description: title, media: { type: Type?.IMAGE, image } };
  const result = await device?.customShareToWeChat({ message, scene: Scene?.[way] });
  ui.toast(result?.success ? done : '分享失败');
}
