import { rowOf, rowsOf } from '../framework/record-loader';
import { type SalesBillDataInfos, SalesBillService } from './sales-bill.service';
import { type SalesOrderDataInfos, SalesOrderService } from './sales-order.service';

/** A bill with its items as it is stored now. One that sells by guide prices has them on its items. */
export async function readSalesBill(
  id: number | string,
  isGuided: boolean | Promise<boolean>,
): Promise<SalesBillDataInfos> {
  const service = SalesBillService.Instance;
  const [header, hasGuidePrices] = await Promise.all([service.getBillDetail(id), isGuided]);
  const top = rowOf(header);
  return { ...top, Item: rowsOf(await service.getBillDetailItems(id, hasGuidePrices)) };
}

export async function readSalesOrder(id: number | string): Promise<SalesOrderDataInfos> {
  const [header, items] = await Promise.all([
    SalesOrderService.Instance.getSellOrderDetailInfos(id),
    SalesOrderService.Instance.getSellOrderDetailList(id),
  ]);
  return { ...rowOf(header), Item: rowsOf(items) };
}
