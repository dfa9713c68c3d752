/*
 * Checks `toWorkflowView` through its result alone, so the helpers behind it can change freely.
 * The builders below make small details that are valid by default, and a case overrides just the
 * fields it is about. By default a node is a completed approval, which makes its executors decide
 * whether it counts as automatic.
 */
import type { OANodeExecutor, OAProcessDetail, OAProcessNode, OAUserAction } from './process.types';
import { toWorkflowView } from './workflow-view';

const node = (INS_NodeId: number, more: Partial<OAProcessNode> = {}): OAProcessNode => ({
  INS_NodeId,
  Name: `节点${INS_NodeId}`,
  NodeType: 5,
  NodeState: 2,
  IsGroup: 0,
  ...more,
});
const executor = (ExecUserName: string, more: Partial<OANodeExecutor> = {}): OANodeExecutor => ({
  ExecUserName,
  CreateType: 1,
  NodeTLState: 2,
  ...more,
});
const automatic = { Excutors: [executor('系统', { IsAutoExec: true })] };
const detail = (more: Partial<OAProcessDetail>): OAProcessDetail => ({
  basicinfo: {
    WFInsId: 1,
    Title: '付款',
    HtmlDescription: '',
    UpdateTime: null,
    Status: 1,
    TenantCode: '',
    TenantDocOrderCode: '',
  },
  ...more,
});
/**
 * Gives the button texts in their final order. The actions carry no `Name`, so the texts come from
 * `ACTIONS`.
 */
const actionsOf = (codes: string[], nodes: OAProcessNode[] = []) => {
  const loginUserActions = codes.map((Code): OAUserAction => ({ Code }));
  return toWorkflowView(detail({ loginUserActions, nodes }), true).actions.map(({ Text }) => Text);
};

describe('the view of a process', () => {
  it('hides automatic nodes with their children, or folds them', () => {
    // Node 1 is automatic and takes its ordinary child 2 with it. Node 3 has the same executors
    // but is a notice, so it stays. Node 4 stays and loses its child 5.
    const nodes = [
      node(1, { ...automatic, ChildrenNode: [node(2)], GoBackAction: { AddedValue: 'a' } }),
      node(3, { ...automatic, NodeType: 6 }),
      node(4, { ChildrenNode: [node(5, automatic), node(6)], GoBackAction: { AddedValue: 'b' } }),
    ];
    const hidden = toWorkflowView(detail({ nodes }), true);
    expect(hidden.nodes.map(({ id }) => id)).toEqual([3, 4, 6]);
    // Node 1 has a way back too, but being hidden it offers none.
    expect(hidden.sendBackNodes.map(({ ID }) => ID)).toEqual([4]);
    const shown = toWorkflowView(detail({ nodes }), false);
    expect(shown.nodes.filter(({ isAutomatic }) => isAutomatic).map(({ id }) => id)).toEqual([1, 5]);
  });

  it.each([
    [
      ['reject', 'comment', 'agree'],
      ['作业指导', '上传附件', '拒绝', '同意'],
    ],
    [
      ['agree', 'agreewithclause', 'agree', 'unknown'],
      ['条件同意', '同意'],
    ],
    [[], []],
  ])('orders the actions %s', (codes, texts) => expect(actionsOf(codes)).toEqual(texts));

  it('offers the way back wherever a node has one', () => {
    const nodes = [node(1, { GoBackAction: { AddedValue: 'a' } })];
    // The added actions follow the given ones, and the decision still ends the row.
    expect(actionsOf(['comment', 'agree'], nodes)).toEqual(['作业指导', '退回', '上传附件', '同意']);
    expect(actionsOf([], nodes)).toEqual(['退回']);
    // Without a list of actions there are no buttons, not even for the way back; an empty list
    // still gets that one.
    expect(toWorkflowView(detail({ nodes }), true).actions).toEqual([]);
  });

  it('tells added signers from those whose node it is, and lets own photographs be deleted', () => {
    const view = toWorkflowView(
      detail({
        nodes: [node(1, { Excutors: [executor('甲'), null, executor('乙', { CreateType: 3 }), executor('丙')] })],
        comments: [{ INS_NodeId: 1, INS_NodeTLActionExecId: 7, IsCanDelete: true, ExecOpinion: '好' }],
        relevantFiles: ['"UploadChannel":"mobile"', '"UploadChannel":"web"'].map((channel) => ({
          ObjType: 3,
          ObjId: 1,
          ExtendValue: `{"Name":"a.jpg",${channel}}`,
          INS_NodeTLActionExecId: 7,
        })),
      }),
      true,
    );
    // The null executor is skipped, and the added signer 乙 is kept out of `people`.
    expect(view.nodes[0]).toMatchObject({ label: '审批人', people: '甲,丙', signers: [{ name: '乙' }] });
    // The files come out reversed: the web upload first, which can't be deleted although its
    // comment can, then the mobile one with the id of its comment.
    expect(view.files.map(({ name, deletableWith }) => [name, deletableWith])).toEqual([
      ['a.jpg', null],
      ['a.jpg', 7],
    ]);
  });
});
