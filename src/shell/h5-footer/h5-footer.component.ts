/*
 * Offers five fixed tabs and turns a chosen one into a navigation below `/home`. Four of them open
 * by their name alone. The transaction tab opens the bill list that the user service remembers,
 * through the outlet of that name.
 */
import { Component } from '@angular/core';
import { UserService } from '../../account/user.service';
import { FooterBase } from '../tab-bar/footer-base';
import { type Tab, TabBarComponent } from '../tab-bar/tab-bar.component';
import { isTransactionList } from '../h5-transaction/transaction-lists';

const TABS: Tab[] = [
  { name: 'transaction', label: '交易', icon: 'iconicon_deal', activeIcon: 'iconicon_deal_active' },
  { name: 'shop', label: '商铺', icon: 'icon2_tab_shop', activeIcon: 'icon2_tab_shop_active' },
  { name: 'resource', label: '资源', icon: 'icon2_tab_resource', activeIcon: 'icon2_tab_resource_active' },
  { name: 'p2addnewfriend', label: '黄页', icon: 'icon2_tab_directory', activeIcon: 'icon2_tab_directory_active' },
  { name: 'my', label: '我的', icon: 'iconicon_my', activeIcon: 'iconicon_my_active' },
];

/** The web variant's tab bar, the same for every user. */
@Component({
  selector: 'app-h5-footer',
  imports: [TabBarComponent],
  template: '<app-tab-bar [tabs]="tabs" [activeName]="active()" (choose)="onGotoNewPage($event)" />',
})
export class H5FooterComponent extends FooterBase {
  protected readonly tabs = TABS;
  protected readonly namesInUrl = ['shop', 'resource', 'p2addnewfriend', 'transaction', 'my'];

  protected openPage(name: string): boolean {
    const list = UserService.Instance.getH5UserTransactionBillType();
    // With 'sell_sales' remembered, the transaction tab opens
    // `/home/transaction/(sell_sales:sell_sales)`. A remembered value that is no known list starts
    // no navigation, since no outlet would match it.
    if (name !== 'transaction') this.appService.navigate([`/home/${name}`]);
    else if (isTransactionList(list)) this.appService.navigate(['/home/transaction', { outlets: { [list]: [list] } }]);
    return true;
  }
}
