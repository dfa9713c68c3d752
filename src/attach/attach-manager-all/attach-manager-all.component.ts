import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  output,
  type OutputEmitterRef,
  signal,
  viewChild,
} from '@angular/core';
import { ports } from '../../core/ports';
import type { EnumListItem } from '../../core/query-envelope';
import { SystemConfig } from '../../core/system-config';
import { WechatShell } from '../../device/wechat-shell';
import { PullDirective } from '../../framework/detail-frame/pull.directive';
import { FileOpener, type FileOpenOptions } from '../../framework/file-opener';
import { LoadStateComponent } from '../../framework/load-state/load-state.component';
import { MyPicker, type PickerItem } from '../../framework/my-picker';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { ProgressBar } from '../../framework/progress-bar';
import { RecordLoader } from '../../framework/record-loader';
import { SpecialBizService } from '../../framework/special-biz.service';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { type ImageUploadEvent, UploadImgComponent } from '../../framework/upload-img/upload-img.component';
import { AppService } from '../../navigation/app.service';
import { BILL_CHANGED } from '../../navigation/missions';
import { Formatter } from '../../utility/formatter';
import { NumPipe } from '../../utility/num.pipe';
import type { AttachFile } from '../file.service';
import { AttachPictureComponent } from './attach-picture.component';
import { type ShownFile, toShownFile } from './shown-file';

/** One picture to be stored, under the type that the user has chosen. */
export interface AttachUploadEvent extends Omit<ImageUploadEvent, 'callback'> {
  fileName: string;
  /** Code and name of the type. */
  fileType: string;
  fileTypeName: string;
  /** With the id of the stored file, or with the reason why there is none. */
  callback: (ok: boolean, idOrReason?: number | string) => void;
}

export interface AttachLoadEvent {
  isRefresh: boolean;
  searchText: string;
  /** Null when the files could not be read. */
  callback: (files: AttachFile[] | null) => void;
}

export interface AttachDeleteEvent {
  accessoryId: number;
  fileData: AttachFile;
  callback: (ok: boolean) => void;
}

export interface AttachPathEvent {
  data: AttachFile;
  callback: (path: string | null) => void;
}

/** A picture on its way to the bill: it stands already where it will stay. */
interface NewPicture {
  address: string;
  typeName: string;
}

interface FileList {
  files: AttachFile[];
  /** Those pictures that were stored before the list was read, and stand in it. */
  arrived: ReadonlySet<NewPicture>;
}

/** An address opens its file for some minutes. */
const PATH_LIFE_MS = 240_000;
const MOST_PICTURES = 10;
const UNKNOWN_TYPE = '未知类型';

/**
 * The files of one bill: look, filter, open, save, add, delete, select. It asks its host for everything: each event
 * carries a callback for the answer.
 */
@Component({
  changeDetection: ChangeDetectionStrategy.OnPush,
  selector: 'app-attachmanager-all',
  imports: [
    AttachPictureComponent,
    LoadStateComponent,
    NumPipe,
    PageHeaderComponent,
    PullDirective,
    TouchClickDirective,
    UploadImgComponent,
  ],
  templateUrl: './attach-manager-all.component.html',
  styleUrl: './attach-manager-all.component.css',
})
export class AttachManagerAllComponent {
  readonly deleteText = input('删除');
  readonly canUpload = input(true, { transform: booleanAttribute });
  /** Files can be selected, with `mulSel` several of them. */
  readonly canSel = input(false, { transform: booleanAttribute });
  readonly mulSel = input(false, { transform: booleanAttribute });
  readonly hasSeachText = input(false, { transform: booleanAttribute });
  readonly seachTextPlaceholder = input('请填写搜索关键字');
  readonly canDel = input(true, { transform: booleanAttribute });
  /** New pictures get the type of this name without a question. */
  readonly autoFileTypeText = input('');
  /** Code of the one type that is shown. Then nothing can be added. */
  readonly showListType = input('');
  /** Stores a picture. No event, since the pictures under way come to the bill also when the screen is left. */
  readonly upload = input.required<(picture: AttachUploadEvent) => void>();

