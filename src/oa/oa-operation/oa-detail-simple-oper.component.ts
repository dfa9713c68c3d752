/*
 * Carries out one operation on a process, picked by a number in the route, with the opinion and
 * choices the user enters. Route parameters are read once into fields, the matching entry of
 * OPERATIONS shapes the form, and signals hold what is entered. onSubmit checks the entries, sets
 * the approval version and sends through Submission, while an agreement goes through OAAgreeHelper
 * with that same Submission. The outcome decides whether the page goes back to the process or
 * stays and just announces that it be read anew.
 */
import { Component, computed, signal } from '@angular/core';
import { CommonList } from '../../core/common-list';
import { isSuccess } from '../../core/response';
import { SystemConfig } from '../../core/system-config';
import { listField } from '../../framework/fields/field';
import { FieldForm } from '../../framework/fields/field-form';
import { PERHAPS_DONE } from '../../framework/form-page';
import { MyPicker } from '../../framework/my-picker';
import { PageBase } from '../../framework/page-base';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import type { PickerRow } from '../../framework/picker-source';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { BILL_CHANGED } from '../../navigation/missions';
import { Utility } from '../../utility/utility';
import { setApprovalVersion } from '../approval-version';
import { OAAdapterService, type OperationReply } from '../oa-adapter.service';
import { mayDecide } from '../process-news';
import type { NodeExecutorChoice } from '../process.types';
import { WorkflowService } from '../workflow.service';
import type { SendBackNode } from '../workflow-view';
import { OAAgreeHelper } from './oa-agree-helper';
import { OAOperationType, OPERATIONS, SWITCH_TEXTS, type SwitchName } from './operations';
import { FAILED, Submission } from './submission';

/** Passed by the system: nobody stands there who could take the process back. */
const AUTOMATIC = 3;

/**
 * The one form behind every button of a process, of both generations. `operations.ts` says what it asks for. After a
 * success it goes back to the process and announces what was done.
 */
@Component({
  selector: 'app-oa-detail-simpleoper',
  imports: [PageHeaderComponent, TouchClickDirective],
  templateUrl: './oa-detail-simple-oper.component.html',
  styleUrl: './oa-detail-simple-oper.component.css',
})
export class OADetailSimpleOperComponent extends PageBase {
  /**
   * Has to stand before the fields below: operation, des, switches and rollBackNodes read it while
   * they are initialized.
   */
  protected readonly type = Number(this.getRouteParam('type')) as OAOperationType;
  private readonly processId = this.getRouteParam('pid');
  private readonly nodeId = this.getRouteParam('nid');
  private readonly WFInsId = this.getRouteParam('wfinsid');
  private readonly ActionCode = this.getRouteParam('actioncode');
  private readonly AddedValue = this.getRouteParam('addedvalue');

  /**
   * A number outside the table gets no people and no decision. It ends in the default case of
   * send(), which Submission reports as failed.
   */
  protected readonly operation = OPERATIONS[this.type] ?? { title: '' };
  protected readonly typeName = this.getRouteParam('actionname') || this.operation.title;
  /**
   * A transfer may go out without an opinion; the other operations are stopped in onSubmit when it
   * is blank.
   */
  protected readonly isMustFillOperDesc = this.type !== OAOperationType.Transfer;
  /**
   * A decision can be submitted at once, for its own name is already the opinion: a rejection
   * without an actionname begins with 拒绝.
   */
  protected readonly des = signal(this.operation.isDecision ? this.typeName : '');
  private readonly isTouched = signal(false);
  /** The opinion was missing when somebody wanted to save. */
  private readonly isShowErrorTip = signal(false);
  /**
   * Keeps a fresh, empty form quiet. The second half follows the text as it is typed, the first
   * changes with the next onSubmit.
   */
  protected readonly isTipShown = computed(() => this.isShowErrorTip() || (this.isTouched() && !this.des()));

  protected readonly switchTexts = SWITCH_TEXTS;
  protected readonly switches = signal<Record<SwitchName, boolean>>(this.getDefaultSwitches());

  protected readonly rollBackNodes = this.getRollBackNodes();
  /**
   * Null until a node is picked. onSubmit stops a send-back without one, which send() relies on.
   */
  protected readonly rollBackNode = signal<SendBackNode | null>(null);

