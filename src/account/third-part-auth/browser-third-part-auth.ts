import { AppThirdPartAuth } from './app-third-part-auth';

/** A plain browser signs in as the app does. */
export class BrowserThirdPartAuth extends AppThirdPartAuth {
  protected override readonly type = 'browser';

  static override getIsEnable(): boolean {
    return true;
  }
}
