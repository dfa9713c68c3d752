/*
 * Puts the shop list into the shared market tab, which passes it the chosen city and the search
 * text.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component } from '@angular/core';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { TradeShopV2ShopComponent } from '../../market/market-tab/trade-shopv2-shop.component';
import { MarketTabBase } from './market-tab-base';

/** The web variant's list of shops. */
@Component({
  selector: 'app-h5-shop',
  imports: [NgComponentOutlet, TouchClickDirective],
  templateUrl: './market-tab.html',
})
export class H5ShopComponent extends MarketTabBase {
  protected readonly list = TradeShopV2ShopComponent;
  /**
   * The base class ignores city answers that carry another name.
   */
  protected readonly cityCommond = 'H5ShopCity';
  /**
   * Replaces the base's false, so this list loads on near its end.
   */
  protected override readonly isEndless = true;
}
