import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { ActionRemote } from './remote';
import { RemoteContext } from './remote-context';
import { SystemConfig } from './system-config';
import { VersionService } from './version.service';

const jsonPost = vi.fn();
const check = (data: object) => {
  jsonPost.mockResolvedValue({ success: true, data: { version: 7, ...data } });
  return VersionService.Instance.checkAppVersion(true);
};

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.stubGlobal('ExternalHost', { mobilefixed: 'https://mobile.example' });
  Object.assign(SystemConfig, {
    version: 7,
    versionMinor: 3,
    isUseHttps: true,
    hotUpdateHosts: ['files.example:8443'],
  });
  RemoteContext.Instance.init({ jsonPost } as unknown as ActionRemote);
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const diff = { newvesion: 4, root: 'https://mobile.example/4', items: [{ name: '甲 b.js', localpath: 'config' }] };

it.each([
  ['the same version', {}],
  ['the same files', { diff: { ...diff, newvesion: '3' } }],
  ['a release without an address, whatever files there are', { version: 8, diff }],
])('finds nothing new in %s', async (_, data) => expect(await check(data)).toEqual({}));

it('offers a release, and says when the check failed', async () => {
  expect(await check({ version: 8, url: 'https://a.example/a.apk', diff })).toMatchObject({
    success: true,
    data: { type: 'updatemainversion', forceUpdate: false, desc: '', versionname: '' },
  });
  jsonPost.mockResolvedValue({ success: false });
  expect(await VersionService.Instance.checkAppVersion(true)).toMatchObject({
    success: false,
    message: '检查版本失败，请稍候再试',
  });
});

describe('new files', () => {
  it.each(['https://mobile.example/4', 'https://files.example:8443'])('are taken from %s', async (root) => {
    const { data } = await check({ diff: { ...diff, root } });
    expect(data).toEqual({
      type: 'updateminor',
      items: [{ ...diff.items[0], loadpath: `${root}/config/%E7%94%B2%20b.js` }],
    });
  });

  it.each([
    'https://other.example',
    'http://mobile.example/4',
    'https://files.example',
    'https://mobile.example\\@other.example',
    'https://mobile.example@other.example',
  ])('are refused from %s', async (root) => {
    expect(await check({ diff: { ...diff, root } })).toMatchObject({ success: false, message: expect.any(String) });
  });
});
