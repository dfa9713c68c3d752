import { StringUtil } from '../utility/string-util';
import { NavigationTaskQueue } from './navigation-task-queue';

const POPUP = 'comp';

/**
 * Lets the back key close a popup. The popup calls `addGoBackListener` when it opens and `goBack` from its own buttons,
 * so that it always closes in the same way.
 */
export class ComponentGoBackListener {
  private readonly id: string;

  constructor(
    prefix: string,
    private fireGobackEvent: () => void,
  ) {
    this.id = `${prefix}_comp${StringUtil.random()}`;
  }

  getId(): string {
    return this.id;
  }

  bindGobackEvent(close: () => void): void {
    this.fireGobackEvent = close;
  }

  addGoBackListener(): void {
    const queue = NavigationTaskQueue.Instance;
    if (queue.isAwaitingBack(this.id)) return;
    queue.removeHistoryStateChangedHandler(this.id);
    queue.addHistoryStateChangedHandler({ id: this.id, handler: (_id, cmd) => this.onHistoryStateChanged(cmd) });
    queue.pushHistory(POPUP, this.id, POPUP);
  }

  goBack(): void {
    NavigationTaskQueue.Instance.goBack(this.id);
  }

  /** The popup has gone together with its screen, without a step back. */
  destroy(): void {
    NavigationTaskQueue.Instance.removeHistoryStateChangedHandler(this.id);
  }

  private onHistoryStateChanged(cmd: string): void {
    if (cmd !== POPUP) return;
    this.destroy();
    this.fireGobackEvent();
  }
}
