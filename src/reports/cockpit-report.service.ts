/*
 * Fetches the cockpit figures: totals, months, and paged lists of projects and customers. Each
 * public method describes its query with a view, arguments and columns, and hands it to ask, which
 * sends them all the same way. The row interfaces only tell the compiler what comes back, so an
 * interface and the props of its query must be changed together.
 */
import { ApiBase } from '../core/api-base';
import { Condition, equals, type Query, where } from '../core/query-envelope';

/** What a customer, a project or the whole company has sold, earned and is owed. Profits are those of a ton. */
export interface CockpitFigures {
  SellQuantity: number;
  SellAmount: number;
  PaymentAmount: number;
  GrossProfit: number;
  SellCreditMonth: number;
  CurrentReceivable: number;
}

export interface CockpitSummary extends CockpitFigures {
  InGraceReceivable: number;
  OutGraceReceivable: number;
  ProjectCount: number;
  CustomerCount: number;
  /** Projects whose profit is at the red lamp. */
  GrossProfitWarning3Count: number;
}

/**
 * SellQuantity is left out because the monthly query does not ask for it.
 */
export interface CockpitMonth extends Omit<CockpitFigures, 'SellQuantity'> {
  BilledMonth: string;
  InGraceReceivable: number;
  OutGraceReceivable: number;
}

export interface CockpitCustomer extends CockpitFigures {
  /**
   * A number in the rows, whereas the methods below take ids as text, such as those from the
   * route.
   */
  CustomerId: number;
  CustomerName: string;
}

/** Lamps: 3 red, 2 yellow, 1 green. */
export interface CockpitProject extends CockpitFigures {
  ProjectId: number;
  ProjectName: string;
  CustomerName: string;
  AreaName: string;
  GrossProfitWarning: number;
  ClearingWarning: number;
  CreditMonthWarning: number;
}

/** What the dashboards show. Without ids it is about the whole company. */
export class CockpitReportService extends ApiBase {
  /**
   * The shared instance that the lists and the dashboard use.
   */
  static readonly Instance = new CockpitReportService();

  /**
   * Empty ids are sent as null, not as empty text. A field added to CockpitSummary has to be named
   * in props too, since the type argument has no effect at run time.
   */
  getBaseData(customerId: string, projectId: string) {
    return this.ask<CockpitSummary>({
      view: 'fn_TenantProjectSummaryCockpit',
      args: { customerId: customerId || null, projectId: projectId || null },
      props: [
        'SellQuantity',
        'SellAmount',
        'GrossProfit',
        'SellCreditMonth',
        'PaymentAmount',
        'CurrentReceivable',
        'InGraceReceivable',
        'OutGraceReceivable',
        'ProjectCount',
        'CustomerCount',
        'GrossProfitWarning3Count',
      ],
    });
  }

  /** The months of a period, the oldest first. */
  getMonthlyData(customerId: string, projectId: string, begin: string, end: string) {
    // The period goes in as arguments of the view, not as conditions on its rows. The order by
    // BilledMonth matters to callers: the dashboard takes the last row for the latest month.
    return this.ask<CockpitMonth>({
      view: 'fn_TenantProjectMonthlySummaryCockpit',
      args: { customerId: customerId || null, projectId: projectId || null, begin, end },
      props: [
        'BilledMonth',
        'SellAmount',
        'PaymentAmount',
        'CurrentReceivable',
        'GrossProfit',
        'SellCreditMonth',
        'InGraceReceivable',
        'OutGraceReceivable',
      ],
      orders: ['BilledMonth'],
    });
  }

  /**
   * The two ids take different ways: the customer is an argument of the view, the project a
   * condition on its rows. Without a project id, null stands in the place of that condition. Rows
   * whose ProjectId is not above 0 are left out.
   */
  getProjectList(pidx: number, psize: number, customerId = '', projectId = '') {
    return this.ask<CockpitProject>({
      view: 'fn_TenantProjectListCockpit',
      args: { customerId: customerId || null },
      pidx,
      psize,
      props: [
        'ProjectName',
        'CustomerName',
        'SellQuantity',
        'SellAmount',
        'PaymentAmount',
        'GrossProfit',
        'SellCreditMonth',
        'CurrentReceivable',
        'GrossProfitWarning',
        'ClearingWarning',
        'CreditMonthWarning',
        'AreaName',
        'ProjectId',
      ],
      wheres: [where('ProjectId', Condition.Bigger, 0), projectId ? equals('ProjectId', projectId) : null],
      orders: ['ProjectName'],
    });
  }

  /**
   * CustomerId must stay among the props: the list uses it as the row key and passes it on when a
   * card is clicked. Rows with an id of 0 or below are left out.
   */
  getCostomerList(pidx: number, psize: number) {
    return this.ask<CockpitCustomer>({
      view: 'fn_TenantCustomerListCockpit',
      pidx,
      psize,
      props: [
        'CustomerId',
        'CustomerName',
        'SellQuantity',
        'SellAmount',
        'PaymentAmount',
        'GrossProfit',
        'SellCreditMonth',
        'CurrentReceivable',
      ],
      wheres: [where('CustomerId', Condition.Bigger, 0)],
      orders: ['CustomerName'],
    });
  }

  /**
   * Every query of this class passes through here, so the action name and the host are set in one
   * place. showAll comes after the spread and therefore overrides a value in the query itself.
   */
  private ask<Row>(query: Query<Row>) {
    return this.query<Row>('Mobile.CockpitReport.Query', { ...query, showAll: true }, { host: 'analysis' });
  }
}
