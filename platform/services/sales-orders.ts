import { erp, query, refuse } from '../erp/erp';
import { cancelOrder, changeOrder, type NewOrder, takeOrder } from '../world/deals';
import { findFirm } from '../world/firms';
import { SPECIFICATIONS } from '../world/goods';
import { TEAMS } from '../world/lists';
import { projectsOf } from '../world/projects';
import { salesOrderRows } from '../world/sales-orders';
import { unitWeights } from '../world/unit-weights';

interface SentItem {
  SpecificationsId: number | string;
  MaterialId: number | string;
  Origin: readonly string[];
  Length: string;
  UnitNumber: number | string;
  Quantity: number | string;
  Price: number | string;
}

interface SentOrder {
  Order: Omit<NewOrder, 'items'> & { insertedrows: readonly SentItem[] };
}

function contentOf({ Order }: SentOrder, step: string): NewOrder {
  const { insertedrows, ...order } = Order ?? refuse('缺少订单内容');
  if (!order.CustomerId || !order.CompanyId) refuse('客户和公司不能为空');
  const items = insertedrows.map((item) => {
    const size = SPECIFICATIONS.find((one) => one.value === Number(item.SpecificationsId)) ?? refuse('规格不存在');
    return {
      ProductNameId: size.parentvalue,
      SpecificationsId: size.value,
      MaterialId: Number(item.MaterialId),
      Origin: item.Origin.join(','),
      Length: item.Length,
      UnitWeight: size.unitWeight,
      UnitNumber: Number(item.UnitNumber),
      Quantity: Number(item.Quantity),
      Price: Number(item.Price),
    };
  });
  return { ...order, State: step ? 2 : 1, items };
}

const idOf = ({ Order }: { Order: { Id?: number | string } }): number => Number(Order?.Id ?? refuse('缺少单据编号'));

export default erp('kvrp', {
  acts: {
    'Sell.SellOrder.Query': query,
    'Base.ApproveTemplate.Query': query,
    'Base.UnitWeight.Query': query,
    'Sell.SellOrder.Insert': (call) => ({ Id: takeOrder(call, contentOf(call.json, '')).Id }),
    'Sell.SellOrder.Edit': (call) => ({ Id: changeOrder(call, idOf(call.json), contentOf(call.json, '')).Id }),
    'Sell.SellOrder.Submit': (call) => {
      const content = contentOf(call.json, call.step);
      const isEdit = call.step === 'Sell.SellOrder.Edit';
      return { Id: (isEdit ? changeOrder(call, idOf(call.json), content) : takeOrder(call, content)).Id };
    },
    'Sell.SellOrder.Delete': (call) => cancelOrder(call, idOf(call.json)),
  },
  views: {
    VSellOrderPlanList: salesOrderRows,
    VProject: ({ company }) =>
      projectsOf(company).map((one) => ({
        Id: one.value,
        CompanyId: one.company,
        CompanyName: findFirm(one.company)?.text ?? '',
        TeamId: one.team,
        TeamName: TEAMS.find((team) => team.value === one.team)?.text ?? '',
      })),
    // The second sample company approves in two steps.
    VApproveTemplate: ({ company }) => [
      { AppTemplateId: 17, CloseTwoPhaseCommit: company.CompanyInfoID === 1001 ? 0 : 1 },
    ],
    UnitWeight: unitWeights,
  },
});
