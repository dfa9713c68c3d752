import { Subject, type Subscription } from 'rxjs';
import type { MsgSummaryItem } from '../core/msg-summary-item';

/** Text naming the notice, and what it says. */
interface Notice {
  commond: string;
  data: string;
}

export interface MsgChange {
  /** None when the server wasn't heard: nobody knows what waits. */
  data: MsgSummaryItem[] | null;
  tiggerBy: string;
}

/** Notices of the app itself. They reach whoever listens at that moment. */
export class AppEvents {
  static readonly Instance = new AppEvents();

  private readonly msgChange = new Subject<MsgChange>();
  private readonly newFooterChanged = new Subject<Notice>();
  private readonly loadAppFunctionFinished = new Subject<Notice>();

  announceMsgChange(change: MsgChange): void {
    this.msgChange.next(change);
  }

  subscribeMsgChange(handler: (change: MsgChange) => void): Subscription {
    return this.msgChange.subscribe(handler);
  }

  /** For customised builds: no screen of the product says or hears it. */
  announceNewFooterChanged(notice: Notice): void {
    this.newFooterChanged.next(notice);
  }

  subscribeNewFooterChanged(handler: (notice: Notice) => void): Subscription {
    return this.newFooterChanged.subscribe(handler);
  }

  announceLoadAppFunctionFinished(notice: Notice): void {
    this.loadAppFunctionFinished.next(notice);
  }

  subscribeLoadAppFunctionFinished(handler: (notice: Notice) => void): Subscription {
    return this.loadAppFunctionFinished.subscribe(handler);
  }
}
