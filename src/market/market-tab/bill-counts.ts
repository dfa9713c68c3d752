import { signal } from '@angular/core';
import { UserService } from '../../account/user.service';
import { getCountNames, TradeBillService, type TradeBillStateCounts } from '../../trade/trade-bill.service';
import { DateUtil } from '../../utility/date-util';

export const WAITING_STATES = [
  { text: '待签约', states: '1,2' },
  { text: '待付款', states: '3' },
  { text: '待派车', states: '4' },
  { text: '待审单', states: '5' },
  { text: '待开票', states: '6' },
] as const;

const DAYS = 30;

/**
 * The exchanged bills of one side that wait for something, by their states. A number that nobody knows is the empty
 * text: an empty place doesn't say that nothing waits.
 */
export class BillCounts {
  /** Once they have been asked for, later notices ask again. */
  isLoaded = false;
  private readonly counts = signal<TradeBillStateCounts | null>(null);
  private readonly isLoading = signal(false);
  private request: Promise<void> | null = null;

  constructor(private readonly side: 'Purchase' | 'Sell') {}

  getText(states: string): string {
    const counts = this.counts();
    if (!counts) return this.isLoading() ? '...' : '';
    const sum = getCountNames(this.side, states).reduce((total, name) => total + (Number(counts[name]) || 0), 0);
    return String(sum);
  }

  /** A load that is under way answers for those who ask meanwhile. */
  load(): Promise<void> {
    this.request ??= this.read().finally(() => (this.request = null));
    return this.request;
  }

  private async read(): Promise<void> {
    if (!UserService.Instance.getUserAccessKVRP()) return this.counts.set(null);
    this.isLoaded = true;
    this.isLoading.set(true);
    const [begin, end] = [DateUtil.toDay(DateUtil.addDay(new Date(), -DAYS)), DateUtil.todayDate()];
    const states = WAITING_STATES.map((one) => one.states).join();
    this.counts.set(
      await TradeBillService.Instance.getTadeBillCountByType(`${begin} 00:00:00`, `${end} 23:59:59`, this.side, states),
    );
    this.isLoading.set(false);
  }
}
