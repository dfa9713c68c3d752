/*
 * Generates a fleet of 500 lorries from the index alone, so id, rank and plate number agree: index
 * 0 gives 1, 1 and 样A00001.
 */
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

const CARS = 500;

export const fleetCars = companyTable<FleetCar>(() =>
  Array.from({ length: CARS }, (_, index) => ({
    Id: index + 1,
    TransportNumber: `样A${String(index + 1).padStart(5, '0')}`,
    Tonnage: String(30 + (index % 6)),
    Rank: index + 1,
    IsDeleted: 0,
  })),
);
