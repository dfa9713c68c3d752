import { type Field, type FieldValue, periodFields } from '../framework/fields/field';

/** 开始时间 and 结束时间 of a report. It may begin whenever the books do, but balances are those of a certain day. */
export function reportPeriod(start: FieldValue): [Field<'DateStart'>, Field<'DateEnd'>] {
  const [first, last] = periodFields(start, 'DateStart', 'DateEnd');
  return [first, { ...last, isClearable: false }];
}
