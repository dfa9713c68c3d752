/*
 * Drives the error handler on a fake clock, with the report service replaced, and reads back the
 * JSON that would have been sent. One test follows the first report, the waiting time and the
 * collected second report.
 */
import { MsgReportService } from '../core/msg-report.service';
import { AppGlobalErrorhandler } from './global-error-handler';

describe('AppGlobalErrorhandler', () => {
  beforeEach(() => {
    vi.useFakeTimers({ now: new Date('2024-05-01T08:00:00') });
    vi.spyOn(console, 'error').mockImplementation(() => {});
  });

  it('reports the first error at once and those of the next minute together, without what would log somebody in', () => {
    const save = vi.spyOn(MsgReportService.Instance, 'save').mockResolvedValue(true);
    const reported = (call: number) => JSON.parse(save.mock.calls[call][2]) as { stack?: string; location: string }[];
    // The `sso` value holds an address with a `tk` of its own; the mask covers it whole, up to the
    // semicolon.
    history.replaceState(null, '', '/login?a=1&code=c1&sso=http://x/?tk=t1;state=s1#end');
    const handler = new AppGlobalErrorhandler();

    handler.handleError({ stack: 'first' });
    expect(reported(0)).toHaveLength(1);
    expect(reported(0)[0].location).toMatch(/a=1&code=\*\*\*&sso=\*\*\*;state=\*\*\*#end$/);

    for (let count = 0; count < 10; count++) handler.handleError(count === 9 ? null : { stack: `later ${count}` });
    // The check after 30 seconds finds the minute incomplete and sets another, due at 60 seconds;
    // only that one sends.
    vi.advanceTimersByTime(59_000);
    expect(save).toHaveBeenCalledTimes(1);
    vi.advanceTimersByTime(2000);
    expect(save).toHaveBeenCalledTimes(2);
    expect(reported(1).map(({ stack }) => stack)).toEqual([
      ...Array.from({ length: 9 }, (_, count) => `later ${count}`),
      undefined,
    ]);
  });
});
