import { BillType } from '../core/enumerations';
import { type CarTraceRow, CarTraceService } from './car-trace.service';

/** One lorry on its way, as the track screen gets it. */
export interface CarTraceInfo {
  VehicleNo: string;
  DriverName: string;
  DriverTel: string;
  Source: string;
  BeginTime: string;
  EndTime: string;
  PickUpName: string;
  DeliveryName: string;
  PickUpLongitude: number;
  PickUpLatitude: number;
  DeliveryLongitude: number;
  DeliveryLatitude: number;
}

/** The rows by the key of the item that they carry. */
export type CarTraceMap = Map<string, CarTraceRow[]>;

type ItemKey = 'SN' | 'TN' | 'BillItemId';

/** The lorries of one bill. */
export class CarTraceDataProvider {
  dataTypeValue = BillType.Undefined;
  billId = 0;
  exchageBillId = 0;

  /** Call it before each load. */
  setParams(type: BillType, billId: number, exchageBillId = 0): void {
    this.dataTypeValue = type;
    this.billId = billId;
    this.exchageBillId = exchageBillId;
  }

  /** Null when the lorries could not be read. */
  getListData(): Promise<CarTraceRow[] | null> {
    return CarTraceService.Instance.getCarTraceList(this.dataTypeValue, this.billId, this.exchageBillId);
  }

  /** By one key of the items, or by two joined with "_". Null for no rows. */
  traceDataToMap(rows: CarTraceRow[] | null, key: ItemKey, secondKey?: ItemKey): CarTraceMap | null {
    if (!rows?.length) return null;
    const map: CarTraceMap = new Map();
    for (const row of rows) add(map, secondKey ? `${row[key]}_${row[secondKey]}` : String(row[key]), row);
    return map;
  }

  /** Under each of the keys; of several rows for the same item only the first. */
  newTraceDataToMap(rows: CarTraceRow[] | null, keys: ItemKey[]): CarTraceMap | null {
    if (!rows?.length) return null;
    const map: CarTraceMap = new Map();
    for (const row of rows) {
      for (const key of keys.map((name) => String(row[name]))) {
        if (!map.get(key)?.some((one) => one.BillItemId === row.BillItemId)) add(map, key, row);
      }
    }
    return map;
  }

  /** The lorry at one position of the row, with its own driver and telephone. */
  getTraceInfo(row: CarTraceRow | null, VehicleNo: string, position: number): CarTraceInfo {
    const known = row && position >= 0 ? row : null;
    return {
      VehicleNo,
      DriverName: pickAt(known?.DriverName, position),
      DriverTel: pickAt(known?.DriverTel, position),
      Source: known?.Source ?? '',
      BeginTime: known?.BeginTime ?? '',
      EndTime: known?.EndTime ?? '',
      PickUpName: known?.PickUpName ?? '',
      DeliveryName: known?.DeliveryName ?? '',
      PickUpLongitude: known?.PickUpLongitude ?? 0,
      PickUpLatitude: known?.PickUpLatitude ?? 0,
      DeliveryLongitude: known?.DeliveryLongitude ?? 0,
      DeliveryLatitude: known?.DeliveryLatitude ?? 0,
    };
  }
}

function add(map: CarTraceMap, key: string, row: CarTraceRow): void {
  const rows = map.get(key);
  if (rows) rows.push(row);
  else map.set(key, [row]);
}

/** One driver may stand for several lorries: then the text is no list, or a shorter one. */
const pickAt = (texts = '', position: number): string => texts.split(',')[position]?.trim() || texts;
