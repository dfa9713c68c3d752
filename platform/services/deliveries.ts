/*
 * Turns each goods line of the company's sales into a delivery row and serves these rows through
 * one view for the query act. The rows are built from the sales when the view is read, so a
 * delivery has no record of its own here.
 */
import { erp, query } from '../erp/erp';
import { findProject } from '../world/projects';
import { salesRows } from '../world/sales-bills';
import type { Books } from '../world/table';

/** What the company's sales send to their sites, one row for each goods line. */
const deliveryRows = (books: Books) =>
  salesRows(books).map((row) => {
    // A sale may point to no known project; its name, address and contact then become empty
    // strings, so the row still has text in these columns.
    const project = findProject(row.ProjectId);
    return {
      Id: row.Id,
      BillNo: row.SellBillNumber,
      BilledDate: row.BilledDate,
      SettlementName: row.CustomerShortName,
      ProjectId: row.ProjectId,
      ProjectName: project?.text ?? '',
      ProjectDeliveryAddress: project?.Address ?? '',
      ProjectContacts: project?.ContactPerson ?? '',
      ProjectTelNo: project?.ContactPhone ?? '',
      WarehouseName: row.PickWarehouseName,
      Memo: row.Memo,
      Text: [row.ProductName, row.SpecificationName, row.MaterialName].join(' '),
      Vehicle: row.VehicleNumber,
      Number: row.UnitNumber,
      Quantity: row.Quantity,
      IsVehicle: row.IsDeliver,
      IsReceipt: row.IsAttachmentReceipt,
      SearchText: row.SearchTextR,
    };
  });

export default erp('kvrp3', {
  'Sell.LogisticsDelivery.Query': {
    acts: { 'Sell.LogisticsDelivery.Query': query },
    views: { 'biz.fn_SellLogisticsDeliveryPage': (call) => () => deliveryRows(call) },
  },
});
