/*
 * Decides whether the user still has to be asked for consent, and passes the answer on. The signal
 * `shown` holds the step: null while closed, then the question, and on Android the reminder after
 * a first refusal. Agreeing closes the popup, stores the consent and emits; a refusal in the
 * reminder stores that and leaves the app.
 */
import { Component, output, signal } from '@angular/core';
import { ports } from '../../core/ports';
import { SystemConfig } from '../../core/system-config';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { AgreementLinksComponent } from '../agreement-links/agreement-links.component';
import { CenteredPopupComponent } from '../centered-popup/centered-popup.component';
import type { ConsentPopup } from '../login-page-helper';
import { UserService } from '../user.service';

const OPEN_DELAY = 100;
const EXIT_DELAY = 100;

/** Asks for consent on the first start of the app. On Android a refusal is asked once more and then leaves the app. */
@Component({
  selector: 'app-protocol-pop',
  imports: [AgreementLinksComponent, CenteredPopupComponent, TouchClickDirective],
  templateUrl: './protocol-pop.component.html',
  styleUrl: './protocol-pop.component.css',
})
export class ProtocolPopComponent implements ConsentPopup {
  /** True once the user has agreed. */
  // eslint-disable-next-line @angular-eslint/no-output-on-prefix
  readonly onAgreed = output<boolean>();

  protected readonly welcome = `欢迎您使用${SystemConfig.appName}App！请通过`;
  protected readonly reminder = `根据相关法律法规，您同意之后才可以使用${SystemConfig.appName}App的服务。我们会严格保护您的信息安全；若您拒绝，将无法继续使用我们的服务。`;
  protected readonly shown = signal<'question' | 'reminder' | null>(null);

  /**
   * Tells whether a question is coming, not whether the user agreed. True is returned before the
   * popup is visible, as it opens 100 ms later.
   */
  openProtocol(): boolean {
    if (SystemConfig.publishEnv === 'h5' || UserService.Instance.getIsAgreedUserAgreement()) return false;
    setTimeout(() => this.shown.set('question'), OPEN_DELAY);
    return true;
  }

  protected onAgree(): void {
    this.shown.set(null);
    // Stored before the event goes out, so that listeners run after it.
    UserService.Instance.setIsAgreedUserAgreement(true);
    this.onAgreed.emit(true);
  }

  protected onNotUse(): void {
    // Elsewhere `shown` stays as it is, so the user can still agree.
    if (SystemConfig.systemType === 'android') this.shown.set('reminder');
    else ui.toast('感谢您的使用，请关闭应用');
  }

  protected onRejectNotUse(): void {
    UserService.Instance.setIsAgreedUserAgreement(false);
    ui.toast('正在关闭..');
    // The delay gives the toast a moment. Without a device the optional call does nothing.
    setTimeout(() => ports.device()?.exitApp(), EXIT_DELAY);
  }
}
