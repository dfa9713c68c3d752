/*
 * Opens one share box in two ways from a fixed bill. The header button passes the bill as it
 * stands, and the 朋友圈 button passes a copy with shareScene set to TIMELINE. Both calls reach the
 * box through the template variable shareBox, so the class itself holds only the data.
 */
import { Component } from '@angular/core';
import { DetailPageBase } from '../detail-page-base';
import { PageHeaderComponent } from '../page-header/page-header.component';
import { ShareBoxComponent } from '../share-box/share-box.component';
import type { ShareInfo } from '../share-helper';
import { TouchClickDirective } from '../touch-click.directive';

/** A bill shared under a short address, to a chat or to the timeline. */
@Component({
  selector: 'app-share-demo',
  imports: [PageHeaderComponent, ShareBoxComponent, TouchClickDirective],
  template: `
    <div class="page">
      <app-page-header heading="分享" (back)="onGoBack()">
        <button type="button" aria-label="分享" touchclick (click)="shareBox.open(bill)">
          <i class="icon icon-share"></i>
        </button>
      </app-page-header>
      <main class="content">
        <div class="button-row">
          <button
            type="button"
            class="button button-tonal"
            touchclick
            (click)="shareBox.open({ ...bill, shareScene: 'TIMELINE' })"
          >
            朋友圈
          </button>
        </div>
      </main>
    </div>
    <app-share-box #shareBox />
  `,
})
export class ShareDemoComponent extends DetailPageBase {
  /**
   * Both buttons start from this object. The timeline button spreads it into a new one, so its
   * shareScene doesn't stay behind for the next share from the header.
   */
  protected readonly bill: ShareInfo = {
    sharePageType: 'SellBill',
    title: '青禾样例钢铁贸易有限公司的销售单',
    description: '总数量：126.358吨',
    shareLinkUrl: '/sales-bill/detail/18',
    shareData: { BillNumber: 'XS-20260105-018' },
    isPermanent: false,
  };

  constructor() {
    super('share-demo');
  }
}
