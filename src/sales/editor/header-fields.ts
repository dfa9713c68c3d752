/*
 * Defines the header fields that bill editors share, so that names, labels and rules agree between
 * them. The lists are handed over as functions, except the yes and no choices, which are read
 * while the module loads.
 */
import { CommonList } from '../../core/common-list';
import { choiceField, dayField, listField, textField, userField } from '../../framework/fields/field';

const lists = CommonList.Instance;
const NONE = { allText: '请选择' };
/**
 * Adds the mark of a required field to the same empty choice.
 */
const NEEDED = { ...NONE, isMustFill: true };

/** What the headers of sales and orders are made of. */
export const CUSTOMER = listField('CustomerId', '客户', () => lists.getClientList(), NEEDED);
export const PROJECT = listField('ProjectId', '工程', () => lists.getOrderProjectList(), NONE);
/**
 * Can't be cleared, unlike a field with an empty choice.
 */
export const BILL_DATE = dayField('BilledDate', '开单日期', '', { isClearable: false });
export const COMPANY = listField('CompanyId', '公司', () => lists.getCompanyList(), NEEDED);
export const TEAM = listField('TeamId', '业务组', () => lists.getBusinessGroupList(), NEEDED);
export const SELLER = userField('Seller', '销售业务员', NEEDED);
/** "2" is yes, as the ERP's own list has it. */
export const NEED_INVOICE = choiceField('IsNeedInvoice', '是否乙单', lists.getBoolList().data, {
  initial: '1',
  allText: null,
  title: '请选择是否乙单',
});
export const MEMO = textField('Memo', '备注', '无');
