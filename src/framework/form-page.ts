import { computed, Directive, effect, signal, untracked } from '@angular/core';
import { ports } from '../core/ports';
import { isFailedReply, isLostReply } from '../core/response';
import type { Sent } from '../navigation/form-life';
import type { PlainMission } from '../navigation/missions';
import { Utility } from '../utility/utility';
import { NoRecord } from './record-loader';
import { RecordPage } from './record-page';
import { toNextRendering } from './shown-again';
import { ui } from './ui/ui';

export const OFFLINE = '当前未连接网络，请联网后再次尝试';
/** What was sent may have been done although nobody answered. */
export const LOST = '未收到答复，可能已经提交。请先核对，再决定是否重试';

/** Before the same is sent once more. */
export const PERHAPS_DONE = '上次提交没有收到答复，可能已经生效。请先核对。仍要再次提交吗？';

const CHANGED_MEANWHILE = '您打开之后，已有人修改过这条记录';
/** The answer to an earlier try was lost, so that the change may be the user's own. */
const CHANGED_PERHAPS_BY_USER = '这条记录在您打开之后已有变动，可能就是您上次提交的内容';
const UNCERTAIN = '未能核对这条记录是否已被他人修改';

/** What every kind of save answers. */
export type SaveReply = { message?: string } | null;

/**
 * A form that sends something once. The screen says what it holds (`getContent`), what is missing (`check`), how it is sent
 * (`send`), and who must hear of it (`missions`); `app-form-frame` shows it. What it holds is taken at the tap on its
 * button: that is asked about and sent, whatever answers come in between. Whatever goes wrong, everything typed stays. A
 * form that needs nothing from the server before it can be filled leaves `loadRecord` out.
 */
@Directive()
export abstract class FormPage<Loaded extends object = object, Content = unknown> extends RecordPage<Loaded> {
  /** Something else has to end before the form can be changed or sent. */
  protected readonly isWaiting = signal(false);
  readonly isSaving = computed(() => this.life.isClosed() || this.isWaiting());
  /** For who still sees the form because the next screen doesn't open. */
  readonly isSaved = this.life.isDone;
  protected readonly savedText: string = '保存成功';
  /** In its place, for who still sees the form. */
  protected readonly leavingText: string = '';
  protected readonly failedText: string = '保存失败';
  /** Asked when an answer was lost. The empty text for a form that sees by itself what was done, or may do it twice. */
  protected readonly againText: string = PERHAPS_DONE;
  protected readonly lostText: string = LOST;
  /** Announced after a save, so that lists and details load anew. */
  protected readonly missions: readonly PlainMission[] = [];
  protected openedWith: string | null = null;

  constructor(pageName: string) {
    super(pageName);
    // What has been loaded into the form is what its user finds there, once it is drawn.
    const isLoaded = computed(() => this.record() !== null);
    const findOnceRendered = toNextRendering(this.injector, () => this.life.find());
    effect(() => isLoaded() && untracked(findOnceRendered));
  }

  /** A form is about the record from which it was opened. */
  protected override toSubject(_record: Loaded): string {
    return '';
  }

  /** All that it sends. */
  protected abstract getContent(): Content;

  protected override getDraft(): unknown {
    return this.getContent();
  }

  /** What keeps the form from being sent, in the user's words; the empty text for nothing. */
  protected check(): string {
    return '';
  }

  protected abstract send(content: Content): Promise<SaveReply>;

  /** A question that only the user can answer: whether something is left behind, or was done by an earlier try. */
  protected getDoubt(): string {
    return this.life.isPerhapsDone ? this.againText : '';
  }

  protected override async loadRecord(_isRefresh: boolean): Promise<Loaded | null> {
    return {} as Loaded;
  }

  /**
   * For a form whose save overwrites a whole record: reads that record as it is stored now, null when it can't be read.
   * `loadRecord` takes it from `loadStored`.
   */
  protected async readStored(): Promise<object | null> {
    return null;
  }

  /** What the form begins with. A save looks whether it is still so. */
  protected async loadStored<Stored extends object>(): Promise<Stored | null> {
    const stored = (await this.readStored()) as Stored | null;
    this.openedWith = stored && JSON.stringify(stored);
    return stored;
  }

  /** What is typed isn't read over. */
  protected override onOpenedAgain(): void {
    if (!this.record()) void this.reload();
  }

  async onSave(): Promise<void> {
    if (this.isSaving()) return;
    // The field that was typed into last hands its text over when it is left.
    this.blurActiveElement();
    if (ports.device()?.IsNetWorkOnline === false) return this.tellObjection(OFFLINE);
    const [content, doubt, objection] = [this.getContent(), this.getDoubt(), this.check()];
    if (doubt && !(await Utility.confirm(doubt))) return;
    if (objection) return this.tellObjection(objection);
    let reply: SaveReply | undefined;
    const end = await this.life.send(async (): Promise<Sent> => {
      if (!(await this.mayOverwrite(content))) return 'refused';
      reply = await this.trySend(content);
      if (isLostReply(reply)) return 'lost';
      return isFailedReply(reply) ? 'refused' : 'done';
    });
    if (end === 'lost') {
      this.announce();
      this.tellRefused(this.lostText);
    } else if (end === 'done') {
      this.toast((!this.isLeft && this.leavingText) || this.savedText);
      // What it announces is no news to itself.
      this.loader.end();
      this.dropKept();
      this.announce();
      // A late answer finds the user elsewhere, perhaps typing.
      if (!this.isLeft) this.leave();
    } else if (reply !== undefined) {
      this.tellRefused([this.failedText, reply?.message].filter(Boolean).join('：'));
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

  /** A colleague's newer record is only overwritten by somebody who knows of it. */
  protected async mayOverwrite(_content: Content): Promise<boolean> {
    if (this.openedWith === null) return true;
    const now = await ui.busy(this.readStored().catch((error) => (error instanceof NoRecord ? error : null)));
    if (now instanceof NoRecord) {
      this.tellRefused(`${this.failedText}：${now.message}`);
      return false;
    }
    if (now && JSON.stringify(now) === this.openedWith) return true;
    if (!now) return this.askHere(`${UNCERTAIN}，仍要保存吗？`, `${this.failedText}：${UNCERTAIN}`);
    const changed = this.life.isPerhapsDone ? CHANGED_PERHAPS_BY_USER : CHANGED_MEANWHILE;
    return this.askHere(`${changed}。继续保存会覆盖这些修改，确定保存吗？`, `${this.failedText}：${changed}`);
  }

  /** A question that only somebody who sees the form can judge: elsewhere he reads why nothing was sent. */
  protected async askHere(question: string, refusal: string): Promise<boolean> {
    if (!this.isLeft) return Utility.confirm(question);
    this.tellRefused(refusal);
    return false;
  }

  /** Null when it broke off, and nobody knows where. */
  private async trySend(content: Content): Promise<SaveReply> {
    try {
      return await this.send(content);
    } catch (error) {
      console.error(error);
      return null;
    }
  }

  private announce(): void {
    for (const commond of this.missions) this.appService.announceMission({ commond });
  }
}
