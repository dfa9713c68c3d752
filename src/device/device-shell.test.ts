import { beforeEach, describe, expect, it, vi } from 'vitest';
import { Visit } from '../core/visit';
import { ports } from '../core/ports';
import type { UiKit } from '../core/ui-kit';
import type { DeviceBase } from './device-base';
import { DeviceShell } from './device-shell';
import { BrowserDevice } from './web/browser-device';

const REFUSAL = { success: false, error: 'unauthorized', length: 0 };
const toast = vi.fn();
let device: DeviceBase;
let shell: DeviceShell;

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  ports.ui = { toast } as unknown as UiKit;
  device = new BrowserDevice();
  shell = new DeviceShell(device);
});

function agree(permission?: string, vendor = 'xiaomi') {
  shell.setIsAgreedUserAgreement(true);
  vi.spyOn(device, 'getVendor').mockResolvedValue({ success: true, data: vendor });
  return vi.spyOn(device, 'getPermission').mockResolvedValue({ success: true, data: permission });
}

/** Runs each gated operation and tells what it answered and whether the device heard of it. */
async function runGated() {
  const camera = vi.spyOn(device, 'camera').mockImplementation((success) => success('a.jpg'));
  const picker = vi.spyOn(device, 'mulImgPicker');
  const verify = vi.spyOn(device, 'aliVisionVerify');
  const [taken, failed] = [vi.fn(), vi.fn()];
  await shell.camera('上传', '需要摄像头', taken, failed);
  const picked = await shell.mulImgPicker('上传', '需要相册');
  const verified = await shell.aliVisionVerify('认证', '需要摄像头', 'id', true);
  return { taken, failed, picked, verified, heard: [camera, picker, verify].map((spy) => spy.mock.calls.length) };
}

describe('before the user has accepted the agreement', () => {
  it('keeps from the device what touches the user', async () => {
    const calls = (
      ['msgPushInit', 'getAliVisionMetaInfos', 'msgPushSetBadgeNumber', 'getSecureDeviceInfo'] as const
    ).map((name) => vi.spyOn(device, name));
    shell.setIsAgreedUserAgreement('yes');
    expect(await shell.msgPushInit()).toBeUndefined();
    expect(await shell.getAliVisionMetaInfos()).toBeUndefined();
    expect(shell.msgPushSetBadgeNumber(0)).toBeUndefined();
    expect(await shell.getSecureDeviceInfo()).toBeNull();
    expect(calls.flatMap((call) => call.mock.calls)).toEqual([]);

    const { taken, failed, picked, verified, heard } = await runGated();
    expect([taken.mock.calls, failed.mock.calls]).toEqual([[], []]);
    expect([picked, verified]).toEqual([REFUSAL, REFUSAL]);
    expect(heard).toEqual([0, 0, 0]);
  });
});

describe('after it', () => {
  it.each(['authorized', 'nonsupport'])('uses camera, album and face when the phone says "%s"', async (answer) => {
    agree(answer);
    const { taken, failed, heard } = await runGated();
    expect(taken).toHaveBeenCalledWith('a.jpg');
    expect(failed).not.toHaveBeenCalled();
    expect(heard).toEqual([1, 1, 1]);
  });

  it('tells a refused permission and leaves the device alone', async () => {
    agree('denied');
    const { failed, picked, verified, heard } = await runGated();
    expect(failed).toHaveBeenCalledWith('未授权', 'unauthorized');
    expect(toast).toHaveBeenCalledWith('您未授权使用该功能');
    expect([picked, verified]).toEqual([REFUSAL, REFUSAL]);
    expect(heard).toEqual([0, 0, 0]);
  });

  it.each([
    ['huawei', '需要摄像头'],
    ['xiaomi', ''],
  ])('explains the permission on a phone of %s with "%s"', async (vendor, text) => {
    const getPermission = agree('authorized', vendor);
    await shell.camera('上传', '需要摄像头', vi.fn());
    expect(getPermission).toHaveBeenCalledWith('TAKEPHOTO', '上传', true, text);
  });
});

it('tells the next user nothing of a file that the last one has opened', () => {
  const openFile = vi.spyOn(device, 'openFile').mockImplementation(() => {});
  const [progress, fail] = [vi.fn(), vi.fn()];
  shell.openFile('https://files.example/a.pdf', 'a.pdf', null, progress, fail);
  const [, , , onProgress, onFailure] = openFile.mock.calls[0];
  onProgress!(50);
  Visit.begin();
  onProgress!(100);
  onFailure!(false, 'error');
  expect([progress.mock.calls, fail.mock.calls]).toEqual([[[50]], []]);
});

it('does not take the reason of a failure for the maker', async () => {
  const getVendor = vi.spyOn(device, 'getVendor').mockResolvedValueOnce({ success: false, data: '查询失败' });
  expect(await shell.getVendor()).toBe('unknow');
  getVendor.mockResolvedValue({ success: true, data: 'huawei' });
  expect(await shell.getVendor()).toBe('huawei');
});

it('reads the network state at most every 20 seconds unless forced', () => {
  vi.useFakeTimers();
  const read = vi.spyOn(device, 'NetWorkState', 'get').mockReturnValue('none');
  expect(shell.IsNetWorkOnline).toBe(false);
  vi.advanceTimersByTime(19_000);
  expect([shell.NetWorkState, read.mock.calls.length]).toEqual(['none', 1]);
  shell.getNetWorkState(true);
  vi.advanceTimersByTime(20_001);
  expect([shell.NetWorkState, read.mock.calls.length]).toEqual(['none', 3]);
});
