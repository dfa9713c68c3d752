/** How a kind of message is shown: a label for its round icon, its title, the icon's colour. */
export interface MsgTypeInfo {
  name: string;
  title: string;
  color: string;
}

const row = (name: string, title: string, color: string): MsgTypeInfo => ({ name, title, color });

/** Followers aren't messages of the server; their kind is made here. */
export const FOLLOWERS = 100;
const SYSTEM = 0;

const TYPES = new Map<number, MsgTypeInfo>([
  [SYSTEM, row('系统', '系统消息', '#6089F6')],
  [1, row('OA', 'OA消息', '#08A7FE')],
  [2, row('开票', '开票', '#FFA159')],
  [3, row('发起', '交易发起', '#FDA359')],
  [4, row('签约', '交易签约', '#FDA359')],
  [5, row('付款', '交易付款', '#FDA359')],
  [6, row('派车', '交易派车', '#FDA359')],
  [7, row('审单', '交易审单', '#FDA359')],
  [8, row('已派', '物流已派车', '#1BCBA0')],
  [9, row('出库', '物流已出库', '#1BCBA0')],
  [10, row('签收', '物流已签收', '#1BCBA0')],
  [11, row('付款', '付款消息', '#FF6D3D')],
  [12, row('收款', '收款消息', '#FF6D3D')],
  [FOLLOWERS, row('关注', '圈内消息', '#FF6D3D')],
]);
const OTHERS = row('其他', '其他消息', '#808080');

export const getMsgTypeIds = (): string[] => [...TYPES.keys()].map(String);

export const getMsgTypeName = (id: number | string | null | undefined): MsgTypeInfo =>
  TYPES.get(Number(id || SYSTEM)) ?? OTHERS;
