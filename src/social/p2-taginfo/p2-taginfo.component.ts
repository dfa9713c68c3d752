/*
 * Explains tags in two blocks: fixed texts for salesmen, and for companies fixed texts joined by
 * code with names and pictures that are requested when the page is created. The template asks for
 * the name and picture of each rule by its code, and both lookups go through one search of the
 * loaded tags. The texts therefore stand there before the reply comes and also when it fails, in
 * which case a retry is offered below them.
 */
import { Component } from '@angular/core';
import { SystemConfig } from '../../core/system-config';
import { DetailPageBase } from '../../framework/detail-page-base';
import { MissingPartsComponent } from '../../framework/missing-parts/missing-parts.component';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { RecordLoader } from '../../framework/record-loader';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { TradeShopService } from '../../partners/trade-shop.service';

/** The platform's tag with this code says who certifies what; its name and picture come from the service. */
const COMPANY_RULES = [
  { code: 32, text: '营业执照认证+', link: '企业对公账号认证', end: '，真实有效;' },
  { code: 33, text: '平台上电子合同均使用电子签章，经电子签章的电子合同与纸质文件敲章具备同等法律效力；' },
  { code: 39, text: '近12个月月均平台交易笔数达90笔，100%履约；' },
  { code: 40, text: '二次结算及时在平台完成，及时多退少补；' },
  { code: 38, text: '该企业开票与税控直连，平台上看到的开票信息来源于税务系统，真实、准确、有效；' },
];
/**
 * Has to stay equal to the code of the rule that carries the link, since the filter below finds
 * that rule by it.
 */
const CERTIFICATION = 32;

/** What the tags of salesmen and companies stand for. */
@Component({
  selector: 'app-p2-taginfo',
  imports: [MissingPartsComponent, PageHeaderComponent, TouchClickDirective],
  template: `
    <div class="page">
      <app-page-header heading="标签说明" (back)="onGoBack()" />
      <main class="content scrollcontent">
        <section class="block">
          <h2>业务员标签说明</h2>
          <dl>
            @for (rule of salesmanRules; track $index) {
              <dt>{{ rule[0] }}</dt>
              <dd>{{ rule[1] }}</dd>
            }
          </dl>
        </section>
        <section class="block">
          <h2>公司标签说明</h2>
          @for (rule of companyRules; track rule.code) {
            <div class="rule">
              <span class="place">
                @if (matchingIcon(rule.code); as path) {
                  <img alt="" width="28" height="28" [src]="path" />
                }
              </span>
              <p>
                <strong>{{ matchingName(rule.code) }}：</strong>{{ rule.text }}
                @if (rule.link) {
                  <button type="button" touchclick (click)="onOpenApprove()">{{ rule.link }}</button>
                }
                {{ rule.end }}
              </p>
            </div>
          }
          @if (companyTags.failure()) {
            <app-missing-parts (retried)="companyTags.load()" />
          }
        </section>
      </main>
    </div>
  `,
  styles: `
    h2 {
      margin-bottom: 0.3rem;
      font-size: 0.8rem;
    }
    dl {
      display: grid;
      grid-template-columns: max-content 1fr;
      gap: 0.3rem;
      margin: 0;
    }
    dt {
      font-weight: 500;
    }
    dd {
      margin: 0;
    }
    .rule {
      display: flex;
      gap: 0.5rem;
      padding: 0.5rem 0;
    }
    .rule + .rule {
      border-top: 1px solid var(--hairline);
    }
    .place {
      flex: none;
      width: 28px;
      height: 28px;
    }
    p {
      margin: 0;
      padding-top: 0.15rem;
    }
    /* A line of its own, so that the text stays where it is when the name comes. */
    strong {
      display: block;
      min-height: 1.5em;
      font-weight: 500;
    }
    p > button {
      position: relative;
      color: var(--accent);
      text-decoration: underline;
      text-underline-offset: 0.2em;
    }
    p > button::before {
      content: '';
      position: absolute;
      inset: -0.6rem -0.3rem;
    }
  `,
})
export class P2TagInfoComponent extends DetailPageBase {
  /**
   * Pairs of term and explanation, which the template reads by position as 0 and 1.
   */
  protected readonly salesmanRules = [
    ['•钢贸达人：', '粉丝数大于100；'],
    ['•人气明星：', '邀请好友数大于20；'],
    ['•交易之星：', '近12月平台月均交易笔数大于20；'],
  ];
  /**
   * Worked out once per page instance. With the mode off, code 32 drops out together with its
   * button, and 33, 39, 40 and 38 remain in that order.
   */
  protected readonly companyRules = COMPANY_RULES.filter(
    ({ code }) => code !== CERTIFICATION || SystemConfig.isShowEnterpriseAuthMode,
  );
  /**
   * The function only describes the request; the constructor starts it, and the retry button
   * starts it again through the same load.
   */
  protected readonly companyTags = new RecordLoader(() => TradeShopService.Instance.getTagsByType(2));

  constructor() {
    super('p2-taginfo');
    void this.companyTags.load();
  }

  /**
   * Undefined until the tags are there, or when none has this code. The template then leaves out
   * the image, but its 28px place remains, so the text doesn't shift.
   */
  protected matchingIcon = (code: number) => this.findTag(code)?.IconPath;
  /**
   * An empty text counts as missing too. The dash appears only after a failure; while loading, or
   * when the code is unknown, the name stays blank.
   */
  protected matchingName = (code: number) => this.findTag(code)?.Text || (this.companyTags.failure() ? '-' : '');

  protected onOpenApprove(): void {
    this.navigateByUrl('/p2shopapprove');
  }

  private findTag(code: number) {
    // The code is converted before the strict comparison, so a tag with '32' matches rule 32. If
    // several tags share a code, the first one counts.
    return this.companyTags.record()?.find((tag) => Number(tag.Code) === code);
  }
}
