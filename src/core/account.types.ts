/** The user of a login. */
export interface UserContext {
  /** The user's id, a number or its text; above 0 means logged in. */
  UserUnid: number | string;
  TrueName?: string;
  UserName?: string;
  LoginName?: string;
  HandPhone?: string;
  IsBindMobile?: boolean;
}

/** The portal's answer to a login, stored whole, with two fields of our own. */
export interface LoginInfo {
  State?: number;
  /** The login token: the value of the authentication cookie. */
  UserCode: string;
  ErrMsg?: string;
  UserContext: UserContext;
  /** The user ticket of the mobile API. */
  MobileAPIEncryptUserInfo?: string;
  LoginInfoCreateTime?: number;
}

/** An application that a company has ordered, with the functions granted to the user. */
export interface OrderInfo {
  AppCode: string;
  OrderCode: string;
  Functions?: string[];
}

export interface CompanyOrderInfo {
  OrderInfo: OrderInfo[];
  IsWithFunction: boolean;
}

export interface CompanyInfo {
  CompanyInfoID: number;
  CompanyLogoID: number;
  CompanyName: string;
  ShortCode: string;
  ShortName: string;
  orderInfo?: CompanyOrderInfo | null;
  /** Lower-cased application code to the action codes granted to the user. */
  appActions?: Record<string, string[]> | null;
}

/** The companies of a user. */
export interface UserContextEx {
  State?: number;
  ErrMsg?: string;
  ContextJosn: CompanyInfo[];
  /** The id of the company to open after the login. */
  exContextJosn?: number | string;
}

/** The answer of a login check. */
export interface LoginState {
  isLogin: boolean;
  isUserChanged?: boolean;
  isCheckFromService: boolean;
}
