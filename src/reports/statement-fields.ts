/*
 * Holds the filter fields that several statements have in common, so that they agree in name,
 * label and source. They are made once as the module loads and shared by the statements, which
 * spread or list them in their own order. Their lists are fetched through functions, thus not
 * before a field asks. In a short list the caller's options come last and win over the defaults.
 */
import { CommonList } from '../core/common-list';
import type { EnumListReply } from '../core/query-envelope';
import { choiceField, daysAgo, type Field, listField } from '../framework/fields/field';
import { reportPeriod } from './report-period';
import { StatementLookupService } from './statement-lookup.service';

const common = CommonList.Instance;
const lookup = StatementLookupService.Instance;

/** A short list, without a search box. */
export const shortListField = <Name extends string>(
  name: Name,
  label: string,
  source: () => Promise<EnumListReply>,
  options: Partial<Field> = {},
) => listField(name, label, source, { title: '请选择', isCanFilter: false, ...options });

export const companyField = listField('CompanyId', '公司', () => common.getCompanyList());
export const customerField = listField('CustomerId', '客户', () => common.getClientList());
export const teamField = listField('Team', '业务组', () => common.getBusinessGroupList());
export const projectField = listField('ProjectId', '工程', () => common.getOrderProjectList());
/**
 * Has the same name as the field above, so a statement takes one of the two, never both.
 */
export const projectsField = listField('ProjectId', '工程', () => common.getOrderProjectList(), { isSeveral: true });

/**
 * A pair, start and end, to be spread into a statement's fields.
 */
export const lastWeek = reportPeriod(daysAgo(7));

/** What payables and receivables have between the company and the person, and below him. */
export const BALANCE_STATES = [
  shortListField('LaterBalance', '期末余额', () => lookup.getLaterBalanceList()),
  shortListField('Approve', '审单', () => lookup.getApproveList()),
  shortListField('ReceiptState', '收付状态', () => lookup.getReceiptStateList()),
  teamField,
];
export const BALANCE_ORDER = [
  listField('AgencyClearing', '代理结算', () => lookup.getSettlementCenterList()),
  choiceField('SortType', '排序', [{ value: '1', text: '倒序' }], { title: '请选择', allText: '正序' }),
];
