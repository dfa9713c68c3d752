/*
 * Tells the mobile client whether an update exists and serves the web files of a hot update.
 * GetNew picks one of five answers by group: a newer package, a forced one, a hot update, a
 * refusal, or nothing new. The hot answer lists the paths in HOT_FILES, and the HotUpdate route
 * builds each file's text from the same table on request.
 */
import { EVERYBODY } from '../access';
import { readBuilt, readConfig, type Shell } from '../client';
import { fields, mobileData, mobileRefusal, Refusal, type ServiceContext, service, state } from '../service';

/**
 * Sent as newvesion and also written into the updated configuration, so both must come from this
 * one constant.
 */
const HOT_VERSION = 1;
const CURRENT = { version: 9011300, url: '', forceupdate: false, desc: '', versionname: '1.13.0' };
const NEWER = {
  version: 9011400,
  url: '/mobile/Download/caiyitong.apk',
  desc: '<p>1. 单据列表加载更快</p><p>2. 修复已知问题</p>',
  versionname: '1.14.0',
};

/** The web files of the update: the client as it is, which afterwards knows itself as the newer one. */
const HOT_FILES: Record<string, (c: ServiceContext, shell: Shell) => Promise<string>> = {
  'mobileh5ui/config/cyr-release-android.js': async (_, shell) =>
    `${await readConfig('app', 'cyr-release-android.js', shell)}\nExternalConfig.versionMinor = ${HOT_VERSION};\n`,
  'mobileh5ui/index.html': (c) => readBuilt(c, 'www/mobileh5ui/index.html'),
};

/**
 * Splits each path at its last slash: `mobileh5ui/config/cyr-release-android.js` gives that file
 * name and the localpath `mobileh5ui/config`. Joined again behind root, they form an address the
 * HotUpdate route answers.
 */
const hotUpdate = (root: string) => ({
  newvesion: HOT_VERSION,
  root,
  items: [
    ...Object.keys(HOT_FILES).map((path) => ({
      name: path.slice(path.lastIndexOf('/') + 1),
      localpath: path.slice(0, path.lastIndexOf('/')),
    })),
    { name: 'outdated.js', localpath: 'mobileh5ui', isremove: true },
  ],
});

/** A test chooses here what the client is told, whatever its configuration asks for. */
export const release = state(() => ({ group: '' }));

export default service('mobile', (app) => {
  app.post('/api/Version/GetConfig', EVERYBODY, (c) => mobileData(c, JSON.stringify({ isShowPassedContent: true })));

  app.post('/api/Version/GetNew', EVERYBODY, async (c) => {
    const { origin } = new URL(c.req.url);
    const newer = { ...NEWER, url: origin + NEWER.url };
    const { groupid, sys } = await fields(c);
    // A group set in release wins; the empty default lets the client's own groupid decide.
    switch (release(c).group || groupid) {
      case 'newer':
        return mobileData(c, { ...newer, forceupdate: false });
      case 'forced':
        return mobileData(c, { ...newer, forceupdate: true });
      case 'hot':
        return mobileData(c, {
          ...CURRENT,
          diff: hotUpdate(`${origin}/mobile/HotUpdate/${sys === 'ios' ? 'ios' : 'android'}`),
        });
      case 'refused':
        return mobileRefusal(c, '没有此应用的版本信息');
      default:
        return mobileData(c, { ...CURRENT, diff: { newvesion: 0, root: '', items: [] } });
    }
  });

  // The pattern `.+` lets path hold slashes, as the keys of HOT_FILES do, and the shell pattern is
  // what makes the cast to Shell below hold.
  app.get('/HotUpdate/:shell{android|ios}/:path{.+}', EVERYBODY, async (c) => {
    const read = HOT_FILES[c.req.param('path')];
    if (!read) throw new Refusal(404, '没有这个更新文件');
    const text = await read(c, c.req.param('shell') as Shell);
    return c.body(text, 200, { 'Content-Type': 'application/octet-stream' });
  });

  app.get('/Download/caiyitong.apk', EVERYBODY, () => {
    throw new Refusal(404, '本地平台不提供安装包');
  });
});