  /**
   * Kept beside the field because the field's value holds ids alone; getPicked finds the names
   * here.
   */
  private users: readonly PickerRow[] = [];
  protected readonly people = new FieldForm<{ people: string }>([
    listField('people', this.operation.people?.label ?? '', () => this.loadUsers(), {
      allText: null,
      title: '请输入名称或拼音缩写',
      isSeveral: this.operation.people?.isSeveral,
    }),
  ]);
  /**
   * Shared with OAAgreeHelper, so both ways of sending are held back by the same form life.
   */
  protected readonly submission = new Submission(this);
  private newOAAgreeInstance: OAAgreeHelper | null = null;

  constructor() {
    super('oa-soper');
    // Transfer and Assist are the operations with people; the others never ask for the user list.
    if (this.operation.people) this.people.loadLists();
  }

  /**
   * Anything the user can change here belongs in this list; a new input has to be added to count
   * as part of the draft.
   */
  protected override getDraft(): unknown {
    return [this.des(), this.switches(), this.people.getValues(), this.rollBackNode()?.ID];
  }

  protected onInput(text: string): void {
    this.isTouched.set(true);
    this.des.set(text);
  }

  protected onClearText(): void {
    this.onInput('');
  }

  /**
   * Makes a new object, because a signal that gets the same one back does not notify its readers.
   */
  protected turn(name: SwitchName, isOn: boolean): void {
    this.switches.update((switches) => ({ ...switches, [name]: isOn }));
  }

  protected readonly pickedNames = (): string =>
    this.getPicked()
      .map(({ text }) => text)
      .join('、');

  // ---- what the form begins with ------------------------------------------------------------------------------------

  private getDefaultSwitches(): Record<SwitchName, boolean> {
    const extension = this.appService.getTempShareData('WFExtensionConfig');
    const isStarterOfDiscussion =
      this.type === OAOperationType.Discuss && extension?.IsCheckedNoticeStartUserWhenDiscussComment === true;
    // SendBack lists no switches, yet getDecision still sends the first two of these values, so a
    // changed default reaches it too.
    return {
      ismessage: this.getRouteParam('issendsms') === '1' || SystemConfig.isOAV2CheckedNoticeNextExecutor === true,
      ismessagepuber: SystemConfig.isOAV2CheckedNoticeStartUser === true || isStarterOfDiscussion,
      isshowtexttonode: true,
      ismessagenote: false,
    };
  }

  private getRollBackNodes(): SendBackNode[] {
    if (this.type !== OAOperationType.SendBack) return [];
    const nodes = this.appService.getTempShareData('sendBackNodes') ?? [];
    // Of a node ended by a person, one ended with OperateType 3 and one still running, just the
    // first is offered.
    return nodes.filter((one) => one.StartTime && one.EndTime && one.OperateType !== AUTOMATIC);
  }

  /** The people of the company that owns the process. */
  private async loadUsers(): Promise<readonly PickerRow[] | null> {
    const reply = await CommonList.Instance.getTenantAllUserPickerDataSourceByDoc(
      SystemConfig.isUseHttps,
      this.getRouteParam('companycode'),
      this.getRouteParam('docordercode'),
    );
    // Null reports the failure, which an empty list could not, and users keeps what it had.
    if (!isSuccess(reply)) return null;
    this.users = reply.data.rows.map(({ UNID, TrueName, pinyin }) => ({ value: UNID, text: TrueName, pinyin }));
    return this.users;
  }

  private getPicked(): PickerRow[] {
    // The value is ids joined by commas: "12,7" finds the rows 12 and 7, in the order of users and
    // not of picking. An empty value splits into one empty text, which matches nobody because rows
    // without a value are left out.
    const values = this.people.getValue('people').split(',');
    return this.users.filter(({ value }) => value && values.includes(String(value)));
  }

  // ---- saving -------------------------------------------------------------------------------------------------------

