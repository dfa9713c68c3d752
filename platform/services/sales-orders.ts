/*
 * Writes down, submits, changes and cancels sales orders and serves the lists that go with them.
 * An order is read from json.Order, its head by HEAD and its lines from insertedrows, and then
 * handed to the deals. Saving and submitting take the same path and differ only in the State that
 * goes along.
 */
import { type Act, type ActCall, erp, query } from '../erp/erp';
import {
  day,
  type Head,
  neededOneOf,
  oneOf,
  readChoice,
  readFigure,
  readHead,
  readPieces,
  needRows,
  readSteel,
  text,
} from '../erp/sent';
import { cancelOrder, changeOrder, type NewOrder, takeOrder } from '../world/deals';
import { bodiesOf, customersOf, findFirm } from '../world/firms';
import { ORIGINS } from '../world/goods';
import { CATEGORIES, TEAMS } from '../world/lists';
import { staffOf } from '../world/members';
import { projectsOf } from '../world/projects';
import { EVERYONE } from '../world/rights';
import { salesOrderRows } from '../world/sales-orders';
import { unitWeights } from '../world/unit-weights';

/**
 * Team and seller go through oneOf here, whereas a sales bill puts both through neededOneOf.
 */
const HEAD: Head = {
  CustomerId: ['客户', neededOneOf(({ company }) => customersOf(company))],
  CompanyId: ['公司', neededOneOf(({ company }) => bodiesOf(company))],
  SellDate: ['开单日期', day],
  PlanDate: ['计划日期', day],
  ProjectId: ['工程', oneOf(({ company }) => projectsOf(company))],
  TeamId: ['业务组', oneOf(() => TEAMS)],
  Seller: ['业务员', oneOf(({ company }) => staffOf(company))],
  Responsible: ['负责人', oneOf(({ company }) => staffOf(company))],
  ProjectMode: ['业务模式', oneOf(() => CATEGORIES['ProjectMode'])],
  ContactPerson: ['联系人', text],
  ContactPhone: ['联系电话', text],
  Address: ['地址', text],
  Memo: ['备注', text],
};

/**
 * Origin may come as one value or as a list, and flat() turns both into a list. Values without a
 * valid choice are filtered out and the rest joined: 1 and 3, if both are known, become "1,3", and
 * no origin becomes an empty text.
 */
const readOrder = (call: ActCall, State: number): NewOrder => ({
  ...readHead<Omit<NewOrder, 'items'>>(call, HEAD, call.json.Order),
  State,
  items: needRows(call.json.Order.insertedrows).map((item) => ({
    ...readSteel(item),
    // Several will do.
    Origin: [item['Origin']]
      .flat()
      .map((one) => readChoice(one, '产地', ORIGINS))
      .filter(Boolean)
      .join(','),
    UnitNumber: readPieces(item['UnitNumber']),
    Quantity: readFigure(item['Quantity'], '数量'),
    Price: readFigure(item['Price'], '单价'),
  })),
});

/**
 * Without an Order this is NaN, which equals no id, rather than an error while reading.
 */
const idOf = ({ json }: ActCall): number => Number(json.Order?.Id);

/** An order is only written down, or submitted as well. */
const [SAVED, SUBMITTED] = [1, 2];
/**
 * The state is fixed when the table of acts is built; the order is read anew on each call.
 */
const insert =
  (state: number): Act =>
  (call) => ({ Id: takeOrder(call, readOrder(call, state)).Id });
/**
 * Head and lines are read in full, as for a new order, so a change has to send all of them and not
 * just what differs.
 */
const edit =
  (state: number): Act =>
  (call) => ({ Id: changeOrder(call, idOf(call), readOrder(call, state)).Id });

/**
 * The one right Sell.SellOrder.Query covers writing as well: whoever holds it may also insert,
 * edit, submit and delete.
 */
export default erp('kvrp', {
  [EVERYONE]: {
    acts: { 'Base.ApproveTemplate.Query': query, 'Base.UnitWeight.Query': query },
    views: {
      // The second sample company approves in two steps.
      VApproveTemplate: ({ company }) => [
        { AppTemplateId: 17, CloseTwoPhaseCommit: company.CompanyInfoID === 1001 ? 0 : 1 },
      ],
      UnitWeight: unitWeights,
    },
  },
  'Sell.SellOrder.Query': {
    acts: {
      'Sell.SellOrder.Query': query,
      'Sell.SellOrder.Insert': insert(SAVED),
      'Sell.SellOrder.Edit': edit(SAVED),
      'Sell.SellOrder.Submit&eact=Sell.SellOrder.Insert': insert(SUBMITTED),
      'Sell.SellOrder.Submit&eact=Sell.SellOrder.Edit': edit(SUBMITTED),
      'Sell.SellOrder.Delete': (call) => cancelOrder(call, idOf(call)),
    },
    views: {
      VSellOrderPlanList: salesOrderRows,
      // A body or team that isn't found leaves its name empty, and the project still gets its row.
      VProject: ({ company }) =>
        projectsOf(company).map((one) => ({
          Id: one.value,
          CompanyId: one.company,
          CompanyName: findFirm(one.company)?.text ?? '',
          TeamId: one.team,
          TeamName: TEAMS.find((team) => team.value === one.team)?.text ?? '',
        })),
    },
  },
});
