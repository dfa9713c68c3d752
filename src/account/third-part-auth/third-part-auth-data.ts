/** An action that a guest began, kept until he is logged in: the caller's data and the code by which he knows it. */
export type BeforeLoginData = Record<string, unknown> & { methodCode?: string };

/** The sign-in by an outside account as it lasts for the browser session. */
export interface ThirdPartAuthData {
  ThirdPartType?: 'app' | 'wechat' | 'browser';
  PortalApiThirdPartType?: PortalApiThirdPartType | null;
  /** Sends a user whose outside account belongs to no login to the login screen. */
  IsGotoLoginIfNotBind?: boolean;
  /** Where to return after the sign-in: a route or a whole address, perhaps URL-encoded. */
  BeforeAuthPath?: string | null;
  /** State of the outside sign-in; what comes back must carry the same. */
  RequestKey?: string;
  BeforeLoginData?: BeforeLoginData | null;
  ThirdPartName?: string;
  ThirdPartId?: string;
  SecretThirdPartId?: string;
  AccessToken?: string;
  NickName?: string;
  UserPhoto?: string;
  OirAuthData?: ThirdPartAccount;
}

/** The kinds of outside accounts that the servers know. */
export type PortalApiThirdPartType = 'WX' | 'WECOM';

/** An outside account as the mobile API or the callback page hands it over. */
export interface ThirdPartAccount {
  openid?: string;
  secretunionid?: string;
  secretaccess_token?: string;
  nickname?: string;
  headimgurl?: string;
  BeforeAuthPath?: string;
  SecretThirdPartId?: string;
}
