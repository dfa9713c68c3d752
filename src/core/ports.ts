import type { AuthManager } from '../account/auth-manager';
import type { DeviceShell } from '../device/device-shell';
import { Utility } from '../utility/utility';
import type { CompanyInfo, LoginInfo, LoginState, UserContextEx } from './account.types';
import type { MsgSummaryItem } from './msg-summary-item';
import type { UiKit } from './ui-kit';
import { Visit } from './visit';

/** What the core asks of the login. The account feature hands it in. */
export interface LoginPort {
  getLoginInfo(): LoginInfo | null;
  getLoginUserUNID(): number | null;
  readonly CurrentCompanyCode: string;
  readonly CurrentCompanyInfo: CompanyInfo | null;
  readonly UserContextEx: UserContextEx | null;
  /** Ends with the check, also when nobody is called back. */
  getIsLoginByBeforeLoadNeedAuthData(
    callback: (state: LoginState) => void,
    force?: boolean,
    alert?: boolean,
  ): Promise<void>;
  /** Ends with the switch, and the user goes on at the address. What is shown and kept goes with the present company. */
  switchCompany(company: CompanyInfo, url: string): Promise<void>;
  /** Before each request: once another tab of the browser has changed the user or the company, it would be theirs. */
  followOtherTabs(): void;
  /** A back press gives up the login that is under way. False when none is. */
  giveUpLogin(): boolean;
  /** After a request that was refused for want of a login: may it be sent again? Where guests are, nobody is asked to log in. */
  checkAfterRefusal(isForGuests: boolean): Promise<boolean>;
  /** "no" once the user was asked to allow notifications. */
  getIsCanNotSetNoticeSetting(): string | null;
  setIsCanNotSetNoticeSetting(): void;
}

/** What the core asks of the message service: the unread messages by type. */
export interface MessagePort {
  /** A user and a company are known, so that the service can be asked. */
  readonly isReady: boolean;
  /** None when the server wasn't heard. */
  searchMsgRecordSummary(force: boolean, lifetime: number): Promise<MsgSummaryItem[] | null>;
}

/** Upper rooms that the core calls. The shell fills these in before the first screen. */
export interface Ports {
  /** The one device object; none until the shell has chosen it. */
  device: () => DeviceShell | null;
  isAgreedUserAgreement: () => boolean;
  /** The one-time set-up of the device, once the user has accepted the agreement. False when it isn't ready in time. */
  initAppAfterAgreeUserAgreement: () => Promise<boolean>;
  ui: UiKit | null;
  login: LoginPort | null;
  /** The sign-in with outside accounts, which every screen base hands out. */
  auth: AuthManager | null;
  messages: MessagePort | null;
}

export const ports: Ports = {
  device: () => null,
  isAgreedUserAgreement: () => false,
  initAppAfterAgreeUserAgreement: async () => false,
  ui: null,
  login: null,
  auth: null,
  messages: null,
};

// The utilities stand below the core, so their question to the user is answered from here. Who has asked goes with his
// visit: otherwise he would say at the next one what has become of a "no".
Utility.ask = (message) =>
  Visit.current.door.keep(
    new Promise((resolve) => {
      if (ports.ui)
        ports.ui.confirm(
          message,
          () => resolve(true),
          () => resolve(false),
        );
      else resolve(false);
    }),
  );
