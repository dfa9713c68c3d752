import { StringUtil } from '../../utility/string-util';
import { NavigationTaskQueue } from './navigation-task-queue';

const POPUP = 'comp';
/** A second tap on a closing popup must not leave the screen. */
const LONGEST_CLOSING = 500;

/**
 * Lets the back key close a popup. The popup calls `addGoBackListener` when it opens and `goBack` from its own
 * buttons, so that it always closes through the history. Nothing is left behind by a popup that is closed.
 */
export class ComponentGoBackListener {
  private readonly id: string;
  private isStartListener = false;
  private closingSince = 0;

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
    if (this.isStartListener) return;
    this.isStartListener = true;
    this.closingSince = 0;
    const queue = NavigationTaskQueue.Instance;
    queue.addHistoryStateChangedHandler({ id: this.id, handler: (_id, cmd) => this.onHistoryStateChanged(cmd) });
    queue.pushHistory(POPUP, this.id, POPUP);
  }

  goBack(): void {
    if (!this.isStartListener || Date.now() - this.closingSince < LONGEST_CLOSING) return;
    this.closingSince = Date.now();
    NavigationTaskQueue.Instance.goBack();
  }

  /** The popup has gone together with its screen, without a step back. */
  destroy(): void {
    if (!this.isStartListener) return;
    this.isStartListener = false;
    NavigationTaskQueue.Instance.removeHistoryStateChangedHandler(this.id);
  }

  private onHistoryStateChanged(cmd: string): void {
    if (cmd !== POPUP) return;
    this.destroy();
    this.fireGobackEvent();
  }
}
