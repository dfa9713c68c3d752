/*
 * Shows two links that carry real addresses, while a click on either goes through one shared
 * method that hands the address to the device port instead of the page.
 */
import { Component } from '@angular/core';
import { ports } from '../../core/ports';
import { SystemConfig } from '../../core/system-config';

/** "《用户协议》和《隐私政策》", each opening its page over the client. */
@Component({
  selector: 'app-agreement-links',
  template: `<a [href]="agreementUrl" (click)="onOpenUserAgreement($event)">《用户协议》</a>和<a
      [href]="privacyUrl"
      (click)="onOpenUserProtoco($event)"
      >《隐私政策》</a
    >`,
  styles: `
    a {
      white-space: nowrap;
      color: var(--accent);
    }
  `,
})
export class AgreementLinksComponent {
  protected readonly agreementUrl = SystemConfig.userAgreementUrl;
  protected readonly privacyUrl = SystemConfig.userProtocoUrl;

  protected onOpenUserAgreement(event: Event): void {
    this.open(this.agreementUrl, event);
  }

  protected onOpenUserProtoco(event: Event): void {
    this.open(this.privacyUrl, event);
  }

  private open(url: string, event: Event): void {
    // Without this the browser would follow the link and leave the client. Where there is no
    // device port, the click does nothing.
    event.preventDefault();
    ports.device()?.openInNewBrowser(url, '_blank');
  }
}
