import { ui } from '../../framework/ui/ui';
import type { DecisionRecord } from '../oa-api.service';
import { OAAdapterService } from '../oa-adapter.service';
import type { ActiveAnswer, ActiveExecutor, NodeExecutorChoice, WorkflowResult } from '../process.types';
import { type AgreeRecord, WorkflowService } from '../workflow.service';
import type { Outcome, Submission } from './submission';

const NOTHING_TO_ASK = '未能获得节点激活配置项';
const STILL_WAITS = '仍待审批，还需确认后续节点，请重新打开该流程';

/**
 * One agreement from the press of 保存 to its end. The workflow may ask whether a following node runs, or who acts in it;
 * each answer is sent together with all earlier ones, until the process is accepted or refused.
 */
export class OAAgreeHelper {
  private postData!: AgreeRecord & DecisionRecord;
  private curChooseActiveNodeId = 0;
  private curChooseActiveNodeName = '';
  successCallBackFn: () => void = () => {};
  /** It was refused, or nobody knows whether it was filed. */
  failCallBackFn: () => void = () => {};
  showChooseUserCallBackFn: (choice: NodeExecutorChoice, nodeName: string) => void = () => {};

  constructor(private readonly submission: Submission) {}

  async submitAgree(record: AgreeRecord & DecisionRecord): Promise<void> {
    this.postData = record;
    this.afterAgree(await this.submission.send(() => OAAdapterService.Instance.AgreeApproval(record)));
  }

  onSelectExcutors(executors: readonly ActiveExecutor[]): void {
    void this.answer({ Executor: executors.map(({ UserUNID, UserName }) => ({ UserUNID, UserName })) });
  }

  private async answer(answer: Omit<ActiveAnswer, 'INS_NodeId'>): Promise<void> {
    if (this.submission.isRunning) return;
    const chooseActive = this.setChooseActiveData(this.postData.chooseActive ?? [], answer);
    this.postData = { ...this.postData, chooseActive };
    this.afterAgree(await this.submission.send(() => WorkflowService.Instance.AgreeActivate(this.postData)));
  }

  /** One entry for each node: a later answer changes the earlier one. */
  private setChooseActiveData(
    answers: readonly ActiveAnswer[],
    answer: Omit<ActiveAnswer, 'INS_NodeId'>,
  ): ActiveAnswer[] {
    const id = this.curChooseActiveNodeId;
    const isNode = (one: ActiveAnswer) => String(one.INS_NodeId) === String(id);
    if (!answers.some(isNode)) return [...answers, { INS_NodeId: id, ...answer }];
    return answers.map((one) => (isNode(one) ? { ...one, ...answer } : one));
  }

  private afterAgree(outcome: Outcome): void {
    if (outcome.end === 'done') this.successCallBackFn();
    else if (outcome.end === 'asked') this.ask(outcome.result);
    else this.failCallBackFn();
  }

  private ask({ Data }: WorkflowResult): void {
    if (this.submission.form.isLeft) return this.tellThatItWaits();
    const question = Data?.ChooseActive;
    const choice = question?.ChooseActiveNodeExcutor;
    if (!question || (choice && !choice.Executor?.length)) return ui.alert(NOTHING_TO_ASK);
    this.curChooseActiveNodeId = question.INS_NodeId;
    this.curChooseActiveNodeName = question.INS_NodeName;
    if (choice) this.showChooseUserCallBackFn(choice, this.curChooseActiveNodeName);
    else this.chooseNodeIsActive();
  }

  /** Another process may be on the screen by now, and a question would be read as its own. */
  readonly tellThatItWaits = (): void => ui.alert(`${this.submission.form.fullTitle}：${STILL_WAITS}`);

  /** A back press answers nothing: the form stays as it is. */
  private chooseNodeIsActive(): void {
    ui.modal({
      title: '执行选择',
      onScreenLeft: this.tellThatItWaits,
      text: `是否执行流程节点：[${this.curChooseActiveNodeName}]？`,
      buttons: [
        { text: '否', onClick: () => void this.answer({ IsActive: false }) },
        { text: '是', bold: true, onClick: () => void this.answer({ IsActive: true }) },
      ],
    });
  }
}
