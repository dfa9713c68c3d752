/*
 * Shows a profile as groups of labelled rows, all taken from a constant in this module, with a
 * submit button that stays disabled. Each group is drawn by its own rows component, and the base
 * class supplies the way back.
 */
import { Component } from '@angular/core';
import { DetailPageBase } from '../../framework/detail-page-base';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { type ProfileRow, ProfileRowsComponent, SAMPLE_PHONE } from '../profile-rows/profile-rows.component';

/**
 * Each inner array becomes one block on the screen, and blocks and rows appear in the order
 * written here. The flags `isPhone` and `isBound` are only passed on with their row.
 */
const GROUPS: ProfileRow[][] = [
  [
    { label: '会员昵称', value: '示例昵称' },
    { label: '真实姓名', value: '示例姓名' },
  ],
  [
    { label: '手机号', value: SAMPLE_PHONE, isPhone: true },
    { label: '公开手机号', value: '否' },
    { label: '拒收短信', value: '否' },
    { label: 'QQ号码', value: '000000', isBound: true },
  ],
  [
    { label: '性别', value: '保密' },
    { label: '公司', value: '示例公司' },
    { label: '职位', value: '示例职位' },
    { label: 'Email', value: 'name@example.com' },
    { label: '传真', value: '000-0000000' },
    { label: '主页', value: 'www.example.com' },
    { label: '联系地址', value: '示例地址' },
    { label: '供应商', value: '否' },
    { label: '采购商', value: '否' },
  ],
];

/** Where the profile will be changed one day. No service takes changes yet. */
@Component({
  selector: 'app-edit-personalinfo',
  imports: [PageHeaderComponent, ProfileRowsComponent],
  template: `
    <div class="page">
      <app-page-header heading="修改资料" (back)="onGoBack()" />
      <main class="content">
        @for (rows of groups; track rows) {
          <app-profile-rows [rows]="rows" />
        }
        <div class="button-row">
          <button type="button" class="button button-large button-fill" disabled>提交</button>
        </div>
      </main>
    </div>
  `,
})
export class EditPersonalInfoComponent extends DetailPageBase {
  /**
   * The same arrays for every instance, so the template can track each group by its identity.
   */
  protected readonly groups = GROUPS;

  constructor() {
    super('edit-personalinfo');
  }
}
