import { DateUtil } from '../../utility/date-util';
import { DrawerBase } from './drawer-base';

/** The drawer in which a list's filters are set. */
export abstract class FilterDrawerBase<Values extends object> extends DrawerBase<Values> {
  /** Does any value restrict the list? Default dates count too. */
  getIsHadValidFilter(values: Partial<Values> | null = this.getValues()): boolean {
    return !this.checkValuesIsSame(values, {});
  }

  /** Sets the last 30 days up to today. */
  setDefaultQueryDateRange<Query extends object>(query: Query): Query & { StartDate: string; EndDate: string } {
    const StartDate = DateUtil.toString(DateUtil.add(this.getNowDate(), { days: -30 }), 'YYYY-MM-DD');
    return Object.assign(query, { StartDate, EndDate: DateUtil.toString(this.getNowDate(), 'YYYY-MM-DD') });
  }

  /** Changes some values and keeps the others. */
  setQuickFilterValues(values: Partial<Values>): void {
    this.setValues({ ...this.getValues(), ...values });
  }

  protected override checkSingleValueIsSame(
    name: string,
    valueA: unknown,
    valueB: unknown,
    ...records: [object, object]
  ): boolean | 'ignore' {
    return name === 'IsFilter' ? 'ignore' : super.checkSingleValueIsSame(name, valueA, valueB, ...records);
  }
}
