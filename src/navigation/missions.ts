import type { CompanyInfo } from '../core/account.types';
import type { CarNoInfoResult } from '../logistics/report-car-no/car-no-info';
import type { OAQueryFilter } from '../oa/process.types';
import type { PickedCity } from '../partners/trade-shop.service';

/**
 * Something has been done to a bill: a number, a contract, a receipt, a signature, a lorry, a file, an approval, a change,
 * its end. Lists and details that show bills read them anew.
 */
export const BILL_CHANGED = 'billchanged';

type NameAlone = Record<never, never>;

/** What the city picker answers with, by the screen that has opened it. */
export type CityMission = 'tradeshopv2City' | 'p2addnewfriendCity' | 'H5ResourceCity' | 'H5ShopCity';

/**
 * Every notice between screens: its name, what it says, and who says it to whom. A customised build declares this
 * interface once more for its own.
 */
export interface Missions extends Record<CityMission, { data: PickedCity }> {
  /** Whoever has done something to a bill, to all lists, details and the desk. */
  [BILL_CHANGED]: NameAlone;
  /** The login, once another company is open, to the tab bars and the desk. */
  companychanged: { data: CompanyInfo };
  /** An opened notification to the tab bars: they open the tab of this name. */
  footerchanged: { data: string };
  /** The form of an approval to its detail, the approval lists and the desk: it is done, or nobody knows whether it is. */
  oaafterapprove: {
    processId: string;
    actioncode: string;
    type: string;
    /** The process stays open and is read anew. */
    isrefresh: boolean;
  };
  /** The approvals to the list of the chosen tab. */
  oaonquery: { data: OAQueryFilter };
  /** The editor of cars and drivers to the report that has opened it. */
  addcarnoinfo: { data: CarNoInfoResult };
  updatecarnoinfo: { data: CarNoInfoResult };
  /** A sales order to the bill list that it has opened: the number to search for. */
  _SearchSalesBillNumber: { data: string };
  _SearchPurchaseBillNumber: { data: string };
  /** The own offers, when published, to the market's lists and the own card. */
  offerspublished: NameAlone;
  /** The market's lists to the tab around them. */
  refreshtradebillcount: NameAlone;
  /** The search page of the approvals, for customised builds: no screen of the product opens it. */
  seekPending: { data: string };
  seekCompleted: { data: string };
  seekAll: { data: string };
}

export type MissionName = keyof Missions;
export type Mission<Name extends MissionName = MissionName> = {
  [Each in Name]: { commond: Each } & Missions[Each];
}[Name];

/** The notices that are nothing but a name. */
export type PlainMission = { [Each in MissionName]: NameAlone extends Missions[Each] ? Each : never }[MissionName];
