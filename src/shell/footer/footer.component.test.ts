import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { afterEach, expect, it, vi } from 'vitest';
import { LoginManager } from '../../account/login-manager';
import type { MsgSummaryItem } from '../../core/msg-summary-item';
import { RemoteContext } from '../../core/remote-context';
import { AppEvents } from '../../navigation/app-events';
import { AppService } from '../../navigation/app.service';
import { DateUtil } from '../../utility/date-util';
import { FooterComponent } from './footer.component';

afterEach(() => vi.restoreAllMocks());

it('counts the recent unread messages of the company that is open', async () => {
  TestBed.configureTestingModule({ providers: [provideRouter([])] });
  RemoteContext.Instance.setLoginInfo({ UserUNID: 7, CurCompanyCode: 'c1' });
  vi.spyOn(LoginManager.Instance, 'getIsLoginByBeforeLoadNeedAuthData').mockResolvedValue();
  let answer: (summary: MsgSummaryItem[]) => void = () => {};
  const lateSummary = new Promise<MsgSummaryItem[]>((done) => (answer = done));
  vi.spyOn(TestBed.inject(AppService), 'freshMsgSummary').mockReturnValue(lateSummary);
  const unread = (Count: number, daysAgo: number): MsgSummaryItem => {
    const SendTime = DateUtil.toString(DateUtil.addDay(new Date(), -daysAgo), 'YYYY-MM-DD HH:mm:ss');
    return { Group: '1', Count, Item: { MsgContent: '', SendTime } };
  };
  const footer = TestBed.createComponent(FooterComponent);
  const getBadge = async () => {
    await footer.whenStable();
    return footer.nativeElement.querySelector('.badge')?.textContent.trim();
  };

  RemoteContext.Instance.setLoginCompanyCode('c2');
  AppEvents.Instance.announceMsgChange({
    data: [unread(2, 0), unread(5, 31), { Group: '2', Count: 3 }],
    tiggerBy: 'selectedcompany',
  });
  expect(await getBadge()).toBe('2条未读');
  answer([unread(9, 0)]);
  await lateSummary;
  expect(await getBadge()).toBe('2条未读');
});
