import { NgComponentOutlet } from '@angular/common';
import { Component } from '@angular/core';
import { LoadStateComponent } from '../../framework/load-state/load-state.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { MarketTabBase } from './market-tab-base';

/** The web variant's list of shops. */
@Component({
  selector: 'app-h5-shop',
  imports: [LoadStateComponent, NgComponentOutlet, TouchClickDirective],
  templateUrl: './market-tab.html',
})
export class H5ShopComponent extends MarketTabBase {
  protected readonly cityCommond = 'H5ShopCity';
  protected override readonly isEndless = true;

  protected loadList() {
    return import('../../market/market-tab/trade-shopv2-shop.component').then((m) => m.TradeShopV2ShopComponent);
  }
}
