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

/** The exchanged bills of one side that wait for something, by their states. */
export class BillCounts {
  /** Once they have been asked for, later notices ask again. */
  isLoaded = false;
  private readonly counts = signal<TradeBillStateCounts | null>(null);
  /** Stands in the place of the numbers: nothing where there are none to ask for, "-" when nobody has answered. */
  private readonly sign = signal<'' | '...' | '-'>('');
  /** A bill may have changed since an older load has asked: its answer no longer counts. */
  private run = 0;

  constructor(private readonly side: 'Purchase' | 'Sell') {}

  get isKnown(): boolean {
    return this.counts() !== null;
  }

  getText(states: string): string {
    const counts = this.counts();
    if (!counts) return this.sign();
    const sum = getCountNames(this.side, states).reduce((total, name) => total + (Number(counts[name]) || 0), 0);
    return String(sum);
  }

  async load(): Promise<void> {
    const run = ++this.run;
    const mayAsk = UserService.Instance.getUserAccessKVRP();
    this.isLoaded ||= mayAsk;
    this.sign.set(mayAsk ? '...' : '');
    const counts = mayAsk ? await this.read() : null;
    if (run !== this.run) return;
    this.counts.set(counts);
    if (mayAsk) this.sign.set('-');
  }

  private read(): Promise<TradeBillStateCounts | null> {
    const [begin, end] = [DateUtil.toDay(DateUtil.addDay(new Date(), -DAYS)), DateUtil.todayDate()];
    const states = WAITING_STATES.map((one) => one.states).join();
    const { Instance } = TradeBillService;
    return Instance.getTadeBillCountByType(`${begin} 00:00:00`, `${end} 23:59:59`, this.side, states);
  }
}
