/*
 * Collects uncaught errors in a list and sends the list as one JSON report, at most once a minute.
 * Each error is added first and then tries to send; inside the minute it leaves a timer behind
 * that tries again.
 */
import type { ErrorHandler } from '@angular/core';
import { MsgReportType } from '../core/enumerations';
import { Environment } from '../core/environment';
import { MsgReportService } from '../core/msg-report.service';
import { DateUtil } from '../utility/date-util';

interface ReportedError {
  time: string;
  location: string;
  stack?: string;
}

const BETWEEN_REPORTS = 60_000;
const CHECK_AGAIN_AFTER = 30_000;
/** Whoever reads these values out of a report could log in as the user. */
const SECRETS = /([?&;](?:sso|code|state|tk|token)=)[^&;#]*/gi;

/** Reports errors that nobody caught: the first at once, those of the following minute together. */
export class AppGlobalErrorhandler implements ErrorHandler {
  private errorList: ReportedError[] = [];
  /**
   * Zero lies far in the past, so the first error is sent without delay.
   */
  private lastReportTime = 0;
  private delayReportFn: ReturnType<typeof setTimeout> | null = null;

  handleError(error: unknown): void {
    if (!Environment.production) console.error(error);
    try {
      // Only the values are masked: `?a=1&code=c1#end` becomes `?a=1&code=***#end`. A thrown null
      // has no stack and is still reported.
      this.errorList.push({
        time: DateUtil.toString(new Date(), 'yyyy-MM-dd hh:mm:ss'),
        location: location.href.replace(SECRETS, '$1***'),
        stack: (error as Error | null)?.stack,
      });
      this.tryReportToServer();
    } catch (exception) {
      // An exception that left this method would come from the error handler itself, so it ends
      // here.
      console.error('AppGlobalErrorhandler 发生异常', exception);
    }
  }

  private tryReportToServer(): void {
    if (Date.now() - this.lastReportTime < BETWEEN_REPORTS) {
      // One timer serves all waiting errors. An error 20 seconds after a report is checked at 50,
      // still too early, and sent at 80.
      this.delayReportFn ??= setTimeout(() => {
        this.delayReportFn = null;
        this.tryReportToServer();
      }, CHECK_AGAIN_AFTER);
      return;
    }
    this.lastReportTime = Date.now();
    if (this.delayReportFn) clearTimeout(this.delayReportFn);
    this.delayReportFn = null;
    this.reportToServer();
  }

  private reportToServer(): void {
    const errors = JSON.stringify(this.errorList);
    // Emptied before the save has finished, so errors that arrive meanwhile go into the next
    // report and none is sent twice.
    this.errorList = [];
    MsgReportService.Instance.save(MsgReportType.Exception, '全局异常', errors).catch((exception) =>
      console.error('reportToServer 发生异常', exception),
    );
  }
}
