/*
 * Tests the two tables of rights from both ends: the codes they need must be among those the
 * client asks for, and the checks must answer rightly for given grants. `granted` puts a made-up
 * user and company into the shared UserAccess and calls every check by its table key. Its names
 * come in table order, function rights first, and the expected lists depend on that.
 */
import { expect, it } from 'vitest';
import { AppFunctionAuthConfig, Kvrp3ActionWhitelist } from '../core/enumerations';
import { ACTION_RIGHTS, FUNCTION_RIGHTS, type FunctionRight, type RightChecks } from './rights';
import { UserAccess } from './user-access';
import { UserService } from './user.service';

const COMPANY = { CompanyInfoID: 1, CompanyLogoID: 0, CompanyName: '甲公司', ShortCode: 'a', ShortName: '甲' };

/** The names of all checks that answer true to a user with these grants. */
function granted(functions: Record<string, string[]>, actions: readonly string[] = []): string[] {
  UserAccess.Instance.setLoginInfo({ UserCode: 'token', UserContext: { UserUnid: 7 } });
  const OrderInfo = Object.entries(functions).map(([AppCode, Functions]) => ({ AppCode, OrderCode: 'x', Functions }));
  UserAccess.Instance.setCompanyInfo({
    ...COMPANY,
    orderInfo: { IsWithFunction: true, OrderInfo },
    appActions: { kvrp3: [...actions] },
  });
  const names = [...Object.keys(FUNCTION_RIGHTS), ...Object.keys(ACTION_RIGHTS)] as (keyof RightChecks)[];
  return names.filter((name) => UserService.Instance[name]());
}

it('asks the platform for every code that a check needs', () => {
  // Application and code are joined, so a code listed under another application doesn't count.
  const asked = AppFunctionAuthConfig.flatMap(({ AppCode, Functions }) =>
    Functions.map((code) => `${AppCode} ${code}`),
  );
  const needed = Object.values<FunctionRight>(FUNCTION_RIGHTS).filter(({ code }) => code);
  expect(needed.map(({ app, code }) => `${app} ${code}`).filter((code) => !asked.includes(code))).toEqual([]);
  // The profit report is not offered in this client.
  const kept = [...Kvrp3ActionWhitelist.Kvrp3, 'Report.SellPurchaseProfitReport.Query'];
  expect(
    Object.values(ACTION_RIGHTS)
      .flat()
      .filter((code) => !kept.includes(code)),
  ).toEqual([]);
});

it('answers from the grants of the current company', () => {
  const always = ['getUserAccessUseYellowPage', 'getUserAccessUseStore', 'getUserAccessUseResource'];
  // Without any order even the negated rights are off. One order turns them on, even that of
  // another application, as the next case shows.
  expect(granted({})).toEqual([]);
  expect(granted({ kvoa: [] })).toEqual(['getUserAccessOA', ...always]);
  expect(granted({ kvrp: ['gp.mqsell', 'store.storelist.disabled'] })).toEqual([
    'getUserAccessSellBill',
    'getUserAccessUseYellowPage',
    'getUserAccessUseResource',
  ]);
  // The application code must match exactly, and a granted function code is found only in lower
  // case.
  expect(granted({ Kvrp: ['gp.mqsell'], kvrp: ['gp.MQSell'] })).toEqual(always);
  // Actions keep their case: "sell.sellbill.sign" grants nothing. "Process" alone isn't enough for
  // the update right, which also needs "EditItem".
  expect(granted({}, ['SellOrder.SellOrderBill.Process', 'Sell.SellBill.Query', 'sell.sellbill.sign'])).toEqual([
    'getUserAccessKVRP3SellBill',
  ]);
  expect(granted({}, ['SellOrder.SellOrderBill.Process', 'SellOrder.SellOrderBill.EditItem'])).toEqual([
    'getUserAccessKVRP3UpdateSellOrderBill',
  ]);
});
