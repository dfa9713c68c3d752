import type { CarTraceRow } from '../car-trace.service';

interface Driver {
  VehicleNo: string;
  DriverName: string;
  DriverTel: string;
  DriverIDCard: string;
}

/** Lorries that were reported together, and what they carry. */
interface Dispatch {
  key: string;
  BeginTime: string;
  VehicleNoInfos: Driver[];
  BizItems: CarTraceRow[];
}

export interface TraceListGroup {
  BillNumber: string;
  DeliveryName: string;
  VehicleNoData: Dispatch[];
}

/** The rows by bill, lorries and item, each in ascending order. Of equal ones the first counts. */
export function groupTraces(rows: readonly CarTraceRow[]): TraceListGroup[] {
  const groups = groupBy(
    rows.filter((row) => row.BillNumber),
    (row) => row.BillNumber,
  );
  return groups.map(([BillNumber, bill]) => ({
    BillNumber,
    DeliveryName: bill[0].DeliveryName ?? '',
    VehicleNoData: groupBy(bill, (row) => `${row.VehicleNo}_${row.BeginTime}`.replace(/[,/: -]/g, '_')).map(
      ([key, dispatch]) => ({
        key,
        BeginTime: dispatch[0].BeginTime ?? '',
        VehicleNoInfos: driversOf(dispatch[0]),
        BizItems: groupBy(dispatch, (row) => String(row.SN || row.BillItemId)).map(([, [first]]) => first),
      }),
    ),
  }));
}

function groupBy(rows: readonly CarTraceRow[], keyOf: (row: CarTraceRow) => string): [string, CarTraceRow[]][] {
  const groups = new Map<string, CarTraceRow[]>();
  for (const row of rows) groups.set(keyOf(row), [...(groups.get(keyOf(row)) ?? []), row]);
  return [...groups].sort(([one], [other]) => one.localeCompare(other, 'en', { numeric: true }));
}

/** The texts run side by side: a third lorry may have no driver yet. */
function driversOf({ VehicleNos, DriverName, DriverTel, DriverIDCard }: CarTraceRow): Driver[] {
  const at = (texts: string, position: number) => texts.split(',')[position]?.trim() ?? '';
  return VehicleNos.map((plate, position) => ({
    VehicleNo: plate.trim(),
    DriverName: at(DriverName, position),
    DriverTel: at(DriverTel, position),
    DriverIDCard: at(DriverIDCard, position),
  }));
}
