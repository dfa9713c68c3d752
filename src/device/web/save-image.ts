import type { DeviceResult } from '../device-result';

/** A browser has no album: the image goes to the downloads. */
export async function saveImage(albumName: string, image: string): Promise<DeviceResult<string>> {
  try {
    // Fetched first, since a link to another host would open the image in place of the page.
    const reply = await fetch(image);
    const blob = await reply.blob();
    if (!reply.ok || !blob.type.startsWith('image/')) return { success: false, error: '图片无法下载' };

    const suffix = blob.type.slice('image/'.length).replace('jpeg', 'jpg').replace('svg+xml', 'svg');
    const link = document.createElement('a');
    link.download = `${albumName}_${Date.now()}.${suffix}`;
    link.href = URL.createObjectURL(blob);
    link.click();
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
    return { success: true, data: link.download };
  } catch (exception) {
    return { success: false, error: '图片无法下载', exception };
  }
}
