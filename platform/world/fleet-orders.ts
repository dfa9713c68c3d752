import { dayOf } from './day';
import type { Goods } from './goods';
import { companyTable } from './table';

export interface FleetItem extends Goods {
  Id: number;
  /** Number and line of the goods, see `vehicles.ts`. */
  SN: number;
  TN: number;
  ShippWarehouse: string;
  UnitNumber: number;
  Quantity: number;
  ReceiptUnitNumber: number;
  ReceiptQuantity: number;
  ReceiptMemo: string;
}

/** An order that the company's own fleet drives for a customer. */
export interface FleetOrder {
  Id: number;
  OrderNumber: string;
  BillDate: string;
  CreateTime: string;
  /** The customer, see `firms.ts`, and the project. */
  CustomerId: number;
  ProjectId: number;
  GetGoodsAddress: string;
  ReceiptAddress: string;
  /** Who receives the goods. */
  ReceiptMain: string;
  Telephone: string;
  /** The reported driver. */
  Responsible: string;
  ResponsibleTel: string;
  Memo: string;
  IsReceip: number;
  IsTransfered: number;
  IsWarranty: number;
  items: FleetItem[];
}

export const fleetOrders = companyTable<FleetOrder>(({ platform }) => [
  {
    Id: 11_001,
    OrderNumber: 'CD0001',
    BillDate: dayOf(platform),
    CreateTime: `${dayOf(platform)} 08:20:00`,
    CustomerId: 101,
    ProjectId: 1,
    GetGoodsAddress: '样例市河东区钢材路8号',
    ReceiptAddress: '样例市工程路2号',
    ReceiptMain: '孙工',
    Telephone: '15400000201',
    Responsible: '',
    ResponsibleTel: '',
    Memo: '',
    IsReceip: 0,
    IsTransfered: 0,
    IsWarranty: 0,
    items: [
      {
        Id: 12_001,
        SN: 20_001,
        TN: 1,
        ...{ ProductNameId: 1, SpecificationsId: 1, MaterialId: 1, Origin: 1, Length: '9m', UnitWeight: 2.664 },
        ShippWarehouse: '青禾一号库',
        UnitNumber: 10,
        Quantity: 26.64,
        ReceiptUnitNumber: 0,
        ReceiptQuantity: 0,
        ReceiptMemo: '',
      },
    ],
  },
]);
