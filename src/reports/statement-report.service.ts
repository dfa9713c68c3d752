/*
 * Turns the text filters of the statement pages into query envelopes and sends them through the
 * inherited `query`. Five of the statements name a server function and pass their filters as
 * `args`, from which `chosen` drops the empty ones. The profit statement reads a view instead, so
 * its filters become `wheres`, each optional one wrapped in `ifAnswered`. Its rows also pass
 * through a `DataGroup`, which the list gets from `createProfitGroup` and hands back with each
 * page it asks for.
 */
import { ApiBase } from '../core/api-base';
import { DataGroup } from '../core/data-group';
import {
  between,
  Condition,
  descending,
  equals,
  ifAnswered,
  isIn,
  type QueryExpression,
  where,
} from '../core/query-envelope';

/**
 * The total page looks its figures up by these keys, so they have to match the names in the
 * server's row.
 */
export interface StatementSummary {
  SellPurchaseProfit: number;
  AvgProfit: number;
  PayOutAmount: number;
  PayOutFinanceAmount: number;
  PayInAmount: number;
  PayInFinanceAmount: number;
  StockQuantity: number;
  StockUnitNumber: number;
}

/**
 * The fields double as column names: each is listed in the `props` of `getAmountInfo`, and a new
 * one has to be added in both places.
 */
export interface StockCountRow {
  ProductName: string;
  MaterialName: string;
  SpecificationName: string;
  ProductSpecMaterial: string;
  Length: string;
  OriginName: string;
  StockNumber: string;
  WarehouseName: string;
  CompanyName: string;
  StockQuantity: number;
  StockUnitNumber: number;
}

export interface PayableRow {
  SupplierName: string;
  QmBalanceAmount: number;
  QmFinanceBalanceAmount: number;
}

/**
 * `ye2` is also the column that the list is sorted by, and the server is asked to sum both
 * numbers.
 */
export interface ReceivableRow {
  CustomerId: number;
  CustomerName: string;
  ProjectName: string;
  CompanyName: string;
  ye2: number;
  cwye2: number;
}

/**
 * One item of a bill. Several rows can carry the same `Id`, and that is what `createProfitGroup`
 * joins them by.
 */
export interface ProfitRow {
  Id: number;
  CustomerName: string;
  ProjectName: string;
  CompanyName: string;
  CustomerId: number;
  SellBillNumber: string;
  BilledDate: string;
  SellPurchaseProfit: number;
  GrossProfit: number;
  CostQuantity: number;
  SellBillQuantity: number;
}

export interface AccountRow {
  CompanyName: string;
  AccountName: string;
  qmAmount: number;
}

/** The filters of each statement, as its panel gives them: the empty text stands for all. */
export type SummaryFilter = Record<'DateStart' | 'DateEnd' | 'CustomerId' | 'ProjectId' | 'CompanyId', string>;
/**
 * `Available` has three states: empty asks for no condition, "1" for stock that isn't zero, and
 * other texts such as "0" for stock that is zero.
 */
export type StockCountFilter = Record<
  'Warehouse' | 'Origin' | 'Product' | 'Specification' | 'Length' | 'CompanyId' | 'Available',
  string
>;
export type PayableFilter = BalanceFilter<'Buyer'>;
export type ReceivableFilter = BalanceFilter<'Seller' | 'Group'>;
export type ProfitFilter = Record<
  | 'DateStart'
  | 'DateEnd'
  | 'CustomerId'
  | 'ProjectId'
  | 'CompanyId'
  | 'Approve'
  | 'Supplier'
  | 'Team'
  | 'Seller'
  | 'SellAgency'
  | 'PurchaseAgency',
  string
>;
/**
 * `Valid` becomes a condition on the rows, while the other filters are arguments of the server
 * function.
 */
export type AccountFilter = Record<'DateStart' | 'DateEnd' | 'GroupType' | 'AccountId' | 'CompanyId' | 'Valid', string>;

/** Filters that payables and receivables share. */
type BalanceFilter<Name extends string> = Record<
  | 'DateStart'
  | 'DateEnd'
  | 'CustomerId'
  | 'ProjectId'
  | 'CompanyId'
  | 'LaterBalance'
  | 'Approve'
  | 'ReceiptState'
  | 'Team'
  | 'AgencyClearing'
  | 'SortType'
  | Name,
  string
>;

/** What the statements of the trade ERP say. It only reads. */
export class StatementReportService extends ApiBase {
  /**
   * The pages share this instance. The class adds no filter or page state to it: what belongs to
   * one list, such as its `DataGroup`, comes in as a parameter.
   */
  static readonly Instance = new StatementReportService();

