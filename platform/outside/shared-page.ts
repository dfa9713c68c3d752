import { html } from 'hono/html';
import type { Row } from '../erp/query';
import { page } from './page';

/** What a receiver may know of a shared bill, whichever screen has shared it. */
const LABELS: Record<string, string> = {
  SellBillNumber: '单号',
  BillNumber: '单号',
  OrderNumber: '单号',
  BilledDate: '开单日期',
  BillDate: '开单日期',
  CustomerShortName: '客户',
  ReceiptCompany: '客户',
  Dest: '收货单位',
  CompanyName: '公司',
  ProjectName: '工程',
  Project: '工程',
  SourceAddress: '提货地址',
  GetGoodsAddress: '提货地址',
  DestAddress: '送货地址',
  ReceiptAddress: '送货地址',
  TransportorName: '运输单位',
  Transportor: '运输单位',
  Memo: '备注',
};

/** The words for one item; the screens name the same things differently. */
const describe = (item: Row): string =>
  [
    item['ProductName'] ?? item['ProductName_Text'],
    item['SpecificationName'] ?? item['Specifications'] ?? item['Specifications_Text'],
    item['MaterialName'] ?? item['Material'] ?? item['Material_Text'],
  ]
    .filter(Boolean)
    .join(' ');

/** The record that was shared, for people without a login. */
export function sharedPage(shared: Row) {
  // Logistics orders come with their totals beside them.
  const record: Row = shared['main']?.topInfo ? shared['main'] : shared;
  const head: Row = record['main'] ?? record['topInfo'] ?? record;
  const items: Row[] = head['Item'] ?? record['detailList'] ?? [];
  const facts = Object.entries(LABELS).filter(([name]) => head[name]);
  return page(
    '共享单据',
    html`<h1>共享单据</h1>
      ${facts.map(([name, label]) => html`<p><span class="quiet">${label}</span> ${String(head[name])}</p>`)}
      <h2>货物</h2>
      ${items.map((item) => html`<p>${describe(item)}：${item['UnitNumber']}件，${item['Quantity']}吨</p>`)}`,
  );
}
