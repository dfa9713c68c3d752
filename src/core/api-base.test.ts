/*
 * Tests the common ground of the data services: how `ApiBase` keeps values, how a query becomes an
 * envelope, and how `CommonList` reads replies. All tests share the one `RemoteContext`, which is
 * set back to user 7 of company C1 before each. The tests of `CommonList` also put a stub in place
 * of the HTTP layer, so that replies can be chosen and requests counted.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiBase } from './api-base';
import { CommonList } from './common-list';
import {
  between,
  Condition,
  descending,
  equals,
  ifAnswered,
  ifSet,
  isIn,
  like,
  toEnvelope,
  where,
} from './query-envelope';
import type { ActionRemote } from './remote';
import { RemoteContext } from './remote-context';
import type { ErpReply } from './response';
import { UserSessionCache } from './user-session-cache';

/**
 * The prefix shows up at the start of the keys expected below, as in "p_a__b".
 */
class SampleService extends ApiBase {
  protected override cacheKeyPrefix = 'p';
}

const context = RemoteContext.Instance;
const openCompany = (code: string) => context.setLoginCompanyCode(code);

beforeEach(() => {
  // The cache logs its hits and exceptions, which would otherwise fill the test output.
  for (const method of ['log', 'error'] as const) vi.spyOn(console, method).mockImplementation(() => {});
  context.setLoginInfo({ UserUNID: 7 });
  // Undoes the change of a test that ended in another company. Together with the user id it makes
  // the "C1_7" at the start of the stored keys.
  openCompany('C1');
});

describe('ApiBase', () => {
  const service = new SampleService();

  // Keys treat empty values differently: by arguments, null leaves a gap but 0 stays, giving
  // "p_a__1,2_0"; by map, 0 leaves a gap too, giving "p_a__b".
  it.each<[string, unknown, unknown]>([
    ['getCacheKey', ['getClientList'], 'C1_7_getClientist'],
    ['getCacheKey', ['x'.repeat(45)], `C1_7_${'x'.repeat(45)}`],
    ['getCacheKeyByArgs', ['a', null, [1, 2], 0], 'p_a__1,2_0'],
    ['getCacheKeyByMap', ['a', { x: 0, y: 'b' }], 'p_a__b'],
    ['getIsEmpty', [' 0 '], true],
    ['getIsEmpty', [' 0 ', false], false],
    ['getIsEmpty', [null, false], true],
    ['deepClone', [{ a: [1], b: undefined }], { a: [1] }],
  ])('gives the services of customised builds %s: %j is %j', (name, args, expected) => {
    const operation = service[name as 'getCacheKey'] as (...values: unknown[]) => unknown;
    // `apply` keeps the service as `this`, which a method taken out by its name would lose.
    expect(operation.apply(service, args as unknown[])).toEqual(expected);
  });

  it('keeps the page keys of a listing run until the next one', () => {
    const ask = (reset: boolean) => service.getPagingCacheKey('list', reset, 1, 10);
    const key = ask(false);
    service.Storage.SetData(key, 'page');
    expect(ask(false)).toBe(key);
    // A reset starts a new run with another key, and the page stored under the old one is gone as
    // well.
    expect(ask(true)).not.toBe(key);
    expect(service.Storage.GetData(key)).toBeNull();
  });

  // The columns are what the loader gives, what the caller gets, and whether it is kept. An empty
  // text is kept although the caller gets null; null itself counts as a failure and is asked for
  // again.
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
    // Two calls in a row: a kept value needs the loader once, a failed one both times.
    expect(loader).toHaveBeenCalledTimes(isKept ? 1 : 2);
  });

  it('loads again on a refresh, for a corrupt entry, a long key and after an exception', async () => {
    const loader = vi.fn(async () => 'x');
    // The entry has the right mark but broken JSON behind it, so reading drops it and the loader
    // runs.
    localStorage.setItem('C1_7_key_sj', 'json_{');
    await service.getJSONDataFromCacheNew('key', false, 60, loader);
    expect(localStorage.getItem('C1_7_key_sj')).toBe('json_{"jsonData":"x"}');
    await service.getJSONDataFromCacheNew('key', true, 60, loader);
    // One character more than the 40 that a stored key may have: the value is loaded but not
    // stored.
    await service.getJSONDataFromCacheNew('k'.repeat(41), false, 60, loader);
    // One call each for the broken entry, the refresh and the long key.
    expect(loader).toHaveBeenCalledTimes(3);
    // Only the entry of "key" may be left, so the storage has to be empty when the test starts. A
    // loader that rejects gives null instead of an exception.
    expect([
      localStorage.length,
      await service.getJSONDataFromCacheNew('e', false, 60, () => Promise.reject()),
    ]).toEqual([1, null]);
  });

  it("offers nobody another company's list", async () => {
    await service.getJSONDataFromCacheNew('key', false, 60, async () => 'of C1');
    openCompany('C2');
    expect(await service.getJSONDataFromCacheNew('key', false, 60, async () => 'of C2')).toBe('of C2');
    openCompany('C1');
    // The entry of C1 has outlived the visit to C2, so the last loader never runs.
    expect(await service.getJSONDataFromCacheNew('key', false, 60, async () => 'asked again')).toBe('of C1');
  });
});

