/*
 * Accepts failure reports from the mobile client and keeps the latest in state that other code can
 * read.
 */
import { EVERYBODY } from '../access';
import { fields, mobileData, readJson, service, state } from '../service';

/** What the client reports about its own failures. */
export interface ErrorReport {
  type: string;
  tip: string;
  msg: string;
}

const KEPT = 50;

/** Newest first. */
export const errorReports = state(() => [] as ErrorReport[]);

export default service('mobile', (app) => {
  app.post('/api/MsgReport/Report', EVERYBODY, async (c) => {
    const reports = errorReports(c);
    reports.unshift(readJson<ErrorReport>((await fields(c))['msg'], 'msg'));
    // Cutting the end drops the oldest: report 51 pushes out the first. Without the minimum, a
    // shorter list would be stretched with empty slots.
    reports.length = Math.min(reports.length, KEPT);
    return mobileData(c, true);
  });
});
