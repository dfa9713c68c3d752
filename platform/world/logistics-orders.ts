import { ownBill, readFolders } from './bill-files';
import { CARRIERS, findFirm } from './firms';
import { type Goods, goodsNames } from './goods';
import { warehouseName } from './stock';
import { findProject } from './projects';
import { receiptState } from './sales-bills';
import { type Books, companyTable } from './table';
import { vehicles } from './vehicles';
import { viewRow } from './view-row';

export interface LogisticsItem extends Goods {
  ItemId: number;
  /** The item of the purchase bill whose goods it ships, and their number and line. */
  BillItemId: number;
  SN: number;
  TN: number;
  UnitNumber: number;
  Quantity: number;
  ShippWarehouse: string;
  ReceiptUnitNumber: number;
  ReceiptQuantity: number;
  CheckOutUnitNumber: number;
  CheckOutQuantity: number;
  ReceiptMemo: string;
}

/** What a shipper has ordered from a carrier: the goods of a purchase bill, or a part of them. */
export interface LogisticsOrder {
  Id: number;
  BillNumber: string;
  BilledDate: string;
  CreateTime: string;
  ShippingDate: string;
  /** The purchase bill. */
  BillId: number;
  BusinessBillNumber: string;
  TransportorValue: number | null;
  ProjectValue: number | null;
  /** Who receives it, a settlement unit. */
  DestValue: number | null;
  WarehouseValue: number | null;
  SourceAddress: string;
  SourceContacts: string;
  SourceTel: string;
  DestAddress: string;
  DestContacts: string;
  DestTel: string;
  Memo: string;
  SignDate: string | null;
  IsTransfered: number;
  /** The signed receipt was uploaded; misspelt on the wire. */
  IsReceip: number;
  IsWarranty: number;
  items: LogisticsItem[];
}

export const logisticsOrders = companyTable<LogisticsOrder>();

/** The orders as the view shows them: one row per item, on each of which stands what belongs to the order. */
export function logisticsRows(books: Books) {
  const filesAt = readFolders(books);
  const lorries = vehicles(books.platform).filter((one) => one.OrderId !== null);
  return logisticsOrders(books).flatMap(({ items, ...order }) => {
    const project = findProject(order.ProjectValue);
    const dest = findFirm(order.DestValue);
    const own = lorries.filter((one) => one.OrderId === order.Id && items.some((item) => item.SN === one.SN));
    const Transportor = CARRIERS.find((one) => one.value === order.TransportorValue)?.text ?? '';
    const head = {
      ...order,
      BillType: 1,
      Project: project?.text ?? '',
      Dest: dest?.text ?? '',
      Transportor,
      Warehouse: warehouseName(order.WarehouseValue ?? 0),
      ContactPerson: order.DestContacts,
      ContactPhone: order.DestTel,
      DriverName: own[0]?.DriverName ?? '',
      // In spite of its name, the plates.
      BillCenterVehicleDataCount: [...new Set(own.flatMap((one) => one.StrVehicleNumber.split(',')))].join(','),
      IsDeliver: own.length > 0 ? 1 : 0,
      IsReceiptQuantity: receiptState(items) === 3 ? 1 : 0,
      DocCount: filesAt(ownBill('Steel.LogisticsOrder', order.Id)).length,
      SearchText: [order.BillNumber, order.BusinessBillNumber, project?.text, dest?.text, Transportor].join(' '),
    };
    return items.map((item) => {
      const { SpecificationName, MaterialName, OriginName, ...names } = goodsNames(item);
      return viewRow(head, item, {
        ...names,
        Specifications: SpecificationName,
        Material: MaterialName,
        Origin: OriginName,
        UnitName: '件',
        MeReceiptUnitNumber: item.ReceiptUnitNumber,
        MeReceiptQuantity: item.ReceiptQuantity,
        VehicleNumber: own
          .filter((one) => one.SN === item.SN)
          .map((one) => one.StrVehicleNumber)
          .join(','),
      });
    });
  });
}
