import { isLostReply, isSuccess } from '../../core/response';
import type { PageBase } from '../../framework/page-base';
import { ui } from '../../framework/ui/ui';
import { StringUtil } from '../../utility/string-util';
import type { OperationReply } from '../oa-adapter.service';
import type { WorkflowResult } from '../process.types';

export const FAILED = '操作发生未知错误，请稍候再试';
const LOST = '未收到答复，操作可能已生效，请先核对流程';

/** How a submission has ended. What failed or was refused, the user has read. */
export type Outcome = { end: 'done' | 'lost' | 'refused' } | { end: 'asked'; result: WorkflowResult };

/** The form from which something is sent. */
interface OpinionForm extends Pick<PageBase, 'fullTitle' | 'isLeft' | 'life' | 'tellRefused'> {
  /** Tells or asks the user himself. */
  maySend: () => Promise<boolean>;
}

/** Sends one thing at a time, under the busy sign, and reads what becomes of it. */
export class Submission {
  constructor(readonly form: OpinionForm) {}

  get isRunning(): boolean {
    return this.form.life.isClosed();
  }

  /** A process that goes back may be answered without a `success`. */
  async send(request: () => Promise<OperationReply>, isSendBack = false): Promise<Outcome> {
    let answer: ReturnType<typeof readReply> = { end: 'refused' };
    await this.form.life.send(async () => {
      if (await this.form.maySend()) answer = await ask(request, isSendBack);
      // A process that asks for more waits for its user, as a refused one does.
      return answer.end === 'asked' ? 'refused' : answer.end;
    });
    const { failure, ...outcome } = answer;
    if (failure) this.form.tellRefused(failure);
    return outcome;
  }
}

async function ask(request: () => Promise<OperationReply>, isSendBack: boolean): Promise<ReturnType<typeof readReply>> {
  try {
    return readReply(await ui.busy(request()), isSendBack);
  } catch (error) {
    console.error(error);
    return refuse(FAILED);
  }
}

function readReply(reply: OperationReply, isSendBack: boolean): Outcome & { failure?: string } {
  if (reply === true) return { end: 'done' };
  if (reply === undefined) return refuse(FAILED);
  if (typeof reply === 'string') return refuse(reply);
  if (reply === null || isLostReply(reply)) return { end: 'lost', failure: LOST };
  if (!isSuccess(reply)) return refuse(reply.message);
  const result = reply.data;
  const isDone = isSendBack && result?.success == null ? true : result?.success === true || result?.success === 1;
  if (isDone) return { end: 'done' };
  if (result && Number(result.status) === 7) return { end: 'asked', result };
  return refuse(result?.message ?? reply.message);
}

const refuse = (message: string | null | undefined): Outcome & { failure: string } => ({
  end: 'refused',
  failure: StringUtil.htmlDecode(message ?? '') || FAILED,
});
