import { Component, computed } from '@angular/core';
import { UNANSWERED_UPLOAD } from '../../attach/document-storage';
import { CommonList } from '../../core/common-list';
import { isLostReply, isSuccess } from '../../core/response';
import { SystemConfig } from '../../core/system-config';
import type { FoldButton } from '../../framework/fold-buttons/fold-buttons.component';
import { dataOf } from '../../framework/record-loader';
import { ui } from '../../framework/ui/ui';
import { UploadImgComponent } from '../../framework/upload-img/upload-img.component';
import { StringUtil } from '../../utility/string-util';
import type { FilesLink } from '../description';
import { ProcessDetailComponent } from '../process-detail/process-detail.component';
import { findLinkedFiles, type LinkedFiles, openSignedIn, type ProcessFile } from '../process-files';
import { type ApprovalMission, ProcessPage } from '../process-page';
import type { OAProcessDetail, ProcessExtension } from '../process.types';
import { isOnServiceDomain } from '../service-domain';
import { ACTIONS, isComment, type ProcessAction, toWorkflowView, type WorkflowView } from '../workflow-view';
import { WorkflowService } from '../workflow.service';

const FORM_PAGE = 'OA/FormDetail.html';
const LEAVING_MS = 300;
const OWN_TURN = ['agree', 'agreewithclause', 'assistagree'];
const NO_UPLOAD = '上传附件参数错误';

interface LoadedProcess extends WorkflowView {
  detail: OAProcessDetail;
}

async function readProcess(id: string): Promise<LoadedProcess | null> {
  const [config, reply] = await Promise.all([
    CommonList.Instance.getDocSystemConfig(),
    WorkflowService.Instance.GetDetailData(id),
  ]);
  const detail = dataOf(reply);
  if (!detail) return null;
  const isAutomaticHidden = Number(config.businessOptions['IsWFDefHideAutoApprovalNode']) === 1;
  return { ...toWorkflowView(detail, isAutomaticHidden), detail };
}

/** A process of the workflow. */
@Component({
  selector: 'app-oa-detail-v2',
  imports: [ProcessDetailComponent, UploadImgComponent],
  template: `
    <app-process-detail [page]="this" />
    <app-uploadimg maxSelectCount="10" imgWidth="1024" imgHeight="2199" (uploadFinished)="onUploaded()" />
  `,
})
export class OADetailV2Component extends ProcessPage<LoadedProcess> {
  protected readonly version = '2.0';
  readonly loadingText = '正在加载附件，请稍候..';
  override readonly buttons = computed(() =>
    (this.record()?.actions ?? []).map((action): FoldButton => ({
      text: action.Text,
      act: () => this.onAction(action),
      isMain: action.Code === 'agree' || action.Code === 'assistagree',
    })),
  );
  /** Kept from an earlier load when a later one has none. */
  private extension: ProcessExtension = {};

  constructor() {
    super('oa-detail-v2');
  }

  protected override readonly readAgain = readProcess;

  protected override async loadRecord(): Promise<LoadedProcess | null> {
    const process = await readProcess(this.id);
    this.extension = process?.detail.ExtensionConfig ?? this.extension;
    return process;
  }

  protected override isWaiting({ actions }: LoadedProcess): boolean {
    return actions.some(({ Code }) => OWN_TURN.includes(Code));
  }

  protected override findLinked({ detail }: LoadedProcess, link: FilesLink): LinkedFiles | null {
    return findLinkedFiles(link, detail.basicinfo);
  }

  // ---- what can be done ---------------------------------------------------------------------------------------------

  private onAction(action: ProcessAction): void {
    const { type } = ACTIONS[action.Code];
    const { detail, sendBackNodes } = this.record()!;
    if (type === null) return this.onUploadAttach();
    const isSendBack = action.Code === 'goback';
    if (isSendBack) this.appService.setTempShareData(sendBackNodes, 'sendBackNodes');
    this.appService.setTempShareData(this.extension, 'WFExtensionConfig');
    this.openForm(
      '/oa/detail-soperv2',
      type,
      this.id,
      action.Code,
      isSendBack ? '退回' : action.Name,
      action.AddedValue,
      detail.IsSendSMS ? 1 : 0,
      detail.basicinfo.TenantCode,
      detail.basicinfo.TenantDocOrderCode,
    );
  }

  protected override afterOpered({ actioncode }: ApprovalMission): void {
    if (ACTIONS[actioncode]?.ending !== 'leave') return void this.reload();
    const pause = new Promise((resolve) => setTimeout(resolve, LEAVING_MS));
    void ui.busy(pause).then(() => this.onGoBack());
  }

  // ---- files --------------------------------------------------------------------------------------------------------

  private onUploadAttach(): void {
    if (this.record()?.actions.some(isComment)) this.onUpload();
    else ui.alert(NO_UPLOAD);
  }

  protected override async store(picture: Blob): Promise<string> {
    const action = this.record()!.actions.find(isComment);
    // Another decision may have ended his turn while the pictures are still going out.
    if (!action) return NO_UPLOAD;
    try {
      const reply = await WorkflowService.Instance.UploadOAFile(this.id, action.Code, action, picture);
      if (!reply) return '上传图片发生错误:未知错误';
      if (isLostReply(reply)) return UNANSWERED_UPLOAD;
      const message = isSuccess(reply) ? reply.data?.message : reply.message;
      const isDone = isSuccess(reply) && Boolean(reply.data?.success);
      return isDone ? '' : `上传图片发生错误:${StringUtil.htmlDecode(message || '未知错误')}`;
    } catch (error) {
      return error instanceof Error ? error.message : '上传图片发生错误';
    }
  }

  override onDelete(file: ProcessFile): void {
    ui.confirm('确定要删除附件吗？', async () => {
      const reply = await ui.busy(WorkflowService.Instance.DeleteAccessory(file.deletableWith!));
      if (isSuccess(reply) && reply.data?.success) this.dropFile(file);
      void this.reload();
    });
  }

  // ---- links --------------------------------------------------------------------------------------------------------

  override onDescClick(address: string): void {
    if (!address) return ui.toast('未能获得查看详情地址');
    const query = `openfileby=app&openshell=${SystemConfig.systemType}`;
    const page = this.appService.getWinOpenBridgeUrlWithLogin(`${address}${address.includes('?') ? '&' : '?'}${query}`);
    if (!page) return ui.toast('未能获得查看详情地址');
    ui.toast('正在打开...');
    openSignedIn(page, address.includes(FORM_PAGE) && isOnServiceDomain(address));
  }
}
