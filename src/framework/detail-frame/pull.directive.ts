import { DestroyRef, Directive, ElementRef, inject, input } from '@angular/core';
import { ui } from '../ui/ui';

/** Makes a scrolling element load anew when it is pulled down: `<main class="content" [pull]="reload">`. */
@Directive({ selector: '[pull]' })
export class PullDirective {
  readonly pull = input.required<() => Promise<unknown>>();

  constructor() {
    const area = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const gesture = ui.pullToRefresh(area);
    gesture.start();
    area.addEventListener('refresh', () => void this.pull()().finally(() => gesture.end()));
    inject(DestroyRef).onDestroy(() => gesture.destroy());
  }
}
