export enum OAOperationType {
  Agree = 0,
  Reject = 1,
  Instruction = 2,
  SendBack = 3,
  Cancel = 4,
  Discuss = 5,
  Transfer = 6,
  Assist = 7,
  AssistAgree = 8,
  AssistReject = 9,
}

export type SwitchName = 'ismessage' | 'ismessagepuber' | 'isshowtexttonode' | 'ismessagenote';

export const SWITCH_TEXTS: Record<SwitchName, string> = {
  ismessage: '通知下个节点执行人：',
  ismessagepuber: '通知发起人：',
  isshowtexttonode: '显示在流程内：',
  ismessagenote: '短信通知：',
};

interface Operation {
  title: string;
  /** The opinion begins with the title, and nobody gives it unasked once the process has changed. */
  isDecision?: boolean;
  switches?: readonly SwitchName[];
  /** Whom it asks for: the label, what stands there at first, and what is said when nobody is chosen. */
  people?: { label: string; empty: string; missing: string; isSeveral: boolean };
}

const NOTICES: readonly SwitchName[] = ['ismessage', 'ismessagepuber'];

/** What the form looks like for each operation. */
export const OPERATIONS: Record<OAOperationType, Operation> = {
  [OAOperationType.Agree]: { title: '同意', isDecision: true, switches: NOTICES },
  [OAOperationType.Reject]: { title: '拒绝', isDecision: true, switches: NOTICES },
  [OAOperationType.Instruction]: { title: '意见指导' },
  [OAOperationType.SendBack]: { title: '流程退回', isDecision: true },
  [OAOperationType.Cancel]: { title: '撤销流程', isDecision: true, switches: NOTICES },
  [OAOperationType.Discuss]: { title: '讨论', switches: [...NOTICES, 'isshowtexttonode'] },
  [OAOperationType.Transfer]: {
    title: '转交',
    switches: ['ismessagenote'],
    people: { label: '转交人：', empty: '选择转交人', missing: '请选择一个转交人', isSeveral: false },
  },
  [OAOperationType.Assist]: {
    title: '加签',
    switches: ['ismessagenote'],
    people: { label: '加签人：', empty: '选择加签人', missing: '请至少选择一个加签人', isSeveral: true },
  },
  [OAOperationType.AssistAgree]: { title: '同意', isDecision: true },
  [OAOperationType.AssistReject]: { title: '拒绝', isDecision: true },
};
