/*
 * Runs `BillListPage` through a minimal subclass with a stubbed router and a fixed clock. Router
 * events bring the page back to the front, and the calls of `loadBills` show whether it asked for
 * anything.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { Subject } from 'rxjs';
import { beforeEach, expect, it, vi } from 'vitest';
import { PageNavigateService } from '../navigation/page-navigate.service';
import { BillListPage } from './bill-list-page';
import { firstOfMonth, periodFields } from './fields/field';

@Component({ selector: 'app-bills', template: '' })
class BillsComponent extends BillListPage<{ Id: number }> {
  readonly fields = periodFields(firstOfMonth);
  /**
   * A mock for each instance, so counts start at zero in each test. `rowsCount` makes the reply
   * count as a page already joined to earlier ones.
   */
  override readonly loadBills = vi.fn(async () => ({ rows: [{ Id: 1 }], rowsCount: 1, footer: [] }));
}

const events = new Subject();

beforeEach(() => {
  // Months count from 0, so this is 18 March 2026, 22:00. Only `Date` is faked; real timers keep
  // `whenStable` working.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 18, 22) });
  TestBed.configureTestingModule({
    providers: [
      { provide: Router, useValue: { events, currentNavigation: () => ({ extras: {} }) } },
      { provide: ActivatedRoute, useValue: { snapshot: { params: {} } } },
      { provide: PageNavigateService, useValue: { isLeaving: false } },
    ],
  });
});

it('asks a list that was kept overnight for the bills of the new day', async () => {
  const fixture = TestBed.createComponent(BillsComponent);
  const { loadBills } = fixture.componentInstance;
  const comeBack = async () => {
    events.next(new NavigationEnd(1, '', ''));
    fixture.detectChanges();
    await fixture.whenStable();
  };
  await comeBack();
  expect(loadBills).toHaveBeenCalledOnce();

  vi.setSystemTime(new Date(2026, 2, 19, 7));
  // The default end day has moved to the 19th, so the query differs and is loaded. The second
  // return finds the same query and adds no call, hence two in all.
  await comeBack();
  await comeBack();
  expect(loadBills).toHaveBeenCalledTimes(2);
  expect(loadBills).toHaveBeenLastCalledWith(expect.objectContaining({ EndDate: '2026-03-19 23:59:59' }), 1, 10, true);
});

it('says that a period ends before it begins, in place of a list without bills and sums of 0', async () => {
  const { componentInstance: list } = TestBed.createComponent(BillsComponent);
  // The start is still the default, 1 March, so the period is refused before `loadBills` is
  // reached.
  list.filter.setValues({ EndDate: '2026-02-28' });
  expect(await list.onLoadData(true, 1, 10)).toEqual({ failed: true, message: expect.stringContaining('晚于') });
  expect(list.loadBills).not.toHaveBeenCalled();
  // Start and end on the same day are a valid period.
  list.filter.setValues({ StartDate: '2026-02-28' });
  expect(await list.onLoadData(true, 1, 10)).toMatchObject({ data: [{ Id: 1 }] });
});
