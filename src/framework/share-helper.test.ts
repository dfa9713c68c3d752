/*
 * Checks which scene number reaches the device for each share scene, and that the progress overlay
 * appears when the caller passes none.
 */
import { expect, it, vi } from 'vitest';
import { DeviceFactory } from '../device/device-factory';
import type { DeviceShell } from '../device/device-shell';
import { ShareHelper } from './share-helper';

it.each([
  ['TIMELINE', 1],
  ['SESSION', 0],
  [null, 0],
])('opens WeChat for a share of %s, also without a share box of its own', async (scene, sent) => {
  const customShareToWeChat = vi.fn();
  const device = { isInstalledWeChat: async () => ({ data: true }), customShareToWeChat } as unknown as DeviceShell;
  // The message goes to the device that the factory returns, not to the one passed in, so both
  // must be this fake.
  vi.spyOn(DeviceFactory, 'getDevice').mockReturnValue(device);
  await new ShareHelper().shareOnApp(device, '标题', '说明', 'data:,', scene);
  const message = { title: '标题', description: '说明', thumb: 'data:,', media: { webpageUrl: '' } };
  expect(customShareToWeChat).toHaveBeenCalledWith({ message, scene: sent });
  expect(document.querySelector('.progress-text')?.textContent).toBe('正在打开微信，请稍候。');
});