  protected async onSubmit(): Promise<void> {
    // Closed while something is being sent and after it is done, so a second tap ends here.
    if (this.life.isClosed()) return;
    // Blanks alone count as missing, though the opinion itself is sent untrimmed.
    this.isShowErrorTip.set(this.isMustFillOperDesc && !this.des().trim());
    if (this.isShowErrorTip()) return;
    const { people } = this.operation;
    // Counts the rows found, not the ids in the field, so an id that is not in the loaded list is
    // nobody. Transfer takes the first row without a check and needs this.
    if (people && this.getPicked().length === 0) return ui.toast(people.missing);
    if (this.type === OAOperationType.SendBack && !this.rollBackNode()) return ui.alert('请点击选择要退回的节点');
    // A decision is only taken once, and asks by itself when the process has changed.
    if (!this.operation.isDecision && this.life.isPerhapsDone && !(await Utility.confirm(PERHAPS_DONE))) return;
    // Approvals of the other generation may have been opened while this form was kept. Its address tells its own.
    setApprovalVersion(this.WFInsId ? '2.0' : '1.0');
    // An agreement may need the next executors chosen first, so the helper takes over and reports
    // through its callbacks. send() has no case for it.
    if (this.type === OAOperationType.Agree) return this.agree();

    // The flag is true for a send-back alone, whose answer may lack `success` and still mean done.
    const { end } = await this.submission.send(() => this.send(), this.type === OAOperationType.SendBack);
    if (end === 'done') return this.gotoDetailAndRefresh(this.type === OAOperationType.Instruction);
    // Submission has already told what was refused or lost. 'asked' comes back without a message,
    // so it is told here.
    if (end === 'asked') this.tell(FAILED);
    this.announce(true);
  }

  /** Another word or another amount may have come since the process was read. */
  async maySend(): Promise<boolean> {
    // The others were already asked in onSubmit; a decision is checked here, while the form is
    // closed for sending.
    if (!this.operation.isDecision) return true;
    // The prefix keeps equal ids of the two generations apart: WFInsId 88 gives "2.0 88",
    // processId 88 alone gives "1.0 88".
    const process = this.WFInsId ? `2.0 ${this.WFInsId}` : `1.0 ${this.processId}`;
    return mayDecide(process, {
      tellRefused: (reason) => this.tellRefused(reason),
      ask: async (news) => {
        // Nobody who has left the page can answer a question, so the news is then told as a
        // refusal and nothing is sent.
        if (!this.isLeft) return Utility.confirm(`${news}\n仍要${this.typeName}吗？`);
        this.tellRefused(news);
        return false;
      },
    });
  }

  private async send(): Promise<OperationReply> {
    const adapter = OAAdapterService.Instance;
    const workflow = WorkflowService.Instance;
    const { ismessage, ismessagepuber, isshowtexttonode, ismessagenote } = this.switches();
    const opinion = {
      content: this.des(),
      taskId: this.processId,
      wFInsId: this.WFInsId,
      addedValue: this.AddedValue,
      actionCode: this.ActionCode,
    };
    // The same values as in opinion, under the key names that the transfer and assist calls take.
    const own = {
      WFInsId: this.WFInsId,
      ActionCode: this.ActionCode,
      AddedValue: this.AddedValue,
      ExecOpinion: this.des(),
    };
    switch (this.type) {
      case OAOperationType.Reject:
        return adapter.RejectApproval(this.getDecision());
      case OAOperationType.Instruction:
        return adapter.Instruction(opinion);
      case OAOperationType.SendBack: {
        const { ID, Action } = this.rollBackNode()!;
        // The spread comes first, so that the chosen node and its action's value replace those of
        // the route.
        return adapter.SendBackFlow({ ...this.getDecision(), nodeid: ID, addedValue: Action?.AddedValue ?? '' });
      }
      case OAOperationType.Cancel:
        return adapter.CancelProcess(this.getDecision());
      case OAOperationType.Discuss:
        return workflow.LimitDiscusst({
          ...opinion,
          IsShowTextToNode: isshowtexttonode,
          IsSendMsgToNextExcutor: ismessage,
          IsSendMsgToStartUser: ismessagepuber,
        });
      case OAOperationType.Transfer: {
        const [{ text, value }] = this.getPicked();
        // The one switch for notes sets both message flags.
        return workflow.TransferBill({
          ...own,
          TransferToUser: { ExecutorType: 1, ExcutorName: text, ExcutorUNID: value },
          IsMsgStartUser: ismessagenote,
          IsSendMsgToNextExcutor: ismessagenote,
        });
      }
      case OAOperationType.Assist:
        // The id goes into ExecutorId here, where a transfer uses ExcutorUNID.
        return workflow.AssistBill({
          ...own,
          IsSendMsgToStartUser: ismessagenote,
          IsSendMsgToNextExcutor: ismessagenote,
          DiscussUsers: this.getPicked().map(({ text, value }) => ({
            ExecutorType: 1,
            ExcutorName: text,
            ExecutorId: value,
          })),
          IsShowTextToNode: true,
        });
      case OAOperationType.AssistAgree:
      case OAOperationType.AssistReject:
        // Agreeing and refusing build the same body; what differs is the opinion and what the
        // route gave as ActionCode and AddedValue.
        return workflow.SaveAssist({
          ...own,
          IsShowTextToNode: true,
          IsSendMsgToNextExcutor: false,
          IsSendMsgToStartUser: false,
          RelevantObjs: [],
        });
      default:
        // Submission reads undefined as a failure and shows the general text.
        return undefined;
    }
  }

