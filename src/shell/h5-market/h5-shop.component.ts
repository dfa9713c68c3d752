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

  /** app-trade-shopv2-shop stands here once the market is built. */
  protected loadList() {
    return import('../unbuilt-screen/unbuilt-screen.component').then((m) => m.UnbuiltScreenComponent);
  }
}
