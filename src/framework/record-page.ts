import { Directive, type OnDestroy, type OnInit, type Signal } from '@angular/core';
import { GlobalPrompt } from '../core/global-prompt';
import { DetailPageBase } from './detail-page-base';
import type { PageConfig } from './page-base';
import type { FoldButton } from './fold-buttons/fold-buttons.component';
import { RecordLoader } from './record-loader';
import { whenOpenedAgain } from './shown-again';
import { ui } from './ui/ui';

/**
 * A screen that shows one record. It says how the record is loaded; `app-detail-frame` shows that it loads, could not
 * be read, or can be pulled, and the screen's own part of the template begins with `@if (record(); as bill)`.
 */
@Directive()
export abstract class RecordPage<Loaded extends object> extends DetailPageBase implements OnInit, OnDestroy {
  /** The route's id; the empty text loads nothing. */
  readonly id = this.getRouteParam('id');
  readonly loader = new RecordLoader<Loaded>((isRefresh) => this.read(isRefresh));
  /** None until it has come. A failed reload keeps it. */
  readonly record = this.loader.record;
  /** The foldable group at the foot of the screen, shown with the record; a signal when the record says what it holds. */
  readonly buttons: readonly FoldButton[] | Signal<readonly FoldButton[]> = [];

  /** Reads everything that is shown together; `dataOf`, `rowsOf` and `rowOf` end the load at a failed reply. */
  protected abstract loadRecord(isRefresh: boolean): Promise<Loaded | null>;

  /**
   * What the user calls the record: whatever is said of it elsewhere names it so, also by the forms that are opened from
   * here. The empty text for a screen that is about the record from which it was opened, or about none.
   */
  protected abstract toSubject(record: Loaded): string;

  constructor(pageName: string, config: PageConfig | null = null) {
    super(pageName, config);
    whenOpenedAgain(() => this.onOpenedAgain());
  }

  ngOnInit(): void {
    void this.reload(false);
  }

  ngOnDestroy(): void {
    this.loader.end();
  }

  /** The screen was kept, and what it shows may be old. */
  protected onOpenedAgain(): void {
    void this.reload();
  }

  private async read(isRefresh: boolean): Promise<Loaded | null> {
    const record = await this.loadRecord(isRefresh);
    this.subject.update((given) => (record && this.toSubject(record)) || given);
    return record;
  }

  /** Called for every change of a bill by the `BillCompanions` of the screen. */
  onBillChanged(): void {
    void this.reload();
  }

  /** Asked before something is done with the record: see `RecordLoader`. */
  findNews(): Promise<string> {
    return ui.busy(this.loader.findNews());
  }

  /** For pulls and missions. A failure is told to whoever still sees the old record, or comes back to it. */
  async reload(isRefresh = true): Promise<void> {
    await this.loader.load(isRefresh);
    const failure = this.loader.failure();
    if (!failure || !this.record()) return;
    if (this.isLeft) this.whenSeenAgain(() => this.loader.failure() && void this.reload(isRefresh));
    else if (!GlobalPrompt.Instance.getIsShowing(failure)) ui.toast(failure);
  }
}
