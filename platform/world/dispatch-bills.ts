import { dayOf } from './day';
import { sharedTable } from './table';

/** What a consignor hands to a carrier through the dispatch service, which all companies share. */
export interface DispatchBill {
  Id: number;
  /** The company that it belongs to. */
  TenantId: number;
  SourceSystem: string;
  SourceBillType: string;
  BillNo: string;
  ProjectName: string;
  WarehouseName: string;
  ConsignDate: string;
  ReceiveStatus: number;
  ReceiveStatusText: string;
  items: { Text: string; Number: number; Quantity: number; TransportAmount: number }[];
}

export const dispatchBills = sharedTable<DispatchBill>((platform) => [
  {
    Id: 1,
    TenantId: 1001,
    SourceSystem: 'KVRP3',
    SourceBillType: '',
    BillNo: 'PD0001',
    ProjectName: '东环大桥项目',
    WarehouseName: '青禾一号库',
    ConsignDate: dayOf(platform),
    ReceiveStatus: 0,
    ReceiveStatusText: '未签收',
    items: [{ Text: '螺纹钢 Φ12 HRB400E', Number: 10, Quantity: 26.64, TransportAmount: 1200 }],
  },
]);
