/*
 * Provides two sample lists that differ only in the name and the note of their rows. Both take
 * their behaviour from one base class and their markup from one template, and a tap on any row
 * opens the same chat page without saying which row it was.
 */
import { Component, Directive } from '@angular/core';
import { DEFAULT_USER_PHOTO } from '../../core/default-user-photo';
import { DetailPageBase } from '../../framework/detail-page-base';
import { TouchClickDirective } from '../../framework/touch-click.directive';

/**
 * The decorator has no selector, so the class can be inherited but not placed in a template by
 * itself.
 */
@Directive()
abstract class SampleList extends DetailPageBase {
  protected abstract readonly name: string;
  protected abstract readonly note: string;
  protected readonly photo = DEFAULT_USER_PHOTO;
  /**
   * The numbers serve only to repeat the row and as tracking keys; they are never shown.
   */
  protected readonly rows = [1, 2, 3, 4];

  protected openChat(): void {
    this.openPage('/trade-shop/chat');
  }
}

/**
 * Shared by both components, so each must import the directive that it uses.
 */
const TEMPLATE = `
  <div class="list">
    <ul>
      @for (row of rows; track row) {
        <li>
          <button type="button" class="item-link item-content" touchclick (click)="openChat()">
            <span class="item-media"><img alt="" width="40" height="40" [src]="photo" /></span>
            <span class="item-inner">
              <span class="item-title">{{ name }}<br /><span class="quiet">螺纹钢还有现货吗？</span></span>
              <span class="item-after">{{ note }}</span>
            </span>
          </button>
        </li>
      }
    </ul>
  </div>
`;

@Component({ selector: 'app-trade-infos-message', imports: [TouchClickDirective], template: TEMPLATE })
export class TradeInfosMessageComponent extends SampleList {
  protected readonly name = '联系人甲';
  protected readonly note = '10:30';

  constructor() {
    super('trade-infos-msg');
  }
}

@Component({ selector: 'app-trade-infos-friend', imports: [TouchClickDirective], template: TEMPLATE })
export class TradeInfosFriendComponent extends SampleList {
  protected readonly name = '样例钢贸';
  protected readonly note = '★';

  constructor() {
    super('trade-infos-friend');
  }
}
