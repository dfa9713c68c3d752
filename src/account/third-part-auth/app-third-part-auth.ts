/*
 * Answers the questions of the base class for a client without outside accounts: no binding, no
 * account type, no account data. `auth` therefore only records the sign-in and opens the login
 * screen.
 */
import { SystemConfig } from '../../core/system-config';
import { NavigationTaskQueue } from '../../navigation/navigation-task-queue';
import { ThirdPartAuthBase } from './third-part-auth-base';
import type { ThirdPartAuthData } from './third-part-auth-data';

/** The phone app knows no outside accounts: a sign-in is the SMS login. */
export class AppThirdPartAuth extends ThirdPartAuthBase {
  /**
   * The wider type lets the subclass put 'browser' here.
   */
  protected readonly type: 'app' | 'browser' = 'app';

  static getIsEnable(): boolean {
    return SystemConfig.publishEnv === 'app';
  }

  getIsSupportThirdPartBind(): boolean {
    return false;
  }

  getSSOApiThirdPartType(): null {
    return null;
  }

  getThirdPartName(): string {
    return '材驿通';
  }

  getIsInitError(): boolean {
    return false;
  }

  async afterGetThirdPartAccountInfo(): Promise<null> {
    return null;
  }

  override async auth(
    beforeAuthPath: string | null,
    isGotoLoginIfNotBind: boolean,
    extra?: Partial<ThirdPartAuthData>,
  ): Promise<ThirdPartAuthData | null> {
    // Comes first, so that the return path is stored before the login screen opens.
    const record = await super.auth(beforeAuthPath, isGotoLoginIfNotBind, extra);
    NavigationTaskQueue.Instance.navigateByUrl('/loginmobile');
    return record;
  }
}
