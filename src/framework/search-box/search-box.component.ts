import { Component, input, linkedSignal, output } from '@angular/core';
import { TouchClickDirective } from '../touch-click.directive';

/**
 * Searches when the user has finished typing, and when he empties the field:
 *
 *     <app-search-box frameTop placeholder="输入关注的人" (searched)="searchFor($event)" />
 */
@Component({
  selector: 'app-search-box',
  host: { class: 'bar' },
  imports: [TouchClickDirective],
  template: `
    <label class="searchbar">
      <i class="icon icon-search"></i>
      <input
        #field
        type="text"
        enterkeyhint="search"
        [attr.aria-label]="placeholder() || '搜索'"
        [placeholder]="placeholder()"
        [value]="typed()"
        (input)="typed.set(field.value)"
        (change)="search(field.value)"
      />
      @if (typed()) {
        <button type="button" class="icon-only" aria-label="清空" touchclick (click)="search('')">
          <i class="icon icon-close"></i>
        </button>
      }
    </label>
  `,
  styles: `
    :host {
      display: block;
      padding-block: 4px;
    }
  `,
})
export class SearchBoxComponent {
  readonly placeholder = input('');
  /** What the list is searched for at the start. */
  readonly text = input('');
  /** Another text than before, without blanks around it. */
  readonly searched = output<string>();
  protected readonly typed = linkedSignal(() => this.text());
  private readonly inForce = linkedSignal(() => this.text());

  protected search(typed: string): void {
    const text = typed.trim();
    this.typed.set(text);
    if (text === this.inForce()) return;
    this.inForce.set(text);
    this.searched.emit(text);
  }
}
