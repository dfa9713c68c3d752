/*
 * Leads the user through the confirmations, has the server delete the account, and then logs out.
 * A lost answer leaves open whether the deletion has worked; `isUncertain` carries that doubt into
 * the next try, which looks at the login before it asks for deletion again.
 */
import { Component } from '@angular/core';
import { ports } from '../../core/ports';
import { SystemConfig } from '../../core/system-config';
import { DetailPageBase } from '../../framework/detail-page-base';
import { OFFLINE } from '../../framework/form-page';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { OneAtATime } from '../../utility/one-at-a-time';
import { LoginApi } from '../login-api';
import { LoginManager } from '../login-manager';
import { isAnswerLost, messageOf } from '../login-reply';

/** Deletes the user's own account, after three questions. */
@Component({
  selector: 'app-unregister',
  imports: [PageHeaderComponent, TouchClickDirective],
  templateUrl: './unregister.component.html',
  styleUrl: './unregister.component.css',
})
export class UnregisterComponent extends DetailPageBase {
  /**
   * Read once when the screen is made, so the refusal list and the last question speak of the same
   * account.
   */
  protected readonly userAccountInfo = getUserAccountInfo();
  private readonly deletion = new OneAtATime();
  /** The answer to the last try was lost. */
  private isUncertain = false;

  constructor() {
    super('unregister');
  }

  protected onOpenUnregisterProtocol(): void {
    ports.device()?.openInNewBrowser(SystemConfig.unregisterProtocolUrl, '_blank');
  }

  protected async onUnregister(): Promise<void> {
    const { userCode } = this.userAccountInfo;
    // The code is trimmed and lowered, the list is not: " Test01 " matches only an entry "test01".
    if (SystemConfig.unregisterRefusedAccounts.includes(userCode.trim().toLowerCase())) {
      ui.toast('抱歉当前为内测账号，不支持注销功能');
      return;
    }
    // What is on its way would be refused, and nobody be told of it.
    const isSure =
      (await this.appService.PageNavigate.mayEndScreens('您还要注销账号吗?', false)) &&
      (await ask('您已同意须知并确定注销账号吗?', '我同意')) &&
      (await ask('注销账号后无法恢复', '我已知晓')) &&
      (await ask(`我们将开始注销您的账号：${userCode}`, '确认'));
    // Each question is asked only after a yes to the one before; a single no ends it all without a
    // request.
    if (isSure) await this.deletion.run(() => ui.busy(this.doUnregister()));
  }

  private async doUnregister(): Promise<void> {
    // Only an explicit `false` stops the try; with no device or an unknown state it goes ahead.
    if (ports.device()?.IsNetWorkOnline === false) return ui.alert(OFFLINE);
    // The login goes with the account: when it is gone, the last try has worked after all.
    const isGone = this.isUncertain && !(await LoginManager.Instance.getIsLogin(true)).isLogin;
    // Say the first answer was lost: if the login is gone now, this counts as 'ok' without a
    // second request; if it still holds, the request is sent again.
    const reply = isGone ? 'ok' : await LoginApi.Instance.unregister();
    if (reply === 'ok') {
      await LoginManager.Instance.execLoginOut(true, null, true, true);
      ui.toast('账号已注销');
    } else {
      // A clear refusal resets the doubt, so the next try goes straight to the request.
      this.isUncertain = isAnswerLost(reply);
      if (this.isUncertain) ui.alert('网络无响应，账号可能已经注销。请再试一次，以确认结果');
      else ui.toast(`账号注销失败，原因:${messageOf(reply)}`);
    }
  }
}

/**
 * Missing fields become empty strings, so the code can be trimmed and shown without a check for
 * null.
 */
function getUserAccountInfo() {
  const { UserInfo } = LoginManager.Instance.getLoginInfo();
  return {
    userCode: UserInfo?.LoginName ?? '',
    userName: UserInfo?.UserName ?? '',
    trueName: UserInfo?.TrueName ?? '',
    mobile: UserInfo?.HandPhone?.trim() ?? '',
  };
}

function ask(text: string, yes: string): Promise<boolean> {
  return new Promise((resolve) =>
    ui.modal({
      text,
      buttons: [
        { text: '取消', onClick: () => resolve(false) },
        { text: yes, bold: true, onClick: () => resolve(true) },
      ],
      // Closing the dialog counts as no; without this the promise would stay open and
      // `onUnregister` would wait for ever. After a button it changes nothing, since a promise
      // settles once.
      onDismiss: () => resolve(false),
    }),
  );
}
