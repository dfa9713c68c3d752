import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** The button that follows somebody: `<button [followStar]="name" [isFollowed]="…" touchclick (click)="…"></button>`. */
@Component({
  selector: 'button[followStar]',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    type: 'button',
    class: 'icon-only',
    '[attr.aria-label]': "'关注' + name()",
    '[attr.aria-pressed]': 'isFollowed()',
  },
  template: '<i class="icon" [class]="isFollowed() ? \'icon-star-full\' : \'icon-star\'"></i>',
  styles: `
    :host {
      flex: none;
      min-width: 44px;
      min-height: 44px;
      color: var(--quiet);
    }
    :host([aria-pressed='true']) {
      color: var(--warning);
    }
  `,
})
export class FollowStarComponent {
  readonly name = input.required<string>({ alias: 'followStar' });
  readonly isFollowed = input.required<boolean>();
}
