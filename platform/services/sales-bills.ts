import { erp, query } from '../erp/erp';
import { projectsOf } from '../world/projects';
import { salesRows } from '../world/sales-bills';
import { salesOrderRows } from '../world/sales-orders';
import { stockRows } from '../world/stock';
import { findFirm } from '../world/firms';
import { TEAMS } from '../world/lists';

export default erp('kvrp', {
  acts: { 'Sell.SellBill.Query': query, 'Sell.SellOrder.Query': query, 'Base.Stock.Query': query },
  views: {
    VSellBillPageList: salesRows,
    VSellBillList: salesRows,
    VSellOrderPlanList: salesOrderRows,
    VStockWithOutKeepAll: stockRows,
    VProject: ({ company }) =>
      projectsOf(company).map((one) => ({
        Id: one.value,
        CompanyId: one.company,
        CompanyName: findFirm(one.company)?.text ?? '',
        TeamId: one.team,
        TeamName: TEAMS.find((team) => team.value === one.team)?.text ?? '',
      })),
  },
});
