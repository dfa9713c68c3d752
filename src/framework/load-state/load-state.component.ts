import { Component, input } from '@angular/core';
import type { RecordLoader } from '../record-loader';
import { TouchClickDirective } from '../touch-click.directive';

/** Stands where a record will be: that it loads, or why it could not be read, with a tap to try again. */
@Component({
  selector: 'app-load-state',
  imports: [TouchClickDirective],
  host: { role: 'status' },
  template: `
    @if (loader().isLoading()) {
      <span class="spinner" role="img" aria-label="加载中"></span>
    } @else if (loader().failure()) {
      <p>{{ loader().failure() }}</p>
      <button type="button" class="button button-tonal" touchclick (click)="onRetry()">重新加载</button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: 0.6rem;
      padding: 3rem 1rem;
      text-align: center;
      color: var(--quiet);
    }
    p {
      margin: 0;
      overflow-wrap: anywhere;
    }
    .button {
      width: auto;
      padding-inline: 1.2rem;
    }
    /* A quick answer shows no sign of loading. */
    .spinner {
      animation: appear 0.2s 0.3s backwards;
    }
    @keyframes appear {
      from {
        opacity: 0;
      }
    }
  `,
})
export class LoadStateComponent {
  readonly loader = input.required<RecordLoader<unknown>>();
  /** For a screen that does more with its record than to show it; otherwise the loader's own load. */
  readonly retry = input<() => unknown>();

  protected onRetry(): void {
    (this.retry() ?? (() => this.loader().load()))();
  }
}
