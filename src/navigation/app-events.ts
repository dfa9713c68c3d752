import { Subject, type Subscription } from 'rxjs';
import type { MsgSummaryItem } from '../core/msg-summary-item';
import type { Mission } from './app.service';

export interface MsgChange {
  /** None when the server wasn't heard: nobody knows what waits. */
  data: MsgSummaryItem[] | null;
  tiggerBy: string;
}

/** Notices of the app itself. They reach whoever listens at that moment. */
export class AppEvents {
  static readonly Instance = new AppEvents();

  private readonly msgChange = new Subject<MsgChange>();
  private readonly newFooterChanged = new Subject<Mission>();
  private readonly loadAppFunctionFinished = new Subject<Mission>();

  announceMsgChange(change: MsgChange): void {
    this.msgChange.next(change);
  }

  subscribeMsgChange(handler: (change: MsgChange) => void): Subscription {
    return this.msgChange.subscribe(handler);
  }

  announceNewFooterChanged(mission: Mission): void {
    this.newFooterChanged.next(mission);
  }

  subscribeNewFooterChanged(handler: (mission: Mission) => void): Subscription {
    return this.newFooterChanged.subscribe(handler);
  }

  announceLoadAppFunctionFinished(mission: Mission): void {
    this.loadAppFunctionFinished.next(mission);
  }

  subscribeLoadAppFunctionFinished(handler: (mission: Mission) => void): Subscription {
    return this.loadAppFunctionFinished.subscribe(handler);
  }
}
