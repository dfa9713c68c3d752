import { Component, output } from '@angular/core';
import { TouchClickDirective } from '../touch-click.directive';

/** Below a screen that stands although some of what it shows could not be read. */
@Component({
  selector: 'app-missing-parts',
  imports: [TouchClickDirective],
  host: { role: 'status' },
  template: `
    部分内容未能读取
    <button type="button" class="button button-tonal" touchclick (click)="retried.emit()">重新加载</button>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      justify-content: center;
      gap: 0.8rem;
      padding: 0.5rem;
      color: var(--quiet);
    }
    .button {
      width: auto;
      padding-inline: 1rem;
    }
  `,
})
export class MissingPartsComponent {
  readonly retried = output();
}
