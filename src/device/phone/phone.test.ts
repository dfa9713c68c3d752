import { webcrypto } from 'node:crypto';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { FileStore } from '../../../platform/phone/file-system';
import { PhoneStandIn } from '../../../platform/phone/stand-in';
import { CookieManager } from '../../core/cookie-manager';
import { ports } from '../../core/ports';
import { Remote } from '../../core/remote';
import { phone } from '../bridge';
import type { HotUpdateItem } from '../device-base';
import type { DeviceShell } from '../device-shell';
import { Android } from './android';
import { IOS } from './ios';
import { LocalFile } from './local-file';

const ROOT = 'http://phone.example/files/';
/**
 * Keyed by path. The store's functions read this variable at each call, so they follow the fresh
 * map that beforeEach assigns.
 */
let stored: Map<string, Blob>;
let stand: PhoneStandIn;

function startPhone(system: 'ios' | 'android') {
  const store: FileStore = {
    // A missing path reads as null, which keeps it apart from an empty Blob.
    read: async (path) => stored.get(path) ?? null,
    write: async (path, content) => void stored.set(path, content),
    remove: async (path) => void stored.delete(path),
  };
  stand = new PhoneStandIn(system, store, ROOT);
  stand.ready();
  return system === 'ios' ? new IOS() : new Android();
}

/**
 * Flattens a recorded call to its name followed by its arguments, so index 0 is the method and
 * index 1 its first argument.
 */
const callsOf = (plugin: string) =>
  stand.calls.filter((call) => call.plugin === plugin).map(({ call, args }) => [call, ...args]);

beforeEach(() => {
  stored = new Map();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
});

describe('the phone without a plug-in', () => {
  it('answers that it is not supported, never success', async () => {
    const device = startPhone('android');
    // The plug-ins are deleted after the device was built, so the answers depend on looking them
    // up at the time of the call, not in the constructor.
    const globals = phone();
    delete globals.cordova!.plugins!.clipboard;
    delete globals.cordova!.plugin;
    delete globals.MsgPush;
    // Further fields are allowed, but `success` must be exactly false and the text must match.
    const notSupported = expect.objectContaining({ success: false, error: 'not support' });

    expect(device.copyText('a')).toEqual(notSupported);
    expect(device.clearClipboard()).toEqual(notSupported);
    expect(device.getIsSupportClipboardPlugIn()).toBeFalsy();
    // Building the list starts these calls together; the loop then awaits their answers one after
    // the other.
    for (const answer of [
      device.getClipboardText(),
      device.getUIMode(),
      device.changeUIMode('dark', '#000000'),
      device.aliVisionInstall(),
      device.getAliVisionMetaInfos(),
      device.aliVisionVerify('id', true),
      device.getVendor(),
      device.getPermission('CAMERA', '', true, ''),
    ]) {
      expect(await answer).toEqual(notSupported);
    }
    // Only `success` is compared here, because a missing push plug-in is reported with a text of
    // its own and not with "not support".
    expect((await device.msgPushGetAlias()).success).toBe(false);
    expect(device.msgPushSetBadgeNumber(0).success).toBe(false);

    // Without the file plug-in there is no root path to update, and this has to be told as a
    // failed result instead of a rejected promise.
    delete phone().cordova!.file;
    expect(await device.updateMinorVersion([{ name: 'a.js', localpath: 'b', loadpath: 'http://a.example/' }])).toEqual(
      expect.objectContaining({ success: false, message: '更新版本异常，无法获得根路径' }),
    );

    const fail = vi.fn();
    device.sendRequest({ url: 'http://a.example/' }, { method: 'get' }, vi.fn(), fail);
    // Nothing is awaited before this check, so `fail` must be called before sendRequest returns.
    // Status 0 stands for a request that got no HTTP answer.
    expect(fail).toHaveBeenCalledWith({ status: 0, error: expect.any(String) });
  });
});

