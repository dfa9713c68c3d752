/*
 * Checks which open report may choose a newly added car. Both cases build the report for a fleet
 * order, let a second car appear in the list, and announce it as added. They differ in whether the
 * add button was clicked first, and the text of the plate button shows whether the car was chosen.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, provideRouter } from '@angular/router';
import { BillType } from '../../core/enumerations';
import { AppService } from '../../navigation/app.service';
import { PageNavigateService } from '../../navigation/page-navigate.service';
import { LogisticsCarriageService } from '../logistics-carriage.service';
import { ADD_CAR_INFO, NO_CAR_INFO } from '../report-car-no/car-no-info';
import { PublicReportCarNoV2Component } from './public-reportcarnov2.component';

/**
 * The exclamation mark quiets the type check alone: a missing button still gives undefined, which
 * the wait below relies on.
 */
const button = (root: HTMLElement, text: string) =>
  [...root.querySelectorAll('button')].find(({ textContent }) => textContent.includes(text))!;

it.each([
  ['chooses a car that was added from here', true, '样A2'],
  ['leaves out one that was added for a bill left meanwhile', false, '请选择车号'],
])('%s', async (_name, isAddedHere, expected) => {
  const params = { type: String(BillType.FVNTFleetOrder), id: '7' };
  const navigate = { isLeaving: false, addGobackUrl: () => null };
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      { provide: ActivatedRoute, useValue: { snapshot: { params } } },
      { provide: PageNavigateService, useValue: navigate },
    ],
  });
  vi.spyOn(console, 'log').mockImplementation(() => {});
  const cars = [{ Id: 1, TransportNumber: '样A1' }];
  // Each call returns a fresh copy, so the car pushed later shows up when the list is read again
  // and not in an array handed out before.
  vi.spyOn(LogisticsCarriageService.Instance, 'getCarrierList').mockImplementation(async () => [...cars]);
  vi.spyOn(LogisticsCarriageService.Instance, 'getDriverList').mockResolvedValue([]);
  const fixture = TestBed.createComponent(PublicReportCarNoV2Component);
  const root: HTMLElement = fixture.nativeElement;
  document.body.append(root);
  await vi.waitFor(() => expect(button(root, '+新增')).toBeDefined());

  // The click makes this report the opener of the editor. Without it, the report treats the
  // announced success as false: it reads its list anew but does not choose the car.
  if (isAddedHere) button(root, '+新增').click();
  cars.push({ Id: 2, TransportNumber: '样A2' });
  const billType = BillType.FVNTFleetOrder;
  const data = { ...NO_CAR_INFO, billType, carNoText: '样A2', editType: 'add', success: true } as const;
  TestBed.inject(AppService).announceMission({ commond: ADD_CAR_INFO, data });
  await fixture.whenStable();
  expect(button(root, '车号').textContent).toContain(expected);
  // Taking in an added car must not leave the form marked as saving.
  expect(fixture.componentInstance.isSaving()).toBe(false);
});
