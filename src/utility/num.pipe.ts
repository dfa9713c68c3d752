import { Pipe, type PipeTransform } from '@angular/core';
import { Formatter, type NumberMode, type NumberValue } from './formatter';

/** The business text of a number: `{{ row.Amount | num: 'amount' }}`. Zero stays 0, whatever is no number is empty. */
@Pipe({ name: 'num' })
export class NumPipe implements PipeTransform {
  transform(value: NumberValue, kind?: string, mode?: NumberMode): string | number {
    const number = typeof value === 'number' ? value : parseFloat(value ?? '');
    if (Number.isNaN(number)) return '';
    if (number === 0) return 0;
    switch (kind?.toLowerCase()) {
      case 'amount':
        return Formatter.AmountToString(number, mode);
      case 'quantity':
        return Formatter.QuantityToString(number, mode);
      case 'unit':
      case 'unitnumber':
        return Formatter.UnitToString(number, mode);
      default:
        return number;
    }
  }
}
