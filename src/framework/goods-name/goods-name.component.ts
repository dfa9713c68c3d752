import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

/** 角钢/Q235B/5.75*1500*C: the name of goods, or the heading above them. It breaks behind its strokes, never inside a size. */
@Component({
  selector: 'app-goods-name',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '@for (part of parts(); track $index) {{{ part }}<wbr />}',
  styles: `
    :host {
      display: block;
      word-break: keep-all;
      overflow-wrap: break-word;
    }
    /* With less room than this it has a line of its own. */
    :host::before {
      content: '';
      display: block;
      width: 7em;
    }
  `,
})
export class GoodsNameComponent {
  readonly name = input.required<string>();
  protected readonly parts = computed(() => this.name().match(/[^/]*\/?/g)!);
}
