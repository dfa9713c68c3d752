import { Directive, signal } from '@angular/core';
import { ports } from '../core/ports';
import { isFailedReply, isLostReply } from '../core/response';
import { PageReuseStrategy } from '../shell/navigation/page-reuse-strategy';
import { RecordPage } from './record-page';
import { ui } from './ui/ui';

export const OFFLINE = '当前未连接网络，请联网后再次尝试';
/** What was sent may have been done although nobody answered. */
export const LOST = '未收到答复，可能已经提交。请先核对，再决定是否重试';

/** What every kind of save answers. */
export type SaveReply = { message?: string } | null;

/**
 * A form that sends something once. The screen says what is missing (`check`), how it is sent (`send`), and who must
 * hear of it (`missions`); `app-form-frame` shows it. Whatever goes wrong, everything typed stays. A form that needs
 * nothing from the server before it can be filled leaves `loadRecord` out.
 */
@Directive()
export abstract class FormPage<Loaded extends object = object> extends RecordPage<Loaded> {
  /** Stays on after a save, for the form is over then. */
  readonly isSaving = signal(false);
  /** For who still sees the form because the next screen doesn't open. */
  readonly isSaved = signal(false);
  protected readonly savedText: string = '保存成功';
  protected readonly failedText: string = '保存失败';
  /** Announced after a save, so that lists and details load anew. */
  protected readonly missions: readonly string[] = [];

  /** What keeps the form from being sent, in the user's words; the empty text for nothing. */
  protected check(): string {
    return '';
  }

  protected abstract send(): Promise<SaveReply>;

  protected override async loadRecord(_isRefresh: boolean): Promise<Loaded | null> {
    return {} as Loaded;
  }

  async onSave(): Promise<void> {
    if (this.isSaving()) return;
    const objection = ports.device()?.IsNetWorkOnline === false ? OFFLINE : this.check();
    if (objection) return this.tellObjection(objection);
    this.isSaving.set(true);
    this.isSaved.set(false);
    const reply = await this.trySend();
    const isLost = isLostReply(reply);
    const isFailed = isFailedReply(reply);
    // What is saved can't be sent once more while the next screen is still loading.
    if (isLost || isFailed) this.isSaving.set(false);
    if (isLost) {
      this.announce();
      ui.alert(LOST);
    } else if (isFailed) {
      ui.alert([this.failedText, reply?.message].filter(Boolean).join('：'));
    } else {
      this.isSaved.set(true);
      ui.toast(this.savedText);
      // What it announces is no news to itself.
      this.loader.end();
      this.dropKept();
      this.announce();
      // A late answer finds the user elsewhere, perhaps typing.
      if (!this.isLeft) this.leave();
    }
  }

  /** Where a save leads. */
  protected leave(): void {
    this.onGoBack();
  }

  /** Says why nothing is sent. */
  protected tellObjection(text: string): void {
    ui.alert(text);
  }

  /** Null when it broke off, and nobody knows where. */
  private async trySend(): Promise<SaveReply> {
    try {
      return await this.send();
    } catch (error) {
      console.error(error);
      return null;
    }
  }

  private announce(): void {
    for (const commond of this.missions) this.appService.announceMission({ commond });
  }

  /**
   * The next visit begins with an empty form, also when this one was left while it was being saved. If it is gone
   * already, what is kept there is another one.
   */
  private dropKept(): void {
    if (this.el.nativeElement.isConnected) PageReuseStrategy.deleteCurRouteSnapshot(this.route);
    else if (!this.destroyRef.destroyed)
      PageReuseStrategy.deleteSameKeyRouteSnapshot(PageReuseStrategy.getSnapshotKey(this.route.snapshot));
  }
}
