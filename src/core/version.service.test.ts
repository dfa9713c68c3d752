/*
 * Checks which hot updates `checkAppVersion` accepts, and that a differing release number comes
 * before them. `postApi` is replaced on the shared instance, so nothing is sent, while the choice
 * and the host check run as they are.
 */
import type { UrlCreator } from './url-creator';
import { VersionService } from './version.service';

describe('VersionService', () => {
  const service = VersionService.Instance;
  const answer = (data: object) =>
    vi
      .spyOn(service as unknown as { postApi: () => Promise<unknown> }, 'postApi')
      .mockResolvedValue({ success: true, data });
  // Gets as far as the file check only while `SystemConfig.version` is 104 and `versionMinor`
  // isn't 1.
  const hotUpdate = (root: string) => ({
    version: 104,
    diff: { newvesion: 1, root, items: [{ name: 'a b.js', localpath: 'mobileh5ui' }] },
  });

  beforeEach(() => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    vi.spyOn(service, 'UrlCreator', 'get').mockReturnValue({
      GetRemoteHost: () => 'mobile.example/api',
      getHostWithScheme: (host: string) => `http://${host}`,
    } as unknown as UrlCreator);
  });

  // Hosts are compared whole, so one that merely begins with `mobile.example` is refused.
  it.each([
    ['http://mobile.example/hot', 'updateminor'],
    ['http://elsewhere.example/hot', undefined],
    ['http://mobile.example.evil.example/hot', undefined],
    ['javascript:alert(1)', undefined],
  ])('takes files from %s: %s', async (root, type) => {
    answer(hotUpdate(root));
    const { success, data, message } = await service.checkAppVersion(true);
    expect(data?.type).toBe(type);
    expect(success).toBe(type !== undefined);
    if (data?.type === 'updateminor') expect(data.items[0].loadpath).toBe(`${root}/mobileh5ui/a%20b.js`);
    else expect(message).toContain('来源');
  });

  it('looks at no files while a newer release is out, even one without an address', async () => {
    answer({ ...hotUpdate('http://mobile.example/hot'), version: 105, url: '' });
    expect(await service.checkAppVersion(true)).toEqual({});
  });
});
