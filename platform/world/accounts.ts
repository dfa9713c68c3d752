import { PERSONAL_COMPANY_ID } from './companies';
import type { RoleName } from './rights';

/** A person with an account. The numbers begin with 154, a range that no network uses: none of them can ring anybody. */
export interface Account {
  UserUnid: number;
  LoginName: string;
  TrueName: string;
  HandPhone: string;
  /** Only a bound number serves for SMS codes. */
  IsBindMobile: boolean;
  password: string;
  inviteCode: string;
  /** The first company opens after the login. */
  companies: { id: number; role: RoleName }[];
  face: FaceState;
}

/** How far an account has come with the real-person certification and the face login. */
export interface FaceState {
  IsPassed: boolean;
  IsBindThirdPartLogin: boolean;
  IsEnableThirdPartLogin: boolean;
}

const NO_FACE: FaceState = { IsPassed: false, IsBindThirdPartLogin: false, IsEnableThirdPartLogin: false };

export const SAMPLE_PASSWORD = 'qinghe123';
/** Nobody has this number yet: it is there to be registered. */
export const UNREGISTERED_PHONE = '15400000009';

export const SAMPLE_ACCOUNTS: readonly (Account & { pinyin: string })[] = [
  {
    UserUnid: 10001,
    LoginName: 'linhe',
    TrueName: '林小禾',
    pinyin: 'lxh',
    HandPhone: '15400000001',
    IsBindMobile: true,
    password: SAMPLE_PASSWORD,
    inviteCode: 'QH10001',
    companies: [
      { id: 1001, role: 'manager' },
      { id: 1002, role: 'manager' },
    ],
    face: NO_FACE,
  },
  {
    UserUnid: 10002,
    LoginName: 'wuxin',
    TrueName: '吴小新',
    pinyin: 'wxx',
    HandPhone: '15400000002',
    IsBindMobile: true,
    password: SAMPLE_PASSWORD,
    inviteCode: 'QH10002',
    companies: [{ id: 1001, role: 'seller' }],
    face: { IsPassed: true, IsBindThirdPartLogin: true, IsEnableThirdPartLogin: true },
  },
  {
    UserUnid: 10003,
    LoginName: 'zhoucang',
    TrueName: '周小仓',
    pinyin: 'zxc',
    HandPhone: '15400000003',
    IsBindMobile: true,
    password: SAMPLE_PASSWORD,
    inviteCode: 'QH10003',
    companies: [
      { id: 1002, role: 'storekeeper' },
      { id: 1001, role: 'storekeeper' },
    ],
    face: { IsPassed: true, IsBindThirdPartLogin: false, IsEnableThirdPartLogin: false },
  },
  {
    UserUnid: 10004,
    LoginName: 'chendan',
    TrueName: '陈小单',
    pinyin: 'cxd',
    HandPhone: '15400000004',
    IsBindMobile: true,
    password: SAMPLE_PASSWORD,
    inviteCode: 'QH10004',
    companies: [{ id: PERSONAL_COMPANY_ID, role: 'newcomer' }],
    face: NO_FACE,
  },
  {
    UserUnid: 10006,
    LoginName: 'luche',
    TrueName: '陆小车',
    pinyin: 'lxc',
    HandPhone: '15400000006',
    IsBindMobile: true,
    password: SAMPLE_PASSWORD,
    inviteCode: 'QH10006',
    companies: [{ id: 1001, role: 'driver' }],
    face: NO_FACE,
  },
  // An older account of the same person: two accounts behind one number rule out the face login for it.
  {
    UserUnid: 10005,
    LoginName: 'chendan2',
    TrueName: '陈小单',
    pinyin: 'cxd',
    HandPhone: '15400000004',
    IsBindMobile: false,
    password: SAMPLE_PASSWORD,
    inviteCode: 'QH10005',
    companies: [{ id: PERSONAL_COMPANY_ID, role: 'newcomer' }],
    face: NO_FACE,
  },
];

export type OutsideType = 'WX' | 'WECOM';

/** Accounts of the WeChat and WeCom stand-ins. */
export interface OutsideAccount {
  type: OutsideType;
  openid: string;
  /** The encrypted union id, by which the platform knows the account. */
  secretunionid: string;
  nickname: string;
  /** The platform account bound at the start. */
  boundTo: number | null;
}

export const OUTSIDE_ACCOUNTS: readonly OutsideAccount[] = [
  { type: 'WX', openid: 'wx-o-linhe', secretunionid: 'wx5ecre7a1', nickname: '小禾', boundTo: 10001 },
  { type: 'WX', openid: 'wx-o-guest', secretunionid: 'wx5ecre7b2', nickname: '钢贸新人', boundTo: null },
  { type: 'WECOM', openid: 'wecom-o-wuxin', secretunionid: 'qy5ecre7a1', nickname: '吴小新', boundTo: 10002 },
  { type: 'WECOM', openid: 'wecom-o-guest', secretunionid: 'qy5ecre7b2', nickname: '新同事', boundTo: null },
];
