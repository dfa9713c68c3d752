import { Component, computed } from '@angular/core';
import type { FoldButton } from '../../framework/fold-buttons/fold-buttons.component';
import { ui } from '../../framework/ui/ui';
import { UploadImgComponent } from '../../framework/upload-img/upload-img.component';
import type { FilesLink } from '../description';
import { OAAPI, type UploadFailure } from '../oa-api.service';
import { type OldProcessView, toOldView } from '../old-view';
import { ProcessDetailComponent } from '../process-detail/process-detail.component';
import { type LinkedFiles, openSignedIn, type ProcessFile, readBillFiles, readParameters } from '../process-files';
import { type ApprovalMission, ProcessPage } from '../process-page';

/** Operations after which the process is done with for this user, as the form names them. */
const DECISIONS = ['0', '1', '2', '3', '4', '5', 'goback'];

/** A refusal is told by the service, unless it is asked silently. */
async function readProcess(id: string, isSilent = false): Promise<OldProcessView | null> {
  const reply = await OAAPI.Instance.GetDetail(id, isSilent);
  if (!reply || !reply.data?.basicinfo) return null;
  return toOldView(reply.data, OAAPI.Instance.LoginUserID, (file) => ({
    name: file.AttachTitle,
    hasDocument: Boolean(file.AttachUri),
    getPath: () => OAAPI.Instance.getOADownLoadTruePath(file),
    deletableWith: file.ActionID,
  }));
}
const readSilently = (id: string) => readProcess(id, true);

/** A process of the old OA. */
@Component({
  selector: 'app-oa-detail',
  imports: [ProcessDetailComponent, UploadImgComponent],
  template: `
    <app-process-detail [page]="this" />
    <app-uploadimg maxSelectCount="10" imgWidth="1024" imgHeight="2199" (uploadFinished)="onUploaded()" />
  `,
})
export class OADetailComponent extends ProcessPage<OldProcessView> {
  protected readonly version = '1.0';
  readonly loadingText = '正在加载业务附件，请稍候..';
  override readonly buttons = computed((): FoldButton[] => {
    const process = this.record();
    if (!process) return [];
    const { isAnyNodeExecuting, isCanReturn, executingNodeId, completeLastNodeId } = process;
    const operate = (text: string, type: number, nodeId = executingNodeId) => ({
      text,
      act: () => this.operate(type, nodeId),
    });
    return [
      ...(isCanReturn ? [operate('退回', 3)] : []),
      operate('指导意见', 2, executingNodeId ?? completeLastNodeId),
      ...(isAnyNodeExecuting && !isCanReturn ? [operate('撤销流程', 4)] : []),
      { text: '上传附件', act: () => this.onUpload() },
      ...(isAnyNodeExecuting ? [operate('拒绝', 1), { ...operate('同意', 0), isMain: true }] : []),
    ];
  });

  constructor() {
    super('oa-detail');
  }

  protected override readonly readAgain = readSilently;

  protected override loadRecord(): Promise<OldProcessView | null> {
    return readProcess(this.id);
  }

  protected override isWaiting({ isAnyNodeExecuting }: OldProcessView): boolean {
    return isAnyNodeExecuting;
  }

  /** The bill stands in the trade ERP, whatever host the link names. */
  protected override findLinked(_process: OldProcessView, { address }: FilesLink): LinkedFiles | null {
    const { billid: billId, namespace } = readParameters(address);
    return billId && namespace ? () => readBillFiles('kvrp', Number(billId), namespace) : null;
  }

  private operate(type: number, nodeId: number | null): void {
    const { sourceNodes, IsSendSM } = this.record()!;
    if (type === 3) this.appService.setTempShareData(sourceNodes, 'sendBackNodes');
    this.openForm('/oa/detail-soper', type, this.id, nodeId, IsSendSM);
  }

  protected override afterOpered({ type }: ApprovalMission): void {
    if (DECISIONS.includes(type)) this.onGoBack();
    else void this.reload();
  }

  override onDelete(file: ProcessFile): void {
    const remove = async () => {
      if (await ui.busy(OAAPI.Instance.RemoveComments(file.deletableWith!))) this.dropFile(file);
      void this.reload();
    };
    ui.confirm('您确定要删除吗?', () => void remove(), undefined, '确认');
  }

  protected override async store(picture: Blob): Promise<string> {
    try {
      const targetId = await OAAPI.Instance.uploadImg(this.id, await readAsDataUrl(picture));
      await OAAPI.Instance.addUploadComment(this.id, targetId);
      return '';
    } catch (failure) {
      return (failure as UploadFailure | null)?.message || '上传图片发生未知错误';
    }
  }

  override onDescClick(address: string): void {
    const page = address && this.appService.getWinOpenBridgeUrlWithLogin(address);
    if (page) openSignedIn(page, false);
    else ui.toast('未能获得地址，无法查看');
  }
}

const readAsDataUrl = (picture: Blob): Promise<string> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(picture);
  });
