/*
 * Drives the one shared adapter through logins of several users and companies, and checks whose
 * filter and version it then answers with. The adapter lives as long as the file does, so the
 * tests log in with different user numbers.
 */
import { RemoteContext } from '../core/remote-context';
import { Visit } from '../core/visit';
import type { ApprovalVersion } from './approval-version';
import { OAAdapterService } from './oa-adapter.service';

const adapter = OAAdapterService.Instance;

/**
 * The version is stored under a key made from the login, so the login must be set before it.
 */
function logIn(UserUNID: number, CurCompanyCode: string, version: ApprovalVersion): void {
  Visit.begin();
  RemoteContext.Instance.setLoginInfo({ UserUNID, CurCompanyCode });
  adapter.APIVersion = version;
}

describe('the filter of the approvals', () => {
  beforeEach(() => {
    vi.spyOn(console, 'log').mockImplementation(() => {});
    vi.useFakeTimers({ now: new Date(2026, 2, 18, 23, 50) });
  });

  afterEach(() => {
    RemoteContext.Instance.setLoginInfo(null);
  });

  it('follows the calendar with the days that nobody has changed', () => {
    logIn(1, 'a', '2.0');
    adapter.setOAFilter({ queryKey: '付款' });
    expect(adapter.getOAFilter()).toMatchObject({ startDate: '2026-02-16', endDate: '2026-03-18' });
    // The clock passes midnight: the untouched end date moves on to the 19th, while the start
    // date, emptied by the user, stays empty.
    vi.setSystemTime(new Date(2026, 2, 19, 7));
    adapter.setOAFilter({ startDate: '' });
    expect(adapter.getOAFilter()).toMatchObject({ queryKey: '付款', startDate: '', endDate: '2026-03-19' });
  });

  it.each<ApprovalVersion>(['1.0', '2.0'])('belongs to one user in one company (%s)', (version) => {
    logIn(2, 'a', version);
    const first = adapter.getOAFilter();
    adapter.setOAFilter({ queryKey: '付款', endDate: '2026-03-01' });
    // Each pair differs from user 2 in company a by one part only, so a filter kept by user alone
    // or by company alone would show up here.
    for (const [user, company] of [
      [2, 'b'],
      [3, 'a'],
    ] as const) {
      logIn(user, company, version);
      expect(adapter.getOAFilter()).toEqual(first);
    }
  });

  it('keeps the order for the next user of the device, who has changed nothing', () => {
    logIn(4, 'a', '2.0');
    adapter.setOAFilter({ rankType: '0' });
    logIn(5, 'a', '2.0');
    // A change of the search text alone must not write the order back to its default.
    adapter.setOAFilter({ queryKey: '付款' });
    logIn(6, 'a', '2.0');
    expect(adapter.getOAFilter()).toMatchObject({ queryKey: '', rankType: '0' });
  });
});

it('keeps the generation when an ended login has cleared the storage', () => {
  logIn(7, 'a', '1.0');
  // With the store empty, the answer can only come from the copy in memory.
  sessionStorage.clear();
  expect(adapter.APIVersion).toBe('1.0');
});