  /**
   * The two dates are sent even when empty; the other three filters are left out then. The
   * customer goes out as `SettlementId`, because the page's list mixes customers with suppliers.
   */
  getStatementInfo(filter: SummaryFilter) {
    return this.query<StatementSummary>('Mobile.OperationSummary.Client.Query', {
      view: 'fn_MobileSummaryData',
      args: {
        BeginDate: filter.DateStart,
        EndDate: filter.DateEnd,
        ...chosen({ projectId: filter.ProjectId, companyId: filter.CompanyId, SettlementId: filter.CustomerId }),
      },
      wheres: [],
      showAll: true,
    });
  }

  /** The whole stock at once, with its sums. */
  getAmountInfo(group: string, filter: StockCountFilter) {
    // This matters only once `Available` is known to be set: "0" is a non-empty text and therefore
    // truthy, so it does reach the comparison with zero below.
    const isNotZero = filter.Available === '1';
    // The second type argument describes the sums. Its key with the trailing blank has to be used
    // for reading the unit sum too, and it is partial because only two of the columns are summed.
    return this.query<StockCountRow, Partial<Record<keyof StockCountRow | 'StockUnitNumber ', number>>>(
      'Reports.StockCountReport.List',
      {
        view: 'fn_StockCountReport',
        args: {
          GroupType: group,
          ...chosen({
            WarehouseId: filter.Warehouse,
            OriginId: filter.Origin,
            Length: toLength(filter.Length),
            CompanyId: filter.CompanyId,
            SpecificationsId: filter.Specification,
            // A specification has but one product.
            ProductNameId: filter.Specification ? '' : filter.Product,
          }),
        },
        wheres: filter.Available
          ? [isNotZero ? where('StockQuantity', Condition.NotEqual, 0) : equals('StockQuantity', 0)]
          : [],
        props: [
          'OriginName',
          'StockUnitNumber',
          'StockQuantity',
          'ProductSpecMaterial',
          'StockNumber',
          'CompanyName',
          'WarehouseName',
          'ProductName',
          'MaterialName',
          'SpecificationName',
          'Length',
        ],
        // The server knows this sum with the blank alone.
        sums: ['StockQuantity', 'StockUnitNumber '],
        showAll: true,
      },
    );
  }

  /**
   * A set `SortType`, whatever its text, sorts by the plain balance column; an empty one puts the
   * largest balance first. The argument names differ from those of `getIncomeInfo`, for example
   * `IsAR` here and `IsAudit` there for the same `Approve` filter, so the two lists of arguments
   * can't simply be merged.
   */
  getExpendInfo(filter: PayableFilter, pidx: number, psize: number) {
    return this.query<PayableRow>('Reports.PurchaseBillSummaryReport.List', {
      view: 'fn_PurchaseBillSummaryReport',
      args: {
        beginDate: filter.DateStart,
        endDate: filter.DateEnd,
        ...chosen({
          supplierId: filter.CustomerId,
          CompanyId: filter.CompanyId,
          ProjectId: filter.ProjectId,
          BalanceState: filter.LaterBalance,
          IsAR: filter.Approve,
          RecPayState: filter.ReceiptState,
          teamId: filter.Team,
          buyer: filter.Buyer,
          SettlementCenterId: toCentre(filter.AgencyClearing),
        }),
      },
      pidx,
      psize,
      props: ['SupplierName', 'QmBalanceAmount', 'QmFinanceBalanceAmount'],
      orders: [filter.SortType ? 'QmBalanceAmount' : descending('QmBalanceAmount')],
      sums: ['QmFinanceBalanceAmount', 'QmBalanceAmount'],
      showAll: true,
    });
  }

  /** `Group` 2 gives a row for each customer, 3 one for each project. */
  getIncomeInfo(filter: ReceivableFilter, pidx: number, psize: number) {
    // `GroupType` stands outside `chosen` and is sent in every case: "2" goes out as the number 2,
    // and an empty text would go out as 0 instead of being dropped.
    return this.query<ReceivableRow>('Reports.SellBillSummaryReport.List', {
      view: 'fn_SellBillSummaryReport',
      args: {
        beginDate: filter.DateStart,
        endDate: filter.DateEnd,
        GroupType: Number(filter.Group),
        ...chosen({
          CustomerId: filter.CustomerId,
          ProjectId: filter.ProjectId,
          CompanyId: filter.CompanyId,
          BalanceState: filter.LaterBalance,
          IsAudit: filter.Approve,
          RecPayState: filter.ReceiptState,
          teamId: filter.Team,
          Seller: filter.Seller,
          SettlementCenterId: toCentre(filter.AgencyClearing),
        }),
      },
      pidx,
      psize,
      props: ['CustomerId', 'CustomerName', 'ye2', 'cwye2', 'ProjectName', 'CompanyName'],
      orders: [filter.SortType ? 'ye2' : descending('ye2')],
      sums: ['ye2', 'cwye2'],
      showAll: true,
      timeout: 180,
    });
  }

