/*
 * A page made of a header and a shared notice; it keeps no state of its own, and the going back
 * that its header asks for is inherited from the base class, like the handling of its name.
 */
import { Component } from '@angular/core';
import { ApproveNoticeComponent } from '../../framework/approve-notice/approve-notice.component';
import { DetailPageBase } from '../../framework/detail-page-base';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';

/** How a company account is certified. */
@Component({
  selector: 'app-p2-shopapprove',
  imports: [ApproveNoticeComponent, PageHeaderComponent],
  template: `
    <div class="page">
      <app-page-header heading="企业对公账号认证" (back)="onGoBack()" />
      <app-approve />
    </div>
  `,
})
export class P2ShopApproveComponent extends DetailPageBase {
  constructor() {
    super('p2-shopapprove');
  }
}
