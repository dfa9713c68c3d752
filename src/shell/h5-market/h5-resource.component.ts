/*
 * Supplies the shared market tab with the resource list and the name under which its city answer
 * comes back; search, city and reload are the base class's work.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component } from '@angular/core';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { TradeShopV2ResourceComponent } from '../../market/market-tab/trade-shopv2-resource.component';
import { MarketTabBase } from './market-tab-base';

/** The web variant's list of stock offers. */
@Component({
  selector: 'app-h5-resource',
  imports: [NgComponentOutlet, TouchClickDirective],
  templateUrl: './market-tab.html',
})
export class H5ResourceComponent extends MarketTabBase {
  protected readonly list = TradeShopV2ResourceComponent;
  /**
   * Must differ from the shop tab's name, or one city choice would change both.
   */
  protected readonly cityCommond = 'H5ResourceCity';
}
