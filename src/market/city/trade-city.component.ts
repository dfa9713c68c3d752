import {
  Component,
  computed,
  effect,
  type ElementRef,
  type OnDestroy,
  type OnInit,
  signal,
  viewChild,
} from '@angular/core';
import { UserService } from '../../account/user.service';
import { DetailPageBase } from '../../framework/detail-page-base';
import { LoadStateComponent } from '../../framework/load-state/load-state.component';
import { RecordLoader } from '../../framework/record-loader';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import type { CityMission } from '../../navigation/missions';
import { PageReuseStrategy } from '../../navigation/page-reuse-strategy';
import { SocialService } from '../../partners/social.service';
import { ALL_CITIES, type PickedCity } from '../../partners/trade-shop.service';
import { Utility } from '../../utility/utility';
import { fileCities, isFound } from './city-table';
import { findHotCities, recommend, type RecommendedCity, remember } from './recommended-cities';

/** The directory of traders looks for people, not for goods. */
const DIRECTORY = 'p2addnewfriendCity';
const MARKET = 'tradeshopv2City';
/** More than a phone shows at once. */
const LETTERS_AT_ONCE = 3;

/** Chooses a city, and announces it under the mission that the opener has named in the address. */
@Component({
  selector: 'app-trade-city',
  imports: [LoadStateComponent, TouchClickDirective],
  templateUrl: './trade-city.component.html',
  styleUrl: './trade-city.component.css',
})
export class TradeCityComponent extends DetailPageBase implements OnInit, OnDestroy {
  private readonly cityType = this.getRouteParam('type') as CityMission;
  protected readonly checkedCity = this.getRouteParam('cityname');
  protected readonly isDirectory = this.cityType === DIRECTORY;
  protected readonly searchText = signal('');

  protected readonly cities = new RecordLoader(async () => {
    const known = await SocialService.Instance.getYellowPageCityList();
    return known?.length ? { groups: fileCities(known), hot: findHotCities(known) } : null;
  });
  protected readonly groups = computed(() => this.cities.record()?.groups ?? []);
  /** So many letters have their cities. The others get theirs once the first ones can be seen, a few in each frame. */
  protected readonly drawn = signal(LETTERS_AT_ONCE);
  private readonly allCities = computed(() => this.groups().flatMap(([, cities]) => cities));
  private readonly recent = UserService.Instance.getOldCityList<RecommendedCity>();
  private readonly hot = computed(() => this.cities.record()?.hot ?? []);
  protected readonly hotCityList = computed(() => recommend(this.recent, this.hot(), this.checkedCity));

  /** None while nothing is searched for. */
  protected readonly found = computed(() => {
    const text = this.searchText().trim();
    return text ? this.allCities().filter((city) => isFound(city, text)) : null;
  });

  private readonly content = viewChild.required<ElementRef<HTMLElement>>('content');

  constructor() {
    super('trade-city');
    effect(() => {
      const next = this.drawn() + LETTERS_AT_ONCE;
      if (this.drawn() < this.groups().length) Utility.afterPaint(() => this.drawn.set(next));
    });
  }

  ngOnInit(): void {
    void this.cities.load();
  }

  ngOnDestroy(): void {
    this.cities.end();
  }

  /** Without cities it isn't worth keeping. */
  override onGoBack(manual = true): boolean {
    if (!this.cities.record()) PageReuseStrategy.deleteCurRouteSnapshot(this.route);
    return super.onGoBack(manual);
  }

  protected onLetterTab(letter: string): void {
    const area = this.content().nativeElement;
    area.querySelector(`[data-letter="${letter}"]`)?.scrollIntoView({ block: 'start' });
  }

  /** A finger that slides along the edge leads through the letters. */
  protected onLetterSlide({ buttons, clientY, currentTarget }: PointerEvent): void {
    // It may leave the narrow edge on its way.
    const { left, width } = (currentTarget as HTMLElement).getBoundingClientRect();
    const letter = buttons > 0 && document.elementFromPoint(left + width / 2, clientY);
    if (letter instanceof HTMLButtonElement && letter.value) this.onLetterTab(letter.value);
  }

  protected onSelectAll(): void {
    this.answer(ALL_CITIES);
  }

  protected onSelectCity(city: RecommendedCity): void {
    if (this.cityType === MARKET) {
      UserService.Instance.setOldCityList(remember(this.recent, this.hot(), city));
      // The next time it opens with this choice.
      PageReuseStrategy.deleteCurRouteSnapshot(this.route);
    }
    this.answer({ cityId: String(city.id), cityName: city.name });
  }

  private answer(data: PickedCity): void {
    this.searchText.set('');
    this.appService.announceMission({ commond: this.cityType, data });
    this.onGoBack();
  }
}