describe('a request of the phone', () => {
  it('carries the login and every entry of a list, and goes out without data too', async () => {
    const device = startPhone('ios');
    // Has to be set before the requests go out, so that Remote finds this phone as the current
    // device.
    ports.device = () => device as unknown as DeviceShell;
    // Builds a new Response for each call, because a body can be read only once and two requests
    // are sent.
    const fetch = vi.fn(async (_url: string, _init: RequestInit) => new Response('{"status":0}'));
    vi.stubGlobal('fetch', fetch);
    CookieManager.Instance.setOrvelAuthCookie('u1');
    const remote = new Remote();
    expect(await remote.jsonPost('http://erp.example/a', { json: { Tags: [33, 38] } })).toEqual({ status: 0 });
    expect(await remote.jsonPost('http://erp.example/a')).toEqual({ status: 0 });
    // The cookie manager is one shared instance, so the login would otherwise stay for the tests
    // that follow.
    CookieManager.Instance.clearAuthCookie();

    // Takes the second argument of both fetch calls, the request options, and skips the addresses.
    const [[, first], [, second]] = fetch.mock.calls;
    // A list repeats its key for each entry: [33, 38] becomes two `json[Tags][]` pairs. A call
    // without data still sends an empty string as its body.
    expect([decodeURIComponent(String(first.body)), second.body]).toEqual(['json[Tags][]=33&json[Tags][]=38', '']);
    // The login travels in a header of its own, since page script may not set the Cookie header.
    expect(first.headers).toMatchObject({ 'X-Phone-Cookie': 'OrvelIdentity=u1' });
  });
});

describe('camera and album', () => {
  // Turns the two callbacks into one value: ['taken', path] on success, or the arguments of the
  // failure callback as a list. For a cancelled picture a timer answers ['silent'] after 200 ms. A
  // promise settles only once, so a callback that came earlier would win and the test would notice
  // it.
  const take = (device: IOS, options?: object) =>
    new Promise<unknown[]>((resolve) => {
      device.camera(
        (path) => resolve(['taken', path]),
        (...reason) => resolve(reason),
        options,
      );
      // Whoever waits for the other answers waits as long as they take.
      if (stand.answers.camera === 'cancelled') setTimeout(() => resolve(['silent']), 200);
    });

  // Cancelling is not an error, so neither callback may run. The answer '20' is translated to
  // 'notauthusecamera', while the unknown reason 'broken' is passed on unchanged.
  it.each([
    ['taken', ['taken', expect.stringContaining('.jpg')]],
    ['cancelled', ['silent']],
    ['20', ['调用过程发生错误', 'notauthusecamera']],
    ['broken', ['调用过程发生错误', 'broken']],
  ] as const)('tells the caller about a picture that is %s', async (answer, told) => {
    const device = startPhone('ios');
    stand.answers.camera = answer;
    expect(await take(device)).toEqual(told);
  });

  it('lets the caller change only what has a default', async () => {
    const device = startPhone('ios');
    // Four kinds of option at once: 'ALBUM' must arrive as the number 0, quality 80 is taken over,
    // allowEdit stays false although true was asked for, and the unknown key is dropped. The width
    // was not given, so its default of 800 applies.
    await take(device, { sourceType: 'ALBUM', quality: 80, allowEdit: true, unknown: 1 });
    expect(callsOf('camera')[0][1]).toMatchObject({ sourceType: 0, quality: 80, allowEdit: false, targetWidth: 800 });
    expect(callsOf('camera')[0][1]).not.toHaveProperty('unknown');
  });

  it('keeps a picked image that cannot be compressed', async () => {
    const device = startPhone('ios');
    stand.answers.pickedImages = 3;
    // Kept so that the replacement below can go on using the original getMedias and changes the
    // compression alone.
    const picker = phone().MediaPicker!;
    let count = 0;
    phone().MediaPicker = {
      getMedias: picker.getMedias,
      // The counter goes up before the comparison, so image 1 succeeds, image 2 fails and image 3
      // succeeds.
      compressImage: (item, success, fail) => (++count === 2 ? fail('full') : success({ ...item, uri: 'small' })),
    };
    const picked = (await device.mulImgPicker(null, 60)) as { uri: string }[];
    // Three images must come back in their order. The second keeps its own address instead of
    // 'small', so one failed compression neither drops an image nor fails the whole pick.
    expect(picked.map(({ uri }) => uri === 'small')).toEqual([true, false, true]);
  });
});

