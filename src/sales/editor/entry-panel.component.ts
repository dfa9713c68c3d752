/*
 * Frames the fields of an entry with a heading and two buttons, for a new item as well as for a
 * changed one. An `editIndex` of null means new; the index 0 is the first row and counts as
 * editing. Both cases end in the same `take()` of the entry, and only the texts differ.
 */
import { Component, input } from '@angular/core';
import { FilterPanelComponent } from '../../framework/filter-panel/filter-panel.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import type { ItemEntry } from './item-entry';

/** The side panel of an `ItemEntry`. */
@Component({
  selector: 'app-entry-panel',
  imports: [FilterPanelComponent, TouchClickDirective],
  template: `
    @let isNew = entry().editIndex() === null;
    <app-filter-panel [heading]="isNew ? '新增明细' : '编辑明细'" [panel]="entry().panel">
      @if (isNew) {
        <p panelTop class="panel-note" role="status">已经有{{ count() }}条数据,以下将新建第{{ count() + 1 }}条</p>
      }
      <button panelButtons type="button" class="button button-tonal" (click)="entry().reset()">重置</button>
      <!-- For the next item it is another button, although it looks the same. -->
      <button
        panelButtons
        type="button"
        class="button button-fill"
        touchclick
        [attr.data-known-as]="'item ' + count()"
        (click)="entry().take()"
      >
        {{ isNew ? addText() : '保存' }}
      </button>
    </app-filter-panel>
  `,
})
export class EntryPanelComponent<Values extends Record<keyof Values, string>> {
  /**
   * The entry owns the fields and the index; this component keeps no copy.
   */
  readonly entry = input.required<ItemEntry<Values>>();
  /** So many items are written already. */
  readonly count = input.required<number>();
  /**
   * Shown for a new item only; a changed one has 保存 on its button.
   */
  readonly addText = input('新建');
}
