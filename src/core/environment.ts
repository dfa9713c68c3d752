import { isDevMode } from '@angular/core';
import { DateUtil } from '../utility/date-util';

/** Build flags. The configuration scripts can't change them. */
export const Environment = {
  production: !isDevMode(),
  isEnableCatchGloableError: true,
  /** When the application was loaded, for the about page. */
  publishTime: DateUtil.toString(new Date()),
};