describe('showing a file', () => {
  // The quotes and semicolons would end a string literal if the address were pasted into script
  // unescaped.
  const url = 'http://doc.example/a?name=";alert(1);"';

  // The type follows the text after the last dot, whatever its case, so "2024.05.PDF" is a PDF. On
  // Android a PDF goes to fileOpener and an image to the browser; openByBrowser forces the
  // browser, and fileNameSuffix takes precedence over the name's own ending.
  it.each([
    ['合同2024.05.PDF', undefined, 'fileOpener'],
    ['照片.JPG', undefined, 'InAppBrowser'],
    ['合同.pdf', { openByBrowser: true }, 'InAppBrowser'],
    ['合同.pdf', { fileNameSuffix: 'png' }, 'InAppBrowser'],
  ])('sends %s with %o to %s on Android', (name, options, plugin) => {
    const device = startPhone('android');
    device.openFile(url, name, options);
    // fileOpener gets the name, the MIME type and two flags after the address, the browser a
    // target and its feature string.
    const passed = plugin === 'fileOpener' ? [name, 'application/pdf', false, false] : ['_blank', expect.any(String)];
    expect(callsOf(plugin)).toEqual([['open', url, ...passed]]);
  });

  it('hands an address to an open browser as text, and web addresses alone', () => {
    const device = startPhone('ios');
    const executeScript = vi.fn();
    const browser = { executeScript, addEventListener: vi.fn(), close: vi.fn() };
    const fail = vi.fn();
    // The refused address comes first, so that the check for no script call is not blurred by the
    // accepted one below.
    device.openFile('javascript:alert(1)', 'a', null, undefined, fail, browser);
    expect(fail).toHaveBeenCalledOnce();
    expect(executeScript).not.toHaveBeenCalled();

    device.openFile(url, 'a', null, undefined, fail, browser);
    const { code } = executeScript.mock.calls[0][0] as { code: string };
    // JSON.stringify escapes the quotes, so the address remains a single string literal in the
    // script that the open browser runs.
    expect(code).toBe(`window.location.href=${JSON.stringify(url)};COLSEDISABLED`);
  });
});

it('numbers the alias and tag calls and keeps what they set', async () => {
  const device = startPhone('android');
  await device.msgPushSetAlias('u7');
  await device.msgPushSetTags(['alluser']);
  // An empty tag list is refused before a number is taken. The alias took 1 and the tags 2, so the
  // next two calls carry 3 and 4.
  expect(await device.msgPushAddTags([])).toEqual({ success: false, error: '标签为空' });
  expect(await device.msgPushGetAlias()).toEqual({ success: true, data: { sequence: 3, alias: 'u7' } });
  expect(await device.msgPushGetAllTags()).toEqual({ success: true, data: { sequence: 4, tags: ['alluser'] } });
});

it('takes the verdict of a face verification from the record', async () => {
  const device = startPhone('ios');
  expect(await device.aliVisionVerify('id', true)).toEqual({ success: true, data: { success: true } });
  // The plug-in call itself still goes through; the code in the record turns the result into a
  // failure, and the caller receives that code in `data`.
  stand.answers.face = 2006;
  expect(await device.aliVisionVerify('id', true)).toMatchObject({ success: false, data: { code: 2006 } });
});