  /**
   * The body shared by Agree, Reject, SendBack and Cancel. It carries no ActionCode.
   */
  private getDecision() {
    const { ismessage, ismessagepuber } = this.switches();
    return {
      nodeid: this.nodeId,
      des: this.des(),
      ismessage,
      ismessagepuber,
      wFInsId: this.WFInsId,
      addedValue: this.AddedValue,
    };
  }

  /**
   * Each attempt gets a new helper, and its callbacks must be set before submitAgree starts.
   */
  private agree(): Promise<void> {
    const helper = new OAAgreeHelper(this.submission);
    this.newOAAgreeInstance = helper;
    helper.successCallBackFn = () => this.gotoDetailAndRefresh();
    helper.failCallBackFn = () => this.announce(true);
    helper.showChooseUserCallBackFn = (choice, nodeName) => this.createNodeListPicker(choice, nodeName);
    return helper.submitAgree(this.getDecision());
  }

  private createNodeListPicker(choice: NodeExecutorChoice, nodeName: string): void {
    const picker = new MyPicker({
      title: `请选择下个节点执行人`,
      isSingleSelect: !choice.IsCanChooseMul,
      onScreenLeft: this.newOAAgreeInstance?.tellThatItWaits,
      // Empty entries are dropped, but an id of 0 counts. With nobody left the picker is built
      // again, so the agreement goes on only with an executor.
      onConfirm: (entries) => {
        const executors = entries
          .filter(({ value }) => value != null && value !== '')
          .map(({ value, text }) => ({ UserUNID: value as number | string, UserName: String(text) }));
        if (executors.length > 0) return this.newOAAgreeInstance?.onSelectExcutors(executors);
        ui.toast(`请选择${nodeName}的执行人`);
        this.createNodeListPicker(choice, nodeName);
      },
    });
    // Needs a choice that carries its Executor list; without one this throws.
    picker.setItemData(
      choice.Executor!.map(({ UserUNID, UserName }) => ({ value: UserUNID, text: UserName, filter: UserName })),
    );
    picker.show();
  }

  private gotoDetailAndRefresh(isRefresh = false): void {
    this.toast('操作已成功');
    // Who has gone on isn't moved: the process is read anew where it is still open.
    const isLeft = this.isLeft;
    // isLeft was read before onGoBack, so the announcement rests on where the user stood before
    // the navigation.
    if (isLeft) this.dropKept();
    this.onGoBack();
    // A transfer by a user who stayed announces false, an instruction true, and whoever has left
    // true in either case.
    this.announce(isRefresh || isLeft);
  }

  /** Also after a refusal: somebody else may have decided meanwhile, and the process is read anew. */
  private announce(isrefresh: boolean): void {
    // A process without a processId is announced under its WFInsId.
    this.appService.announceMission({
      commond: 'oaafterapprove',
      processId: this.processId || this.WFInsId,
      actioncode: this.ActionCode,
      type: String(this.type),
      isrefresh,
    });
    // What it decides about is a bill: a payment, a price, a plan.
    this.appService.announceMission({ commond: BILL_CHANGED });
  }
}
