import { Directive, ElementRef, inject, input, type OnDestroy, type OnInit } from '@angular/core';
import { type PullToRefresh, ui } from '../ui/ui';

/** Makes a scrolling element load anew when it is pulled down: `<main class="content" [pull]="reload">`. */
@Directive({ selector: '[pull]' })
export class PullDirective implements OnInit, OnDestroy {
  /** None for an area that can't be pulled. */
  readonly pull = input.required<(() => Promise<unknown>) | null>();
  private readonly area = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private gesture: PullToRefresh | null = null;

  ngOnInit(): void {
    const load = this.pull();
    if (!load) return;
    const gesture = ui.pullToRefresh(this.area);
    gesture.start();
    this.area.addEventListener('refresh', () => void load().finally(() => gesture.end()));
    this.gesture = gesture;
  }

  ngOnDestroy(): void {
    this.gesture?.destroy();
  }
}
