/*
 * Shows a heading, a way back and a fixed notice that there is no track; it loads nothing, and all
 * behaviour beyond the template comes from `DetailPageBase`.
 */
import { Component } from '@angular/core';
import { DetailPageBase } from '../../framework/detail-page-base';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';

/** Where the way of one lorry will be drawn. */
@Component({
  selector: 'app-public-showcartrace',
  imports: [PageHeaderComponent],
  template: `
    <div class="page">
      <app-page-header heading="车辆轨迹" (back)="onGoBack()" />
      <main class="content">
        <p class="empty-state">暂无车辆运行轨迹</p>
      </main>
    </div>
  `,
})
export class PublicShowCarTraceComponent extends DetailPageBase {
  constructor() {
    super('p-trace');
  }
}
