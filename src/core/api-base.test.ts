import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiBase } from './api-base';
import { CommonList } from './common-list';
import { Condition, descending, equals, ifSet, like, toEnvelope, where } from './query-envelope';
import type { ActionRemote } from './remote';
import { RemoteContext } from './remote-context';
import { UserSessionCache } from './user-session-cache';

class SampleService extends ApiBase {
  protected override cacheKeyPrefix = 'p';
}

const context = RemoteContext.Instance;
const openCompany = (code: string) => context.setLoginCompanyCode(code);

beforeEach(() => {
  for (const method of ['log', 'error'] as const) vi.spyOn(console, method).mockImplementation(() => {});
  localStorage.clear();
  context.setLoginInfo({ UserUNID: 7 });
  openCompany('C1');
});

describe('ApiBase', () => {
  const service = new SampleService();

  it('builds its cache keys', () => {
    expect(service.getCacheKey('getClientList')).toBe('C1_7_getClientist');
    expect(service.getCacheKey('x'.repeat(45))).toHaveLength(50);
    expect(service.getCacheKey('x'.repeat(46)).length).toBeLessThan(50);
    expect(service.getCacheKeyByArgs('a', null, [1, 2], 0)).toBe('p_a__1,2_0');
    expect(service.getCacheKeyByMap('a', { x: 0, y: 'b' })).toBe('p_a__b');
    expect(new ApiBase().getCacheKeyByArgs('a')).toBe('_a');
    context.setLoginInfo(null);
    expect(service.getCacheKey('x')).toBe('__x');
  });

  it('keeps the page keys of a listing run until the next one', () => {
    const ask = (reset: boolean) => service.getPagingCacheKey('list', reset, 1, 10);
    const key = ask(false);
    service.Storage.SetData(key, 'page');
    expect(ask(false)).toBe(key);
    expect(ask(true)).not.toBe(key);
    expect(service.Storage.GetData(key)).toBeNull();
  });

  it.each<[string, unknown, unknown, boolean]>([
    ['a list', { data: [] }, { data: [] }, true],
    ['a number', 5, 5, true],
    ['an empty text', '', null, true],
    ['nothing', null, null, false],
    ['a failed call', { success: false, status: -1 }, { success: false, status: -1 }, false],
    ['a refusal of the ERP', { status: 1 }, { status: 1 }, false],
    ['a success of the ERP', { status: 0 }, { status: 0 }, true],
  ])('loads once, unless it failed: %s', async (_name, loaded, given, isKept) => {
    const loader = vi.fn(async () => loaded);
    const ask = (refresh = false) => service.getJSONDataFromCacheNew('key', refresh, 60, loader);
    expect([await ask(), await ask()]).toEqual([given, given]);
    expect(loader).toHaveBeenCalledTimes(isKept ? 1 : 2);
  });

  it('loads again on a refresh, for a corrupt entry, a long key and after an exception', async () => {
    const loader = vi.fn(async () => 'x');
    localStorage.setItem('key_sj', 'json_{');
    await service.getJSONDataFromCacheNew('key', false, 60, loader);
    expect(localStorage.getItem('key_sj')).toBe('json_{"jsonData":"x"}');
    await service.getJSONDataFromCacheNew('key', true, 60, loader);
    await service.getJSONDataFromCacheNew('k'.repeat(41), false, 60, loader);
    expect(loader).toHaveBeenCalledTimes(3);
    expect([
      localStorage.length,
      await service.getJSONDataFromCacheNew('e', false, 60, () => Promise.reject()),
    ]).toEqual([1, null]);
  });

  it("doesn't keep one company's list for the next", async () => {
    const load = async () => {
      openCompany('C2');
      return ['of C1'];
    };
    expect(await service.getJSONDataFromCacheNew('key', false, 60, load)).toEqual(['of C1']);
    expect(localStorage.length).toBe(0);
  });
});

