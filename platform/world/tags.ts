/** A mark that people or companies can have; the digits name the places where it shows. */
export interface Tag {
  Code: number;
  Text: string;
  DisplayPlace: string;
}

const tags = (...entries: [Code: number, Text: string, DisplayPlace: string][]): Tag[] =>
  entries.map(([Code, Text, DisplayPlace]) => ({ Code, Text, DisplayPlace }));

export const PERSON_TAGS: readonly Tag[] = tags([1, '采购', '12'], [2, '仓储', '12'], [6, '业务员', '12']);

export const COMPANY_TAGS: readonly Tag[] = tags(
  [32, '企业认证', '2'],
  [33, '合同保障', '23'],
  [38, '发票保障', '23'],
  [39, '履约标杆', '2'],
  [40, '结算保障', '2'],
  [51, '贸易商', '1'],
  [52, '加工厂', '1'],
  [53, '仓储企业', '1'],
);
