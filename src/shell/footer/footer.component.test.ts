/*
 * Feeds message summaries to a real footer through the app's event and reads the badge from the
 * rendered tab bar. The login check and the first summary are replaced, so that only the announced
 * data can change the number.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { expect, it, vi } from 'vitest';
import { LoginManager } from '../../account/login-manager';
import type { MsgSummaryItem } from '../../core/msg-summary-item';
import { AppEvents } from '../../navigation/app-events';
import { AppService } from '../../navigation/app.service';
import { DateUtil } from '../../utility/date-util';
import { FooterComponent } from './footer.component';

it('counts the recent unread messages', async () => {
  TestBed.configureTestingModule({ providers: [provideRouter([])] });
  vi.spyOn(LoginManager.Instance, 'getIsLoginByBeforeLoadNeedAuthData').mockResolvedValue();
  // A promise that never settles: a late first summary would overwrite what the cases announce.
  vi.spyOn(TestBed.inject(AppService), 'freshMsgSummary').mockReturnValue(new Promise(() => {}));
  // Dates are relative to today, so the cases don't age.
  const unread = (Count: number | null, daysAgo: number): MsgSummaryItem => {
    const SendTime = DateUtil.toString(DateUtil.addDay(new Date(), -daysAgo), 'YYYY-MM-DD HH:mm:ss');
    return { Group: '1', Count, Item: { MsgContent: '', SendTime } };
  };
  const footer = TestBed.createComponent(FooterComponent);
  const getBadge = async () => {
    await footer.whenStable();
    return footer.nativeElement.querySelector('.badge')?.textContent.trim();
  };

  const lost: MsgSummaryItem = { Group: '100', Count: null };
  for (const [data, badge] of [
    [[unread(2, 0), unread(5, 31), { Group: '2', Count: 3 }], '2条未读'],
    // Some could not be counted.
    [[unread(2, 0), lost], '2+条未读'],
    [[lost], '-条未读'],
    [[unread(0, 0)], undefined],
  ] as const) {
    // In the first case 5 messages are 31 days old and the 3 of group 2 have no time, which leaves
    // 2.
    AppEvents.Instance.announceMsgChange({ data: [...data], tiggerBy: 'selectedcompany' });
    expect(await getBadge()).toBe(badge);
  }
});