describe('a query', () => {
  it('becomes the envelope that the ERP reads', () => {
    const envelope = toEnvelope({
      view: 'VSendSellBillList',
      wheres: [
        where('BilledDate', Condition.BiggerOrEqual, '2026-01-01'),
        where('State', Condition.In, [1, 2]),
        like('BillNumber', ' SB '),
        like('Memo', '  '),
        ifSet(equals('Team', '0')),
        ifSet(equals('IsDeliver', 0), false),
        where('RobotAccount', Condition.IsNull),
      ],
      pidx: 1,
      psize: 10,
      props: ['Id', { LExp: 'Name', Aliases: 'Text' }],
      orders: [descending('Id')],
      sums: ['Amount'],
    });
    expect(JSON.stringify(envelope)).toBe(
      '{"BusObjName":"","QueryReadonly":true,"ExportReadonly":true,"IncorrectObjectRetry":false,' +
        '"BusObjs":[{"BusObjName":"VSendSellBillList","BusObjParameters":[]}],' +
        '"Wheres":{"SubSqlWhere":[' +
        '{"LExp":"BilledDate","RExp":"2026-01-01","ItemType":0,"Condition":1},' +
        '{"LExp":"State","RExp":"1,2","ItemType":0,"Condition":9},' +
        '{"LExp":"BillNumber","RExp":"%SB%","ItemType":0,"Condition":6},' +
        '{"LExp":"IsDeliver","RExp":"0","ItemType":0},' +
        '{"LExp":"RobotAccount","ItemType":0,"Condition":7}],"OtherSqlWhere":[]},' +
        '"pidx":1,"psize":10,"Props":[{"LExp":"Id","ItemType":0},{"LExp":"Name","Aliases":"Text"}],' +
        '"Orders":[{"PropName":"Id","OrderType":1}],"GroupProps":[],"TotalAggregation":[{"Prop":"Amount"}]}',
    );
  });
});

describe('CommonList', () => {
  const remote = { get: vi.fn(), jsonPost: vi.fn() };

  beforeEach(() => {
    context.init(remote as unknown as ActionRemote);
    remote.get.mockReset();
    UserSessionCache.Instance.clear();
  });

  it('reads the options of the ERP as data, once for each company', async () => {
    remote.get.mockResolvedValue(`/* config = */ var config = {
      businessOptions: { 'MobileSellBIllIsUsedGuidePrice': "1", ReceiveGoodsPrintUrl: 'http://a.b/\\'x\\'', }, // end
      limits: [1, -2.5, true, null], };`);
    const config = await CommonList.Instance.getKVRPSystemConfig();
    expect(config).toEqual({
      businessOptions: { MobileSellBIllIsUsedGuidePrice: '1', ReceiveGoodsPrintUrl: "http://a.b/'x'" },
      limits: [1, -2.5, true, null],
    });
    for (const company of ['C1', 'C2', 'C1']) {
      openCompany(company);
      await CommonList.Instance.getKVRPSystemConfig();
    }
    expect(remote.get).toHaveBeenCalledTimes(2);
  });

  it.each([
    ['a failed call', { success: false, status: -1, data: {} }],
    ['no text', ''],
    ['code', 'var config = { businessOptions: alert(1) };'],
    ['no configuration', 'var other = {};'],
  ])('has no options and asks again after %s', async (_name, reply) => {
    remote.get.mockResolvedValue(reply);
    for (const read of ['getKVRPSystemConfig', 'getDocSystemConfig', 'getDocSystemConfig'] as const) {
      expect(await CommonList.Instance[read]()).toEqual({ businessOptions: {} });
    }
    expect(remote.get).toHaveBeenCalledTimes(3);
  });

  it('answers a failed call for a reply that is no record', async () => {
    remote.jsonPost.mockResolvedValue('<html>');
    expect(await CommonList.Instance.getWarehouseList()).toMatchObject({ success: false, status: -1, data: {} });
  });

  it('finds the phone of exactly one user', async () => {
    const phoneOf = (rows: object[], status = 0) => {
      remote.jsonPost.mockResolvedValue({ status, data: { rows } });
      return CommonList.Instance.getCurTenantUserPhone(7);
    };
    expect(await phoneOf([{ HandPhone: '13800000000' }])).toBe('13800000000');
    expect([await phoneOf([{}, {}]), await phoneOf([]), await phoneOf([{ HandPhone: '1' }], 1)]).toEqual(['', '', '']);
  });
});
