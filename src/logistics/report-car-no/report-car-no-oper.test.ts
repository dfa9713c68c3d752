/*
 * Runs a fleet order's report through real pickers in the document, with the service calls and the
 * editor replaced by mocks. Rows, edit buttons and the confirm button are clicked as elements,
 * while the editor's answers go straight to onEdited. The steps build on each other: a driver, one
 * confirmed car, two cars merely ticked, then the two answers, the second confirmation and the
 * save.
 */
import { BillType } from '../../core/enumerations';
import { LogisticsCarriageService } from '../logistics-carriage.service';
import { type CarNoInfoEditData, NO_CAR_INFO } from './car-no-info';
import { createOperInstance, type ReportCarNoItem } from './report-car-no-oper';

const ITEM = { Id: 5, ProductName: '螺纹钢' } as ReportCarNoItem;

describe('the report of a fleet order', () => {
  const service = LogisticsCarriageService.Instance;
  const edit = vi.fn<(record: CarNoInfoEditData) => void>();
  const buttons = (className: string) => [...document.querySelectorAll<HTMLElement>(`.mpc-item .${className}`)];
  const confirm = () => {
    document.querySelector<HTMLElement>('.mpc-confirm')!.click();
    // Whoever taps at once again has tapped twice.
    vi.advanceTimersByTime(1000);
  };

  beforeEach(() => {
    vi.useFakeTimers();
    const cars = ['样A1', '样A2', '样A3', '样A4'].map((TransportNumber, index) => ({ Id: index + 1, TransportNumber }));
    vi.spyOn(service, 'getCarrierList').mockResolvedValue(cars);
    vi.spyOn(service, 'getDriverList').mockResolvedValue([
      { Id: 9, Name: '司机甲', ContactPhone: '1', CardNumber: '' },
    ]);
  });

  afterEach(() => {
    document.body.replaceChildren();
  });

  it('keeps what is ticked in the open list while its cars are changed and deleted', async () => {
    const send = vi.spyOn(service, 'carriageDetailCar').mockResolvedValue({ status: 0, data: null });
    const oper = createOperInstance(BillType.FVNTFleetOrder, { id: '7', edit })!;
    const [cars, drivers] = oper.fields.flatMap((field) => (field.kind === 'pick' ? [field.picker] : []));
    await drivers.open();
    buttons('mpc-pick')[0].click();
    vi.runAllTimers();
    // The selectors search the whole document, so the drivers' list has to go before index 0 can
    // mean a car.
    document.body.replaceChildren();

    await cars.open();
    buttons('mpc-pick')[0].click();
    confirm();
    await cars.open();
    for (const index of [1, 2]) buttons('mpc-pick')[index].click();
    // Both editors are left before their answers come.
    for (const index of [0, 2]) buttons('mpc-oper')[index].click();
    // The mock keeps its calls in tapping order: row 0 gave car 1, row 2 gave car 3.
    const [changed, deleted] = edit.mock.calls.map(([record]) => record);
    const answer = { billType: BillType.FVNTFleetOrder, success: true };
    oper.onEdited({ ...deleted, ...answer, editType: 'delete' });
    oper.onEdited({ ...changed, ...answer, carNoText: '样B1', editType: 'update' });
    // Car 2 is ticked but not confirmed, so only car 1 shows, under its new plate.
    expect(cars.text()).toBe('样B1');
    confirm();
    expect(cars.text()).toBe('样B1,样A2');

    await oper.getReport().save([ITEM]);
    // Ids and plates have to match by position.
    expect(send.mock.calls[0][1]).toMatchObject([
      { VehicleVesselNumber: '样B1,样A2', VehicleVesselNumberValue: '1,2' },
    ]);
    expect(deleted).toEqual({ ...NO_CAR_INFO, bizType: 'carno', carNoId: 3, carNoText: '样A3' });
  });
});
