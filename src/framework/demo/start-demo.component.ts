/*
 * Writes a line on the screen for each start hook as it runs. The expected order is doOnInit,
 * doOnInit end, beforeAfterViewInit, doAfterViewInit, because the start waits for doOnInit to
 * finish.
 */
import { Component, signal } from '@angular/core';
import { DetailPageBaseV2 } from '../custom/detail-page-base-v2';
import { PageHeaderComponent } from '../page-header/page-header.component';

/**
 * In milliseconds. The pause lets the view come before doOnInit ends, and it stays far below the
 * 5000 ms after which PageBaseV2 reports a slow start.
 */
const LOADING_TIME = 300;

/** Shows in which order the hooks of a screen run. The route says whether a guest may see it. */
@Component({
  selector: 'app-start-demo',
  imports: [PageHeaderComponent],
  template: `
    <div class="page">
      <app-page-header heading="启动顺序" (back)="onGoBack()" />
      <main class="content">
        <div class="list">
          <ul>
            @for (hook of hooks(); track $index) {
              <li class="item-content">
                <div class="item-inner">{{ hook }}</div>
              </li>
            }
          </ul>
        </div>
      </main>
    </div>
  `,
})
export class StartDemoComponent extends DetailPageBaseV2 {
  protected readonly hooks = signal<string[]>([]);

  constructor() {
    super('start-demo');
  }

  protected override getIsNeedAccess(): boolean {
    // Only the exact word "guest" lifts the login check; any other value keeps it.
    return this.route.snapshot.params['access'] !== 'guest';
  }

  protected override async doOnInit(): Promise<void> {
    this.log('doOnInit');
    await new Promise((resolve) => setTimeout(resolve, LOADING_TIME));
    this.log('doOnInit end');
  }

  protected override async beforeAfterViewInit(): Promise<void> {
    this.log('beforeAfterViewInit');
  }

  protected override doAfterViewInit(ok: boolean): void {
    this.log(`doAfterViewInit ${ok}`);
  }

  private log(hook: string): void {
    // Builds a new array because a signal compares by identity: pushing into the old one and
    // returning it would not redraw the list.
    this.hooks.update((hooks) => [...hooks, hook]);
  }
}
