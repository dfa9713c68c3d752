/*
 * Shows the files of one bill and does what the embedded manager asks for: listing, uploading,
 * deleting and finding the path of a picture. The kind and id of the bill are read from the route
 * once, at creation, and bind the one data source that all these requests go through. The manager
 * asks by events, or for an upload by a function input, and gets its result through the callback
 * that came with the request. A listing leaves behind the file types and the parent id; later
 * uploads send that parent id along.
 */
import { afterNextRender, ChangeDetectionStrategy, Component, signal, viewChild } from '@angular/core';
import type { BillType } from '../../core/enumerations';
import type { EnumListItem } from '../../core/query-envelope';
import { DetailPageBase } from '../../framework/detail-page-base';
import { whenOpenedAgain } from '../../framework/shown-again';
import { ui } from '../../framework/ui/ui';
import { AttachDataSource } from '../attach-data-source';
import {
  type AttachDeleteEvent,
  type AttachLoadEvent,
  AttachManagerAllComponent,
  type AttachPathEvent,
  type AttachUploadEvent,
} from '../attach-manager-all/attach-manager-all.component';
import { getBillFiles } from '../bill-files';
import { UNANSWERED_UPLOAD } from '../document-storage';

/** The files of the bill that the address names, whatever its kind. */
@Component({
  changeDetection: ChangeDetectionStrategy.OnPush,
  selector: 'app-public-attach',
  imports: [AttachManagerAllComponent],
  template: `
    <app-attachmanager-all
      [showListType]="shownType()"
      [upload]="onUpload"
      (loaddata)="onLoad($event)"
      (deleteAccessory)="onDelete($event)"
      (loadimgpath)="onLoadPath($event)"
    />
  `,
})
export class PublicAttachComponent extends DetailPageBase {
  /**
   * A parameter that is no number becomes NaN, which fails the `> 0` check in `onLoad` just as 0
   * does. Both numbers must stay above the data source, since fields are set in order and it takes
   * them when it is made.
   */
  private readonly dataTypeValue: BillType = Number(this.getRouteParam('type'));
  private readonly billId = Number(this.getRouteParam('id'));
  private readonly attachDataInstance = new AttachDataSource(this.dataTypeValue, this.billId);
  protected readonly manager = viewChild.required(AttachManagerAllComponent);
  private fileDataTypeSource: EnumListItem[] = [];
  /**
   * Stays 0 until a listing has brought a parent id.
   */
  private parentId = 0;
  protected readonly shownType = signal(this.takeShownType());

  constructor() {
    super('p-attach');
    // A required view child can't be read before the view exists, so the first load waits for the
    // first render.
    afterNextRender(() => this.manager().fireLoadDataEvent(false));
    whenOpenedAgain(() => {
      this.shownType.set(this.takeShownType());
      void this.manager().fireLoadDataEvent();
    });
  }

  /** A bill may ask for one type of files. The next visit shows them all. */
  private takeShownType(): string {
    // Read and emptied in one go, so each call uses up the request; a second call without a new
    // one gives an empty text.
    const type = this.appService.getTempShareData('attachFileType') ?? '';
    this.appService.setTempShareData(null, 'attachFileType');
    return type;
  }

  protected async onLoad({ isRefresh, callback }: AttachLoadEvent): Promise<void> {
    // An address without a usable bill answers with an empty list, while null is kept for a
    // listing that failed.
    if (!(this.dataTypeValue > 0 && this.billId > 0)) return callback([]);
    const isKnown = !isRefresh && this.fileDataTypeSource.length > 0;
    const types = isKnown ? this.fileDataTypeSource : getBillFiles(this.dataTypeValue)?.getBillFileType();
    // The types may be a held array, a promise or undefined; `Promise.all` takes them all, and a
    // request for types runs beside the one for the list.
    const [list, newTypes] = await Promise.all([this.attachDataInstance.getListDataSource(), types]);
    if (newTypes?.length) this.fileDataTypeSource = newTypes;
    if (list?.parentId) this.parentId = list.parentId;
    // Null types count as unread only while none are held: after a failed refresh the earlier ones
    // go on serving. A kind of bill without `getBillFiles` gives undefined and so an empty list of
    // types, not null.
    const isUnread = newTypes === null && this.fileDataTypeSource.length === 0;
    this.manager().setImgBillType(isUnread ? null : this.fileDataTypeSource);
    callback(list?.failed ? null : (list?.files ?? []));
  }

  /**
   * An arrow function, because the template hands it over as a value and it must keep its `this`.
   * The steps run in order, and the first that fails ends the upload with its reason.
   */
  protected readonly onUpload = async (picture: AttachUploadEvent): Promise<void> => {
    const { fileName, fileType, fileBlob, showStep, callback } = picture;
    const source = this.attachDataInstance;
    const fail = (reason: string) => callback(false, this.about(reason));

    showStep('获取上传授权');
    const access = await source.getAttachUploadPathAndAccess(fileName, this.billId, this.parentId, fileType);
    if (!access) return fail('创建授权失败');
    showStep('上传附件');
    const isStored = await source.uploadBillAttach(access.Path, fileName, fileBlob, access.Token);
    // Some bills list a file as soon as it is announced, so the list can't tell whether all of it has arrived.
    if (isStored === null) return fail(UNANSWERED_UPLOAD);
    if (!isStored) return fail('上传附件发生错误');
    // Here storing has already filed the document, so the step that would attach it to the bill is
    // left out.
    if (source.isFiledWhenStored) return callback(true, access.FileId);
    showStep('保存附件');
    // When only the answer was lost, the file is there, and would be sent a second time.
    const isFiled =
      !(access.FileId > 0) ||
      (await source.forwardBillAttach(access.FileId, this.billId, fileName, fileType)) ||
      (await source.hasFile(access.FileId));
    // Null means that forwarding failed and `hasFile` couldn't tell either, so the user reads that
    // the answer is missing; false means that the file is known not to be there.
    if (isFiled) callback(true, access.FileId);
    else fail(isFiled === null ? UNANSWERED_UPLOAD : '保存附件发生错误');
  };

  protected async onDelete({ accessoryId, callback }: AttachDeleteEvent): Promise<void> {
    const isDeleted = await ui.busy(this.delete(accessoryId));
    this.toast(isDeleted ? '删除成功' : '删除失败');
    callback(isDeleted);
  }

  /** When only the answer was lost, the file is gone all the same. */
  private async delete(fileId: number): Promise<boolean> {
    const source = this.attachDataInstance;
    // Only a definite false from `hasFile` counts as deleted. Null leaves the outcome open and is
    // reported as a failure.
    return (await source.deleteAccessory(fileId)) || (await source.hasFile(fileId)) === false;
  }

  protected async onLoadPath({ data, callback }: AttachPathEvent): Promise<void> {
    callback(await this.attachDataInstance.getImgPath(data));
  }
}
