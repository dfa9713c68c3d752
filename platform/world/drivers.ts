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

const DRIVERS = 500;
const STEMS = '甲乙丙丁戊己庚辛壬癸';

/** 司机甲 to 司机癸, then 司机甲甲 and so on. The last two have one name. */
function driverName(index: number): string {
  const place = Math.min(index, DRIVERS - 2);
  const texts = [place % 10, Math.floor(place / 10) % 10, Math.floor(place / 100)].map((digit) => STEMS[digit]);
  return `司机${texts.slice(0, place < 10 ? 1 : place < 100 ? 2 : 3).join('')}`;
}

const phoneNumber = (index: number): string => `154${String(501 + index).padStart(8, '0')}`;

export const fleetDrivers = companyTable<FleetDriver>(() =>
  Array.from({ length: DRIVERS }, (_, index) => ({
    Id: index + 1,
    Name: driverName(index),
    ContactPhone: phoneNumber(index),
    CardNumber: `样例证件${String(index + 1).padStart(3, '0')}`,
    Rank: index + 1,
    IsDeleted: 0,
  })),
);

/** What the trade ERP remembers for shipper orders: a plate and the driver who goes with it. */
export interface DriverRecord {
  Id: number;
  VehicleNumber: string;
  DriverName: string;
  Tel: string;
  IDCard: string;
}

const RECORDS = 60;

/** The second and the third share their lorry. */
export const driverRecords = companyTable<DriverRecord>(() =>
  Array.from({ length: RECORDS }, (_, index) => ({
    Id: index + 1,
    VehicleNumber: `样A${String(index === 2 ? 2 : index + 1).padStart(5, '0')}`,
    DriverName: driverName(index),
    Tel: phoneNumber(index),
    IDCard: `样例证件${String(index + 1).padStart(3, '0')}`,
  })),
);
