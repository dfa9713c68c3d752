import { Component, input } from '@angular/core';
import { TelephoneComponent } from '../../framework/telephone/telephone.component';

export interface ProfileRow {
  label: string;
  value: string;
  /** A tap on the value dials it. */
  isPhone?: boolean;
  isBound?: boolean;
}

/** What the profile shows as long as no service answers it: the same to everybody, and a number that can't ring. */
export const SAMPLE_PHONE = '15400000000';

/** A group of profile rows. */
@Component({
  selector: 'app-profile-rows',
  imports: [TelephoneComponent],
  template: `
    <div class="list">
      <ul>
        @for (row of rows(); track row.label) {
          <li class="item-content">
            <div class="item-inner">
              <div class="item-title">{{ row.label }}</div>
              <div class="item-after">
                @if (row.isPhone) {
                  <app-telephone [tel]="row.value">{{ row.value }}</app-telephone>
                } @else {
                  {{ row.value }}
                }
                @if (row.isBound) {
                  <span>重新绑定</span>
                }
              </div>
            </div>
          </li>
        }
      </ul>
    </div>
  `,
  styles: `
    .item-after {
      align-items: center;
      gap: 0.6rem;
      max-width: 70%;
    }

    app-telephone {
      margin-block: -0.5rem;
    }
  `,
})
export class ProfileRowsComponent {
  readonly rows = input.required<ProfileRow[]>();
}