describe('a query', () => {
  it('becomes the envelope that the ERP reads', () => {
    // Two conditions are meant to vanish: the `like` with a blank text, and the team "0" under
    // `ifSet`. `ifAnswered` keeps a 0, so `IsDeliver` stays, with "0" as its text.
    const envelope = toEnvelope({
      view: 'VSendSellBillList',
      wheres: [
        ...between('BilledDate', '2026-01-01', '2026-02-01'),
        isIn('State', [1, 2]),
        like('BillNumber', ' SB '),
        like('Memo', '  '),
        ifSet(equals('Team', '0')),
        ifAnswered(equals('IsDeliver', 0)),
        where('RobotAccount', Condition.IsNull),
      ],
      pidx: 1,
      psize: 10,
      props: ['Id', { Text: 'Name' }],
      orders: [descending('Id')],
      sums: ['Amount'],
    });
    // Compared as text, so the order of the fields counts too, and a field without a value has to
    // be missing: `equals` writes no `Condition`, and `IsNull` no `RExp`.
    expect(JSON.stringify(envelope)).toBe(
      '{"BusObjName":"","QueryReadonly":true,"ExportReadonly":true,"IncorrectObjectRetry":false,' +
        '"BusObjs":[{"BusObjName":"VSendSellBillList","BusObjParameters":[]}],' +
        '"Wheres":{"SubSqlWhere":[' +
        '{"LExp":"BilledDate","RExp":"2026-01-01","ItemType":0,"Condition":1},' +
        '{"LExp":"BilledDate","RExp":"2026-02-01","ItemType":0,"Condition":3},' +
        '{"LExp":"State","RExp":"1,2","ItemType":0,"Condition":9},' +
        '{"LExp":"BillNumber","RExp":"%SB%","ItemType":0,"Condition":6},' +
        '{"LExp":"IsDeliver","RExp":"0","ItemType":0},' +
        '{"LExp":"RobotAccount","ItemType":0,"Condition":7}],"OtherSqlWhere":[]},' +
        '"pidx":1,"psize":10,"Props":[{"LExp":"Id","ItemType":0},{"LExp":"Name","ItemType":0,"Aliases":"Text"}],' +
        '"Orders":[{"PropName":"Id","OrderType":1}],"GroupProps":[],"TotalAggregation":[{"Prop":"Amount"}]}',
    );
  });
});

it('has a type that knows the columns of its rows', () => {
  type Bill = { Id: number; Amount: number };
  // @ts-expect-error A misspelt column.
  toEnvelope<Bill>({ view: 'VBill', props: ['Amuont'] });
  // @ts-expect-error A misspelt new name.
  toEnvelope<Bill>({ view: 'VBill', props: [{ Amuont: 'TotalAmount' }] });
  // @ts-expect-error A misspelt sum.
  toEnvelope<Bill>({ view: 'VBill', sums: ['Amuont'] });
  const reply = { status: 0, data: [1] } as ErpReply<number[]>;
  // @ts-expect-error Nobody reads a reply before he knows that it is no failure.
  expect(reply.data?.length).toBe(1);
});

