import { Directive, ElementRef, inject, input, type OnDestroy, type OnInit } from '@angular/core';
import { Router } from '@angular/router';
import { Road } from '../../navigation/road';
import { type PullToRefresh, ui } from '../ui/ui';

/**
 * Makes a scrolling element load anew when it is pulled down: `<main class="content" [pull]="reload">`. On a form, what
 * has been written is only thrown away on purpose.
 */
@Directive({ selector: '[pull]' })
export class PullDirective implements OnInit, OnDestroy {
  /** None for an area that can't be pulled. */
  readonly pull = input.required<(() => Promise<unknown>) | null>();
  private readonly area = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly router = inject(Router);
  private gesture: PullToRefresh | null = null;

  ngOnInit(): void {
    const load = this.pull();
    if (!load) return;
    const gesture = ui.pullToRefresh(this.area);
    gesture.start();
    this.area.addEventListener('refresh', () => void this.refresh(load).finally(() => gesture.end()));
    this.gesture = gesture;
  }

  private async refresh(load: () => Promise<unknown>): Promise<void> {
    const form = Road.current.formAt(this.router.url);
    if (!form || (await form.mayGiveUp('重新读取'))) await load();
  }

  ngOnDestroy(): void {
    this.gesture?.destroy();
  }
}
