import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TouchClickDirective } from '../../framework/touch-click.directive';

/** The star of a person in a list, lit when the user follows him. A tap on it never opens his card. */
@Component({
  selector: 'app-follow-star',
  imports: [TouchClickDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button
      type="button"
      class="icon-only"
      [attr.aria-label]="'关注' + name()"
      [attr.aria-pressed]="isFollowed()"
      touchclick
      (click)="toggled.emit()"
    >
      <i class="icon" [class]="isFollowed() ? 'icon-star-full' : 'icon-star'"></i>
    </button>
  `,
  styles: `
    :host {
      flex: none;
    }
    button {
      display: flex;
      align-items: center;
      justify-content: center;
      width: 44px;
      height: 44px;
      color: var(--quiet);
    }
    button[aria-pressed='true'] {
      color: var(--warning);
    }
  `,
})
export class FollowStarComponent {
  readonly name = input.required<string>();
  readonly isFollowed = input.required<boolean>();
  readonly toggled = output();
}
