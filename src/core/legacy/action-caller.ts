import { ActionRemote } from '../remote';

/** Sends actions of the older screens, apart from the HTTP layer of the app and its silent times. */
export class ActionCaller extends ActionRemote {
  readonly Call = this.call;
}
