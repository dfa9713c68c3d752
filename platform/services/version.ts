import { fields, mobileData, mobileRefusal, Refusal, service } from '../service';

/** What a client of 1.13.0 is told, by the release group in its configuration (`groupId`). */
const CURRENT = { version: 9011300, url: '', forceupdate: false, desc: '', versionname: '1.13.0' };
const NEWER = {
  version: 9011400,
  url: '/mobile/Download/caiyitong.apk',
  desc: '<p>1. 单据列表加载更快</p><p>2. 修复已知问题</p>',
  versionname: '1.14.0',
};
const HOT_FILES: Record<string, string> = {
  'mobileh5ui/notice.js': "console.info('热更新已生效');\n",
  'mobileh5ui/config/notice.json': '{"text":"热更新已生效"}\n',
  'mobileh5ui/index.html':
    '<!doctype html><html lang="zh-CN"><meta charset="utf-8"><title>材驿通</title><p>热更新已生效</p><script src="notice.js"></script></html>\n',
};

const hotUpdate = (root: string) => ({
  newvesion: 1,
  root,
  items: [
    ...Object.keys(HOT_FILES).map((path) => ({
      name: path.slice(path.lastIndexOf('/') + 1),
      localpath: path.slice(0, path.lastIndexOf('/')),
    })),
    { name: 'outdated.js', localpath: 'mobileh5ui', isremove: true },
  ],
});

export default service('mobile', (app) => {
  app.post('/api/Version/GetConfig', (c) => mobileData(c, JSON.stringify({ isShowPassedContent: true })));

  app.post('/api/Version/GetNew', async (c) => {
    const { origin } = new URL(c.req.url);
    const newer = { ...NEWER, url: origin + NEWER.url };
    switch ((await fields(c))['groupid']) {
      case 'newer':
        return mobileData(c, { ...newer, forceupdate: false });
      case 'forced':
        return mobileData(c, { ...newer, forceupdate: true });
      case 'hot':
        return mobileData(c, { ...CURRENT, diff: hotUpdate(`${origin}/mobile/HotUpdate`) });
      case 'refused':
        return mobileRefusal(c, '没有此应用的版本信息');
      default:
        return mobileData(c, { ...CURRENT, diff: { newvesion: 0, root: '', items: [] } });
    }
  });

  app.get('/HotUpdate/:path{.+}', (c) => {
    const text = HOT_FILES[c.req.param('path')];
    if (text === undefined) throw new Refusal(404, '没有这个更新文件');
    return c.body(text, 200, { 'Content-Type': 'application/octet-stream' });
  });

  app.get('/Download/caiyitong.apk', () => {
    throw new Refusal(404, '本地平台不提供安装包');
  });
});
