import { findFirm } from './firms';
import { goodsNames } from './goods';
import { CATEGORIES, TEAMS } from './lists';
import { memberName } from './members';
import { findProject } from './projects';
import { type Books, companyTable } from './table';
import { viewRow } from './view-row';

export interface SalesOrderItem {
  SellItemId: number;
  ProductNameId: number;
  SpecificationsId: number;
  MaterialId: number;
  /** Several origins may do: their ids, joined by commas. */
  Origin: string;
  Length: string;
  UnitWeight: number;
  UnitNumber: number;
  Quantity: number;
  Price: number;
  Amount: number;
  /** Tons bought and sold for it so far; the operations of `deals.ts` keep them. */
  TotalPurchasedQty: number;
  TotalSaleQty: number;
}

export interface SalesOrder {
  Id: number;
  OrderNumber: string;
  SellDate: string;
  PlanDate: string;
  CustomerId: number;
  ProjectId: number;
  CompanyId: number;
  TeamId: number;
  Seller: number;
  ContactPerson: string;
  ContactPhone: string;
  Address: string;
  ProjectMode: number;
  /** A user. */
  Responsible: number;
  Memo: string;
  /** 1 and 2: not yet open to sales. */
  State: number;
  /** Misspelt on the wire; 5 closes the order. */
  TrdingOrderState: number;
  items: SalesOrderItem[];
}

export const salesOrders = companyTable<SalesOrder>();

/** The orders as the view shows them: one row per item, on each of which stands what belongs to the order. */
export function salesOrderRows(books: Books) {
  return salesOrders(books).flatMap(({ items, ...order }) => {
    const customer = findFirm(order.CustomerId);
    const project = findProject(order.ProjectId);
    const UserName = memberName(order.Responsible);
    const SellerName = memberName(order.Seller);
    const head = {
      ...order,
      CustomerName: customer?.fullName ?? '',
      CustomerShortName: customer?.text ?? '',
      ProjectName: project?.text ?? '',
      CompanyName: findFirm(order.CompanyId)?.text ?? '',
      TeamName: TEAMS.find((one) => one.value === order.TeamId)?.text ?? '',
      SellerName,
      UserName,
      ProjectModeText: CATEGORIES['ProjectMode'].find((one) => one.value === order.ProjectMode)?.text ?? '',
      IsComplianced: items.every((one) => one.TotalSaleQty >= one.Quantity) ? 1 : 0,
      SearchText: [order.OrderNumber, customer?.fullName, project?.text, SellerName].join(' '),
    };
    return items.map((item) => {
      const origins = item.Origin ? item.Origin.split(',').map(Number) : [];
      const names = goodsNames({ ...item, Origin: origins[0] ?? 0 });
      return viewRow(head, item, {
        ...names,
        OriginName: origins.map((Origin) => goodsNames({ ...item, Origin }).OriginName).join(','),
        OrderQuantity: item.Quantity,
        PurchaseQuantity: item.TotalPurchasedQty,
        SellQuantity: item.TotalSaleQty,
      });
    });
  });
}
