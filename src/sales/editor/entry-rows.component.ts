/*
 * Shows the items of a bill as a list and reports what the user wants done with them. The
 * component changes nothing itself: the page hands in its rows with a function that turns one row
 * into the texts of an `EntryLine`, and the buttons answer with events. Adding carries no value,
 * while the other events carry the place of the row, so the page has to look it up in the same
 * list that it handed in.
 */
import { Component, input, output } from '@angular/core';
import { GoodsNameComponent } from '../../framework/goods-name/goods-name.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';

/** An item that has been written, as its list shows it. */
export interface EntryLine {
  /**
   * Goes through `app-goods-name`, while the other three texts are printed as they stand.
   */
  name: string;
  place: string;
  price: string;
  /**
   * Pieces and tons in one text, as "3/7.992", to match the end of the head "单价/件数/数量".
   */
  figures: string;
}

/** The items of a bill that is being written, each with its buttons. */
@Component({
  selector: 'app-entry-rows',
  imports: [GoodsNameComponent, TouchClickDirective],
  host: { class: 'block' },
  template: `
    <button type="button" class="button button-tonal" touchclick (click)="added.emit()">+ 新增明细</button>
    @if (rows().length > 0) {
      <div class="line quiet">
        <span>{{ nameHead() }}</span>
        <span>单价/件数/数量</span>
      </div>
    }
    <ul>
      @for (row of rows(); track row; let index = $index) {
        @let text = line()(row);
        <li>
          <div class="line">
            <strong><app-goods-name [name]="text.name" /></strong>
            <span class="number">{{ text.price }}</span>
          </div>
          <div class="line">
            <span class="quiet">{{ text.place }}</span>
            <span class="number">{{ text.figures }}</span>
          </div>
          <div class="buttons">
            <button type="button" class="button" touchclick (click)="removed.emit(index)">删除</button>
            <button type="button" class="button" touchclick (click)="copied.emit(index)">复制</button>
            <button type="button" class="button" touchclick (click)="edited.emit(index)">编辑</button>
          </div>
        </li>
      }
    </ul>
  `,
  styles: `
    :host {
      display: block;
    }
    .button-tonal {
      width: 100%;
    }
    .line {
      display: flex;
      justify-content: space-between;
      gap: 0.5rem;
    }
    .line.quiet {
      margin-top: 0.5rem;
      font-size: var(--Basefontsize);
    }
    .line > :first-child {
      min-width: 0;
      overflow-wrap: anywhere;
    }
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    li {
      padding-top: 0.5rem;
      border-top: 1px solid var(--hairline);
    }
    .line + ul > li:first-child,
    ul:first-child > li {
      border-top: 0;
    }
    .buttons {
      display: flex;
      justify-content: flex-end;
    }
    .buttons > .button {
      width: auto;
      min-width: 3rem;
    }
  `,
})
export class EntryRowsComponent<Row> {
  /**
   * The list tracks each row by the object itself, so a copied row has to be a new object: the
   * same one twice would give two items one key.
   */
  readonly rows = input.required<readonly Row[]>();
  /**
   * A function in an input: the template first reads the input and then calls the result with the
   * row, as `line()(row)`.
   */
  readonly line = input.required<(row: Row) => EntryLine>();
  /**
   * Stands above the names only when there is at least one row. A page whose lines show more can
   * put in its own text.
   */
  readonly nameHead = input('品名/规格/长度/材质/产地');
  readonly added = output();
  /**
   * The index counts from 0 in `rows` as it is at the click.
   */
  readonly removed = output<number>();
  readonly copied = output<number>();
  readonly edited = output<number>();
}