  readonly loaddata = output<AttachLoadEvent>();
  readonly deleteAccessory = output<AttachDeleteEvent>();
  readonly loadimgpath = output<AttachPathEvent>();
  /** Null when nothing is selected. */
  readonly finishSel = output<{ data: AttachFile[] | null }>();

  private readonly appService = inject(AppService);
  private readonly config = inject(SpecialBizService).getAttachManagerAllConfig();
  private readonly uploader = viewChild.required(UploadImgComponent);
  protected readonly canSave = this.config.isShowDownLoad && !WechatShell.Instance.getIsInWeCom();
  protected readonly canView = this.config.isShowShowBtn;
  protected readonly canAdd = computed(
    () => this.canUpload() && this.config.isCanUploadFile && this.showListType() === '',
  );

  protected readonly searchText = signal('');
  private readonly types = signal<readonly EnumListItem[]>([]);
  protected readonly isTypesMissing = signal(false);
  private readonly typeNames = computed(() => new Map(this.types().map((one) => [String(one.value), one.text.trim()])));
  protected readonly loader = new RecordLoader(async (isRefresh): Promise<FileList | null> => {
    const arrived = this.stored();
    const files = await ask(this.loaddata, { isRefresh, searchText: this.searchText().trim() });
    return files && { files, arrived };
  });
  private readonly deleted = signal<ReadonlySet<number>>(new Set());
  private readonly pictures = signal<readonly NewPicture[]>([]);
  protected readonly stored = signal<ReadonlySet<NewPicture>>(new Set());
  /** Until a list has them: who doesn't see them would upload them once more. */
  protected readonly newPictures = computed(() =>
    this.pictures().filter((one) => !this.loader.record()?.arrived.has(one)),
  );
  /** All files, the newest first. */
  readonly dataSource = computed(() =>
    (this.loader.record()?.files ?? [])
      .filter((file) => !this.deleted().has(file.Id) && (!this.showListType() || file.Source === this.showListType()))
      .map((file) => toShownFile(file, this.typeNames()))
      .sort((one, other) => other.Id - one.Id),
  );

  private readonly wantedType = signal('');
  protected readonly isOnlyShowImg = signal(false);
  /** The types that occur, with their number; the first row stands for all. What isn't read yet has no number. */
  protected readonly filterRows = computed(() => {
    const files = this.dataSource();
    const codes = [...new Set(files.map((file) => file.Source ?? ''))]
      .filter(Boolean)
      .sort((a, b) => Number(a) - Number(b));
    const rows = codes.map((value) => {
      const name = this.typeNames().get(value) ?? UNKNOWN_TYPE;
      return { value, filter: name, text: `${name}（${files.filter((file) => file.Source === value).length}个）` };
    });
    return [
      { value: '', filter: '', text: this.loader.record() ? `全部（${files.length}个）` : '全部', isAll: true },
      ...rows,
    ];
  });
  protected readonly fileType = computed(
    () => this.filterRows().find(({ value }) => value === this.wantedType()) ?? this.filterRows()[0],
  );
  protected readonly shown = computed(() =>
    this.dataSource().filter(
      (file) =>
        (file.IsImg || !this.isOnlyShowImg()) && (!this.fileType().value || file.Source === this.fileType().value),
    ),
  );

  protected readonly selected = signal<readonly ShownFile[]>([]);
  private readonly paths = new Map<number, { path: string; until: number }>();
  private readonly destroyRef = inject(DestroyRef);

  constructor() {
    this.destroyRef.onDestroy(() => {
      for (const { path } of this.paths.values()) if (path.startsWith('blob:')) URL.revokeObjectURL(path);
    });
  }

  /** The bill counts its files anew, and its lists show what it has. */
  private announceChange(): void {
    this.appService.announceMission({ commond: BILL_CHANGED });
  }

  // ---- for the host -------------------------------------------------------------------------------------------------

  /** The types that a new picture can have; null when they could not be read. */
  setImgBillType(types: readonly EnumListItem[] | null): void {
    this.isTypesMissing.set(!types);
    if (types) this.types.set(types);
  }

