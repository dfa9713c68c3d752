import { computed, Directive, signal, viewChild } from '@angular/core';
import { type ImageUploadEvent, UploadImgComponent } from '../framework/upload-img/upload-img.component';
import { RecordPage } from '../framework/record-page';
import type { Mission } from '../navigation/missions';
import { type ApprovalVersion, setApprovalVersion } from './approval-version';
import type { FilesLink } from './description';
import type { LinkedFiles, ProcessFile } from './process-files';
import { noteReading } from './process-news';
import type { ProcessView } from './process-view';

export type ApprovalMission = Mission<'oaafterapprove'>;

/**
 * The detail of a process. A screen says how the process is read, what its buttons do, and where its pictures go;
 * `app-process-detail` shows it.
 */
@Directive()
export abstract class ProcessPage<View extends ProcessView> extends RecordPage<View> {
  protected abstract readonly version: ApprovalVersion;
  abstract readonly loadingText: string;
  private readonly findFilesOfLink = computed(() => {
    const process = this.record();
    const link = process?.description.filesLink;
    return link ? this.findLinked(process, link) : null;
  });
  /** The files behind the link in the description, which come after the process itself. Their place is kept for them. */
  readonly linked = this.loader.alongside(async () => (await this.findFilesOfLink()?.()) ?? []);
  readonly hasLinked = computed(() => this.findFilesOfLink() !== null);
  private readonly deleted = signal<readonly ProcessFile[]>([]);
  readonly files = computed(() => (this.record()?.files ?? []).filter((one) => !this.deleted().includes(one)));
  readonly isFilesShown = computed(() => this.record()?.hasFiles || this.files().length > 0 || this.hasLinked());
  /** A link whose files are listed stands among them. */
  readonly description = computed(() => {
    const description = this.record()?.description;
    return description && (this.hasLinked() ? description.htmlWithoutLink : description.html);
  });
  protected readonly uploader = viewChild.required(UploadImgComponent);

  private storedPictures = 0;
  private lastLoad = Promise.resolve();

  override ngOnInit(): void {
    setApprovalVersion(this.version);
    this.onMission('oaafterapprove', (mission) => void this.hear(mission));
    super.ngOnInit();
    void this.lastLoad.then(() => this.correctList());
  }

  override reload(isRefresh?: boolean): Promise<void> {
    return (this.lastLoad = super.reload(isRefresh));
  }

  protected override toSubject({ title }: View): string {
    return title;
  }

  /** Whether it is the user's turn to decide. */
  protected abstract isWaiting(process: View): boolean;
  /** Reads a process for the form in which somebody decides about it, also once this screen is gone. */
  protected abstract readonly readAgain: (id: string) => Promise<View | null>;
  /** Null for a link whose files can't be listed. */
  protected abstract findLinked(process: View, link: FilesLink): LinkedFiles | null;
  /** A tap on a link of the description; the address may be empty. */
  abstract onDescClick(address: string): void;
  abstract onDelete(file: ProcessFile): void;
  /** Stores a picture with the process. It answers why it wasn't, or the empty text. */
  protected abstract store(picture: Blob): Promise<string>;
  /** The form has had success, and this screen is seen again. */
  protected abstract afterOpered(mission: ApprovalMission): void;

  protected openForm(path: string, ...values: unknown[]): void {
    setApprovalVersion(this.version);
    const { id, readAgain } = this;
    // His own word or picture may still be on its way.
    const known = this.lastLoad.then(() => this.record()!);
    noteReading(`${this.version} ${id}`, known, () => readAgain(id));
    this.openPage(path, ...values);
  }

  protected dropFile(file: ProcessFile): void {
    this.deleted.update((deleted) => [...deleted, file]);
  }

  protected onUpload(): void {
    void this.uploader().uploadImage('审批图片上传', '图片上传，需要摄像头、相册访问权限', (picture) =>
      this.onPicture(picture),
    );
  }

  private async onPicture({ fileBlob, callback }: ImageUploadEvent): Promise<void> {
    const failure = await this.store(fileBlob);
    if (!failure) this.storedPictures += 1;
    callback(!failure, failure && this.about(failure));
  }

  /** Who doesn't see his pictures would upload them once more. */
  protected async onUploaded(): Promise<void> {
    const count = this.storedPictures;
    this.storedPictures = 0;
    await this.reload();
    if (count > 0) this.toast(this.loader.failure() ? `${count}张图片已上传，附件未能刷新` : '上传成功');
  }

  /** Somebody else may have decided what still stood among the user's own approvals, and was counted on his desk. */
  private correctList(): void {
    const process = this.record();
    const opener = this.router.lastSuccessfulNavigation()?.previousNavigation?.finalUrl?.toString();
    if (!process || this.isWaiting(process) || !opener?.includes('(pending:pending)')) return;
    this.appService.announceMission({
      commond: 'oaafterapprove',
      processId: '',
      actioncode: '',
      type: '',
      isrefresh: true,
    });
  }

  private async hear(mission: ApprovalMission): Promise<void> {
    if (mission.processId !== this.id) return;
    if (mission.isrefresh) return void this.reload();
    if (this.isLeft) await new Promise<void>((resolve) => this.whenSeenAgain(resolve));
    this.afterOpered(mission);
  }
}
