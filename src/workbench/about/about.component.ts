/*
 * Shows what the app is, which version runs and how to reach the provider. The texts, the phone
 * number and the link targets come from SystemConfig and the publish time from Environment, both
 * read when the page is created. A tap on the version goes to the update box in the same template;
 * the box reports back through its noNewVersion output, and only then does the page say that the
 * version is current. Calls and links go through the device port, and without a device those taps
 * do nothing.
 */
import { Component, viewChild } from '@angular/core';
import { Environment } from '../../core/environment';
import { ports } from '../../core/ports';
import { SystemConfig } from '../../core/system-config';
import { DetailPageBase } from '../../framework/detail-page-base';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { UpdatePopComponent } from '../../framework/update-pop/update-pop.component';
import { versionName } from '../version-name';

/** Who offers the app, and which version runs. */
@Component({
  selector: 'app-about',
  imports: [PageHeaderComponent, TouchClickDirective, UpdatePopComponent],
  template: `
    <div class="page">
      <app-page-header heading="关于我们" (back)="onGoBack()" />
      <main class="content">
        <div class="logo" aria-hidden="true">{{ settings.appName.slice(0, 1) }}</div>
        <button type="button" class="version" touchclick (click)="onCheckVersion()">
          当前版本 v{{ versionName }} <i class="icon icon-refresh"></i>
        </button>
        <section class="block">
          <p>
            {{
              settings.appName
            }}由上海澄枢网络科技有限公司提供，为钢贸商、钢厂、建筑企业、仓库和车队服务：报价、交易单据、合同、派车、审批和报表，都在手机上完成。
          </p>
          <p>买卖双方在同一张单据上往来，发出的对方即刻收到；货到哪里、款付了没有，随时可查。</p>
        </section>
        <button type="button" class="row" touchclick (click)="onCall()">
          全国服务热线：<span class="link">{{ settings.servicePhone }}</span>
        </button>
        <p class="row">
          {{ settings.appName
          }}<button type="button" class="link" (click)="open(settings.userAgreementUrl)">用户协议</button>与<button
            type="button"
            class="link"
            (click)="open(settings.userProtocoUrl)"
          >
            隐私政策
          </button>
        </p>
        @if (settings.appRecordNo) {
          <p class="row">
            APP备案号：<button type="button" class="link" (click)="open(settings.govICPQueryWebsite)">
              {{ settings.appRecordNo }}
            </button>
          </p>
        }
        <p class="time">{{ publishTime }}</p>
      </main>
    </div>
    <app-update-pop (noNewVersion)="onNoNewVersion()" />
  `,
  styles: `
    main {
      text-align: center;
    }
    .logo {
      display: grid;
      place-items: center;
      width: 3.6rem;
      height: 3.6rem;
      margin: 1.5rem auto 0.5rem;
      border-radius: 0.8rem;
      color: #fff;
      background: linear-gradient(135deg, #2a5fd8, #174a9c);
      font-size: 2rem;
      font-weight: 700;
    }
    section {
      text-align: start;
    }
    section p {
      margin: 0.3rem 0;
      text-indent: 2em;
      line-height: 1.7;
    }
    button {
      padding: 0;
      border: 0;
      color: inherit;
      background: none;
      font: inherit;
    }
    .version,
    .row {
      min-height: 44px;
      margin: 0;
    }
    .link {
      min-height: 44px;
      color: var(--accent);
    }
    .time {
      color: var(--quiet);
    }
  `,
})
export class AboutComponent extends DetailPageBase {
  /**
   * Held as a field because a template reaches only members of its component. The logo takes the
   * first character of appName, so the name must be a text, and an empty appRecordNo leaves out
   * the whole record row.
   */
  protected readonly settings = SystemConfig;
  /**
   * The call on the right is the imported function, whose result is kept under the same name; the
   * template shows this text, not the function.
   */
  protected readonly versionName = versionName();
  protected readonly publishTime = Environment.publishTime;
  private readonly updateBox = viewChild.required(UpdatePopComponent);

  constructor() {
    super('about');
  }

  protected onCheckVersion(): void {
    this.updateBox().checkVersion(true, false);
  }

  /**
   * Runs on the output of the update box, so the answer to a tap on the version may come well
   * after onCheckVersion has returned.
   */
  protected onNoNewVersion(): void {
    ui.alert('当前已是最新版本');
  }

  protected onCall(): void {
    // The alert is handed to dial as a callback. If there is no device, the optional call skips
    // both, so the user sees neither a dialler nor an error.
    ports.device()?.dial(SystemConfig.servicePhone, () => ui.alert('抱歉，拨号功能发生错误'));
  }

  protected open(url: string): void {
    ports.device()?.openInNewBrowser(url, '_blank');
  }
}