  /** Puts the items of each bill together. Every list keeps a group of its own. */
  createProfitGroup() {
    // The first list names the key and the second the figures of the items. Pages are cut by item
    // and not by bill, so a bill can run on into the next page; the list therefore has to keep the
    // same group while it loads further.
    return new DataGroup<ProfitRow>(['Id'], ['SellPurchaseProfit', 'GrossProfit', 'CostQuantity']);
  }

  /**
   * The query isn't sent from here directly. The group receives it as a function and calls it with
   * page numbers and sizes of its own, which needn't equal those of the list.
   */
  getProfitInfo(filter: ProfitFilter, pageIndex: number, pageSize: number, bills: DataGroup<ProfitRow>) {
    // It holds on to the filter of this call, so the pages that the group fetches during it obey
    // the same conditions. Sorting by `Id` after the date keeps the items of a bill next to each
    // other; by date alone, bills of the same day could mix.
    const loadPage = (pidx: number, psize: number) =>
      this.query<ProfitRow>('Report.SellPurchaseProfitReport.List', {
        view: 'VSellPurchaseProfit',
        // The server knows most of these columns with the blank alone.
        wheres: [
          ...between('BilledDate', filter.DateStart, filter.DateEnd),
          ifAnswered(equals('CustomerId', filter.CustomerId)),
          ifAnswered(equals('CompanyId', filter.CompanyId)),
          ifAnswered(isIn('ProjectId ', filter.ProjectId)),
          ifAnswered(equals('IsAR ', filter.Approve)),
          ifAnswered(equals('SupplierId ', filter.Supplier)),
          ifAnswered(equals('TeamId ', filter.Team)),
          ifAnswered(equals('Seller ', filter.Seller)),
          ifAnswered(equals('SettlementCenterId ', filter.SellAgency)),
          ifAnswered(equals('PurchaseSettlementCenterId ', filter.PurchaseAgency)),
        ] satisfies (QueryExpression | null)[],
        pidx,
        psize,
        props: [
          'Id',
          'CustomerName',
          'BilledDate',
          'SellPurchaseProfit',
          'SellBillQuantity',
          'ProjectName',
          'CompanyName',
          'GrossProfit',
          'CustomerId',
          'SellBillNumber',
          'CostQuantity',
        ],
        orders: [descending('BilledDate'), descending('Id')],
        sums: ['SellPurchaseProfit', 'CostQuantity'],
      });
    // Pages count from 1. The group learns only whether this is the first page, so pages 2 and 5
    // look the same to it, and its own state has to tell where to go on.
    return bills.loadData(loadPage, pageIndex === 1, pageSize);
  }

  /**
   * Account kind, account and company narrow the server function, and `IsEnabled` filters what it
   * returns. No order is asked for, so the rows come as the server gives them.
   */
  getCapitalAccountSummary(filter: AccountFilter, pidx: number, psize: number) {
    return this.query<AccountRow>('Reports.CapitalAccountSummaryReport.List', {
      view: 'fn_CapitalAccountSummaryReport',
      args: {
        beginDate: filter.DateStart,
        endDate: filter.DateEnd,
        ...chosen({
          CapitalAccount: filter.GroupType,
          BankAccountId: filter.AccountId,
          CompanyId: filter.CompanyId,
        }),
      },
      wheres: [ifAnswered(equals('IsEnabled', filter.Valid))],
      pidx,
      psize,
      props: ['CompanyName', 'AccountName', 'qmAmount'],
      sums: ['qmAmount'],
      showAll: true,
    });
  }
}

/** The filters that the user has set; the text "0" is an answer like any other. */
const chosen = (values: Record<string, string | number>): Record<string, string | number> =>
  Object.fromEntries(Object.entries(values).filter(([, value]) => value !== ''));

/** Balances know what no centre settles under a number of its own. */
const toCentre = (centre: string): string | number => (centre === 'ISNULL' ? -1 : centre);

/** The stock knows its lengths in metres, "12m"; a phone's keypad has no letters. */
const toLength = (text: string): string => {
  // NFKC turns the full-width digits and point of a Chinese keyboard into plain ones, so "１２" is
  // read as "12" and becomes "12m".
  const length = text.normalize('NFKC').trim();
  // The pattern needs at least one character, so an empty text stays empty and `chosen` can drop
  // it. "12m" contains a letter and passes unchanged, without a second unit.
  return /^[\d.]+$/.test(length) ? `${length}m` : length;
};
