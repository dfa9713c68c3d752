/*
 * Checks how a host key, company and order code become a host, and how `getUrl` assembles a
 * request address. Host map and login are handed to the constructor, so the page's `ExternalHost`
 * isn't read; `SystemConfig` still supplies the API host, the web root and the default scheme.
 */
import { describe, expect, it, vi } from 'vitest';
import type { SimpleLoginInfo } from './remote-context';
import { SystemConfig } from './system-config';
import { type HostMap, UrlCreator } from './url-creator';

/**
 * `oldkvrp` has two placeholders, of which `{companycode}` is tried first and filled alone.
 * `single` has no `default`, so company QHGM finds no template there.
 */
const HOSTS: HostMap = {
  portal: 'http://portal.example',
  oldkvrp: '{companycode}-{ordercode}.example',
  kvrp: { default: 'https://{ordercode}-kvrp.example', own: 'http://erp.own.example' },
  mobile: '{apihost}',
  single: { own: 'http://only.own.example' },
};

/**
 * ' Kvrp ' matches the key `kvrp` once trimmed and lower-cased, and the first match wins: q1, not
 * q2.
 */
const LOGIN: SimpleLoginInfo = {
  UserUNID: 7,
  CurCompanyCode: 'QHGM',
  OrderAppInfo: [
    { AppCode: ' Kvrp ', OrderCode: 'q1' },
    { AppCode: 'kvrp', OrderCode: 'q2' },
  ],
};

describe('UrlCreator', () => {
  // Hosts without a scheme get `http` here only while `SystemConfig.isUseHttps` is false; a third
  // argument overrides that.
  it.each<[string, SimpleLoginInfo | null, Parameters<UrlCreator['GetRemoteHost']>, string]>([
    ['a fixed host', LOGIN, ['PORTAL'], 'http://portal.example'],
    ['the order code of the company', LOGIN, ['kvrp'], 'https://q1-kvrp.example'],
    ['an order code given', LOGIN, ['kvrp', null, null, 'x9'], 'https://x9-kvrp.example'],
    ['a company on its own domain', LOGIN, ['kvrp', ' OWN '], 'http://erp.own.example'],
    ['no login', null, ['kvrp'], 'https://-kvrp.example'],
    ['the first placeholder alone', LOGIN, ['oldkvrp', null, true], 'https://qhgm-{ordercode}.example'],
    ['the configured host, in lower case', LOGIN, ['mobile'], `http://${SystemConfig.apiHost.toLowerCase()}`],
    ['a record without the company', LOGIN, ['single'], 'http://unknow'],
    ['an unknown key', LOGIN, ['none'], 'http://unknow'],
  ])('finds %s', (_name, login, args, host) => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    expect(new UrlCreator(() => login, HOSTS).GetRemoteHost(...args)).toBe(host);
  });

  it('puts the fixed parameters around the query', () => {
    vi.spyOn(Date, 'now').mockReturnValue(5);
    const urls = new UrlCreator(() => null, HOSTS);
    const remote = `&remote=${SystemConfig.webRoot}`;
    expect(urls.getUrl('//a.b', '/c', 'act=X')).toBe(`//a.b/c?rt=fromApp&act=X&tsmp=5${remote}`);
    // A blank query adds no parameter, and the first flag leaves out `tsmp`.
    expect(urls.getUrl('a.b', '/c', ' ', false, true)).toBe(`https://a.b/c?rt=fromApp${remote}`);
  });
});
