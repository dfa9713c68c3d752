/*
 * Shows one order by way of a page object that it is given as input. The page supplies the record
 * and its items, and the page's kind turns them into a head and into lines, so this code knows
 * nothing of what one kind of order holds. Head and rows are computed from the page instead of
 * being copied, and sharing takes its info from the same page at the moment of the click.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, contentChild, input, viewChild } from '@angular/core';
import { SystemConfig } from '../../core/system-config';
import { DetailFrameComponent } from '../../framework/detail-frame/detail-frame.component';
import { FactComponent } from '../../framework/fact/fact.component';
import { GoodsNameComponent } from '../../framework/goods-name/goods-name.component';
import { ItemFootDirective } from '../../framework/item-table/item-table.component';
import { ShareBoxComponent } from '../../framework/share-box/share-box.component';
import { TelephoneComponent } from '../../framework/telephone/telephone.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { NumPipe } from '../../utility/num.pipe';
import type { OrderDetailPage } from './order-detail-page';

/** How an order on the road looks. What stands below an item: `<div *itemFoot="let item of items()">`. */
@Component({
  selector: 'app-order-detail',
  imports: [
    DetailFrameComponent,
    FactComponent,
    GoodsNameComponent,
    NgTemplateOutlet,
    NumPipe,
    ShareBoxComponent,
    TelephoneComponent,
    TouchClickDirective,
  ],
  templateUrl: './order-detail.component.html',
  styleUrl: './order-detail.component.css',
})
export class OrderDetailComponent {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- each kind has a head and items of its own
  readonly page = input.required<OrderDetailPage<any, any>>();
  protected readonly foot = contentChild(ItemFootDirective);
  protected readonly isShareable = SystemConfig.companyCode === 'all';
  private readonly shareBox = viewChild.required(ShareBoxComponent);

  /**
   * While the page has no record, this yields that empty value and toHead is not called, so toHead
   * may count on getting a top.
   */
  protected readonly head = computed(() => {
    const order = this.page().record();
    return order && this.page().kind.toHead(order.top);
  });
  /**
   * Each row keeps the item itself beside its line, because a line holds what toLine made of the
   * item and no longer the item's own fields.
   */
  protected readonly rows = computed(() =>
    this.page()
      .items()
      .map((item) => ({ item, line: this.page().kind.toLine(item) })),
  );

  /**
   * viewChild.required throws when it is read before the view exists, so the share box is read
   * here, on demand. Without info it stays closed and the user gets an alert.
   */
  protected onShare(): void {
    const info = this.page().getShareInfo();
    if (info) void this.shareBox().open(info);
    else ui.alert('未能正确获得分享内容');
  }
}