describe('CommonList', () => {
  // Only these two methods exist on the stub, so a tested call that needs another one would fail.
  const remote = { get: vi.fn(), jsonPost: vi.fn() };

  beforeEach(() => {
    context.init(remote as unknown as ActionRemote);
    // Clears the count and the reply of `get` alone. `jsonPost` keeps its last reply, so each test
    // that uses it sets its own.
    remote.get.mockReset();
    // Without this, options held from an earlier test would be answered without a request, and the
    // counts would be wrong.
    UserSessionCache.Instance.clear();
  });

  it('reads the options of the ERP as data, once for each company', async () => {
    // The text holds several traps: an assignment in a comment, one inside a string, and a null
    // before the real record. Trailing commas and escaped quotes have to be read as well.
    remote.get
      .mockResolvedValue(`/* config = {} */ var tip = "config = { businessOptions: {} }", config = null; config = {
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
    // The first read asked for C1 and the loop asks once for C2; both visits to C1 within the loop
    // are answered from what is held.
    expect(remote.get).toHaveBeenCalledTimes(2);
  });

  it.each([
    ['a failed call', { success: false, status: -1, data: {} }],
    ['no text', ''],
    ['code', 'var config = { businessOptions: alert(1) };'],
    ['no configuration', 'var other = {};'],
    ['a configuration that is no record', 'var config = [];'],
  ])('has no options and asks again after %s', async (_name, reply) => {
    remote.get.mockResolvedValue(reply);
    // The second method is read twice, so three requests in all show that a failure isn't held.
    for (const read of ['getKVRPSystemConfig', 'getDocSystemConfig', 'getDocSystemConfig'] as const) {
      expect(await CommonList.Instance[read]()).toEqual({ businessOptions: {}, failed: true });
    }
    expect(remote.get).toHaveBeenCalledTimes(3);
  });

  it('has no options for a company that has set none', async () => {
    remote.get.mockResolvedValue('config = { businessOptions: null }');
    // The exact comparison also shows that `failed` isn't set: having no options is a valid answer
    // and not a failure.
    expect(await CommonList.Instance.getKVRPSystemConfig()).toEqual({ businessOptions: {} });
  });

  it('answers a failed call for a reply that is no record', async () => {
    remote.jsonPost.mockResolvedValue('<html>');
    // A web page arrives as a text, which `toRecord` turns into a failed reply with an empty
    // record as its data.
    expect(await CommonList.Instance.getWarehouseList()).toMatchObject({ success: false, status: -1, data: {} });
  });

  it.each([null, {}, '', { rows: null }, { total: 0 }])(
    'is told of an empty list by a success with %j',
    async (data) => {
      remote.jsonPost.mockResolvedValue({ status: 0, message: '', data });
      const { Instance: lists } = CommonList;
      // The shape depends on the list: these two give a record with `rows`, the next two a bare
      // array.
      expect(await lists.getSettleUnit()).toMatchObject({ status: 0, data: { rows: [], total: 0 } });
      expect(await lists.getTenantAllUserPickerDataSourceByKVRP()).toMatchObject({ status: 0, data: { rows: [] } });
      for (const list of [lists.getWarehouseList(), lists.getCompanyList()]) {
        expect(await list).toMatchObject({ status: 0, data: [] });
      }
    },
  );

  it('finds the phone of exactly one user', async () => {
    // The status is 0, a success, unless a test gives another one.
    const phoneOf = (rows: object[], status = 0) => {
      remote.jsonPost.mockResolvedValue({ status, data: { rows } });
      return CommonList.Instance.getCurTenantUserPhone(7);
    };
    expect(await phoneOf([{ HandPhone: '13800000000' }])).toBe('13800000000');
    // Two users, no user, and a refusal that carries a row all give an empty text.
    expect([await phoneOf([{}, {}]), await phoneOf([]), await phoneOf([{ HandPhone: '1' }], 1)]).toEqual(['', '', '']);
  });
});
