import { companyTable } from './table';

/** A driver of the company's own fleet. */
export interface FleetDriver {
  Id: number;
  Name: string;
  ContactPhone: string;
  CardNumber: string;
  Rank: number;
  IsDeleted: 0 | 1;
}

export const fleetDrivers = companyTable<FleetDriver>(() => [
  { Id: 1, Name: '司机甲', ContactPhone: '15400000501', CardNumber: '样例证件甲', Rank: 1, IsDeleted: 0 },
]);

/** What the trade ERP remembers for shipper orders: a plate and the driver who goes with it. */
export interface DriverRecord {
  Id: number;
  VehicleNumber: string;
  DriverName: string;
  Tel: string;
  IDCard: string;
}

export const driverRecords = companyTable<DriverRecord>(() => [
  { Id: 1, VehicleNumber: '样A00001', DriverName: '司机甲', Tel: '15400000501', IDCard: '样例证件甲' },
]);
