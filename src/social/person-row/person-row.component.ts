/*
 * Lays out a photo, a name above a company, and whatever the parent projects at the right end. It
 * holds no state and reacts to no tap itself: the parent binds the click on the row, and the only
 * event handled here is a photo that fails to load, which goes to the app service.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { AppService } from '../../navigation/app.service';

/** One person of a list. What stands between the tags comes at the right: a star, a time. */
@Component({
  selector: 'app-person-row',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <img
      class="photo"
      alt=""
      width="44"
      height="44"
      [src]="photo()"
      (error)="appService.onUserPhotoLoadError($event)"
    />
    <div class="card-title">
      <strong>{{ name() }}</strong>
      <span class="quiet">{{ company() }}</span>
    </div>
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 0.6rem;
      min-height: 3.3rem;
      padding: 0.4rem calc(var(--gutter-end) - 0.4rem) 0.4rem var(--gutter-start);
      background: var(--PanelBackgroundColor);
      border-bottom: 1px solid var(--hairline);
    }
    .photo {
      flex: none;
      width: 2.2rem;
      height: 2.2rem;
      border-radius: 50%;
      object-fit: cover;
      background: var(--SplitBackgroundColor);
    }
    .card-title {
      flex: 1;
      min-width: 0;
    }
    strong,
    span {
      display: block;
      min-height: 1.4em;
      overflow-wrap: anywhere;
      text-wrap: balance;
    }
    strong {
      font-size: 0.8rem;
      font-weight: 500;
    }
  `,
})
export class PersonRowComponent {
  readonly photo = input.required<string>();
  readonly name = input.required<string>();
  /**
   * May be left out or null, unlike the other two inputs; the empty line still keeps its minimum
   * height, so rows stay equally tall.
   */
  readonly company = input<string | null>();
  protected readonly appService = inject(AppService);
}
