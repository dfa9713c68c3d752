import { companyTable } from './table';

/** A lorry of the company's own fleet. */
export interface FleetCar {
  Id: number;
  /** The plate. */
  TransportNumber: string;
  Tonnage: string;
  Rank: number;
  IsDeleted: 0 | 1;
}

export const fleetCars = companyTable<FleetCar>(() => [
  { Id: 1, TransportNumber: '样A00001', Tonnage: '35', Rank: 1, IsDeleted: 0 },
]);
