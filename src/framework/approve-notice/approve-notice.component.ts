/*
 * Lays out a fixed notice whose account and office details are read from `SystemConfig` when the
 * component is created. The class itself loads nothing and handles no events: its fields feed the
 * template directly. Offices are matched to the region names by position, so the two lists depend
 * on each other's order.
 */
import { Component } from '@angular/core';
import { SystemConfig } from '../../core/system-config';
import { DetailPageBase } from '../detail-page-base';
import { FactComponent } from '../fact/fact.component';

/**
 * How a company is certified: by a small transfer to the platform's account. A home tab of its own for users without a
 * company, and the body of a screen below that screen's header.
 */
@Component({
  selector: 'app-approve',
  imports: [FactComponent],
  host: { class: 'page' },
  template: `
    <main class="content scrollcontent" tabindex="0">
      <div class="banner" role="heading" [attr.aria-level]="isScreen ? 1 : 2">
        <i class="icon icon-check"></i>
        <span>企业认证</span>
      </div>
      <section class="block">
        <p>尊敬的用户：</p>
        <p class="indented">
          为了方便钢贸商友之间的交易，材驿通平台建立了“商友名录”，您可以在其中查询商友信息，促成交易。为了保证信息真实有效，平台对企业进行认证：请您向平台的对公账户转账0.99元，平台收到款项后即完成认证，0.99元将原路退回。
        </p>
      </section>
      <section class="block">
        <p>对公账户信息如下：</p>
        <dl class="facts">
          <div fact="账户名称：">{{ account.name }}</div>
          <div fact="开户行：">{{ account.bank }}</div>
          <div fact="账号：" class="account-number">{{ account.number }}</div>
          <div fact="金额：">0.99元</div>
          <div fact="备注：">验证款</div>
        </dl>
      </section>
      <section class="block">
        <p>您在实际操作中，如有任何疑问，请联系我们的销售人员，我们很乐意为您服务~</p>
        @for (region of regions; track region) {
          <div class="office">
            <strong>{{ region }}</strong>
            <div>
              <p>{{ offices[$index]?.contact }} {{ offices[$index]?.mobile }}</p>
              <p class="quiet">{{ offices[$index]?.address }}</p>
            </div>
          </div>
        }
      </section>
      <p class="closing">材驿通平台感谢您的信赖与支持！</p>
    </main>
  `,
  styles: `
    :host {
      flex: 1;
      min-height: 0;
    }
    p {
      margin: 0;
      overflow-wrap: anywhere;
    }
    .banner {
      display: flex;
      align-items: center;
      justify-content: center;
      gap: 0.5rem;
      min-height: 5.5rem;
      font-size: 1.3rem;
      font-weight: 600;
      color: #fff;
      background:
        radial-gradient(circle at 88% 10%, #ffffff26 0 3rem, transparent 3.05rem),
        radial-gradient(circle at 8% 105%, #ffffff1f 0 4rem, transparent 4.05rem),
        linear-gradient(120deg, #0b57b7, #1c7c9c);
    }
    .indented {
      text-indent: 2em;
    }
    .facts {
      margin-top: 0.4rem;
    }
    .account-number {
      font-variant-numeric: tabular-nums;
      user-select: text;
    }
    .office {
      display: grid;
      grid-template-columns: max-content 1fr;
      gap: 0.8rem;
      padding-top: 0.6rem;
    }
    .closing {
      padding: 0.6rem var(--gutter-end) 1rem var(--gutter-start);
      text-align: center;
    }
  `,
})
export class ApproveNoticeComponent extends DetailPageBase {
  /**
   * True when the router created this component for its own route. Embedded in another page, the
   * injected route belongs to that page and the comparison fails. The banner is then a heading of
   * level 2 instead of 1, leaving level 1 to the surrounding page.
   */
  protected readonly isScreen = this.route.component === ApproveNoticeComponent;
  protected readonly account = SystemConfig.certificationAccount;
  /**
   * Read by index next to `regions`: the third region, 西南澄枢, shows `offices[2]`. A missing entry
   * leaves its contact and address blank, and entries beyond the fourth are not shown.
   */
  protected readonly offices = SystemConfig.certificationOffices;
  /**
   * The names also serve as `track` keys in the template, so they have to stay distinct.
   * Reordering them without reordering the configured offices would put contacts under the wrong
   * region.
   */
  protected readonly regions = ['华东澄枢', '华南澄枢', '西南澄枢', '西北澄枢'];

  constructor() {
    // Matches the selector `app-approve` without its prefix, not the class name.
    super('approve');
  }
}