// Only the part after the last dot counts, in any case. A missing or unknown ending falls back to
// text/plain, while an empty name has no type and gives null.
it.each([
  ['a.PDF', 'application/pdf'],
  ['合同2024.05.pdf', 'application/pdf'],
  ['报价.xlsx', 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'],
  ['README', 'text/plain'],
  ['a.unknown', 'text/plain'],
  ['', null],
])('knows the type of "%s"', (name, type) => expect(LocalFile.getMIME(name)).toBe(type));

describe('hot update', () => {
  const WWW = 'data/caiyitong/www/';
  // Splits a path into the parts of an update item: 'a/b/c.js' gives the name 'c.js' and the
  // folder 'a/b'. For 'd.css' lastIndexOf is -1, so the name is the whole path, and Math.max keeps
  // the folder empty where slice(0, -1) would return 'd.cs'. `more` is spread last and can
  // override these parts.
  const item = (path: string, more: Partial<HotUpdateItem> = {}): HotUpdateItem => ({
    name: path.slice(path.lastIndexOf('/') + 1),
    localpath: path.slice(0, Math.max(path.lastIndexOf('/'), 0)),
    loadpath: `http://download.example/${path}`,
    ...more,
  });
  // Resolves to the content of a file below the www folder, or to undefined when it is not stored,
  // so a removed file can be told from an empty one.
  const text = (path: string) =>
    new Promise((resolve) => {
      const reader = new FileReader();
      reader.onload = () => resolve(reader.result);
      const content = stored.get(WWW + path);
      if (content) reader.readAsText(content);
      else resolve(undefined);
    });
  let device: IOS;
  let requested: string[];
  const progress = vi.fn();

  beforeEach(() => {
    // The waits of LocalFile resolve at once, which keeps the tests fast.
    vi.spyOn(LocalFile.prototype, 'sleep').mockResolvedValue();
    device = startPhone('android');
    // Folders are entries too, with a trailing slash and an empty Blob.
    for (const directory of ['data/caiyitong/', WWW]) stored.set(directory, new Blob());
    stored.set(`${WWW}index.html`, new Blob(['old page']));
    stored.set(`${WWW}old.js`, new Blob(['old script']));
    requested = [];
    // The mock is shared by this group, so its recorded calls have to be cleared between tests.
    progress.mockReset();
    vi.stubGlobal('fetch', async (url: string) => {
      requested.push(url);
      // An address containing 'missing' fails as an HTTP error would; other downloads deliver the
      // text 'new'.
      return { ok: !url.includes('missing'), blob: async () => new Blob(['new']) };
    });
  });

  it('brings the start page last, makes new folders and removes at the end', async () => {
    // The start page is listed first and a removal second, so the order expected below can only
    // come from the update's own sorting.
    const items = [
      item('index.html'),
      item('old.js', { isremove: true }),
      item('a/b/c.js'),
      item('gone.js', { isremove: true }),
      item('d.css'),
    ];
    const result = await device.updateMinorVersion(items, progress);

    expect(result).toMatchObject({ success: true, data: '更新成功' });
    // New files come in the given order, then the start page, then the removals. The index counts
    // through this sorted order, not through the list passed in. gone.js was never stored, and
    // removing it still does not fail the update.
    expect(progress.mock.calls).toEqual([
      [0, 'c.js'],
      [1, 'd.css'],
      [2, 'index.html'],
      [3, 'old.js'],
      [4, 'gone.js'],
    ]);
    expect(await Promise.all(['index.html', 'a/b/c.js', 'd.css', 'old.js'].map(text))).toEqual([
      'new',
      'new',
      'new',
      undefined,
    ]);
  });

  it('leaves every file in use as it was when a download breaks off', async () => {
    const items = [item('old.js'), item('js/missing.js'), item('index.html'), item('d.css', { isremove: true })];
    const result = await device.updateMinorVersion(items, progress);

    expect(result).toMatchObject({ success: false, message: '下载文件发生未知错误js/missing.js' });
    // The update stops at the failed second item, so index.html is not reported.
    expect(progress.mock.calls.map(([index]) => index)).toEqual([0, 1]);
    // old.js had already been downloaded when the second item failed, yet its old content must
    // remain: a finished download may not replace a file in use until the others have arrived as
    // well.
    expect(await Promise.all(['index.html', 'old.js'].map(text))).toEqual(['old page', 'old script']);
  });

  it('removes nothing beside the updated files', async () => {
    stored.set('data/login.txt', new Blob(['kept']));
    // The folder '/data' must not be taken from the root of the store, where it would hit the
    // entry set above.
    await device.updateMinorVersion([item('login.txt', { localpath: '/data', isremove: true })]);
    expect(stored.has('data/login.txt')).toBe(true);
  });

  it('does not take a file whose content is not the announced one', async () => {
    // The test page has no digest of its own, and Node's takes its own buffers alone.
    const digest = (name: string, data: ArrayBuffer) => webcrypto.subtle.digest(name, Buffer.from(data));
    vi.stubGlobal('crypto', { subtle: { digest } });
    // Matches what the stubbed fetch delivers, so the first update passes; the digest '00' in the
    // second cannot match.
    const good = '11507a0e2f5e69d5dfa40a62a1bd7b6ee57e6bcd85c67c9b8431b36fff21c437';
    expect((await device.updateMinorVersion([item('old.js', { sha256: good })])).success).toBe(true);
    expect((await device.updateMinorVersion([item('index.html', { sha256: '00' })])).success).toBe(false);
    // The mismatch must be found before the downloaded content replaces the page in use.
    expect(await text('index.html')).toBe('old page');
  });

  // Parent folders count in plain and in percent-encoded form, and backslashes are refused. A name
  // may not contain a slash, not even for a removal; folders belong in localpath.
  it.each([
    { localpath: '../secret' },
    { localpath: 'a/%2e%2e/b' },
    { localpath: 'a\\b' },
    { name: '..' },
    { name: '..%2Fa.js' },
    { name: 'a/b.js', isremove: true },
  ])('touches nothing when one item leads outside: %o', async (unsafe) => {
    // A copy is needed because the store changes the map in place, and comparing the map with
    // itself would prove nothing.
    const before = new Map(stored);
    const result = await device.updateMinorVersion([item('d.css'), item('a/b.js', unsafe)], progress);
    expect(result.success).toBe(false);
    expect(result.message).toMatch(/^下载文件发生未知错误/);
    // d.css alone would be acceptable and stands first, so zero requests show that the whole list
    // is checked before the first download.
    expect([requested.length, progress.mock.calls.length]).toEqual([0, 0]);
    expect(stored).toEqual(before);
  });
});