  readonly fireLoadDataEvent = (isRefresh = true): Promise<boolean> => this.loader.load(isRefresh);

  setSearchText(text: string): void {
    this.searchText.set(text.trim());
  }

  /** Begins with the files of one type. */
  setAutoFilterFileTypeText(name: string): void {
    this.wantedType.set(this.findType(name) ?? '');
  }

  private findType(name: string): string | undefined {
    return [...this.typeNames()].find(([, text]) => text === name)?.[0];
  }

  // ---- look ---------------------------------------------------------------------------------------------------------

  protected onGoBack(): void {
    this.appService.goBack();
  }

  protected onFilter(): void {
    const picker = this.makePicker((row) => this.wantedType.set(String(row.value ?? '')));
    picker.setItemData(this.filterRows().map((row) => ({ ...row, checked: row.value === this.fileType().value })));
    picker.show();
  }

  private makePicker(onChosen: (row: PickerItem) => void): MyPicker {
    return new MyPicker({
      title: '请选择单据类型',
      onConfirm: ([row]) => (row?.text == null ? ui.toast('请选择要上传的单据类型') : onChosen(row)),
    });
  }

  protected onSearch(text: string): void {
    this.searchText.set(text);
    void this.fireLoadDataEvent();
  }

  protected readonly getPath = async (file: AttachFile, isFresh = false): Promise<string | null> => {
    const known = this.paths.get(file.Id);
    if (known && !isFresh && known.until > Date.now()) return known.path;
    const path = await ask(this.loadimgpath, { data: file });
    if (path) this.paths.set(file.Id, { path, until: Date.now() + PATH_LIFE_MS });
    return path;
  };

  // ---- open and save ------------------------------------------------------------------------------------------------

  protected onOpenImage(file: ShownFile): Promise<void> {
    const options = { ifExistsThenDel: true, openWithDefault: false, isEnableMSOfficeViewer: false };
    return this.open(file, encodeURIComponent(file.FileName), options, {
      tellMissing: () => ui.alert('该图片未正确设置地址'),
      tellFailed: () => ui.alert('未能正确加载此图片'),
    });
  }

  /** With `isAsking` the user may choose how an office document is shown; else another application gets the file. */
  protected onOpenFile(file: ShownFile, isAsking: boolean): Promise<void> {
    const options = { ifExistsThenDel: true, openWithDefault: isAsking, isEnableMSOfficeViewer: isAsking };
    return this.open(file, file.FileName, options, {
      tellMissing: () => ui.toast('获取文件地址发生错误，请稍后再试'),
      tellFailed: (detail) => ui.alert(FileOpener.getFailureText(detail, '下载文件发生未知错误')),
    });
  }

  /** A large file takes its time, so the screen is busy until the file is shown or given up. */
  private async open(
    file: ShownFile,
    fileName: string,
    options: FileOpenOptions,
    { tellMissing, tellFailed }: { tellMissing: () => void; tellFailed: (detail: unknown) => void },
  ): Promise<void> {
    const path = await ui.busy(this.getServerPath(file));
    if (this.destroyRef.destroyed) return;
    if (!path) return tellMissing();
    const opened = new Promise<void>((resolve) => {
      const progress = (percent: number) => percent >= 100 && resolve();
      FileOpener.openFile(path, fileName, options, progress, (_code, detail) => {
        resolve();
        tellFailed(detail);
      });
    });
    await ui.busy(opened);
  }

  /** What this screen has uploaded itself is shown from its own memory, which no other application can read. */
  private async getServerPath(file: AttachFile): Promise<string | null> {
    const path = await this.getPath(file);
    return path?.startsWith('blob:') ? ask(this.loadimgpath, { data: file }) : path;
  }

  protected async onSave(file: ShownFile): Promise<void> {
    const progress = ProgressBar.show({ percent: 10, title: '开始保存图片' });
    const path = await this.getServerPath(file);
    const album = SystemConfig.appName;
    const result = path ? await ports.device()?.saveImgToAlbum(album, path) : null;
    progress.hide();
    if (!path) return ui.alert('尚未获得图片下载地址');
    if (!result?.success || !result.data) return ui.toast('保存图片失败');
    ui.toast(SystemConfig.systemType === 'android' ? `已保存到相册:${album}` : '已保存到相册');
  }

