/*
 * Renders the closing block of a login screen purely from SystemConfig, with no inputs. Optional
 * lines appear only where their settings are filled in, while the version line is there in every
 * build. The link on the record number goes through the device port instead of the page.
 */
import { Component } from '@angular/core';
import { SystemConfig } from '../../core/system-config';
import { ports } from '../../core/ports';
import { TelephoneComponent } from '../../framework/telephone/telephone.component';

const { versionName, versionMinor } = SystemConfig;

/** The foot of the login screens: who helps, and which version runs. */
@Component({
  selector: 'app-login-footer',
  imports: [TelephoneComponent],
  template: `
    @if (config.isShowLoginAD) {
      <p>让钢铁流通更简单，如需服务就快来找驿通吧</p>
    }
    @if (config.servicePhone && config.servicePhoneName) {
      <app-telephone [tel]="config.servicePhone"
        ><i class="icon icon-phone"></i>{{ config.servicePhoneName }}</app-telephone
      >
    }
    <p>
      v{{ version }}
      @if (config.appRecordNo) {
        <a [href]="config.govICPQueryWebsite" (click)="onClickAppRecordNo($event)">{{ config.appRecordNo }}</a>
      }
    </p>
    @if (config.versionTip) {
      <p>{{ config.versionTip }}</p>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      margin-top: auto;
      padding-top: 1.6rem;
      font-size: 0.65rem;
      text-align: center;
      color: var(--quiet);
    }

    p {
      margin: 0.2rem 0;
    }

    a {
      padding-block: 0.5rem;
      color: inherit;
    }
  `,
})
export class LoginFooterComponent {
  protected readonly config = SystemConfig;
  /**
   * A minor number above 0 is appended: '2.5' with 3 gives '2.5.3', with 0 it stays '2.5'.
   */
  protected readonly version = versionMinor > 0 ? `${versionName}.${versionMinor}` : versionName;

  protected onClickAppRecordNo(event: Event): void {
    // Without this the browser would follow the href and leave the login page as well.
    event.preventDefault();
    ports.device()?.openInNewBrowser(SystemConfig.govICPQueryWebsite, '_blank');
  }
}
