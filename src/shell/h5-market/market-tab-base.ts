import { NgComponentOutlet } from '@angular/common';
import { DestroyRef, Directive, type Type, inject, signal, viewChild } from '@angular/core';
import { AppService } from '../../navigation/app.service';

/** A list of the market takes its conditions from the page around it. */
interface MarketList {
  onChangeCondition?(cityId: number | string | null, text: string): void;
}

/** The city and search bar around one of the market's lists. */
@Directive()
export abstract class MarketTabBase {
  /** Comes with the script of the page around it: another round trip would keep a phone waiting. */
  protected abstract readonly list: Type<MarketList>;
  /** Under this name the city picker answers. */
  protected abstract readonly cityCommond: 'H5ResourceCity' | 'H5ShopCity';
  /** The next page loads by itself near the end. */
  protected readonly isEndless: boolean = false;

  protected readonly searchValue = signal('');
  protected readonly cityId = signal<number | string | null>(null);
  protected readonly cityName = signal('全国');
  private readonly appService = inject(AppService);
  private readonly outlet = viewChild(NgComponentOutlet);

  constructor() {
    const { subscribe } = this.appService.subscribeMission((mission) => {
      if (mission.commond !== this.cityCommond) return;
      this.cityId.set(mission.data.cityId);
      this.cityName.set(mission.data.cityName);
      this.onChangeData();
    });
    inject(DestroyRef).onDestroy(() => subscribe.unsubscribe());
  }

  protected onSelectCity(): void {
    this.appService.addCurPagePathToBackUrl();
    this.appService.navigate(['/trade/city', this.cityCommond, this.appService.setParamValue(this.cityName())]);
  }

  protected onSearchTextChange(): void {
    this.onChangeData();
  }

  protected emptySearchValue(): void {
    this.searchValue.set('');
    this.onChangeData();
  }

  protected onChangeData(): void {
    const list = this.outlet()?.componentInstance as MarketList | null | undefined;
    list?.onChangeCondition?.(this.cityId(), this.searchValue().trim());
  }
}