  // ---- delete and select --------------------------------------------------------------------------------------------

  protected onDelete(file: ShownFile): void {
    ui.confirm(`您确定要${this.deleteText()}该附件？`, async () => {
      if (!(await ask(this.deleteAccessory, { accessoryId: file.Id, fileData: file }))) return;
      this.announceChange();
      this.deleted.update((ids) => new Set([...ids, file.Id]));
      this.selected.update((files) => files.filter(({ Id }) => Id !== file.Id));
    });
  }

  protected getIsSelected(file: ShownFile): boolean {
    return this.selected().some(({ Id }) => Id === file.Id);
  }

  protected onSelect(file: ShownFile): void {
    const others = this.mulSel() ? this.selected().filter(({ Id }) => Id !== file.Id) : [];
    this.selected.set(this.mulSel() && this.getIsSelected(file) ? others : [...others, file]);
  }

  protected onFinishSel(): void {
    const files = this.selected();
    this.finishSel.emit({ data: files.length > 0 ? structuredClone([...files]) : null });
    this.selected.set([]);
  }

  // ---- add ----------------------------------------------------------------------------------------------------------

  protected readonly mostPictures = MOST_PICTURES;

  protected async onAdd(): Promise<void> {
    if (this.types().length === 0) await ui.busy(this.fireLoadDataEvent());
    if (this.destroyRef.destroyed) return;
    const preset = this.findType(this.autoFileTypeText());
    if (preset) return this.pickPictures(preset);
    if (this.types().length === 0) return ui.toast('未能获取单据类型，请稍后再试');
    const picker = this.makePicker((row) => this.pickPictures(String(row.value)));
    // None is chosen yet: a tap on a chosen row would do nothing.
    picker.setItemData(
      this.types().map(({ value, text, pinyin = '' }) => ({ value, text: text.trim(), filter: pinyin + text.trim() })),
    );
    picker.show();
  }

  private pickPictures(id: string): void {
    const name = this.typeNames().get(id) || UNKNOWN_TYPE;
    void this.uploader().uploadImage(`${name}图片上传`, `${name}图片上传，需要摄像头、相册访问权限`, (picture) =>
      this.onPicture(picture, id, name),
    );
  }

  private onPicture({ callback, ...picture }: ImageUploadEvent, fileType: string, fileTypeName: string): void {
    const shown: NewPicture = { address: URL.createObjectURL(picture.fileBlob), typeName: fileTypeName };
    this.pictures.update((pictures) => [shown, ...pictures]);
    const fileName = `${fileTypeName}${Formatter.DateToString(new Date(), 'yyyyMMddhhmmss')}.jpg`;
    this.upload()({
      ...picture,
      fileName,
      fileType,
      fileTypeName,
      callback: (ok, idOrReason) => {
        const isLeft = this.destroyRef.destroyed;
        if (ok && isLeft) this.announceChange();
        if (ok && !isLeft) {
          this.stored.update((pictures) => new Set([...pictures, shown]));
          // The stored file goes on with the picture that is on the screen already.
          if (Number(idOrReason) > 0) this.paths.set(Number(idOrReason), { path: shown.address, until: Infinity });
        } else {
          this.pictures.update((pictures) => pictures.filter((one) => one !== shown));
          URL.revokeObjectURL(shown.address);
        }
        callback(ok, ok ? '' : String(idOrReason || '上传失败'));
      },
    });
  }

  protected onPicturesDone(): void {
    if (this.newPictures().some((one) => this.stored().has(one))) this.announceChange();
    void this.fireLoadDataEvent();
  }
}

/** Emits an event and waits for the host's answer. */
function ask<Event extends { callback: (answer: never) => void }>(
  event: OutputEmitterRef<Event>,
  payload: Omit<Event, 'callback'>,
): Promise<Parameters<Event['callback']>[0]> {
  return new Promise((callback) => event.emit({ ...payload, callback } as Event));
}
