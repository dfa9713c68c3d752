import type { BillType } from '../../core/enumerations';
import type { FleetDriver, FleetTransport } from '../logistics-carriage.service';
import type { CarNoDriverRecord } from '../logistics-order.service';

/** What the editor of cars and drivers hands back to the screen that has opened it. */
export interface CarNoInfoResult {
  /** The kind of bill whose cars and drivers these are. */
  billType: BillType;
  /** -1 for a record that has just been added. */
  carNoId: number;
  carNoText: string;
  driverId: number;
  driverText: string;
  driverPhone: string;
  driverIDCard: string;
  editType: EditType;
  success: boolean;
  /** Nobody knows what has been stored, so the lists have to be read anew. */
  isUnsure?: boolean;
}

export type EditType = 'add' | 'update' | 'delete';

/** A car with its driver, a car alone, or a driver alone. */
export type BizType = 'all' | 'carno' | 'driver';

/** The record that the editor is to change. */
export type CarNoInfoEditData = Omit<CarNoInfoResult, 'billType' | 'editType' | 'success' | 'isUnsure'> & {
  bizType: BizType;
};

export const NO_CAR_INFO: CarNoInfoEditData = {
  bizType: 'all',
  carNoId: -1,
  carNoText: '',
  driverId: -1,
  driverText: '',
  driverPhone: '',
  driverIDCard: '',
};

export const ofRecord = ({ Id, VehicleNumber, DriverName, Tel, IDCard }: CarNoDriverRecord): CarNoInfoEditData => ({
  ...NO_CAR_INFO,
  carNoId: Id,
  carNoText: VehicleNumber,
  driverText: DriverName,
  driverPhone: Tel,
  driverIDCard: IDCard,
});
export const ofCar = ({ Id, TransportNumber }: FleetTransport): CarNoInfoEditData => ({
  ...NO_CAR_INFO,
  bizType: 'carno',
  carNoId: Id,
  carNoText: TransportNumber,
});
export const ofDriver = ({ Id, Name, ContactPhone, CardNumber }: FleetDriver): CarNoInfoEditData => ({
  ...NO_CAR_INFO,
  bizType: 'driver',
  driverId: Id,
  driverText: Name,
  driverPhone: ContactPhone,
  driverIDCard: CardNumber,
});

/** Key of the shared record, and the notice that answers it. */
export const UPDATE_CAR_INFO = 'updatecarnoinfo';
export const ADD_CAR_INFO = 'addcarnoinfo';
